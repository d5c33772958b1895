/*
 * Gives the views access to the trigger program of an instance: its states, flags, counters and
 * the conditions it can name, and its position in a run. Reads take a row and fall back to neutral
 * values where there is no program. Writes go to the current instance, compare with the present
 * value first, and run inside edit(), through edit_program() for the text and states and
 * edit_resources() for flags and counters. The program can be seen as divided texts, one for each
 * state, or as one unified text, and both checking and switching depend on that mode.
 */
#include "breq_messages.h"
#include "breq_tx_manager.h"

#include "condition/breq_state_machine_object.h"

#include <mvr_data_log.h>
#include <mvr_tx_session.h>
#include <mvr_tx_trigger.h>
#include <mvr_xml_lock.h>
#include <zyl_msg.h>

// --- the program ---

BREQ_STATE_MACHINE_OBJECT* BREQ_TX_MANAGER::find_state_machine(int row) const {
    // Sequential mode has no program to find. A flow control object of another type fails the cast
    // and gives null as well, so callers treat both cases alike.
    if (is_sequential_mode(row)) return nullptr;
    return dynamic_cast<BREQ_STATE_MACHINE_OBJECT*>(get_trigger_nodes(row)->get_state_machine_flow_control());
}

BREQ_STATE_MACHINE_OBJECT* BREQ_TX_MANAGER::get_state_machine_object(int row) const {
    BREQ_STATE_MACHINE_OBJECT* const breq_state_machine_object = find_state_machine(row);
    // Meant for callers that can't do without a program; the other methods here use
    // find_state_machine() and accept null.
    MSG_CHECK(breq_state_machine_object != NULL, "BREQ");
    return breq_state_machine_object;
}

int BREQ_TX_MANAGER::get_state_count(int row) const {
    const BREQ_STATE_MACHINE_OBJECT* const program = find_state_machine(row);
    // An instance without a program counts as having one state, though get_state_names() gives an
    // empty list for it.
    return program ? program->get_state_count() : 1;
}

QString BREQ_TX_MANAGER::get_state_name(int state, int row) const {
    const BREQ_STATE_MACHINE_OBJECT* const program = find_state_machine(row);
    return program ? program->get_state_name(state) : QString();
}

QStringList BREQ_TX_MANAGER::get_state_names(int row) const {
    QStringList names;
    if (const BREQ_STATE_MACHINE_OBJECT* const program = find_state_machine(row))
        for (int state = 0; state < program->get_state_count(); ++state)
            names.append(program->get_state_name(state));
    return names;
}

QString BREQ_TX_MANAGER::get_state_text(int state, int row) const {
    const BREQ_STATE_MACHINE_OBJECT* const program = find_state_machine(row);
    return program ? program->get_state_text(state) : QString();
}

QString BREQ_TX_MANAGER::get_unified_state_text(int row) const {
    BREQ_STATE_MACHINE_OBJECT* const program = find_state_machine(row);
    return program ? program->get_unified_state_text() : QString();
}

int BREQ_TX_MANAGER::get_state_type(int state, int row) const {
    const BREQ_STATE_MACHINE_OBJECT* const program = find_state_machine(row);
    return program ? program->get_state_type(state) : 0;
}

void BREQ_TX_MANAGER::check_state_machine(BREQ_STATE_MACHINE_ERROR* error, int row) {
    *error = {};
    std::string message;
    // One call gives the verdict, the message and the line, which counts through the whole program
    // and not through a single state.
    error->is_error = !get_trigger_nodes(row)->evaluate_flow_control_description(&message, &error->line);
    if (error->is_error) {
        error->message = QString::fromStdString(message);
    }
    if (BREQ_STATE_MACHINE_OBJECT* const program = find_state_machine(row)) {
        // A header inside the text of a state matters just while the states are shown apart, so
        // unified mode doesn't look for one.
        const auto misplaced = get_state_display_mode() ? std::nullopt : program->find_inner_header();
        // A misplaced header takes precedence over the line of the evaluation; without one, that
        // line is turned into a state and a line within its text.
        const BREQ_STATE_MACHINE_OBJECT::PLACE place = misplaced.value_or(program->find_line(error->line));
        error->state = place.state;
        error->state_line = place.line;
        // Makes the check fail even if the evaluation passed, and replaces its message, so that
        // message and place belong together.
        if (misplaced) {
            error->is_error = true;
            error->message = "A state can't begin in the text of another one";
        }
    }
    // Sent for a clean result too, so that a former error can disappear from the views.
    emit updated(nullptr, BREQ_HINT_ACTION_ENDED);
}

// --- edits of it ---

template <class CHANGE> void BREQ_TX_MANAGER::edit_program(unsigned hint, CHANGE&& change, int typing) {
    // Edits apply to the current instance. Without a program there, neither an edit nor a hint is
    // started.
    BREQ_STATE_MACHINE_OBJECT* const program = find_state_machine(-1);
    if (!program) return;
    edit([&] {
        // The change runs inside edit_flow_control(), which gets `typing` along with it, and the
        // hint follows while the outer edit is still open.
        m_tx_trigger->edit_flow_control([&] { change(program); }, typing);
        // A hint of 0 means that the caller wants no refresh from here.
        if (hint) emit updated(nullptr, static_cast<int>(hint));
    });
}

void BREQ_TX_MANAGER::set_state_count(int count) {
    // At least one state has to remain, and the present count is no edit. The setters below
    // compare in the same way, so that writing back an unchanged value doesn't start an edit.
    if (count >= 1 && count != get_state_count(-1))
        edit_program(BREQ_HINT_REBUILD | BREQ_HINT_TRIGGER,
                     [&](BREQ_STATE_MACHINE_OBJECT* program) { program->set_state_count(count); });
}

void BREQ_TX_MANAGER::set_state_text(int state, QString text, int typing) {
    if (state >= 0 && text != get_state_text(state, -1))
        edit_program(
            BREQ_HINT_REFRESH | BREQ_HINT_TRIGGER,
            [&](BREQ_STATE_MACHINE_OBJECT* program) { program->set_state_text(state, text); }, typing);
}

void BREQ_TX_MANAGER::set_unified_state_text(QString text, int typing) {
    // Compares the whole text, as there is no state index to check in this mode.
    if (text != get_unified_state_text(-1))
        edit_program(
            BREQ_HINT_REFRESH | BREQ_HINT_TRIGGER,
            [&](BREQ_STATE_MACHINE_OBJECT* program) { program->set_unified_state_text(text); }, typing);
}

void BREQ_TX_MANAGER::set_state_name(int state, const QString& name) {
    if (state >= 0 && name != get_state_name(state, -1))
        edit_program(0, [&](BREQ_STATE_MACHINE_OBJECT* program) { program->set_state_name(state, name); });
}

void BREQ_TX_MANAGER::set_state_type(int state, int type) {
    if (state >= 0 && type != get_state_type(state, -1))
        edit_program(0, [&](BREQ_STATE_MACHINE_OBJECT* program) { program->set_state_type(state, type); });
}

void BREQ_TX_MANAGER::set_state_display_mode(bool unified) {
    // Ignores the switch while the views are being filled, as it then comes from the program and
    // not from the user.
    if (m_updating_gui) return;
    // Set before the hints below, so that the rebuilt views read the new mode.
    m_view_settings.state_display_mode = unified;
    const BREQ_STATE_MACHINE_OBJECT* const program = find_state_machine(-1);
    // Writing the unified text back divides it into states anew, so a header typed inside the text
    // of one state starts a state of its own. Without such a header the program is left unedited.
    if (unified && program && program->find_inner_header()) // there it begins a state
        edit_program(0, [](BREQ_STATE_MACHINE_OBJECT* divided) {
            divided->set_unified_state_text(divided->get_unified_state_text());
        });
    emit updated(nullptr, BREQ_HINT_REBUILD | BREQ_HINT_TRIGGER);
    emit updated(nullptr, BREQ_HINT_ACTION_ENDED);
}

// --- its flags and counters ---

template <class CHANGE> void BREQ_TX_MANAGER::edit_resources(CHANGE&& change, unsigned hint) {
    edit([&] {
        // A change that reports false sends no hint, but it has still run inside edit().
        if (change()) emit updated(nullptr, static_cast<int>(hint));
    });
}

template <class CHANGE>
void BREQ_TX_MANAGER::rename_resource(const QString& present_name, const QString& typed, CHANGE&& change) {
    // Leaving a field without typing brings back the present name and ends here, before an edit is
    // opened.
    if (typed == present_name) return;
    edit_resources([&] {
        const QString name = read_flow_name(typed);
        // The cleaned name is compared again: " f1 " typed for "f1" becomes "f1", so no change is
        // made and no duplicate is reported. An empty name, refused or blank, stops at the first
        // test.
        if (!name.isEmpty() && name != present_name && !change(name.toUtf8().constData()))
            tell(breq_msg_obreq_duplicate_name());
        return true; // the panel shows a name that was refused
    });
}

QString BREQ_TX_MANAGER::read_flow_name(const QString& typed) {
    // Trims the ends and turns each inner run of white space into one blank, so "  a   b " becomes
    // "a b".
    const QString name = typed.simplified();
    const std::string text = name.toStdString();
    const std::size_t symbol = text.find_first_of(PLV_FLOW_SYMBOLS);
    if (symbol == text.npos) return name;
    // Names the first symbol that can't be used along with the text. The empty result tells the
    // caller that there is nothing to set.
    tell(breq_msg_obreq_unusable_name(text.c_str(), text.substr(symbol, 1).c_str()));
    return {};
}

int BREQ_TX_MANAGER::get_flag_count(int row) const {
    // An empty manager gives 0, so the loops that collect names don't ask for trigger nodes then.
    return is_empty() ? 0 : get_trigger_nodes(row)->get_flow_control_flag_count();
}

int BREQ_TX_MANAGER::get_counter_count(int row) const {
    return is_empty() ? 0 : get_trigger_nodes(row)->get_flow_control_counter_count();
}

const char* BREQ_TX_MANAGER::get_flag_name(int flag, int row, int* initial_value) const {
    return get_trigger_nodes(row)->get_flow_control_flag_at(flag, initial_value);
}

const char* BREQ_TX_MANAGER::get_counter_name(int counter, int row, int* width,
                                              unsigned* initial_value) const {
    return get_trigger_nodes(row)->get_flow_control_counter_at(counter, width, initial_value);
}

QStringList BREQ_TX_MANAGER::get_flag_names(int row) const {
    QStringList names;
    for (int flag = 0; flag < get_flag_count(row); ++flag)
        names.append(QString::fromUtf8(get_flag_name(flag, row)));
    return names;
}

QStringList BREQ_TX_MANAGER::get_counter_names(int row) const {
    QStringList names;
    for (int counter = 0; counter < get_counter_count(row); ++counter)
        names.append(QString::fromUtf8(get_counter_name(counter, row)));
    return names;
}

void BREQ_TX_MANAGER::set_flag_count(int count) {
    // Negative counts and the present count are ignored.
    if (m_tx_trigger && count >= 0 && count != get_flag_count(-1))
        edit_resources([&] { return m_tx_trigger->set_flow_control_flag_count(count); });
}

void BREQ_TX_MANAGER::set_counter_count(int count) {
    if (m_tx_trigger && count >= 0 && count != get_counter_count(-1))
        edit_resources([&] { return m_tx_trigger->set_flow_control_counter_count(count); });
}

void BREQ_TX_MANAGER::set_flag_initial_value(int flag, int value) {
    int present = 0;
    // get_flag_name() fills `present`, so it has to stand before the comparison. A null name means
    // that there is no such flag, and nothing is edited.
    if (m_tx_trigger && get_flag_name(flag, -1, &present) && value != present)
        edit_resources([&] { return m_tx_trigger->set_flow_control_flag_at(flag, nullptr, &value); });
}

void BREQ_TX_MANAGER::set_flag_name(int flag, const QString* name) {
    if (m_tx_trigger)
        rename_resource(get_flag_name(flag, -1), *name, [&](const char* new_name) {
            // Passes the name alone, with null in the place of the initial value; the setter above
            // does the reverse.
            return m_tx_trigger->set_flow_control_flag_at(flag, new_name, nullptr);
        });
}

void BREQ_TX_MANAGER::set_counter_initial_value(int counter, unsigned value) {
    unsigned present = 0;
    // Passes null for the width, which isn't needed here, and lets the same call check the counter
    // and fetch its value.
    if (m_tx_trigger && get_counter_name(counter, -1, nullptr, &present) && value != present)
        edit_resources(
            [&] { return m_tx_trigger->set_flow_control_counter_at(counter, nullptr, nullptr, &value); });
}

void BREQ_TX_MANAGER::set_counter_name(int counter, const QString* name) {
    if (m_tx_trigger)
        rename_resource(get_counter_name(counter, -1), *name, [&](const char* new_name) {
            // Null stands for the width and the initial value, as just the name is to change.
            return m_tx_trigger->set_flow_control_counter_at(counter, new_name, nullptr, nullptr);
        });
}

void BREQ_TX_MANAGER::set_counter_width(int counter, int width) {
    int present = 0;
    // The width is read and compared in one condition, from left to right, as with the initial
    // values.
    if (m_tx_trigger && get_counter_name(counter, -1, &present) && width != present)
        edit_resources(
            [&] { return m_tx_trigger->set_flow_control_counter_at(counter, nullptr, &width, nullptr); });
}

bool BREQ_TX_MANAGER::is_configurable(PLV_FLOW_CONTROL_RUNTIME_CONFIG_OPTION option, int row) const {
    return get_trigger_nodes(row)->is_flow_control_feature_configurable(option);
}

void BREQ_TX_MANAGER::set_configurable(PLV_FLOW_CONTROL_RUNTIME_CONFIG_OPTION option, bool on) {
    if (m_tx_trigger && on != is_configurable(option, -1))
        edit_resources([&] { return m_tx_trigger->set_flow_control_feature_configurable(option, on); },
                       BREQ_HINT_TRIGGER);
}

// --- conditions that it names ---

int BREQ_TX_MANAGER::get_condition_count(int row) const {
    int count = 0;
    // Called for the count that it writes; its return value isn't used here.
    get_trigger_level(&count, row);
    return count;
}

QStringList BREQ_TX_MANAGER::get_condition_names(int row) const {
    QStringList names;
    for (int level = 0; level < get_condition_count(row); ++level)
        names.append(QString::fromUtf8(get_trigger_level_name(level, row)));
    return names;
}

bool BREQ_TX_MANAGER::is_state_name(const QString& text, int row) const {
    // An exact match that respects case, against a list built anew on each call, so a rename takes
    // effect at once. The three tests below work alike.
    return get_state_names(row).contains(text);
}

bool BREQ_TX_MANAGER::is_condition_name(const QString& text, int row) const {
    return get_condition_names(row).contains(text);
}

bool BREQ_TX_MANAGER::is_counter_name(const QString& text, int row) const {
    return get_counter_names(row).contains(text);
}

bool BREQ_TX_MANAGER::is_flag_name(const QString& text, int row) const {
    return get_flag_names(row).contains(text);
}

// --- where it stands in the run, or stood at the end of the shown capture ---

const MVR_DATA_LOG* BREQ_TX_MANAGER::get_flow_log(int row) const {
    // get_running_log() gets the real row, whereas get_log_at() below takes -1 for the log on
    // show.
    const int running_row = row == -1 ? m_current_row : row;
    const MVR_DATA_LOG* const log = m_tx_session ? m_tx_session->get_running_log(running_row) : nullptr;
    // The log of a run comes first, so the values follow the run; without one they come from the
    // shown capture.
    return log ? log : get_log_at(row);
}

int BREQ_TX_MANAGER::get_state_current_value(int row) const {
    // Held over both the lookup and the read, so that the log found is still the one being read.
    const MVR_XML_DOM_GUARD guard;
    const MVR_DATA_LOG* const log = get_flow_log(row);
    // -1 means that there is no log to ask.
    return log ? log->get_state_value() : -1;
}

bool BREQ_TX_MANAGER::get_flag_current_value(int flag, int row, int* value) const {
    const MVR_XML_DOM_GUARD guard;
    const MVR_DATA_LOG* const log = get_flow_log(row);
    // The log's own count sets the limit, not the present settings, which may differ from those of
    // the capture. `value` stays untouched on failure.
    if (!log || flag < 0 || flag >= log->get_number_flags()) return false;
    *value = log->get_flag_value(flag);
    return true;
}

bool BREQ_TX_MANAGER::get_counter_current_value(int counter, int row, int* value) const {
    const MVR_XML_DOM_GUARD guard;
    const MVR_DATA_LOG* const log = get_flow_log(row);
    // The range is checked against the log here too: with two counters in it, 0 and 1 are accepted
    // and 2 gives false.
    if (!log || counter < 0 || counter >= log->get_number_counters()) return false;
    *value = log->get_counter_value(counter);
    return true;
}
