/*
 * Checks that trigger links between instances agree at both ends: an instance whose input takes
 * another as its source is listed by that other's output, and the reverse. A test changes one end
 * inside edit(), which makes one undoable step in that instance's history, and then compares
 * links(), a one-line picture of all instances, with the expected text. From there the tests go on
 * to undo and redo, renaming, removal, saving and reopening, and old acquisitions. Instances are
 * addressed by row, and rows move down when an instance is removed. The last test mixes such
 * operations at random and checks the same agreement after each.
 */
#include "editing_fixture.h"

#include "mvr_xml.h"

#include <functional>
#include <random>

namespace {

// Three instances, a to c, with one node each.
class TRIGGER_IN_OUT : public EDITING {
protected:
    // Adding the node is an undoable step, so each history starts with it. Tests that undo a link
    // and then once more end with no rows, and those that undo everything have to redo one step to
    // get the node back.
    TRIGGER_IN_OUT() {
        instance().rename("a");
        tx->create_wendrak_instance("b");
        tx->create_wendrak_instance("c");
        for (int row = 0; row < 3; ++row)
            add_nodes({"n"}, row);
    }

    // Looked up anew through trigger(row) on each call, so both helpers go on working after
    // reopen() and after a removal has shifted the rows.
    MVR_TX_TRIGGER_IN_INTERFACE& in(int row) { return *trigger(row).get_trigger_in(); }
    MVR_TX_TRIGGER_OUT_INTERFACE& out(int row) { return *trigger(row).get_trigger_out(); }
    // Links the input of this row to the output of the named instance. All three calls share one
    // edit, so a single undo takes the link back. If the input was off, the other instance is only
    // touched by the last call, as naming a source for an input that is off asks nothing of it.
    void listen(int row, const char* name) {
        edit(row, [&] {
            in(row).set_source_selected(MVR_TRIG_IO_TYPE_INSTANCE);
            in(row).set_instance_name(name);
            in(row).set_enabled(true);
        });
    }
    // Makes the same kind of link from the output side. It needs no set_enabled(), since selecting
    // a source switches an output on. Several names are separated by commas, as in "b,c".
    void drive(int row, const char* names) {
        edit(row, [&] {
            out(row).set_source_selected(MVR_TRIG_IO_TYPE_INSTANCE, true);
            out(row).set_instance_name(names);
        });
    }
    // All that the panel of the trigger output tells.
    std::string show_output(int row = 0) {
        // Gives for example "on pin instance [b]". An output can have several sources selected at
        // once, and the names in brackets are shown even if the output is off or its instance
        // source is not selected, which is how the tests see what it remembers.
        return std::string(out(row).is_enabled() ? "on" : "off") +
               (out(row).is_source_selected(MVR_TRIG_IO_TYPE_PIN) ? " pin" : "") +
               (out(row).is_source_selected(MVR_TRIG_IO_TYPE_INSTANCE) ? " instance" : "") + " [" +
               out(row).get_instance_tooltip() + "]";
    }
    // Who drives whom, as all instances see it.
    std::string links() {
        // Each instance adds "name<source>listeners " with a space at the end. If b listens to a,
        // the result is "a<>b b<a> c<> ". With two listeners the tooltip has one name on each
        // line, hence the "\n" in expected texts.
        std::string result;
        for (int row = 0; row < tx->get_num_instances(); ++row) {
            // An input that is off, or has a pin or node as its source, counts as no link even if
            // it still has an instance name. The output below is judged in the same way.
            const char* source =
                in(row).get_source_selected() == MVR_TRIG_IO_TYPE_INSTANCE && in(row).is_enabled()
                    ? in(row).get_instance_name()
                    : "";
            const char* listeners =
                out(row).is_source_selected(MVR_TRIG_IO_TYPE_INSTANCE) && out(row).is_enabled()
                    ? out(row).get_instance_tooltip()
                    : "";
            result += std::string(instance(row).get_name(false)) + "<" + source + ">" + listeners + " ";
        }
        return result;
    }
};

TEST_P(TRIGGER_IN_OUT, StartsWithTheDefaults) {
    EXPECT_FALSE(in(0).is_enabled());
    EXPECT_EQ(in(0).get_source_selected(), MVR_TRIG_IO_TYPE_NODE);
    EXPECT_EQ(text(in(0).get_pin_name()), "");
    EXPECT_EQ(in(0).get_condition(), MVR_CTYPE_HIGH);
    EXPECT_EQ(out(0).get_condition(), MVR_CTYPE_ACTIVE_HIGH);
    EXPECT_EQ(out(0).get_ruv_event_index(), 0);
    // The pin names are made from the instance name when the pin source is selected; until then
    // the name of the input pin is empty.
    edit([&] {
        in(0).set_source_selected(MVR_TRIG_IO_TYPE_PIN);
        out(0).set_source_selected(MVR_TRIG_IO_TYPE_PIN, true);
    });
    EXPECT_EQ(text(in(0).get_pin_name()), "auto_wdk_trigger_in_a");
    EXPECT_EQ(text(out(0).get_pin_name()), "auto_wdk_trigger_out_a");
    EXPECT_TRUE(out(0).is_enabled());
    // An output is on as long as something is selected for it, so deselecting its last source
    // switches it off.
    edit([&] { out(0).set_source_selected(MVR_TRIG_IO_TYPE_PIN, false); });
    EXPECT_FALSE(out(0).is_enabled()) << "it drives nothing any more";
}

TEST_P(TRIGGER_IN_OUT, LinksBothInstances) {
    // Saving first clears the modified state, so that the check below proves that a was changed by
    // the edit in b.
    save();
    listen(1, "a");
    EXPECT_EQ(links(), "a<>b b<a> c<> ");
    EXPECT_TRUE(instance(0).is_modified());
    listen(2, "a");
    EXPECT_EQ(links(), "a<>b\nc b<a> c<a> ");
    // With more than one listener the instance name is only a hint for the user, which is why
    // links() reads the tooltip instead.
    EXPECT_EQ(text(out(0).get_instance_name()), "Multi-instances (shown in tooltip)");
    listen(2, "a"); // listed once
    EXPECT_EQ(links(), "a<>b\nc b<a> c<a> ");
    // An input has one source, so b moves from a to c: a keeps only c as a listener, and c now
    // both listens to a and drives b.
    listen(1, "c");
    EXPECT_EQ(links(), "a<>c b<c> c<a>b ");
    // Each history takes back its own links alone.
    EXPECT_TRUE(instance(1).undo());
    EXPECT_EQ(links(), "a<>b\nc b<a> c<a> ");
    // This undoes the first link of b. The link of c stays, although it was made later and also
    // changed a, because it belongs to the history of instance 2.
    EXPECT_TRUE(instance(1).undo());
    EXPECT_EQ(links(), "a<>c b<> c<a> ");
    // Switching the output off ends the link for its listener too: the input of c goes off with
    // it.
    edit([&] { out(0).set_enabled(false); });
    EXPECT_FALSE(in(2).is_enabled());
    // Naming both targets from the output side restores the same links that two calls of listen()
    // made from the input side.
    edit([&] {
        out(0).set_source_selected(MVR_TRIG_IO_TYPE_INSTANCE, true);
        out(0).set_instance_name("b,c");
    });
    EXPECT_EQ(links(), "a<>b\nc b<a> c<a> ");
}

TEST_P(TRIGGER_IN_OUT, ANodeOfTheFirstGenerationMayBeTheOtherEndOfALink) {
    if (!is_gen1()) GTEST_SKIP() << "it is a signal of the design";
    // Here the link is written as a node name, the instance name followed by "|trigger_out" or
    // "|trigger_in". The node for the output is set while that output is still off, so at first
    // only the link from b appears.
    edit([&] {
        signal_set().set_trigger_in_enabled(true);
        signal_set().set_trigger_in_node("b|trigger_out", false);
        signal_set().set_trigger_out_node("c|trigger_in");
    });
    EXPECT_EQ(links(), "a<b> b<>a c<> ");
    edit([&] { signal_set().set_trigger_out_enabled(true); });
    EXPECT_EQ(links(), "a<b>c b<>a c<a> ");
    // No instance is called x, so these are plain nodes: both links end, and the input shows the
    // full text as its node name. One undo brings both links back, as both changes are in one
    // edit.
    edit([&] {
        signal_set().set_trigger_in_node("x|trigger_out", false);
        signal_set().set_trigger_out_node("x|trigger_in");
    });
    EXPECT_EQ(links(), "a<> b<> c<> ");
    EXPECT_EQ(text(in(0).get_node_name()), "x|trigger_out");
    EXPECT_TRUE(instance().undo());
    EXPECT_EQ(links(), "a<b>c b<>a c<a> ");
}

TEST_P(TRIGGER_IN_OUT, AnInputThatIsOffAsksNothingOfOthers) {
    save();
    // The source and the name are set but the input stays off, so b must not be modified. Only
    // enabling the input switches the output of b on, and changing to a pin switches it off again.
    edit([&] {
        in(0).set_source_selected(MVR_TRIG_IO_TYPE_INSTANCE);
        in(0).set_instance_name("b");
    });
    EXPECT_FALSE(instance(1).is_modified());
    edit([&] { in(0).set_enabled(true); });
    EXPECT_TRUE(out(1).is_enabled());
    edit([&] { in(0).set_source_selected(MVR_TRIG_IO_TYPE_PIN); });
    EXPECT_FALSE(out(1).is_enabled());
}

// Committing it as a change would cost the data that it shows.
TEST_P(TRIGGER_IN_OUT, ALinkThatWasTakenBackLeavesTheOtherInstanceAlone) {
    tx->set_gui_logging(false);
    MVR_DATA_LOG* log = tx->create_new_log(0);
    log->simulate_run();
    save();
    listen(1, "a");
    EXPECT_TRUE(instance(0).is_modified());
    // Moving b from a to c takes back what the first link asked of a. As a is then just as it was
    // saved, it must not count as modified, and the save that follows must leave its acquisition
    // in place.
    edit(1, [&] { in(1).set_instance_name("c"); });
    EXPECT_FALSE(instance(0).is_modified());
    save();
    EXPECT_EQ(tx->get_log_at(0, false), log);
}

TEST_P(TRIGGER_IN_OUT, OneUndoTakesBackBothSides) {
    const std::string before = links();
    listen(1, "a");
    EXPECT_TRUE(instance(1).undo());
    EXPECT_EQ(links(), before);
    EXPECT_TRUE(instance(1).redo());
    EXPECT_EQ(links(), "a<>b b<a> c<> ");
}

TEST_P(TRIGGER_IN_OUT, NoOutputStaysOnForUndoneLinks) {
    save();
    // What the user of a may do between the two links: nothing, select a pin as well, switch the
    // output off, or deselect the instances. Each runs in an edit of its own, so it is a separate
    // step in the history of a.
    const std::function<void()> own_edits[] = {
        [] {},
        [&] { edit([&] { out(0).set_source_selected(MVR_TRIG_IO_TYPE_PIN, true); }); },
        [&] { edit([&] { out(0).set_enabled(false); }); },
        [&] { edit([&] { out(0).set_source_selected(MVR_TRIG_IO_TYPE_INSTANCE, false); }); },
    };
    for (const auto& own_edit : own_edits) {
        listen(1, "a");
        own_edit();
        listen(2, "a");
        // The order matters: a undoes its own step after the link of b is gone but while that of c
        // is still there. Going back to what a had before that step must not bring back an output
        // that is on for b.
        for (const int row : {1, 0, 2})
            while (instance(row).undo()) {
            }
        // The nodes of the fixture are committed, but their steps are there still.
        for (const int row : {0, 1, 2})
            instance(row).redo();
        // The message is the index of the own edit that failed, 0 to 3.
        EXPECT_FALSE(out(0).is_enabled()) << &own_edit - own_edits;
        EXPECT_FALSE(tx->is_modified()) << &own_edit - own_edits;
    }
}

TEST_P(TRIGGER_IN_OUT, AnOutputThatIsOffRemembersWhomItDrove) {
    drive(0, "b");
    edit([&] { out(0).set_enabled(false); });
    save();
    const std::string off = "off instance [b]";
    EXPECT_EQ(show_output(), off);

    // The input of b still names a, so enabling it is enough to restore the link, and a is
    // switched on from the other side. Undoing it in b returns a to the remembered state.
    edit(1, [&] { in(1).set_enabled(true); });
    EXPECT_EQ(links(), "a<>b b<a> c<> ");
    EXPECT_TRUE(instance(1).undo());
    EXPECT_EQ(show_output(), off);

    // Selecting a pin switches the whole output on, and with it the instance that was still
    // selected, so b listens again without being edited.
    edit([&] { out(0).set_source_selected(MVR_TRIG_IO_TYPE_PIN, true); });
    EXPECT_EQ(show_output(), "on pin instance [b]");
    EXPECT_EQ(links(), "a<>b b<a> c<> ") << "it drives all that is selected";
    EXPECT_TRUE(instance().undo());
    EXPECT_EQ(show_output(), off);

    // Naming another instance also switches the output on, and c takes the place of b as the only
    // listener.
    edit([&] { out(0).set_instance_name("c"); });
    EXPECT_EQ(links(), "a<>c b<> c<a> ");
    EXPECT_TRUE(instance().undo());
    EXPECT_EQ(show_output(), off);
    EXPECT_FALSE(tx->is_modified());

    edit([&] { out(0).set_enabled(true); });
    EXPECT_EQ(links(), "a<>b b<a> c<> ");
}

TEST_P(TRIGGER_IN_OUT, AnInstanceNamedInAStepOfItsOwnIsUndoneAlone) {
    edit([&] { out(0).set_source_selected(MVR_TRIG_IO_TYPE_INSTANCE, true); });
    EXPECT_EQ(show_output(), "on instance []");
    // The output was already on with an empty list, so undoing this step must go back to just that
    // and not to an output that is off.
    edit([&] { out(0).set_instance_name("b"); });
    EXPECT_EQ(show_output(), "on instance [b]");
    EXPECT_TRUE(instance().undo());
    EXPECT_EQ(show_output(), "on instance []");
    EXPECT_FALSE(in(1).is_enabled());
}

TEST_P(TRIGGER_IN_OUT, AnInputThatGoesLeavesTheOutputOffOrWithItsOtherTargets) {
    drive(0, "b");
    // Disabling the only listener deselects the instance source and switches the output off, but
    // the name stays. It is forgotten once the input changes to another source, as the next step
    // shows.
    edit(1, [&] { in(1).set_enabled(false); });
    EXPECT_EQ(show_output(), "off [b]");
    edit(1, [&] { in(1).set_source_selected(MVR_TRIG_IO_TYPE_PIN); });
    EXPECT_EQ(show_output(), "off []");
    EXPECT_TRUE(instance(1).undo());
    EXPECT_TRUE(instance(1).undo());
    EXPECT_EQ(show_output(), "on instance [b]");
    // With a pin selected too, losing the listener deselects only the instance source, and the
    // output stays on for the pin.
    edit([&] { out(0).set_source_selected(MVR_TRIG_IO_TYPE_PIN, true); });
    edit(1, [&] { in(1).set_enabled(false); });
    EXPECT_EQ(show_output(), "on pin [b]");
}

TEST_P(TRIGGER_IN_OUT, ANameMayHaveAComma) {
    EXPECT_TRUE(instance(1).rename("rx, tx"));
    listen(1, "a");
    EXPECT_EQ(links(), "a<>rx, tx rx, tx<a> c<> ");
    listen(2, "a");
    EXPECT_EQ(links(), "a<>rx, tx\nc rx, tx<a> c<a> ");
    save();
    reopen();
    EXPECT_EQ(links(), "a<>rx, tx\nc rx, tx<a> c<a> ");
    // The node in the signal set names one listener, the first, though c listens as well. The
    // comma is part of the instance name here.
    EXPECT_STREQ(trigger().get_data_trigger()->get_signal_set()->get_trigger_out_node(), "rx, tx|trigger_in");
    edit([&] { out(0).set_enabled(false); });
    EXPECT_EQ(links(), "a<> rx, tx<> c<> ");
    edit([&] {
        // The same character also separates names, as in "b,c", but a text that is the name of an
        // existing instance has to reach that one instance.
        out(0).set_source_selected(MVR_TRIG_IO_TYPE_INSTANCE, true);
        out(0).set_instance_name("rx, tx");
    });
    EXPECT_EQ(links(), "a<>rx, tx rx, tx<a> c<> ");
}

TEST_P(TRIGGER_IN_OUT, LinksAreSavedOnBothSides) {
    listen(1, "a");
    listen(2, "a");
    save();
    // Reads the data that gets saved, not the editor: the input of b names the output of a, and
    // the output of a names b, the first of its two listeners.
    const auto set = [&](int row) { return trigger(row).get_data_trigger()->get_signal_set(); };
    EXPECT_EQ(text(set(1)->get_trigger_in_node()), "a|trigger_out");
    EXPECT_EQ(text(set(0)->get_trigger_out_node()), "b|trigger_in");
    // The saved side has the defaults too.
    xercesc::DOMElement* saved =
        mvr_xml_find_child_element(set(1)->get_presentation_dom_node(), "trigger_in_editor");
    // The test never set a condition, so the attribute can only come from the default.
    EXPECT_EQ(mvr_xml_get_attribute(saved, "bit_condition"), "high");
    const std::string before = links();
    reopen();
    EXPECT_EQ(links(), before);
}

TEST_P(TRIGGER_IN_OUT, LinksFollowANewName) {
    listen(1, "a");
    save();
    // Renaming is not a step in the history. The undo in instance 1 below therefore takes back the
    // link and then the node, while the names x and y stay.
    EXPECT_TRUE(instance(0).rename("x"));
    EXPECT_EQ(links(), "x<>b b<x> c<> ");
    EXPECT_TRUE(instance(1).rename("y"));
    EXPECT_EQ(links(), "x<>y y<x> c<> ");
    EXPECT_TRUE(instance(1).undo()); // the history goes on, with the new names
    EXPECT_EQ(links(), "x<> y<> c<> ");
    EXPECT_TRUE(instance(1).undo());
    EXPECT_EQ(rows(trigger(1)), "");
    while (instance(1).redo()) {
    }
    EXPECT_EQ(links(), "x<>y y<x> c<> ");
    save();
    reopen();
    EXPECT_EQ(links(), "x<>y y<x> c<> ");
    listen(2, "x");
    EXPECT_EQ(links(), "x<>y\nc y<x> c<x> ");
}

TEST_P(TRIGGER_IN_OUT, LinksEndWithAnInstance) {
    listen(1, "a");
    listen(2, "a");
    // With b gone its link is dropped from the list of a, and c moves up to row 1. After a is
    // removed too, c is row 0, so the calls below that use row 0 mean c.
    EXPECT_TRUE(tx->remove_wendrak_instance(1));
    EXPECT_EQ(links(), "a<>c c<a> ");
    EXPECT_TRUE(tx->remove_wendrak_instance(0));
    EXPECT_EQ(links(), "c<> ");
    EXPECT_EQ(text(in(0).get_instance_name()), "");
    EXPECT_TRUE(instance(0).undo()); // the link that is no more
    EXPECT_TRUE(instance(0).undo());
    EXPECT_EQ(rows(trigger(0)), "");
    // The first redo brings back the node and the second the step that had made the link. As its
    // other end no longer exists, that step must succeed without linking anything.
    EXPECT_TRUE(instance(0).redo());
    EXPECT_TRUE(instance(0).redo());
    EXPECT_EQ(links(), "c<> ");
    save();
}

// Its settings are those of that time, but the other instances have gone on.
TEST_P(TRIGGER_IN_OUT, LinksOfAnOldAcquisitionFollowThePresentOnes) {
    tx->set_gui_logging(true);
    listen(0, "c");
    MVR_DATA_LOG* log = tx->create_new_log(0);
    const std::string set_name = log->get_signal_set()->get_name();
    const std::string trigger_name = log->get_trigger()->get_name();
    const std::string log_name = log->get_name();
    log->simulate_run();
    // After the acquisition a stops listening to c, and b starts listening to a. Neither change is
    // part of the settings that the acquisition was made with.
    edit(0, [&] { in(0).set_enabled(false); });
    listen(1, "a");
    save();
    const auto show = [&] {
        return tx->set_active(0, set_name.c_str(), trigger_name.c_str(), log_name.c_str());
    };
    // Showing the acquisition restores the input of a from that time, so c has to list a again.
    // The link from b is newer than the acquisition and is kept.
    EXPECT_TRUE(show());
    EXPECT_EQ(links(), "a<c>b b<a> c<>a ");
    // Two names may change places.
    EXPECT_TRUE(instance(2).rename("x"));
    EXPECT_FALSE(instance(0).is_modified()) << "another signal set";
    // The acquisition was made with a source called c, which is called x by now, while b has taken
    // the name c. The old input must follow the instance and not the name, so a listens to x.
    EXPECT_TRUE(instance(1).rename("c"));
    EXPECT_TRUE(show());
    EXPECT_EQ(links(), "a<x>c c<a> x<>a ");
    // The instance that the old input meant is removed and its name given to another one. The
    // input must end up without a source and not attach itself to the new x.
    EXPECT_TRUE(tx->remove_wendrak_instance(2));
    EXPECT_TRUE(instance(1).rename("x"));
    EXPECT_TRUE(show());
    EXPECT_EQ(links(), "a<>x x<a> ") << "one that has the name of the other now";
}

// Only what its own user changed stays as another setup.
TEST_P(TRIGGER_IN_OUT, ALookAtAnOldAcquisitionAddsNothingForTheLinksOfOthers) {
    tx->set_gui_logging(true);
    MVR_DATA_LOG* logs[2][2];
    for (int row = 0; row < 2; ++row)
        for (MVR_DATA_LOG*& log : logs[row]) {
            // The first acquisition of each instance gets a depth of 64 and the second 128, so
            // that the two have different settings.
            edit(row, [&] { signal_set(row).set_sample_depth(&log == logs[row] ? 64 : 128); });
            log = tx->create_new_log(row);
            log->simulate_run();
        }
    save();
    listen(1, "a");
    // Shows both acquisitions in turn, twice, and returns the number of signal sets afterwards.
    // Had each switch added a setup for the link, the count would grow.
    const auto look = [&](int row) {
        for (const int i : {0, 1, 0, 1}) {
            const MVR_DATA_LOG& log = *logs[row][i];
            EXPECT_TRUE(tx->set_active(row, log.get_signal_set()->get_name(), log.get_trigger()->get_name(),
                                       log.get_name()));
            EXPECT_FALSE(instance(0).is_modified()) << "asks for a compilation";
            if (row == 0) save();
        }
        return instance(row).get_data_instance()->get_num_signal_sets();
    };
    // The link of b reached both setups of a, but in a itself nothing was edited by its user, so
    // there are still only two.
    EXPECT_EQ(look(0), 2);
    EXPECT_TRUE(logs[0][0]->get_signal_set()->is_trigger_out_enabled());
    EXPECT_EQ(links(), "a<>b b<a> c<> ");
    // The user of b did make the link, so it is kept as a third setup next to those of the two
    // acquisitions. The assertion stops the test before index 2 is read if it is not there.
    ASSERT_EQ(look(1), 3);
    const MVR_DATA_SIGNAL_SET& linked = *instance(1).get_data_instance()->get_signal_set_at(2);
    EXPECT_EQ(text(linked.get_trigger_in_node()), "a|trigger_out");
}

TEST_P(TRIGGER_IN_OUT, ReadsTheModelWhereNothingIsSaved) {
    listen(1, "a");
    save();
    MVR_DATA_TRIGGER* data_trigger = trigger().get_data_trigger();
    MVR_DATA_SIGNAL_SET* set = data_trigger->get_signal_set();
    for (const char* saved : {"trigger_in_editor", "trigger_out_editor"})
        mvr_xml_release(mvr_xml_find_child_element(set->get_presentation_dom_node(), saved));
    const std::string set_name = set->get_name();
    const std::string trigger_name = data_trigger->get_name();
    // Activating the same signal set and trigger without an acquisition makes the editor read them
    // again, now from what the test has put into the data.
    const auto reload = [&] { tx->set_active(0, set_name.c_str(), trigger_name.c_str(), nullptr); };
    set->enable_trigger_in(true);
    set->enable_trigger_out(true);
    data_trigger->set_trigger_in(MVR_CTYPE_FALLING_EDGE, false);

    set->set_trigger_in_pin("pin");
    set->set_trigger_out_node("b|trigger_in");
    reload();
    EXPECT_EQ(in(0).get_source_selected(), MVR_TRIG_IO_TYPE_PIN);
    EXPECT_EQ(text(in(0).get_pin_name()), "pin");
    EXPECT_EQ(in(0).get_condition(), MVR_CTYPE_FALLING_EDGE);
    EXPECT_EQ(text(out(0).get_instance_name()), "b");

    // A node ending in "|trigger_out" that starts with the name of an instance is read as a link.
    // The next one, "x|counter", is an ordinary node, and its tap type makes it a post-fitting
    // one.
    set->set_trigger_in_node("b|trigger_out", MVR_MTYPE_CLASSIC_TAP);
    reload();
    EXPECT_EQ(text(in(0).get_instance_name()), "b");
    set->set_trigger_in_node("x|counter", MVR_MTYPE_PROBEONLY_TAP);
    reload();
    EXPECT_EQ(in(0).get_source_selected(), MVR_TRIG_IO_TYPE_NODE);
    EXPECT_EQ(text(in(0).get_node_name()), "x|counter");
    EXPECT_TRUE(in(0).is_node_post_fitting());
    // Reading the settings is not an edit, so it leaves nothing to undo.
    EXPECT_FALSE(instance().is_undo_available());
}

TEST_P(TRIGGER_IN_OUT, ConditionsOfATextSessionWaitForBeingUsed) {
    // The session is closed before its file is replaced. The temporary stream is closed at the end
    // of the statement, so the text is complete on disk when open() reads it.
    close();
    std::ofstream(path)
        << "\xEF\xBB\xBF[@\\Wdk=1.0]\n[SIGNAL]\na=0\n[ACQ=\"Kettric ELA\"]\nti=\"F\"\nto=\"L\"\n";
    open();
    // The file gives conditions but switches neither trigger on. They must still be read and must
    // survive a save in which nothing uses them.
    EXPECT_EQ(in(0).get_condition(), MVR_CTYPE_FALLING_EDGE);
    EXPECT_EQ(out(0).get_condition(), MVR_CTYPE_ACTIVE_LOW);
    save_and_reopen();
    EXPECT_EQ(in(0).get_condition(), MVR_CTYPE_FALLING_EDGE);
    EXPECT_EQ(out(0).get_condition(), MVR_CTYPE_ACTIVE_LOW);
}

// Whatever is edited, undone, renamed and saved in whichever instance: both sides of a link agree, undo and
// redo take back one another, and the file has what is shown. In the end all edits can be undone, in any
// order.
TEST_P(TRIGGER_IN_OUT, BothSidesAlwaysAgree) {
    // A fixed seed gives the same sequence on each run, so a failure can be repeated from the
    // round and step in the trace.
    std::minstd_rand random(1);
    const auto pick = [&](int count) { return static_cast<int>(random() % count); };
    const auto kind = [&] { return static_cast<MVR_DATA_TRIGGER_IN_OUT_SOURCE_TYPE>(pick(3)); };
    // Covers more than links(): also the sources, names and states of ends that are off, so that
    // undo and redo are compared on what is remembered as well.
    const auto show = [&] {
        std::string text;
        for (int row = 0; row < 3; ++row)
            text += std::to_string(in(row).is_enabled()) + std::to_string(in(row).get_source_selected()) +
                    in(row).get_instance_name() + " " + show_output(row) + "; ";
        return text;
    };
    const auto check = [&] {
        for (int a = 0; a < 3; ++a)
            for (int b = 0; b < 3; ++b) {
                const bool is_driving =
                    out(b).is_enabled() && out(b).is_source_selected(MVR_TRIG_IO_TYPE_INSTANCE);
                // Line breaks around both the list and the name make only whole lines match.
                // Otherwise a name such as "i1" would be found in a list that has just "i12".
                const std::string listeners =
                    "\n" + (is_driving ? text(out(b).get_instance_tooltip()) : "") + "\n";
                const bool is_listed =
                    listeners.find("\n" + text(instance(a).get_name(false)) + "\n") != std::string::npos;
                const bool is_listening =
                    in(a).is_enabled() && in(a).get_source_selected() == MVR_TRIG_IO_TYPE_INSTANCE &&
                    text(in(a).get_instance_name()) == text(instance(b).get_name(false));
                ASSERT_EQ(is_listed, is_listening) << a << " " << b << ": " << links();
            }
    };
    // Counts on through all rounds, so that no new name is given twice.
    int names = 0;
    for (int round = 0; round < 60; ++round) {
        save();
        reopen(); // without history
        const std::string initial = show();
        bool is_renamed = false;
        for (int i = 0; i < 50; ++i) {
            const int row = pick(3);
            const std::string other = instance(pick(3)).get_name(false);
            // 0 to 6 pick one of the edits, 7 and 8 undo, 9 redoes, 10 commits and 11 renames, but
            // only about one time in nine.
            const int choice = pick(12);
            SCOPED_TRACE(std::to_string(round) + " " + std::to_string(i) + ": " + std::to_string(choice) +
                         " " + std::to_string(row) + " " + other + " after " + show());
            const std::string before = show();
            const std::function<void()> edits[] = {
                [&] {
                    in(row).set_source_selected(MVR_TRIG_IO_TYPE_INSTANCE);
                    in(row).set_instance_name(other.c_str());
                    in(row).set_enabled(true);
                },
                [&] { in(row).set_enabled(pick(2)); },
                [&] { out(row).set_enabled(pick(2)); },
                [&] { in(row).set_source_selected(kind()); },
                [&] { out(row).set_source_selected(kind(), pick(2)); },
                [&] {
                    out(row).set_source_selected(MVR_TRIG_IO_TYPE_INSTANCE, true);
                    out(row).set_instance_name(other.c_str());
                },
                [&] {
                    if (out(row).is_source_selected(MVR_TRIG_IO_TYPE_INSTANCE))
                        out(row).set_instance_name(other.c_str());
                },
            };
            if (choice < 7) {
                edit(row, [&] {
                    edits[choice]();
                    // Some change at least, so that there is something to undo.
                    trigger(row).set_trigger_position(static_cast<MVR_DATA_TRIGGER_POSITION>(
                        (trigger(row).get_trigger_position() + 1) % 3));
                });
                const std::string after = show();
                // This relies on the edit having made a step of its own, which the moved trigger
                // position ensures. Without it, undo would take back an older step and the
                // comparison would fail.
                ASSERT_TRUE(instance(row).undo());
                ASSERT_EQ(show(), before);
                ASSERT_TRUE(instance(row).redo());
                ASSERT_EQ(show(), after);
            } else if (choice < 9) {
                if (instance(row).undo() && pick(2)) {
                    ASSERT_TRUE(instance(row).redo());
                    ASSERT_EQ(show(), before);
                }
            } else if (choice == 9) {
                instance(row).redo();
            } else if (choice == 10) {
                // Committing one instance alone must not change what is shown in any of them.
                ASSERT_TRUE(tx->commit_instance(row));
                ASSERT_EQ(show(), before);
            } else if (pick(9) == 0) {
                is_renamed = instance(row).rename(("i" + std::to_string(++names)).c_str());
            }
            check();
            // A failed assertion in the lambda only returns from the lambda, so the test has to be
            // left here.
            if (HasFatalFailure()) return;
        }
        const std::string shown = show();
        save();
        ASSERT_EQ(show(), shown);
        // About half of the rounds pass their links on to the next one. The others undo everything
        // in a random order of instances; a row without any history left is simply picked in vain.
        if (pick(2)) continue;
        for (int row = pick(3); instance(0).is_undo_available() || instance(1).is_undo_available() ||
                                instance(2).is_undo_available();
             row = pick(3))
            instance(row).undo();
        // Undo does not take back names, so only a round without renaming can be compared with its
        // start.
        if (!is_renamed) {
            ASSERT_EQ(show(), initial) << round;
        }
    }
}

// TEST_P only defines the tests; they need this to get their parameter values and run.
FOR_BOTH_GENERATIONS(TRIGGER_IN_OUT);

} // namespace
