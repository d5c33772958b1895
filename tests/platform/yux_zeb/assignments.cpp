/*
 * Checks how assignments of the current revision are set, found and removed, and how locks guard
 * them. The fixture opens the project and takes the write lock, so its tests can set values at
 * once. Changes are made in memory; write_unlock(true) at the outermost level writes them to
 * r1.ksf and tells the listeners, while write_unlock(false) ends the lock without writing. Filters
 * and the last error status are state of the manager, which a test has to reset or read in time.
 */
#include "project_fixture.h"
#include <zyl_gen.h>
#include <zyl_ntfq.h>

class Assignments : public PROJECT_FIXTURE {
protected:
    Assignments() {
        open();
        m_manager.write_lock(false);
    }
};

TEST_F(Assignments, AreRefusedWithTheReason) {
    // Each row is a request to refuse. ILLEGAL_SECTION covers both directions: the top entity must
    // not have a section, and 1316 must not be without one.
    const struct {
        int type;
        const char *value, *section;
        int status;
    } cases[] = {
        {4711, "x", "", ZEB_MANAGER::ILLEGAL_ASSIGNMENT},
        {ZEB_VARIABLE_LOCATION, "PIN_1", "", ZEB_MANAGER::ILLEGAL_TARGET}, // not a global assignment
        {ZEB_VARIABLE_TOP_ENTITY, "x", "part", ZEB_MANAGER::ILLEGAL_SECTION},
        {1316, "member", "", ZEB_MANAGER::ILLEGAL_SECTION},
        {ZEB_VARIABLE_TOP_ENTITY, " ", "", ZEB_MANAGER::ILLEGAL_VALUE},
        {ZEB_VARIABLE_ENABLE_ANALYZER, "maybe", "", ZEB_MANAGER::ILLEGAL_VALUE},
        {ZEB_VARIABLE_FAMILY, "ZK99", "", ZEB_MANAGER::ILLEGAL_VALUE},
        {ZEB_VARIABLE_DEVICE, "ZK99", "", ZEB_MANAGER::ILLEGAL_VALUE},
        {1326, "On", "power", ZEB_MANAGER::ILLEGAL_VALUE},
        {1328, "10 parsecs", "power", ZEB_MANAGER::ILLEGAL_VALUE},
    };
    for (const auto& c : cases) {
        EXPECT_EQ(set(c.type, c.value, c.section), nullptr) << c.type << " " << c.value;
        EXPECT_EQ(m_manager.get_last_error_status(), c.status) << c.type << " " << c.value;
    }
    EXPECT_TRUE(set(ZEB_VARIABLE_DEVICE, "zk40m400b"));
    EXPECT_TRUE(set(1328, "10 ns", "power"));
    m_manager.write_unlock(false);
    // The fixture's lock was the last one, so even a valid value is refused from here on.
    EXPECT_EQ(set(ZEB_VARIABLE_TOP_ENTITY, "x"), nullptr);
    EXPECT_EQ(m_manager.get_last_error_status(), ZEB_MANAGER::NOT_WRITE_LOCKED);
}

TEST_F(Assignments, ReplaceOrAddByType) {
    ZEB_ASSIGNMENT* family = set(ZEB_VARIABLE_FAMILY, "ZK40");
    // A type with a single value keeps its object and just gets the new value, so pointers to it
    // stay good.
    EXPECT_EQ(set(ZEB_VARIABLE_FAMILY, "ZK10"), family);
    EXPECT_EQ(m_manager.get_project_family_enum(), 6);
    set(ZEB_VARIABLE_SOURCE_FILE, "a.v");
    set(ZEB_VARIABLE_SOURCE_FILE, "sub/b.v");
    set(ZEB_VARIABLE_SOURCE_FILE, "a.v");
    set(ZEB_VARIABLE_ANALYZER_FILE, "/abs/s.wdk");

    std::vector<ZEB_ASSIGNMENT*> found;
    // The filter stays set until it is reset and would narrow later questions. It lets two of the
    // four calls above show: the second "a.v" adds nothing, and the analyzer file lacks the trait.
    m_manager.set_trait_filter(ZEB_TRAIT_FILE);
    m_manager.get_global_assignment_coll(nullptr, &found, true);
    m_manager.reset_filters();
    ASSERT_EQ(found.size(), 2u);
    // get_value() puts the project directory before a relative path, while the unmodified value is
    // the text that was set.
    EXPECT_EQ(found[1]->get_value(false), m_directory + "/sub/b.v");
    EXPECT_STREQ(found[1]->get_unmodified_value(false), "sub/b.v");

    ZEB_MGR_INPUT_PARAMETERS second = request(ZEB_VARIABLE_SOURCE_FILE, "sub/b.v");
    EXPECT_TRUE(m_manager.remove_global_assignment(&second));
    EXPECT_FALSE(m_manager.remove_global_assignment(&second));
    EXPECT_TRUE(found[1]->is_removed()); // and still there to look at
    m_manager.remove_all_assignments_of_type(ZEB_VARIABLE_SOURCE_FILE);
    EXPECT_EQ(get(m_manager, ZEB_VARIABLE_SOURCE_FILE), "(none)");
}

TEST_F(Assignments, HaveNoEffectWhileIgnored) {
    write("r1.ksf", "set_global_assignment -name ENABLE_ANALYZER -disable On\n"
                    "set_global_assignment -name FAMILY -disable ZK20\n");
    // The fixture has already opened the project with other settings, so it is opened again to
    // read the new file.
    ASSERT_TRUE(open());
    ZEB_MGR_INPUT_PARAMETERS analyzer = request(ZEB_VARIABLE_ENABLE_ANALYZER);
    EXPECT_FALSE(m_manager.get_bool_assignment(&analyzer));
    EXPECT_EQ(m_manager.get_global_enum_assignment(&analyzer), 0);
    EXPECT_EQ(m_manager.get_global_assignment(&analyzer), nullptr);
    EXPECT_EQ(get(m_manager, ZEB_VARIABLE_FAMILY), "(none)");
    std::vector<ZEB_ASSIGNMENT*> all;
    // The collection still has both ignored assignments, although the questions for values above
    // act as if they weren't there.
    m_manager.get_global_assignment_coll(nullptr, &all, true);
    EXPECT_EQ(all.size(), 2u);
    EXPECT_TRUE(m_manager.get_global_assignment_ptr(&analyzer)->is_ignored());
}

TEST_F(Assignments, AreFoundBySection) {
    set(1316, "a", "Group 1");
    set(1316, "b", "Group 1");
    set(1327, "x.vcd", "x");
    // Sections are compared without regard to case, so "group 1" finds what was set for "Group 1".
    ZEB_MGR_INPUT_PARAMETERS group = request(1316, "", "group 1");
    std::vector<ZEB_ASSIGNMENT*> found;
    m_manager.get_global_assignment_coll(&group, &found, true);
    EXPECT_EQ(found.size(), 2u);
    std::vector<std::string> sections;
    EXPECT_TRUE(m_manager.get_list_of_section_identifiers(14, &sections, ""));
    // The list is limited to the kind asked for, so "Group 1" is not in it.
    EXPECT_EQ(sections, std::vector<std::string>{"x"});
    EXPECT_TRUE(m_manager.remove_all_assignments_in_section("x", ""));
    EXPECT_FALSE(m_manager.check_if_assignments_exist_for_section(14, "x"));
    EXPECT_EQ(get(m_manager, ZEB_VARIABLE_FAMILY), "ZK20");
}

TEST_F(Assignments, LibraryPathsReachTheFileSearch) {
    set(ZEB_VARIABLE_LIBRARY_PATHS, "ip;../shared");
    set(ZEB_VARIABLE_LIBRARY_PATH, "more");
    // The list and the single path are joined by semicolons in the order in which they were set.
    EXPECT_EQ(gen_get_project_library_paths(), "ip;../shared;more");
    EXPECT_EQ(gen_get_project_dir_path().fullpath(), m_directory + "/");
    m_manager.close_project(false);
    // The search paths are global, so closing has to clear them, or the next project would search
    // there.
    EXPECT_EQ(gen_get_project_library_paths(), "");
}

TEST_F(Assignments, LocksNestAndTellOfChanges) {
    // Creating the object is enough to be notified, as nothing here registers it.
    struct LISTENER : NTFQ_NOTIFY_TARGET {
        bool on_ntfq_notify(int id, std::uint64_t, bool ok) override {
            if (id != ntfq_get_message(NTFQ_MSG_ZEB_ASSIGNMENTS_CHANGED)) return ok;
            ++calls;
            // Listeners are told after the lock has ended, so that they can take one themselves.
            EXPECT_FALSE(ZEB_MANAGER::get_zeb_manager()->is_write_locked());
            // The refusal must not matter: write_unlock(true) still has to return true below.
            return false;
        }
        const NTFQ_MESSAGE_MAP* get_message_map() const override { return nullptr; }
        int calls = 0;
    } listener;

    EXPECT_TRUE(m_manager.read_lock()); // inside the write lock
    // This is the second level above the fixture's lock. The first write_unlock(true) goes from
    // two to one and neither writes nor tells; the second reaches zero and does both.
    EXPECT_TRUE(m_manager.write_lock(false));
    set(ZEB_VARIABLE_TOP_ENTITY, "cpu");
    EXPECT_TRUE(m_manager.write_unlock(true));
    EXPECT_TRUE(m_manager.is_write_locked());
    EXPECT_EQ(listener.calls, 0);
    EXPECT_TRUE(m_manager.write_unlock(true));
    EXPECT_EQ(listener.calls, 1);
    EXPECT_NE(read("r1.ksf").find("TOP_ENTITY cpu"), std::string::npos);

    // The read lock taken inside the write lock outlives it and keeps new writers out until it is
    // given back.
    EXPECT_FALSE(m_manager.write_lock(false)); // somebody still reads
    EXPECT_TRUE(m_manager.read_unlock());
    EXPECT_FALSE(m_manager.read_unlock());
    EXPECT_TRUE(m_manager.write_lock(false));
}

TEST_F(Assignments, LocksEndWithTheirScope) {
    // The fixture's lock has to go first, or the guards below would merely be inner levels.
    m_manager.write_unlock(false);
    {
        // Without release() the guard ends the lock and writes nothing, as the check after the
        // block shows.
        const ZEB_WRITE_LOCK lock(&m_manager);
        ASSERT_TRUE(lock);
        set(ZEB_VARIABLE_TOP_ENTITY, "cpu");
    }
    EXPECT_FALSE(m_manager.is_write_locked());
    EXPECT_EQ(read("r1.ksf").find("TOP_ENTITY cpu"), std::string::npos);
    ZEB_WRITE_LOCK lock(&m_manager);
    // release() writes the file. The value set under the first guard was still in memory, so it
    // gets there now.
    EXPECT_TRUE(lock.release());
    EXPECT_NE(read("r1.ksf").find("TOP_ENTITY cpu"), std::string::npos);
    {
        const ZEB_READ_LOCK reading(&m_manager);
        EXPECT_TRUE(reading);
        ZEB_WRITE_LOCK refused(&m_manager);
        // A guard that got no lock is false, and releasing it fails without ending the read lock
        // around it.
        EXPECT_FALSE(refused || refused.release());
    }
    EXPECT_FALSE(m_manager.is_read_locked());
}
