#pragma once

#include <QComboBox>

// The sample depths, of which the first one is none.
class BREQ_SAMPLE_DEPTH_COMBO_BOX : public QComboBox {
    Q_OBJECT

public:
    BREQ_SAMPLE_DEPTH_COMBO_BOX() {
        connect(this, &QComboBox::currentIndexChanged, this, [this](int index) {
            emit sample_depth_selected(index > 0);
            if (index == 0) emit zero_sample_depth_selected(false);
        });
    }

signals:
    void sample_depth_selected(bool is_any);
    void zero_sample_depth_selected(bool); // always false
};
