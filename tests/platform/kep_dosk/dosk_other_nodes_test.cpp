/*
 * Drives simulated nodes of the kinds memory, probes and banks and compares the bits that come
 * back. Each test writes a chain text, opens its node and then alternates shift, which loads an
 * instruction, with scan, which moves the data for it. The order matters, since a scan works on
 * the instruction shifted last.
 */
#include "dosk_test_chain.h"

namespace {

class OtherNodesTest : public ChainTest {};

TEST_F(OtherNodesTest, MemoryIsDescribedReadAndWritten) {
    set_chain("[node]\nkind = memory\nwidth = 8\ndepth = 20\nname = RAM1\nwords = 11 22 33\n");
    int node = open();
    EXPECT_EQ(shift(node, 1), 0U);
    std::string description = scan(node, 4 + 12 + 32 + 32);
    EXPECT_EQ(get_number(description, 0, 4), 6U);
    EXPECT_EQ(get_number(description, 4, 12), 8U);
    EXPECT_EQ(get_number(description, 16, 32), 20U);
    EXPECT_EQ(get_number(description, 48, 32), 0x52414D31U);

    EXPECT_EQ(shift(node, 8), 1U);
    // Twenty words need five address bits. Reading from address 1 gives 22 and then 33, both
    // hexadecimal, with the earlier word in the low bits: 0x3322.
    scan(node, 5, get_bits(1, 5));
    shift(node, 2);
    EXPECT_EQ(get_number(scan(node, 16), 0, 16), 0x3322U);
    EXPECT_EQ(shift(node, 8), 3U);
    // Only two words are left from address 18, so AA and BB are kept and CC is dropped. The next
    // read starts at 18 again and gives zeros past the end.
    scan(node, 5, get_bits(18, 5));
    shift(node, 4);
    // Word by word, and not past the end.
    for (unsigned word : {0xAAU, 0xBBU, 0xCCU})
        scan(node, 8, get_bits(word, 8));
    shift(node, 2);
    EXPECT_EQ(get_number(scan(node, 24), 0, 24), 0xBBAAU);
    EXPECT_EQ(shift(node, 16), 5U);
    EXPECT_EQ(shift(node, 1), 0U);
}

TEST_F(OtherNodesTest, WordsOfTwoBitsComeLate) {
    set_chain("[node]\nkind = memory\nwidth = 2\ndepth = 4\nwords = 1 2 3\n");
    int node = open();
    shift(node, 8);
    scan(node, 2, "00");
    shift(node, 2);
    // The words 1, 2 and 3 are 10, 01 and 11 with the low bit first; one empty word of two bits
    // comes ahead of them.
    EXPECT_EQ(scan(node, 8), "00100111");
}

TEST_F(OtherNodesTest, ConstantAlternatesItsContinuityAndCanBeRestored) {
    set_chain("[node]\nkind = memory\nconstant = yes\nwidth = 4\nwords = 9\n");
    int node = open();
    shift(node, 1);
    EXPECT_EQ(get_number(scan(node, 16), 0, 16), 0x43U);
    EXPECT_EQ(shift(node, 2), 1U);
    EXPECT_EQ(scan(node, 4), "1001");
    // From the shift before this one on, the captured value swaps between 1 and 3, whichever
    // instruction is loaded.
    EXPECT_EQ(shift(node, 4), 3U);
    scan(node, 4, "0110");
    EXPECT_EQ(shift(node, 2), 1U);
    EXPECT_EQ(scan(node, 4), "0110");
    EXPECT_EQ(shift(node, 8), 3U);
    shift(node, 2);
    EXPECT_EQ(scan(node, 4), "1001");
}

TEST_F(OtherNodesTest, ProbesShowTheSources) {
    set_chain("[node]\nkind = probes\nsource_width = 12\nprobe_width = 257\nname = SP\n");
    int node = open();
    shift(node, 1);
    std::string description = scan(node, 52);
    EXPECT_EQ(get_number(description, 0, 4), 3U);
    EXPECT_EQ(get_number(description, 4, 8), 1U);
    EXPECT_EQ(get_number(description, 12, 8), 11U);
    shift(node, 8);
    scan(node, 257, "101100111000");
    for (unsigned instruction : {2U, 4U}) {
        // Both instructions return the 12 source bits, followed by zeros up to the probe width.
        shift(node, instruction);
        EXPECT_EQ(scan(node, 257).substr(0, 14), "10110011100000");
    }
}

TEST_F(OtherNodesTest, BanksAreSelected) {
    set_chain("[node]\nkind = banks\nselect_bits = 3\nbanks = 6\nbank_width = 20\npower_up_state = 1\n"
              "checksum = BEEF\n");
    int node = open();
    shift(node, 1);
    std::string description = scan(node, 52);
    EXPECT_EQ(get_number(description, 0, 4), 1U);
    EXPECT_EQ(get_number(description, 4, 8), 6U);
    EXPECT_EQ(get_number(description, 12, 8), 20U);
    EXPECT_EQ(get_number(description, 20, 16), 0xBEEFU);
    shift(node, 4);
    scan(node, 4, "1011");
    shift(node, 2);
    EXPECT_EQ(scan(node, 4), "1011");
}

} // namespace
