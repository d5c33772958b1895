/*
 * Checks the search for names, first in the node list, then through the dialog, and last among the
 * boxes of a condition. breq_find_next() gets a source that builds the list of targets and options
 * that carry the text, the direction and the last match from one search to the next. What was
 * found is seen through the reveal callback or the selection. Most expectations are strings of row
 * numbers, one for each search, so their order and the state left by the search before both
 * matter.
 */
#include "dialog/breq_find_dlg.h"

#include "../condition/condition_fixture.h"
#include "dialog_test.h"

#include <QCheckBox>

namespace {

const auto START_REACHED = breq_msg_ynbreq_start_of_document_reached.get_id();
const auto END_REACHED = breq_msg_ynbreq_end_of_document_reached.get_id();
const auto NOT_FOUND = breq_msg_obreq_text_not_found.get_id();

// The rows "request", "light" with its members 2 to 0, and "walk".
class BREQ_FIND : public CONTROLLER_TEST {
protected:
    BREQ_FIND() { open_demo(); }

    // The rows found by so many searches, with "-" for none.
    std::string find(const QString& text, int count, YAV_FIND_DIRECTION direction = YAV_FIND_ALL) {
        options.text = text;
        options.direction = direction;
        std::string rows;
        for (int i = 0; i < count; ++i)
            rows += breq_find_next(source, &options) ? std::to_string(revealed) : "-";
        return rows;
    }
    // Sets the reply to both questions at the ends of the list: Yes goes on from the other end, No
    // ends the search without a match.
    void answer(MSG_PROMPT::MSG_VALUE value) {
        messages.answers[START_REACHED] = messages.answers[END_REACHED] = value;
    }

    int revealed = -1;
    // Builds the targets anew on each call, so a search after a deletion, an undo or a change of
    // the hidden nodes works on the rows as they are then.
    BREQ_FIND_SOURCE source = [this] {
        return breq_make_node_find_targets(&manager, [this](int node) { revealed = node; });
    };
    BREQ_FIND_OPTIONS options;
};

TEST_F(BREQ_FIND, goes_from_match_to_match) {
    answer(MSG_PROMPT::MSG_VALUE_NO);
    // "light" is in rows 1 to 4. The fifth search reaches the end, and No makes it a miss.
    EXPECT_EQ(find("light", 5), "1234-");
    EXPECT_EQ(messages.take_ids(), std::vector{END_REACHED});
    EXPECT_EQ(find("light", 2), "12"); // from the start again
    EXPECT_EQ(find("light", 2, YAV_FIND_UP), "1-");
    EXPECT_EQ(messages.take_ids(), std::vector{START_REACHED});
    // After a miss at the start, the next search upwards begins at the bottom.
    EXPECT_EQ(find("light", 2, YAV_FIND_UP), "43");

    answer(MSG_PROMPT::MSG_VALUE_YES);
    // The second search passes the end, goes on from the start and comes back to row 5, the only
    // match.
    EXPECT_EQ(find("walk", 2), "55");
    EXPECT_EQ(messages.take_ids(), std::vector{END_REACHED});
    EXPECT_EQ(find("", 1), "-");
    EXPECT_TRUE(messages.take_ids().empty());

    EXPECT_EQ(find("other", 2), "--");
    // The first search goes on from row 5, so it asks at the end before it gives up. The second
    // begins at the start and has seen everything by the end, so it does not ask.
    EXPECT_EQ(messages.take_ids(), (std::vector{END_REACHED, NOT_FOUND, NOT_FOUND}));

    // The list is shorter than the place of the last match.
    options.match = {100};
    EXPECT_EQ(find("light", 1), "1");
}

TEST_F(BREQ_FIND, goes_on_from_the_place_of_a_deleted_match) {
    answer(MSG_PROMPT::MSG_VALUE_NO);
    // Each case searches, deletes rows and searches on. With "23" found and rows 2 to 3 deleted,
    // the last member moves from row 4 to row 2, so "2-" follows; after an undo it is in row 4
    // again, so "4-". Deleting row 0 instead moves the rows up by one, and the member is found in
    // row 3.
    const struct {
        const char* text;
        YAV_FIND_DIRECTION direction;
        const char* found;
        int first_deleted;
        int last_deleted;
        const char* found_then; // where the rows stand then
        const char* found_after_undo;
    } cases[] = {
        {"light[", YAV_FIND_DOWN, "2", 2, 2, "23-", "34"}, {"light[", YAV_FIND_DOWN, "23", 2, 3, "2-", "4-"},
        {"light[", YAV_FIND_DOWN, "23", 0, 0, "3-", "4-"}, {"light[", YAV_FIND_DOWN, "23", 4, 4, "-", "4-"},
        {"light[", YAV_FIND_UP, "43", 3, 3, "2-", "2-"},   {"light[", YAV_FIND_UP, "43", 0, 0, "1-", "2-"},
        {"t", YAV_FIND_UP, "43210", 0, 0, "-", "-"},       {"t", YAV_FIND_DOWN, "0", 0, 0, "0123", "12"},
        {"walk", YAV_FIND_DOWN, "5", 5, 5, "-", "-"},
    };
    for (const auto& row : cases) {
        for (const bool is_undone : {false, true}) {
            const std::string name = std::string(row.text) + row.found + std::to_string(row.first_deleted);
            // Without this the case would go on from where the one before it stopped.
            options.match.reset();
            EXPECT_EQ(find(row.text, static_cast<int>(strlen(row.found)), row.direction), row.found) << name;
            {
                const BREQ_ACTION_GUARD guard(&manager);
                manager.delete_node(row.first_deleted, row.last_deleted);
            }
            if (is_undone) manager.on_edit_undo();
            const std::string expected = is_undone ? row.found_after_undo : row.found_then;
            EXPECT_EQ(find(row.text, static_cast<int>(expected.size()), row.direction), expected) << name;
            // Brings the rows back for the next run, which counts on the full list.
            if (!is_undone) manager.on_edit_undo();
        }
    }
    // A copy above its signal.
    window.tab = {BREQ_WINDOW::TAB_DATA};
    options.match.reset();
    {
        const BREQ_ACTION_GUARD guard(&manager);
        manager.copy_before_node(5, 5, 5, false);
    }
    // "walk" now stands in rows 5 and 6, and the copy in row 5 is found. Once that is deleted, the
    // signal moves up into row 5 and must still be found, though a match was just there.
    EXPECT_EQ(find("walk", 1), "5");
    {
        const BREQ_ACTION_GUARD guard(&manager);
        manager.delete_node(5, 5);
    }
    EXPECT_EQ(find("walk", 2), "5-");
    window.tab = {BREQ_WINDOW::TAB_SETUP};
    messages.take_ids();
    // It began at the start.
    EXPECT_EQ(find("request", 1), "0");
    {
        const BREQ_ACTION_GUARD guard(&manager);
        manager.delete_node(0, 0);
    }
    // The deleted match was in row 0, so this search covers the whole list and reports a miss
    // without asking to begin again.
    EXPECT_EQ(find("request", 1), "-");
    EXPECT_EQ(messages.take_ids(), std::vector{NOT_FOUND});
}

TEST_F(BREQ_FIND, keeps_to_what_is_searched) {
    answer(MSG_PROMPT::MSG_VALUE_NO);
    options.find_in = YAV_FIND_BUS_NAMES;
    EXPECT_EQ(find("light", 2), "1-");
    options.find_in = YAV_FIND_NODE_NAMES;
    EXPECT_EQ(find("light", 1), "2");
    // A hidden node is no target, even if its name matches.
    window.hidden_nodes = {"request"};
    EXPECT_EQ(find("request", 1), "-");
    manager.close_document();
    EXPECT_EQ(find("light", 1), "-");
}

TEST_F(BREQ_FIND, the_dialog_searches_until_it_is_closed) {
    answer(MSG_PROMPT::MSG_VALUE_NO);
    options.text = "walk";
    options.match = {3};
    BREQ_FIND_DLG dialog(nullptr, BREQ_FIND_DLG::NODE_LIST, options, source);
    EXPECT_EQ(dialog.get_options().match->target, 3); // until something is searched
    dialog.show();
    type(dialog, "text", "LIGHT");
    // The match handed in was row 3, but new text begins at the start: two searches give rows 1
    // and 2.
    click(dialog, "find_next");
    click(dialog, "find_next");
    EXPECT_EQ(revealed, 2);
    EXPECT_EQ(dialog.get_options().text, "LIGHT");
    EXPECT_EQ(dialog.get_options().match->target, 2);
    click(dialog, "match_case");
    // With case respected "LIGHT" is nowhere, and a miss clears the match.
    click(dialog, "find_next");
    EXPECT_FALSE(dialog.get_options().match);
    messages.take_ids();
    click(dialog, "regular_expressions");
    // An open bracket is plain text in the searches above, but no valid regular expression. The
    // dialog reports it and stays open.
    type(dialog, "text", "light[");
    click(dialog, "find_next");
    EXPECT_EQ(messages.take_ids(), std::vector{breq_msg_obreq_invalid_regular_expression.get_id()});
    EXPECT_TRUE(dialog.isVisible());

    auto* all = field<QCheckBox>(dialog, "all");
    EXPECT_TRUE(all->isChecked());
    // While "all" is checked its parts are too, so these clicks uncheck them one after the other.
    // With none left there is nothing to search in, and the button is disabled.
    click(dialog, "bus_names");
    EXPECT_FALSE(all->isChecked());
    click(dialog, "node_names");
    EXPECT_FALSE(field<QPushButton>(dialog, "find_next")->isEnabled());
    all->click();
    EXPECT_TRUE(field<QCheckBox>(dialog, "bus_names")->isChecked());
    type(dialog, "text", "");
    EXPECT_FALSE(field<QPushButton>(dialog, "find_next")->isEnabled());
}

using BREQ_FIND_BOXES = CONDITION_FIXTURE;

TEST_F(BREQ_FIND_BOXES, a_search_of_boxes_begins_at_the_selected_one) {
    ANSWERING_DISPLAY messages;
    messages.answers[START_REACHED] = messages.answers[END_REACHED] = MSG_PROMPT::MSG_VALUE_NO;
    struct VIEW : TEST_VIEW {
        // Selects the found box alone, as the selection is where the next search begins.
        void reveal_object(BREQ_OBJECT* object) override {
            for (BREQ_OBJECT* other : object->get_array()->get_objects())
                other->set_selected(other == object);
        }
    } view;
    objects.set_view(&view);
    add("Bus", {node("a1"), node("a2")});
    // Placed well below the bus, so that it comes after the two boxes in it.
    node("a3")->set_position({0, 1000});

    BREQ_FIND_OPTIONS options;
    options.text = "a";
    options.find_in = YAV_FIND_NODE_NAMES;
    const auto find = [&](YAV_FIND_DIRECTION direction) {
        options.direction = direction;
        // The match is taken from the selection before each search, so nothing is carried over
        // from the search before.
        options.match = breq_get_selected_box_match(objects, direction);
        const bool is_found = breq_find_next([&] { return breq_make_box_find_targets(objects); }, &options);
        return is_found ? objects.get_first_selected_object()->get_name() : QString("-");
    };
    for (const char* name : {"a1", "a2", "a3", "-"})
        EXPECT_EQ(find(YAV_FIND_DOWN), name);
    // The miss left "a3" selected, so the way up begins with "a2".
    for (const char* name : {"a2", "a1", "-"})
        EXPECT_EQ(find(YAV_FIND_UP), name);
    // The view is local and would be gone while the fixture's objects still point at it.
    objects.set_view(nullptr);
}

} // namespace
