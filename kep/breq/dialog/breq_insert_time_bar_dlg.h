#pragma once

#include "dialog/breq_dialog.h"

class QCheckBox;
class QComboBox;
class QLineEdit;

// Asks for the sample at which a time bar is to be inserted, by its number or by its time. Both count from
// the trigger.
class BREQ_INSERT_TIME_BAR_DLG : public BREQ_DIALOG {
    Q_OBJECT

public:
    // By its number. The first time bar is always the master.
    BREQ_INSERT_TIME_BAR_DLG(QWidget* parent, int first_sample, int last_sample, bool is_master);
    // By its time. The period of a sample and its unit are those of breq_sample_time.h.
    BREQ_INSERT_TIME_BAR_DLG(QWidget* parent, int first_sample, int last_sample, bool is_master,
                             double period, const QString& period_unit);

    int get_sample() const;
    bool is_master() const;

    std::unique_ptr<MSG_O> check() const override;

private:
    double get_period() const; // in the chosen unit
    std::optional<int> read_sample() const;

    const int m_first_sample;
    const int m_last_sample;
    const bool m_is_time;
    const double m_period;
    const QString m_period_unit;
    QLineEdit* m_time;
    QComboBox* m_unit;
    QLineEdit* m_sample;
    QCheckBox* m_master;
};
