#pragma once

#include <QComboBox>

// Offers the numbers of a range.
class BREQ_INT_COMBO_BOX : public QComboBox {
    Q_OBJECT

public:
    BREQ_INT_COMBO_BOX(int min, int max) {
        for (int number = min; number <= max; ++number)
            addItem(QString::number(number));
        connect(this, &QComboBox::currentIndexChanged, this,
                [this](int index) { emit current_count_changed(itemText(index).toInt()); });
    }

signals:
    void current_count_changed(int count);

public slots:
    // Nothing for a number outside of the range.
    void set_current_count(int count) {
        const int index = findText(QString::number(count));
        if (index >= 0) setCurrentIndex(index);
    }
};
