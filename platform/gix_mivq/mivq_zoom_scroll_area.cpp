/*
 * Zooms by resizing the widget in the scroll area, so that the current size is the only record of
 * the zoom. Zooming in, out, to a rectangle and to fit all end in scale_view(), whose factor is
 * relative to the current size. The actions call the virtual methods, so a subclass that overrides
 * these changes the actions too. Panning is separate and only moves the scroll bars.
 */
#include "mivq_zoom_scroll_area.h"

#include <algorithm>
#include <QMenu>
#include <QScrollBar>

namespace {
constexpr float ZOOM_STEP = 1.25F;
constexpr int LARGEST_SIDE = 32767;
} // namespace

MIVQ_ZOOM_SCROLL_AREA::MIVQ_ZOOM_SCROLL_AREA(QWidget* parent)
    : QScrollArea(parent)
    , m_zoom_in(new QAction(tr("Zoom In on Drawing"), this))
    , m_zoom_out(new QAction(tr("Zoom Out of Drawing"), this))
    , m_fit(new QAction(tr("Fit Drawing in Window"), this))
    , m_birds_eye_view(new QAction(tr("Bird's Eye View"), this)) {
    for (QAction* action : {m_zoom_in, m_zoom_out, m_fit, m_birds_eye_view})
        action->setStatusTip(action->text());
    m_birds_eye_view->setCheckable(true);
    const auto center = [this] { return map_coord_from_scroll_area_to_view(viewport()->rect().center()); };
    connect(m_zoom_in, &QAction::triggered, this, [this, center] { zoom_in_at(center(), ZOOM_STEP); });
    connect(m_zoom_out, &QAction::triggered, this, [this, center] { zoom_out_at(center(), ZOOM_STEP); });
    connect(m_fit, &QAction::triggered, this, [this] { fit_in_view(); });
}

void MIVQ_ZOOM_SCROLL_AREA::scale_view(double factor, const QPoint& point) {
    if (!widget() || factor <= 0) return;
    const QSize old_size = widget()->size();
    // Keeps each side from 1 to LARGEST_SIDE, so repeated zooming can't lose the widget or
    // overflow.
    const auto scaled = [factor](int side) { return std::clamp(qRound(side * factor), 1, LARGEST_SIDE); };
    widget()->resize(scaled(old_size.width()), scaled(old_size.height()));
    // After the resize, because the scroll ranges follow the widget's size. With factor 1.25 and a
    // viewport 300 wide, x = 200 moves to 250 and the bar goes to 100, which puts the point in the
    // middle.
    horizontalScrollBar()->setValue(qRound(point.x() * factor) - viewport()->width() / 2);
    verticalScrollBar()->setValue(qRound(point.y() * factor) - viewport()->height() / 2);
}

void MIVQ_ZOOM_SCROLL_AREA::zoom_to_rect(const QRect& rect) {
    if (rect.isEmpty()) return;
    // The smaller ratio lets the whole rectangle fit: 200 x 100 in a viewport of 600 x 400 gives 3
    // and 4, so 3.
    scale_view(
        std::min(double(viewport()->width()) / rect.width(), double(viewport()->height()) / rect.height()),
        rect.center());
}

void MIVQ_ZOOM_SCROLL_AREA::zoom_in_at(const QPoint& point, float factor) {
    scale_view(factor, point);
}

void MIVQ_ZOOM_SCROLL_AREA::zoom_out_at(const QPoint& point, float factor) {
    // The test also keeps the division from a zero factor. A step of 1.25 shrinks to 0.8, which
    // undoes one step in, up to rounding.
    if (factor > 0) scale_view(1.0 / factor, point);
}

void MIVQ_ZOOM_SCROLL_AREA::fit_in_view() {
    if (widget()) zoom_to_rect(widget()->rect());
}

void MIVQ_ZOOM_SCROLL_AREA::pan_view(QEvent::Type type, const QPoint& point, Qt::MouseButtons buttons) {
    if (type == QEvent::MouseMove && m_panning && buttons) {
        // The bars move against the pointer, so the drawing follows it. Each step counts from the
        // previous event, so points must be in coordinates that scrolling doesn't shift.
        const QPoint step = point - m_pan_start;
        horizontalScrollBar()->setValue(horizontalScrollBar()->value() - step.x());
        verticalScrollBar()->setValue(verticalScrollBar()->value() - step.y());
    }
    m_pan_start = point;
    // A release ends the gesture even while another button is down.
    m_panning = buttons && type != QEvent::MouseButtonRelease;
}

QPoint MIVQ_ZOOM_SCROLL_AREA::map_coord_from_scroll_area_to_view(const QPoint& point) const {
    // Without a widget the point comes back unchanged.
    return widget() ? widget()->mapFrom(this, point) : point;
}

void MIVQ_ZOOM_SCROLL_AREA::insert_actions(QMenu* menu) {
    menu->addActions({m_zoom_in, m_zoom_out, m_fit, m_birds_eye_view});
}
