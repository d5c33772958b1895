#include "controller/breq_tx_manager.h"
#include "view/breq_view.h"

#include <algorithm>
#include <mivq_data_transfer_manager.h>
#include <mvr_tx_signal_nodes.h>
#include <QCursor>
#include <QDrag>
#include <QDragEnterEvent>
#include <QMimeData>
#include <QRegularExpression>
#include <QScrollBar>
#include <QTimer>

namespace {

constexpr char DESIGN_NODE_FORMAT[] = "application/x-kettric_instance_name_list_data";

bool has_new_nodes(const QMimeData* data) {
    return data->hasFormat(DESIGN_NODE_FORMAT) || (data->hasText() && !data->hasUrls()); // no files
}

// What was moved here would be gone where it came from: a text editor cuts it out.
void accept_copy(QDropEvent* event) {
    event->setDropAction(Qt::CopyAction);
    event->accept();
}

// The group that takes what is dropped there, also behind its last member; -1 for none.
int find_group(const BREQ_GRID& grid, const BREQ_VIEW::DROP_PLACE& place) {
    const auto is_member = [&](int node) { return node < grid.get_node_count() && grid.is_member(node); };
    const int target = place.node + !place.is_before;
    if (place.node < 0 || (!is_member(target) && !(!place.is_before && is_member(place.node)))) return -1;
    int group = target - 1;
    while (!grid.is_group(group))
        --group;
    return group;
}

// Takes the groups among the nodes apart. Their members stay in the list, and the target where it was.
void ungroup(BREQ_TX_MANAGER* manager, std::vector<int>* nodes, int* target) {
    for (std::size_t i = nodes->size(); i-- > 0;) {
        const int group = (*nodes)[i];
        if (!manager->is_group_node(group) || !manager->ungroup_node(group)) continue;
        nodes->erase(nodes->begin() + i);
        for (std::size_t k = i; k < nodes->size(); ++k)
            --(*nodes)[k];
        *target -= group < *target;
    }
}

} // namespace

// --- drags that begin here ---

void BREQ_VIEW::drag_nodes() {
    auto* data = new QMimeData;
    data->setData(BREQ_NODE_FORMAT, QByteArray());
    auto* drag = new QDrag(this);
    drag->setMimeData(data);
    const QPointer<BREQ_VIEW> guard(this); // the window may be closed meanwhile
    QTimer scrolling;
    connect(&scrolling, &QTimer::timeout, this, &BREQ_VIEW::on_drag_scroll);
    scrolling.start(100);
    m_is_dragging_nodes = true;
    drag->exec(m_manager->is_data_mode() ? Qt::CopyAction | Qt::MoveAction : Qt::MoveAction);
    if (!guard) return;
    m_is_dragging_nodes = false;
    set_drop_place({});
}

// Near the upper and lower end of the rows they scroll while something is dragged: -1 for upwards.
int BREQ_VIEW::get_drag_scroll(const QPoint& point) const {
    constexpr int BAND = 23;
    if (m_vscroll->isHidden()) return 0;
    const int top = make_grid().get_header_height();
    if (m_vscroll->value() > m_vscroll->minimum() && point.y() >= top && point.y() < top + BAND) return -1;
    const bool is_more_below = m_vscroll->value() < m_vscroll->maximum();
    return is_more_below && point.y() >= height() - BAND && point.y() < height() ? 1 : 0;
}

void BREQ_VIEW::on_drag_scroll() {
    const QPoint point = mapFromGlobal(QCursor::pos());
    const int step = get_drag_scroll(point);
    if (step == 0) return;
    m_vscroll->setValue(m_vscroll->value() + step);
    if (rect().contains(point)) set_drop_place(get_drop_place(make_grid(), point));
}

void BREQ_VIEW::set_drop_place(const DROP_PLACE& place) {
    m_drop = place;
    update();
}

// --- drags over the view ---

void BREQ_VIEW::dragEnterEvent(QDragEnterEvent* event) {
    const bool is_own = event->source() == this && event->mimeData()->hasFormat(BREQ_NODE_FORMAT);
    const bool is_new = event->source() != this && has_new_nodes(event->mimeData()) && m_host &&
                        !m_manager->is_empty() && is_structure_edit_allowed();
    if (!is_own && !is_new) {
        event->ignore();
        return;
    }
    is_own ? event->acceptProposedAction() : accept_copy(event);
    if (is_own || m_manager->is_setup_mode()) return;
    m_manager->show_tab({BREQ_WINDOW::TAB_SETUP});
    m_manager->update_all_views(nullptr, BREQ_HINT_REFRESH | BREQ_HINT_TRIGGER | BREQ_HINT_LAYOUT);
}

BREQ_VIEW::DROP_PLACE BREQ_VIEW::get_drop_place(const BREQ_GRID& grid, const QPoint& point) const {
    // Of a row that is cut off below, only the line above it can be seen.
    const int end = m_columns_scrolled ? m_hscroll->y() : height();
    BREQ_CELL cell = grid.hit_test({point.x(), std::min(point.y(), end - 1)});
    // A dragged row is no place, up to its lower edge: a click may slip.
    if (cell && m_selection.is_selected(breq_get_row_node(cell.row))) return {};
    bool is_before = cell && (point.y() < cell.frame.top() + 7 || cell.frame.bottom() > end);
    if (cell && !is_before && point.y() > cell.frame.bottom() - 6) {
        cell = grid.hit_test(point + QPoint(0, 8));
        is_before = true;
    }
    if (!cell || cell.row == BREQ_HEADER_ROWS - 1) return {grid.get_node_count(), false};
    const DROP_PLACE place{breq_get_row_node(cell.row), is_before};
    return can_drop(grid, place) ? place : DROP_PLACE();
}

bool BREQ_VIEW::can_drop(const BREQ_GRID& grid, const DROP_PLACE& place) const {
    if (place.node < 0 || m_selection.is_selected(place.node)) return false;
    const int group = find_group(grid, place);
    if (group < 0) return true;
    if (is_group_selected(grid, group)) return false; // into itself
    // What belongs to an analyzer plug-in's bus is the plug-in's business, and the names of a machine's
    // states stand for all of its registers in their order.
    MVR_TX_SIGNAL_NODES* const nodes = m_manager->get_nodes(-1);
    const bool has_state_names =
        nodes->get_signal_type(group) == MVR_STYPE_MACHINE && nodes->get_node_mnemonics_table_name(group);
    return !has_state_names && nodes->get_node_group_display_type(group) != MVR_GTYPE_MNEMONICS_PLUG_IN;
}

void BREQ_VIEW::dragMoveEvent(QDragMoveEvent* event) {
    if (event->source() != this) {
        accept_copy(event);
        return;
    }
    const QPoint point = event->position().toPoint();
    set_drop_place(get_drop_place(make_grid(), point));
    // Other rows may come under a pointer that rests, and no event tells of them.
    event->setAccepted(m_drop.node >= 0 || get_drag_scroll(point) != 0);
}

void BREQ_VIEW::dragLeaveEvent(QDragLeaveEvent*) {
    set_drop_place({});
}

// --- dropping ---

void BREQ_VIEW::dropEvent(QDropEvent* event) {
    const Qt::DropAction action = event->proposedAction();
    const DROP_PLACE place = m_drop;
    set_drop_place({});
    const bool is_nowhere = event->source() == this && place.node < 0;
    if (is_nowhere || (action != Qt::MoveAction && action != Qt::CopyAction)) {
        event->ignore();
        return;
    }
    event->source() == this ? event->acceptProposedAction() : accept_copy(event);
    if (event->source() == this) {
        const BREQ_ACTION_GUARD guard(m_manager);
        deselect_plugin_bus_members();
        drop_selected_nodes(place, action == Qt::CopyAction);
    } else if (event->mimeData()->hasFormat(DESIGN_NODE_FORMAT)) {
        const QVariant names =
            MIVQ_DATA_TRANSFER_MANAGER::get_instance()->get_instance_name_list_transfer_data(
                event->mimeData());
        m_manager->insert_nodes(names.value<MIVQ_INSTANCE_NAME_LIST>());
    } else {
        m_manager->insert_named_nodes(
            event->mimeData()->text().split(QRegularExpression("\\s+"), Qt::SkipEmptyParts));
    }
    end_structure_edit(BREQ_HINT_REFRESH | BREQ_HINT_TRIGGER | BREQ_HINT_HIERARCHY | BREQ_HINT_CONFIG);
}

// Moves or copies the selected nodes to the place. Groups can't stand in groups: one that is dropped into
// another is dissolved.
void BREQ_VIEW::drop_selected_nodes(const DROP_PLACE& place, bool copies) {
    select_whole_groups();
    const int count = m_manager->get_node_count();
    const bool has_place = place.node >= 0 && place.node < count;
    int target = has_place ? place.node + !place.is_before : count;
    const bool into_group = find_group(make_grid(), place) >= 0;
    std::vector<int> nodes = get_selected_nodes();
    const bool has_group =
        std::ranges::any_of(nodes, [this](int node) { return m_manager->is_group_node(node); });
    if (into_group) ungroup(m_manager, &nodes, &target);

    // Neighbours of one kind go together, in their order.
    struct RUN {
        int first;
        int length;
        bool is_standalone;
    };
    std::vector<RUN> runs;
    for (const int node : nodes) {
        const bool is_standalone = m_manager->is_standalone_node(node);
        if (!runs.empty() && node == runs.back().first + runs.back().length && node != target &&
            is_standalone == runs.back().is_standalone && !m_manager->is_group_node(node))
            ++runs.back().length;
        else
            runs.push_back({node, 1, is_standalone});
    }
    const int first_target = target;
    int moved = 0; // rows that left their place above the target, or copies that came before it
    for (const RUN& run : runs) {
        const bool is_above = run.first < first_target;
        const int first = run.first + (copies ? (is_above ? 0 : moved) : (is_above ? -moved : 0));
        const int last = first + run.length - 1;
        if (copies) {
            const int behind = m_manager->copy_before_node(first, last, target, into_group);
            if (behind < 0) continue;
            target = behind;
            moved += run.length;
        } else if (first == target || last + 1 == target) {
            target = last + 1;
            if (m_manager->is_group_member(first) == into_group) continue; // stays where it is
            // Only the end of a group lies between. The list sees no move there, so they go to the top first.
            m_manager->move_before_node(first, last, 0, false);
            m_manager->move_before_node(0, run.length - 1, target, into_group);
        } else {
            target = m_manager->move_before_node(first, last, target, into_group);
            if (is_above) moved += run.length;
        }
    }
    if ((has_group || into_group) && m_manager->has_at_least_one_basic_or_trigger_level())
        m_manager->update_all_views(nullptr, BREQ_HINT_INSTANCES);
}
