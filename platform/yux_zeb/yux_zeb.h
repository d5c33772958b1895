#pragma once

// Settings and assignments of the open project.

#include <zeb_assignment.h>
#include <zeb_locks.h>
#include <zeb_manager.h>
#include <zeb_mgr_input_parameters.h>
#include <zeb_revision_manager.h>
#include <zeb_variables.h>
