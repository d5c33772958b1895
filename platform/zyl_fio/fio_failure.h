#pragma once

#include "fio_path.h"
#include <string>

inline constexpr char FIO_NO_PERMISSION[] = ": there is no permission to write";

// Why the file could not be written just now, by whatever means, or the folder not be made. Stands behind its
// name: ": the disk is full". Empty when that is not known. Each thread hears of its own failures.
std::string fio_get_failure(const FIO_PATH& path);
