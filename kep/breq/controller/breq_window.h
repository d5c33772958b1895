#pragma once

#include "breq_plugin_struct.h"

#include <functional>

class HOB_FRAME_WND;
class QAction;
class QWidget;

// What the controller asks of the window that shows its document. The analyzer's frame window answers with
// what its layout shows; a test gives a small stand-in.
class BREQ_WINDOW {
public:
    // What an instance's tab widget shows. A tab's number is its place: Data, Setup, then one tab for each
    // drawn condition, then the state-based trigger flow.
    enum TAB_KIND { TAB_NONE = -1, TAB_DATA = 0, TAB_SETUP = 1, TAB_ADVANCED, TAB_STATE_FLOW };
    struct TAB {
        TAB_KIND kind = TAB_NONE; // none: the instance has no tabs yet
        int level = 0;            // of a drawn condition; -3 to -1 are the storage qualifier's

        bool operator==(const TAB&) const = default;
    };

    // An instance keeps the number of the tab that it shows under this name.
    static constexpr char ACTIVE_TAB[] = "active tab";

    virtual ~BREQ_WINDOW() = default;

    // The shell's window behind it, for menus and flows; null for a stand-in.
    virtual HOB_FRAME_WND* get_frame_wnd() = 0;
    // Whether the user works in it, or worked in no other window of the analyzer since.
    virtual bool is_used_last() const = 0;
    // Parent of dialogs.
    virtual QWidget* get_widget() = 0;
    // Whether the analyzer is a program of its own.
    virtual bool is_main_window() const = 0;

    // The tab shown for a row; -1 is the current instance. A power-up row shows the tabs of its instance.
    virtual TAB get_shown_tab(int row) const = 0;
    // Whether the hierarchy panel of the current instance hides any level of the design, and whether it hides
    // a node of that name.
    virtual bool is_any_hierarchy_hidden() const = 0;
    virtual bool is_hidden_by_hierarchy(const QString& node_name) const = 0;
    // Writes the layout into the session's layout values.
    virtual void store_layout() = 0;

    virtual bool is_marked_modified() const = 0;
    virtual void mark_modified(bool modified) = 0;

    // A switch of one of the editor's panels goes into the View menu.
    virtual void add_to_view_menu(QAction* action) = 0;

    virtual bool can_start_flow() const = 0;
    // Saves the document for a compilation, after asking unless the user wants no question; false when he
    // cancelled or it could not be saved.
    virtual bool save_modified() = 0;
    // Saves the other documents after asking. When the user did not cancel that, and `prepare` succeeds then,
    // the compilation starts as soon as events run.
    virtual void start_compilation(const std::function<bool()>& prepare) = 0;

    // Questions about analyzer plug-ins; false when the user cancelled.
    virtual bool choose_plugin_hierarchy(const QStringList& choices, QString* hierarchy) = 0;
    virtual bool edit_plugin_options(BREQ_PLUGIN_STRUCT_LIST* tables) = 0;
};
