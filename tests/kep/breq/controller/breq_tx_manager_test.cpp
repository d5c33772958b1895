#include "controller_test.h"

#include <gix_cfgq.h>
#include <mivq_action_enum.h>
#include <QAction>

namespace {

class CORE : public CONTROLLER_TEST {
protected:
    CORE() { open_demo(); }

    // The guard makes a lone call an undo step of its own; under a guard that the caller already
    // holds, the edit joins the caller's step.
    bool set_depth(int depth) {
        const BREQ_ACTION_GUARD guard(&manager);
        return manager.get_signals()->set_sample_depth(depth);
    }
    void set_power_up(int row, bool on) {
        const BREQ_ACTION_GUARD guard(&manager, row);
        EXPECT_TRUE(manager.get_tx_session()->set_power_up_trigger_mode(row, on));
    }
};

TEST_F(CORE, AnActionIsOneStepHoweverManyScopesItHas) {
    {
        const BREQ_ACTION_GUARD guard(&manager);
        EXPECT_TRUE(set_depth(256));
        manager.begin_action();
        EXPECT_TRUE(manager.get_signals()->set_clock_source("walk", false));
        manager.end_action();
        // The inner scopes have closed, but the outer guard still holds the action open, so no
        // hint may have gone out yet.
        EXPECT_TRUE(manager.get_tx_instance()->is_action_open());
        EXPECT_TRUE(take_hints().empty());
    }
    // Two edits in three nested scopes give one hint, sent when the outermost scope ends;
    // take_hints has already dropped those about the modified mark.
    EXPECT_EQ(take_hints(), std::vector<unsigned>{BREQ_HINT_ACTION_ENDED});
    EXPECT_TRUE(manager.get_action(MIVQ_UNDO_ACTION)->isEnabled());
    manager.on_edit_undo();
    // One undo takes back both edits, the depth from 256 to 128 and the clock from walk to clk,
    // and leaves nothing more to undo.
    EXPECT_EQ(manager.get_signals()->get_sample_depth(), 128);
    EXPECT_STREQ(manager.get_signals()->get_clock_source(), "clk");
    EXPECT_FALSE(manager.get_action(MIVQ_UNDO_ACTION)->isEnabled());
    EXPECT_TRUE(manager.get_action(MIVQ_REDO_ACTION)->isEnabled());
    manager.on_edit_redo();
    EXPECT_EQ(manager.get_signals()->get_sample_depth(), 256);
    manager.end_action(); // one too many
}

TEST_F(CORE, EachEditMarksTheWindow) {
    EXPECT_FALSE(window.is_modified);
    for (const int depth : {256, 512}) {
        set_depth(depth);
        EXPECT_TRUE(window.is_modified);
        ASSERT_TRUE(manager.get_tx_session()->save_session(nullptr));
        // Without this reset the second round would find the mark still set and pass even if its
        // edit marked nothing.
        window.mark_modified(false); // as the window does by itself
    }
    // The last save was at depth 512, so undoing to 256 differs from the saved state and redoing
    // to 512 matches it again.
    manager.on_edit_undo();
    EXPECT_TRUE(window.is_modified);
    manager.on_edit_redo();
    EXPECT_FALSE(window.is_modified);
}

TEST_F(CORE, TheCurrentInstanceStaysWhenRowsMove) {
    MVR_TX_SESSION* session = manager.get_tx_session();
    ASSERT_EQ(session->create_wendrak_instance("other"), 1);
    set_power_up(0, true);
    // An instance and its power-up view share a name, so the suffix is needed to tell their rows
    // apart.
    const auto current = [&] {
        return std::string(manager.get_tx_instance()->get_name(false)) +
               (manager.get_trigger_object()->is_power_up_trigger_view() ? " power-up" : "");
    };

    // The rows are now crossing, its power-up view, and other, numbered 0 to 2.
    manager.set_instance(1);
    EXPECT_EQ(current(), "crossing power-up");
    EXPECT_EQ(manager.get_lock_mode(true), BREQ_LOCK_TRIGGER_CONDITIONS_ONLY);
    // Undo removes the selected row 1, so the selection falls back to row 0 of the same instance;
    // redo brings the row back but doesn't select it.
    manager.on_edit_undo();
    EXPECT_EQ(manager.get_current_instance_index(), 0);
    EXPECT_EQ(current(), "crossing");
    EXPECT_EQ(manager.get_lock_mode(true), BREQ_LOCK_NONE);
    manager.on_edit_redo();
    EXPECT_EQ(current(), "crossing");

    manager.set_instance("other");
    EXPECT_EQ(manager.get_current_instance_index(), 2);
    manager.set_instance("unknown");
    EXPECT_EQ(current(), "other");
    // This moves other from row 2 to row 1, and the selection has to follow the instance, not the
    // number.
    set_power_up(0, false);
    manager.refresh_tx_cache(); // the row is past the last one now
    EXPECT_EQ(current(), "other");
}

TEST_F(CORE, TheShownTabChoosesTheMode) {
    const auto mode = [&] {
        int level = 0;
        if (manager.is_setup_mode()) return std::string("setup");
        if (manager.is_data_mode()) return std::string("data");
        if (manager.is_state_mode()) return std::string("flow");
        return manager.is_advanced_mode(&level) ? std::to_string(level) : "none";
    };
    const std::pair<BREQ_WINDOW::TAB, const char*> cases[] = {
        {{BREQ_WINDOW::TAB_NONE}, "setup"},      {{BREQ_WINDOW::TAB_DATA}, "data"},
        {{BREQ_WINDOW::TAB_SETUP}, "setup"},     {{BREQ_WINDOW::TAB_ADVANCED, -3}, "-3"},
        {{BREQ_WINDOW::TAB_STATE_FLOW}, "flow"},
    };
    for (const auto& [tab, expected] : cases) {
        window.tab = tab;
        EXPECT_EQ(mode(), expected);
    }
    window.tab = {BREQ_WINDOW::TAB_SETUP};
    EXPECT_EQ(manager.get_nodes(-1), static_cast<MVR_TX_SIGNAL_NODES*>(manager.get_trigger_object()));
    // While this object lives, the manager answers as for the data tab, although the window still
    // shows the setup tab.
    const BREQ_LIST_VIEW_MODE list(&manager);
    EXPECT_EQ(mode(), "data");
    EXPECT_EQ(manager.get_nodes(-1), static_cast<MVR_TX_SIGNAL_NODES*>(manager.get_signals()));
}

TEST_F(CORE, WithoutAWindowEverythingIsAllowed) {
    BREQ_TX_MANAGER wizard(nullptr);
    // The wizard shares the session of the fixture's manager and, being local, is destroyed before
    // the fixture closes it.
    ASSERT_TRUE(wizard.open_document(manager.get_tx_session()));
    EXPECT_FALSE(wizard.is_setup_mode() || wizard.is_data_mode() || wizard.is_state_mode());
    // With no window to report a tab, the level set here decides the mode.
    wizard.set_trigger_level(3);
    int level = 0;
    EXPECT_TRUE(wizard.is_advanced_mode(&level));
    EXPECT_EQ(level, 3);
    EXPECT_EQ(wizard.get_lock_mode(true), BREQ_LOCK_NONE);
}

TEST_F(CORE, ActionsAreMadeOnce) {
    QAction* run = manager.get_action(MIVQ_WDK_RUN_ACTION, 1);
    EXPECT_FALSE(run->isEnabled());
    // A later request returns the existing action, and its data stays 1 from the first request,
    // whatever number is passed now.
    EXPECT_EQ(manager.get_action(MIVQ_WDK_RUN_ACTION, 2), run);
    EXPECT_EQ(run->data(), 1);
    QAction* panel = manager.get_action(MIVQ_SHOW_HIERARCHY_ACTION);
    EXPECT_TRUE(panel->isEnabled() && panel->isChecked());
    EXPECT_EQ(window.view_menu, QList<QAction*>{panel});
}

TEST_F(CORE, LayoutValuesTravelWithTheSession) {
    EXPECT_EQ(manager.get_size_state("jtag widget size", {3, 4}), QSize(3, 4));
    // A size takes exactly two numbers, so one number here, or four below, yields the default.
    manager.set_int_state("jtag widget size", 7);
    EXPECT_EQ(manager.get_size_state("jtag widget size", {3, 4}), QSize(3, 4));
    const int too_many[] = {1, 2, 3, 4};
    manager.get_tx_session()->set_global_data("jtag widget size", too_many, 4);
    EXPECT_EQ(manager.get_size_state("jtag widget size", {3, 4}), QSize(3, 4));
    manager.set_size_state("jtag widget size", {800, 600});
    EXPECT_TRUE(manager.get_visible_state("data log widget visible", true));
    manager.set_visible_state("data log widget visible", false);
    // Index -1 stands for the current instance, so the value is read back below under 0.
    manager.set_int_state(-1, "active tab", 1);
    // The session has a single instance, so after reopening this 7 is out of range and row 0 is
    // current.
    manager.set_int_state("active instance", 7);
    manager.set_expanded(false, "crossing", "signals", "walk");
    manager.set_expanded(false, "crossing", "unknown", "walk");
    EXPECT_FALSE(window.is_modified);

    ASSERT_TRUE(manager.get_tx_session()->save_session(nullptr));
    open_demo();
    // The defaults passed from here on differ from the stored values, so a lost value can't go
    // unnoticed.
    EXPECT_EQ(manager.get_size_state("jtag widget size", {}), QSize(800, 600));
    EXPECT_FALSE(manager.get_visible_state("data log widget visible", true));
    EXPECT_EQ(manager.get_int_state(0, "active tab", 0), 1);
    EXPECT_EQ(manager.get_current_instance_index(), 0);
    EXPECT_FALSE(manager.get_trigger_object()->is_expanded());
}

TEST(SETTINGS, AreReadForEachWindow) {
    {
        CFGQ_REGISTRY_KEY key(CFGQ_KEY_ANALYZER);
        key.set_value(CFGQ_BREQ_LINK_GROUPS_STR, false);
        key.set_value(CFGQ_BREQ_LINK_ORDER_STR, true);
        key.set_value(CFGQ_BREQ_PAGES_WIDE_STR, 0);
        key.set_value(CFGQ_BREQ_ROWPP_STR, 50);
    }
    STAND_IN_WINDOW window;
    window.is_program = true;
    BREQ_TX_MANAGER manager(&window);
    // The order link is stored as true but reads as off while the group link is off.
    EXPECT_FALSE(manager.cfg_link_groups() || manager.cfg_link_order() || manager.cfg_link_mnemonics());
    EXPECT_EQ(manager.get_pages_wide(), 1); // pages are divided by it
    EXPECT_EQ(manager.get_row_pp(), 50);
    EXPECT_EQ(manager.get_column_pp(), 30);
    EXPECT_EQ(manager.get_lock_mode(false), BREQ_LOCK_TRIGGER_CONDITIONS_ONLY);
    manager.set_lock_mode("Allow all changes");
    EXPECT_EQ(manager.get_lock_mode(false), BREQ_LOCK_NONE);
    // Failed EXPECTs don't end the test, so this cleanup still runs and later tests don't meet the
    // values written above.
    CFGQ_REGISTRY::delete_current_settings();
}

} // namespace
