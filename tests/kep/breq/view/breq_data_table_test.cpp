/*
 * Compares the text that the view writes as a list of samples with the levels that were captured.
 * The tests vary tabs, nodes, segments and marks, have the view write a file and read it back,
 * whole or from the first row on. The last test goes through the command that also opens the
 * result, with a text browser as the reader.
 */
#include "view_test.h"

#include <fstream>
#include <QDesktopServices>
#include <QTextBrowser>
#include <view/breq_node.h>

namespace {

class BREQ_DATA_TABLE_TEST : public VIEW_TEST {
protected:
    static std::string read(const std::string& file) {
        std::ifstream stream(file);
        return {std::istreambuf_iterator<char>(stream), {}};
    }
    std::string write_list() {
        const std::string file = path("list.txt");
        EXPECT_TRUE(view.write_list_view(file.c_str()));
        return read(file);
    }
    std::string write_rows() {
        const std::string text = write_list();
        return text.substr(text.find("sample\n\n") + 8);
    }
    void insert_signal() { // that the capture lacks
        const BREQ_ACTION_GUARD guard(&manager);
        manager.insert_node("new", MVR_MTYPE_CLASSIC_TAP);
    }
};

} // namespace

TEST_F(BREQ_DATA_TABLE_TEST, has_a_column_for_each_signal_and_bus_in_sight) {
    // A string holds the two levels of one signal, and the trigger at 1 makes the first sample -1.
    // The bus goes from 1 0 0 to 1 0 1, hence 4h and 5h.
    capture({"01", "00", "11", "01", "00"}, 1);
    view.toggle_node_expansion(1);
    insert_signal();
    const std::string text = "Signal Legend:\n\n"
                             "Key        Signal Name\n\n"
                             "0        = request\n"
                             "1        = light\n"
                             "2        = light[2]\n"
                             "3        = light[1]\n"
                             "4        = light[0]\n"
                             "5        = walk\n"
                             "6        = new [failed connection]\n\n"
                             "Data Table:\n\n"
                             "Signals-> 0 1  2 3 4 5 6 \n\n"
                             "sample\n\n"
                             "-1        0 4h 1 0 0 0 x \n"
                             "0         1 5h 1 0 1 0 x \n";
    EXPECT_EQ(write_list(), text);
    // The same from the tab whose own list is another one.
    window.tab = {BREQ_WINDOW::TAB_SETUP};
    EXPECT_EQ(write_list(), text);
    EXPECT_TRUE(manager.is_setup_mode());

    window.tab = {BREQ_WINDOW::TAB_DATA};
    // Collapsed again, the bus keeps its own column while those of its three members go.
    view.toggle_node_expansion(1);
    EXPECT_EQ(write_rows(), "-1        0 4h 0 x \n0         1 5h 0 x \n");
    {
        const BREQ_ACTION_GUARD guard(&manager);
        manager.set_node_group_display_type(1, MVR_GTYPE_BIN);
        BREQ_NODE(&manager, manager.get_nodes(-1), 0).set_signal_inverted(true);
    }
    // Inverted, request reads 1 and 0 instead of 0 and 1, and 4h has become 100b.
    EXPECT_EQ(write_rows(), "-1        1 100b 0 x \n0         0 101b 0 x \n");
}

TEST_F(BREQ_DATA_TABLE_TEST, numbers_the_samples_of_each_segment) {
    {
        const BREQ_ACTION_GUARD guard(&manager);
        manager.set_segmented_acquisition_mode(true);
        manager.set_number_of_segments("2");
    }
    // Two samples more than a segment holds reach into the second one. Counted from 0, the last of
    // them is sample 1 of segment 1.
    const std::string levels(manager.get_segment_size() + 2, '0');
    capture(std::vector(5, levels), 0, std::string(levels.size(), '1'));
    const std::string text = write_list();
    EXPECT_NE(text.find("\nsegment/\nsample\n"), text.npos);
    EXPECT_TRUE(text.ends_with("\n1/1       0 0h 0 \n")) << text.substr(text.size() - 40);
}

TEST_F(BREQ_DATA_TABLE_TEST, knows_no_levels_of_samples_that_were_not_taken) {
    // The 0 in the marks makes the second sample invalid, and a bus then gets a single x.
    capture({"01", "00", "11", "01", "00"}, 0, "10");
    EXPECT_EQ(write_rows(), "0         0 4h 0 \n1         x x  x \n");
}

TEST_F(BREQ_DATA_TABLE_TEST, has_samples_of_one_capture_while_runs_replace_them) {
    constexpr int DEPTH = 20000;
    capture(std::vector(5, std::string(DEPTH, '0')));
    const std::jthread runs = replace_samples({std::string(DEPTH, '0'), std::string(DEPTH, '1')});
    for (int i = 0; i < 5; ++i) {
        const QString rows = QString::fromStdString(write_rows());
        // Rows from two runs would split the count between both patterns, and neither would reach
        // the depth.
        EXPECT_EQ(std::max(rows.count(" 0 0h 0 \n"), rows.count(" 1 7h 1 \n")), DEPTH);
    }
}

TEST_F(BREQ_DATA_TABLE_TEST, is_opened_when_it_has_no_name_and_only_when_it_was_written) {
    QTextBrowser reader;
    // File addresses now go to the reader instead of a program of the desktop, so the test can see
    // what was opened.
    QDesktopServices::setUrlHandler("file", &reader, "setSource");
    const std::string file = path("crossing_crossing.txt");
    view.show_list_view(); // nothing is captured
    EXPECT_EQ(messages.take_ids(), std::vector{268027u});
    EXPECT_FALSE(std::filesystem::exists(file));

    capture({"01", "00", "11", "01", "00"}, 1);
    view.show_list_view();
    EXPECT_EQ(reader.source().toLocalFile().toStdString(), file);
    EXPECT_TRUE(reader.toPlainText().startsWith("Signal Legend:"));

    reader.clear();
    std::filesystem::remove(file);
    // A folder of that name cannot be opened for writing, so the command fails before anything is
    // shown.
    std::filesystem::create_directory(file);
    view.show_list_view();
    EXPECT_EQ(messages.take_ids(), std::vector{268027u});
    EXPECT_EQ(reader.toPlainText(), "");
    QDesktopServices::unsetUrlHandler("file");
    // Without the folder writing works again, and only the opening is left to fail.
    std::filesystem::remove(file);
    view.show_list_view();
    EXPECT_EQ(messages.take_ids(), std::vector{268072u}) << "nothing can show it";
}
