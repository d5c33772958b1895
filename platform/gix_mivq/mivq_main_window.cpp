/*
 * Base of main windows that makes its dock manager at once and its MDI area on request.
 */
#include "mivq_main_window.h"

#include "mivq_dock_mgr.h"
#include "mivq_mdi_area.h"

MIVQ_MAIN_WINDOW::MIVQ_MAIN_WINDOW(QWidget* parent, Qt::WindowFlags flags)
    : QMainWindow(parent, flags)
    , m_dock_mgr(new MIVQ_DOCK_MGR(this)) {}

MIVQ_MAIN_WINDOW::~MIVQ_MAIN_WINDOW() = default;

void MIVQ_MAIN_WINDOW::update_actions() {}

void MIVQ_MAIN_WINDOW::create_mdi_area() {
    // A second area would make Qt delete the first one, which callers may still hold.
    if (m_mdi_area) return;
    m_mdi_area = new MIVQ_MDI_AREA(this);
    setCentralWidget(m_mdi_area);
}
