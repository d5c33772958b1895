#pragma once

#include <functional>
#include <map>
#include <set>
#include <string>

// Named text values of a generic node.
class MVR_TX_GENERIC_NODE_ATTRIBUTES_INTERFACE {
public:
    virtual ~MVR_TX_GENERIC_NODE_ATTRIBUTES_INTERFACE() = default;
    virtual const char* get_value(const char* name) = 0; // null without a value; valid until it is set again
    virtual bool set_value(const char* name, const char* value) = 0;
    virtual const std::set<std::string>* get_names() = 0; // may be null
};

// A node's own values over a set of defaults, which it reads for what it does not hold itself.
class MVR_TX_GENERIC_NODE_ATTRIBUTES : public MVR_TX_GENERIC_NODE_ATTRIBUTES_INTERFACE {
public:
    // The defaults are not owned and may be null.
    explicit MVR_TX_GENERIC_NODE_ATTRIBUTES(MVR_TX_GENERIC_NODE_ATTRIBUTES_INTERFACE* defaults = nullptr)
        : m_defaults(defaults) {}

    const char* get_value(const char* name) override;
    bool set_value(const char* name, const char* value) override; // true
    // The names of the own values and those that the defaults list.
    const std::set<std::string>* get_names() override;

private:
    MVR_TX_GENERIC_NODE_ATTRIBUTES_INTERFACE* m_defaults;
    std::map<std::string, std::string, std::less<>> m_values;
    std::set<std::string> m_names;
};

// Gives the target every listed value of the source.
void mvr_tx_copy_attributes(MVR_TX_GENERIC_NODE_ATTRIBUTES_INTERFACE& target,
                            MVR_TX_GENERIC_NODE_ATTRIBUTES_INTERFACE& source);
