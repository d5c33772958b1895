/*
 * Keeps the state of a dock pane in two flags of its own, closed and minimized, beside Qt's
 * floating state. The title bar buttons go through set_visibility(), while the show and hide
 * events keep the closed flag right when Qt or other code shows or hides the pane. Because Qt also
 * hides a pane in passing, the code that hides it on purpose sets or restores the flag afterwards.
 */
#include "mivq_dock_widget.h"

#include <QHBoxLayout>
#include <QHideEvent>
#include <QLabel>
#include <QMainWindow>
#include <QShowEvent>
#include <QStyle>
#include <QTimer>
#include <QToolButton>
#include <utility>

MIVQ_DOCK_WIDGET::MIVQ_DOCK_WIDGET(const QString& title, QWidget* parent, Qt::WindowFlags flags)
    : QDockWidget(title, parent, flags) {
    setTitleBarWidget(make_title_bar());
    connect(this, &QDockWidget::topLevelChanged, this, [this](bool floating) {
        // A floating pane is never left rolled up.
        if (floating) set_minimized(false);
        // Taken out at once, so that a later change does not give the keyboard to a widget
        // remembered from this one.
        const QPointer<QWidget> focused = std::exchange(m_focused_before_hiding, nullptr);
        if (!focused || !isVisible()) return;
        activateWindow();
        focused->setFocus();
    });
    connect(this, &QDockWidget::dockLocationChanged, this, [this](Qt::DockWidgetArea area) {
        // Floating has no area; the last docked one is kept.
        if (area != Qt::NoDockWidgetArea) m_area = area;
    });
}

QWidget* MIVQ_DOCK_WIDGET::make_title_bar() {
    auto* bar = new QWidget(this);
    auto* layout = new QHBoxLayout(bar);
    layout->setContentsMargins(4, 1, 1, 1);
    layout->setSpacing(0);
    auto* label = new QLabel(windowTitle(), bar);
    layout->addWidget(label, 1);
    connect(this, &QWidget::windowTitleChanged, label, &QLabel::setText);
    const auto add_button = [&](MIVQ_DOCK_WIDGET_TITLEBAR_WIDGET_BUTTON_ENUM id,
                                QStyle::StandardPixmap pixmap, const QString& tip) {
        auto* button = new QToolButton(bar);
        button->setFocusPolicy(Qt::NoFocus); // the space bar must not take away a pane that just opened
        button->setAutoRaise(true);
        button->setIcon(style()->standardIcon(pixmap));
        button->setIconSize({12, 12});
        button->setToolTip(tip);
        layout->addWidget(button);
        connect(button, &QToolButton::clicked, this, [this, id] { click_titlebar_button(id); });
    };
    add_button(MIVQ_TITLEBAR_PIN_BUTTON, QStyle::SP_TitleBarMinButton, tr("Minimize or restore"));
    add_button(MIVQ_TITLEBAR_DETACH_BUTTON, QStyle::SP_TitleBarNormalButton, tr("Detach or dock"));
    add_button(MIVQ_TITLEBAR_CLOSE_BUTTON, QStyle::SP_TitleBarCloseButton, tr("Close"));
    return bar;
}

int MIVQ_DOCK_WIDGET::get_visibility() const {
    // The order decides: a closed pane counts as closed even if it floats, and a minimized one is
    // reported before floating is looked at.
    if (m_closed) return CLOSED;
    if (m_minimized) return MINIMIZED;
    return isFloating() ? DETACHED : PINNED;
}

void MIVQ_DOCK_WIDGET::set_visibility(int visibility) {
    if (visibility < PINNED || visibility > CLOSED) return;
    if (visibility == CLOSED) {
        hide();
        m_closed = true; // also when it was hidden before
        set_minimized(false);
        return;
    }
    // Comes before the other steps, since it can hide the pane and so set m_closed, and its signal
    // can clear the minimized flag.
    setFloating(visibility == DETACHED);
    set_minimized(visibility == MINIMIZED);
    show();
    // While the main window is hidden, show() brings no show event that would clear the flag.
    m_closed = false;
}

void MIVQ_DOCK_WIDGET::set_is_pinned(bool pinned) {
    // A floating pane has no rolled-up form, so taking the pin from it leaves it detached.
    set_minimized(!pinned && !isFloating());
}

void MIVQ_DOCK_WIDGET::set_minimized(bool minimized) {
    m_minimized = minimized;
    if (!widget()) return;
    // A hidden content would let the title shrink to its text.
    widget()->setMaximumHeight(minimized ? 0 : QWIDGETSIZE_MAX);
    widget()->setEnabled(!minimized); // takes the keys from it
}

void MIVQ_DOCK_WIDGET::open_widget() {
    set_minimized(false);
    show();
    raise();
}

void MIVQ_DOCK_WIDGET::show_later() {
    // Remembered because hide() sets m_closed through hideEvent().
    const bool is_open = !m_closed;
    hide();
    setAttribute(Qt::WA_DontShowOnScreen, false);
    m_closed = !is_open;
    QTimer::singleShot(0, this, [this] {
        // Asked again, since the pane may have been closed before the timer ran.
        if (!m_closed) show();
    });
}

void MIVQ_DOCK_WIDGET::dock_location_changed() {
    auto* window = qobject_cast<QMainWindow*>(parentWidget());
    const Qt::DockWidgetArea area = window ? window->dockWidgetArea(this) : Qt::NoDockWidgetArea;
    if (area != Qt::NoDockWidgetArea) m_area = area;
}

void MIVQ_DOCK_WIDGET::click_titlebar_button(MIVQ_DOCK_WIDGET_TITLEBAR_WIDGET_BUTTON_ENUM button) {
    switch (button) {
    case MIVQ_TITLEBAR_PIN_BUTTON:
        // A detached pane is not PINNED either, so this button docks it.
        set_visibility(get_visibility() == PINNED ? MINIMIZED : PINNED);
        break;
    case MIVQ_TITLEBAR_DETACH_BUTTON:
        // A minimized pane is docked, so it becomes detached and gets its full height back.
        set_visibility(isFloating() ? PINNED : DETACHED);
        break;
    case MIVQ_TITLEBAR_CLOSE_BUTTON:
        set_visibility(CLOSED);
        break;
    }
}

void MIVQ_DOCK_WIDGET::showEvent(QShowEvent* event) {
    QDockWidget::showEvent(event);
    // Spontaneous events come from the window system, for instance when the main window is
    // iconified, and do not change the pane's state.
    if (event->spontaneous()) return;
    m_closed = false;
    emit dock_widget_active_state_changed(true);
}

void MIVQ_DOCK_WIDGET::hideEvent(QHideEvent* event) {
    QDockWidget::hideEvent(event);
    if (event->spontaneous()) return;
    // Qt hides the pane for a moment when it is detached or docked, and the keyboard goes elsewhere.
    QWidget* focused = window()->focusWidget();
    m_focused_before_hiding = isAncestorOf(focused) ? focused : nullptr;
    // A pane that goes with its main window is not closed.
    if (isHidden()) m_closed = true;
    // Sent also when the pane only disappears with its main window, so a receiver must ask
    // is_closed() to tell the two apart.
    emit dock_widget_active_state_changed(false);
}
