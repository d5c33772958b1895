#include <tool_functions.h>
#include <yux_dbm.h>
#include <zyl_gen.h>

// Deletes the revision's files in the database directory of incremental compilation.
extern "C" void ktk_db_util_delete_incremental_db(const char* revision) {
    if (gen_is_empty_string(revision)) return;
    DBM_INFO::delete_revision(revision, gen_get_incr_db_dir_path_string().c_str(), false, nullptr, nullptr);
}

static_assert(tool_matches(KTK_DELETE_INCREMENTAL_DB, ktk_db_util_delete_incremental_db));
