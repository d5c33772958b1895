#pragma once

#include <proj_status.h>
#include <string>

class PROJ_PROJECT_BASE;

// Found by name by those who load this library.
extern "C" {
PROJ_PROJECT_BASE* proj_dyn_impl_get_current();
// See PROJ_PROJECT::open.
PROJ_STATUS proj_dyn_impl_open_project(const std::string& project_file, const std::string& revision,
                                       bool force);
// False when refused or when none was open.
bool proj_dyn_impl_close_project();
// See PROJ_PROJECT::check_database_and_setting_files.
PROJ_STATUS proj_dyn_impl_check_database(const std::string& project_file, const std::string& revision,
                                         std::string* version);
}
