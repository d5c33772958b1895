/*
 * Builds this module's messages, one function for each id. A function fills in the text and
 * returns the message unposted, so the caller decides when to call post() on it. The ids and their
 * severities are registered once, when the program's static objects are constructed. A message's
 * severity thus stands in two places, the table and the MSG_E or MSG_W of its function, and the
 * two have to agree.
 */
#include "mvr_msg.h"

#include <iterator>
#include <msg_make.h>
#include <zyl_mem.h>

namespace {

// Pairs with TYPES by position: the thirteenth id, 267012, meets the thirteenth type, E, and its
// function uses MSG_E. A new id needs an entry at the same place in both arrays.
constexpr unsigned IDS[] = {267000, 267001, 267002, 267003, 267004, 267005, 267006, 267007,
                            267008, 267009, 267010, 267011, 267012, 267013, 267014, 267015};
constexpr MSG_POST_TYPE E = MSG_POST_TYPE_ERROR;
constexpr MSG_POST_TYPE W = MSG_POST_TYPE_WARNING;
constexpr MSG_POST_TYPE TYPES[] = {E, E, W, W, W, W, W, W, W, W, W, W, E, E, W, W};

// These two objects exist for what their constructors do. The arrays are constexpr and so are
// ready before either constructor runs, and the size of IDS stands for both arrays.
const MEM_INITIALIZER memory("MVR");
const MSG_ID_REGISTRAR registrar(IDS, TYPES, std::size(IDS));

} // namespace

// The number in a placeholder is the argument's position and the part between the exclamation
// marks its format, s for text and d for an int. Text and argument list must change together.
std::unique_ptr<MSG_POST> mvr_msg_emvr_source_generic(const char* file, const char* text) {
    return msg_make<MSG_E>(
        267000,
        "Kettric II software encountered an error while reading Wendrak II File %1!s!, with message "
        "\"%2!s!\"/EMVR_SOURCE_GENERIC",
        file, text);
}

std::unique_ptr<MSG_POST> mvr_msg_emvr_source_invalid_format() {
    return msg_make<MSG_E>(267001, "Wendrak II File is not in valid format/EMVR_SOURCE_INVALID_FORMAT");
}

// `kind` is the sort of entity, not its name, which is what's missing. The wire reader passes
// "signal".
std::unique_ptr<MSG_POST> mvr_msg_wmvr_missing_name(const char* kind) {
    return msg_make<MSG_W>(267002, "Entity \"%1!s!\" doesn't have name/WMVR_MISSING_NAME", kind);
}

std::unique_ptr<MSG_POST> mvr_msg_wmvr_duplicate_name(const char* name) {
    return msg_make<MSG_W>(267003, "Created entity with duplicate name \"%1!s!\"/WMVR_DUPLICATE_NAME", name);
}

std::unique_ptr<MSG_POST> mvr_msg_wmvr_empty_signal_set() {
    return msg_make<MSG_W>(267004, "Wendrak II File requires signals/WMVR_EMPTY_SIGNAL_SET");
}

// All four arguments are strings, so the compiler won't notice a swap. With S, 1, T and 2 the
// message says that S has the duplicate value 1 in table T and that 2 is ignored.
std::unique_ptr<MSG_POST> mvr_msg_wmvr_duplicate_symbol(const char* symbol, const char* old_value,
                                                        const char* table, const char* new_value) {
    return msg_make<MSG_W>(
        267005,
        "Symbol \"%1!s!\" has duplicate value \"%2!s!\" in mnemonic table \"%3!s!\" -- ignoring new "
        "value \"%4!s!\"/WMVR_DUPLICATE_SYMBOL",
        symbol, old_value, table, new_value);
}

// For a net or bus without a name, get_data_wire() passes "unspecified" as the signal.
std::unique_ptr<MSG_POST> mvr_msg_wmvr_invalid_signal_ref(const char* signal) {
    return msg_make<MSG_W>(
        267006, "Signal \"%1!s!\" does not exist in Wendrak II File/WMVR_INVALID_SIGNAL_REF", signal);
}

// The text names the trigger first although it is the third argument, hence %3 before %1 and %2.
std::unique_ptr<MSG_POST> mvr_msg_wmvr_invalid_bus_ref(const char* bus, const char* symbol_or_value,
                                                       const char* trigger) {
    return msg_make<MSG_W>(
        267007,
        "Trigger condition \"%3!s!\" in Wendrak II File contains undefined bus \"%1!s!\" with symbol or "
        "value \"%2!s!\"/WMVR_INVALID_BUS_REF",
        bus, symbol_or_value, trigger);
}

std::unique_ptr<MSG_POST> mvr_msg_wmvr_invalid_sym_table(const char* table) {
    return msg_make<MSG_W>(
        267008, "Mnemonic table \"%1!s!\" does not exist in Wendrak II File/WMVR_INVALID_SYM_TABLE", table);
}

std::unique_ptr<MSG_POST> mvr_msg_wmvr_invalid_symbol(const char* symbol, const char* table) {
    return msg_make<MSG_W>(267009,
                           "Symbol \"%1!s!\" does not exist in mnemonic table \"%2!s!\"/WMVR_INVALID_SYMBOL",
                           symbol, table);
}

// `level` is the one number here and needs the d format. `rest` is the text at which processing
// stopped.
std::unique_ptr<MSG_POST> mvr_msg_wmvr_cond_syntax(const char* trigger, int level, const char* rest) {
    return msg_make<MSG_W>(
        267010,
        "Condition expression defined in trigger \"%1!s!\" at level %2!d! contains a syntax error -- "
        "stopping processing at string \"%3!s!\"/WMVR_COND_SYNTAX",
        trigger, level, rest);
}

std::unique_ptr<MSG_POST> mvr_msg_wmvr_trigger_not_used(const char* signal, const char* trigger) {
    return msg_make<MSG_W>(
        267011,
        "Signal \"%1!s!\" exists in signal set and is defined as an input for triggering, but advanced "
        "trigger conditions in trigger \"%2!s!\" do not use the signal/WMVR_TRIGGER_NOT_USED",
        signal, trigger);
}

std::unique_ptr<MSG_POST> mvr_msg_emvr_plugin_static_info_error(const char* log) {
    return msg_make<MSG_E>(
        267012,
        "Attribute containing the mnemonics information on the data log, %1!s!, is in an incorrect "
        "format./EMVR_PLUGIN_STATIC_INFO_ERROR",
        log);
}

std::unique_ptr<MSG_POST> mvr_msg_emvr_plugin_static_table_missing(const char* log) {
    return msg_make<MSG_E>(
        267013,
        "A required internal mnemonics table referenced by an attribute on the data log, %1!s!, is "
        "missing./EMVR_PLUGIN_STATIC_TABLE_MISSING",
        log);
}

std::unique_ptr<MSG_POST> mvr_msg_wmvr_second_capture(const char* log, const char* second) {
    return msg_make<MSG_W>(
        267014,
        "Data log \"%1!s!\" in Wendrak II File contains a second capture \"%2!s!\" -- only "
        "the first one is shown/WMVR_SECOND_CAPTURE",
        log, second);
}

// `samples` is the number found and `signals` the number expected: 3 and 5 give "samples of 3
// signals instead of 5".
std::unique_ptr<MSG_POST> mvr_msg_wmvr_other_signals(const char* log, int samples, int signals) {
    return msg_make<MSG_W>(
        267015,
        "Data log \"%1!s!\" in Wendrak II File has samples of %2!d! signals instead of %3!d! -- they stay in "
        "the file, but are not shown/WMVR_OTHER_SIGNALS",
        log, samples, signals);
}
