#include "mvr_tx_signal_view_writer.h"

#include "mvr_data_signal_set.h"
#include "mvr_tx_node_values.h"
#include "mvr_tx_node_vectorization.h"
#include "mvr_xml.h"

#include <optional>
#include <string>
#include <zyl_msg.h>

namespace {

using NODE = MVR_TX_GENERIC_NODE_INTERFACE;

void copy_attributes(MVR_DATA_SIGNAL_VIEW_NODE& target, NODE* source) {
    MVR_TX_GENERIC_NODE_ATTRIBUTES_INTERFACE* attributes = source->get_attributes();
    for (const std::string& name : *attributes->get_names())
        mvr_xml_set_attribute(target.get_dom_node(), name.c_str(), attributes->get_value(name.c_str()));
}

// Builds one of the two views, node by node.
class VIEW_WRITER {
public:
    explicit VIEW_WRITER(MVR_DATA_SIGNAL_VIEW* view)
        : m_view(view) {
        view->remove_all_view_nodes();
    }

    void begin_group(NODE* group) {
        MSG_CHECK(!m_group, "MVR");
        m_group = m_view->create_bus_node(mvr_tx_get_text(group, "name"));
        m_is_group_empty = true;
    }

    // A group without members in this view is left out.
    void end_group(NODE* group) {
        if (!m_is_group_empty) append_top_level(*m_group, group);
        m_group.reset();
    }

    void add_signal(NODE* signal) {
        MVR_DATA_SIGNAL_VIEW_NODE net = m_view->create_net_node(mvr_tx_get_text(signal, "name"));
        if (!m_group) {
            append_top_level(net, signal);
            return;
        }
        m_group->append_child(net);
        copy_attributes(net, signal);
        m_is_group_empty = false;
    }

private:
    void append_top_level(MVR_DATA_SIGNAL_VIEW_NODE& node, NODE* source) {
        if (m_last)
            m_last->append_after(node);
        else
            m_view->insert_first_node(node);
        copy_attributes(node, source);
        m_last = node;
    }

    MVR_DATA_SIGNAL_VIEW* m_view;
    std::optional<MVR_DATA_SIGNAL_VIEW_NODE> m_last;
    std::optional<MVR_DATA_SIGNAL_VIEW_NODE> m_group;
    bool m_is_group_empty = true;
};

void write_nodes(NODE* node, VIEW_WRITER& data_view, VIEW_WRITER& setup_view) {
    for (; node; node = node->get_next_sibling()) {
        if (node->has_child()) {
            data_view.begin_group(node);
            setup_view.begin_group(node);
            write_nodes(node->get_first_child(), data_view, setup_view);
            data_view.end_group(node);
            setup_view.end_group(node);
            continue;
        }
        if (MVR_TX_GENERIC_NODE_ITERATOR::is_data_tab_node(node)) data_view.add_signal(node);
        if (MVR_TX_GENERIC_NODE_ITERATOR::is_setup_tab_node(node)) setup_view.add_signal(node);
    }
}

} // namespace

void mvr_tx_write_signal_views(MVR_DATA_SIGNAL_SET& signal_set, NODE* front) {
    VIEW_WRITER data_view(signal_set.get_data_view());
    VIEW_WRITER setup_view(signal_set.get_setup_view());
    write_nodes(front, data_view, setup_view);
}
