/*
 * Ties the controller to captured data: it switches logging, saves, shows and removes logs, and
 * reads depths, signal levels and sample validity from them. Readers find the log of a row with
 * get_log_at(), where -1 means the log on show, and hold it in an MVR_DATA_HELD_LOG while they
 * read. Methods that change something go through m_tx_session and then bring the modified flag
 * and, where needed, the cached pointers up to date. Removal from the tree also leaves the present
 * action and remembers the place first, so that the view can be restored.
 */
#include "breq_named_objects.h"
#include "breq_tx_manager.h"

#include <algorithm>
#include <mvr_data_instance.h>
#include <mvr_data_trigger.h>
#include <mvr_tx_instance.h>
#include <mvr_tx_session.h>
#include <mvr_tx_signal_set.h>
#include <mvr_tx_trigger.h>

bool BREQ_TX_MANAGER::get_logging() const {
    return m_tx_session && m_tx_session->is_gui_logging_enabled();
}

void BREQ_TX_MANAGER::set_logging(bool on) {
    if (!m_tx_session || on == get_logging()) return;
    m_tx_session->set_gui_logging(on);
    update_modified_flag();
}

void BREQ_TX_MANAGER::save_to_log() {
    if (!m_tx_instance) return;
    warn_of_inputs(false);
    check_nodes_allocated(-1);
    if (!m_tx_instance) return; // the boxes ran the event loop
    const bool is_saved = m_tx_session->save_to_log(m_current_row);
    // Runs before the result is looked at, so that the cached log follows the session after a
    // failed save too.
    refresh_data_log_cache();
    if (!is_saved) return;
    emit updated(nullptr, BREQ_HINT_REFRESH | BREQ_HINT_LOGS | BREQ_HINT_CONFIG);
    update_modified_flag();
}

bool BREQ_TX_MANAGER::set_view_log(int row, MVR_DATA_LOG* log) {
    const MVR_DATA_INSTANCE* const instance = get_data_instance(row);
    if (!instance || !log) return false;
    const MVR_DATA_HELD_LOG held(log);
    // Read before the switch, so that the closing call names the acquisition that the log had on
    // entry.
    const unsigned acquisition = log->get_acquisition();
    // The lookup above takes -1, but the session calls below get the real row.
    if (row == -1) row = m_current_row;
    // A run that began with the Data Log off writes each pass into the same log.
    if (get_logging() && log->has_samples() && !log->is_post_acq_data_processed())
        m_tx_session->keep_log(row, log);
    const bool is_shown = m_tx_session->set_active_log(row, log);
    // Compares instances, not rows; the cache belongs to the current instance and needs no refresh
    // for another one.
    if (instance == get_data_instance(-1)) refresh_data_log_cache();
    update_modified_flag();
    if (is_shown) keep_plugin_symbols(row, m_tx_session->get_log_at(row, false));
    log->end_post_acq_processing(acquisition);
    return is_shown;
}

void BREQ_TX_MANAGER::remove_log_tree_item(const char* signal_set, const char* trigger, const char* log) {
    if (!signal_set || !*signal_set) {
        remove_instance(m_current_row);
        return;
    }
    const BREQ_NAMED_OBJECTS named(get_data_instance(-1), signal_set, trigger, log);
    if (!named.are_all_there) return;
    leave_action(m_tx_instance);
    // Has to come before the removal, which may take away the very objects on show.
    const PLACE place = remember_place();
    m_tx_session->remove(m_current_row, signal_set, named.trigger ? trigger : nullptr,
                         named.log ? log : nullptr);
    restore_place(place, m_current_row);
    update_undo_actions();
    update_modified_flag();
}

bool BREQ_TX_MANAGER::is_needed_by_run(const char* signal_set, const char* trigger, const char* log) const {
    const MVR_DATA_TRIGGER* const running =
        m_tx_session ? m_tx_session->get_running_trigger(m_current_row) : nullptr;
    const BREQ_NAMED_OBJECTS named(get_data_instance(-1), signal_set, trigger, log);
    if (!running || !named.are_all_there) return false;
    // A temporary log may have the samples of the pass before.
    if (named.log)
        return named.trigger == running && (named.log->is_global_temp() || !named.log->has_samples());
    // Without a log, a trigger counts if it is the running one, and a signal set if the running
    // trigger belongs to it.
    return named.trigger ? named.trigger == running : named.signal_set == running->get_signal_set();
}

bool BREQ_TX_MANAGER::is_data_available(bool accept_unprocessed, int row, MVR_DATA_LOG** log) const {
    MVR_DATA_LOG* const shown = get_log_at(row);
    // Handed out even if the result is false, so a caller can tell a missing log from one without
    // usable data.
    if (log) *log = shown;
    return shown && shown->is_data_available(accept_unprocessed);
}

MVR_DATA_LOG* BREQ_TX_MANAGER::get_log_at(int row) const {
    if (row == -1) return get_data_log();
    return m_tx_session ? m_tx_session->get_log_at(row, false) : nullptr;
}

bool BREQ_TX_MANAGER::is_stopped_at_trigger() const {
    const MVR_DATA_HELD_LOG log(get_data_log());
    if (!log.get()) return false;
    const int depth = log->get_data_sample_depth();
    const int position = log->get_data_trigger_position();
    // Depth 128 with position 16 gives true, with position 0 false; at depth 0 just position 0
    // passes, and a negative depth fails.
    return depth == 0 ? position == 0 : depth > 0 && position >= 1;
}

bool BREQ_TX_MANAGER::get_data_sample_depth(int* depth, int row) const {
    *depth = 0;
    if (!m_tx_instance) return false;
    const MVR_DATA_HELD_LOG log(get_log_at(row));
    const bool has_data = log.get() && log->is_data_available(true);
    *depth = has_data ? log->get_data_sample_depth() : get_signal_nodes(row)->get_sample_depth();
    // Tells where the depth came from: true for the capture, false for the setting of the signal
    // nodes.
    return has_data;
}

int BREQ_TX_MANAGER::get_data_segment_size() const {
    const MVR_DATA_HELD_LOG log(get_data_log());
    // Processed data decides by its own segment size; otherwise the present settings do, with 0
    // for an acquisition without segments.
    if (log.get() && log->is_data_available(false)) return log->get_data_segment_size();
    return is_segmented_acquisition_enabled(-1) ? get_segment_size() : 0;
}

namespace {

// The samples that a caller of get_wave() wants; `read` copies a range and gives how many it had.
template <class READ> bool read_levels(bool* levels, int room, int sample, int depth, READ&& read) {
    // Sample -1 asks for the wave from its start, as far as the room goes. Another sample asks for
    // three levels, the one before, its own and the one after, and so needs room for three.
    if (room < (sample == -1 ? 0 : 3) || sample < -1) return false;
    // Places that no read fills stay false: room 10 at depth 8 leaves the last two so.
    std::fill_n(levels, sample == -1 ? room : 3, false);
    if (sample == -1) {
        read(0, std::min(room, depth), levels);
    } else if (sample < depth) {
        // Neighbours are clamped to the capture. At depth 8, sample 0 reads 0, 0, 1 and sample 7
        // reads 6, 7, 7.
        read(std::max(sample - 1, 0), 1, levels);
        read(sample, 1, levels + 1);
        read(std::min(sample + 1, depth - 1), 1, levels + 2);
    }
    return true;
}

} // namespace

bool BREQ_TX_MANAGER::get_wave(int node, bool* levels, int room, int sample, bool accept_unprocessed,
                               int row) const {
    const MVR_DATA_HELD_LOG log(get_log_at(row));
    if (!log.get() || !log->is_data_available(accept_unprocessed)) return false;
    const MVR_TX_SIGNAL_SET* const nodes = get_signal_nodes(row);
    const int wire = nodes->get_data_wire_index(node);
    if (wire == -1 || !log->get_connection_status(wire)) return false;
    const bool is_inverted = nodes->is_node_signal_inverted(node);
    return read_levels(levels, room, sample, log->get_data_sample_depth(),
                       [&](int first, int count, bool* bits) {
                           const int read = log->get_wire_bits(wire, first, count, bits);
                           // Inverts just the bits that were read, so the places beyond them stay
                           // false for an inverted node too.
                           if (is_inverted) std::transform(bits, bits + read, bits, std::logical_not());
                       });
}

bool BREQ_TX_MANAGER::get_wave_mask(bool* levels, int room, int sample, bool accept_unprocessed,
                                    int row) const {
    const MVR_DATA_HELD_LOG log(get_log_at(row));
    if (!log.get() || !log->is_data_available(accept_unprocessed)) return false;
    return read_levels(levels, room, sample, log->get_data_sample_depth(),
                       [&](int first, int count, bool* bits) {
                           const MVR_DATA_LOG_MARKS marks = log->get_marks(first, count);
                           // The marks are packed 64 to a word, counted from `first`: i = 70 is
                           // bit 6 of word 1.
                           for (int i = 0; i < marks.count; ++i)
                               bits[i] = marks.valid[i / 64] >> i % 64 & 1;
                       });
}

bool BREQ_TX_MANAGER::has_at_least_one_basic_or_trigger_level() const {
    if (!m_tx_trigger) return false;
    for (int level = 0; level < m_tx_trigger->get_trigger_level(); ++level)
        if (m_tx_trigger->get_trigger_level_type(level) == MVR_LTYPE_BASIC_OR) return true;
    const auto is_or = [&](int level) {
        return m_tx_trigger->get_storage_qualifier_level_type(level) == MVR_LTYPE_BASIC_OR;
    };
    // The mode picks the qualifier levels that count: level 0 for conditional storage, levels 1
    // and 2 for start and stop.
    switch (m_tx_trigger->get_storage_qualifier_mode()) {
    case MVR_SQTYPE_CONDITIONAL:
        return is_or(0);
    case MVR_SQTYPE_START_STOP:
        return is_or(1) || is_or(2);
    default:
        return false;
    }
}
