#pragma once

#include <vector>

// The outline of a tree of boxes: how far up and down it reaches at each depth. Depth 0 is the tree's root.
class BREQ_CONTOUR {
public:
    BREQ_CONTOUR() = default;
    BREQ_CONTOUR(int top, int bottom)
        : m_levels{{top, bottom}} {}

    void merge(const BREQ_CONTOUR& other);
    void set_shifted(const BREQ_CONTOUR& other); // takes the other as a subtree, one level deeper
    void offset(int delta);
    // How far the lower one must move down to stand clear of the upper one.
    static int required_separation(const BREQ_CONTOUR& upper, const BREQ_CONTOUR& lower);

    int get_level_count() const { return static_cast<int>(m_levels.size()); }
    int get_top(int level) const { return m_levels.at(level).top; }
    int get_bottom(int level) const { return m_levels.at(level).bottom; }

private:
    struct LEVEL {
        int top;
        int bottom;
    };
    std::vector<LEVEL> m_levels;
};
