/*
 * Reads and edits the trigger in and the trigger out of an analyzer instance. Plain getters fill a
 * text or answer a question and give false when the manager is empty. A typical setter leaves
 * early if nothing may or need change, then makes its change inside edit(), where it also updates
 * the modified flag; changes that affect more than one field emit updated() as well. Choosing the
 * instance that listens to the trigger out is special: m_choosing_instance and m_is_choice_undone
 * remember the last such choice, so that the next one can replace it in the undo history or a
 * repeated tick can redo it.
 */
#include "breq_setting_texts.h"
#include "breq_tx_manager.h"

#include <mvr_data_trigger.h>
#include <mvr_tx_instance.h>
#include <mvr_tx_session.h>
#include <mvr_tx_trigger.h>
#include <mvr_tx_trigger_in_out.h>

namespace {

// Sent when an end is switched on or off or gets another source or target. The setters that only
// store a text or a condition send nothing themselves.
constexpr unsigned CONFIG_CHANGED = BREQ_HINT_REFRESH | BREQ_HINT_CONFIG;

} // namespace

// The test of is_empty() comes first here and in the plain getters that follow, so a trigger is
// looked up only if there is one.
bool BREQ_TX_MANAGER::is_trigger_in_enabled(int row) const {
    return !is_empty() && get_trigger_in(row)->is_enabled();
}

MVR_DATA_TRIGGER_IN_OUT_SOURCE_TYPE BREQ_TX_MANAGER::get_trigger_in_source(int row) const {
    return is_empty() ? MVR_TRIG_IO_TYPE_INVALID : get_trigger_in(row)->get_source_selected();
}

// The name is written in either case, so the caller never keeps an old text. The result tells
// whether there was a trigger to ask, not whether its name has any characters: a trigger without a
// pin gives an empty name and true.
bool BREQ_TX_MANAGER::get_trigger_in_pin_name(QString* name, int row) const {
    *name = is_empty() ? QString() : QString::fromUtf8(get_trigger_in(row)->get_pin_name());
    return !is_empty();
}

bool BREQ_TX_MANAGER::get_trigger_in_node_name(QString* name, int row) const {
    *name = is_empty() ? QString() : QString::fromUtf8(get_trigger_in(row)->get_node_name());
    return !is_empty();
}

bool BREQ_TX_MANAGER::get_trigger_in_instance_name(QString* name, int row) const {
    *name = is_empty() ? QString() : QString::fromUtf8(get_trigger_in(row)->get_instance_name());
    return !is_empty();
}

bool BREQ_TX_MANAGER::is_trigger_in_node_post_fitting(int row) const {
    return !is_empty() && get_trigger_in(row)->is_node_post_fitting();
}

bool BREQ_TX_MANAGER::is_trigger_in_node_valid(int row) const {
    return !is_empty() && get_trigger_in(row)->is_node_valid();
}

// A condition's number is its position in the table of texts, and set_end_condition() goes the
// opposite way. An empty manager still yields the text at position 0, together with false.
bool BREQ_TX_MANAGER::get_trigger_in_condition(QString* text, int row) const {
    *text = breq_get_condition_texts().value(is_empty() ? 0 : get_trigger_in(row)->get_condition());
    return !is_empty();
}

bool BREQ_TX_MANAGER::is_trigger_out_enabled(int row) const {
    return !is_empty() && get_trigger_out(row)->is_enabled();
}

// Targets of the trigger out are ticked one by one, so each has its own query, whereas the trigger
// in has a single selected source.
bool BREQ_TX_MANAGER::is_trigger_out_pin_selected(int row) const {
    return !is_empty() && get_trigger_out(row)->is_source_selected(MVR_TRIG_IO_TYPE_PIN);
}

bool BREQ_TX_MANAGER::is_trigger_out_instance_selected(int row) const {
    return !is_empty() && get_trigger_out(row)->is_source_selected(MVR_TRIG_IO_TYPE_INSTANCE);
}

bool BREQ_TX_MANAGER::is_trigger_out_ruv_trigger_in_selected(int row) const {
    return !is_empty() && get_trigger_out(row)->is_source_selected(MVR_TRIG_IO_TYPE_RUV_TRIGGER_IN);
}

bool BREQ_TX_MANAGER::is_trigger_out_ruv_event_index_selected(int row) const {
    return !is_empty() && get_trigger_out(row)->is_source_selected(MVR_TRIG_IO_TYPE_RUV_EVENT);
}

bool BREQ_TX_MANAGER::get_trigger_out_pin(QString* name, int row) const {
    *name = is_empty() ? QString() : QString::fromUtf8(get_trigger_out(row)->get_pin_name());
    return !is_empty();
}

bool BREQ_TX_MANAGER::get_trigger_out_instance(QString* name, int row) const {
    *name = is_empty() ? QString() : QString::fromUtf8(get_trigger_out(row)->get_instance_name());
    return !is_empty();
}

bool BREQ_TX_MANAGER::get_trigger_out_instance_tooltip(QString* names, int row) const {
    *names = is_empty() ? QString() : QString::fromUtf8(get_trigger_out(row)->get_instance_tooltip());
    return !is_empty();
}

bool BREQ_TX_MANAGER::get_trigger_out_ruv_event_index(QString* text, int row) const {
    *text = is_empty() ? QString() : QString::number(get_trigger_out(row)->get_ruv_event_index());
    return !is_empty();
}

bool BREQ_TX_MANAGER::get_trigger_out_condition(QString* text, int row) const {
    *text = breq_get_condition_texts().value(is_empty() ? 0 : get_trigger_out(row)->get_condition());
    return !is_empty();
}

// Gives false and an empty text if there is no data trigger to ask. A negative delay stands for
// one that is not known: -1 becomes "Unknown" and 3 becomes "3 cycles", both with true.
bool BREQ_TX_MANAGER::get_trigger_out_latency_delay(QString* text, int row) const {
    text->clear();
    MVR_DATA_TRIGGER* const trigger = is_empty() ? nullptr : get_trigger_nodes(row)->get_data_trigger();
    if (!trigger) return false;
    const int delay = trigger->get_trigger_out_latency_delay();
    *text = delay < 0 ? QString("Unknown") : QString::number(delay) + " cycles";
    return true;
}

// Names of the instances that this one can be connected to, in row order. The first of them serves
// as the default when an instance is selected without a name.
QStringList BREQ_TX_MANAGER::get_trigger_instance_list(int row) const {
    const QString own_name = QString::fromUtf8(get_instance_at(row)->get_name(false));
    QStringList names;
    for (int other = 0; other < get_num_instances(); ++other) {
        if (is_power_up_row(other)) continue;
        const QString name = QString::fromUtf8(get_instance_at(other)->get_name(false));
        // The comparison is by name and not by row, because row may be -1, which would equal no
        // index of this loop.
        if (name != own_name) names += name;
    }
    return names;
}

// Does the bare change, without asking can_edit() or opening an edit. Callers that act for the
// user must do both, as the overload with a single int does.
bool BREQ_TX_MANAGER::set_trigger_in_source(MVR_DATA_TRIGGER_IN_OUT_SOURCE_TYPE source, int row) {
    MVR_TX_TRIGGER_IN_INTERFACE* const trigger_in = get_trigger_in(row);
    trigger_in->set_source_selected(source);
    // An instance as source needs a name, so an empty one is filled with the first choice. A name
    // that is already there is kept, and with no other instance it stays empty.
    if (source == MVR_TRIG_IO_TYPE_INSTANCE && !*trigger_in->get_instance_name()) {
        const QStringList names = get_trigger_instance_list(row);
        if (!names.isEmpty()) trigger_in->set_instance_name(names.first().toUtf8());
    }
    return true;
}

void BREQ_TX_MANAGER::enable_trigger_in(bool on) {
    if (!can_edit()) return;
    MVR_TX_TRIGGER_IN_INTERFACE* const trigger_in = get_trigger_in(-1);
    // Leaving before edit() keeps a call that changes nothing from becoming an edit of its own.
    if (on == trigger_in->is_enabled()) return;
    edit([&] {
        trigger_in->set_enabled(on);
        // The source stays the same here; the call is made for its side effect of filling in an
        // empty instance name.
        if (on) set_trigger_in_source(trigger_in->get_source_selected(), -1); // its instance may be gone
        update_modified_flag();
        emit updated(nullptr, CONFIG_CHANGED);
    });
}

void BREQ_TX_MANAGER::set_trigger_in_source(int source) {
    if (!can_edit()) return;
    // The number is checked against the first and last selectable source before the cast, so
    // MVR_TRIG_IO_TYPE_INVALID or a stray index can't reach the trigger.
    if (source < MVR_TRIG_IO_TYPE_PIN || source > MVR_TRIG_IO_TYPE_RUV_TRIGGER_OUT) return;
    edit([&] {
        set_trigger_in_source(static_cast<MVR_DATA_TRIGGER_IN_OUT_SOURCE_TYPE>(source), -1);
        update_modified_flag();
        emit updated(nullptr, CONFIG_CHANGED);
    });
}

// Texts of either end: set when they are not empty and differ.
template <class END>
void BREQ_TX_MANAGER::set_end_text(END* (BREQ_TX_MANAGER::*get_end)(int) const, const char* (END::*get)(),
                                   void (END::*set)(const char*), const QString& text) {
    if (!can_edit() || text.isEmpty()) return;
    // The caller passes the lookup of the end and its getter and setter as member pointers, so
    // pins and instances of both ends share this one path. The getter is needed to find out
    // whether the text differs at all.
    END* const end = (this->*get_end)(-1);
    if (text == QString::fromUtf8((end->*get)())) return;
    edit([&] {
        (end->*set)(text.toUtf8());
        update_modified_flag();
    });
}

// Turns the shown text back into a condition by its position in the table: the third text gives
// condition 2. The order of the table therefore has to match the values of the enumeration.
template <class END>
void BREQ_TX_MANAGER::set_end_condition(END* (BREQ_TX_MANAGER::*get_end)(int) const, const QString& text) {
    if (!can_edit()) return;
    END* const end = (this->*get_end)(-1);
    const auto condition = static_cast<MVR_DATA_TRIGGER_CONDITION>(breq_get_condition_texts().indexOf(text));
    if (condition < 0 || condition == end->get_condition()) return;
    edit([&] {
        end->set_condition(condition);
        update_modified_flag();
    });
}

// The name is shortened before it is compared and stored, so a long form of the pin already set
// counts as no change.
void BREQ_TX_MANAGER::set_trigger_in_pin(QString name) {
    set_end_text(&BREQ_TX_MANAGER::get_trigger_in, &MVR_TX_TRIGGER_IN_INTERFACE::get_pin_name,
                 &MVR_TX_TRIGGER_IN_INTERFACE::set_pin_name, get_short_name(name));
}

// Sets the name and the post-fitting mark together, in one edit. Unlike set_end_text(), it doesn't
// turn an empty name away.
void BREQ_TX_MANAGER::set_trigger_in_node(QString name, BREQ_IS_POST_FITTING_TYPE type) {
    if (!can_edit()) return;
    MVR_TX_TRIGGER_IN_INTERFACE* const trigger_in = get_trigger_in(-1);
    name = get_short_name(name);
    const bool old_mark = trigger_in->is_node_post_fitting();
    // BREQ_KEEP_FITTING leaves the mark as it is, for callers that know only a name. The other
    // types decide it anew.
    const bool mark = type == BREQ_KEEP_FITTING ? old_mark : type == BREQ_POST_FITTING;
    // The same name with another mark is still a change, since it means the node at another stage
    // of the compilation.
    if (name == QString::fromUtf8(trigger_in->get_node_name()) && mark == old_mark) return;
    edit([&] {
        trigger_in->set_node_post_fitting(mark);
        trigger_in->set_node_name(name.toUtf8());
        // An invalid mark belonged to the node before, so it must not pass to the new one.
        trigger_in->set_node_valid(true);
        update_modified_flag();
    });
}

void BREQ_TX_MANAGER::set_trigger_in_node(QString name) {
    set_trigger_in_node(name, BREQ_KEEP_FITTING);
}

void BREQ_TX_MANAGER::browse_trigger_in() {
    if (!can_edit()) return;
    QString name;
    // Stays in force if the dialog gives a name without saying anything about fitting.
    BREQ_IS_POST_FITTING_TYPE type = BREQ_KEEP_FITTING;
    if (!get_nif_node(&name, NODE_TYPE_INPUT, &type)) return;
    set_trigger_in_node(name, type);
    // set_trigger_in_node() emits nothing, so the display is told here, even if the same node was
    // picked again.
    emit updated(nullptr, CONFIG_CHANGED);
}

void BREQ_TX_MANAGER::set_trigger_in_instance(QString name) {
    // Without this test, a name that arrives while another source is selected would still be
    // stored and make an edit.
    if (get_trigger_in_source(-1) != MVR_TRIG_IO_TYPE_INSTANCE) return; // just undone
    set_end_text(&BREQ_TX_MANAGER::get_trigger_in, &MVR_TX_TRIGGER_IN_INTERFACE::get_instance_name,
                 &MVR_TX_TRIGGER_IN_INTERFACE::set_instance_name, name);
}

void BREQ_TX_MANAGER::set_trigger_in_condition(QString text) {
    set_end_condition(&BREQ_TX_MANAGER::get_trigger_in, text);
}

void BREQ_TX_MANAGER::enable_trigger_out(bool on) {
    if (!can_edit()) return;
    MVR_TX_TRIGGER_OUT_INTERFACE* const trigger_out = get_trigger_out(-1);
    if (on == trigger_out->is_enabled()) return;
    edit([&] {
        trigger_out->set_enabled(on);
        update_modified_flag();
        emit updated(nullptr, CONFIG_CHANGED);
    });
}

void BREQ_TX_MANAGER::set_trigger_out_condition(QString text) {
    set_end_condition(&BREQ_TX_MANAGER::get_trigger_out, text);
}

void BREQ_TX_MANAGER::set_trigger_out_pin(QString name) {
    set_end_text(&BREQ_TX_MANAGER::get_trigger_out, &MVR_TX_TRIGGER_OUT_INTERFACE::get_pin_name,
                 &MVR_TX_TRIGGER_OUT_INTERFACE::set_pin_name, get_short_name(name));
}

// Choices in a row are one step: who was only passed has his own source again.
template <class CHANGE> void BREQ_TX_MANAGER::choose_listener(CHANGE&& change) {
    if (!can_edit()) return;
    // An open action can't be undone in between, so the change simply joins it and the remembered
    // choice is left alone.
    if (m_tx_instance->is_action_open()) return change(); // part of a larger step
    // Ticking the instance target and then picking B and C leaves one step: picking B first undoes
    // the tick, picking C first undoes B, and only C is left to undo. In another instance, or once
    // the last choice has been undone, nothing is taken back.
    if (m_tx_instance == m_choosing_instance && !m_is_choice_undone) {
        m_tx_instance->undo();
        refresh_tx_cache(); // undo shows the trigger that was shown then
    }
    edit([&] {
        m_choosing_instance = m_tx_instance;
        change();
    });
}

void BREQ_TX_MANAGER::set_trigger_out_instance(QString name) {
    if (!can_edit() || name.isEmpty()) return;
    MVR_TX_TRIGGER_OUT_INTERFACE* const trigger_out = get_trigger_out(-1);
    // This has to come before choose_listener(), which would otherwise undo the last choice only
    // to make it again.
    if (name == QString::fromUtf8(trigger_out->get_instance_name())) return;
    choose_listener([&] {
        trigger_out->set_source_selected(MVR_TRIG_IO_TYPE_INSTANCE, true); // its tick may be undone now
        trigger_out->set_instance_name(name.toUtf8());
        update_modified_flag();
    });
}

void BREQ_TX_MANAGER::set_trigger_out_ruv_event_index(QString text) {
    if (!can_edit()) return;
    MVR_TX_TRIGGER_OUT_INTERFACE* const trigger_out = get_trigger_out(-1);
    const int index = text.toInt();
    // An empty field would read as index 0, so it is turned away rather than stored.
    if (text.isEmpty() || index == trigger_out->get_ruv_event_index()) return;
    edit([&] {
        trigger_out->set_ruv_event_index(index);
        update_modified_flag();
    });
}

// Common path of the four target boxes. With notify off, the change is made without emitting
// updated().
void BREQ_TX_MANAGER::select_trigger_out(MVR_DATA_TRIGGER_IN_OUT_SOURCE_TYPE target, bool on, bool notify) {
    if (is_empty()) return;
    MVR_TX_TRIGGER_OUT_INTERFACE* const trigger_out = get_trigger_out(-1);
    if (on == trigger_out->is_source_selected(target)) return;
    // Ticking the instance box right after its choice was undone brings that choice back by redo,
    // with the name it had, instead of starting again from the first name in the list.
    if (target == MVR_TRIG_IO_TYPE_INSTANCE && on && m_tx_instance == m_choosing_instance &&
        m_is_choice_undone && can_edit()) {
        m_tx_instance->redo(); // the tick that was just taken back
        refresh_tx_cache();
        edit([&] { emit updated(nullptr, CONFIG_CHANGED); });
        // Restores the state of a choice just made, so that the next one in this instance replaces
        // it: choose_listener() undoes only if the instance matches and the flag is off.
        m_choosing_instance = m_tx_instance;
        m_is_choice_undone = false;
        return;
    }
    const auto select = [&] {
        // The choice before is undone now, which may be all.
        if (on != trigger_out->is_source_selected(target)) trigger_out->set_source_selected(target, on);
        // As for the trigger in, a ticked instance target gets the first other instance if it has
        // no name yet.
        if (target == MVR_TRIG_IO_TYPE_INSTANCE && on && !*trigger_out->get_instance_name()) {
            const QStringList names = get_trigger_instance_list(-1);
            if (!names.isEmpty()) trigger_out->set_instance_name(names.first().toUtf8());
        }
        update_modified_flag();
        if (notify) emit updated(nullptr, CONFIG_CHANGED);
    };
    // Only ticks of an instance replace one another in the history. Other targets make an ordinary
    // edit each.
    target == MVR_TRIG_IO_TYPE_INSTANCE ? choose_listener(select) : edit(select);
}

void BREQ_TX_MANAGER::set_trigger_out_pin_selected(bool on) {
    select_trigger_out(MVR_TRIG_IO_TYPE_PIN, on, true);
}

void BREQ_TX_MANAGER::set_trigger_out_instance_selected(bool on) {
    select_trigger_out(MVR_TRIG_IO_TYPE_INSTANCE, on, true);
}

// Unlike its neighbours, this one asks for no notification.
void BREQ_TX_MANAGER::set_trigger_out_ruv_trigger_in_selected(bool on) {
    select_trigger_out(MVR_TRIG_IO_TYPE_RUV_TRIGGER_IN, on, false);
}

void BREQ_TX_MANAGER::set_trigger_out_ruv_event_selected(bool on) {
    select_trigger_out(MVR_TRIG_IO_TYPE_RUV_EVENT, on, true);
}
