#pragma once

#include "mvr_tx_generic_node_attributes.h"

#include <string_view>

struct MVR_TX_DEFAULT_ATTRIB {
    const char* name; // null ends a table
    const char* value;
};

extern const MVR_TX_DEFAULT_ATTRIB mvr_tx_signal_node_default_attribs[];
extern const MVR_TX_DEFAULT_ATTRIB mvr_tx_trigger_in_default_attribs[];
extern const MVR_TX_DEFAULT_ATTRIB mvr_tx_trigger_out_default_attribs[];

// Values that the nodes of a factory read for what they do not hold themselves. Never listed among a node's
// names.
class MVR_TX_GENERIC_NODE_DEFAULT_ATTRIB : public MVR_TX_GENERIC_NODE_ATTRIBUTES_INTERFACE {
public:
    explicit MVR_TX_GENERIC_NODE_DEFAULT_ATTRIB(const MVR_TX_DEFAULT_ATTRIB* table);

    const char* get_value(const char* name) override; // null for an empty default too
    bool set_value(const char* name, const char* value) override;
    const std::set<std::string>* get_names() override { return &m_names; }

protected:
    const char* find(std::string_view name) const;

private:
    std::map<std::string, std::string, std::less<>> m_values;
    std::set<std::string> m_names; // stays empty
};

// The same with wildcards: "level-3" reads the default of "level-*".
class MVR_TX_SIGNAL_NODE_DEFAULT_ATTRIB : public MVR_TX_GENERIC_NODE_DEFAULT_ATTRIB {
public:
    MVR_TX_SIGNAL_NODE_DEFAULT_ATTRIB();
    const char* get_value(const char* name) override;
};
