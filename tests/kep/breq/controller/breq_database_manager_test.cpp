/*
 * Tests that state machines, their registers and their state encodings are read back correctly,
 * before synthesis from name lines and after fitting from the .vuk files under db. Each test
 * writes its input files before constructing the database, then compares one flattened string, so
 * order, names and patterns are checked together.
 */
#include "controller/breq_database_manager.h"

#include "compiled_design_test.h"

#include <fstream>

namespace {

using DATABASE = BREQ_DATABASE_MANAGER;

class BREQ_DATABASE : public COMPILED_DESIGN_TEST {
protected:
    // Appends, so names already in the file stay. The temporary stream closes at the end of its
    // statement, which puts the text on disk before compile() runs.
    void add_names(const char* lines) {
        std::ofstream(path("crossing.names"), std::ios::app) << lines;
        compile();
    }
    // Machines with their registers, and their states with what the registers hold.
    static QString describe(const DATABASE& database) {
        QStringList text;
        for (const QString& name : database.get_state_machine_list()) {
            QStringList symbols, patterns;
            database.get_mnemonic_list(name, &symbols, &patterns);
            EXPECT_EQ(symbols.size(), patterns.size());
            text.append(name + '(' + database.get_node_list(name).join(' ') + ')');
            // A size mismatch above does not stop the loop; value(i) then gives an empty pattern
            // instead of reading out of range.
            for (qsizetype i = 0; i < symbols.size(); ++i)
                text.append(symbols[i] + '=' + patterns.value(i));
        }
        return text.join(' ');
    }
};

TEST_F(BREQ_DATABASE, a_state_has_a_register_before_synthesis) {
    add_names("name\tcrossing|fsm\t400\n"
              "name\tcrossing|fsm.idle\t80000140\n"
              "name\tcrossing|fsm.run\t80000140\n"
              "name\tcrossing|fsm.done\t80000140\n"
              "name\tcrossing|u1\t100\tcore\n"
              "name\tcrossing|u1|fsm\t400\n"
              "name\tcrossing|u1|fsm.only\t80000140\n"
              "name\tcrossing|other~1\t400\n"
              "name\tcrossing|other~1.a\t80000140\n"
              "name\tcrossing|empty\t400\n");
    const DATABASE database(DATABASE::PRE_SYNTHESIS);
    EXPECT_TRUE(database.is_database_loaded());
    // One bit per state, the first state lowest: idle=001, done=100. Neither other~1, though it
    // has a state, nor the stateless empty is expected.
    EXPECT_EQ(describe(database), "fsm(fsm.idle fsm.run fsm.done) idle=001 run=010 done=100 "
                                  "core:u1|fsm(core:u1|fsm.only) only=1");
    EXPECT_EQ(database.get_node_list("unknown"), QStringList());
    EXPECT_TRUE(DATABASE::find_all_nodes({"fsm.idle", "core:u1|fsm.only"}));
    EXPECT_FALSE(DATABASE::find_all_nodes({"fsm.idle", "fsm.gone"}));
}

TEST_F(BREQ_DATABASE, fitting_encodes_states_anew) {
    // Must run before the files below exist, as it expects loading to fail.
    EXPECT_FALSE(DATABASE(DATABASE::POST_FITTING).is_database_loaded());
    // The second block for u1/fsm must not show: u1/c is absent and idle stays 00. The pattern 0-
    // is expected as 0X.
    std::ofstream(path("db/crossing.map.vuk")) << "fsm u1/fsm\nreg u1/a\nreg u1/b\n"
                                                  "state fsm.idle 00\nstate fsm.run 0-\nstate fsm.done 11\n"
                                                  "fsm u1/fsm\nreg u1/c\nstate fsm.idle 0\n";
    std::ofstream(path("db/crossing.cmp.vuk")) << "rename u1/b u1/b~fitted\n";
    for (int i = 0; i < 2; ++i) { // the first one leaves nothing behind
        const DATABASE database(DATABASE::POST_FITTING);
        EXPECT_TRUE(database.is_database_loaded());
        EXPECT_EQ(describe(database), "u1|fsm(u1|a u1|b~fitted) idle=00 run=0X done=11");
    }
}

} // namespace
