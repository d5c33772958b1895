#pragma once

class PROJ_PROJECT_BASE;

// The open project, or null. The project library is found by name; without it the process stops.
PROJ_PROJECT_BASE* hob_get_current_project();

// Whether there is a project and it is open, read-only projects included.
bool hob_project_is_open();
