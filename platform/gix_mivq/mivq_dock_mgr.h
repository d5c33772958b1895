#pragma once

#include <QObject>

class MIVQ_DOCK_WIDGET;
class MIVQ_MAIN_WINDOW;

// The suite's dock panes. Stored layouts hold the numbers.
enum MIVQ_DOCK_ENUM : int {
    MIVQ_DOCK_MESSAGE_WINDOW = 0,
    MIVQ_DOCK_PROJECT_NAVIGATOR = 1,
    MIVQ_DOCK_NODE_FINDER = 2,
    MIVQ_DOCK_TCL_CONSOLE = 3,
    MIVQ_DOCK_STATWQ = 4,
    MIVQ_DOCK_TMWQ = 5,
    MIVQ_DOCK_ECO = 6,
    MIVQ_DOCK_FENDRAL_REGIONS = 7,
    MIVQ_DOCK_DESIGN_PARTITIONS = 8,
    MIVQ_DOCK_REVISIONS_MANAGER = 10,
    MIVQ_DOCK_OTHER = 11,
};

// Makes the dock panes of one main window.
class MIVQ_DOCK_MGR : public QObject {
    Q_OBJECT

public:
    explicit MIVQ_DOCK_MGR(MIVQ_MAIN_WINDOW* window);

    // A new pane with its object name, not yet placed in the window. Null for a pane that cannot be made:
    // only the message window and the Tcl console have content.
    MIVQ_DOCK_WIDGET* create_dock_widget(int number, QWidget* parent);
};
