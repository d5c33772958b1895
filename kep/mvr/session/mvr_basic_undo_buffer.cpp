/*
 * Records successive states of one instance tree and brings them back by swapping a rebuilt copy
 * into the session. A state that differs from the one before by added or changed attributes is
 * stored as a list of modifiers, any other as a full copy. save_snapshot records the state before
 * a change; the state after it is recorded by undo, when m_recorded is unset. After an undo or
 * redo, the state on show is entry m_position - 1.
 */
#include "mvr_basic_undo_buffer.h"

#include "mvr_basic_session.h"
#include "mvr_xml.h"

#include <algorithm>
#include <zyl_msg.h>

using xercesc::DOMNode;

namespace {

// Modifiers can add or change an attribute but not remove one, so a missing attribute forces a
// full copy.
bool has_all_attributes(const DOMNode* newer, const DOMNode* older) {
    const xercesc::DOMNamedNodeMap* attributes = older->getAttributes();
    for (XMLSize_t i = 0; attributes && i < attributes->getLength(); ++i)
        if (!newer->getAttributes()->getNamedItem(attributes->item(i)->getNodeName())) return false;
    return true;
}

// Whether new attribute values are all that may distinguish the newer tree from the older one.
bool is_same_structure(const DOMNode* older, const DOMNode* newer) {
    if (older->getNodeType() != newer->getNodeType() ||
        !xercesc::XMLString::equals(older->getNodeName(), newer->getNodeName()) ||
        !xercesc::XMLString::equals(older->getNodeValue(), newer->getNodeValue()) ||
        !has_all_attributes(newer, older))
        return false;
    older = older->getFirstChild();
    newer = newer->getFirstChild();
    for (; older && newer; older = older->getNextSibling(), newer = newer->getNextSibling())
        if (!is_same_structure(older, newer)) return false;
    // Both child lists must end together; a node left over on either side is a change of
    // structure.
    return !older && !newer;
}

} // namespace

MVR_BASIC_UNDO_BUFFER::MVR_BASIC_UNDO_BUFFER() = default;
MVR_BASIC_UNDO_BUFFER::~MVR_BASIC_UNDO_BUFFER() = default;

bool MVR_BASIC_UNDO_BUFFER::set_root(MVR_BASIC_ELEMENT* root) {
    if (root) m_root = root;
    return false;
}

bool MVR_BASIC_UNDO_BUFFER::save_snapshot() {
    // If there were states to redo, the tree on show is already the last entry after the cut, so
    // it is not recorded a second time.
    if (!clear_redo()) snap_differences();
    m_recorded = false;
    return true;
}

bool MVR_BASIC_UNDO_BUFFER::is_undoable() const {
    // With one entry, the live tree is the second state, still to be recorded by undo. With two
    // entries and position 1, the oldest state is already on show.
    return (m_position == 1 && m_entries.size() == 1) || m_position >= 2;
}

bool MVR_BASIC_UNDO_BUFFER::is_redoable() const {
    return m_entries.size() > m_position;
}

bool MVR_BASIC_UNDO_BUFFER::clear_redo() {
    if (!is_redoable()) return false;
    m_entries.resize(m_position);
    m_recorded = false;
    return true;
}

bool MVR_BASIC_UNDO_BUFFER::undo() {
    if (!is_undoable()) return false;
    // Example: after one save_snapshot and a change, there is one entry and the position is 1.
    // Recording the live tree makes both 2, stepping back gives 1, and entry 0 is shown. redo can
    // then reach entry 1.
    if (!m_recorded) snap_differences();
    m_recorded = true;
    --m_position;
    show(m_position - 1);
    return true;
}

bool MVR_BASIC_UNDO_BUFFER::redo() {
    if (!is_redoable()) return false;
    ++m_position;
    show(m_position - 1);
    return true;
}

// Puts a recorded state into the place of the live tree.
void MVR_BASIC_UNDO_BUFFER::show(unsigned index) {
    std::unique_ptr<MVR_BASIC_ELEMENT> copy = get_copy_at(index);
    // The next difference is taken against the state on show, so the reference copy has to follow
    // it. It is a separate copy because the shown tree will be edited.
    m_last_copy = std::make_unique<MVR_BASIC_ELEMENT>(*copy);
    MVR_BASIC_ELEMENT* old = m_root;
    m_root = copy.get();
    old->get_session()->replace_instance(old, std::move(copy));
}

void MVR_BASIC_UNDO_BUFFER::snap_differences() {
    auto entry = std::make_unique<MVR_BASIC_UNDO_ELEMENT>();
    // The first entry is a full copy, as there is no last copy yet; get_copy_at needs one to start
    // from.
    if (m_last_copy && is_same_structure(m_last_copy->get_dom_node(), m_root->get_dom_node()))
        recurse_differences(*m_last_copy, *m_root, entry.get(), 0);
    else
        entry->full_copy = std::make_unique<MVR_BASIC_ELEMENT>(*m_root);
    m_entries.push_back(std::move(entry));
    ++m_position;
    m_last_copy = std::make_unique<MVR_BASIC_ELEMENT>(*m_root);
}

// Numbers the nodes in preorder: the root is 0, its first child 1, a child of that 2, the root's
// second child 3. The return value is the next free number. Modifiers are thus appended in
// ascending order of node_index.
unsigned MVR_BASIC_UNDO_BUFFER::recurse_differences(const MVR_BASIC_ELEMENT& older,
                                                    const MVR_BASIC_ELEMENT& newer,
                                                    MVR_BASIC_UNDO_ELEMENT* entry, unsigned index) {
    const xercesc::DOMNamedNodeMap* attributes = newer.get_dom_node()->getAttributes();
    for (XMLSize_t i = 0; i < attributes->getLength(); ++i) {
        const DOMNode* attribute = attributes->item(i);
        const DOMNode* before = older.get_dom_node()->getAttributeNode(attribute->getNodeName());
        if (!before || !xercesc::XMLString::equals(before->getNodeValue(), attribute->getNodeValue()))
            entry->modifiers.push_back({index, mvr_xml_to_narrow(attribute->getNodeName()),
                                        mvr_xml_to_narrow(attribute->getNodeValue())});
    }
    ++index;
    for (int i = 0; i < newer.get_number_of_child_elements(nullptr); ++i)
        index = recurse_differences(*older.get_child_element(static_cast<unsigned>(i)),
                                    *newer.get_child_element(static_cast<unsigned>(i)), entry, index);
    return index;
}

unsigned MVR_BASIC_UNDO_BUFFER::apply_differences(MVR_BASIC_ELEMENT* tree,
                                                  const MVR_BASIC_UNDO_ELEMENT& entry, unsigned index) {
    // The binary search relies on that ascending order, and the walk must number the nodes exactly
    // as recurse_differences did.
    const auto own = std::ranges::equal_range(entry.modifiers, index, {}, &MVR_BASIC_MODIFIER::node_index);
    for (const MVR_BASIC_MODIFIER& modifier : own)
        tree->set_attribute(modifier.name.c_str(), modifier.value.c_str());
    ++index;
    for (int i = 0; i < tree->get_number_of_child_elements(nullptr); ++i)
        index = apply_differences(tree->get_child_element(static_cast<unsigned>(i)), entry, index);
    return index;
}

std::unique_ptr<MVR_BASIC_ELEMENT> MVR_BASIC_UNDO_BUFFER::get_copy_at(unsigned index) const {
    MSG_CHECK(index < m_entries.size(), "MVR");
    unsigned full = index;
    // Goes back to the nearest full copy, then replays the later differences. If entries 0 and 2
    // are full, index 4 starts from 2 and applies 3 and 4.
    while (!m_entries[full]->full_copy)
        --full;
    auto copy = std::make_unique<MVR_BASIC_ELEMENT>(*m_entries[full]->full_copy);
    for (unsigned i = full + 1; i <= index; ++i)
        apply_differences(copy.get(), *m_entries[i], 0);
    return copy;
}
