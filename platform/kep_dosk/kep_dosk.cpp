/*
 * Puts plain functions with integer handles and error codes over the one DOSK_CHAIN object. The
 * work of each function runs inside guard(), so a standard exception comes out as KEP_FAILED.
 * Calls that take a hub or node handle first have the chain turn it into shared pointers and
 * answer KEP_NO_NODE when there is nothing behind it. From there, data scans and locks go to the
 * node, while instruction shifts go through the device, which is also where broadcasts begin and
 * end.
 */
#include "kep_dosk.h"

#include "dosk_chain.h"

#include <algorithm>
#include <exception>
#include <string_view>
#include <zyl_mem.h>

namespace {

// No exception leaves the library; the likely one is a capture that doesn't fit into memory.
template <class CALL> int guard(CALL call) {
    // Entered before the try block, so it still holds while the handler runs.
    const MEM_FALLIBLE_SCOPE scope;
    try {
        return call();
    } catch (const std::exception&) {
        return KEP_FAILED;
    }
}

// A null name becomes an empty one, since making a std::string or std::string_view from a null
// pointer is undefined.
const char* get_text(const char* text) {
    return text ? text : "";
}

// The shared pointer holds the device until the call is done, so another thread may close the hub
// meanwhile.
template <class CALL> int with_hub(int hub, CALL call) {
    return guard([&]() -> int {
        std::shared_ptr<DOSK_DEVICE> device = DOSK_CHAIN::get().get_hub(hub);
        return device ? call(*device) : KEP_NO_NODE;
    });
}

// Hands on the whole handle and not just the node, because an instruction shift needs the device
// too.
template <class CALL> int with_node(int node, CALL call) {
    return guard([&]() -> int {
        DOSK_CHAIN::NODE_HANDLE handle = DOSK_CHAIN::get().get_node(node);
        return handle.node ? call(handle) : KEP_NO_NODE;
    });
}

// Does one access and gives its error code. An end entry doesn't get here, as the loop in
// kep_node_batch_access() stops before it; an unknown kind fails.
int do_batch_entry(const DOSK_CHAIN::NODE_HANDLE& handle, const KEP_BATCH_ENTRY& entry) {
    switch (entry.kind) {
    case KEP_BATCH_INSTRUCTION:
        return handle.device->shift_instruction(handle.node, static_cast<unsigned>(entry.value_or_in),
                                                nullptr);
    case KEP_BATCH_DATA:
        // The entry has 64 bits for the length but shift_data() takes 32: without this check
        // 0x100000008 would pass as a scan of 8 bits.
        if (entry.bits > 0xFFFFFFFF) return KEP_FAILED;
        return handle.node->shift_data(static_cast<unsigned>(entry.bits),
                                       reinterpret_cast<const unsigned char*>(entry.value_or_in),
                                       reinterpret_cast<unsigned char*>(entry.out));
    default:
        return KEP_FAILED;
    }
}

} // namespace

// The outputs are cleared before anything can fail, so after an error the caller finds an empty
// list and no stale pointer.
int kep_get_hardware(int* count, const char* const** names) {
    *count = 0;
    *names = nullptr;
    return guard([&] {
        // The list is a local, yet its array must outlive this call until the next refresh. NAMES
        // therefore has to be a view of storage that the chain keeps.
        DOSK_CHAIN::NAMES list = DOSK_CHAIN::get().get_hardware();
        *count = static_cast<int>(list.size());
        *names = list.data();
        return KEP_SUCCESS;
    });
}

int kep_get_device(const char* hardware, int* count, const char* const** names) {
    *count = 0;
    *names = nullptr;
    return guard([&] {
        DOSK_CHAIN::NAMES list;
        if (!DOSK_CHAIN::get().get_devices(get_text(hardware), &list)) return KEP_NO_HARDWARE;
        *count = static_cast<int>(list.size());
        *names = list.data();
        return KEP_SUCCESS;
    });
}

int kep_refresh_hardware() {
    return guard([] {
        DOSK_CHAIN::get().refresh();
        return KEP_SUCCESS;
    });
}

// The refresh covers the whole chain, not just this hardware. The lookup after it only decides the
// error code; its list is dropped.
int kep_refresh_device(const char* hardware) {
    return guard([&] {
        DOSK_CHAIN::get().refresh();
        DOSK_CHAIN::NAMES list;
        return DOSK_CHAIN::get().get_devices(get_text(hardware), &list) ? KEP_SUCCESS : KEP_NO_HARDWARE;
    });
}

int kep_get_hardware_name(unsigned id, const char** name) {
    *name = nullptr;
    return guard([&] {
        DOSK_CHAIN::NAMES list = DOSK_CHAIN::get().get_hardware();
        // Ids count from 1, so with two names 1 and 2 are valid, and 0 and 3 are not. Without the
        // test for 0, id - 1 would wrap around.
        if (id == 0 || id > list.size()) return KEP_NO_HARDWARE;
        *name = list[id - 1];
        return KEP_SUCCESS;
    });
}

int kep_get_hardware_persistent_id(const char* name, unsigned* id) {
    *id = 0;
    return guard([&] {
        DOSK_CHAIN::NAMES list = DOSK_CHAIN::get().get_hardware();
        // The string view makes this compare texts; two plain pointers would be compared by
        // address.
        auto found = std::find(list.begin(), list.end(), std::string_view(get_text(name)));
        if (found == list.end()) return KEP_NO_HARDWARE;
        *id = static_cast<unsigned>(found - list.begin() + 1);
        return KEP_SUCCESS;
    });
}

// The steps that can be refused come first: the device is looked up, the file read and its nodes
// built, and only then is the device given them. After a bad file it keeps what it had.
int kep_program_device(const char* hardware, const char* device, const char* file) {
    // The return type is spelled out because the lambda returns both int and KEP_ERROR, from which
    // none can be deduced.
    return guard([&]() -> int {
        std::shared_ptr<DOSK_DEVICE> target;
        int error = DOSK_CHAIN::get().find_device(get_text(hardware), get_text(device), &target);
        if (error) return error;
        std::optional<KEP_IMAGE> image = KEP_IMAGE::read(get_text(file));
        // One bad line refuses the whole file.
        if (!image || image->get_first_bad_line()) return KEP_FAILED;
        std::optional<DOSK_DEVICE::NODES> nodes = dosk_make_nodes(image->get_nodes());
        if (!nodes) return KEP_FAILED;
        DOSK_CHAIN::get().program(*target, std::move(*nodes));
        return KEP_SUCCESS;
    });
}

int kep_hub_open(const char* hardware, const char* device, int* hub) {
    return guard([&]() -> int {
        std::shared_ptr<DOSK_DEVICE> target;
        int error = DOSK_CHAIN::get().find_device(get_text(hardware), get_text(device), &target);
        // The caller's variable is written only on success.
        if (!error) *hub = DOSK_CHAIN::get().open_hub(std::move(target));
        return error;
    });
}

int kep_hub_close(int hub) {
    return guard([&] { return DOSK_CHAIN::get().close_hub(hub); });
}

int kep_hub_get_number_of_nodes(int hub, unsigned char* count) {
    return with_hub(hub, [&](DOSK_DEVICE& device) {
        *count = device.get_node_count();
        return KEP_SUCCESS;
    });
}

int kep_hub_get_node_info(int hub, unsigned char index, KEP_NODE_INFO* info) {
    return with_hub(hub, [&](DOSK_DEVICE& device) {
        std::shared_ptr<DOSK_NODE> node = device.get_node(index);
        if (!node) return KEP_NO_NODE;
        *info = node->get_info();
        return KEP_SUCCESS;
    });
}

int kep_hub_broadcast_begin(int hub) {
    return with_hub(hub, [](DOSK_DEVICE& device) { return device.begin_broadcast(); });
}

int kep_hub_broadcast_end(int hub) {
    return with_hub(hub, [](DOSK_DEVICE& device) { return device.end_broadcast(); });
}

// Doesn't use with_hub(), which passes on a mere reference: the new handle takes shared pointers
// to both device and node.
int kep_node_open(int hub, unsigned char index, int* node) {
    return guard([&]() -> int {
        std::shared_ptr<DOSK_DEVICE> device = DOSK_CHAIN::get().get_hub(hub);
        std::shared_ptr<DOSK_NODE> target = device ? device->get_node(index) : nullptr;
        if (!target) return KEP_NO_NODE;
        *node = DOSK_CHAIN::get().open_node({std::move(device), std::move(target)});
        return KEP_SUCCESS;
    });
}

int kep_node_close(int node) {
    return guard([&] { return DOSK_CHAIN::get().close_node(node); });
}

// The handle's number goes along here and in kep_node_unlock(), so the holder of a lock is named
// by handle, not by thread.
int kep_node_lock(int node, unsigned timeout_ms) {
    return with_node(
        node, [&](const DOSK_CHAIN::NODE_HANDLE& handle) { return handle.node->lock(node, timeout_ms); });
}

int kep_node_unlock(int node) {
    return with_node(node, [&](const DOSK_CHAIN::NODE_HANDLE& handle) { return handle.node->unlock(node); });
}

int kep_node_access_ir(int node, unsigned instruction, unsigned* captured, int) {
    return with_node(node, [&](const DOSK_CHAIN::NODE_HANDLE& handle) {
        return handle.device->shift_instruction(handle.node, instruction, captured);
    });
}

int kep_node_access_dr(int node, unsigned bits, const unsigned char* in, unsigned char* out, int) {
    return with_node(
        node, [&](const DOSK_CHAIN::NODE_HANDLE& handle) { return handle.node->shift_data(bits, in, out); });
}

// The handle is looked up once for the whole batch. There is no count, so the array must finish
// with a KEP_BATCH_END entry; what was done before a failing entry is not undone.
int kep_node_batch_access(int node, const KEP_BATCH_ENTRY* entries) {
    return with_node(node, [&](const DOSK_CHAIN::NODE_HANDLE& handle) {
        for (; entries->kind != KEP_BATCH_END; ++entries)
            if (int error = do_batch_entry(handle, *entries)) return error;
        // The cast gives both returns of the lambda the type int.
        return static_cast<int>(KEP_SUCCESS);
    });
}
