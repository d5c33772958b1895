/*
 * Follows messages from their text to where they are shown. fill_args() makes the text, post()
 * hands the message to its own report or else to the default one, and the report counts it and
 * passes it to its display. Further tests cover copies, suppression by number and the report file.
 * Displays and reports may go before the messages that used them, so several tests check what is
 * left then.
 */
#include "message_test.h"
#include <filesystem>
#include <fstream>
#include <optional>
#include <sstream>
#include <unistd.h>

namespace {

// The least a location needs, so that a copied message has one to clone.
class TEST_LOCATION : public MSG_LOCATION_SCHEMA {
public:
    explicit TEST_LOCATION(const std::string& source)
        : MSG_LOCATION_SCHEMA(source) {}
    MSG_LOCATION_TYPE get_location_type() const override { return MSG_LOCATION_TYPE_TEXT; }
    MSG_LOCATION_SCHEMA* clone_location_schema() const override { return new TEST_LOCATION(*this); }
    void to_tcl_string(std::string&) const override {}
};

// The caller owns the result and puts it into a unique_ptr or hands it to add_msg(). An id of 0
// sets none.
template <class M> M* make(const char* text, unsigned id = 0) {
    auto* msg = new M;
    msg->fill_args(text);
    if (id) msg->set_id(id);
    return msg;
}

} // namespace

TEST(MsgText, FillsArguments) {
    const auto filled = [](const char* text, const auto&... arguments) {
        MSG_E msg;
        msg.fill_args(text, arguments...);
        return msg.get_msg_text();
    };
    // What follows the last slash of the template is cut off. The slash in the argument stays, as
    // do earlier ones in the template, like that of "I/O" below.
    EXPECT_EQ(filled("Can't find file %1!s!/OX_FILE", "a/b"), "Can't find file a/b");
    // Arguments are found by their number, so they may come in any order and more than once.
    EXPECT_EQ(filled("%3!s! then %1!s! and %2!d! (%1!s!)/X", std::string("one"), -2, "three"),
              "three then one and -2 (one)");
    EXPECT_EQ(filled("I/O %1!s! of 100%/X", "%2!s!"), "I/O %2!s! of 100%")
        << "arguments are not filled in again";
    EXPECT_EQ(filled("<%1!s!>/X", static_cast<const char*>(nullptr)), "<>");
    EXPECT_EQ(filled("\"%1!s!resynthesis/adt/%2!s!\"/X", "p/", "q"), "\"p/resynthesis/adt/q\"");
}

TEST(MsgText, MissingArgumentIsAnInternalError) {
    MSG_E msg;
    // The text asks for a second argument, but there is only one.
    EXPECT_DEATH(msg.fill_args("%2!s!/X", "one"), "Internal Error");
}

TEST_F(MessageTest, PostsThroughTheDefaultReport) {
    const std::unique_ptr<MSG_E> error(make<MSG_E>("broken/EX", 268059));
    EXPECT_EQ(error->get_timestamp(), 0);
    error->add_msg(make<MSG_I>("detail/IX"));
    // A null message isn't kept as a sub-message, hence the single one counted below.
    error->add_msg(make<MSG_W_NULL>("suppressed/WX"));
    error->post();
    EXPECT_EQ(m_display.m_posted, std::vector<std::string>{"Error (268059): broken"});
    // The time is in milliseconds since 1970; in seconds it would be about a thousand times
    // smaller.
    EXPECT_GT(error->get_timestamp(), 1'600'000'000'000);
    EXPECT_EQ(error->get_msgs().size(), 1u);
    EXPECT_EQ(m_report.get_count(MSG_POST_TYPE_ERROR), 1u);
    // A sub-message is neither counted nor displayed on its own.
    EXPECT_EQ(m_report.get_count(MSG_POST_TYPE_INFO), 0u);
}

TEST_F(MessageTest, PostsThroughItsOwnReport) {
    TEST_DISPLAY other;
    MSG_REPORT report(&other);
    MSG_W warning(&report);
    warning.fill_args("careful/WX");
    warning.post();
    EXPECT_EQ(other.m_posted, std::vector<std::string>{"Warning: careful"});
    EXPECT_TRUE(m_display.m_posted.empty());
    EXPECT_EQ(report.get_count(MSG_POST_TYPE_WARNING), 1u);
}

TEST_F(MessageTest, ReportLetsGoOfADisplayThatHasGone) {
    std::optional<TEST_DISPLAY> display(std::in_place);
    MSG_REPORT report(&*display);
    // The old display is destroyed and the new one built in its place. The report must have let go
    // by then, as the address alone couldn't tell the two apart.
    display.emplace(); // another one at the same address
    EXPECT_EQ(report.get_display(), nullptr);
}

TEST_F(MessageTest, NullMessageIsNotPosted) {
    MSG_I_NULL().post();
    EXPECT_TRUE(m_display.m_posted.empty());
    EXPECT_EQ(m_report.get_count(MSG_POST_TYPE_INFO), 0u);
}

TEST_F(MessageTest, GoesToStandardErrorWithoutADisplay) {
    const std::unique_ptr<MSG_I> msg(make<MSG_I>("hello/IX"));
    // First a default report without a display, then no default report at all.
    for (MSG_REPORT* report : {&m_report, static_cast<MSG_REPORT*>(nullptr)}) {
        m_report.set_display(nullptr);
        msg_set_default_report(report);
        testing::internal::CaptureStderr();
        msg->post();
        EXPECT_EQ(testing::internal::GetCapturedStderr(), "Info: hello\n");
    }
}

TEST_F(MessageTest, CopyKeepsAllThatIsShown) {
    MSG_W original;
    original.fill_args("text/WX");
    original.set_id(7);
    original.set_flagged(true);
    // Zero is a source id like others: has_source_id() must be true for the copy below.
    original.set_source_id(0);
    original.add_msg(make<MSG_I>("sub/IX"));
    original.add_location(std::make_unique<TEST_LOCATION>("top.v"));
    original.post();

    const MSG_POST whole(original, true);
    // The copy is a plain MSG_POST and no longer a MSG_W, so its type must have been copied as a
    // value.
    EXPECT_EQ(whole.get_real_type(), MSG_POST_TYPE_WARNING);
    EXPECT_EQ(whole.get_msg_text_with_prefix(), "Warning (7): text");
    EXPECT_TRUE(whole.is_flagged() && whole.has_source_id());
    EXPECT_EQ(whole.get_timestamp(), original.get_timestamp());
    ASSERT_EQ(whole.get_msgs().size(), 1u);
    EXPECT_EQ(whole.get_msgs()[0]->get_msg_text(), "sub");
    ASSERT_EQ(whole.get_locations().size(), 1u);
    EXPECT_STREQ(whole.get_locations()[0]->get_source().c_str(), "top.v");

    const MSG_POST plain(original, false);
    EXPECT_TRUE(plain.get_msgs().empty() && plain.get_locations().empty());
}

TEST_F(MessageTest, CopyGoesToTheDisplayItWasPostedTo) {
    std::unique_ptr<MSG_POST> copy;
    {
        TEST_DISPLAY other;
        MSG_REPORT report(&other);
        MSG_I msg(&report);
        msg.fill_args("late/IX");
        msg.post();
        copy = std::make_unique<MSG_POST>(msg, true);
        // Shows the message again without counting it: the display has two, the report still one.
        copy->post_to_display();
        EXPECT_EQ(other.m_posted.size(), 2u);
        EXPECT_EQ(report.get_count(MSG_POST_TYPE_INFO), 1u);
    }
    // Must not touch the destroyed display, nor turn to the default one instead.
    copy->post_to_display(); // that display has gone
    EXPECT_TRUE(m_display.m_posted.empty());
}

TEST(MsgIndex, SuppressesAllButErrors) {
    MSG_INDEX* index = MSG_INDEX::get_default_index();
    const unsigned ids[] = {900001, 900002};
    const MSG_POST_TYPE types[] = {MSG_POST_TYPE_ERROR, MSG_POST_TYPE_WARNING};
    {
        // The numbers are known, with their types, as long as this object stands.
        const MSG_ID_REGISTRAR registrar(ids, types, 2);
        EXPECT_FALSE(index->is_suppressed(900002));
        for (unsigned id : ids)
            index->set_suppressed(id, true);
        // The wish to suppress an error is kept but has no effect while the number is known to be
        // an error. Once the registrar has gone, it counts.
        EXPECT_FALSE(index->is_suppressed(900001));
        EXPECT_TRUE(index->is_suppressed(900002));
    }
    EXPECT_TRUE(index->is_suppressed(900001)) << "the library and its error have gone";
    // The index is shared by the whole process, so the numbers are cleared for other tests.
    for (unsigned id : ids)
        index->set_suppressed(id, false);
    EXPECT_FALSE(index->is_suppressed(900002));
}

TEST(MsgReportFile, WritesOneLineForEachMessage) {
    const std::string path = testing::TempDir() + "msg_report_file_test_" + std::to_string(getpid()) + ".txt";
    std::ofstream(path) << "old text\n";
    // The line break in the text must become a blank, or the message would take two lines.
    const std::unique_ptr<MSG_E> error(make<MSG_E>("first\nline/EX", 5));
    auto* sub = make<MSG_I>("sub/IX");
    sub->add_msg(make<MSG_I>("deep/IX"));
    error->add_msg(sub);

    MSG_REPORT_FILE file("");
    file.set_name(path);
    // Drops the old text; the messages after it are appended.
    file.reset();
    file.write_message(*error);
    // The copy has no sub-messages, so it adds a single line. With them, each level is indented by
    // one more tab.
    file.write_message(MSG_POST(*error, false));

    std::stringstream text;
    text << std::ifstream(path).rdbuf();
    EXPECT_EQ(text.str(), "Error (5): first line\n\tInfo: sub\n\t\tInfo: deep\nError (5): first line\n");
    std::filesystem::remove(path);
}
