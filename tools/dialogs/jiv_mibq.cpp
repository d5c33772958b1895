/*
 * Takes the clamp file export call and reports that tool as missing.
 */
#include <tool_functions.h>

extern "C" void mibq_export_isp_clamp_editor_to_jivwq(QWidget*, const char*, const char*, bool*) {
    hob_tell_missing_tool("Create Clamp File");
}

static_assert(tool_matches(MIBQ_EXPORT_CLAMP_FILE, mibq_export_isp_clamp_editor_to_jivwq));
