#pragma once

// The analyzer configuration compiler: advanced trigger conditions and flow-control programs as node trees,
// the texts that decide whether a design must be compiled again, and the bits a node is armed with.

#include "plv_advanced_trigger_factory.h"
#include "plv_advanced_trigger_generators.h"
#include "plv_advanced_trigger_name_index_map.h"
#include "plv_advanced_trigger_nodes.h"
#include "plv_advanced_trigger_visitor.h"
#include "plv_constants.h"
#include "plv_flow_control_factory.h"
#include "plv_flow_control_generators.h"
#include "plv_flow_control_nodes.h"
#include "plv_flow_control_resource_name_map.h"
#include "plv_flow_headers.h"
