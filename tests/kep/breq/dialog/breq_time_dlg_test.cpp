/*
 * Checks two dialogs that turn typed text into numbers: the length of a sample with its unit, and
 * the sample at which a time bar goes. The tests type and choose by field name, then compare the
 * getters and the messages shown on refusal. The time cases are a table, with a new dialog for
 * each row.
 */
#include "dialog/breq_insert_time_bar_dlg.h"
#include "dialog/breq_time_units_dlg.h"
#include "dialog_test.h"

#include <QCheckBox>

namespace {

TEST(BREQ_TIME_UNITS_DLG, asks_for_the_length_of_a_sample) {
    ANSWERING_DISPLAY messages;
    BREQ_TIME_UNITS_DLG dialog(nullptr, 100, "ns");
    EXPECT_TRUE(press_ok(dialog)); // as it was
    EXPECT_EQ(dialog.get_period(), 100);
    EXPECT_EQ(dialog.get_unit(), "ns");

    type(dialog, "time", "0");
    EXPECT_FALSE(press_ok(dialog));
    EXPECT_EQ(messages.take_ids(), std::vector{breq_msg_obreq_value_out_of_range.get_id()});
    type(dialog, "time", "");
    // An empty field disables OK instead of bringing a message.
    EXPECT_FALSE(button(dialog, QDialogButtonBox::Ok)->isEnabled());
    type(dialog, "time", "1.5us"); // as the ruler shows it
    EXPECT_EQ(dialog.get_period(), 1500);
    // Keeps the default locale, which holds for the whole process, so that later tests don't read
    // a comma as the decimal sign.
    const QLocale locale;
    QLocale::setDefault(QLocale::German);
    type(dialog, "time", "2,5");
    EXPECT_EQ(dialog.get_period(), 2.5);
    QLocale::setDefault(locale);
    type(dialog, "time", "1.5");
    // The number isn't converted with the unit: 1.5 stays 1.5, now in us.
    choose(dialog, "time_unit", "us");
    EXPECT_TRUE(press_ok(dialog));
    EXPECT_EQ(dialog.get_period(), 1.5);
    EXPECT_EQ(dialog.get_unit(), "us");
}

TEST(BREQ_INSERT_TIME_BAR_DLG, takes_samples_of_the_capture) {
    ANSWERING_DISPLAY messages;
    BREQ_INSERT_TIME_BAR_DLG dialog(nullptr, -512, 511, true);
    EXPECT_TRUE(dialog.is_master());
    EXPECT_FALSE(field<QCheckBox>(dialog, "master")->isEnabled());
    EXPECT_EQ(dialog.get_sample(), 0);
    for (const char* text : {"600", "-513", "12.5", ""}) {
        type(dialog, "sample_number", text);
        EXPECT_FALSE(press_ok(dialog)) << text;
        EXPECT_EQ(messages.text, "Enter a value between -512 and 511");
    }
    type(dialog, "sample_number", "-512");
    EXPECT_TRUE(press_ok(dialog));
    EXPECT_EQ(dialog.get_sample(), -512);
}

TEST(BREQ_INSERT_TIME_BAR_DLG, takes_times_of_the_capture) {
    ANSWERING_DISPLAY messages;
    // A plain number goes up to the next sample: 71 ns at 10 ns each is 7.1, hence 8. One with its
    // own unit goes to the nearest: 6.67ns at 150 MHz is 1.0005, hence 1. Such a text is also kept
    // within the capture: 1.05us at 2.05 ns is 512.2, hence 511.
    struct {
        double period;
        const char *period_unit, *unit, *time;
        int sample;
        const char* message = "";
    } const cases[] = {
        {10, "ns", "us", "-5.12", -512},
        {10, "ns", "us", "5.11", 511},
        {10, "ns", "us", "5.12", 0, "Enter a value between -5.12 and 5.11"},
        {10, "ns", "ns", "5111", 0, "Enter a value between -5120 and 5110"},
        {10, "ns", "us", "1;5", 0, "Enter a value between -5.12 and 5.11"},
        {0.01, "us", "us", "0.07", 7},
        {0.01, "us", "ns", "71", 8},
        {100, "MHz", "us", "1", 100},
        // As the ruler shows it, where it rounds, too.
        {10, "ns", "ns", "-1us", -100},
        {10, "ns", "us", "70ns", 7},
        {10, "ns", "s", "+5.11us", 511},
        {150, "MHz", "us", "6.67ns", 1},
        {150, "MHz", "us", "-13.33ns", -2},
        {150, "MHz", "us", "6.67", 0, "Enter a value between -3.41333333 and 3.40666667"},
        {150, "MHz", "ns", "7", 2},
        {2.05, "ns", "ns", "1.05us", 511},
        {2.002, "ns", "ns", "-1.03us", -512},
    };
    for (const auto& c : cases) {
        BREQ_INSERT_TIME_BAR_DLG dialog(nullptr, -512, 511, false, c.period, c.period_unit);
        EXPECT_EQ(field<QComboBox>(dialog, "time_unit")->currentText(),
                  QString(c.period_unit).replace("MHz", "us"));
        EXPECT_EQ(dialog.get_sample(), 0); // the trigger
        choose(dialog, "time_unit", c.unit);
        type(dialog, "time", c.time);
        // Otherwise the message of the case before would still be there for one that is accepted.
        messages.text.clear();
        press_ok(dialog);
        EXPECT_EQ(messages.text, c.message) << c.time;
        EXPECT_TRUE(*c.message || dialog.get_sample() == c.sample) << c.time;
    }
}

} // namespace
