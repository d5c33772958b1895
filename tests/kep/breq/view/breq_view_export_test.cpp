#include "view_test.h"

#include <fstream>
#include <kep_ogh.h>

namespace {

class VIEW_EXPORT : public VIEW_TEST {
protected:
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
    EXPECT_NE(write(OGH_DATA_LOG_COMMA_SEPARATED).find("\n0,1,101b,0\n"), std::string::npos);
    EXPECT_NE(write(OGH_DATA_LOG_VALUE_CHANGE_DUMP).find("light [0:2] $end\n"), std::string::npos);
}

TEST_F(VIEW_EXPORT, TheSamplePeriodIsRemembered) {
    view.set_sample_period(2.5, "us");
    EXPECT_FALSE(manager.get_tx_session()->is_modified());
    ASSERT_TRUE(manager.save_document(path("crossing.wdk").c_str()));
    open_demo();
    BREQ_VIEW later(nullptr, &manager, &host);
    later.on_update(nullptr, BREQ_HINT_TRIGGER | BREQ_HINT_REFRESH | BREQ_HINT_SWITCHED);
    EXPECT_EQ(later.get_time_units().sample_period, 2.5);
    EXPECT_EQ(later.get_time_units().unit, "us");
    EXPECT_FALSE(later.get_time_units().are_shown);
}
