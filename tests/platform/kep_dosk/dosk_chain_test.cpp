/*
 * Tests the simulated chain through the kep_ functions that a client calls: listing hardware and
 * devices, opening hubs and nodes, programming, locking, batches and broadcasts. A test writes a
 * description into a temporary folder, makes it the current chain and checks return codes and
 * outputs, where 0 is success. Much of it is about which design a device holds: the nodes can come
 * from the description, from an image it names, from the compiled files of the project or from a
 * file that was programmed, and handles must not outlive a change.
 */
#include "dosk_test_chain.h"

#include <chrono>
#include <future>
#include <kep_dosk_image.h>
#include <zyl_gen.h>

namespace {

// Copies the names into strings, so that the comparison is by text and not by pointer.
std::vector<std::string> get_names(int count, const char* const* names) {
    return {names, names + count};
}

TEST_F(ChainTest, ListsHardwareAndDevices) {
    // A missing description is no error, just a chain without hardware.
    cfg_set_value("dosk_chain_file", "missing.txt");
    int count = -1;
    const char* const* names = nullptr;
    EXPECT_EQ(kep_get_hardware(&count, &names), 0);
    EXPECT_EQ(count, 0);

    set_chain("[device]\nname = second # with a comment\n[hardware]\nname = Other\n");
    ASSERT_EQ(kep_get_hardware(&count, &names), 0);
    EXPECT_EQ(get_names(count, names), (std::vector<std::string>{"Bench : SIM0", "Other"}));
    ASSERT_EQ(kep_get_device("Bench : SIM0", &count, &names), 0);
    EXPECT_EQ(get_names(count, names), (std::vector<std::string>{"@1: ZK40", "second"}));
    // Hardware without devices succeeds with a count of 0; hardware that doesn't exist fails with
    // 1.
    EXPECT_EQ(kep_get_device("Other", &count, &names), 0);
    EXPECT_EQ(count, 0);
    EXPECT_EQ(kep_get_device("Missing", &count, &names), 1);
    EXPECT_EQ(kep_refresh_device("Missing"), 1);

    unsigned id = 7;
    const char* name = nullptr;
    EXPECT_EQ(kep_get_hardware_persistent_id("Other", &id), 0);
    // The ids count from 1 in the order of the description, which leaves 0 for a name that isn't
    // found.
    EXPECT_EQ(id, 2U);
    EXPECT_EQ(kep_get_hardware_name(2, &name), 0);
    EXPECT_STREQ(name, "Other");
    EXPECT_EQ(kep_get_hardware_name(3, &name), 1);
    EXPECT_EQ(name, nullptr);
    EXPECT_EQ(kep_get_hardware_persistent_id("Missing", &id), 1);
    EXPECT_EQ(id, 0U);
}

TEST_F(ChainTest, OpensTheNodesOfADevice) {
    write("design.img", "[node]\ninstance = 3\nversion = 4\n");
    // The nodes of the image come first, then those of the description. Keys left out take
    // defaults: manufacturer 110, instance 0 and, for an analyzer, version 6.
    set_chain("image = design.img\n[node]\nkind = probes\n[node]\nkind = analyzer\nmanufacturer = 300\n");
    EXPECT_EQ(kep_hub_open("Missing", "@1: ZK40", &hub), 1);
    EXPECT_EQ(kep_hub_open("Bench : SIM0", "Missing", &hub), 2);
    ASSERT_EQ(kep_hub_open("Bench : SIM0", "@1: ZK40", &hub), 0);
    unsigned char count = 0;
    ASSERT_EQ(kep_hub_get_number_of_nodes(hub, &count), 0);
    ASSERT_EQ(count, 3);
    const KEP_NODE_INFO expected[] = {{3, 0, 110, 0, 4}, {0, 0, 110, 9, 0}, {0, 0, 300, 0, 6}};
    for (unsigned char i = 0; i < 3; ++i) {
        KEP_NODE_INFO info{};
        ASSERT_EQ(kep_hub_get_node_info(hub, i, &info), 0);
        EXPECT_EQ(info.instance_id, expected[i].instance_id);
        EXPECT_EQ(info.manufacturer_id, expected[i].manufacturer_id);
        EXPECT_EQ(info.node_id, expected[i].node_id);
        EXPECT_EQ(info.version, expected[i].version);
    }
    KEP_NODE_INFO info{};
    int node = -1;
    // Three nodes have the indexes 0 to 2, so 3 is the first one out of range. Unknown handles
    // give the same code.
    EXPECT_EQ(kep_hub_get_node_info(hub, 3, &info), 3);
    EXPECT_EQ(kep_node_open(hub, 3, &node), 3);
    EXPECT_EQ(kep_node_access_ir(99, 0, nullptr, 0), 3);
    EXPECT_EQ(kep_hub_close(99), 3);
}

TEST_F(ChainTest, IgnoresABrokenDescription) {
    // An unknown section or a line that makes no sense drops the whole description, including the
    // hardware that is otherwise there.
    for (const char* sections : {"[nodes]\n", "nonsense\n"}) {
        set_chain(sections);
        int count = -1;
        const char* const* names = nullptr;
        EXPECT_EQ(kep_get_hardware(&count, &names), 0);
        EXPECT_EQ(count, 0) << sections;
    }
}

TEST_F(ChainTest, KeepsADeviceWhoseNodesAreBroken) {
    write("broken.img", "[node]\n[node]\nchecksum = none\n");
    // In contrast to a broken description, a broken node costs the device its nodes, the good ones
    // among them too, while both pieces of hardware stay. /dev/zero has no end, so it has to be
    // refused and not read through.
    for (const char* sections :
         {"[node]\ndepth = many\n", "[node]\n[node]\nkind = toaster\n", "[node]\ndata = missing.txt\n",
          "[node]\ndata = /dev/zero\n", "image = broken.img\n"}) {
        set_chain(std::string(sections) + "[hardware]\nname = Other\n");
        int count = -1;
        const char* const* names = nullptr;
        EXPECT_EQ(kep_get_hardware(&count, &names), 0);
        EXPECT_EQ(count, 2) << sections;
        EXPECT_EQ(kep_hub_open("Bench : SIM0", "@1: ZK40", &hub), 0) << sections;
        unsigned char node_count = 9;
        EXPECT_EQ(kep_hub_get_number_of_nodes(hub, &node_count), 0);
        EXPECT_EQ(node_count, 0) << sections;
    }
}

TEST_F(ChainTest, TakesTheDesignFromTheFolderOfTheChain) {
    std::filesystem::create_directory(directory / "copy");
    for (const char* name : {"design.img", "copy/design.img"})
        write(name, "[node]\nchecksum = 1\n");
    set_chain("image = design.img\n");
    // The copy gets a byte order mark in front, which must not spoil its first line.
    std::ofstream(directory / "copy/chain.txt")
        << "\xEF\xBB\xBF" << std::ifstream(directory / "chain.txt").rdbuf();
    cfg_set_value("dosk_chain_file", (directory / "copy" / "chain.txt").c_str());
    kep_refresh_hardware();
    // Written after the refresh, and only into the folder of the copy. Reading 2 shows both that
    // the name counts from the chain in use and that the former content wasn't kept.
    write("copy/design.img", "[node]\nchecksum = 2\n");
    int node = open();
    shift(node, 32);
    EXPECT_EQ(get_number(scan(node, 32), 0, 32), 2U);
}

// Also when the program's own directory is another one, as after the project's was replaced by a clone.
TEST_F(ChainTest, ARelativeNameCountsFromTheFolderOfTheProject) {
    set_chain("[node]\n");
    std::filesystem::create_directory(directory / "project");
    std::filesystem::rename(directory / "chain.txt", directory / "project/chain.txt");
    cfg_set_value("dosk_chain_file", "chain.txt");
    int count = -1;
    const char* const* names = nullptr;
    // Going back and forth shows that the name is resolved anew for each project: one, none, one
    // again.
    for (const char* project : {"project", "", "project"}) {
        gen_set_project(*project ? (directory / project).c_str() : "", FIO_PATH(), "");
        EXPECT_EQ(kep_get_hardware(&count, &names), 0);
        EXPECT_EQ(count, *project ? 1 : 0);
    }
    // The project is shared by the whole program, so it must not stay set for what follows.
    gen_set_project(FIO_PATH(), FIO_PATH(), "");

    // Without one, from where the program was started, wherever a script has gone since.
    const std::filesystem::path start = std::filesystem::current_path();
    // The relative path is worked out while the starting directory is still the current one; after
    // the change it would come out as another name.
    cfg_set_value("dosk_chain_file", std::filesystem::relative(directory / "project/chain.txt").c_str());
    std::filesystem::current_path(directory);
    EXPECT_EQ(kep_get_hardware(&count, &names), 0);
    // Set back before the count is checked, so that nothing after this runs in the test's folder.
    std::filesystem::current_path(start);
    EXPECT_EQ(count, 1);
}

// Each design has as many nodes as its name says.
TEST_F(ChainTest, WithoutADescriptionADeviceRunsTheCurrentRevision) {
    const char* hardware = "Modelled cable";
    const char* device = "@1: ZK40M400B (0x0A3B10C7)";
    for (const char* project : {"a", "b"})
        std::filesystem::create_directory(directory / project);
    auto time = std::filesystem::file_time_type::clock::now();
    // The last digit gives the number of nodes, so "a/2" gets two. Each file is dated a second
    // after the one before, which keeps the order clear even if the files are written within one
    // tick of the file system.
    const auto compile = [&](const std::string& name) {
        std::string nodes;
        for (char i = '0'; i < name.back(); ++i)
            nodes += "[node]\n";
        const std::string file = write(name + ".sof", nodes);
        std::filesystem::last_write_time(file, time += std::chrono::seconds(1));
        return file;
    };
    // The hub is closed and opened again, since the nodes are those of the design at the time of
    // opening. Hardware and device are taken by reference, so the change further down reaches this
    // helper too.
    const auto count_nodes = [&](const char* project, const char* revision) {
        gen_set_project((directory / project).c_str(), FIO_PATH(), "", revision);
        close();
        EXPECT_EQ(kep_hub_open(hardware, device, &hub), 0);
        unsigned char count = 99;
        EXPECT_EQ(kep_hub_get_number_of_nodes(hub, &count), 0);
        return count;
    };
    // A project without a compiled file still opens, with no nodes.
    EXPECT_EQ(count_nodes("a", "2"), 0);
    compile("a/2");
    EXPECT_EQ(count_nodes("a", "2"), 2);
    compile("a/1");
    EXPECT_EQ(count_nodes("a", "2"), 2) << "another revision was compiled last";
    EXPECT_EQ(count_nodes("a", "1"), 1);
    EXPECT_EQ(count_nodes("b", "1"), 0) << "of another project";
    EXPECT_EQ(count_nodes("a", ""), 1) << "the latest";

    EXPECT_EQ(count_nodes("a", "3"), 0) << "never compiled";
    // The file lies outside the projects. Programming holds against a later compilation of another
    // revision, here a/4, but gives way once the current revision, a/3, is compiled after it.
    EXPECT_EQ(kep_program_device(hardware, device, compile("5").c_str()), 0);
    compile("a/4");
    EXPECT_EQ(count_nodes("a", "3"), 5) << "programmed by hand";
    compile("a/3");
    EXPECT_EQ(count_nodes("a", "3"), 3);
    EXPECT_EQ(kep_program_device(hardware, device, compile("5").c_str()), 0);
    EXPECT_EQ(count_nodes("a", "3"), 5);
    // Same content as before and just a newer date, which is enough to replace what was
    // programmed.
    compile("a/3");
    EXPECT_EQ(count_nodes("a", "3"), 3) << "compiled without a change";

    // With "latest" the revision doesn't matter: a/2 is the newest file, so it is taken although
    // revision 1 is set.
    set_chain("image = latest\n");
    hardware = "Bench : SIM0";
    device = "@1: ZK40";
    compile("a/2");
    EXPECT_EQ(count_nodes("a", "1"), 2);
    gen_set_project(FIO_PATH(), FIO_PATH(), "");
}

// As that of a long simulation.
TEST_F(ChainTest, ALargeDesignIsReadOnceUntilItChanges) {
    // A comment line of a megabyte makes the file large without adding nodes.
    const std::string padding = '#' + std::string(1 << 20, ' ') + '\n';
    const std::string file = write("large.img", padding + "[node]\ninstance = 1\n");
    const auto time = std::filesystem::last_write_time(file);
    const auto read = [&] { return KEP_IMAGE::read(file).value().get_nodes().at(0); };
    const KEP_IMAGE_SECTION node = read();
    // Equal addresses mean that the second reading shares the values of the first. The node keeps
    // those alive meanwhile, so the address can't have been reused by chance.
    EXPECT_EQ(&node.get_values(), &read().get_values());

    // The new file has the same length and gets the same date, so neither of them can tell the two
    // apart.
    std::filesystem::rename(write("new.img", padding + "[node]\ninstance = 2\n"), file);
    std::filesystem::last_write_time(file, time);
    EXPECT_EQ(read().get_text("instance"), "2") << "replaced";
    write("large.img", padding + "[node]\ninstance = 3\n");
    // Now it is the same file with the same length, and the date differs by a nanosecond.
    std::filesystem::last_write_time(file, time + std::chrono::nanoseconds(1));
    EXPECT_EQ(read().get_text("instance"), "3") << "overwritten";
    // A node from an earlier reading keeps its values when the file changes.
    EXPECT_EQ(node.get_text("instance"), "1");
    std::filesystem::remove(file);
    EXPECT_FALSE(KEP_IMAGE::read(file));
}

TEST_F(ChainTest, KeepsWhatWasProgrammedUntilTheChainChanges) {
    std::string file = write("new.img", "[node]\nchecksum = 12345678\n[node]\ninstance = 1\n");
    // The length has to be given, because the text begins with a zero byte: three control
    // characters, a blank, six for the section and a line break make 11.
    std::string other = write("other.bin", std::string("\0\1\2 [node]\n", 11));
    set_chain("[node]\n");
    int node = open();
    EXPECT_EQ(kep_program_device("Bench : SIM0", "@1: ZK40", other.c_str()), 7);
    EXPECT_EQ(kep_program_device("Bench : SIM0", "@1: ZK40", "/missing"), 7);
    // Programming that failed leaves the design alone, so the handle still works. After one that
    // succeeded it is refused with 3.
    EXPECT_EQ(kep_node_access_ir(node, 32, nullptr, 0), 0);
    EXPECT_EQ(kep_program_device("Bench : SIM0", "@1: ZK40", file.c_str()), 0);
    EXPECT_EQ(kep_node_access_ir(node, 32, nullptr, 0), 3);

    // Refreshing the hardware must not bring back the design of the description.
    kep_refresh_hardware();
    // Put aside, as it is still to be closed once hub holds another handle.
    int former_hub = hub;
    hub = -1;
    node = open();
    shift(node, 32);
    EXPECT_EQ(get_number(scan(node, 32), 0, 32), 0x12345678U);
    kep_hub_close(former_hub);
}

TEST_F(ChainTest, LocksANodeAmongItsHandles) {
    set_chain("[node]\n");
    int first = open();
    int second = open();
    EXPECT_EQ(kep_node_lock(first, 0), 0);
    EXPECT_EQ(kep_node_lock(second, 1), 11);
    // Only the holder can give the lock back. The lock doesn't keep other handles from using the
    // node either, as the next access shows.
    EXPECT_EQ(kep_node_unlock(second), 7);
    EXPECT_EQ(kep_node_access_ir(second, 1, nullptr, 0), 0);
    auto waiting = std::async(std::launch::async, [&] { return kep_node_lock(second, 10000); });
    // Still waiting after 20 ms, so the call does block and the success below comes from the lock
    // being given back.
    EXPECT_EQ(waiting.wait_for(std::chrono::milliseconds(20)), std::future_status::timeout);
    // Closing a handle gives its lock back.
    EXPECT_EQ(kep_node_close(first), 0);
    EXPECT_EQ(waiting.get(), 0);
}

TEST_F(ChainTest, ReadsAChecksumInABatch) {
    set_chain("[node]\nchecksum = F76C40FE\nversion = 3\n");
    int node = open();
    unsigned ones = 0xFFFFFFFF;
    unsigned char nibbles[8] = {};
    // One instruction selects the checksum, then eight entries fetch four bits each. The entries
    // hold addresses as numbers, so the variables behind them must live until the batch has run.
    std::vector<KEP_BATCH_ENTRY> batch = {{KEP_BATCH_INSTRUCTION, 0, 32, 0, 0}};
    // By reference, since the entry needs the address of the array element and not that of a copy.
    for (unsigned char& nibble : nibbles)
        batch.push_back({KEP_BATCH_DATA, 0, reinterpret_cast<unsigned long long>(&ones),
                         reinterpret_cast<unsigned long long>(&nibble), 4});
    // An empty entry ends the list, which is passed without a length.
    batch.push_back({});
    ASSERT_EQ(kep_node_batch_access(node, batch.data()), 0);
    unsigned checksum = 0;
    // The lowest four bits come first: nibbles[0] is E and nibbles[7] is F.
    for (int i = 0; i < 8; ++i)
        checksum |= static_cast<unsigned>(nibbles[i]) << 4 * i;
    EXPECT_EQ(checksum, 0xF76C40FEU);
}

TEST_F(ChainTest, FailsAsOftenAsAskedFor) {
    // The code to fail with, then how often. Instruction and data accesses count alike, so the
    // third one succeeds.
    set_chain("[node]\nfault = 11 2\n");
    int node = open();
    unsigned char byte = 0;
    EXPECT_EQ(kep_node_access_ir(node, 1, nullptr, 0), 11);
    EXPECT_EQ(kep_node_access_dr(node, 1, &byte, &byte, 0), 11);
    EXPECT_EQ(kep_node_access_ir(node, 1, nullptr, 0), 0);
}

TEST_F(ChainTest, BroadcastsToAllNodesAtOnce) {
    set_chain("[node]\nversion = 3\n[node]\nversion = 3\ninstance = 1\n");
    int first = open();
    int second = open(1);
    // Both nodes are configured before the broadcast, so that one instruction can start them.
    for (int node : {first, second}) {
        shift(node, 8);
        scan(node, 20);
    }
    int other_hub = -1;
    ASSERT_EQ(kep_hub_open("Bench : SIM0", "@1: ZK40", &other_hub), 0);
    // Ending a broadcast that was never begun does no harm, but a second one can't begin while the
    // first is open, even through another handle of the device.
    EXPECT_EQ(kep_hub_broadcast_end(hub), 0);
    EXPECT_EQ(kep_hub_broadcast_begin(hub), 0);
    EXPECT_EQ(kep_hub_broadcast_begin(other_hub), 7);
    EXPECT_EQ(kep_node_access_ir(first, 2, nullptr, 0), 0);
    EXPECT_EQ(kep_node_access_ir(second, 2, nullptr, 0), 0);
    // The end may come through another handle than the begin; otherwise the next begin would be
    // refused with 7.
    EXPECT_EQ(kep_hub_broadcast_end(other_hub), 0);
    // Both were started by the broadcast, so that this goes on to the next state.
    EXPECT_EQ(shift(first, 2), 2U);
    EXPECT_EQ(shift(second, 2), 2U);

    // A broadcast that nobody can end any more doesn't block the device.
    EXPECT_EQ(kep_hub_broadcast_begin(other_hub), 0);
    kep_hub_close(other_hub);
    kep_hub_close(hub);
    ASSERT_EQ(kep_hub_open("Bench : SIM0", "@1: ZK40", &hub), 0);
    EXPECT_EQ(kep_hub_broadcast_begin(hub), 0);
}

} // namespace
