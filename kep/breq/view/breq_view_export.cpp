#include "controller/breq_design.h"
#include "controller/breq_tx_manager.h"
#include "value/breq_sample_time.h"
#include "view/breq_node.h"
#include "view/breq_view.h"

#include <algorithm>
#include <array>
#include <bit>
#include <kep_ogh.h>
#include <mvr_tx_instance.h>
#include <mvr_tx_session.h>

namespace {

// "[7:0]", as its bits are called when they are those of one bus, else as they are counted.
std::string get_range(const std::vector<BREQ_BIT_NAME>& bits) {
    const int count = static_cast<int>(bits.size());
    int first = count - 1, last = 0;
    const int step = count > 1 && bits[1].index > bits[0].index ? 1 : -1;
    bool is_bus = !bits[0].bus.isEmpty();
    for (int i = 0; i < count; ++i)
        is_bus = is_bus && bits[i].bus == bits[0].bus && bits[i].index == bits[0].index + i * step;
    if (is_bus) {
        first = bits.front().index;
        last = bits.back().index;
    }
    return "[" + std::to_string(first) + ":" + std::to_string(last) + "]";
}

} // namespace

std::vector<OGH_EXPORTED_SIGNAL> BREQ_VIEW::get_exported_signals() const {
    const BREQ_LIST_VIEW_MODE mode(m_manager);
    MVR_TX_SIGNAL_NODES* const nodes = m_manager->get_nodes(-1);
    std::vector<OGH_EXPORTED_SIGNAL> exported;
    for (int row = 0; row < nodes->get_node_count(); ++row) {
        const MVR_DATA_NODE_DISPLAY_TYPE type = nodes->get_node_display_type(row);
        if (type == MVR_DTYPE_GROUP_MEMBER_NODE || type == MVR_DTYPE_LAST_GROUP_MEMBER_NODE) continue;
        const BREQ_NODE node(m_manager, nodes, row);
        OGH_EXPORTED_SIGNAL signal;
        signal.name = nodes->get_node_name(row);
        for (const BREQ_WIRE& wire : node.get_wires(true))
            signal.bits.push_back({wire.index, wire.is_inverted});
        if (node.is_group()) {
            std::vector<BREQ_BIT_NAME> bits;
            for (int member = 1; member <= node.get_member_count(); ++member)
                bits.emplace_back(QString::fromUtf8(nodes->get_node_name(row + member)));
            const bool is_reversed = node.is_lsb_to_msb();
            if (is_reversed) std::ranges::reverse(bits);
            signal.range = get_range(bits);
            signal.format = [manager = m_manager, format = node.get_value_format().format,
                             is_reversed](std::string digits) {
                const BREQ_LIST_VIEW_MODE data_mode(manager);
                if (is_reversed) std::ranges::reverse(digits);
                return format(digits).text.toStdString();
            };
        }
        exported.push_back(std::move(signal));
    }
    return exported;
}

// --- the sample period ---

static constexpr char PERIOD_KEY[] = "sample period";

// The session keeps whole numbers only: the halves of the period, the place of its unit, and whether times
// are shown. What the ruler shows counts as a change of the session, as time bars do.
void BREQ_VIEW::set_sample_period(double period, const QString& unit) {
    m_time_units.sample_period = period;
    m_time_units.unit = unit;
    const auto halves = std::bit_cast<std::array<int, 2>>(period);
    const std::array values = {halves[0], halves[1], static_cast<int>(breq_get_period_units().indexOf(unit)),
                               static_cast<int>(m_time_units.are_shown)};
    if (MVR_TX_INSTANCE* const instance = m_manager->get_tx_instance()) {
        std::array<int, 4> former = {};
        instance->get_position_data(PERIOD_KEY, former.data(), 4);
        instance->set_position_data(PERIOD_KEY, values.data(), 4);
        if (values != former && (values[3] || former[3])) {
            m_manager->get_tx_session()->set_undoable_modified_flag();
            m_manager->update_modified_flag();
        }
    }
    update();
}

// An instance without one shows numbers, and its dialogs propose what was given last for another. Sessions of
// older programs don't tell whether times are shown.
void BREQ_VIEW::restore_sample_period() {
    m_time_units.are_shown = false;
    int values[4] = {};
    const MVR_TX_INSTANCE* const instance = m_manager->get_tx_instance();
    if (!instance || instance->get_position_data(PERIOD_KEY, values, 4) < 3) return;
    const auto period = std::bit_cast<double>(std::array{values[0], values[1]});
    const QString unit = breq_get_period_units().value(values[2]);
    if (!(period > 0 && period <= 1e10) || unit.isEmpty()) return; // a damaged file
    m_time_units = {values[3] == 1, period, unit};
}
