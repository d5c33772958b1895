#pragma once

#include "view/breq_view.h"
#include "widget/breq_controls.h"

#include <mivq_icons.h>
#include <QBrush>
#include <QColor>
#include <QFont>
#include <QPen>

class BREQ_NODE;
class BREQ_RULER_PAINTER;
class BREQ_WAVE_PAINTER;
class MVR_TX_SIGNAL_NODES;
class QPainter;

// Draws a view once, with everything that is asked for only once in a paint: rows and columns, samples,
// modes, and the user's colours and fonts. Rectangles of cells are those of BREQ_CELL: the frame, or the
// content inside it.
class BREQ_VIEW_PAINTER {
public:
    // A printout always tells post-fitting nodes by their font and colour.
    BREQ_VIEW_PAINTER(const BREQ_VIEW* view, QPainter* painter, bool is_printout = false);

    void paint(const QRect& rect);

    // Used for printouts, too, where nothing is selected.
    void paint_name_cell(int node, bool is_selected, const QRect& content);

private:
    // --- rows (breq_view_painter.cpp) ---

    void paint_power_up_tint(const QRect& rect);
    void paint_captions(const QRect& rect);
    void paint_node_row(int row, BREQ_WAVE_PAINTER* waves);
    void paint_end(const QRect& rect); // below the rows
    QString get_empty_text() const;

    // --- header (breq_view_painter_header.cpp) ---

    void paint_header_row(int row, BREQ_RULER_PAINTER* ruler);
    void paint_groups();
    void paint_level_names();
    void paint_column_title(const BREQ_CELL& cell, BREQ_RULER_PAINTER* ruler);
    void paint_level_header(int level, const QRect& content);
    void paint_value_title(int row, const QRect& content, BREQ_RULER_PAINTER* ruler);
    void paint_wave_header(int row, const QRect& content, BREQ_RULER_PAINTER* ruler);
    void paint_title(const QString& text, const QRect& content, int alignment = Qt::AlignCenter);

    // --- node cells (breq_view_painter_cells.cpp) ---

    void paint_cell(int column, const BREQ_NODE& handle, int node, const QRect& content);
    void paint_type_cell(const BREQ_NODE& handle, const QRect& content);
    void paint_enable_cell(int column, const BREQ_NODE& handle, int node, const QRect& content);
    void paint_level_cell(int level, const BREQ_NODE& handle, int node, const QRect& content);
    void paint_condition_cell(MVR_DATA_TRIGGER_CONDITION condition, const QRect& content, bool is_enabled,
                              bool is_selected);
    void paint_group_trigger_value(const BREQ_NODE& handle, int level, const QRect& content, bool is_enabled,
                                   bool is_selected);
    void paint_value_cell(const BREQ_NODE& handle, const QRect& content, bool is_selected);
    void paint_wave_cell(const BREQ_NODE& handle, int node, const QRect& content, BREQ_WAVE_PAINTER* waves);
    void paint_drop_marker(int node, const QRect& content);
    QString get_capture_status() const;

    void paint_sunken(const QRect& frame, bool is_raised = false);
    void paint_outline(const QRect& frame, const QColor& color);
    void paint_grey(const QRect& content);
    // Centred; of one that does not fit its begin is shown.
    void paint_text(const QString& text, const QRect& content);
    void paint_icon(MIVQ_ICON_ENUM icon, const QRect& content, bool is_highlighted);
    void paint_check_box(bool is_checked, const QRect& content, bool is_enabled, bool is_power_up = false);

    const BREQ_VIEW* m_view;
    const BREQ_TX_MANAGER* m_manager;
    QPainter* m_painter;
    BREQ_GRID m_grid;
    BREQ_TIME_AXIS m_axis;
    const BREQ_SAMPLES& m_samples;
    BREQ_TIME_LABELS m_labels;
    MVR_TX_SIGNAL_NODES* m_nodes; // null without an instance
    int m_level_count;
    bool m_is_setup_mode;
    bool m_is_data_mode;
    bool m_is_sequential;
    bool m_is_power_up;
    bool m_is_edit_allowed;
    bool m_is_structure_edit_allowed;
    bool m_is_post_fitting_marked;
    bool m_has_focus;

    QColor m_text_color;
    QColor m_selection_color;
    QBrush m_background;
    QBrush m_shaded;
    QBrush m_unfocused_selection;
    QColor m_outline;
    QPen m_text_pen;
    QPen m_highlighted_pen;
    QPen m_greyed_pen;
    QFont m_header_font;
    QColor m_header_color;
};
