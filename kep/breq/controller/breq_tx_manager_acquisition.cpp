#include "breq_acq_status.h"
#include "breq_control_cmd_ela_int.h"
#include "breq_messages.h"
#include "breq_tx_manager.h"
#include "breq_window.h"

#include <algorithm>
#include <kep_ogh.h>
#include <mivq_wait_cursor.h>
#include <mvr_data_instance.h>
#include <mvr_data_trigger.h>
#include <mvr_tx_instance.h>
#include <mvr_tx_session.h>
#include <mvr_tx_signal_set.h>
#include <mvr_tx_trigger.h>
#include <QFileInfo>
#include <tad_control_nodes_scan.h>
#include <yux_fux.h>

// --- states ---

void BREQ_TX_MANAGER::set_instance_acq_state(int row, unsigned status) {
    set_instance_acq_state(get_data_instance(row), status);
}

void BREQ_TX_MANAGER::set_instance_acq_state(const MVR_DATA_INSTANCE* instance, unsigned status) {
    const int row = find_row(instance);
    if (row < 0) return;
    m_acq_states[instance] = status & BREQ_ACQ_KEPT;
    if (is_instance_acquiring(row)) return;
    m_tx_session->end_run(row);
    refresh_data_log_cache();
}

unsigned BREQ_TX_MANAGER::get_instance_acq_state(int row) const {
    const auto state = m_acq_states.find(get_data_instance(row));
    return state == m_acq_states.end() ? BREQ_ACQ_NOT_RUNNING : state->second;
}

bool BREQ_TX_MANAGER::is_instance_acquiring(int row) const {
    return breq_is_acquiring(get_instance_acq_state(row));
}

bool BREQ_TX_MANAGER::is_any_instance_acquiring() const {
    return std::ranges::any_of(m_acq_states,
                               [](const auto& state) { return breq_is_acquiring(state.second); });
}

bool BREQ_TX_MANAGER::is_acquiring_data() const {
    const MVR_DATA_LOG* const log = get_data_log();
    return log && log->is_acquiring_data();
}

// --- runs ---

namespace {

using REQUESTS = std::vector<TAD_CONTROL::ACQ_PARAMETER>;

MVR_DATA_INSTANCE* get_target(const TAD_CONTROL::ACQ_PARAMETER& request) {
    return static_cast<const BREQ_CONTROL_CMD_ELA_INT*>(request.ela_int)->get_instance();
}

// Drops requests with their callbacks.
template <class CONDITION> void drop_if(REQUESTS* requests, CONDITION&& is_dropped) {
    std::erase_if(*requests, [&](const TAD_CONTROL::ACQ_PARAMETER& request) {
        if (!is_dropped(request)) return false;
        delete request.ela_int;
        return true;
    });
}

} // namespace

void BREQ_TX_MANAGER::run(std::vector<TAD_CONTROL::ACQ_PARAMETER>* requests) {
    // The hardware takes each instance once; one that is running would keep the caller waiting.
    std::set<const MVR_DATA_INSTANCE*> taken;
    drop_if(requests, [&](const auto& request) {
        const int row = find_row(get_target(request));
        return row < 0 || is_instance_acquiring(row) || taken.size() == TAD_CONTROL::MAX_REQUESTS ||
               !taken.insert(get_target(request)).second;
    });
    // Boxes run the event loop: an instance may go, or start, meanwhile.
    for (const auto& request : *requests)
        if (const int row = find_row(get_target(request)); row >= 0) check_nodes_allocated(row);
    for (const auto& request : *requests)
        if (const int row = find_row(get_target(request)); row >= 0) apply_plugin_symbols(row);
    if (!may_run(*requests)) {
        drop_if(requests, [](const auto&) { return true; });
        return;
    }

    for (auto& request : *requests) {
        const int row = find_row(get_target(request));
        if (row >= 0 && !is_instance_acquiring(row)) request.log = m_tx_session->create_new_log(row);
        request.reuse_log = !get_logging();
    }
    drop_if(requests, [](const auto& request) { return !request.log; });
    refresh_data_log_cache();
    if (requests->empty()) return;
    // Each callback gets its last report, also when one could not be started.
    for (const auto& request : *requests)
        set_instance_acq_state(get_target(request), BREQ_ACQ_STARTED);
    TAD_CONTROL::run(*requests);
    update_modified_flag();
}

bool BREQ_TX_MANAGER::may_run(const std::vector<TAD_CONTROL::ACQ_PARAMETER>& requests) {
    const bool is_compatible = std::ranges::all_of(requests, [&](const auto& request) {
        const int row = find_row(get_target(request));
        if (row < 0 || !commit_instance(row)) return true;
        MVR_DATA_TRIGGER* const trigger = get_trigger_nodes(row)->get_data_trigger();
        return !trigger || ogh_wdk_check_compatibility(trigger, true);
    });
    // The device may have the design all the same, when it was compiled elsewhere.
    const auto has_device_design = [this] {
        TAD_CONTROL_NODES_SCAN scan;
        scan.set_hardware_name(m_tx_session->get_jtag_chain_name());
        scan.set_device_name(m_tx_session->get_jtag_device_name());
        scan.rescan();
        return !is_program_needed(&scan);
    };
    if (!m_window || (is_compatible && (is_design_compiled() || has_device_design()))) return true;
    if (m_window->can_start_flow() && !cfg_auto_recompile()) {
        MSG_YNC question;
        question.fill_args("The design has changed. Do you wish to recompile before running the logic "
                           "analyzer?/YNCBREQ_RECOMPILE_BEFORE_RUN");
        const MSG_PROMPT::MSG_VALUE answer = question.prompt();
        if (answer != MSG_PROMPT::MSG_VALUE_YES) return answer == MSG_PROMPT::MSG_VALUE_NO;
    }
    update_modified_flag();
    // The file is compiled, which lacks what the user didn't save.
    if (m_window->save_modified() && m_tx_session && !m_tx_session->is_modified())
        m_window->start_compilation();
    return false;
}

// It may give the instance another signal set, and a clock.
bool BREQ_TX_MANAGER::commit_instance(int row) {
    const bool is_modified = get_instance_at(row)->is_modified();
    const bool is_committed = m_tx_session->commit_instance(row);
    refresh_data_log_cache();
    if (is_modified) emit updated(nullptr, BREQ_HINT_REFRESH | BREQ_HINT_LOGS | BREQ_HINT_CONFIG);
    return is_committed;
}

void BREQ_TX_MANAGER::stop(int row) {
    TAD_CONTROL::stop(get_instance_at(row)->get_data_instance());
}

bool BREQ_TX_MANAGER::read_data(int row, unsigned* status) {
    if (is_instance_acquiring(row)) return false;
    check_nodes_allocated(row);
    if (row == -1) row = m_current_row;
    if (!find_instance(row)) return false;
    commit_instance(row);
    MVR_DATA_LOG* const log = m_tx_session->create_new_log(row);
    if (!log) return false;
    bool is_read = false;
    {
        const MIVQ_WAIT_CURSOR wait;
        is_read = TAD_CONTROL::offload(log, status);
    }
    if (is_read) {
        set_view_log(row, log);
        emit updated(nullptr, BREQ_HINT_REFRESH | BREQ_HINT_CAPTURED | BREQ_HINT_LAYOUT | BREQ_HINT_LOGS |
                                  BREQ_HINT_TRIGGER);
    } else if (!log->is_global_temp()) {
        log->remove();
    }
    m_tx_session->end_run(row);
    refresh_data_log_cache();
    update_modified_flag();
    return is_read;
}

// --- the device and the compiled design ---

bool BREQ_TX_MANAGER::is_program_needed(TAD_CONTROL_NODES_SCAN* scan) const {
    for (int i = 0; m_tx_instance && m_tx_session->get_instance_at(i, true); ++i) {
        MVR_DATA_TRIGGER* const trigger = m_tx_session->get_trigger_at(i, true)->get_data_trigger();
        if (!trigger) continue;
        std::uint32_t device_checksum = 0;
        scan->get_node_crc_value(m_tx_session->get_instance_at(i, true)->get_node_info(), &device_checksum);
        if (trigger->get_crc_value(false) != device_checksum) return true;
    }
    return false;
}

bool BREQ_TX_MANAGER::is_design_compiled() const {
    const std::string image = ogh_get_design_image_path();
    return image.empty() || QFileInfo::exists(QString::fromStdString(image));
}

bool BREQ_TX_MANAGER::is_compile_or_reroute_needed(bool* compile, bool* reroute) const {
    *compile = *reroute = false;
    for (int row = 0; row < get_num_instances() && !*compile; ++row) {
        MVR_DATA_TRIGGER* const trigger = get_trigger_nodes(row)->get_data_trigger();
        if (trigger && !ogh_wdk_check_compatibility(trigger, false)) {
            *compile = true;
            break;
        }
        bool is_full = false;
        bool is_incremental = false;
        m_tx_session->check_instance_compilation_type_at(row, &is_full, &is_incremental);
        *compile = is_full;
        *reroute = *reroute || is_incremental;
    }
    return *compile || *reroute;
}

bool BREQ_TX_MANAGER::is_incremental_compile() const {
    return m_tx_instance &&
           FUX_PARTITION_MANAGER::get_instance()
                   ->get_project_info()
                   ->get_effective_incremental_compilation_mode() == FUX_PROJECT_INFO::INCREMENTAL;
}

bool BREQ_TX_MANAGER::is_incremental_route_available(int row) const {
    return m_tx_instance && get_instance_at(row)->get_data_instance()->is_incremental_route_available();
}

bool BREQ_TX_MANAGER::check_nodes_allocated(int row) const {
    QString clock;
    if ((get_data_nodes_used(row) != 0 || get_trigger_nodes_used(row) != 0) && get_clock(&clock, row) &&
        clock.isEmpty())
        breq_msg_obreq_missing_wendrak_clock_assignment_item()->prompt();
    return true;
}

const char* BREQ_TX_MANAGER::get_sof_compatibility_state(int row, const char* record) const {
    const MVR_DATA_INSTANCE* const instance = get_data_instance(row);
    MVR_DATA_TRIGGER* const trigger = instance ? get_trigger_nodes(row)->get_data_trigger() : nullptr;
    if (!trigger || !record) return "";
    const MVR_DATA_INSTANCE_INFO info = instance->get_node_info();
    const unsigned version =
        instance->is_version_not_defined() ? MVR_DATA_INSTANCE::get_current_version() : info.version;
    const unsigned node = info.instance_id | info.mfg_id << 8 | info.node_id << 19 | version << 27;
    const QString key = QString::asprintf("%08X,%08X", node, trigger->get_crc_value(false));
    bool is_full = false;
    bool is_incremental = false;
    m_tx_session->check_instance_compilation_type_at(row == -1 ? m_current_row : row, &is_full,
                                                     &is_incremental);
    const bool is_in_record = QString::fromUtf8(record).contains(key);
    return is_in_record && !is_full && !is_incremental ? "compatible" : "";
}

unsigned long BREQ_TX_MANAGER::get_le_usage(int row, DEV_FAMILY_ENUM family) const {
    return m_tx_session ? m_tx_session->get_instance_estimated_lcell_count_at(row, family) : 0;
}

unsigned long BREQ_TX_MANAGER::get_nubo_usage(int row) const {
    return m_tx_session ? m_tx_session->get_instance_ram_bits_usage_at(row) : 0;
}

// --- the power-up trigger ---

bool BREQ_TX_MANAGER::is_powerup_trigger(int row, int set, int trigger, int log) const {
    const MVR_DATA_LOG* const data_log = get_listed_log(row, set, trigger, log);
    return data_log && data_log->is_power_up_trigger();
}

bool BREQ_TX_MANAGER::is_powerup_trigger_enabled(int row) const {
    return m_tx_session && m_tx_session->is_power_up_trigger(row == -1 ? m_current_row : row);
}

bool BREQ_TX_MANAGER::is_powerup_trigger(int row) const {
    return m_tx_instance && is_power_up_row(row);
}

bool BREQ_TX_MANAGER::enable_powerup_trigger(int row, bool enable) {
    if (row == -1) row = m_current_row;
    const MVR_DATA_INSTANCE* const instance = get_data_instance(row);
    if (!instance) return false;
    if (is_powerup_trigger_enabled(row) == enable) return true;
    if (enable && row == m_current_row) set_int_state(row, "active tab", 1);
    // Who switches a power-up trigger on wants to see it.
    const PLACE place = enable ? PLACE{instance, true} : remember_place();
    const BREQ_ACTION_GUARD guard(this, row);
    m_tx_session->set_power_up_trigger_mode(row, enable);
    restore_place(place, m_current_row);
    return true;
}

bool BREQ_TX_MANAGER::duplicate_powerup_trigger(int row) {
    if (row == -1) row = m_current_row;
    if (!find_instance(row)) return false;
    const BREQ_ACTION_GUARD guard(this, row);
    m_tx_session->duplicate_trigger_to_other(row);
    return true;
}
