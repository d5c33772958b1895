/*
 * Exercises the JTAG panel of a session window: the choice of cable and device, programming from a
 * file, and the list of programming files kept in the session. The tests call the panel's slots or
 * trigger menu actions, then read its fields, the list and the collected messages. Some open a
 * second window on a copy of the session, because both share one device: programming from one must
 * respect a run of the other and be seen there. Programming files are renamed, damaged or replaced
 * on disk to make loading fail.
 */
#include "panel_test.h"

#include <controller/breq_messages.h>
#include <fstream>
#include <mivq_action_enum.h>
#include <msg_failures.h>
#include <QComboBox>
#include <QFileDialog>
#include <QLineEdit>
#include <QTreeView>
#include <window/breq_instance_widget.h>
#include <window/breq_jtag_widget.h>
#include <yux_zeb.h>

namespace {

// Finds the panel's fields by position: combo box 0 is the cable and 1 the device, line edit 0 is
// the file and 1 the status. A field added before them shifts these numbers.
class JTAG_PANEL : public PANEL_TEST {
protected:
    void SetUp() override {
        PANEL_TEST::SetUp();
        panel = layout()->findChild<BREQ_JTAG_WIDGET*>();
        list = panel->findChild<QTreeView*>();
        settle();
    }
    QComboBox* combo(int i) const { return panel->findChildren<QComboBox*>()[i]; }
    QLineEdit* file_field() const { return panel->findChildren<QLineEdit*>()[0]; }
    // Selects whole rows of the file list by number and drops the former selection first.
    void select(std::initializer_list<int> rows) {
        list->clearSelection();
        for (const int row : rows)
            list->selectionModel()->select(list->model()->index(row, 0),
                                           QItemSelectionModel::Select | QItemSelectionModel::Rows);
    }

    BREQ_JTAG_WIDGET* panel = nullptr;
    QTreeView* list = nullptr;
};

// Checks that showing the device does not count as an edit, that the cable cannot be changed
// during a run, and that a new session shows no cable or file from the old one.
TEST_F(JTAG_PANEL, ShowsTheSessionsDevice) {
    EXPECT_EQ(combo(0)->currentText(), "Modelled cable");
    EXPECT_EQ(combo(1)->currentText(), "@1: ZK40M400B (0x0A3B10C7)");
    EXPECT_EQ(file_field()->text(), path("crossing.sof"));
    EXPECT_FALSE(window->isWindowModified());
    manager()->update_all_views(nullptr, BREQ_HINT_JTAG | BREQ_HINT_RUNNING);
    settle();
    EXPECT_FALSE(combo(0)->isEnabled());
    manager()->update_all_views(nullptr, BREQ_HINT_JTAG | BREQ_HINT_IDLE | BREQ_HINT_REFRESH);
    settle();
    EXPECT_TRUE(combo(0)->isEnabled());
    ASSERT_TRUE(window->new_file()); // has no device yet
    settle();
    EXPECT_EQ(combo(0)->currentIndex(), -1);
    EXPECT_EQ(file_field()->text(), "");
}

// The failure to load has to go once a compilation has finished, even though nobody tried to
// program again.
TEST_F(JTAG_PANEL, ACompilationMayBringTheFileThatWasMissing) {
    const QLineEdit* status = panel->findChildren<QLineEdit*>()[1];
    const QString file = path("crossing.sof");
    ASSERT_TRUE(QFile::rename(file, path("kept")));
    panel->on_program();
    settle();
    EXPECT_EQ(status->text(), "Can't load crossing.sof");
    ASSERT_TRUE(QFile::rename(path("kept"), file));
    window->ntfq_msg_post_notify_flow_finish(0, true);
    settle();
    EXPECT_EQ(status->text(), "JTAG ready");
}

TEST_F(JTAG_PANEL, AsksBeforeItLoadsTheDesignOfAnotherRevision) {
    ZEB_MANAGER* zeb = ZEB_MANAGER::get_zeb_manager();
    ASSERT_EQ(zeb->add_revision_to_project("small", true, "crossing"), ZEB_MANAGER::SUCCESS);
    // The file cannot be loaded, which tells a refusal from an attempt: "JTAG ready" means that it
    // was left alone, "Can't load" that it was tried.
    std::ofstream(path("crossing.sof").toStdString()) << "damaged";
    const unsigned question = breq_msg_ynbreq_other_revision.get_id();
    messages.answers[question] = MSG_PROMPT::MSG_VALUE_NO;
    const struct {
        const char *revision, *status;
        std::vector<unsigned> questions;
    } cases[] = {{"small", "JTAG ready", {question}}, {"crossing", "Can't load crossing.sof", {}}};
    // For "small" the file belongs to another revision, so the question comes and No ends the
    // matter. For "crossing" no question is asked and loading fails.
    for (const auto& test : cases) {
        ASSERT_TRUE(zeb->set_active_revision_name(test.revision, false, true));
        // Drops messages from switching the revision, so that those compared below come from
        // programming.
        messages.take_ids();
        panel->on_program();
        EXPECT_EQ(messages.take_ids(), test.questions);
        EXPECT_EQ(panel->findChildren<QLineEdit*>()[1]->text(), test.status);
    }
}

TEST_F(JTAG_PANEL, EndsNoRunOfAnotherWindow) {
    // Kept before the second window opens, because the helpers refer to that one afterwards; the
    // panel is looked up again for the same reason.
    BREQ_TX_MANAGER* const other = manager();
    trigger(MIVQ_WDK_REPEAT_ACTION);
    ASSERT_TRUE(QFile::copy(path("crossing.wdk"), path("second.wdk")));
    open(false, "second.wdk");
    panel = layout()->findChild<BREQ_JTAG_WIDGET*>();
    const QLineEdit* status = panel->findChildren<QLineEdit*>()[1];
    // Has to exist before the attempt whose message it is to collect.
    const MSG_FAILURES failures;
    panel->on_program();
    EXPECT_EQ(status->text(), "JTAG communication in use");
    EXPECT_EQ(failures.get_text(), "The device was not programmed: JTAG communication in use.");
    settle();
    EXPECT_TRUE(other->is_any_instance_acquiring());
    // Programming is possible as soon as the stop was asked for, before the run has ended. The
    // other window still gets its samples, as the last check shows.
    other->stop(0);
    panel->on_program();
    EXPECT_EQ(status->text(), "JTAG ready");
    EXPECT_TRUE(wait_for([&] { return !other->is_any_instance_acquiring(); }));
    EXPECT_TRUE(other->is_data_available(false, 0));
}

// The status line belongs to the first window, while the second one programs the device. A foreign
// design and then the right one show that the first window follows both ways.
TEST_F(JTAG_PANEL, AllWindowsShowWhetherTheDeviceHasTheirDesign) {
    const auto* status = layout()->findChild<BREQ_INSTANCE_WIDGET*>()->findChild<QLineEdit*>();
    ASSERT_TRUE(QFile::copy(path("crossing.wdk"), path("second.wdk")));
    // The checksum differs from that of the session, so this design loads but does not fit.
    std::ofstream(path("other.sof").toStdString()) << "[node]\nchecksum = 1\n";
    open(false, "second.wdk");
    panel = layout()->findChild<BREQ_JTAG_WIDGET*>();
    const std::pair<const char*, const char*> files[] = {{"other.sof", "Program the device to continue"},
                                                         {"crossing.sof", "Ready to acquire"}};
    for (const auto& [file, text] : files) {
        ASSERT_TRUE(manager()->set_jtag_chain(path(file)));
        panel->on_program();
        settle();
        EXPECT_EQ(status->text().toStdString(), text);
    }
}

// Goes through the life of embedded files: adding, renaming, extracting, programming and deleting.
// The steps build on each other, so the list's content at one step is the premise of the next.
TEST_F(JTAG_PANEL, KeepsProgrammingFiles) {
    manager()->set_jtag_chain(path("crossing.sof"));
    settle();
    EXPECT_FALSE(panel->is_file_list_shown());
    // The same file is added twice on purpose: the list keeps two entries, and one can be renamed
    // without the other.
    for (int file = 0; file < 2; ++file) {
        panel->on_sof_manager_embed();
        EXPECT_TRUE(panel->is_file_list_shown());
    }
    EXPECT_TRUE(window->isWindowModified());
    EXPECT_EQ(get_text(list, 2), "crossing.sof, compatible\ncrossing.sof, compatible\n");
    list->model()->setData(list->model()->index(1, 0), "old.sof");
    settle();
    // Compatibility is judged against the current setup, so a depth of 256 makes both entries
    // unfit, whatever they are called.
    manager()->set_sample_depth("256");
    manager()->update_all_views(nullptr, BREQ_HINT_JTAG | BREQ_HINT_REBUILD);
    settle();
    EXPECT_EQ(get_text(list, 2), "crossing.sof, not compatible\nold.sof, not compatible\n");
    manager()->on_edit_undo();

    // Where an extracted file goes is not for the session to say.
    list->model()->setData(list->model()->index(1, 0), "/root/.bashrc");
    settle();
    select({1});
    QStringList proposed;
    // The dialog blocks in its own event loop, so the timer is set before the action that opens it
    // and fires inside that loop. Rejecting the dialog at the end lets the action return without
    // writing a file.
    QTimer::singleShot(0, [&] {
        auto* dialog = qobject_cast<QFileDialog*>(QApplication::activeModalWidget());
        ASSERT_TRUE(dialog);
        proposed = dialog->selectedFiles();
        dialog->findChild<QLineEdit*>()->setText("copy");
        proposed += dialog->selectedFiles();
        dialog->reject();
    });
    trigger(MIVQ_SOF_EXTRACT_ACTION);
    // The directory in the stored name is dropped: "/root/.bashrc" is proposed as .bashrc beside
    // the session. A typed "copy" gets the ending .sof.
    EXPECT_EQ(proposed, QStringList({path(".bashrc"), path("copy.sof")}));
    list->model()->setData(list->model()->index(1, 0), "old.sof");
    settle();

    // What is programmed is the file in the session, not the one that it names.
    manager()->set_jtag_chain("missing.sof");
    // The session's own file name leads nowhere now, so programming can succeed only with the
    // content of entry 1. The name has to stay "missing.sof" afterwards.
    select({1});
    trigger(MIVQ_SOF_PROGRAM_ACTION);
    QString name;
    manager()->get_sof_file_name(&name);
    EXPECT_EQ(name, "missing.sof");
    EXPECT_TRUE(wait_for([&] { return action(MIVQ_WDK_RUN_ACTION)->isEnabled(); }));
    const auto* status = panel->findChildren<QLineEdit*>()[1];
    EXPECT_EQ(status->text(), "JTAG ready");

    select({0, 1});
    EXPECT_FALSE(action(MIVQ_SOF_PROGRAM_ACTION)->isEnabled() ||
                 action(MIVQ_SOF_EXTRACT_ACTION)->isEnabled());
    // Called directly, since the action is disabled for two rows.
    panel->on_sof_manager_program();
    select({0});
    const std::string files = get_text(list);
    // Deleting cannot be undone, so it asks first. No leaves the list as it was; with the answers
    // cleared, entry 0 goes and old.sof remains.
    messages.answers[breq_msg_ynbreq_no_undo_support.get_id()] = MSG_PROMPT::MSG_VALUE_NO;
    trigger(MIVQ_SOF_DELETE_ACTION);
    EXPECT_EQ(get_text(list), files);
    messages.answers.clear();
    trigger(MIVQ_SOF_DELETE_ACTION);
    EXPECT_EQ(get_text(list), "old.sof\n");
    trigger(MIVQ_WDK_RUN_ACTION);
    select({0});
    // The run may be over already, and then the action is rightly enabled. Just the combination of
    // a run in progress and an enabled action is wrong.
    EXPECT_FALSE(manager()->is_any_instance_acquiring() && action(MIVQ_SOF_PROGRAM_ACTION)->isEnabled());
    ASSERT_TRUE(wait_for_end());
    EXPECT_TRUE(action(MIVQ_SOF_PROGRAM_ACTION)->isEnabled());
}

} // namespace
