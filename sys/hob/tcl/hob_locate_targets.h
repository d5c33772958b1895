#pragma once

#include "hob_auto_names.h"

#include <zyl_fio.h>

// The tools that "locate" knows by a name of its own.

// The name's code for a tool of that class id; HOB_AUTO_AUTO_VALUE_INVALID when it has none.
HOB_AUTO_VALUE_ENUM hob_get_locate_target(const GUID& clsid);
// The class id for a name; null for one that leads to different tools or to none.
GUID hob_get_locate_clsid(HOB_AUTO_VALUE_ENUM target);
