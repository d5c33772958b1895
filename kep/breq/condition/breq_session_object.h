#pragma once

#include <memory>
#include <mvr_tx_tree_object.h>
#include <vector>

class BREQ_STATE_MACHINE_OBJECT;
class BREQ_TRIGGER_OBJECT;

// Owns all drawn conditions and flow programs of a session. Each MVR_TX_SESSION gets a new one, which makes
// the others for it.
class BREQ_SESSION_OBJECT : public MVR_TX_TREE_OBJECT {
public:
    BREQ_SESSION_OBJECT();
    ~BREQ_SESSION_OBJECT() override;

    // The children are the conditions.
    MVR_TX_TREE_OBJECT* get_child_object(int index) override;
    int get_child_count() override { return static_cast<int>(m_triggers.size()); }
    MVR_TX_TREE_OBJECT* create_child_object(int kind) override;
    // Flow programs stay until the session goes.
    bool delete_child_object(MVR_TX_TREE_OBJECT* child) override;
    bool get_equation(std::string& equation, MVR_DATA_MNEMONICS* mnemonics, MVR_TX_TRIGGER* trigger,
                      int level_number, bool power_up_view) override;
    bool duplicate_trigger(bool to_power_up) override;
    void write_attributes() override {}
    void generate_tree(PLV_ADVANCED_TRIGGER_FACTORY*) override {}
    void read_attribute(const char*, const char*) override {}

private:
    std::vector<std::unique_ptr<BREQ_STATE_MACHINE_OBJECT>> m_state_machines;
    std::vector<std::unique_ptr<BREQ_TRIGGER_OBJECT>> m_triggers;
};
