/*
 * Carries out the commands that change a condition's boxes, such as paste, link, insert and
 * rename, along with the zoom commands. A command first asks its can_ test, then changes the
 * array, mostly through edit, which arranges the boxes and hands over to record. There the signs
 * of comparisons are adapted, a history step is stored and finish_edit refreshes flag, scroll bars
 * and view; undo and redo go straight to finish_edit. New boxes enter the array before the
 * properties dialog opens, and a copy of the former array brings the old state back if it is
 * cancelled.
 */
#include "advanced/breq_object_edits.h"
#include "advanced/breq_object_widget.h"
#include "advanced/breq_rename_edit.h"
#include "condition/breq_bus_widths.h"
#include "condition/breq_expression_error.h"
#include "condition/breq_object.h"
#include "condition/breq_object_values.h"
#include "condition/breq_trigger_object.h"
#include "controller/breq_tx_manager.h"
#include "dialog/breq_object_properties_dlg.h"
#include "value/breq_trigger_value.h"

#include <algorithm>
#include <mvr_data_mnemonics.h>
#include <mvr_data_session.h>
#include <mvr_tx_session.h>
#include <mvr_tx_signal_nodes.h>

// What the commands do. Each one that changes the boxes records a step of the condition's own undo history.

namespace {

// Takes "5h" as boxes show it: as 5 in hexadecimal. Only decimal numbers have a minus.
void drop_marks(BREQ_OBJECT* value) {
    BREQ_PROPERTY& properties = value->get_properties();
    const QString text = properties.get_string_property(BREQ_SPROP_BUS_VALUE);
    // A text with a minus that can be read as a signed decimal, such as "-5", keeps its minus and
    // only gets the decimal format. With any other text, the marks are taken off below.
    if (text.startsWith('-') && !breq_get_value_pattern(text, MVR_GTYPE_SIGNED_DEC, 1).isEmpty()) {
        properties.set_int_property(BREQ_IPROP_DISPLAY_FORMAT, BREQ_BUS_VALUE_DECIMAL);
        return;
    }
    const int format = properties.get_int_property(BREQ_IPROP_DISPLAY_FORMAT);
    // A width below 1 is of no use for reading the digits, so 64 stands in for it.
    const int width = BREQ_BUS_WIDTHS().get_output_width(value, true);
    const auto [digits, radix] =
        breq_drop_marks(text, {breq_get_format_radix(format).type, width < 1 ? 64 : width});
    // Digits and format have to change together: "5h" is stored as "5" with the hexadecimal
    // format, and either one alone would stand for another number.
    properties.set_string_property(BREQ_SPROP_BUS_VALUE, digits);
    properties.set_int_property(BREQ_IPROP_DISPLAY_FORMAT, breq_get_radix(radix).format);
}

// What was typed instead of the former text: "1" is a number, of that format, when the value's mnemonic table
// has no such symbol, or is gone. "green" is none, but a symbol: it counts as such when only one table has
// it, or that of the bus that the value is compared with.
void read_bus_value(BREQ_OBJECT* value, const QString& former_text, int number_format,
                    const QString& bus_table, MVR_DATA_MNEMONICS* mnemonics) {
    if (!mnemonics || value->get_type() != BREQ_OTYPE_BUS_VALUE) return;
    BREQ_PROPERTY& properties = value->get_properties();
    const QString& typed_text = properties.get_string_property(BREQ_SPROP_BUS_VALUE);
    // Text that is empty or the same as before does not count as typed. Changing some other
    // property thus neither drops the table nor reads the marks again, though the search for a
    // single matching table still takes place.
    const bool is_typed = !typed_text.isEmpty() && typed_text != former_text;
    const std::string text = typed_text.toStdString();
    const auto set_radix = [&](int format, const QString& table) {
        properties.set_string_property(BREQ_SPROP_MNEMONIC_TABLE, table);
        properties.set_int_property(BREQ_IPROP_DISPLAY_FORMAT, format);
    };
    const QString& table_name = properties.get_string_property(BREQ_SPROP_MNEMONIC_TABLE);
    const MVR_DATA_MNEMONICS_TABLE* table = mnemonics->find_table(table_name.toUtf8());
    const bool is_symbol = table && table->get_value(text);
    // The table has to go before breq_get_bus_value reads the text below, so that "1" typed over
    // "green" is tried as a number in the given format and not looked up as a symbol.
    if (is_typed && !table_name.isEmpty() && !is_symbol) set_radix(number_format, {});
    QStringList tables;
    for (int i = 0; i < mnemonics->get_num_tables(); ++i)
        if (mnemonics->get_table(i)->get_value(text)) tables += mnemonics->get_table(i)->get_name();
    // If tables A and B both have "green" and the bus uses B, only B is left and the symbol is
    // clear. Without that hint two tables remain, and none is chosen.
    if (tables.contains(bus_table)) tables = {bus_table};
    // Text that exactly one table knows keeps its marks for now, since it may be a symbol. Text
    // that no table or several tables know is treated as a number with marks.
    if (is_typed && !is_symbol && tables.size() != 1) drop_marks(value);
    BREQ_EXPRESSION_ERROR error;
    // Only the error matters here, the value itself is dropped. Two codes mean that the text is no
    // number; with any other error it still counts as one and gets no table.
    breq_get_bus_value(value, 1, mnemonics, &error);
    const bool is_number = error.code != BREQ_ERROR_BUS_VALUE && error.code != BREQ_ERROR_NEGATIVE_VALUE;
    if (!is_number && tables.size() == 1) set_radix(BREQ_BUS_VALUE_BINARY, tables.front());
}

} // namespace

// adapt_signs has to come first: it compares the boxes with the last recorded step, which would
// already be the present state after recording. The signs it sets also become part of the same
// undo step.
void BREQ_OBJECT_WIDGET::record(bool may_compile) {
    adapt_signs();
    m_condition->get_history()->record();
    finish_edit(may_compile);
}

// Reads is_modified from the history, so the history must have recorded, undone or redone its step
// before this is called.
void BREQ_OBJECT_WIDGET::finish_edit(bool may_compile) {
    m_manager->update_advanced_modified_flag(may_compile, m_condition->get_history()->is_modified(),
                                             m_condition);
    update_scroll_bars();
    update_actions();
    update();
}

// Takes any callable that changes the array. A running gesture is dropped without its release, as
// it was begun on boxes that the change may remove or move. The boxes are arranged before record,
// so the stored step has the final layout.
template <class EDIT> void BREQ_OBJECT_WIDGET::edit(const EDIT& change, bool may_compile) {
    BREQ_OBJECT_ARRAY* objects = m_condition->get_objects();
    m_gesture.reset();
    change(objects);
    objects->arrange();
    record(may_compile);
}

// Does not go through record, which would add a new step to the history instead of just moving
// back in it.
void BREQ_OBJECT_WIDGET::on_edit_undo() {
    if (!can_undo()) return;
    m_gesture.reset();
    m_condition->get_history()->undo();
    finish_edit(true);
    m_manager->recognize_compiled_setup(m_manager->get_current_instance_index());
}

void BREQ_OBJECT_WIDGET::on_edit_redo() {
    if (!can_redo()) return;
    m_gesture.reset();
    m_condition->get_history()->redo();
    finish_edit(true);
    m_manager->recognize_compiled_setup(m_manager->get_current_instance_index());
}

// ---- Clipboard and selection

void BREQ_OBJECT_WIDGET::on_edit_cut() {
    if (!can_delete()) return;
    // The copy has to be made while the selected boxes still exist. on_edit_delete then records
    // the one undo step of the whole cut.
    breq_copy_selected(*m_condition->get_objects(), get_mouse_point(), &m_clipboard);
    on_edit_delete();
}

void BREQ_OBJECT_WIDGET::on_edit_copy() {
    if (!can_copy()) return;
    breq_copy_selected(*m_condition->get_objects(), m_menu_point, &m_clipboard);
    // Copying changes no box, so there is no undo step; only the actions need a refresh.
    update_actions();
}

void BREQ_OBJECT_WIDGET::on_edit_paste() {
    if (can_paste()) paste(m_menu_point);
}

void BREQ_OBJECT_WIDGET::paste(QPoint point) {
    edit([&](BREQ_OBJECT_ARRAY* objects) { breq_paste(objects, &m_clipboard, point); });
}

void BREQ_OBJECT_WIDGET::on_edit_delete() {
    if (!can_delete()) return;
    breq_delete_selected(m_condition->get_objects());
    record();
}

void BREQ_OBJECT_WIDGET::on_edit_select_all() {
    if (!can_edit()) return;
    // Hidden boxes are passed over, so that nothing the user can't see joins the selection.
    // Selecting is not recorded as a step.
    for (BREQ_OBJECT* object : m_condition->get_objects()->get_objects())
        if (!object->is_hidden()) object->set_selected(true);
    update_actions();
    update();
}

// ---- Layout and links

void BREQ_OBJECT_WIDGET::on_edit_arrange_all_objects() {
    if (!can_edit()) return;
    m_condition->get_objects()->arrange_all_objects();
    center_objects();
    record();
}

void BREQ_OBJECT_WIDGET::on_detach() {
    if (!can_change_links()) return;
    breq_detach_selected(m_condition->get_objects());
    record();
}

void BREQ_OBJECT_WIDGET::on_remove() {
    if (can_delete()) edit(breq_remove_selected);
}

void BREQ_OBJECT_WIDGET::on_move_up() {
    if (!can_change_links()) return;
    // The order of inputs belongs to their parent, so each box is asked to move its own selected
    // children.
    edit([](BREQ_OBJECT_ARRAY* objects) {
        for (BREQ_OBJECT* object : objects->get_objects())
            object->move_selected_children_up();
    });
}

void BREQ_OBJECT_WIDGET::on_move_down() {
    if (!can_change_links()) return;
    edit([](BREQ_OBJECT_ARRAY* objects) {
        for (BREQ_OBJECT* object : objects->get_objects())
            object->move_selected_children_down();
    });
}

void BREQ_OBJECT_WIDGET::on_collapse() {
    // Folding can be undone like other edits, but passes false for may_compile, as it changes what
    // is shown and not what the condition says.
    if (can_fold()) edit(breq_collapse_selected, false);
}

void BREQ_OBJECT_WIDGET::on_expand() {
    if (can_fold()) edit(breq_expand_selected, false);
}

// ---- New boxes

void BREQ_OBJECT_WIDGET::on_insert() {
    if (!can_change_structure()) return;
    if (m_condition->get_objects()->has_selected_object())
        add_objects(breq_insert_behind_selected);
    else
        insert_at(get_mouse_point());
}

void BREQ_OBJECT_WIDGET::insert_at(QPoint point) {
    add_objects([&](BREQ_OBJECT_ARRAY* objects) {
        BREQ_OBJECT* object = objects->create(point);
        object->set_expanded(true);
        // The new box must be the only selected one, because edit_properties gives the dialog's
        // properties to the selected boxes.
        breq_select_only(objects, object);
    });
}

void BREQ_OBJECT_WIDGET::on_append() {
    if (can_insert()) add_objects(breq_append_to_selected);
}

// The dialog says what the new boxes are.
template <class EDIT> void BREQ_OBJECT_WIDGET::add_objects(const EDIT& add) {
    finish_gesture(get_mouse_point()); // its release would get lost in the dialog
    // Remembered because m_condition may point to another condition once the dialog has closed.
    BREQ_TRIGGER_OBJECT* condition = m_condition;
    BREQ_OBJECT_ARRAY* objects = condition->get_objects();
    BREQ_OBJECT_ARRAY former_objects;
    // Taken before add touches the array. The new boxes are not in the history yet, so cancelling
    // can't rely on undo and needs this copy.
    former_objects.copy_objects(*objects);
    add(objects);
    objects->arrange();
    update();
    // The widget may be destroyed while the dialog runs. The pointer is then null, and no member
    // may be touched any more, not even m_is_adding.
    const QPointer canvas(this);
    m_is_adding = true;
    const bool is_accepted = edit_properties(true);
    if (!canvas) return;
    m_is_adding = false;
    // Once accepted, edit_properties has already recorded the new boxes. If the canvas has moved
    // on to another condition, the old array is left alone.
    if (is_accepted || m_condition != condition) return;
    objects->clear();
    objects->copy_objects(former_objects);
    update_actions();
    update();
}

// ---- Names and properties

void BREQ_OBJECT_WIDGET::on_properties() {
    if (can_edit_selected()) edit_properties(false);
}

// Returns true when the dialog was accepted, even if nothing had to be changed, and false when it
// was cancelled or the canvas or its condition went away meanwhile. add_objects takes false as the
// sign to restore the former boxes.
bool BREQ_OBJECT_WIDGET::edit_properties(bool is_new) {
    const BREQ_TRIGGER_OBJECT* condition = m_condition;
    MVR_TX_SESSION* session = m_manager->get_tx_session();
    MVR_DATA_MNEMONICS* mnemonics = session ? session->get_data_session()->get_mnemonics() : nullptr;
    m_properties_dlg =
        new BREQ_OBJECT_PROPERTIES_DLG(window(), *m_condition->get_objects(), mnemonics, is_new,
                                       m_manager->get_lock_mode(false), m_manager->is_power_up_row(-1));
    // Both proposals write into the dialog, so they belong between its creation and its run. The
    // bus found here is needed again afterwards to read the typed values.
    const COMPARED_BUS bus = propose_radix(mnemonics);
    propose_sign();
    const QPointer canvas(this);
    const auto dialog = breq_run_dialog(m_properties_dlg.data());
    // The canvas is tested first, since the last test reads a member of it.
    if (!canvas || !dialog || dialog->result() != QDialog::Accepted || m_condition != condition) return false;
    const auto is_unchanged = [&](const BREQ_OBJECT* object) {
        return !object->is_selected() ||
               object->get_properties().has_set_properties(dialog->get_properties());
    };
    // Accepting without a change records no step. New boxes skip this test, because adding them is
    // already a change.
    if (!is_new && std::ranges::all_of(m_condition->get_objects()->get_objects(), is_unchanged)) return true;
    edit([&](BREQ_OBJECT_ARRAY* objects) {
        for (BREQ_OBJECT* object : objects->get_objects()) {
            if (!object->is_selected()) continue;
            // Has to be read before the dialog's properties overwrite it; read_bus_value compares
            // both texts to see whether something was typed.
            const QString former_text = object->get_properties().get_string_property(BREQ_SPROP_BUS_VALUE);
            object->get_properties().copy_set_properties(dialog->get_properties());
            read_bus_value(object, former_text, bus.format, bus.table, mnemonics);
            if (is_new) breq_adapt_inputs(object);
        }
        // Names are given while still inside the edit, because adapt_signs, which runs in record
        // right after it, finds comparisons by name.
        objects->assign_default_object_names();
    });
    return true;
}

// A bus value begins with the radix of the bus that it is compared with.
BREQ_OBJECT_WIDGET::COMPARED_BUS BREQ_OBJECT_WIDGET::propose_radix(const MVR_DATA_MNEMONICS* mnemonics) {
    // Proposes something only for a single selected box that is a bus value or of unknown type and
    // sits below a comparison. Otherwise the returned bus is the default one.
    const BREQ_OBJECT_ARRAY* objects = m_condition->get_objects();
    const BREQ_OBJECT* value = objects->get_first_selected_object();
    const BREQ_OBJECT* comparison = value ? value->get_parent() : nullptr;
    if (!comparison || comparison->get_type() != BREQ_OTYPE_COMPARISON ||
        objects->get_selected_object_count() != 1 ||
        (value->get_type() != BREQ_OTYPE_BUS_VALUE && value->get_type() != BREQ_OTYPE_UNKNOWN))
        return {};
    for (const BREQ_OBJECT* input : comparison->get_children()) {
        const int node = find_group(input);
        if (node < 0) continue;
        const int radix = m_manager->get_nodes(-1)->get_node_group_display_type(node);
        COMPARED_BUS bus{breq_get_radix(radix).format, {}};
        const bool has_table = radix == MVR_GTYPE_MNEMONICS;
        if (has_table) m_manager->get_node_mnemonics_table_name(node, &bus.table);
        // A table that the session doesn't have is not proposed, yet it is still returned with the
        // bus. For a known table the dialog gets the binary format, the same pair that
        // read_bus_value stores for a symbol.
        if (!has_table || (mnemonics && mnemonics->find_table(bus.table.toUtf8())))
            m_properties_dlg->propose_radix(has_table ? BREQ_BUS_VALUE_BINARY : bus.format, bus.table);
        return bus;
    }
    return {};
}

// So does a box that becomes a comparison with its sign.
void BREQ_OBJECT_WIDGET::propose_sign() {
    const BREQ_OBJECT_ARRAY* objects = m_condition->get_objects();
    const BREQ_OBJECT* object = objects->get_first_selected_object();
    // The count is tested before the box is used, as there may be no selected box at all. A box
    // that already is a comparison keeps the sign it has.
    if (objects->get_selected_object_count() != 1 || object->get_type() == BREQ_OTYPE_COMPARISON) return;
    const BREQ_RADIX* radix = find_input_radix(object);
    if (radix && radix->sign == BREQ_TWO_COMPLEMENT) m_properties_dlg->propose_signed_comparison();
}

// Gives the index of the first group node with the box's bus name, or -1. Index 0 is a valid
// result, so callers test for less than 0. A box without a bus name matches nothing, as the loop
// then never starts.
int BREQ_OBJECT_WIDGET::find_group(const BREQ_OBJECT* bus) const {
    MVR_TX_SIGNAL_NODES* nodes = m_manager->get_nodes(-1);
    for (int node = 0; !bus->get_bus_name().isEmpty() && node < nodes->get_node_count(); ++node)
        if (m_manager->is_group_node(node) &&
            bus->get_bus_name() == QString::fromUtf8(nodes->get_node_name(node)))
            return node;
    return -1;
}

// Of the first input that is a whole bus; null without one.
const BREQ_RADIX* BREQ_OBJECT_WIDGET::find_input_radix(const BREQ_OBJECT* operation) const {
    for (const BREQ_OBJECT* input : operation->get_children()) {
        const int node = find_group(input);
        // A box with 4 children on a group of 8 is only a part of the bus: it is skipped, and the
        // next input is tried.
        if (node >= 0 && m_manager->get_child_item_count(node, -1) == std::ssize(input->get_children()))
            return &breq_get_radix(m_manager->get_nodes(-1)->get_node_group_display_type(node));
    }
    return nullptr;
}

// A comparison that gets its first bus compares the numbers that the bus shows. One that came with a bus
// stays as it is.
void BREQ_OBJECT_WIDGET::adapt_signs() {
    // Without a recorded step the list of former boxes is empty, and no comparison is changed.
    const BREQ_OBJECT_ARRAY* present = m_condition->get_history()->get_present();
    const std::vector<BREQ_OBJECT*> former_objects =
        present ? present->get_objects() : std::vector<BREQ_OBJECT*>();
    for (BREQ_OBJECT* comparison : m_condition->get_objects()->get_objects()) {
        if (comparison->get_type() != BREQ_OTYPE_COMPARISON || comparison->get_name().isEmpty()) continue;
        const auto former = std::ranges::find(former_objects, comparison->get_name(), &BREQ_OBJECT::get_name);
        // Only a comparison that was there in the last step, and had no whole bus then, goes on. A
        // new one is left as the dialog set it, and so is one whose bus is merely exchanged.
        if (former == former_objects.end() || (*former)->get_type() != BREQ_OTYPE_COMPARISON ||
            find_input_radix(*former))
            continue;
        const BREQ_RADIX* radix = find_input_radix(comparison);
        const int number_type = radix ? radix->number_type : MVR_GTYPE_INVALID;
        // A signed decimal bus sets the property to 1 and an unsigned one to 0. A bus in another
        // radix, such as hexadecimal, says nothing about the sign and leaves it as it was.
        if (number_type == MVR_GTYPE_SIGNED_DEC || number_type == MVR_GTYPE_UNSIGNED_DEC)
            comparison->get_properties().set_int_property(BREQ_IPROP_SIGNED_COMPARISON,
                                                          number_type == MVR_GTYPE_SIGNED_DEC);
    }
}

void BREQ_OBJECT_WIDGET::on_rename() {
    if (!can_rename()) return;
    BREQ_OBJECT* object = m_condition->get_objects()->get_first_selected_object();
    const QRect rect = object->get_text_rect();
    // Turns canvas units into widget pixels, the same scale as in painting: at zoom 20 a
    // coordinate of 100 becomes 100 * 10 / 20 - 2 = 48.
    const auto to_widget = [this](QPoint point) {
        return QPoint(point.x() * 10 / m_zoom - 2, point.y() * 10 / m_zoom - 2);
    };
    delete m_rename_edit;
    m_renamed_object = object;
    m_rename_edit = new BREQ_RENAME_EDIT(object->get_alias(), this);
    m_rename_edit->setGeometry(QRect(to_widget(rect.topLeft()), to_widget(rect.bottomRight())));
    connect(m_rename_edit, &BREQ_RENAME_EDIT::accepted, this, [this](const QString& alias) {
        // A name that was accepted without a change records no step.
        if (!m_renamed_object || m_renamed_object->get_alias() == alias) return;
        m_renamed_object->set_alias(alias);
        record();
    });
    m_rename_edit->show();
}

// ---- Zoom

void BREQ_OBJECT_WIDGET::on_fit_in_window() {
    // The scale is 10 / m_zoom, so 10 stands for full size and a smaller number for larger boxes:
    // one step in from 10 gives 10 / 9, about 1.11.
    set_zoom(10);
}

void BREQ_OBJECT_WIDGET::on_zoom_in() {
    set_zoom(m_zoom - 1);
}

void BREQ_OBJECT_WIDGET::on_zoom_out() {
    set_zoom(m_zoom + 1);
}
