#pragma once

// The suite's usage log. It is off: nothing is collected and nothing leaves the machine.

// False. Creates the Tcl command "tb2_log NAME VALUE", which does nothing.
bool tb2_is_enabled();
void tb2_gui_call_create_session();
