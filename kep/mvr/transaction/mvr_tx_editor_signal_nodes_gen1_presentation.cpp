/*
 * Loads and saves the signal nodes as two separate trees, one for each tab. The inherited members
 * hold the setup tree, so the inherited methods complete that one, while the data tree is reached
 * through m_data_tab. Both trees get fresh wire attributes before they are written to their views.
 */
#include "mvr_tx_editor_signal_nodes_gen1_presentation.h"

#include "mvr_data_signal_set.h"
#include "mvr_tx_editor_xml_dom_adapter.h"
#include "mvr_tx_node_reader.h"
#include "mvr_tx_node_tree_gen1.h"
#include "mvr_tx_node_values.h"
#include "mvr_tx_node_vectorization.h"
#include "mvr_tx_node_writer.h"
#include "mvr_xml.h"

// The base class gets the names, factory and front holder of the setup tab, which is why
// complete_tree() works on the setup tree alone.
MVR_TX_EDITOR_SIGNAL_NODES_GEN1_PRESENTATION::MVR_TX_EDITOR_SIGNAL_NODES_GEN1_PRESENTATION(
    MVR_DATA_SIGNAL_SET* signal_set, MVR_TX_EDITOR_XML_DOM_ADAPTER_INTERFACE* xml_presentation,
    MVR_TX_NODE_TREE_GEN1& setup_tab)
    : MVR_TX_EDITOR_SIGNAL_NODES_GEN2_PRESENTATION(signal_set, &setup_tab.get_names(), xml_presentation,
                                                   setup_tab.get_node_factory(), setup_tab.get_front_holder(),
                                                   setup_tab.get_plugin_mnemonics())
    , m_data_tab(setup_tab.get_other()) {}

void MVR_TX_EDITOR_SIGNAL_NODES_GEN1_PRESENTATION::load() {
    m_node_vec_front->set_front(
        MVR_TX_NODE_READER(m_signal_set, m_node_factory, m_plugins).read_setup_view());
    // Needs the front set just before, and refreshes the wire attributes of the setup tree itself.
    complete_tree();
    m_data_tab.get_front_holder()->set_front(
        MVR_TX_NODE_READER(m_signal_set, m_data_tab.get_node_factory(), m_plugins).read_data_view());
    m_data_tab.load_missing_rows();
    // Comes after load_missing_rows(), so that rows it adds are covered too.
    refresh_wire_attributes(m_data_tab.get_front());
}

void MVR_TX_EDITOR_SIGNAL_NODES_GEN1_PRESENTATION::commit() {
    const MVR_XML_DOM_GUARD guard;
    // A group's plug-in settings stand with the group as well.
    const auto get_plugin_settings = [&](NODE* node) -> NODE* {
        // Holds for a group whose radix is the plug-in one; for any other node the result is null.
        // The settings come from the data tab even when the setup view is written.
        const bool is_shown = node->has_child() && std::string_view(mvr_tx_get_text(node, "radix")) ==
                                                       mvr_tx_to_text(MVR_GTYPE_MNEMONICS_PLUG_IN);
        MVR_TX_PLUGIN_MNEMONICS_INFO_ITEM* settings = is_shown ? m_data_tab.find_plugin(node) : nullptr;
        return settings ? settings->get_node() : nullptr;
    };
    NODE* const setup_front = m_node_vec_front->get_front();
    refresh_wire_attributes(setup_front);
    refresh_wire_attributes(m_data_tab.get_front());
    mvr_tx_write_signal_view(m_signal_set->get_data_view(), m_data_tab.get_front(),
                             MVR_TX_GENERIC_NODE_ITERATOR::is_data_tab_node, get_plugin_settings);
    mvr_tx_write_signal_view(m_signal_set->get_setup_view(), setup_front,
                             MVR_TX_GENERIC_NODE_ITERATOR::is_setup_tab_node, get_plugin_settings);
    // The inherited load() prefers this element to the two views, so the views just written would
    // be passed over if it stayed.
    if (auto* tree = mvr_xml_find_child_element_w(m_signal_set->get_presentation_dom_node(),
                                                  u"unified_setup_data_view"))
        mvr_xml_release(tree);
}
