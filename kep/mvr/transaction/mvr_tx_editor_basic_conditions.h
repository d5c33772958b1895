#pragma once

#include "mvr_tx_editor.h"

#include <map>
#include <string>
#include <vector>

class MVR_DATA_TRIGGER;
class MVR_TX_GENERIC_NODE_INTERFACE;
class MVR_TX_GENERIC_NODE_VECTORIZATION_FRONT_INTERFACE;
class PLV_ADVANCED_TRIGGER_FACTORY;

// These editors move the basic conditions of one level between the attributes of the nodes, one for the
// normal and one for the power-up trigger, and the data trigger. Nothing is taken over; loading and
// committing record no steps.

class MVR_TX_EDITOR_INPUT_VALUES : public MVR_TX_EDITOR_ABSTRACT {
protected:
    using FRONT = MVR_TX_GENERIC_NODE_VECTORIZATION_FRONT_INTERFACE;

    MVR_TX_EDITOR_INPUT_VALUES(MVR_DATA_TRIGGER* data_trigger, FRONT* node_front, const char* attrib_name,
                               const char* attrib_name_for_pwr_up);

    MVR_DATA_TRIGGER* const m_data_trigger;
    FRONT* const m_node_front;
    const char* const m_attrib_names[2]; // normal, power-up
};

// A trigger level that matches when all conditions do.
class MVR_TX_EDITOR_BASIC_AND : public MVR_TX_EDITOR_INPUT_VALUES {
public:
    MVR_TX_EDITOR_BASIC_AND(MVR_DATA_TRIGGER* data_trigger, int level, FRONT* node_front,
                            const char* attrib_name, const char* attrib_name_for_pwr_up)
        : MVR_TX_EDITOR_INPUT_VALUES(data_trigger, node_front, attrib_name, attrib_name_for_pwr_up)
        , m_level(level) {}
    void load() override;
    void commit() override;

private:
    int m_level;
};

// The same for a storage-qualifier level.
class MVR_TX_EDITOR_BASIC_AND_STORAGE_QUALIFIER : public MVR_TX_EDITOR_INPUT_VALUES {
public:
    MVR_TX_EDITOR_BASIC_AND_STORAGE_QUALIFIER(MVR_DATA_TRIGGER* data_trigger, int level, FRONT* node_front,
                                              const char* attrib_name, const char* attrib_name_for_pwr_up)
        : MVR_TX_EDITOR_INPUT_VALUES(data_trigger, node_front, attrib_name, attrib_name_for_pwr_up)
        , m_level(level) {}
    void load() override;
    void commit() override;

private:
    int m_level;
};

// Which inputs take part in transitional storage qualification.
class MVR_TX_EDITOR_TRANSITIONAL_STORAGE_QUALIFIER : public MVR_TX_EDITOR_INPUT_VALUES {
public:
    MVR_TX_EDITOR_TRANSITIONAL_STORAGE_QUALIFIER(MVR_DATA_TRIGGER* data_trigger, FRONT* node_front,
                                                 const char* attrib_name, const char* attrib_name_for_pwr_up)
        : MVR_TX_EDITOR_INPUT_VALUES(data_trigger, node_front, attrib_name, attrib_name_for_pwr_up) {}
    void load() override;
    void commit() override;
};

// A level that matches when any condition does. The data trigger cannot keep it as such: it is committed as
// an advanced condition with the editor name "basic_or".
class MVR_TX_EDITOR_BASIC_OR : public MVR_TX_EDITOR_ABSTRACT {
public:
    // For a storage-qualifier level the nodes are the storage inputs, else the trigger inputs.
    MVR_TX_EDITOR_BASIC_OR(MVR_DATA_TRIGGER* data_trigger, int level, bool is_storage_qualifier,
                           MVR_TX_GENERIC_NODE_VECTORIZATION_FRONT_INTERFACE* node_front,
                           const char* attrib_name, const char* attrib_name_for_pwr_up);
    // For build_expression() alone.
    explicit MVR_TX_EDITOR_BASIC_OR(MVR_TX_GENERIC_NODE_VECTORIZATION_FRONT_INTERFACE* node_front,
                                    bool is_storage_qualifier = false);

    // From the expression, which names each input's condition. Without one the nodes keep what they have.
    void load() override;
    // An expression that does not compile is committed as an empty one; the nodes keep their conditions.
    void commit() override;
    // Appends the expression for the conditions that the nodes keep under the key.
    void build_expression(std::string* equation, const char* attrib_key);

private:
    struct INPUT {
        MVR_TX_GENERIC_NODE_INTERFACE* node;
        char code; // of its condition
    };
    using GROUP = std::vector<INPUT>;

    PLV_ADVANCED_TRIGGER_FACTORY* get_factory(bool power_up) const;
    void sort_inputs(const char* attrib_key);
    std::string make_group_text(const GROUP& members) const;
    std::string make_comparison(const GROUP& members) const;
    bool commit_expression(const std::string& text, bool power_up); // false when it does not compile

    MVR_DATA_TRIGGER* m_data_trigger = nullptr;
    int m_level = -1;
    bool m_is_storage_qualifier = false;
    MVR_TX_GENERIC_NODE_VECTORIZATION_FRONT_INTERFACE* m_node_front;
    const char* m_attrib_name = nullptr;
    const char* m_attrib_name_for_pwr_up = nullptr;
    // Inputs of the expression being built, by name.
    std::map<std::string, INPUT> m_single_inputs;
    std::map<std::string, GROUP> m_groups;
    bool m_is_all_dont_care = true;
};
