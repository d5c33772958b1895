#pragma once

#include "view/breq_view.h"

class BREQ_VIEW_PAINTER;
class QPainter;
class QPrinter;

// A view's list of captured signals with their waveforms as a table on paper, whatever tab is shown. The
// table is tiled: pages side by side have the samples, pages below one another the rows. Each page is 800 by
// 800 units large.
class BREQ_PRINTOUT {
public:
    explicit BREQ_PRINTOUT(const BREQ_VIEW* view);

    long long get_page_count() const { return m_pages_across * m_pages_down; }
    // Pages count from 0, those beside one another first.
    void draw_page(QPainter* painter, long long page) const;

    // How many pages fit well into memory.
    long long get_preview_limit() const;
    // The page behind them, which tells that there are more.
    void draw_preview_end(QPainter* painter) const;

private:
    // What one page has.
    struct PAGE {
        int first_sample;
        int end_sample;
        std::vector<int> nodes;
        int first_number;                          // of the first row
        std::array<int, BREQ_COLUMN_COUNT> widths; // 0 for what is not printed
        int row_height;
    };

    PAGE get_page(const BREQ_GRID& grid, long long page) const;
    int get_width(const BREQ_GRID& grid, int column, const std::vector<int>& nodes) const;
    void draw_row(QPainter* painter, const PAGE& page, BREQ_VIEW_PAINTER* cells, int node, int number,
                  int y) const;
    void draw_wave(QPainter* painter, const PAGE& page, int node, const QRect& content) const;
    void draw_ruler_cell(QPainter* painter, const PAGE& page, const QRect& frame) const;
    void draw_ruler(QPainter* painter, const PAGE& page, const QRect& content, bool has_segments) const;
    BREQ_TIME_AXIS make_axis(const PAGE& page, const QRect& content) const;
    std::vector<int> get_shown_nodes(const BREQ_GRID& grid) const;

    const BREQ_VIEW* m_view;
    BREQ_TX_MANAGER* m_manager;
    int m_depth;
    int m_rows_per_page;
    int m_samples_per_page;
    long long m_pages_across = 0;
    long long m_pages_down = 0;
};
