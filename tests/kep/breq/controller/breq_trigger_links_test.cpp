/*
 * Checks what happens to the trigger inputs of other instances when one instance's trigger output
 * is pointed at them. Choices that follow each other directly count as one: an input that was
 * merely passed over gets back what it had before, and undo takes the whole row back at once.
 * Other work in between, such as an edit, a save or a run, makes the choice so far final. The
 * tests state the outcome as one short text with a word for each instance's input.
 */
#include "controller_test.h"
#include "stand_in_panel.h"

namespace {

// Three instances, a to c, as the panel links them. The input of b has a pin.
class TRIGGER_LINKS : public CONTROLLER_TEST {
protected:
    // Ends with b current and listening to its pin, so sources() gives "- pin - ". The first test
    // also calls this by hand after each case, so it opens the document itself.
    void SetUp() override {
        open_demo();
        manager.rename_instance_set("a", manager.get_instance());
        for (const char* name : {"b", "c"}) {
            ASSERT_TRUE(manager.add_instance());
            manager.rename_instance_set(name, manager.get_instance());
        }
        manager.set_instance(1);
        manager.enable_trigger_in(true);
        manager.set_trigger_in_source(MVR_TRIG_IO_TYPE_PIN);
    }

    void tick(const char* output, bool on) {
        manager.set_instance(QString(output));
        manager.set_trigger_out_instance_selected(on);
    }
    // Ticking the output already links it to an instance, so going from a to c may pass b on the
    // way. That is the situation in which b has to get its pin back.
    void choose(const char* output, const char* input) {
        tick(output, true);
        manager.set_trigger_out_instance(input);
    }
    void save() { ASSERT_TRUE(manager.save_document(path("crossing.wdk").c_str())); }
    // What each input listens to.
    std::string sources() const {
        // One word for each row, in row order: the linked instance's name, "pin" for another
        // source, or "-" when the input is off. The last check wins, so a disabled input shows "-"
        // whatever its source is.
        std::string text;
        for (int row = 0; row < manager.get_num_instances(); ++row) {
            QString name;
            manager.get_trigger_in_instance_name(&name, row);
            if (manager.get_trigger_in_source(row) != MVR_TRIG_IO_TYPE_INSTANCE) name = "pin";
            if (!manager.is_trigger_in_enabled(row)) name = "-";
            text += name.toStdString() + " ";
        }
        return text;
    }

    STAND_IN_PANEL panel{&manager};
};

TEST_F(TRIGGER_LINKS, OnlyChoicesInARowLeaveThePassedOnesAsTheyWere) {
    const std::string former = sources();
    const auto switch_off_and_on = [&] {
        manager.enable_trigger_out(false);
        manager.enable_trigger_out(true);
    };
    const auto edit = [&] {
        manager.set_instance(QString("b"));
        manager.set_trigger_in_condition("Falling Edge");
    };
    const auto run = [&] {
        std::vector requests{panel.make_request(2)};
        manager.run(&requests);
    };
    const auto look_back = [&] { manager.set_active("signals", "walk", ""); };
    // In the first case b is taken and left again within one row of choices, so it has its pin
    // back: "- pin a ". With an edit in between, the link from a to b had become final. Moving on
    // to c then just switches b's input off: "- - a ".
    const struct {
        std::function<void()> edit;
        const char* sources;
    } cases[] = {
        {[&] { choose("a", "b"), choose("a", "c"); }, "- pin a "},
        {[&] { tick("a", true), tick("a", false); }, "- pin - "},
        {[&] { choose("a", "c"), tick("a", false), tick("a", true); }, "- pin a "},
        {[&] { choose("a", "c"), tick("a", false), tick("a", true), tick("a", false); }, "- pin - "},
        {[&] { choose("a", "c"), choose("b", "c"), choose("a", "b"), tick("b", false); }, "- a - "},
        {[&] { choose("c", "a"), choose("b", "a"), choose("c", "b"); }, "b c - "},
        {[&] { choose("a", "b"), switch_off_and_on(); }, "- a - "},
        // For good.
        {[&] { choose("a", "b"), edit(), choose("a", "c"); }, "- - a "},
        {[&] { choose("a", "b"), save(), choose("a", "c"); }, "- - a "},
        {[&] { choose("a", "b"), run(), choose("a", "c"); }, "- - a "},
        {[&] { tick("a", true), tick("a", false), look_back(), tick("a", true); }, "- a - "},
        {[&] { choose("a", "c"), tick("a", false), manager.remove_instance(2), tick("a", true); }, "- a "},
    };
    for (const auto& test : cases) {
        test.edit();
        // The pointer difference prints the index of the failing case.
        EXPECT_EQ(sources(), test.sources) << &test - cases;
        manager.close_document();
        std::filesystem::copy_file(std::filesystem::path(KETTRIC_DEMO) / "crossing.wdk", path("crossing.wdk"),
                                   std::filesystem::copy_options::overwrite_existing);
        SetUp();
        // Makes sure that the cases don't build on each other.
        EXPECT_EQ(sources(), former);
    }
}

TEST_F(TRIGGER_LINKS, ChoicesInARowAreOneStep) {
    const std::string former = sources();
    save();
    choose("a", "b");
    manager.set_trigger_out_instance("c");
    // One undo takes back both choices, b and c.
    manager.on_edit_undo();
    EXPECT_EQ(sources(), former);
    EXPECT_FALSE(window.is_modified);
    manager.on_edit_redo();
    EXPECT_EQ(sources(), "- pin a ");
    manager.on_edit_undo();

    // The panel may offer what was just undone.
    manager.set_instance(QString("b"));
    manager.set_trigger_in_instance("a");
    // The choice in b's panel changes nothing; b keeps its pin.
    EXPECT_EQ(sources(), former);
    manager.set_instance(QString("a"));

    // What is back where it was is no step, and the next choice takes back nothing else.
    manager.set_trigger_out_condition("Active Low");
    // On and off again leaves everything as it was, so no step may be recorded. If one were, the
    // first undo below would still be right, but the second would not reach the change of the
    // condition.
    tick("a", true);
    tick("a", false);
    choose("a", "c");
    manager.on_edit_undo();
    QString condition;
    manager.get_trigger_out_condition(&condition, -1);
    EXPECT_EQ(condition, "Active Low");
    // Takes back the condition, which was the first change since the save, so the document counts
    // as unmodified again.
    manager.on_edit_undo();
    EXPECT_FALSE(window.is_modified);
}

} // namespace
