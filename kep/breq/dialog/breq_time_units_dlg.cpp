/*
 * Reads a sample period as a number with a unit and refuses one out of range. Until the number is
 * edited, m_period supplies the former period; from the first edit on only the text counts.
 */
#include "dialog/breq_time_units_dlg.h"

#include "controller/breq_messages.h"
#include "value/breq_sample_time.h"

#include <QComboBox>
#include <QGridLayout>
#include <QLabel>
#include <QLineEdit>
#include <QPushButton>

BREQ_TIME_UNITS_DLG::BREQ_TIME_UNITS_DLG(QWidget* parent, double period, const QString& unit)
    : BREQ_DIALOG(parent, "Time Units")
    , m_period(period)
    , m_time(make_number_field("time"))
    , m_unit(make<QComboBox>("time_unit")) {
    QDialogButtonBox* buttons = make_buttons(STANDARD_BUTTONS, Qt::Vertical);
    auto* layout = new QGridLayout(this);
    layout->addWidget(new QLabel("Time:"), 0, 0);
    layout->addWidget(m_time, 0, 1);
    layout->addWidget(m_unit, 0, 2);
    layout->addWidget(buttons, 0, 3, 2, 1);
    layout->setRowStretch(1, 1);

    m_time->setPlaceholderText(QString::number(period));
    m_time->setToolTip("The period of the clock, or in MHz its frequency");
    m_unit->addItems(breq_get_period_units());
    // A unit that is not in the list gives -1, which leaves the box without a choice and
    // get_unit() empty.
    m_unit->setCurrentIndex(m_unit->findText(unit, Qt::MatchFixedString | Qt::MatchCaseSensitive));
    // Emptying the field does not bring the former period back, so OK is disabled then.
    connect(m_time, &QLineEdit::textChanged, this, [this, buttons](const QString& text) {
        m_period = 0;
        m_time->setPlaceholderText({}); // the former period is gone
        buttons->button(QDialogButtonBox::Ok)->setEnabled(!text.isEmpty());
    });
}

double BREQ_TIME_UNITS_DLG::get_period() const {
    // After an edit m_period is 0, so text that cannot be read yields 0, which check() refuses.
    const std::optional<BREQ_TYPED_TIME> typed = breq_read_time(m_time->text(), get_unit());
    return typed ? typed->time : m_period;
}

QString BREQ_TIME_UNITS_DLG::get_unit() const {
    return m_unit->currentText();
}

std::unique_ptr<MSG_O> BREQ_TIME_UNITS_DLG::check() const {
    // Whatever can be typed, but for 0.
    constexpr double SHORTEST = 1e-8, LONGEST = 1e10;
    const bool is_period = get_period() >= SHORTEST && get_period() <= LONGEST;
    return is_period ? nullptr : breq_msg_obreq_value_out_of_range("1e-08", "1e+10");
}
