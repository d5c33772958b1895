/*
 * Runs the commands of the view on a small design and checks what they change in bars, selection,
 * conditions and menus. A typical case captures known samples, selects a node, hands a function
 * that fills in the dialog to answer, and only then calls the command, because the dialog opens
 * inside it. Nodes, formats and conditions are read from the manager, while selection, axis, bars
 * and time units come from the view. Searches go on from the bar that the step before has left, so
 * the order of the steps matters.
 */
#include "view_test.h"

#include <controller/breq_messages.h>
#include <controller/breq_trigger_summary.h>
#include <gmock/gmock.h>
#include <mivq_action_enum.h>
#include <mvr_data_mnemonics.h>
#include <mvr_data_mnemonics_table.h>
#include <mvr_data_session.h>
#include <QContextMenuEvent>
#include <QTest>
#include <value/breq_radix.h>
#include <view/breq_node.h>

using testing::ElementsAre;
using testing::IsEmpty;

namespace {

class VIEW_COMMANDS : public VIEW_TEST {
protected:
    VIEW_COMMANDS() { focus(); }

    // The focus arrives through the event queue, so the events are processed before a case goes
    // on.
    void focus() {
        view.activateWindow();
        view.setFocus();
        QApplication::processEvents();
    }

    void select(int node) {
        view.select_all_nodes(false);
        view.select_node(node, true);
    }
    std::vector<int> bars() const { return view.get_time_bars().get_samples(); }
    // What the bus "light" waits for.
    std::string light() const {
        return BREQ_NODE(const_cast<BREQ_TX_MANAGER*>(&manager), manager.get_nodes(-1), LIGHT)
            .format_trigger_value(0, true)
            .text.toStdString();
    }
    MVR_DATA_GROUP_DISPLAY_TYPE get_format() const {
        return manager.get_nodes(-1)->get_node_group_display_type(LIGHT);
    }
    // The only entry names the bits 101, so a bus of three bits shows "go" for 5 and has no name
    // for its other values.
    void add_table(const char* name) {
        MVR_DATA_MNEMONICS* tables = manager.get_tx_session()->get_data_session()->get_mnemonics();
        tables->create_table(name, 3)->add_entry("go", "101");
    }
    // The entries that can be chosen, with a star where they are checked.
    static QStringList get_entries(const QList<QAction*>& actions) {
        QStringList entries;
        for (const QAction* action : actions)
            if (!action->isSeparator() && action->isEnabled())
                entries << action->text() + (action->isChecked() ? "*" : "");
        return entries;
    }

    // Node 0 is request, 1 the bus, 2 to 4 its bits from light[2] down to light[0], and 5 is walk.
    // The captured strings have another order: light[0], light[1], light[2], request, walk.
    static constexpr int LIGHT = 1;
    // light counts from 0 to 7, two samples each.
    const std::vector<std::string> counting = {"0011001100110011", "0000111100001111", "0000000011111111",
                                               "0000000000000000", "0000000000001100"};
};

} // namespace

TEST_F(VIEW_COMMANDS, ItsMenuServesItAlsoForTheKeyboard) {
    const QPoint place = view.make_grid().get_cell(breq_get_node_row(LIGHT), BREQ_COLUMN_NAME).frame.center();
    view.select_only_node(LIGHT);
    for (int opening = 0; opening < 3; ++opening) {
        focus(); // no window manager gives it back after a menu
        // The menu holds up sendEvent until it is closed, so the check is queued first and runs
        // while the menu is open. Without the close at its end the case would hang.
        QTimer::singleShot(0, [this, opening] {
            QWidget* menu = QApplication::activePopupWidget();
            ASSERT_TRUE(menu);
            QTest::keyClick(menu, Qt::Key_Up); // the menu takes the focus
            EXPECT_TRUE(manager.get_action(MIVQ_NODE_UNGROUP_ACTION)->isEnabled()) << opening;
            menu->close();
        });
        // The place of the menu key's event is the middle of the view.
        const bool is_key = opening == 2;
        const QPoint point = is_key ? view.rect().center() : place;
        QContextMenuEvent event(is_key ? QContextMenuEvent::Keyboard : QContextMenuEvent::Mouse, point,
                                view.mapToGlobal(point));
        QApplication::sendEvent(&view, &event);
        EXPECT_THAT(view.get_selected_nodes(), ElementsAre(LIGHT));
    }
}

TEST_F(VIEW_COMMANDS, ZoomsTheDataTabWhateverHasTheFocus) {
    capture(std::vector(5, std::string(1000, '0')), 500);
    view.clearFocus();
    QApplication::processEvents();
    ASSERT_FALSE(view.has_actions());
    // A disabled QAction ignores trigger(), so the menu is updated before the actions are used.
    // This has to enable them although the view has no focus.
    view.on_update_waveform_menu();
    const auto trigger = [this](MIVQ_ACTION_ENUM id) { manager.get_action(id)->trigger(); };
    const auto get_axis = [this] { return view.make_axis(view.make_grid()); };
    trigger(MIVQ_ZOOM_IN_ACTION);
    EXPECT_EQ(get_axis().get_count(), 500);
    view.on_update_waveform_menu();
    trigger(MIVQ_CENTER_ON_TRIGGER_ACTION);
    // The trigger is sample 500 and 500 samples are in sight, so the first of them is 500 - 250.
    EXPECT_EQ(get_axis().get_first(), 250);

    // A longer capture shows its trigger, and all of it after one that was shown whole.
    capture(std::vector(5, std::string(4000, '0')), 3000);
    EXPECT_EQ(get_axis().get_count(), 500);
    // The count of 500 is kept and the trigger is put in the middle again: 3000 - 250.
    EXPECT_EQ(get_axis().get_first(), 2750);
    view.on_fit_in_window();
    capture(std::vector(5, std::string(8000, '0')), 3000);
    EXPECT_EQ(get_axis().get_count(), 8000);
}

TEST_F(VIEW_COMMANDS, InsertsTimeBarsWhereTheUserSays) {
    capture(counting, 4);
    const auto insert = [this](const char* field, const char* position, bool is_master = false) {
        answer([=](QDialog& dialog) {
            type(dialog, field, position);
            if (is_master) click(dialog, "master");
        });
        view.on_insert_time_bar();
    };
    insert("sample_number", "-2");
    EXPECT_THAT(bars(), ElementsAre(2)) << "numbers count from the trigger";
    // 4 + 12 is 16, one past the last sample, where a bar may still stand.
    insert("sample_number", "12");
    answer([](QDialog& dialog) {
        type(dialog, "time", "20");
        choose(dialog, "time_unit", "ns");
    });
    view.on_time_units();
    insert("time", "45", true);
    // 45 ns lie between two samples of 20 ns, and the bar goes to the later one, 4 + 3 = 7. As the
    // new master it comes first, and the old one, 2, moves to the end.
    EXPECT_THAT(bars(), ElementsAre(7, 16, 2));
    EXPECT_EQ(view.get_time_units().format(3, false), "60ns");
    // With false the dialog is left without being accepted, so no bar is added.
    answer([](QDialog&) {}, false);
    view.on_insert_time_bar();
    EXPECT_EQ(bars().size(), 3u);
}

TEST_F(VIEW_COMMANDS, ShowsNoTimesWhereAStorageQualifierLeftOutCycles) {
    answer([](QDialog&) {});
    view.on_time_units();
    // Both types get the same string, so a different result can only come from the type that was
    // set before the capture.
    const auto capture_with = [this](const char* type) {
        {
            const BREQ_ACTION_GUARD guard(&manager);
            manager.set_storage_qualifier_type(type);
        }
        capture(counting, 4, "1B11T11111111111");
    };
    const auto has_times = [this] {
        view.on_update_waveform_menu();
        // The menu entry and the times have to agree: where no times can be shown, there is
        // nothing to choose.
        EXPECT_EQ(manager.get_action(MIVQ_TIME_UNITS_ACTION)->isEnabled(), view.get_time_units().are_shown);
        return view.get_time_units().are_shown;
    };
    capture_with("Transitional");
    EXPECT_FALSE(has_times());
    {
        const BREQ_ACTION_GUARD guard(&manager);
        manager.set_storage_qualifier_type("Continuous");
    }
    refresh();
    EXPECT_FALSE(has_times()) << "this is for the next capture";
    EXPECT_GT(view.make_grid().get_row_height(1), 0) << "the gaps stay, too";
    capture_with("Continuous");
    EXPECT_TRUE(has_times());
}

TEST_F(VIEW_COMMANDS, SearchesValuesAndChanges) {
    capture(counting);
    view.on_find_bus_value();
    EXPECT_THAT(messages.take_ids(), ElementsAre(breq_msg_obreq_find_bus_value_no_bus_selected.get_id()))
        << "no bus is selected";
    select(LIGHT);
    // The value 5 fills samples 10 and 11. When the search finds no more, the bar stays at 11, and
    // find_previous goes back to 10 from there. The bar also outlasts a dialog that isn't
    // accepted.
    answer(
        [this](QDialog& dialog) {
            type(dialog, "value", "5");
            click(dialog, "find_next");
            EXPECT_THAT(bars(), ElementsAre(10));
            click(dialog, "find_next");
            EXPECT_THAT(bars(), ElementsAre(11));
            click(dialog, "find_next");
            EXPECT_THAT(messages.take_ids(), ElementsAre(breq_msg_obreq_find_bus_value_not_found.get_id()));
            click(dialog, "find_previous");
        },
        false);
    view.on_find_bus_value();
    EXPECT_THAT(bars(), ElementsAre(10));
    view.on_find_next_bus_value();
    EXPECT_THAT(bars(), ElementsAre(11));
    view.on_find_previous_bus_value();
    EXPECT_THAT(bars(), ElementsAre(10));
    // In the same bus wherever it stands.
    const auto move = [this](int node, int target) {
        const BREQ_ACTION_GUARD guard(&manager);
        manager.move_before_node(node, node, target, false);
    };
    // With walk in front of request, the bus is node 2 instead of 1. The repeated search has to
    // follow the bus and select it there, not look into whatever is node 1 now.
    move(5, 0);
    view.on_find_next_bus_value();
    EXPECT_THAT(view.get_selected_nodes(), ElementsAre(LIGHT + 1));
    EXPECT_THAT(bars(), ElementsAre(11));
    // This brings back the bar at 10 and the old node numbers, which the steps below start from.
    view.on_find_previous_bus_value();
    move(0, 6);
    select(LIGHT);

    view.on_next_transition(); // of the bus
    EXPECT_THAT(bars(), ElementsAre(12));
    // walk is 1 at samples 12 and 13 only. From 12 its next change is therefore 14, and after that
    // only the end is left.
    select(5);
    view.on_next_transition();
    EXPECT_THAT(bars(), ElementsAre(14));
    view.on_next_transition();
    EXPECT_THAT(bars(), ElementsAre(16)) << "the end";
    view.on_previous_transition();
    view.on_previous_transition();
    view.on_previous_transition();
    EXPECT_THAT(bars(), ElementsAre(0));
    window.hidden_nodes = {"light"};
    // With nothing selected, the shown rows are searched. The bus would change at 2 and request
    // stays 0, so 12 can only come from walk.
    view.select_all_nodes(false);
    refresh();
    view.on_next_transition();
    EXPECT_THAT(bars(), ElementsAre(12)) << "of walk, as the bus is hidden";
}

TEST_F(VIEW_COMMANDS, SetsConditionsAsValues) {
    add_table("Lamps : width = 3");
    select(LIGHT);
    view.on_update_bus_display_format_menu();
    const QList<QAction*> formats = host.formats.actions();
    EXPECT_THAT(get_entries(formats), testing::Contains("Lamps : width = 3"));
    // The table's entry is the last one. The update below marks the choice, so the entries are
    // read again after it.
    view.on_bus_display_format(formats.last());
    view.on_update_bus_display_format_menu();
    EXPECT_EQ(get_entries(host.formats.actions()).last(), "Lamps : width = 3*");

    // 5 is 101 in binary, which the table calls "go". The condition appears under that name
    // although it was entered as a decimal number.
    answer([](QDialog& dialog) {
        choose(dialog, "radix", "Unsigned Decimal");
        type(dialog, "value", "5");
    });
    view.on_insert_trigger_value();
    EXPECT_EQ(light(), "go");
    EXPECT_EQ(get_format(), MVR_GTYPE_MNEMONICS);
    // One undo takes back the whole condition, down to the "don't care" it had before.
    manager.on_edit_undo();
    EXPECT_EQ(light(), "Xh");

    // Or by name, in the menu of the column.
    view.on_update_trigger_condition_menu();
    QAction* symbol = nullptr;
    for (QAction* action : view.findChildren<QAction*>())
        if (action->text() == "101 : go") symbol = action;
    ASSERT_TRUE(symbol);
    symbol->trigger();
    EXPECT_EQ(light(), "go");
    view.on_bus_order(manager.get_action(MIVQ_LSB_FIRST_ACTION));
    EXPECT_EQ(light(), "go") << "it reads the same from both ends";
}

// The table is for fewer bits than the bus has.
TEST_F(VIEW_COMMANDS, ShowsSymbolsOnlyForWhatTheyStandFor) {
    manager.create_mnemonic_table(LIGHT, "lamps", {"on", "go"}, {"01", "0X"});
    // The bit above the table's two must be 0 for a name. "1" becomes 001 and reads as "on", but
    // X01 leaves the upper bit open and stays binary. "0" isn't "go" either, because that
    // condition is 00X and accepts 001 too.
    const std::pair<const char*, const char*> conditions[] = {{"on", "on"}, {"1", "on"},  {"X01", "X01b"},
                                                              {"5", "5h"},  {"go", "go"}, {"0", "0h"}};
    for (const auto& [typed, shown] : conditions) {
        {
            const BREQ_ACTION_GUARD guard(&manager);
            manager.set_trigger_value(typed, LIGHT, 0, -1);
        }
        EXPECT_EQ(light(), shown) << typed;
        manager.get_tx_session()->commit_session();
        EXPECT_EQ(breq_get_trigger_summary(manager.get_trigger_object()->get_data_trigger()).toStdString(),
                  std::string("request: Rising Edge, light: ") + shown);
    }
    const BREQ_VALUE_FORMAT format = BREQ_NODE(&manager, manager.get_nodes(-1), LIGHT).get_value_format();
    // A sample only has to fit the pattern, so 000 is "go" here although the condition "0" wasn't.
    // 001 fits both entries and takes the first. In 100 the lower bits fit, but the upper bit
    // rules the name out.
    const std::pair<const char*, const char*> samples[] = {
        {"000", "go"}, {"001", "on"}, {"010", "2h"}, {"100", "4h"}, {"101", "5h"}};
    for (const auto& [digits, shown] : samples)
        EXPECT_EQ(format.format(digits).text.toStdString(), shown);
}

TEST_F(VIEW_COMMANDS, KnowsTheLongestTextOfABus) {
    for (const BREQ_RADIX& radix : breq_get_radixes())
        for (const bool lsb_first : {false, true}) {
            // The length of a symbol depends on its table and not on the radix, so mnemonics are
            // left out.
            if (radix.is_mnemonic) continue;
            {
                const BREQ_ACTION_GUARD guard(&manager);
                manager.set_node_group_display_type(LIGHT, radix.type);
                manager.set_node_lsb_to_msb(LIGHT, lsb_first);
            }
            const BREQ_NODE light(&manager, manager.get_nodes(-1), LIGHT);
            qsizetype longest = 0;
            for (const char* digits : {"000", "001", "010", "011", "100", "101", "110", "111"})
                longest = std::max(longest, light.get_value_format().format(digits).text.size());
            // Three bits have just these eight values, so the longest text is known exactly. The
            // answer may be neither too short nor too generous.
            EXPECT_EQ(light.get_longest_text(), longest) << radix.name << lsb_first;
        }
}

TEST_F(VIEW_COMMANDS, KeepsTheOrderOfStateMachines) {
    const int machine = manager.insert_nodes("fsm", {"fsm.idle", "fsm.run"}, MVR_MTYPE_CLASSIC_TAP, true);
    refresh();
    QAction* const msb_first = manager.get_action(MIVQ_MSB_FIRST_ACTION);
    for (const bool lsb_first : {true, false}) {
        // The state machine is selected along with the bus, yet only the bus may turn around.
        view.select_all_nodes(true);
        view.on_bus_order(lsb_first ? manager.get_action(MIVQ_LSB_FIRST_ACTION) : msb_first);
        EXPECT_EQ(manager.get_nodes(-1)->is_node_lsb_to_msb(LIGHT), lsb_first);
        EXPECT_TRUE(manager.get_nodes(-1)->is_node_lsb_to_msb(machine));
    }
    view.on_update_bus_order(MIVQ_MSB_FIRST_ACTION);
    // All nodes are still selected. The entry is checked although the machine has lsb first, so
    // the machine has no say in a mixed selection.
    EXPECT_TRUE(msb_first->isEnabled() && msb_first->isChecked());
    // One that a session has otherwise can be put right.
    select(machine);
    {
        const BREQ_ACTION_GUARD guard(&manager);
        manager.set_node_lsb_to_msb(machine, false);
    }
    // For a machine alone, lsb first is the one order offered, even while it has the other.
    for (const auto id : {MIVQ_MSB_FIRST_ACTION, MIVQ_LSB_FIRST_ACTION}) {
        view.on_update_bus_order(id);
        EXPECT_EQ(manager.get_action(id)->isEnabled(), id == MIVQ_LSB_FIRST_ACTION);
    }
    view.on_bus_order(manager.get_action(MIVQ_LSB_FIRST_ACTION));
    EXPECT_TRUE(manager.get_nodes(-1)->is_node_lsb_to_msb(machine));
}

TEST_F(VIEW_COMMANDS, FindsSymbolsWhereTheyStand) {
    capture(counting);
    // "on" stands for two values, 1 and 7, so its search jumps from sample 3 to 14. The symbol "5"
    // means 110, which is 6: it is found at 12 and not at 10, where the number 5 would be. The "h"
    // in "6h" asks for the number itself.
    manager.create_mnemonic_table(LIGHT, "lamps", {"on", "go", "5", "on"}, {"001", "0XX", "110", "111"});
    select(LIGHT);
    struct {
        const char* text;
        const char* button;
        int sample; // -1 when nothing is found
    } const searches[] = {
        {"on", "find_next", 2},      {"on", "find_next", 3},  {"on", "find_next", 14},
        {"on", "find_previous", 3},  {"go", "find_next", 4},  {"5", "find_next", 12},
        {"6h", "find_previous", -1}, {"6h", "find_next", 13}, {"go", "find_previous", 7},
        {"blue", "find_next", -1},
    };
    answer(
        [&](QDialog& dialog) {
            for (const auto& search : searches) {
                // A search that fails gives one message and leaves the bars as they were, so the
                // next row starts from the same place.
                const std::vector<int> former = bars();
                type(dialog, "value", "");
                // The text is typed key by key into an emptied field, as a user would do it.
                QTest::keyClicks(field<QLineEdit>(dialog, "value"), search.text);
                click(dialog, search.button);
                EXPECT_EQ(messages.take_ids().size(), search.sample < 0 ? 1u : 0u) << search.text;
                EXPECT_EQ(bars(), search.sample < 0 ? former : std::vector{search.sample}) << search.text;
            }
            // "blue" is no value that could be converted, so a new radix leaves the text alone.
            choose(dialog, "radix", "Octal");
            EXPECT_EQ(field<QLineEdit>(dialog, "value")->text(), "blue");
        },
        false);
    view.on_find_bus_value();
}

TEST_F(VIEW_COMMANDS, SearchesInTheRadixOfTheBus) {
    capture(counting);
    select(LIGHT);
    const std::pair<MVR_DATA_GROUP_DISPLAY_TYPE, const char*> radixes[] = {
        {MVR_GTYPE_LINE, "Unsigned Decimal"}, {MVR_GTYPE_OCT, "Octal"}, {MVR_GTYPE_HEX, "Hexadecimal"}};
    for (const auto& [radix, name] : radixes) {
        {
            const BREQ_ACTION_GUARD guard(&manager);
            manager.set_node_group_display_type(LIGHT, radix);
        }
        answer(
            [&](QDialog& dialog) {
                // The dialog starts with the radix in which the bus is shown. The search then uses
                // another one, and its repetition must not fall back to that of the bus.
                EXPECT_EQ(field<QComboBox>(dialog, "radix")->currentText(), name);
                choose(dialog, "radix", "Binary");
                type(dialog, "value", "101");
                click(dialog, "find_next");
            },
            false);
        view.on_find_bus_value();
        EXPECT_THAT(bars(), ElementsAre(10));
        view.on_find_next_bus_value();
        EXPECT_THAT(bars(), ElementsAre(11)) << "it is binary, as the search was";
        // The next round expects 10 again. From a bar left at 11 the search would find no further
        // 5.
        view.on_delete_all_time_bars();
    }
}

TEST_F(VIEW_COMMANDS, SwitchesAndInvertsWhatTheDataTabShows) {
    capture(counting);
    select(0);
    EXPECT_TRUE(view.on_update_data_disable());
    EXPECT_FALSE(view.on_update_data_enable());
    view.on_data_disable();
    EXPECT_EQ(rows(), "light(light[2] light[1] light[0]) walk");
    manager.on_edit_undo();
    EXPECT_EQ(rows(), "request light(light[2] light[1] light[0]) walk");

    QAction* invert = manager.get_action(MIVQ_INVERT_SIGNAL_ACTION);
    const auto get_inverted = [this] {
        std::string inverted;
        for (int node = 2; node <= 4; ++node)
            inverted += manager.get_nodes(-1)->is_node_signal_inverted(node) ? '1' : '0';
        return inverted;
    };
    select(3);
    view.on_invert_signal();
    EXPECT_EQ(get_inverted(), "010");
    select(LIGHT);
    view.on_update_invert_signal(invert);
    // One inverted bit of three is enough for the check mark. The command then inverts the whole
    // bus to 111 instead of flipping the bits one by one to 101, and only the next call clears it.
    EXPECT_TRUE(invert->isChecked());
    view.on_invert_signal();
    EXPECT_EQ(get_inverted(), "111");
    view.on_invert_signal();
    EXPECT_EQ(get_inverted(), "000");
}

TEST_F(VIEW_COMMANDS, FindsNames) {
    answer(
        [this](QDialog& dialog) {
            // The bracket keeps the bus itself, named just "light", out of the matches, so its
            // first bit is the first hit.
            type(dialog, "text", "light[");
            click(dialog, "find_next");
            EXPECT_THAT(view.get_selected_nodes(), ElementsAre(2));
        },
        false);
    view.on_edit_find();
    view.on_edit_find_next();
    EXPECT_THAT(view.get_selected_nodes(), ElementsAre(3));
    EXPECT_GT(view.make_grid().get_row_height(breq_get_node_row(3)), 0) << "its bus opens";
}
