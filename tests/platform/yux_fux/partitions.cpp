/*
 * Checks that partitions and compilation mode follow the file r1.parts, and that changes get there
 * only through begin_modify(), set_netlist_type() and end_modify(). The tests rewrite the file
 * with write() and ask again with find() and mode(). Nobody tells the manager about a rewrite, so
 * its answers have to notice it by themselves.
 */
#include <cstdlib>
#include <filesystem>
#include <fstream>
#include <gtest/gtest.h>
#include <sstream>
#include <yux_fux.h>
#include <yux_zeb.h>

// An open project with the revisions r1 and r2.
class Partitions : public testing::Test {
protected:
    Partitions() {
        std::string name = std::filesystem::temp_directory_path() / "fuxXXXXXX";
        m_directory = mkdtemp(name.data());
        std::ofstream(m_directory + "/top.kpf") << "REVISION = r1\nREVISION = r2\n";
        m_zeb.open_project(m_directory.c_str(), "top", "");
    }
    ~Partitions() override {
        m_zeb.close_project(false);
        std::filesystem::remove_all(m_directory);
    }

    void write(const std::string& text) { std::ofstream(m_directory + "/r1.parts") << text; }
    std::string read() {
        std::ostringstream text;
        text << std::ifstream(m_directory + "/r1.parts").rdbuf();
        return text.str();
    }
    // Id and netlist type; empty for no partition.
    static std::string find(const char* path) {
        // For the line "1 1 8 cpu:u1|alu:the alu" the result is "1 8", made of its first and third
        // number.
        const FUX_PARTITION* partition =
            FUX_PARTITION_MANAGER::get_instance()->get_partition_by_short_hpath(path);
        return partition
                   ? std::to_string(partition->get_id()) + " " + std::to_string(partition->get_netlist_type())
                   : "";
    }
    static int mode() {
        return FUX_PARTITION_MANAGER::get_instance()
            ->get_project_info()
            ->get_effective_incremental_compilation_mode();
    }

    std::string m_directory;
    ZEB_MANAGER& m_zeb = *ZEB_MANAGER::get_zeb_manager();
};

TEST_F(Partitions, AreThoseOfTheCurrentRevisionAsItsFileHasThemNow) {
    EXPECT_EQ(mode(), 0); // no file
    // Without a file there is still a root partition, with number and type 0.
    EXPECT_EQ(find("|"), "0 0");
    // The path is the rest of the line after three numbers, so it may hold a blank, and the
    // carriage return must not become part of it.
    write("mode 2\r\n0 2 2 |\r\n1 1 8 cpu:u1|alu:the alu\r\n");
    EXPECT_EQ(mode(), FUX_PROJECT_INFO::INCREMENTAL);
    EXPECT_EQ(find("|"), "0 2");
    EXPECT_EQ(find("cpu:u1|alu:the alu"), "1 8");
    EXPECT_EQ(find("cpu:u1"), "");
    EXPECT_EQ(find(nullptr), "");
    // There is no file r2.parts, so r2 has the defaults, and going back to r1 must bring its own
    // values again.
    m_zeb.set_active_revision_name("r2", true, false);
    EXPECT_EQ(mode(), 0);
    m_zeb.set_active_revision_name("r1", true, false);
    EXPECT_EQ(mode(), FUX_PROJECT_INFO::INCREMENTAL);
    m_zeb.close_project(false);
    EXPECT_EQ(find("|"), "0 0");
    EXPECT_FALSE(FUX_PARTITION_MANAGER::get_instance()->begin_modify());
}

TEST_F(Partitions, ANewNetlistTypeIsWrittenAtTheEnd) {
    write("# ours\nmode 2\n0 2 2 |\n1 1 2 cpu:u1\n");
    FUX_PARTITION_MANAGER& manager = *FUX_PARTITION_MANAGER::get_instance();
    FUX_PARTITION* cpu = manager.get_partitions()[1];
    EXPECT_FALSE(manager.set_netlist_type(cpu, FUX_NETLIST_POST_FIT));
    EXPECT_TRUE(manager.begin_modify());
    EXPECT_TRUE(manager.set_netlist_type(cpu, FUX_NETLIST_POST_FIT));
    // A change is pending until end_modify(), so questions still get the old type.
    EXPECT_EQ(find("cpu:u1"), "1 2");
    EXPECT_TRUE(manager.end_modify(false));
    EXPECT_EQ(cpu->get_netlist_type(), FUX_NETLIST_POST_FIT);
    // Just the type in the line of cpu:u1 goes from 2 to 8; the comment and the other lines stay
    // as they were.
    EXPECT_EQ(read(), "# ours\nmode 2\n0 2 2 |\n1 1 8 cpu:u1\n");

    // The file cannot be written.
    EXPECT_TRUE(manager.begin_modify());
    EXPECT_TRUE(manager.set_netlist_type(cpu, FUX_NETLIST_SOURCE_FILE));
    // With its directory renamed, the path of r1.parts leads nowhere, so writing fails whatever
    // rights the user has.
    std::filesystem::rename(m_directory, m_directory + "_away");
    EXPECT_FALSE(manager.end_modify(false));
    // A failed end_modify() has to take the pending type back to the last one written.
    EXPECT_EQ(cpu->get_netlist_type(), FUX_NETLIST_POST_FIT);
    std::filesystem::rename(m_directory + "_away", m_directory);

    // The file changed while a question about the partition was open.
    write("mode 2\n0 2 2 |\n");
    EXPECT_EQ(find("cpu:u1"), "");
    // The partition is no longer found, but the pointer taken before must remain readable.
    EXPECT_EQ(cpu->get_id(), 1);
    EXPECT_TRUE(manager.begin_modify());
    EXPECT_FALSE(manager.set_netlist_type(cpu, FUX_NETLIST_SOURCE_FILE));
    EXPECT_EQ(read(), "mode 2\n0 2 2 |\n");
}
