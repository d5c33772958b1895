/*
 * Converts between node trees and a short text form, so that tests can build a tree from a string
 * and compare the result of their changes as a string. TREE parses the text, creates the nodes
 * through its factory and links them behind the front, while to_text walks the links in the other
 * direction. TREE also remembers each node it has created, so nodes can be found by name even when
 * they are not linked into the tree.
 */
#pragma once

#include "transaction/mvr_tx_generic_node.h"
#include "transaction/mvr_tx_node_factory.h"
#include "transaction/mvr_tx_node_vectorization.h"

#include <string>
#include <vector>

// Trees as text: "a b(c d) e" is a top level of a, the group b with the members c and d, and e.

inline std::string get_name(MVR_TX_GENERIC_NODE_INTERFACE* node) {
    const char* name = node->get_attributes()->get_value("name");
    return name ? name : "";
}

// An empty list gives an empty text. If the links of a group's members disagree, the message
// appears within its parentheses, as in "b(broken links)".
inline std::string to_text(MVR_TX_GENERIC_NODE_INTERFACE* front) {
    std::string text;
    for (auto* node = front; node; node = node->get_next_sibling()) {
        if (!text.empty()) text += ' ';
        text += get_name(node);
        if (node->has_child()) text += '(' + to_text(node->get_first_child()) + ')';
        // Both directions must agree.
        if (node->get_next_sibling() && node->get_next_sibling()->get_prev_sibling() != node)
            return "broken links";
    }
    return text;
}

inline std::string to_text(const std::vector<MVR_TX_GENERIC_NODE_INTERFACE*>& nodes) {
    std::string text;
    for (auto* node : nodes)
        text += (text.empty() ? "" : " ") + get_name(node);
    return text;
}

class TREE {
public:
    // Keeps just one open parent, so groups cannot be nested. For "b(c d) e", the parenthesis
    // makes b the parent and clears last, c is appended to b and d follows c. The closing one
    // makes b the last node again, so e becomes its sibling.
    explicit TREE(const std::string& text) {
        MVR_TX_GENERIC_NODE_INTERFACE* parent = nullptr;
        MVR_TX_GENERIC_NODE_INTERFACE* last = nullptr;
        for (std::size_t i = 0; i < text.size();) {
            if (text[i] == ' ') {
                ++i;
            } else if (text[i] == '(') {
                parent = last;
                last = nullptr;
                ++i;
            } else if (text[i] == ')') {
                last = parent;
                parent = nullptr;
                ++i;
            } else {
                const std::size_t end = std::min(text.find_first_of(" ()", i), text.size());
                auto* node = add_node(text.substr(i, end - i));
                if (last)
                    last->insert_after(node);
                else if (parent)
                    parent->append_child(node);
                else
                    m_front.set_front(node);
                last = node;
                i = end;
            }
        }
    }

    // A node that is not in the tree.
    MVR_TX_GENERIC_NODE_INTERFACE* add_node(const std::string& name) {
        m_nodes.push_back(m_factory.create_node());
        m_nodes.back()->get_attributes()->set_value("name", name.c_str());
        return m_nodes.back();
    }

    // Returns the first node created with that name, or null if there is none.
    MVR_TX_GENERIC_NODE_INTERFACE* operator[](const std::string& name) {
        for (auto* node : m_nodes)
            if (get_name(node) == name) return node;
        return nullptr;
    }

    const std::vector<MVR_TX_GENERIC_NODE_INTERFACE*>& nodes() const { return m_nodes; }
    MVR_TX_GENERIC_NODE_VECTORIZATION_FRONT* front() { return &m_front; }
    std::string text() { return to_text(m_front.get_front()); }

private:
    MVR_TX_SIGNAL_VIEW_NODE_FACTORY_WITH_DEFAULT_ATTRIB m_factory;
    MVR_TX_GENERIC_NODE_VECTORIZATION_FRONT m_front;
    std::vector<MVR_TX_GENERIC_NODE_INTERFACE*> m_nodes;
};
