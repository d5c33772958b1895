/*
 * Shows the levels that hold an instance's signals as a tree with check marks, by which other code
 * decides whether a node is hidden. refresh() derives the levels from the node paths, rebuilds the
 * tree if they differ and restores the stored states. A user's click goes the other way: all
 * levels are stored, and a changed item also updates the views. The handlers ignore changes while
 * m_updating_gui is set.
 */
#include "window/breq_hierarchy_widget.h"

#include <algorithm>
#include <mivq_action_enum.h>
#include <mivq_icons.h>
#include <mvr_tx_signal_nodes.h>
#include <QStandardItemModel>
#include <QTreeView>
#include <QVBoxLayout>

namespace {

// Bits of one stored number: 3 is checked and expanded, 1 checked but collapsed.
enum STATE { STATE_CHECKED = 1, STATE_EXPANDED = 2 };

// The level that holds what has that path. A damaged name with too many levels belongs to the top.
QString get_level(const QString& path) {
    // "a|b|clk" gives "a|b", and "clk" gives "", the top. The limit also bounds the recursion in
    // add_level.
    constexpr int DEEPEST = 200;
    if (path.count('|') > DEEPEST) return "";
    return path.left(std::max<qsizetype>(path.lastIndexOf('|'), 0));
}

} // namespace

BREQ_HIERARCHY_WIDGET::BREQ_HIERARCHY_WIDGET(QWidget* parent, int row, BREQ_TX_MANAGER* manager)
    : BREQ_PANEL(tr("Hierarchy Display:"), manager->get_action(MIVQ_SHOW_HIERARCHY_ACTION), parent)
    , m_manager(manager)
    , m_instance(manager, row)
    , m_model(new QStandardItemModel(this))
    , m_tree(new QTreeView(this)) {
    m_tree->setFrameShape(QFrame::NoFrame);
    m_tree->setAccessibleName(tr("Hierarchy Display"));
    m_tree->setSelectionBehavior(QAbstractItemView::SelectItems);
    m_tree->setEditTriggers(QAbstractItemView::NoEditTriggers);
    m_tree->setHeaderHidden(true);
    m_tree->setModel(m_model);
    get_contents()->addWidget(m_tree, 1);
    refresh();

    const auto store = [this] {
        if (!BREQ_TX_MANAGER::m_updating_gui) store_hierarchy_state();
    };
    connect(m_tree, &QTreeView::collapsed, this, store);
    connect(m_tree, &QTreeView::expanded, this, store);
    connect(m_model, &QStandardItemModel::itemChanged, this, [this] {
        if (BREQ_TX_MANAGER::m_updating_gui) return;
        store_hierarchy_state();
        m_manager->update_all_views(nullptr, BREQ_HINT_REFRESH | BREQ_HINT_TRIGGER);
    });
    connect(manager, &BREQ_TX_MANAGER::updated, this, &BREQ_HIERARCHY_WIDGET::on_update,
            Qt::QueuedConnection);
}

bool BREQ_HIERARCHY_WIDGET::is_any_hierarchy_unchecked() const {
    return std::ranges::any_of(m_items,
                               [](const QStandardItem* item) { return item->checkState() == Qt::Unchecked; });
}

bool BREQ_HIERARCHY_WIDGET::is_hierarchy_unchecked(const QString& path) const {
    // Only the level directly above the node counts: for "a|b|clk" that is "a|b", whatever the
    // mark of "a". An unknown level hides nothing.
    const QStandardItem* item = m_items.value(get_level(path));
    return item && item->checkState() == Qt::Unchecked;
}

void BREQ_HIERARCHY_WIDGET::on_update(QObject*, int hint) {
    if (breq_has_hint(hint, BREQ_HINT_HIERARCHY)) refresh();
}

void BREQ_HIERARCHY_WIDGET::refresh() {
    const int row = m_instance.get_row();
    if (row < 0) return;
    // Covers the whole method, since setting texts, marks and expansion raises the signals that
    // the constructor connects to storing.
    const BREQ_GUI_UPDATE filling;
    QStringList levels;
    const MVR_TX_SIGNAL_NODES* nodes = m_manager->is_empty() ? nullptr : m_manager->get_nodes(row);
    for (int node = 0; nodes && node < nodes->get_node_count(); ++node)
        levels += get_level(QString::fromUtf8(nodes->get_node_name(node)));
    levels.removeDuplicates();
    if (levels != m_levels) {
        // Deletes the items, so the pointers in m_items must go with them.
        m_model->clear();
        m_items.clear();
        m_levels = levels;
        for (const QString& level : std::as_const(levels))
            add_level(level);
    }
    // Must come before the restoring, which uses the item's text as the older key.
    if (QStandardItem* top = m_items.value("")) {
        QString name;
        m_manager->get_top_entity_name(&name);
        top->setText(name);
    }
    restore_hierarchy_state();
}

// Makes missing parents first: "a|b" asks for "a", which asks for "", which goes under the
// invisible root. Their labels are "b", "a" and an empty text.
QStandardItem* BREQ_HIERARCHY_WIDGET::add_level(const QString& level) {
    if (QStandardItem* item = m_items.value(level)) return item;
    auto* item =
        new QStandardItem(mivq_get_icon(MIVQ_ICON_HIERARCHY_ENTRY), level.mid(level.lastIndexOf('|') + 1));
    item->setCheckable(true);
    (level.isEmpty() ? m_model->invisibleRootItem() : add_level(get_level(level)))->appendRow(item);
    m_items.insert(level, item);
    return item;
}

// --- the stored states ---

QByteArray BREQ_HIERARCHY_WIDGET::get_state_key(const QString& text) const {
    // Setup and data mode keep separate states, such as "setup hierarchy a|b" and "data hierarchy
    // a|b".
    return (m_manager->is_setup_mode() ? "setup hierarchy " : "data hierarchy ") +
           (text.isEmpty() ? QByteArray("root") : text.toUtf8());
}

void BREQ_HIERARCHY_WIDGET::store_hierarchy_state() {
    const int row = m_instance.get_row();
    if (row < 0) return;
    for (const auto& [level, item] : m_items.asKeyValueRange()) {
        const int state = (item->checkState() == Qt::Checked ? STATE_CHECKED : 0) |
                          (m_tree->isExpanded(item->index()) ? STATE_EXPANDED : 0);
        m_manager->set_int_state(row, get_state_key(level), state);
    }
}

void BREQ_HIERARCHY_WIDGET::restore_hierarchy_state() {
    const int row = m_instance.get_row();
    for (const auto& [level, item] : m_items.asKeyValueRange()) {
        // Older sessions name a level without those above it.
        const int old_state =
            m_manager->get_int_state(row, get_state_key(item->text()), STATE_CHECKED | STATE_EXPANDED);
        // The full path wins; the older key serves as its default, and without either the level is
        // checked and expanded.
        const int state = m_manager->get_int_state(row, get_state_key(level), old_state);
        item->setCheckState(state & STATE_CHECKED ? Qt::Checked : Qt::Unchecked);
        m_tree->setExpanded(item->index(), state & STATE_EXPANDED);
    }
}
