/*
 * Carries out the three user operations on the output pins: select a bank, tristate the pins, and
 * query their state. Each one packs its arguments into a TARGET, echoes the matching Tcl commands,
 * and then runs one access through access_node(), which opens a fresh connection for it. Nothing
 * is kept between calls, so each operation finds and verifies the node anew. The echo comes before
 * the access, and its checks guard the pointers that the access uses.
 */
#include "tad_control_zev.h"

#include "message/tad_debug.h"
#include "message/tad_tcl_echo.h"
#include "tad_control_node_zev.h"

#include <kep_zevio.h>
#include <zyl_msg.h>

namespace {

// What every operation gets.
struct TARGET {
    // The pointers are borrowed from the caller and are used only during the call.
    const char* hardware_name;
    const char* device_name;
    // Only the echoed command needs the file name; the connection is made from the instance.
    const char* zev_filename;
    const ZEVIO_INSTANCE* zev_instance;
};

// Shows the command between those that open and close the control, whatever comes of it.
void echo(const TARGET& target, const std::string& command) {
    const auto& [hardware_name, device_name, zev_filename, zev_instance] = target;
    MSG_CHECK(hardware_name != NULL, "TAD");
    MSG_CHECK(device_name != NULL, "TAD");
    MSG_CHECK(zev_filename, "TAD");
    MSG_CHECK(zev_instance != NULL, "TAD");
    tad_echo_tcl_command(
        "begin_logic_analyzer_interface_control -hardware_name \"%s\" -device_name \"%s\" -file_path \"%s\"",
        tad_tcl_quoted(hardware_name).c_str(), tad_tcl_quoted(device_name).c_str(),
        tad_tcl_quoted(zev_filename).c_str());
    // Passed as an argument, since a percent sign in an instance name would otherwise be read as a
    // format.
    tad_echo_tcl_command("%s", command.c_str());
    tad_echo_tcl_command("end_logic_analyzer_interface_control");
}

std::string get_instance_option(const ZEVIO_INSTANCE* zev_instance) {
    // Checked here as well, because the option is put together before echo() gets to its own
    // checks.
    MSG_CHECK(zev_instance != NULL, "TAD");
    return " -instance_name " + tad_tcl_word(zev_instance->get_name());
}

// Runs `access` only if the node was opened and matches the instance; otherwise the error of
// open() is the result. The node is local, so its destructor closes the connection on either path.
template <class ACCESS> TAD_ZEV_ERROR_CODE access_node(const TARGET& target, ACCESS access) {
    TAD_CONTROL_NODE_ZEV node(*target.zev_instance);
    const TAD_ZEV_ERROR_CODE error = node.open(target.hardware_name, target.device_name);
    // This relies on success being the zero value of the error code.
    return error ? error : access(node);
}

void trace_result(const char* subject, TAD_ZEV_ERROR_CODE error) {
    if (error)
        tad_debug("ZEV: %s is completed unsuccessfully (error code: %d)", subject, error);
    else
        tad_debug("ZEV: %s is completed successfully", subject);
}

} // namespace

TAD_ZEV_ERROR_CODE TAD_CONTROL_ZEV::change_bank(const char* hardware_name, const char* device_name,
                                                const char* zev_filename, const ZEVIO_INSTANCE* zev_instance,
                                                std::uint32_t bank_index) {
    const TARGET target = {hardware_name, device_name, zev_filename, zev_instance};
    echo(target, "change_bank_to_output_pin" + get_instance_option(zev_instance) + " -bank_index " +
                     std::to_string(bank_index));
    tad_debug("ZEV: change to bank %u", bank_index);
    // The false asks for driven pins, so selecting a bank also ends an earlier tristate.
    const TAD_ZEV_ERROR_CODE error =
        access_node(target, [&](TAD_CONTROL_NODE_ZEV& node) { return node.write_bank(bank_index, false); });
    trace_result("the change", error);
    return error;
}

TAD_ZEV_ERROR_CODE TAD_CONTROL_ZEV::tristate_output_pin(const char* hardware_name, const char* device_name,
                                                        const char* zev_filename,
                                                        const ZEVIO_INSTANCE* zev_instance) {
    const TARGET target = {hardware_name, device_name, zev_filename, zev_instance};
    echo(target, "tristate_output_pin" + get_instance_option(zev_instance));
    tad_debug("ZEV: tristate the output pins.");
    // One write carries both the bank and the pin control, so tristating selects bank 0 and the
    // earlier selection is lost. To get it back, change_bank() has to be called with its index.
    const TAD_ZEV_ERROR_CODE error =
        access_node(target, [](TAD_CONTROL_NODE_ZEV& node) { return node.write_bank(0, true); });
    trace_result("the change", error);
    return error;
}

TAD_ZEV_ERROR_CODE
TAD_CONTROL_ZEV::get_current_output_pin_state(const char* hardware_name, const char* device_name,
                                              const char* zev_filename, const ZEVIO_INSTANCE* zev_instance,
                                              std::uint32_t* bank_index, bool* is_tristated) {
    // Both results are required. They are set to bank 0 and not tristated first, and read_bank()
    // stores into them only after a successful access, so a caller sees these defaults after a
    // failure.
    MSG_CHECK(bank_index != NULL, "TAD");
    MSG_CHECK(is_tristated != NULL, "TAD");
    *bank_index = 0;
    *is_tristated = false;
    const TARGET target = {hardware_name, device_name, zev_filename, zev_instance};
    echo(target, "get_current_state_of_output_pin" + get_instance_option(zev_instance));
    tad_debug("ZEV: Query current output pin state.");
    const TAD_ZEV_ERROR_CODE error = access_node(
        target, [&](TAD_CONTROL_NODE_ZEV& node) { return node.read_bank(bank_index, is_tristated); });
    tad_debug("ZEV: current active bank is %u; output is %s tristated.", *bank_index,
              *is_tristated ? "" : "not");
    trace_result("change", error);
    return error;
}
