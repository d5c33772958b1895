#pragma once

// The names and source files of a compiled revision. GUI thread only, but for LOX_ACTION_PT_INSTANCE::read().

#include <lox_action_pt_instance.h>
#include <lox_hpath.h>
#include <lox_instance_name.h>
#include <lox_name_mgr.h>
#include <lox_search_engine.h>
#include <lox_source.h>
