#pragma once

#include <QComboBox>

// The kinds of storage qualifiers.
class BREQ_STORAGE_COMBO_BOX : public QComboBox {
    Q_OBJECT

public:
    BREQ_STORAGE_COMBO_BOX() {
        connect(this, &QComboBox::currentIndexChanged, this, [this](int index) {
            emit input_port_selected(itemText(index) == "Input port");
            emit storage_qualifier_selected(itemText(index) != "Continuous");
        });
    }

signals:
    void input_port_selected(bool on);
    void storage_qualifier_selected(bool on);
};
