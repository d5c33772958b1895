#pragma once

#include "dosk_node.h"

#include <map>
#include <memory>
#include <mutex>
#include <optional>
#include <span>
#include <string>
#include <utility>
#include <vector>

// What the chain's file tells of a device, and the programming file that it starts with.
class DOSK_DESCRIPTION {
public:
    DOSK_DESCRIPTION(const KEP_IMAGE_SECTION& device, const std::vector<KEP_IMAGE_SECTION>& nodes);

    // Reads the programming file. False when there is none.
    bool read_image();
    // When the programming file was written; 0 without one.
    std::int64_t get_image_time() const;

    std::string get_name() const { return m_device.get_text("name"); }
    // The sections of all nodes.
    std::vector<KEP_IMAGE_SECTION> get_nodes() const;
    bool operator==(const DOSK_DESCRIPTION& other) const;

private:
    KEP_IMAGE_SECTION m_device;
    std::string m_image_path;
    std::vector<KEP_IMAGE_SECTION> m_nodes;
    std::vector<KEP_IMAGE_SECTION> m_image_nodes;
};

// One device of the chain, with the nodes behind its hub.
class DOSK_DEVICE {
public:
    using NODES = std::vector<std::shared_ptr<DOSK_NODE>>;

    explicit DOSK_DEVICE(const DOSK_DESCRIPTION& description)
        : m_name(description.get_name())
        , m_description(description) {}

    const std::string& get_name() const { return m_name; }
    // What the device was made from. For the chain, which locks it.
    const DOSK_DESCRIPTION& get_description() const { return m_description; }
    void set_description(const DOSK_DESCRIPTION& description) {
        m_description = description;
        m_replaced_time.reset();
    }
    // Takes the nodes of another programming file, which count until the description's is written anew.
    void program(NODES nodes);
    bool is_outdated() const { return m_replaced_time && m_replaced_time != m_description.get_image_time(); }

    unsigned char get_node_count();
    // Null when there is none.
    std::shared_ptr<DOSK_NODE> get_node(unsigned char index);
    // Replaces the nodes; handles of the former ones fail from now on.
    void set_nodes(NODES nodes);

    int begin_broadcast();
    int end_broadcast();
    // Does the shift, or queues it while a broadcast is open.
    int shift_instruction(const std::shared_ptr<DOSK_NODE>& node, unsigned instruction, unsigned* captured);

    void open_hub();
    // Forgets an open broadcast when no hub is left that could end it.
    void close_hub();

private:
    const std::string m_name;
    DOSK_DESCRIPTION m_description;
    std::optional<std::int64_t> m_replaced_time; // of the description's file, after another was programmed
    std::mutex m_mutex;
    NODES m_nodes;
    int m_hub_count = 0;
    bool m_is_broadcasting = false;
    std::vector<std::pair<std::shared_ptr<DOSK_NODE>, unsigned>> m_queue;
};

// The chain that is described, and all open handles. Devices live as long as their handles, even when they
// left the chain.
class DOSK_CHAIN {
public:
    static DOSK_CHAIN& get();

    void refresh();

    // Valid until the next refresh.
    using NAMES = std::span<const char* const>;
    NAMES get_hardware();
    // False for an unknown hardware.
    bool get_devices(const std::string& hardware, NAMES* names);
    // KEP_NO_HARDWARE or KEP_NO_DEVICE when a name is unknown. The device has the design of its programming
    // file as it is now.
    int find_device(const std::string& hardware, const std::string& device,
                    std::shared_ptr<DOSK_DEVICE>* result);
    void program(DOSK_DEVICE& device, DOSK_DEVICE::NODES nodes);

    int open_hub(std::shared_ptr<DOSK_DEVICE> device);
    int close_hub(int hub);
    // Null for a handle that isn't open.
    std::shared_ptr<DOSK_DEVICE> get_hub(int hub);

    struct NODE_HANDLE {
        std::shared_ptr<DOSK_DEVICE> device;
        std::shared_ptr<DOSK_NODE> node;
    };
    int open_node(NODE_HANDLE handle);
    int close_node(int node);
    // Without a node for a handle that isn't open.
    NODE_HANDLE get_node(int node);

private:
    struct HARDWARE {
        std::string name;
        std::vector<std::shared_ptr<DOSK_DEVICE>> devices;
        std::vector<const char*> device_names;
    };

    void load();
    // Reads the chain when that didn't happen yet, or when the switch names another file or another project
    // or revision is open now.
    void load_if_needed();
    std::vector<HARDWARE> read(const std::string& path) const;
    std::shared_ptr<DOSK_DEVICE> make_device(const std::string& hardware,
                                             const DOSK_DESCRIPTION& description) const;
    // Gives the device the nodes of the description, or none when one of them has a mistake.
    static void configure(DOSK_DEVICE& device, const DOSK_DESCRIPTION& description);
    bool has_device(const std::shared_ptr<DOSK_DEVICE>& device) const;
    HARDWARE* find_hardware(const std::string& name);

    std::mutex m_mutex;
    bool m_is_loaded = false;
    std::string m_path;
    std::string m_current_image;
    std::vector<HARDWARE> m_hardware;
    std::vector<const char*> m_hardware_names;
    std::map<int, std::shared_ptr<DOSK_DEVICE>> m_hubs;
    std::map<int, NODE_HANDLE> m_nodes;
};

// Makes the nodes of a programming file or of a device's sections. Reports the first mistake on standard
// error and gives nothing then.
std::optional<DOSK_DEVICE::NODES> dosk_make_nodes(const std::vector<KEP_IMAGE_SECTION>& sections);
