#include <tool_functions.h>

// The older archiver. It is not available, and says so by archiving nothing.
extern "C" bool arc_drl_archive(ARC_ARCHIVE_REQUEST*) {
    return false;
}

static_assert(tool_matches(ARC_ARCHIVE, arc_drl_archive));
