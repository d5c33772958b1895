/*
 * Checks the life of a session document: opening, renaming, saving, switching between its
 * instances, signal sets and triggers, and the project settings that a save may change. Files are
 * made in the test's own folder from the demonstration, often with a small change, and the answers
 * to questions are laid down in messages.answers before the call. After it the tests compare the
 * message ids, the file's contents and the modified flag. Since take_ids() and take_hints() empty
 * what they return, tests also call them just to forget earlier messages or hints.
 */
#include "controller_test.h"

#include <controller/breq_messages.h>
#include <fstream>
#include <kyo_proj.h>
#include <mivq_action_enum.h>
#include <mvr_data_instance.h>
#include <mvr_data_session.h>
#include <mvr_data_signal_set.h>
#include <mvr_data_trigger.h>
#include <QAction>
#include <yux_zeb.h>

namespace {

class DOCUMENT : public CONTROLLER_TEST {
protected:
    DOCUMENT() { open_demo(); }
    // An open project belongs to the process and not to the fixture, so it is closed here to keep
    // it from the next test.
    ~DOCUMENT() override { proj_dyn_impl_close_project(); }

    // The demonstration's file with another text in it.
    void write(const std::string& name, const std::string& old_text, const std::string& new_text) {
        // Replaces the first place where the old text stands. If the demonstration no longer has
        // it, the ASSERT fails instead of a test going on with an unchanged copy.
        std::string text = read("crossing.wdk");
        const std::size_t at = text.find(old_text);
        ASSERT_NE(at, std::string::npos);
        std::ofstream(path(name)) << text.replace(at, old_text.size(), new_text);
    }
    // Returns the whole contents, or an empty string when the file can't be read.
    std::string read(const std::string& name) const {
        std::ifstream file(path(name));
        return {std::istreambuf_iterator(file), {}};
    }
    void open_project() { ASSERT_EQ(PROJ_PROJECT::open(path("crossing"), "", false), PROJ_SUCCESS); }

    // As if somebody else had written the file.
    void change(const char* name) const { std::ofstream(path(name), std::ios::app) << '\n'; }

    bool open(const char* name) {
        return manager.open_document(path(name).c_str(), &was_renamed, &restored_name);
    }
    // Goes past the text setters to the signals themselves. The guard makes it an action, so the
    // document counts as modified afterwards.
    void set_depth(int depth) {
        const BREQ_ACTION_GUARD guard(&manager);
        manager.get_signals()->set_sample_depth(depth);
    }

    bool was_renamed = false;
    std::string restored_name;
};

// The undo action shows the state of the current instance, so switching instances has to enable or
// disable it. Opening a document starts with no steps.
TEST_F(DOCUMENT, EachInstanceHasItsOwnUndo) {
    open_demo();
    manager.set_sample_depth("256");
    manager.add_instance();
    const QAction* undo = manager.get_action(MIVQ_UNDO_ACTION);
    EXPECT_FALSE(undo->isEnabled());
    manager.set_instance(0);
    EXPECT_TRUE(undo->isEnabled());

    open_demo();
    EXPECT_FALSE(undo->isEnabled());
    ASSERT_TRUE(manager.new_document(path("new.wdk").c_str()));
    // There is no step to take back in a new document, and asking for one must not count as a
    // change.
    manager.on_edit_undo();
    EXPECT_FALSE(window.is_modified);
}

// Opening has to read and check the new file before it gives up the current document, so a refusal
// changes neither the data nor the views.
TEST_F(DOCUMENT, ARefusedFileLeavesTheOpenOneAlone) {
    write("newer.wdk", R"(node_id="0" version="6")", R"(node_id="0" version="7")");
    std::ofstream(path("damaged.wdk")) << "<session><instance";
    set_depth(512);
    take_hints();
    messages.take_ids();
    EXPECT_FALSE(open("newer.wdk"));
    EXPECT_EQ(messages.take_ids(), std::vector{breq_msg_obreq_newer_version.get_id()});
    EXPECT_FALSE(open("damaged.wdk"));
    // Other messages may precede this one, so just the last is compared.
    EXPECT_EQ(messages.take_ids().back(), breq_msg_obreq_invalid_wdk_file_structure.get_id());
    EXPECT_TRUE(take_hints().empty());
    EXPECT_TRUE(window.is_modified);
    EXPECT_EQ(manager.get_signals()->get_sample_depth(), 512);
    // The earlier document still belongs to its own file and can be saved there.
    EXPECT_TRUE(manager.save_document(path("crossing.wdk").c_str()));
    // The refused file hasn't been rewritten either.
    EXPECT_NE(read("newer.wdk").find(R"(version="7")"), std::string::npos);
}

// Opening the current file again drops unsaved changes and takes what is on the disk. If that
// can't be read, the changes stay.
TEST_F(DOCUMENT, ReopeningReadsTheFileAnew) {
    set_depth(512);
    EXPECT_TRUE(open("crossing.wdk"));
    // The order matters to the views: the action ends first, then the lists and the trigger are
    // refreshed.
    EXPECT_EQ(take_hints(), (std::vector<unsigned>{BREQ_HINT_ACTION_ENDED,
                                                   BREQ_HINT_REFRESH | BREQ_HINT_LAYOUT | BREQ_HINT_JTAG |
                                                       BREQ_HINT_INSTANCES,
                                                   BREQ_HINT_REFRESH | BREQ_HINT_TRIGGER, BREQ_HINT_CANVAS,
                                                   BREQ_HINT_REBUILD | BREQ_HINT_JTAG}));
    EXPECT_EQ(manager.get_signals()->get_sample_depth(), 128);
    EXPECT_FALSE(window.is_modified);

    set_depth(512);
    std::ofstream(path("crossing.wdk")) << "damaged meanwhile";
    // The file is damaged now, so the document in memory is the sole good copy and has to survive.
    EXPECT_FALSE(open("crossing.wdk"));
    EXPECT_EQ(manager.get_signals()->get_sample_depth(), 512);
    // The file on the disk isn't the one that was read, so saving asks before it is overwritten.
    messages.answers[breq_msg_ynbreq_replace_changed_file.get_id()] = MSG_PROMPT::MSG_VALUE_YES;
    EXPECT_TRUE(manager.save_document(path("crossing.wdk").c_str()));
    EXPECT_TRUE(open("crossing.wdk"));
    EXPECT_EQ(manager.get_signals()->get_sample_depth(), 512);
}

// The demonstration has version 6, so 5 counts as old but readable. Declining leaves it as it is
// and unmodified; agreeing changes the document, which then has to be saved.
TEST_F(DOCUMENT, AnOldFileIsUpdatedWhenTheUserAgrees) {
    write("old.wdk", R"(node_id="0" version="6")", R"(node_id="0" version="5")");
    messages.answers[breq_msg_ynbreq_update_version.get_id()] = MSG_PROMPT::MSG_VALUE_NO;
    EXPECT_TRUE(open("old.wdk"));
    EXPECT_FALSE(manager.get_tx_instance()->is_current_version());
    EXPECT_FALSE(window.is_modified);
    // Without an entry the display gives its default answer, which agrees here.
    messages.answers.clear();
    EXPECT_TRUE(open("old.wdk"));
    EXPECT_TRUE(manager.get_tx_instance()->is_current_version());
    EXPECT_TRUE(window.is_modified);
}

// The ending _auto_stripped is taken off the name, so other_auto_stripped.wdk is to be saved as
// other.wdk. The caller learns this through the two output arguments of open_document.
TEST_F(DOCUMENT, AStrippedFileGetsItsNameBack) {
    std::filesystem::copy(path("crossing.wdk"), path("other_auto_stripped.wdk"));
    EXPECT_TRUE(open("other_auto_stripped.wdk"));
    EXPECT_EQ(messages.take_ids(), std::vector{11974U});
    EXPECT_TRUE(was_renamed);
    EXPECT_EQ(std::filesystem::path(restored_name).filename(), "other.wdk");
}

// A save compares the target with what this controller last read or wrote there. The cases cover
// the plain file, a link whose target was changed, and a restored name whose file was not the one
// opened.
TEST_F(DOCUMENT, WhatOthersWroteIsOnlyReplacedAfterAQuestion) {
    const std::filesystem::path start = std::filesystem::current_path();
    std::filesystem::create_symlink(path("crossing.wdk"), path("link.wdk"));
    std::filesystem::copy(path("crossing.wdk"), path("full.wdk"));
    std::filesystem::copy(path("crossing.wdk"), path("full_auto_stripped.wdk"));
    std::filesystem::current_path(folder);
    // The file that is opened, the one that is saved to, and the one that somebody else changes in
    // between.
    const struct {
        const char* opened;
        const char* saved;
        const char* changed;
    } cases[] = {
        {"crossing.wdk", "crossing.wdk", "crossing.wdk"},
        {"link.wdk", "link.wdk", "crossing.wdk"},
        {"full_auto_stripped.wdk", "full.wdk", "full.wdk"}, // which was never read
    };
    for (const auto& c : cases) {
        SCOPED_TRACE(c.opened);
        ASSERT_TRUE(open(c.opened));
        change(c.changed);
        // Doubling gives a value that differs from the one in the file, so that a successful save
        // must alter its contents.
        set_depth(manager.get_signals()->get_sample_depth() * 2);
        // Read after the foreign change, so the comparison below shows that this change has
        // survived the refused save.
        const std::string before = read(c.saved);
        messages.take_ids();
        messages.answers[breq_msg_ynbreq_replace_changed_file.get_id()] = MSG_PROMPT::MSG_VALUE_NO;
        EXPECT_FALSE(manager.save_document(path(c.saved).c_str()));
        EXPECT_EQ(messages.take_ids(), std::vector{breq_msg_ynbreq_replace_changed_file.get_id()});
        EXPECT_TRUE(read(c.saved) == before);
        // The refused save must not make the document look saved.
        EXPECT_TRUE(window.is_modified);
        messages.answers[breq_msg_ynbreq_replace_changed_file.get_id()] = MSG_PROMPT::MSG_VALUE_YES;
        EXPECT_TRUE(manager.save_document(path(c.saved).c_str()));
        EXPECT_FALSE(read(c.saved) == before);
        messages.take_ids();
        EXPECT_TRUE(manager.save_document(path(c.saved).c_str()));
        EXPECT_TRUE(messages.take_ids().empty()) << "it is our own now";
    }
    // The current folder belongs to the process, and later tests may rely on it.
    std::filesystem::current_path(start);
}

// There was no file when the document was opened, so one that has appeared since then is somebody
// else's and isn't overwritten without asking.
TEST_F(DOCUMENT, AFileThatIsBackIsOnlyReplacedAfterAQuestion) {
    EXPECT_TRUE(open("moved.wdk")); // an empty one
    std::filesystem::copy(path("crossing.wdk"), path("moved.wdk"));
    messages.answers[breq_msg_ynbreq_replace_changed_file.get_id()] = MSG_PROMPT::MSG_VALUE_NO;
    EXPECT_FALSE(manager.save_document(path("moved.wdk").c_str()));
    EXPECT_TRUE(read("moved.wdk") == read("crossing.wdk"));
}

// The document is empty, so saving shows a message about that, and the file changes while it is
// open. The check for foreign changes therefore has to come after that message, right before the
// writing, as the order of the ids shows.
TEST_F(DOCUMENT, WhatOthersWroteWhileABoxWasOpenIsOnlyReplacedAfterAQuestion) {
    ASSERT_TRUE(manager.new_document(path("new.wdk").c_str()));
    ASSERT_TRUE(manager.save_document(path("new.wdk").c_str()));
    messages.take_ids();
    messages.during_question = [this] { change("new.wdk"); };
    messages.answers[breq_msg_ynbreq_replace_changed_file.get_id()] = MSG_PROMPT::MSG_VALUE_NO;
    EXPECT_FALSE(manager.save_document(path("new.wdk").c_str()));
    EXPECT_EQ(messages.take_ids(), (std::vector{breq_msg_obreq_zero_input.get_id(),
                                                breq_msg_ynbreq_replace_changed_file.get_id()}));
}

// The file's text loses the group's name attribute. The group has to appear with an empty name
// before its bracket and keep its signals.
TEST_F(DOCUMENT, AGroupWithoutANameIsShown) {
    write("nameless.wdk", R"(name="light" order)", "order");
    EXPECT_TRUE(open("nameless.wdk"));
    EXPECT_EQ(rows(), "request (light[2] light[1] light[0]) walk");
}

TEST_F(DOCUMENT, ANewOneHasAnInstance) {
    EXPECT_TRUE(manager.new_document(path("wdk1.wdk").c_str()));
    EXPECT_EQ(manager.get_num_instances(), 1);
    EXPECT_TRUE(manager.get_tx_session()->is_modified());
    EXPECT_TRUE(manager.save_document(path("wdk1.wdk").c_str()));
    // Neither signals nor a clock: said, but saved.
    EXPECT_EQ(messages.take_ids(), std::vector{breq_msg_obreq_zero_input.get_id()});
    EXPECT_EQ(messages.text, "Input \"Data and Trigger\" is empty");
    EXPECT_TRUE(open("wdk1.wdk"));
}

// Goes through the answers to the question whether the project should use the saved file. The
// steps build on each other, as each leaves a different file in the setting.
TEST_F(DOCUMENT, SavingOffersTheFileToTheProject) {
    open_project();
    // Asks the project in memory, not the settings file.
    const auto get_setting = [&](ZEB_VARIABLE_TYPE_ENUM type) {
        ZEB_MGR_INPUT_PARAMETERS request;
        request.set_variable_type(type);
        return std::string(ZEB_MANAGER::get_zeb_manager()->get_global_unmodified_assignment(&request));
    };
    // The project uses this file already, so there is nothing to ask.
    EXPECT_TRUE(manager.save_document(path("crossing.wdk").c_str()));
    EXPECT_TRUE(messages.take_ids().empty());

    window.is_used = false; // who compiles another window's session has nothing to say about this one
    EXPECT_TRUE(manager.save_document(path("unused.wdk").c_str()));
    EXPECT_TRUE(messages.take_ids().empty());
    window.is_used = true;
    messages.answers[breq_msg_yncbreq_enable_current_wendrak_file_on_save.get_id()] =
        MSG_PROMPT::MSG_VALUE_CANCEL;
    // Cancel ends the save before anything is written, whereas No below writes the file and leaves
    // the setting alone.
    EXPECT_FALSE(manager.save_document(path("copy.wdk").c_str()));
    EXPECT_FALSE(std::filesystem::exists(path("copy.wdk")));
    messages.answers[breq_msg_yncbreq_enable_current_wendrak_file_on_save.get_id()] =
        MSG_PROMPT::MSG_VALUE_NO;
    EXPECT_TRUE(manager.save_document(path("copy.wdk").c_str()));
    EXPECT_EQ(get_setting(ZEB_VARIABLE_ANALYZER_FILE), "crossing.wdk");
    messages.answers.clear();
    messages.take_ids();
    // The user agrees, but the file can't be written. The setting must still name the old file, so
    // it may change after a successful write and not before.
    EXPECT_FALSE(manager.save_document(path("no/such/folder.wdk").c_str()));
    EXPECT_EQ(messages.take_ids(), (std::vector{breq_msg_yncbreq_enable_current_wendrak_file_on_save.get_id(),
                                                breq_msg_obreq_cannot_save.get_id()}));
    EXPECT_EQ(get_setting(ZEB_VARIABLE_ANALYZER_FILE), "crossing.wdk");
    EXPECT_TRUE(manager.save_document(path("copy.wdk").c_str()));
    EXPECT_EQ(get_setting(ZEB_VARIABLE_ANALYZER_FILE), "copy.wdk");
    // Six saves were asked for and four succeeded, so one of the two others had stored its layout
    // as well before it ended.
    EXPECT_EQ(window.layouts_stored, 5);

    STAND_IN_WINDOW other_window;
    BREQ_TX_MANAGER other(&other_window);
    ASSERT_TRUE(other.open_document(path("crossing.wdk").c_str(), nullptr, nullptr));
    messages.take_ids();
    // The first window has copy.wdk open, and two windows must not write the same file.
    EXPECT_FALSE(other.save_document(path("copy.wdk").c_str()));
    EXPECT_EQ(messages.take_ids(), std::vector{breq_msg_obreq_save_to_open_file.get_id()});

    // A script wants the file saved, and the project stays as it is.
    MSG_DISPLAY::m_no_msg_box = true;
    EXPECT_TRUE(manager.save_document(path("script.wdk").c_str()));
    // The flag is shared by the whole program, so it is put back at once.
    MSG_DISPLAY::m_no_msg_box = false;
    EXPECT_TRUE(std::filesystem::exists(path("script.wdk")));
    EXPECT_EQ(get_setting(ZEB_VARIABLE_ANALYZER_FILE), "copy.wdk");
    messages.take_ids();
    std::filesystem::remove(path("crossing.ksf"));
    // A folder in place of the settings file makes writing it fail. The session is saved
    // nevertheless, so the result is true and the failure is just told.
    std::filesystem::create_directory(path("crossing.ksf"));
    EXPECT_TRUE(manager.save_document(path("script.wdk").c_str()));
    EXPECT_EQ(messages.take_ids(),
              (std::vector{breq_msg_yncbreq_enable_current_wendrak_file_on_save.get_id(), 22047U}))
        << "the settings cannot be written";
    std::filesystem::remove(path("crossing.ksf"));
    // Writes the settings behind the project's back. No question may come, so the save has to look
    // at the file and not at what it remembers.
    std::ofstream(path("crossing.ksf")) << "set_global_assignment -name FAMILY ZK40\n"
                                           "set_global_assignment -name ANALYZER_FILE script.wdk\n"
                                           "set_global_assignment -name ENABLE_ANALYZER On\n";
    EXPECT_TRUE(manager.save_document(path("script.wdk").c_str()));
    EXPECT_TRUE(messages.take_ids().empty()) << "others have chosen it meanwhile";
}

// When the project changes to another session, the former one is kept in its list of files,
// without duplicates and without files that no longer exist.
TEST_F(DOCUMENT, TheFormerSessionStaysAFileOfTheProject) {
    open_project();
    const auto save = [this](const char* name) {
        EXPECT_TRUE(manager.save_document(path(name).c_str()));
        std::ifstream settings(path("crossing.ksf"));
        std::string files;
        // Takes the last word of each matching line together with the blank before it, so the
        // names come out separated by blanks.
        for (std::string line; std::getline(settings, line);)
            if (line.find("ANALYZER_SOURCE_FILE") != line.npos) files += line.substr(line.rfind(' '));
        return files;
    };
    EXPECT_EQ(save("second.wdk"), " crossing.wdk second.wdk");
    // Both are listed already, so changing back adds nothing.
    EXPECT_EQ(save("crossing.wdk"), " crossing.wdk second.wdk");
    std::filesystem::remove(path("crossing.wdk"));
    std::ofstream(path("crossing.ksf")) << "set_global_assignment -name ANALYZER_FILE crossing.wdk\n";
    EXPECT_EQ(save("second.wdk"), " second.wdk") << "the former one is gone";
    // ./second.wdk and second.wdk are the same file, so it must not be listed as a former one
    // beside itself.
    std::ofstream(path("crossing.ksf")) << "set_global_assignment -name ANALYZER_FILE ./second.wdk\n";
    EXPECT_EQ(save("second.wdk"), " second.wdk") << "it was only switched off";
}

// A missing family is accepted without a word. An unsupported one is told, but the session is
// saved all the same.
TEST_F(DOCUMENT, AProjectNeedsNoFamily) {
    open_project();
    const std::pair<const char*, std::vector<unsigned>> cases[] = {
        {"", {}},
        {"set_global_assignment -name FAMILY Other\n", {breq_msg_obreq_wendrak_not_supported.get_id()}},
    };
    for (const auto& [family, ids] : cases) {
        std::ofstream(path("crossing.ksf")) << family
                                            << "set_global_assignment -name ANALYZER_FILE crossing.wdk\n"
                                               "set_global_assignment -name ENABLE_ANALYZER On\n";
        EXPECT_TRUE(manager.save_document(path("crossing.wdk").c_str()));
        EXPECT_EQ(messages.take_ids(), ids) << family;
    }
}

// Rows count power-up triggers too, so the row numbers shift by more than one when an instance
// with such a trigger goes. After a removal the current row has to follow its instance or go to a
// neighbour.
TEST_F(DOCUMENT, RemovingAnInstanceShowsItsNeighbour) {
    const auto add = [&](const char* name) {
        EXPECT_TRUE(manager.add_instance());
        manager.rename_instance_set(name, manager.get_instance());
    };
    add("b");
    manager.enable_powerup_trigger(-1, true);
    add("c");
    // The name is taken, so this is refused with a message and c keeps its name.
    manager.rename_instance_set("c", "b");
    EXPECT_EQ(messages.take_ids(), std::vector{breq_msg_obreq_duplicate_name.get_id()});
    // crossing, b, its power-up row, c
    ASSERT_EQ(manager.get_num_instances(), 4);
    manager.set_instance(2);
    EXPECT_TRUE(manager.remove_instance(0));
    // b's power-up row was row 2 and moves up to 1 as crossing goes, and it is still the one
    // shown.
    EXPECT_EQ(manager.get_current_instance_index(), 1);
    EXPECT_TRUE(manager.get_trigger_object()->is_power_up_trigger_view());
    manager.set_instance(2);
    // The shown instance itself goes and there is none after it, so b before it is shown, with its
    // main row 0 and not its power-up row 1.
    EXPECT_TRUE(manager.remove_instance(2));
    EXPECT_STREQ(manager.get_instance(), "b");
    EXPECT_EQ(manager.get_current_instance_index(), 0);
    EXPECT_FALSE(manager.get_trigger_object()->is_power_up_trigger_view());
    manager.begin_action();
    // Removes the instance as a whole, not just its power-up trigger, and does so inside an open
    // action. No instance is left, hence the index -1.
    EXPECT_TRUE(manager.remove_instance(1)); // by its power-up row
    manager.end_action();
    EXPECT_EQ(manager.get_current_instance_index(), -1);
    EXPECT_TRUE(manager.is_empty());
    // With no instance there is no current one that -1 could mean.
    EXPECT_FALSE(manager.remove_instance(-1));
    EXPECT_TRUE(manager.add_instance());
    EXPECT_EQ(manager.get_current_instance_index(), 0);
}

// A name that doesn't exist is refused before anything is given up. Going back to an older trigger
// keeps the edited state as a signal set of its own.
TEST_F(DOCUMENT, OnlyWhatIsThereCanBeShown) {
    set_depth(512);
    EXPECT_FALSE(manager.set_active("signals", "run", ""));
    EXPECT_FALSE(manager.set_active("signals", "", "log"));
    EXPECT_EQ(manager.get_signals()->get_sample_depth(), 512);
    // Empty names keep what is shown now.
    EXPECT_TRUE(manager.set_active("", "", ""));
    EXPECT_STREQ(manager.get_signal_set(), "signals");
    EXPECT_TRUE(manager.set_active("signals", "walk", ""));
    // The state that belongs to walk has the saved depth of 128. The edited one with 512 is now
    // the second signal set and can be shown again by its names.
    EXPECT_EQ(manager.get_signals()->get_sample_depth(), 128);
    EXPECT_STREQ(manager.get_trigger(), "walk");
    // What was changed has not gone, so there was nothing to ask.
    EXPECT_TRUE(messages.take_ids().empty());
    ASSERT_EQ(manager.get_num_signal_sets(0), 2);
    EXPECT_TRUE(
        manager.set_active(manager.get_signal_set_name_at(0, 1), manager.get_trigger_name_at(0, 1, 0), ""));
    EXPECT_EQ(manager.get_signals()->get_sample_depth(), 512);
    EXPECT_TRUE(manager.set_active("signals", "walk", ""));

    manager.begin_action();
    manager.delete_node(0, 0);
    // Switches while an action is still open. The undo afterwards has to end with the full list,
    // including the deleted row.
    EXPECT_TRUE(manager.set_active("signals", "walk", ""));
    manager.end_action();
    manager.on_edit_undo();
    EXPECT_EQ(rows(), "request light(light[2] light[1] light[0]) walk");
}

TEST_F(DOCUMENT, NamesOfTheLogTree) {
    EXPECT_STREQ(manager.get_signal_set_name_at(0, 0), "signals");
    // An index past the end gives a null pointer, not an empty name.
    EXPECT_EQ(manager.get_signal_set_name_at(0, 1), nullptr);
    EXPECT_EQ(manager.get_num_triggers(0, 0), 1);
    EXPECT_EQ(manager.get_num_logs(0, 0, 0), 0);
    // The new name comes first, then the old one and the signal set it belongs to.
    manager.rename_trigger_set("run", "walk", "signals");
    EXPECT_STREQ(manager.get_trigger_name_at(0, 0, 0), "run");
    EXPECT_EQ(take_hints(), std::vector<unsigned>{BREQ_HINT_REFRESH | BREQ_HINT_LOGS});
    EXPECT_TRUE(window.is_modified);
    // An unknown old name and an empty new one are both ignored without a message.
    manager.rename_trigger_set("walk", "unknown", "signals");
    manager.rename_trigger_set("", "run", "signals");
    manager.rename_signal_set("all", "signals");
    EXPECT_STREQ(manager.get_signal_set(), "all");
    EXPECT_TRUE(messages.take_ids().empty());
}

// An embedded file is known by its name without the folder, whether it was given by a full path or
// relative to the current folder.
TEST_F(DOCUMENT, ProgrammingFilesKeepTheirNames) {
    std::ofstream(path("some.sof")) << "[node]\n";
    QString name;
    EXPECT_TRUE(manager.embed_sof_file(QString::fromStdString(path("some.sof")), &name));
    EXPECT_EQ(name, "some.sof");
    const std::filesystem::path former = std::filesystem::current_path();
    std::filesystem::current_path(folder);
    EXPECT_TRUE(manager.embed_sof_file("some.sof", &name));
    std::filesystem::current_path(former);
    // Embedding the same file twice makes two entries, and index 1 is the second of them.
    EXPECT_STREQ(manager.get_tx_session()->get_embedded_sof_filename_at(1), "some.sof");
    EXPECT_TRUE(window.is_modified);
    // An empty name and a missing file are refused, with one message each.
    EXPECT_FALSE(manager.embed_sof_file("", &name));
    EXPECT_FALSE(manager.embed_sof_file("no/such.sof", &name));
    EXPECT_EQ(messages.take_ids(), (std::vector{breq_msg_obreq_invalid_sof_file_to_embed.get_id(),
                                                breq_msg_obreq_invalid_sof_file_to_embed.get_id()}));
}

// Counts the characters of the number, with at most five digits and one more for a minus sign:
// 100000 gives 5 instead of 6, and -123456 gives 6 instead of 7.
TEST(TEXT_LENGTH, OfNumbersIsBounded) {
    const std::pair<int, int> cases[] = {{0, 1}, {9999, 4}, {100000, 5}, {-5, 2}, {-9999, 5}, {-123456, 6}};
    for (const auto& [value, length] : cases)
        EXPECT_EQ(BREQ_TX_MANAGER::get_int_length(value), length) << value;
}

} // namespace
