/*
 * Builds the options dialog, stores what was chosen and tells the windows of it. Three fixed pages
 * come first, followed by those that the caller describes as a tree. While the fields are built
 * and used, they leave functions in m_changes; OK runs these in order, and Cancel drops them with
 * the dialog, so that nothing is stored. After them the settings are written to their files, and a
 * broadcast lets the windows take up the new values. A second entry point sets a single
 * notification option without a dialog.
 */
#include <fio_failure.h>
#include <functional>
#include <gix_cfgq.h>
#include <hob_frame_info.h>
#include <hob_frame_mgr.h>
#include <hob_frame_wnd.h>
#include <mivq_dialog.h>
#include <mivq_line_edit_browse_button.h>
#include <mivq_message_box.h>
#include <mivq_resources.h>
#include <optional>
#include <QCheckBox>
#include <QColorDialog>
#include <QComboBox>
#include <QDialogButtonBox>
#include <QFontDialog>
#include <QFormLayout>
#include <QLineEdit>
#include <QPushButton>
#include <QScrollArea>
#include <QScrollBar>
#include <QSpinBox>
#include <QStandardPaths>
#include <QTabWidget>
#include <QVBoxLayout>
#include <tool_functions.h>
#include <vector>
#include <velq_page_info.h>
#include <zeu_iwa.h>
#include <zyl_cfg_ini.h>
#include <zyl_ntfq.h>

// The preferences dialog: the suite's own settings, and those, the colours and the fonts of the window that
// asks.

namespace {

// Kinds of preferences that windows are told of.
constexpr int DISPLAY_CHANGED = 0;
constexpr int FONT_CHANGED = 4;

// Here is_on is the state shown while nothing is stored under the name, and text is the label of
// the box.
constexpr struct {
    const char* name;
    bool is_on;
    const char* text;
} SWITCHES[] = {
    {CFGQ_MIVQ_RELOAD_LAST_WORKSPACE, false, "Open the last project at the start"},
    {CFGQ_MIVQ_SHOW_MDI_TABS, true, "Show windows as tabs"},
    {CFGQ_MIVQ_SHOW_FULLPATH_IN_WINDOW_TITLE, false, "Show the full path in window titles"},
    {CFGQ_MIVQ_CASCADE_MRU_MENUS, true, "List recent files and projects in menus of their own"},
    {CFGQ_MIVQ_SAVE_BEFORE_LAUNCH_TASK, true, "Save changed files before processing"},
    {CFGQ_HOB_CONFIRM_BEFORE_SAVE, true, "Ask before saving them"},
    {CFGQ_HOB_CONFIRM_BEFORE_STOP_TASK, true, "Ask before stopping a process"},
    {CFGQ_PJM_AUTO_OPEN_RPW_BEFORE_TASK, true, "Open the report when processing starts"},
};

// Sets the option only if its text differs from the present one.
void set_user_option(int option, const QString& value) {
    const std::string text = value.toStdString();
    if (cfg_get_user_ini_value(option) != text) cfg_set_user_ini_value(option, text.c_str());
}

// A string literal as the value would land in this overload, since a pointer converts to bool more
// readily than to QString. Text has to be passed as a QString.
void set_user_option(int option, bool on) {
    if (cfg_user_ini_is_on(option, false) != on) cfg_set_user_ini_value(option, on ? "on" : "off");
}

// Tells which options will be gone with the next start.
void write_options() {
    // Both files are tried before any message appears, so a failure with the first doesn't keep
    // the second from being written.
    QStringList unwritten;
    if (!CFGQ_REGISTRY::write_current_settings()) unwritten.append(CFGQ_REGISTRY::get_file_name());
    if (!cfg_write_user_ini_file())
        unwritten.append(QString::fromStdString(cfg_get_user_ini_file_path_name()));
    for (const QString& file : unwritten)
        mivq_message_box(QString("Can't save options in the file %1%2. They hold until the program ends.")
                             .arg(file, fio_get_failure(file.toStdString()).c_str()),
                         MSG_PROMPT_TYPE_OK);
}

// As large as its page, but on a small screen the page scrolls up and down.
class PAGE_AREA : public QScrollArea {
public:
    explicit PAGE_AREA(QWidget* page) {
        setFrameShape(NoFrame);
        setWidgetResizable(true);
        setWidget(page);
        // Has to follow setWidget(), which turns the filling of the page's background on.
        page->setAutoFillBackground(false); // the tab's own colour
        viewport()->setAutoFillBackground(false);
    }
    QSize sizeHint() const override { return add_bar(widget()->sizeHint()); }
    // The width stays large enough for the page, which spares scrolling sideways, while the height
    // may shrink to that of a plain scroll area.
    QSize minimumSizeHint() const override {
        return {add_bar(widget()->minimumSizeHint()).width(), QScrollArea::minimumSizeHint().height()};
    }

private:
    // Room for the vertical bar is reserved even while it is hidden, so the page isn't squeezed
    // when the bar appears.
    QSize add_bar(const QSize& size) const {
        return size + QSize(verticalScrollBar()->sizeHint().width(), 0);
    }
};

// The functions in m_changes hold plain pointers to the fields, which are children of this dialog,
// so store() has to be called while the dialog still exists.
class VELQ_OPTIONS : public MIVQ_DIALOG {
public:
    VELQ_OPTIONS(QWidget* parent, const QList<MIVQ_PAGE_INFO*>& pages, int initial_page)
        : MIVQ_DIALOG(parent)
        , m_tabs(new QTabWidget) {
        setWindowTitle("Options");
        m_tabs->setUsesScrollButtons(false); // all pages are in sight
        auto* buttons = new QDialogButtonBox(QDialogButtonBox::Ok | QDialogButtonBox::Cancel);
        auto* layout = new QVBoxLayout(this);
        layout->addWidget(m_tabs);
        layout->addWidget(buttons);
        connect(buttons, &QDialogButtonBox::accepted, this, &QDialog::accept);
        connect(buttons, &QDialogButtonBox::rejected, this, &QDialog::reject);
        // These take the tabs 0 to 2, so the caller's pages start at tab 3.
        add_general_page();
        add_editor_page();
        add_simulation_page();
        for (const MIVQ_PAGE_INFO* page : pages)
            add_pages(*page, initial_page);
    }

    // Stores what the user changed; the kinds of preferences that it concerns.
    std::vector<int> store() const {
        // The order counts: if a colour was changed twice, both changes are in the list and the
        // later one wins.
        for (const std::function<void()>& change : m_changes)
            change();
        // Runs once after all changes, so that the files get the final values.
        write_options();
        // Both kinds are reported whatever was changed.
        return {DISPLAY_CHANGED, FONT_CHANGED};
    }

private:
    // The tab widget owns the area and the area owns the page, so nothing has to be deleted by
    // hand. The page is also the parent widget of the form, through which follow_switch() finds
    // its boxes.
    QFormLayout* add_page(const char* title) {
        auto* page = new QWidget;
        auto* form = new QFormLayout(page);
        m_tabs->addTab(new PAGE_AREA(page), title);
        return form;
    }

    void add_general_page() {
        QFormLayout* form = add_page("General");
        // This key ends with the method, so the functions that store the values later open keys of
        // their own.
        const CFGQ_REGISTRY_KEY key(CFGQ_KEY_GENERAL);
        for (const auto& entry : SWITCHES) {
            auto* box = new QCheckBox(entry.text);
            box->setChecked(key.value(entry.name, entry.is_on).toBool());
            form->addRow(box);
            // The state is stored on OK even if the user didn't touch the box, so a default
            // becomes a stored value.
            m_changes.push_back([box, name = entry.name] {
                CFGQ_REGISTRY_KEY(CFGQ_KEY_GENERAL).set_value(name, box->isChecked());
            });
        }
        auto* tell = new QCheckBox("Tell when processing has ended");
        tell->setChecked(cfg_user_ini_is_on(CFG_USER_INI_MESSAGE_BOX_WHEN_FLOW_ENDS, false));
        form->addRow(tell);
        // This option is kept in the user's ini file and not under the registry key, hence the
        // other way of storing it.
        m_changes.push_back(
            [tell] { set_user_option(CFG_USER_INI_MESSAGE_BOX_WHEN_FLOW_ENDS, tell->isChecked()); });
        for (int i = 0; i < HOB_FRAME_MGR::get_size(); ++i)
            add_detach_choice(form, *HOB_FRAME_MGR::get_frame_info_order(i));
        auto* directory = new MIVQ_LINE_EDIT_BROWSE_BUTTON;
        directory->set_directory_mode();
        directory->set_text(key.value(CFGQ_MIVQ_DEFAULT_DIRECTORY).toString());
        directory->setObjectName("m_directory");
        form->addRow("Directory at the start:", directory);
        m_changes.push_back([directory] {
            CFGQ_REGISTRY_KEY(CFGQ_KEY_GENERAL).set_value(CFGQ_MIVQ_DEFAULT_DIRECTORY, directory->text());
        });
        constexpr int DEFAULT_COUNT = 5;
        auto* count = new QSpinBox;
        // The range has to be set before the value, which is then held within it: a stored 20 is
        // shown as 9, and OK stores the 9.
        count->setRange(1, 9);
        count->setValue(key.value(CFGQ_MIVQ_NUMBER_MRU_LISTS, DEFAULT_COUNT).toInt());
        form->addRow("Recent files and projects:", count);
        m_changes.push_back([count] {
            CFGQ_REGISTRY_KEY(CFGQ_KEY_GENERAL).set_value(CFGQ_MIVQ_NUMBER_MRU_LISTS, count->value());
        });
    }

    // Singletons open as they were left.
    void add_detach_choice(QFormLayout* form, const HOB_FRAME_INFO& tool) {
        if (!tool.get_detachable() || tool.get_singleton() || !tool.is_installed()) return;
        const QString name = hob_detach_on_opening_key(tool.get_app_name());
        // While nothing is stored, the tool's own setting is what the box shows.
        const bool detached = CFGQ_REGISTRY_KEY(CFGQ_KEY_WINDOWS).value(name, tool.get_detached()).toBool();
        auto* box = new QCheckBox(
            QString("Open the %1 in a window of its own").arg(QString::fromStdString(tool.get_app_name())));
        box->setChecked(detached);
        form->addRow(box);
        // An untouched box stores nothing, so the tool's own setting stays in force.
        m_changes.push_back([box, name, detached] {
            if (box->isChecked() != detached)
                CFGQ_REGISTRY_KEY(CFGQ_KEY_WINDOWS).set_value(name, box->isChecked());
        });
    }

    void add_simulation_page() {
        QFormLayout* form = add_page("Simulation");
        auto* programs = new MIVQ_LINE_EDIT_BROWSE_BUTTON;
        programs->set_directory_mode();
        programs->set_text(QString::fromStdString(cfg_get_user_ini_value(CFG_USER_INI_TOOLVANE_PATH)));
        programs->setObjectName("m_programs");
        form->addRow("Directory of the simulator's programs:", programs);
        auto* language = new QComboBox;
        for (const auto type : {UVA_EDA_NETLIST_VHDL, UVA_EDA_NETLIST_VERILOG, UVA_EDA_NETLIST_SYSTEMVERILOG})
            language->addItem(QString::fromStdString(IWA_TOOL_SETTINGS::get_eda_netlist_type_string(type)));
        const std::string preferred = cfg_get_user_ini_value(CFG_USER_INI_SIMULATION_LANGUAGE);
        // The stored text may be just the beginning of an entry, in capital or small letters. If
        // none fits, findText() gives -1 and the first entry is taken.
        language->setCurrentIndex(
            std::max(0, language->findText(QString::fromStdString(preferred), Qt::MatchStartsWith)));
        form->addRow("Preferred language:", language);
        // The language is stored only when another was chosen. Otherwise OK would replace a stored
        // text that is shorter than its entry, or one that fits no entry.
        m_changes.push_back([programs, language, shown = language->currentText()] {
            set_user_option(CFG_USER_INI_TOOLVANE_PATH, programs->text());
            if (language->currentText() != shown)
                set_user_option(CFG_USER_INI_SIMULATION_LANGUAGE, language->currentText());
        });
    }

    void add_editor_page() {
        QFormLayout* form = add_page("Text Editor");
        const CFGQ_REGISTRY_KEY key(CFGQ_KEY_WINDOWS);
        auto* use = new QCheckBox("Open text files in an editor of your own");
        auto* program = new MIVQ_LINE_EDIT_BROWSE_BUTTON;
        auto* options = new QLineEdit(key.value(CFGQ_HOB_ETE_CLO).toString());
        use->setChecked(key.value(CFGQ_HOB_USE_ETE, false).toBool());
        program->set_text(key.value(CFGQ_HOB_ETE).toString());
        // Entering a program ticks the box and emptying the line clears it. The connection is made
        // after the stored text was set, so a stored program with the box off stays off.
        connect(program->get_line_edit(), &QLineEdit::textChanged, use,
                [use](const QString& text) { use->setChecked(!text.isEmpty()); });
        options->setPlaceholderText("%f");
        options->setToolTip("%f stands for the file, %l for the line, %p for the project's directory");
        form->addRow(use);
        program->setObjectName("m_editor");
        form->addRow("Program:", program);
        form->addRow("Options:", options);
        m_changes.push_back([use, program, options] {
            CFGQ_REGISTRY_KEY stored(CFGQ_KEY_WINDOWS);
            stored.set_value(CFGQ_HOB_USE_ETE, use->isChecked());
            // A name that is found on the search path is stored with its full path. If nothing is
            // found, the text is stored as it was typed, so the entry isn't lost.
            const QString path = QStandardPaths::findExecutable(program->text()); // of a mere name, too
            stored.set_value(CFGQ_HOB_ETE, path.isEmpty() ? program->text() : path);
            stored.set_value(CFGQ_HOB_ETE_CLO, options->text());
        });
    }

    // Walks the tree from parent to child. A page that is none of the three kinds gets no tab
    // itself, but its children may.
    void add_pages(const MIVQ_PAGE_INFO& page, int initial_page) {
        const int first = m_tabs->count();
        if (const auto* settings = dynamic_cast<const VELQ_SETTING_INFO*>(&page)) add_settings(*settings);
        if (const auto* colors = dynamic_cast<const VELQ_COLOR_INFO*>(&page)) add_colors(*colors);
        if (const auto* fonts = dynamic_cast<const VELQ_FONT_INFO*>(&page)) add_fonts(*fonts);
        for (const MIVQ_PAGE_INFO* child : page.children)
            add_pages(*child, initial_page);
        // Opens the page that was asked for, or the first tab below it. If a page without a tab
        // comes when 3 tabs exist and its children add tabs 3 and 4, tab 3 is opened. If nothing
        // was added, the count is still 3 and the choice stays as it was.
        if (page.page_id == initial_page && first < m_tabs->count()) m_tabs->setCurrentIndex(first);
    }

    void add_settings(const VELQ_SETTING_INFO& info) {
        QFormLayout* form = add_page(info.title);
        const CFGQ_REGISTRY_KEY key(info.key);
        for (const VELQ_SETTING& setting : info.settings) {
            const QVariant stored = key.value(setting.value_name, setting.initial);
            QWidget* field = nullptr;
            std::function<int()> get_value;
            // A maximum of 1 makes the setting a box that gives 0 or 1; with any other maximum it
            // is a number within its range.
            if (setting.max == 1) {
                auto* box = new QCheckBox(setting.text);
                box->setChecked(stored.toBool());
                form->addRow(box);
                field = box;
                get_value = [box] { return box->isChecked() ? 1 : 0; };
            } else {
                auto* number = new QSpinBox;
                number->setRange(setting.min, setting.max);
                number->setValue(stored.toInt());
                form->addRow(setting.text, number);
                field = number;
                get_value = [number] { return number->value(); };
            }
            // This name is how follow_switch() finds the box that governs other settings.
            field->setObjectName(setting.value_name);
            if (setting.switch_name) follow_switch(form, field, setting);
            // Windows read what is stored, and may have been told something else since.
            m_changes.push_back([get_value, shown = get_value(), id = info.key, name = setting.value_name] {
                // The value in shown was read back from the field, after the range was applied. A
                // stored number outside the range is therefore not rewritten unless the user
                // changes the field.
                if (get_value() != shown) CFGQ_REGISTRY_KEY(id).set_value(name, get_value());
            });
        }
    }

    // Keeps a field usable only while its box is in the needed state: with is_needed_on false, the
    // field is enabled while the box is off.
    static void follow_switch(const QFormLayout* form, QWidget* field, const VELQ_SETTING& setting) {
        // The name must belong to a box that was added earlier to the same page, as fields get
        // their names one by one and the box is used right below.
        const auto* box = form->parentWidget()->findChild<QCheckBox*>(setting.switch_name);
        // The label is looked up once and greyed along with its field. A box that fills a row has
        // no label of its own, hence the check for null.
        const auto enable = [field, label = form->labelForField(field),
                             is_needed_on = setting.is_needed_on](bool on) {
            field->setEnabled(on == is_needed_on);
            if (label) label->setEnabled(on == is_needed_on);
        };
        // The signal tells only of later changes, so the stored state has to be applied once by
        // hand.
        enable(box->isChecked());
        connect(box, &QCheckBox::toggled, field, enable);
    }

    // A button that shows a colour or font and lets the user choose another, and one that brings the default
    // back. What is stored for the default is an empty value.
    template <class VALUE>
    void add_choice(QFormLayout* form, const VELQ_CATEGORY& category, const VALUE& current,
                    const VALUE& initial, void (*show)(QPushButton*, const VALUE&),
                    std::function<std::optional<VALUE>(const VALUE&)> ask,
                    void (*set_value)(int id, const VALUE&)) {
        auto* button = new QPushButton;
        auto* reset = new QPushButton("Default");
        auto* row = new QHBoxLayout;
        row->addWidget(button, 1);
        row->addWidget(reset);
        form->addRow(category.name, row);
        // Shared by the functions below, so that a second click on the button starts from the last
        // choice and not from the value the dialog opened with.
        const auto shown = std::make_shared<VALUE>(current);
        // Takes over a choice: shows it, and queues it for OK. Choosing red and then the default
        // queues two calls of set_value(), and as they run in order, the empty value of the second
        // remains.
        const auto take = [=, this, id = category.resource_id](const VALUE& value, const VALUE& stored) {
            *shown = value;
            show(button, value);
            reset->setEnabled(value != initial);
            m_changes.push_back([=] { set_value(id, stored); });
        };
        // The first display doesn't go through take(), which would queue a change that the user
        // never made.
        show(button, current);
        reset->setEnabled(current != initial);
        connect(button, &QPushButton::clicked, this, [=] {
            // An empty answer means that the user cancelled, and then nothing is shown or queued.
            if (const std::optional<VALUE> value = ask(*shown)) take(*value, *value);
        });
        connect(reset, &QPushButton::clicked, this, [=] { take(initial, VALUE()); });
    }

    static void show_color(QPushButton* button, const QColor& color) {
        QPixmap sample(48, 14);
        sample.fill(color);
        // The icon size has to follow the sample, as the button would otherwise fit it into the
        // style's usual icon size.
        button->setIcon(sample);
        button->setIconSize(sample.size());
    }

    static void show_font(QPushButton* button, const QFont& font) {
        button->setFont(font);
        button->setText(QString("%1 %2").arg(font.family()).arg(font.pointSize()));
    }

    void add_colors(const VELQ_COLOR_INFO& info) {
        const auto ask = [this](const QColor& shown) {
            // The colour dialog reports a cancel as an invalid colour.
            const QColor color = QColorDialog::getColor(shown, this);
            return color.isValid() ? std::optional(color) : std::nullopt;
        };
        QFormLayout* form = add_page("Colors");
        // The type is spelled out because it can't be deduced from a lambda that is passed for a
        // std::function.
        for (const VELQ_CATEGORY& category : *info.categories)
            add_choice<QColor>(form, category, MIVQ_COLOR(category.resource_id).get_color(),
                               mivq_get_default_color(category.resource_id), show_color, ask,
                               mivq_set_user_color);
    }

    void add_fonts(const VELQ_FONT_INFO& info) {
        const auto ask = [this](const QFont& shown) {
            bool is_chosen = false;
            // On a cancel the font dialog returns the font it was given, so only the flag tells a
            // cancel from a choice.
            const QFont font = QFontDialog::getFont(&is_chosen, shown, this);
            return is_chosen ? std::optional(font) : std::nullopt;
        };
        QFormLayout* form = add_page("Fonts");
        for (const VELQ_CATEGORY& category : *info.categories)
            add_choice<QFont>(form, category, *MIVQ_FONT(category.resource_id).get_font(),
                              mivq_get_default_font(category.resource_id), show_font, ask,
                              mivq_set_user_font);
    }

    QTabWidget* m_tabs;
    std::vector<std::function<void()>> m_changes;
};

} // namespace

extern "C" {

// Without a list the dialog has just its three fixed pages. The page descriptions remain the
// caller's: they are read here and not deleted.
void velq_dyn_options_dlg(HOB_FRAME_WND* frame, QList<MIVQ_PAGE_INFO*>* pages, int page) {
    VELQ_OPTIONS dialog(frame, pages ? *pages : QList<MIVQ_PAGE_INFO*>(), page);
    if (dialog.exec() != QDialog::Accepted) return;
    const std::vector<int> kinds = dialog.store();
    // The message carries the address of a local list, so receivers must read it during the
    // broadcast and not keep it. It follows store(), so that they find the new values.
    ntfq_broadcast_notify(NTFQ_MSG_VELQ_UPDATED, reinterpret_cast<std::uintptr_t>(&kinds));
}

// There is no dialog here whose store() would write the files, so they are written at once.
void velq_dyn_set_receive_notifications(HOB_FRAME_WND*, bool on) {
    set_user_option(CFG_USER_INI_COMPILATION_NOTIFICATIONS, on);
    write_options();
}

} // extern "C"

static_assert(tool_matches(VELQ_OPTIONS_DLG, velq_dyn_options_dlg));
static_assert(tool_matches(VELQ_SET_RECEIVE_NOTIFICATIONS, velq_dyn_set_receive_notifications));
