#pragma once

#include <string>
#include <zyl_fio.h>

class MIVQ_LOCATE_MENU;
class MSG_GEN_LOCATION_SCHEMA;
class MSG_LOCATION_SCHEMA;

// Shows a location in the tool of that class id. Refused while a flow runs. The caller keeps the schema.
bool hob_locate(GUID target_clsid, MSG_LOCATION_SCHEMA* schema, bool keep_focus);
// Shows a location in its design file, also in the user's own text editor.
bool hob_locate_to_design_file(MSG_LOCATION_SCHEMA* schema, bool keep_focus);
// The same for a user, who finds the file open where no editor shows the place, or hears what is missing.
void hob_show_in_design_file(const MSG_LOCATION_SCHEMA& schema);
// A new schema that the caller owns; null when the text is none.
MSG_GEN_LOCATION_SCHEMA* hob_get_schema_from_tcl_string(const char* text);
// Enables the targets that can locate one of these object kinds.
void hob_enable_locate_menu_actions(MIVQ_LOCATE_MENU* menu, unsigned int locate_types);
// Whether a window is being opened by a locate.
bool hob_is_locating();
// Opens the self-help window on a search.
bool hob_open_self_help(std::string keyword, std::string id);
