#pragma once

#include <memory>
#include <string>

#include <kep_dosk.h>

class TAD_CONTROL_DEVICE_BNL;
class TAD_CONTROL_NODE;
class TAD_HUB;

enum TAD_BNL_ERROR_CODE {
    TAD_BNL_SUCCESS = 0,
    TAD_BNL_NO_HARDWARE = 1,
    TAD_BNL_NO_DEVICE = 2,
    TAD_BNL_NOT_FOUND = 3,
    TAD_BNL_VERSION_UNSUPPORTED = 4,
    TAD_BNL_MISMATCHED_WIDTHS = 5,
    TAD_BNL_JTAG_ERROR = 6,
};

enum TAD_BNL_UI_HINT {
    TAD_BNL_BEGIN_CONTINUOUS_READ = 0,
    TAD_BNL_REPORT_CONTINUOUS_READ = 1, // shows the reads so far as one repeated command
};

// A row of probe bits that can be read from the running design, and a row of source bits that can be driven.
// Values are packed, bit 0 of byte 0 first; a buffer holds get_shift_width() bits.
class TAD_CONTROL_NODE_BNL {
public:
    // For an instance with known widths; open it with init().
    TAD_CONTROL_NODE_BNL(KEP_NODE_INFO info, int source_width, int probe_width);
    ~TAD_CONTROL_NODE_BNL();
    TAD_CONTROL_NODE_BNL(const TAD_CONTROL_NODE_BNL&) = delete;
    TAD_CONTROL_NODE_BNL& operator=(const TAD_CONTROL_NODE_BNL&) = delete;

    TAD_BNL_ERROR_CODE init(const char* hardware_name, const char* device_name);
    // Compares the widths with the device's, or takes them over when they aren't known yet.
    TAD_BNL_ERROR_CODE verify_config();

    TAD_BNL_ERROR_CODE read_probe_values(unsigned char* data);
    TAD_BNL_ERROR_CODE read_source_values(unsigned char* data);
    TAD_BNL_ERROR_CODE set_source_values(const unsigned char* data);

    // How the Tcl commands of many reads are shown.
    void set_ui_hint(TAD_BNL_UI_HINT hint);
    // Show the Tcl commands that stand before and after the accesses.
    void write_begin_message();
    void write_end_message();

    // -1 while unknown.
    int get_source_width() const { return m_source_width; }
    int get_probe_width() const { return m_probe_width; }
    int get_shift_width() const { return m_shift_width; }
    const char* get_name() const { return m_name.c_str(); }

protected:
    friend class TAD_CONTROL_DEVICE_BNL;

    // A node behind an open hub, which it keeps open. Takes the node handle over.
    TAD_CONTROL_NODE_BNL(const KEP_NODE_INFO& info, std::shared_ptr<TAD_HUB> hub, int node);
    // A simulated one.
    TAD_CONTROL_NODE_BNL(int source_width, int probe_width, const std::string& name);

private:
    bool is_ready() const;
    int read_values(unsigned instruction, int width, unsigned char* data);

    std::shared_ptr<TAD_HUB> m_hub;                   // outlives the connection
    std::unique_ptr<TAD_CONTROL_NODE> m_control_node; // null for a simulated node
    std::string m_hardware_name;
    std::string m_device_name;
    int m_source_width = -1;
    int m_probe_width = -1;
    int m_shift_width = -1;
    int m_instance_index = 0;
    int m_node_handle = -1;
    std::string m_name;
    bool m_is_reading_continuously = false;
    int m_continuous_read_count = 0;
};
