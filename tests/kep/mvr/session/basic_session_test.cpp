// Sessions without a schema, and their undo history.

#include "session_fixture.h"

#include "mvr_basic_session.h"
#include "mvr_basic_undo_buffer.h"
#include "mvr_xml.h"

using testing::ElementsAre;
using testing::HasSubstr;

// Works on files in the fixture's folder: text goes in through open(), and the state of the
// session is judged by what it writes back.
class BASIC_SESSION : public SESSION_FIXTURE {
protected:
    // Reads the session back from a saved file, so every comparison with it also exercises the
    // writer. It leaves "saved" in the folder.
    std::string text() {
        EXPECT_EQ(m_session.save_as(path("saved").c_str(), false), MVR_BASIC_ERROR_CODE_OK);
        return read_file("saved");
    }
    // A failed ASSERT leaves only this helper; the calling test goes on.
    void open(const std::string& text) {
        ASSERT_EQ(m_session.open(write_file("basic", text).c_str()), MVR_BASIC_ERROR_CODE_OK);
    }
    // The attribute "v" of the first instance.
    std::string value() {
        // The instance is looked up anew on each call, here as in change() and history(), so no
        // pointer to it is held across an undo.
        std::string value;
        m_session.get_instance_at(0)->get_attribute("v", &value);
        return value;
    }
    void change(const char* value) { m_session.get_instance_at(0)->set_attribute("v", value); }
    MVR_BASIC_UNDO_BUFFER* history() { return m_session.get_instance_at(0)->get_undo_buffer(); }

    MVR_BASIC_SESSION m_session{"root", "basic", true};
};

TEST_F(BASIC_SESSION, files) {
    // An empty attribute and loose text between the elements have to survive the round trip.
    const std::string plain = "<root a=\"\">text\n  <a>\n    <b/>\n  </a>\n  <c/>\n</root>\n";
    open(plain);
    EXPECT_EQ(m_session.get_num_instance_elements(), 2);
    EXPECT_EQ(text(), plain);
    ASSERT_EQ(m_session.save_as(path("packed").c_str(), true), MVR_BASIC_ERROR_CODE_OK);
    EXPECT_NE(read_file("packed"), plain);
    // Opening the packed file must neither overwrite nor remove a neighbour of this name.
    write_file("packed_temp", "mine");
    ASSERT_EQ(m_session.open(path("packed").c_str()), MVR_BASIC_ERROR_CODE_OK);
    EXPECT_EQ(text(), plain);
    EXPECT_EQ(read_file("packed_temp"), "mine");

    write_file("cut", read_file("packed").substr(0, 20));
    // An empty file, an unclosed element and a packed file cut off after 20 bytes each fail with
    // one message, which makes the three counted below.
    for (const std::string& name : {write_file("none", ""), write_file("open", "<root>"), path("cut")})
        EXPECT_EQ(m_session.open(name.c_str()), MVR_BASIC_ERROR_CODE_FAILED) << name;
    EXPECT_EQ(m_messages.size(), 3u);
    EXPECT_EQ(m_session.open(path("missing").c_str()), MVR_BASIC_ERROR_CODE_NOT_FOUND);
    // Writing to this device fails for lack of space on Linux. Both the plain and the packed way
    // of saving have to report it.
    EXPECT_EQ(m_session.save_as("/dev/full", false), MVR_BASIC_ERROR_CODE_FAILED);
    EXPECT_EQ(m_session.save_as("/dev/full", true), MVR_BASIC_ERROR_CODE_FAILED);
    EXPECT_EQ(text(), plain); // still the session it was
    // The seven are basic, saved, packed, packed_temp, none, open and cut. One more would be a
    // temporary file left behind.
    EXPECT_EQ(std::distance(std::filesystem::directory_iterator(path("")), {}), 7);
}

TEST_F(BASIC_SESSION, attributes) {
    open("<root e=\"\" f=\"1\"><a e=\"\" f=\"1\"/></root>");
    MVR_BASIC_ELEMENT* element = m_session.get_instance_at(0);
    std::string value = "old";
    // The session treats an empty attribute as absent, while an element finds it and returns the
    // empty text.
    EXPECT_EQ(m_session.get_attribute("e", &value), MVR_BASIC_ERROR_CODE_NOT_FOUND);
    EXPECT_EQ(element->get_attribute("e", &value), MVR_BASIC_ERROR_CODE_OK);
    EXPECT_EQ(element->get_attribute("x", &value), MVR_BASIC_ERROR_CODE_NOT_FOUND);
    EXPECT_EQ(value, "");
    EXPECT_EQ(element->get_attribute("x", nullptr), MVR_BASIC_ERROR_CODE_INVALID_ARGUMENT);
    // Removing an empty attribute reports that it was not found and leaves it in place, as the
    // saved text shows.
    EXPECT_EQ(element->remove_attribute("e"), MVR_BASIC_ERROR_CODE_NOT_FOUND);
    EXPECT_EQ(element->remove_attribute("f"), MVR_BASIC_ERROR_CODE_OK);
    EXPECT_EQ(m_session.remove_attribute("f"), MVR_BASIC_ERROR_CODE_OK);
    EXPECT_EQ(text(), "<root e=\"\">\n  <a e=\"\"/>\n</root>\n");
}

TEST_F(BASIC_SESSION, instances) {
    for (const char* tag : {"a", "b", "c", "b"})
        m_session.append_instance(tag);
    // The index counts among instances with the same tag, from 0, so the second "b" is the one at
    // position 3.
    EXPECT_EQ(m_session.find_instance("b", 1), m_session.get_instance_at(3));
    EXPECT_EQ(m_session.delete_instance("b", 2), MVR_BASIC_ERROR_CODE_INVALID_ARGUMENT);
    EXPECT_EQ(m_session.delete_instance("b", 1), MVR_BASIC_ERROR_CODE_OK);
    EXPECT_EQ(m_session.delete_instance_at(0), MVR_BASIC_ERROR_CODE_OK);
    // Temporary instances have a list of their own. It is empty here, although two ordinary
    // instances remain, and what is added to it next is not saved.
    EXPECT_EQ(m_session.delete_temp_instance_at(0), MVR_BASIC_ERROR_CODE_INVALID_ARGUMENT);
    m_session.append_temp_instance("t");
    EXPECT_EQ(text(), "<root>\n  <b/>\n  <c/>\n</root>\n");
}

TEST_F(BASIC_SESSION, children_have_one_owner) {
    open("<root><a><x/><y><x/></y></a><b/></root>");
    MVR_BASIC_ELEMENT* a = m_session.get_instance_at(0);
    MVR_BASIC_ELEMENT* b = m_session.get_instance_at(1);
    // Counting by name or by "*" goes through all levels: two x, and three elements in total. A
    // null name counts the direct children only, and get_child_element() looks at those alone.
    EXPECT_EQ(a->get_number_of_child_elements("x"), 2);
    EXPECT_EQ(a->get_number_of_child_elements("*"), 3);
    EXPECT_EQ(a->get_number_of_child_elements(nullptr), 2);
    EXPECT_EQ(a->get_child_element("x", 1), nullptr); // a grandchild
    EXPECT_EQ(b->get_child_element("x", 0), nullptr);
    MVR_BASIC_ELEMENT* x = a->get_child_element("x", 0);
    MVR_BASIC_ELEMENT* y = a->get_child_element("y", 0);
    // An element cannot be moved in front of itself. A null target means the end, which puts x
    // behind y at index 1.
    EXPECT_EQ(a->move_child_element(x, x), MVR_BASIC_ERROR_CODE_FAILED);
    EXPECT_EQ(a->move_child_element(x, nullptr), MVR_BASIC_ERROR_CODE_OK);
    EXPECT_EQ(a->get_child_element(1u), x);
    // Appending an element that has a parent moves it: x leaves a and belongs to b.
    EXPECT_EQ(b->append_child_element(x), x);
    EXPECT_EQ(x->get_parent_element(), b);
    EXPECT_EQ(b->insert_child_element(y, x), MVR_BASIC_ERROR_CODE_OK);
    // The target must be a child of b; a is not one yet.
    EXPECT_EQ(b->insert_child_element(y, a), MVR_BASIC_ERROR_CODE_FAILED);
    EXPECT_EQ(b->insert_child_element("z", 1)->get_parent_element(), b);
    EXPECT_EQ(b->append_child_element(a), a); // no longer an instance
    EXPECT_EQ(
        text(),
        "<root>\n  <b>\n    <y>\n      <x/>\n    </y>\n    <z/>\n    <x/>\n    <a/>\n  </b>\n</root>\n");
    EXPECT_EQ(m_session.get_num_instance_elements(), 1);
    // Removing hands the element to the caller, who has to delete it together with the x it still
    // contains.
    EXPECT_EQ(b->remove_child_element(y), MVR_BASIC_ERROR_CODE_OK);
    delete y;
}

TEST_F(BASIC_SESSION, undo_and_redo) {
    open("<root><i v=\"0\"/></root>");
    EXPECT_FALSE(history()->is_undoable() || history()->is_redoable() || !history()->is_last_savepoint());
    // A snapshot is taken before a change and records the state to return to.
    history()->save_snapshot();
    change("1");
    history()->save_snapshot();
    change("2");
    for (const char* expected : {"1", "0"}) {
        EXPECT_TRUE(history()->undo());
        EXPECT_EQ(value(), expected);
    }
    EXPECT_FALSE(history()->undo());
    EXPECT_TRUE(history()->redo());
    EXPECT_EQ(value(), "1");
    // Taking a snapshot after an undo drops what could be redone, here the value 2.
    history()->save_snapshot();
    EXPECT_FALSE(history()->redo());
    change("3");
    EXPECT_TRUE(history()->undo());
    EXPECT_EQ(value(), "1"); // recorded when it was first left, and unchanged since
}

TEST_F(BASIC_SESSION, work_after_a_redo_is_recorded) {
    open("<root><i v=\"0\"/></root>");
    // The second round starts from a state reached by redo. Its redo has to bring back 2, not the
    // 1 recorded in the first round.
    for (const char* next : {"1", "2"}) {
        history()->save_snapshot();
        change(next);
        EXPECT_TRUE(history()->undo());
        EXPECT_TRUE(history()->redo());
        EXPECT_EQ(value(), next);
    }
}

TEST_F(BASIC_SESSION, undo_keeps_text_and_removals) {
    open("<root><i v=\"0\" w=\"0\">some<x/>text<y/></i></root>");
    history()->save_snapshot();
    m_session.get_instance_at(0)->remove_attribute("w");
    history()->save_snapshot();
    MVR_BASIC_ELEMENT* instance = m_session.get_instance_at(0);
    MVR_BASIC_ELEMENT* x = instance->get_child_element(0u);
    instance->insert_child_element("z", 0);
    // The removed child is deleted before the undo, so the history cannot rely on the element and
    // must restore x from its own record.
    instance->remove_child_element(x);
    delete x;
    EXPECT_TRUE(history()->undo());
    const std::string after_removal = text();
    EXPECT_THAT(after_removal, HasSubstr("<i v=\"0\">some"));
    EXPECT_THAT(after_removal, HasSubstr("<x/>text"));
    EXPECT_TRUE(history()->undo());
    EXPECT_THAT(text(), HasSubstr("<i v=\"0\" w=\"0\">some"));
    EXPECT_TRUE(history()->redo());
    EXPECT_EQ(text(), after_removal);
    // The second redo leads to the state that was current before the first undo and had no
    // snapshot of its own; the undo must have recorded it.
    EXPECT_TRUE(history()->redo());
    EXPECT_THAT(text(), HasSubstr("<z/>"));
}

TEST_F(BASIC_SESSION, comparison_ignores_tags) {
    open("<root a=\"1\"><x b=\"2\"><y/></x></root>");
    // All tags differ from those of the first session. Attributes and the nesting of children
    // still count, so the two are unequal until the inner child is added.
    MVR_BASIC_SESSION other("other", "other", true);
    other.set_attribute("a", "1");
    MVR_BASIC_ELEMENT* element = other.append_instance("z");
    element->set_attribute("b", "2");
    EXPECT_FALSE(m_session == other);
    element->append_child_element("z");
    EXPECT_TRUE(m_session == other);
}
