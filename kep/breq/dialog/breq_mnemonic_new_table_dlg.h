#pragma once

#include "dialog/breq_dialog.h"

class QLineEdit;

// Asks for the name and width of a new mnemonic table.
class BREQ_MNEMONIC_NEW_TABLE_DLG : public BREQ_DIALOG {
    Q_OBJECT

public:
    explicit BREQ_MNEMONIC_NEW_TABLE_DLG(QWidget* parent);

    QString get_name() const;
    int get_width() const;

    std::unique_ptr<MSG_O> check() const override;

private:
    QLineEdit* m_name;
    QLineEdit* m_width;
};
