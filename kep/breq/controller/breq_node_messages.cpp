/*
 * Collects nodes whose partition keeps a netlist they cannot be tapped from, and later tells the
 * user and offers a change. check_partition() files such a node by tap mode; show() empties the
 * collections and hands each to show_partitions() with the KIND that holds its texts and netlist
 * type. Partitions are changed through the partition manager. The ids of declined partitions
 * outlast a show(), so later calls do not ask about them again.
 */
#include "breq_node_messages.h"

#include "breq_design.h"
#include "breq_messages.h"

#include <map>
#include <utility>
#include <yux_fux.h>
#include <zyl_cfg_ini.h>

namespace {

using ITEM = BREQ_MESSAGE<MSG_I, const char*>;

// `list` makes the message that holds the entries. No names post nothing, so no heading appears
// alone. 100 names give 100 entries; 150 give the first 100 and one "etc." made with `etc_item`.
template <class LIST>
void post_list(const LIST& list, const ITEM& item, const ITEM& etc_item,
               const std::vector<std::string>& names) {
    constexpr std::size_t MAX_NAMED = 100;
    if (names.empty()) return;
    const auto message = list();
    for (std::size_t i = 0; i < std::min(names.size(), MAX_NAMED); ++i)
        message->add_msg(item(names[i].c_str()).release());
    if (names.size() > MAX_NAMED) message->add_msg(etc_item("etc.").release());
    message->post();
}

// Climbs from the instance through its parents to the nearest one that is a partition. The root is
// looked up as "|" and not by its own path. Null when the climb passes the top without a match.
FUX_PARTITION* find_partition(LOX_INSTANCE_NAME* name, const LOX_INSTANCE_NAME* root) {
    const FUX_PARTITION_MANAGER* const manager = FUX_PARTITION_MANAGER::get_instance();
    for (; name; name = name->get_parent()) {
        const char* path = name == root ? "|" : name->get_short_hpath().c_str();
        if (FUX_PARTITION* partition = manager->get_partition_by_short_hpath(path)) return partition;
    }
    return nullptr;
}

bool set_netlist_type(const std::vector<FUX_PARTITION*>& partitions, int type) {
    FUX_PARTITION_MANAGER* const manager = FUX_PARTITION_MANAGER::get_instance();
    if (!manager->begin_modify()) return false;
    for (FUX_PARTITION* partition : partitions)
        if (!manager->set_netlist_type(partition, type)) return false;
    return manager->end_modify(false);
}

// The whole design may follow the partition that was changed.
void offer_post_fit_for_others() {
    // The partition changed just before is post-fit by now, so this filter leaves it out. Without
    // others there is no question.
    std::vector<FUX_PARTITION*> others;
    for (FUX_PARTITION* partition : FUX_PARTITION_MANAGER::get_instance()->get_partitions())
        if (partition->get_type() == FUX_PARTITION::USER_PARTITION &&
            partition->get_netlist_type() != FUX_NETLIST_POST_FIT)
            others.push_back(partition);
    if (!others.empty() && breq_msg_ynbreq_post_fitting_invalid_other_partition_assignments()->prompt() ==
                               MSG_PROMPT::MSG_VALUE_YES)
        set_netlist_type(others, FUX_NETLIST_POST_FIT);
}

} // namespace

// How nodes of one compile stage are spoken of.
struct BREQ_NODE_MESSAGES::KIND {
    // The type that a partition gets when the user agrees.
    int netlist_type;
    // Asked for the root partition; `ask` serves the others.
    const BREQ_MESSAGE<MSG_YN_OFFER>& ask_top;
    const BREQ_MESSAGE<MSG_YN_OFFER>& ask;
    // Shown when the user agreed but the change failed.
    const BREQ_MESSAGE<MSG_O>& not_supported;
    // Shown once in place of all questions when the dialog is switched off.
    const BREQ_MESSAGE<MSG_O_REMARK>& see_messages;
    // Lists the nodes whose partition was changed; `wrong_list` takes those left as they were.
    const BREQ_MESSAGE<MSG_I>& changed_list;
    const ITEM& changed_item;
    const BREQ_MESSAGE<MSG_W>& wrong_list;
    const ITEM& wrong_item;
};

// The values must follow the order of KIND's members. Both questions share one type, and so do
// both items, so a swap would still compile and show the wrong text.
const BREQ_NODE_MESSAGES::KIND BREQ_NODE_MESSAGES::PRE_SYNTHESIS = {
    FUX_NETLIST_SOURCE_FILE,
    breq_msg_ynbreq_pre_synthesis_invalid_top_partition_assignment,
    breq_msg_ynbreq_pre_synthesis_invalid_partition_assignments,
    breq_msg_obreq_pre_synthesis_partition_not_supported,
    breq_msg_obreq_pre_synthesis_invalid_partition_assignments,
    breq_msg_ibreq_pre_synthesis_valid_partition_list,
    breq_msg_ibreq_pre_synthesis_valid_partition_item,
    breq_msg_wbreq_pre_synthesis_invalid_partition_list,
    breq_msg_ibreq_pre_synthesis_invalid_partition_item,
};

const BREQ_NODE_MESSAGES::KIND BREQ_NODE_MESSAGES::POST_FITTING = {
    FUX_NETLIST_POST_FIT,
    breq_msg_ynbreq_post_fitting_invalid_top_partition_assignment,
    breq_msg_ynbreq_post_fitting_invalid_partition_assignments,
    breq_msg_obreq_post_fitting_partition_not_supported,
    breq_msg_obreq_post_fitting_invalid_partition_assignments,
    breq_msg_ibreq_post_fitting_valid_partition_list,
    breq_msg_ibreq_post_fitting_valid_partition_item,
    breq_msg_wbreq_post_fitting_invalid_partition_list,
    breq_msg_ibreq_post_fitting_invalid_partition_item,
};

bool BREQ_NODE_MESSAGES::check_partition(const std::string& name, MVR_DATA_WIRE_TAP_MODE mode) {
    const BREQ_DESIGN design(mode != MVR_MTYPE_PROBEONLY_TAP);
    LOX_INSTANCE_NAME* const found =
        design ? design.get_root()->find_in_descendants(name.c_str(), false) : nullptr;
    // Nodes that the design does not have, and projects not in incremental mode, pass without a
    // check.
    if (!found || FUX_PARTITION_MANAGER::get_instance()
                          ->get_project_info()
                          ->get_effective_incremental_compilation_mode() != FUX_PROJECT_INFO::INCREMENTAL)
        return true;
    FUX_PARTITION* const partition = find_partition(found, design.get_root());
    // A node without a partition counts as fitting any netlist. It returns below, so no null
    // partition gets into the lists that show_partitions() dereferences.
    const int type = partition ? partition->get_netlist_type() : FUX_NETLIST_ANY;
    const bool is_classic = mode == MVR_MTYPE_CLASSIC_TAP;
    // A classic tap needs the source netlist, the other modes the post-fit one. A classic tap in a
    // post-fit partition thus goes to m_pre_synthesis and gives false.
    if (type == FUX_NETLIST_ANY || type == FUX_NETLIST_ANY_32 ||
        type == (is_classic ? FUX_NETLIST_SOURCE_FILE : FUX_NETLIST_POST_FIT))
        return true;
    (is_classic ? m_pre_synthesis : m_post_fitting).push_back({name, partition});
    return false;
}

void BREQ_NODE_MESSAGES::show() {
    // Each collection is emptied before it is shown. Prompts run the event loop, and nodes checked
    // meanwhile then wait for the next show() instead of disturbing this one.
    const std::vector<std::string> untappable = std::exchange(m_untappable, {});
    if (!untappable.empty()) breq_msg_obreq_invalid_post_fitting_node_assignments()->prompt();
    post_list(breq_msg_wbreq_invalid_wendrak_node_assignment_list,
              breq_msg_ibreq_pre_synthesis_node_assignment_item,
              breq_msg_ibreq_invalid_wendrak_node_assignment_item, untappable);
    show_partitions(PRE_SYNTHESIS, std::exchange(m_pre_synthesis, {}), &m_declined_pre_synthesis);
    show_partitions(POST_FITTING, std::exchange(m_post_fitting, {}), &m_declined_post_fitting);
}

void BREQ_NODE_MESSAGES::show_partitions(const KIND& kind, std::vector<NODE> nodes, std::set<int>* declined) {
    const bool may_ask = cfg_is_on("breq_use_equivalent_netlist_dialog", true);
    if (!nodes.empty() && !may_ask) kind.see_messages()->prompt();
    // Holds the outcome for each partition met in this call. The lookup that ends the loop body
    // also enters false for partitions that were declined or not asked about. Three nodes in one
    // partition thus bring one question, and after a successful change all three land in
    // changed_nodes.
    std::map<const FUX_PARTITION*, bool> is_changed;
    std::vector<std::string> changed_nodes, wrong_nodes;
    for (const NODE& node : nodes) {
        const int id = node.partition->get_id();
        if (may_ask && !is_changed.contains(node.partition) && !declined->contains(id)) {
            const auto& question = id == FUX_PARTITION::ROOT_ID ? kind.ask_top : kind.ask;
            if (question()->prompt() != MSG_PROMPT::MSG_VALUE_YES) {
                declined->insert(id);
            } else {
                // A failed change is recorded as false, so this call does not ask again. The id
                // does not join `declined`, so a later show() may.
                is_changed[node.partition] = set_netlist_type({node.partition}, kind.netlist_type);
                if (!is_changed[node.partition])
                    kind.not_supported()->prompt();
                else if (kind.netlist_type == FUX_NETLIST_POST_FIT)
                    offer_post_fit_for_others();
            }
        }
        (is_changed[node.partition] ? changed_nodes : wrong_nodes).push_back(node.name);
    }
    post_list(kind.changed_list, kind.changed_item, kind.changed_item, changed_nodes);
    post_list(kind.wrong_list, kind.wrong_item, kind.wrong_item, wrong_nodes);
}
