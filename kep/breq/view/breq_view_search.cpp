/*
 * Moves the master time bar through the captured samples, to a change of the searched signals or
 * to a place where a bus has a given value. The handlers choose where a search starts and leave in
 * m_find_skip_current whether the sample under the bar is passed over; find_bus_value then
 * searches and move_master_time_bar places the bar. Bus, text and radix of the last search stay in
 * the view, so that it can be repeated without the dialog.
 */
#include "controller/breq_messages.h"
#include "controller/breq_tx_manager.h"
#include "dialog/breq_trigger_value_dlg.h"
#include "value/breq_trigger_value.h"
#include "view/breq_node.h"
#include "view/breq_view.h"

#include <mvr_tx_signal_nodes.h>

// --- changes of signals ---

// The wires of the selected nodes, or of all that are shown when none is selected. They are asked for on the
// Data tab only: the other tabs have other rows.
std::vector<BREQ_WIRE> BREQ_VIEW::get_searched_wires() const {
    std::vector<BREQ_WIRE> wires;
    if (m_manager->is_empty() || !m_manager->is_data_mode()) return wires;
    MVR_TX_SIGNAL_NODES* nodes = m_manager->get_nodes(-1);
    const bool is_any_selected = !get_selected_nodes().empty();
    const BREQ_GRID grid = make_grid();
    for (int node = 0; node < nodes->get_node_count(); ++node) {
        if (is_any_selected ? !m_selection.is_selected(node)
                            : grid.get_row_height(breq_get_node_row(node)) == 0)
            continue;
        for (const BREQ_WIRE& wire : BREQ_NODE(m_manager, nodes, node).get_wires())
            if (get_samples().is_connected(wire)) wires.push_back(wire);
    }
    return wires;
}

// Remembers the bars without marking the session as modified, which store_time_bars would do: a
// search is no edit.
void BREQ_VIEW::move_master_time_bar(int sample) {
    m_time_bars.set_master(sample);
    center_on_sample(sample, true);
    remember_time_bars();
}

void BREQ_VIEW::on_next_transition() {
    const int depth = get_sample_depth();
    if (m_time_bars.is_empty() || m_time_bars.get_master() >= depth) return;
    const int master = m_time_bars.get_master();
    // While samples are missing or still coming in, no changes are looked for and the bar moves by
    // a single sample, from 40 to 41.
    const bool has_data = get_samples().get_depth() > 0 && !m_manager->is_instance_acquiring(-1);
    move_master_time_bar(has_data ? get_samples().find_next_change(get_searched_wires(), master)
                                  : master + 1);
}

void BREQ_VIEW::on_previous_transition() {
    // A bar beyond the end of a shorter capture is first taken back to the end: at 200 with a
    // depth of 128, the search starts at 128.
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

// Looks the bus up by name each time, so it is still found after rows have moved. A single signal
// of that name is passed over, and of two such buses the first one counts.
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
    // Has to be set before a bar is added: the sample of a bar that was there is skipped, while
    // with a new bar at 0 a match on sample 0 counts.
    m_find_skip_current = !m_time_bars.is_empty();
    if (m_time_bars.is_empty()) {
        m_time_bars.add(0);
        remember_time_bars();
    }
    m_find_bus = m_manager->get_nodes(-1)->get_node_name(groups.front());
    select_only_node(groups.front());
    auto* dialog = new BREQ_TRIGGER_VALUE_DLG(
        this, BREQ_TRIGGER_VALUE_DLG::FIND_VALUE, {}, get_group_width(groups.front()),
        m_manager->get_nodes(-1)->get_node_group_display_type(groups.front()));
    connect(dialog, &BREQ_TRIGGER_VALUE_DLG::find_requested, this,
            [this](const QString& text, int radix, bool forward) {
                m_find_value = text;
                m_find_radix = radix;
                find_bus_value(text, forward);
            });
    breq_run_dialog(dialog);
}

void BREQ_VIEW::on_find_next_bus_value() {
    const int depth = get_sample_depth();
    if (m_time_bars.is_empty()) {
        m_time_bars.add(0);
        m_find_skip_current = false;
    } else {
        // From a bar within the samples the search starts one sample further on. A bar at or
        // beyond the end is put on depth, where no sample is left to search.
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
    // Comes before the test, because the callers may have added or moved a bar that has to be
    // stored even if no search follows.
    remember_time_bars();
    if (!can_find_next_bus_value()) return;
    select_only_node(get_searched_bus());
    find_bus_value(m_find_value, forward);
}

int BREQ_VIEW::get_group_width(int node) const {
    return BREQ_NODE(m_manager, m_manager->get_nodes(-1), node).get_member_count();
}

namespace {

// The first sample from that one on, in either direction, at which the bus shows the symbol; -1 for none.
int find_symbol(const BREQ_SAMPLES& samples, const BREQ_NODE& bus, const QString& symbol, int sample,
                bool forward) {
    const std::vector<BREQ_WIRE> wires = bus.get_wires();
    const BREQ_VALUE_FORMAT format = bus.get_value_format();
    // The bus keeps its value from one edge to the next, and a cut ends a run as well, so one test
    // for each run is enough.
    const BREQ_BIT_ROW& edges = samples.get_edges(wires);
    const BREQ_BIT_ROW& cuts = samples.get_cuts();
    const int depth = samples.get_depth();
    if (!forward) sample = std::min(sample, depth - 1);
    while (sample >= 0 && sample < depth) {
        const BREQ_VALUE_TEXT value = format.format(samples.read_values(wires, {&sample, 1}).front());
        if (samples.is_valid(sample) && value.is_symbol && value.text == symbol) return sample;
        // Forward goes to the nearest edge or cut, backward to the sample before the start of the
        // current run. With edges at 10 and 20 and no cuts, sample 12 leads to 20 or to 9.
        const int edge = forward ? edges.find(sample + 1, depth) : edges.find_last(0, sample + 1);
        sample = forward ? cuts.find(sample + 1, edge)
                         : std::max(edge, cuts.find_last(std::max(edge, 0), sample + 1)) - 1;
    }
    return -1;
}

} // namespace

bool BREQ_VIEW::find_bus_value(const QString& text, bool forward) {
    const BREQ_SAMPLES& samples = get_samples();
    MVR_TX_SIGNAL_NODES* const nodes = m_manager->get_nodes(-1);
    const int row = m_manager->is_data_mode() ? get_searched_bus() : -1;
    if (row < 0 || !samples.are_connected(BREQ_NODE(m_manager, nodes, row).get_wires())) {
        breq_msg_obreq_find_bus_value_no_bus_data()->prompt();
        return false;
    }
    const BREQ_NODE bus(m_manager, nodes, row);
    // With the bar at 40 and its sample skipped, the search starts at 41 forward or at 39
    // backward.
    const int first = std::max(m_time_bars.get_master(), 0) + (m_find_skip_current ? (forward ? 1 : -1) : 0);
    const QString digits = breq_get_search_pattern(text, m_find_radix, bus.get_member_count());
    // Text that gives no digits in this radix can only be a symbol. Text that is both a number and
    // a symbol of this bus is taken as the symbol.
    const bool is_symbol = digits.isEmpty() || !m_manager->get_symbol_pattern(text, row, nodes).isEmpty();
    const int found = is_symbol
                          ? find_symbol(samples, bus, text, first, forward)
                          : samples.find_value(bus.get_wires(true), digits.toStdString(), first, forward);
    if (found < 0) {
        breq_msg_obreq_find_bus_value_not_found()->prompt();
        return false;
    }
    // The bar will stand on a hit, so the next request from the same dialog has to go past it.
    m_find_skip_current = true;
    if (m_time_bars.is_empty()) m_time_bars.add(found);
    move_master_time_bar(found);
    return true;
}
