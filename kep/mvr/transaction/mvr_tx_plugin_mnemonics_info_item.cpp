/*
 * Keeps plug-in settings in a node of the tree: names, width, ids and symbols as attributes,
 * options as child nodes below one container for each kind. The constructor looks up the
 * containers once, and add_option makes a missing one at the first option. The interface's setters
 * go through the undo manager and raise a change flag, whereas set_plugin_id,
 * assign_static_table_id and drop_trigger_condition_symbol write straight to the attributes.
 * Symbols of all trigger levels share one text, which is split for each read and joined again for
 * each write.
 */
#include "mvr_tx_plugin_mnemonics_info_set.h"

#include "mvr_tx_change_status.h"
#include "mvr_tx_generic_node_attrib_decorator.h"
#include "mvr_tx_node_factory.h"
#include "mvr_tx_node_values.h"
#include "mvr_tx_undo_actions.h"
#include "mvr_tx_undo_manager.h"

#include <cstring>
#include <utility>
#include <zyl_msg.h>

namespace {

using NODE = MVR_TX_GENERIC_NODE_INTERFACE;

constexpr const char* PLUGIN_ID = "plugin_id";
constexpr const char* STATIC_TABLE_ID = "static_plugin_mnemonics_table_id";
constexpr const char* CONDITION_SYMBOLS = "trigger_condition_symbol";

// A null node counts as one without children, which covers a container that was not made yet.
int count_children(NODE* node) {
    int count = 0;
    for (NODE* child = node ? node->get_first_child() : nullptr; child; child = child->get_next_sibling())
        ++count;
    return count;
}

// Null for a negative index, a null node or an index past the end: with three children, index 3
// walks over the last one and ends at null.
NODE* get_child(NODE* node, int index) {
    NODE* child = node && index >= 0 ? node->get_first_child() : nullptr;
    for (; child && index > 0; --index)
        child = child->get_next_sibling();
    return child;
}

// Undoing the first value leaves an empty text.
const char* get_text_or_null(NODE* node, const char* name) {
    const char* text = node->get_attributes()->get_value(name);
    return text && *text ? text : nullptr;
}

} // namespace

MVR_TX_PLUGIN_MNEMONICS_INFO_ITEM::MVR_TX_PLUGIN_MNEMONICS_INFO_ITEM(
    MVR_TX_GENERIC_NODE_FACTORY_INTERFACE* node_factory, NODE* node, MVR_TX_CHANGE_STATUS* change_status,
    MVR_TX_UNDO_MANAGER* undo_manager)
    : m_node_factory(node_factory)
    , m_node(node)
    , m_change_status(change_status)
    , m_undo_manager(undo_manager) {
    MSG_CHECK(node != NULL, "MVR");
    // Gives a new node the default id without an undo step; an id that is already there stays.
    if (!get_text_or_null(node, STATIC_TABLE_ID)) node->get_attributes()->set_value(STATIC_TABLE_ID, "-1");
    // Null when the node has no such child yet; counts and reads then behave as for an empty list.
    m_user_options = find_child("user_option");
    m_internal_options = find_child("internal_option");
}

NODE* MVR_TX_PLUGIN_MNEMONICS_INFO_ITEM::find_child(const char* type_name) const {
    NODE* child = m_node->get_first_child();
    while (child && std::strcmp(child->get_type_name(), type_name) != 0)
        child = child->get_next_sibling();
    return child;
}

// The decorator brings the undo manager into the write, and the flag goes up only if the adapter
// returns true.
void MVR_TX_PLUGIN_MNEMONICS_INFO_ITEM::set_text(const char* name, const char* text) {
    MVR_TX_GENERIC_NODE_ATTRIB_DECORATOR attrib(m_node, m_undo_manager);
    if (MVR_TX_ATTRIB_VALUE_TYPE_ADAPTER(&attrib).set_string_value(name, text))
        m_change_status->raise(MVR_TX_CHANGE_PRESENTATION);
}

void MVR_TX_PLUGIN_MNEMONICS_INFO_ITEM::set_plugin_name(const char* name) {
    MSG_CHECK(name != NULL, "MVR");
    set_text("plugin_name", name);
}

void MVR_TX_PLUGIN_MNEMONICS_INFO_ITEM::set_table_name(const char* name) {
    MSG_CHECK(name != NULL, "MVR");
    set_text("table_name", name);
}

void MVR_TX_PLUGIN_MNEMONICS_INFO_ITEM::set_width(int width) {
    set_text("width", std::to_string(width).c_str());
}

void MVR_TX_PLUGIN_MNEMONICS_INFO_ITEM::set_static_table_id(int id) {
    set_text(STATIC_TABLE_ID, std::to_string(id).c_str());
}

// Null when the name is absent or empty.
const char* MVR_TX_PLUGIN_MNEMONICS_INFO_ITEM::get_plugin_name() {
    return get_text_or_null(m_node, "plugin_name");
}

const char* MVR_TX_PLUGIN_MNEMONICS_INFO_ITEM::get_table_name() {
    return get_text_or_null(m_node, "table_name");
}

int MVR_TX_PLUGIN_MNEMONICS_INFO_ITEM::get_width() {
    return MVR_TX_ATTRIB_VALUE_TYPE_ADAPTER(m_node->get_attributes()).get_int_value("width");
}

int MVR_TX_PLUGIN_MNEMONICS_INFO_ITEM::get_static_table_id() {
    return MVR_TX_ATTRIB_VALUE_TYPE_ADAPTER(m_node->get_attributes()).get_int_value(STATIC_TABLE_ID);
}

int MVR_TX_PLUGIN_MNEMONICS_INFO_ITEM::get_plugin_id() {
    return MVR_TX_ATTRIB_VALUE_TYPE_ADAPTER(m_node->get_attributes()).get_int_value(PLUGIN_ID);
}

// Writes past the undo manager and raises no flag.
void MVR_TX_PLUGIN_MNEMONICS_INFO_ITEM::set_plugin_id(int id) {
    m_node->get_attributes()->set_value(PLUGIN_ID, std::to_string(id).c_str());
}

// Sets the same attribute as set_static_table_id, but without an undo step or a raised flag.
void MVR_TX_PLUGIN_MNEMONICS_INFO_ITEM::assign_static_table_id(int id) {
    m_node->get_attributes()->set_value(STATIC_TABLE_ID, std::to_string(id).c_str());
}

// ---- Options

NODE* MVR_TX_PLUGIN_MNEMONICS_INFO_ITEM::create_option(const char* name, const char* value) {
    NODE* option = m_node_factory->create_node();
    option->set_type_name("option");
    MVR_TX_ATTRIB_VALUE_TYPE_ADAPTER values(option->get_attributes());
    values.set_string_value("name", name);
    values.set_string_value("value", value);
    return option;
}

// Takes the container pointer by reference, so that a container made here is stored in the member
// and found by later calls.
void MVR_TX_PLUGIN_MNEMONICS_INFO_ITEM::add_option(NODE*& options, const char* type_name, NODE* option) {
    if (!options) {
        options = m_node_factory->create_node();
        options->set_type_name(type_name);
        // Appended directly and not as an undo step. Undoing the first option thus leaves an empty
        // container in the tree, and the stored pointer remains good.
        m_node->append_child(options);
    }
    m_undo_manager->perform<MVR_TX_UNDO_ACTION_GENERIC_NODE_APPEND_CHILD>(nullptr, options, option);
    m_change_status->raise(MVR_TX_CHANGE_PRESENTATION);
}

void MVR_TX_PLUGIN_MNEMONICS_INFO_ITEM::clear_options(NODE* options) {
    if (!options) return;
    // Each option is removed in a step of its own, three options in three steps. The loop ends
    // because each step takes the first child out of the container, which itself stays for later
    // options.
    while (NODE* option = options->get_first_child())
        m_undo_manager->perform<MVR_TX_UNDO_ACTION_GENERIC_NODE_REMOVE>(nullptr, option);
    m_change_status->raise(MVR_TX_CHANGE_PRESENTATION);
}

void MVR_TX_PLUGIN_MNEMONICS_INFO_ITEM::add_user_option(const char* name, const char* value,
                                                        MVR_DATA_MNEMONICS_PLUGIN_OPTION_TYPE type,
                                                        const char* description) {
    MSG_CHECK(name != NULL, "MVR");
    MSG_CHECK(value != NULL, "MVR");
    NODE* option = create_option(name, value);
    MVR_TX_ATTRIB_VALUE_TYPE_ADAPTER(option->get_attributes()).set_option_type_value("type", type);
    // Without a description the attribute is not written at all.
    if (description) option->get_attributes()->set_value("description", description);
    add_option(m_user_options, "user_option", option);
}

void MVR_TX_PLUGIN_MNEMONICS_INFO_ITEM::add_internal_option(const char* name, const char* value) {
    add_option(m_internal_options, "internal_option", create_option(name, value));
}

int MVR_TX_PLUGIN_MNEMONICS_INFO_ITEM::get_user_option_count() {
    return count_children(m_user_options);
}

int MVR_TX_PLUGIN_MNEMONICS_INFO_ITEM::get_internal_option_count() {
    return count_children(m_internal_options);
}

// Walks the list to the index at each call. A missing option gives empty texts and false.
bool MVR_TX_PLUGIN_MNEMONICS_INFO_ITEM::get_user_option(int index, std::string* name, std::string* value,
                                                        MVR_DATA_MNEMONICS_PLUGIN_OPTION_TYPE* type,
                                                        std::string* description) {
    MSG_CHECK(name != NULL, "MVR");
    MSG_CHECK(value != NULL, "MVR");
    MSG_CHECK(type != NULL, "MVR");
    NODE* option = get_child(m_user_options, index);
    *name = option ? mvr_tx_get_text(option, "name") : "";
    *value = option ? mvr_tx_get_text(option, "value") : "";
    *description = option ? mvr_tx_get_text(option, "description") : "";
    // The caller's type is left alone when the option is missing.
    if (option)
        MVR_TX_ATTRIB_VALUE_TYPE_ADAPTER(option->get_attributes()).get_option_type_value("type", type);
    return option;
}

bool MVR_TX_PLUGIN_MNEMONICS_INFO_ITEM::get_internal_option(int index, std::string* name,
                                                            std::string* value) {
    MSG_CHECK(name != NULL, "MVR");
    MSG_CHECK(value != NULL, "MVR");
    NODE* option = get_child(m_internal_options, index);
    *name = option ? mvr_tx_get_text(option, "name") : "";
    *value = option ? mvr_tx_get_text(option, "value") : "";
    return option;
}

// ---- Symbols of the trigger levels: one text with a colon between levels. A colon or backslash of a symbol
// follows a backslash.

std::vector<std::string> MVR_TX_PLUGIN_MNEMONICS_INFO_ITEM::split_symbols() const {
    // A level is added only when a character follows its start, so a::b gives a, an empty level
    // and b, while a: gives only a. The lost empty level at the end makes no difference to
    // readers, who get null for it either way.
    const std::string text = mvr_tx_get_text(m_node, CONDITION_SYMBOLS);
    std::vector<std::string> symbols;
    bool is_new_level = true;
    for (std::size_t i = 0; i < text.size(); ++i) {
        if (std::exchange(is_new_level, false)) symbols.emplace_back();
        if (text[i] == ':') {
            is_new_level = true;
            continue;
        }
        // A backslash before any other character stands for itself. At the last character, text[i
        // + 1] is the terminating null that std::string guarantees, so a single backslash at the
        // end is kept too.
        if (text[i] == '\\' && (text[i + 1] == ':' || text[i + 1] == '\\')) ++i;
        symbols.back() += text[i];
    }
    return symbols;
}

// The reverse of split_symbols. The symbols a:b, an empty one and c become a\:b::c, where the
// empty one keeps its place between two colons.
std::string MVR_TX_PLUGIN_MNEMONICS_INFO_ITEM::join_symbols(const std::vector<std::string>& symbols) {
    std::string text;
    for (std::size_t i = 0; i < symbols.size(); ++i) {
        if (i > 0) text += ':';
        for (const char c : symbols[i]) {
            if (c == ':' || c == '\\') text += '\\';
            text += c;
        }
    }
    return text;
}

const char* MVR_TX_PLUGIN_MNEMONICS_INFO_ITEM::get_trigger_condition_symbol(int level) {
    const std::vector<std::string> symbols = split_symbols();
    if (level < 0 || level >= static_cast<int>(symbols.size()) || symbols[level].empty()) return nullptr;
    // The split list ends with this call, so the symbol is copied to a member. The returned
    // pointer holds until a later call stores another symbol there.
    m_symbol = symbols[level];
    return m_symbol.c_str();
}

void MVR_TX_PLUGIN_MNEMONICS_INFO_ITEM::set_trigger_condition_symbol(int level, const char* symbol) {
    // Copied first, because the getter below overwrites m_symbol, and the caller may pass the very
    // pointer that an earlier call returned.
    const std::string wanted = symbol ? symbol : "";
    const char* present = get_trigger_condition_symbol(level);
    // An absent level equals an empty symbol, so clearing a level that was never set does not
    // lengthen the text.
    if (level < 0 || wanted == (present ? present : "")) return;
    std::vector<std::string> symbols = split_symbols();
    // Fills the gap with empty levels: setting level 2 to x when the text is a gives a::x.
    if (level >= static_cast<int>(symbols.size())) symbols.resize(level + 1);
    symbols[level] = wanted;

    MVR_TX_GENERIC_NODE_ATTRIB_DECORATOR attrib(m_node, m_undo_manager);
    // Symbols raise a flag of their own kind, not the presentation flag of the other settings.
    if (MVR_TX_ATTRIB_VALUE_TYPE_ADAPTER(&attrib).set_string_value(CONDITION_SYMBOLS,
                                                                   join_symbols(symbols).c_str()))
        m_change_status->raise(MVR_TX_CHANGE_ADV_CONDITION_FULL);
}

void MVR_TX_PLUGIN_MNEMONICS_INFO_ITEM::drop_trigger_condition_symbol(int level) {
    std::vector<std::string> symbols = split_symbols();
    if (level >= static_cast<int>(symbols.size())) return;
    // Emptied and not erased, so that higher levels keep their numbers: dropping level 1 of a:b:c
    // leaves a::c.
    symbols[level].clear();
    // Goes directly to the attribute, with no undo step and no flag, unlike
    // set_trigger_condition_symbol.
    m_node->get_attributes()->set_value(CONDITION_SYMBOLS, join_symbols(symbols).c_str());
}
