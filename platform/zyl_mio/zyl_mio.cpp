/*
 * Holds one memory's words and picks the layout functions by the file type given at construction.
 * Reading and writing each start with their own check, can_read() or can_write(), and the layout
 * functions rely on what it has established.
 */
#include "zyl_mio.h"
#include "mio_text.h"
#include <algorithm>
#include <fstream>
#include <zyl_fio.h>
#include <zyl_gen.h>

void MIO_FILE::set_file_name(const char* name) {
    m_name = name ? name : "";
}

bool MIO_FILE::can_read() const {
    const bool is_readable = m_type == MIO_FILE_TYPE_MIF || (m_type == MIO_FILE_TYPE_HEX && m_word_size > 0);
    return is_readable && FIO_FILE_SYSTEM::exists(m_name);
}

bool MIO_FILE::read() {
    // Comes before the check, so that a failed read leaves no words of an earlier one;
    // mio_read_mif() also needs an empty list.
    m_words.clear();
    if (!can_read()) return false;
    std::ifstream file(m_name);
    gen_skip_utf8_mark(file);
    const bool read = m_type == MIO_FILE_TYPE_MIF
                          ? mio_read_mif(file, &m_words, &m_word_size, &m_memory_radix)
                          : mio_read_hex(file, &m_words, m_word_size);
    if (m_type == MIO_FILE_TYPE_HEX) m_memory_radix = MIO_RADIX_HEX;
    // Drops what was read before the fault. The line loops end alike at the end of the file and on
    // a read error, so only bad() tells them apart.
    if (!read || file.bad()) m_words.clear();
    // A well-formed file without any words counts as a failure, too.
    return !m_words.empty();
}

void MIO_FILE::set_contents(std::vector<std::string> words, unsigned word_size, int memory_radix,
                            int address_radix) {
    m_words = std::move(words);
    m_word_size = word_size;
    m_memory_radix = memory_radix;
    m_address_radix = address_radix;
}

// Each word must have exactly the word size and only the digits 0 and 1; mio_write_hex() would
// otherwise throw from std::stoi() or give wrong digits.
bool MIO_FILE::can_write() const {
    const auto is_word = [this](const std::string& word) {
        return word.size() == m_word_size && word.find_first_not_of("01") == std::string::npos;
    };
    return !m_name.empty() && m_word_size > 0 && m_memory_radix == MIO_RADIX_BINARY &&
           std::all_of(m_words.begin(), m_words.end(), is_word);
}

bool MIO_FILE::write() {
    if (!can_write()) return false;
    return FIO_FILE_SYSTEM::replace(m_name, [this](const std::string& path) {
        std::ofstream file(path);
        switch (m_type) {
        case MIO_FILE_TYPE_HEX:
            mio_write_hex(file, m_words);
            break;
        case MIO_FILE_TYPE_MIF:
            mio_write_mif(file, m_words, m_word_size, m_address_radix);
            break;
        case MIO_FILE_TYPE_VCD:
            mio_write_vcd(file, m_words, m_word_size);
            break;
        case MIO_FILE_TYPE_RIF:
            for (const std::string& word : m_words)
                file << word << "\n";
            break;
        }
        // Closing flushes the buffer, so a full disk shows in good() before the result is
        // returned. A file that did not open fails here as well.
        file.close();
        return file.good();
    });
}
