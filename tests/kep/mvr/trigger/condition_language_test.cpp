/*
 * Checks how the text of a trigger level is read into one condition for each trigger input. The
 * helper parse builds a trigger from such a text and returns its conditions as a row of letters,
 * while messages gather in m_messages. The tests cover three outcomes: terms are applied in order,
 * a syntax error ends the reading but keeps the terms before it, and an unknown name is reported
 * and skipped.
 */
#include "trigger_fixture.h"

#include "mvr_data_mnemonics.h"

using testing::ElementsAre;
using testing::IsEmpty;

namespace {

// Makes the text fit for XML, so that cases can be written with plain && and <.
std::string escape(std::string text) {
    // The ampersand has to go first, or the one in "&lt;" would be escaped again: "a<b" would end
    // as "a&amp;lt;b". The search goes on behind each inserted reference, since it would otherwise
    // find the ampersand of "&amp;" forever.
    for (const auto& [character, reference] : {std::pair{"&", "&amp;"}, std::pair{"<", "&lt;"}})
        for (std::size_t at = 0; (at = text.find(character, at)) != std::string::npos;
             at += strlen(reference))
            text.replace(at, 1, reference);
    return text;
}

} // namespace

class CONDITION_LANGUAGE : public TRIGGER_FIXTURE {
protected:
    // One character for each trigger input: h, l, r, f, e, or - for dont_care.
    std::string parse(const std::string& text) {
        // The trigger is called t because syntax_error expects that name in the message.
        auto trigger =
            read_trigger("<trigger name='t'><events><level>" + escape(text) + "</level></events></trigger>");
        std::string conditions;
        // The condition plus 2 is the place in the table: 3 is h at place 5, 8 is the dash at
        // place 10. The question marks stand for -2 to 2, so an unexpected value shows up in the
        // comparison instead of reading before the table.
        for (int node = 0; node < m_signals->get_trigger_wire_width(); ++node)
            conditions += "?????hlrfe-"[trigger->get_condition(0, node, false) + 2];
        return conditions;
    }

    static std::string syntax_error(const std::string& token) {
        // The token is the place where reading stopped, and it is empty when the text ended too
        // early.
        return "Condition expression defined in trigger \"t\" at level 0 contains a syntax error -- stopping "
               "processing at string \"" +
               token + "\"";
    }
};

TEST_F(CONDITION_LANGUAGE, applies_terms_from_left_to_right) {
    // The entry has three characters for a bus of four wires: 0 goes to data[0], 1 to data[1] and
    // R to data[2], while data[3] stays free. With data[3] written first, that reads "-rhl".
    MVR_DATA_MNEMONICS_TABLE* codes = m_session->get_mnemonics()->create_table("codes", 4);
    codes->add_entry("IDLE", "01R");
    // A later term for the same wire replaces an earlier one, so 'data' == low followed by
    // 'data[1]' == high gives "llhl". Numbers are spread over the bus with the highest bit on
    // data[3]: 0x5 is 0101, thus "lhlh", and -2 ends in 1110, thus "hhhl".
    struct {
        const char* text;
        const char* conditions; // clk_en, wr, it's, data[3..0]
    } const cases[] = {
        {"", "-------"},
        {" \r\n\t ", "-------"},
        {"'clk_en' == high", "h------"},
        {"clk_en==low&&wr==rising edge", "lr-----"},
        {"'clk_en' == falling edge && 'wr' == either edge", "fe-----"},
        {"'it\\'s' == high", "--h----"},
        {"'wr' == high && 'wr' == dont_care", "-------"},
        {"'clk_en' == high && 'data' == low && 'data[1]' == high", "h--llhl"},
        {"'data' == 0x5", "---lhlh"},
        {"'data' == H5", "---lhlh"},
        {"'data' == hA", "---hlhl"},
        {"'data' == O12", "---hlhl"},
        {"'data' == b0011", "---llhh"},
        {"'data' == 3", "---llhh"},
        {"'data' == -2", "---hhhl"},
        {"'data' == 0x123456780", "---llll"},                        // the last eight digits
        {"'data' == 99999999999", "---hhhh"},                        // kept within 32 bits
        {"'data' == B111111111111111111111111111111110", "---hhhl"}, // the last 32 digits
        {"'data' == 'codes.IDLE'", "----rhl"},                       // 0 to the lowest wire; the rest free
        {"'wr' == high && 'data[0]", "-h-----"},                     // an open quote ends with the text
    };
    for (const auto& test : cases)
        EXPECT_EQ(parse(test.text), test.conditions) << test.text;
    // The messages of all cases are gathered here, so this also shows that only the open quote in
    // the last case was reported.
    EXPECT_THAT(m_messages, ElementsAre(syntax_error("")));
}

TEST_F(CONDITION_LANGUAGE, stops_at_a_syntax_error_and_keeps_what_stood_before) {
    // In the case "0x" the 0 is taken as a complete number and applied to the bus before the x
    // stops the reading.
    struct {
        const char* text;
        const char* conditions;
        const char* token;
    } const cases[] = {
        {"'wr' == high 'clk_en' == low", "-h-----", "'"},
        {"'wr' == high clk_en == low", "-h-----", "clk_en"},
        {"'wr' == high &&", "-h-----", ""},
        {"&& 'wr' == high", "-------", "&&"},
        {"'wr' == rising", "-------", ""},
        {"'wr' == rising high", "-------", "high"},
        {"'wr' == disable", "-------", "disable"},
        {"'wr' == active high", "-------", "active"},
        {"'wr' = high", "-------", "high"},
        {"B01 == high", "-------", "B01"},
        {"high == low", "-------", "high"},
        {"'data' == 0x", "---llll", "x"},
        {"'data' == -", "-------", nullptr}, // a plain name, so a symbol
    };
    for (const auto& test : cases) {
        // Messages add up over the cases, and each case expects just its own.
        m_messages.clear();
        testing::internal::CaptureStdout(); // stray characters are shown there
        std::string conditions = parse(test.text);
        // Ends the capture, which must happen before the next round starts another. The captured
        // text itself is of no interest.
        testing::internal::GetCapturedStdout();
        EXPECT_EQ(conditions, test.conditions) << test.text;
        // Where no token is given, only the conditions are compared.
        if (test.token) {
            EXPECT_THAT(m_messages, ElementsAre(syntax_error(test.token))) << test.text;
        }
    }
}

TEST_F(CONDITION_LANGUAGE, reports_unknown_names_and_goes_on) {
    // Three terms fail in different ways, by an empty signal name, an unknown bus and an unknown
    // table, yet the last term still takes effect.
    EXPECT_EQ(parse("'' == high && 'y' == 5 && 'data' == 'no.sym' && 'wr' == high"), "-h-----");
    EXPECT_THAT(
        m_messages,
        ElementsAre("Signal \"\" does not exist in Wendrak II File",
                    "Trigger condition \"t\" in Wendrak II File contains undefined bus \"y\" with symbol or "
                    "value \"5\"",
                    "Mnemonic table \"no\" does not exist in Wendrak II File"));
}

TEST_F(CONDITION_LANGUAGE, ignores_a_wire_that_is_no_trigger_input) {
    add_wire("data_only", MVR_WTYPE_DATA);
    // The name is known, so nothing is reported, and the result still has seven letters because
    // the wire adds no trigger input.
    EXPECT_EQ(parse("'data_only' == high"), "-------");
    EXPECT_THAT(m_messages, IsEmpty());
}
