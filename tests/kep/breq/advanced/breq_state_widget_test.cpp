/*
 * Runs the state-flow panel and its text editors under Google Test with real Qt key, mouse,
 * clipboard and focus events, then compares the visible text, the open word list and the error
 * label with what the manager holds. The fixture builds one three-state program and a panel on it;
 * its helpers type, click, choose from a list and read results back as short strings. Edits travel
 * from editor to manager by themselves, but after a test changes the manager directly it calls
 * on_update with the trigger hint so that the widgets follow. Lists and errors may appear after a
 * pause, so tests poll for them with qWaitFor. The last two tests cover the diagram: its text
 * reader, without any window, and its widget.
 */
#include "../controller/controller_test.h"

#include <advanced/breq_diagram_widget.h>
#include <advanced/breq_state_list_widget.h>
#include <advanced/breq_state_text_edit.h>
#include <advanced/breq_state_widget.h>
#include <QAbstractItemView>
#include <QApplication>
#include <QClipboard>
#include <QComboBox>
#include <QCompleter>
#include <QDialog>
#include <QLabel>
#include <QLineEdit>
#include <QMimeData>
#include <QTest>
#include <QTextBlock>
#include <QTimer>
#include <QWindow>

namespace {

// The demonstration's trigger as a program of three states, with two counters.
class FLOW_PANES : public CONTROLLER_TEST {
protected:
    // The panel has to be shown and active, because Qt gives the keyboard focus only to widgets of
    // the active window and typing depends on it. The check is an EXPECT since a fatal assertion
    // cannot be used in a constructor.
    FLOW_PANES() {
        open_demo();
        manager.set_trigger_flow_control("State-based");
        manager.set_state_count(3);
        manager.set_counter_count(2);
        window.tab = {BREQ_WINDOW::TAB_STATE_FLOW};
        panel = std::make_unique<BREQ_STATE_WIDGET>(nullptr, 0, &manager);
        panel->resize(700, 600);
        panel->show();
        panel->activateWindow();
        EXPECT_TRUE(QTest::qWaitForWindowActive(panel.get()));
        QTest::mouseRelease(panel->windowHandle(), Qt::LeftButton); // another test may have left it pressed
    }

    // Looked up afresh on each call, because editors come and go with the number of states. With
    // one editor per state the index is the state's index, counted from 0; in the unified display
    // there is just index 0.
    QList<BREQ_STATE_TEXT_EDIT*> editors() const { return panel->findChildren<BREQ_STATE_TEXT_EDIT*>(); }
    // Replaces the whole text by way of key events, so completion, checking and undo react as they
    // do to a user. The focus may arrive late after activation, hence the wait before the first
    // key. The editor is returned so that a test can go on with the same one.
    BREQ_STATE_TEXT_EDIT* type(int editor, const QString& text) {
        BREQ_STATE_TEXT_EDIT* edit = editors()[editor];
        panel->activateWindow(); // no window manager does it when a list closes
        edit->setFocus();
        EXPECT_TRUE(QTest::qWaitFor([&] { return edit->hasFocus(); }));
        edit->selectAll();
        QTest::keyClicks(edit, text);
        return edit;
    }
    // The open list of words, the chosen one in brackets.
    static std::string popup(BREQ_STATE_TEXT_EDIT* edit) {
        std::string text;
        for (const QCompleter* completer : edit->findChildren<QCompleter*>()) {
            const QAbstractItemView* view = completer->popup();
            // A hidden list keeps its rows, so visibility is part of the loop condition and a
            // closed list reads as an empty string. An open list with c1 chosen reads "[c1] c2".
            for (int row = 0; view->isVisible() && row < view->model()->rowCount(); ++row) {
                const QModelIndex index = view->model()->index(row, 0);
                const std::string word = index.data().toString().toStdString();
                text += (text.empty() ? "" : " ") + (view->currentIndex() == index ? '[' + word + ']' : word);
            }
        }
        return text;
    }
    // Chooses an entry of the open list.
    static void choose(BREQ_STATE_TEXT_EDIT* edit, const QString& word) {
        // Acts on the first visible list and confirms with Return, as a user would. The word must
        // match a whole entry, so "ST1" does not find "ST1;". A failed assertion leaves this
        // helper but not the calling test, and without an open list nothing is chosen, which the
        // caller notices by the unchanged text.
        for (QCompleter* completer : edit->findChildren<QCompleter*>()) {
            QAbstractItemView* view = completer->popup();
            if (!view->isVisible()) continue;
            const QModelIndexList rows =
                view->model()->match(view->model()->index(0, 0), Qt::DisplayRole, word, 1, Qt::MatchExactly);
            ASSERT_FALSE(rows.isEmpty()) << word.toStdString() << " in " << popup(edit);
            view->setCurrentIndex(rows.front());
            QTest::keyClick(view, Qt::Key_Return);
            break;
        }
        QCoreApplication::processEvents();
    }
    // Aims at the first occurrence of the word in the document. The cursor is set before its first
    // letter, and the 3 pixels to the right move the click from the edge onto that letter.
    static void click(BREQ_STATE_TEXT_EDIT* edit, const QString& word) {
        QTextCursor cursor = edit->document()->find(word);
        cursor.setPosition(cursor.selectionStart());
        QTest::mouseClick(edit->viewport(), Qt::LeftButton, {},
                          edit->cursorRect(cursor).center() + QPoint(3, 0));
    }
    // The words that a click exchanges.
    static std::string get_links(BREQ_STATE_TEXT_EDIT* edit) {
        std::string links;
        // Reads the formats laid over the text by its layout, which are not part of the document's
        // own character formats. Only the first block is looked at; it starts at position 0, so a
        // range's start is also an index into the plain text.
        for (const QTextLayout::FormatRange& range : edit->document()->firstBlock().layout()->formats())
            if (range.format.underlineStyle() != QTextCharFormat::NoUnderline)
                links += edit->toPlainText().mid(range.start, range.length).toStdString() + '|';
        return links;
    }
    std::string error() const {
        std::string text;
        // The message is recognised by its red text colour, not by a name. If no label is red the
        // result is empty, which stands for a program without errors.
        for (const QLabel* label : panel->findChildren<QLabel*>())
            if (label->palette().color(QPalette::WindowText) == Qt::red) text = label->text().toStdString();
        return text;
    }
    // The program is checked when the user pauses.
    bool shows(const std::string& text) {
        panel->on_update(nullptr, BREQ_HINT_TRIGGER);
        return QTest::qWaitFor([&] { return error() == text; });
    }

    // Works on a pointer to the manager. As a member of the derived class it is destroyed before
    // anything the base class owns.
    std::unique_ptr<BREQ_STATE_WIDGET> panel;
};

TEST_F(FLOW_PANES, each_state_is_typed_into_its_editor) {
    ASSERT_EQ(editors().size(), 3);
    type(0, "if (c1 == 3) goto ST3;");
    EXPECT_EQ(manager.get_state_text(0, -1), "if (c1 == 3) goto ST3;");
    EXPECT_TRUE(shows("")) << error();
    type(2, "goto ST9;");
    // Editor 2 is reported as State 3, and the line is counted within that state's own text.
    EXPECT_TRUE(shows("There is no state named \"ST9\" (State 3, line 1)")) << error();

    // One editor for all counts lines from the start.
    manager.set_state_display_mode(true);
    panel->on_update(nullptr, BREQ_HINT_TRIGGER);
    ASSERT_EQ(editors().size(), 1);
    EXPECT_EQ(editors()[0]->toPlainText(),
              "state ST1:\nif (c1 == 3) goto ST3;\n\nstate ST2:\ntrigger;\n\nstate ST3:\ngoto ST9;");
    EXPECT_TRUE(shows("There is no state named \"ST9\" (line 8)")) << error();
    // Typing over the unified text replaces the entire program, so the three states become the
    // single state A. The loop below relies on that name in "goto A;".
    type(0, "state A: trigger;");
    EXPECT_EQ(manager.get_state_names(-1), QStringList("A"));

    // Cut and pasted, it is not mixed with the program that stands for none.
    for (const bool is_unified : {true, false}) {
        manager.set_state_display_mode(is_unified);
        panel->on_update(nullptr, BREQ_HINT_TRIGGER);
        const QString text = is_unified ? "state A: trigger;" : "goto A;";
        QTextEdit* edit = type(0, text);
        edit->selectAll();
        edit->cut();
        panel->on_update(nullptr, BREQ_HINT_TRIGGER);
        // The update must leave the emptied editor empty while it has the focus. If it filled in
        // "trigger;" here, the paste would land beside that text instead of restoring what was
        // cut.
        EXPECT_EQ(edit->toPlainText(), "");
        edit->paste();
        EXPECT_EQ(edit->toPlainText(), text);
    }
}

TEST_F(FLOW_PANES, states_that_come_and_go_leave_the_keyboard_to_a_text) {
    const BREQ_STATE_TEXT_EDIT* const edit = type(1, "goto ST1;");
    // Index 1 exists with four states as well as with two, so the very same editor object must
    // survive both changes and keep the focus. Rebuilding all editors would fail the pointer
    // comparison.
    for (const int count : {4, 2}) {
        manager.set_state_count(count);
        panel->on_update(nullptr, BREQ_HINT_TRIGGER);
        EXPECT_EQ(editors().size(), count);
        EXPECT_EQ(QApplication::focusWidget(), edit) << count;
    }
    // With one state left there is no second text to hold the focus, so just the number of editors
    // is compared.
    manager.set_state_count(1);
    panel->on_update(nullptr, BREQ_HINT_TRIGGER);
    EXPECT_EQ(editors().size(), 1);
}

TEST_F(FLOW_PANES, a_state_without_a_text_is_shown_as_it_is_saved) {
    EXPECT_EQ(editors()[0]->toPlainText(), "trigger;");
    QTextEdit* edit = type(0, "goto ST2;");
    // Return over a selection leaves a lone line break, a text without any statement. The update
    // must not touch it while the editor has the focus; moving the focus to another editor is what
    // brings "trigger;" back.
    edit->selectAll();
    QTest::keyClick(edit, Qt::Key_Return);
    panel->on_update(nullptr, BREQ_HINT_TRIGGER);
    EXPECT_EQ(edit->toPlainText(), "\n") << "while it is being typed";
    editors()[1]->setFocus();
    EXPECT_EQ(edit->toPlainText(), "trigger;");
}

TEST_F(FLOW_PANES, undo_takes_back_a_line_or_what_came_or_went_at_once) {
    serve_undo();
    BREQ_STATE_TEXT_EDIT* edit = editors()[0];
    const auto press = [&](Qt::Key key, Qt::KeyboardModifiers modifiers = {}) {
        QTest::keyClick(edit, key, modifiers);
    };
    // Pending events are handled first so that the text has settled. A line end counts as one
    // character both in the plain text and in cursor positions, so the bar lands in the right
    // place in later lines too.
    const auto show = [&] { // with the cursor as a bar
        QCoreApplication::processEvents();
        return edit->toPlainText().insert(edit->textCursor().position(), '|').toStdString();
    };
    EXPECT_EQ(show(), "|trigger;");
    // The cases form a chain on one document: each starts from the state that the previous one
    // left, so their order matters. "cut" fills the clipboard that "pasted" uses, for example.
    // Several keys can make up one step: Return and "goto ST1" vanish with a single undo, as do
    // two Backspaces, or a deletion together with the program typed after it. With two adjacent
    // line ends the text looks the same whichever is new, so there the bar shows whether the
    // cursor is right.
    const struct {
        const char* what;
        std::function<void()> change;
        std::string before;
        std::string after;
    } cases[] = {
        {"replaced", [&] { type(0, "if (c1 == 3)"); }, "trigger;|", "if (c1 == 3)|"},
        {"a line",
         [&] {
             press(Qt::Key_Return);
             QTest::keyClicks(edit, "goto ST1");
         },
         "if (c1 == 3)|", "if (c1 == 3)\ngoto ST1|"},
        {"the last letters",
         [&] {
             press(Qt::Key_Backspace);
             press(Qt::Key_Backspace);
         },
         "if (c1 == 3)\ngoto ST1|", "if (c1 == 3)\ngoto S|"},
        {"cut",
         [&] {
             edit->moveCursor(QTextCursor::StartOfBlock, QTextCursor::KeepAnchor);
             edit->cut();
         },
         "if (c1 == 3)\ngoto S|", "if (c1 == 3)\n|"},
        {"pasted", [&] { edit->paste(); }, "if (c1 == 3)\n|", "if (c1 == 3)\ngoto S|"},
        {"one of two line ends",
         [&] {
             edit->moveCursor(QTextCursor::Start);
             edit->moveCursor(QTextCursor::EndOfLine);
             press(Qt::Key_Return);
         },
         "if (c1 == 3)|\ngoto S", "if (c1 == 3)\n|\ngoto S"},
        {"another program",
         [&] {
             edit->selectAll();
             press(Qt::Key_Delete);
             QTest::keyClicks(edit, "goto ST1");
         },
         "if (c1 == 3)\n\ngoto S|", "goto ST1|"},
        {"all",
         [&] {
             edit->selectAll();
             press(Qt::Key_Delete);
         },
         "goto ST1|", "|"},
    };
    for (const auto& [what, change, before, after] : cases) {
        change();
        EXPECT_EQ(show(), after) << what;
        press(Qt::Key_Z, Qt::ControlModifier);
        EXPECT_EQ(show(), before) << what;
        // Redo restores the change for the next case, whose "before" text would differ if the redo
        // had gone wrong.
        press(Qt::Key_Z, Qt::ControlModifier | Qt::ShiftModifier);
    }
    // Without a program it is the smallest one, so this is no step of the session.
    type(0, "trigger;");
    edit->selectAll();
    edit->cut();
    press(Qt::Key_Z, Qt::ControlModifier);
    EXPECT_EQ(show(), "trigger;|");
    // Undo must not have run on past the text into the number of states that the fixture set.
    EXPECT_EQ(manager.get_state_count(-1), 3);
}

TEST_F(FLOW_PANES, showing_a_program_is_no_edit) {
    // Saving gives an unmodified document to start from. Switching the display fills editors by
    // program, and grab() forces layout and painting; neither may be taken for typing by the user.
    ASSERT_TRUE(manager.save_document(path("flow.wdk").c_str()));
    for (const bool unified : {true, false}) {
        manager.set_state_display_mode(unified);
        panel->on_update(nullptr, BREQ_HINT_TRIGGER);
        panel->grab();
    }
    EXPECT_FALSE(window.is_modified);
}

TEST_F(FLOW_PANES, the_editor_offers_what_may_come_next) {
    BREQ_STATE_TEXT_EDIT* edit = type(0, "if (c");
    // The begun word "c" filters the list at once, and the two counters of the fixture appear as
    // c1 and c2.
    EXPECT_EQ(popup(edit), "condition1 c1 c2");
    QTest::keyClick(edit, Qt::Key_Escape);
    QTest::keyClicks(edit, "2 ");
    // After a finished word and a space nothing opens immediately; the comparison operators follow
    // once typing has paused. Both halves matter, so the closed list is checked before the wait.
    EXPECT_EQ(popup(edit), "");
    EXPECT_TRUE(QTest::qWaitFor([&] { return popup(edit) == "< <= == >= >"; })) << popup(edit);
}

TEST_F(FLOW_PANES, a_chosen_word_stands_apart_from_the_one_before) {
    // A space is inserted after "goto" or "else" when it is lacking, is not doubled when already
    // typed, and is not added after a parenthesis. An entry ending in a semicolon completes the
    // statement and starts a new line, while "condition1" adds nothing after itself.
    const struct {
        QString typed, chosen, text;
    } cases[] = {
        {"goto", "ST1;", "goto ST1;\n"},
        {"goto ", "ST1;", "goto ST1;\n"},
        {"if (condition1) trigger; else", "goto ", "if (condition1) trigger; else goto "},
        {"if (", "condition1", "if (condition1"},
    };
    for (const auto& [typed, chosen, text] : cases) {
        BREQ_STATE_TEXT_EDIT* edit = type(0, typed);
        ASSERT_TRUE(QTest::qWaitFor([&] { return !popup(edit).empty(); })) << typed.toStdString();
        choose(edit, chosen);
        EXPECT_EQ(edit->toPlainText(), text);
    }
}

TEST_F(FLOW_PANES, keys_leave_the_place_while_nothing_is_chosen_in_the_list) {
    // The text has 21 characters and Left moves the cursor to 20, so both Ctrl+Home (0) and
    // Ctrl+End (21) have to move it. The keys are sent to the list because an open popup is what
    // receives the keyboard, and it must pass them on to the text.
    for (const auto& [key, position] : {std::pair(Qt::Key_Home, 0), {Qt::Key_End, 21}}) {
        BREQ_STATE_TEXT_EDIT* edit = type(0, "if (c1 < 5) trigger; ");
        QTest::keyClick(edit, Qt::Key_Left);
        ASSERT_TRUE(QTest::qWaitFor([&] { return !popup(edit).empty(); }));
        QTest::keyClick(edit->findChild<QCompleter*>()->popup(), key, Qt::ControlModifier);
        EXPECT_EQ(edit->textCursor().position(), position);
    }
}

TEST_F(FLOW_PANES, a_click_beside_the_open_list_is_for_what_lies_there) {
    QLineEdit field; // a window of its own
    field.setGeometry(100, 700, 200, 30);
    field.show();
    // One target lies in the same window, the other in a separate one. A viewport passes its focus
    // to its editor and reports that editor's focus as its own, so hasFocus() works for both.
    for (const QWidget* other : {editors()[1]->viewport(), static_cast<QWidget*>(&field)}) {
        BREQ_STATE_TEXT_EDIT* edit = type(0, "if (c1 < 5) trigger; ");
        ASSERT_TRUE(QTest::qWaitFor([&] { return !popup(edit).empty(); }));
        QAbstractItemView* list = edit->findChild<QCompleter*>()->popup();
        // An open popup receives presses that fall outside it, so the press goes to the list with
        // a position beyond its edges. One press must both close the list and reach the widget
        // underneath.
        QTest::mousePress(
            list, Qt::LeftButton, {},
            list->mapFromGlobal(other->mapToGlobal(other->rect().bottomRight() - QPoint(5, 5))));
        EXPECT_EQ(popup(edit), "");
        EXPECT_TRUE(QTest::qWaitFor([&] { return other->hasFocus(); })) << other->metaObject()->className();
        // Ends the press so that the next round does not start with the button held down.
        QTest::mouseRelease(panel->windowHandle(), Qt::LeftButton);
    }
}

TEST_F(FLOW_PANES, text_is_selected_with_the_mouse_while_a_list_is_open) {
    BREQ_STATE_TEXT_EDIT* edit = type(0, "if (condition1 && c1 < 5) trigger; ");
    QWindow* const screen = panel->windowHandle(); // as the events of the mouse arrive
    // Gives window coordinates just right of a text position. Here condition1 covers 4 to 14, &&
    // ends at 17 and c1 starts at 18, so at(8) and at(19) fall inside words, and dragging from 4
    // to 17 selects "condition1 &&".
    const auto at = [&](int position) {
        QTextCursor cursor = edit->textCursor();
        cursor.setPosition(position);
        return edit->viewport()->mapTo(panel.get(), edit->cursorRect(cursor).center() + QPoint(2, 0));
    };
    // Events sent to the window let Qt pick the receiver, be it the open list, a grabbing widget
    // or the text. Sending them to the viewport directly would bypass that choice.
    QTest::mouseClick(screen, Qt::LeftButton, {}, at(8));
    EXPECT_EQ(popup(edit), "[condition1]");
    QTest::mousePress(screen, Qt::LeftButton, {}, at(4));
    QTest::mouseMove(screen, at(17));
    QTest::mouseRelease(screen, Qt::LeftButton, {}, at(17));
    EXPECT_EQ(edit->textCursor().selectedText(), "condition1 &&");
    EXPECT_EQ(popup(edit), "");

    QTest::mouseClick(screen, Qt::LeftButton, {}, at(19));
    EXPECT_EQ(popup(edit), "[c1] c2");
    QTest::mouseDClick(screen, Qt::LeftButton, {}, at(8)); // whose first click opens another list
    EXPECT_EQ(edit->textCursor().selectedText(), "condition1");
    EXPECT_EQ(popup(edit), "");

    QTest::mouseClick(screen, Qt::LeftButton, {}, at(19));
    // The button is pressed and not released, with a list just open, when the dialog appears. A
    // widget still grabbing the mouse would receive the clicks meant for the dialog. The next
    // fixture's constructor releases the button.
    QTest::mousePress(screen, Qt::LeftButton, {}, at(8));
    QDialog dialog(panel.get());
    dialog.open();
    EXPECT_EQ(QWidget::mouseGrabber(), nullptr) << "so that the dialog can be clicked";
}

TEST_F(FLOW_PANES, pasting_an_empty_clipboard_does_nothing) {
    BREQ_STATE_TEXT_EDIT* edit = type(0, "trigger;");
    // The clipboard takes ownership of the object, which offers no format at all, not even an
    // empty text.
    QApplication::clipboard()->setMimeData(new QMimeData);
    QTest::keyClick(edit, Qt::Key_V, Qt::ControlModifier);
    EXPECT_EQ(edit->toPlainText(), "trigger;");
}

TEST_F(FLOW_PANES, a_click_on_a_word_exchanges_it) {
    BREQ_STATE_TEXT_EDIT* edit = type(0, "if (!(condition1)&&(c1<5)) goto ST3;");
    // Returns the list as it was before the choice, with the clicked word in brackets. Each call
    // works on the text left by the previous one.
    const auto exchange = [&](const QString& word, const QString& other) {
        click(edit, word);
        const std::string offered = popup(edit);
        choose(edit, other);
        return offered;
    };
    EXPECT_EQ(exchange("&&", "||"), "[&&] ||");
    EXPECT_EQ(exchange("<", "=="), "[<] <= == != >= >");
    EXPECT_EQ(exchange("ST3", "ST1"), "ST1 ST2 [ST3]");
    EXPECT_EQ(exchange("c1", "c2"), "[c1] c2");
    // An exchange replaces just the word: unlike a newly chosen entry, ST1 brings no semicolon,
    // space or line break with it.
    EXPECT_EQ(edit->toPlainText(), "if (!(condition1)||(c2==5)) goto ST1;");
    EXPECT_EQ(manager.get_state_text(0, -1), edit->toPlainText());
}

TEST_F(FLOW_PANES, a_name_of_several_words_is_exchanged_as_a_whole) {
    // One name is the beginning of the other, so "hits 2" could be misread as the counter "hits"
    // followed by a number.
    const QString names[] = {"hits", "hits 2"};
    for (int counter = 0; counter < 2; ++counter)
        manager.set_counter_name(counter, &names[counter]);
    panel->on_update(nullptr, BREQ_HINT_TRIGGER);
    BREQ_STATE_TEXT_EDIT* edit = type(0, "if (hits 2>=5) increment hits 2; else trigger 7;");
    EXPECT_EQ(get_links(edit), "hits 2|>=|5|hits 2|7|");
    // The first "2" is the end of the name, not a number, and clicking it must mark the whole name
    // in the list.
    click(edit, "2");
    EXPECT_EQ(popup(edit), "hits [hits 2]");
}

TEST_F(FLOW_PANES, a_locked_program_changes_only_where_the_device_can) {
    // Typed before the lock is set, since afterwards the editor refuses free typing.
    BREQ_STATE_TEXT_EDIT* edit = type(0, "if (c1 == 5) goto ST3;");
    manager.set_configurable(PLV_CONFIG_NUMERICAL_VALUE, false);
    manager.set_configurable(PLV_CONFIG_COMPARISON_OPERATOR, false);
    manager.set_lock_mode(BREQ_LOCK_TRIGGER_CONDITIONS_ONLY, true);
    panel->on_update(nullptr, BREQ_HINT_TRIGGER);
    QTest::keyClicks(edit, "x");
    // Composed characters arrive as an input method event and not as key presses, so refusing keys
    // alone would not keep them out.
    QInputMethodEvent composed;
    composed.setCommitString("\u00e1");
    QApplication::sendEvent(edit, &composed);
    EXPECT_EQ(edit->toPlainText(), "if (c1 == 5) goto ST3;");
    // The operator and the number are no longer links because both were made unconfigurable above,
    // and c1 is none either. The goto target can still be exchanged.
    EXPECT_EQ(get_links(edit), "ST3|");
}

TEST(BREQ_STATE_DIAGRAM, follows_the_ways_between_states) {
    // These texts cover a goto after a line break, an unknown target, capital letters, a name of
    // two words, a state leading to itself and a goto without a name.
    const QStringList texts = {"if (c1 == 1)\n goto B; else goto nowhere;", "goto A;GOTO two words;goto B;",
                               "goto A;", "goto", "trigger;"};
    std::ostringstream text;
    for (const BREQ_STATE_NODE& state : breq_read_state_diagram({"A", "B", "C", "D", "two words"}, texts)) {
        text << state.name.toStdString() << (state.is_reachable ? "" : "?");
        for (const int target : state.targets)
            text << target;
        text << ' ';
    }
    // Each state is written as its name, "?" if unreachable, then its target indices in the order
    // of the text. B041 leads to A (0), "two words" (4) and itself (1). A shows just 1, as
    // "nowhere" is dropped. C leads to A but nothing leads to C, hence "C?0".
    EXPECT_EQ(text.str(), "A1 B041 C?0 D? two words ");
}

TEST_F(FLOW_PANES, the_diagram_sets_the_number_of_states) {
    BREQ_DIAGRAM_WIDGET diagram(nullptr, 0, &manager);
    auto* list = diagram.findChild<QListWidget*>();
    auto* count = diagram.findChild<QComboBox*>();
    // The list has one row more than there are states, and state n stands in row n, which is why
    // ST5 is found at row 5 below.
    EXPECT_EQ(list->count(), 4);
    EXPECT_EQ(count->currentText(), "3");
    // The choice reaches the manager at once; the list is compared after the update that follows.
    count->setCurrentText("5");
    EXPECT_EQ(manager.get_state_count(-1), 5);
    diagram.on_update(nullptr, BREQ_HINT_TRIGGER);
    EXPECT_EQ(list->item(5)->text(), "ST5");

    // A text may have more states than can be chosen, and the trigger may be no program any more.
    QString program;
    for (int state = 1; state <= 25; ++state)
        program += QString("state ST%1: trigger;\n").arg(state);
    manager.set_unified_state_text(program);
    diagram.on_update(nullptr, BREQ_HINT_TRIGGER);
    EXPECT_EQ(list->count(), 26);
    EXPECT_EQ(manager.get_state_count(-1), 25);
    manager.set_trigger_flow_control("Sequential");
    diagram.on_update(nullptr, BREQ_HINT_TRIGGER);
    // Painting is forced once more because the diagram must also draw itself when the trigger has
    // no states to show.
    diagram.grab();
    EXPECT_EQ(list->count(), 2);
}

} // namespace
