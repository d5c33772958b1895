/*
 * Drives two plug-in dialogs through their widgets and checks what they leave behind: the
 * hierarchy picked in one, and the options that the other writes to the manager. The options tests
 * share a fixture that empties the demo's node list, opens the sample plug-in and gives its two
 * buses different prefixes. state() sums up both buses in one string, which is compared after OK,
 * undo and redo.
 */
#include "dialog/breq_plugin_hierarchy_dlg.h"
#include "dialog/breq_plugin_option_dlg.h"
#include "dialog_test.h"

#include <QLabel>
#include <QListWidget>
#include <QTreeWidget>
#include <sample_plugin.h>

namespace {

TEST(BREQ_PLUGIN_HIERARCHY_DLG, needs_a_choice) {
    BREQ_PLUGIN_HIERARCHY_DLG dialog(nullptr, {"core:u1", "core:u2"});
    EXPECT_FALSE(press_ok(dialog));
    field<QListWidget>(dialog, "hierarchies")->setCurrentRow(1);
    EXPECT_TRUE(press_ok(dialog));
    EXPECT_EQ(dialog.get_hierarchy(), "core:u2");
}

// Two buses of the sample plug-in, one on each tab.
class BREQ_PLUGIN_OPTIONS : private SAMPLE_PLUGIN, public CONTROLLER_TEST {
protected:
    BREQ_PLUGIN_OPTIONS() {
        open_demo();
        {
            const BREQ_ACTION_GUARD guard(&manager);
            manager.delete_node(0, manager.get_node_count() - 1);
        }
        EXPECT_TRUE(manager.open_plugin("Sample Core", true));
        BREQ_PLUGIN_STRUCT_LIST tables = get_tables();
        // Different first options tell the buses apart: Setup gets a_ and Data gets b_.
        tables[0].user_options[0].value = "a_";
        tables[1].user_options[0].value = "b_";
        EXPECT_TRUE(manager.set_plugin_user_options(&tables));
    }

    BREQ_PLUGIN_STRUCT_LIST get_tables() {
        BREQ_PLUGIN_STRUCT_LIST tables;
        // The tab stays on Data after the loop, and state() relies on that: its symbol for row 0
        // comes from the second bus, as b_idle.
        for (const BREQ_WINDOW::TAB_KIND tab : {BREQ_WINDOW::TAB_SETUP, BREQ_WINDOW::TAB_DATA}) {
            window.tab = {tab};
            tables.push_back(manager.get_plugin_struct(0).value());
        }
        return tables;
    }
    // The first two options of each, and the second one's symbol for 0.
    std::string state() {
        std::string text;
        for (const BREQ_PLUGIN_STRUCT& table : get_tables())
            text +=
                table.user_options[0].value.toStdString() + table.user_options[1].value.toStdString() + " ";
        QString symbol;
        manager.get_node_mnemonics_symbol(0, "00", &symbol);
        return text + symbol.toStdString();
    }
    static void select(const QDialog& dialog, int row) {
        auto* list = field<QTreeWidget>(dialog, "options");
        list->setCurrentItem(list->topLevelItem(row));
    }
};

TEST_F(BREQ_PLUGIN_OPTIONS, only_changes_are_handed_over) {
    BREQ_PLUGIN_OPTION_DLG dialog(nullptr, &manager, get_tables());
    // The dialog object outlives OK, and press_ok shows it again, so one dialog serves for several
    // rounds.
    EXPECT_TRUE(press_ok(dialog));
    EXPECT_EQ(state(), "a_ b_ b_idle");

    EXPECT_EQ(field<QLabel>(dialog, "name")->text(), "First");
    EXPECT_FALSE(field<QPushButton>(dialog, "browse")->isEnabled());
    // Typed for the first row, this has to survive the selection of two other rows. One entry
    // stands for both buses: 2 turns a_ b_ into a_2 b_2, and the symbol for 00 becomes b_done.
    type(dialog, "setting", "2");
    select(dialog, 1);
    EXPECT_EQ(field<QLabel>(dialog, "description")->text(), "File with a symbol in each line");
    EXPECT_TRUE(field<QPushButton>(dialog, "browse")->isEnabled());
    select(dialog, 2);
    EXPECT_EQ(field<QLineEdit>(dialog, "setting")->text(), "b_");
    EXPECT_TRUE(press_ok(dialog));
    EXPECT_EQ(state(), "a_2 b_2 b_done");
    manager.on_edit_undo();
    EXPECT_EQ(state(), "a_ b_ b_idle");
    manager.on_edit_redo();
    EXPECT_EQ(state(), "a_2 b_2 b_done");
}

TEST_F(BREQ_PLUGIN_OPTIONS, refused_settings_change_nothing) {
    BREQ_PLUGIN_OPTION_DLG dialog(nullptr, &manager, get_tables());
    type(dialog, "setting", "one");
    select(dialog, 2);
    // Empties the list, so that the size below counts the messages of this OK alone.
    messages.take_ids();
    EXPECT_FALSE(press_ok(dialog));
    EXPECT_EQ(messages.text, "Not a number: one");
    EXPECT_EQ(messages.take_ids().size(), 1U) << "once for both buses";
    // Row 2 was selected, but the refusal goes back to the option at fault, so the next text lands
    // there.
    EXPECT_EQ(field<QLabel>(dialog, "name")->text(), "First");
    type(dialog, "setting", "1");
    EXPECT_TRUE(press_ok(dialog));
    EXPECT_EQ(state(), "a_1 b_1 b_busy");

    type(dialog, "setting", "two");
    EXPECT_FALSE(press_ok(dialog));
    EXPECT_EQ(state(), "a_1 b_1 b_busy");
    // The refused text left no undo step: one undo leads from 1 straight to the fixture's values.
    manager.on_edit_undo();
    EXPECT_EQ(state(), "a_ b_ b_idle");

    BREQ_PLUGIN_OPTION_DLG other(nullptr, &manager, get_tables());
    select(other, 1);
    type(other, "setting", "~/missing");
    EXPECT_FALSE(press_ok(other));
    EXPECT_EQ(messages.text, ("Can't read file " + QDir::homePath() + "/missing").toStdString());
}

TEST_F(BREQ_PLUGIN_OPTIONS, nothing_can_be_set_without_options) {
    BREQ_PLUGIN_OPTION_DLG dialog(nullptr, &manager, {});
    EXPECT_EQ(field<QLabel>(dialog, "name")->text(), "No Selection");
    EXPECT_FALSE(field<QLineEdit>(dialog, "setting")->isEnabled());
    EXPECT_TRUE(press_ok(dialog));
}

} // namespace
