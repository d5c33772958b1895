#include <hob_frame_wnd.h>
#include <mivq_dialog.h>
#include <QDialogButtonBox>
#include <QHeaderView>
#include <QLineEdit>
#include <QSortFilterProxyModel>
#include <QStandardItemModel>
#include <QTreeView>
#include <QVBoxLayout>
#include <tool_functions.h>
#include <yux_dbmui.h>

// The node finder: names of the compiled design, from which the user picks some.

namespace {

constexpr char REQUESTER[] = "NIFQ_NODE_FINDER";
constexpr int CLIENT = 0;

QString get_kind(const LOX_INSTANCE_NAME& name) {
    constexpr struct {
        unsigned flag;
        const char* text;
    } KINDS[] = {
        {LOX_NAME_STATE_MACHINE, "State machine"},
        {LOX_NAME_BUS, "Bus"},
        {LOX_NAME_INPUT, "Input"},
        {LOX_NAME_OUTPUT, "Output"},
        {LOX_NAME_BIDIR, "Bidirectional"},
        {LOX_NAME_REGISTER, "Register"},
        {LOX_NAME_MEMORY, "Memory"},
        {LOX_NAME_COMBINATORIAL, "Combinatorial"},
    };
    for (const auto& kind : KINDS)
        if (name.check_flag(kind.flag)) return kind.text;
    return {};
}

MIVQ_INSTANCE_NAME to_instance_name(const LOX_INSTANCE_NAME& name) {
    constexpr int SINGLE_NODE = 0;
    constexpr int BUS = 1;
    const QString path = QString::fromStdString(name.get_short_hpath());
    const unsigned flags = name.get_flags().value();
    if (!name.has_dimension()) return {path, SINGLE_NODE, flags};
    return {path, BUS, flags, {name.get_left_bound(), name.get_right_bound()}};
}

class NIFQ_FINDER : public MIVQ_DIALOG {
public:
    NIFQ_FINDER(QWidget* parent, const QString& title, const LOX_ACTION_PT_INSTANCE* design)
        : MIVQ_DIALOG(parent)
        , m_view(new QTreeView) {
        setWindowTitle(title);
        resize(560, 480);
        auto* filter = new QLineEdit;
        filter->setPlaceholderText("Name, with * and ?");
        filter->setClearButtonEnabled(true);
        auto* buttons = new QDialogButtonBox(QDialogButtonBox::Ok | QDialogButtonBox::Cancel);
        auto* layout = new QVBoxLayout(this);
        layout->addWidget(filter);
        layout->addWidget(m_view);
        layout->addWidget(buttons);
        list(design);
        m_filter.setSourceModel(&m_names);
        m_filter.setFilterCaseSensitivity(Qt::CaseInsensitive);
        m_view->setModel(&m_filter);
        m_view->setRootIsDecorated(false);
        m_view->setUniformRowHeights(true);
        m_view->setSelectionMode(QAbstractItemView::ExtendedSelection);
        m_view->setEditTriggers(QAbstractItemView::NoEditTriggers);
        m_view->setSortingEnabled(true);
        m_view->sortByColumn(0, Qt::AscendingOrder);
        m_view->header()->resizeSection(0, 380);
        connect(filter, &QLineEdit::textChanged, &m_filter, &QSortFilterProxyModel::setFilterWildcard);
        connect(m_view, &QTreeView::activated, this, &QDialog::accept);
        connect(buttons, &QDialogButtonBox::accepted, this, &QDialog::accept);
        connect(buttons, &QDialogButtonBox::rejected, this, &QDialog::reject);
    }

    MIVQ_INSTANCE_NAME_LIST get_picked() const {
        MIVQ_INSTANCE_NAME_LIST picked;
        for (const QModelIndex& index : m_view->selectionModel()->selectedRows())
            picked.append(m_picks[m_names.itemFromIndex(m_filter.mapToSource(index))->data().toInt()]);
        return picked;
    }

private:
    void list(const LOX_ACTION_PT_INSTANCE* design) {
        m_names.setHorizontalHeaderLabels({"Name", "Kind"});
        if (!design) return;
        const LOX_INSTANCE_NAME* root = design->get_m_rooted_at();
        for (auto name = root->begin_descendant(); name != root->end_descendant(); ++name) {
            if ((*name)->is_macrofunction()) continue;
            auto* item = new QStandardItem(QString::fromStdString((*name)->get_short_hpath()));
            item->setData(m_picks.size());
            m_picks.append(to_instance_name(**name));
            m_names.appendRow({item, new QStandardItem(get_kind(**name))});
        }
    }

    QTreeView* m_view;
    QStandardItemModel m_names;
    QSortFilterProxyModel m_filter;
    MIVQ_INSTANCE_NAME_LIST m_picks; // by the number that a row holds
};

} // namespace

extern "C" void nifq_dyn_node_finder_dialog_instance_name_widget(HOB_FRAME_WND* frame,
                                                                 MIVQ_INSTANCE_NAME_LIST* picked,
                                                                 const QString& title) {
    const bool pre_synthesis = title.contains("pre-synthesis");
    DBMUI_MANAGER* manager = DBMUI_MANAGER::get_dbmui_manager(CLIENT);
    LOX_ACTION_PT_INSTANCE* design = manager->get_lox_cmp_action_pt_instance(
        REQUESTER,
        pre_synthesis ? LOX_ACTION_PT_INSTANCE::PRE_SYNTHESIS : LOX_ACTION_PT_INSTANCE::POST_FITTING, false,
        nullptr);
    NIFQ_FINDER finder(frame, title, design);
    if (finder.exec() == QDialog::Accepted) *picked = finder.get_picked();
    manager->unget_lox_cmp_action_pt_instance(&design, REQUESTER);
}

static_assert(tool_matches(NIFQ_NODE_FINDER, nifq_dyn_node_finder_dialog_instance_name_widget));
