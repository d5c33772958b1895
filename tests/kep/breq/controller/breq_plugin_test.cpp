/*
 * Drives the controller's support for mnemonic plug-ins from end to end: buses made from a core's
 * nodes, symbols looked up for values, symbols as trigger conditions, options kept over a save,
 * and failures told to the user. The fixture appends the core's nodes to the list of names and
 * compiles the design before a test body starts. Tests then act through the manager and read the
 * result back as rows, symbols and message ids. A failing plug-in function is chosen by the
 * environment variable SAMPLE_PLUGIN_FAILS. The last test does without the fixture, because it has
 * to see the state before the first controller exists.
 */
#include "compiled_design_test.h"
#include "stand_in_panel.h"
#include "view/breq_node.h"

#include <fstream>
#include <mvr_data_mnemonics.h>
#include <mvr_data_session.h>
#include <mvr_tx_plugin_mnemonics_info.h>
#include <sample_plugin.h>
#include <sstream>

namespace {

// With the sample plug-in, which must be there before the first controller, and its core in the design.
class PLUGIN : private SAMPLE_PLUGIN, public COMPILED_DESIGN_TEST {
protected:
    // Bases are built in the order they are listed, so the plug-in precedes the manager only while
    // SAMPLE_PLUGIN stands first. The names are appended, as the design's own have to stay, and
    // compile() must come after them. u1 gets three nodes, u2 none.
    PLUGIN() {
        std::ofstream(path("crossing.names"), std::ios::app) << "name\tcrossing|u1\t100\tsample_core\n"
                                                                "name\tcrossing|u1|request\t80000140\n"
                                                                "name\tcrossing|u1|light\t80000140\n"
                                                                "name\tcrossing|u1|walk\t80000140\n"
                                                                "name\tcrossing|u2\t100\tsample_core\n";
        compile();
    }
    // The variable belongs to the whole process. Clearing it here also covers tests that end early
    // at a failed ASSERT, which would otherwise pass their failure on to the next test.
    ~PLUGIN() override { unsetenv("SAMPLE_PLUGIN_FAILS"); }

    // Both bounds of delete_node are inclusive, hence the count less one. The guard makes the
    // deletion an action of its own, so that a later undo of the plug-in's work stops at the empty
    // list.
    void clear() {
        const BREQ_ACTION_GUARD guard(&manager);
        manager.delete_node(0, manager.get_node_count() - 1);
    }
    // Tells two kinds of missing symbol apart: "-" means that the lookup left the text untouched,
    // as for a node without a usable table, while "" means that there is a table but it has no
    // symbol for this value.
    std::string symbol(int node, const char* value) const {
        QString text = "-";
        manager.get_node_mnemonics_symbol(node, value, &text);
        return text.toStdString();
    }
    // rows() and symbol() follow the tab that the window reports, so calls after this one see the
    // data list instead of the setup list.
    void show_data_tab() { window.tab = {BREQ_WINDOW::TAB_DATA}; }
};

// The callback plays the user in the options box. It first enters something wrong, then corrects
// it, and the buses and symbols that follow come from the corrected options.
TEST_F(PLUGIN, MakesBusesOfItsCore) {
    EXPECT_EQ(manager.get_plugin_names(), QStringList{"Sample Core"});
    clear();
    // One table is for the setup tab and one for the data tab. The ASSERT leaves the callback
    // alone, not the test.
    window.edit_options = [&](BREQ_PLUGIN_STRUCT_LIST* tables) {
        ASSERT_EQ(tables->size(), 2U);
        // Both tables get the prefix, which is why "01" is s_busy on the setup tab and "10" is
        // s_done on the data tab further down.
        for (BREQ_PLUGIN_STRUCT& table : *tables)
            table.user_options[0].value = "s_";
        tables->front().user_options[1].value = "one";
        // A refusal puts its reason into the option concerned, and the same list can be corrected
        // and handed in again.
        EXPECT_FALSE(manager.set_plugin_user_options(tables));
        EXPECT_EQ(tables->front().user_options[1].message, "Not a number: one");
        tables->front().user_options[1].value = "0";
        EXPECT_TRUE(manager.set_plugin_user_options(tables));
    };
    EXPECT_TRUE(manager.open_plugin("Sample Core", false));
    EXPECT_EQ(window.plugin_choices, QStringList()) << "of two cores in one place the first is taken";
    // A bus is written as its name with its signals in brackets. light is part of both buses,
    // request and walk of one each.
    EXPECT_EQ(rows(), "sample_core:u1|requests(sample_core:u1|request sample_core:u1|light)");
    // Row 0 is the bus, so row 1 is request. It is used by the setup bus alone and is therefore
    // kept for the trigger but not for the data.
    EXPECT_EQ(manager.get_node_capture_type(1), MVR_WTYPE_TRIGGER);
    EXPECT_EQ(symbol(0, "01"), "s_busy");
    QString name;
    EXPECT_TRUE(manager.get_node_mnemonics_table_name(0, &name));
    EXPECT_EQ(name, "Requests : width = 2");
    show_data_tab();
    EXPECT_EQ(rows(), "sample_core:u1|answers(sample_core:u1|light sample_core:u1|walk)");
    EXPECT_EQ(symbol(0, "10"), "s_done");

    // One step, and the options another one.
    manager.on_edit_undo();
    manager.on_edit_undo();
    // The deletion done by clear() is an older step that these two undos don't reach, so the list
    // is empty again.
    EXPECT_EQ(rows(), "");
    EXPECT_FALSE(manager.open_plugin("Other Core", false));
}

// Here the two cores lie under different parents, so the first one can't simply be taken and the
// user has to choose.
TEST_F(PLUGIN, AsksWhichOfSeveralCoresIsMeant) {
    // The file is read completely before the output stream below opens it, since opening truncates
    // it.
    std::stringstream names;
    names << std::ifstream(path("crossing.names")).rdbuf();
    // Moves u1 below a new part a and u2 below a new part b. The tab or bar after u1 in the
    // patterns keeps the core's own line apart from those of its nodes, so that one line isn't
    // changed twice.
    std::ofstream(path("crossing.names"))
        << QString::fromStdString(names.str())
               .replace("name\tcrossing|u1\t", "name\tcrossing|a\t100\tpart\nname\tcrossing|a|u1\t")
               .replace("name\tcrossing|u1|", "name\tcrossing|a|u1|")
               .replace("name\tcrossing|u2\t", "name\tcrossing|b\t100\tpart\nname\tcrossing|b|u2\t")
               .toStdString();
    compile();
    // The user leaves the choice without taking a core. open_plugin has to return false, but the
    // window still has the choices it was offered.
    window.accepts_plugin = false;
    EXPECT_FALSE(manager.open_plugin("Sample Core", false));
    EXPECT_EQ(window.plugin_choices, (QStringList{"part:a|sample_core:u1", "part:b|sample_core:u2"}));
}

// Follows both buses through a save and a reopening. The setup list here has walk as a loose row
// after its bus, although just the answers bus uses it.
TEST_F(PLUGIN, MakesABusForTheListOfEachTab) {
    open_demo_in_gen1();
    clear();
    EXPECT_TRUE(manager.open_plugin("Sample Core", false));
    const std::string setup_rows = "sample_core:u1|requests(sample_core:u1|request sample_core:u1|light) "
                                   "sample_core:u1|walk";
    EXPECT_EQ(rows(), setup_rows);
    // Rows 1 to 3 are request, light and walk. request is in the setup bus alone, light in both
    // buses, walk in the data bus alone, and the capture types follow from that: trigger, both,
    // data.
    EXPECT_EQ(manager.get_node_capture_type(1), MVR_WTYPE_TRIGGER);
    EXPECT_EQ(manager.get_node_capture_type(2), MVR_WTYPE_BOTH);
    EXPECT_EQ(manager.get_node_capture_type(3), MVR_WTYPE_DATA);
    ASSERT_TRUE(manager.save_document(path("crossing.wdk").c_str()));
    // From here on rows and symbols come from the saved file, not from what open_plugin left in
    // memory.
    open_demo_in_gen1();
    EXPECT_EQ(rows(), setup_rows);
    EXPECT_EQ(symbol(0, "01"), "busy");
    show_data_tab();
    EXPECT_EQ(rows(), "sample_core:u1|answers(sample_core:u1|light sample_core:u1|walk)");
    EXPECT_EQ(symbol(0, "10"), "done");
}

// The table's options are saved with the session, and opening it asks the plug-in for the table
// again. The second half shows what remains when the plug-in fails at that moment.
TEST_F(PLUGIN, ComesBackWithTheSession) {
    clear();
    EXPECT_TRUE(manager.open_plugin("Sample Core", true));
    // One bus and its two signals.
    EXPECT_EQ(manager.get_node_count(), 3);
    const std::string setup_rows = rows();
    auto table = manager.get_plugin_struct(0);
    ASSERT_TRUE(table);
    // The first option is the prefix, so "11", which is lost in the table, has to read kept_lost
    // after reopening. The edited struct takes effect through set_plugin_user_options.
    table->user_options[0].value = "kept_";
    BREQ_PLUGIN_STRUCT_LIST tables{*table};
    EXPECT_TRUE(manager.set_plugin_user_options(&tables));
    EXPECT_TRUE(window.is_modified);
    ASSERT_TRUE(manager.save_document(path("crossing.wdk").c_str()));
    // Drops older messages, so that the check after open_demo speaks of the reopening alone.
    messages.take_ids();
    open_demo();
    EXPECT_TRUE(messages.take_ids().empty());
    EXPECT_EQ(rows(), setup_rows);
    EXPECT_EQ(symbol(0, "11"), "kept_lost");
    // Row 1 is a signal inside the bus and has no table of its own.
    EXPECT_FALSE(manager.get_plugin_struct(1));

    setenv("SAMPLE_PLUGIN_FAILS", "plugin_open_mnemonic_table", true);
    open_demo();
    EXPECT_EQ(messages.text, "plugin_open_mnemonic_table has to fail");
    // The session still opens. The bus merely has no symbols, so the text stays as it was passed
    // in.
    EXPECT_EQ(symbol(0, "11"), "-");

    const BREQ_ACTION_GUARD guard(&manager);
    manager.get_nodes(-1)->get_mnemonics_plugin_info(0)->set_width(2147483647); // as a damaged file has it
    int width = 0;
    // The getter caps the stored width at MAX_NODES, so callers don't get a width of 2147483647 to
    // work with.
    EXPECT_TRUE(manager.get_node_mnemonics_width(0, &width));
    EXPECT_EQ(width, BREQ_TX_MANAGER::MAX_NODES);
}

// Fails first while the plug-in lists its tables and then while it opens one. Both times
// open_plugin has to return false and something has to be told.
TEST_F(PLUGIN, FailuresAreTold) {
    clear();
    for (const char* function : {"plugin_get_mnemonic_tables", "plugin_open_mnemonic_table"}) {
        setenv("SAMPLE_PLUGIN_FAILS", function, true);
        EXPECT_FALSE(manager.open_plugin("Sample Core", false));
        // Messages may still be waiting in the event loop, so it has to run before they are
        // collected.
        QCoreApplication::processEvents();
        EXPECT_NE(messages.take_ids(), std::vector<unsigned>());
    }
    EXPECT_EQ(messages.text, "The Add Nodes with Plug-In command could not be completed because the nodes "
                             "couldn't be added to the current design.");
}

// The trigger waits for a symbol, and the symbols of captured values stay with the log.
TEST_F(PLUGIN, TakesPartInAcquisitions) {
    // Makes a bus of request and walk with a plug-in table, by hand instead of through
    // open_plugin.
    const auto group = [&] {
        const BREQ_ACTION_GUARD guard(&manager);
        MVR_TX_SIGNAL_NODES* nodes = manager.get_nodes(-1);
        BREQ_PLUGIN_STRUCT table;
        table.plugin_name = "Sample Core";
        table.table_name = "Requests";
        table.internal_options = {{"bits", "2"}, {"use", "setup"}};
        table.layout = {true, "bus", "", {"request", "walk"}, {"", ""}};
        // Row 1 is the light group. Without it request and walk are neighbours at rows 0 and 1,
        // which group_node then joins. The bus becomes row 0, to which the table is attached.
        manager.delete_node(1, 1);
        ASSERT_TRUE(nodes->group_node(0, 1, nullptr));
        ASSERT_TRUE(manager.open_plugin_mnemonic_table(0, &table));
        ASSERT_TRUE(nodes->set_node_lsb_to_msb(0, false));
    };
    group();
    // A failed ASSERT in group() leaves just the lambda, so the result is checked here once more
    // before the test goes on.
    ASSERT_EQ(manager.get_child_item_count(0, -1), 2) << rows();
    EXPECT_TRUE(manager.set_plugin_trigger_condition_symbol("done", 0, 0, -1));
    ASSERT_TRUE(manager.save_document(path("crossing.wdk").c_str()));

    STAND_IN_PANEL panel(&manager);
    std::vector requests{panel.make_request(0)};
    messages.answers[0] = MSG_PROMPT::MSG_VALUE_YES;
    window.save = [this] { EXPECT_TRUE(manager.save_document(path("crossing.wdk").c_str())); };
    // The nodes have changed since the fixture compiled, so this run ends in a compilation and not
    // in an acquisition.
    manager.run(&requests);
    EXPECT_EQ(window.compilations, 1);
    // done stands for "10": request, the first signal of the bus, becomes high and walk low.
    EXPECT_EQ(manager.get_trigger_object()->get_trigger_condition(1, 0), MVR_CTYPE_HIGH);
    EXPECT_EQ(manager.get_trigger_object()->get_trigger_condition(2, 0), MVR_CTYPE_LOW);
    ASSERT_TRUE(manager.save_document(path("crossing.wdk").c_str()));
    // The window merely counts compilations. The design with the new bus is built here, and a
    // fresh request then runs on it.
    compile();
    requests = {panel.make_request(0)};
    manager.run(&requests);
    ASSERT_TRUE(panel.wait_for_end());
    ASSERT_EQ(panel.reports.back(), BREQ_ACQ_NOT_RUNNING) << panel.parameter;

    show_data_tab();
    setenv("SAMPLE_PLUGIN_FAILS", "plugin_get_display_mnemonic", true);
    // The plug-in can't name values any more. "10" still has its symbol from the acquisition,
    // while "XX" has none there and stays "-".
    EXPECT_EQ(symbol(0, "10"), "done");
    EXPECT_EQ(symbol(0, "XX"), "-");
}

// A symbol is remembered beside the bits it stands for, until something else sets those bits.
// type() returns whether the call changed anything.
TEST_F(PLUGIN, ATypedValueTakesThePlaceOfASymbol) {
    clear();
    EXPECT_TRUE(manager.open_plugin("Sample Core", true));
    messages.take_ids();
    const auto edit = [&](const auto& change) {
        const BREQ_ACTION_GUARD guard(&manager);
        return change();
    };
    const auto type = [&](const char* text) {
        return edit([&] { return manager.set_trigger_value(text, 0, 0, -1); });
    };
    const auto typed_symbol = [&] {
        QString name;
        manager.get_plugin_trigger_condition_symbol(&name, 0, 0, -1);
        return name;
    };
    EXPECT_TRUE(type("done"));
    EXPECT_EQ(typed_symbol(), "done");
    EXPECT_FALSE(type("done"));
    // The bits are the same as before, yet this is a change: the value is now "10" and no longer
    // the symbol.
    EXPECT_TRUE(type("10")) << "that it stands for";
    EXPECT_EQ(typed_symbol(), "");
    EXPECT_TRUE(type("done"));
    EXPECT_TRUE(edit([&] {
        // Setting the bits one by one gives "10" once more and drops the symbol just as typing
        // does.
        return manager.set_trigger_conditions({MVR_CTYPE_HIGH, MVR_CTYPE_LOW}, 0, 0, -1);
    }));
    EXPECT_EQ(typed_symbol(), "");
    QCoreApplication::processEvents();
    EXPECT_EQ(messages.take_ids(), std::vector<unsigned>());
    // Neither a symbol of the table nor a value: refused, and said so through the event loop.
    EXPECT_FALSE(type("nothing"));
    QCoreApplication::processEvents();
    EXPECT_NE(messages.take_ids(), std::vector<unsigned>());
}

// The map that it came from may be another one since then.
TEST_F(PLUGIN, ATypedSymbolIsShownWhileItsTableHasIt) {
    clear();
    EXPECT_TRUE(manager.open_plugin("Sample Core", true));
    {
        const BREQ_ACTION_GUARD guard(&manager);
        EXPECT_TRUE(manager.set_trigger_value("done", 0, 0, -1));
    }
    const auto get_shown_value = [&] {
        // The node is built anew for each call, so the text reflects the present table and not an
        // earlier one.
        return BREQ_NODE(&manager, manager.get_nodes(-1), 0).format_trigger_value(0, true).text;
    };
    EXPECT_EQ(get_shown_value(), "done");
    BREQ_PLUGIN_STRUCT_LIST tables{manager.get_plugin_struct(0).value()};
    // The table now calls "10" new_done. The node has to show that, although done was typed.
    tables[0].user_options[0].value = "new_";
    EXPECT_TRUE(manager.set_plugin_user_options(&tables));
    EXPECT_EQ(get_shown_value(), "new_done");
}

// These tables are made by the session itself, without the plug-in, and are changed and looked up
// through the same functions.
TEST_F(PLUGIN, SessionTablesNameValues) {
    manager.create_mnemonic_table(1, "Lights", {"red", "green"}, {"100", "001"});
    EXPECT_EQ(symbol(1, "100"), "red");
    // The table is there but doesn't name this value, hence an empty text and not "-".
    EXPECT_EQ(symbol(1, "010"), "");
    EXPECT_TRUE(window.is_modified);
    int width = 0;
    EXPECT_TRUE(manager.get_node_mnemonics_width(1, &width));
    EXPECT_EQ(width, 3);
    // Row 0 is request, which has no table and so no width.
    EXPECT_FALSE(manager.get_node_mnemonics_width(0, &width));
    QString name;
    // The index counts tables here, not nodes: table 0 belongs to node 1.
    EXPECT_TRUE(manager.get_mnemonics_table_name(0, &name));
    EXPECT_EQ(name, "Lights");
    EXPECT_TRUE(manager.is_plugin_mnemonic_table(1));

    ASSERT_TRUE(manager.save_document(path("crossing.wdk").c_str()));
    EXPECT_FALSE(window.is_modified);
    // Within a table a symbol stands for one value, and red is already taken by "100".
    EXPECT_FALSE(manager.set_node_mnemonics_symbol(1, "010", "red"));
    EXPECT_TRUE(manager.set_node_mnemonics_symbol(1, "010", "yellow"));
    EXPECT_TRUE(window.is_modified);
    // A table of the same name replaces the former one as a whole, so yellow is gone as well as
    // red.
    manager.create_mnemonic_table(1, "Lights", {"stop"}, {"100"});
    EXPECT_EQ(symbol(1, "100"), "stop");
    EXPECT_EQ(symbol(1, "010"), "");
}

// Plug-ins are loaded when the first controller is made and are shared by those after it. The
// blocks end the lifetime of their controllers, so that the next one made is a first one again.
TEST(PLUGINS, BelongToTheFirstController) {
    EXPECT_EQ(BREQ_TX_MANAGER::get_plugin_count(), 0);
    ANSWERING_DISPLAY messages;
    {
        const SAMPLE_PLUGIN plugin;
        setenv("SAMPLE_PLUGIN_FAILS", "plugin_open", true);
        const BREQ_TX_MANAGER first(nullptr);
        const BREQ_TX_MANAGER second(nullptr);
        EXPECT_EQ(BREQ_TX_MANAGER::get_plugin_count(), 0);
        QCoreApplication::processEvents();
        // One message for two controllers: the second one doesn't try to load the plug-in again.
        EXPECT_EQ(messages.take_ids().size(), 1U);
        EXPECT_EQ(messages.text, "plugin_open has to fail");
    }
    const SAMPLE_PLUGIN plugin;
    // A plug-in that can't tell its version isn't counted either.
    setenv("SAMPLE_PLUGIN_FAILS", "plugin_get_version", true);
    {
        const BREQ_TX_MANAGER manager(nullptr);
        EXPECT_EQ(BREQ_TX_MANAGER::get_plugin_count(), 0);
    }
    unsetenv("SAMPLE_PLUGIN_FAILS");
    auto first = std::make_unique<BREQ_TX_MANAGER>(nullptr);
    const BREQ_TX_MANAGER second(nullptr);
    // The plug-in outlasts the controller that loaded it while another controller remains.
    first.reset();
    EXPECT_EQ(BREQ_TX_MANAGER::get_plugin_count(), 1);
    QString name;
    EXPECT_TRUE(BREQ_TX_MANAGER::get_plugin_name(0, &name));
    // Valid indices run from 0 to the count less one, so with one plug-in both 1 and -1 are
    // refused.
    EXPECT_FALSE(BREQ_TX_MANAGER::get_plugin_name(1, &name));
    EXPECT_FALSE(BREQ_TX_MANAGER::get_plugin_name(-1, &name));
}

} // namespace
