/*
 * Lets the user pick names from the compiled design. The entry point borrows a design from the
 * database manager, the table model copies the wanted names out of it in sorted order, and the
 * dialog shows those that match the filter. After construction the full list stays fixed, and the
 * model works on a list of places in it: filtering refills that list and sorting reorders it. The
 * caller's list changes on OK alone, while the design is given back either way.
 */
#include <algorithm>
#include <cstring>
#include <hob_frame_wnd.h>
#include <mivq_dialog.h>
#include <QAbstractTableModel>
#include <QDialogButtonBox>
#include <QHeaderView>
#include <QLabel>
#include <QLineEdit>
#include <QPushButton>
#include <QRegularExpression>
#include <QTreeView>
#include <QVBoxLayout>
#include <tool_functions.h>
#include <yux_dbmui.h>
#include <yux_zeb.h>

// The node finder: names of the compiled design, from which the user picks some.

namespace {

constexpr char REQUESTER[] = "NIFQ_NODE_FINDER";
constexpr int CLIENT = 0;

// The first flag that is set decides, so the order of the table matters: a name with both the bus
// and the input flag is a "Bus". With none of these flags the text is empty.
const char* get_kind(const MIVQ_INSTANCE_NAME& name) {
    constexpr struct {
        unsigned flag;
        const char* text;
    } KINDS[] = {
        {LOX_NAME_BUS, "Bus"},
        {LOX_NAME_INPUT, "Input"},
        {LOX_NAME_OUTPUT, "Output"},
        {LOX_NAME_BIDIR, "Bidirectional"},
        {LOX_NAME_REGISTER, "Register"},
        {LOX_NAME_MEMORY, "Memory"},
        {LOX_NAME_COMBINATORIAL, "Combinatorial"},
    };
    for (const auto& kind : KINDS)
        if (name.get_flags() & kind.flag) return kind.text;
    return "";
}

// The bounds are read only after has_dimension() has confirmed that there are some.
MIVQ_INSTANCE_NAME to_instance_name(const LOX_INSTANCE_NAME& name) {
    constexpr int SINGLE_NODE = 0;
    constexpr int BUS = 1;
    const QString path = QString::fromStdString(name.get_short_hpath());
    const unsigned flags = name.get_flags().value();
    if (!name.has_dimension()) return {path, SINGLE_NODE, flags};
    return {path, BUS, flags, {name.get_left_bound(), name.get_right_bound()}};
}

// Sorts numbers by their value: the count of their digits stands before them.
std::string make_sort_key(const std::string& path) {
    constexpr std::ptrdiff_t MOST_DIGITS = 9; // of which the count is a digit, too
    const auto is_digit = [](char letter) { return letter >= '0' && letter <= '9'; };
    std::string key;
    for (auto at = path.begin(); at != path.end();) {
        if (!is_digit(*at)) {
            key += *at++;
            continue;
        }
        // Leading zeros are skipped, so "a007" and "a7" both get the key "a17". A run of zeros
        // alone has no digits left and gives a plain "0".
        const auto first = std::find_if(at, path.end(), [](char letter) { return letter != '0'; });
        at = std::find_if_not(first, path.end(), is_digit);
        // "a9" becomes "a19" and "a10" becomes "a210", which puts a9 first although '1' sorts
        // before '9'. Runs of more than nine digits all get a '9' and are compared as text.
        key += static_cast<char>('0' + std::min(at - first, MOST_DIGITS));
        key.append(first, at);
    }
    return key;
}

// The names that match what was typed. It holds them itself, as the project may close meanwhile.
class NIFQ_NAMES : public QAbstractTableModel {
public:
    enum COLUMN { NAME, KIND, COLUMN_COUNT };

    // Without a design the model stays empty, and the dialog then shows its hint. The pointers
    // into the design live only in the local list and are gone when the constructor ends.
    explicit NIFQ_NAMES(const LOX_ACTION_PT_INSTANCE* design) {
        if (!design) return;
        std::vector<std::pair<std::string, const LOX_INSTANCE_NAME*>> names;
        const LOX_INSTANCE_NAME* root = design->get_m_rooted_at();
        // A state machine is no signal: its registers are. Instances may have no entity.
        for (auto name = root->begin_descendant(); name != root->end_descendant(); ++name)
            if (!(*name)->is_macrofunction() && !(*name)->check_flag(LOX_NAME_STATE_MACHINE) &&
                (*name)->get_flags().value() != LOX_NAME_USER_ENTERED)
                names.emplace_back(make_sort_key((*name)->get_short_hpath()), *name);
        // Each key is made once and sorted along with its name. Names with equal keys keep the
        // order in which the design lists them.
        std::ranges::stable_sort(names, {}, &decltype(names)::value_type::first);
        for (const auto& [key, name] : names)
            m_names.push_back(to_instance_name(*name));
        show_matches({});
    }

    // The row counts among the shown names, not in m_names, and must be below rowCount().
    const MIVQ_INSTANCE_NAME& get_name(int row) const { return m_names[m_shown[row]]; }

    // Those that have the text in them, with * and ? for any letters.
    void show_matches(const QString& text) {
        // The whole text is escaped first, so that brackets and dots in names stand for
        // themselves, and then the escaped * and ? become wildcards again: a*[3] turns into
        // a.*\[3\].
        const QString pattern = QRegularExpression::escape(text).replace("\\*", ".*").replace("\\?", ".");
        const QRegularExpression expression(pattern, QRegularExpression::CaseInsensitiveOption);
        // A reset makes the view forget its selection, so whoever calls this has to select a row
        // again afterwards.
        beginResetModel();
        m_shown.clear();
        for (int i = 0; i < m_names.size(); ++i)
            if (text.isEmpty() || m_names[i].get_name().contains(expression)) m_shown.append(i);
        // The loop fills the rows in name order, so the column and direction chosen earlier have
        // to be applied again.
        sort_shown();
        endResetModel();
    }

    // Keeps the same names selected while their rows move. The view holds its selection in
    // persistent indexes, which have to be led from the old rows to the new ones between the two
    // layout signals.
    void sort(int column, Qt::SortOrder order) override {
        emit layoutAboutToBeChanged();
        const QModelIndexList former = persistentIndexList();
        const QList<int> former_shown = m_shown;
        m_column = column;
        m_order = order;
        sort_shown();
        // Maps a place in m_names to its new row. If the shown places 0, 1, 2 become 2, 1, 0, an
        // index in row 0 stood for place 0 and moves to row 2. Places of hidden names keep a 0
        // that is not read, as sorting doesn't change which names are shown.
        QList<int> rows(m_names.size());
        for (int row = 0; row < m_shown.size(); ++row)
            rows[m_shown[row]] = row;
        QModelIndexList moved;
        for (const QModelIndex& index : former)
            moved.append(createIndex(rows[former_shown[index.row()]], index.column()));
        changePersistentIndexList(former, moved);
        emit layoutChanged();
    }

    int rowCount(const QModelIndex& parent = {}) const override {
        // The tree view also asks for rows below a cell, and a flat table has none.
        return parent.isValid() ? 0 : static_cast<int>(m_shown.size());
    }
    int columnCount(const QModelIndex& = {}) const override { return COLUMN_COUNT; }
    QVariant data(const QModelIndex& index, int role) const override {
        // Ctrl+C asks, too, when no row is there. The tip has what a long name lacks.
        if (!index.isValid() || (role != Qt::DisplayRole && role != Qt::ToolTipRole)) return {};
        const MIVQ_INSTANCE_NAME& name = get_name(index.row());
        return index.column() == NAME ? name.get_name() : QString(get_kind(name));
    }
    QVariant headerData(int section, Qt::Orientation, int role) const override {
        if (role != Qt::DisplayRole) return {};
        return section == NAME ? "Name" : "Kind";
    }

private:
    // Equal kinds, and sorting by name, fall back on the place in m_names, which is the name
    // order. No two rows compare as equal, so the result is definite although the sort isn't
    // stable.
    void sort_shown() {
        std::ranges::sort(m_shown, [this](int left, int right) {
            const int kinds =
                m_column == KIND ? std::strcmp(get_kind(m_names[left]), get_kind(m_names[right])) : 0;
            return kinds != 0 ? kinds < 0 : left < right;
        });
        // This turns round the names within a kind, too.
        if (m_order == Qt::DescendingOrder) std::ranges::reverse(m_shown);
    }

    MIVQ_INSTANCE_NAME_LIST m_names; // sorted
    QList<int> m_shown;              // their places there, row by row
    int m_column = NAME;             // by which the rows are sorted
    Qt::SortOrder m_order = Qt::AscendingOrder;
};

// A change of the filter runs show_matches() and then choose_first(), in this order, because the
// reset in the first clears what the second selects.
class NIFQ_FINDER : public MIVQ_DIALOG {
public:
    NIFQ_FINDER(QWidget* parent, const QString& title, const LOX_ACTION_PT_INSTANCE* design)
        : MIVQ_DIALOG(parent)
        , m_names(design)
        , m_hint(new QLabel(this))
        , m_view(new QTreeView) {
        setWindowTitle(title);
        resize(560, 480);
        auto* filter = new QLineEdit;
        filter->setPlaceholderText("Name, with * and ?");
        filter->setClearButtonEnabled(true);
        auto* buttons = new QDialogButtonBox(QDialogButtonBox::Ok | QDialogButtonBox::Cancel);
        m_ok = buttons->button(QDialogButtonBox::Ok);
        auto* layout = new QVBoxLayout(this);
        layout->addWidget(filter);
        m_hint->setText(QString("No names found. A compilation reads them from %1.names, or without that "
                                "file from %1.sim.vcd.")
                            .arg(ZEB_MANAGER::get_zeb_manager()->get_active_revision_name()));
        m_hint->setWordWrap(true);
        layout->addWidget(m_hint);
        layout->addWidget(m_view);
        layout->addWidget(buttons);
        m_view->setModel(&m_names);
        m_view->setRootIsDecorated(false);
        m_view->setUniformRowHeights(true);
        m_view->setSelectionMode(QAbstractItemView::ExtendedSelection);
        // Has to precede setSortingEnabled(), which sorts at once by the column and direction of
        // the indicator.
        m_view->header()->setSortIndicator(NIFQ_NAMES::NAME, Qt::AscendingOrder);
        m_view->setSortingEnabled(true);
        m_view->setTextElideMode(Qt::ElideMiddle); // the signals of an instance differ at their end
        m_view->header()->setStretchLastSection(false);
        m_view->header()->setSectionResizeMode(NIFQ_NAMES::NAME, QHeaderView::Stretch);
        m_view->header()->setSectionResizeMode(NIFQ_NAMES::KIND, QHeaderView::ResizeToContents);
        choose_first({});
        connect(filter, &QLineEdit::textChanged, this, [this](const QString& text) {
            m_names.show_matches(text);
            choose_first(text);
        });
        // The selection model comes into being with setModel(), so this connection can't be made
        // before it.
        connect(m_view->selectionModel(), &QItemSelectionModel::selectionChanged, this,
                &NIFQ_FINDER::update_ok);
        connect(m_view, &QTreeView::activated, this, &QDialog::accept);
        connect(buttons, &QDialogButtonBox::accepted, this, &QDialog::accept);
        connect(buttons, &QDialogButtonBox::rejected, this, &QDialog::reject);
    }

    // Rows mean something only under the present filter and order, so they are turned into copies
    // of the names here.
    MIVQ_INSTANCE_NAME_LIST get_picked() const {
        MIVQ_INSTANCE_NAME_LIST picked;
        for (const QModelIndex& index : m_view->selectionModel()->selectedRows())
            picked.append(m_names.get_name(index.row()));
        return picked;
    }

private:
    // Unless a whole name was typed.
    void choose_first(const QString& text) {
        const QModelIndex first = m_names.index(0, 0);
        // Compares whole names without regard to case and takes one hit at most. If "aclk" stands
        // above "clk", typing "clk" selects the second; without such a hit the first row is taken.
        const QModelIndexList equal = m_names.match(first, Qt::DisplayRole, text, 1, Qt::MatchFixedString);
        m_view->selectionModel()->setCurrentIndex(equal.value(0, first), QItemSelectionModel::ClearAndSelect |
                                                                             QItemSelectionModel::Rows);
        // No first row means that the design gave no names or that none matches the filter.
        m_hint->setVisible(!first.isValid());
        // The reset clears the selection without a signal, so when no row is left, only this call
        // disables the OK button.
        update_ok();
    }
    void update_ok() { m_ok->setEnabled(m_view->selectionModel()->hasSelection()); }

    NIFQ_NAMES m_names;
    QLabel* m_hint;
    QTreeView* m_view;
    QPushButton* m_ok;
};

} // namespace

extern "C" void nifq_dyn_node_finder_dialog_instance_name_widget(HOB_FRAME_WND* frame,
                                                                 MIVQ_INSTANCE_NAME_LIST* picked,
                                                                 const QString& title) {
    // The wording of the title chooses the design: with "pre-synthesis" in it, in small letters,
    // the one before synthesis is read, otherwise the one after fitting.
    const bool pre_synthesis = title.contains("pre-synthesis");
    DBMUI_MANAGER* manager = DBMUI_MANAGER::get_dbmui_manager(CLIENT);
    LOX_ACTION_PT_INSTANCE* design = manager->get_lox_cmp_action_pt_instance(
        REQUESTER,
        pre_synthesis ? LOX_ACTION_PT_INSTANCE::PRE_SYNTHESIS : LOX_ACTION_PT_INSTANCE::POST_FITTING, false,
        nullptr);
    NIFQ_FINDER finder(frame, title, design);
    // OK replaces what the list held; Cancel leaves it alone.
    if (finder.exec() == QDialog::Accepted) *picked = finder.get_picked();
    // Goes back under the same requester name as it was taken. The finder still exists here, but
    // it holds names of its own.
    manager->unget_lox_cmp_action_pt_instance(&design, REQUESTER);
}

static_assert(tool_matches(NIFQ_NODE_FINDER, nifq_dyn_node_finder_dialog_instance_name_widget));
