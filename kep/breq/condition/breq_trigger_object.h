#pragma once

#include "condition/breq_object_array.h"
#include "condition/breq_object_history.h"

#include <mvr_tx_tree_object.h>

// A drawn condition: one of a trigger's levels or of its storage qualifier.
class BREQ_TRIGGER_OBJECT : public MVR_TX_TREE_OBJECT {
public:
    BREQ_OBJECT_ARRAY* get_objects() { return &m_objects; }
    const BREQ_OBJECT_ARRAY* get_objects() const { return &m_objects; }
    BREQ_OBJECT_HISTORY* get_history() { return &m_history; }

    // Call it before the first edit: records where the history begins. True when the boxes had no places yet,
    // as those of a condition that was stored as text only, and were laid out.
    bool begin_history();

    // The children are the boxes without parent.
    MVR_TX_TREE_OBJECT* get_child_object(int index) override;
    int get_child_count() override;
    MVR_TX_TREE_OBJECT* create_child_object(int kind) override;
    bool delete_child_object(MVR_TX_TREE_OBJECT* child) override;
    bool get_equation(std::string& equation, MVR_DATA_MNEMONICS* mnemonics, MVR_TX_TRIGGER* trigger,
                      int level_number, bool power_up_view) override;
    bool duplicate_trigger(bool to_power_up) override;
    std::function<bool()> duplicate_undoably(bool to_power_up) override;
    void write_attributes() override; // there are none; it tells that the session takes the boxes
    void generate_tree(PLV_ADVANCED_TRIGGER_FACTORY*) override {}
    void read_attribute(const char*, const char*) override {}

private:
    BREQ_OBJECT_ARRAY m_objects{this};
    BREQ_OBJECT_HISTORY m_history{&m_objects};
};
