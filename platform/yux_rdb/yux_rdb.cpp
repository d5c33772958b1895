/*
 * Joins the project's output directory, the revision's name and ".flow.rpt", whatever report type
 * is asked for.
 */
#include <yux_rdb.h>
#include <zyl_gen.h>

std::string rdb_get_filename(const char* revision, RDB_REPORT_TYPE /*type*/) {
    if (gen_is_empty_string(revision)) return {};
    FIO_PATH path = gen_get_project_output_directory();
    path += std::string(revision) + ".flow.rpt";
    return path.fullpath();
}
