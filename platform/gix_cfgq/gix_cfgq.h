#pragma once

// The user's stored settings: named values in numbered keys, kept between runs.

#include <cfgq_registry.h>
#include <cfgq_value_names.h>
