/*
 * Keeps a map from instance to analyzer node behind one mutex, with a condition variable for
 * callers that must wait for an entry to leave or become idle. create_node refuses unsuitable
 * instances and builds the node, and insert enters it once nothing conflicts. The run's owner ends
 * with remove, or with keep, after which the idle node can be taken out, replaced or removed.
 * Nodes dropped from the map are moved into a local declared before the lock, so their destructors
 * run after the mutex is free.
 */
#include "tad_node_registry.h"

#include "hub/tad_error.h"
#include "mvr_data_instance.h"
#include "mvr_data_session.h"
#include "mvr_data_signal_set.h"
#include "mvr_data_trigger.h"
#include "tad_msg.h"

#include <algorithm>
#include <zyl_cfg_ini.h>

namespace {

// The version of the instance's node, found on the device when the session doesn't know it.
unsigned get_version(MVR_DATA_INSTANCE* instance) {
    MVR_DATA_INSTANCE_INFO info = instance->get_node_info();
    const MVR_DATA_SESSION* session = instance->get_session();
    // Without a session there are no names to look the device up by, so the version in the
    // instance's own info has to do.
    if (!instance->is_version_not_defined() || !session) return info.version;
    const char* hardware_name = session->get_jtag_chain_name();
    const char* device_name = session->get_jtag_device_name();
    const auto is_named = [](const char* name) { return name && *name; };
    if (is_named(hardware_name) && is_named(device_name) &&
        tad_infer_version(hardware_name, device_name, &info))
        instance->set_inferred_node_version(info.version);
    return info.version;
}

} // namespace

// Never destroyed: acquisitions may still run when the process ends.
TAD_NODE_REGISTRY& TAD_NODE_REGISTRY::get() {
    // Only the reference is static, so no destructor runs at exit. The language initializes it
    // once even when several threads make the first call.
    static TAD_NODE_REGISTRY& registry = *new TAD_NODE_REGISTRY;
    return registry;
}

TAD_NODE_REGISTRY::TAD_NODE_REGISTRY()
    : m_is_simulation(cfg_is_on("ogh_simulation"))
    , m_is_crc_bypassed(cfg_is_on("wdk_bypass_crc_check")) {}

TAD_CONTROL_NODE_WDK* TAD_NODE_REGISTRY::create_node(const TAD_CONTROL_NODE_WDK::REQUEST& request,
                                                     CONFLICT conflict, unsigned* status) {
    MSG_CHECK(request.log != NULL, "TAD");
    const MVR_DATA_TRIGGER* trigger = request.log->get_trigger();
    MSG_CHECK(trigger != NULL, "TAD");
    const MVR_DATA_SIGNAL_SET* signals = trigger->get_signal_set();
    MSG_CHECK(signals != NULL, "TAD");
    MVR_DATA_INSTANCE* instance = signals->get_instance();

    const MVR_DATA_INSTANCE_INFO info = instance->get_node_info();
    std::unique_ptr<MSG_POST> refusal;
    unsigned version = 0;
    if (!instance->is_wendrak_node()) {
        refusal =
            tad_msg_etad_unknown_node_type(instance->get_name(), static_cast<int>(info.mfg_id), info.node_id);
    } else {
        // Asked for only after the node type has passed, since this may go to the device.
        version = get_version(instance);
        if (version > TAD_CONTROL_NODE_WDK::LATEST_VERSION) refusal = tad_msg_etad_no_kep_node();
    }
    if (refusal) {
        refusal->post();
        *status = TAD_NODE_NOT_FOUND;
        return nullptr;
    }
    // The node is built before the registry's lock is taken, so a conflict shows only in insert,
    // which then destroys it.
    return insert(TAD_CONTROL_NODE_WDK::create(request, version), conflict, status);
}

TAD_CONTROL_NODE_WDK* TAD_NODE_REGISTRY::insert(std::unique_ptr<TAD_CONTROL_NODE_WDK> node, CONFLICT conflict,
                                                unsigned* status) {
    const MVR_DATA_INSTANCE* instance = node->get_instance();
    NODES::node_type replaced; // destroyed after the lock is released, like every node
    std::unique_lock lock(m_mutex);
    for (;;) {
        auto found = m_nodes.find(instance);
        if (found != m_nodes.end() && found->second.is_kept && conflict == CONFLICT::REPLACE_IDLE) {
            // Extracting takes the entry out without destroying the node. The search for a rival
            // on the device still follows.
            replaced = m_nodes.extract(found);
            found = m_nodes.end();
        }
        // Another instance's run matters only when this instance has no entry itself. So rival
        // equals found exactly when the obstacle is the instance's own node.
        const auto rival = found == m_nodes.end() ? find_rival(*node) : found;
        if (rival == m_nodes.end()) break;
        // The own entry is refused only with GIVE_UP. Another instance's run is refused whatever
        // the conflict mode, unless it is stopping.
        if (rival == found ? conflict == CONFLICT::GIVE_UP : !rival->second.node->is_stopping()) {
            lock.unlock();
            *status = tad_map_error(KEP_BUSY);
            return nullptr;
        }
        // The mutex is free during the wait and the map may change, so the loop looks everything
        // up again instead of using old iterators.
        m_changed.wait(lock);
    }
    // The key is free here, so emplace does insert. The returned pointer stays valid until the
    // entry's node is removed or replaced.
    return m_nodes.emplace(instance, ENTRY{std::move(node), false}).first->second.node.get();
}

// The caller must hold the mutex. Kept nodes don't count as rivals, and in simulation nothing
// does.
TAD_NODE_REGISTRY::NODES::iterator TAD_NODE_REGISTRY::find_rival(const TAD_CONTROL_NODE_WDK& node) {
    return std::ranges::find_if(m_nodes, [&](const auto& entry) {
        return !m_is_simulation && !entry.second.is_kept &&
               entry.second.node->get_place() == node.get_place();
    });
}

void TAD_NODE_REGISTRY::remove(TAD_CONTROL_NODE_WDK* node) {
    // Closing happens without the mutex, so other threads can go on. The entry is still in the map
    // meanwhile and holds back new runs of the instance.
    node->close(); // before another run may use the instance
    NODES::node_type removed;
    const std::lock_guard guard(m_mutex);
    removed = m_nodes.extract(node->get_instance());
    m_changed.notify_all();
}

void TAD_NODE_REGISTRY::keep(TAD_CONTROL_NODE_WDK* node) {
    const std::lock_guard guard(m_mutex);
    // The node must be in the map: at throws when the instance has no entry.
    m_nodes.at(node->get_instance()).is_kept = true;
    m_changed.notify_all();
}

std::unique_ptr<TAD_CONTROL_NODE_WDK> TAD_NODE_REGISTRY::take_kept(const MVR_DATA_INSTANCE* instance) {
    std::unique_lock lock(m_mutex);
    for (;;) {
        const auto found = m_nodes.find(instance);
        if (found == m_nodes.end()) return nullptr;
        // Ownership goes to the caller and the entry disappears, so the node has to go through
        // insert before its next run.
        if (found->second.is_kept) return std::move(m_nodes.extract(found).mapped().node);
        m_changed.wait(lock);
    }
}

bool TAD_NODE_REGISTRY::remove_kept(const MVR_DATA_INSTANCE* instance) {
    NODES::node_type removed;
    const std::lock_guard guard(m_mutex);
    const auto found = m_nodes.find(instance);
    // Unlike take_kept, this doesn't wait for a node in use but returns at once.
    if (found == m_nodes.end() || !found->second.is_kept) return false;
    removed = m_nodes.extract(found);
    m_changed.notify_all();
    return true;
}

void TAD_NODE_REGISTRY::remove_kept() {
    NODES removed;
    const std::lock_guard guard(m_mutex);
    for (auto entry = m_nodes.begin(); entry != m_nodes.end();) {
        // Taken before the extraction, which makes the iterator to the extracted entry useless for
        // going on.
        const auto next = std::next(entry);
        if (entry->second.is_kept) removed.insert(m_nodes.extract(entry));
        entry = next;
    }
    m_changed.notify_all();
}

bool TAD_NODE_REGISTRY::is_device_in_use(const std::string& hardware_name, const std::string& device_name) {
    const std::string device = TAD_CONTROL_NODE_WDK::get_place(hardware_name, device_name);
    // Reads the map, so it may be called only with the mutex held. The wait below also evaluates
    // its condition under the lock.
    const auto has_run = [&](bool is_stopping) {
        return !m_is_simulation && std::ranges::any_of(m_nodes, [&](const auto& entry) {
            const TAD_CONTROL_NODE_WDK& node = *entry.second.node;
            return !entry.second.is_kept && node.is_stopping() == is_stopping &&
                   node.get_place().starts_with(device);
        });
    };
    std::unique_lock lock(m_mutex);
    // One run that isn't stopping settles the answer at once, even while others stop. With only
    // stopping runs, it waits until they are gone and returns false.
    m_changed.wait(lock, [&] { return has_run(false) || !has_run(true); });
    return has_run(false);
}

bool TAD_NODE_REGISTRY::request_stop(const MVR_DATA_INSTANCE* instance) {
    const std::lock_guard guard(m_mutex);
    const auto found = m_nodes.find(instance);
    if (found == m_nodes.end()) return false;
    // The mutex keeps remove from destroying the node during this call. The entry stays until the
    // node's owner removes it.
    found->second.node->request_stop();
    return true;
}

void TAD_NODE_REGISTRY::request_stop() {
    const std::lock_guard guard(m_mutex);
    for (const auto& [instance, entry] : m_nodes)
        entry.node->request_stop();
}
