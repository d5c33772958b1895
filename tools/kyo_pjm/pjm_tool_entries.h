#pragma once

#include <hob_qmenu.h>

// Shows the entries that the active tool added to one of its menus in the same menu of the main window, each
// behind the same entry as there. `tool_menu` may be null; those of the last tool go in any case.
void pjm_show_tool_entries(HOB_QMENU* menu, const HOB_QMENU* tool_menu);
