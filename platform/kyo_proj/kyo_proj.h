#pragma once

// Projects and revisions as objects. The data live in the settings database. GUI thread only.

#include <proj_dyn_impl.h>
#include <proj_project.h>
#include <proj_revision.h>
#include <proj_status.h>
