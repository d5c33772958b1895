#pragma once

#include <QMainWindow>

class MIVQ_DOCK_MGR;
class QMdiArea;

// Main window with dock panes and, when the derived window asks for one, an MDI area.
class MIVQ_MAIN_WINDOW : public QMainWindow {
    Q_OBJECT

public:
    explicit MIVQ_MAIN_WINDOW(QWidget* parent = nullptr, Qt::WindowFlags flags = {});
    ~MIVQ_MAIN_WINDOW() override;

    // Brings the window's actions up to date; empty here.
    virtual void update_actions();

    // Null when the window has none.
    QMdiArea* get_mdi_area() const { return m_mdi_area; }

    // Never null, owned by the window.
    MIVQ_DOCK_MGR* get_dock_mgr() const { return m_dock_mgr; }

protected:
    // Makes a MIVQ_MDI_AREA the central widget; a second call changes nothing.
    void create_mdi_area();

private:
    QMdiArea* m_mdi_area = nullptr;
    MIVQ_DOCK_MGR* m_dock_mgr;
};
