/*
 * Changes how many samples the waveforms show and scrolls them to fit. The commands and the mouse
 * go through change_zoom(), which lets m_zoom change, lays the view out again, saves the positions
 * and repaints. While m_columns_scrolled is off, the scroll bar's value is a sample number, and
 * only then is it set here. The on_update functions tell whether their command would have an
 * effect.
 */
#include "controller/breq_tx_manager.h"
#include "view/breq_view.h"
#include "view/breq_view_host.h"

#include <QScrollBar>

// Changes the zoom and keeps the sample under the point, if there is one, in its place.
template <class CHANGE> bool BREQ_VIEW::change_zoom(const QPoint* point, const CHANGE& change) {
    // Makes grid and axis anew on each call, so the second call sees the layout after the zoom.
    // Without a point it gives -1, and nothing is scrolled.
    const auto get_sample = [&] { return point ? make_axis(make_grid()).get_sample_at(point->x()) : -1; };
    const int before = get_sample();
    if (!change()) return false;
    lay_out();
    const int after = get_sample();
    // If sample 100 was under the point and now 80 is, the bar moves on by 20 and brings 100 back.
    if (before != -1 && after != -1 && !m_columns_scrolled)
        m_hscroll->setValue(m_hscroll->value() + before - after);
    save_positions();
    update();
    return true;
}

bool BREQ_VIEW::zoom_in(const QPoint& point) {
    return change_zoom(&point, [this] { return m_zoom.zoom_in(get_sample_depth()); });
}

bool BREQ_VIEW::zoom_out(const QPoint& point) {
    if (make_grid().hit_test(point).row < BREQ_HEADER_ROWS) return false;
    return change_zoom(&point, [this] { return m_zoom.zoom_out(get_sample_depth()); });
}

// Where the waveforms lie between the press and the point. Empty when that is a click.
QRect BREQ_VIEW::get_zoom_band(const QPoint& point) const {
    constexpr int NARROWEST = 5;
    const BREQ_GRID grid = make_grid();
    const BREQ_TIME_AXIS axis = make_axis(grid);
    const auto limit = [&](int x) {
        return std::clamp(x, axis.get_x(axis.get_first()), axis.get_x(axis.get_end()));
    };
    // Both ends are kept on the samples. A press at 40 and a point at 44 are 4 pixels apart, fewer
    // than 5, and so count as a click.
    const auto [left, right] = std::minmax({limit(m_press.x()), limit(point.x())});
    const int bottom = m_hscroll->isHidden() ? height() : m_hscroll->y();
    return right - left < NARROWEST
               ? QRect()
               : QRect(QPoint(left, grid.get_header_height()), QPoint(right, bottom - 1));
}

void BREQ_VIEW::zoom_to(const QRect& band) {
    // The band is in pixels of the old zoom, so both samples must be found before change_zoom()
    // runs.
    const BREQ_TIME_AXIS axis = make_axis(make_grid());
    // The axis takes the pixel of the edge for one of the next samples.
    const int first =
        band.left() <= axis.get_x(axis.get_first()) ? axis.get_first() : axis.get_sample_at(band.left());
    const int end = std::min(axis.get_sample_at(band.right()), axis.get_end());
    change_zoom(nullptr, [&] {
        m_zoom.show(end - first, get_sample_depth());
        return true;
    });
    // Comes after the zoom, since the bar limits the value to the range it has at that moment.
    if (!m_columns_scrolled) m_hscroll->setValue(first);
}

bool BREQ_VIEW::on_update_zoom_in() {
    const int depth = get_sample_depth();
    // The same limit at which m_zoom.zoom_in() refuses.
    return depth > 0 && m_zoom.get_visible_samples(depth) > 1;
}

void BREQ_VIEW::on_zoom_in() {
    change_zoom(nullptr, [this] { return m_zoom.zoom_in(get_sample_depth()); });
}

bool BREQ_VIEW::on_update_zoom_out() {
    const int depth = get_sample_depth();
    return depth > 0 && m_zoom.get_visible_samples(depth) != depth;
}

void BREQ_VIEW::on_zoom_out() {
    change_zoom(nullptr, [this] { return m_zoom.zoom_out(get_sample_depth()); });
}

bool BREQ_VIEW::on_update_fit_in_window() {
    return on_update_zoom_out();
}

void BREQ_VIEW::on_fit_in_window() {
    change_zoom(nullptr, [this] {
        m_zoom.fit(get_sample_depth());
        return true;
    });
    if (m_host) m_host->update_menus();
}

// With 200 visible samples, sample 500 asks for 400 as the first one, within the bar's range. The
// result tells whether the view has to move; without apply nothing is moved, which is how the
// update function asks.
bool BREQ_VIEW::center_on_sample(int sample, bool apply) {
    if (m_hscroll->isHidden() || m_columns_scrolled) return false;
    const int visible = m_zoom.get_visible_samples(get_sample_depth());
    const int target = std::clamp(sample - visible / 2, m_hscroll->minimum(), m_hscroll->maximum());
    if (target == m_hscroll->value()) return false;
    if (apply) m_hscroll->setValue(target);
    return true;
}

bool BREQ_VIEW::on_update_center_on_trigger() {
    const int trigger = get_samples().get_trigger_position();
    if (get_sample_depth() == 0 || trigger < 0) return false;
    const bool is_segmented = m_manager->get_data_segment_size() >= 2 && get_header_heights()[1] > 0;
    return !is_segmented && center_on_sample(trigger, false);
}

void BREQ_VIEW::on_center_on_trigger() {
    // Without a trigger, sample 0 is taken, and the range of the bar turns that into its minimum.
    center_on_sample(std::max(get_samples().get_trigger_position(), 0), true);
}
