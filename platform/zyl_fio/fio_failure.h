#pragma once

#include "fio_path.h"
#include <string>

// Why FIO_FILE_SYSTEM could not write the file just now, to stand behind its name: ": the disk is full".
// Empty when that is not known. Each thread hears of its own failures.
std::string fio_get_failure(const FIO_PATH& path);
