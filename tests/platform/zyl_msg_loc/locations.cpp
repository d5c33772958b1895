/*
 * Sends location schemas through a Tcl interpreter as text and checks that the same content comes
 * out, then hands a posted message over by pointer. A schema writes itself as one Tcl word, "set
 * text" makes the interpreter turn that word back into a plain string, and read() splits the
 * string and rebuilds the schema. The rebuilt object comes back as a pointer printed in the
 * interpreter's result, so that result has to be read before another Tcl command replaces it.
 */
#include <gtest/gtest.h>
#include <memory>
#include <QCoreApplication>
#include <zyl_msg_loc.h>
#include <zyl_ztcl.h>

class Locations : public testing::Test {
protected:
    Locations()
        : m_app(m_argc, m_argv)
        , m_interp(ztcl_create_interpreter(m_name)) {}
    ~Locations() override { ztcl_delete_interpreter(); }

    // Reads a schema's text the way its receivers do; null when it is refused.
    std::unique_ptr<MSG_LOCATION_SCHEMA> read(const std::string& list) {
        int count = 0;
        const char** words = nullptr;
        // The word put in front takes index 0, where a command's name would be, so the list's own
        // words start at index 1.
        if (Tcl_SplitList(m_interp, ("func " + list).c_str(), &count, &words) != TCL_OK) return nullptr;
        MSG_LOCATION_SCHEMA* schema = nullptr;
        // Zero means success, and only then does the result hold the pointer's text; otherwise
        // schema stays null.
        if (MSG_LOCATION_SCHEMA::from_tcl_string(nullptr, m_interp, count, words) == 0)
            ztcl_get_ptr(m_interp, Tcl_GetStringResult(m_interp), &schema);
        // Tcl_SplitList returns the array and its strings as one block, so a single free is
        // enough, but only after the words have been used.
        Tcl_Free(reinterpret_cast<char*>(words));
        return std::unique_ptr<MSG_LOCATION_SCHEMA>(schema);
    }

    // These stand before m_app because members are initialised in the order of declaration, and
    // QCoreApplication keeps references to argc and argv as long as it lives.
    int m_argc = 1;
    char m_name[5] = "test";
    char* m_argv[2] = {m_name, nullptr};
    QCoreApplication m_app;
    Tcl_Interp* m_interp;
};

TEST_F(Locations, TravelAsOneTclWord) {
    MSG_GEN_LOCATION_SCHEMA sent("/p/a file[exit].v");
    auto node = std::make_unique<MSG_GEN_LOC_NODE>();
    // Space, bracket and an unbalanced brace all mean something to Tcl, so the label survives only
    // if it is quoted properly. The id below is above 2147483647 and would not fit a signed int.
    node->set_label("cpu:u1|data[3] {");
    node->set_iname_id(4000000000u);
    sent.add_object(node.release());
    auto block = std::make_unique<MSG_GEN_LOC_DIAGRAM_BLOCK>();
    block->set_bottom(-7);
    block->set_instance_name("u 1");
    sent.add_object(block.release());

    std::string word;
    std::unique_ptr<MSG_LOCATION_SCHEMA>(sent.clone_location_schema())->to_tcl_string(word);
    ASSERT_EQ(ztcl_tcl_eval(m_interp, ("set text " + word).c_str()), TCL_OK);
    const auto received = read(Tcl_GetStringResult(m_interp));
    ASSERT_TRUE(received && received->cast_to_gen());
    EXPECT_EQ(received->get_source().get_string(), "/p/a file[exit].v");
    const auto objects = received->cast_to_gen()->get_objects_begin();
    ASSERT_EQ(received->cast_to_gen()->get_objects_end() - objects, 2);
    EXPECT_EQ(objects[0]->get_label(), "cpu:u1|data[3] {");
    EXPECT_EQ(dynamic_cast<MSG_GEN_LOC_NODE&>(*objects[0]).get_iname_id(), 4000000000u);
    EXPECT_EQ(dynamic_cast<MSG_GEN_LOC_DIAGRAM_BLOCK&>(*objects[1]).get_bottom(), -7);
    EXPECT_EQ(dynamic_cast<MSG_GEN_LOC_DIAGRAM_BLOCK&>(*objects[1]).get_instance_name(), "u 1");
}

TEST_F(Locations, TextPositionsArriveAsGeneralLocations) {
    std::string word;
    MSG_TEXT_LOCATION_SCHEMA("a.v", 12, 3).to_tcl_string(word);
    ztcl_tcl_eval(m_interp, ("set text " + word).c_str());
    const auto received = read(Tcl_GetStringResult(m_interp));
    ASSERT_TRUE(received && received->cast_to_gen());
    const auto& text =
        dynamic_cast<MSG_GEN_LOC_TEXT_LOCATION&>(**received->cast_to_gen()->get_objects_begin());
    EXPECT_EQ(text.get_line(), 12);
    EXPECT_EQ(text.get_column(), 3);
}

TEST_F(Locations, MalformedTextIsRefused) {
    // In the last text the backslash makes the brace an ordinary character of the outer list. That
    // list still splits, and only its second word, a lone brace, is no valid list.
    for (const char* text : {"", "a.v {node n}", "a.v {node n x}", "a.v {text l 1 2}",
                             "a.v {block b 1 2 3 4}", "a.v {place n 1}", "a.v \\{"}) {
        // Clears the former case's message, so the text found below comes from this call.
        Tcl_ResetResult(m_interp);
        EXPECT_EQ(read(text), nullptr) << text;
        EXPECT_STRNE(Tcl_GetStringResult(m_interp), "") << text;
    }
}

TEST_F(Locations, AMessageOfAnotherThreadIsShownOnceByItsDisplay) {
    struct DISPLAY : MSG_DISPLAY {
        ~DISPLAY() override { retire(); }
        void post_display(MSG_POST* message, unsigned) override { texts.push_back(message->get_msg_text()); }
        MSG_PROMPT::MSG_VALUE prompt_display(MSG_PROMPT*) override { return {}; }
        void internal_error_display(const char*) override {}
        std::vector<std::string> texts;
    } display;
    MSG_REPORT report(&display);
    MSG_I message(&report);
    message.fill_args("late news/ID");
    message.post();
    msg_register_tcl_commands(m_interp);
    const std::string command =
        "msg_tcl_post_display_and_delete " + ztcl_ptr_to_string(new MSG_POST(message, true));
    EXPECT_EQ(ztcl_tcl_eval(m_interp, command.c_str()), TCL_OK);
    EXPECT_EQ(ztcl_tcl_eval(m_interp, command.c_str()), TCL_ERROR);
    EXPECT_EQ(display.texts, (std::vector<std::string>{"late news", "late news"}));
    EXPECT_EQ(report.get_count(MSG_POST_TYPE_INFO), 1u);
}
