/*
 * Makes the messages that the library shows its user. Two tables at the top register the ids and
 * their types during static initialization. Each function then passes an id, a text and the
 * arguments to msg_make and returns the message unposted, so the caller owns it and decides when
 * to post it. A new message needs an entry in both tables at the same position and a function
 * whose MSG_I or MSG_E agrees with the type there.
 */
#include "tad_msg.h"

#include <iterator>
#include <msg_make.h>
#include <zyl_mem.h>

namespace {

// The position ties an id to its type. 12852 lies outside the series and takes index 10, so 261010
// is at index 11 and the later ids are shifted by one as well.
constexpr unsigned IDS[] = {261000, 261001, 261002, 261003, 261004, 261005, 261006, 261007, 261008,
                            261009, 12852,  261010, 261011, 261012, 261013, 261014, 261015, 261016,
                            261017, 261018, 261019, 261020, 261021, 261022, 261023, 261024, 261025};
constexpr MSG_POST_TYPE E = MSG_POST_TYPE_ERROR;
constexpr MSG_POST_TYPE I = MSG_POST_TYPE_INFO;
constexpr MSG_POST_TYPE TYPES[] = {I, I, E, E, E, E, E, E, E, E, E, E, E, E,
                                   I, I, I, I, E, E, E, E, E, E, E, E, E};
// The registrar gets a single length for both tables, so a missing entry must not compile. Entries
// in the wrong order would still pass.
static_assert(std::size(IDS) == std::size(TYPES));

// Objects of one source file are constructed in the order of their definitions, so this one exists
// before the registrar.
const MEM_INITIALIZER memory("TAD");
const MSG_ID_REGISTRAR registrar(IDS, TYPES, std::size(IDS));

} // namespace

// The command is an argument and not part of the text, so percent signs in it don't act as
// placeholders. Here as in the other functions, the text ends with a slash and the name of the
// message.
std::unique_ptr<MSG_POST> tad_msg_itad_tcl_cmd_info(const char* command) {
    return msg_make<MSG_I>(261000, "%1!s!/ITAD_TCL_CMD_INFO", command);
}

// Used for more than one repeat in a row; a single repeat shows the command itself once more.
std::unique_ptr<MSG_POST> tad_msg_itad_tcl_cmd_repeat_info(int count) {
    return msg_make<MSG_I>(
        261001, "Previous TCL command has been repeated %1!d! times./ITAD_TCL_CMD_REPEAT_INFO", count);
}

std::unique_ptr<MSG_POST> tad_msg_etad_no_hardware() {
    return msg_make<MSG_E>(261002,
                           "Can't engage JTAG communication.  Select correct communications cable and "
                           "device./ETAD_NO_HARDWARE");
}

std::unique_ptr<MSG_POST> tad_msg_etad_handware_changed() {
    return msg_make<MSG_E>(
        261003, "Can't continue the established JTAG communication.  Reconnect communications cable "
                "and device./ETAD_HANDWARE_CHANGED");
}

std::unique_ptr<MSG_POST> tad_msg_etad_version_diff(const char* entity) {
    return msg_make<MSG_E>(261004,
                           "Version of entity \"%1!s!\" is not supported in current version of Kettric II "
                           "software/ETAD_VERSION_DIFF",
                           entity);
}

std::unique_ptr<MSG_POST> tad_msg_etad_no_kep_node() {
    return msg_make<MSG_E>(
        261005, "Can't find the instance.  Download a design with Setup Output File containing this "
                "instance./ETAD_NO_KEP_NODE");
}

std::unique_ptr<MSG_POST> tad_msg_etad_handware_busy() {
    return msg_make<MSG_E>(
        261006, "Can't engage JTAG communication.  Stop other activities on communications cable and "
                "circuit board./ETAD_HANDWARE_BUSY");
}

std::unique_ptr<MSG_POST> tad_msg_etad_jtag_error() {
    return msg_make<MSG_E>(261007, "JTAG communication error.  Check hardware setup./ETAD_JTAG_ERROR");
}

// Placeholders are numbered from 1 in the order of the arguments and name their kind, s for text
// and d for an int. Text and arguments have to be changed together.
std::unique_ptr<MSG_POST> tad_msg_etad_unknown_node_type(const char* instance, int manufacturer,
                                                         int node_type) {
    return msg_make<MSG_E>(
        261008,
        "Can't acquire data from unknown node instance \"%1!s!\" with manufacture ID %2!d! and node "
        "type ID %3!d!/ETAD_UNKNOWN_NODE_TYPE",
        instance, manufacturer, node_type);
}

// Both checksums are plain text, so the compiler can't notice a swap: the expected one comes
// first, then the one read from the device.
std::unique_ptr<MSG_POST> tad_msg_etad_sof_incompatible(const char* expected, const char* read) {
    return msg_make<MSG_E>(
        261009,
        "Cannot run Wendrak II Logic Analyzer. Wendrak II File is not compatible with the file "
        "programmed in your device. The expected compatibility checksum value is %1!s!; the value "
        "read from your device is %2!s! /ETAD_SOF_INCOMPATIBLE",
        expected, read);
}

// The id doesn't continue the series, but the entry in both tables follows the order of these
// functions.
std::unique_ptr<MSG_POST> tad_msg_etad_tdo_capture_integrity_err() {
    return msg_make<MSG_E>(
        12852, "Data integrity error is detected during JTAG communication.  The Wendrak result is "
               "not trustworthy.  Please check the JTAG chain./ETAD_TDO_CAPTURE_INTEGRITY_ERR");
}

std::unique_ptr<MSG_POST> tad_msg_etad_invalid_adv_trigger_cond(const char* instance) {
    return msg_make<MSG_E>(
        261010,
        "Can't run Wendrak II Logic Analyzer -- instance \"%1!s!\" contains advanced trigger "
        "condition with one or more errors/ETAD_INVALID_ADV_TRIGGER_COND",
        instance);
}

std::unique_ptr<MSG_POST> tad_msg_etad_version_mismatch() {
    return msg_make<MSG_E>(261011,
                           "Wendrak instance version on device is different from current instance defined in "
                           "the Wendrak II File/ETAD_VERSION_MISMATCH");
}

std::unique_ptr<MSG_POST> tad_msg_etad_broadcast_missing() {
    return msg_make<MSG_E>(261012,
                           "Can't acquire data for all of the specified instances/ETAD_BROADCAST_MISSING");
}

// The text ends with a colon and works as a heading for values such as those of the next three
// functions.
std::unique_ptr<MSG_POST> tad_msg_itad_runtime_status_message(const char* instance) {
    return msg_make<MSG_I>(261013, "Instance %1!s! current status:/ITAD_RUNTIME_STATUS_MESSAGE", instance);
}

std::unique_ptr<MSG_POST> tad_msg_itad_flag_value_message(const char* flag, int value) {
    return msg_make<MSG_I>(261014, "Flag resource %1!s! value: %2!d!/ITAD_FLAG_VALUE_MESSAGE", flag, value);
}

std::unique_ptr<MSG_POST> tad_msg_itad_counter_value_message(const char* counter, int value) {
    return msg_make<MSG_I>(261015, "Counter resource %1!s! value: %2!d!/ITAD_COUNTER_VALUE_MESSAGE", counter,
                           value);
}

// The state is given as text, unlike the values of flags and counters, which are ints.
std::unique_ptr<MSG_POST> tad_msg_itad_state_value_message(const char* state) {
    return msg_make<MSG_I>(261016, "Flow control state: %1!s!/ITAD_STATE_VALUE_MESSAGE", state);
}

// Posted by the device scan for a node whose version is above LATEST_VERSION; such a node gets no
// object.
std::unique_ptr<MSG_POST> tad_msg_etad_mod_ram_version_no_support(int version) {
    return msg_make<MSG_E>(
        261017,
        "Can't acquire data, version %1!d! of In-System Memory Content Editor instance is not "
        "supported in current version of the Kettric II software/ETAD_MOD_RAM_VERSION_NO_SUPPORT",
        version);
}

// The caller passes the node's index in the hub here, whereas the next two messages get the
// instance id, although all three texts speak of an index.
std::unique_ptr<MSG_POST> tad_msg_etad_acq_mod_ram_node_missing(int node) {
    return msg_make<MSG_E>(
        261018, "The modifiable node at index %1!d! cannot be found/ETAD_ACQ_MOD_RAM_NODE_MISSING", node);
}

// Posted when the captured instruction has its lowest bit clear, and for later mismatches too,
// since the node then stays invalid.
std::unique_ptr<MSG_POST> tad_msg_etad_acq_mod_ram_node_cleared(int node) {
    return msg_make<MSG_E>(
        261019,
        "The modifiable node at index %1!d! is reprogrammed, or another program that accesses this "
        "node at the same time has been stopped/ETAD_ACQ_MOD_RAM_NODE_CLEARED",
        node);
}

// Posted when the node seems to be used by others but can still be worked with: at its
// description, or when a later check captures an unexpected odd value.
std::unique_ptr<MSG_POST> tad_msg_etad_acq_mod_ram_node_multi_access(int node) {
    return msg_make<MSG_E>(261020,
                           "The modifiable node at index %1!d! had been accessed by another "
                           "program/ETAD_ACQ_MOD_RAM_NODE_MULTI_ACCESS",
                           node);
}

std::unique_ptr<MSG_POST> tad_msg_etad_zev_version_unsupported() {
    return msg_make<MSG_E>(261021,
                           "Logic Analyzer Interface instance version on device is not supported in current "
                           "release of Kettric II software/ETAD_ZEV_VERSION_UNSUPPORTED");
}

std::unique_ptr<MSG_POST> tad_msg_etad_zev_not_found() {
    return msg_make<MSG_E>(261022,
                           "Can't find instance of Logic Analyzer Interface.  Download a design with current "
                           "Setup Output File./ETAD_ZEV_NOT_FOUND");
}

std::unique_ptr<MSG_POST> tad_msg_etad_bnl_version_unsupported() {
    return msg_make<MSG_E>(261023,
                           "JTAG sources and probes instance version on device is not supported in current "
                           "release of Kettric II software/ETAD_BNL_VERSION_UNSUPPORTED");
}

std::unique_ptr<MSG_POST> tad_msg_etad_bnl_not_found() {
    return msg_make<MSG_E>(261024,
                           "Can't find instance of sources and probes.  Download a design with current Setup "
                           "Output File./ETAD_BNL_NOT_FOUND");
}

// The widths shown are those found in the device, not those the program expected. All three
// parameters are ints, so their order needs care: instance, sources, probes.
std::unique_ptr<MSG_POST> tad_msg_etad_bnl_mismatched_widths(int instance, int source_width,
                                                             int probe_width) {
    return msg_make<MSG_E>(
        261025,
        "Instance %1!d! of sources and probes does not match the configuration of the instance "
        "programmed in the device which has %2!d! source(s) and %3!d! "
        "probe(s)/ETAD_BNL_MISMATCHED_WIDTHS",
        instance, source_width, probe_width);
}
