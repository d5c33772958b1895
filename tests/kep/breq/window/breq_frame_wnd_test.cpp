#include "window_test.h"

#include <fstream>

using BREQ_FRAME_WND_TEST = WINDOW_TEST;

TEST_F(BREQ_FRAME_WND_TEST, OpensAndSavesASession) {
    open();
    EXPECT_EQ(tabs(), "Data, [Setup]");
    EXPECT_FALSE(window->isWindowModified());
    EXPECT_EQ(window->get_qstring_filepath(), path("crossing.wdk"));

    manager()->set_sample_depth("256");
    EXPECT_TRUE(window->isWindowModified());
    EXPECT_TRUE(window->save_file(path("other.wdk")));
    EXPECT_FALSE(window->isWindowModified());
    EXPECT_EQ(window->get_qstring_filepath(), path("other.wdk"));
    manager()->set_sample_depth("512");
    EXPECT_TRUE(window->isWindowModified());
}

TEST_F(BREQ_FRAME_WND_TEST, KeepsItsSessionWhenAnotherOneCannotBeOpenedOrSaved) {
    open();
    manager()->set_sample_depth("256");
    std::ofstream(path("damaged.wdk").toStdString()) << "<session";
    EXPECT_FALSE(window->open_file(path("damaged.wdk")));
    EXPECT_FALSE(window->save_file(path("missing/other.wdk")));
    EXPECT_EQ(window->get_qstring_filepath(), path("crossing.wdk"));
    EXPECT_TRUE(window->isWindowModified());
    EXPECT_EQ(tabs(), "Data, [Setup]");
}
