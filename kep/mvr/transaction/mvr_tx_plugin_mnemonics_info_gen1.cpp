/*
 * Changes and reads plug-in settings that are held in plain members. The setters for texts, width
 * and options follow one order: notify() while the old settings are still in place, then the
 * change, then raise_flag(). An object without undo manager and change status runs through the
 * same code with both calls doing nothing.
 */
#include "mvr_tx_plugin_mnemonics_info_gen1.h"

#include "mvr_tx_change_status.h"
#include "mvr_tx_undo_manager.h"

#include <zyl_msg.h>

void MVR_TX_PLUGIN_MNEMONICS_INFO_GEN1::set_plugin_name(const char* name) {
    set_text(m_settings.plugin_name, name);
}

void MVR_TX_PLUGIN_MNEMONICS_INFO_GEN1::set_table_name(const char* name) {
    set_text(m_settings.table_name, name);
}

// An equal text returns early, so it leaves neither an undo record nor a raised flag.
void MVR_TX_PLUGIN_MNEMONICS_INFO_GEN1::set_text(std::string& target, const char* name) {
    MSG_CHECK(name != NULL, "MVR");
    if (target == name) return;
    notify();
    target = name;
    raise_flag();
}

void MVR_TX_PLUGIN_MNEMONICS_INFO_GEN1::set_width(int width) {
    if (m_settings.width == width) return;
    notify();
    m_settings.width = width;
    raise_flag();
}

void MVR_TX_PLUGIN_MNEMONICS_INFO_GEN1::clear_user_options() {
    clear(m_settings.user_options);
}

void MVR_TX_PLUGIN_MNEMONICS_INFO_GEN1::add_user_option(const char* name, const char* value,
                                                        MVR_DATA_MNEMONICS_PLUGIN_OPTION_TYPE type,
                                                        const char* description) {
    // A null description is stored as an empty text.
    add(m_settings.user_options, {name, value, type, description ? description : ""});
}

void MVR_TX_PLUGIN_MNEMONICS_INFO_GEN1::clear_internal_options() {
    clear(m_settings.internal_options);
}

void MVR_TX_PLUGIN_MNEMONICS_INFO_GEN1::add_internal_option(const char* name, const char* value) {
    add(m_settings.internal_options, {name, value, {}, {}});
}

// Records and raises the flag for an empty list too. Clearing a list and adding two options makes
// three calls of notify().
void MVR_TX_PLUGIN_MNEMONICS_INFO_GEN1::clear(OPTIONS& options) {
    notify();
    options.clear();
    raise_flag();
}

void MVR_TX_PLUGIN_MNEMONICS_INFO_GEN1::add(OPTIONS& options, MVR_TX_OPTION_VALUE option) {
    notify();
    options.push_back(std::move(option));
    raise_flag();
}

// Goes without notify() and raise_flag(), unlike the setters above.
void MVR_TX_PLUGIN_MNEMONICS_INFO_GEN1::set_trigger_condition_symbol(int level, const char* symbol) {
    if (level < 0) return;
    std::vector<std::string>& symbols = m_settings.symbols;
    // Levels in between become empty: setting level 2 in an empty list makes three entries, of
    // which 0 and 1 read as null.
    if (symbols.size() <= static_cast<std::size_t>(level)) symbols.resize(level + 1);
    symbols[level] = symbol ? symbol : "";
}

// Null stands for a level out of range as well as for an empty symbol. Otherwise the pointer leads
// into the stored text and holds only until the symbols change.
const char* MVR_TX_PLUGIN_MNEMONICS_INFO_GEN1::get_trigger_condition_symbol(int level) {
    const std::vector<std::string>& symbols = m_settings.symbols;
    if (level < 0 || static_cast<std::size_t>(level) >= symbols.size() || symbols[level].empty())
        return nullptr;
    return symbols[level].c_str();
}

bool MVR_TX_PLUGIN_MNEMONICS_INFO_GEN1::get_user_option(int index, std::string* name, std::string* value,
                                                        MVR_DATA_MNEMONICS_PLUGIN_OPTION_TYPE* type,
                                                        std::string* description) {
    MSG_CHECK(name != NULL, "MVR");
    MSG_CHECK(value != NULL, "MVR");
    MSG_CHECK(type != NULL, "MVR");
    const bool exists = index >= 0 && index < get_user_option_count();
    // A missing index reads as a default option, so the texts come back empty instead of keeping
    // what the caller had in them.
    const MVR_TX_OPTION_VALUE option = exists ? m_settings.user_options[index] : MVR_TX_OPTION_VALUE();
    *name = option.name;
    *value = option.value;
    // The caller's type stays as it was when there is no such option.
    if (exists) *type = option.type;
    if (description) *description = option.description;
    return exists;
}

bool MVR_TX_PLUGIN_MNEMONICS_INFO_GEN1::get_internal_option(int index, std::string* name,
                                                            std::string* value) {
    MSG_CHECK(name != NULL, "MVR");
    MSG_CHECK(value != NULL, "MVR");
    const bool exists = index >= 0 && index < get_internal_option_count();
    const MVR_TX_OPTION_VALUE option = exists ? m_settings.internal_options[index] : MVR_TX_OPTION_VALUE();
    *name = option.name;
    *value = option.value;
    return exists;
}

void MVR_TX_PLUGIN_MNEMONICS_INFO_GEN1::notify() {
    // Must run before the change, as the undo manager gets this object itself and not the old
    // value.
    if (m_undo_manager) m_undo_manager->record_plugin_mnemonics_info_change(this);
}

void MVR_TX_PLUGIN_MNEMONICS_INFO_GEN1::raise_flag() {
    if (m_change_status) m_change_status->raise(MVR_TX_CHANGE_PRESENTATION);
}
