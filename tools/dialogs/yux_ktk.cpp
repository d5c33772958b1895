#include <tool_functions.h>
#include <zyl_gen.h>

// Deletes the revision's files in the database directory of incremental compilation.
extern "C" void ktk_db_util_delete_incremental_db(const char* revision) {
    if (gen_is_empty_string(revision)) return;
    const std::string directory = gen_get_incr_db_dir_path_string();
    FIO_FIND files(directory + revision + ".*");
    for (std::string name = files.first(); !name.empty(); name = files.next())
        FIO_FILE_SYSTEM::remove(directory + name);
}

static_assert(tool_matches(KTK_DELETE_INCREMENTAL_DB, ktk_db_util_delete_incremental_db));
