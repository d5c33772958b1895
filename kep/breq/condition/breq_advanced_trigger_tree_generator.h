#pragma once

#include "condition/breq_property.h"

#include <kep_plv.h>

class BREQ_OBJECT;

// Draws a compiled condition: makes a box of each node. When the boxes are there already, the expression is
// that of the power-up trigger, and they take its values where the two triggers agree.
class BREQ_ADVANCED_TRIGGER_TREE_GENERATOR : public PLV_CONDITION_VISITOR {
public:
    // The box becomes the result.
    explicit BREQ_ADVANCED_TRIGGER_TREE_GENERATOR(BREQ_OBJECT* result);

    void* visit(PLV_ADVANCED_TRIGGER_EVENT_COUNTER* node) override;
    void* visit(PLV_ADVANCED_TRIGGER_IMBPM* node) override;
    void* visit(PLV_ADVANCED_TRIGGER_MBPM* node) override;
    void* visit(PLV_ADVANCED_TRIGGER_CONCATENATE* node) override;
    void* visit(PLV_ADVANCED_TRIGGER_INPUT_VARIABLE* node) override;
    void* visit(PLV_ADVANCED_TRIGGER_INPUT_CONSTANT* node) override;
    void* visit(PLV_ADVANCED_TRIGGER_INPUT_WIRE* node) override;
    void* visit(PLV_ADVANCED_TRIGGER_OUTPUT* node) override;
    void* visit(PLV_ADVANCED_TRIGGER_SHIFT* node) override;
    void* visit(PLV_ADVANCED_TRIGGER_COMPARE_VARIABLE* node) override;
    void* visit(PLV_ADVANCED_TRIGGER_COMPARE_CONSTANT* node) override;
    void* visit(PLV_ADVANCED_TRIGGER_BITWISE* node) override;
    void* visit(PLV_ADVANCED_TRIGGER_UNARY* node) override;
    void* visit(PLV_ADVANCED_TRIGGER_LOGICAL* node) override;

private:
    // Whether the present box can stand for the node. Sets what all nodes have.
    bool begin(PLV_ADVANCED_TRIGGER_BASE* node, int type, bool is_configurable);
    void set(int id, int value);
    void set_text(int id, const QString& text);
    void* visit_inputs(PLV_ADVANCED_TRIGGER_BASE* node, bool last_first = false);
    void* visit_comparison(PLV_ADVANCED_TRIGGER_BASE* node, int operation, int signed_mode,
                           bool is_configurable);
    void* visit_value(PLV_ADVANCED_TRIGGER_INPUT_VALUE* node, bool is_configurable);

    const bool m_is_power_up; // the boxes are there already
    BREQ_OBJECT* m_object;    // of the node that is visited
};
