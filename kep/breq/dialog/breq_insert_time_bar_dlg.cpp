/*
 * One dialog serves two modes, set for good by the constructor: a period above 0 enables the time
 * fields, any other the sample number. read_sample() turns the enabled field into a sample, or
 * into nothing when the text is unreadable or out of range. check() and get_sample() both build on
 * it, so they agree on what is valid.
 */
#include "dialog/breq_insert_time_bar_dlg.h"

#include "controller/breq_messages.h"
#include "value/breq_sample_time.h"
#include "value/breq_typed_number.h"

#include <algorithm>
#include <QCheckBox>
#include <QComboBox>
#include <QGridLayout>
#include <QLabel>
#include <QLineEdit>
#include <QPushButton>

BREQ_INSERT_TIME_BAR_DLG::BREQ_INSERT_TIME_BAR_DLG(QWidget* parent, int first_sample, int last_sample,
                                                   bool is_master)
    : BREQ_INSERT_TIME_BAR_DLG(parent, first_sample, last_sample, is_master, 0, {}) {
    // Runs after the delegated constructor, which has chosen the number mode because the period is
    // 0.
    m_sample->setText("0");
}

BREQ_INSERT_TIME_BAR_DLG::BREQ_INSERT_TIME_BAR_DLG(QWidget* parent, int first_sample, int last_sample,
                                                   bool is_master, double period, const QString& period_unit)
    : BREQ_DIALOG(parent, "Insert Time Bar")
    , m_first_sample(first_sample)
    , m_last_sample(last_sample)
    , m_is_time(period > 0)
    , m_period(period)
    , m_period_unit(period_unit)
    , m_time(make_number_field("time"))
    , m_unit(make<QComboBox>("time_unit"))
    , m_sample(make<QLineEdit>("sample_number"))
    , m_master(make<QCheckBox>("master", "Make master time bar")) {
    QDialogButtonBox* buttons = make_buttons(STANDARD_BUTTONS, Qt::Vertical);
    auto* layout = new QGridLayout(this);
    layout->addWidget(new QLabel("Time:"), 0, 0);
    layout->addWidget(m_time, 0, 1, 1, 2);
    layout->addWidget(m_unit, 0, 3);
    layout->addWidget(new QLabel("Sample number:"), 1, 0, 1, 2);
    layout->addWidget(m_sample, 1, 2, 1, 2);
    layout->addWidget(m_master, 2, 0, 1, 4);
    layout->addWidget(buttons, 0, 4, 3, 1);

    m_master->setChecked(is_master);
    m_master->setEnabled(m_is_time && !is_master);
    m_time->setEnabled(m_is_time);
    m_unit->setEnabled(m_is_time);
    m_sample->setEnabled(!m_is_time);
    (m_is_time ? m_time : m_sample)->setFocus();
    if (!m_is_time) return;
    // An untouched field counts as time 0, since read_sample() falls back to the placeholder. The
    // first change of the text clears it, and from then on an empty field disables OK.
    m_time->setPlaceholderText("0"); // the trigger
    m_time->setMaxLength(20);        // with all decimals of a table, and a unit
    QStringList units = breq_get_period_units();
    units.removeOne("MHz"); // no time
    m_unit->addItems(units);
    // MHz is missing from the list, so a period given in it starts with us.
    m_unit->setCurrentText(period_unit == "MHz" ? "us" : period_unit);
    connect(m_time, &QLineEdit::textChanged, this, [this, buttons](const QString& text) {
        m_time->setPlaceholderText({});
        buttons->button(QDialogButtonBox::Ok)->setEnabled(!text.isEmpty());
    });
}

double BREQ_INSERT_TIME_BAR_DLG::get_period() const {
    return breq_convert_period(m_period, m_period_unit, m_unit->currentText());
}

std::optional<int> BREQ_INSERT_TIME_BAR_DLG::read_sample() const {
    if (!m_is_time) return breq_read_integer(m_sample->text(), m_first_sample, m_last_sample);
    const QString text = m_time->text().isEmpty() ? m_time->placeholderText() : m_time->text();
    const std::optional<BREQ_TYPED_TIME> typed = breq_read_time(text, m_unit->currentText());
    if (!typed) return {};
    const double period = get_period();
    const double sample = breq_round_near_whole(typed->time / period);
    const double rounding = typed->rounding / period;
    // With a last sample of 100 and a rounding of 0.25, a quotient of 100.2 passes and is clamped
    // to 100 below, while 100.3 is refused. Written as a negation, the test refuses NaN too.
    if (!(sample >= m_first_sample - rounding && sample <= m_last_sample + rounding)) return {};
    const int next = breq_time_to_sample(typed->time, period);
    // If the quotient is 2.5, next is 3 and the rounding is 0.125, the gap of 0.5 is too large and
    // the earliest time the text can mean is converted instead. With a rounding of 0.6, 3 stays.
    const int found =
        next - sample > rounding ? breq_time_to_sample(typed->time - typed->rounding, period) : next;
    return std::clamp(found, m_first_sample, m_last_sample); // the ends may be rounded outwards
}

int BREQ_INSERT_TIME_BAR_DLG::get_sample() const {
    // 0 is also a valid sample, so check() has to tell whether the input was good.
    return read_sample().value_or(0);
}

bool BREQ_INSERT_TIME_BAR_DLG::is_master() const {
    return m_master->isChecked();
}

std::unique_ptr<MSG_O> BREQ_INSERT_TIME_BAR_DLG::check() const {
    if (read_sample()) return nullptr;
    // The limits are told in the chosen unit: samples -100 to 100 with a period of 4 give -400 and
    // 400.
    const double unit = m_is_time ? get_period() : 1;
    constexpr int DIGITS = 9;
    return breq_msg_obreq_value_out_of_range(QByteArray::number(m_first_sample * unit, 'g', DIGITS),
                                             QByteArray::number(m_last_sample * unit, 'g', DIGITS));
}
