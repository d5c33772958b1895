#include "controller/breq_messages.h"
#include "controller/breq_tx_manager.h"
#include "dialog/breq_trigger_value_dlg.h"
#include "value/breq_trigger_value.h"
#include "view/breq_node.h"
#include "view/breq_view.h"

#include <mvr_tx_signal_nodes.h>

// --- changes of signals ---

// The wires of the selected nodes, or of all when none is selected. They are asked for on the Data tab only:
// the other tabs have other rows.
std::vector<BREQ_WIRE> BREQ_VIEW::get_searched_wires() const {
    std::vector<BREQ_WIRE> wires;
    if (m_manager->is_empty() || !m_manager->is_data_mode()) return wires;
    MVR_TX_SIGNAL_NODES* nodes = m_manager->get_nodes(-1);
    const bool is_any_selected = !get_selected_nodes().empty();
    for (int node = 0; node < nodes->get_node_count(); ++node) {
        if (is_any_selected && !m_selection.is_selected(node)) continue;
        for (const BREQ_WIRE& wire : BREQ_NODE(m_manager, nodes, node).get_wires())
            if (get_samples().is_connected(wire)) wires.push_back(wire);
    }
    return wires;
}

void BREQ_VIEW::move_master_time_bar(int sample) {
    m_time_bars.set_master(sample);
    center_on_sample(sample, true);
    remember_time_bars();
}

void BREQ_VIEW::on_next_transition() {
    const int depth = get_sample_depth();
    if (m_time_bars.is_empty() || m_time_bars.get_master() >= depth) return;
    const int master = m_time_bars.get_master();
    const bool has_data = get_samples().get_depth() > 0 && !m_manager->is_instance_acquiring(-1);
    move_master_time_bar(has_data ? get_samples().find_next_change(get_searched_wires(), master)
                                  : master + 1);
}

void BREQ_VIEW::on_previous_transition() {
    const int master = std::min(m_time_bars.get_master(), get_sample_depth());
    if (master <= 0) return;
    const bool has_data = get_samples().get_depth() > 0 && !m_manager->is_instance_acquiring(-1);
    move_master_time_bar(has_data ? get_samples().find_previous_change(get_searched_wires(), master)
                                  : master - 1);
}

// --- values of a bus ---

bool BREQ_VIEW::can_find_bus_value() {
    if (m_manager->is_empty() || !m_manager->is_data_mode() || get_samples().get_depth() == 0) return false;
    const int count = m_manager->get_nodes(-1)->get_node_count();
    int node = 0;
    while (node < count && !m_manager->is_group_node(node))
        ++node;
    return node < count && can_find_node();
}

bool BREQ_VIEW::can_find_next_bus_value() {
    return can_find_bus_value() && get_searched_bus() >= 0;
}

int BREQ_VIEW::get_searched_bus() const {
    const std::vector<std::string> names = get_node_names();
    for (int node = 0; node < static_cast<int>(names.size()); ++node)
        if (names[node] == m_find_bus && m_manager->is_group_node(node)) return node;
    return -1;
}

void BREQ_VIEW::on_find_bus_value() {
    const std::vector<int> groups = get_selected_groups();
    if (groups.empty()) {
        breq_msg_obreq_find_bus_value_no_bus_selected()->prompt();
        return;
    }
    m_find_skip_current = !m_time_bars.is_empty();
    if (m_time_bars.is_empty()) {
        m_time_bars.add(0);
        remember_time_bars();
    }
    m_find_bus = m_manager->get_nodes(-1)->get_node_name(groups.front());
    select_only_node(groups.front());
    const int width = get_group_width(groups.front());
    if (m_find_radix == MVR_GTYPE_INVALID) m_find_radix = MVR_GTYPE_HEX;
    auto* dialog =
        new BREQ_TRIGGER_VALUE_DLG(this, BREQ_TRIGGER_VALUE_DLG::FIND_VALUE, {}, width, m_find_radix);
    connect(dialog, &BREQ_TRIGGER_VALUE_DLG::find_requested, this,
            [this, width](const QString& text, int radix, bool forward) {
                m_find_value = text;
                m_find_radix = radix;
                find_bus_value(breq_get_search_pattern(text, radix, width), forward);
            });
    breq_run_dialog(dialog);
}

void BREQ_VIEW::on_find_next_bus_value() {
    const int depth = get_sample_depth();
    if (m_time_bars.is_empty()) {
        m_time_bars.add(0);
        m_find_skip_current = false;
    } else {
        m_find_skip_current = m_time_bars.get_master() < depth;
        if (!m_find_skip_current) m_time_bars.set_master(depth);
    }
    find_bus_value_again(true);
}

void BREQ_VIEW::on_find_previous_bus_value() {
    if (m_time_bars.is_empty()) {
        m_time_bars.add(get_sample_depth());
        m_find_skip_current = false;
    } else {
        m_find_skip_current = m_time_bars.get_master() > 0;
        if (!m_find_skip_current) m_time_bars.set_master(0);
    }
    find_bus_value_again(false);
}

void BREQ_VIEW::find_bus_value_again(bool forward) {
    remember_time_bars();
    if (!can_find_next_bus_value()) return;
    const int bus = get_searched_bus();
    select_only_node(bus);
    find_bus_value(breq_get_search_pattern(m_find_value, m_find_radix, get_group_width(bus)), forward);
}

int BREQ_VIEW::get_group_width(int node) const {
    return BREQ_NODE(m_manager, m_manager->get_nodes(-1), node).get_member_count();
}

bool BREQ_VIEW::find_bus_value(const QString& digits, bool forward) {
    const BREQ_SAMPLES& samples = get_samples();
    std::vector<BREQ_WIRE> wires;
    if (const int bus = m_manager->is_data_mode() ? get_searched_bus() : -1; bus >= 0)
        wires = BREQ_NODE(m_manager, m_manager->get_nodes(-1), bus).get_wires(true);
    if (!samples.are_connected(wires)) {
        breq_msg_obreq_find_bus_value_no_bus_data()->prompt();
        return false;
    }
    const int first = std::max(m_time_bars.get_master(), 0) + (m_find_skip_current ? (forward ? 1 : -1) : 0);
    const int found = samples.find_value(wires, digits.toStdString(), first, forward);
    if (found < 0) {
        breq_msg_obreq_find_bus_value_not_found()->prompt();
        return false;
    }
    m_find_skip_current = true;
    if (m_time_bars.is_empty()) m_time_bars.add(found);
    move_master_time_bar(found);
    return true;
}
