/*
 * Turns a request to show a location into a "locate" command and has the Tcl interpreter run it,
 * so the GUI takes the same way as a script. For a text location in a design file, the user's own
 * editor comes first, and the command runs only when that gives no answer. Other functions here
 * read a schema back from Tcl text, enable the entries of a locate menu and start a help search.
 */
#include "hob_locate.h"

#include "hob_frame_mgr.h"
#include "hob_locate_targets.h"
#include "hob_messages.h"

#include <kyo_flow.h>
#include <memory>
#include <mivq_locate_menu.h>
#include <mivq_message_box.h>
#include <optional>
#include <zyl_cfg_ini.h>
#include <zyl_ztcl.h>

// How the shell and its tools start a locate.

namespace {

// Gives, for example, "locate -target chip_planner -schema ... -keep_focus". Without a known
// target the option is left out, and the command then asks the user for one where it can.
std::string get_command(HOB_AUTO_VALUE_ENUM target, const MSG_LOCATION_SCHEMA& schema, bool keep_focus) {
    std::string command = "locate";
    if (target != HOB_AUTO_AUTO_VALUE_INVALID)
        command += std::string(" -target ") + hob_auto_get_value_name(target);
    std::string text; // one word
    schema.to_tcl_string(text);
    return command + " -schema " + text + (keep_focus ? " -keep_focus" : "");
}

bool evaluate(const std::string& command) {
    return ztcl_tcl_eval(ztcl_get_interpreter(), command.c_str()) == TCL_OK;
}

// Shows the place in the user's own text editor. No answer when the suite's editor is to show it.
std::optional<bool> show_in_external_editor(const MSG_TEXT_LOCATION_SCHEMA& location) {
    const HOB_FRAME_MGR* mgr = HOB_FRAME_MGR::get_frame_mgr();
    const QString file = location.get_source().c_str();
    if (!mgr->use_external_text_editor(mgr->get_tool(file, false))) return std::nullopt;
    // A negative line number is passed on as 0.
    const QString line = QString::number(std::max(location.get_line(), 0));
    const QString arguments = mgr->generate_executable_syntax(mgr->get_compatible_command_line(), file, line);
    if (mgr->launch_external_text_editor(arguments.toStdString(), true)) return true;
    // "No" ends the locate as failed. Another answer leaves the result empty, which sends the
    // caller on to the suite's editor.
    if (hob_prompt(hob_msg_ynhob_cant_launch_external_editor()) == MSG_PROMPT::MSG_VALUE_NO) return false;
    return std::nullopt;
}

} // namespace

bool hob_locate(GUID target_clsid, MSG_LOCATION_SCHEMA* schema, bool keep_focus) {
    MSG_CHECK(schema != NULL, "HOB");
    // While a flow is active the user gets a message and no command is built.
    if (flow_is_active()) {
        hob_prompt(hob_msg_ohob_cant_locate_flow());
        return false;
    }
    const std::string command = get_command(hob_get_locate_target(target_clsid), *schema, keep_focus);
    // With this setting on, the user sees the command first, and anything but OK drops it. It is
    // off by default.
    if (cfg_is_on("hob_show_locate_command_string", false) &&
        mivq_message_box(QString::fromStdString(command), MSG_PROMPT_TYPE_OK_CANCEL) !=
            MSG_PROMPT::MSG_VALUE_OK)
        return false;
    return evaluate(command);
}

bool hob_locate_to_design_file(MSG_LOCATION_SCHEMA* schema, bool keep_focus) {
    MSG_CHECK(schema != NULL, "HOB");
    // An answer from the external editor is final, even a false one; only an empty result goes on
    // to the command.
    if (const MSG_TEXT_LOCATION_SCHEMA* text = schema->cast_to_text())
        if (const std::optional<bool> shown = show_in_external_editor(*text)) return *shown;
    return evaluate(get_command("design_file"_value, *schema, keep_focus));
}

void hob_show_in_design_file(const MSG_LOCATION_SCHEMA& schema) {
    const std::unique_ptr<MSG_LOCATION_SCHEMA> place(schema.clone_location_schema()); // the caller's may go
    if (hob_locate_to_design_file(place.get(), false)) return;
    // When the locate reports failure, the source is opened as a plain file.
    HOB_FRAME_MGR::get_frame_mgr()->open_file(place->get_source().c_str(), false, false, true);
}

// The caller owns the schema returned. Null when the text is no proper Tcl list or cannot be read
// as a schema.
MSG_GEN_LOCATION_SCHEMA* hob_get_schema_from_tcl_string(const char* text) {
    Tcl_Interp* interp = ztcl_get_interpreter();
    MSG_CHECK(interp != NULL, "HOB");
    int count = 0;
    const char** words = nullptr;
    // The word in front takes the place of a command name, so that the schema's own words start at
    // index 1, as in a command's arguments. The null interpreter keeps a failed split from leaving
    // a message.
    if (Tcl_SplitList(nullptr, (std::string("func ") + text).c_str(), &count, &words) != TCL_OK)
        return nullptr;
    const int status = MSG_LOCATION_SCHEMA::from_tcl_string(nullptr, interp, count, words);
    // Tcl_SplitList puts the array and its strings into one block, so one call frees them all. It
    // comes before the status test so that both ways free it.
    Tcl_Free(reinterpret_cast<char*>(words));
    if (status != TCL_OK) return nullptr;

    MSG_LOCATION_SCHEMA* loc_schema = nullptr;
    ztcl_get_ptr(interp, Tcl_GetStringResult(interp), &loc_schema);
    // The result held only the name of the pointer. It is cleared once read, so that it does not
    // pass for the result of the command that called this.
    Tcl_ResetResult(interp);
    MSG_CHECK(loc_schema != NULL, "HOB");
    if (!loc_schema->cast_to_gen())
        MSG_INTERNAL_ERROR("Qt code should only create MSG_GEN_LOCATION_SCHEMAs.", "HOB");
    return loc_schema->cast_to_gen();
}

void hob_enable_locate_menu_actions(MIVQ_LOCATE_MENU* menu, unsigned int locate_types) {
    // Both values are bit masks, and one common bit is enough: types 0110 enable a tool that takes
    // 0100, but not one that takes 1000.
    const auto enable = [locate_types](QAction* action, const GUID& clsid) {
        const HOB_FRAME_INFO* info = HOB_FRAME_MGR::get_frame_mgr()->get_frame_info(clsid);
        MSG_CHECK(info, "HOB");
        action->setEnabled(info->get_locate_types() & locate_types);
    };
    enable(menu->get_locate_in_chip_planner_action(), MIV_CLSID_CHIP_PLANNER_DOC);
    enable(menu->get_locate_in_assignment_editor_action(), MIV_CLSID_ASSIGNMENT_EDITOR_DOC);
    enable(menu->get_locate_in_resource_property_editor_action(), MIV_CLSID_RESOURCE_PROPERTY_EDITOR_DOC);
    enable(menu->get_locate_in_pin_planner_action(), MIV_CLSID_PIN_PLANNER_DOC);
    // With the variable off, the classic entries are not touched and keep the state they had.
    if (cfg_is_on(CFG_INI_VAR_SHOW_CLASSIC_VIEWERS)) {
        enable(menu->get_locate_in_classic_rtl_viewer_action(), MIV_CLSID_RTL_VIEWER_DOC);
        enable(menu->get_locate_in_classic_technology_map_viewer_action(),
               MIV_CLSID_TECHNOLOGY_MAP_VIEWER_POST_FIT_DOC);
    }
    enable(menu->get_locate_in_rtl_viewer_action(), MIV_CLSID_NLV_VIEWER_DOC);
    enable(menu->get_locate_in_technology_map_viewer_action(),
           MIV_CLSID_NLV_TECHNOLOGY_MAP_VIEWER_POST_FIT_DOC);
    // The file's type decides which editor opens it, so there is no single tool to ask and the bit
    // is tested directly.
    menu->get_locate_in_design_file_action()->setEnabled(locate_types & MSG_GEN_LOC_OBJ::DESIGN_FILE);
    // That viewer takes no locations yet.
    if (cfg_is_on("hob_enable_awvq", false))
        menu->get_locate_in_analog_waveform_viewer_action()->setEnabled(false);
}

bool hob_open_self_help(std::string keyword, std::string id) {
    hob_create_new_frame_wnd_by_clsid(MIV_CLSID_ZARQ_DEFAULT_DOC, false);
    // The window is requested before the search, and the search alone decides the result.
    return evaluate(ztcl_merge_words({"gui_search", "-keyword", keyword, "-id", id}));
}
