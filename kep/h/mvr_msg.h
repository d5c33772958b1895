/*
 * Builds message objects, with a separate function for each message and the values to report as
 * typed parameters. The caller owns the result; in a chained call the temporary lives until the
 * full expression ends, so no variable is needed.
 */
#pragma once

#include <memory>
#include <zyl_msg.h>

// The messages of the session library. Use: mvr_msg_wmvr_missing_name("wire")->post().
// A warning that the message index suppresses posts nothing.
std::unique_ptr<MSG_POST> mvr_msg_emvr_source_generic(const char* file, const char* message);
std::unique_ptr<MSG_POST> mvr_msg_emvr_source_invalid_format();
std::unique_ptr<MSG_POST> mvr_msg_wmvr_missing_name(const char* kind);
std::unique_ptr<MSG_POST> mvr_msg_wmvr_duplicate_name(const char* name);
std::unique_ptr<MSG_POST> mvr_msg_wmvr_empty_signal_set();
// The table stands between the two values, and all four are plain strings, so swapped arguments
// still compile.
std::unique_ptr<MSG_POST> mvr_msg_wmvr_duplicate_symbol(const char* symbol, const char* old_value,
                                                        const char* table, const char* new_value);
std::unique_ptr<MSG_POST> mvr_msg_wmvr_invalid_signal_ref(const char* signal);
std::unique_ptr<MSG_POST> mvr_msg_wmvr_invalid_bus_ref(const char* bus, const char* symbol_or_value,
                                                       const char* trigger);
std::unique_ptr<MSG_POST> mvr_msg_wmvr_invalid_sym_table(const char* table);
std::unique_ptr<MSG_POST> mvr_msg_wmvr_invalid_symbol(const char* symbol, const char* table);
std::unique_ptr<MSG_POST> mvr_msg_wmvr_cond_syntax(const char* trigger, int level, const char* rest);
// The signal comes first here, whereas the trigger leads in the condition syntax message.
std::unique_ptr<MSG_POST> mvr_msg_wmvr_trigger_not_used(const char* signal, const char* trigger);
std::unique_ptr<MSG_POST> mvr_msg_emvr_plugin_static_info_error(const char* log);
std::unique_ptr<MSG_POST> mvr_msg_emvr_plugin_static_table_missing(const char* log);
std::unique_ptr<MSG_POST> mvr_msg_wmvr_second_capture(const char* log, const char* second);
// Samples go before signals; both are int, so the compiler accepts them reversed.
std::unique_ptr<MSG_POST> mvr_msg_wmvr_other_signals(const char* log, int samples, int signals);
