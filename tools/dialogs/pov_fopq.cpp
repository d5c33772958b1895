/*
 * Answers the three requests for design partition dialogs with a message that names the missing
 * one.
 */
#include <tool_functions.h>

// Design partitions.

extern "C" {

// The map is left as the caller filled it.
void fopq_dyn_import_dialog(std::map<std::string, std::string>*, HOB_FRAME_WND*) {
    hob_tell_missing_tool("Import Design Partition");
}

// The pointers are neither read nor written, and the result is 0 on each call.
char fopq_dyn_show_kic_export_dialog(HOB_FRAME_WND*, void*, void*, void*, void*, void*) {
    hob_tell_missing_tool("Export Design Partition");
    return 0;
}

void fopq_dyn_show_kpm_generate_scripts_dialog(HOB_FRAME_WND*) {
    hob_tell_missing_tool("Generate Partition Scripts");
}

} // extern "C"

static_assert(tool_matches(FOPQ_IMPORT_DLG, fopq_dyn_import_dialog));
static_assert(tool_matches(FOPQ_EXPORT_DLG, fopq_dyn_show_kic_export_dialog));
static_assert(tool_matches(FOPQ_GENERATE_SCRIPTS_DLG, fopq_dyn_show_kpm_generate_scripts_dialog));
