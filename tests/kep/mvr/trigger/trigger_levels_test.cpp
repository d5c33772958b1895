/*
 * Checks what a trigger keeps for each level: basic conditions, expressions, power-up variants and
 * saved trees. Changes are made through the setters and then looked for in the XML, in messages,
 * or in a second trigger rebuilt from that XML, which shows that what is written can be read
 * again. Two rules run through the tests: conditions are held per wire and written as text with
 * the wire's present name, and a level keeps its power-up part apart from the normal one.
 */
#include "trigger_fixture.h"

#include "mvr_data_mnemonics.h"
#include "mvr_xml_long_text.h"
#include "session/signal_set_file.h"

#include <kep_plv.h>

using testing::ElementsAre;
using testing::HasSubstr;
using testing::IsEmpty;

class TRIGGER_LEVELS : public TRIGGER_FIXTURE {
protected:
    // Gives each test one level, index 0, with basic conditions, and the levels of the storage
    // qualifier.
    TRIGGER_LEVELS() {
        m_trigger = m_signals->create_trigger("t", false);
        m_trigger->append_new_level(true);
        m_trigger->create_storage_qualifier_levels(true);
    }

    // The text of the level's element up to its first child element.
    std::string get_level_text(bool power_up = false) {
        const xercesc::DOMElement* level = mvr_xml_find_child_element(
            mvr_xml_find_child_element(m_trigger->get_dom_node(false), "events"), "level");
        if (power_up) level = mvr_xml_find_child_element(level, "power_up");
        // Relies on the text being the first child of the level or power-up element, even when it
        // is empty. Otherwise the null or wrong node would be read here.
        return mvr_xml_to_narrow(level->getFirstChild()->getNodeValue());
    }

    MVR_DATA_TRIGGER* m_trigger;
};

TEST_F(TRIGGER_LEVELS, condition_text) {
    EXPECT_EQ(get_level_text(), "");
    // The setter takes the wire first and the level second, while get_condition takes the level
    // first and the wire second.
    EXPECT_TRUE(m_trigger->set_trigger_condition(2, 0, MVR_CTYPE_RISING_EDGE, false, true));
    EXPECT_TRUE(m_trigger->set_trigger_condition(0, 0, MVR_CTYPE_HIGH, false, true));
    EXPECT_TRUE(m_trigger->set_trigger_condition(1, 0, MVR_CTYPE_LOW, true, true));
    // Terms stand in the order of the wires, not in the order they were set, and the apostrophe in
    // the name is escaped.
    EXPECT_EQ(get_level_text(), "'clk_en' == high && 'it\\'s' == rising edge");
    EXPECT_EQ(get_level_text(true), "'wr' == low");

    // These have no text that reads back: the others must survive.
    EXPECT_TRUE(m_trigger->set_trigger_condition(1, 0, MVR_CTYPE_ACTIVE_HIGH, false, true));
    EXPECT_EQ(m_trigger->get_condition(0, 1, false), MVR_CTYPE_ACTIVE_HIGH);
    EXPECT_EQ(get_level_text(), "'clk_en' == high && 'it\\'s' == rising edge");

    // Setting dont_care removes a wire's term. The text ends up empty although wr still has the
    // active high condition, which is never written.
    m_trigger->set_trigger_condition(0, 0, MVR_CTYPE_DONT_CARE, false, true);
    m_trigger->set_trigger_condition(2, 0, MVR_CTYPE_DONT_CARE, false, true);
    EXPECT_EQ(get_level_text(), "");
}

TEST_F(TRIGGER_LEVELS, condition_text_follows_a_renamed_wire) {
    m_signals->rename_signal_alias("wr", "write");
    m_trigger->set_trigger_condition(1, 0, MVR_CTYPE_HIGH, false, true);
    // The wire is still addressed by its own name, although its alias is "write" by now. A null
    // alias, as below, brings the own name back into the text.
    m_signals->rename_signal_alias("wr", "w");
    EXPECT_EQ(get_level_text(), "'w' == high");
    m_signals->rename_signal_alias("wr", nullptr);
    EXPECT_EQ(get_level_text(), "'wr' == high");

    m_trigger->set_trigger_condition(0, 0, MVR_CTYPE_LOW, false, true);
    MVR_DATA_SIGNAL_WIRE* clk_en = m_signals->get_wire("clk_en");
    MVR_DATA_SIGNAL_WIRE* wr = m_signals->get_wire("wr");
    m_signals->rename_signal_aliases({{clk_en, "x"}, {wr, "y"}});
    EXPECT_EQ(get_level_text(), "'x' == low && 'y' == high");
    // Both aliases change in one call. One after the other, both wires would have the alias "y"
    // for a moment.
    m_signals->rename_signal_aliases({{clk_en, "y"}, {wr, "x"}});
    EXPECT_EQ(get_level_text(), "'y' == low && 'x' == high");
}

TEST_F(TRIGGER_LEVELS, condition_text_finds_the_same_wire_again) {
    m_signals->rename_signal_alias("wr", "ack");
    m_trigger->set_trigger_condition(1, 0, MVR_CTYPE_HIGH, false, true);
    add_wire("ack"); // also the alias of wr
    // With two candidates for "ack", the text falls back on the wire's own name.
    EXPECT_EQ(get_level_text(), "'wr' == high");
    // The new wire is input 7, behind the seven of the fixture.
    m_trigger->set_trigger_condition(7, 0, MVR_CTYPE_LOW, false, true);
    auto trigger = read_trigger(to_xml(m_trigger->get_dom_node(false)));
    // The reread trigger has to give each condition to its own wire; had the text said "ack" for
    // both, the second term would have replaced the first.
    EXPECT_EQ(trigger->get_condition(0, 1, false), MVR_CTYPE_HIGH);
    EXPECT_EQ(trigger->get_condition(0, 7, false), MVR_CTYPE_LOW);
}

// Thousands of wires with long names.
TEST_F(TRIGGER_LEVELS, condition_text_in_several_nodes) {
    // Grows past three pieces, so that terms are likely to be cut where one piece ends. The
    // ampersands are escaped because the text is pasted into XML.
    std::string text = "'a' == high";
    while (text.size() < 3 * MVR_XML_LONG_TEXT::PIECE)
        text += " &amp;&amp; '" + std::string(1000, 'a') + "' == low";
    const SIGNAL_SET_FILE file(
        "<signal_vec><trigger_input_vec><wire name='a'/><wire name='" + std::string(1000, 'a') +
        "'/><wire name='b'/></trigger_input_vec></signal_vec><presentation><unified_setup_data_view/>"
        "</presentation><trigger name='t'><events><level>" +
        text + " &amp;&amp; 'b' == rising edge</level></events></trigger>");
    MVR_DATA_TRIGGER* trigger = file.set->get_trigger_at(0);
    // The term for b is the very last, so it is found only if the whole text was read.
    EXPECT_EQ(trigger->get_condition(0, 2, false), MVR_CTYPE_RISING_EDGE);
    // All the repeated terms for the long name make up one condition, so a single dont_care
    // removes them and leaves a short text.
    trigger->set_trigger_condition(1, 0, MVR_CTYPE_DONT_CARE, false, true);
    EXPECT_THAT(file.to_xml("trigger"), HasSubstr("<level>'a' == high &amp;&amp; 'b' == rising edge\n"));
    EXPECT_THAT(m_messages, IsEmpty());
}

TEST_F(TRIGGER_LEVELS, power_up_conditions_stay_readable_beside_an_expression) {
    // Here power_up starts with a child element instead of text, and the condition has to be
    // written beside it without harming the expression.
    auto trigger =
        read_trigger("<trigger name='u'><events><level><power_up><power_up_expression>"
                     "<![CDATA['wr']]></power_up_expression></power_up></level></events></trigger>");
    trigger->set_trigger_condition(1, 0, MVR_CTYPE_HIGH, true, true);
    trigger = read_trigger(to_xml(trigger->get_dom_node(false)));
    EXPECT_EQ(trigger->get_condition(0, 1, true), MVR_CTYPE_HIGH);
    EXPECT_STREQ(trigger->get_advanced_trigger_expression(0, true), "'wr'");
}

TEST_F(TRIGGER_LEVELS, indices_out_of_range) {
    // There is only level 0. Below, wire 7 is one past the last of the seven.
    EXPECT_FALSE(m_trigger->set_trigger_condition(0, 1, MVR_CTYPE_HIGH, false, true));
    EXPECT_FALSE(m_trigger->set_trigger_condition(-1, 0, MVR_CTYPE_HIGH, false, true));
    EXPECT_FALSE(m_trigger->set_trigger_condition(7, 0, MVR_CTYPE_HIGH, false, true));
    EXPECT_EQ(m_trigger->get_condition(5, 0, false), MVR_CTYPE_DONT_CARE);
    EXPECT_EQ(m_trigger->get_condition(0, -1, false), MVR_CTYPE_DONT_CARE);
    EXPECT_EQ(m_trigger->get_condition(0, 7, false), MVR_CTYPE_DONT_CARE);
    // A level that doesn't exist counts as enabled.
    EXPECT_TRUE(m_trigger->is_trigger_level_enabled(5, false));
    EXPECT_EQ(m_trigger->get_advanced_trigger_factory(-1, false), nullptr);
    EXPECT_EQ(m_trigger->get_advanced_trigger_tree_root(-1), nullptr);

    // A wire that came after the level.
    add_wire("new");
    // The level was made for seven wires. Reading wire 7 gives dont_care, and setting it makes the
    // level take the new wire in.
    EXPECT_EQ(m_trigger->get_condition(0, 7, false), MVR_CTYPE_DONT_CARE);
    EXPECT_TRUE(m_trigger->set_trigger_condition(7, 0, MVR_CTYPE_HIGH, false, true));
    EXPECT_EQ(get_level_text(), "'new' == high");
}

TEST_F(TRIGGER_LEVELS, buses) {
    MVR_DATA_MNEMONICS_TABLE* codes = m_session->get_mnemonics()->create_table("codes", 4);
    codes->add_entry("GO", "1F");
    // 5 is 0101, with the highest bit on data[3].
    EXPECT_TRUE(m_trigger->set_trigger_condition("data", 0, 5, false, true));
    EXPECT_EQ(get_level_text(),
              "'data[3]' == low && 'data[2]' == high && 'data[1]' == low && 'data[0]' == high");
    // The first child, data[3], is now the lowest bit. It gets the 1 of "1F", and data[2] gets the
    // F. The symbol has no characters for the other two, so their earlier conditions are cleared.
    m_signals->get_setup_view()->find_bus_node("data").set_lsb_to_msb(true);
    EXPECT_TRUE(m_trigger->set_trigger_condition("data", 0, "codes", "GO", false, true));
    EXPECT_EQ(get_level_text(), "'data[3]' == high && 'data[2]' == falling edge");

    // This form looks the symbol up in the bus's own table. Without one it fails and leaves no
    // message, as the list at the end shows.
    EXPECT_FALSE(m_trigger->set_trigger_condition("data", 0, "GO", false, true)); // the bus has no table
    m_signals->get_setup_view()->find_bus_node("data").set_mnemonics_table("codes");
    EXPECT_TRUE(m_trigger->set_trigger_condition("data", 0, "GO", false, true));
    EXPECT_FALSE(m_trigger->set_trigger_condition("data", 0, "STOP", false, true));
    EXPECT_FALSE(m_trigger->set_trigger_condition("no", 0, MVR_CTYPE_HIGH, false, true));
    EXPECT_THAT(m_messages, ElementsAre("Symbol \"STOP\" does not exist in mnemonic table \"codes\"",
                                        "Signal \"no\" does not exist in Wendrak II File"));
}

TEST_F(TRIGGER_LEVELS, older_storage_qualifier_level_gets_its_power_up_place_when_needed) {
    // The level has text but no power_up element.
    auto trigger =
        read_trigger("<trigger name='u'><storage_qualifier_events><storage_qualifier_level>'wr' == high"
                     "</storage_qualifier_level></storage_qualifier_events></trigger>");
    // Refused while there is no place for power-up, and the existing condition stays untouched.
    // Setting a power-up condition below creates that place.
    EXPECT_FALSE(trigger->set_storage_qualifier_advanced_condition_expression(0, "'wr'", true));
    std::string xml = to_xml(trigger->get_dom_node(false));
    EXPECT_THAT(xml, HasSubstr("'wr' == high"));
    EXPECT_TRUE(trigger->set_storage_qualifier_condition(0, 0, MVR_CTYPE_LOW, true, true));
    EXPECT_THAT(to_xml(trigger->get_dom_node(false)), HasSubstr("<power_up>'clk_en' == low"));
}

TEST_F(TRIGGER_LEVELS, expressions) {
    EXPECT_STREQ(m_trigger->get_advanced_trigger_expression(0, false), "");
    // False stands for the expression type; the level starts out with basic conditions.
    m_trigger->set_trigger_level_cond_expr_type(0, false);
    EXPECT_FALSE(m_trigger->set_advanced_trigger_expression(0, "'unknown'", false));
    EXPECT_STREQ(m_trigger->get_advanced_trigger_expression(0, false),
                 "'unknown'"); // kept for the user to mend
    EXPECT_EQ(m_trigger->get_advanced_trigger_factory(0, false), nullptr);
    EXPECT_TRUE(m_trigger->set_advanced_trigger_expression(0, "'wr' && 'clk_en'", false));
    EXPECT_NE(m_trigger->get_advanced_trigger_factory(0, false), nullptr);
    // The power-up expression has an element of its own and leaves the normal one as it is.
    EXPECT_TRUE(m_trigger->set_advanced_trigger_expression(0, "'wr'", true));

    std::string xml = to_xml(m_trigger->get_dom_node(false));
    EXPECT_THAT(xml, HasSubstr("<expression><![CDATA['wr' && 'clk_en']]>"));
    EXPECT_THAT(xml, HasSubstr("<power_up_expression><![CDATA['wr']]>"));
    // The rejected text was replaced by the next one, not kept beside it.
    EXPECT_EQ(xml.find("unknown"), std::string::npos);
}

TEST_F(TRIGGER_LEVELS, expression_in_several_sections) {
    // One CDATA section can't hold "]]>", so the text is split between "]]" and ">". The pieces
    // and the character reference are joined into one expression, and the white space at the end
    // is dropped.
    auto trigger = read_trigger(
        "<trigger name='u'><events><level type='advanced'><expression><![CDATA['a[b[0]]]]><![CDATA[>"
        "']]>&#xE9;<![CDATA[x]]>\n   </expression></level></events></trigger>");
    EXPECT_STREQ(trigger->get_advanced_trigger_expression(0, false), "'a[b[0]]>'\u00E9x");
}

TEST_F(TRIGGER_LEVELS, input_names_of_expressions) {
    m_signals->rename_signal_alias("wr", "write");
    PLV_ADVANCED_TRIGGER_NAME_INDEX_MAP names;
    m_trigger->create_name_index_map(&names);
    // A wire can be found by its own name and by its alias, both with the same index.
    EXPECT_EQ(names.find_index("wr"), 1);
    EXPECT_EQ(names.find_index("write"), 1);
    EXPECT_EQ(names.get_trigger_port_width(), 7);
    // Now "new" is the alias of wire 0 and the own name of wire 7.
    m_signals->rename_signal_alias("clk_en", "new");
    add_wire("new"); // its name wins over the alias of another wire
    m_trigger->create_name_index_map(&names);
    EXPECT_EQ(names.find_index("new"), 7);

    // With this node id, wire names are no longer found, and inputs go by numbered port names
    // instead.
    MVR_DATA_INSTANCE_INFO info = m_instance->get_node_info();
    info.node_id = MVR_DATA_INSTANCE_INFO::WENDRAK_HDL_NODE_ID;
    m_instance->set_node_info(info);
    m_trigger->create_storage_qualifier_name_index_map(&names);
    EXPECT_EQ(names.find_index("wr"), -1);
    EXPECT_EQ(names.find_index("acq_trigger_in[6]"), 6);
    // The width counts only the two storage qualifier inputs, although the map also knows index 6.
    EXPECT_EQ(names.get_trigger_port_width(), 2);
}

TEST_F(TRIGGER_LEVELS, finalizing_warns_of_unused_inputs_once) {
    // The expression uses five of the seven inputs, which leaves it's and data[0] for the two
    // warnings.
    m_trigger->set_trigger_level_cond_expr_type(0, false);
    m_trigger->set_advanced_trigger_expression(0, "'clk_en' && 'wr' && 'data[3]' && 'data[2]' && 'data[1]'",
                                               false);
    EXPECT_TRUE(m_trigger->finalize_triggers());
    EXPECT_EQ(m_messages.size(), 2u);
    EXPECT_THAT(m_messages[0], HasSubstr("Signal \"it's\" exists in signal set"));
    // The second call returns false and adds no message.
    EXPECT_FALSE(m_trigger->finalize_triggers());
    EXPECT_EQ(m_messages.size(), 2u);
}

TEST_F(TRIGGER_LEVELS, levels_are_aligned_whenever_an_expression_is_set) {
    m_trigger->append_new_level(true);
    // Each round sets the same expressions again, as repeated saves do. The delay must be worked
    // out from them afresh and stay at 4, not add up from round to round.
    for (int save = 0; save < 3; ++save) {
        m_trigger->set_trigger_level_cond_expr_type(0, false);
        m_trigger->set_trigger_level_cond_expr_type(1, false);
        m_trigger->set_advanced_trigger_expression(0, "('wr')#3", false);
        m_trigger->set_advanced_trigger_expression(1, "'clk_en'", false);
        EXPECT_EQ(m_trigger->get_last_trigger_level_latency_delay(), 4) << save;
    }
}

TEST_F(TRIGGER_LEVELS, finalizing_without_levels_or_expressions) {
    // A trigger without levels has nothing to finalize, and that counts as success.
    EXPECT_TRUE(m_signals->create_trigger("empty", false)->finalize_triggers());
    for (int level = 0; level < 3; ++level)
        m_trigger->set_storage_qualifier_level_cond_expr_type(level, false);
    EXPECT_FALSE(m_trigger->finalize_storage_qualifier_conditions()); // the mode is off
    EXPECT_THAT(m_messages, IsEmpty());
}

TEST_F(TRIGGER_LEVELS, saved_trees) {
    // No tree exists until recreate_advanced_trigger_tree_root makes one.
    EXPECT_EQ(m_trigger->get_advanced_trigger_tree_root(0), nullptr);
    MVR_DATA_TRIGGER_ADV_TREE_OBJ* root = m_trigger->recreate_advanced_trigger_tree_root(0);
    // The name appears twice and the later value wins. Unknown names and empty values must survive
    // the round trip too.
    const MVR_DATA_STRING_PAIR_VEC attributes{
        {"name", "x"}, {"zzz_unknown", "1"}, {"name", "y"}, {"empty", ""}};
    root->set_attributes(&attributes);
    // The root gets two children, and the first of them has a child of its own.
    root->append_child().append_child();
    root->append_child();

    auto trigger = read_trigger(to_xml(m_trigger->get_dom_node(false)));
    const MVR_DATA_TRIGGER_ADV_TREE_OBJ* saved = trigger->get_advanced_trigger_tree_root(0);
    ASSERT_NE(saved, nullptr);
    // The caller owns the returned list, so it is put in a unique_ptr.
    std::unique_ptr<MVR_DATA_STRING_PAIR_VEC> read_attributes(saved->get_attributes());
    // Attributes in XML have no order, so none is expected.
    EXPECT_THAT(*read_attributes,
                testing::UnorderedElementsAre(std::pair("name", "y"), std::pair("zzz_unknown", "1"),
                                              std::pair("empty", "")));
    EXPECT_TRUE(saved->get_first_child().get_first_child().is_valid());
    EXPECT_TRUE(saved->get_first_child().get_next_sibling().is_valid());
    EXPECT_TRUE(saved->get_first_child().get_next_sibling().get_next_sibling().is_null());

    // The same root object is reused with its children removed, so the pointer to it stays good
    // but nodes below it are gone.
    EXPECT_EQ(m_trigger->recreate_advanced_trigger_tree_root(0), root);
    EXPECT_TRUE(root->get_first_child().is_null());
    // There is no level 1, so no tree is made for it.
    EXPECT_EQ(m_trigger->recreate_advanced_trigger_tree_root(1), nullptr);
}
