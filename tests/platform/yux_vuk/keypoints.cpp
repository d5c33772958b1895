/*
 * Checks how keypoint files become databases and how the renames of a second file are applied to
 * the first. The map file lists the registers and state codes of a state machine, and the cmp file
 * renames registers; compose_on_transformed() brings both together. The manager keeps each
 * database under a name until destroy_keypoints_db() gets that name.
 */
#include <cstdlib>
#include <filesystem>
#include <fstream>
#include <gtest/gtest.h>
#include <yux_vuk.h>

TEST(Keypoints, TellTheRegistersAndCodesOfStateMachines) {
    std::string name = std::filesystem::temp_directory_path() / "vukXXXXXX";
    const std::string directory = mkdtemp(name.data());
    std::ofstream(directory + "/r1.map.vuk")
        << "\xEF\xBB\xBF"
           "fsm cpu:u1/state\r\n"
           "reg cpu:u1/state.a\r\nreg cpu:u1/state.b\r\n"
           "state state.idle 00\r\nstate state.run -1\r\nstate state.cut 1\r\n"
           "fsm other\r\n";
    // Renames of one file must not be chained: state.b becomes state.b~1 and doesn't go on to
    // "wrong".
    std::ofstream(directory + "/r1.cmp.vuk") << "rename cpu:u1/state.b cpu:u1/state.b~1\n"
                                                "rename cpu:u1/state.b~1 wrong\n";
    VUK_KEYPOINTS_MANAGER& manager = *VUK_KEYPOINTS_MANAGER::get_instance();
    VUK_KEYPOINTS_DB* map = manager.load_keypoints_db((directory + "/r1.map.vuk").c_str(), "design");
    VUK_KEYPOINTS_DB* fitted = manager.load_keypoints_db((directory + "/r1.cmp.vuk").c_str(), "");
    // The same file and name are used a second time, so this database has to get another name, or
    // the three could not be destroyed one by one below.
    VUK_KEYPOINTS_DB* again = manager.load_keypoints_db((directory + "/r1.map.vuk").c_str(), "design");
    ASSERT_TRUE(map && fitted && again);
    EXPECT_EQ(manager.load_keypoints_db((directory + "/r2.map.vuk").c_str(), "design"), nullptr);
    EXPECT_EQ(manager.load_keypoints_db(directory.c_str(), "design"), nullptr);
    // The files go before the databases are used, so everything must have been read by now.
    std::filesystem::remove_all(directory);

    EXPECT_TRUE(map->compose_on_transformed(fitted, ""));
    ASSERT_EQ(map->get_register_transformations().size(), 2u);
    VUK_TRANSFORMATION& machine = *map->get_register_transformations()[0];
    EXPECT_EQ(machine.get_kind(), 0x200u);
    EXPECT_STREQ(machine.get_transformed(1)->get_name(), "cpu:u1/state.a");
    EXPECT_STREQ(machine.get_transformed(2)->get_name(), "cpu:u1/state.b~1");
    EXPECT_EQ(machine.get_transformed(3), nullptr);

    const VUK_STATE_TABLE& table = *machine.get_state_table();
    EXPECT_STREQ(table.get_fsm_name(), "cpu:u1/state");
    EXPECT_EQ(table.get_state_transformed_size(), 2);
    ASSERT_EQ(table.get_num_states(), 3);
    EXPECT_STREQ(table.get_state_name(2), "state.run");
    // Rows are states, columns are registers, and index 1 is the last digit of a code. So "-1"
    // gives 1 for the first register and NO_DIGIT for the second, and the short code "1" gives the
    // same.
    const int codes[3][2] = {{0, 0}, {1, VUK_STATE_TABLE::NO_DIGIT}, {1, VUK_STATE_TABLE::NO_DIGIT}};
    for (int state = 1; state <= 3; ++state)
        for (int index = 1; index <= 2; ++index)
            EXPECT_EQ(table.get_transformed_value(state, index), codes[state - 1][index - 1])
                << state << index;

    // Each is destroyed by the name it got.
    for (VUK_KEYPOINTS_DB* database : {map, fitted, again})
        EXPECT_TRUE(manager.destroy_keypoints_db(database->get_name()));
    EXPECT_FALSE(manager.destroy_keypoints_db("design"));
}
