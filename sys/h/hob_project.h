#pragma once

#include <proj_status.h>
#include <string>

class PROJ_PROJECT_BASE;

// The project library's functions. It is found by name; without it the process stops.

// The open project, or null.
PROJ_PROJECT_BASE* hob_get_current_project();

// An empty revision means the project's current one; `force` opens a project that is open elsewhere.
PROJ_STATUS hob_open_project(const std::string& project_file, const std::string& revision, bool force);
// False when refused or when none was open.
bool hob_close_project();
// PROJ_OTHER_VERSION with that version's text when another version wrote the revision's database.
PROJ_STATUS hob_check_database(const std::string& project_file, const std::string& revision,
                               std::string* version);

// Whether there is a project and it is open, read-only projects included.
bool hob_project_is_open();
