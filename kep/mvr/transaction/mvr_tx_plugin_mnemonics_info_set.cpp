#include "mvr_tx_plugin_mnemonics_info_set.h"

#include "mvr_tx_editor_xml_dom_adapter.h"
#include "mvr_tx_generic_node.h"
#include "mvr_tx_node_factory.h"
#include "mvr_tx_node_writer.h"
#include "mvr_tx_undo_actions.h"
#include "mvr_tx_undo_manager.h"

#include <algorithm>
#include <cstring>
#include <set>
#include <zyl_msg.h>

namespace {

constexpr const char* ROOT_ELEMENT = "mnemonics_plugins";
constexpr const char* ITEM_ELEMENT = "mnemonics_plugin";

} // namespace

MVR_TX_PLUGIN_MNEMONICS_INFO_SET::MVR_TX_PLUGIN_MNEMONICS_INFO_SET(
    MVR_TX_GENERIC_NODE_FACTORY_INTERFACE* node_factory,
    MVR_TX_EDITOR_XML_DOM_ADAPTER_INTERFACE* xml_presentation, MVR_TX_CHANGE_STATUS* change_status,
    MVR_TX_UNDO_MANAGER* undo_manager)
    : m_node_factory(node_factory)
    , m_xml_presentation(xml_presentation)
    , m_change_status(change_status)
    , m_undo_manager(undo_manager) {}

void MVR_TX_PLUGIN_MNEMONICS_INFO_SET::load() {
    m_items.clear();
    auto* element = m_xml_presentation ? m_xml_presentation->find_element(ROOT_ELEMENT, 0) : nullptr;
    if (!element) {
        m_root = m_node_factory->create_node();
        m_root->set_type_name(ROOT_ELEMENT);
        return;
    }
    m_root = mvr_tx_read_generic_subtree(m_node_factory, element);
    for (auto* node = m_root->get_first_child(); node; node = node->get_next_sibling())
        if (std::strcmp(node->get_type_name(), ITEM_ELEMENT) == 0)
            m_highest_id = std::max(m_highest_id, append_item(node)->get_plugin_id());
}

void MVR_TX_PLUGIN_MNEMONICS_INFO_SET::commit() {
    MSG_CHECK(this->m_xml_presentation != NULL, "MVR");
    // Without items an element that is there is emptied, or they would be back after the next load.
    if (is_empty() && !m_xml_presentation->find_element(ROOT_ELEMENT, 0)) return;
    mvr_tx_write_child(m_xml_presentation->get_dom_element(), m_root);
}

MVR_TX_PLUGIN_MNEMONICS_INFO_ITEM*
MVR_TX_PLUGIN_MNEMONICS_INFO_SET::append_item(MVR_TX_GENERIC_NODE_INTERFACE* node) {
    return m_items
        .emplace_back(std::make_unique<MVR_TX_PLUGIN_MNEMONICS_INFO_ITEM>(m_node_factory, node,
                                                                          m_change_status, m_undo_manager))
        .get();
}

MVR_TX_PLUGIN_MNEMONICS_INFO_ITEM* MVR_TX_PLUGIN_MNEMONICS_INFO_SET::add_item() {
    MVR_TX_GENERIC_NODE_INTERFACE* node = m_node_factory->create_node();
    node->set_type_name(ITEM_ELEMENT);
    m_undo_manager->perform<MVR_TX_UNDO_ACTION_GENERIC_NODE_APPEND_CHILD>(nullptr, m_root, node);
    MVR_TX_PLUGIN_MNEMONICS_INFO_ITEM* item = append_item(node);
    item->set_plugin_id(++m_highest_id);
    return item;
}

MVR_TX_PLUGIN_MNEMONICS_INFO_ITEM*
MVR_TX_PLUGIN_MNEMONICS_INFO_SET::load_item(MVR_TX_EDITOR_XML_DOM_ADAPTER_INTERFACE* element) {
    MVR_TX_GENERIC_NODE_INTERFACE* node = mvr_tx_read_generic_subtree(m_node_factory, element);
    node->set_type_name(ITEM_ELEMENT);
    m_root->append_child(node);
    const int table_id = get_new_static_plugin_mnemonics_table_id();
    MVR_TX_PLUGIN_MNEMONICS_INFO_ITEM* item = append_item(node);
    item->set_plugin_id(++m_highest_id);
    if (item->get_static_table_id() < 0) item->assign_static_table_id(table_id);
    return item;
}

MVR_TX_PLUGIN_MNEMONICS_INFO_ITEM* MVR_TX_PLUGIN_MNEMONICS_INFO_SET::find_item(int plugin_id) const {
    const auto found = std::ranges::find_if(m_items, [&](const auto& item) {
        return item->get_node()->get_parent() == m_root && item->get_plugin_id() == plugin_id;
    });
    return found == m_items.end() ? nullptr : found->get();
}

void MVR_TX_PLUGIN_MNEMONICS_INFO_SET::remove_item(int plugin_id) {
    if (MVR_TX_PLUGIN_MNEMONICS_INFO_ITEM* item = find_item(plugin_id))
        m_undo_manager->perform<MVR_TX_UNDO_ACTION_GENERIC_NODE_REMOVE>(nullptr, item->get_node());
}

bool MVR_TX_PLUGIN_MNEMONICS_INFO_SET::is_empty() const {
    return std::ranges::none_of(m_items,
                                [&](const auto& item) { return item->get_node()->get_parent() == m_root; });
}

int MVR_TX_PLUGIN_MNEMONICS_INFO_SET::get_new_static_plugin_mnemonics_table_id() const {
    std::set<int> used;
    for (const auto& item : m_items)
        used.insert(item->get_static_table_id());
    int id = 0;
    while (used.contains(id))
        ++id;
    return id;
}
