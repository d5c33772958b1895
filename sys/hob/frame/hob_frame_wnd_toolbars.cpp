#include "hob_frame_info.h"
#include "hob_frame_wnd.h"
#include "hob_gui_test.h"
#include "hob_toolbar_tables.h"

#include <algorithm>
#include <gix_cfgq.h>
#include <mivq_actions.h>
#include <mivq_safe_connect.h>
#include <mivq_tool_bar.h>
#include <QComboBox>
#include <QKeyEvent>
#include <QLineEdit>
#include <zyl_gen.h>
#include <zyl_msg.h>

namespace {

constexpr int COMBO_BOX_WIDTH = 200;
constexpr int MAX_SELF_HELP_WORDS = 15;

// Viewers that show the feedback button from the start.
constexpr GUID FEEDBACK_CLASSES[] = {MIV_CLSID_NUI_DEFAULT_DOC, MIV_CLSID_NUI_TECH_POST_MAP_VIEWER_DOC,
                                     MIV_CLSID_NUI_TECH_POST_FIT_VIEWER_DOC, MIV_CLSID_FITWQ_DEFAULT_DOC};

QStringList read_list(const QString& name) {
    return CFGQ_REGISTRY_KEY(CFGQ_KEY_TOOLBARS).value(name).toStringList();
}

// Each button once; separators may repeat.
QStringList remove_duplicate_buttons(const QStringList& actions) {
    QStringList buttons;
    for (const QString& action : actions)
        if (!buttons.contains(action) || mivq_get_action_enum(action) == MIVQ_SEPARATOR_ACTION)
            buttons.append(action);
    return buttons;
}

} // namespace

void HOB_FRAME_WND::create_toolbars(bool main_like) {
    MIVQ_TOOL_BAR* feedback = create_toolbar("Feedback", get_predefined_toolbar_buttons("Feedback"));
    if (!main_like) {
        addToolBar(Qt::LeftToolBarArea, feedback);
        feedback->setVisible(std::ranges::find(FEEDBACK_CLASSES, m_clsid) != std::end(FEEDBACK_CLASSES));
        return;
    }
    const struct {
        MIVQ_ACTION_ENUM id;
        const char* slot;
    } new_files[] = {
        {MIVQ_TEDQ_ACTION, SLOT(new_text_file_action())},
        {MIVQ_SMEQ_ACTION, SLOT(new_smf_file_action())},
        {MIVQ_GEDQ_BDF_ACTION, SLOT(new_bdf_file_action())},
        {MIVQ_GEDQ_BSF_ACTION, SLOT(new_bsf_file_action())},
        {MIVQ_NEW_MEDQ_ACTION, SLOT(new_med_file_action())},
    };
    for (const auto& [id, slot] : new_files)
        mivq_safe_connect(mivq_create_action(id, this), SIGNAL(triggered()), this, slot);
    m_custom_widget_toolbar_buttons = {MIVQ_REVISION_COMBOBOX_ACTION, MIVQ_SELF_HELP_COMBOBOX_ACTION};
    for (MIVQ_ACTION_ENUM id : std::as_const(m_custom_widget_toolbar_buttons))
        mivq_create_action(id, this);

    add_toolbar("File", true);
    add_toolbar("Standard", true);
    addToolBar(Qt::TopToolBarArea, feedback);
    feedback->hide();
    addToolBarBreak(Qt::TopToolBarArea);
    for (const char* title : {"Utility Windows", "Applications", "Processing"})
        add_toolbar(title, false);
}

void HOB_FRAME_WND::add_toolbar(const QString& title, bool visible) {
    MIVQ_TOOL_BAR* bar = create_toolbar(title, get_predefined_toolbar_buttons(title));
    addToolBar(Qt::TopToolBarArea, bar);
    bar->setVisible(visible);
}

QStringList HOB_FRAME_WND::get_predefined_toolbar_buttons(const QString& title) {
    return hob_get_predefined_toolbar(title);
}

QStringList HOB_FRAME_WND::get_toolbar_category(const QString& category) const {
    return hob_get_toolbar_category(category);
}

QMap<QString, QStringList> HOB_FRAME_WND::get_toolbar_categories() {
    return hob_get_toolbar_categories();
}

QString HOB_FRAME_WND::get_toolbar_reg_text(const QString& title) const {
    QString text = QString::fromStdString(gen_get_module_filename() + m_app_name);
    text += title;
    return text.replace(u' ', u'_');
}

MIVQ_TOOL_BAR* HOB_FRAME_WND::get_toolbar(const QString& title) const {
    for (MIVQ_TOOL_BAR* bar : findChildren<MIVQ_TOOL_BAR*>())
        if (bar->windowTitle() == title) return bar;
    return nullptr;
}

MIVQ_TOOL_BAR* HOB_FRAME_WND::create_toolbar(const QString& title, QStringList actions) {
    for (MIVQ_TOOL_BAR* bar : findChildren<MIVQ_TOOL_BAR*>())
        if (bar->parentWidget() == this && toolBarArea(bar) != Qt::NoToolBarArea &&
            bar->windowTitle() == title)
            return bar;
    const CFGQ_REGISTRY_KEY key(CFGQ_KEY_TOOLBARS);
    const QString name = get_toolbar_reg_text(title);
    if (key.contains(name)) actions = key.value(name).toStringList();
    auto* bar = new MIVQ_TOOL_BAR(title, this);
    create_toolbar_buttons(actions, bar);
    return bar;
}

void HOB_FRAME_WND::create_toolbar_buttons(const QStringList& actions, MIVQ_TOOL_BAR* bar) {
    for (const QString& action : actions)
        if (const MIVQ_ACTION_ENUM id = mivq_get_action_enum(action); id > 0) create_toolbar_button(id, bar);
}

void HOB_FRAME_WND::create_toolbar_button(MIVQ_ACTION_ENUM id, MIVQ_TOOL_BAR* bar) {
    if (!bar) MSG_INTERNAL_ERROR("no bar parameter", "HOB");
    switch (id) {
    case MIVQ_REVISION_COMBOBOX_ACTION:
        create_revision_box(bar);
        break;
    case MIVQ_SELF_HELP_COMBOBOX_ACTION:
        create_self_help_box(bar);
        break;
    case MIVQ_SEPARATOR_ACTION:
        bar->addSeparator();
        break;
    default:
        if (QAction* action = find_action(id)) bar->addAction(action);
    }
}

namespace {

// Takes a choice only from its open list, as each one reopens the project.
class REVISION_BOX : public QComboBox {
public:
    using QComboBox::QComboBox;

protected:
    void keyPressEvent(QKeyEvent* event) override {
        switch (event->key()) {
        case Qt::Key_Up:
        case Qt::Key_Down:
        case Qt::Key_PageUp:
        case Qt::Key_PageDown:
        case Qt::Key_Home:
        case Qt::Key_End:
            showPopup();
            break;
        default:
            if (event->text().isEmpty() || !event->text().front().isPrint())
                QComboBox::keyPressEvent(event);
            else
                showPopup();
        }
    }
};

void add_box(MIVQ_TOOL_BAR* bar, QComboBox* box, MIVQ_ACTION_ENUM id) {
    box->setMinimumWidth(COMBO_BOX_WIDTH);
    QAction* action = bar->addWidget(box);
    action->setText(mivq_get_menu_text(id));
    action->setStatusTip(mivq_get_menu_text(id));
}

} // namespace

void HOB_FRAME_WND::create_revision_box(MIVQ_TOOL_BAR* bar) {
    auto* box = new REVISION_BOX(this);
    mivq_safe_connect(box, SIGNAL(textActivated(QString)), this, SLOT(sq2_revision_change(QString)));
    m_revision_boxes.append(box);
    box->setEnabled(false);
    add_box(bar, box, MIVQ_REVISION_COMBOBOX_ACTION);
    populate_sq2_revision();
}

void HOB_FRAME_WND::create_self_help_box(MIVQ_TOOL_BAR* bar) {
    auto* box = new QComboBox(this);
    m_self_help_boxes.append(box);
    box->setEditable(true);
    box->setInsertPolicy(QComboBox::InsertAtTop);
    box->setMaxCount(MAX_SELF_HELP_WORDS);
    mivq_safe_connect(box->lineEdit(), SIGNAL(returnPressed()), this, SLOT(on_help_pressed_action()));
    add_box(bar, box, MIVQ_SELF_HELP_COMBOBOX_ACTION);
    populate_sq2_self_help();
}

QAction* HOB_FRAME_WND::find_action(MIVQ_ACTION_ENUM id) const {
    return hob_find_action_by_status_tip(mivq_get_statustip(id), findChildren<QAction*>());
}

void HOB_FRAME_WND::refill_toolbar(MIVQ_TOOL_BAR* bar, const QStringList& actions) {
    // The boxes go with their buttons, or the lists would go on naming invisible ones.
    const auto stands_in_bar = [bar](const QComboBox* box) { return bar->isAncestorOf(box); };
    m_revision_boxes.removeIf(stands_in_bar);
    m_self_help_boxes.removeIf(stands_in_bar);
    for (QAction* action : bar->actions()) {
        bar->removeAction(action);
        if (action->parent() == bar) delete action; // separators and boxes
    }
    create_toolbar_buttons(actions, bar);
}

void HOB_FRAME_WND::update_toolbar(const QString& title, const QStringList& actions) {
    MIVQ_TOOL_BAR* bar = get_toolbar(title);
    if (bar && !CFGQ_REGISTRY_KEY(CFGQ_KEY_TOOLBARS).contains(get_toolbar_reg_text(title)))
        refill_toolbar(bar, actions);
}

void HOB_FRAME_WND::create_custom_toolbar() {
    QStringList titles = read_list(get_toolbar_reg_text(HOB_CUSTOM_TOOLBARS));
    titles.removeDuplicates();
    for (const QString& title : std::as_const(titles))
        addToolBar(Qt::TopToolBarArea, create_toolbar(title, {}));
    for (const char* title : {"File", "Standard", "Utility Windows", "Applications", "Processing"}) {
        const QStringList actions = read_list(get_toolbar_reg_text(title));
        MIVQ_TOOL_BAR* bar = actions.isEmpty() ? nullptr : get_toolbar(title);
        if (bar) refill_toolbar(bar, remove_duplicate_buttons(actions));
    }
}

void HOB_FRAME_WND::delete_toolbar(const QString& title) {
    MIVQ_TOOL_BAR* bar = get_toolbar(title);
    if (!bar) return;
    refill_toolbar(bar, {});
    delete bar;
}

void HOB_FRAME_WND::hide_all_toolbars() {
    for (MIVQ_TOOL_BAR* bar : findChildren<MIVQ_TOOL_BAR*>())
        bar->hide();
}

void HOB_FRAME_WND::remove_all_toolbars() {
    for (MIVQ_TOOL_BAR* bar : findChildren<MIVQ_TOOL_BAR*>())
        removeToolBar(bar);
}
