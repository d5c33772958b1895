#pragma once

#include "dialog/breq_dialog.h"

class QComboBox;
class QLineEdit;

// Asks how long a sample lasts. A period and its unit are those of breq_sample_time.h.
class BREQ_TIME_UNITS_DLG : public BREQ_DIALOG {
    Q_OBJECT

public:
    // The period stays as it is when the user enters none.
    BREQ_TIME_UNITS_DLG(QWidget* parent, double period, const QString& unit);

    double get_period() const;
    QString get_unit() const;

    std::unique_ptr<MSG_O> check() const override;

private:
    double m_period;
    QLineEdit* m_time;
    QComboBox* m_unit;
};
