/*
 * Checks the three output formats of the log exporter, a text table, comma-separated values and a
 * value change dump, against expected text. The fixture builds a session with two wires and an
 * empty log. A test fills the log through translate_bit_stream, then calls write, which exports to
 * a temporary file and returns its contents for comparison. Rows are numbered by time or by sample
 * depending on the interval and on settings of the trigger that owns the log, so some tests change
 * that trigger too. The last test needs no log and checks how many memory blocks a width and a
 * depth take.
 */
#include <gtest/gtest.h>
#include <kep_ogh.h>
#include <mvr_data_instance.h>
#include <mvr_data_log.h>
#include <mvr_data_manager.h>
#include <mvr_data_session.h>
#include <mvr_data_signal_set.h>
#include <mvr_data_trigger.h>
#include <unistd.h>

#include <filesystem>
#include <fstream>
#include <limits>
#include <sstream>

namespace {

class ExporterTest : public testing::Test {
protected:
    ExporterTest() {
        // The blank in the instance name matters: the dump tests expect it as the scope
        // my_analyzer.
        MVR_DATA_SIGNAL_SET* signals =
            session->create_wendrak_instance("my analyzer")->create_signal_set("signals", false);
        // The second name has a hierarchy bar, quotes and an index, which the three formats treat
        // differently: the table keeps it as it is, the comma-separated file doubles the quotes,
        // and the dump turns "top" into a scope.
        for (const char* name : {"clk", "top|\"q\"[3]"})
            signals->append(
                signals->create_wire(name, MVR_WTYPE_BOTH, MVR_MTYPE_CLASSIC_TAP, true, nullptr, false),
                true);
        MVR_DATA_TRIGGER* trigger = signals->create_trigger("trigger", false);
        log = trigger->create_log("log", false);
    }
    ~ExporterTest() override {
        // The next test creates a session of the same name, so this one must be closed first.
        // Removing the file does no harm in tests that never wrote it, as a missing file is no
        // error for remove.
        manager->close_session(session->get_name());
        std::filesystem::remove(path);
    }

    // The formats are 0 for the table, 1 for comma-separated values and 2 for the dump. An empty
    // list of signals exports the wires of the log's own signal set. Failures are only recorded,
    // so a failed export goes on to return whatever the file holds.
    std::string write(int format, double interval, std::vector<OGH_EXPORTED_SIGNAL> signals = {}) {
        OGH_DATA_LOG_EXPORTER exporter;
        EXPECT_TRUE(exporter.create_vector_database(
            log, static_cast<OGH_DATA_LOG_EXPORTER_OUTPUT_FORMAT>(format), interval, std::move(signals)));
        EXPECT_TRUE(exporter.export_file(path.c_str()));
        std::ostringstream text;
        text << std::ifstream(path).rdbuf();
        return text.str();
    }

    // The order of these members counts: session is created from manager, and the constructor body
    // uses both.
    MVR_DATA_MANAGER* manager = MVR_DATA_MANAGER::get_data_repository_manager();
    MVR_DATA_SESSION* session = manager->create_session("exporter_test.wdk");
    MVR_DATA_LOG* log;
    // The process id keeps test programs that run at the same time from writing to one file.
    const std::string path =
        std::filesystem::temp_directory_path() / ("ogh_export_" + std::to_string(::getpid()));
};

TEST_F(ExporterTest, WritesEachFormat) {
    // The levels go sample by sample, "clk" first: 10, 11, 01, 00. The second string has a mark
    // for each sample: T is the trigger, which gets the number 0, and 0 is a sample without valid
    // data, written as x.
    log->translate_bit_stream(u"10110100", u"1T10", 4, 1, false);
    EXPECT_EQ(write(0, 0), "Signal Legend:\n\n"
                           "Key        Signal Name\n\n"
                           "0        = clk\n"
                           "1        = top|\"q\"[3]\n\n"
                           "Data Table:\n\n"
                           "sample 0 1\n"
                           "    -1 1 0\n"
                           "     0 1 1\n"
                           "     1 0 1\n"
                           "     2 x x\n");
    EXPECT_EQ(write(1, 500), "time (ps),\"clk\",\"top|\"\"q\"\"[3]\"\n-500,1,0\n0,1,1\n500,0,1\n1000,x,x\n");
    // A dump can't start before zero, so the sample at -500 ps stands at #0. With a unit of 100 ps
    // each sample takes 5 units, and the closing #20 gives the last of the four its length.
    EXPECT_EQ(write(2, 500), "$timescale 100 ps $end\n$scope module my_analyzer $end\n"
                             "$var wire 1 ! clk $end\n"
                             "$scope module top $end\n$var wire 1 \" \"q\"[3] $end\n$upscope $end\n"
                             "$upscope $end\n$enddefinitions $end\n"
                             "#0\n$dumpvars\n1!\n0\"\n$end\n#5\n1\"\n#10\n0!\n#15\nx!\nx\"\n#20\n");
}

TEST_F(ExporterTest, KeepsTablesWholeWhateverSignalsAreCalled) {
    MVR_DATA_SIGNAL_SET* signals = log->get_signal_set();
    signals->append(
        signals->create_wire("=a\nb", MVR_WTYPE_BOTH, MVR_MTYPE_CLASSIC_TAP, true, nullptr, false), true);
    // The trigger position passed here is 0, but the mark T stands at the second sample, and the
    // mark wins: the first row is -1.
    log->translate_bit_stream(u"101010", u"1T", 2, 0, false);
    EXPECT_NE(write(0, 0).find("\n2        = =a b\n\nData Table:\n\nsample 0 1 2\n    -1 1 0 1\n"),
              std::string::npos);
    // A leading "=" would make a spreadsheet take the name for a formula, hence the apostrophe.
    // The text table above leaves it out.
    EXPECT_EQ(write(1, 0).find("sample,\"clk\",\"top|\"\"q\"\"[3]\",\"'=a b\"\n"), 0u);
}

TEST_F(ExporterTest, NumbersTheColumnsOfATable) {
    MVR_DATA_SIGNAL_SET* signals = log->get_signal_set();
    for (int i = 2; i < 12; ++i)
        signals->append(signals->create_wire(("s" + std::to_string(i)).c_str(), MVR_WTYPE_BOTH,
                                             MVR_MTYPE_CLASSIC_TAP, true, nullptr, false),
                        true);
    // One sample of twelve signals. Columns 10 and 11 have headings of two digits, so their values
    // are padded to stay below them.
    log->translate_bit_stream(u"000000000001", u"T", 1, 0, false);
    EXPECT_TRUE(write(0, 0).ends_with("\n\nsample 0 1 2 3 4 5 6 7 8 9 10 11\n"
                                      "     0 0 0 0 0 0 0 0 0 0 0  0  1\n"));
}

// In a session of an older version.
TEST_F(ExporterTest, KnowsNoLevelOfAnUnconnectedSignal) {
    const char* wires = "<wire name='a' tap_mode='advanced'/><wire name='b' tap_mode='advanced'/>";
    // All four data bits are 1, so the x expected for "b" can come only from unconnected_ports.
    std::ofstream(path) << "<session><instance name='i'><node_ip_info version='4'/><signal_set name='s'>"
                           "<config sample_depth='64'/><signal_vec><trigger_input_vec>"
                        << wires << "</trigger_input_vec><data_input_vec>" << wires
                        << "</data_input_vec></signal_vec><trigger name='t'><log><data name='l' "
                           "sample_depth='2' trigger_position='0' unconnected_ports='10'>1111</data></log>"
                           "</trigger></signal_set></instance></session>";
    MVR_DATA_SESSION* older = manager->open_independent_session(path.c_str());
    // From here on the log belongs to the other session, so nothing may use it after that session
    // is closed. The export writes over the session file, which has been loaded by then.
    log = older->get_instance_at(0)->get_signal_set_at(0)->get_trigger_at(0)->get_log_at(0);
    EXPECT_EQ(write(1, 0), "sample,\"a\",\"b\"\n0,1,x\n1,1,x\n");
    manager->close_independent_session(older);
}

TEST_F(ExporterTest, ChoosesTheLongestTimeUnit) {
    log->translate_bit_stream(u"10110100", u"1T10", 4, 1, false);
    // The unit is the longest that divides the interval: 2500 ps is 25 times 100 ps, but no
    // multiple of 1 ns. For 5 s it stays at 100 ms.
    const std::pair<long long, const char*> cases[] = {
        {1, "1 ps"}, {2500, "100 ps"}, {20000, "10 ns"}, {1'000'000, "1 us"}, {5'000'000'000'000, "100 ms"}};
    for (const auto& [interval, unit] : cases)
        EXPECT_EQ(write(2, interval).find(std::string("$timescale ") + unit + " $end\n"), 0u) << interval;
}

TEST_F(ExporterTest, RoundsEachTimeByItself) {
    log->translate_bit_stream(u"10110010", 4, 0, false);
    const std::vector<OGH_EXPORTED_SIGNAL> signals = {{"clk", {{0}}, "", nullptr}};
    // The interval is about 7518.797 ps. The third time is 22556.39 and gives 22556, while adding
    // up the rounded 7519 would give 22557. The dump has no #7519, since "clk" doesn't change
    // there.
    EXPECT_EQ(write(1, 1e6 / 133, signals), "time (ps),\"clk\"\n0,1\n7519,1\n15038,0\n22556,1\n");
    EXPECT_TRUE(
        write(2, 1e6 / 133, signals).ends_with("#0\n$dumpvars\n1!\n$end\n#15038\n0!\n#22556\n1!\n#30075\n"));
    // Three times 2^53 - 1 is odd and above 2^54, where a double can hold only multiples of 4.
    EXPECT_TRUE(write(1, 9007199254740991, signals).ends_with("\n27021597764222973,1\n"))
        << "more digits than a double has";
}

TEST_F(ExporterTest, WritesABusAsOne) {
    log->translate_bit_stream(u"10110100", u"1T10", 4, 1, false);
    // The function gets the binary digits of the bus. The table and the comma-separated file show
    // its text, while the dump keeps the digits.
    const auto format = [](const std::string& digits) { return digits == "11" ? "-3" : "=rot, \"ä\""; };
    // The highest bit comes first, and true inverts a bit. At the trigger both wires are 1, so the
    // bus is 1 and not 1, that is b10. The index -1 stands for no wire and gives x.
    const std::vector<OGH_EXPORTED_SIGNAL> signals = {{"q[3..2]", {{1}, {0, true}}, "[3:2]", format},
                                                      {"gone", {{-1}}, "", nullptr},
                                                      {"clk", {{0}}, "", nullptr}};
    EXPECT_EQ(write(1, 10, signals), "time (ps),\"q[3..2]\",\"gone\",\"clk\"\n"
                                     "-10,\"'=rot, \"\"ä\"\"\",x,1\n"
                                     "0,\"'=rot, \"\"ä\"\"\",x,1\n"
                                     "10,-3,x,0\n"
                                     "20,x,x,x\n");
    // The column is as wide as its longest text, nine characters. The umlaut counts as one of
    // them, though it takes two bytes in UTF-8.
    EXPECT_TRUE(write(0, 10, signals)
                    .ends_with("time (ps)         0 1 2\n"
                               "      -10 =rot, \"ä\" x 1\n"
                               "        0 =rot, \"ä\" x 1\n"
                               "       10        -3 x 0\n"
                               "       20         x x x\n"));
    EXPECT_EQ(write(2, 10, signals), "$timescale 10 ps $end\n$scope module my_analyzer $end\n"
                                     "$var wire 2 ! q [3:2] $end\n$var wire 1 \" gone $end\n"
                                     "$var wire 1 # clk $end\n$upscope $end\n$enddefinitions $end\n"
                                     "#0\n$dumpvars\nb00 !\nx\"\n1#\n$end\n"
                                     "#1\nb10 !\n#2\nb11 !\n0#\n#3\nbxx !\nx#\n#4\n");
}

TEST_F(ExporterTest, WritesEachSampleOfALongCapture) {
    constexpr int DEPTH = 2500;
    std::u16string levels;
    std::string rows = "sample,\"clk\",\"top|\"\"q\"\"[3]\"\n";
    for (int sample = 0; sample < DEPTH; ++sample) {
        // A pattern of three samples doesn't line up with blocks whose size is a power of two, so
        // a block that is repeated or left out shows in the levels too.
        levels += sample % 3 ? u"01" : u"10";
        rows += std::to_string(sample) + (sample % 3 ? ",0,1\n" : ",1,0\n");
    }
    log->translate_bit_stream(levels.c_str(), DEPTH, 0, false);
    EXPECT_EQ(write(1, 0), rows);
}

TEST_F(ExporterTest, GivesEachBusOfADumpItsName) {
    log->translate_bit_stream(u"10110100", u"1T10", 4, 1, false);
    // A range at the end of the name is dropped when it equals that of the bus, also when written
    // with two dots. Another index, as in m[1], stays part of the name.
    const std::pair<const char*, const char*> cases[] = {
        {"q", "q [3:-4]"}, {"q[3..-4]", "q [3:-4]"}, {"m[1]", "m[1] [3:-4]"}, {"m[1][3:-4]", "m[1] [3:-4]"}};
    for (const auto& [name, expected] : cases)
        EXPECT_NE(
            write(2, 10, {{name, {{0}}, "[3:-4]", nullptr}}).find(std::string("! ") + expected + " $end\n"),
            std::string::npos)
            << name;
}

TEST_F(ExporterTest, WritesNamesThatViewersTake) {
    log->translate_bit_stream(u"10110100", u"1T10", 4, 1, false);
    // Of each level of the hierarchy only what follows the colon becomes a scope, and an empty
    // level is dropped. The last part keeps its text, with an underscore for each character that
    // isn't allowed, and one in front of a leading bracket.
    const std::pair<const char*, const char*> cases[] = {
        {"counter:u1|busy", "$scope module u1 $end\n$var wire 1 ! busy $end\n$upscope $end\n"},
        {"|top|f:gen[0].f|a:b c", "$scope module top $end\n$scope module gen[0].f $end\n"
                                  "$var wire 1 ! a_b_c $end\n$upscope $end\n$upscope $end\n"},
        {"Größe der Ampel", "$var wire 1 ! Gr__e_der_Ampel $end\n"},
        {"[3] lights", "$var wire 1 ! _[3]_lights $end\n"}};
    for (const auto& [name, expected] : cases)
        EXPECT_NE(write(2, 10, {{name, {{0}}, "", nullptr}})
                      .find(std::string("my_analyzer $end\n") + expected + "$upscope $end\n$enddefinitions"),
                  std::string::npos)
            << name;
    // Both names would end as a_b, so the second gets another underscore.
    EXPECT_NE(write(2, 10, {{"a:b", {{0}}, "", nullptr}, {"a_b", {{1}}, "", nullptr}})
                  .find("! a_b $end\n$var wire 1 \" _a_b $end\n"),
              std::string::npos);
}

TEST_F(ExporterTest, TellsWhereCyclesAreMissing) {
    log->translate_bit_stream(u"10110100", u"1TB1", 4, 1, false);
    // The mark B says that cycles are missing before the third sample. The gap column counts such
    // places so far, hence it stays 1. The dump puts one unit of x there, which moves the end from
    // #4 to #5.
    EXPECT_EQ(write(1, 10, {{"clk", {{0}}, "", nullptr}}),
              "time (ps),gap,\"clk\"\n-10,0,1\n0,0,1\n10,1,0\n20,1,0\n");
    EXPECT_TRUE(write(2, 10, {{"clk", {{0}}, "", nullptr}})
                    .ends_with("#0\n$dumpvars\n1!\n$end\n#2\nx!\n#3\n0!\n#5\n"));

    log->get_trigger()->set_trigger_type(MVR_TTYPE_SEGMENTED, false);
    log->get_trigger()->set_segment_size(2, false);
    // Now the marks fall into two segments of two samples. The second has no T, so its times begin
    // at 0.
    log->translate_bit_stream(u"10110100", u"1TB1", 4, 1, false);
    EXPECT_TRUE(write(0, 10, {{"clk", {{0}}, "", nullptr}})
                    .ends_with("time (ps) segment 0\n"
                               "      -10       0 1\n"
                               "        0       0 1\n"
                               "        0       1 0\n"
                               "       10       1 0\n"));
}

TEST_F(ExporterTest, NumbersWhatAStorageQualifierLeft) {
    log->translate_bit_stream(u"10110100", u"1TB1", 4, 1, false);
    // With a storage qualifier the distance between samples isn't known, so the interval of 10 is
    // ignored and the rows count samples.
    for (int type = MVR_SQTYPE_CONDITIONAL; type < MVR_SQTYPE_INVALID_TYPE; ++type) {
        log->get_trigger()->set_storage_qualifier_type(static_cast<MVR_DATA_STORAGE_QUALIFIER_TYPE>(type));
        EXPECT_EQ(write(1, 10, {{"clk", {{0}}, "", nullptr}}),
                  "sample,gap,\"clk\"\n-1,0,1\n0,0,1\n1,1,0\n2,1,0\n");
        EXPECT_TRUE(write(2, 10, {{"clk", {{0}}, "", nullptr}})
                        .ends_with("#0\n$dumpvars\n1!\n$end\n#2\nx!\n#3\n0!\n#5\n"));
    }
    log->get_trigger()->set_storage_qualifier_disabled(true, false);
    EXPECT_TRUE(write(1, 10).starts_with("sample,")) << "as it was still on when cycles were left out";
    log->translate_bit_stream(u"10110100", u"1T11", 4, 1, false);
    EXPECT_TRUE(write(1, 10).starts_with("time (ps),"));
}

TEST_F(ExporterTest, RefusesWhatItCannotWrite) {
    OGH_DATA_LOG_EXPORTER exporter;
    EXPECT_FALSE(exporter.create_vector_database(log, OGH_DATA_LOG_TABLE, 0)); // no data yet
    EXPECT_FALSE(exporter.create_vector_database(nullptr, OGH_DATA_LOG_TABLE, 0));
    EXPECT_FALSE(exporter.export_file(path.c_str()));
    log->translate_bit_stream(u"10110100", 4, 1, false);
    // Four samples at this interval span about twice what a long long can hold.
    constexpr long long TOO_LONG = std::numeric_limits<long long>::max() / 2;
    EXPECT_FALSE(exporter.create_vector_database(log, OGH_DATA_LOG_TABLE, TOO_LONG));
    EXPECT_FALSE(
        exporter.create_vector_database(log, static_cast<OGH_DATA_LOG_EXPORTER_OUTPUT_FORMAT>(3), 0));
    // An accepted log isn't enough: the file itself can still fail to open.
    EXPECT_TRUE(exporter.create_vector_database(log, OGH_DATA_LOG_TABLE, 0));
    EXPECT_FALSE(exporter.export_file("/missing/folder/file"));
}

TEST(RamUsage, TakesTheFewestBlocks) {
    // With this value num_mem_blocks_used chooses the type and writes its choice back. When
    // nothing fits, it returns -1 and leaves the type as it was.
    constexpr int ANY = 6;
    const struct {
        int width, depth, type, blocks, chosen;
    } cases[] = {
        {2, 128, 0, 1, 0},        {9, 128, 0, 2, 0},
        {1, 4096, 0, 4, 0},       {33, 64, 2, 1, 2},
        {2, 128, ANY, 1, 0},      {32, 256, ANY, 1, 1},
        {64, 1024, ANY, 1, 2},    {1024, 0, ANY, 0, 0},
        {1025, 64, ANY, -1, ANY}, {1024, 1 << 30, 0, 1 << 30, 0},
        {1, 1, 3, -1, 3},
    };
    // In the case of 1024 by 2^30 the product is 2^40, too much for an int of 32 bits, while the
    // expected 2^30 blocks fit.
    OGH_RAM_USAGE_GUI usage;
    for (const auto& c : cases) {
        int type = c.type;
        EXPECT_EQ(usage.num_mem_blocks_used(c.width, c.depth, &type), c.blocks) << c.width << " " << c.depth;
        EXPECT_EQ(type, c.chosen) << c.width << " " << c.depth;
    }
    EXPECT_FALSE(usage.init_usage());
    // With this total no number of blocks can count as too many.
    EXPECT_EQ(usage.get_total_blocks(0), std::numeric_limits<int>::max());
}

} // namespace
