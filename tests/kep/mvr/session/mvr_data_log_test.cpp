/*
 * Checks how a data log stores, hands out and saves captured samples. The tests build a small
 * session, mostly with LOG_FILE, and many of them feed samples through start_acquisition,
 * translate_bit_stream and end_acquisition, then compare bits, ranges and the saved XML. Samples
 * are text, one character per wire, sample after sample, so wire w of sample s stands at s * width
 * + w. A log's saved text can be read into a new LOG_FILE, which gives several tests a round trip.
 * Others deal with names, removal, memory use and worker threads that share a log and its document
 * with a reader.
 */
#include "signal_set_file.h"

#include "mvr_data_held_log.h"
#include "mvr_data_static_plugin_mnemonics.h"
#include "mvr_xml_writer.h"

#include <zyl_tst.h>

#include <algorithm>
#include <bit>
#include <chrono>
#include <climits>
#include <fstream>
#include <random>
#include <sstream>
#include <thread>

using testing::ElementsAre;
using testing::HasSubstr;
using testing::Not;

namespace {

// Uses the same wires w0, w1 and so on as trigger and as data inputs. The settings are pasted
// straight after the trigger's name and so need a leading space. The text has to end with the
// trigger's "/>", which with_log() looks for.
std::string make_signals(int width, const char* settings = "") {
    std::string wires;
    for (int i = 0; i < width; ++i)
        wires += "<wire name=\"w" + std::to_string(i) + "\" tap_mode=\"advanced\"/>";
    return "<config sample_depth=\"1024\"/><presentation><data_view/><setup_view/></presentation><signal_vec>"
           "<trigger_input_vec>" +
           wires + "</trigger_input_vec><data_input_vec>" + wires +
           "</data_input_vec></signal_vec><trigger name=\"t\"" + settings + "/>";
}

// A trigger with one log, whose element may be given as text.
struct LOG_FILE : SIGNAL_SET_FILE {
    // Here the log is created by a call and starts without a capture.
    explicit LOG_FILE(int width, int version = 6, const char* settings = "")
        : SIGNAL_SET_FILE(make_signals(width, settings), std::to_string(version))
        , trigger(set->get_trigger_at(0))
        , log(trigger->create_log("log", false)) {}

    // A text as second argument picks this constructor, which reads the log from the file. log is
    // the trigger's first one; further ones have to be reached through trigger.
    LOG_FILE(int width, const std::string& log_element, const std::string& session_elements = "")
        : SIGNAL_SET_FILE(with_log(make_signals(width), log_element), "6", session_elements)
        , trigger(set->get_trigger_at(0))
        , log(trigger->get_log_at(0)) {}

    // The last "/>" belongs to the trigger; replacing it turns the empty element into one that
    // encloses the log.
    static std::string with_log(std::string signals, const std::string& log) {
        const std::size_t end = signals.rfind("/>");
        return signals.replace(end, 2, ">" + log + "</trigger>");
    }

    // Returns the document's first log element without its end tag, or an empty text if there is
    // none. A caller that wants to read it again appends the end tag.
    std::string get_log_text() const {
        const std::string text = to_xml();
        const std::size_t start = text.find("<log");
        return start == std::string::npos ? "" : text.substr(start, text.find("</log>") - start);
    }

    // Stands before log because members are initialized in the order of declaration and both
    // constructors get log from trigger.
    MVR_DATA_TRIGGER* trigger;
    MVR_DATA_LOG* log;
};

// Runs one whole capture. samples needs depth characters per wire, and a null status picks the
// overload without marks. A failing ASSERT leaves just this function, not the test that calls it.
void acquire(MVR_DATA_LOG* log, const std::u16string& samples, const char16_t* status, int depth,
             int position) {
    ASSERT_TRUE(log->start_acquisition());
    if (status)
        log->translate_bit_stream(samples.c_str(), status, depth, position, false);
    else
        log->translate_bit_stream(samples.c_str(), depth, position, false);
    ASSERT_TRUE(log->end_acquisition());
}

} // namespace

TEST(DataLog, HandsOutWhatWasAcquired) {
    const LOG_FILE file(2);
    MVR_DATA_LOG* log = file.log;
    EXPECT_FALSE(log->is_data_available(true));
    EXPECT_FALSE(log->end_acquisition());
    // The samples are 01, 11, 10 and 00, so wire 0 reads 0110 and wire 1 reads 1100. In the
    // status, B marks a break before the sample, T a trigger, and U both.
    acquire(log, u"01111000", u"1BTU", 4, 2);
    EXPECT_TRUE(log->is_data_available(true));
    // Until post-processing has ended, data is available just to callers who pass true.
    EXPECT_FALSE(log->is_data_available(false));
    log->end_post_acq_processing();
    EXPECT_TRUE(log->is_data_available(false));

    bool wires[2][4];
    EXPECT_EQ(log->get_wire_bits(0, 0, 4, wires[0]), 4);
    // The result is the number of bits there were: 4 of the 100 asked for, then 1 from sample 3
    // and 0 from sample 4.
    EXPECT_EQ(log->get_wire_bits(1, 0, 100, wires[1]), 4);
    EXPECT_THAT(wires[0], ElementsAre(false, true, true, false));
    EXPECT_THAT(wires[1], ElementsAre(true, true, false, false));
    EXPECT_EQ(log->get_wire_bits(1, 3, 4, wires[1]), 1);
    EXPECT_EQ(log->get_wire_bits(1, 4, 4, wires[1]), 0);
    EXPECT_TRUE(log->get_bit(0, 1));
    EXPECT_FALSE(log->get_bit(1, 2));
    EXPECT_FALSE(log->is_bit_trigger(0));
    EXPECT_TRUE(log->is_bit_trigger(2));
    EXPECT_TRUE(log->is_break_previous(1));
    EXPECT_TRUE(log->is_break_previous(3) && log->is_bit_trigger(3));
    EXPECT_FALSE(log->is_bit_valid(4));
    EXPECT_THAT(file.get_log_text(),
                HasSubstr("<data name=\"log\" power_up_mode=\"false\" sample_depth=\"4\" "
                          "trigger_position=\"2\">01111000</data>"));
}

TEST(DataLog, DecodesEveryShape) {
    std::minstd_rand random(1);
    // Several sizes lie just below, at or just above a multiple of 64, the width of the words that
    // get_wire_words hands out.
    const std::pair<int, int> shapes[] = {{1, 1},    {1, 200},    {63, 64},   {64, 63},
                                          {65, 129}, {130, 1024}, {3000, 700}};
    for (const auto& [width, depth] : shapes) {
        const LOG_FILE file(width);
        std::u16string text(std::size_t(width) * depth, u'0');
        for (char16_t& c : text)
            c = u"01x1"[random() % 4]; // anything but 1 is 0
        acquire(file.log, text, nullptr, depth, -1);
        // The saved text reads the same, in the pieces in which it comes back.
        const LOG_FILE read(width, file.get_log_text() + "</log>");
        for (const MVR_DATA_LOG* log : {file.log, read.log}) {
            ASSERT_EQ(log->get_data_sample_depth(), depth);
            // Counted instead of expected bit by bit, because the last shape alone has 2100000
            // bits.
            int wrong = 0;
            for (int wire = 0; wire < width; ++wire) {
                auto bits = std::make_unique<bool[]>(depth);
                log->get_wire_bits(wire, 0, depth, bits.get());
                for (int sample = 0; sample < depth; ++sample)
                    wrong += bits[sample] != (text[std::size_t(sample) * width + wire] == u'1');
            }
            EXPECT_EQ(wrong, 0) << width << " wires, " << depth << " samples";
            EXPECT_EQ(log->get_bit(width - 1, depth - 1), text.back() == u'1');
        }
    }
}

TEST(DataLog, HandsOutRangesAsWords) {
    constexpr int DEPTH = 200;
    const LOG_FILE file(3);
    std::minstd_rand random(1);
    std::u16string text(3 * DEPTH, u'0'), status(DEPTH - 10, u'0'); // the last samples have no mark
    for (char16_t& c : text)
        c = u"01"[random() % 2];
    for (char16_t& c : status)
        c = u"01TBU"[random() % 5];
    // The pairs are a first sample and a count. Beside ranges that cross words there are empty,
    // negative and overlong ones: 150 with 99 finds 50 samples, and INT_MAX with 100 would
    // overflow if the end were computed as a sum.
    const std::pair<int, int> ranges[] = {
        {0, DEPTH},  {0, 64}, {64, 128}, {1, 64}, {63, 130}, {130, 70}, {199, 1},       {150, 99},
        {DEPTH, 65}, {-1, 5}, {5, 0},    {5, -9}, {0, 1},    {7, 400},  {INT_MAX, 100}, {3, 65}};
    // Sample i of a range is bit i % 64 of word i / 64, counted from the lowest bit: sample 130 is
    // bit 2 of word 2.
    const auto is_set = [](const std::vector<std::uint64_t>& words, int i) {
        return words[i / 64] >> i % 64 & 1;
    };
    for (const bool has_status : {true, false}) {
        acquire(file.log, text, has_status ? status.c_str() : nullptr, DEPTH, -1);
        for (const auto& [first, count] : ranges) {
            const std::string range = std::to_string(first) + ", " + std::to_string(count);
            const int found = first < 0 || first >= DEPTH ? 0 : std::clamp(count, 0, DEPTH - first);
            // Room for the range plus one guard word: a count of 65 needs two words and gets
            // three, and a count of -9 gets just the guard. Filling with ones also shows whether
            // the bits behind the last sample found are cleared.
            std::vector<std::uint64_t> words(std::max(0, count + 63) / 64 + 1, ~std::uint64_t(0));
            EXPECT_EQ(file.log->get_wire_words(1, first, count, words.data()), found) << range;
            EXPECT_EQ(words.back(), ~std::uint64_t(0)) << range; // nothing behind the range is written
            for (int i = 0; i < count; ++i)
                EXPECT_EQ(is_set(words, i), i < found && file.log->get_bit(1, first + i))
                    << range << ": " << i;

            const MVR_DATA_LOG_MARKS marks = file.log->get_marks(first, count);
            ASSERT_EQ(marks.count, found) << range;
            for (int i = 0; i < found; ++i) {
                EXPECT_EQ(is_set(marks.valid, i), file.log->is_bit_valid(first + i)) << range << ": " << i;
                EXPECT_EQ(is_set(marks.triggers, i), file.log->is_bit_trigger(first + i))
                    << range << ": " << i;
                EXPECT_EQ(is_set(marks.breaks, i), file.log->is_break_previous(first + i))
                    << range << ": " << i;
            }
        }
    }
    std::uint64_t word = 1;
    file.log->get_wire_words(3, 0, 64, &word); // no such wire
    EXPECT_EQ(word, 0u);
    // The 200 samples end 8 bits into the fourth word; shifting those out must leave nothing.
    EXPECT_EQ(file.log->get_marks(0, INT_MAX).valid.back() >> DEPTH % 64, 0u);
}

TEST(DataLog, KeepsNothingOfAnEarlierRun) {
    const LOG_FILE file(2, 4, " trigger_type=\"segmented\" segment_size=\"2\"");
    ASSERT_TRUE(file.trigger->is_segment_enabled(false));
    MVR_DATA_SIGNAL_WIRE* wire = file.set->get_data_wire_at(1);
    wire->set_connection_status(false);
    // Repeated after a wire's status changes and before the next capture, whose saved text records
    // the unconnected ports.
    file.set->create_signal_connections();
    acquire(file.log, u"01111000", u"T1T1", 4, 0);
    EXPECT_EQ(file.log->get_data_segment_size(), 2);
    // A segmented capture is saved without a trigger position, even though 0 was passed.
    EXPECT_THAT(file.get_log_text(), Not(HasSubstr("trigger_position")));
    EXPECT_THAT(file.get_log_text(), HasSubstr("unconnected_ports=\"10\""));
    EXPECT_FALSE(file.log->get_connection_status(1));

    wire->set_connection_status(true);
    file.set->create_signal_connections();
    // The second capture differs from the first in type, depth, connections and status, so
    // leftovers would show below.
    file.trigger->set_trigger_type(MVR_TTYPE_CIRCULAR, false);
    acquire(file.log, u"1111", nullptr, 2, 1);
    EXPECT_EQ(file.log->get_data_segment_size(), 0);
    EXPECT_TRUE(file.log->get_connection_status(1));
    EXPECT_FALSE(file.log->get_connection_status(2));
    EXPECT_TRUE(file.log->is_bit_valid(0));
    EXPECT_FALSE(file.log->is_bit_trigger(0));
    // Spelled out from the data element to the empty extradata, so that a leftover attribute in
    // between would break the match.
    EXPECT_THAT(
        file.get_log_text(),
        HasSubstr("<data name=\"log\" power_up_mode=\"false\" sample_depth=\"2\" trigger_position=\"1\">1111"
                  "</data>\n      <extradata/>"));

    // A capture without samples still counts as data; reading a bit from it gives false.
    acquire(file.log, u"", nullptr, 0, -1);
    EXPECT_TRUE(file.log->is_data_available(true));
    EXPECT_FALSE(file.log->get_bit(0, 0));
}

TEST(DataLog, ReadsDamagedFiles) {
    // Each case has a log element and the depth and trigger position expected from it. Negative
    // numbers become 0 or -1. The depth of 2000000000 comes out as 1024, the depth in the
    // configuration, which puts the position 1999999999 out of range and makes it -1.
    struct {
        const char* element;
        int depth;
        int position;
    } const cases[] = {
        {"<log/>", 0, 0},
        {"<log><extradata>1</extradata></log>", 0, 0},
        {"<log><data sample_depth=\"-7\" trigger_position=\"-9\" segment_size=\"-1\">1111</data></log>", 0,
         -1},
        {"<log><data sample_depth=\"2000000000\" "
         "trigger_position=\"1999999999\">111</data><extradata>1</extradata>"
         "<state_mode_data last_state=\"-1\"><flags flag_count=\"99999\">101</flags><counters "
         "counter_count=\"9999999\">"
         "<counter_value value=\"5\"/><counter_value/></counters></state_mode_data></log>",
         1024, -1},
        {"<log><data sample_depth=\"3\" trigger_position=\"2\">111<!--x-->1</data><state_mode_data/></log>",
         3, 2},
    };
    for (const auto& [element, depth, position] : cases) {
        const LOG_FILE file(2, element);
        ASSERT_NE(file.log, nullptr) << element;
        EXPECT_EQ(file.log->get_data_sample_depth(), depth) << element;
        EXPECT_EQ(file.log->get_data_trigger_position(), position) << element;
        EXPECT_EQ(file.log->get_data_segment_size(), 0);
        // With two wires this bit is the fourth character. Either the depth is 0, or there is no
        // such character, or it stands behind the XML comment, and the bit reads as false.
        EXPECT_FALSE(file.log->get_bit(1, 1));
        EXPECT_FALSE(file.log->get_bit(1, 1999999999));
        EXPECT_FALSE(file.log->get_bit(-1, -1));
        // The claimed counts are not believed: 99999 flags become 1024, and the counters become
        // the two whose elements are there.
        EXPECT_EQ(file.log->get_number_flags(), depth == 1024 ? 1024 : 0);
        EXPECT_EQ(file.log->get_number_counters(), depth == 1024 ? 2 : 0);
        EXPECT_STRNE(file.log->get_name(), "");
        // What comes later is part of the document.
        file.log->set_number_flags(1);
        acquire(file.log, u"0011", nullptr, 2, 0);
        EXPECT_TRUE(file.log->write_to_dom());
        EXPECT_THAT(file.get_log_text(), HasSubstr(">0011</data>"));
        // First and last match are the same place, so write_to_dom() left a single element even
        // where the file already had one.
        EXPECT_EQ(file.get_log_text().find("<state_mode_data"),
                  file.get_log_text().rfind("<state_mode_data"));
        file.log->remove();
        EXPECT_EQ(file.get_log_text(), "");
    }
}

// As a merge leaves them that takes the lines of both sides.
TEST(DataLog, TellsOfASecondCaptureInOneLog) {
    // Has to exist before the file is read, since the messages are posted while LOG_FILE is being
    // constructed.
    const POSTED_MESSAGES messages;
    const LOG_FILE file(1, "<log><data name=\"mine\" sample_depth=\"1\">1</data><extradata/>"
                           "<data name=\"theirs\" sample_depth=\"1\">0</data><extradata/></log>");
    EXPECT_STREQ(file.log->get_name(), "mine");
    EXPECT_THAT(
        messages.texts,
        ElementsAre("Data log \"mine\" in Wendrak II File contains a second capture \"theirs\" -- only "
                    "the first one is shown"));
}

// As a merge leaves it when one side captured and the other one changed the signals.
TEST(DataLog, KeepsSamplesOfOtherSignalsUnseen) {
    // Eight characters at a depth of 4 make two signals, whereas the set below has three and would
    // need twelve.
    const std::string element =
        "<log><data global_temp=\"1\" name=\"mine\" sample_depth=\"4\">01101100</data></log>";
    const POSTED_MESSAGES messages;
    const LOG_FILE file(3, element);
    ASSERT_NE(file.log, nullptr) << "the next capture must not replace it";
    EXPECT_FALSE(file.log->is_data_available(true));
    EXPECT_THAT(messages.texts,
                ElementsAre(HasSubstr("\"mine\" in Wendrak II File has samples of 2 signals instead of 3")));
    EXPECT_THAT(file.get_log_text(), HasSubstr(">01101100</data>"));
    // Read with two signals the same text is usable again, so the samples survived in the
    // document.
    EXPECT_TRUE(LOG_FILE(2, file.get_log_text() + "</log>").log->is_data_available(true));
}

TEST(DataLog, CopiesNoMoreSamplesThanThereAre) {
    // Claims 1073741824 samples but brings a single one. A copy that went by the claimed depth
    // would do far more work than the text calls for.
    const SIGNAL_SET_FILE file("<config sample_depth=\"1073741824\"/><signal_vec><data_input_vec>"
                               "<wire name=\"a\"/></data_input_vec></signal_vec><trigger name=\"t\"><log>"
                               "<data name=\"l\" sample_depth=\"1073741824\">1</data></log></trigger>");
    MVR_DATA_SIGNAL_SET* other = file.set->get_instance()->create_signal_set("other", false);
    // Wire a has index 0 in the source and 1 here, and the samples follow the name. b has no
    // source and reads as false.
    for (const char* name : {"b", "a"})
        other->append(other->create_wire(name, MVR_WTYPE_DATA, MVR_MTYPE_CLASSIC_TAP, true, nullptr, false),
                      true);
    MVR_DATA_LOG* copy = other->create_trigger("t", false)->create_log("l", false);
    copy->copy_data(file.set->get_trigger_at(0)->get_log_at(0));
    EXPECT_FALSE(copy->get_bit(0, 0));
    EXPECT_TRUE(copy->get_bit(1, 0));
    EXPECT_FALSE(copy->get_bit(1, 1));
}

TEST(DataLog, IndentationIsNoData) {
    const LOG_FILE file(2, "<log>\n<data sample_depth=\"2\">\n  <data>0110</data>\n</data>"
                           "<extradata>\n</extradata></log>");
    EXPECT_FALSE(file.log->is_data_available(true));
    EXPECT_TRUE(file.log->is_bit_valid(1));
    // Old files have the samples one element further down; a copy finds them.
    MVR_DATA_LOG* copy = file.trigger->create_log("copy", false);
    copy->copy_data(file.log);
    // 0110 is sample 01 and then 10, so wire 1 is set in the first and wire 0 in the second.
    EXPECT_TRUE(copy->get_bit(1, 0));
    EXPECT_TRUE(copy->get_bit(0, 1));
    EXPECT_FALSE(copy->get_bit(1, 1));
}

TEST(DataLog, KeepsStateMachineData) {
    const LOG_FILE file(1);
    // No state machine data exists yet, so write_to_dom() has nothing to write and returns false.
    file.log->set_number_flags(0);
    EXPECT_FALSE(file.log->write_to_dom());
    // The numbers come before the values, which are set by an index below them.
    file.log->set_number_flags(3);
    file.log->set_number_counters(2);
    file.log->set_flag_value(1, true);
    file.log->set_counter_value(1, -4);
    file.log->set_state_value(6);
    EXPECT_TRUE(file.log->write_to_dom());
    EXPECT_TRUE(file.log->write_to_dom()); // replaces
    const LOG_FILE read(1, file.get_log_text() + "</log>");
    EXPECT_EQ(read.log->get_number_flags(), 3);
    EXPECT_TRUE(read.log->get_flag_value(1));
    EXPECT_FALSE(read.log->get_flag_value(2));
    EXPECT_EQ(read.log->get_number_counters(), 2);
    EXPECT_EQ(read.log->get_counter_value(1), -4);
    EXPECT_EQ(read.log->get_state_value(), 6);
}

TEST(DataLog, ProcessingBelongsToOneAcquisition) {
    const LOG_FILE file(1);
    MVR_DATA_LOG* log = file.log;
    acquire(log, u"1", nullptr, 1, -1);
    // Processing is ended by the number of its acquisition. Late work on the first one therefore
    // cannot mark the second as processed, whether that is still running or has already ended.
    const unsigned first = log->get_acquisition();
    log->start_acquisition(); // while the editor still processes the first
    // A start is refused while an acquisition is running.
    EXPECT_FALSE(log->start_acquisition());
    log->end_post_acq_processing(first);
    EXPECT_FALSE(log->is_post_acq_data_processed());
    log->end_acquisition();
    log->end_post_acq_processing(first);
    EXPECT_FALSE(log->is_post_acq_data_processed());
    log->end_post_acq_processing(log->get_acquisition());
    EXPECT_TRUE(log->is_post_acq_data_processed());
}

TEST(DataLog, TemporaryLogsStayOutOfTheNameMap) {
    const LOG_FILE file(1);
    MVR_DATA_LOG* temporary = file.trigger->create_log("temp", true);
    // Names are unique across both kinds: a temporary log cannot take a regular one's name, nor
    // the other way round below.
    EXPECT_FALSE(temporary->set_name("log"));
    EXPECT_TRUE(temporary->set_name("renamed"));
    EXPECT_FALSE(file.log->set_name("renamed"));
    // "temp" is free again since the temporary log was renamed. Removing that log must not take
    // along the entry that "temp" has from here on.
    EXPECT_TRUE(file.log->set_name("temp"));
    EXPECT_EQ(file.trigger->find_log("renamed"), temporary);
    EXPECT_EQ(file.trigger->find_log("temp"), file.log);
    temporary->remove();
    EXPECT_EQ(file.trigger->get_global_log(), nullptr);
    EXPECT_EQ(file.trigger->find_log("renamed"), nullptr);
    EXPECT_EQ(file.trigger->find_log("temp"), file.log);

    MVR_DATA_LOG* other = file.trigger->create_log("other", false);
    EXPECT_FALSE(other->set_name("temp"));
    EXPECT_FALSE(other->set_name(""));
    EXPECT_TRUE(other->set_name(other->get_name()));
    EXPECT_EQ(file.trigger->find_log("other"), other);
}

TEST(DataLog, ATemporaryLogIsFoundThoughItsFileGivesItTheNameOfAnother) {
    const LOG_FILE file(1, "<log><data name=\"log\">1</data></log>"
                           "<log><data global_temp=\"1\" name=\"log\">0</data></log>");
    EXPECT_EQ(file.trigger->find_log("log"), file.log);
    ASSERT_TRUE(file.trigger->get_global_log());
    // The later log gets a number added to its name, so both can be looked up.
    EXPECT_EQ(file.trigger->find_log("log (2)"), file.trigger->get_global_log());
}

TEST(DataLog, AWorkerMayGoOnWithARemovedLog) {
    const LOG_FILE file(1);
    // Keeps the object alive through the removals below until release(); file.log is not to be
    // used after that.
    file.log->hold();
    file.log->start_acquisition();
    file.trigger->remove();
    file.set->remove();
    file.log->remove(); // for the worker, too
    EXPECT_TRUE(file.log->is_retired());
    EXPECT_TRUE(file.log->set_name("late"));
    // Trigger and set are gone by now, yet the worker's remaining calls have to go through.
    file.log->translate_bit_stream(u"1", 1, 0, false);
    EXPECT_TRUE(file.log->end_acquisition());
    file.log->release();
    EXPECT_EQ(file.session->get_instance_at(0)->get_num_signal_sets(), 0);
}

TEST(DataLog, OwnsItsStaticTables) {
    const char* const tables =
        "<static_plugin_mnemonics><table name=\"a\" width=\"1\"/><table name=\"b\" width=\"1\"/>"
        "<table name=\"c\" width=\"1\"/></static_plugin_mnemonics>";
    // Listens before the file is read. The table info holds index=table entries separated by bars.
    // Just 0=a and 2=b can be used; the entry without an index, -1, 2000000000 and the missing
    // table d cause the four messages.
    POSTED_MESSAGES messages;
    const LOG_FILE file(1,
                        "<log><data name=\"x\" sample_depth=\"1\" "
                        "static_plugin_mnemonics_table_info=\"0=a|2=b|c|-1=c|2000000000=c|3=d\">1"
                        "</data></log>",
                        tables);
    EXPECT_EQ(messages.texts.size(), 4u);
    MVR_DATA_STATIC_PLUGIN_MNEMONICS* all = file.session->get_static_plugin_mnemonics();
    EXPECT_EQ(all->get_num_tables(), 2); // nobody claimed c
    EXPECT_EQ(file.log->get_static_plugin_mnemonics_table(0), all->find_table("a"));
    // Index 1 is a gap between the two entries and 7 lies behind them; both give null.
    EXPECT_EQ(file.log->get_static_plugin_mnemonics_table(1), nullptr);
    EXPECT_EQ(file.log->get_static_plugin_mnemonics_table(7), nullptr);

    MVR_DATA_LOG* copy = file.trigger->create_log("copy", false);
    copy->copy_data(file.log);
    // The copy got its own a and b, which makes 2 + 2 tables. A removed log takes its own along,
    // so the number falls to 2 and then to 0.
    EXPECT_EQ(all->get_num_tables(), 4);
    EXPECT_NE(copy->get_static_plugin_mnemonics_table(2), file.log->get_static_plugin_mnemonics_table(2));
    EXPECT_TRUE(copy->is_data_available(false));
    EXPECT_TRUE(copy->get_bit(0, 0));
    copy->remove();
    file.log->remove();
    EXPECT_EQ(all->get_num_tables(), 0);
}

TEST(DataLog, SimulatesSamplesThatMeetTheTrigger) {
    const auto regression_mode = [](bool on) { tst_set_regtest_mode(on); };
    const MVR_DATA_TRIGGER_CONDITION conditions[] = {MVR_CTYPE_RISING_EDGE, MVR_CTYPE_FALLING_EDGE,
                                                     MVR_CTYPE_EITHER_EDGE, MVR_CTYPE_HIGH, MVR_CTYPE_LOW};
    // Of 128 samples the trigger falls on 16, 64 or 112: an eighth, a half or seven eighths of the
    // depth.
    const std::pair<MVR_DATA_TRIGGER_POSITION, int> positions[] = {
        {MVR_PTYPE_PRE, 16}, {MVR_PTYPE_CENTER, 64}, {MVR_PTYPE_POST, 112}};
    const LOG_FILE file(6);
    file.set->set_sample_depth(128);
    file.trigger->append_new_level(true);
    for (int wire = 0; wire < 5; ++wire)
        file.trigger->set_trigger_condition(wire, 0, conditions[wire], false, true);
    for (const auto& [position, sample] : positions) {
        file.trigger->set_trigger_position(position, false);
        // Switched on just around the run, so that later tests do not inherit the mode.
        regression_mode(true);
        file.log->simulate_run();
        regression_mode(false);
        EXPECT_EQ(file.log->get_data_trigger_position(), sample);
        // An edge needs the sample before it: a rising one is 0 at sample - 1 and 1 at sample. The
        // smallest position is 16, so there is such a sample.
        EXPECT_TRUE(file.log->get_bit(0, sample) && !file.log->get_bit(0, sample - 1));
        EXPECT_TRUE(!file.log->get_bit(1, sample) && file.log->get_bit(1, sample - 1));
        EXPECT_NE(file.log->get_bit(2, sample), file.log->get_bit(2, sample - 1));
        EXPECT_TRUE(file.log->get_bit(3, sample) && !file.log->get_bit(4, sample));
        EXPECT_THAT(file.get_log_text(), HasSubstr("sanity_check=\"PASS\""));
    }
    file.set->set_sample_depth(0);
    file.log->simulate_run();
    EXPECT_EQ(file.log->get_data_sample_depth(), 0);
    EXPECT_TRUE(file.log->is_data_available(true));
}

TEST(DataLog, SimulatesWhileTheTriggerIsEdited) {
    const LOG_FILE file(20);
    file.trigger->append_new_level(true);
    std::atomic<bool> is_running = true;
    std::thread worker([&] {
        for (int run = 0; run < 50; ++run)
            file.log->simulate_run();
        is_running = false;
    });
    while (is_running) {
        {
            // Held across 40 changes, so that the conditions are edited as one step. The block
            // ends before the sleep, which gives the worker its chance at the lock.
            MVR_XML_DOM_GUARD guard; // as a commit holds it
            for (const auto condition : {MVR_CTYPE_HIGH, MVR_CTYPE_DONT_CARE})
                for (int wire = 0; wire < 20; ++wire)
                    file.trigger->set_trigger_condition(wire, 0, condition, false, false);
        }
        std::this_thread::sleep_for(std::chrono::microseconds(100));
    }
    // The worker uses file and has to end before file is destroyed.
    worker.join();
    EXPECT_EQ(file.log->get_data_sample_depth(), 1024);
}

TEST(DataLog, ReportsSamplesThatDoNotMeetTheTrigger) {
    const LOG_FILE file(1);
    file.trigger->append_new_level(true);
    file.trigger->set_trigger_condition(0, 0, MVR_CTYPE_RISING_EDGE, false, true);
    tst_set_regtest_mode(true);
    // Position 4 is out of range for samples 0 to 3. Sample 1 goes from 0 to 1 and is a proper
    // rising edge, but at sample 2 the wire stays at 1, so of the two marks just index 2 is
    // reported.
    file.log->translate_bit_stream(u"0111", u"1TT1", 4, 4, false);
    tst_set_regtest_mode(false);
    EXPECT_THAT(
        file.get_log_text(),
        HasSubstr("sanity_check_failure=\"Invalid trigger position value.  Invalid sample depth range.  "
                  "Invalid trigger position value at sample index 2, \""));
}

namespace {

// The first number in statm is the size of the address space in pages, here taken as 4096 bytes
// each. It includes memory that is reserved but not in use.
long get_memory() {
    std::ifstream file("/proc/self/statm");
    long pages = 0;
    file >> pages;
    return pages * 4096;
}

} // namespace

TEST(DataLog, KeepsItsSamplesOnceWhenNobodyHoldsIt) {
#if defined(__SANITIZE_ADDRESS__) || defined(__SANITIZE_THREAD__)
    GTEST_SKIP() << "the checkers keep freed memory";
#endif
    constexpr int WIDTH = 1000;
    constexpr int DEPTH = 16384;
    constexpr int LOGS = 20;
    const LOG_FILE file(WIDTH);
    std::u16string samples(WIDTH * DEPTH, u'0');
    // Wire 2 of sample 1, the bit read back below.
    samples[WIDTH + 2] = u'1';
    const long before = get_memory();
    for (int i = 0; i < LOGS; ++i) {
        // Lives for one pass of the loop, so none of the logs is held from here when the memory is
        // measured.
        const MVR_DATA_HELD_LOG log(file.trigger->create_log(nullptr, false));
        acquire(log.get(), samples, nullptr, DEPTH, -1);
        EXPECT_TRUE(log->get_bit(2, 1));
    }
    // Packed to bits, one capture takes 2048000 bytes and twenty take 40960000. The limit is one
    // and a half times that, 61440000, which a second packed copy per log would exceed.
    EXPECT_LT(get_memory() - before, LOGS * (WIDTH * DEPTH / 8) * 3 / 2);
    // Index 0 is the log that LOG_FILE created, so 1 is the first one of the loop. Its samples can
    // still be read after the hold has ended.
    EXPECT_TRUE(file.trigger->get_log_at(1)->get_bit(2, 1));
}

TEST(DataLog, RepeatedRunsDoNotMakeTheDocumentGrow) {
#if defined(__SANITIZE_ADDRESS__) || defined(__SANITIZE_THREAD__)
    GTEST_SKIP() << "the checkers keep freed memory";
#endif
    const LOG_FILE file(1000);
    const std::u16string samples(1000 * 4096, u'0');
    long before = 0;
    for (int run = 0; run < 20; ++run) {
        MVR_DATA_LOG* log = file.trigger->create_log(nullptr, true);
        // New texts of other objects must not take over the large one's place.
        file.set->set_top_entity_name(std::string(50 + run, 'n').c_str());
        file.set->create_trigger(nullptr, false);
        acquire(log, samples, nullptr, 4096, -1);
        // The first five runs may still settle the memory use; the fifteen after them are
        // measured.
        if (run == 4) before = get_memory();
    }
    // 16384000 bytes, the space of four captures at one byte per sample. Fifteen kept at that size
    // would take 61440000.
    EXPECT_LT(get_memory() - before, 2 * 2 * 1000 * 4096);
}

TEST(DataLog, WorkersWriteWhileOthersReadAndSave) {
    const LOG_FILE file(70);
    MVR_DATA_LOG* log = file.trigger->create_log("shared", true);
    std::atomic<bool> is_running = true;
    std::thread worker([&] {
        for (int run = 0; run < 200; ++run) {
            const MVR_DATA_HELD_LOG held(log);
            // One value fills the whole capture, so a reader that finds both has mixed two runs.
            // The depth goes from 100 to 106 to make the sizes change as well.
            const char16_t value = run % 2 ? u'1' : u'0';
            const int depth = 100 + run % 7;
            log->start_acquisition();
            log->translate_bit_stream(std::u16string(70 * depth, value).c_str(),
                                      std::u16string(depth, u'1').c_str(), depth, 0, false);
            log->set_number_flags(run % 3);
            log->write_to_dom();
            log->set_name(("run " + std::to_string(run)).c_str());
            log->end_acquisition();
        }
        is_running = false;
    });
    while (is_running) {
        bool bits[200];
        const int count = log->get_wire_bits(69, 0, 200, bits);
        // If count is 0, all_of is true without looking at bits[0], which then has no value.
        EXPECT_TRUE(std::all_of(bits, bits + count, [&](bool bit) { return bit == bits[0]; }));
        std::uint64_t words[4];
        const int samples = log->get_wire_words(0, 0, 200, words);
        // At most 106 samples fit into the first two words. If the first sample is 1, so are the
        // others, and the ones add up to the number of samples; otherwise there are none.
        EXPECT_EQ(std::popcount(words[0]) + std::popcount(words[1]), words[0] & 1 ? samples : 0);
        const MVR_DATA_LOG_MARKS marks = log->get_marks(0, 200);
        // A capture has at least 100 samples with status 1, so the first word of valid is full.
        // Without marks there is no word to look at, and 64 takes its place.
        EXPECT_EQ(marks.count ? std::popcount(marks.valid[0]) : 64, 64);
        EXPECT_STRNE(log->get_name(), "");
        std::ostringstream stream;
        // Saves the document, and then edits the set, while the worker may be writing its log.
        EXPECT_TRUE(mvr_xml_write_document(stream, file.session->get_dom_doc(), true));
        file.set->set_expanded_status(true);
        // Who asks again at once gets the lock before the one who waits for it.
        std::this_thread::sleep_for(std::chrono::microseconds(100));
    }
    worker.join();
}
