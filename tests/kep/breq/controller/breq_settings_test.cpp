/*
 * Checks an instance's settings through the texts that a panel shows and sends back. A table of
 * setters runs through one cycle of setting, undoing, redoing, saving and reopening, and separate
 * tests cover settings that depend on each other, such as segments on depth or storage by state on
 * the flow control. Changes are observed in three ways: by the text read back, by the hints sent
 * to the views and by the messages shown. The last test calls the same functions on a controller
 * without a document, where getters have to give neutral values and setters have to do nothing.
 */
#include "controller_test.h"

#include <controller/breq_messages.h>
#include <mvr_tx_trigger_in_out.h>

namespace {

// Has the demonstration open before a test body starts, so that row -1, the current instance,
// exists.
class SETTINGS_OF_INSTANCE : public CONTROLLER_TEST {
protected:
    SETTINGS_OF_INSTANCE() { open_demo(); }

    using GETTER = bool (BREQ_TX_MANAGER::*)(QString*, int) const;
    // Joins the getter's result and its text in one string, so that one comparison checks both: a
    // getter that returns false gives its text with "!" in front. The text starts as "-" to show a
    // getter that didn't write to it.
    std::string get(GETTER getter, int row = -1) const {
        QString text = "-";
        const bool result = (manager.*getter)(&text, row);
        return (result ? "" : "!") + text.toStdString();
    }
};

// These getters are overloaded, so auto needs a cast that names the QString version.
constexpr auto SAMPLE_DEPTH =
    static_cast<bool (BREQ_TX_MANAGER::*)(QString*, int) const>(&BREQ_TX_MANAGER::get_sample_depth);
constexpr auto TRIGGER_LEVEL =
    static_cast<bool (BREQ_TX_MANAGER::*)(QString*, int) const>(&BREQ_TX_MANAGER::get_trigger_level);
constexpr auto TRIGGER_POSITION =
    static_cast<bool (BREQ_TX_MANAGER::*)(QString*, int) const>(&BREQ_TX_MANAGER::get_trigger_position);

// What a panel's control sets is one step, says what changed, and can be taken back and saved.
TEST_F(SETTINGS_OF_INSTANCE, AreSetByTheTextsThatAreShown) {
    // The second instance gives the trigger input and output something to be linked to. Row 0 is
    // made current again, because the setters work on the current instance.
    ASSERT_TRUE(manager.add_instance());
    manager.rename_instance_set("other", manager.get_instance());
    manager.set_instance(0);
    // The masks are compared as a whole, so one bit more or less fails the case. walk sends one
    // more hint than count[0] does, because it is also a signal in the list and leaves it when it
    // becomes the clock.
    constexpr unsigned TABS = 0x20000041, CONFIG = 0x20000004, VIEW = 0x20000001;
    const struct {
        std::function<void()> set;
        GETTER getter;
        const char* before;
        const char* after;
        // In the order in which they are sent, without the one that ends the action.
        std::vector<unsigned> hints;
    } cases[] = {
        {[&] { manager.set_sample_depth("2 K"); }, SAMPLE_DEPTH, "128", "2 K", {}},
        {[&] { manager.set_sample_depth("0"); }, SAMPLE_DEPTH, "128", "0", {TABS}},
        {[&] { manager.set_ram_type("Holmar/Jutel"); },
         &BREQ_TX_MANAGER::get_ram_type,
         "Auto",
         "Holmar/Jutel",
         {}},
        {[&] { manager.set_clock("count[0]", BREQ_PRE_SYNTHESIS); },
         &BREQ_TX_MANAGER::get_clock,
         "clk",
         "count[0]",
         {CONFIG}},
        {[&] { manager.set_clock("walk", BREQ_PRE_SYNTHESIS); },
         &BREQ_TX_MANAGER::get_clock,
         "clk",
         "walk",
         {VIEW, CONFIG}},
        {[&] { manager.set_trigger_level(QString("3")); }, TRIGGER_LEVEL, "1", "3", {TABS}},
        {[&] { manager.set_trigger_position("Post trigger position"); },
         TRIGGER_POSITION,
         "Center trigger position",
         "Post trigger position",
         {}},
        {[&] { manager.set_trigger_flow_control("State-based"); },
         &BREQ_TX_MANAGER::get_trigger_flow_control,
         "Sequential",
         "State-based",
         {TABS}},
        {[&] { manager.set_storage_qualifier_type("Start/Stop"); },
         &BREQ_TX_MANAGER::get_storage_qualifier_type,
         "Continuous",
         "Start/Stop",
         {TABS}},
        {[&] { manager.set_trigger_in_pin("in"); }, &BREQ_TX_MANAGER::get_trigger_in_pin_name, "", "in", {}},
        {[&] { manager.set_trigger_in_node("walk", BREQ_POST_FITTING); },
         &BREQ_TX_MANAGER::get_trigger_in_node_name,
         "",
         "walk",
         {}},
        {[&] { manager.set_trigger_in_condition("Either Edge"); },
         &BREQ_TX_MANAGER::get_trigger_in_condition,
         "High",
         "Either Edge",
         {}},
        {[&] { manager.set_trigger_in_source(2); },
         &BREQ_TX_MANAGER::get_trigger_in_instance_name,
         "",
         "other",
         {CONFIG}},
        {[&] { manager.set_trigger_out_pin("out"); }, &BREQ_TX_MANAGER::get_trigger_out_pin, "", "out", {}},
        {[&] { manager.set_trigger_out_condition("Active Low"); },
         &BREQ_TX_MANAGER::get_trigger_out_condition,
         "Active High",
         "Active Low",
         {}},
        {[&] { manager.set_trigger_out_ruv_event_index("7"); },
         &BREQ_TX_MANAGER::get_trigger_out_ruv_event_index,
         "0",
         "7",
         {}},
        {[&] { manager.set_trigger_out_instance_selected(true); },
         &BREQ_TX_MANAGER::get_trigger_out_instance,
         "",
         "other",
         {CONFIG}},
    };
    for (const auto& [set, getter, before, after, hints] : cases) {
        // Saving clears the modified flag, so that the check of it below speaks of this setter
        // alone.
        ASSERT_TRUE(manager.save_document(path("crossing.wdk").c_str()));
        take_hints();
        EXPECT_EQ(get(getter), before);
        {
            // While this object lives, the controls are being filled by the program. A setter
            // called meanwhile has to be ignored, or showing a value would count as a change by
            // the user.
            const BREQ_GUI_UPDATE update;
            set();
            EXPECT_TRUE(take_hints().empty());
        }
        set();
        EXPECT_EQ(get(getter), after);
        std::vector<unsigned> expected = hints;
        // The end of the action is told last, after the hints about what changed.
        expected.push_back(BREQ_HINT_ACTION_ENDED);
        EXPECT_EQ(take_hints(), expected) << after;
        EXPECT_TRUE(window.is_modified);
        // One undo has to be enough, whatever else the setter touched.
        manager.on_edit_undo();
        EXPECT_EQ(get(getter), before) << after;
        manager.on_edit_redo();
        // Saved after the redo, so the file holds the new value and reopening tests that it was
        // written and read.
        ASSERT_TRUE(manager.save_document(path("crossing.wdk").c_str()));
        open_demo();
        EXPECT_EQ(get(getter), after);
        // Puts the untouched demonstration back. Without this the next case would start from the
        // value just saved and its "before" would not match.
        manager.close_document();
        std::filesystem::copy_file(std::filesystem::path(KETTRIC_DEMO) / "crossing.wdk", path("crossing.wdk"),
                                   std::filesystem::copy_options::overwrite_existing);
        open_demo();
        // The second instance went with the old file and is needed again by the links.
        ASSERT_TRUE(manager.add_instance());
        manager.rename_instance_set("other", manager.get_instance());
        manager.set_instance(0);
    }
}

// The number of segments and their size divide the depth between them, and a new depth brings a
// new number of segments. The blanks at the end are part of the texts.
TEST_F(SETTINGS_OF_INSTANCE, SegmentsFollowTheDepth) {
    const GETTER segments = &BREQ_TX_MANAGER::get_number_of_segments;
    manager.set_sample_depth("128 K");
    manager.set_segmented_acquisition_mode(true);
    EXPECT_EQ(get(segments), "2  ");
    manager.set_number_of_segments("2 K ");
    // 128 K are 131072 samples; divided by 2 K, or 2048, segments they give 64 samples each.
    EXPECT_EQ(manager.get_segment_size(), 64);
    EXPECT_EQ(get(segments), "2 K ");
    manager.set_number_of_segments("4  ");
    EXPECT_EQ(get(segments), "4  ");
    manager.set_sample_depth("2 K");
    // The new depth didn't keep the 4 segments chosen before.
    EXPECT_EQ(get(segments), "2  ");
    EXPECT_TRUE(manager.is_segmented_acquisition_trigger(0));
    // 2000000000 times 1024 doesn't fit into an int. After it and the negative number the depth
    // has to be a plain 0.
    manager.set_sample_depth("2000000000 K");
    manager.set_sample_depth("-5");
    int depth = -1;
    manager.get_sample_depth(&depth, -1);
    EXPECT_EQ(depth, 0);
}

// Storage by state is bound to the state-based flow control: it can't be chosen without it and
// doesn't stay when it goes.
TEST_F(SETTINGS_OF_INSTANCE, StoringByStateNeedsAProgram) {
    const GETTER type = &BREQ_TX_MANAGER::get_storage_qualifier_type;
    manager.set_storage_qualifier_type("State-based");
    EXPECT_EQ(messages.take_ids(),
              std::vector{breq_msg_obreq_state_based_storage_qualifier_not_available.get_id()});
    // Nothing was changed, but the control already shows the refused choice. The hint makes it
    // read the real value again.
    EXPECT_EQ(take_hints(), std::vector<unsigned>{BREQ_HINT_REFRESH | BREQ_HINT_CONFIG});
    manager.set_trigger_flow_control("State-based");
    manager.set_storage_qualifier_type("State-based");
    EXPECT_EQ(get(type), "State-based");
    EXPECT_EQ(manager.get_int_state(-1, "active tab", -1), 2);
    // Takes the storage type back to Continuous along with the flow control. One undo then
    // restores it.
    manager.set_trigger_flow_control("Sequential");
    EXPECT_EQ(get(type), "Continuous");
    manager.on_edit_undo();
    EXPECT_EQ(get(type), "State-based");
}

// A signal chosen as the clock is taken out of the list of nodes, and the user is told. An alias
// or the name of a group that happens to match must not remove anything.
TEST_F(SETTINGS_OF_INSTANCE, OnlySignalsMakeWayForTheClock) {
    {
        const BREQ_ACTION_GUARD guard(&manager);
        manager.set_node_alias(0, "clock_2");
    }
    // request has this alias but another name, and names are what counts, so it stays.
    manager.set_clock("clock_2");
    manager.set_clock("light"); // a group's name
    EXPECT_EQ(rows(), "request light(light[2] light[1] light[0]) walk");
    EXPECT_TRUE(messages.take_ids().empty());
    manager.set_clock("walk");
    EXPECT_EQ(messages.take_ids(), std::vector{breq_msg_obreq_clk_conflict.get_id()});
    EXPECT_EQ(rows(), "request light(light[2] light[1] light[0])");
}

// Just a plain number without a leading zero is taken as a count; other texts are accepted and
// read as 2048. A negative number is the exception, as the setter itself refuses it.
TEST_F(SETTINGS_OF_INSTANCE, CountsOfReservedNodes) {
    const std::pair<const char*, int> cases[] = {{"12", 12}, {"", 2048}, {"012", 2048}, {"x", 2048}};
    for (const auto& [text, count] : cases) {
        EXPECT_TRUE(manager.set_gallowin_data_nodes_allocated(QString(text)));
        EXPECT_EQ(manager.get_gallowin_data_nodes_allocated(0), count) << text;
    }
    EXPECT_FALSE(manager.set_gallowin_data_nodes_allocated(QString("-5")));
}

// Getters return false without an instance but still fill in something that can be shown.
TEST(NO_INSTANCE, HasNeutralSettings) {
    // Declared before the manager, so that it is destroyed after it and the manager's pointer
    // stays valid.
    STAND_IN_WINDOW window;
    BREQ_TX_MANAGER manager(&window);
    QString text;
    int number = 7;
    EXPECT_FALSE(manager.get_sample_depth(&text, -1));
    EXPECT_EQ(text, "128");
    EXPECT_FALSE(manager.get_sample_depth(&number, -1));
    // The text says 128 where the number is 0, so the two versions of this getter don't agree
    // here. The 7 shows that the number was really written.
    EXPECT_EQ(number, 0);
    EXPECT_FALSE(manager.get_ram_type(&text, -1));
    EXPECT_EQ(text, "Auto");
    EXPECT_FALSE(manager.get_trigger_position(&text, -1));
    EXPECT_EQ(text, "Pre");
    EXPECT_TRUE(manager.is_sequential_mode(-1) && manager.is_zero_sample_depth());
    EXPECT_EQ(manager.get_trigger_in_source(-1), MVR_TRIG_IO_TYPE_INVALID);
    EXPECT_EQ(manager.get_node_count(), 0);
    EXPECT_FALSE(manager.is_group_node(0) || manager.is_any_instance_acquiring() ||
                 manager.is_clock_invalid());
    // With || the next call is made while the one before gave false, so a passing check has tried
    // all three.
    EXPECT_FALSE(manager.add_instance() || manager.remove_instance(0) || manager.set_active("", "", ""));

    // Controls may report anything while a window is built or torn down.
    manager.set_clock("clk");
    manager.set_sample_depth("512");
    manager.set_ram_type("Auto");
    manager.set_segmented_acquisition_mode(true);
    manager.set_number_of_segments("2");
    manager.set_trigger_level(QString("2"));
    manager.set_trigger_flow_control("State-based");
    manager.set_storage_qualifier_type("Conditional");
    manager.disable_storage_qualifier(true);
    manager.enable_trigger_in(true);
    manager.set_trigger_in_source(2);
    manager.set_trigger_in_pin("pin");
    manager.set_trigger_out_condition("High");
    manager.set_trigger_out_pin_selected(true);
    manager.set_state_count(2);
    manager.set_state_display_mode(true);
    manager.set_flag_count(2);
    manager.set_logging(true);
    manager.save_to_log();
    manager.on_edit_undo();
    manager.on_node_insert();
    manager.update_modified_flag();
    // None of the calls above may leave a change behind or mark the window as modified.
    EXPECT_FALSE(window.is_modified);
}

} // namespace
