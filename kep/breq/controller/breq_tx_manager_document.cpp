/*
 * Opens, creates and closes the document, and manages its instances, names, JTAG settings and
 * programming files. A new session is prepared completely before show_session() swaps it in, so a
 * failed open leaves the present document on show. The current row picks the instance, and
 * refresh_tx_cache() derives the cached instance, signal set, trigger and log from it, so it has
 * to follow a change of the row or session. Edits that may remove or replace what is on show leave
 * the present action, remember the place, change the session and restore the place, in that order.
 * The tree getters build on each other and pass a missing parent on as null or 0.
 */
#include "breq_design.h"
#include "breq_messages.h"
#include "breq_named_objects.h"
#include "breq_tx_manager.h"
#include "breq_version_update.h"
#include "condition/breq_session_object.h"

#include <algorithm>
#include <jiv_jivio.h>
#include <mvr_data_instance.h>
#include <mvr_data_log.h>
#include <mvr_data_manager.h>
#include <mvr_data_session.h>
#include <mvr_data_signal_set.h>
#include <mvr_data_trigger.h>
#include <mvr_tx_instance.h>
#include <mvr_tx_session.h>
#include <mvr_tx_signal_set.h>
#include <mvr_tx_trigger.h>
#include <mvr_xml_lock.h>
#include <utility>
#include <yux_zeb.h>
#include <zyl_cfg_ini.h>
#include <zyl_fio.h>

namespace {

// Lets the file of an open session be read anew, as the data manager shares what is open under a path.
class SET_ASIDE {
public:
    // Appends a star to the name for as long as the object lives, so "a" becomes "a*" and then "a"
    // again. A null session is allowed and nothing happens.
    explicit SET_ASIDE(MVR_DATA_SESSION* session)
        : m_session(session)
        , m_name(session ? session->get_name() : "") {
        if (session) session->set_name((m_name + "*").c_str());
    }
    ~SET_ASIDE() {
        if (m_session) m_session->set_name(m_name.c_str());
    }
    // A copy would give the session its name back on its own destruction, while the original still
    // has to keep it aside.
    SET_ASIDE(const SET_ASIDE&) = delete;
    SET_ASIDE& operator=(const SET_ASIDE&) = delete;

private:
    MVR_DATA_SESSION* m_session;
    const std::string m_name;
};

std::unique_ptr<MVR_TX_SESSION> make_session() {
    return std::make_unique<MVR_TX_SESSION>(new BREQ_SESSION_OBJECT);
}

} // namespace

// --- opening and closing ---

void BREQ_TX_MANAGER::show_session(MVR_TX_SESSION* session, std::unique_ptr<MVR_TX_SESSION> owned) {
    // Takes the session to show and, in `owned`, the same session if the controller is to own it.
    // With a null `owned` the session stays with the caller.
    m_begun_actions.clear();
    // Nobody would see them end, and until then they would keep their nodes from other runs.
    for (int row = 0; row < get_num_instances(); ++row)
        if (is_instance_acquiring(row)) TAD_CONTROL::stop(get_data_instance(row));
    // The runs had to be stopped before this line, as the loop finds their instances through the
    // former session.
    m_tx_session = session;
    // With no current row the refresh below finds no instance, so the caller selects one
    // afterwards.
    m_current_row = -1;
    refresh_tx_cache(); // nothing points into the former session any more
    // The states are keyed by data instances of the former session, so they go before those
    // instances do.
    m_acq_states.clear();
    m_bypass_tap = cfg_is_on("bre_bypass_flag_check");
    // After the swap `owned` has the session that the controller owned before. It is closed last,
    // once no member points into it, and destroyed on return.
    std::swap(m_own_session, owned);
    if (owned) owned->close_session();
}

void BREQ_TX_MANAGER::close_document() {
    show_session(nullptr, nullptr);
}

bool BREQ_TX_MANAGER::new_document(const char* path) {
    std::unique_ptr<MVR_TX_SESSION> session = make_session();
    // A session that can't be created ends here, before the open document has been touched.
    if (!session->create_session(path)) return false;
    session->set_gui_logging(false);
    // Taken out before the move: the order in which arguments are evaluated is not fixed, so get()
    // in the same call could already give null.
    MVR_TX_SESSION* const shown = session.get();
    show_session(shown, std::move(session));
    // show_session() left no row selected; the first instance has to be current before the views
    // are told to refresh.
    set_instance(0);
    emit updated(nullptr, BREQ_HINT_REFRESH | BREQ_HINT_LAYOUT | BREQ_HINT_JTAG | BREQ_HINT_INSTANCES);
    emit updated(nullptr, BREQ_HINT_REFRESH | BREQ_HINT_TRIGGER);
    emit updated(nullptr, BREQ_HINT_REBUILD | BREQ_HINT_JTAG);
    return true;
}

bool BREQ_TX_MANAGER::open_document(const char* path, bool* was_renamed, std::string* name) {
    // Set at once, so that each early return below reports false. `name` is written just when a
    // rename took place.
    if (was_renamed) *was_renamed = false;
    std::unique_ptr<MVR_TX_SESSION> session = make_session();
    {
        // Lives for this block alone: the open session has its real name back before the checks
        // that follow.
        const SET_ASIDE present(m_tx_session ? m_tx_session->get_data_session() : nullptr);
        if (!session->open_session(path)) {
            breq_msg_obreq_invalid_wdk_file_structure(path)->prompt();
            return false;
        }
    }
    // This refusal and the next one close the new session while the former one is still on show.
    if (breq_is_newer_version(*session)) {
        breq_msg_obreq_newer_version()->prompt();
        session->close_session();
        return false;
    }
    if (session->is_stripped_version()) {
        breq_msg_obreq_auto_rename_stripped()->prompt();
        // A stripped file can be shown just under a new name; if the rename fails, the open is
        // given up.
        if (!session->rename_a_stripped_version()) {
            breq_msg_obreq_auto_rename_stripped_err()->prompt();
            session->close_session();
            return false;
        }
        if (was_renamed) *was_renamed = true;
        if (name) *name = session->get_data_session()->get_name();
    }
    // Done before the session is shown, so that the caches and views are filled from the updated
    // content.
    breq_update_version(session.get());

    MVR_TX_SESSION* const shown = session.get();
    show_session(shown, std::move(session));
    load_active_instance_tab();
    update_modified_flag();
    emit updated(nullptr, BREQ_HINT_REFRESH | BREQ_HINT_LAYOUT | BREQ_HINT_JTAG | BREQ_HINT_INSTANCES);
    emit updated(nullptr, BREQ_HINT_REFRESH | BREQ_HINT_TRIGGER);
    emit updated(nullptr, BREQ_HINT_CANVAS);
    emit updated(nullptr, BREQ_HINT_REBUILD | BREQ_HINT_JTAG);
    check_node_validity(-1);
    open_plugin_mnemonic_tables();
    return true;
}

bool BREQ_TX_MANAGER::open_document(MVR_TX_SESSION* session) {
    breq_update_version(session);
    // A null owner leaves the session with the caller: this controller won't close it when another
    // document is shown. The hints that end the other overload are not emitted in this body.
    show_session(session, nullptr);
    load_active_instance_tab();
    update_modified_flag();
    return true;
}

// --- instances and what they show ---

void BREQ_TX_MANAGER::set_instance(int row) {
    // The cache is derived from m_current_row, so the row has to be set before the refresh.
    m_current_row = row;
    refresh_tx_cache();
    update_undo_actions();
}

void BREQ_TX_MANAGER::set_instance(const QString& name) {
    const int row = m_tx_session ? m_tx_session->find_instance_index(name.toUtf8()) : -1;
    // An unknown name leaves the current instance as it is.
    if (row >= 0) set_instance(row);
}

bool BREQ_TX_MANAGER::add_instance() {
    const bool is_added = m_tx_session && m_tx_session->create_wendrak_instance(nullptr) >= 0;
    // Takes the new instance to be the last one: after two existing instances it gets row 2.
    if (is_added) set_instance(m_tx_session->get_num_instances() - 1);
    update_modified_flag();
    return is_added;
}

bool BREQ_TX_MANAGER::remove_instance(int row) {
    if (row == -1) row = m_current_row;
    MVR_TX_INSTANCE* const removed = find_instance(row);
    if (!removed) return false;
    MVR_DATA_INSTANCE* const instance = removed->get_data_instance();
    // A place is kept by its data instance, not by its row, as the rows behind the removed one may
    // move up.
    PLACE place = remember_place();
    // If the removed instance is on show, a neighbour has to take over: the next one, or the one
    // before if it was the last. Of three instances, removing the second shows the third, and
    // removing the third shows the second.
    if (place.instance == instance) {
        int index = 0;
        while (m_tx_session->get_instance_at(index, true) != removed)
            ++index;
        const MVR_TX_INSTANCE* next = m_tx_session->get_instance_at(index + 1, true);
        if (!next) next = m_tx_session->get_instance_at(index - 1, true);
        place = {next ? next->get_data_instance() : nullptr, false};
    }
    // The run is stopped and its state erased while the instance still exists, since both steps
    // use its pointer.
    if (is_instance_acquiring(row)) TAD_CONTROL::stop(instance);
    m_acq_states.erase(instance);
    leave_action(removed);
    // Clears the cached pointers before the session deletes what they point at; restore_place()
    // then selects an instance again.
    m_current_row = -1;
    refresh_tx_cache();
    const bool is_removed = m_tx_session->remove_wendrak_instance(row);
    restore_place(place, -1);
    update_undo_actions();
    update_modified_flag();
    return is_removed;
}

bool BREQ_TX_MANAGER::set_active(const QString& signal_set, const QString& trigger, const QString& log) {
    // Kept in an array for the whole method, as the session calls take pointers into these byte
    // arrays.
    const QByteArray names[] = {signal_set.toUtf8(), trigger.toUtf8(), log.toUtf8()};
    const auto is_there = [&] {
        return m_tx_instance &&
               BREQ_NAMED_OBJECTS(m_tx_instance->get_data_instance(), names[0], names[1], names[2])
                   .are_all_there;
    };
    // Names that don't lead to existing objects are refused before an action is ended or the view
    // is moved.
    if (!is_there()) return false;
    // An instance that shows nothing would show its last signals when the file is opened again.
    if (signal_set.isEmpty()) return true;
    leave_action(m_tx_instance);
    const PLACE place = remember_place();
    const bool is_active = m_tx_session->set_active(m_current_row, names[0], names[1], names[2]);
    restore_place(place, m_current_row);
    update_undo_actions();
    update_modified_flag();
    check_node_validity(-1);
    open_plugin_mnemonic_tables();
    return is_active;
}

// --- names ---

template <class RENAME> bool BREQ_TX_MANAGER::rename(const char* name, RENAME&& set_name) {
    // An empty name is refused silently, whereas a false from `set_name` is reported as a
    // duplicate.
    if (!name || !*name) return false;
    bool is_renamed = false;
    {
        // Covers the change alone. The block ends before the message box, so the guard isn't held
        // while the box waits for the user.
        const MVR_XML_DOM_GUARD guard;
        is_renamed = set_name();
    }
    if (!is_renamed) {
        breq_msg_obreq_duplicate_name()->prompt();
        return false;
    }
    m_tx_session->set_undoable_modified_flag();
    update_modified_flag();
    return true;
}

void BREQ_TX_MANAGER::rename_instance_set(const char* new_name, const char* old_name) {
    const int row = m_tx_session ? m_tx_session->find_instance_index(old_name) : -1;
    // The row is checked before get_instance_at() is called by the lambda, and a refused name
    // stops here without refreshing the views.
    if (row < 0 || !rename(new_name, [&] { return get_instance_at(row)->rename(new_name); })) return;
    emit updated(nullptr, BREQ_HINT_REFRESH | BREQ_HINT_LAYOUT | BREQ_HINT_LOGS | BREQ_HINT_TRIGGER);
    emit updated(nullptr, BREQ_HINT_REFRESH | BREQ_HINT_SWITCHED | BREQ_HINT_INSTANCES);
    emit updated(nullptr, BREQ_HINT_REBUILD | BREQ_HINT_JTAG);
}

template <class OBJECT> void BREQ_TX_MANAGER::rename_data(const char* name, OBJECT* object) {
    // A null object, as from a name that wasn't found, is ignored without a message.
    if (object && rename(name, [&] { return object->set_name(name); }))
        emit updated(nullptr, BREQ_HINT_REFRESH | BREQ_HINT_LOGS);
}

void BREQ_TX_MANAGER::rename_signal_set(const char* new_name, const char* old_name) {
    rename_data(new_name, BREQ_NAMED_OBJECTS(get_data_instance(-1), old_name).signal_set);
}

void BREQ_TX_MANAGER::rename_trigger_set(const char* new_name, const char* old_name, const char* signal_set) {
    rename_data(new_name, BREQ_NAMED_OBJECTS(get_data_instance(-1), signal_set, old_name).trigger);
}

void BREQ_TX_MANAGER::rename_log_set(const char* new_name, const char* old_name, const char* trigger,
                                     const char* signal_set) {
    MVR_DATA_LOG* log = BREQ_NAMED_OBJECTS(get_data_instance(-1), signal_set, trigger, old_name).log;
    // What has a name is worth keeping.
    if (log && log->is_global_temp()) log = m_tx_session->keep_log(m_current_row, log);
    // Keeping a log may change which one the instance shows, so the cached pointer is fetched
    // anew.
    refresh_data_log_cache();
    rename_data(new_name, log);
}

int BREQ_TX_MANAGER::get_num_instances() const {
    // Depends on the selected instance, not just on the session: with none selected the count is
    // 0.
    return m_tx_instance ? m_tx_session->get_num_instances() : 0;
}

const char* BREQ_TX_MANAGER::get_instance() const {
    return m_tx_instance ? m_tx_instance->get_name(false) : nullptr;
}

const char* BREQ_TX_MANAGER::get_signal_set() const {
    return m_tx_signal_set ? m_tx_signal_set->get_name() : nullptr;
}

const char* BREQ_TX_MANAGER::get_trigger() const {
    return m_tx_trigger ? m_tx_trigger->get_name() : nullptr;
}

const char* BREQ_TX_MANAGER::get_log() const {
    const MVR_DATA_LOG* log = get_data_log();
    return log ? log->get_name() : nullptr;
}

// First step of the tree lookups below. A null from here travels through signal set, trigger and
// log, so that counts become 0 and names null.
MVR_DATA_INSTANCE* BREQ_TX_MANAGER::get_data_instance(int row) const {
    const MVR_TX_INSTANCE* instance = find_instance(row);
    return instance ? instance->get_data_instance() : nullptr;
}

const char* BREQ_TX_MANAGER::get_instance_name_at(int row, bool* is_expanded) const {
    const MVR_TX_INSTANCE* instance = get_instance_at(row);
    if (is_expanded) *is_expanded = instance->is_expanded();
    return instance->get_name(false);
}

MVR_DATA_SIGNAL_SET* BREQ_TX_MANAGER::get_data_signal_set(int row, int set) const {
    const MVR_DATA_INSTANCE* instance = get_data_instance(row);
    return instance ? instance->get_signal_set_at(set) : nullptr;
}

MVR_DATA_TRIGGER* BREQ_TX_MANAGER::get_data_trigger(int row, int set, int trigger) const {
    const MVR_DATA_SIGNAL_SET* signal_set = get_data_signal_set(row, set);
    return signal_set ? signal_set->get_trigger_at(trigger) : nullptr;
}

int BREQ_TX_MANAGER::get_num_signal_sets(int row) const {
    const MVR_DATA_INSTANCE* instance = get_data_instance(row);
    return instance ? instance->get_num_signal_sets() : 0;
}

const char* BREQ_TX_MANAGER::get_signal_set_name_at(int row, int set, bool* is_expanded) const {
    const MVR_DATA_SIGNAL_SET* signal_set = get_data_signal_set(row, set);
    // Written even if the signal set is missing, so the caller gets a definite false.
    if (is_expanded) *is_expanded = signal_set && signal_set->is_expanded();
    return signal_set ? signal_set->get_name() : nullptr;
}

int BREQ_TX_MANAGER::get_num_triggers(int row, int set) const {
    const MVR_DATA_SIGNAL_SET* signal_set = get_data_signal_set(row, set);
    return signal_set ? signal_set->get_num_triggers() : 0;
}

const char* BREQ_TX_MANAGER::get_trigger_name_at(int row, int set, int trigger, bool* is_expanded) const {
    const MVR_DATA_TRIGGER* data_trigger = get_data_trigger(row, set, trigger);
    if (is_expanded) *is_expanded = data_trigger && data_trigger->is_expanded();
    return data_trigger ? data_trigger->get_name() : nullptr;
}

// The temporary log comes last, unless it is what the instance shows.
MVR_DATA_LOG* BREQ_TX_MANAGER::get_listed_log(int row, int set, int trigger, int log) const {
    // Indexes below the number of saved logs, and those beyond the extra one, go straight to the
    // trigger. With two saved logs, 0 and 1 are theirs and 2 asks for the temporary log.
    const MVR_DATA_TRIGGER* data_trigger = get_data_trigger(row, set, trigger);
    if (!data_trigger || log != data_trigger->get_num_logs())
        return data_trigger ? data_trigger->get_log_at(log) : nullptr;
    MVR_DATA_LOG* temporary = data_trigger->get_global_log();
    // Both the log and its trigger must be the ones of the row for the temporary log to be left
    // out.
    const bool is_present = temporary && temporary == get_log_at(row) &&
                            data_trigger == get_trigger_nodes(row)->get_data_trigger();
    // A temporary log without samples isn't listed either.
    return temporary && temporary->has_samples() && !is_present ? temporary : nullptr;
}

int BREQ_TX_MANAGER::get_num_logs(int row, int set, int trigger) const {
    const MVR_DATA_TRIGGER* data_trigger = get_data_trigger(row, set, trigger);
    const int count = data_trigger ? data_trigger->get_num_logs() : 0;
    // Asks for the entry just behind the saved logs, so the count agrees with what
    // get_listed_log() gives: two saved logs and a listed temporary one make 3.
    return get_listed_log(row, set, trigger, count) ? count + 1 : count;
}

const char* BREQ_TX_MANAGER::get_log_name_at(int row, int set, int trigger, int log) const {
    const MVR_DATA_LOG* data_log = get_listed_log(row, set, trigger, log);
    return data_log ? data_log->get_name() : nullptr;
}

void BREQ_TX_MANAGER::get_top_entity_name(QString* name) const {
    name->clear();
    if (m_tx_signal_set) *name = QString::fromUtf8(m_tx_signal_set->get_top_entity_name());
    // The project name stands in if the signal set is missing or has no top entity, but not while
    // no instance is selected.
    if (m_tx_instance && name->isEmpty())
        *name = QString::fromUtf8(ZEB_MANAGER::get_zeb_manager()->get_project_name());
}

QString BREQ_TX_MANAGER::get_short_name(const QString& name) const {
    QString top_entity;
    get_top_entity_name(&top_entity);
    return BREQ_DESIGN(is_using_pre_synthesis_filter()).get_short_name(name, top_entity);
}

int BREQ_TX_MANAGER::get_int_length(int value) {
    // The result is capped at five characters, or six with a minus sign: 123 gives 3, 1234567
    // gives 5 and -1234567 gives 6.
    const int longest = value < 0 ? 6 : 5;
    return std::min(longest, static_cast<int>(QString::number(value).size()));
}

bool BREQ_TX_MANAGER::is_gallowin_generated() const {
    return m_tx_instance &&
           m_tx_instance->get_node_info().node_id == MVR_DATA_INSTANCE_INFO::WENDRAK_HDL_NODE_ID;
}

bool BREQ_TX_MANAGER::can_locate() const {
    return ZEB_MANAGER::get_zeb_manager()->is_project_open();
}

bool BREQ_TX_MANAGER::is_using_pre_synthesis_filter() const {
    // This lock mode overrules the setting, but it counts just where there is a window. Otherwise
    // the filter applies if it is switched on or the compile isn't incremental.
    if (m_window && m_lock_mode == BREQ_LOCK_INCREMENTAL_ROUTE_ONLY) return false;
    return m_pre_synthesis_filter || !is_incremental_compile();
}

// --- the JTAG chain and programming files ---

bool BREQ_TX_MANAGER::get_jtag_hardware(QString* name) const {
    *name = QString::fromUtf8(m_tx_session ? m_tx_session->get_jtag_chain_name() : nullptr);
    // A null from a missing session becomes an empty string, so that case reads as no hardware.
    // The two getters below work alike.
    return !name->isEmpty();
}

bool BREQ_TX_MANAGER::get_jtag_device(QString* name) const {
    *name = QString::fromUtf8(m_tx_session ? m_tx_session->get_jtag_device_name() : nullptr);
    return !name->isEmpty();
}

bool BREQ_TX_MANAGER::get_sof_file_name(QString* name) const {
    *name = QString::fromUtf8(m_tx_session ? m_tx_session->get_sof_file_name() : nullptr);
    return !name->isEmpty();
}

bool BREQ_TX_MANAGER::set_jtag_chain(const QString& programming_file) {
    const QString present = QString::fromUtf8(m_tx_session ? m_tx_session->get_sof_file_name() : nullptr);
    // An unchanged name causes no hint and leaves the session alone.
    if (m_tx_session && programming_file != present) {
        m_tx_session->set_sof_file_name(programming_file.toUtf8());
        emit updated(nullptr, BREQ_HINT_REFRESH | BREQ_HINT_JTAG | BREQ_HINT_INSTANCES);
        update_modified_flag();
    }
    // Tells whether a file was named, not whether anything changed.
    return !programming_file.isEmpty();
}

bool BREQ_TX_MANAGER::set_jtag_hardware(const QString& name, bool notify) {
    if (!m_tx_session) return false;
    QString present;
    get_jtag_hardware(&present);
    if (name != present) {
        m_tx_session->set_jtag_chain_name(name.toUtf8());
        // Without `notify` the session still takes the name, but the views and the modified flag
        // aren't brought up to date here.
        if (notify) {
            emit updated(nullptr, BREQ_HINT_REFRESH | BREQ_HINT_CONFIG);
            update_modified_flag();
        }
    }
    return !name.isEmpty();
}

bool BREQ_TX_MANAGER::set_jtag_device(const QString& name, bool notify) {
    if (!m_tx_session) return false;
    QString present;
    get_jtag_device(&present);
    if (name != present) {
        m_tx_session->set_jtag_device_name(name.toUtf8());
        // Unlike a change of hardware, this one emits no hint of its own.
        if (notify) update_modified_flag();
    }
    return !name.isEmpty();
}

bool BREQ_TX_MANAGER::embed_sof_file(const QString& path, QString* name) {
    const QByteArray file = path.toUtf8();
    const std::string file_name = FIO_PATH(file.constData()).filename();
    // Filled in before the embedding is tried, so the caller has the file name after a failure
    // too.
    if (name && !path.isEmpty()) *name = QString::fromStdString(file_name);
    if (!m_tx_session || file_name.empty() || !m_tx_session->embed_sof_file(file, file_name.c_str())) {
        breq_msg_obreq_invalid_sof_file_to_embed(file)->prompt();
        return false;
    }
    QString info;
    retrieve_sof_file_info_str(path, &info);
    // The file just embedded is the last one, hence the count less one. This has to follow
    // embed_sof_file(), which adds the entry.
    m_tx_session->set_embedded_sof_inst_id_crc_at(m_tx_session->get_embedded_sof_file_count() - 1,
                                                  info.toUtf8());
    update_modified_flag();
    return true;
}

void BREQ_TX_MANAGER::retrieve_sof_file_info_str(const QString& path, QString* info) const {
    int count = 0;
    const char* text = nullptr;
    // `info` keeps its former content if the export fails or finds nothing, so callers pass in an
    // empty string.
    if (jivio_export_kep_data(path.toUtf8(), &count, &text) == 0 && count > 0) *info = text;
}
