/*
 * Keeps the session's instances and creates new ones. An instance is held in the m_instances
 * vector, which gives the order, and in m_instance_map, which keeps names unique, while its
 * element sits in the document. append fills these together, whether the instance is new or was
 * read from a file; the delete functions undo one place at a time, so a caller has to go through
 * them all.
 */
#include "mvr_data_instance.h"
#include "mvr_data_session.h"
#include "mvr_msg.h"
#include "mvr_xml.h"

#include <algorithm>
#include <array>
#include <zyl_gen.h>

int MVR_DATA_SESSION::get_num_instances() const {
    return static_cast<int>(m_instances.size());
}

MVR_DATA_INSTANCE* MVR_DATA_SESSION::get_instance_at(int index) const {
    return index >= 0 && index < get_num_instances() ? m_instances[index] : nullptr;
}

MVR_DATA_INSTANCE* MVR_DATA_SESSION::find_instance(const char* name) const {
    return m_instance_map.find(name);
}

// Null means an empty or a taken name, and a warning has been posted for either. The unique_ptr
// destroys a refused instance; once append has accepted it, ownership passes to the session's raw
// pointers.
MVR_DATA_INSTANCE* MVR_DATA_SESSION::create_instance(const char* name) {
    if (gen_is_empty_string(name)) { // no file keeps such an instance
        mvr_msg_wmvr_missing_name("instance")->post();
        return nullptr;
    }
    auto instance = std::make_unique<MVR_DATA_INSTANCE>(m_dom_doc, name);
    if (!append(instance.get(), true)) {
        mvr_msg_wmvr_duplicate_name(name)->post();
        return nullptr;
    }
    return instance.release();
}

// The id is chosen before the new instance is appended, so the instance does not count itself
// among those in use.
MVR_DATA_INSTANCE* MVR_DATA_SESSION::create_wendrak_instance(const char* name) {
    MVR_DATA_INSTANCE_INFO info;
    info.mfg_id = MVR_DATA_INSTANCE_INFO::WENDRAK_MFG_ID;
    info.node_id = MVR_DATA_INSTANCE_INFO::WENDRAK_NODE_ID;
    info.version = MVR_DATA_INSTANCE_INFO::CURRENT_VERSION;
    info.inferred_version = MVR_DATA_INSTANCE_INFO::VERSION_NOT_DEFINED;
    assign_wendrak_inst_id(&info);
    const std::string numbered = "auto_wendrak_" + std::to_string(info.instance_id);
    std::string automatic = numbered;
    // For id 0 the names tried are "auto_wendrak_0", then "auto_wendrak_0 (0)", "auto_wendrak_0
    // (1)" and so on until one is free.
    for (int i = 0; find_instance(automatic.c_str()); ++i)
        automatic = numbered + " (" + std::to_string(i) + ")";
    MVR_DATA_INSTANCE* instance = create_instance(name ? name : automatic.c_str());
    if (!instance) return nullptr;
    instance->set_entity_name("kep_wendrak");
    instance->set_source_filename("kep_wendrak.vhd");
    instance->set_auto_node(true);
    instance->set_node_info(info);
    return instance;
}

// One above the highest id of the same kind of node; when that was the last one, the lowest free one.
void MVR_DATA_SESSION::assign_wendrak_inst_id(MVR_DATA_INSTANCE_INFO* info) const {
    info->instance_id = 0;
    if (m_instances.empty()) return;
    std::array<bool, 256> used{};
    int highest = 0;
    for (const MVR_DATA_INSTANCE* instance : m_instances) {
        const MVR_DATA_INSTANCE_INFO other = instance->get_node_info();
        const bool is_same_kind = other.mfg_id == info->mfg_id && other.node_id == info->node_id;
        // The next compilation makes the current version of a node without one.
        const bool may_be_same_version = other.version == info->version || instance->is_version_not_defined();
        if (!is_same_kind || !may_be_same_version) continue;
        used[other.instance_id] = true;
        highest = std::max<int>(highest, other.instance_id);
    }
    const auto free = std::find(used.begin(), used.end(), false);
    // With ids 0 and 2 in use the result is 3. With 0 and 255 in use nothing lies above, so the
    // lowest gap, 1, is taken. When all 256 are in use the id is 0 and is shared.
    const int id = highest < 255        ? highest + 1
                   : free == used.end() ? 0
                                        : static_cast<int>(free - used.begin());
    info->instance_id = static_cast<std::uint8_t>(id);
}

// The name map comes first because it alone can refuse; a duplicate then leaves the vector and the
// document untouched. add_element is false for an instance whose element is already in the
// document.
bool MVR_DATA_SESSION::append(MVR_DATA_INSTANCE* instance, bool add_element) {
    if (!m_instance_map.insert(instance)) return false;
    m_instances.push_back(instance);
    if (add_element) mvr_xml_append(m_dom_session, instance->get_dom_node());
    instance->set_session(this);
    return true;
}

// Takes out the pointer without destroying the instance, and does nothing when it is not there.
void MVR_DATA_SESSION::delete_from_vector(MVR_DATA_INSTANCE* instance) {
    const auto at = std::find(m_instances.begin(), m_instances.end(), instance);
    if (at != m_instances.end()) m_instances.erase(at);
}

bool MVR_DATA_SESSION::insert_into_name_map(MVR_DATA_INSTANCE* instance) {
    return m_instance_map.insert(instance);
}

void MVR_DATA_SESSION::delete_from_name_map(MVR_DATA_INSTANCE* instance) {
    m_instance_map.remove(instance);
}
