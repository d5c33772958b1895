#include "controller/breq_design.h"
#include "controller/breq_tx_manager.h"
#include "value/breq_sample_time.h"
#include "view/breq_node.h"
#include "view/breq_view.h"

#include <algorithm>
#include <array>
#include <bit>
#include <kep_ogh.h>
#include <mvr_data_log.h>
#include <mvr_data_signal_set.h>
#include <mvr_tx_instance.h>
#include <mvr_tx_session.h>
#include <mvr_tx_signal_set.h>
#include <optional>
#include <string_view>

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
            signal.longest = node.get_longest_text();
        }
        exported.push_back(std::move(signal));
    }
    return exported;
}

// --- the sample period ---

static constexpr char PERIOD_KEY[] = "sample period";

static std::string get_key(const std::string& clock) {
    return PERIOD_KEY + (" of " + clock);
}

// The session keeps whole numbers only: the halves of the period, the place of its unit, and whether times
// are shown.
static std::optional<BREQ_TIME_UNITS> read_units(const MVR_TX_INSTANCE* instance, const std::string& clock) {
    int values[4] = {};
    if (!instance || instance->get_position_data(get_key(clock).c_str(), values, 4) < 3) return {};
    const auto period = std::bit_cast<double>(std::array{values[0], values[1]});
    const QString unit = breq_get_period_units().value(values[2]);
    if (!(period > 0 && period <= 1e10) || unit.isEmpty()) return {}; // a damaged file
    return BREQ_TIME_UNITS{values[3] == 1, period, unit};
}

std::string BREQ_VIEW::get_clock() const {
    if (m_manager->is_empty()) return {};
    const MVR_DATA_LOG* const log = get_samples().get_log();
    const char* const clock =
        log ? log->get_signal_set()->get_clock_name() : m_manager->get_signal_nodes(-1)->get_clock_source();
    // An automatic one has its name only when it is saved.
    return clock && !std::string_view(clock).starts_with("auto_wdk_external_clock") ? clock : "";
}

BREQ_TIME_UNITS BREQ_VIEW::get_time_units() const {
    const std::string clock = get_clock();
    std::optional<BREQ_TIME_UNITS> units = read_units(m_manager->get_tx_instance(), clock);
    if (units) {
        units->are_shown = units->are_shown && get_samples().has_times();
        return *units;
    }
    // Dialogs propose what another analyzer has for this clock.
    const MVR_TX_SESSION* const session = m_manager->get_tx_session();
    for (int row = 0; !units && session && row < session->get_num_instances(); ++row)
        units = read_units(session->get_instance_at(row, false), clock);
    if (!units) return {};
    units->are_shown = false;
    return *units;
}

// What the ruler shows counts as a change of the session, as time bars do.
void BREQ_VIEW::set_time_units(const std::string& clock, const BREQ_TIME_UNITS& units) {
    MVR_TX_INSTANCE* const instance = m_manager->get_tx_instance();
    if (!instance) return;
    const auto halves = std::bit_cast<std::array<int, 2>>(units.sample_period);
    const int unit = static_cast<int>(breq_get_period_units().indexOf(units.unit));
    // Older programs have a single period; the last number tells that it is kept for its clock, too.
    const std::array values = {halves[0], halves[1], unit, static_cast<int>(units.are_shown), 1};
    const BREQ_TIME_UNITS former = read_units(instance, clock).value_or(BREQ_TIME_UNITS());
    instance->set_position_data(get_key(clock).c_str(), values.data(), 4);
    instance->set_position_data(PERIOD_KEY, values.data(), 5);
    if (units != former && (units.are_shown || former.are_shown)) {
        m_manager->get_tx_session()->set_undoable_modified_flag();
        m_manager->update_modified_flag();
    }
    update();
}

// The single period that an older program stored belongs to the clock of what it showed last.
void BREQ_VIEW::adopt_sample_period() {
    MVR_TX_INSTANCE* const instance = m_manager->get_tx_instance();
    int values[5] = {};
    const int count = instance ? instance->get_position_data(PERIOD_KEY, values, 5) : 0;
    if (count < 3 || count == 5) return;
    values[4] = 1;
    instance->set_position_data(get_key(get_clock()).c_str(), values, 4);
    instance->set_position_data(PERIOD_KEY, values, 5);
}
