/*
 * Checks the dialog that adds state machines as buses with names for their states or, with true as
 * its last argument, renews the names on buses that are there. The fixture writes two machines
 * into the names file, compiles, writes a map file for the choice Post-fitting and then empties
 * the node list. The tests read the dialog's list as one string, select rows, press OK and compare
 * the manager's rows, symbols and undo steps.
 */
#include "dialog/breq_state_machine_dlg.h"

#include "../controller/compiled_design_test.h"
#include "dialog_test.h"

#include <fstream>
#include <mvr_data_mnemonics.h>
#include <mvr_data_session.h>
#include <QCheckBox>
#include <QTreeWidget>

namespace {

class BREQ_STATE_MACHINES : public COMPILED_DESIGN_TEST {
protected:
    BREQ_STATE_MACHINES() {
        // Appended, so that names already in the file stay. The unnamed stream closes at the end
        // of its statement, which writes the lines out before compile() runs.
        std::ofstream(path("crossing.names"), std::ios::app)
            << "name\tcrossing|fsm\t400\nname\tcrossing|fsm.idle\t80000140\nname\tcrossing|fsm."
               "run\t80000140\n"
               "name\tcrossing|u1\t100\tcore\n"
               "name\tcrossing|u1|fsm\t400\nname\tcrossing|u1|fsm.on\t80000140\n"
               "name\tcrossing|a\t80002140\nname\tcrossing|b\t80002140\n";
        compile();
        // The first machine rests on registers a and b, which the lines above name; the second on
        // c, which they don't. Its row is later shown as untappable.
        std::ofstream(path("db/crossing.map.vuk"))
            << "fsm fsm\nreg a\nreg b\nstate fsm.idle 01\nstate fsm.run 10\n"
               "fsm gone\nreg c\nstate gone.x 1\n";
        const BREQ_ACTION_GUARD guard(&manager);
        manager.delete_node(0, manager.get_node_count() - 1);
    }

    static std::string rows_of(const QDialog& dialog) {
        const auto* list = field<QTreeWidget>(dialog, "state_machines");
        std::string text;
        for (int row = 0; row < list->topLevelItemCount(); ++row) {
            const QTreeWidgetItem* item = list->topLevelItem(row);
            // An asterisk marks a row that is enabled: "fsm: fsm_table*" is on offer, "fsm:
            // Already tapped" is not.
            text += (row ? ", " : "") + item->text(0).toStdString() + ": " + item->text(1).toStdString() +
                    (item->isDisabled() ? "" : "*");
        }
        return text;
    }
    static void select(const QDialog& dialog, int row) {
        field<QTreeWidget>(dialog, "state_machines")->topLevelItem(row)->setSelected(true);
    }
    std::string symbol(int row, const char* value) const {
        QString text;
        manager.get_node_mnemonics_symbol(row, value, &text);
        return text.toStdString();
    }
};

TEST_F(BREQ_STATE_MACHINES, are_added_as_buses_with_names_for_their_states) {
    BREQ_STATE_MACHINE_DLG dialog(nullptr, &manager, false);
    EXPECT_EQ(rows_of(dialog), "fsm: fsm_table*, core:u1|fsm: fsm_table (1)*");
    EXPECT_FALSE(press_ok(dialog));
    select(dialog, 0);
    select(dialog, 1);
    EXPECT_TRUE(press_ok(dialog));
    EXPECT_EQ(rows(), "fsm(fsm.idle fsm.run) core:u1|fsm(core:u1|fsm.on)");
    EXPECT_EQ(symbol(0, "10"), "run");
    // Rows count the states, too: 0 is fsm, 1 and 2 are its states, 3 is the second bus.
    EXPECT_EQ(symbol(3, "1"), "on");
    manager.on_edit_undo();
    EXPECT_EQ(rows(), "");
    manager.on_edit_redo();

    BREQ_STATE_MACHINE_DLG again(nullptr, &manager, false);
    EXPECT_EQ(rows_of(again), "fsm: Already tapped, core:u1|fsm: Already tapped");
    choose(again, "netlist", "Post-fitting");
    // Built of registers, the machine isn't taken for the tapped one. Its table becomes fsm_table
    // (2), since the plain name and (1) are in use.
    EXPECT_EQ(rows_of(again), "fsm: fsm_table (2)*, gone: Untappable due to register push-back");
    select(again, 0);
    EXPECT_TRUE(press_ok(again));
    EXPECT_EQ(rows(), "fsm(fsm.idle fsm.run) core:u1|fsm(core:u1|fsm.on) fsm (1)(a b)");
    // Five rows were there, so row 5 is the new bus fsm (1) and row 6 its first register a.
    EXPECT_EQ(manager.get_node_tap_mode(6, -1), MVR_MTYPE_PROBEONLY_TAP);
    EXPECT_EQ(symbol(5, "10"), "run");
}

TEST_F(BREQ_STATE_MACHINES, get_their_names_anew) {
    {
        BREQ_STATE_MACHINE_DLG dialog(nullptr, &manager, true);
        EXPECT_EQ(rows_of(dialog), "fsm: Not tapped, core:u1|fsm: Not tapped");
        manager.insert_nodes("fsm", {"fsm.idle", "fsm.run"}, MVR_MTYPE_CLASSIC_TAP, true);
        // Calls the state at 10 old, where the design calls it run. The difference shows later
        // whether the names were renewed.
        manager.create_mnemonic_table(0, "mine", {"idle", "old"}, {"01", "10"});
    }
    // It is on the Setup tab only.
    {
        const BREQ_ACTION_GUARD guard(&manager);
        for (const int row : {1, 2})
            manager.set_node_capture_type(row, MVR_WTYPE_TRIGGER);
    }
    window.tab = {BREQ_WINDOW::TAB_DATA};
    BREQ_STATE_MACHINE_DLG dialog(nullptr, &manager, true);
    EXPECT_EQ(rows_of(dialog), "fsm: mine*, core:u1|fsm: Not tapped");
    // Toggles between filling the bus's own table, mine, and making a new one; the second click
    // goes back to mine.
    click(dialog, "overwrite");
    EXPECT_EQ(rows_of(dialog), "fsm: fsm_table*, core:u1|fsm: Not tapped");
    click(dialog, "overwrite");
    select(dialog, 0);
    EXPECT_TRUE(press_ok(dialog));
    // symbol() asks the tab in use, and the bus is on Setup alone.
    window.tab = {BREQ_WINDOW::TAB_SETUP};
    EXPECT_EQ(symbol(0, "10"), "run");
    EXPECT_EQ(rows_of(BREQ_STATE_MACHINE_DLG(nullptr, &manager, true)),
              "fsm: Mnemonics unchanged, core:u1|fsm: Not tapped");
}

TEST_F(BREQ_STATE_MACHINES, can_be_added_again_with_another_state) {
    manager.insert_nodes("fsm", {"fsm.idle"}, MVR_MTYPE_CLASSIC_TAP, true);
    BREQ_STATE_MACHINE_DLG dialog(nullptr, &manager, false);
    // A bus with one of the two states isn't the whole machine, so fsm is offered again. The new
    // bus starts at row 2, after fsm and fsm.idle.
    EXPECT_EQ(rows_of(dialog), "fsm: fsm_table*, core:u1|fsm: fsm_table (1)*");
    select(dialog, 0);
    EXPECT_TRUE(press_ok(dialog));
    EXPECT_EQ(rows(), "fsm(fsm.idle) fsm (1)(fsm.idle fsm.run)");
    EXPECT_EQ(symbol(2, "10"), "run");
    EXPECT_EQ(rows_of(BREQ_STATE_MACHINE_DLG(nullptr, &manager, false)),
              "fsm: Already tapped, core:u1|fsm: fsm_table (1)*");
}

// Whose registers were there before as signals of their own.
TEST_F(BREQ_STATE_MACHINES, are_marked_and_have_the_order_of_their_names) {
    for (const bool is_gen1 : {false, true}) {
        SCOPED_TRACE(is_gen1);
        is_gen1 ? open_demo_in_gen1() : open_demo();
        {
            const BREQ_ACTION_GUARD guard(&manager);
            manager.delete_node(0, manager.get_node_count() - 1);
        }
        const std::vector<MVR_TX_SIGNAL_NODES*> tabs = {manager.get_trigger_nodes(-1),
                                                        manager.get_signal_nodes(-1)};
        const auto expect = [&](MVR_DATA_SIGNAL_TYPE type, bool is_lsb_first) {
            for (MVR_TX_SIGNAL_NODES* nodes : tabs) {
                // The bus and its two states are the last three rows: of five rows it is row 2,
                // and of three, after grouping by hand, row 0.
                const int bus = nodes->get_node_count() - 3;
                EXPECT_EQ(nodes->get_signal_type(bus), type);
                EXPECT_EQ(nodes->is_node_lsb_to_msb(bus), is_lsb_first);
            }
        };
        {
            const BREQ_ACTION_GUARD guard(&manager);
            for (const char* name : {"fsm.idle", "fsm.run"})
                manager.insert_node(name, MVR_STYPE_REGISTER, MVR_MTYPE_CLASSIC_TAP, false);
        }
        {
            BREQ_STATE_MACHINE_DLG dialog(nullptr, &manager, false);
            select(dialog, 0);
            EXPECT_TRUE(press_ok(dialog));
        }
        EXPECT_EQ(rows(), "fsm.idle fsm.run fsm(fsm.idle fsm.run)");
        expect(MVR_STYPE_MACHINE, true);
        manager.on_edit_undo();
        EXPECT_EQ(rows(), "fsm.idle fsm.run");

        // Grouped by hand.
        {
            const BREQ_ACTION_GUARD guard(&manager);
            manager.group_node(0, 1);
            manager.create_mnemonic_table(0, "mine", {"idle", "run"}, {"01", "10"});
            // Set against the order that the dialog gives, so that its change shows.
            manager.set_node_lsb_to_msb(0, false);
        }
        expect(MVR_STYPE_REGISTER, false);
        {
            BREQ_STATE_MACHINE_DLG dialog(nullptr, &manager, true);
            EXPECT_EQ(rows_of(dialog), "fsm: mine*, core:u1|fsm: Not tapped");
            select(dialog, 0);
            EXPECT_TRUE(press_ok(dialog));
        }
        expect(MVR_STYPE_MACHINE, true);
        EXPECT_EQ(rows_of(BREQ_STATE_MACHINE_DLG(nullptr, &manager, true)),
                  "fsm: Mnemonics unchanged, core:u1|fsm: Not tapped");
        // One undo takes back the type and the order together.
        manager.on_edit_undo();
        expect(MVR_STYPE_REGISTER, false);
    }
}

TEST_F(BREQ_STATE_MACHINES, may_be_missing) {
    manager.close_document();
    BREQ_STATE_MACHINE_DLG dialog(nullptr, &manager, false);
    // The hint is a disabled row with an empty second column, hence the colon at the end and no
    // asterisk.
    EXPECT_EQ(rows_of(dialog), "No pre-synthesis state machines found: ");
    EXPECT_FALSE(press_ok(dialog));
}

} // namespace
