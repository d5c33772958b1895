#pragma once

// The way to the JTAG cable, the hub of a device on it and the nodes behind the hub. No cable is driven here:
// a text file describes the chain, and a model answers for each node at register level. The ini switch
// "dosk_chain_file" names the file; without it there is one device, which runs the current revision, as it
// was compiled last.
//
// Every function gives an error code, KEP_SUCCESS or another KEP_ERROR. All may be called from any thread.

// Any other value means that something went wrong which has no code of its own.
enum KEP_ERROR : int {
    KEP_SUCCESS = 0,
    KEP_NO_HARDWARE = 1,
    KEP_NO_DEVICE = 2,
    // No such node, or a handle that is closed.
    KEP_NO_NODE = 3,
    KEP_HUB_VERSION = 4,
    KEP_FAILED = 7,
    // Somebody else holds the lock.
    KEP_BUSY = 11,
    KEP_HARDWARE_CHANGED = 12,
};

struct KEP_NODE_INFO {
    unsigned char instance_id;
    unsigned char unused;
    unsigned short manufacturer_id;
    unsigned char node_id;
    unsigned char version;
};
static_assert(sizeof(KEP_NODE_INFO) == 6);

enum KEP_BATCH_KIND : int {
    KEP_BATCH_END = 0,
    KEP_BATCH_INSTRUCTION = 1,
    KEP_BATCH_DATA = 2,
};

// One access of a batch: an instruction with its value, or a data scan with the addresses of the data
// shifted in and out and the length in bits.
struct KEP_BATCH_ENTRY {
    int kind;
    int unused;
    unsigned long long value_or_in;
    unsigned long long out;
    unsigned long long bits;
};
static_assert(sizeof(KEP_BATCH_ENTRY) == 32);

// Arrays of names stay valid until the next refresh. Without a chain the hardware list is empty.
int kep_get_hardware(int* count, const char* const** names);
int kep_get_device(const char* hardware, int* count, const char* const** names);
// Reads the chain's description again. Devices that are described as before keep their state; the nodes of
// others are gone, and so are handles of them.
int kep_refresh_hardware();
int kep_refresh_device(const char* hardware);

// The persistent id is the position in the list, from 1. Unknown: a null name or the id 0, and
// KEP_NO_HARDWARE.
int kep_get_hardware_name(unsigned id, const char** name);
int kep_get_hardware_persistent_id(const char* name, unsigned* id);

// Gives the device the nodes of a programming file, as if it had been configured with it.
int kep_program_device(const char* hardware, const char* device, const char* file);

// Several hubs may be open on one device.
int kep_hub_open(const char* hardware, const char* device, int* hub);
int kep_hub_close(int hub);
int kep_hub_get_number_of_nodes(int hub, unsigned char* count);
int kep_hub_get_node_info(int hub, unsigned char index, KEP_NODE_INFO* info);

// Between begin and end the instruction shifts of all nodes of the device are queued; the end does them
// together. Any hub of the device may end what another one began. An end without a begin does nothing.
int kep_hub_broadcast_begin(int hub);
int kep_hub_broadcast_end(int hub);

int kep_node_open(int hub, unsigned char index, int* node);
int kep_node_close(int node);

// Exclusive among those who lock; accesses are possible without it. KEP_BUSY when the time runs out.
int kep_node_lock(int node, unsigned timeout_ms);
int kep_node_unlock(int node);

// `captured` (may be null) gets what the instruction register held before.
int kep_node_access_ir(int node, unsigned instruction, unsigned* captured, int);
// Bit i is bit i mod 8 of byte i div 8. `out` may be null or the same buffer as `in`; its bits behind the
// length stay as they are. Without `in`, zeros are shifted in.
int kep_node_access_dr(int node, unsigned bits, const unsigned char* in, unsigned char* out, int);
// The accesses up to the KEP_BATCH_END entry, or up to the first that fails.
int kep_node_batch_access(int node, const KEP_BATCH_ENTRY* entries);
