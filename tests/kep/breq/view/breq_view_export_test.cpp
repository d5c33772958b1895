/*
 * Checks what of the view reaches an exported file or a saved document. The export cases write the
 * captured log with the signals that the view hands out and read the file back as text. The others
 * switch between instances, clocks and captures and compare how three samples are told, which
 * shows whose period is in use and whether times are shown at all.
 */
#include "view_test.h"

#include <array>
#include <bit>
#include <fstream>
#include <kep_ogh.h>

namespace {

class VIEW_EXPORT : public VIEW_TEST {
protected:
    // The checks in here are EXPECT and not ASSERT, because ASSERT returns without a value and
    // can't be used in a function that gives back a string.
    std::string write(OGH_DATA_LOG_EXPORTER_OUTPUT_FORMAT format) {
        OGH_DATA_LOG_EXPORTER exporter;
        EXPECT_TRUE(exporter.create_vector_database(manager.get_data_log(), format, 100,
                                                    view.get_exported_signals()));
        EXPECT_TRUE(exporter.export_file(path("export").c_str()));
        std::ifstream file(path("export"));
        return {std::istreambuf_iterator(file), {}};
    }
};

} // namespace

TEST_F(VIEW_EXPORT, HasTheRowsOfTheDataTab) {
    // The strings belong to light[0], light[1], light[2], request and walk. The bus is thus 100
    // and then 101, told as 4h and 5h. With the trigger at sample 1 and a period of 100, the times
    // are -100 and 0.
    capture({"01", "00", "11", "01", "00"}, 1);
    const std::string table = "time (ps),\"request\",\"light\",\"walk\"\n-100,0,4h,0\n0,1,5h,0\n";
    EXPECT_EQ(write(OGH_DATA_LOG_COMMA_SEPARATED), table);
    window.tab = {BREQ_WINDOW::TAB_ADVANCED}; // whose own list is another one
    EXPECT_EQ(write(OGH_DATA_LOG_COMMA_SEPARATED), table);
    window.tab = {BREQ_WINDOW::TAB_DATA};
    EXPECT_NE(write(OGH_DATA_LOG_VALUE_CHANGE_DUMP).find("$var wire 3 \" light [2:0] $end\n"),
              std::string::npos);
    {
        const BREQ_ACTION_GUARD guard(&manager);
        manager.get_nodes(-1)->set_node_lsb_to_msb(1, true);
        manager.set_node_group_display_type(1, MVR_GTYPE_BIN);
    }
    // 101 reads the same in both orders, so the turned bus shows only in the range below, [0:2]
    // instead of [2:0].
    EXPECT_NE(write(OGH_DATA_LOG_COMMA_SEPARATED).find("\n0,1,101b,0\n"), std::string::npos);
    EXPECT_NE(write(OGH_DATA_LOG_VALUE_CHANGE_DUMP).find("light [0:2] $end\n"), std::string::npos);
}

TEST_F(VIEW_EXPORT, EachInstanceKeepsItsTimeUnits) {
    ASSERT_EQ(manager.get_tx_session()->create_wendrak_instance("other"), 1);
    // The period is appended to the text because an instance can have one without showing times:
    // "3 of 2.5us" has a period, but tells plain numbers.
    const auto get_text = [&](int row) {
        manager.set_instance(row);
        refresh(BREQ_HINT_TRIGGER | BREQ_HINT_REFRESH | BREQ_HINT_SWITCHED);
        const BREQ_TIME_UNITS units = view.get_time_units();
        return units.format(3, false) + " of " + QString::number(units.sample_period) + units.unit;
    };
    get_text(1);
    manager.set_clock("clk");
    get_text(0);
    answer([](QDialog& dialog) {
        type(dialog, "time", "2.5");
        choose(dialog, "time_unit", "us");
    });
    view.on_time_units();
    EXPECT_EQ(get_text(1), "3 of 2.5us") << "the dialog proposes the other's period";
    view.set_time_units("clk", {false, 20, "ns"}); // of an export
    ASSERT_TRUE(manager.save_document(path("crossing.wdk").c_str()));
    open_demo();
    EXPECT_EQ(get_text(0), "7.5us of 2.5us");
    EXPECT_EQ(get_text(1), "3 of 20ns");
    EXPECT_EQ(get_text(0), "7.5us of 2.5us");
    // Looking at the instances in turn must not count as a change, while the command below does.
    EXPECT_FALSE(manager.get_tx_session()->is_modified());
    view.on_sample_numbers();
    EXPECT_TRUE(manager.get_tx_session()->is_modified());
    EXPECT_EQ(get_text(1), "3 of 20ns");
    // Turning to sample numbers hides the times of this instance only and keeps its period for
    // later.
    EXPECT_EQ(get_text(0), "3 of 2.5us");
}

TEST_F(VIEW_EXPORT, EachClockKeepsItsPeriod) {
    const auto get_text = [this] { return view.get_time_units().format(3, false).toStdString(); };
    // As older programs stored it: 10 ns.
    const auto halves = std::bit_cast<std::array<int, 2>>(10.0);
    const int values[] = {halves[0], halves[1], 3, 1};
    manager.get_tx_instance()->set_position_data("sample period", values, 4);
    refresh(BREQ_HINT_TRIGGER | BREQ_HINT_REFRESH | BREQ_HINT_SWITCHED);
    manager.get_tx_session()->set_gui_logging(true);
    const std::vector<std::string> wires(5, "0101");
    capture(wires);
    // This log is made active again at the end, so it has to outlive the second capture.
    const MVR_DATA_LOG* const first = manager.get_data_log();
    EXPECT_EQ(get_text(), "30ns");
    manager.set_clock("clk2");
    EXPECT_EQ(get_text(), "30ns") << "the next capture will have another clock";
    capture(wires);
    // No period is known for the new clock, so the samples are only counted, and the 10 ns of the
    // first clock aren't carried over.
    EXPECT_EQ(get_text(), "3");
    answer([](QDialog& dialog) { type(dialog, "time", "20"); });
    view.on_time_units();
    EXPECT_EQ(get_text(), "60ns");
    manager.set_active(first->get_signal_set()->get_name(), first->get_trigger()->get_name(),
                       first->get_name());
    EXPECT_EQ(get_text(), "30ns");
}
