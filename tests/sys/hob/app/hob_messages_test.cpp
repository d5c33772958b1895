/*
 * Builds messages through their factory functions and compares the number and the finished text of
 * each, then checks that a message made while its number is suppressed comes out null.
 */
#include <gtest/gtest.h>
#include <hob_messages.h>

TEST(HOB_MESSAGES_TEST, ArgumentsGoWhereTheTextWantsThem) {
    // Arguments need not come in the order of the text: 1, 2, "error", "warnings" become "1 error,
    // 2 warnings". The argument "%1!s!" must survive as it is, which a second round of replacement
    // would spoil.
    const struct {
        std::unique_ptr<MSG_BASE> message;
        unsigned id;
        const char* text;
    } cases[] = {
        {std::unique_ptr<MSG_BASE>(
             hob_msg_ohob_flow_finished("Fitter", "successful", 1, 2, "error", "warnings")),
         22014, "Fitter was successful (1 error, 2 warnings)"},
        {std::unique_ptr<MSG_BASE>(hob_msg_ohob_cannot_find_eda_tool("X")), 22045,
         "Cannot launch the X software because you did not specify the path to the executables of the X "
         "software."},
        // The text itself holds slashes, and what is put in is not read again.
        {std::unique_ptr<MSG_BASE>(hob_msg_ihob_eda_resynthesis_instruction("/a/", "%1!s!")), 22013,
         "EDA physical synthesis completed successfully. Compilation results located in directory "
         "\"/a/resynthesis/adt\". To view compilation results, close the current project and open the "
         "project "
         "in directory \"/a/resynthesis/adt/%1!s!\""},
        {std::unique_ptr<MSG_BASE>(hob_msg_ehob_tcl_output("a/b")), 22035, "a/b"},
    };
    for (const auto& test : cases) {
        EXPECT_EQ(test.message->get_id(), test.id);
        EXPECT_EQ(test.message->get_msg_text(), test.text);
    }
}

TEST(HOB_MESSAGES_TEST, SuppressedInfoPostsNothing) {
    constexpr unsigned ID = 22036;
    MSG_INDEX::get_default_index()->set_suppressed(ID, true);
    // Whether a message is null is settled when it is made: this one stays null although the
    // suppression ends before the check. The index is shared, so the flag must be reset for the
    // second message.
    const std::unique_ptr<MSG_I> suppressed(hob_msg_ihob_tcl_output("text"));
    MSG_INDEX::get_default_index()->set_suppressed(ID, false);
    EXPECT_TRUE(suppressed->is_null());
    EXPECT_FALSE(std::unique_ptr<MSG_I>(hob_msg_ihob_tcl_output("text"))->is_null());
}
