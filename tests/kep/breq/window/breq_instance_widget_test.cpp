/*
 * Drives the instance table of a session window through menu actions, clicks and direct manager
 * calls, then compares the texts, enabled actions and tabs with what a user should see. A change
 * goes to the manager or the table model, settle() follows where the panel has to catch up, and
 * the result is read back from the widgets. Runs go on in the background, so the tests poll with
 * wait_for() or wait_for_end() before they judge a status. The last cases leave the widgets aside
 * and check how acquisition reports become words and whether the help page covers them. Files in
 * the session's directory stand for the design, the simulation and the cable, and a test changes
 * them to provoke a failure.
 */
#include "panel_test.h"

#include <controller/breq_acq_status.h>
#include <controller/breq_messages.h>
#include <fstream>
#include <mivq_action_enum.h>
#include <QComboBox>
#include <QDragEnterEvent>
#include <QLineEdit>
#include <QMimeData>
#include <QStandardItemModel>
#include <QTest>
#include <QToolButton>
#include <QTreeView>
#include <tad_control_ela_int.h>
#include <view/breq_view.h>
#include <window/breq_acq_report.h>
#include <window/breq_instance_widget.h>
#include <zeb_manager.h>

namespace {

// Offers short ways to read the table and to choose rows. Instances are top-level rows and a
// power-up trigger is a child of its instance, so row() and status() reach instances alone; a
// child is addressed as row(0).model()->index(0, 0, row(0)).
class INSTANCE_PANEL : public PANEL_TEST {
protected:
    // The base class goes first, because layout() is searched for the widgets right after it. The
    // pointers belong to the window, not to the fixture.
    void SetUp() override {
        PANEL_TEST::SetUp();
        panel = layout()->findChild<BREQ_INSTANCE_WIDGET*>();
        table = panel->findChild<QTreeView*>();
        settle();
    }

    // Takes the first line edit below the panel, so a line edit placed before it would change what
    // these tests read.
    std::string status_line() const { return panel->findChild<QLineEdit*>()->text().toStdString(); }
    std::string status(int place = 0) const {
        return table->model()->index(place, 1).data().toString().toStdString();
    }
    // Replaces the selection. The rows are added one by one, hence Select without Clear, and Rows
    // extends the selection over the columns. It goes through the selection model, which leaves
    // the current index where it was.
    void select(std::initializer_list<QModelIndex> rows) {
        table->clearSelection();
        for (const QModelIndex& row : rows)
            table->selectionModel()->select(row, QItemSelectionModel::Select | QItemSelectionModel::Rows);
    }
    QModelIndex row(int place) const { return table->model()->index(place, 0); }

    BREQ_INSTANCE_WIDGET* panel = nullptr;
    QTreeView* table = nullptr;
};

// Goes through a single run, then a repeated one that is still going on while instances are added,
// extended and deleted. The repeated run keeps the device busy until it is stopped, which gives
// the table changes in between something to disturb.
TEST_F(INSTANCE_PANEL, RunsTheSelectedInstance) {
    EXPECT_EQ(get_text(table, 2), "crossing, Not running\n");
    EXPECT_EQ(status_line(), "Ready to acquire");
    EXPECT_FALSE(action(MIVQ_WDK_STOP_ACTION)->isEnabled());
    trigger(MIVQ_WDK_RUN_ACTION);
    ASSERT_TRUE(wait_for_end());
    EXPECT_EQ(status(), "Not running");
    EXPECT_TRUE(manager()->is_data_available(false, -1));

    // The two texts are awaited separately, as the row's status and the status line need not
    // change at the same moment.
    trigger(MIVQ_WDK_REPEAT_ACTION);
    EXPECT_TRUE(wait_for([&] { return status() == "Waiting for trigger"; }));
    EXPECT_TRUE(wait_for([&] { return status_line() == "Acquisition in progress"; }));
    EXPECT_FALSE(action(MIVQ_WDK_RUN_ACTION)->isEnabled());

    // The status stays where it belongs while rows come and go.
    trigger(MIVQ_INSTANCE_ADD_ACTION);
    manager()->enable_powerup_trigger(0, true);
    settle();
    EXPECT_NE(status(), "Not running"); // how far it is depends on the machine
    // The expected text borrows the running row's status from the table, since its stage is
    // unknown. What is checked is that the new child has an empty status and the added instance
    // has its own.
    EXPECT_EQ(get_text(table, 2), "crossing, " + status() +
                                      "\n"
                                      "  Power-Up Trigger, \n"
                                      "auto_wendrak_1, Not running\n");
    // Deleting is refused during the run with exactly this one message; take_ids() also empties
    // the list.
    trigger(MIVQ_INSTANCE_DELETE_ACTION);
    EXPECT_EQ(messages.take_ids(), std::vector{breq_msg_obreq_cant_delete_instance.get_id()});
    // With the power-up child selected, Stop has to reach the run of the instance above it.
    select({row(0).model()->index(0, 0, row(0))});
    trigger(MIVQ_WDK_STOP_ACTION);
    ASSERT_TRUE(wait_for_end());
    EXPECT_EQ(status(), "Not running");
}

// The names auto_wendrak_1 and auto_wendrak_2 differ in their last character alone. If a narrow
// column cut them at the end, both rows would look the same.
TEST_F(INSTANCE_PANEL, NamesThatDifferAtTheirEndLookDifferent) {
    for (int i = 0; i < 3; ++i)
        trigger(MIVQ_INSTANCE_ADD_ACTION); // the last one is shown, which has another icon
    EXPECT_EQ(row(1).data(Qt::ToolTipRole), "auto_wendrak_1");
    // The name has 14 characters and the icon needs room too, so 15 average characters are too few
    // to show it whole. The tooltip still gives the full name.
    table->setColumnWidth(0, 15 * table->fontMetrics().averageCharWidth());
    // Compares pixels, because the model returns the full name however the view shortens it.
    const auto paint = [this](int place) {
        return table->viewport()->grab(table->visualRect(row(place))).toImage();
    };
    EXPECT_NE(paint(1), paint(2));
}

// The first run leaves samples behind, then the simulation is changed so that the second run waits
// in vain and has to be stopped. The status must then say that the samples shown are from the
// earlier capture.
TEST_F(INSTANCE_PANEL, TellsThatAStoppedRunLeftTheFormerSamples) {
    manager()->set_logging(false);
    trigger(MIVQ_WDK_RUN_ACTION);
    ASSERT_TRUE(wait_for_end());
    QFile simulation(path("crossing.sim.vcd"));
    ASSERT_TRUE(simulation.open(QIODevice::ReadWrite));
    // Turns the value changes to 1 of the signal with the identifier " into changes to 0, so the
    // trigger condition does not come true. Old and new text are both four bytes long, so writing
    // from the start covers the file exactly and no truncation is needed.
    const QByteArray without_requests = simulation.readAll().replace("\n1\"\n", "\n0\"\n");
    simulation.seek(0);
    simulation.write(without_requests);
    simulation.close();
    // A changed simulation asks for a compilation, so one is done here before the next run.
    FLOW_ARGUMENTS arguments;
    arguments.flow = FSTR_FLOW_FULL_COMPILATION;
    EXPECT_EQ(flow_execute(&arguments), GEN_EXE_RETURN_CODE_SUCCESSFUL);
    kep_refresh_hardware();
    trigger(MIVQ_WDK_RUN_ACTION);
    EXPECT_TRUE(wait_for([&] { return status() == "Waiting for trigger"; }));
    trigger(MIVQ_WDK_STOP_ACTION);
    ASSERT_TRUE(wait_for_end());
    EXPECT_EQ(status(), "Stopped: earlier capture");
    // The note about the samples has to outlast an edit and its undo, because neither touches the
    // samples.
    manager()->set_sample_depth("256"); // which asks for a compilation
    settle();
    manager()->on_edit_undo();
    settle();
    EXPECT_EQ(status(), "Stopped: earlier capture");
}

// Edits made before the run are what the device was set up with, so undo and redo must not reach
// them until it ends. Edits made during the run have a history of their own on top.
TEST_F(INSTANCE_PANEL, ShowsWhatTheDeviceWaitsForUntilTheRunEnds) {
    // Gives one digit each for undo, redo and duplicate: "110" means that undo and redo are
    // offered and duplicate is not.
    const auto get_enabled = [this] {
        std::string text;
        for (const MIVQ_ACTION_ENUM id : {MIVQ_UNDO_ACTION, MIVQ_REDO_ACTION, MIVQ_TRIGGER_DUPLICATE_ACTION})
            text += action(id)->isEnabled() ? '1' : '0';
        return text;
    };
    const auto get_position = [this] {
        QString position;
        manager()->get_trigger_position(&position, -1);
        return position;
    };
    // The cable case has to come last, since nothing plugs the cable in again. The stopped case
    // returns to the centre position, from which the next one starts.
    const std::pair<const char*, std::function<void()>> ends[] = {
        {"stopped", [&] { trigger(MIVQ_WDK_STOP_ACTION); }},
        {"without a cable",
         [&] {
             cfg_set_value("dosk_chain_file", path("none").toUtf8());
             kep_refresh_hardware();
         }},
    };
    for (const auto& [name, end] : ends) {
        SCOPED_TRACE(name);
        // Two edits and one undo leave a step in both directions: back to the centre position and
        // forward to the post trigger position. That is the "110" below.
        manager()->set_trigger_position("Pre trigger position");
        manager()->set_trigger_position("Post trigger position");
        manager()->on_edit_undo();
        EXPECT_EQ(get_enabled(), "110");
        trigger(MIVQ_WDK_REPEAT_ACTION);
        EXPECT_TRUE(wait_for([&] { return get_enabled() == "000"; }));
        // The calls bypass the disabled actions, so the manager itself has to refuse them. The
        // position stays as it was when the run began.
        manager()->on_edit_undo();
        manager()->on_edit_redo();
        EXPECT_EQ(get_position(), "Pre trigger position");

        // But not what the user does meanwhile.
        {
            const BREQ_ACTION_GUARD guard(manager());
            // A new alias is an edit of the running session that can be undone: "100" after it and
            // "010" once it is taken back. It also discards the redo of the post trigger position.
            manager()->set_node_alias(0, "button");
        }
        EXPECT_EQ(get_enabled(), "100");
        manager()->on_edit_undo();
        EXPECT_EQ(get_enabled(), "010");
        // Enabling the power-up trigger is a new edit and discards the redo of the alias.
        trigger(MIVQ_POWER_UP_ENABLE_ACTION);
        EXPECT_EQ(get_enabled(), "100");
        manager()->on_edit_undo();
        settle();
        // Undoing the power-up trigger leaves no redo on offer during the run, unlike the alias
        // before. The step is kept all the same, as the "110" after the end shows.
        EXPECT_EQ(get_enabled(), "000");
        end();
        ASSERT_TRUE(wait_for_end());
        EXPECT_EQ(get_enabled(), "110");
        // This redo brings the power-up trigger back, which is why duplicate becomes enabled and
        // gives "101".
        manager()->on_edit_redo();
        settle();
        EXPECT_EQ(get_enabled(), "101");
        // The first undo removes the power-up trigger and the second the pre trigger position, so
        // the session is back at its centre position.
        manager()->on_edit_undo();
        manager()->on_edit_undo();
        settle();
        EXPECT_EQ(get_position(), "Center trigger position");
    }
}

// The position is set before the run and the depth during it, so the pair of values tells which of
// the two edits an undo has reached.
TEST_F(INSTANCE_PANEL, UndoLeavesWhatTheDeviceWaitsForAlsoAfterASave) {
    // Undoes through the manager even where the action is disabled, and returns for example "128,
    // Pre trigger position".
    const auto undo = [this] {
        manager()->on_edit_undo();
        settle();
        QString position, depth;
        manager()->get_trigger_position(&position, -1);
        manager()->get_sample_depth(&depth, -1);
        return (depth + ", " + position).toStdString();
    };
    manager()->set_trigger_position("Pre trigger position");
    trigger(MIVQ_WDK_REPEAT_ACTION);
    manager()->set_sample_depth("256");
    // The depth goes back from 256 to 128, while the position set before the run stays.
    EXPECT_EQ(undo(), "128, Pre trigger position");
    manager()->set_sample_depth("256");
    ASSERT_TRUE(window->save_file(path("saved.wdk")));
    settle();
    EXPECT_FALSE(action(MIVQ_UNDO_ACTION)->isEnabled());
    // Undo is called twice after the save. Neither call may change the depth or slip past it to
    // the position.
    undo();
    EXPECT_EQ(undo(), "256, Pre trigger position");
    trigger(MIVQ_WDK_STOP_ACTION);
    ASSERT_TRUE(wait_for_end());
    // With the run over, the history from before the save is usable again, and one step takes back
    // the depth alone.
    EXPECT_EQ(undo(), "128, Pre trigger position");
}

// A signal can be dropped on the view or inserted from the menu. Both ways have to be open or
// closed together in each state: unlocked, locked, during a run and on a power-up row.
TEST_F(INSTANCE_PANEL, SignalsAreTakenWhereTheMenuInsertsThem) {
    BREQ_VIEW* view = layout()->get_view();
    // Sends a drag of the name "count" straight to the view and compares the answer with the
    // insert action. The view gets the focus before the menu is updated, so that the action is
    // judged with the signal view in front.
    const auto is_taken = [&] {
        view->activateWindow();
        view->setFocus();
        view->on_update_edit_menu();
        QMimeData name;
        name.setText("count");
        QDragEnterEvent enter(QPoint(100, 100), Qt::CopyAction, &name, Qt::LeftButton, Qt::NoModifier);
        // event() is protected in the widget classes but public in QObject, hence the cast.
        static_cast<QObject*>(view)->event(&enter);
        EXPECT_EQ(enter.isAccepted(), action(MIVQ_NODE_INSERT_ACTION)->isEnabled());
        return enter.isAccepted();
    };
    EXPECT_TRUE(is_taken());
    manager()->set_lock_mode(BREQ_LOCK_TRIGGER_CONDITIONS_ONLY, true);
    EXPECT_FALSE(is_taken());
    manager()->set_lock_mode(BREQ_LOCK_NONE, true);
    trigger(MIVQ_WDK_REPEAT_ACTION);
    EXPECT_FALSE(is_taken()) << "during a run";
    trigger(MIVQ_WDK_STOP_ACTION);
    ASSERT_TRUE(wait_for_end());
    manager()->enable_powerup_trigger(0, true);
    settle();
    // Emitting the signal spares a click at exact coordinates. It shows the power-up trigger,
    // whose signals are not edited here; the double click on its parent below makes inserting
    // possible again.
    emit table->doubleClicked(row(0).model()->index(0, 0, row(0)));
    settle();
    ASSERT_TRUE(manager()->is_power_up_row(-1));
    EXPECT_FALSE(is_taken());
    emit table->doubleClicked(row(0));
    settle();
    EXPECT_TRUE(is_taken());
}

// Zooms in so far that sample 0 is out of sight, then runs again from the other tab. The first
// visible sample may not change unless the trigger itself has moved.
TEST_F(INSTANCE_PANEL, ARunFromTheSetupTabLeavesTheWaveformsWhereTheyAre) {
    BREQ_VIEW* view = layout()->get_view();
    const auto get_first = [view] { return view->make_axis(view->make_grid()).get_first(); };
    trigger(MIVQ_WDK_RUN_ACTION);
    ASSERT_TRUE(wait_for_end());
    for (int i = 0; i < 6; ++i)
        view->zoom_in({view->width() - 20, view->height() - 20});
    const int first = get_first();
    // Without this the comparison after the second run would prove nothing, because a view that
    // was reset would also begin at 0.
    ASSERT_GT(first, 0);
    layout()->get_data_setup_tab_widget(-1)->setCurrentIndex(BREQ_WINDOW::TAB_SETUP);
    settle();
    trigger(MIVQ_WDK_RUN_ACTION);
    ASSERT_TRUE(wait_for_end());
    ASSERT_TRUE(manager()->is_data_mode());
    EXPECT_EQ(get_first(), first);

    // But a trigger at another place comes into sight, and stays there.
    manager()->set_trigger_position("Pre trigger position");
    trigger(MIVQ_WDK_RUN_ACTION);
    ASSERT_TRUE(wait_for_end());
    // Going to the setup and back must not scroll the trigger out of sight again.
    for (const int tab : {BREQ_WINDOW::TAB_SETUP, BREQ_WINDOW::TAB_DATA}) {
        layout()->get_data_setup_tab_widget(-1)->setCurrentIndex(tab);
        settle();
    }
    // The axis is made anew, since an earlier one would describe the view before the run. Its
    // range is half open: sample 16 is visible if first <= 16 and 16 < end.
    const BREQ_TIME_AXIS axis = view->make_axis(view->make_grid());
    constexpr int TRIGGER = 16;
    EXPECT_TRUE(axis.get_first() <= TRIGGER && TRIGGER < axis.get_end()) << axis.get_first();
}

TEST_F(INSTANCE_PANEL, FollowsTheSettingsOfTheProject) {
    const auto get_medium_memory = [this] {
        return table->model()->headerData(5, Qt::Horizontal).toString();
    };
    // Assignments of the project need the write lock, and the panel can show them after the
    // unlock. The ASSERT leaves the lambda alone, not the whole test.
    const auto set = [](ZEB_VARIABLE_TYPE_ENUM type, const char* value) {
        ZEB_MANAGER* project = ZEB_MANAGER::get_zeb_manager();
        ASSERT_TRUE(project->write_lock(false));
        ZEB_MGR_INPUT_PARAMETERS request;
        request.set_variable_type(type);
        request.set_value_string(value);
        project->set_global_assignment(&request);
        project->write_unlock(true);
        settle();
    };
    // The second number comes from the device: 1024 before the device is exchanged and 2048 after
    // it, while the use of 1 stays.
    ASSERT_EQ(get_medium_memory(), "Medium: 1/1024");
    set(ZEB_VARIABLE_DEVICE, "ZK40M800B");
    EXPECT_EQ(get_medium_memory(), "Medium: 1/2048");

    // The new depth asks for a compilation. Once the analyzer is off compiling would not help, so
    // that message has to take precedence.
    manager()->set_sample_depth("1 K");
    settle();
    EXPECT_EQ(status_line(), "Compile the project to continue");
    set(ZEB_VARIABLE_ENABLE_ANALYZER, "Off");
    EXPECT_EQ(status_line(), "The project does not compile this session");
}

// A node counts as invalid if the revision's list of names exists and lacks it. A revision without
// a list gives no ground for a mark.
TEST_F(INSTANCE_PANEL, MarksWhatTheCurrentRevisionLacks) {
    ZEB_MANAGER* zeb = ZEB_MANAGER::get_zeb_manager();
    // The list for "small" holds one name, and "uncompiled" gets none. The temporary stream closes
    // at the end of the statement, so the file is complete before a revision is read.
    std::ofstream(path("db/small.names").toStdString()) << "name\tcrossing\t100\tcrossing\n";
    for (const char* revision : {"small", "uncompiled"})
        ASSERT_EQ(zeb->add_revision_to_project(revision, true, "crossing"), ZEB_MANAGER::SUCCESS);
    // The order makes the mark appear, vanish, appear again and vanish once more. The loop
    // variable is a std::string because == on two char pointers would compare addresses.
    for (const std::string revision : {"small", "uncompiled", "small", "crossing"}) {
        ASSERT_TRUE(zeb->set_active_revision_name(revision.c_str(), false, true));
        window->ntfq_msg_zeb_assignments_changed(0, true);
        EXPECT_EQ(manager()->is_node_invalid(0), revision == "small") << revision;
    }
}

// Follows reading from a success, which brings the data into view, to three kinds of failure and
// finally to a depth of 0, for which there is nothing to read.
TEST_F(INSTANCE_PANEL, ReadDataIsShown) {
    trigger(MIVQ_WDK_RUN_ACTION);
    ASSERT_TRUE(wait_for_end());
    layout()->get_data_setup_tab_widget(-1)->setCurrentIndex(BREQ_WINDOW::TAB_SETUP);
    settle();
    // The lock mode is a control of the setup, so it has to disappear when reading switches to the
    // data tab.
    const auto* lock_mode = layout()->get_view()->findChild<QComboBox*>();
    EXPECT_TRUE(lock_mode->isVisible());
    trigger(MIVQ_WDK_READ_DATA_ACTION);
    EXPECT_EQ(tabs(), "[Data], Setup");
    EXPECT_FALSE(lock_mode->isVisible());

    // The order matters: taking the cable away also makes the device lose its samples, so the
    // second case finds the cable in order and the device empty.
    const struct {
        const char* chain;
        const char* status;
        const char* status_line;
    } cases[] = {{"none", "Invalid JTAG hardware", "Invalid JTAG configuration"},
                 {"device.txt", "The device has no samples", "Ready to acquire"}};
    for (const auto& test : cases) {
        cfg_set_value("dosk_chain_file", path(test.chain).toUtf8());
        kep_refresh_hardware();
        trigger(MIVQ_WDK_READ_DATA_ACTION);
        EXPECT_EQ(status(), test.status);
        EXPECT_EQ(status_line(), test.status_line);
    }

    // The device still holds the design compiled for the former depth, so a session with 1 K no
    // longer fits it.
    manager()->set_sample_depth("1 K");
    settle();
    trigger(MIVQ_WDK_READ_DATA_ACTION);
    EXPECT_EQ(status(), "Not compatible with the device");
    EXPECT_EQ(status_line(), "Compile the project to continue");
    manager()->set_sample_depth("0");
    settle();
    EXPECT_FALSE(action(MIVQ_WDK_READ_DATA_ACTION)->isEnabled());
}

// The added instance has no nodes and the first one has some. Moving between them shows that the
// status line speaks of the instance on display and is not left over from the last edit.
TEST_F(INSTANCE_PANEL, TellsAboutTheInstanceThatIsShown) {
    trigger(MIVQ_INSTANCE_ADD_ACTION);
    EXPECT_EQ(status_line(), "Add nodes to the current instance");
    emit table->doubleClicked(row(0));
    settle();
    const std::string first = status_line();
    EXPECT_NE(first, "Add nodes to the current instance");
    emit table->doubleClicked(row(1));
    settle();
    EXPECT_EQ(status_line(), "Add nodes to the current instance");
}

// Several things are missing at once in most steps, so this fixes which one is named first: JTAG
// comes before missing nodes, and missing instances have a text of their own.
TEST_F(INSTANCE_PANEL, TellsWhatIsMissing) {
    manager()->set_sample_depth("1 K");
    settle();
    EXPECT_EQ(status_line(), "Compile the project to continue");
    manager()->on_edit_undo();
    trigger(MIVQ_INSTANCE_ADD_ACTION);
    EXPECT_EQ(status_line(), "Add nodes to the current instance");
    manager()->update_all_views(nullptr, BREQ_HINT_INSTANCES | BREQ_HINT_WAIT_FOR_JTAG);
    settle();
    EXPECT_EQ(status_line(), "Waiting for JTAG");
    EXPECT_FALSE(action(MIVQ_WDK_RUN_ACTION)->isEnabled());
    // No answer is set for the question, so the deletion of both rows goes ahead.
    select({row(0), row(1)});
    trigger(MIVQ_INSTANCE_DELETE_ACTION);
    EXPECT_EQ(status_line(), "Create an instance");
    EXPECT_EQ(get_text(table), "");
    trigger(MIVQ_INSTANCE_ADD_ACTION);
    // The new instance has no nodes, but without a JTAG device the status line names the
    // configuration first.
    manager()->set_jtag_device("", true);
    manager()->update_all_views(nullptr, BREQ_HINT_INSTANCES);
    settle();
    EXPECT_EQ(status_line(), "Invalid JTAG configuration");
    EXPECT_FALSE(action(MIVQ_WDK_RUN_ACTION)->isEnabled());
}

// The simulation may change while another program is in front, so the window has to look again
// when it is activated.
TEST_F(INSTANCE_PANEL, TellsOfANewSimulationWhenTheUserComesBack) {
    const std::filesystem::path simulation = path("crossing.sim.vcd").toStdString();
    const std::filesystem::path former = path("former.vcd").toStdString();
    // sendEvent() returns after the event was handled, and the status line is read without
    // settle(). The check therefore has to be done within the activation itself.
    const auto come_back = [this] {
        QEvent activation(QEvent::WindowActivate);
        QCoreApplication::sendEvent(window, &activation);
        return status_line();
    };
    // Renaming keeps the content and time of the original file, so moving it back restores exactly
    // what was compiled.
    std::filesystem::rename(simulation, former);
    std::ofstream(simulation) << "another one";
    EXPECT_EQ(come_back(), "Compile the project to continue");
    std::filesystem::rename(former, simulation);
    EXPECT_EQ(come_back(), "Ready to acquire");
}

// An advanced trigger starts without a drawn condition. The session is saved after both changes,
// because an unsaved difference would ask for a compilation instead.
TEST_F(INSTANCE_PANEL, AsksToCompleteADrawnCondition) {
    manager()->set_advanced_trigger(0, MVR_LTYPE_ADVANCED);
    EXPECT_TRUE(window->on_save_action());
    settle();
    EXPECT_EQ(status_line(), "Complete the trigger condition to continue");
    manager()->set_advanced_trigger(0, MVR_LTYPE_BASIC_AND);
    EXPECT_TRUE(window->on_save_action());
    settle();
    EXPECT_EQ(status_line(), "Ready to acquire");
}

// What counts is the saved session. After 1 K is saved, setting 128 still asks for a compilation,
// as the file says 1 K; saving 128 makes it match the compiled design again.
TEST_F(INSTANCE_PANEL, TellsThatTheCompiledSetupIsThereAgain) {
    for (const char* depth : {"1 K", "128"}) {
        manager()->set_sample_depth(depth);
        settle();
        EXPECT_EQ(status_line(), "Compile the project to continue");
        EXPECT_TRUE(window->on_save_action());
        settle();
    }
    EXPECT_EQ(status_line(), "Ready to acquire");
}

// Without its programming file the device has no design. The run is tried all the same, fails, and
// the failure has to vanish once the device is programmed.
TEST_F(INSTANCE_PANEL, OffersTheFirstCompilation) {
    const QString design = path("crossing.sof");
    ASSERT_TRUE(QFile::rename(design, path("kept")));
    kep_refresh_hardware();
    manager()->update_all_views(nullptr, BREQ_HINT_INSTANCES);
    settle();
    EXPECT_EQ(status_line(), "Compile the project to continue");
    std::string question;
    // The text is copied while the question is open, because a later message could replace it.
    messages.during_question = [&] { question = messages.text; };
    messages.answers[0] = MSG_PROMPT::MSG_VALUE_NO;
    trigger(MIVQ_WDK_RUN_ACTION);
    EXPECT_EQ(question.substr(0, 23), "The design has changed.");
    ASSERT_TRUE(wait_for_end());
    EXPECT_EQ(status(), "Instance not found");

    // Clicks the button that the user would, found by its tooltip. With the file still away it
    // changes nothing; with the file back it clears the old failure.
    const auto program = [this] {
        for (QToolButton* button : layout()->findChildren<QToolButton*>())
            if (button->toolTip() == "Program Device") button->click();
        settle();
    };
    program();
    EXPECT_EQ(status(), "Instance not found") << "there is nothing to program the device with";
    // What the former design did is of no interest any more.
    ASSERT_TRUE(QFile::rename(path("kept"), design));
    program();
    EXPECT_EQ(status_line(), "Ready to acquire");
    EXPECT_EQ(status(), "Not running");
}

// An empty device is met twice, at the start and after the power was lost, and neither time is it
// taken for a fault of the setup: the status line stays at "Ready to acquire".
TEST_F(INSTANCE_PANEL, SaysThatTheDeviceHasNoSamples) {
    trigger(MIVQ_WDK_READ_DATA_ACTION);
    EXPECT_EQ(status(), "The device has no samples");
    EXPECT_EQ(tabs(), "Data, [Setup]");
    manager()->set_logging(false);
    trigger(MIVQ_WDK_RUN_ACTION);
    ASSERT_TRUE(wait_for_end());
    for (const char* chain : {"none", "device.txt"}) { // is switched off and on
        cfg_set_value("dosk_chain_file", path(chain).toUtf8());
        kep_refresh_hardware();
    }
    trigger(MIVQ_WDK_READ_DATA_ACTION);
    EXPECT_EQ(status(), "The device has no samples");
    EXPECT_EQ(status_line(), "Ready to acquire");
    // A run that captures samples replaces the message about the empty device.
    trigger(MIVQ_WDK_RUN_ACTION);
    ASSERT_TRUE(wait_for_end());
    EXPECT_EQ(status(), "Not running");
}

// Runs and reads fail for want of a cable and for want of a design. After the cause is mended, the
// table must return to "Not running" without another run.
TEST_F(INSTANCE_PANEL, ForgetsAFailureWithItsCause) {
    const auto set_chain = [this](const char* file) {
        cfg_set_value("dosk_chain_file", path(file).toUtf8());
        kep_refresh_hardware();
        manager()->update_all_views(nullptr, BREQ_HINT_INSTANCES);
        settle();
    };
    // The mend of one case is the starting point of the next, so a case that did not restore the
    // session would spoil those after it.
    const struct {
        const char* name;
        std::function<void()> cause;
        std::function<void()> mend;
        const char* status;
        const char* status_line;
    } cases[] = {
        {"cable", [&] { set_chain("none"); }, [&] { set_chain("device.txt"); }, "Invalid JTAG hardware",
         "Invalid JTAG configuration"},
        {"device",
         [&] {
             // The modelled device takes its design from this file. Removing it and refreshing the
             // hardware leaves a device that does not know the instance.
             QFile::remove(path("crossing.sof"));
             set_chain("device.txt");
         },
         [&] {
             // Compiling writes the programming file again. The window is told of the finished
             // flow by hand, since the flow was started here and not from the window.
             FLOW_ARGUMENTS arguments;
             arguments.flow = FSTR_FLOW_FULL_COMPILATION;
             EXPECT_EQ(flow_execute(&arguments), GEN_EXE_RETURN_CODE_SUCCESSFUL);
             kep_refresh_hardware();
             window->ntfq_msg_post_notify_flow_finish(0, true);
             settle();
         },
         "Instance not found", "Compile the project to continue"},
    };
    messages.answers[0] = MSG_PROMPT::MSG_VALUE_NO; // runs all the same
    for (const MIVQ_ACTION_ENUM id : {MIVQ_WDK_RUN_ACTION, MIVQ_WDK_READ_DATA_ACTION}) {
        for (const auto& test : cases) {
            SCOPED_TRACE(test.name);
            test.cause();
            trigger(id);
            ASSERT_TRUE(wait_for_end());
            EXPECT_EQ(status(), test.status);
            EXPECT_EQ(status_line(), test.status_line);
            test.mend();
            EXPECT_EQ(status(), "Not running");
            EXPECT_EQ(status_line(), "Ready to acquire");
        }
    }
}

// Edits names in the table, then works on two instances at once. Renaming needs a single row,
// while the power-up actions take whatever is selected.
TEST_F(INSTANCE_PANEL, EditsInstances) {
    trigger(MIVQ_INSTANCE_ADD_ACTION);
    table->model()->setData(row(1), "second");
    settle();
    EXPECT_EQ(get_text(table), "crossing\nsecond\n");
    // The name is taken by the first row, so the model keeps "second" and one message says why.
    table->model()->setData(row(1), "crossing");
    settle();
    EXPECT_EQ(get_text(table), "crossing\nsecond\n");
    EXPECT_EQ(messages.take_ids(), std::vector{breq_msg_obreq_duplicate_name.get_id()});

    select({row(0), row(1)});
    EXPECT_FALSE(action(MIVQ_INSTANCE_RENAME_ACTION)->isEnabled());
    trigger(MIVQ_POWER_UP_ENABLE_ACTION);
    EXPECT_EQ(get_text(table), "crossing\n  Power-Up Trigger\nsecond\n  Power-Up Trigger\n");
    // Indexes count children too: crossing is 0, its power-up trigger 1, second 2 and its power-up
    // trigger 3. The last one enabled becomes current, in the manager and in the table.
    EXPECT_EQ(manager()->get_current_instance_index(), 3);
    EXPECT_EQ(table->currentIndex().parent(), row(1));
    EXPECT_TRUE(action(MIVQ_TRIGGER_DUPLICATE_ACTION)->isEnabled());
    emit table->doubleClicked(row(0).siblingAtColumn(1));
    settle();
    EXPECT_EQ(manager()->get_current_instance_index(), 0);
    // An instance together with its power-up trigger leaves no single trigger to copy, so
    // duplicate is off. Disabling still works and removes just the child of crossing.
    select({row(0), row(0).model()->index(0, 0, row(0))});
    EXPECT_FALSE(action(MIVQ_TRIGGER_DUPLICATE_ACTION)->isEnabled());
    trigger(MIVQ_POWER_UP_DISABLE_ACTION);
    EXPECT_EQ(get_text(table), "crossing\nsecond\n  Power-Up Trigger\n");

    manager()->set_lock_mode(BREQ_LOCK_TRIGGER_CONDITIONS_ONLY, true);
    settle();
    for (const MIVQ_ACTION_ENUM id : {MIVQ_INSTANCE_ADD_ACTION, MIVQ_INSTANCE_DELETE_ACTION,
                                      MIVQ_POWER_UP_ENABLE_ACTION, MIVQ_POWER_UP_DISABLE_ACTION})
        EXPECT_FALSE(action(id)->isEnabled());
}

// Duplicating the power-up trigger changes the instance's main trigger, so the view has to go to
// index 0 and to the setup tab, where the change can be seen.
TEST_F(INSTANCE_PANEL, ShowsTheTriggerThatADuplicateReplaced) {
    manager()->enable_powerup_trigger(0, true);
    settle();
    layout()->get_data_setup_tab_widget(-1)->setCurrentIndex(BREQ_WINDOW::TAB_DATA);
    settle();
    trigger(MIVQ_TRIGGER_DUPLICATE_ACTION);
    EXPECT_EQ(manager()->get_current_instance_index(), 0);
    EXPECT_EQ(tabs(), "Data, [Setup]");
    emit table->doubleClicked(row(0).model()->index(0, 0, row(0)));
    settle();
    // The undo below has to start from the other trigger, or the last check would hold even if
    // undo left the view alone.
    ASSERT_EQ(manager()->get_current_instance_index(), 1);
    manager()->on_edit_undo();
    EXPECT_EQ(manager()->get_current_instance_index(), 0);
}

// Choosing a tab moves the selection of the table as well, so the actions below apply to the
// instance that is on display.
TEST_F(INSTANCE_PANEL, ActsOnTheInstanceWhoseTabWasChosen) {
    trigger(MIVQ_INSTANCE_ADD_ACTION);
    EXPECT_EQ(table->currentIndex().row(), 1);
    layout()->findChild<QTabWidget*>()->setCurrentIndex(0);
    settle();
    EXPECT_EQ(table->selectionModel()->selectedRows(), QModelIndexList{row(0)});
    // A point five pixels under the last row is empty space. A click there must keep the
    // selection, or the delete that follows would have no row to act on.
    const QPoint below(5, table->visualRect(row(1)).bottom() + 5);
    QTest::mouseClick(table->viewport(), Qt::LeftButton, {}, below);
    EXPECT_EQ(table->selectionModel()->selectedRows(), QModelIndexList{row(0)});

    messages.answers[breq_msg_ynbreq_delete_instances.get_id()] = MSG_PROMPT::MSG_VALUE_NO;
    trigger(MIVQ_INSTANCE_DELETE_ACTION);
    // The compared part ends with the question mark, which proves that no other name follows. The
    // answer No keeps both instances for the next question.
    EXPECT_EQ(messages.text.substr(0, 18), "Delete \"crossing\"?");
    table->selectAll();
    trigger(MIVQ_INSTANCE_DELETE_ACTION);
    EXPECT_EQ(messages.text.substr(0, 36), "Delete \"crossing\", \"auto_wendrak_1\"?");
}

// The second delete arrives while the question about the first is still open. If it acted on
// whatever row was current afterwards, crossing would go as well.
TEST_F(INSTANCE_PANEL, DeletesOnlyWhatItAskedAbout) {
    trigger(MIVQ_INSTANCE_ADD_ACTION);
    messages.during_question = [this] { trigger(MIVQ_INSTANCE_DELETE_ACTION); }; // pressed twice
    trigger(MIVQ_INSTANCE_DELETE_ACTION);
    EXPECT_EQ(get_text(table), "crossing\n");
}

// Delete belongs to two actions, one for signals and one for instances. With the focus in the
// table, the key has to ask about instances.
TEST_F(INSTANCE_PANEL, KeysOfTheTableAreItsOwn) {
    window->activateWindow();
    table->setFocus();
    manager()->enable_action(MIVQ_DELETE_ACTION, true); // the Edit menu's, for signals
    messages.answers[breq_msg_ynbreq_delete_instances.get_id()] = MSG_PROMPT::MSG_VALUE_NO;
    QTest::keyClick(table, Qt::Key_Delete);
    EXPECT_EQ(messages.take_ids(), std::vector{breq_msg_ynbreq_delete_instances.get_id()});
    manager()->set_lock_mode(BREQ_LOCK_TRIGGER_CONDITIONS_ONLY, true);
    settle();
    // With the instance action locked, the key must not fall through to the signals: no question
    // comes up and the six nodes remain.
    QTest::keyClick(table, Qt::Key_Delete);
    EXPECT_EQ(messages.take_ids(), std::vector<unsigned>());
    EXPECT_EQ(manager()->get_node_count(), 6);
}

// The settings are read when a report is made: plain still speaks as it did before trigger in and
// the states were set. The three reports therefore have to be built between these calls, in this
// order.
TEST_F(INSTANCE_PANEL, PutsReportsIntoWords) {
    const BREQ_ACQ_REPORT plain(manager(), 0);
    manager()->enable_trigger_in(true);
    const BREQ_ACQ_REPORT with_trigger_in(manager(), 0);
    manager()->set_trigger_flow_control("State-based");
    manager()->set_state_count(2);
    // The index counts from 0, so "busy" names state 2, and state 1 keeps its default ST1.
    manager()->set_state_name(1, "busy");
    const BREQ_ACQ_REPORT with_states(manager(), 0);
    // For a trigger level, parameter 2 means level 1 met and 3 means level 2 met; 1 tells of the
    // trigger in if there is one and of waiting otherwise. A negative parameter is a state, so -2
    // is state 2.
    const struct {
        const BREQ_ACQ_REPORT& report;
        unsigned status;
        int parameter;
        const char* text;
    } cases[] = {
        {plain, BREQ_ACQ_TRIGGER_LEVEL, 0, "Waiting for trigger"},
        {plain, BREQ_ACQ_TRIGGER_LEVEL, 1, "Waiting for trigger"},
        {plain, BREQ_ACQ_TRIGGER_LEVEL, 2, "Trigger level 1 met"},
        {with_trigger_in, BREQ_ACQ_TRIGGER_LEVEL, 0, "Waiting for trigger"},
        {with_trigger_in, BREQ_ACQ_TRIGGER_LEVEL, 1, "Trigger in conditions met"},
        {with_trigger_in, BREQ_ACQ_TRIGGER_LEVEL, 2, "Trigger level 1 met"},
        {with_trigger_in, BREQ_ACQ_TRIGGER_LEVEL, 3, "Trigger level 2 met"},
        {with_states, BREQ_ACQ_TRIGGER_LEVEL, -1, "Currently in state 1: ST1"},
        {with_states, BREQ_ACQ_TRIGGER_LEVEL, -2, "Currently in state 2: busy"},
        {plain, BREQ_ACQ_TRIGGER_LEVEL, -3, "Currently in state 3: ST3"},
        {plain, BREQ_ACQ_ARMED | BREQ_ACQ_POWER_UP, 0, "Waiting for power-up trigger"},
        {plain, BREQ_ACQ_OFFLOADING | BREQ_ACQ_POWER_UP, 0, "Offloading acquired power-up data"},
        {plain, BREQ_ACQ_FAILED, TAD_NODE_CHECKSUM, "Not compatible with the device"},
        {plain, BREQ_ACQ_FAILED, TAD_NODE_CONDITION, "Trigger condition incomplete"},
        {plain, BREQ_ACQ_CAPTURED, 0, nullptr},
    };
    for (const auto& test : cases) {
        // The negative parameters wrap to large unsigned values here, and get_status() has to turn
        // them back. An empty result means that this status has no text, as for a finished
        // capture.
        const auto status = test.report.get_status(test.status, static_cast<unsigned>(test.parameter));
        EXPECT_EQ(status ? status->text.toStdString() : "", test.text ? test.text : "");
    }
}

// Collects the messages that the panel can show, then looks for their anchors in the help page. A
// new message without an entry there fails here.
TEST_F(INSTANCE_PANEL, EveryStatusHasItsHelp) {
    std::vector<BREQ_STATUS> statuses = {
        {breq_msg_ibreq_no_instances, Qt::NoBrush},
        {breq_msg_ibreq_no_nodes, Qt::NoBrush},
        {breq_msg_ibreq_acquisition_in_progress, Qt::NoBrush},
        {breq_msg_ibreq_waiting_for_jtag, Qt::NoBrush},
        {breq_msg_ibreq_jtag_communication_error, Qt::NoBrush},
        {breq_msg_ibreq_earlier_capture, Qt::NoBrush},
    };
    // Counts through the enumerators, which covers them as long as they are consecutive and NONE
    // stays last. The failures below depend on their first and last values in the same way.
    for (int obstacle = 0; obstacle <= static_cast<int>(BREQ_OBSTACLE::NONE); ++obstacle)
        statuses.push_back(breq_get_obstacle_status(static_cast<BREQ_OBSTACLE>(obstacle)));
    for (unsigned error = TAD_NODE_FINE; error <= TAD_NODE_CONDITION; ++error)
        statuses.push_back(breq_get_failure_status(error));
    // With trigger in enabled, the progress values 0, 1 and 2 give three different texts for a
    // trigger level.
    manager()->enable_trigger_in(true);
    const BREQ_ACQ_REPORT report(manager(), 0);
    // Shifting visits one status bit at a time from ARMED to BUSY, alone and with the power-up
    // bit. Combinations without a text are passed over.
    for (unsigned status = BREQ_ACQ_ARMED; status <= BREQ_ACQ_BUSY; status <<= 1)
        for (const unsigned power_up : {0U, 0U + BREQ_ACQ_POWER_UP})
            for (unsigned progress = 0; progress < 3; ++progress)
                if (const auto text = report.get_status(status | power_up, progress))
                    statuses.push_back(*text);

    QFile page(std::filesystem::path(KETTRIC_DEMO).replace_filename("common/help/help.html"));
    ASSERT_TRUE(page.open(QIODevice::ReadOnly));
    const QByteArray text = page.readAll();
    // The help page marks its entries with the message number, so the search is for name="number"
    // and not for the wording.
    for (const BREQ_STATUS& status : statuses)
        EXPECT_TRUE(text.contains("name=\"" + QByteArray::number(status.message_id) + '"'))
            << status.text.toStdString();
}

} // namespace
