/*
 * Runs the Tcl commands that open dialogs and compares what each returns, or its error text after
 * "! ", with the expected string. After the commands, a test reads their effect from the session's
 * mnemonic tables, the view's time bars or the drawn condition. The commands of a test work on one
 * window one after another, so a row of a case list relies on what the rows above it have left
 * behind. A timer of the fixture runs while a dialog is open and shortens the wait before its
 * answer.
 */
#include "tcl_command_test.h"

#include <advanced/breq_object_widget.h>
#include <condition/breq_object.h>
#include <condition/breq_trigger_object.h>
#include <controller/breq_messages.h>
#include <mvr_data_mnemonics.h>
#include <mvr_data_session.h>
#include <view/breq_view.h>
#include <zyl_tst.h>

// Nobody sits before the program: the commands answer the dialogs that they open.
class BREQ_DIALOG_COMMANDS_TEST : public TCL_COMMAND_TEST {
protected:
    void SetUp() override {
        TCL_COMMAND_TEST::SetUp();
        // In this mode the commands answer their dialogs even without a display; the last test
        // turns it off and gets a refusal instead.
        tst_set_regtest_mode(true);
        // A second would pass before each answer.
        QObject::connect(&m_hurry, &QTimer::timeout, [] {
            // A timer restarted with 1 has an interval of 1 and no longer matches, so it is
            // hurried once and not put off again at each tick. The test for a modal widget leaves
            // other timers of one second alone while no dialog is open.
            for (QTimer* timer : qApp->findChildren<QTimer*>(Qt::FindDirectChildrenOnly))
                if (QApplication::activeModalWidget() && timer->isActive() && timer->interval() == 1000)
                    timer->start(1);
        });
        // This timer repeats, so it also fires in the event loop that a modal dialog runs inside
        // the command.
        m_hurry.start(1);
    }
    void TearDown() override {
        // A modal widget here means that a command returned and left its dialog open. It is looked
        // for before the base class takes the window down.
        EXPECT_EQ(QApplication::activeModalWidget(), nullptr);
        // The mode is not part of the fixture, so without this line it would stay on for the tests
        // that run later.
        tst_set_regtest_mode(false);
        TCL_COMMAND_TEST::TearDown();
    }

    // The tables of the session with their entries.
    std::string get_tables() const {
        // Each table takes one line: its name, ": " before the first entry and ", " before later
        // ones, as in "zebra : width = 2: 01 one, 10 two". A table without entries is its name
        // alone, and a session without tables gives an empty string.
        std::string text;
        // Looked up at each call, because a test may open another file between two calls.
        const MVR_DATA_MNEMONICS* tables = manager()->get_tx_session()->get_data_session()->get_mnemonics();
        for (int i = 0; i < tables->get_num_tables(); ++i) {
            const MVR_DATA_MNEMONICS_TABLE* table = tables->get_table(i);
            text += table->get_name();
            for (int entry = 0; entry < table->get_num_entries(); ++entry)
                text += std::string(entry ? ", " : ": ") + table->get_value(entry) + " " +
                        table->get_first_symbol(entry);
            text += '\n';
        }
        return text;
    }

private:
    // It has no parent, so the search among the children of qApp does not find it, and its
    // connection ends with the fixture.
    QTimer m_hurry;
};

TEST_F(BREQ_DIALOG_COMMANDS_TEST, EditMnemonicTables) {
    // The first rows need a session without tables. The braces keep Tcl from running [exit] when
    // it parses the command; if the name were evaluated as a script later on, the test program
    // would end there.
    check({
        {"breq_on_mnemonic_dialog -action {delete entry}", "! ERROR: There is no mnemonic table."},
        {"breq_on_mnemonic_dialog -action {delete table}", "! ERROR: There is no mnemonic table."},
        {"breq_on_mnemonic_dialog -action {add entry}", "! ERROR: There is no mnemonic table."},
        {"breq_on_mnemonic_dialog -action {add table}", "! ERROR: Mnemonic table must have a name"},
        {"breq_on_mnemonic_dialog -action {add table} -table_name a -table_width 0",
         "! ERROR: Enter a value between 1 and 1024"},
        {"breq_on_mnemonic_dialog -action {add table} -table_name {a \" [exit]} -table_width 8", "1"},
        {"breq_on_mnemonic_dialog -action detach", ""},
    });
    // The width becomes part of the table's name, which is why get_tables shows it even without
    // entries.
    EXPECT_EQ(get_tables(), "a \" [exit] : width = 8\n");
    // The radix is an index: with 0 the text 1F is read as 00011111, with 1 it is no value, and 7
    // is no choice at all. The mnemonic -none shows that a value may begin with a dash without
    // being taken for an option.
    check({
        {"breq_on_mnemonic_dialog -action {add entry} -entry_value 1F -entry_radix 0 -entry_mnemonic many",
         "1"},
        {"breq_on_mnemonic_dialog -action {add entry} -entry_value 1F -entry_radix 1 -entry_mnemonic x",
         "! ERROR: \"1F\" is not a valid value"},
        {"breq_on_mnemonic_dialog -action {add entry} -entry_value 1 -entry_radix 7 -entry_mnemonic x",
         "! ERROR: The dialog does not take such a value."},
        {"breq_on_mnemonic_dialog -action {add entry} -entry_value 0 -entry_radix 5 -entry_mnemonic -none",
         "1"},
    });
    // Entries are ordered by value and not by when they were added: 0 came second but stands
    // first.
    EXPECT_EQ(get_tables(), "a \" [exit] : width = 8: 00000000 -none, 00011111 many\n");
    // Rows count from 0 in the order shown above, so with two entries row 2 does not exist and row
    // 1 is "many".
    check({
        {"breq_on_mnemonic_dialog -action {delete entry} -entry_row 2",
         "! ERROR: The mnemonic table has no such entry."},
        {"breq_on_mnemonic_dialog -action {delete entry} -entry_row 1", "1"},
    });
    EXPECT_EQ(get_tables(), "a \" [exit] : width = 8: 00000000 -none\n");

    EXPECT_TRUE(manager()->save_document(path("tables \"1\".wdk").toUtf8()));
    check({
        {"breq_on_mnemonic_dialog -action {delete table}", "1"},
        {"breq_on_mnemonic_dialog -action {import file} -import_filename none.wdk",
         "! ERROR: Can't open file: none.wdk"},
        {"breq_on_mnemonic_dialog -action {import file} -import_filename " + path("crossing.v").toStdString(),
         "! ERROR: The file has no mnemonic table."},
    });
    // The deletion took the last table, and neither failed import brought one in.
    EXPECT_EQ(get_tables(), "");
}

TEST_F(BREQ_DIALOG_COMMANDS_TEST, EditTheMnemonicTableThatIsNamed) {
    // The table to be edited comes second, so a command that ignored the name and took the first
    // table would change "states" and be noticed.
    for (const char* name : {"states", "zebra"})
        run(std::string("breq_on_mnemonic_dialog -action {add table} -table_width 2 -table_name ") + name);
    // An existing table is named together with its width, unlike in {add table}, which takes the
    // bare name. The braces hold the spaces together as one argument.
    const std::string zebra = " -table_name {zebra : width = 2}";
    check({{"breq_on_mnemonic_dialog -action {add entry} -entry_value 1 -entry_mnemonic one" + zebra, "1"},
           {"breq_on_mnemonic_dialog -action {add entry} -entry_value 2 -entry_mnemonic two" + zebra, "1"}});
    EXPECT_EQ(get_tables(), "states : width = 2\nzebra : width = 2: 01 one, 10 two\n");
    check({{"breq_on_mnemonic_dialog -action {delete entry} -entry_row 0" + zebra, "1"}});
    EXPECT_EQ(get_tables(), "states : width = 2\nzebra : width = 2: 10 two\n");
    // The second deletion must fail and not fall back on "states", the one table that is left.
    check({{"breq_on_mnemonic_dialog -action {delete table}" + zebra, "1"},
           {"breq_on_mnemonic_dialog -action {delete table}" + zebra,
            "! ERROR: There is no mnemonic table zebra : width = 2"}});
    EXPECT_EQ(get_tables(), "states : width = 2\n");
}

TEST_F(BREQ_DIALOG_COMMANDS_TEST, ImportMnemonicTables) {
    run("breq_on_mnemonic_dialog -action {add table} -table_name colours -table_width 3");
    run("breq_on_mnemonic_dialog -action {add entry} -entry_value 1 -entry_mnemonic green");
    // Kept as text, since the session is about to be replaced by that of another file.
    const std::string tables = get_tables();
    EXPECT_TRUE(window->save_file(path("a b.wdk")));
    // The other document has no tables, so what is found after the import can come from the
    // imported file alone.
    EXPECT_TRUE(window->open_file(path("crossing.wdk")));
    EXPECT_EQ(get_tables(), "");
    check({{"breq_on_mnemonic_dialog -action {import file} -import_filename {" +
                path("a b.wdk").toStdString() + "}",
            "1"}});
    EXPECT_EQ(get_tables(), tables);
    // The same file is imported again, now that "colours" exists. With Cancel as the answer the
    // table stays, and the command reports its name as an error.
    messages.answers[breq_msg_ocbreq_overwrite_or_not.get_id()] = MSG_PROMPT::MSG_VALUE_CANCEL;
    check({{"breq_on_mnemonic_dialog -action {import file} -import_filename {" +
                path("a b.wdk").toStdString() + "}",
            "! ERROR: Tables that exist were not replaced: colours : width = 3"}});
}

TEST_F(BREQ_DIALOG_COMMANDS_TEST, SetTimes) {
    const auto bars = [this] { return layout()->get_view()->get_time_bars().get_samples(); };
    // The order matters. Until a time unit is set, the time bar dialog takes a sample number and
    // refuses -time; once {-time 5 -time_unit_index 1} is accepted it is the other way round, so
    // the very command that began the list is refused near its end.
    check({
        {"breq_on_insert_time_bar_dialog -sample_number 5", "1"},
        {"breq_on_insert_time_bar_dialog -sample_number 12.5", "! ERROR: Enter a value between 0 and 128"},
        {"breq_on_insert_time_bar_dialog -sample_number 129", "! ERROR: Enter a value between 0 and 128"},
        {"breq_on_insert_time_bar_dialog -time 5", "! ERROR: The dialog does not take such a value."},
        {"breq_on_time_units_dialog -time 0 -time_unit_index 1",
         "! ERROR: Enter a value between 1e-08 and 1e+10"},
        {"breq_on_time_units_dialog -time 1,5 -time_unit_index 1",
         "! ERROR: Enter a value between 1e-08 and 1e+10"},
        {"breq_on_time_units_dialog -time 12345678901 -time_unit_index 1",
         "! ERROR: The dialog does not take such a value."},
        {"breq_on_time_units_dialog -time 5 -time_unit_index 9",
         "! ERROR: The dialog does not take such a value."},
        {"breq_on_time_units_dialog -time 5 -time_unit_index 1", "1"},
        {"breq_on_insert_time_bar_dialog -time 50 -time_unit_index 1", "1"},
        {"breq_on_insert_time_bar_dialog -sample_number 5",
         "! ERROR: The dialog does not take such a value."},
        {"breq_test_update_waveform_menu", ""},
    });
    // Sample 5 was given directly. The other bar was put at time 50 with 5 per sample in the same
    // unit, which is sample 50 / 5 = 10.
    EXPECT_EQ(bars(), (std::vector<int>{5, 10}));
    // Without samples even 0, the lowest number allowed before, has no place for a bar.
    manager()->set_sample_depth("0");
    check({{"breq_on_insert_time_bar_dialog -sample_number 0",
            "! ERROR: There are no samples to insert a time bar at."}});
}

TEST_F(BREQ_DIALOG_COMMANDS_TEST, DrawConditions) {
    // The first search must come before the switch of the view, as it expects that no drawn
    // condition can be edited yet.
    check({
        {"breq_find -direction 1 -find_string x", "! ERROR: No drawn condition can be edited now."},
        {"breq_find -direction 1",
         "! ERROR: Option -find_string is required. Type \"breq_find -help\" for the "
         "options of this command."},
        {"breq_switch_to_advanced_view -combobox_type 3", ""},
        {"breq_test_advanced_focus_in", ""},
    });
    const BREQ_OBJECT_ARRAY* const objects = manager()->get_shown_condition()->get_objects();
    // Writes each alias, a star if the object is selected, and a space. An object without an alias
    // shows as the space alone, so " test* " is a nameless object followed by a selected one
    // called "test".
    const auto list = [&] {
        std::string text;
        for (const BREQ_OBJECT* object : objects->get_objects())
            text += object->get_alias().toStdString() + (object->is_selected() ? "*" : "") + ' ';
        return text;
    };
    // The point is worked out when a case list is built, before any of its commands run. The later
    // list calls it anew and so finds the object even if it has moved since.
    const auto at_result = [&] {
        const QPoint point = objects->find_object_of_type(BREQ_OTYPE_RESULT)->get_rect().center();
        return " -x_coord " + std::to_string(point.x()) + " -y_coord " + std::to_string(point.y());
    };
    const std::string choose = "breq_test_advanced_menu_actions -action ";
    // An action that exists but can't be used now has another message than an unknown one. The
    // extreme coordinates still fit an int, but no canvas reaches that far.
    check({
        {choose + "detach" + at_result(), "! ERROR: This action is not available now."},
        {choose + "none" + at_result(), "! ERROR: The canvas has no such action."},
        {choose + "insert -x_coord -2147483648 -y_coord 5", "! ERROR: The point lies outside the canvas."},
        {"breq_on_property_dialog -x_coord 5 -y_coord 2147483647",
         "! ERROR: The dialog can't be opened now."},
        {choose + "append" + at_result(), "1"},
    });
    EXPECT_EQ(list(), " test* ");
    check({{"breq_on_advanced_key_press -keyboard_key I -keyboard_modifier 1", "1"},
           {"breq_find -direction 2 -find_string test", ""}});
    EXPECT_EQ(list(), " test test* ");
    check({
        {"breq_on_property_dialog" + at_result(), "1"},
        {"breq_on_advanced_key_press -keyboard_key Enter -keyboard_modifier 3", ""},
        {"breq_on_advanced_key_press -keyboard_key Enter -keyboard_modifier 1", ""},
        {"breq_on_advanced_key_press -keyboard_key x -keyboard_modifier 1", ""},
        {"breq_on_advanced_key_press -keyboard_key R -keyboard_modifier 1", ""},
    });
    // One object called "test", not selected, and after it the nameless one, selected.
    EXPECT_EQ(list(), "test * ");
}

TEST_F(BREQ_DIALOG_COMMANDS_TEST, OpenNoDialogThatNobodyCouldAnswer) {
    // With a display the commands would open real dialogs and wait for a person.
    if (QGuiApplication::platformName() != "offscreen") GTEST_SKIP() << "there is a display";
    tst_set_regtest_mode(false);
    const std::string message = "! ERROR: Nobody could answer the dialog without a display.";
    // The refusal does not depend on the options, as the time bar dialog is given none. The last
    // command opens no dialog itself but answers one that is open, hence its other message.
    check({{"breq_on_mnemonic_dialog -action {delete table}", message},
           {"breq_on_time_units_dialog -time 5 -time_unit_index 1", message},
           {"breq_on_insert_time_bar_dialog", message},
           {"breq_dlg_trigger_time_units_dialog -time 5 -time_unit_index 1",
            "! ERROR: The dialog that this command answers is not open."}});
}
