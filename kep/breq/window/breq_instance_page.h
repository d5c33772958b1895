#pragma once

#include "controller/breq_held_instance.h"
#include "controller/breq_window.h"
#include "widget/breq_splitter.h"

class BREQ_HIERARCHY_WIDGET;
class BREQ_LAYOUT_WIDGET;
class QTabWidget;

// The tab of one analyzer instance. Its own tabs show the captured data, the set-up, each drawn condition and
// the flow program; below them are the hierarchy of the signals and the captures.
class BREQ_INSTANCE_PAGE : public BREQ_SPLITTER {
    Q_OBJECT

public:
    // Groups of splitters whose handles stand in the same place; the first two are those around the pages.
    enum SPLITTER {
        SPLITTER_LAYOUT,   // what stands above the pages
        SPLITTER_TOP,      // instances beside the JTAG chain
        SPLITTER_PAGE,     // tabs above the lower panels
        SPLITTER_SETUP,    // view beside the configuration
        SPLITTER_LOWER,    // hierarchy beside the captures
        SPLITTER_ADVANCED, // node list and operators beside the canvas
        SPLITTER_FLOW,     // state diagram, text, resources
        SPLITTER_PALETTE,  // node list above the operators
    };

    BREQ_INSTANCE_PAGE(BREQ_LAYOUT_WIDGET* layout, int row);

    int get_row() const { return m_instance.get_row(); } // the instance's normal row; -1 when it is gone
    QTabWidget* get_tabs() const { return m_tabs; }
    BREQ_HIERARCHY_WIDGET* get_hierarchy_widget() const { return m_hierarchy; }
    BREQ_WINDOW::TAB get_shown_tab() const;

    // Adds and removes tabs as the trigger's conditions and its flow control have it. What stays is not
    // touched: the user may be at work in it.
    void update_tabs();

private:
    void add_data_tab();
    void add_setup_tab();
    QWidget* create_advanced_tab();
    QWidget* create_flow_tab();
    QWidget* create_lower_panels();

    BREQ_LAYOUT_WIDGET* m_layout;
    BREQ_TX_MANAGER* m_manager;
    const BREQ_HELD_INSTANCE m_instance;
    QTabWidget* m_tabs;
    BREQ_HIERARCHY_WIDGET* m_hierarchy = nullptr;
};
