/*
 * Checks the dialog that edits mnemonic tables, which map bit patterns to symbols. Edits are held
 * by the dialog and reach the session when OK is pressed; imported tables are the exception and go
 * there at once. The tests therefore compare text(), which reads the session, before and after
 * press_ok(), and often go on with the same dialog. Dialogs that open on top are served by
 * DIALOG_ANSWERS, whose functions are used in order and must each close theirs for the test to go
 * on.
 */
#include "dialog/breq_mnemonic_dlg.h"

#include "dialog/breq_mnemonic_import_dlg.h"
#include "dialog_test.h"

#include <mvr_data_mnemonics.h>
#include <mvr_data_session.h>
#include <QAbstractItemModel>
#include <QTableView>
#include <QTest>
#include <QTextBrowser>

namespace {

class BREQ_MNEMONIC : public CONTROLLER_TEST {
protected:
    BREQ_MNEMONIC() { open_demo(); }

    // Fetched on each call, since a test may open another session, which has tables of its own.
    MVR_DATA_MNEMONICS* tables() const {
        return manager.get_tx_session()->get_data_session()->get_mnemonics();
    }
    // Each pair has the pattern first and the symbol second; add_entry() takes them the other way
    // round.
    void add(const char* name, int width, const std::vector<std::pair<const char*, const char*>>& entries) {
        MVR_DATA_MNEMONICS_TABLE* table = tables()->create_table(name, width);
        for (const auto& [pattern, symbol] : entries)
            table->add_entry(symbol, pattern);
    }
    // The entries that the session has.
    std::string text(const char* name) const {
        const MVR_DATA_MNEMONICS_TABLE* table = tables()->find_table(name);
        // Tells a table that does not exist, "-", from one without entries, which gives an empty
        // string.
        if (!table) return "-";
        std::string text;
        for (int i = 0; i < table->get_num_entries(); ++i)
            text += std::string(i ? " " : "") + table->get_value(i) + "=" + table->get_first_symbol(i);
        return text;
    }
    // Writes through the model without opening an editor. Column 0 is the pattern and column 1 the
    // symbol; the row after the last entry makes a new one.
    static void edit(const QDialog& dialog, int row, int column, const char* text) {
        QAbstractItemModel* model = field<QTableView>(dialog, "entries")->model();
        model->setData(model->index(row, column), text);
    }
};

TEST_F(BREQ_MNEMONIC, tables_stay_as_they_are_until_they_are_edited) {
    BREQ_MNEMONIC_DLG nothing(nullptr, &manager);
    // The session has no table yet, so there is nothing an entry could be added to.
    EXPECT_FALSE(field<QPushButton>(nothing, "add_entry")->isEnabled());
    EXPECT_TRUE(press_ok(nothing));
    EXPECT_FALSE(window.is_modified);

    add("t : width = 4", 4, {{"1XXX", "ANY"}, {"10X0", "TEN"}, {"0001", "FIRST"}, {"0001", "SECOND"}});
    const MVR_DATA_MNEMONICS_TABLE* table = tables()->find_table("t : width = 4");
    BREQ_MNEMONIC_DLG dialog(nullptr, &manager);
    EXPECT_TRUE(press_ok(dialog));
    // Compares the pointers: an unedited table must stay the same object, not be replaced by an
    // equal one. Its entries overlap and repeat a pattern, which must survive as well.
    EXPECT_EQ(tables()->find_table("t : width = 4"), table);
    EXPECT_FALSE(window.is_modified);

    // An empty symbol is replaced by a placeholder, and the session sees it only after OK.
    edit(dialog, 2, 1, "");
    EXPECT_EQ(text("t : width = 4"), "1XXX=ANY 10X0=TEN 0001=FIRST 0001=SECOND");
    EXPECT_TRUE(press_ok(dialog));
    EXPECT_EQ(text("t : width = 4"), "1XXX=ANY 10X0=TEN 0001=<enter symbol> 0001=SECOND");
    EXPECT_TRUE(window.is_modified);
}

TEST_F(BREQ_MNEMONIC, cells_are_edited_in_place) {
    // The edits build on one another. Patterns are filled with zeros to the width of 4, so "10"
    // gives 0010 and "hl" gives 00HL; a new entry with only a symbol gets XXXX. A new entry is
    // sorted in, as 0000 before 0010, but an edited one keeps its place. "2h" is hexadecimal and
    // gives the same 0010, while "12h" needs five bits and is refused like "10101". A refused edit
    // leaves the entries as they were.
    struct {
        int row, column;
        const char *typed, *entries;
        unsigned message = 0;
    } const edits[] = {
        {0, 0, "<<new>>", ""},
        {0, 0, "1,0", "", breq_msg_obreq_invalid_value.get_id()},
        {0, 0, "10", "0010=<enter symbol>"},
        {0, 1, "TWO\n", "0010=TWO"}, // from a spreadsheet
        {1, 0, "hl", "0010=TWO 00HL=<enter symbol>"},
        {2, 1, "ANY", "0010=TWO 00HL=<enter symbol> XXXX=ANY"},
        {3, 1, "", "0010=TWO 00HL=<enter symbol> XXXX=ANY XXXX=<enter symbol>"},
        {4, 0, "0", "0000=<enter symbol> 0010=TWO 00HL=<enter symbol> XXXX=ANY XXXX=<enter symbol>"},
        {0, 0, "xxxx", "XXXX=<enter symbol> 0010=TWO 00HL=<enter symbol> XXXX=ANY XXXX=<enter symbol>"},
        {1, 0, "10101", "XXXX=<enter symbol> 0010=TWO 00HL=<enter symbol> XXXX=ANY XXXX=<enter symbol>",
         breq_msg_obreq_conversion_over_bounds.get_id()},
        {1, 0, "2h", "XXXX=<enter symbol> 0010=TWO 00HL=<enter symbol> XXXX=ANY XXXX=<enter symbol>"},
        {1, 0, "12h", "XXXX=<enter symbol> 0010=TWO 00HL=<enter symbol> XXXX=ANY XXXX=<enter symbol>",
         breq_msg_obreq_conversion_over_bounds.get_id()},
    };
    add("t", 4, {});
    BREQ_MNEMONIC_DLG dialog(nullptr, &manager);
    for (const auto& e : edits) {
        edit(dialog, e.row, e.column, e.typed);
        // Lets anything the edit has queued run before messages and entries are checked.
        QCoreApplication::processEvents();
        EXPECT_EQ(messages.take_ids(), e.message ? std::vector{e.message} : std::vector<unsigned>());
        EXPECT_TRUE(press_ok(dialog));
        EXPECT_EQ(text("t"), e.entries) << e.typed;
    }

    auto* entries = field<QTableView>(dialog, "entries");
    // There are five entries, so row 5 is the one for a new entry and cannot be deleted.
    entries->setCurrentIndex(entries->model()->index(5, 0));
    EXPECT_FALSE(field<QPushButton>(dialog, "delete_entry")->isEnabled());
    entries->setCurrentIndex(entries->model()->index(3, 0));
    click(dialog, "delete_entry");
    dialog.delete_entry(0);
    // Two deletions have left three entries, so row 3 is again the row for a new one and nothing
    // may go.
    dialog.delete_entry(3);
    EXPECT_TRUE(press_ok(dialog));
    EXPECT_EQ(text("t"), "0010=TWO 00HL=<enter symbol> XXXX=<enter symbol>");
}

TEST_F(BREQ_MNEMONIC, typing_begins_the_edit) {
    add("t", 4, {{"0001", "one"}});
    BREQ_MNEMONIC_DLG dialog(nullptr, &manager);
    dialog.show();
    auto* const entries = field<QTableView>(dialog, "entries");
    entries->setCurrentIndex(entries->model()->index(0, 1));
    entries->setFocus();
    // The first key opens the cell's editor, which then has the focus, so the widget is asked for
    // again for each key. The "a" must not be lost: the result is "ab" in place of "one".
    for (const int key : {Qt::Key_A, Qt::Key_B, Qt::Key_Return})
        QTest::keyClick(dialog.focusWidget(), Qt::Key(key));
    QCoreApplication::processEvents();
    EXPECT_TRUE(press_ok(dialog));
    EXPECT_EQ(text("t"), "0001=ab");
}

TEST_F(BREQ_MNEMONIC, it_may_go_while_an_entry_is_typed) {
    add("t", 4, {{"0001", "one"}});
    {
        BREQ_MNEMONIC_DLG dialog(nullptr, &manager);
        dialog.show();
        // The key below needs a window that is active, or no editor would open.
        ASSERT_TRUE(QTest::qWaitForWindowActive(&dialog));
        auto* const entries = field<QTableView>(dialog, "entries");
        entries->setCurrentIndex(entries->model()->index(0, 1));
        entries->setFocus();
        QTest::keyClick(entries, Qt::Key_A);
        // Makes sure that an editor is open when the dialog is destroyed at the end of this block;
        // the text typed so far must then be dropped.
        ASSERT_TRUE(entries->findChild<QLineEdit*>());
    }
    EXPECT_EQ(text("t"), "0001=one");
}

TEST_F(BREQ_MNEMONIC, the_help_can_be_read_while_the_dialog_waits) {
    const DIALOG_ANSWERS answers({[](QDialog& dialog) {
        button(dialog, QDialogButtonBox::Help)->click();
        const auto* const page = dialog.findChild<QTextBrowser*>();
        // The help must have a window of its own, as the dialog is still running its modal loop.
        EXPECT_TRUE(page && page->isVisible() && page->window() != &dialog);
        dialog.reject();
    }});
    BREQ_MNEMONIC_DLG(nullptr, &manager).exec();
}

TEST_F(BREQ_MNEMONIC, a_new_entry_can_be_deleted_at_once) {
    add("t", 4, {});
    BREQ_MNEMONIC_DLG dialog(nullptr, &manager);
    auto* const entries = field<QTableView>(dialog, "entries");
    entries->setCurrentIndex(entries->model()->index(0, 0));
    EXPECT_FALSE(field<QPushButton>(dialog, "delete_entry")->isEnabled());
    // The row for a new entry becomes entry 0 while it stays the current one, so the button has to
    // follow the edit and not just a change of the selection.
    edit(dialog, 0, 0, "1");
    EXPECT_TRUE(field<QPushButton>(dialog, "delete_entry")->isEnabled());
}

TEST_F(BREQ_MNEMONIC, a_double_click_opens_one_thing) {
    add("t", 4, {{"0001", "one"}});
    BREQ_MNEMONIC_DLG dialog(nullptr, &manager);
    dialog.show();
    auto* const entries = field<QTableView>(dialog, "entries");
    entries->setCurrentIndex(entries->model()->index(0, 0));
    const int interval = QApplication::doubleClickInterval();
    QApplication::setDoubleClickInterval(0); // after which a click alone opens the cell's editor
    bool is_answered = false;
    const DIALOG_ANSWERS answers({[&](QDialog& entry) {
        // The first click must not leave a cell editor open behind the dialog that the double
        // click opens.
        EXPECT_EQ(entries->findChild<QLineEdit*>(), nullptr);
        entry.reject();
        is_answered = true;
    }});
    const QPoint cell = entries->visualRect(entries->currentIndex()).center();
    QTest::mouseClick(entries->viewport(), Qt::LeftButton, {}, cell);
    QTest::mouseDClick(entries->viewport(), Qt::LeftButton, {}, cell);
    // The entry dialog is answered from within the event loop, so the test runs it until that has
    // happened.
    while (!is_answered)
        QCoreApplication::processEvents(QEventLoop::WaitForMoreEvents);
    // The interval belongs to the whole application and would change later tests.
    QApplication::setDoubleClickInterval(interval);
}

TEST_F(BREQ_MNEMONIC, tables_are_added_and_deleted) {
    const auto add_table = [](const char* name, const char* width) {
        // Copies the two pointers, since add_table() has returned long before the dialog opens.
        return [=](QDialog& dialog) {
            type(dialog, "table_name", name);
            type(dialog, "table_width", width);
            dialog.accept();
        };
    };
    const auto cancel = [](QDialog& dialog) { dialog.reject(); };
    add("old", 2, {{"11", "three"}});
    BREQ_MNEMONIC_DLG dialog(nullptr, &manager);
    {
        // The first four answers serve "add_table": a width of 1025, an empty name and a width
        // that is no number are refused in turn, then 4 is taken. The last one fills in the entry.
        const DIALOG_ANSWERS answers({add_table("state", "1025"), add_table("", "4"),
                                      add_table("state", "abc"), add_table("state", "4"), [](QDialog& entry) {
                                          type(entry, "value", "2");
                                          type(entry, "mnemonic", "two");
                                          entry.accept();
                                      }});
        click(dialog, "add_table");
        click(dialog, "add_entry");
    }
    EXPECT_EQ(messages.take_ids(),
              (std::vector{breq_msg_obreq_value_out_of_range.get_id(), breq_msg_obreq_no_name.get_id(),
                           breq_msg_obreq_value_out_of_range.get_id()}));
    {
        const DIALOG_ANSWERS answers({add_table("state", "4"), cancel}); // selects the same one
        // Another table is selected first, so that the check below can tell that adding an
        // existing one selects it.
        choose(dialog, "table", "old");
        click(dialog, "add_table");
        EXPECT_EQ(field<QComboBox>(dialog, "table")->currentText(), "state : width = 4");
        click(dialog, "add_table");
    }
    choose(dialog, "table", "old");
    click(dialog, "delete_table");
    // The deletion waits for OK as well.
    EXPECT_EQ(text("old"), "11=three");
    EXPECT_TRUE(press_ok(dialog));
    EXPECT_EQ(text("old"), "-");
    EXPECT_EQ(text("state : width = 4"), "0010=two");

    click(dialog, "delete_table");
    EXPECT_FALSE(field<QPushButton>(dialog, "delete_table")->isEnabled());
    // The button is disabled, so the slot is called directly: with no table it must give a message
    // and do no harm.
    dialog.on_delete();
    EXPECT_EQ(messages.take_ids(), std::vector{breq_msg_obreq_nothing_to_delete.get_id()});
    // These two have no table to work on either and must leave nothing behind.
    dialog.on_add_entry();
    dialog.delete_entry(0);
    EXPECT_TRUE(press_ok(dialog));
    EXPECT_EQ(tables()->get_num_tables(), 0);
}

TEST_F(BREQ_MNEMONIC, imported_tables_come_beside_the_edited_ones) {
    // These tables go into the file to import. "both" is later also in the open session with
    // another symbol, while "new" is only in the file.
    add("both", 1, {{"1", "theirs"}});
    add("new", 1, {{"0", "none"}});
    ASSERT_TRUE(manager.save_document(path("other.wdk").c_str()));
    open_demo();
    add("both", 1, {{"1", "ours"}});
    add("kept", 1, {{"1", "ours"}});

    BREQ_MNEMONIC_DLG dialog(nullptr, &manager);
    choose(dialog, "table", "kept");
    // This edit is still unconfirmed during the imports, which must neither lose it nor write it
    // to the session.
    edit(dialog, 0, 1, "edited");
    // Runs one import: the first answer picks the file, the second selects all its tables. The
    // question about overwriting comes up because "both" exists already.
    const auto import = [&](MSG_PROMPT::MSG_VALUE answer) {
        messages.answers[breq_msg_ocbreq_overwrite_or_not.get_id()] = answer;
        const DIALOG_ANSWERS answers({[&](QDialog& file) {
                                          file.findChild<QLineEdit*>()->setText(path("other.wdk").c_str());
                                          file.accept();
                                      },
                                      [](QDialog& tables) {
                                          click(tables, "select_all");
                                          click(tables, "select");
                                          tables.accept();
                                      }});
        click(dialog, "import_table");
    };
    import(MSG_PROMPT::MSG_VALUE_CANCEL);
    EXPECT_EQ(messages.take_ids(), std::vector{breq_msg_ocbreq_overwrite_or_not.get_id()});
    // Cancel keeps the session's "both", but "new" is imported all the same, and without OK.
    EXPECT_EQ(text("both") + text("new"), "1=ours0=none");
    EXPECT_TRUE(window.is_modified);
    import(MSG_PROMPT::MSG_VALUE_OK);
    EXPECT_EQ(text("both"), "1=theirs");
    EXPECT_EQ(text("kept"), "1=ours");
    EXPECT_TRUE(press_ok(dialog));
    // OK writes the edit of "kept", and must not put the dialog's former "both" back over the
    // imported one.
    EXPECT_EQ(text("both") + text("new") + text("kept"), "1=theirs0=none1=edited");
}

TEST_F(BREQ_MNEMONIC, only_sessions_are_imported) {
    BREQ_MNEMONIC_IMPORT_DLG dialog(nullptr, QString::fromStdString(path("device.txt")));
    // The file is read as the dialog is made, so the message is there before anything is pressed.
    EXPECT_EQ(messages.take_ids().back(), breq_msg_obreq_invalid_wdk_file_structure.get_id());
    EXPECT_FALSE(press_ok(dialog)); // nothing selected
    EXPECT_FALSE(dialog.isVisible());
}

} // namespace
