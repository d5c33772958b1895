#include <fstream>
#include <gtest/gtest.h>
#include <hob_display.h>
#include <hob_model.h>
#include <QCoreApplication>
#include <QTemporaryDir>
#include <thread>

namespace {

void post(MSG_REPORT& report, const char* text) {
    MSG_E message(&report);
    message.fill_args((std::string(text) + "/ETEST").c_str());
    message.post();
}

} // namespace

TEST(HOB_DISPLAY, KeepsItsOwnCopiesInTheModelOfItsTab) {
    HOB_DISPLAY display(true);
    EXPECT_EQ(display.get_model(0), nullptr);
    ASSERT_NE(display.get_model(1), nullptr);
    MSG_REPORT report(&display);
    post(report, "one");
    ASSERT_EQ(display.get_list().size(), 1U);
    EXPECT_STREQ(display.get_list()[0]->get_msg_text_c_str(), "one");
    EXPECT_EQ(display.get_model(1)->rowCount(), 1);
    display.clear_msg();
    EXPECT_TRUE(display.get_list().empty());
    EXPECT_EQ(display.get_model(1)->rowCount(), 0);
}

TEST(HOB_DISPLAY, MessagesOfOtherThreadsWaitForTheMainThread) {
    HOB_DISPLAY display(false), other(true);
    MSG_REPORT report(&display);
    std::thread([&report] {
        post(report, "first");
        post(report, "second");
    }).join();
    EXPECT_EQ(display.get_model(0)->rowCount(), 0);
    QCoreApplication::processEvents();
    ASSERT_EQ(display.get_model(0)->rowCount(), 2);
    EXPECT_STREQ(display.get_model(0)->get_msg(0)->get_msg_text_c_str(), "first");
    EXPECT_STREQ(display.get_model(0)->get_msg(1)->get_msg_text_c_str(), "second");
    EXPECT_EQ(other.get_model(1)->rowCount(), 0);
}

TEST(HOB_DISPLAY, SavesWhatItHoldsAndLeavesTheFileAloneWithoutMessages) {
    const QTemporaryDir directory;
    const std::string path = directory.filePath("messages.txt").toStdString();
    HOB_DISPLAY display(false);
    display.save_msg(path);
    EXPECT_FALSE(std::ifstream(path).good());
    MSG_REPORT report(&display);
    post(report, "kept");
    display.save_msg(path);
    std::string line;
    std::getline(std::ifstream(path), line);
    EXPECT_NE(line.find("kept"), std::string::npos);
}
