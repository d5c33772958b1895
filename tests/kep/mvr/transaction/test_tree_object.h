/*
 * Provides a condition object for tests that needs no real editor. Attributes read from outside
 * land in a map, from which equations are answered and the attributes are written out again.
 * Children are owned by their parent, and compiled conditions leave their summary among the
 * attributes, where a test can compare them.
 */
#pragma once

#include "mvr_data_string_pair_vec.h"
#include "mvr_tx_tree_object.h"

#include <algorithm>
#include <kep_plv.h>
#include <map>
#include <memory>
#include <string>
#include <vector>

// A condition object as the editor would bring it: it keeps its attributes, and its expression is the
// attribute "equation" ("pwr_equation" for the power-up trigger).
class TEST_TREE_OBJECT : public MVR_TX_TREE_OBJECT {
public:
    explicit TEST_TREE_OBJECT(int kind = 0)
        : m_kind(kind) {}

    int get_kind() const { return m_kind; }
    // Tells one compiled condition from another.
    static std::string summarize(const PLV_ADVANCED_TRIGGER_FACTORY* factory) {
        std::string summary;
        PLV_ADVANCED_TRIGGER_CRC_GENERATOR().create_advanced_trigger_crc(factory->get_root(), &summary, true);
        return summary + '\n';
    }
    std::map<std::string, std::string> attributes;

    MVR_TX_TREE_OBJECT* get_child_object(int index) override { return m_children.at(index).get(); }
    int get_child_count() override { return static_cast<int>(m_children.size()); }
    MVR_TX_TREE_OBJECT* create_child_object(int kind) override {
        // The returned pointer stays valid when more children are added, because the vector moves
        // the owning pointers and not the objects.
        return m_children.emplace_back(std::make_unique<TEST_TREE_OBJECT>(kind)).get();
    }
    bool delete_child_object(MVR_TX_TREE_OBJECT* child) override {
        // Destroys the child if it is a direct one; for any other pointer nothing is erased and
        // the result is false.
        return std::erase_if(m_children, [&](const auto& owned) { return owned.get() == child; }) > 0;
    }
    bool get_equation(std::string& equation, MVR_DATA_MNEMONICS*, MVR_TX_TRIGGER*, int,
                      bool power_up) override {
        // A missing attribute counts as no equation. The lookup also creates it, so
        // write_attributes then writes it with an empty value.
        equation = attributes[power_up ? "pwr_equation" : "equation"];
        return !equation.empty();
    }
    bool duplicate_trigger(bool) override { return true; }
    void write_attributes() override {
        for (const auto& [name, value] : attributes)
            add_attribute(name.c_str(), value.c_str());
    }
    void generate_tree(PLV_ADVANCED_TRIGGER_FACTORY* factory) override {
        // Appends, so each call adds one more summary, ended by a line break.
        attributes["generated"] += summarize(factory);
    }
    void read_attribute(const char* name, const char* value) override { attributes[name] = value; }

private:
    int m_kind;
    std::vector<std::unique_ptr<TEST_TREE_OBJECT>> m_children;
};
