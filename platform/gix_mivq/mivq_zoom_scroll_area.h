#pragma once

#include <QEvent>
#include <QScrollArea>

class QAction;
class QMenu;

// Scroll area over a drawing that can be zoomed. The base keeps its widget's size as the zoom.
class MIVQ_ZOOM_SCROLL_AREA : public QScrollArea {
    Q_OBJECT

public:
    explicit MIVQ_ZOOM_SCROLL_AREA(QWidget* parent = nullptr);

    // `rect` and `point` are in coordinates of the drawing.
    virtual void zoom_to_rect(const QRect& rect);
    virtual void zoom_in_at(const QPoint& point, float factor);
    virtual void zoom_out_at(const QPoint& point, float factor);
    virtual void fit_in_view();

    // One mouse event of a gesture that drags the drawing.
    void pan_view(QEvent::Type type, const QPoint& point, Qt::MouseButtons buttons);

    QPoint map_coord_from_scroll_area_to_view(const QPoint& point) const;

    // Checkable, never null.
    QAction* get_birds_eye_view_action() const { return m_birds_eye_view; }

    // Appends the zoom actions to a menu.
    void insert_actions(QMenu* menu);

private:
    void scale_view(double factor, const QPoint& point);

    QAction* m_zoom_in;
    QAction* m_zoom_out;
    QAction* m_fit;
    QAction* m_birds_eye_view;
    QPoint m_pan_start;
    bool m_panning = false;
};
