/*
 * Checks the adapter through which the editors reach a Xerces document, the functions that write
 * and read a subtree of generic nodes, and the escaping of names. The fixture makes a document
 * with an empty root element, and the tests work on it through the adapter. Where the adapter
 * could hide a mistake, such as a second text node, they look at the DOM itself. The escape test
 * needs no document.
 */
#include "transaction/mvr_tx_editor_xml_dom_adapter.h"

#include "mvr_xml.h"
#include "transaction/mvr_tx_node_writer.h"
#include "tree_text.h"

#include <gtest/gtest.h>
#include <xercesc/util/PlatformUtils.hpp>

namespace {

class DOM_ADAPTER : public testing::Test {
protected:
    DOM_ADAPTER() {
        xercesc::XMLPlatformUtils::Initialize(); // never ended: the session model needs it too
        // The registry can only be used after Initialize(), so the document is made here and not
        // in a member initializer.
        document.reset(xercesc::DOMImplementationRegistry::getDOMImplementation(u"Core")->createDocument(
            nullptr, u"root", nullptr));
        root =
            std::make_unique<MVR_TX_EDITOR_XML_DOM_ADAPTER>(document.get(), document->getDocumentElement());
    }

    struct RELEASE {
        // A Xerces document is given back with release() and not with delete.
        void operator()(xercesc::DOMDocument* document) const { document->release(); }
    };
    std::unique_ptr<xercesc::DOMDocument, RELEASE> document;
    // Declared after document so that it is destroyed first, while the document it refers to still
    // exists.
    std::unique_ptr<MVR_TX_EDITOR_XML_DOM_ADAPTER> root;
};

TEST_F(DOM_ADAPTER, finds_elements) {
    auto* a = root->append_child_element("a");
    a->append_child_element("node")->set_attribute("name", "deep");
    root->set_text("text between");
    root->append_child_element("node");
    std::string name;
    // The search goes down into children in document order, so the node inside a is number 0 and
    // the one beside a is number 1.
    root->find_element("node", 0)->get_attribute("name", &name);
    EXPECT_EQ(name, "deep");
    EXPECT_EQ(root->find_element("node", 2), nullptr);
    EXPECT_EQ(root->count_elements("node"), 2u);
    // Without a name only direct children that are elements count: a and node, but neither the
    // text nor the inner node.
    EXPECT_EQ(root->count_elements(nullptr), 2u);
    EXPECT_EQ(root->get_child_element(1)->get_tag_name(), "node");
    EXPECT_EQ(root->get_child_element(2), nullptr);
    EXPECT_EQ(a->count_elements("node"), 1u) << "not beyond the element itself";
    EXPECT_EQ(a->get_next_sibling()->get_next_sibling(), nullptr);
}

TEST_F(DOM_ADAPTER, attributes_and_texts) {
    root->set_attribute("b", "2");
    root->set_attribute("a", "");
    // Null means no attribute, while the empty string above makes one that is listed.
    root->set_attribute("missing", nullptr);
    EXPECT_EQ(root->get_attribute_names(), (std::vector<std::string>{"a", "b"}));
    root->set_attribute("b", nullptr);
    std::string value = "old";
    root->get_attribute("b", &value);
    // A missing attribute clears the result, so callers cannot rely on a default they put in
    // before.
    EXPECT_EQ(value, "");

    auto* element = document->getDocumentElement();
    root->set_text("one");
    root->set_cdata_text("two");
    EXPECT_EQ(mvr_xml_to_narrow(element->getTextContent()), "two");
    // The CDATA text has replaced the plain one. A single child is left and not a second text
    // beside it.
    EXPECT_EQ(element->getFirstChild()->getNextSibling(), nullptr);
}

TEST_F(DOM_ADAPTER, a_subtree_is_read_as_it_was_written) {
    MVR_TX_SIMPLE_GENERIC_NODE_FACTORY factory;
    auto* top = factory.create_node();
    top->set_type_name("top");
    // Two bytes of UTF-8 for one character, and the characters that have a meaning in XML.
    top->get_attributes()->set_value("name", "\xC3\xA4\"<&'");
    top->set_text("not read back");
    for (const char* name : {"x", "y"}) {
        auto* child = factory.create_node();
        child->set_type_name("option");
        child->get_attributes()->set_value("name", name);
        top->append_child(child);
    }
    root->append_child_element("other");
    root->append_child_element("top")->append_child_element("old")->set_attribute("name", "old");
    root->append_child_element("top");
    // The root holds other and two top elements. Writing leaves a single top without its old
    // child, and writing again adds none, so two children remain.
    mvr_tx_write_child(root->get_dom_element(), top);
    mvr_tx_write_child(root->get_dom_element(), top);
    EXPECT_EQ(root->count_elements(nullptr), 2u) << "the other one stays";
    auto* read = mvr_tx_read_generic_subtree(&factory, root->get_child_element(1));
    EXPECT_STREQ(read->get_type_name(), "top");
    // Reading takes names and attributes but no text, which comes back as an empty string and not
    // as null.
    EXPECT_STREQ(read->get_text(), "");
    EXPECT_EQ(to_text(read), "\xC3\xA4\"<&'(x y)");
    EXPECT_STREQ(read->get_first_child()->get_type_name(), "option");
}

TEST(NAME_ESCAPE, backslashes_and_quotes) {
    TREE tree("a");
    MVR_TX_GENERIC_NODE_ATTRIB_DECORATOR_WITH_NODE_NAME_ESCAPE values(tree["a"]);
    EXPECT_STREQ(values.get_value("name"), "a");
    tree["a"]->get_attributes()->set_value("name", "a\\b'c");
    // The decorator asks the node on each call, so it sees the name set after it was made. a\b'c
    // becomes a\\b\'c, while the node keeps the plain name.
    EXPECT_STREQ(values.get_value("name"), "a\\\\b\\'c");
    EXPECT_EQ(values.get_value("missing"), nullptr);
}

} // namespace
