/*
 * Shrinks a window where its screen is too small for it, frame included, and moves it no further
 * than needed.
 */
#include "mivq_fit_window.h"

#include <algorithm>
#include <QScreen>
#include <QWidget>

void mivq_fit_window(QWidget* window, const QSize& size) {
    const QRect screen = window->screen()->availableGeometry();
    const QSize frame = window->frameSize() - window->size();
    window->resize(size.boundedTo(screen.size() - frame));
    const QPoint last_place = screen.bottomRight() - QRect(QPoint(), window->size() + frame).bottomRight();
    // The screen's left and top edge win, as max() comes last. On 1920 pixels a frame 800 wide
    // goes to x = 1120 at most.
    const QPoint place(std::max(std::min(window->x(), last_place.x()), screen.x()),
                       std::max(std::min(window->y(), last_place.y()), screen.y()));
    if (place != window->pos()) window->move(place);
}
