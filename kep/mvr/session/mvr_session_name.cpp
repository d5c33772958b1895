#include "mvr_session_name.h"

#include <zyl_fio.h>

std::string mvr_make_session_name(const std::string& path) {
    if (path.empty() || mvr_is_unsaved_name(path) || FIO_PATH(path).absolute()) return path;
    const std::string directory = FIO_FILE_SYSTEM::get_current_directory();
    // Not simplified: behind a symbolic link ".." leads elsewhere.
    return directory.empty() ? path : directory + "/" + path;
}
