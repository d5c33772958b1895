#pragma once

#include <QComboBox>

// A choice between two texts, the second of which stands for true.
class BREQ_BOOL_COMBO_BOX : public QComboBox {
    Q_OBJECT

public:
    BREQ_BOOL_COMBO_BOX(const QString& false_text, const QString& true_text) {
        addItems({false_text, true_text});
        connect(this, &QComboBox::currentIndexChanged, this,
                [this](int index) { emit current_index_changed(index == 1); });
    }

signals:
    void current_index_changed(bool value);

public slots:
    void set_current_index(bool value) { setCurrentIndex(value); }
};
