#pragma once

#include <QMdiSubWindow>

class HOB_FRAME_WND;

// Holds one tool window, inside the main window's MDI area or as a top-level window of its own.
class HOB_MDI_SUB_WND : public QMdiSubWindow {
    Q_OBJECT

public:
    explicit HOB_MDI_SUB_WND(QWidget* parent = nullptr, Qt::WindowFlags flags = {});
    ~HOB_MDI_SUB_WND() override;

    // Without it the first show keeps the geometry that the window has.
    void set_restore_geometry(bool restore) { m_restore_geometry = restore; }
    // Puts the window there instead of in its stored place. A tab fills the area and stays as it is.
    void place(const QRect& geometry);
    // Moves the window there, but keeps it inside the MDI area or, outside of that, inside the screen.
    void move_near(QPoint position);

    void setVisible(bool visible) override;

protected:
    void closeEvent(QCloseEvent* event) override;
    void changeEvent(QEvent* event) override;
    bool focusNextPrevChild(bool next) override;
    void focusInEvent(QFocusEvent* event) override;

    void restore_geometry();

private:
    HOB_FRAME_WND* get_frame_wnd() const;
    bool is_tab() const;
    void hand_on_keyboard();

    bool m_restore_geometry = true;
};
