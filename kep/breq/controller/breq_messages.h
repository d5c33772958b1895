/*
 * Ties the numbers and texts of the editor's messages to the classes that carry them and the
 * argument types they take. Each message constant is a small callable object: a call hands number,
 * text and arguments to msg_make and returns a message that the caller owns, while get_text()
 * yields the words alone. Numbers do not follow the order of declaration, so a new one has to be
 * compared with the whole list. The numbers registered in breq_messages.cpp are written out there
 * a second time, so changing one of those means changing both places.
 */
#pragma once

#include <fio_failure.h>
#include <memory>
#include <msg_make.h>
#include <string>
#include <string_view>

// A message of the editor's catalogue. Calling it with its arguments makes the message, to be posted or
// prompted: breq_msg_obreq_no_name()->prompt().
template <class MESSAGE, class... ARGS> class BREQ_MESSAGE {
public:
    // Keeps the pointer and not the characters, so the format has to outlive the object, as a
    // string literal does. Being constexpr, it lets the constants below be ready before any
    // start-up code runs, whatever the order of the source files.
    constexpr BREQ_MESSAGE(unsigned id, const char* format)
        : m_id(id)
        , m_format(format) {}

    // ARGS fixes how many arguments a call takes and of which types. The placeholders have to be
    // kept in step with it by hand: they count from 1 in the order of ARGS, %1!s! stands for a
    // const char* and %1!d! for an int. A std::string therefore goes in through c_str().
    std::unique_ptr<MESSAGE> operator()(ARGS... arguments) const {
        return msg_make<MESSAGE>(m_id, m_format, arguments...);
    }

    // Does not identify a constant by itself, as two of those below share the number 268067.
    constexpr unsigned get_id() const { return m_id; }

    // What the message says, for a place that shows it as a text of its own: also when the user has
    // suppressed the message. Placeholders stay as they are.
    std::string get_text() const {
        // Cuts at the last slash, which is the separator as long as the symbolic id contains none:
        // "Not running/IBREQ_NOT_RUNNING" gives "Not running". A slash within the words survives.
        // If there is no slash at all, rfind returns npos and the whole format counts as text.
        const std::string_view format = m_format;
        return std::string(format.substr(0, format.rfind('/')));
    }

private:
    unsigned m_id;
    const char* m_format; // the text, a slash and the symbolic id
};

// For a message about a file that could not be written: its name, and why.
inline std::string breq_name_unwritten(const std::string& path) {
    // The blank comes first because the formats leave none before their placeholder. "Cannot save
    // file%1!s!." thus becomes Cannot save file "a.wdk" followed by the reason, and with an empty
    // argument it closes up to "Cannot save file.".
    return " \"" + path + '"' + fio_get_failure(path);
}

// A question that the Enter key answers with No, as a Yes loses something for good.
class BREQ_CAREFUL_QUESTION : public MSG_PROMPT {
public:
    // MSG_VALUE_NO is both the first value listed and the default, so a caller should go on only
    // for MSG_VALUE_YES.
    explicit BREQ_CAREFUL_QUESTION(MSG_REPORT* report = nullptr)
        : MSG_PROMPT(report, {MSG_VALUE_NO, MSG_VALUE_YES}, MSG_VALUE_NO) {}
};

// This number and the next lie outside the 268000 block that the other messages use. The two
// differ in effect: here the file was opened and the user is only informed, whereas 11975 says
// that the file can't be opened until its namesake is closed.
inline constexpr BREQ_MESSAGE<MSG_O_REMARK> breq_msg_obreq_auto_rename_stripped{
    11974, "You opened a Wendrak II file of which the content was automatically stripped by the Kettric II "
           "software after a compilation.  The file name is restored back to its original name when you "
           "saved this file/OBREQ_AUTO_RENAME_STRIPPED"};
inline constexpr BREQ_MESSAGE<MSG_O> breq_msg_obreq_auto_rename_stripped_err{
    11975, "The file with the same name is already open.  Close the open file before opening this "
           "file/OBREQ_AUTO_RENAME_STRIPPED_ERR"};
// Names its own cause, a target that is open in the main software, so it takes no argument for the
// file or the reason as 268001 does.
inline constexpr BREQ_MESSAGE<MSG_O> breq_msg_obreq_save_to_open_file{
    268000, "Cannot save to the file that is currently open in the Kettric II software.  This file is not "
            "saved.  Please save as a different file name./OBREQ_SAVE_TO_OPEN_FILE"};
// With breq_name_unwritten(), or nothing.
inline constexpr BREQ_MESSAGE<MSG_O, const char*> breq_msg_obreq_cannot_save{
    268001, "Cannot save file%1!s!.  Please save as a different file name or to a different "
            "path./OBREQ_CANNOT_SAVE"};
// Head of a list: "the following nodes" makes sense only if item messages such as 268007 come
// after it. The heads 268002 to 268004 are warnings and their items are informational, a
// difference that the ranges in breq_messages.cpp repeat.
inline constexpr BREQ_MESSAGE<MSG_W> breq_msg_wbreq_invalid_wendrak_node_assignment_list{
    268002, "The following post-fitting nodes may not be tappable because incremental compilation is not "
            "enabled for the project./WBREQ_INVALID_WENDRAK_NODE_ASSIGNMENT_LIST"};
inline constexpr BREQ_MESSAGE<MSG_W> breq_msg_wbreq_pre_synthesis_invalid_partition_list{
    268003, "The netlist type of the partitions of the following nodes should be set to Source "
            "File./WBREQ_PRE_SYNTHESIS_INVALID_PARTITION_LIST"};
inline constexpr BREQ_MESSAGE<MSG_W> breq_msg_wbreq_post_fitting_invalid_partition_list{
    268004, "The netlist type of the partitions of the following nodes should be set to Post-Fit, Post-Fit "
            "(Strict), or Post-Fit (Import-based)./WBREQ_POST_FITTING_INVALID_PARTITION_LIST"};
// The argument is the bare path, as the quotes are already in the format.
inline constexpr BREQ_MESSAGE<MSG_O, const char*> breq_msg_obreq_invalid_sof_file_to_embed{
    268005, "Cannot attach Setup Output File \"%1!s!\" -- file does not exist or cannot be "
            "read/OBREQ_INVALID_SOF_FILE_TO_EMBED"};
inline constexpr BREQ_MESSAGE<MSG_O> breq_msg_obreq_error_extract_embedded_sof_file{
    268006, "Cannot extract Setup Output File. Attached SOF in Wendrak II File is corrupt, or you do not "
            "have permission to write to SOF./OBREQ_ERROR_EXTRACT_EMBEDDED_SOF_FILE"};
// Names a single node, so a list of three nodes takes the head 268002 and three of these.
inline constexpr BREQ_MESSAGE<MSG_I, const char*> breq_msg_ibreq_invalid_wendrak_node_assignment_item{
    268007, "Node \"%1!s!\"/IBREQ_INVALID_WENDRAK_NODE_ASSIGNMENT_ITEM"};
// The trigger's number comes first and the instance second: 2 and "main" read as Advanced Trigger
// 2 in instance "main". The number appears exactly as it is passed, so the caller settles whether
// counting starts at 0 or 1.
inline constexpr BREQ_MESSAGE<MSG_O_REMARK, int, const char*> breq_msg_obreq_error_in_advanced_trigger{
    268008, "Advanced Trigger %1!d! in instance \"%2!s!\" is incomplete or has an error that can cause "
            "compilation errors/OBREQ_ERROR_IN_ADVANCED_TRIGGER"};
inline constexpr BREQ_MESSAGE<MSG_I, const char*> breq_msg_ibreq_pre_synthesis_node_assignment_item{
    268009, "Post-fitting node \"%1!s!\"/IBREQ_PRE_SYNTHESIS_NODE_ASSIGNMENT_ITEM"};
// Sums up for a prompt what the head 268002 and its items spell out. It sends the user to the
// Messages window, so those have to be posted as well for the reference to lead anywhere. In the
// same way 268011 goes with the head 268003, and 268012 with 268004.
inline constexpr BREQ_MESSAGE<MSG_O_REMARK> breq_msg_obreq_invalid_post_fitting_node_assignments{
    268010,
    "Post-fitting nodes may not be tappable because incremental compilation is not enabled for the project.  "
    "See the Messages window for more information./OBREQ_INVALID_POST_FITTING_NODE_ASSIGNMENTS"};
inline constexpr BREQ_MESSAGE<MSG_O_REMARK> breq_msg_obreq_pre_synthesis_invalid_partition_assignments{
    268011, "Pre-synthesis nodes should be added to partitions with a netlist type of Source File.  See the "
            "Messages window for more information./OBREQ_PRE_SYNTHESIS_INVALID_PARTITION_ASSIGNMENTS"};
inline constexpr BREQ_MESSAGE<MSG_O_REMARK> breq_msg_obreq_post_fitting_invalid_partition_assignments{
    268012, "Post-fitting nodes should be added to partitions with a netlist type of Post-Fit, Post-Fit "
            "(Strict), or Post-Fit (Import-based).  See the Messages window for more "
            "information./OBREQ_POST_FITTING_INVALID_PARTITION_ASSIGNMENTS"};
// Item for the head 268003, while 268014 is the one for 268004. The kind of node is part of the
// fixed words, so picking the other constant would misdescribe the node even with the right name
// as argument.
inline constexpr BREQ_MESSAGE<MSG_I, const char*> breq_msg_ibreq_pre_synthesis_invalid_partition_item{
    268013, "Pre-synthesis node \"%1!s!\"/IBREQ_PRE_SYNTHESIS_INVALID_PARTITION_ITEM"};
inline constexpr BREQ_MESSAGE<MSG_I, const char*> breq_msg_ibreq_post_fitting_invalid_partition_item{
    268014, "Post-fitting node \"%1!s!\"/IBREQ_POST_FITTING_INVALID_PARTITION_ITEM"};
// Announces a consequence as well as the cause: it is true only where a pin is generated in place
// of the missing clock.
inline constexpr BREQ_MESSAGE<MSG_O_REMARK> breq_msg_obreq_missing_wendrak_clock_assignment_item{
    268015, "No node assigned as clock signal -- pin generated for clock "
            "signal/OBREQ_MISSING_WENDRAK_CLOCK_ASSIGNMENT_ITEM"};
inline constexpr BREQ_MESSAGE<MSG_O, const char*> breq_msg_obreq_invalid_wendrak_trigger_out_assignment_item{
    268016, "Cannot use node \"%1!s!\" as a Trigger Out "
            "signal/OBREQ_INVALID_WENDRAK_TRIGGER_OUT_ASSIGNMENT_ITEM"};
inline constexpr BREQ_MESSAGE<MSG_O> breq_msg_obreq_cant_close_wdk_file{
    268017, "Cannot perform action -- Wendrak II Logic Analyzer data acquisition is in "
            "progress/OBREQ_CANT_CLOSE_WDK_FILE"};
inline constexpr BREQ_MESSAGE<MSG_O> breq_msg_obreq_cant_delete_instance{
    268018, "Cannot delete an instance while acquisition is in progress/OBREQ_CANT_DELETE_INSTANCE"};
// An instance from older software leaves a choice, so this is a question, whereas one from newer
// software gets the plain statement 268020. The advice to copy the file has to be read before the
// answer, as the updated file no longer serves an output file of the previous version.
inline constexpr BREQ_MESSAGE<MSG_YN_OFFER> breq_msg_ynbreq_update_version{
    268019, "Wendrak II File contains an instance created in a previous version of the Kettric II software. "
            "You must update it to compile the current project with the WDK File. If you need to acquire "
            "data from the Setup Output File generated in a previous version, make a copy of the file.  Do "
            "you want to update the file?/YNBREQ_UPDATE_VERSION"};
inline constexpr BREQ_MESSAGE<MSG_O> breq_msg_obreq_newer_version{
    268020, "Wendrak II File contains an instance created in a newer version of the Kettric II software. You "
            "must use a newer version of the Kettric II software to open this file./OBREQ_NEWER_VERSION"};
// The words say that the duplicate is being removed, so they hold only if the caller drops one of
// the two uses of the signal.
inline constexpr BREQ_MESSAGE<MSG_O, const char*> breq_msg_obreq_clk_conflict{
    268021, "Cannot define signal \"%1!s!\" as both clock signal and Wendrak II signal -- removing "
            "duplicate/OBREQ_CLK_CONFLICT"};
// The argument is the width that the value has to fit into, not the width that it has. With 4, the
// value 15 (1111) still fits, while 16 (10000) needs a fifth bit and is a case for this message.
inline constexpr BREQ_MESSAGE<MSG_O, int> breq_msg_obreq_conversion_over_bounds{
    268022, "Value exceeds %1!d! bit(s) long when converted to binary/OBREQ_CONVERSION_OVER_BOUNDS"};
inline constexpr BREQ_MESSAGE<MSG_O> breq_msg_obreq_no_name{268023,
                                                            "Mnemonic table must have a name/OBREQ_NO_NAME"};
// 268023 concerns the table itself, this one and 268025 a row in it. Name and value of a row have
// separate messages, so that the user learns which of them is empty.
inline constexpr BREQ_MESSAGE<MSG_O> breq_msg_obreq_no_mnemonic_name{
    268024, "Mnemonic table entry must contain mnemonic name/OBREQ_NO_MNEMONIC_NAME"};
inline constexpr BREQ_MESSAGE<MSG_O> breq_msg_obreq_no_value{
    268025, "Mnemonic entry must contain a value/OBREQ_NO_VALUE"};
inline constexpr BREQ_MESSAGE<MSG_O> breq_msg_obreq_nothing_to_delete{
    268026, "Cannot delete -- no tables exist/OBREQ_NOTHING_TO_DELETE"};
// There is no blank before the placeholder because breq_name_unwritten() brings one along. An
// empty argument leaves just "Cannot create List File".
inline constexpr BREQ_MESSAGE<MSG_O, const char*> breq_msg_obreq_list_not_written{
    268027, "Cannot create List File%1!s!/OBREQ_LIST_NOT_WRITTEN"};
// The short status texts that begin here contain no placeholders, so get_text() returns them ready
// for display. The numbers 268028 to 268058 are registered as one informational range, which would
// have to be split if one of them were given to a message of another class.
inline constexpr BREQ_MESSAGE<MSG_I> breq_msg_ibreq_no_instances{268028,
                                                                 "Create an instance/IBREQ_NO_INSTANCES"};
inline constexpr BREQ_MESSAGE<MSG_I> breq_msg_ibreq_no_nodes{
    268029, "Add nodes to the current instance/IBREQ_NO_NODES"};
inline constexpr BREQ_MESSAGE<MSG_I> breq_msg_ibreq_invalid_jtag_configuration{
    268030, "Invalid JTAG configuration/IBREQ_INVALID_JTAG_CONFIGURATION"};
inline constexpr BREQ_MESSAGE<MSG_I> breq_msg_ibreq_ready_to_acquire{
    268031, "Ready to acquire/IBREQ_READY_TO_ACQUIRE"};
inline constexpr BREQ_MESSAGE<MSG_I> breq_msg_ibreq_not_running{268032, "Not running/IBREQ_NOT_RUNNING"};
// Reads exactly like 268051 among the JTAG texts. Code that has to tell the two apart needs the
// number, not the words.
inline constexpr BREQ_MESSAGE<MSG_I> breq_msg_ibreq_acquisition_in_progress{
    268033, "Acquisition in progress/IBREQ_ACQUISITION_IN_PROGRESS"};
inline constexpr BREQ_MESSAGE<MSG_I> breq_msg_ibreq_compile_design{
    268034, "Compile the project to continue/IBREQ_COMPILE_DESIGN"};
inline constexpr BREQ_MESSAGE<MSG_I> breq_msg_ibreq_reroute_design{
    268035, "Reroute the design to continue/IBREQ_REROUTE_DESIGN"};
inline constexpr BREQ_MESSAGE<MSG_I> breq_msg_ibreq_program_device{
    268036, "Program the device to continue/IBREQ_PROGRAM_DEVICE"};
// Stands with its siblings but is numbered 268140, outside their block, and therefore has a range
// of its own in breq_messages.cpp.
inline constexpr BREQ_MESSAGE<MSG_I> breq_msg_ibreq_complete_condition{
    268140, "Complete the trigger condition to continue/IBREQ_COMPLETE_CONDITION"};
// Takes the condition first and the instance second. Both are strings, so swapped arguments would
// compile and merely read wrongly. 268140 and 268143 report the same state briefly and without
// names, for places where only a few words fit.
inline constexpr BREQ_MESSAGE<MSG_O, const char*, const char*> breq_msg_obreq_incomplete_condition{
    268141, "\"%1!s!\" in instance \"%2!s!\" is incomplete or has an error.  Complete it before you run the "
            "logic analyzer./OBREQ_INCOMPLETE_CONDITION"};
inline constexpr BREQ_MESSAGE<MSG_O> breq_msg_obreq_changed_session{
    268142, "The session was changed elsewhere: open it again/OBREQ_CHANGED_SESSION"};
inline constexpr BREQ_MESSAGE<MSG_I> breq_msg_ibreq_other_session{
    268144, "The project does not compile this session/IBREQ_OTHER_SESSION"};
inline constexpr BREQ_MESSAGE<MSG_I> breq_msg_ibreq_no_samples{268148,
                                                               "The device has no samples/IBREQ_NO_SAMPLES"};
inline constexpr BREQ_MESSAGE<MSG_I> breq_msg_ibreq_earlier_capture{
    268150, "Stopped: earlier capture/IBREQ_EARLIER_CAPTURE"};
inline constexpr BREQ_MESSAGE<MSG_I> breq_msg_ibreq_waiting_for_clock{
    268037, "Waiting for clock/IBREQ_WAITING_FOR_CLOCK"};
inline constexpr BREQ_MESSAGE<MSG_I> breq_msg_ibreq_acquiring_pre_trigger_data{
    268038, "Acquiring pre-trigger data/IBREQ_ACQUIRING_PRE_TRIGGER_DATA"};
inline constexpr BREQ_MESSAGE<MSG_I> breq_msg_ibreq_acquiring_post_trigger_data{
    268039, "Acquiring post-trigger data/IBREQ_ACQUIRING_POST_TRIGGER_DATA"};
inline constexpr BREQ_MESSAGE<MSG_I> breq_msg_ibreq_offloading_data{
    268040, "Offloading acquired data/IBREQ_OFFLOADING_DATA"};
inline constexpr BREQ_MESSAGE<MSG_I> breq_msg_ibreq_waiting_for_trigger{
    268041, "Waiting for trigger/IBREQ_WAITING_FOR_TRIGGER"};
// The five power-up texts mirror 268037 to 268041, but not at a fixed distance. The clock text
// goes from 268037 to 268042, the trigger text from 268041 to 268043, and those for pre-trigger,
// post-trigger and offloading from 268038 to 268040 over to 268044 to 268046. Choosing between
// them takes a case for each: adding 5 to the number would be right for the clock and wrong for
// the other four.
inline constexpr BREQ_MESSAGE<MSG_I> breq_msg_ibreq_powerup_waiting_for_clock{
    268042, "Power-up trigger waiting for clock/IBREQ_POWERUP_WAITING_FOR_CLOCK"};
inline constexpr BREQ_MESSAGE<MSG_I> breq_msg_ibreq_powerup_waiting_for_trigger{
    268043, "Waiting for power-up trigger/IBREQ_POWERUP_WAITING_FOR_TRIGGER"};
inline constexpr BREQ_MESSAGE<MSG_I> breq_msg_ibreq_powerup_acquiring_pre_trigger_data{
    268044, "Acquiring power-up pre-trigger data/IBREQ_POWERUP_ACQUIRING_PRE_TRIGGER_DATA"};
inline constexpr BREQ_MESSAGE<MSG_I> breq_msg_ibreq_powerup_acquiring_post_trigger_data{
    268045, "Acquiring power-up post-trigger data/IBREQ_POWERUP_ACQUIRING_POST_TRIGGER_DATA"};
inline constexpr BREQ_MESSAGE<MSG_I> breq_msg_ibreq_powerup_offloading_data{
    268046, "Offloading acquired power-up data/IBREQ_POWERUP_OFFLOADING_DATA"};
inline constexpr BREQ_MESSAGE<MSG_I> breq_msg_ibreq_trigger_in_met{
    268047, "Trigger in conditions met/IBREQ_TRIGGER_IN_MET"};
inline constexpr BREQ_MESSAGE<MSG_I> breq_msg_ibreq_trigger_level{268048,
                                                                  "Trigger level met/IBREQ_TRIGGER_LEVEL"};
// From here to 268058 the texts are about the JTAG chain and its devices. Only 268058 also tells
// the user what to do, in a second sentence that get_text() returns along with the first.
inline constexpr BREQ_MESSAGE<MSG_I> breq_msg_ibreq_waiting_for_jtag{
    268049, "Waiting for JTAG/IBREQ_WAITING_FOR_JTAG"};
inline constexpr BREQ_MESSAGE<MSG_I> breq_msg_ibreq_jtag_ready{268050, "JTAG ready/IBREQ_JTAG_READY"};
inline constexpr BREQ_MESSAGE<MSG_I> breq_msg_ibreq_jtag_running{
    268051, "Acquisition in progress/IBREQ_JTAG_RUNNING"};
inline constexpr BREQ_MESSAGE<MSG_I> breq_msg_ibreq_jtag_looking_for_devices{
    268052, "Looking for devices/IBREQ_JTAG_LOOKING_FOR_DEVICES"};
inline constexpr BREQ_MESSAGE<MSG_I> breq_msg_ibreq_jtag_programming_device{
    268053, "Programming device/IBREQ_JTAG_PROGRAMMING_DEVICE"};
inline constexpr BREQ_MESSAGE<MSG_I> breq_msg_ibreq_jtag_no_device_selected{
    268054, "No device is selected/IBREQ_JTAG_NO_DEVICE_SELECTED"};
inline constexpr BREQ_MESSAGE<MSG_I> breq_msg_ibreq_jtag_no_devices_detected{
    268055, "No devices detected/IBREQ_JTAG_NO_DEVICES_DETECTED"};
inline constexpr BREQ_MESSAGE<MSG_I> breq_msg_ibreq_jtag_selected_device_not_found{
    268056, "Selected device not found/IBREQ_JTAG_SELECTED_DEVICE_NOT_FOUND"};
inline constexpr BREQ_MESSAGE<MSG_I> breq_msg_ibreq_jtag_communication_error{
    268057, "JTAG communication error/IBREQ_JTAG_COMMUNICATION_ERROR"};
inline constexpr BREQ_MESSAGE<MSG_I> breq_msg_ibreq_jtag_communication_busy{
    268058, "JTAG is busy.  Wait until JTAG chain is available./IBREQ_JTAG_COMMUNICATION_BUSY"};
// Begins the block 268059 to 268066, which is registered as errors. The class MSG_E here and the
// type of that range have to agree, so an error with a number elsewhere needs a range of its own,
// as 268143 has.
inline constexpr BREQ_MESSAGE<MSG_E> breq_msg_ebreq_jtag_err_version_diff{
    268059, "Version not supported/EBREQ_JTAG_ERR_VERSION_DIFF"};
inline constexpr BREQ_MESSAGE<MSG_E> breq_msg_ebreq_jtag_err_version_mismatch{
    268060, "Instance version mismatch/EBREQ_JTAG_ERR_VERSION_MISMATCH"};
inline constexpr BREQ_MESSAGE<MSG_E> breq_msg_ebreq_jtag_err_no_hardware{
    268061, "Invalid JTAG hardware/EBREQ_JTAG_ERR_NO_HARDWARE"};
// The user reads "Invalid data received". The word CHANGED occurs only in the symbolic id, which
// get_text() cuts off.
inline constexpr BREQ_MESSAGE<MSG_E> breq_msg_ebreq_jtag_err_handware_changed{
    268062, "Invalid data received/EBREQ_JTAG_ERR_HANDWARE_CHANGED"};
inline constexpr BREQ_MESSAGE<MSG_E> breq_msg_ebreq_jtag_err_handware_busy{
    268063, "JTAG communication in use/EBREQ_JTAG_ERR_HANDWARE_BUSY"};
inline constexpr BREQ_MESSAGE<MSG_E> breq_msg_ebreq_jtag_err_no_kep_node{
    268064, "Instance not found/EBREQ_JTAG_ERR_NO_KEP_NODE"};
inline constexpr BREQ_MESSAGE<MSG_E> breq_msg_ebreq_jtag_err_jtag_error{
    268065, "Unexpected JTAG communication error/EBREQ_JTAG_ERR_JTAG_ERROR"};
inline constexpr BREQ_MESSAGE<MSG_E> breq_msg_ebreq_jtag_err_sof_incompatible{
    268066, "Not compatible with the device/EBREQ_JTAG_ERR_SOF_INCOMPATIBLE"};
inline constexpr BREQ_MESSAGE<MSG_E> breq_msg_ebreq_incomplete_condition{
    268143, "Trigger condition incomplete/EBREQ_INCOMPLETE_CONDITION"};
// Has its number and symbolic id in common with the constant after it, and only the words and the
// argument differ. Renumbering one of the two alone would turn one question into two.
inline constexpr BREQ_MESSAGE<BREQ_CAREFUL_QUESTION> breq_msg_ynbreq_no_undo_support{
    268067, "This modification to the Wendrak II File cannot be undone.  Do you still want to "
            "continue?/YNBREQ_NO_UNDO_SUPPORT"};
// The same question with the quoted names of the instances that go.
inline constexpr BREQ_MESSAGE<BREQ_CAREFUL_QUESTION, const char*> breq_msg_ynbreq_delete_instances{
    268067, "Delete %1!s!?  This modification to the Wendrak II File cannot be undone.  Do you still want to "
            "continue?/YNBREQ_NO_UNDO_SUPPORT"};
// The 2048 is part of the words and not an argument, so the text has to be edited by hand if the
// permitted number of nodes changes.
inline constexpr BREQ_MESSAGE<MSG_O> breq_msg_obreq_limit_passed{
    268068, "Specify a maximum of 2048 nodes in a Wendrak II instance/OBREQ_LIMIT_PASSED"};
inline constexpr BREQ_MESSAGE<MSG_O> breq_msg_obreq_duplicate_name{
    268069, "Ignored duplicate name/OBREQ_DUPLICATE_NAME"};
// The first argument is the name as a whole, the second the word that flow programs claim for
// themselves. "A" and "B" read as: "A" can't be the name, as "B" has a meaning of its own. The
// order matters, as both are strings.
inline constexpr BREQ_MESSAGE<MSG_O, const char*, const char*> breq_msg_obreq_unusable_name{
    268147, "\"%1!s!\" can't be the name, as \"%2!s!\" has a meaning of its own in flow "
            "programs/OBREQ_UNUSABLE_NAME"};
inline constexpr BREQ_MESSAGE<MSG_O_REMARK, const char*> breq_msg_obreq_zero_input{
    268070, "Input \"%1!s!\" is empty/OBREQ_ZERO_INPUT"};
inline constexpr BREQ_MESSAGE<MSG_O_REMARK> breq_msg_obreq_zero_instances{
    268071, "File contains no instances/OBREQ_ZERO_INSTANCES"};
inline constexpr BREQ_MESSAGE<MSG_O_REMARK, const char*> breq_msg_obreq_successful_export{
    268072, "Successfully exported data to file \"%1!s!\"/OBREQ_SUCCESSFUL_EXPORT"};
// Blames an empty data log, so it does not suit an export that failed for another reason, such as
// a file that could not be written.
inline constexpr BREQ_MESSAGE<MSG_O> breq_msg_obreq_failed_export{
    268073, "Cannot export data -- data log contains no data/OBREQ_FAILED_EXPORT"};
// True only if two things hold together: trigger inputs are incrementally routed, and all levels
// are Advanced. A single level in which the object for those nodes is connected to the Result is
// enough to make the complaint baseless.
inline constexpr BREQ_MESSAGE<MSG_O_REMARK, const char*> breq_msg_obreq_unused_post_fitting_triggers{
    268074, "One or more trigger input nodes for instance \"%1!s!\" are incrementally routed, and all "
            "Trigger Levels are set to Advanced. However, the incrementally routed trigger input nodes are "
            "not used in any of the Advanced Trigger levels. The Condition for Incrementally Routed Nodes "
            "object must be connected to the Result object in at least one Advanced Trigger "
            "level./OBREQ_UNUSED_POST_FITTING_TRIGGERS"};
// Worded as a question but of the class MSG_OC, so its answer has to be read as for 268076 and not
// as for the MSG_YN questions.
inline constexpr BREQ_MESSAGE<MSG_OC, const char*> breq_msg_ocbreq_overwrite_or_not{
    268075, "Mnemonic table \"%1!s!\" already exists. Do you want to overwrite it?/OCBREQ_OVERWRITE_OR_NOT"};
inline constexpr BREQ_MESSAGE<MSG_OC> breq_msg_ocbreq_forcing_allocate_nodes_to_manual{
    268076, "Setting trigger nodes allocated and data nodes allocated to manual to use Lock "
            "mode/OCBREQ_FORCING_ALLOCATE_NODES_TO_MANUAL"};
// One count above zero is enough. With 0 trigger nodes and 8 data nodes the demand is met, with 0
// and 0 it is not.
inline constexpr BREQ_MESSAGE<MSG_O> breq_msg_obreq_set_allocate_nodes_positive{
    268077, "Set either trigger nodes allocated or data nodes allocated to a value greater than zero to "
            "allow only incremental route changes/OBREQ_SET_ALLOCATE_NODES_POSITIVE"};
// Belongs to a search that runs backwards: having reached the start, it would go on from the end.
// 268079 is its counterpart for a forward search. If the two were swapped, the user would be
// offered a jump to the place where the search already stands.
inline constexpr BREQ_MESSAGE<MSG_YN> breq_msg_ynbreq_start_of_document_reached{
    268078, "Reached start of document. Do you want to continue searching from end of "
            "document?/YNBREQ_START_OF_DOCUMENT_REACHED"};
inline constexpr BREQ_MESSAGE<MSG_YN> breq_msg_ynbreq_end_of_document_reached{
    268079, "Reached end of document. Do you want to continue searching from start of "
            "document?/YNBREQ_END_OF_DOCUMENT_REACHED"};
inline constexpr BREQ_MESSAGE<MSG_YNC, const char*> breq_msg_yncbreq_enable_current_wendrak_file_on_save{
    268080, "Do you want to enable Wendrak II File \"%1!s!\" for the current "
            "project?/YNCBREQ_ENABLE_CURRENT_WENDRAK_FILE_ON_SAVE"};
// Says that there is no such file. 268082 is for a file that exists but whose contents make no
// sense as a session.
inline constexpr BREQ_MESSAGE<MSG_O, const char*> breq_msg_obreq_file_not_found{
    268081, "Cannot find Wendrak II File \"%1!s!\"/OBREQ_FILE_NOT_FOUND"};
inline constexpr BREQ_MESSAGE<MSG_O, const char*> breq_msg_obreq_invalid_wdk_file_structure{
    268082, "Invalid Wendrak II File \"%1!s!\"/OBREQ_INVALID_WDK_FILE_STRUCTURE"};
// The texts from here to 268102 explain the parameters of objects in an advanced trigger
// condition. For this one, shifting 1000 right by one place gives 0100 as "Logical" and 1100 as
// "Arithmetic", where the sign bit is repeated.
inline constexpr BREQ_MESSAGE<MSG_I> breq_msg_ibreq_parameter_shift_type{
    268083, "Specifies the format of the shifter. The default value is \"Logical\". The sign bit is extended "
            "for \"Arithmetic\". For a \"Logical\" right shift, zeros are always shifted into the "
            "MSB./IBREQ_PARAMETER_SHIFT_TYPE"};
// Gives only the number of places, while 268095 explains the direction. A distance of 2 turns 0011
// into 1100 to the left and into 0000 to the right.
inline constexpr BREQ_MESSAGE<MSG_I> breq_msg_ibreq_parameter_shift_distance{
    268084, "Specifies the number of positions to shift the data[] input in the direction specified by the "
            "direction port./IBREQ_PARAMETER_SHIFT_DISTANCE"};
// The value moves the result in time and leaves the logic as it is. With 0 the result follows its
// inputs within the same cycle, with 2 it belongs to the inputs of two clock cycles before. That
// is why the text mentions the other objects: they have to be delayed alike for their values to
// meet.
inline constexpr BREQ_MESSAGE<MSG_I> breq_msg_ibreq_parameter_pipeline{
    268085, "Specifies the number of clock cycles of latency associated with the result[] output. A value of "
            "zero indicates that no latency exists, and that a purely combinational function will be "
            "instantiated. You can increase performance of this parameter by specifying a value of three or "
            "less. This parameter does not change the logic function. The pipeline will be automatically "
            "applied to the rest of the objects in the advanced trigger condition during implementation of "
            "the advanced trigger condition./IBREQ_PARAMETER_PIPELINE"};
inline constexpr BREQ_MESSAGE<MSG_I> breq_msg_ibreq_parameter_comparison_type{
    268086, "Specifies the comparison type used when comparing inputs. For example, Greater Than defines "
            "input a > input b./IBREQ_PARAMETER_COMPARISON_TYPE"};
// The same bits can compare differently: 1111 is 15 when unsigned and -1 when signed, so "greater
// than 0001" holds in the first case and fails in the second.
inline constexpr BREQ_MESSAGE<MSG_I> breq_msg_ibreq_parameter_signed_comparison_type{
    268087, "Specifies whether the inputs to the comparison will be signed or unsigned "
            "integers./IBREQ_PARAMETER_SIGNED_COMPARISON_TYPE"};
// Some characters are synonyms, 1 with H and 0 with L. R, F and E look at a change and not at a
// level, so they need the preceding sample too, and E accepts what either R or F accepts. The
// pattern 1XR asks for a high bit, ignores the next one and waits for a rise on the last.
inline constexpr BREQ_MESSAGE<MSG_I> breq_msg_ibreq_parameter_pattern{
    268088, "Specifies the pattern used to compare with inputs. Create patterns using the following legal "
            "characters: 1=High, 0=Low, H=High, L=Low, R=Rising Edge, F=Falling Edge, E=Either Edge, X=Don't "
            "Care./IBREQ_PARAMETER_PATTERN"};
// Works together with 268092: the digits 10 entered as the bus value mean 2 in binary, 10 in
// decimal and 16 in hexadecimal.
inline constexpr BREQ_MESSAGE<MSG_I> breq_msg_ibreq_parameter_bus_display_format{
    268089, "Specifies the radix of the Bus Value parameter setting./IBREQ_PARAMETER_BUS_DISPLAY_FORMAT"};
// Take three connected objects that carry 1, 0 and 0 from top to bottom. With LSB to MSB the
// topmost is bit 0 and the bus value is 1. In the opposite order the topmost is bit 2 and the
// value is 4.
inline constexpr BREQ_MESSAGE<MSG_I> breq_msg_ibreq_parameter_bit_order{
    268090, "Specifies the bit order used to concatenate the bus value. The bit order is from top to bottom "
            "among the objects connected to the Bus object in the Advanced Trigger Condition Editor. For "
            "example, the LSB to MSB setting specifies that the top-most, first bit connected to the Bus "
            "object in the Advanced Trigger Condition Editor is the least significant "
            "bit./IBREQ_PARAMETER_BIT_ORDER"};
// Counts backwards in acquisition clock cycles: in cycle 10, a delay of 2 yields the value that
// the signal had in cycle 8.
inline constexpr BREQ_MESSAGE<MSG_I> breq_msg_ibreq_parameter_data_delay{
    268091, "Specifies the number of acquisition clock cycles prior to the current acquisition clock cycle "
            "to sample the value of the signal./IBREQ_PARAMETER_DATA_DELAY"};
inline constexpr BREQ_MESSAGE<MSG_I> breq_msg_ibreq_parameter_bus_value{
    268092, "Specifies the bus value. The radix of the bus value can be specified using the Bus Radix "
            "parameter./IBREQ_PARAMETER_BUS_VALUE"};
inline constexpr BREQ_MESSAGE<MSG_I> breq_msg_ibreq_parameter_bus_name{
    268093,
    "Specifies the original node name of the bus generated by the Compiler./IBREQ_PARAMETER_BUS_NAME"};
inline constexpr BREQ_MESSAGE<MSG_I> breq_msg_ibreq_parameter_bit_value{
    268094, "Specifies the bit value./IBREQ_PARAMETER_BIT_VALUE"};
inline constexpr BREQ_MESSAGE<MSG_I> breq_msg_ibreq_parameter_shift_direction{
    268095, "Specifies the direction to shift the data[] input. Left specifies a shift towards the MSB. "
            "Right specifies a shift towards the LSB./IBREQ_PARAMETER_SHIFT_DIRECTION"};
inline constexpr BREQ_MESSAGE<MSG_I> breq_msg_ibreq_parameter_bitwise_operator_type{
    268096, "Specifies the bitwise operator type./IBREQ_PARAMETER_BITWISE_OPERATOR_TYPE"};
inline constexpr BREQ_MESSAGE<MSG_I> breq_msg_ibreq_parameter_logical_operator_type{
    268097, "Specifies the logical operator type./IBREQ_PARAMETER_LOGICAL_OPERATOR_TYPE"};
// In the usual sense of hardware description languages, a reduction combines the bits of one
// operand, so AND over 1100 gives 0. The bitwise operators of 268096 pair up the bits of two
// operands, 1100 AND 1010 being 1000, and the logical ones of 268097 take each operand as true or
// false, which gives 1.
inline constexpr BREQ_MESSAGE<MSG_I> breq_msg_ibreq_parameter_reduction_operator_type{
    268098, "Specifies the reduction operator type./IBREQ_PARAMETER_REDUCTION_OPERATOR_TYPE"};
// The types differ in what they count on the same input. The samples 0 1 1 0 1 contain two changes
// from low to high, so "State" arrives at 2, although three of the samples are high.
inline constexpr BREQ_MESSAGE<MSG_I> breq_msg_ibreq_parameter_counter_type{
    268099, "Specifies the type of counter in the Advanced Trigger condition. The default type is \"Event\". "
            "The \"Continuous\" counter type counts consecutive high values. The \"Event\" counter type "
            "counts sequential high values. The \"State\" counter type counts low to high "
            "transitions./IBREQ_PARAMETER_COUNTER_TYPE"};
// Speaks of a number of events and not of bits, although the symbolic id says WIDTH. The upper
// limit 2^31-1 is 2147483647, the largest signed 32-bit integer.
inline constexpr BREQ_MESSAGE<MSG_I> breq_msg_ibreq_parameter_counter_width{
    268100, "This message specifies the maximum number of events that can be specified for the Counter Value "
            "setting. The maximum number of events must be between 1 and 2^31-1. The default value is "
            "255./IBREQ_PARAMETER_COUNTER_WIDTH"};
// Bounded by the setting that 268100 describes. The two defaults fit together, as 1 does not
// exceed 255, but lowering the maximum later can leave a value above it.
inline constexpr BREQ_MESSAGE<MSG_I> breq_msg_ibreq_parameter_counter_value{
    268101, "Specifies the number of events that must occur before the Counter object triggers. The default "
            "value is 1. The Counter Value setting cannot exceed the Max Counter Value "
            "setting./IBREQ_PARAMETER_COUNTER_VALUE"};
inline constexpr BREQ_MESSAGE<MSG_I> breq_msg_ibreq_parameter_counter_hold{
    268102, "Specifies whether or not the output stays high after reaching the maximum counter "
            "value./IBREQ_PARAMETER_COUNTER_HOLD"};
inline constexpr BREQ_MESSAGE<MSG_O> breq_msg_obreq_wendrak_not_supported{
    268103, "Wendrak II is not supported for the currently selected device/OBREQ_WENDRAK_NOT_SUPPORTED"};
// First of three reasons why the same command was not completed: here the names of the nodes are
// not known yet. 268106 means that the selected IP is not in the design, and 268105 that the nodes
// themselves could not be added. Only this one tells the user what to run first.
inline constexpr BREQ_MESSAGE<MSG_O> breq_msg_obreq_plugin_missing_node_names{
    268104, "The Add Nodes with Plug-In command could not be completed because you need to run an Analysis "
            "and Elaboration first./OBREQ_PLUGIN_MISSING_NODE_NAMES"};
inline constexpr BREQ_MESSAGE<MSG_O> breq_msg_obreq_plugin_add_nodes_failed{
    268105, "The Add Nodes with Plug-In command could not be completed because the nodes couldn't be added "
            "to the current design./OBREQ_PLUGIN_ADD_NODES_FAILED"};
inline constexpr BREQ_MESSAGE<MSG_O> breq_msg_obreq_plugin_missing_hierarchy{
    268106, "The Add Nodes with Plug-In command could not be completed because the selected IP could not be "
            "found in the current design./OBREQ_PLUGIN_MISSING_HIERARCHY"};
// Reports a partial result: the members are left out and the bus has to be selected itself.
inline constexpr BREQ_MESSAGE<MSG_O> breq_msg_obreq_plugin_mem_nodes_exclusion{
    268107, "The selected member nodes of the bus added with Plug-In command are excluded from this "
            "operation.  Please select a bus node of this type only./OBREQ_PLUGIN_MEM_NODES_EXCLUSION"};
// Refers to system messages about the affected entries, which are the warnings 268109. Without
// them the user would find nothing where this text sends him.
inline constexpr BREQ_MESSAGE<MSG_O_REMARK> breq_msg_obreq_old_incremental_route_used{
    268108, "The incremental routing feature is used in this WDK file.  The current release of the Kettric "
            "II software no longer supports this feature.  If the WDK file contains log entries, please read "
            "the system message for all entries affected./OBREQ_OLD_INCREMENTAL_ROUTE_USED"};
// Names one affected entry by instance, signal set and trigger, in this order. As the three are
// all strings, the compiler would accept them in another. It has a registered range of its own,
// while the prompt 268108 has none.
inline constexpr BREQ_MESSAGE<MSG_W, const char*, const char*, const char*>
    breq_msg_wbreq_old_incremental_route_used_sys{
        268109,
        "The incremental routing feature is used in the instance: %1!s!, the signal set: %2!s!, and the "
        "trigger: %3!s!.  The current release of the Kettric II software no longer supports this "
        "feature./WBREQ_OLD_INCREMENTAL_ROUTE_USED_SYS"};
// Find Bus Value has three ways to come back empty-handed, and each needs a different reaction: no
// bus was selected, the bus has no data (268111), or the data does not contain the value (268112).
inline constexpr BREQ_MESSAGE<MSG_O> breq_msg_obreq_find_bus_value_no_bus_selected{
    268110, "Please select a bus before using the Find Bus Value "
            "command./OBREQ_FIND_BUS_VALUE_NO_BUS_SELECTED"};
inline constexpr BREQ_MESSAGE<MSG_O> breq_msg_obreq_find_bus_value_no_bus_data{
    268111, "Bus data not found./OBREQ_FIND_BUS_VALUE_NO_BUS_DATA"};
inline constexpr BREQ_MESSAGE<MSG_O> breq_msg_obreq_find_bus_value_not_found{
    268112, "Bus value not found./OBREQ_FIND_BUS_VALUE_NOT_FOUND"};
// Starts a group of five for pre-synthesis nodes: a question for the Top partition, one for other
// partitions, a head and an item for what was set, and a failure. The group for post-fitting nodes
// repeats it exactly 5 higher, so 268113 corresponds to 268118 and 268117 to 268122.
inline constexpr BREQ_MESSAGE<MSG_YN_OFFER> breq_msg_ynbreq_pre_synthesis_invalid_top_partition_assignment{
    268113, "Do you want to set the netlist type of the Top partition to Source File since you are adding "
            "pre-synthesis nodes? See the Messages window for more "
            "information./YNBREQ_PRE_SYNTHESIS_INVALID_TOP_PARTITION_ASSIGNMENT"};
inline constexpr BREQ_MESSAGE<MSG_YN_OFFER> breq_msg_ynbreq_pre_synthesis_invalid_partition_assignments{
    268114, "Do you want to set the netlist type of the corresponding partition to Source File since you are "
            "adding pre-synthesis nodes? See the Messages window for more "
            "information./YNBREQ_PRE_SYNTHESIS_INVALID_PARTITION_ASSIGNMENTS"};
// Reports a change that has been made, unlike the head 268003, which asks for the change. It is
// therefore informational and not a warning, and its nodes follow as 268116.
inline constexpr BREQ_MESSAGE<MSG_I> breq_msg_ibreq_pre_synthesis_valid_partition_list{
    268115, "The netlist type of the partitions of the following nodes have been set to Source "
            "File./IBREQ_PRE_SYNTHESIS_VALID_PARTITION_LIST"};
inline constexpr BREQ_MESSAGE<MSG_I, const char*> breq_msg_ibreq_pre_synthesis_valid_partition_item{
    268116, "Pre-synthesis node \"%1!s!\"/IBREQ_PRE_SYNTHESIS_VALID_PARTITION_ITEM"};
// Points to the Messages window for details, so the cause has to be posted there as well.
inline constexpr BREQ_MESSAGE<MSG_O> breq_msg_obreq_pre_synthesis_partition_not_supported{
    268117, "Could not set the netlist type of the corresponding partition to Source File. See the Messages "
            "window for more information./OBREQ_PRE_SYNTHESIS_PARTITION_NOT_SUPPORTED"};
// Names Post-Fit alone, while the report 268120 also allows for Post-Fit (Import-based). The
// result can thus differ from the type that the question mentions.
inline constexpr BREQ_MESSAGE<MSG_YN_OFFER> breq_msg_ynbreq_post_fitting_invalid_top_partition_assignment{
    268118, "Do you want to set the Netlist Type of the Top partition to Post-Fit since you are adding "
            "post-fitting nodes? See the Messages window for more "
            "information./YNBREQ_POST_FITTING_INVALID_TOP_PARTITION_ASSIGNMENT"};
inline constexpr BREQ_MESSAGE<MSG_YN_OFFER> breq_msg_ynbreq_post_fitting_invalid_partition_assignments{
    268119, "Do you want to set the Netlist Type of the corresponding partition to Post-Fit since you are "
            "adding post-ftting nodes? See the Messages window for more "
            "information./YNBREQ_POST_FITTING_INVALID_PARTITION_ASSIGNMENTS"};
inline constexpr BREQ_MESSAGE<MSG_I> breq_msg_ibreq_post_fitting_valid_partition_list{
    268120, "The netlist type of the partitions of the following nodes have been set to Post-Fit or Post-Fit "
            "(Import-based)./IBREQ_POST_FITTING_VALID_PARTITION_LIST"};
inline constexpr BREQ_MESSAGE<MSG_I, const char*> breq_msg_ibreq_post_fitting_valid_partition_item{
    268121, "Post-fitting node \"%1!s!\"/IBREQ_POST_FITTING_VALID_PARTITION_ITEM"};
inline constexpr BREQ_MESSAGE<MSG_O> breq_msg_obreq_post_fitting_partition_not_supported{
    268122, "Could not set the Netlist Type of the corresponding partition to Post-Fit or Post-Fit "
            "(Import-based). See the Messages window for more "
            "information./OBREQ_POST_FITTING_PARTITION_NOT_SUPPORTED"};
inline constexpr BREQ_MESSAGE<MSG_O> breq_msg_obreq_state_based_storage_qualifier_not_available{
    268123, "The state-based storage qualifier is only available when using the state-based trigger flow "
            "control./OBREQ_STATE_BASED_STORAGE_QUALIFIER_NOT_AVAILABLE"};
inline constexpr BREQ_MESSAGE<MSG_O> breq_msg_obreq_no_bus_node_allowed{
    268124, "Cannot choose a bus.  Please select a single bit node instead./OBREQ_NO_BUS_NODE_ALLOWED"};
// The limits are strings and not numbers, so the caller decides on radix and unit. "0" and "255"
// give "Enter a value between 0 and 255", and the same limits could be shown as "0h" and "FFh".
inline constexpr BREQ_MESSAGE<MSG_O, const char*, const char*> breq_msg_obreq_value_out_of_range{
    268126, "Enter a value between %1!s! and %2!s!/OBREQ_VALUE_OUT_OF_RANGE"};
// Goes beyond 268118 and 268119: it covers the remaining partitions, and not just those of the
// nodes being added.
inline constexpr BREQ_MESSAGE<MSG_YN_OFFER> breq_msg_ynbreq_post_fitting_invalid_other_partition_assignments{
    268127, "Do you want to set the Netlist Type of all the other partitions to "
            "Post-Fit?/YNBREQ_POST_FITTING_INVALID_OTHER_PARTITION_ASSIGNMENTS"};
// For a file that simply exists. If it also contains changes from elsewhere, 268129 says what
// would be lost.
inline constexpr BREQ_MESSAGE<BREQ_CAREFUL_QUESTION, const char*> breq_msg_ynbreq_overwrite_file{
    268128, "File \"%1!s!\" already exists. Do you want to overwrite it?/YNBREQ_OVERWRITE_FILE"};
// Counterpart of 268134. Here the version in this window wins and the changes made elsewhere are
// lost. There the file wins and the unsaved work in this window is lost. Mixing them up would warn
// of the wrong loss.
inline constexpr BREQ_MESSAGE<BREQ_CAREFUL_QUESTION, const char*> breq_msg_ynbreq_replace_changed_file{
    268129, "File \"%1!s!\" contains changes that were not made in this window.  Saving loses them.  Do you "
            "want to replace the file?/YNBREQ_REPLACE_CHANGED_FILE"};
inline constexpr BREQ_MESSAGE<BREQ_CAREFUL_QUESTION, const char*> breq_msg_ynbreq_show_changed_file{
    268134, "File \"%1!s!\" contains changes that were not made in this window.  Showing them loses what was "
            "not saved here.  Do you want to show them?/YNBREQ_SHOW_CHANGED_FILE"};
// The argument is the name of the revision and not of the programming file.
inline constexpr BREQ_MESSAGE<BREQ_CAREFUL_QUESTION, const char*> breq_msg_ynbreq_other_revision{
    268149, "The programming file is that of another revision, \"%1!s!\". Do you still want to "
            "continue?/YNBREQ_OTHER_REVISION"};
// The argument explains what is wrong with the expression. It follows a colon without quotes, so
// it should read as the end of a sentence and not be the expression itself.
inline constexpr BREQ_MESSAGE<MSG_O, const char*> breq_msg_obreq_invalid_regular_expression{
    268130, "The regular expression is not valid: %1!s!/OBREQ_INVALID_REGULAR_EXPRESSION"};
// Quotes what was entered. For an empty entry that would show a pair of quotes with nothing
// between them, which is what 268132 avoids.
inline constexpr BREQ_MESSAGE<MSG_O, const char*> breq_msg_obreq_invalid_value{
    268131, "\"%1!s!\" is not a valid value/OBREQ_INVALID_VALUE"};
inline constexpr BREQ_MESSAGE<MSG_O> breq_msg_obreq_missing_value{268132,
                                                                  "Enter a value/OBREQ_MISSING_VALUE"};
// Looks for text, whereas 268112 reports the same outcome for a bus value.
inline constexpr BREQ_MESSAGE<MSG_O, const char*> breq_msg_obreq_text_not_found{
    268133, "Cannot find \"%1!s!\"/OBREQ_TEXT_NOT_FOUND"};
