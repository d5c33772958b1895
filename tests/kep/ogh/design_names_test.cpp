// What a compilation lists when only a simulation knows the design.

#include <algorithm>
#include <filesystem>
#include <fstream>
#include <gtest/gtest.h>
#include <kep_ogh.h>
#include <sstream>
#include <unistd.h>

namespace {

// Each test writes a small dump and compares the list of names made from it. The file name
// contains the process number, so test programs that run at the same time don't share a dump.
class DesignNamesTest : public testing::Test {
protected:
    ~DesignNamesTest() override { std::filesystem::remove(m_dump); }

    // The paths with their flags and bounds.
    std::string list(const std::string& head, const std::string& top_entity) {
        // The tail ends the declarations and adds one value change, so a head needs only scopes
        // and variables. The unnamed stream is closed by the end of the statement, before the dump
        // is read.
        std::ofstream(m_dump) << head << " $enddefinitions $end #0 1!";
        std::stringstream names;
        const std::string reason = ogh_write_design_names(m_dump, top_entity, names);
        std::string text, kind, path, flags, left, right;
        for (std::string line; std::getline(names, line);) {
            std::istringstream(line) >> kind >> path >> flags >> left >> right;
            text += (text.empty() ? "" : " ") + path;
            // A line flagged just 100 is a scope and shows its bare path. Others show their flags
            // from the sixth character on, such as the 180 in "top|top_clk=180".
            if (flags != "100") text += '=' + flags.substr(5);
            if (flags[5] == '3') text += '(' + left + ':' + right + ')';
        }
        // A failure appends its reason, so an expected text of names alone also demands that there
        // was none.
        return text + reason;
    }

    const std::string m_dump =
        std::filesystem::temp_directory_path() / ("ogh_names_" + std::to_string(::getpid()));
};

TEST_F(DesignNamesTest, FindsTheDesign) {
    const std::string end = " $end ", up = "$upscope" + end;
    // The scope stays open, so what is appended to the text lies inside it until an "up" follows.
    // Its one clock is named after the scope and shows in the list where it came from.
    const auto open = [&](const std::string& name) {
        return "$scope module " + name + end + "$var wire 1 ! " + name + "_clk" + end;
    };
    // Here "up" closes only the task, so further scopes become children of tb. Neither the task
    // nor its register may appear in a list.
    const std::string bench = open("tb") + "$scope task reset $end $var reg 1 ! t $end " + up;
    // If a scope is called like the top entity, the list starts there, under that entity's name,
    // and leaves out the bench and its other parts. An exact match wins over one with other
    // capitals. Otherwise everything from the test bench down is listed, and an empty "top" or a
    // package beside it doesn't count as the design. Signals without a scope are put under the top
    // entity.
    const struct {
        const char* what;
        std::string head;
        const char *top_entity, *names;
    } cases[] = {
        {"called like the top entity", bench + open("model") + up + open("top"), "Top",
         "top top|top_clk=180"},
        {"in a scope with other capitals", open("TOP") + open("top"), "top", "top top|top_clk=180"},
        {"called otherwise", bench + open("dut"), "top", "tb tb|dut tb|tb_clk=180 tb|dut|dut_clk=180"},
        {"beside packages", "$scope module top $end " + up + open("pkg") + up + open("tb") + open("dut"),
         "top", "tb tb|dut tb|tb_clk=180 tb|dut|dut_clk=180"},
        {"without a scope", "$var wire 1 ! clk $end ", "top", "top top|clk=180"},
    };
    for (const auto& c : cases)
        EXPECT_EQ(list(c.head, c.top_entity), c.names) << c.what;
}

TEST_F(DesignNamesTest, ListsWhatAnAnalyzerCanCapture) {
    // In the flags, 40 marks reg and logic, 80 marks wire and integer; a leading 1 is a single bit
    // and a 3 a bus, which is followed by its bits. A width without bounds counts down to 0, so
    // two bits give (1:0). Bits declared one by one, such as a [4] and a [5], join to a bus (5:4),
    // while parts that repeat a declared whole add nothing.
    const std::pair<const char*, const char*> cases[] = {
        {"$var reg 1 ! r $end $var logic 1 ! l $end $var wire 1 ! w $end $var integer 1 ! i $end",
         "top top|i=180 top|l=140 top|r=140 top|w=180"},
        {"$var reg 2 ! a [1:0] $end $var wire 2 ! b[0:1] $end $var wire 2 ! c $end",
         "top top|a=340(1:0) top|a[0]=140 top|a[1]=140 top|b=380(0:1) top|b[0]=180 top|b[1]=180 "
         "top|c=380(1:0) top|c[0]=180 top|c[1]=180"},
        {"$var reg 1 ! a [4] $end $var reg 1 \" a [5] $end $var reg 1 ! b [0:0] $end",
         "top top|a=340(5:4) top|a[4]=140 top|a[5]=140 top|b[0]=140"},
        {"$var wire 4 ! o $end $var wire 2 ! o[0] $end $var wire 2 ! o[1] $end $var reg 2 ! m[3] [1:0] $end",
         "top top|m[3]=340(1:0) top|m[3][0]=140 top|m[3][1]=140 top|o=380(3:0) top|o[0]=180 top|o[1]=180 "
         "top|o[2]=180 top|o[3]=180"},
        {"$scope begin g[0] $end $var reg 1 ! \\a.b $end $upscope $end $scope function f $end "
         "$var reg 1 ! x $end $upscope $end",
         "top top|g[0] top|g[0]|a.b=140"},
        {"$var string 0 ! s $end $var real 64 ! r $end $var event 1 ! e $end $var parameter 8 ! p $end "
         "$var wire 0 ! n [-1:0] $end $var reg 1 ! a|b $end $var reg 9999 ! memory [9998:0] $end "
         "$var reg 1 ! a [2147483647:-2147483648] $end $var reg 1 ! clk $end $var reg 1 ! last [2147483647] "
         "$end",
         "top top|clk=140 top|last[2147483647]=140"},
    };
    // The last entry mixes what can't be captured, such as strings, events, parameters, empty
    // ranges, a name with the path separator and a range too wide for an int, with two plain bits,
    // which must survive beside them.
    for (const auto& [head, names] : cases)
        EXPECT_EQ(list(std::string("$scope module top $end ") + head, "top"), names) << head;
    std::stringstream names;
    EXPECT_EQ(ogh_write_design_names("/gone", "", names), "it can't be read");
    EXPECT_EQ(list("library ieee;", ""), "it is not a value change dump");
}

// More would exhaust the memory of those who read the names.
TEST_F(DesignNamesTest, ListsTheFirstRowsOfAMemoryAndAMillionBits) {
    std::string head = "$scope module top $end ";
    // Of the 300 rows, 256 are listed, m[0] to m[255]. Only a row has bounds and its bits have
    // none, so counting the opening parentheses counts the rows.
    for (int row = 0; row < 300; ++row)
        head += "$var reg 2 ! m[" + std::to_string(row) + "] [1:0] $end ";
    const std::string rows = list(head, "top");
    EXPECT_EQ(std::ranges::count(rows, '('), 256);
    EXPECT_NE(rows.find("m[255]="), rows.npos);

    // The limit is about how many rows there are and not about their numbers: two rows stay,
    // though both indexes are above 255.
    const std::string registers = list("$scope module top $end $var reg 2 ! csr[768] [1:0] $end "
                                       "$var reg 2 ! csr[1024] [1:0] $end ",
                                       "top");
    EXPECT_NE(registers.find("csr[1024]="), registers.npos) << "a few chosen rows";

    // A thousand wires of 1000 bits are exactly a million, and the memory rows still in head take
    // the total over the limit.
    for (int i = 0; i < 1000; ++i)
        head += "$var wire 1000 ! v" + std::to_string(i) + " $end ";
    std::ofstream(m_dump) << head << "$enddefinitions $end #0 1!";
    std::ostringstream names;
    // The message names a file beside the dump, called like it with ".names" added, in which the
    // user can choose the signals.
    const std::string list_name = std::filesystem::path(m_dump).filename().string() + ".names";
    EXPECT_EQ(ogh_write_design_names(m_dump, "top", names),
              "it has more than a million bits; \"" + list_name + "\" can list those that you need");
}

} // namespace
