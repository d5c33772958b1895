// Which scope of a simulation is the design, whatever test bench is around it.

#include <filesystem>
#include <fstream>
#include <gtest/gtest.h>
#include <ogh_value_change_dump.h>
#include <sstream>
#include <unistd.h>
#include <vector>

namespace {

// The default iterator in the braces marks the end of the stream, so the words are split at white
// space and an empty text gives an empty vector.
std::vector<std::string> split(const std::string& words) {
    std::istringstream text(words);
    return {std::istream_iterator<std::string>(text), {}};
}

// Captures "tb{ clk top{ clk a !b } }", two scopes with their signals and a parameter. Gives the wires'
// sources, and the place.
std::string capture(const std::string& simulation, const std::string& design_names, const std::string& root,
                    const std::string& wires) {
    // The head gets the declarations and values the changes. The vector signals holds the full
    // path of each signal at the index that is also its identifier in the dump, which is how a
    // captured change is traced back to its source.
    std::ostringstream head, values;
    std::vector<std::string> signals;
    std::string path;
    for (const std::string& word : split(simulation)) {
        if (word == "}") {
            // Cuts off the last scope but keeps the separator before it: "tb|top|" becomes "tb|".
            // For "tb|" the search finds nothing, and npos + 1 is 0, which leaves the path empty.
            path.resize(path.rfind('|', path.size() - 2) + 1);
            head << "$upscope $end ";
        } else if (word.ends_with('{')) {
            path += word.substr(0, word.size() - 1) + '|';
            head << "$scope module " << word.substr(0, word.size() - 1) << " $end ";
        } else if (word[0] == '!') {
            // A parameter is declared but gets no index and no changes, so a wire that were
            // connected to it could not be traced to a signal.
            head << "$var parameter 1 p " << word.substr(1) << " $end ";
        } else {
            // All clocks share the identifier k and tick together, whichever scope they are in.
            // They are not entered as signals; names such as "ck" and "clock" are, so a scope with
            // one of those has no clock that the analyzer knows.
            const bool is_clock = word == "clk" || word == "CLK";
            head << "$var wire 1 " << (is_clock ? "k" : std::to_string(signals.size())) << ' ' << word
                 << " $end ";
            if (!is_clock) signals.push_back(path + word);
        }
    }
    // Each signal rises in the cycle of its number, or at twice that time.
    for (std::size_t i = 0; i <= signals.size(); ++i) {
        values << '#' << 2 * i << " 0k ";
        if (i < signals.size()) values << '1' << i << ' ';
        values << '#' << 2 * i + 1 << " 1k ";
    }
    const std::string dump =
        std::filesystem::temp_directory_path() / ("ogh_scope_" + std::to_string(::getpid()));
    // The stream has to be closed before the reader opens the file, which the end of this
    // statement does.
    std::ofstream(dump) << head.str() << "$enddefinitions $end " << values.str();
    std::vector<OGH_VALUE_CHANGE_DUMP::ANALYZER> analyzers(1);
    analyzers[0].clock = "clk";
    analyzers[0].wires = split(wires);
    OGH_VALUE_CHANGE_DUMP reader;
    std::string text = reader.read(dump, &analyzers, split(design_names), root);
    // The dump is removed before the early return, so a failed read leaves no file behind either.
    // A text from the reader is an error and becomes the whole result.
    std::filesystem::remove(dump);
    if (!text.empty()) return text;
    // With a clock, changes are numbered by cycle, without one by time, which is twice as large.
    // Signal 1 is found at 1 or at 2, and dividing the latter by two gives the same index.
    const bool has_clock = reader.get_missing_clocks().empty();
    for (const std::vector<std::uint32_t>& changes : analyzers[0].changes)
        text += (changes.empty() ? "-" : signals.at(changes[0] / (has_clock ? 1 : 2))) + ' ';
    text += (reader.get_detour().empty() ? "in " : "not in the design but in ") + reader.get_place();
    // These are clocks from outside the chosen scope, given with the place they were found in.
    for (const std::string& clock : reader.get_outer_clocks())
        text += " with " + clock;
    // Who does what the detour says has that instance for the design.
    const std::string command = "TOP_ENTITY ", detour = reader.get_detour();
    const std::size_t begin = detour.find(command);
    // The detour ends with the proposed instance, so all the text after the command is its name.
    // Without the command the root stays and nothing is repeated.
    const std::string instance = begin != detour.npos ? detour.substr(begin + command.size()) : root;
    if (instance != root) {
        // Captures the same simulation again with the proposed instance as the root, which must
        // now count as the design. The call is made only for a different root, so it ends once the
        // advice changes nothing.
        EXPECT_EQ(capture(simulation, design_names, instance, wires).find("not in"), text.npos) << detour;
    }
    return text + (has_clock ? "" : " without clock");
}

TEST(DesignScope, IsFoundByTheNamesOfTheDesign) {
    // The names are relative to the design, so "u1|count" is a signal in its part u1, while the
    // captured sources are full paths. In the first case busy, total and count have the indexes 0
    // to 2. The wire busy changes in cycle 0 and is traced to "tb|top|busy"; the wire count gives
    // "-", because the design has no such signal at its own level and the one in u1 must not stand
    // in for it.
    const struct {
        const char *what, *simulation, *names, *root, *wires, *captured;
    } cases[] = {
        {"a part has the signal that the design has lost", "tb{ clk top{ clk busy total u1{ clk count } } }",
         "clk busy total u1|clk u1|count", "top", "busy count", "tb|top|busy - in \"tb|top\""},
        {"a part has the clock", "tb{ top{ ck a u1{ clk a } } }", "ck a u1|clk u1|a", "top", "a",
         "tb|top|a in \"tb|top\" without clock"},
        {"only the ports are listed, which a part has, too", "top{ clk count busy u1{ clk count } }",
         "clk count", "top", "count", "top|count in \"top\""},
        {"also as a part of the same name", "tb{ top{ clk a top{ clk a } } }", "clk a", "top", "a",
         "tb|top|a in \"tb|top\""},
        {"the test bench has all names", "tb{ clk a dut{ clk a } }", "clk a", "top", "a",
         "tb|dut|a in \"tb|dut\""},
        {"the test bench calls the design otherwise", "tb{ clk a dut{ clk a b } }", "clk a b", "top", "a b",
         "tb|dut|a tb|dut|b in \"tb|dut\""},
        {"a simulator's scope is around the design", "TOP{ clk a top{ clk a } }", "clk a", "top", "a",
         "TOP|top|a in \"TOP|top\""},
        {"a part is called like the root", "tb{ clk a dut{ clk a b top{ clk a } } }", "clk a b top|clk top|a",
         "top", "a", "tb|dut|a in \"tb|dut\""},
        {"the part has all that is listed", "tb{ dut{ clk a b top{ clk a } } }", "clk a", "top", "a b",
         "tb|dut|a tb|dut|b in \"tb|dut\""},
        {"there are two alike", "tb{ left{ clk a } right{ clk a } }", "clk a", "Right", "a",
         "tb|right|a in \"tb|right\""},
        {"the test bench passed for the design", "tb{ clk a dut{ clk a u1{ a } } }", "clk a u1|a", "top",
         "dut|a top:dut|part:u1|a dut|b", "tb|dut|a tb|dut|u1|a - in \"tb|dut\""},
        {"the design has none of the signals", "tb{ clk top{ clk x } model{ clk a b } other{ a } }", "clk x",
         "top", "a b", "tb|model|a tb|model|b not in the design but in \"tb|model\""},
        {"no scope is around the signals", "clk a u1{ clk a }", "clk a u1|clk u1|a", "top", "a",
         "a in its outermost level"},
        {"capitals", "TB{ TOP{ CLK A } }", "clk a", "top", "a", "TB|TOP|A in \"TB|TOP\""},
        {"capitals that the test bench doesn't have", "tb{ clk a DUT{ CLK A B } }", "clk a b", "top", "a b",
         "tb|DUT|A tb|DUT|B in \"tb|DUT\""},
        {"names that differ in capitals only", "tb{ top{ clk u1{ a A } U1{ a A } } }", "clk", "top",
         "u1|a u1|A", "tb|top|u1|a tb|top|u1|A in \"tb|top\""},
        {"nothing but the test bench is in a simulator's scope", "TOP{ tb{ clk a dut{ clk a } } }", "clk a",
         "top", "a", "TOP|tb|dut|a in \"TOP|tb|dut\""},
        {"a block is around the design", "tb{ clk a block{ dut{ clk a } } }", "clk a", "top", "a",
         "tb|block|dut|a in \"tb|block|dut\""},
        {"the test bench has its clock", "tb{ clk TOP{ clock a } model{ clk } }", "clock a", "top", "a",
         "tb|TOP|a in \"tb|TOP\" with clk in \"tb\""},
        {"nothing fits", "tb{ clk top{ clk x } }", "clk x", "top", "a",
         "it has none of the analyzer's signals"},
    };
    // Failures name the case. One that proposes another instance runs capture twice, and a
    // mismatch in the second run is reported with the detour.
    for (const auto& c : cases)
        EXPECT_EQ(capture(c.simulation, c.names, c.root, c.wires), c.captured) << c.what;
}

// The simulation gave the names: those of the scope that is called like the top entity, or of everything.
TEST(DesignScope, IsTheOneThatTheSimulationHasNamed) {
    // A scope that is called like the top entity is kept even if a wire is missing there: with "a
    // count", the test bench has both, yet count gives "-" and a comes from "tb|top". Without such
    // a scope, the one that has more of the wires is taken. For "a b c", a bench with a and b wins
    // over an instance with only c, but an instance with a and b wins over a bench with only a,
    // and the result then says that it is not in the design.
    const struct {
        const char *what, *simulation, *top_entity, *wires, *captured;
    } cases[] = {
        {"a part has the signal that the design has lost", "tb{ clk top{ clk busy total u1{ clk count } } }",
         "top", "busy count", "tb|top|busy - in \"tb|top\""},
        {"the test bench has it", "tb{ clk a count top{ clk a } }", "top", "a count",
         "tb|top|a - in \"tb|top\""},
        {"a part has the clock", "tb{ top{ ck a u1{ clk a } } }", "top", "a",
         "tb|top|a in \"tb|top\" without clock"},
        {"a simulator's scope is around the design", "TOP{ clk a top{ clk a } }", "top", "a",
         "TOP|top|a in \"TOP|top\""},
        {"there are two alike", "tb{ top{ clk a } model{ top{ clk a } } }", "top", "a",
         "tb|top|a in \"tb|top\""},
        {"the test bench passes for the design", "tb{ clk a dut{ clk a b } }", "top", "a dut|a c",
         "tb|a tb|dut|a - in \"tb\""},
        {"it has none of the signals", "tb{ clk dut{ clk a } }", "top", "a",
         "tb|dut|a not in the design but in \"tb|dut\""},
        {"it has some of them, too", "tb{ clk a dut{ clk a b u1{ c } } }", "top", "a b u1|c",
         "tb|dut|a tb|dut|b tb|dut|u1|c not in the design but in \"tb|dut\""},
        {"it has all but one that is lost", "tb{ clk a b dut{ clk c } }", "top", "a b c",
         "tb|a tb|b - in \"tb\""},
        {"an instance has all but one that is lost", "tb{ clk a dut{ clk a b } }", "top", "a b c",
         "tb|dut|a tb|dut|b - not in the design but in \"tb|dut\""},
        {"the instance calls the clock otherwise", "tb{ clk a dut{ ck a b } }", "top", "a b",
         "tb|dut|a tb|dut|b not in the design but in \"tb|dut\" with clk in \"tb\""},
        {"the instance has capitals", "tb{ clk a DUT{ CLK A B } }", "top", "a b",
         "tb|DUT|A tb|DUT|B not in the design but in \"tb|DUT\""},
        {"another instance has its name", "tb{ clk model{ dut{ clk b } } dut{ clk a } }", "top", "a",
         "tb|dut|a not in the design but in \"tb|dut\""},
        {"a parameter is called like the signal", "tb{ clk top{ clk !a } }", "top", "a",
         "it has none of the analyzer's signals"},
        {"it passed for the design", "tb{ clk a dut{ clk a } }", "dut", "dut|a", "tb|dut|a in \"tb|dut\""},
        {"no scope is around the signals", "clk a u1{ clk b }", "top", "a b", "a - in its outermost level"},
    };
    // No design names are passed, so the choice rests on the top entity, the wires and the scopes
    // of the dump.
    for (const auto& c : cases)
        EXPECT_EQ(capture(c.simulation, "", c.top_entity, c.wires), c.captured) << c.what;
}

} // namespace
