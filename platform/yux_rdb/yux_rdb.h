#pragma once

#include <string>

enum RDB_REPORT_TYPE : int { RDB_REPORT_FLOW = 1 };

// Full path of a revision's report, whether it exists or not; empty for an empty revision.
std::string rdb_get_filename(const char* revision, RDB_REPORT_TYPE type);
