/*
 * Factories for the messages of hardware control: a function takes the details of one message and
 * returns an object for it, which the caller then owns and posts. In the one-line use below, the
 * returned object and any temporary strings passed as arguments live until the end of the full
 * expression, so they outlast post().
 */
#pragma once

#include <memory>
#include <zyl_msg.h>

// The messages of hardware control. Use: tad_msg_etad_no_hardware()->post().
// An info message that the message index suppresses posts nothing.
std::unique_ptr<MSG_POST> tad_msg_itad_tcl_cmd_info(const char* command);
// Carries only a count, not the command, so it has to follow the message that shows the command.
std::unique_ptr<MSG_POST> tad_msg_itad_tcl_cmd_repeat_info(int count);
std::unique_ptr<MSG_POST> tad_msg_etad_no_hardware();
std::unique_ptr<MSG_POST> tad_msg_etad_handware_changed();
std::unique_ptr<MSG_POST> tad_msg_etad_version_diff(const char* entity);
std::unique_ptr<MSG_POST> tad_msg_etad_no_kep_node();
std::unique_ptr<MSG_POST> tad_msg_etad_handware_busy();
std::unique_ptr<MSG_POST> tad_msg_etad_jtag_error();
std::unique_ptr<MSG_POST> tad_msg_etad_unknown_node_type(const char* instance, int manufacturer,
                                                         int node_type);
// Both texts have the same type, so the compiler accepts them swapped: first the expected one,
// then the one read.
std::unique_ptr<MSG_POST> tad_msg_etad_sof_incompatible(const char* expected, const char* read);
std::unique_ptr<MSG_POST> tad_msg_etad_tdo_capture_integrity_err();
std::unique_ptr<MSG_POST> tad_msg_etad_invalid_adv_trigger_cond(const char* instance);
std::unique_ptr<MSG_POST> tad_msg_etad_version_mismatch();
std::unique_ptr<MSG_POST> tad_msg_etad_broadcast_missing();
std::unique_ptr<MSG_POST> tad_msg_itad_runtime_status_message(const char* instance);
std::unique_ptr<MSG_POST> tad_msg_itad_flag_value_message(const char* flag, int value);
std::unique_ptr<MSG_POST> tad_msg_itad_counter_value_message(const char* counter, int value);
std::unique_ptr<MSG_POST> tad_msg_itad_state_value_message(const char* state);
std::unique_ptr<MSG_POST> tad_msg_etad_mod_ram_version_no_support(int version);
std::unique_ptr<MSG_POST> tad_msg_etad_acq_mod_ram_node_missing(int node);
std::unique_ptr<MSG_POST> tad_msg_etad_acq_mod_ram_node_cleared(int node);
std::unique_ptr<MSG_POST> tad_msg_etad_acq_mod_ram_node_multi_access(int node);
std::unique_ptr<MSG_POST> tad_msg_etad_zev_version_unsupported();
std::unique_ptr<MSG_POST> tad_msg_etad_zev_not_found();
std::unique_ptr<MSG_POST> tad_msg_etad_bnl_version_unsupported();
std::unique_ptr<MSG_POST> tad_msg_etad_bnl_not_found();
// All three are plain ints, so their order must be kept by hand.
std::unique_ptr<MSG_POST> tad_msg_etad_bnl_mismatched_widths(int instance, int source_width, int probe_width);
