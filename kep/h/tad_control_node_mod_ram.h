#pragma once

#include <cstdint>
#include <memory>
#include <string>
#include <vector>

#include <kep_dosk.h>
#include <zyl_mio.h>

class TAD_CONTROL_DEVICE_MOD_RAM;
class TAD_CONTROL_NODE;

// One memory or constant. Words are passed packed: one after the other without gaps, each from its lowest bit
// on, bits filling the bytes from bit 0 upwards. A node that is not open is opened for each operation. What
// fails on the way to the device is reported to the user.
class TAD_CONTROL_NODE_MOD_RAM {
public:
    enum ERROR_CODE {
        SUCCESS = 0,
        FILE_NOT_FOUND = 1,
        FILE_NOT_WRITABLE = 2,
        FILE_NOT_READABLE = 3,
        WORD_SIZE_DIFFERS = 4,
        WORD_COUNT_DIFFERS = 5, // the data is read nevertheless
    };

    ~TAD_CONTROL_NODE_MOD_RAM();
    TAD_CONTROL_NODE_MOD_RAM(const TAD_CONTROL_NODE_MOD_RAM&) = delete;
    TAD_CONTROL_NODE_MOD_RAM& operator=(const TAD_CONTROL_NODE_MOD_RAM&) = delete;

    // Keeps the node open over several operations.
    bool open_node();
    bool close_node(); // always true

    bool is_node_valid() const { return m_is_valid; } // false once the device was configured anew
    bool is_node_dirty() const { return m_is_dirty; } // another program used the node since the last access
    bool is_constant_type() const { return m_is_constant; }
    bool is_readable() const { return m_is_readable; }
    const char* get_name() const { return m_name.empty() ? "NONE" : m_name.c_str(); }
    std::uint32_t get_word_width() const { return m_word_width; }
    std::uint32_t get_depth() const { return m_depth; }

    // The words must lie within the memory.
    bool read_ram_value_at(std::uint32_t address, std::uint32_t count, unsigned char* data);
    bool write_ram_value_at(std::uint32_t address, std::uint32_t count, const unsigned char* data);
    bool read_constant_value(unsigned char* value);
    bool write_constant_value(const unsigned char* value);
    bool restore_init_constant_value();

    // Between memory-initialization files and word data; the device is not touched. `data` has room for
    // `count` words, `num_word_read` tells how many were read. Hexadecimal and mif files can be read.
    ERROR_CODE read_value_from_file(const char* file_path, MIO_FILE_TYPES type, unsigned char* data,
                                    std::uint32_t count, std::uint32_t* num_word_read);
    ERROR_CODE write_value_into_file(const char* file_path, MIO_FILE_TYPES type, const unsigned char* data,
                                     std::uint32_t count);

private:
    friend class TAD_CONTROL_DEVICE_MOD_RAM;
    class ACCESS;

    // Reads the description of a node that the device has opened.
    TAD_CONTROL_NODE_MOD_RAM(const TAD_CONTROL_DEVICE_MOD_RAM& device, int index, const KEP_NODE_INFO& info,
                             int node);
    // A simulated one.
    TAD_CONTROL_NODE_MOD_RAM(const TAD_CONTROL_DEVICE_MOD_RAM& device, std::uint32_t word_width,
                             std::uint32_t depth, const std::string& name, bool is_constant,
                             bool is_readable);

    int read_description(TAD_CONTROL_NODE& connection);
    int read_name(TAD_CONTROL_NODE& connection);
    void check_range(std::uint32_t address, std::uint32_t count) const;
    bool check_result(int error) const;
    void check_continuity(unsigned captured);
    void expect_after(std::uint32_t address, std::uint32_t count);
    int load_address(std::uint32_t address, std::uint32_t count);
    int read_words(std::uint32_t count, unsigned char* data);
    int write_words(std::uint32_t count, const unsigned char* data);
    void read_simulated(std::uint32_t address, std::uint32_t count, unsigned char* data);
    void write_simulated(std::uint32_t address, std::uint32_t count, const unsigned char* data);
    std::string get_value_text(std::uint64_t bits, const unsigned char* data) const;

    const TAD_CONTROL_DEVICE_MOD_RAM& m_device;
    int m_index; // behind the hub
    KEP_NODE_INFO m_info;
    unsigned m_expected_continuity = 0;
    bool m_is_valid = true;
    bool m_is_dirty = false;
    std::unique_ptr<TAD_CONTROL_NODE> m_control_node; // null while closed
    bool m_is_constant = false;
    bool m_is_readable = false;
    std::uint32_t m_word_width = 0;
    std::uint32_t m_depth = 1;
    unsigned m_address_width = 0;
    std::string m_name;
    bool m_is_simulation = false;
    std::vector<bool> m_simulation_ram;
};
