/*
 * Checks how long a design lent by DBMUI_MANAGER lives while its names file is rewritten, the
 * revision changes or the project closes. The fixture opens a project in a temporary directory,
 * compile() writes db/r1.names as a compilation would, and borrow() takes a design that
 * unget_lox_cmp_action_pt_instance() gives back. The managers come from static getters and outlast
 * a test, so the project is closed before its directory goes.
 */
#include <cstdlib>
#include <filesystem>
#include <fstream>
#include <gtest/gtest.h>
#include <yux_dbmui.h>
#include <yux_zeb.h>

// An open project whose revision was compiled to the names of `compile`.
class Lending : public testing::Test {
protected:
    Lending() {
        std::string name = std::filesystem::temp_directory_path() / "dbmXXXXXX";
        m_directory = mkdtemp(name.data());
        std::filesystem::create_directory(m_directory + "/db");
        std::ofstream(m_directory + "/top.kpf") << "REVISION = r1\nREVISION = r2\n";
        ZEB_MANAGER::get_zeb_manager()->open_project(m_directory.c_str(), "top", "");
    }
    ~Lending() override {
        close();
        std::filesystem::remove_all(m_directory);
    }

    void compile(const std::string& root) {
        const std::string path = m_directory + "/db/r1.names";
        // The unnamed stream is closed at the end of this statement, so no late write can change
        // the time that is set next.
        std::ofstream(path) << "name\t" << root << "\t100\t" << root << "\n";
        // m_age puts the first file one second ahead and the second one two, so that files written
        // in quick succession still differ in time.
        std::filesystem::last_write_time(path,
                                         std::filesystem::file_time_type::clock::now() + m_age++ * m_second);
    }
    void close() {
        if (ZEB_MANAGER::get_zeb_manager()->close_project(false))
            ntfq_broadcast_notify(NTFQ_MSG_POST_NOTIFY_PROJECT_CLOSE, 1);
    }
    LOX_ACTION_PT_INSTANCE* borrow() {
        return m_manager.get_lox_cmp_action_pt_instance("test", 0, false, nullptr);
    }
    static std::string root(LOX_ACTION_PT_INSTANCE* design) {
        return design->get_m_rooted_at()->get_unit_name();
    }

    const std::chrono::seconds m_second{1};
    int m_age = 1;
    std::string m_directory;
    DBMUI_MANAGER& m_manager = *DBMUI_MANAGER::get_dbmui_manager(0);
};

TEST_F(Lending, ABorrowedDesignStaysUntilItIsGivenBack) {
    EXPECT_EQ(borrow(), nullptr); // not compiled
    compile("old");
    LOX_ACTION_PT_INSTANCE* first = borrow();
    ASSERT_TRUE(first);
    compile("new");
    LOX_ACTION_PT_INSTANCE* second = borrow();
    EXPECT_EQ(second, first);
    m_manager.unget_lox_cmp_action_pt_instance(&first, "test");
    EXPECT_EQ(first, nullptr);
    m_manager.unget_lox_cmp_action_pt_instance(&first, "test"); // null is accepted
    // Two loans need two returns: after the first one the old design must still be readable,
    // though a newer file exists.
    EXPECT_EQ(root(second), "old");
    m_manager.unget_lox_cmp_action_pt_instance(&second, "test");
    LOX_ACTION_PT_INSTANCE* third = borrow();
    EXPECT_EQ(root(third), "new");
    compile("newest");
    ntfq_broadcast_notify(NTFQ_MSG_POST_NOTIFY_PROJECT_CLOSE, 0); // the close was refused
    // The third design is still lent, so the newest file isn't read yet.
    EXPECT_EQ(root(borrow()), "new");

    ZEB_MANAGER::get_zeb_manager()->set_active_revision_name("r2", true, false);
    EXPECT_EQ(borrow(), nullptr);
    close(); // frees what was not given back
    EXPECT_EQ(borrow(), nullptr);
    EXPECT_EQ(m_manager.get_revision_name(), nullptr);
    m_manager.unget_lox_cmp_action_pt_instance(&third, "test");
}
