/*
 * Builds the devices of a JTAG chain from a text description and hands out numbered handles for
 * their hubs and nodes. A lookup by name first loads the chain if the settings or the project
 * changed; loading turns sections into descriptions, keeps a former device whose description is
 * equal, and gives a new one its nodes. The chain's mutex guards the chain, the handles and each
 * device's description, while a device's own mutex guards its nodes and its broadcast. Where both
 * are held, the chain's is taken first. The chain's private methods don't lock, so their callers
 * must hold its mutex.
 */
#include "dosk_chain.h"

#include "dosk_clock.h"

#include <algorithm>
#include <fio_list.h>
#include <iostream>
#include <utility>
#include <zyl_cfg_ini.h>
#include <zyl_gen.h>

namespace {

// The count of nodes is given out as an unsigned char, so 255 is the most that fits; 256 would
// read as 0.
constexpr size_t MAXIMUM_NODES = 255;

// A broken description must be told from a missing one, and nobody else can say where it is broken.
void report(const std::string& path, int line, const char* text) {
    std::cerr << path << ':' << line << ": " << text << '\n';
}

// Worked out anew at each lookup, as the setting and the project's folder may change meanwhile. A
// relative path counts from the folder of the project, or from the start folder.
std::string get_chain_path() {
    FIO_PATH path = cfg_get_value("dosk_chain_file");
    if (path.empty()) return gen_get_device_db_fullpath() + "/chain.txt";
    path.become_absolute(gen_get_project_or_start_dir_path().fullpath());
    return path.fullpath();
}

std::string get_current_image() {
    return KEP_IMAGE::get_path(gen_get_project_revision());
}

// The programming file that was written last; empty when there is none.
std::string find_latest_image() {
    // File names are appended to this without a separator, so it has to end with one.
    const std::string folder = gen_get_project_output_directory().fullpath();
    std::vector<std::string> names;
    fio_list(folder, &names);
    // Pairs compare by time first and by path on a tie: of two files written at time 100, a.sof
    // and b.sof, the second is taken. Without a match the path stays empty.
    std::pair<std::int64_t, std::string> latest;
    for (const std::string& name : names) {
        FIO_FILE_STATUS status;
        if (name.ends_with(fio_get_extension_string(FIO_EXTENSION_TYPE_SOF)) &&
            FIO_FILE_SYSTEM::status(folder + name, &status))
            latest = std::max(latest, {status.modification_time, folder + name});
    }
    return latest.second;
}

// The programming file that the device starts with.
std::string find_image(const KEP_IMAGE_SECTION& device) {
    // Without an open revision, "current" falls back to the latest file. Other texts are taken as
    // a path.
    const std::string name = device.get_text("image");
    if (name == "current" && !gen_get_project_revision().empty()) return get_current_image();
    return name == "current" || name == "latest" ? find_latest_image() : device.get_path("image");
}

// Gives the lowest number that isn't in use: with 0, 1 and 3 open it is 2. Closed numbers come
// back soon, so the lock must be held from here until the handle is stored.
template <class HANDLES> int get_free_handle(const HANDLES& handles) {
    int handle = 0;
    while (handles.count(handle))
        ++handle;
    return handle;
}

} // namespace

// It's all or nothing: one bad section drops the nodes that were already made. A section beyond
// the limit counts as bad too, and is reported with its own line.
std::optional<DOSK_DEVICE::NODES> dosk_make_nodes(const std::vector<KEP_IMAGE_SECTION>& sections) {
    DOSK_DEVICE::NODES nodes;
    // Made anew for each call, so only nodes that were made together share the time.
    const auto clock = std::make_shared<DOSK_CLOCK>();
    for (const KEP_IMAGE_SECTION& section : sections) {
        std::shared_ptr<DOSK_NODE> node =
            nodes.size() < MAXIMUM_NODES ? DOSK_NODE::create(section, clock) : nullptr;
        if (!node) {
            report(section.get_file(), section.get_line(), "invalid node");
            return std::nullopt;
        }
        nodes.push_back(std::move(node));
    }
    // A second pass, so that no node powers up before all of its neighbours exist, or when a later
    // section turns out to be bad.
    for (const auto& node : nodes)
        node->power_up();
    return nodes;
}

DOSK_DESCRIPTION::DOSK_DESCRIPTION(const KEP_IMAGE_SECTION& device,
                                   const std::vector<KEP_IMAGE_SECTION>& nodes)
    : m_device(device)
    , m_nodes(nodes) {
    read_image(); // a design that isn't compiled yet leaves the device empty
}

// Looks for the file anew each time, as "latest" may mean another one by now. On a failure the
// path is already replaced but the nodes are still the former ones, so find_device drops its copy
// then.
bool DOSK_DESCRIPTION::read_image() {
    m_image_path = find_image(m_device);
    std::optional<KEP_IMAGE> image = m_image_path.empty() ? std::nullopt : KEP_IMAGE::read(m_image_path);
    if (image) m_image_nodes = image->get_nodes();
    return image.has_value();
}

// Asks the file system at each call and remembers nothing; is_outdated relies on that to notice a
// file that was written again.
std::int64_t DOSK_DESCRIPTION::get_image_time() const {
    FIO_FILE_STATUS status;
    return FIO_FILE_SYSTEM::status(m_image_path, &status) ? status.modification_time : 0;
}

// The order gives the nodes their indexes: those of the programming file come first. With three of
// them, the first node from the chain's file has index 3.
std::vector<KEP_IMAGE_SECTION> DOSK_DESCRIPTION::get_nodes() const {
    std::vector<KEP_IMAGE_SECTION> nodes = m_image_nodes;
    nodes.insert(nodes.end(), m_nodes.begin(), m_nodes.end());
    return nodes;
}

bool DOSK_DESCRIPTION::operator==(const DOSK_DESCRIPTION& other) const {
    // Copies of a project have the same texts in different folders.
    return m_image_path == other.m_image_path && m_device == other.m_device && m_nodes == other.m_nodes &&
           m_image_nodes == other.m_image_nodes;
}

unsigned char DOSK_DEVICE::get_node_count() {
    std::lock_guard guard(m_mutex);
    return static_cast<unsigned char>(m_nodes.size());
}

// The caller shares the node, so it outlives a replacement by set_nodes, though retired.
std::shared_ptr<DOSK_NODE> DOSK_DEVICE::get_node(unsigned char index) {
    std::lock_guard guard(m_mutex);
    return index < m_nodes.size() ? m_nodes[index] : nullptr;
}

// Former nodes are retired before they are let go, since handles may keep them alive. Shifts that
// are queued for them stay in the queue.
void DOSK_DEVICE::set_nodes(NODES nodes) {
    std::lock_guard guard(m_mutex);
    for (const auto& node : m_nodes)
        node->retire();
    m_nodes = std::move(nodes);
}

void DOSK_DEVICE::program(NODES nodes) {
    set_nodes(std::move(nodes));
    // If the file has time 100 now, the device becomes outdated once the file shows another time,
    // and find_device then goes back to the file's design. Without a file the time is 0.
    m_replaced_time = m_description.get_image_time();
}

// The broadcast belongs to the device, not to a hub, so a second one is refused even when it comes
// through another hub.
int DOSK_DEVICE::begin_broadcast() {
    std::lock_guard guard(m_mutex);
    if (m_is_broadcasting) return KEP_FAILED;
    m_is_broadcasting = true;
    return KEP_SUCCESS;
}

// Shifts in the order of queueing and goes on after an error, but returns the first one: success,
// A, B gives A. The lock is held throughout, so new shifts wait until the queue is done.
int DOSK_DEVICE::end_broadcast() {
    std::lock_guard guard(m_mutex);
    int result = KEP_SUCCESS;
    for (const auto& [node, instruction] : m_queue) {
        int error = node->shift_instruction(instruction, nullptr);
        if (result == KEP_SUCCESS) result = error;
    }
    m_queue.clear();
    m_is_broadcasting = false;
    return result;
}

// A queued shift succeeds at once and captures 0, as nothing has been shifted yet; its real error
// comes from end_broadcast.
int DOSK_DEVICE::shift_instruction(const std::shared_ptr<DOSK_NODE>& node, unsigned instruction,
                                   unsigned* captured) {
    {
        std::lock_guard guard(m_mutex);
        if (m_is_broadcasting) {
            m_queue.emplace_back(node, instruction);
            if (captured) *captured = 0;
            return KEP_SUCCESS;
        }
    }
    // Outside of the lock, so that a shift of one node doesn't block the rest of the device.
    return node->shift_instruction(instruction, captured);
}

void DOSK_DEVICE::open_hub() {
    std::lock_guard guard(m_mutex);
    ++m_hub_count;
}

void DOSK_DEVICE::close_hub() {
    std::lock_guard guard(m_mutex);
    if (--m_hub_count > 0) return;
    // Queued shifts are dropped here, not done.
    m_queue.clear();
    m_is_broadcasting = false;
}

// Never destroyed: threads may still use the chain when the process ends.
DOSK_CHAIN& DOSK_CHAIN::get() {
    static DOSK_CHAIN& chain = *new DOSK_CHAIN;
    return chain;
}

// Loads in any case. An edit of the chain's file leaves its path as it was, which load_if_needed
// can't notice.
void DOSK_CHAIN::refresh() {
    std::lock_guard guard(m_mutex);
    load();
}

// The names point into m_hardware, so any call that loads the chain anew ends their life, also a
// lookup after a change of project.
DOSK_CHAIN::NAMES DOSK_CHAIN::get_hardware() {
    std::lock_guard guard(m_mutex);
    load_if_needed();
    return {m_hardware_names.data(), m_hardware_names.size()};
}

// For an unknown hardware the caller's names stay untouched.
bool DOSK_CHAIN::get_devices(const std::string& hardware, NAMES* names) {
    std::lock_guard guard(m_mutex);
    load_if_needed();
    HARDWARE* found = find_hardware(hardware);
    if (found) *names = {found->device_names.data(), found->device_names.size()};
    return found;
}

int DOSK_CHAIN::find_device(const std::string& hardware, const std::string& device,
                            std::shared_ptr<DOSK_DEVICE>* result) {
    std::lock_guard guard(m_mutex);
    load_if_needed();
    HARDWARE* found = find_hardware(hardware);
    if (!found) return KEP_NO_HARDWARE;
    for (const auto& candidate : found->devices) {
        if (candidate->get_name() != device) continue;
        // A copy, so that the file's present content can be compared with what the device was made
        // from. If the file can't be read, the device keeps its nodes.
        DOSK_DESCRIPTION description = candidate->get_description();
        // A compilation may have written another design since, or the same after one was programmed by hand.
        if (description.read_image() &&
            (description != candidate->get_description() || candidate->is_outdated()))
            configure(*candidate, description);
        *result = candidate;
        return KEP_SUCCESS;
    }
    return KEP_NO_DEVICE;
}

// Goes through the chain because its mutex also guards the time that the device remembers for
// is_outdated.
void DOSK_CHAIN::program(DOSK_DEVICE& device, DOSK_DEVICE::NODES nodes) {
    std::lock_guard guard(m_mutex);
    device.program(std::move(nodes));
}

int DOSK_CHAIN::open_hub(std::shared_ptr<DOSK_DEVICE> device) {
    std::lock_guard guard(m_mutex);
    int hub = get_free_handle(m_hubs);
    // Must come before the move below, which leaves the pointer empty.
    device->open_hub();
    m_hubs[hub] = std::move(device);
    return hub;
}

// Each handle counts once in its device, and is erased under the same lock, so a second close
// finds nothing and can't lower the count again.
int DOSK_CHAIN::close_hub(int hub) {
    std::lock_guard guard(m_mutex);
    auto entry = m_hubs.find(hub);
    if (entry == m_hubs.end()) return KEP_NO_NODE;
    entry->second->close_hub();
    m_hubs.erase(entry);
    return KEP_SUCCESS;
}

std::shared_ptr<DOSK_DEVICE> DOSK_CHAIN::get_hub(int hub) {
    std::lock_guard guard(m_mutex);
    auto entry = m_hubs.find(hub);
    return entry == m_hubs.end() ? nullptr : entry->second;
}

// Nodes are numbered apart from hubs, so a hub and a node may both be 0.
int DOSK_CHAIN::open_node(NODE_HANDLE handle) {
    std::lock_guard guard(m_mutex);
    int node = get_free_handle(m_nodes);
    m_nodes[node] = std::move(handle);
    return node;
}

int DOSK_CHAIN::close_node(int node) {
    NODE_HANDLE handle = get_node(node);
    if (!handle.node) return KEP_NO_NODE;
    // Before the number is free for another handle.
    handle.node->unlock(node);
    // Locked only now, as get_node takes the same mutex, which isn't recursive.
    std::lock_guard guard(m_mutex);
    m_nodes.erase(node);
    return KEP_SUCCESS;
}

DOSK_CHAIN::NODE_HANDLE DOSK_CHAIN::get_node(int node) {
    std::lock_guard guard(m_mutex);
    auto entry = m_nodes.find(node);
    return entry == m_nodes.end() ? NODE_HANDLE() : entry->second;
}

// Compares paths only, not the content or time of the files; find_device looks at the programming
// file of the device it is asked for.
void DOSK_CHAIN::load_if_needed() {
    if (!m_is_loaded || get_chain_path() != m_path || get_current_image() != m_current_image) load();
}

void DOSK_CHAIN::load() {
    m_path = get_chain_path();
    m_current_image = get_current_image();
    // Set even if reading fails. The chain is then empty and stays so until a path changes or
    // refresh is called, instead of reporting the same mistake at each lookup.
    m_is_loaded = true;
    // The new chain is read before m_hardware is replaced, so make_device still finds the former
    // devices there.
    const std::vector<HARDWARE> former = std::exchange(m_hardware, read(m_path));
    for (const HARDWARE& hardware : former)
        for (const auto& device : hardware.devices)
            if (!has_device(device)) device->set_nodes({}); // who still uses them must find out
    m_hardware_names.clear();
    // Pointers are taken only now that the vector no longer grows: growing moves the strings, and
    // the text of a short one moves along.
    for (HARDWARE& hardware : m_hardware) {
        m_hardware_names.push_back(hardware.name.c_str());
        for (const auto& device : hardware.devices)
            hardware.device_names.push_back(device->get_name().c_str());
    }
}

// A mistake anywhere gives an empty chain, never a part of one. Load then takes the nodes from all
// former devices.
std::vector<DOSK_CHAIN::HARDWARE> DOSK_CHAIN::read(const std::string& path) const {
    std::optional<KEP_IMAGE> image = KEP_IMAGE::read(path);
    if (!image) {
        std::cerr << "Can't read the description of the JTAG chain: " << path << '\n';
        return {};
    }
    if (image->get_first_bad_line()) {
        report(path, image->get_first_bad_line(), "not the description of a JTAG chain");
        return {};
    }
    std::vector<HARDWARE> result;
    const std::vector<KEP_IMAGE_SECTION>& sections = image->get_sections();
    // Sections form a flat list in which order tells what belongs together: hardware A, device B,
    // node, node, device C gives A two devices, B with two nodes and C with none.
    for (size_t i = 0; i < sections.size(); ++i) {
        if (sections[i].get_type() == "hardware") {
            result.push_back({sections[i].get_text("name"), {}, {}});
            continue;
        }
        // Nodes that follow a device are consumed below, so a node that gets here has no device
        // before it.
        if (sections[i].get_type() != "device" || result.empty()) {
            report(path, sections[i].get_line(), "this section needs a device or a hardware before it");
            return {};
        }
        std::vector<KEP_IMAGE_SECTION> nodes;
        // Remembered because the loop moves i on to the device's last node.
        size_t device = i;
        while (i + 1 < sections.size() && sections[i + 1].get_type() == "node")
            nodes.push_back(sections[++i]);
        result.back().devices.push_back(make_device(result.back().name, {sections[device], nodes}));
    }
    return result;
}

// Keeping the former object keeps its nodes, its open handles and a design that was programmed by
// hand.
std::shared_ptr<DOSK_DEVICE> DOSK_CHAIN::make_device(const std::string& hardware,
                                                     const DOSK_DESCRIPTION& description) const {
    for (const HARDWARE& former : m_hardware)
        for (const auto& device : former.devices)
            if (former.name == hardware && device->get_description() == description) return device;
    auto device = std::make_shared<DOSK_DEVICE>(description);
    configure(*device, description);
    return device;
}

// The description is stored even if its nodes have a mistake, so lookups don't try it again until
// the file changes. Storing it also forgets a design programmed by hand.
void DOSK_CHAIN::configure(DOSK_DEVICE& device, const DOSK_DESCRIPTION& description) {
    device.set_nodes(dosk_make_nodes(description.get_nodes()).value_or(DOSK_DEVICE::NODES()));
    device.set_description(description);
}

// Compares the objects themselves, as an equal description doesn't make it the same device.
bool DOSK_CHAIN::has_device(const std::shared_ptr<DOSK_DEVICE>& device) const {
    return std::any_of(m_hardware.begin(), m_hardware.end(), [&](const HARDWARE& hardware) {
        return std::find(hardware.devices.begin(), hardware.devices.end(), device) != hardware.devices.end();
    });
}

// The pointer is valid only until the next load, so it must not leave the lock. Of equal names the
// first is found.
DOSK_CHAIN::HARDWARE* DOSK_CHAIN::find_hardware(const std::string& name) {
    auto found = std::find_if(m_hardware.begin(), m_hardware.end(),
                              [&](const HARDWARE& hardware) { return hardware.name == name; });
    return found == m_hardware.end() ? nullptr : &*found;
}
