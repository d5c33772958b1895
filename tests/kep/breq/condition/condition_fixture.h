/*
 * Gives tests a condition that can be drawn, turned into expression text and compiled without a
 * session or a canvas. The add(), node(), bus() and value() helpers create boxes in the array of
 * one condition and link their inputs; build() turns a box into text, and compile() feeds such
 * text to the expression compiler with a fixed set of signal names. TEST_VIEW replaces the canvas
 * and lets a test choose the answers that boxes get from it.
 */
#pragma once

#include "condition/breq_expression_error.h"
#include "condition/breq_object.h"
#include "condition/breq_object_view.h"
#include "condition/breq_trigger_object.h"

#include <gtest/gtest.h>
#include <kep_plv.h>

// Stands in for the canvas.
struct TEST_VIEW : BREQ_OBJECT_VIEW {
    bool is_power_up = false;
    Qt::CursorShape cursor = Qt::ArrowCursor;
    // Count the notices about vanished boxes and arrays, so that a test can check that they
    // arrive, and how often.
    int gone_objects = 0;
    int gone_arrays = 0;

    bool is_powerup_trigger() const override { return is_power_up; }
    Qt::CursorShape get_cursor_shape() const override { return cursor; }
    void reveal_object(BREQ_OBJECT*) override {}
    void object_gone(BREQ_OBJECT*) override { ++gone_objects; }
    void object_array_gone(BREQ_OBJECT_ARRAY*) override { ++gone_arrays; }
};

// A drawn condition without a session. The compiler knows the inputs "a" to "h".
class CONDITION_FIXTURE : public testing::Test {
protected:
    CONDITION_FIXTURE() {
        // Maps "a" to 0 up to "h" to 7. The number of trigger nodes set below has to match the
        // count of this loop.
        for (int i = 0; i < 8; ++i)
            names.insert_table_entry(std::string(1, static_cast<char>('a' + i)).c_str(), i);
        names.set_num_trigger_nodes(8);
    }

    // A box of the operator library.
    BREQ_OBJECT* add(const char* entry, std::initializer_list<BREQ_OBJECT*> inputs = {}) {
        BREQ_OBJECT* object = objects.create();
        object->set_symbol(QString(entry));
        return link(object, inputs);
    }
    BREQ_OBJECT* add(int type, std::initializer_list<BREQ_OBJECT*> inputs = {}) {
        BREQ_OBJECT* object = objects.create();
        object->set_type(type);
        return link(object, inputs);
    }
    BREQ_OBJECT* node(const char* name) {
        BREQ_OBJECT* object = add(BREQ_OTYPE_NODE);
        object->set_name(name);
        return object;
    }
    BREQ_OBJECT* bus(const char* name) {
        BREQ_OBJECT* object = add(BREQ_OTYPE_BUS);
        object->set_name(name);
        return object;
    }
    // The text is meant in the given radix: "10" with the hexadecimal format is shown as 10h.
    BREQ_OBJECT* value(const char* text, int format = BREQ_BUS_VALUE_DECIMAL) {
        BREQ_OBJECT* object = add(BREQ_OTYPE_BUS_VALUE);
        object->get_properties().set_string_property(BREQ_SPROP_BUS_VALUE, text);
        object->get_properties().set_int_property(BREQ_IPROP_DISPLAY_FORMAT, format);
        return object;
    }
    static void set(BREQ_OBJECT* object, int property, int value) {
        object->get_properties().set_int_property(property, value);
    }

    // The expression, or what is wrong with the box.
    std::string build(BREQ_OBJECT* object, int level = 1, bool power_up = false) {
        // The error is a member, so that a test can still look at it after the call; it is cleared
        // first, or the error of an earlier build would be reported again.
        error = {};
        const QString text = object->build_expression_text(nullptr, nullptr, level, power_up, &error);
        return error.code ? breq_get_error_message(error.code).toStdString() : text.toStdString();
    }
    bool compile(const std::string& text, PLV_ADVANCED_TRIGGER_FACTORY* factory) {
        // The names must be known before the tree is made, as the text refers to its inputs by
        // name.
        factory->set_name_map(&names);
        return PLV_ADVANCED_TRIGGER_UTILITY::create_expression_tree(text.c_str(), factory, false);
    }

    BREQ_TRIGGER_OBJECT condition;
    // Bound to the condition's array while the fixture is constructed, so it has to stay declared
    // after the condition.
    BREQ_OBJECT_ARRAY& objects = *condition.get_objects();
    BREQ_EXPRESSION_ERROR error;
    PLV_ADVANCED_TRIGGER_NAME_INDEX_MAP names;

private:
    // Inputs are attached in the order of the list, which fixes their order as operands. Expanding
    // the box is also why boxes made with add() have the attribute expanded=1.
    static BREQ_OBJECT* link(BREQ_OBJECT* object, std::initializer_list<BREQ_OBJECT*> inputs) {
        object->set_expanded(true);
        for (BREQ_OBJECT* input : inputs)
            object->attach_child(input, false);
        return object;
    }
};
