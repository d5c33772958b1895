/*
 * Starts, stops and reads acquisitions, and works out what stands in the way of a run. run() thins
 * out the caller's requests, lets may_run() commit the instances and weigh what find_obstacle()
 * reports, then creates logs and hands the requests to the hardware layer. The obstacle search
 * goes from the session's own conditions to the compiled design, the device and lastly the session
 * file. The states in m_acq_states link these paths: an acquiring instance is not started or read
 * again, and the device is not scanned meanwhile.
 */
#include "breq_acq_status.h"
#include "breq_control_cmd_ela_int.h"
#include "breq_messages.h"
#include "breq_tx_manager.h"
#include "breq_window.h"

#include <algorithm>
#include <kep_ogh.h>
#include <mivq_wait_cursor.h>
#include <mvr_data_instance.h>
#include <mvr_data_session.h>
#include <mvr_data_trigger.h>
#include <mvr_tx_instance.h>
#include <mvr_tx_session.h>
#include <mvr_tx_trigger.h>
#include <tad_control_nodes_scan.h>
#include <yux_fux.h>
#include <zyl_fio.h>

// --- states ---

void BREQ_TX_MANAGER::set_instance_acq_state(int row, unsigned status) {
    set_instance_acq_state(get_data_instance(row), status);
}

// States are keyed by instance, not by row, so they stay with their instance when rows shift. A
// report for an instance that is no longer listed is ignored.
void BREQ_TX_MANAGER::set_instance_acq_state(const MVR_DATA_INSTANCE* instance, unsigned status) {
    const int row = find_row(instance);
    if (row < 0) return;
    // Only the bits in BREQ_ACQ_KEPT are stored, and the test below reads this stored value. The
    // run is therefore ended exactly when the kept state no longer counts as acquiring.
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

// The cast is unchecked: each request given to run() must carry a BREQ_CONTROL_CMD_ELA_INT in
// ela_int.
MVR_DATA_INSTANCE* get_target(const TAD_CONTROL::ACQ_PARAMETER& request) {
    return static_cast<const BREQ_CONTROL_CMD_ELA_INT*>(request.ela_int)->get_instance();
}

// Drops requests with their callbacks.
template <class CONDITION> void drop_if(REQUESTS* requests, CONDITION&& is_dropped) {
    // std::erase_if asks its predicate once per element, so each dropped callback is deleted once.
    // The condition must be tested before the delete, since it may read the callback to find the
    // instance.
    std::erase_if(*requests, [&](const TAD_CONTROL::ACQ_PARAMETER& request) {
        if (!is_dropped(request)) return false;
        delete request.ela_int;
        return true;
    });
}

} // namespace

// Changes the vector in place: on return it holds just the requests handed to TAD_CONTROL::run(),
// or nothing. Callbacks of dropped requests are deleted, so a caller must not hold on to them.
void BREQ_TX_MANAGER::run(std::vector<TAD_CONTROL::ACQ_PARAMETER>* requests) {
    // The hardware takes each instance once; one that is running would keep the caller waiting.
    std::set<const MVR_DATA_INSTANCE*> taken;
    // The insertion comes last, so a request dropped for another reason takes up no place. With
    // idle instances A and B requested as A, A, B, the second A fails to insert and goes, while B
    // stays if the limit allows.
    drop_if(requests, [&](const auto& request) {
        const int row = find_row(get_target(request));
        return row < 0 || is_instance_acquiring(row) || taken.size() == TAD_CONTROL::MAX_REQUESTS ||
               !taken.insert(get_target(request)).second;
    });
    // Boxes run the event loop: an instance may go, or start, meanwhile.
    for (const auto& request : *requests)
        if (const int row = find_row(get_target(request)); row >= 0) check_nodes_allocated(row);
    // A pass of its own, with rows looked up again, because the boxes of the first pass may have
    // shifted them.
    for (const auto& request : *requests)
        if (const int row = find_row(get_target(request)); row >= 0) apply_plugin_symbols(row);
    if (!may_run(*requests)) {
        drop_if(requests, [](const auto&) { return true; });
        return;
    }

    for (auto& request : *requests) {
        // may_run() can prompt too, so the row is looked up once more. An instance that has gone
        // or begun to acquire gets no log here, and requests without a log are dropped next.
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
    // The started state is set before this call, so it cannot overwrite a state reported while the
    // call runs.
    TAD_CONTROL::run(*requests);
    update_modified_flag();
}

// Commits the instances first, so that obstacles are judged on committed settings. True lets the
// run go ahead; false means that it was refused, cancelled or replaced by a compilation.
bool BREQ_TX_MANAGER::may_run(const std::vector<TAD_CONTROL::ACQ_PARAMETER>& requests) {
    std::vector<int> rows;
    for (const auto& request : requests)
        if (const int row = find_row(get_target(request)); row >= 0 && commit_instance(row))
            rows.push_back(row);
    // Without a window no obstacle is looked for and the run goes ahead unasked. It follows that
    // m_window is set wherever an obstacle is handled below.
    const BREQ_OBSTACLE obstacle = m_window ? find_obstacle(rows) : BREQ_OBSTACLE::NONE;
    if (obstacle == BREQ_OBSTACLE::CONDITION) {
        // This search finds a row, because CONDITION arises only when find_incomplete_condition()
        // gave a title for one of them.
        const auto row =
            std::ranges::find_if(rows, [this](int row) { return !find_incomplete_condition(row).isEmpty(); });
        const QByteArray condition = find_incomplete_condition(*row).toUtf8();
        breq_msg_obreq_incomplete_condition(condition, get_instance_name_at(*row))->prompt();
        return false;
    }
    if (obstacle == BREQ_OBSTACLE::CHANGED_FILE) {
        breq_msg_obreq_changed_session()->prompt();
        return false;
    }
    // The device tells itself what it lacks. Without a project nothing can be compiled.
    const bool is_other_compiled = obstacle == BREQ_OBSTACLE::OTHER_SESSION;
    if (!can_locate() ||
        (!is_other_compiled && obstacle != BREQ_OBSTACLE::COMPILATION && obstacle != BREQ_OBSTACLE::ROUTING))
        return true;
    // Another session is always asked about, since agreeing changes the project. For COMPILATION
    // or ROUTING the question is skipped when recompiling is automatic or no flow can start, and
    // compile() follows at once.
    if (is_other_compiled || (m_window->can_start_flow() && !cfg_auto_recompile())) {
        MSG_YNC question;
        question.fill_args(is_other_compiled
                               ? "The project does not compile this session. Do you wish to change that and "
                                 "recompile before running the logic analyzer?/YNCBREQ_COMPILE_BEFORE_RUN"
                               : "The design has changed. Do you wish to recompile before running the logic "
                                 "analyzer?/YNCBREQ_RECOMPILE_BEFORE_RUN");
        const MSG_PROMPT::MSG_VALUE answer = question.prompt();
        // "No" runs with the design as it is, "Yes" goes on to compile(), and another answer calls
        // the run off.
        if (answer != MSG_PROMPT::MSG_VALUE_YES) return answer == MSG_PROMPT::MSG_VALUE_NO;
    }
    compile(is_other_compiled);
    return false;
}

// It may give the instance another signal set or trigger, and a clock.
bool BREQ_TX_MANAGER::commit_instance(int row) {
    // Read before the commit, so that the views are told about edits that were pending when it
    // began, even if the commit fails.
    const bool is_modified = get_instance_at(row)->is_modified();
    const bool is_committed = m_tx_session->commit_instance(row);
    refresh_data_log_cache();
    if (is_modified)
        emit updated(nullptr, BREQ_HINT_REFRESH | BREQ_HINT_TRIGGER | BREQ_HINT_LOGS | BREQ_HINT_CONFIG);
    return is_committed;
}

// Only passes the wish on: the kept state changes when set_instance_acq_state() is next called for
// the instance.
void BREQ_TX_MANAGER::stop(int row) {
    TAD_CONTROL::stop(get_instance_at(row)->get_data_instance());
}

bool BREQ_TX_MANAGER::read_data(int row, unsigned* status) {
    if (is_instance_acquiring(row)) return false;
    check_nodes_allocated(row);
    if (row == -1) row = m_current_row;
    // Tested after the box that check_nodes_allocated() may show, as the instance can go while it
    // is open.
    if (!find_instance(row)) return false;
    commit_instance(row);
    // read_log() hands a new log to this callback, which fills it from the device and reports
    // through the caller's status. A null result means that the read failed.
    MVR_DATA_LOG* const log = m_tx_session->read_log(row, [status](MVR_DATA_LOG* new_log) {
        const MIVQ_WAIT_CURSOR wait;
        return TAD_CONTROL::offload(new_log, status);
    });
    if (log) {
        set_view_log(row, log);
        emit updated(nullptr, BREQ_HINT_REFRESH | BREQ_HINT_CAPTURED | BREQ_HINT_LAYOUT | BREQ_HINT_LOGS |
                                  BREQ_HINT_TRIGGER);
    }
    set_instance_acq_state(row, log ? BREQ_ACQ_NOT_RUNNING : BREQ_ACQ_FAILED);
    update_modified_flag();
    return log;
}

// --- the device and the compiled design ---

BREQ_OBSTACLE BREQ_TX_MANAGER::find_obstacle(std::vector<int> rows) const {
    // The list is taken by value because rows with no nodes used or allocated are removed from it;
    // they cannot hold up a run.
    std::erase_if(rows, [this](int row) {
        return get_data_nodes_used(row) == 0 && get_trigger_nodes_used(row) == 0 &&
               get_storage_qualifier_nodes_used(row) == 0 && get_data_nodes_allocated(row) == 0 &&
               get_trigger_nodes_allocated(row) == 0;
    });
    BREQ_OBSTACLE obstacle = BREQ_OBSTACLE::NONE;
    // The order of the enumerators matters: the smallest value wins, so more pressing obstacles
    // must come first and NONE last. A single row with an obstacle is enough to outweigh any
    // number without.
    for (const int row : rows)
        obstacle = std::min(obstacle, find_obstacle(row, nullptr));
    // Whichever session the project compiles, this one fits its design.
    if (obstacle == BREQ_OBSTACLE::NONE && !rows.empty() && ogh_is_design_changed())
        return BREQ_OBSTACLE::COMPILATION;
    // The device is looked at only when the design shows no obstacle and nothing is acquiring.
    if (obstacle == BREQ_OBSTACLE::NONE && !is_any_instance_acquiring())
        obstacle = find_obstacle_in_device(rows);
    if (obstacle != BREQ_OBSTACLE::COMPILATION && obstacle != BREQ_OBSTACLE::PROGRAMMING) return obstacle;
    const MVR_DATA_SESSION& session = *m_tx_session->get_data_session();
    if (!session.get_name() || !FIO_FILE_SYSTEM::exists(session.get_name())) return obstacle; // never saved
    // Without changes to save, another compilation would take the same file, which the device may have, too.
    if (!m_tx_session->is_modified() && session.is_file_changed_on_disk()) return BREQ_OBSTACLE::CHANGED_FILE;
    // PROGRAMMING stands as it is, but COMPILATION becomes OTHER_SESSION when the project does not
    // compile this session's file.
    return obstacle == BREQ_OBSTACLE::PROGRAMMING || is_compiled(session.get_name())
               ? obstacle
               : BREQ_OBSTACLE::OTHER_SESSION;
}

// Judges one row, from the condition to the trigger's compatibility and then the kind of
// compilation needed. With a record, compatibility means being listed in that text; with null, the
// current design is asked. A row without a trigger skips that step.
BREQ_OBSTACLE BREQ_TX_MANAGER::find_obstacle(int row, const char* record) const {
    if (!find_incomplete_condition(row).isEmpty()) return BREQ_OBSTACLE::CONDITION;
    MVR_DATA_TRIGGER* const trigger = get_trigger_nodes(row)->get_data_trigger();
    if (trigger && !(record ? is_in_record(row, record) : ogh_wdk_check_compatibility(trigger, false)))
        return BREQ_OBSTACLE::COMPILATION;
    bool is_full = false;
    bool is_incremental = false;
    m_tx_session->check_instance_compilation_type_at(row, &is_full, &is_incremental);
    return is_full          ? BREQ_OBSTACLE::COMPILATION
           : is_incremental ? BREQ_OBSTACLE::ROUTING
                            : BREQ_OBSTACLE::NONE;
}

BREQ_OBSTACLE BREQ_TX_MANAGER::find_obstacle_in_device(const std::vector<int>& rows) const {
    QString hardware;
    QString device;
    if (!get_jtag_hardware(&hardware) || !get_jtag_device(&device)) return BREQ_OBSTACLE::JTAG;
    TAD_CONTROL_NODES_SCAN scan;
    scan.set_hardware_name(hardware.toUtf8());
    scan.set_device_name(device.toUtf8());
    scan.rescan();
    if (!scan.is_device_available() || scan.is_jtag_comm_error()) return BREQ_OBSTACLE::JTAG;
    // Each trigger's checksum must equal the one its node reports in the device; rows without a
    // trigger count as matching. One mismatch means that the device holds another design.
    const bool has_design = std::ranges::all_of(rows, [&](int row) {
        MVR_DATA_TRIGGER* const trigger = get_trigger_nodes(row)->get_data_trigger();
        std::uint32_t checksum = 0;
        scan.get_node_crc_value(get_instance_at(row)->get_node_info(), &checksum);
        return !trigger || trigger->get_crc_value(false) == checksum;
    });
    if (has_design) return BREQ_OBSTACLE::NONE;
    // A mismatch needs only PROGRAMMING if a built design is at hand, otherwise COMPILATION.
    // Without an image path, the chosen file decides.
    const std::string design = ogh_get_design_image_path();
    const bool is_built = design.empty() ? are_in_chosen_file(rows) : FIO_FILE_SYSTEM::exists(design.c_str());
    return is_built ? BREQ_OBSTACLE::PROGRAMMING : BREQ_OBSTACLE::COMPILATION;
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

// Only warns about nodes in use with an empty clock name. It returns true on every path, so the
// result does not tell whether a warning was shown.
bool BREQ_TX_MANAGER::check_nodes_allocated(int row) const {
    QString clock;
    if ((get_data_nodes_used(row) != 0 || get_trigger_nodes_used(row) != 0) && get_clock(&clock, row) &&
        clock.isEmpty())
        breq_msg_obreq_missing_wendrak_clock_assignment_item()->prompt();
    return true;
}

bool BREQ_TX_MANAGER::is_in_record(int row, const char* record) const {
    const MVR_DATA_INSTANCE* const instance = get_data_instance(row);
    const MVR_DATA_INSTANCE_INFO info = instance->get_node_info();
    const unsigned version =
        instance->is_version_not_defined() ? MVR_DATA_INSTANCE::get_current_version() : info.version;
    // Packs the fields into one word: instance_id from bit 0, mfg_id from 8, node_id from 19 and
    // version from 27. Values 3, 5, 2 and 1 give 0x08100503. Each field must fit below the next
    // one's start.
    const unsigned node = info.instance_id | info.mfg_id << 8 | info.node_id << 19 | version << 27;
    const unsigned checksum = get_trigger_nodes(row)->get_commited_crc_value();
    // Both numbers are searched as eight upper-case hex digits with leading zeros, so a checksum
    // of 0xAB is looked for as "08100503,000000AB" with the node above.
    return QString::fromUtf8(record).contains(QString::asprintf("%08X,%08X", node, checksum));
}

bool BREQ_TX_MANAGER::are_in_chosen_file(const std::vector<int>& rows) const {
    QString file;
    // With no usable file chosen nothing contradicts the rows, and find_obstacle_in_device() then
    // reports PROGRAMMING rather than COMPILATION.
    if (!get_sof_file_name(&file) || !FIO_FILE_SYSTEM::exists(file.toUtf8().constData())) return true;
    QString record;
    retrieve_sof_file_info_str(file, &record);
    return std::ranges::all_of(rows, [&](int row) { return is_in_record(row, record.toUtf8()); });
}

const char* BREQ_TX_MANAGER::get_sof_compatibility_state(int row, const char* record) const {
    if (row == -1) row = m_current_row;
    // The instance is tested before its trigger is fetched. An incomplete condition or a needed
    // recompilation also gives the empty text, not just a checksum missing from the record.
    const bool has_trigger = record && get_data_instance(row) && get_trigger_nodes(row)->get_data_trigger();
    return has_trigger && find_obstacle(row, record) == BREQ_OBSTACLE::NONE ? "compatible" : "";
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
    // Leaves before the guard when nothing would change, so no action is begun for it.
    if (is_powerup_trigger_enabled(row) == enable) return true;
    if (enable && row == m_current_row) show_tab({BREQ_WINDOW::TAB_SETUP});
    // Who switches a power-up trigger on wants to see it.
    const PLACE place = enable ? PLACE{instance, true} : remember_place();
    // The place is remembered before the mode changes and restored afterwards, all within the
    // guard's scope.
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
