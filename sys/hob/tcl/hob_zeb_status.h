#pragma once

#include <string>
#include <tcl.h>
#include <yux_zeb.h>

// What the commands say about the answers of the settings database.

// The names of the request that was answered, empty where it had none.
struct HOB_ZEB_REQUEST {
    std::string name = {};
    std::string from = {};
    std::string to = {};
    std::string value = {};
    std::string entity = {};
    std::string section_id = {};
    std::string revision = {};
    ZEB_VARIABLE_TYPE_ENUM variable_type = 0;
    bool is_global = true;
};

// The database's manager. There always is one.
ZEB_MANAGER* hob_get_zeb_manager();

// TCL_OK for success, else TCL_ERROR with the status's message, if it has any.
int hob_report_zeb_status(Tcl_Interp* interp, ZEB_REVISION_MANAGER::ERROR_STATUS status,
                          const HOB_ZEB_REQUEST& request);
// For an operation that the manager refused: always TCL_ERROR.
int hob_report_refusal(Tcl_Interp* interp, const ZEB_REVISION_MANAGER* manager,
                       const HOB_ZEB_REQUEST& request);
// For a name that no revision may have.
int hob_report_illegal_revision(Tcl_Interp* interp, const std::string& revision);
// For a revision that the open project does not have.
int hob_report_not_included(Tcl_Interp* interp, const std::string& revision);
// For a settings file that a new revision finds in its place and uses.
void hob_warn_of_old_settings(const std::string& path);
// For a name that is no assignment's: TCL_OK, with a note, when an earlier version had one.
int hob_report_unknown_assignment(Tcl_Interp* interp, const std::string& name);

// Whether there are global, or else instance, assignments of the type.
bool hob_is_assignment_kind(ZEB_VARIABLE_TYPE_ENUM type, bool global);
// Whether there is nothing but spaces.
bool hob_is_blank(const std::string& text);
