#pragma once

#include "dosk_node.h"

#include <string>

// A memory or a constant that can be edited while the device runs.
class DOSK_MEMORY_NODE : public DOSK_NODE {
public:
    explicit DOSK_MEMORY_NODE(const KEP_IMAGE_SECTION& section);

private:
    enum INSTRUCTION { DESCRIBE = 1, READ = 2, WRITE = 4, ADDRESS = 8, RELEASE = 16 };

    unsigned handle_instruction(unsigned instruction) override;
    bool takes_data() const override;
    void handle_data(const DOSK_BITS& data) override;

    void read_words(const KEP_IMAGE_SECTION& section);
    DOSK_BITS make_description() const;
    DOSK_BITS make_words() const;

    unsigned m_word_width;
    unsigned m_depth;
    bool m_is_constant;
    bool m_is_readable;
    std::string m_name;

    DOSK_BITS m_words;
    DOSK_BITS m_initial_words;
    unsigned m_instruction = 0;
    unsigned m_address = 0;
    // Where the next written bit goes.
    size_t m_write_position = 0;
    // Tells a reader whether somebody else used the node in between.
    unsigned m_continuity = 0;
};

// Source bits that can be driven, and probe bits, which show them.
class DOSK_PROBES_NODE : public DOSK_NODE {
public:
    explicit DOSK_PROBES_NODE(const KEP_IMAGE_SECTION& section);

private:
    enum INSTRUCTION { DESCRIBE = 1, READ_PROBES = 2, READ_SOURCES = 4, DRIVE = 8 };

    unsigned handle_instruction(unsigned instruction) override;
    bool takes_data() const override { return m_instruction == DRIVE; }
    void handle_data(const DOSK_BITS& data) override;

    unsigned m_source_width;
    unsigned m_probe_width;
    std::string m_name;
    DOSK_BITS m_sources;
    unsigned m_instruction = 0;
};

// A trigger controller, which switches banks of signals onto pins.
class DOSK_BANKS_NODE : public DOSK_NODE {
public:
    explicit DOSK_BANKS_NODE(const KEP_IMAGE_SECTION& section);

private:
    enum INSTRUCTION { DESCRIBE = 1, READ = 2, WRITE = 4 };

    unsigned handle_instruction(unsigned instruction) override;
    bool takes_data() const override { return m_instruction == WRITE; }
    void handle_data(const DOSK_BITS& data) override;

    unsigned m_select_bits;
    unsigned m_bank_count;
    unsigned m_bank_width;
    unsigned m_power_up_state;
    unsigned m_capture_mode;
    unsigned m_checksum;
    // The bank's number and the control bit of the pins.
    DOSK_BITS m_selection;
    unsigned m_instruction = 0;
};
