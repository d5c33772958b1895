#pragma once

#include "mvr_data_trigger.h"

#include <kep_plv.h>

// A compiled flow-control program with the name maps that were made for it.
struct MVR_DATA_TRIGGER::FLOW_CONTROL {
    PLV_FLOW_CONTROL_RESOURCE_NAME_MAP conditions;
    PLV_FLOW_CONTROL_RESOURCE_NAME_MAP counters;
    PLV_FLOW_CONTROL_RESOURCE_NAME_MAP flags;
    PLV_FLOW_CONTROL_RESOURCE_NAME_MAP states;
    PLV_FLOW_CONTROL_FACTORY factory;
};
