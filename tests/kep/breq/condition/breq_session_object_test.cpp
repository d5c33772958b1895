/*
 * Takes drawn conditions, symbol tables and flow programs through a real session file and compares
 * what comes back. The tests draw boxes on the condition of the first trigger, save, open the file
 * in a new session and then look at the boxes again or at the expression text that the commit
 * produced. A saved session is replaced as a whole by reopening, so trigger() and condition() look
 * their objects up at each call. Changes to the trigger itself are bracketed by edit().
 */
#include "condition/breq_session_object.h"

#include "condition/breq_expression_error.h"
#include "condition/breq_object.h"
#include "condition/breq_state_machine_object.h"
#include "condition/breq_trigger_object.h"

#include <filesystem>
#include <fstream>
#include <functional>
#include <gtest/gtest.h>
#include <mvr_data_mnemonics.h>
#include <mvr_data_session.h>
#include <mvr_data_string_pair_vec.h>
#include <mvr_data_trigger.h>
#include <mvr_tx_instance.h>
#include <mvr_tx_session.h>
#include <mvr_tx_trigger.h>
#include <sstream>

namespace {

// A session in a file, with the signals a to d, edited through the transaction layer.
class BREQ_SESSION_OBJECT_TEST : public testing::Test {
protected:
    // The first open() succeeds although no file exists at the path yet. The signals a to d become
    // rows 0 to 3, which later tests address by number, and the advanced level type gives the
    // trigger the condition root that condition() returns.
    BREQ_SESSION_OBJECT_TEST() {
        std::string name = std::filesystem::temp_directory_path() / "breqXXXXXX";
        // mkdtemp() replaces the six X in place, so it needs a writable buffer and not the
        // constant text.
        folder = mkdtemp(name.data());
        open();
        edit([&] {
            for (const char* signal : {"a", "b", "c", "d"})
                trigger().append_node(signal, MVR_STYPE_REGISTER, MVR_MTYPE_CLASSIC_TAP, false);
            trigger().set_trigger_level_type(0, MVR_LTYPE_ADVANCED);
        });
        EXPECT_TRUE(session->save_session(path().c_str()));
    }
    // The session is closed and destroyed before its folder is deleted, so that it does not lose
    // its file while it is still open.
    ~BREQ_SESSION_OBJECT_TEST() override {
        session->close_session();
        session.reset();
        std::filesystem::remove_all(folder);
    }

    std::string path() const { return folder / "session.wdk"; }
    void open() {
        // The casts in condition() and in the flow program test are unchecked; they rely on a
        // session made with this object creating the BREQ types.
        session = std::make_unique<MVR_TX_SESSION>(new BREQ_SESSION_OBJECT);
        EXPECT_TRUE(session->open_session(path().c_str()));
    }
    // Changes the file's text on the way, if asked to.
    void save_and_reopen(const std::function<void(std::string*)>& change = {}) {
        EXPECT_TRUE(session->save_session(path().c_str()));
        session->close_session();
        if (change) {
            std::stringstream text;
            text << std::ifstream(path()).rdbuf();
            std::string changed = text.str();
            change(&changed);
            // The temporary stream is closed at the end of this statement, so the text is
            // completely written before open() reads it.
            std::ofstream(path()) << changed;
        }
        open();
    }
    // The change runs between begin_action() and end_action() of the first instance, and so counts
    // as one action however many setters it calls.
    void edit(const std::function<void()>& change) {
        session->get_instance_at(0, false)->begin_action();
        change();
        session->get_instance_at(0, false)->end_action();
    }

    MVR_TX_TRIGGER& trigger() { return *session->get_trigger_at(0, false); }
    BREQ_TRIGGER_OBJECT& condition() {
        return static_cast<BREQ_TRIGGER_OBJECT&>(*trigger().get_trigger_adv_condition_root(0));
    }
    // What the last commit handed to the compiler.
    std::string expression(bool power_up = false) {
        // The expression may be a null pointer, from which a std::string must not be made; it is
        // turned into "".
        const char* text = trigger().get_data_trigger()->get_advanced_trigger_expression(0, power_up);
        return text ? text : "";
    }
    // Writes a tree as nested brackets, attributes first and then the children in their order. Two
    // trees with equal text therefore agree in their values, their links and the order of their
    // inputs.
    static std::string show(MVR_TX_TREE_OBJECT* object) {
        MVR_DATA_STRING_PAIR_VEC attributes;
        object->get_attributes(&attributes);
        std::string text = "[";
        for (const auto& [name, value] : attributes)
            text += name + "=" + value + " ";
        for (int i = 0; i < object->get_child_count(); ++i)
            text += show(object->get_child_object(i));
        return text + "]";
    }

    // Result <- detector of a and b.
    BREQ_OBJECT* draw(BREQ_TRIGGER_OBJECT& target) {
        // Builds the result box, a detector below it and two nodes below that. The nodes are
        // attached in the order a, b, which is the order in which the expression lists them:
        // mbpm('R1',{'a','b'}).
        BREQ_OBJECT_ARRAY& objects = *target.get_objects();
        BREQ_OBJECT* result = objects.create({400, 10});
        result->set_type(BREQ_OTYPE_RESULT);
        BREQ_OBJECT* detector = objects.create({270, 0});
        detector->set_type(BREQ_OTYPE_DETECTOR);
        detector->get_properties().set_string_property(BREQ_SPROP_PATTERN, "R1", BREQ_NORMAL_COPY);
        // The two patterns differ on purpose: an expression shows by 'R1' or 'F0' which copy it
        // was built from.
        detector->get_properties().set_string_property(BREQ_SPROP_PATTERN, "F0", BREQ_POWER_UP_COPY);
        result->attach_child(detector, false);
        for (const char* name : {"a", "b"}) {
            BREQ_OBJECT* node = objects.create({140, 0});
            node->set_type(BREQ_OTYPE_NODE);
            node->set_name(name);
            detector->attach_child(node, false);
        }
        return detector;
    }

    std::filesystem::path folder;
    std::unique_ptr<MVR_TX_SESSION> session;
};

TEST_F(BREQ_SESSION_OBJECT_TEST, drawn_conditions_come_back_from_the_file) {
    // The alias is made of characters that have a meaning in XML, so it comes back intact only if
    // they are escaped on writing and decoded on reading.
    draw(condition())->set_alias("\"<Start> & 'go'\"");
    condition().get_objects()->create({1, 2})->set_type(BREQ_OTYPE_BUS); // not linked
    condition().begin_history();
    // Taken before the save, as the condition it describes is gone after reopening. The text
    // includes the bus without links, which has to come back although it adds nothing to the
    // expression.
    const std::string drawn = show(&condition());
    save_and_reopen();
    EXPECT_EQ(show(&condition()), drawn);
    EXPECT_EQ(expression(), "mbpm('R1',{'a','b'})");
    EXPECT_EQ(expression(true), "mbpm('F0',{'a','b'})");
    EXPECT_NE(trigger().get_advanced_trigger_condition_factory(0), nullptr);
}

TEST_F(BREQ_SESSION_OBJECT_TEST, a_condition_stored_as_text_is_drawn_for_both_triggers) {
    draw(condition());
    // Cuts out everything from the first opening op_node tag to the last closing one, which
    // removes the boxes. What remains of the condition in the file is its expression text, and the
    // four boxes expected below (result, detector, a and b) have to be rebuilt from it.
    save_and_reopen([](std::string* file) {
        const std::size_t begin = file->find("<op_node");
        const std::size_t end = file->rfind("</op_node>") + std::string("</op_node>").size();
        // Also fails when a tag is not found: npos as the begin is not less than anything, and
        // npos plus the 10 characters of the closing tag wraps around to 9. The assertion only
        // leaves the lambda, so the file is then written back unchanged.
        ASSERT_LT(begin, end);
        file->erase(begin, end - begin);
    });
    ASSERT_EQ(condition().get_objects()->get_count(), 4);
    EXPECT_TRUE(condition().begin_history()); // laid out
    // Saving once more builds the expressions from the rebuilt boxes. They must equal those of the
    // first drawing, for the normal and for the power-up pattern.
    save_and_reopen();
    EXPECT_EQ(expression(), "mbpm('R1',{'a','b'})");
    EXPECT_EQ(expression(true), "mbpm('F0',{'a','b'})");
}

TEST_F(BREQ_SESSION_OBJECT_TEST, storage_conditions_have_inputs_of_their_own) {
    edit([&] {
        trigger().set_storage_qualifier_mode(MVR_SQTYPE_CONDITIONAL);
        trigger().set_storage_qualifier_level_type(0, MVR_LTYPE_ADVANCED);
        // Rows 0 and 1 become inputs of the storage condition and are captured as data only, while
        // c and d get no part in it. The same drawing over a and b is thus valid for the storage
        // condition and invalid for the trigger condition.
        for (int row = 0; row < trigger().get_node_count(); ++row) {
            const bool is_storage = row < 2; // a and b
            trigger().set_node_storage_qualifier_type(row, is_storage);
            trigger().set_node_capture_type(row, is_storage ? MVR_WTYPE_DATA : MVR_WTYPE_BOTH);
        }
    });
    auto& storage = static_cast<BREQ_TRIGGER_OBJECT&>(*trigger().get_storage_qualifier_adv_condition_root(0));
    draw(storage);
    draw(condition());
    std::string equation;
    EXPECT_TRUE(storage.get_equation(equation, nullptr, &trigger(), 1, false));
    EXPECT_FALSE(condition().get_equation(equation, nullptr, &trigger(), 1, false));
    // get_equation() only tells that it failed. Building the text from the result box also names
    // the reason and the box at fault, here a node whose signal is no trigger input.
    BREQ_EXPRESSION_ERROR error;
    condition()
        .get_objects()
        ->find_object_of_type(BREQ_OTYPE_RESULT)
        ->build_expression_text(nullptr, &trigger(), 1, false, &error);
    EXPECT_EQ(error.code, BREQ_ERROR_NODE_NAME);
    EXPECT_EQ(error.object->get_name(), "b");
    // The storage condition is still compiled on saving, although the trigger condition beside it
    // has an error.
    save_and_reopen();
    EXPECT_NE(trigger().get_advanced_storage_qualifier_condition_factory(0), nullptr);
}

TEST_F(BREQ_SESSION_OBJECT_TEST, incrementally_routed_nodes_stand_in_one_box) {
    edit([&] {
        // Row 1 (b) waits for a high level and row 2 (c) is ignored, which gives the pattern '1X'
        // in the order of the rows. No power-up condition is set, so the power-up pattern is 'XX'.
        for (const int row : {1, 2}) {
            trigger().set_node_tap_mode(row, MVR_MTYPE_ADVANCED_TAP);
            trigger().set_trigger_condition(row, 0, row == 1 ? MVR_CTYPE_HIGH : MVR_CTYPE_DISABLE);
        }
    });
    BREQ_OBJECT_ARRAY& objects = *condition().get_objects();
    BREQ_OBJECT* result = objects.create();
    result->set_type(BREQ_OTYPE_RESULT);
    BREQ_OBJECT* incremental = objects.create();
    // The box gets no inputs of its own; the signals in its expression come from the trigger's
    // rows with the advanced tap mode.
    incremental->set_type(BREQ_OTYPE_INCREMENTAL_CONDITION);
    result->attach_child(incremental, false);
    std::string equation;
    EXPECT_TRUE(condition().get_equation(equation, nullptr, &trigger(), 1, false));
    EXPECT_EQ(equation, "imbpm('1X',{'b','c'})");
    EXPECT_TRUE(condition().get_equation(equation, nullptr, &trigger(), 1, true));
    EXPECT_EQ(equation, "imbpm('XX',{'b','c'})");
    // Asking for the power-up equation must not leave the trigger switched to its power-up view,
    // or later edits would go to the wrong copy.
    EXPECT_FALSE(trigger().is_power_up_trigger_view());
    save_and_reopen();
    EXPECT_EQ(expression(), "imbpm('1X',{'b','c'})");
}

TEST_F(BREQ_SESSION_OBJECT_TEST, symbols_stand_for_values_of_their_table) {
    MVR_DATA_MNEMONICS* mnemonics = session->get_data_session()->get_mnemonics();
    // The symbol "12" stands for the bits 10 in a table two bits wide, the width of the bus made
    // of a and b. The name looks like a number so that a lookup that was skipped would be noticed:
    // the result is 2 and not 12.
    mnemonics->create_table("states", 2)->add_entry("12", "10");
    BREQ_OBJECT_ARRAY& objects = *condition().get_objects();
    BREQ_OBJECT* bus = objects.create();
    bus->set_type(BREQ_OTYPE_BUS);
    for (const char* name : {"a", "b"}) {
        bus->attach_child(objects.create(), false);
        bus->get_children().back()->set_type(BREQ_OTYPE_NODE);
        bus->get_children().back()->set_name(name);
    }
    BREQ_OBJECT* value = objects.create();
    value->set_type(BREQ_OTYPE_BUS_VALUE);
    BREQ_OBJECT* shift = objects.create();
    shift->set_symbol("Left Shift");
    // Only the value is attached to the shift, and no distance is set; the expression then has the
    // distance 0.
    shift->attach_child(value, false);
    BREQ_OBJECT* comparison = objects.create();
    comparison->set_symbol("Equality");
    comparison->attach_child(bus, false);
    comparison->attach_child(shift, false);

    // Returns the expression or, when there is an error, its code as text, so that one comparison
    // covers both outcomes.
    const auto build = [&](const char* table, const char* symbol) {
        BREQ_PROPERTY& properties = value->get_properties();
        properties.set_string_property(BREQ_SPROP_MNEMONIC_TABLE, table);
        properties.set_string_property(BREQ_SPROP_BUS_VALUE, symbol);
        properties.set_int_property(BREQ_IPROP_DISPLAY_FORMAT, BREQ_BUS_VALUE_BINARY);
        BREQ_EXPRESSION_ERROR error;
        const QString text = comparison->build_expression_text(mnemonics, &trigger(), 1, false, &error);
        return error.code ? QString::number(error.code) : text;
    };
    // Binary 10 from the table becomes variable(2). The bus is the first input of the comparison
    // but stands behind the operator in the text.
    EXPECT_EQ(build("states", "12"), "compare(shift(logical,left,0,variable(2)),==,{'a','b'},vc,uc)");
    EXPECT_EQ(build("states", "13"), QString::number(BREQ_ERROR_MNEMONIC_SYMBOL));
    // An unknown table is told apart from an unknown symbol in a table that exists.
    EXPECT_EQ(build("other", "12"), QString::number(BREQ_ERROR_MNEMONIC_TABLE));
}

TEST_F(BREQ_SESSION_OBJECT_TEST, saving_tells_the_history) {
    BREQ_OBJECT* detector = draw(condition());
    // The history begins after the drawing is complete, so the alias is the one step that the undo
    // below takes back.
    condition().begin_history();
    detector->set_alias("new");
    condition().get_history()->record();
    EXPECT_TRUE(condition().get_history()->is_modified());
    // Saving marks the present step as the unmodified one. Undoing leads away from what the file
    // holds, so the history counts as modified again although the drawing is back at its
    // beginning.
    EXPECT_TRUE(session->save_session(path().c_str()));
    EXPECT_FALSE(condition().get_history()->is_modified());
    condition().get_history()->undo();
    EXPECT_TRUE(condition().get_history()->is_modified());
}

TEST_F(BREQ_SESSION_OBJECT_TEST, flow_programs_come_back_from_the_file) {
    edit([&] { trigger().set_state_machine_flow_control(true); });
    // Looks the program up on each call, as reopening the session replaces the object.
    const auto program = [&] {
        return static_cast<BREQ_STATE_MACHINE_OBJECT*>(trigger().get_state_machine_flow_control());
    };
    const char* const text = "state ST1:\n    if (condition1) goto ST2;\n\nstate ST2:\n    trigger;";
    program()->set_unified_state_text(text);
    std::string message;
    int line = 0;
    // The program has to be accepted before it is saved; if it is not, the message explains why
    // the test failed.
    EXPECT_TRUE(trigger().evaluate_flow_control_description(&message, &line)) << message;
    // The text was set on the program object directly and not through the trigger, which is told
    // of the change here, ahead of the save.
    trigger().set_flow_control_modified();
    save_and_reopen();
    EXPECT_EQ(program()->get_unified_state_text(), text);
    EXPECT_EQ(program()->get_state_count(), 2);
}

} // namespace
