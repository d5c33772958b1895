#pragma once

#include "fio_path.h"
#include <string>
#include <vector>

// Gives the names in a folder, in alphabetical order, and none when it isn't there. False when they can't be
// read to their end.
bool fio_list(const FIO_PATH& folder, std::vector<std::string>* names);
