// Word data from and to memory-initialization files.

#include "tad_control_node_mod_ram.h"

#include "message/tad_tcl_echo.h"

#include <algorithm>
#include <zyl_big.h>
#include <zyl_fio.h>
#include <zyl_msg.h>

namespace {

// The file type is the index here, so the order must follow the values of MIO_FILE_TYPES.
constexpr const char* TYPE_NAMES[] = {"hex", "mif", "vcd", "rif"};

// Translates the radix constants of the memory file library into those of the number conversion. A
// radix without a counterpart is an internal error, not a result for the caller.
int get_radix(int memory_radix) {
    switch (memory_radix) {
    case MIO_RADIX_BINARY:
        return BIG_RADIX_BINARY;
    case MIO_RADIX_OCTAL:
        return BIG_RADIX_OCTAL;
    case MIO_RADIX_SIGNED:
        return BIG_RADIX_SIGNED;
    case MIO_RADIX_HEX:
        return BIG_RADIX_HEX;
    case MIO_RADIX_UNSIGNED:
        return BIG_RADIX_UNSIGNED;
    default:
        MSG_INTERNAL_ERROR("Unsupported memory file radix", "TAD");
    }
}

} // namespace

// Packs the words of a file into data, in the layout that write_ram_value_at takes. At most count
// words are stored, and num_word_read tells how many. If the file has more or fewer, the result is
// WORD_COUNT_DIFFERS, but the words that fit are in data all the same.
TAD_CONTROL_NODE_MOD_RAM::ERROR_CODE
TAD_CONTROL_NODE_MOD_RAM::read_value_from_file(const char* file_path, MIO_FILE_TYPES type,
                                               unsigned char* data, std::uint32_t count,
                                               std::uint32_t* num_word_read) {
    MSG_CHECK(file_path != NULL, "TAD");
    MSG_CHECK(data != NULL, "TAD");
    MSG_CHECK(num_word_read != NULL, "TAD");
    if (type != MIO_FILE_TYPE_HEX && type != MIO_FILE_TYPE_MIF)
        MSG_INTERNAL_ERROR("Unsupported memory file type", "TAD");
    tad_echo_tcl_command("update_content_to_memory_from_file -instance_index %d -mem_file_path \"%s\" "
                         "-mem_file_type \"%s\"",
                         m_index, tad_tcl_quoted(file_path).c_str(), TYPE_NAMES[type]);
    *num_word_read = 0;
    if (!FIO_FILE_SYSTEM::exists(FIO_PATH(file_path))) return FILE_NOT_FOUND;
    MIO_FILE file(type);
    // The width has to be set before the file is read; a mif file is read without it and compared
    // with the node's width afterwards.
    if (type == MIO_FILE_TYPE_HEX) file.set_word_size(m_word_width);
    file.set_file_name(file_path);
    if (!file.can_read() || !file.read()) return FILE_NOT_READABLE;
    if (file.get_word_size() != m_word_width) return WORD_SIZE_DIFFERS;

    *num_word_read = static_cast<std::uint32_t>(std::min<std::size_t>(count, file.get_word_count()));
    const int radix = get_radix(file.get_memory_radix());
    // Bits are only set below, so the bytes must start as zeros. Three words of 5 bits clear (15 +
    // 7) / 8 = 2 bytes.
    std::fill(data, data + (std::uint64_t(m_word_width) * *num_word_read + 7) / 8, 0);
    std::uint64_t position = 0;
    for (std::uint32_t word = 0; word < *num_word_read; ++word) {
        std::string digits;
        if (!big_convert_radix(file.get_word(word), radix, BIG_RADIX_BINARY, m_word_width, &digits))
            return FILE_NOT_READABLE;
        MSG_CHECK(digits.length() >= m_word_width, "TAD");
        // The last digit is the lowest bit, and digits beyond the word width are ignored. With
        // 4-bit words, "0110" as word 1 sets the positions 5 and 6.
        for (std::uint32_t bit = 0; bit < m_word_width; ++bit, ++position)
            if (digits[digits.size() - 1 - bit] == '1')
                data[position / 8] |= static_cast<unsigned char>(1 << position % 8);
    }
    return file.get_word_count() == count ? SUCCESS : WORD_COUNT_DIFFERS;
}

TAD_CONTROL_NODE_MOD_RAM::ERROR_CODE
TAD_CONTROL_NODE_MOD_RAM::write_value_into_file(const char* file_path, MIO_FILE_TYPES type,
                                                const unsigned char* data, std::uint32_t count) {
    MSG_CHECK(file_path != NULL, "TAD");
    MSG_CHECK(data != NULL, "TAD");
    if (type < MIO_FILE_TYPE_HEX || type > MIO_FILE_TYPE_RIF)
        MSG_INTERNAL_ERROR("Unsupported memory file type", "TAD");
    tad_echo_tcl_command("save_content_from_memory_to_file -instance_index %d -mem_file_path \"%s\" "
                         "-mem_file_type \"%s\"",
                         m_index, tad_tcl_quoted(file_path).c_str(), TYPE_NAMES[type]);
    // Each word starts as zeros, and its set bits are entered from the right: a 4-bit word with
    // the value 6 becomes "0110". Here data has the layout that read_ram_value_at delivers.
    std::vector<std::string> words(count, std::string(m_word_width, '0'));
    std::uint64_t position = 0;
    for (std::string& word : words)
        for (std::uint32_t bit = 0; bit < m_word_width; ++bit, ++position)
            if (data[position / 8] >> position % 8 & 1) word[m_word_width - 1 - bit] = '1';
    MIO_FILE file(type);
    file.set_file_name(file_path);
    file.set_contents(std::move(words), m_word_width, MIO_RADIX_BINARY, MIO_RADIX_HEX);
    return file.can_write() && file.write() ? SUCCESS : FILE_NOT_WRITABLE;
}
