#pragma once

class MIVQ_LOCATE_MENU;
class QMenu;

// What the view asks of the window it lies in, besides what the controller asks of that (BREQ_WINDOW).
class BREQ_VIEW_HOST {
public:
    virtual ~BREQ_VIEW_HOST() = default;

    // Menus that the window's Edit menu and the view's own menus have in common; never null. The formats are
    // in an action group; that of the plug-ins, which the view lists, is the menu's property "action group".
    virtual QMenu* get_bus_display_format_menu() = 0;
    virtual QMenu* get_plugin_menu() = 0;
    virtual MIVQ_LOCATE_MENU* get_locate_menu() = 0;

    // After a change of the selection or of what is visible: brings the states of the File, Edit and View
    // menus up to date.
    virtual void update_menus() = 0;
};
