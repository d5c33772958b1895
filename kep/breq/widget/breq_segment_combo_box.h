#pragma once

#include <QComboBox>

// Ways to divide the samples into segments.
class BREQ_SEGMENT_COMBO_BOX : public QComboBox {
    Q_OBJECT

public slots:
    // Offers what fits the depth at that place of the box for depths, and selects the first way. That is no
    // choice of the user's: no signal tells of it.
    void sample_depth_changed(int index);
};
