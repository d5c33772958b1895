#pragma once

#include <string>
#include <zyl_fio.h>

// The full path of a project file given by any of its names: relative, or without extension.
FIO_PATH proj_to_project_file(const std::string& project);
