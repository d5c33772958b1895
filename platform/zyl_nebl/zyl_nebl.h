#pragma once

// Hash map with a fixed order, patterns, tokens, compressed files. Objects are used by one thread at a time.

#include "nebl_file.h"
#include "nebl_hash.h"
#include "nebl_regexp.h"
