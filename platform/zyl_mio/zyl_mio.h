#pragma once

#include <cstddef>
#include <string>
#include <vector>

enum MIO_FILE_TYPES {
    MIO_FILE_TYPE_HEX = 0,
    MIO_FILE_TYPE_MIF = 1,
    MIO_FILE_TYPE_VCD = 2, // written only
    MIO_FILE_TYPE_RIF = 3, // written only
};

enum MIO_RADIX {
    MIO_RADIX_BINARY = 0,
    MIO_RADIX_OCTAL = 1,
    MIO_RADIX_SIGNED = 2,
    MIO_RADIX_HEX = 3,
    MIO_RADIX_UNSIGNED = 4,
};

// The contents of a memory as a text file.
class MIO_FILE {
public:
    explicit MIO_FILE(MIO_FILE_TYPES type)
        : m_type(type) {}

    void set_file_name(const char* name);
    // A hexadecimal file has no word size of its own: set it before reading.
    void set_word_size(unsigned bits) { m_word_size = bits; }

    bool can_read() const;
    // False when the file cannot be opened or is malformed; then there are no words.
    bool read();

    // Words in address order as texts in the memory radix; an address that the file leaves out holds 0.
    std::size_t get_word_count() const { return m_words.size(); }
    unsigned get_word_size() const { return m_word_size; }
    const std::string& get_word(std::size_t address) const { return m_words.at(address); }
    int get_memory_radix() const { return m_memory_radix; }

    // What write() writes: binary texts, most significant bit first.
    void set_contents(std::vector<std::string> words, unsigned word_size, int memory_radix,
                      int address_radix);

    bool can_write() const;
    // False on any failure; the old file then stays whole.
    bool write();

private:
    MIO_FILE_TYPES m_type;
    std::string m_name;
    std::vector<std::string> m_words;
    unsigned m_word_size = 0;
    int m_memory_radix = MIO_RADIX_BINARY;
    int m_address_radix = MIO_RADIX_HEX;
};
