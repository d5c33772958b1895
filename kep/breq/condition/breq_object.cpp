/*
 * Ties a box to its array, its property store and the transaction layer. Questions about the
 * trigger go to the array, which may be null. Values leave as text attributes in
 * write_attributes() and come back one by one through read_attribute(), where a key prefix tells
 * the power-up copy from the normal one. Child boxes are made in the same array, which owns them,
 * and are then linked.
 */
#include "condition/breq_object.h"

#include "condition/breq_object_array.h"
#include "condition/breq_trigger_object.h"

#include <algorithm>
#include <string_view>
#include <zyl_msg.h>

namespace {

constexpr std::string_view POWER_UP_PREFIX = "powerup_";

// The index found is the property id itself; -1 stands for a key that the table does not have.
template <class ROW_GETTER> int find_key(ROW_GETTER get_row, int count, std::string_view key) {
    for (int id = 0; id < count; ++id)
        if (get_row(id).key == key) return id;
    return -1;
}

} // namespace

BREQ_OBJECT::BREQ_OBJECT(BREQ_OBJECT_ARRAY* array, QPoint position)
    : m_array(array)
    , m_properties(this) {
    set_position(position);
}

BREQ_OBJECT::~BREQ_OBJECT() {
    // Links are plain pointers in both directions, so the parent and the inputs must both let go
    // of the box or they would keep a dangling pointer.
    detach();
    for (BREQ_OBJECT* child : m_children)
        child->m_parent = nullptr;
}

BREQ_TRIGGER_OBJECT* BREQ_OBJECT::get_trigger() const {
    return m_array ? m_array->get_trigger() : nullptr;
}

bool BREQ_OBJECT::is_powerup_trigger() const {
    return m_array && m_array->is_powerup_trigger();
}

// ---- Values

QString BREQ_OBJECT::get_setting_text(int id) const {
    QString text;
    m_properties.get_property_display_text(id, &text);
    return text;
}

// With `toggle`, a box selected at the press becomes unselected while `select` is true and
// selected again once it is false. Without it, only `select` false together with `add` true leaves
// the state alone.
void BREQ_OBJECT::set_selected(bool select, bool add, bool toggle) {
    if (toggle)
        set_selected(m_pressed_selected != select);
    else if (select || !add)
        set_selected(select);
}

void BREQ_OBJECT::set_symbol(const QString& name) {
    const std::span<const BREQ_SYMBOL> symbols = BREQ_SYMBOL_TABLE::get_symbols();
    const auto symbol = std::ranges::find(symbols, name, &BREQ_SYMBOL::name);
    if (symbol == symbols.end()) return;
    set_type(symbol->type);
    const int choice = BREQ_SYMBOL_TABLE::get_type(symbol->type).choice;
    // The value is the symbol's place among those of its type: with two earlier ones of the same
    // type it gets 2. The order of the symbol table therefore has to match the property's values.
    const auto value = std::ranges::count(symbols.begin(), symbol, symbol->type, &BREQ_SYMBOL::type);
    if (choice >= 0) m_properties.set_int_property(choice, static_cast<int>(value));
}

// ---- For the transaction layer

MVR_TX_TREE_OBJECT* BREQ_OBJECT::get_child_object(int index) {
    return index >= 0 && index < get_child_count() ? m_children[index] : nullptr;
}

MVR_TX_TREE_OBJECT* BREQ_OBJECT::create_child_object(int) {
    BREQ_OBJECT* child = m_array->create();
    append_child(child);
    return child;
}

bool BREQ_OBJECT::delete_child_object(MVR_TX_TREE_OBJECT*) {
    MSG_INTERNAL_ERROR("delete_child_object() should only be called on a BREQ_SESSION_OBJECT", "BREQ");
}

bool BREQ_OBJECT::get_equation(std::string&, MVR_DATA_MNEMONICS*, MVR_TX_TRIGGER*, int, bool) {
    MSG_INTERNAL_ERROR("get_equation() should only be called on a BREQ_TRIGGER_OBJECT", "BREQ");
}

bool BREQ_OBJECT::duplicate_trigger(bool to_power_up) {
    m_properties.duplicate(to_power_up);
    return true;
}

void BREQ_OBJECT::write_attributes() {
    const auto write = [this](int copy, const char* key, const QString& value) {
        const std::string name = std::string(copy == BREQ_POWER_UP_COPY ? POWER_UP_PREFIX : "") + key;
        add_attribute(name.c_str(), value.toUtf8().constData());
    };
    for (int id = 0; id < BREQ_SPROP_COUNT; ++id)
        for (const int copy : {BREQ_POWER_UP_COPY, BREQ_NORMAL_COPY}) {
            const QString& text = m_properties.get_string_property(id, copy);
            if (!text.isEmpty()) write(copy, BREQ_PROPERTY::get_string_row(id).key, text);
        }
    for (int id = 0; id < BREQ_IPROP_COUNT; ++id)
        for (const int copy : {BREQ_POWER_UP_COPY, BREQ_NORMAL_COPY}) {
            const BREQ_PROPERTY_ROW& row = BREQ_PROPERTY::get_int_row(id);
            const BREQ_PROPERTY::INT_ENTRY& entry = m_properties.get_int_entry(id, copy);
            // Values at their default are left out, so a reader must start from a box that still
            // has its defaults.
            if (!entry.valid || entry.blank || entry.value == row.default_value) continue;
            QString text;
            m_properties.get_property_display_text(id, &text, copy);
            write(copy, row.key, text);
        }
}

// Strips the prefix, then looks the rest up in both tables. A key found in neither changes
// nothing.
void BREQ_OBJECT::read_attribute(const char* name, const char* value) {
    std::string_view key = name;
    const bool is_power_up = key.starts_with(POWER_UP_PREFIX);
    if (is_power_up) key.remove_prefix(POWER_UP_PREFIX.size());
    const int copy = is_power_up ? BREQ_POWER_UP_COPY : BREQ_NORMAL_COPY;
    const int string_id = find_key(BREQ_PROPERTY::get_string_row, BREQ_SPROP_COUNT, key);
    const int int_id = find_key(BREQ_PROPERTY::get_int_row, BREQ_IPROP_COUNT, key);
    if (string_id >= 0) m_properties.set_string_property(string_id, QString::fromUtf8(value), copy);
    if (int_id >= 0) m_properties.set_property_from_display_text(int_id, QString::fromUtf8(value), copy);
}
