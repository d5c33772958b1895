// Memories, sources and probes, and trigger controllers, with the Tcl commands that are shown for them.

#include "message_collector.h"

#include <gtest/gtest.h>
#include <kep_zevio.h>
#include <tad_control_device_bnl.h>
#include <tad_control_device_mod_ram.h>
#include <tad_control_node_bnl.h>
#include <tad_control_node_mod_ram.h>
#include <tad_control_tcl_helper.h>
#include <tad_control_zev.h>
#include <unistd.h>
#include <zyl_cfg_ini.h>

#include <filesystem>
#include <fstream>

namespace {

// The space and the brackets mean something in Tcl, so this name shows whether the commands quote
// and escape it.
constexpr const char* HARDWARE = "Bench [0]";
constexpr const char* DEVICE = "@1";

// Lets a test describe the nodes of a device in a text file instead of needing hardware. A test
// calls set_chain(), builds its node objects on HARDWARE and DEVICE, and compares results and
// shown commands with what it described. The process id in the directory's name keeps test
// processes that run at the same time apart.
class OtherNodesTest : public testing::Test {
protected:
    OtherNodesTest()
        : directory(std::filesystem::temp_directory_path() / ("tad_nodes_" + std::to_string(::getpid()))) {
        std::filesystem::create_directories(directory);
        TAD_CONTROL_TCL_HELPER* commands = TAD_CONTROL_TCL_HELPER::get_tcl_helper();
        commands->set_post_tcl_command(true);
        // A repeated command is only told with the next one: take what the test before has left.
        commands->post_tcl_command("first", 1);
        // This also becomes the last command, so that the first one of a test is not counted as a
        // repeat from the test before.
        commands->post_tcl_command("second", 1);
        messages.take_texts();
    }
    ~OtherNodesTest() override {
        // The helper is reached through a static function and not owned here, so its setting would
        // otherwise stay on after the test.
        TAD_CONTROL_TCL_HELPER::get_tcl_helper()->set_post_tcl_command(false);
        // The setting goes before the directory, so that it does not name a file that is already
        // removed.
        cfg_set_value("dosk_chain_file", "");
        std::filesystem::remove_all(directory);
    }

    // Replaces a file of the same name. The stream is a temporary that closes at the end of its
    // statement, so the text is complete on disk when the path is returned.
    std::string write(const std::string& name, const std::string& text) {
        std::ofstream(directory / name) << text;
        return directory / name;
    }
    // Replaces the whole chain, and may be called again while node objects exist: that is how
    // tests change the device under them. The path is the same every time, so the setting alone
    // does not tell that the content has changed; the refresh has to follow the write.
    void set_chain(const std::string& nodes) {
        const std::string head =
            std::string("[hardware]\nname = ") + HARDWARE + "\n[device]\nname = " + DEVICE;
        cfg_set_value("dosk_chain_file", write("chain.txt", head + '\n' + nodes).c_str());
        kep_refresh_hardware();
    }

    std::filesystem::path directory;
    // Built before the constructor's body runs, so it already collects what is posted there.
    MessageCollector messages;
};

TEST_F(OtherNodesTest, MemoriesAreReadAndWritten) {
    for (const char* version : {"0", "1"}) {
        // The first pair is spelled out because the list takes its type from it; the braces after
        // it are converted to that type.
        for (const auto& [width, words] :
             {std::pair(8, "11 22 33 44"), {2, "1 2 3 0"}, {12, "111 222 333 444"}}) {
            SCOPED_TRACE(words);
            set_chain(std::string("[node]\nkind = memory\ndepth = 4\nname = RAM1\nversion = ") + version +
                      "\nwidth = " + std::to_string(width) + "\nwords = " + words);
            TAD_CONTROL_DEVICE_MOD_RAM memories(HARDWARE, DEVICE);
            ASSERT_EQ(memories.get_node_count(), 1);
            // Positions count from 0, and one past the last gives null instead of a node.
            EXPECT_EQ(memories.get_mod_ram_node_at(1), nullptr);
            TAD_CONTROL_NODE_MOD_RAM* node = memories.get_mod_ram_node_at(0);
            EXPECT_STREQ(node->get_name(), "RAM1");
            EXPECT_EQ(node->get_word_width(), static_cast<unsigned>(width));
            EXPECT_EQ(node->get_depth(), 4U);

            unsigned char old_words[8] = {};
            ASSERT_TRUE(node->read_ram_value_at(1, 3, old_words));
            // Words are packed without gaps, the first in the lowest bits. From address 1, width 8
            // gives 22, 33, 44 and so 0x443322; width 2 gives 2, 3, 0 and so 2 + (3 << 2) = 0x0E.
            // Three words of 12 bits fill 36 bits, of which the lowest 24 are compared: 0x333222.
            const unsigned expected = width == 8 ? 0x443322 : width == 2 ? 0x0E : 0x333222;
            EXPECT_EQ(unsigned(old_words[0] | old_words[1] << 8 | old_words[2] << 16), expected);
            const unsigned char new_words[] = {0x5A, 0xC3, 0x96, 0x3C, 0x0F, 0x55};
            ASSERT_TRUE(node->write_ram_value_at(1, 2, new_words));
            unsigned char read_words[8] = {};
            ASSERT_TRUE(node->read_ram_value_at(1, 2, read_words));
            // Only the bits of the two words count: 4, 16 or 24 of them. With width 2 they end
            // within the first byte, and nothing is expected of the bits above.
            for (int bit = 0; bit < 2 * width; ++bit)
                EXPECT_EQ(read_words[bit / 8] >> bit % 8 & 1, new_words[bit / 8] >> bit % 8 & 1) << bit;
            EXPECT_FALSE(node->is_node_dirty());
            EXPECT_TRUE(node->is_node_valid());
        }
    }
}

TEST_F(OtherNodesTest, ConstantsCanBeRestoredAndStrangersAreNoticed) {
    set_chain("[node]\nkind = memory\nconstant = yes\nwidth = 4\nwords = 9");
    TAD_CONTROL_DEVICE_MOD_RAM memories(HARDWARE, DEVICE);
    TAD_CONTROL_NODE_MOD_RAM* node = memories.get_mod_ram_node_at(0);
    ASSERT_TRUE(node && node->is_constant_type());
    // Differs from the 9 in the chain, so the 9 read below shows both that the restore took place
    // and that the read filled the value.
    unsigned char value = 6;
    EXPECT_TRUE(node->write_constant_value(&value));
    EXPECT_TRUE(node->restore_init_constant_value());
    messages.take_ids();
    EXPECT_TRUE(node->read_constant_value(&value));
    EXPECT_EQ(value, 9);

    // A second object on the same device, whose access comes between those of the first. The ids
    // are taken after it is built, so that only messages from the reads and checks below are left.
    TAD_CONTROL_DEVICE_MOD_RAM stranger(HARDWARE, DEVICE);
    messages.take_ids();
    EXPECT_TRUE(stranger.get_mod_ram_node_at(0)->read_constant_value(&value));
    EXPECT_TRUE(node->read_constant_value(&value));
    EXPECT_TRUE(node->read_constant_value(&value));
    // Now the device has a width of 5 while the node was built with 4. The read still succeeds;
    // the change shows in the dirty and valid states and in the last id.
    set_chain("[node]\nkind = memory\nconstant = yes\nwidth = 5\nwords = 9");
    EXPECT_TRUE(node->read_constant_value(&value));
    EXPECT_TRUE(node->is_node_dirty());
    EXPECT_FALSE(node->is_node_valid());
    const std::vector<unsigned> ids = messages.take_ids();
    EXPECT_EQ(ids.back(), 261019U);
}

TEST_F(OtherNodesTest, MemoryFilesHoldTheWords) {
    set_chain("[node]\nkind = memory\nwidth = 12\ndepth = 4");
    TAD_CONTROL_DEVICE_MOD_RAM memories(HARDWARE, DEVICE);
    TAD_CONTROL_NODE_MOD_RAM* node = memories.get_mod_ram_node_at(0);
    // Three words of 12 bits, 0x123, 0x456 and 0xABC, lowest bits first. They take 36 bits, so the
    // upper half of the fifth byte is unused; it is zero here, which lets whole bytes be compared
    // below.
    const unsigned char words[] = {0x23, 0x61, 0x45, 0xBC, 0x0A};
    using NODE = TAD_CONTROL_NODE_MOD_RAM;
    for (const MIO_FILE_TYPES type : {MIO_FILE_TYPE_HEX, MIO_FILE_TYPE_MIF}) {
        const std::string path = directory / "memory";
        EXPECT_EQ(node->write_value_into_file(path.c_str(), type, words, 3), NODE::SUCCESS);
        unsigned char read[8] = {};
        std::uint32_t count = 0;
        EXPECT_EQ(node->read_value_from_file(path.c_str(), type, read, 3, &count), NODE::SUCCESS);
        EXPECT_TRUE(std::equal(std::begin(words), std::end(words), read));
        // Asking for four words when the file has three is reported as a difference, and count
        // tells how many the file has.
        EXPECT_EQ(node->read_value_from_file(path.c_str(), type, read, 4, &count), NODE::WORD_COUNT_DIFFERS);
        EXPECT_EQ(count, 3U);
    }
    unsigned char read[8];
    std::uint32_t count = 0;
    EXPECT_EQ(node->read_value_from_file("missing", MIO_FILE_TYPE_HEX, read, 4, &count),
              NODE::FILE_NOT_FOUND);
    EXPECT_EQ(node->write_value_into_file("/missing/file", MIO_FILE_TYPE_RIF, words, 3),
              NODE::FILE_NOT_WRITABLE);
}

TEST_F(OtherNodesTest, ProbesShowWhatTheSourcesDrive) {
    set_chain("[node]\nkind = probes\ninstance = 1\nsource_width = 9\nprobe_width = 12\nname = SP01\n"
              "[node]\nkind = probes\ninstance = 2\nsource_width = 300\nprobe_width = 0\n"
              "[node]\nkind = probes\ninstance = 3\nversion = 1\n");
    TAD_CONTROL_DEVICE_BNL probes(HARDWARE, DEVICE);
    // The third node has a version that is not supported and is left out of the count.
    EXPECT_EQ(probes.get_node_count(), 2);
    // The argument is the instance number of the node and not a position: 1 and 2 exist, 0 does
    // not, and 3 was left out.
    EXPECT_EQ(probes.get_bnl_node_at(0), nullptr);
    EXPECT_EQ(probes.get_bnl_node_at(3), nullptr);
    EXPECT_EQ(probes.get_bnl_node_at(2)->get_source_width(), 300);
    EXPECT_EQ(probes.get_bnl_node_at(2)->get_probe_width(), 0);
    TAD_CONTROL_NODE_BNL* node = probes.get_bnl_node_at(1);
    EXPECT_STREQ(node->get_name(), "SP01");
    // Sources and probes have 9 and 12 bits; the shift width is the greater of the two.
    EXPECT_EQ(node->get_shift_width(), 12);

    messages.take_texts();
    node->write_begin_message();
    EXPECT_EQ(messages.take_texts(),
              std::vector<std::string>{"start_insystem_source_probe  -hardware_name \"Bench \\[0\\]\" "
                                       "-device_name \"@1\""});
    // Nine bits, lowest byte first: 0xA5 and one more bit make 0x1A5.
    const unsigned char sources[] = {0xA5, 0x01};
    // Starts with ones, so the zeros expected in bits 9 to 11 must come from the read.
    unsigned char read[2] = {0xFF, 0xFF};
    EXPECT_EQ(node->set_source_values(sources), TAD_BNL_SUCCESS);
    EXPECT_EQ(node->read_source_values(read), TAD_BNL_SUCCESS);
    EXPECT_EQ(read[0] | (read[1] & 0xF) << 8, 0x1A5);
    EXPECT_EQ(node->read_probe_values(read), TAD_BNL_SUCCESS);
    EXPECT_EQ(read[0] | (read[1] & 0xF) << 8, 0x1A5);
    node->set_ui_hint(TAD_BNL_BEGIN_CONTINUOUS_READ);
    for (int i = 0; i < 5; ++i)
        node->read_probe_values(read);
    // Six reads of the probes, one before the hint and five after it, appear as a single text. The
    // value is shown in hex with the highest digit first.
    EXPECT_EQ(messages.take_texts(),
              (std::vector<std::string>{"write_source_data -instance_index 1 -value 1A5 -value_in_hex",
                                        "read_source_data -instance_index 1",
                                        "read_probe_data -instance_index 1"}));

    KEP_NODE_INFO info = {1, 0, 110, 9, 0};
    // The chain has 12 probe bits for this instance, not 11. init() does not mind; the widths are
    // compared in verify_config().
    TAD_CONTROL_NODE_BNL other(info, 9, 11);
    EXPECT_EQ(other.init(HARDWARE, DEVICE), TAD_BNL_SUCCESS);
    EXPECT_EQ(other.verify_config(), TAD_BNL_MISMATCHED_WIDTHS);
    // Instance 3 is the one with the unsupported version. With an unknown device, the missing
    // device is reported instead, although the instance is the same.
    info.instance_id = 3;
    EXPECT_EQ(TAD_CONTROL_NODE_BNL(info, 1, 1).init(HARDWARE, DEVICE), TAD_BNL_VERSION_UNSUPPORTED);
    EXPECT_EQ(TAD_CONTROL_NODE_BNL(info, 1, 1).init(HARDWARE, "gone"), TAD_BNL_NO_DEVICE);
}

TEST_F(OtherNodesTest, SimulatedNodesNeedNoHardware) {
    // Entries are separated by commas and start with width and depth, so the first is 16 words of
    // 8 bits. The settings must be there before the device objects are built, as these create the
    // nodes from them.
    cfg_set_value("mode_ram_simulation", "8 16 main RAM R/W, 4 1 gain constant w");
    cfg_set_value("bnl_simulation", "3 5 lights");
    {
        TAD_CONTROL_DEVICE_MOD_RAM memories("none", "none");
        TAD_CONTROL_DEVICE_BNL probes("none", "none");
        ASSERT_EQ(memories.get_node_count(), 2);
        TAD_CONTROL_NODE_MOD_RAM* memory = memories.get_mod_ram_node_at(0);
        EXPECT_TRUE(!memory->is_constant_type() && memory->is_readable() && memory->get_depth() == 16);
        const unsigned char words[] = {1, 2, 3};
        unsigned char read[16] = {};
        // Addresses 13 to 15 are the last of the 16, so this write reaches exactly to the end.
        // Reading from 0 then finds the words at offset 13.
        EXPECT_TRUE(memory->write_ram_value_at(13, 3, words));
        EXPECT_TRUE(memory->read_ram_value_at(0, 16, read));
        EXPECT_TRUE(std::equal(std::begin(words), std::end(words), read + 13));
        memory = memories.get_mod_ram_node_at(1);
        EXPECT_TRUE(memory->is_constant_type() && !memory->is_readable() && memory->get_word_width() == 4);

        ASSERT_EQ(probes.get_node_count(), 1);
        // Names of these nodes are cut to four characters.
        EXPECT_STREQ(probes.get_bnl_node_at(0)->get_name(), "ligh");
        EXPECT_EQ(probes.get_bnl_node_at(0)->get_shift_width(), 5);
        // Simulated memories keep what is written, but simulated probes have no values to give, so
        // reading them fails.
        EXPECT_EQ(probes.get_bnl_node_at(0)->read_probe_values(read), TAD_BNL_JTAG_ERROR);
    }
    // The fixture only empties the chain setting. Left as they are, these two could give simulated
    // nodes to a later test.
    cfg_set_value("mode_ram_simulation", "");
    cfg_set_value("bnl_simulation", "");
}

TEST_F(OtherNodesTest, UnreadableProbesAreNeverAccessed) {
    set_chain("[node]\nkind = probes\nfault = 7 1");
    TAD_CONTROL_DEVICE_BNL probes(HARDWARE, DEVICE);
    TAD_CONTROL_NODE_BNL* node = probes.get_bnl_node_at(0);
    ASSERT_TRUE(node);
    // The null pointer is deliberate: the read has to fail before it stores a value.
    EXPECT_EQ(node->read_probe_values(nullptr), TAD_BNL_JTAG_ERROR);
    EXPECT_EQ(node->verify_config(), TAD_BNL_SUCCESS); // the fault is over
    // The chain gives no widths for this node, so this is the width that results from the
    // defaults.
    EXPECT_EQ(node->get_shift_width(), 1);
}

TEST_F(OtherNodesTest, TriggerControllersSwitchBanks) {
    for (const char* state : {"0", "1"}) {
        // The highest bank used is 5, binary 101, which just fits the narrowest selection of three
        // bits.
        for (const unsigned select_bits : {3U, 8U, 32U}) {
            SCOPED_TRACE(select_bits);
            const std::string text =
                std::string("[node]\nkind = banks\ninstance_name = bank [x]\nbanks = 6\n") +
                "bank_width = 20\nchecksum = BEEF\npower_up_state = " + state +
                "\nselect_bits = " + std::to_string(select_bits);
            set_chain(text);
            // The same text serves as chain and as instance file, so that the two match at first.
            // The dollar sign in the file name would start a variable in Tcl and has to be escaped
            // in the command.
            const std::string path = write("in$tance", text);
            const auto instances = ZEVIO_INSTANCE::read_file(path.c_str());
            ASSERT_EQ(instances.size(), 1U);
            const ZEVIO_INSTANCE* instance = instances[0].get();
            messages.take_texts();
            // Banks count from 0, so 5 is the last of the six. The change shows three texts: the
            // first names the hardware and the file, the second is the command itself.
            EXPECT_EQ(TAD_CONTROL_ZEV::change_bank(HARDWARE, DEVICE, path.c_str(), instance, 5),
                      TAD_ZEV_SUCCESS);
            const std::vector<std::string> texts = messages.take_texts();
            ASSERT_EQ(texts.size(), 3U);
            EXPECT_NE(texts[0].find("\"Bench \\[0\\]\""), std::string::npos);
            EXPECT_NE(texts[0].find("in\\$tance"), std::string::npos);
            EXPECT_EQ(texts[1], "change_bank_to_output_pin -instance_name bank\\ \\[x\\] -bank_index 5");
            // Both start with the opposite of what the first query should give, so a query that
            // leaves them alone is noticed. After tristating, the bank is expected to go back from
            // 5 to 0 as well.
            std::uint32_t bank = 0;
            bool is_tristated = true;
            const auto query = [&] {
                return TAD_CONTROL_ZEV::get_current_output_pin_state(HARDWARE, DEVICE, path.c_str(), instance,
                                                                     &bank, &is_tristated);
            };
            EXPECT_EQ(query(), TAD_ZEV_SUCCESS);
            EXPECT_EQ(bank, 5U);
            EXPECT_FALSE(is_tristated);
            EXPECT_EQ(TAD_CONTROL_ZEV::tristate_output_pin(HARDWARE, DEVICE, path.c_str(), instance),
                      TAD_ZEV_SUCCESS);
            EXPECT_EQ(query(), TAD_ZEV_SUCCESS);
            EXPECT_EQ(bank, 0U);
            EXPECT_TRUE(is_tristated);

            // Only the chain changes, where the later line overrides the six banks; the instance
            // file still says 6, hence the mismatch.
            set_chain(text + "\nbanks = 7");
            EXPECT_EQ(query(), TAD_ZEV_MISMATCH);
            // The device stays in the chain but has no nodes, which is told apart from a node that
            // does not match.
            set_chain("");
            EXPECT_EQ(query(), TAD_ZEV_NOT_FOUND);
        }
    }
}

TEST_F(OtherNodesTest, RepeatedCommandsAreCounted) {
    TAD_CONTROL_TCL_HELPER helper;
    helper.set_post_tcl_command(true);
    const auto post = [&](const char* command, int repeat = 0) { helper.post_tcl_command(command, repeat); };
    // The first is shown at once, the other two are only counted. The sentence about them comes
    // when "b" is posted, and before it.
    for (int i = 0; i < 3; ++i)
        post("a");
    post("b");
    // A single repeat is shown as the command again, not as "repeated 1 times".
    post("b");
    // Here the caller has counted: the command is shown once, with the sentence for five repeats
    // after it.
    post("c", 5);
    post("c");
    // Neither this long command nor the hidden one below may appear in the collected texts.
    post(std::string(4095, 'x').c_str());
    MSG_INDEX::get_default_index()->set_suppressed(261000, true);
    post("hidden");
    // The index is shared, so the id must be shown again for whatever posts it later.
    MSG_INDEX::get_default_index()->set_suppressed(261000, false);
    const std::string twice = "Previous TCL command has been repeated 2 times.";
    const std::string five = "Previous TCL command has been repeated 5 times.";
    EXPECT_EQ(messages.take_texts(), (std::vector<std::string>{"a", twice, "b", "b", "c", five, "c"}));

    const unsigned char bytes[] = {0xAB, 0xFF};
    // The lowest byte comes first, so all 16 bits read FFAB. Bits above the width are dropped: 9
    // bits leave 1AB in three digits, and 6 bits turn AB into 2B. Width 0 gives an empty string,
    // not null.
    for (const auto& [width, text] : {std::pair(0, ""), {9, "1AB"}, {8, "AB"}, {6, "2B"}, {16, "FFAB"}}) {
        char* digits = nullptr;
        TAD_CONTROL_TCL_HELPER::compose_hex_value_str_from_byte_array(bytes, width, &digits);
        EXPECT_STREQ(digits, text);
        // The function allocates the digits, and the caller has to free them as an array.
        delete[] digits;
    }
}

} // namespace
