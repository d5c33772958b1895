#pragma once

// Paths, files, file types and class ids.

#include "fio_clsid.h"
#include "fio_file_system.h"
#include "fio_file_type.h"
#include "fio_find.h"
#include "fio_new_file.h"
#include "fio_path.h"
