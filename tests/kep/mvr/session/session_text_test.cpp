// The text form of session files: what is written, and that it comes back unchanged.

#include "session_fixture.h"

#include "mvr_data_instance.h"
#include "mvr_xml.h"
#include "mvr_xml_long_text.h"

class SESSION_TEXT : public SESSION_FIXTURE {
protected:
    // A session whose root has this child too.
    static std::string with(const std::string& child) {
        // Puts the child where saving leaves it, before global_info, so that a text built here can
        // come back unchanged.
        return "<session sof_file=\"\">\n  <display_tree/>\n  " + child + "\n  <global_info/>\n</session>\n";
    }
    MVR_DATA_SESSION m_session; // a new one
};

TEST_F(SESSION_TEXT, new_session) {
    EXPECT_EQ(save(&m_session), "<session sof_file=\"\">\n  <display_tree/>\n  <global_info/>\n</session>\n");
}

TEST_F(SESSION_TEXT, opened_and_saved_again_is_the_same) {
    const std::string bits(100, '1');
    // Each child is already in the form that saving gives it, so any difference is a loss or a
    // change of layout. "]]>" can't stand inside a CDATA section, so it is split: one section ends
    // after "]]" and the next begins with ">". In plain text \xE9 is written as a reference, but
    // comments and names stay as UTF-8, since XML allows no references there.
    const std::string children[] = {
        "<unknown b=\"&lt;&amp;&quot;&#xA;&#x9;\" c=\"'>\">a &lt; b &amp; c &gt; d \"e\" &#xE9;\n  "
        "</unknown>",
        "<unknown>one\n    <two>three\n    </two>\n  </unknown>",
        "<level>a == 1\n    <power_up>b == 0\n    </power_up>\n  </level>",
        "<level>a\n==1<power_up/>\n  </level>",
        "<level>\n    <power_up/>\n  </level>",
        "<transitional>10\n    <pwr_up_transitional>01</pwr_up_transitional>\n  </transitional>",
        "<extradata>1T0</extradata>",
        "<expression><![CDATA[a[b[0]]]]><![CDATA[>1 && <c>]]>\n  </expression>",
        "<expression><![CDATA[caf]]>&#xE9;<![CDATA[]]>\n  </expression>",
        "<expression><![CDATA[]]>\n  </expression>",
        "<unknown><!-- \xC3\xA9 & < --><?go on?>\n  </unknown>",
        "<unknown>a &amp; b<!--c-->&lt; d<?go on?>&gt; e<![CDATA[f]]>g &amp;\n  </unknown>",
        "<unkn\xC3\xB6wn \xC3\xA4=\"1\"/>",
        // What a capture may hold, and what it shouldn't.
        "<log>\n    <data>0110</data>\n    <extradata>1TU0</extradata>\n  </log>",
        "<log>\n    <data>" + bits + "0x" + bits + "</data>\n    <data>" + bits + " 0\n1</data>\n  </log>",
        "<log>\n    <data>01&amp;1&#xE9;</data>\n    <data>" + bits + "<!--c-->0</data>\n  </log>",
        "<log>\n    <data>01\n      <x/></data>\n    <data>01<![CDATA[0]]>1</data>\n    <data/>\n  </log>",
    };
    for (const std::string& child : children) {
        MVR_DATA_SESSION* session = read(with(child));
        ASSERT_NE(session, nullptr) << child;
        EXPECT_EQ(save(session), with(child));
    }
}

// Opening moves two elements to the end of their parent.
TEST_F(SESSION_TEXT, text_before_a_moved_element_does_not_grow) {
    // Text stands before the moved elements, with line breaks of its own. If each save added its
    // indentation to that text, the second save would be longer than the first.
    const std::string text =
        save(read("<session><display_tree/><instance name=\"i\"><position_info/>and\n  mine"
                  "<position_info/>\n</instance>my note\n  <global_info/>\n</session>"));
    EXPECT_THAT(text, testing::HasSubstr("my note\n  <"));
    EXPECT_EQ(save(read(text)), text);
}

TEST_F(SESSION_TEXT, document_type_with_own_entities_is_kept) {
    const std::string text =
        "<!DOCTYPE session [<!ENTITY n \"top\">]>\n<session top_level_entity=\"&n;\"><x>&n;</x></session>";
    MVR_DATA_SESSION* session = read(text);
    ASSERT_NE(session, nullptr);
    EXPECT_STREQ(session->get_top_level_entity_name(), "top");
    // The saved text still uses &n;, so it can be read again just because the document type that
    // declares the entity was saved with it.
    session = read(save(session));
    ASSERT_NE(session, nullptr);
    EXPECT_STREQ(session->get_top_level_entity_name(), "top");
    EXPECT_THAT(save(session), testing::HasSubstr("<x>&n;"));
}

// Whatever a section or an attribute is given, the file can be read again.
TEST_F(SESSION_TEXT, any_text_survives) {
    // The text given, and what must come back after saving and reading.
    const std::pair<std::string, std::string> texts[] = {
        {"a[b[0]]>1", "a[b[0]]>1"},
        {"]]>]]>", "]]>]]>"},
        {"\xC3\xA9]]>\xE2\x82\xAC\xF0\x9F\x98\x80", "\xC3\xA9]]>\xE2\x82\xAC\xF0\x9F\x98\x80"},
        {"\xE9t\xE9", "\xC3\xA9t\xC3\xA9"},         // not UTF-8: taken as Latin-1
        {"bell \x07 end", "bell \xEF\xBF\xBD end"}, // no XML file may hold it
        {"line\n  line\t", "line\n  line\t"},
    };
    xercesc::DOMElement* root = m_session.get_dom_doc()->getDocumentElement();
    for (const auto& [text, expected] : texts) {
        xercesc::DOMElement* element = mvr_xml_append_element(root, u"expression");
        mvr_xml_set_section_text(element, text.c_str());
        // In an attribute a parser turns plain line breaks and tabs into spaces, so these come
        // back if they are written as character references.
        mvr_xml_set_attribute(element, u"a", text.c_str());
        MVR_DATA_SESSION* session = read(save(&m_session));
        ASSERT_NE(session, nullptr) << text;
        element = mvr_xml_find_child_element(session->get_dom_doc()->getDocumentElement(), "expression");
        ASSERT_NE(element, nullptr);
        EXPECT_EQ(mvr_xml_get_section_text(element), expected);
        EXPECT_EQ(mvr_xml_get_attribute(element, u"a"), expected);
        // Taken out again, so that the file of the next round holds a single expression and the
        // search can't find an older one.
        mvr_xml_release(mvr_xml_find_child_element(root, "expression"));
    }
}

TEST_F(SESSION_TEXT, long_text_comes_in_pieces) {
    // Two full pieces and five characters more. The single 1 is the first character of the second
    // piece, so three characters from PIECE - 1 cross the border and must read 010.
    std::string samples(2 * MVR_XML_LONG_TEXT::PIECE + 5, '0');
    samples[MVR_XML_LONG_TEXT::PIECE] = '1';
    const std::string text = with("<data>" + samples + "</data>");
    MVR_DATA_SESSION* session = read(text);
    ASSERT_NE(session, nullptr);
    const MVR_XML_LONG_TEXT data(
        mvr_xml_find_child_element(session->get_dom_doc()->getDocumentElement(), "data"));
    ASSERT_EQ(data.size(), samples.size());
    std::u16string middle(3, u' ');
    EXPECT_EQ(data.copy(MVR_XML_LONG_TEXT::PIECE - 1, 3, middle.data()), 3u);
    EXPECT_EQ(middle, u"010");
    // Two characters are left where three are asked for; the result is the number copied.
    EXPECT_EQ(data.copy(samples.size() - 2, 3, middle.data()), 2u);
    // Compared inside EXPECT_TRUE, so that a failure doesn't print both long texts.
    EXPECT_TRUE(save(session) == text);
}

// The document gives their memory back only when it is closed.
TEST_F(SESSION_TEXT, released_elements_are_used_again_as_new_ones) {
    MVR_DATA_INSTANCE* instance = m_session.create_instance("a");
    xercesc::DOMElement* parent = instance->get_dom_node();
    const std::string before = save(&m_session);
    xercesc::DOMElement* element = mvr_xml_append_element(parent, u"log");
    // The attribute and the child are there to be lost: an element used again must not bring them
    // along.
    mvr_xml_set_attribute(element, u"name", "x");
    mvr_xml_append_text(mvr_xml_append_element(element, u"data"), u"0101");
    mvr_xml_release(element);
    EXPECT_EQ(save(&m_session), before);
    // The same address shows that the released element was used again and no new memory was taken
    // from the document. A pointer kept after mvr_xml_release may therefore mean another element
    // later.
    EXPECT_EQ(mvr_xml_append_element(parent, u"log"), element);
    EXPECT_EQ(element->getAttributes()->getLength(), 0u);
    EXPECT_FALSE(element->hasChildNodes());
}
