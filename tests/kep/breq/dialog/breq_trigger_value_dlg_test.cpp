/*
 * Checks how a dialog turns typed text into a pattern with a character for each bit, in the modes
 * that insert a value, add a named entry and search. The radix says how the text is read and
 * shown; a pattern that it can't show appears as bits. The tests choose a radix, type, press OK
 * and compare get_pattern() or the id of the message. A refused dialog stays open, so one object
 * can go through many cases.
 */
#include "dialog/breq_trigger_value_dlg.h"

#include "dialog_test.h"

#include <QTest>

namespace {

using DIALOG = BREQ_TRIGGER_VALUE_DLG;

TEST(BREQ_TRIGGER_VALUE_DLG, gives_the_value_as_a_pattern) {
    DIALOG dialog(nullptr, DIALOG::INSERT_VALUE, "10100101", 8, MVR_GTYPE_MNEMONICS);
    const auto* value = field<QLineEdit>(dialog, "value");
    EXPECT_EQ(value->text(), "A5");
    const std::pair<const char*, const char*> texts[] = {
        {"Unsigned Decimal", "165"}, {"Signed Decimal in Two's Complement", "-91"}, {"Binary", "10100101"}};
    for (const auto& [radix, text] : texts) {
        // Choosing a radix rewrites the text and not the pattern: A5 is 165, and 165 - 256 = -91.
        choose(dialog, "radix", radix);
        EXPECT_EQ(value->text(), text);
        EXPECT_EQ(dialog.get_pattern(), "10100101");
    }
    // Typed with Binary chosen. Four characters for eight bits get X in front here, while a plain
    // 101 gets zeros in a later test.
    type(dialog, "value", "1x0r");
    EXPECT_TRUE(press_ok(dialog));
    EXPECT_EQ(dialog.get_pattern(), "XXXX1X0R");
}

TEST(BREQ_TRIGGER_VALUE_DLG, changes_nothing_that_was_not_typed) {
    // 101X is no whole hexadecimal digit, so its bits are shown, while XXXX is the digit X. 000F
    // would pass for a hexadecimal number, so a b follows it.
    struct {
        const char* pattern;
        int radix;
        const char* shown;
    } const cases[] = {
        {"XXXX", MVR_GTYPE_UNSIGNED_DEC, "XXXX"}, // no decimal can show it
        {"101X", MVR_GTYPE_HEX, "101X"},
        {"000F", MVR_GTYPE_HEX, "000Fb"},
        {"XXXX", MVR_GTYPE_HEX, "X"},
        {"0101", MVR_GTYPE_HEX, "5"},
    };
    for (const auto& c : cases) {
        DIALOG dialog(nullptr, DIALOG::INSERT_VALUE, c.pattern, 4, c.radix);
        EXPECT_EQ(field<QLineEdit>(dialog, "value")->text(), c.shown);
        // Nothing is typed on this round through the radixes, so the pattern has to come out as it
        // went in, whatever the text became.
        for (const char* radix : {"8-bit ASCII", "Unsigned Decimal", "Hexadecimal"})
            choose(dialog, "radix", radix);
        EXPECT_TRUE(press_ok(dialog));
        EXPECT_EQ(dialog.get_pattern(), c.pattern);
    }
}

TEST(BREQ_TRIGGER_VALUE_DLG, takes_bits_where_it_shows_bits) {
    DIALOG dialog(nullptr, DIALOG::INSERT_VALUE, "101X", 4, MVR_GTYPE_HEX);
    // As a hexadecimal number 1010 would need 13 bits, and the bus has four. It is taken as bits,
    // like the text shown before.
    for (const char* bits : {"1010", "0011", "1R10b"}) {
        type(dialog, "value", bits);
        EXPECT_TRUE(press_ok(dialog));
        EXPECT_EQ(dialog.get_pattern(), QString(bits).left(4));
    }
}

// A bus without a condition, too, which only bits can show.
TEST(BREQ_TRIGGER_VALUE_DLG, begins_in_the_radix_of_the_bus) {
    struct {
        int radix;
        const char* name;
        const char* typed;
        const char* pattern;
    } const cases[] = {
        {MVR_GTYPE_UNSIGNED_DEC, "Unsigned Decimal", "64", "01000000"},
        {MVR_GTYPE_UNSIGNED_DEC, "Unsigned Decimal", "43h", "01000011"}, // as tips show it
        {MVR_GTYPE_LINE, "Unsigned Decimal", "10", "00001010"},
        {MVR_GTYPE_BAR_SIGNED, "Signed Decimal in Two's Complement", "-1", "11111111"},
        {MVR_GTYPE_MNEMONICS, "Hexadecimal", "10", "00010000"},
        {MVR_GTYPE_MNEMONICS, "Hexadecimal", "X", "XXXXXXXX"},
        {MVR_GTYPE_MNEMONICS, "Hexadecimal", "walk", "00000011"},
    };
    for (const auto& c : cases) {
        DIALOG dialog(nullptr, DIALOG::INSERT_VALUE, "XXXXXXXX", 8, c.radix);
        // walk stands for the bits 11, which gives 00000011; read as a hexadecimal number, 11
        // would be 00010001.
        dialog.set_symbols([](const QString& text) { return QString(text == "walk" ? "11" : ""); });
        EXPECT_EQ(field<QComboBox>(dialog, "radix")->currentText(), c.name);
        // Key strokes, where type() would replace the text in any case: they do so only if the
        // dialog has selected the X it shows.
        QTest::keyClicks(field<QLineEdit>(dialog, "value"), c.typed);
        EXPECT_TRUE(press_ok(dialog));
        EXPECT_EQ(dialog.get_pattern(), c.pattern) << c.typed;
    }
}

TEST(BREQ_TRIGGER_VALUE_DLG, refuses_no_value_and_one_that_is_too_wide_in_each_radix) {
    ANSWERING_DISPLAY messages;
    DIALOG dialog(nullptr, DIALOG::INSERT_VALUE, "00000000", 8, MVR_GTYPE_UNSIGNED_DEC);
    // 300 needs nine bits, one more than the bus has.
    type(dialog, "value", "300");
    for (const char* radix : {"Unsigned Decimal", "Hexadecimal", "Binary"}) {
        choose(dialog, "radix", radix);
        EXPECT_FALSE(press_ok(dialog)) << radix;
        EXPECT_EQ(messages.take_ids(), std::vector{breq_msg_obreq_conversion_over_bounds.get_id()});
    }
    type(dialog, "value", "");
    EXPECT_FALSE(press_ok(dialog));
    EXPECT_EQ(messages.take_ids(), std::vector{breq_msg_obreq_missing_value.get_id()});
    choose(dialog, "radix", "Unsigned Decimal");
    type(dialog, "value", "1F"); // in the wrong radix
    EXPECT_FALSE(press_ok(dialog));
    EXPECT_EQ(messages.take_ids(), std::vector{breq_msg_obreq_invalid_value.get_id()});
    // The text stays when the old radix can't read it, so 1F becomes valid here: 00011111.
    choose(dialog, "radix", "Hexadecimal");
    EXPECT_TRUE(press_ok(dialog));
    EXPECT_EQ(dialog.get_pattern(), "00011111");
    choose(dialog, "radix", "Binary");
    type(dialog, "value", "101");
    EXPECT_TRUE(press_ok(dialog));
    EXPECT_EQ(dialog.get_pattern(), "00000101");
}

TEST(BREQ_TRIGGER_VALUE_DLG, an_entry_needs_a_fitting_value_and_a_name) {
    ANSWERING_DISPLAY messages;
    DIALOG dialog(nullptr, DIALOG::ADD_ENTRY, "", 8, MVR_GTYPE_UNSIGNED_DEC);
    // A message of 0 means that the value is accepted. In the last case the prefix 0x outweighs
    // the decimal radix and the line end is dropped: 0x1F is 31, or 00011111.
    struct {
        const char *radix, *value, *symbol;
        unsigned message;
        const char* pattern;
    } const cases[] = {
        {"Unsigned Decimal", "", "name", breq_msg_obreq_no_value.get_id(), ""},
        {"Hexadecimal", "", "name", breq_msg_obreq_no_value.get_id(), ""},
        {"Unsigned Decimal", "256", "name", breq_msg_obreq_conversion_over_bounds.get_id(), ""},
        {"Unsigned Decimal", "255", "", breq_msg_obreq_no_mnemonic_name.get_id(), ""},
        {"Signed Decimal in Two's Complement", "-", "name", breq_msg_obreq_no_value.get_id(), ""},
        {"Signed Decimal in Two's Complement", "-1", "name", 0, "11111111"},
        {"Hexadecimal", "0", "name", 0, "00000000"},
        {"Binary", "1x0r", "name", 0, "00001X0R"},
        {"Unsigned Decimal", "0x1F\r\n", "name", 0, "00011111"},
    };
    for (const auto& c : cases) {
        // The radix comes before the text, as choosing it may rewrite what the field holds.
        choose(dialog, "radix", c.radix);
        type(dialog, "value", c.value);
        type(dialog, "mnemonic", c.symbol);
        EXPECT_EQ(press_ok(dialog), !c.message) << c.radix << c.value;
        EXPECT_EQ(messages.take_ids(), c.message ? std::vector{c.message} : std::vector<unsigned>());
        EXPECT_TRUE(c.message || dialog.get_pattern() == c.pattern) << c.radix << c.value;
    }
}

TEST(BREQ_TRIGGER_VALUE_DLG, searches_until_it_is_closed) {
    DIALOG dialog(nullptr, DIALOG::FIND_VALUE, "", 8, MVR_GTYPE_HEX);
    QStringList searches;
    QObject::connect(&dialog, &DIALOG::find_requested, [&](const QString& text, int radix, bool forward) {
        searches.append(QString("%1 %2 %3").arg(text).arg(radix).arg(forward));
    });
    dialog.show();
    click(dialog, "find_next");    // nothing to look for
    type(dialog, "value", "1X\n"); // from a spreadsheet
    click(dialog, "find_next");
    choose(dialog, "radix", "Octal");
    click(dialog, "find_previous");
    // The hexadecimal 1X means 0001XXXX, whose four X don't fill whole octal digits, so the second
    // search carries bits. The click on the empty field sent no signal.
    EXPECT_EQ(searches, QStringList({"1X 5 1", "0001XXXX 6 0"}));
    EXPECT_TRUE(dialog.isVisible());
}

} // namespace
