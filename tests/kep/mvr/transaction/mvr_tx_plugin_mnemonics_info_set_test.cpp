/*
 * Follows the settings that a group gets when a plug-in is to name its values. Switching the
 * group's display type creates them, and they are then found through the row of the group. The
 * tests change them inside edit(), take changes back, and save and reopen to see what the file
 * keeps. They also check that the settings last as long as a group can still need them.
 */
#include "editing_fixture.h"

namespace {

class PLUGIN_MNEMONICS : public EDITING {
protected:
    // There are no settings before the display type is set, so the pointer may be dereferenced
    // only after the edit. The reference does not outlast reopen(); fetch it again through info().
    MVR_TX_PLUGIN_MNEMONICS_INFO& show_by_plugin(const std::string& group) {
        edit([&] { trigger().set_node_group_display_type(row_of(group), MVR_GTYPE_MNEMONICS_PLUG_IN); });
        return *info(group);
    }
    MVR_TX_PLUGIN_MNEMONICS_INFO* info(const std::string& group) {
        // The row is looked up on each call, as edits may shift it.
        return trigger().get_mnemonics_plugin_info(row_of(group));
    }
    static std::string option(MVR_TX_PLUGIN_MNEMONICS_INFO& info, int index) {
        std::string name, value, description;
        MVR_DATA_MNEMONICS_PLUGIN_OPTION_TYPE type{};
        // Appends name and value to "none", so a failed call that had filled them in would show.
        if (!info.get_user_option(index, &name, &value, &type, &description)) return "none" + name + value;
        return name + "=" + value + " " + std::to_string(type) + " " + description;
    }
};

TEST_P(PLUGIN_MNEMONICS, SettingsAreSavedWithTheirGroup) {
    build("g(a b) h(c d) e");
    EXPECT_EQ(info("g"), nullptr);
    MVR_TX_PLUGIN_MNEMONICS_INFO& settings = show_by_plugin("g");
    EXPECT_EQ(settings.get_plugin_name(), nullptr);
    EXPECT_EQ(settings.get_static_table_id(), 0);
    edit([&] {
        settings.set_plugin_name("plugin");
        settings.set_table_name("table");
        settings.set_width(2);
        settings.add_user_option("depth", "3", MVR_OTYPE_INTEGER, "how deep");
        // A null description comes back as an empty text, hence the trailing blank in "file=x 2 ".
        settings.add_user_option("file", "x", MVR_OTYPE_FILE, nullptr);
        settings.add_internal_option("i", "1");
        // Symbols are set out of order and with a gap at 1, which has to stay empty after loading.
        // The colon, the blank and the backslash in the other one must survive the file format.
        settings.set_trigger_condition_symbol(2, "IDLE");
        settings.set_trigger_condition_symbol(0, "main: \\x");
    });
    save();
    reopen();
    MVR_TX_PLUGIN_MNEMONICS_INFO& loaded = *info("g");
    EXPECT_EQ(text(loaded.get_plugin_name()), "plugin");
    EXPECT_EQ(text(loaded.get_table_name()), "table");
    EXPECT_EQ(loaded.get_width(), 2);
    EXPECT_EQ(option(loaded, 0), "depth=3 1 how deep");
    EXPECT_EQ(option(loaded, 1), "file=x 2 ");
    EXPECT_EQ(option(loaded, 2), "none");
    EXPECT_EQ(loaded.get_internal_option_count(), 1);
    EXPECT_EQ(text(loaded.get_trigger_condition_symbol(0)), "main: \\x");
    EXPECT_EQ(text(loaded.get_trigger_condition_symbol(1)), "-");
    EXPECT_EQ(text(loaded.get_trigger_condition_symbol(2)), "IDLE");
    EXPECT_EQ(text(loaded.get_trigger_condition_symbol(3)), "-");
    // An empty symbol where there is none is no change, so nothing is left to save.
    edit([&] { loaded.set_trigger_condition_symbol(5, ""); });
    EXPECT_FALSE(tx->is_modified());
    EXPECT_EQ(show_by_plugin("h").get_static_table_id(), 1); // its symbols must not mix with g's
}

TEST_P(PLUGIN_MNEMONICS, ChangesAreUndoable) {
    build("g(a b)");
    MVR_TX_PLUGIN_MNEMONICS_INFO& settings = show_by_plugin("g");
    edit([&] {
        settings.set_plugin_name("first");
        settings.add_user_option("a", "1", MVR_OTYPE_STRING, nullptr);
    });
    save();
    edit([&] {
        settings.set_plugin_name("second");
        settings.clear_user_options();
        settings.add_user_option("b", "2", MVR_OTYPE_STRING, nullptr);
    });
    EXPECT_TRUE(tx->is_modified());
    // Takes back the name, the cleared list and the new option together. As this is the saved
    // state, the transaction no longer counts as modified.
    EXPECT_TRUE(instance().undo());
    EXPECT_EQ(text(settings.get_plugin_name()), "first");
    EXPECT_EQ(option(settings, 0), "a=1 0 ");
    EXPECT_EQ(settings.get_user_option_count(), 1);
    EXPECT_FALSE(tx->is_modified());
    // Undo reaches back past the save, and the reference taken before stays valid throughout.
    EXPECT_TRUE(instance().undo());
    EXPECT_EQ(settings.get_plugin_name(), nullptr);
}

TEST_P(PLUGIN_MNEMONICS, ASymbolForTheValueThatIsThereStaysWhenACaptureIsOpened) {
    tx->set_gui_logging(true);
    build("g(a b)");
    show_by_plugin("g");
    MVR_DATA_LOG* const log = tx->create_new_log(0);
    // The run comes before the symbol is set, so the trigger that belongs to the capture does not
    // have it.
    log->simulate_run();
    edit([&] { signal_set().set_sample_depth(1024); });
    save();
    edit([&] { info("g")->set_trigger_condition_symbol(0, "IDLE"); });
    const auto open = [&](const MVR_DATA_TRIGGER& wanted, const char* name) {
        EXPECT_TRUE(tx->set_active(0, wanted.get_signal_set()->get_name(), wanted.get_name(), name));
    };
    open(*log->get_trigger(), log->get_name());
    EXPECT_EQ(info("g")->get_trigger_condition_symbol(0), nullptr);
    // Without a log name this returns to the current trigger, where the symbol must not have been
    // lost by the visit to the capture.
    open(*instance().get_data_instance()->get_last_signal_set()->get_last_trigger(), nullptr);
    EXPECT_EQ(text(info("g")->get_trigger_condition_symbol(0)), "IDLE");
}

TEST_P(PLUGIN_MNEMONICS, SettingsGoWithTheirLastGroup) {
    build("g(a b) c");
    MVR_TX_PLUGIN_MNEMONICS_INFO& settings = show_by_plugin("g");
    edit([&] { settings.set_plugin_name("plugin"); });
    edit([&] { signal_set().copy_before_node(0, 0, 9, false); });
    // Row 4 is the copied group, after g, a, b and c. Deleting it must leave the settings to the
    // group that remains.
    edit([&] { signal_set().delete_node(4, 4); });
    EXPECT_EQ(info("g"), &settings); // the copy shared them
    edit([&] { trigger().delete_node(0, 0); });
    // Saving while the group is deleted must not destroy the settings, because undo can still
    // bring the group back. The test expects the very same object afterwards.
    save();
    EXPECT_TRUE(instance().undo());
    EXPECT_EQ(info("g"), &settings);
    save();
    reopen();
    EXPECT_EQ(text(info("g")->get_plugin_name()), "plugin");
    // This time no undo follows, and the file has to load without the group.
    edit([&] { trigger().delete_node(0, 0); });
    save();
    reopen();
    EXPECT_EQ(rows(), "c");
}

FOR_BOTH_GENERATIONS(PLUGIN_MNEMONICS);

} // namespace
