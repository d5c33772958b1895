#pragma once

#include <QDockWidget>
#include <QPointer>

enum MIVQ_DOCK_WIDGET_TITLEBAR_WIDGET_BUTTON_ENUM : int {
    MIVQ_TITLEBAR_PIN_BUTTON = 1,
    MIVQ_TITLEBAR_DETACH_BUTTON = 2,
    MIVQ_TITLEBAR_CLOSE_BUTTON = 3,
};

// A dock pane: open in its area (pinned), rolled up to its title (minimized), floating (detached) or closed.
class MIVQ_DOCK_WIDGET : public QDockWidget {
    Q_OBJECT

public:
    enum VISIBILITY : int { PINNED = 0, MINIMIZED = 1, DETACHED = 2, CLOSED = 3 };

    explicit MIVQ_DOCK_WIDGET(const QString& title, QWidget* parent = nullptr, Qt::WindowFlags flags = {});

    // The area that the pane was last docked in.
    Qt::DockWidgetArea get_area() const { return m_area; }

    // One of VISIBILITY. It stays true while the main window closes, when isVisible() is false already.
    int get_visibility() const;
    void set_visibility(int visibility);

    // A pane that is neither closed nor minimized, also a floating one. Without the pin a docked pane is
    // minimized.
    bool is_pinned() const { return !m_closed && !m_minimized; }
    void set_is_pinned(bool pinned);
    bool is_minimized() const { return get_visibility() == MINIMIZED; }
    bool is_closed() const { return get_visibility() == CLOSED; }

    // Shows the pane with its content, also when it was minimized or closed, and brings it to front.
    void open_widget();
    // Puts an open pane on the screen when the event loop runs.
    void show_later();

    // Takes the area over from the main window, for use after a layout was restored.
    void dock_location_changed();

    void click_titlebar_button(MIVQ_DOCK_WIDGET_TITLEBAR_WIDGET_BUTTON_ENUM button);

signals:
    // Sent whenever the pane is shown or hidden.
    void dock_widget_active_state_changed(bool active);

protected:
    void showEvent(QShowEvent* event) override;
    void hideEvent(QHideEvent* event) override;

private:
    QWidget* make_title_bar();
    void set_minimized(bool minimized);

    QPointer<QWidget> m_focused_before_hiding;
    Qt::DockWidgetArea m_area = Qt::LeftDockWidgetArea;
    bool m_minimized = false;
    bool m_closed = true;
};
