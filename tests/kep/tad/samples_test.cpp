// What the control makes of a node's memory, and of a trigger.

#include "acquisition_fixture.h"

#include <analyzer/tad_samples.h>
#include <analyzer/tad_setup_text.h>
#include <hub/tad_bits.h>
#include <tad_utility.h>

#include <random>

namespace {

using Bytes = std::vector<unsigned char>;

// A scan of text fields, with the spare bytes that decoders want.
Bytes pack(const std::string& text) {
    Bytes bytes = tad_bits_to_bytes(text);
    bytes.resize(bytes.size() + 8);
    return bytes;
}

// Writes the lowest bit first, so number(3, 3) is "110" and number(4, 3) is "001".
std::string number(unsigned value, unsigned width) {
    std::string bits;
    for (unsigned bit = 0; bit < width; ++bit)
        bits += value >> bit & 1 ? '1' : '0';
    return bits;
}

std::string to_text(const MVR_XML_PACKED_TEXT& text) {
    std::string result(text.size(), ' ');
    text.copy(0, text.size(), result.data());
    return result;
}

// Eight words that hold their own address; the words of newer nodes are wider than the samples.
std::string memory(const TAD_SAMPLE_LAYOUT& layout, bool wrapped, unsigned last, unsigned trigger,
                   const std::string& gaps = "00000000") {
    std::string text = (wrapped ? "1" : "0") + number(last, 3) + number(trigger, 3);
    if (layout.has_leading_word) text += std::string(layout.word_width, '1');
    for (unsigned word = 0; word < 8; ++word) {
        text += number(word, 3);
        // gaps is indexed only if the layout has gap bits, so it may be empty otherwise.
        if (layout.has_gap_bits) text += gaps[word];
        // The ones fill the word up to its width, so a decoder that takes in too many bits shows
        // them. A width of 8 leaves five, or four beside a gap bit; a width of 3 leaves none.
        text += std::string(layout.word_width - 3 - layout.has_gap_bits, '1');
    }
    return text;
}

std::string samples_of(const std::vector<unsigned>& words) {
    std::string text;
    for (unsigned word : words)
        text += number(word, 3);
    return text;
}

// last is the address after the newest sample. Unwrapped, last 5 gives words 0 to 4; wrapped,
// reading starts at 5, the oldest, and goes round to 4. The trigger's index is the place of
// address trigger - latency in that order: 3 - 2 = 1 has index 1 unwrapped, but index 4 behind 5,
// 6, 7 and 0.
TEST(Samples, AreReadInTheOrderOfTime) {
    const struct {
        bool wrapped;
        unsigned last, trigger, latency;
        std::vector<unsigned> words;
        int index;
    } cases[] = {
        {false, 5, 3, 2, {0, 1, 2, 3, 4}, 1},
        {true, 5, 3, 2, {5, 6, 7, 0, 1, 2, 3, 4}, 4},
        {false, 5, 3, 1, {0, 1, 2, 3, 4}, 2},
        {false, 5, 3, 0, {0, 1, 2, 3, 4}, 3},
        {false, 5, 1, 2, {0, 1, 2, 3, 4}, -1}, // a trigger that is not among the samples
        {false, 0, 0, 0, {}, -1},
    };
    for (const bool is_first_version : {true, false}) {
        const TAD_SAMPLE_LAYOUT layout{8, 3, is_first_version ? 3U : 8U, !is_first_version, false};
        // 7 header bits and 8 words of 3 make 31; with words of 8 bits and a leading word, 7 + 8 +
        // 64 = 79.
        EXPECT_EQ(layout.get_read_length(), is_first_version ? 31U : 79U);
        for (const auto& c : cases) {
            TAD_SAMPLES samples;
            ASSERT_EQ(tad_decode_samples(layout, pack(memory(layout, c.wrapped, c.last, c.trigger)).data(),
                                         c.latency, &samples),
                      TAD_DECODE_RESULT::OK);
            EXPECT_EQ(to_text(samples.text), samples_of(c.words));
            EXPECT_EQ(samples.count, c.words.size());
            EXPECT_EQ(samples.trigger_index, c.index);
        }
    }
}

// The widths lie on both sides of 56 and go beyond 64 bits. As the header has 7 bits and each word
// 3 spare ones, samples also start at different bits of a byte.
TEST(Samples, MayHaveAnyWidth) {
    std::mt19937 random(1);
    for (const unsigned width : {1U, 55U, 56U, 57U, 64U, 112U, 200U}) {
        const TAD_SAMPLE_LAYOUT layout{8, width, width + 3, true, false};
        std::string memory = "0" + number(7, 3) + number(0, 3) + std::string(layout.word_width, '1');
        std::string expected;
        for (int word = 0; word < 8; ++word) {
            std::string sample;
            for (unsigned bit = 0; bit < width; ++bit)
                sample += "01"[random() % 2];
            memory += sample + "111";
            // Word 7 is in the memory but lies at last, which is no longer a sample while nothing
            // has wrapped.
            if (word < 7) expected += sample;
        }
        TAD_SAMPLES samples;
        ASSERT_EQ(tad_decode_samples(layout, pack(memory).data(), 0, &samples), TAD_DECODE_RESULT::OK);
        EXPECT_EQ(to_text(samples.text), expected) << width;
    }
}

TEST(Samples, SegmentsAreMarked) {
    // A record tells whether the segment was filled, where its trigger is, and where it ends.
    const std::string six_samples = "0" + number(3, 3) + number(5, 3);
    // In a run that was stopped, the end is the first word without a sample, so 4 gives four
    // samples. In a complete run the end is itself a sample, so 5 gives six.
    const std::string untriggered = "0" + number(0, 3) + number(4, 3);
    // Offsets take 2 bits in a segment of 4 words. Segment 0 isn't filled and has its trigger and
    // its end at 2; segment 1 is filled, with its trigger at 1 and its end at 3. Segment 1 is the
    // older one, so words 4 to 7 come first with the marks 1T11, then 0 to 3 with 11T0.
    const std::string segments = "0" + number(2, 2) + number(2, 2) + "1" + number(1, 2) + number(3, 2);
    const struct {
        const char* what;
        unsigned segment_size;
        bool complete, wrapped;
        unsigned last, trigger;
        std::string records, gaps;
        std::vector<unsigned> words;
        // One mark for each word: 1 is a plain sample, T the trigger, B a sample with its gap bit
        // set, U a trigger with its gap bit set, and 0 a word that its segment didn't fill.
        const char16_t* marks;
        int index;
    } cases[] = {
        {"whole memory", 8, true, false, 5, 3, six_samples, "", {0, 1, 2, 3, 4, 5}, u"111T11", 3},
        {"gap", 8, true, false, 5, 3, six_samples, "00001000", {0, 1, 2, 3, 4, 5}, u"111TB1", 3},
        {"late trigger", 8, true, false, 5, 3, six_samples, "00010000", {0, 1, 2, 3, 4, 5}, u"111U11", 3},
        {"segments", 4, true, true, 2, 1, segments, "", {4, 5, 6, 7, 0, 1, 2, 3}, u"1T1111T0", 2},
        {"stopped without a trigger", 8, false, false, 4, 0, untriggered, "", {0, 1, 2, 3}, u"1111", -1},
        {"stopped at once", 8, false, false, 0, 0, "0000000", "", {}, u"", -1},
    };
    for (const auto& c : cases) {
        SCOPED_TRACE(c.what);
        const TAD_SAMPLE_LAYOUT layout{8, 3, 8, true, !c.gaps.empty()};
        TAD_SAMPLES samples;
        ASSERT_EQ(tad_decode_segments(layout,
                                      pack(memory(layout, c.wrapped, c.last, c.trigger, c.gaps)).data(),
                                      c.segment_size, pack(c.records).data(), c.complete, &samples),
                  TAD_DECODE_RESULT::OK);
        EXPECT_EQ(to_text(samples.text), samples_of(c.words));
        EXPECT_EQ(std::u16string(samples.marks.get()), c.marks);
        EXPECT_EQ(samples.count, c.words.size());
        EXPECT_EQ(samples.trigger_index, c.index);
    }
}

// The second argument counts bits, not bytes, and each byte goes in lowest bit first. The register
// starts at 0; the first bit of 0x01 differs from its low bit, which leaves 0x1021.
TEST(Samples, ChecksumShiftsToTheRight) {
    const unsigned char bytes[] = {0x01, 0x80, 0xFF};
    EXPECT_EQ(tad_crc16(bytes, 0), 0);
    EXPECT_EQ(tad_crc16(bytes, 1), 0x1021);
    unsigned expected = 0;
    for (int bit = 0; bit < 21; ++bit) {
        const bool feedback = (bytes[bit / 8] >> bit % 8 & 1) != (expected & 1);
        // The register moves right, yet 0x1021 goes in unmirrored, so a routine that mirrors the
        // constant gives other results.
        expected = expected >> 1 ^ (feedback ? 0x1021 : 0);
    }
    EXPECT_EQ(tad_crc16(bytes, 21), expected);
}

class SetupTextTest : public AcquisitionTest {
protected:
    // version picks the layout, whatever version the instance was added with, so one trigger can
    // be built in several layouts.
    std::string build(MVR_DATA_TRIGGER* trigger, unsigned version) {
        return TAD_SETUP_TEXT(*trigger, version).build_load_data();
    }
    // Level 0: a high. Level 1: b rises.
    const std::string conditions = "010000000000011000";
    // The same conditions with a 0 after every three characters: 010 becomes 0100 and 011 becomes
    // 0110, so 18 characters grow to 24.
    const std::string old_conditions = "010000000000000001100000";
};

TEST_F(SetupTextTest, FollowsTheVersionsLayout) {
    MVR_DATA_TRIGGER* trigger = add_instance(4);
    trigger->set_trigger_in(MVR_CTYPE_DISABLE, false);
    trigger->set_trigger_out(MVR_CTYPE_ACTIVE_LOW, false);
    trigger->set_trigger_level_enabled(1, false, false);
    const std::string head = "0"
                             "0"
                             "10"
                             "00"; // trigger out, trigger in, levels, position
    EXPECT_EQ(build(trigger, 0), "1" + head + "0000" + old_conditions);
    // Version 2 has no leading 1, and puts a segment flag, six bits of segment size and three
    // zeros before the shorter conditions.
    EXPECT_EQ(build(trigger, 2), head +
                                     "0"
                                     "000000"
                                     "000" +
                                     conditions);
    EXPECT_EQ(build(trigger, 3), build(trigger, 2));

    trigger->set_trigger_type(MVR_TTYPE_SEGMENTED, false);
    // The code is the size less one, lowest bit first: 4 - 1 = 3 is 110000, and 64 - 1 = 63 fills
    // all six bits. The first entry names its pair type, which the braces after it are converted
    // to.
    for (const auto& [size, code] : {std::pair(1, "000000"), {2, "100000"}, {4, "110000"}, {64, "111111"}}) {
        trigger->set_segment_size(size, false);
        EXPECT_EQ(build(trigger, 4), head + "1" + code + "000" + conditions) << size;
    }
}

// The loaded text is the normal one XOR the power-up one: where the power-up text has a 1 the bit
// is inverted, elsewhere it stays.
TEST_F(SetupTextTest, PowerUpSettingsAreTakenOutOfWhatIsLoaded) {
    MVR_DATA_TRIGGER* trigger = add_instance(4);
    const std::string normal = build(trigger, 4);
    trigger->set_power_up_mode(true);
    const std::string power_up = TAD_SETUP_TEXT(*trigger, 4).build(true);
    const std::string loaded = build(trigger, 4);
    // The loop indexes both texts, so their lengths must agree. They must also differ somewhere,
    // or a power-up text of zeros would pass.
    ASSERT_EQ(loaded.size(), normal.size());
    ASSERT_NE(loaded, normal);
    for (std::size_t i = 0; i < loaded.size(); ++i)
        EXPECT_EQ(loaded[i] != normal[i], power_up[i] == '1') << i;
}

TEST_F(SetupTextTest, LatestVersionIsOfferedToOthers) {
    MVR_DATA_TRIGGER* trigger = add_instance(6);
    trigger->set_trigger_in(MVR_CTYPE_DISABLE, false);
    trigger->set_trigger_out(MVR_CTYPE_ACTIVE_HIGH, false);
    std::string bits;
    int qualifier_length = -1;
    // count is written in six bits, lowest first: 55 becomes 111011, 31 becomes 111110 and 7
    // becomes 111000.
    const struct {
        MVR_DATA_TRIGGER_POSITION position;
        unsigned count;
    } positions[] = {{MVR_PTYPE_PRE, 55}, {MVR_PTYPE_CENTER, 31}, {MVR_PTYPE_POST, 7}};
    for (const auto& [position, count] : positions) {
        trigger->set_trigger_position(position, false);
        ASSERT_TRUE(TAD_UTILITY::get_trigger_bitstream(trigger, &bits, false, false, &qualifier_length));
        EXPECT_EQ(bits, number(count, 6) +
                            "1"
                            "000"
                            "1100000000" +
                            conditions);
        EXPECT_EQ(qualifier_length, 0);
    }
    trigger->set_storage_qualifier_type(MVR_SQTYPE_TRANSITIONAL);
    ASSERT_TRUE(TAD_UTILITY::get_trigger_bitstream(trigger, &bits, false, false, &qualifier_length));
    EXPECT_EQ(qualifier_length, 2);
    trigger->set_storage_qualifier_type(MVR_SQTYPE_CONDITIONAL);
    MVR_DATA_SIGNAL_SET* signals = trigger->get_signal_set();
    // The wires add up from pass to pass: with none added the length is 4, with a it is still 4,
    // and with a and b it is 7.
    for (const auto& [wire, length] : {std::pair("", 4), {"a", 4}, {"b", 7}}) {
        if (*wire)
            signals->append(
                signals->create_wire(wire, MVR_WTYPE_NONE, MVR_MTYPE_CLASSIC_TAP, true, nullptr, true), true);
        ASSERT_TRUE(TAD_UTILITY::get_trigger_bitstream(trigger, &bits, false, false, &qualifier_length));
        EXPECT_EQ(qualifier_length, length) << wire;
    }

    trigger->set_trigger_level_cond_expr_type(1, false); // without an expression
    EXPECT_FALSE(TAD_UTILITY::get_trigger_bitstream(trigger, &bits, false, false, nullptr));
    // A failed call also clears bits, which still held the text of the call before.
    EXPECT_EQ(bits, "");
    // The same trigger passes once the fourth argument is true.
    EXPECT_TRUE(TAD_UTILITY::get_trigger_bitstream(trigger, &bits, false, true, nullptr));
    EXPECT_EQ(trigger->get_num_logs(), 0);
}

} // namespace
