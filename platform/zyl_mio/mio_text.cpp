/*
 * Parses and prints memory contents as hexadecimal, MIF and VCD text. Words stay texts throughout;
 * only addresses and header sizes become numbers, by way of read_number() and write_number(). The
 * radix table drives digit checks, conversion and the radix names in MIF headers. Both readers
 * hold the size limits before they enlarge the word list, so a few characters of input cannot
 * demand a huge allocation.
 */
#include "mio_text.h"
#include "zyl_mio.h"
#include <algorithm>
#include <cstdint>
#include <optional>
#include <sstream>
#include <zyl_gen.h>

namespace {

constexpr std::uint64_t MOST_BITS = 1ull << 28;
constexpr std::uint64_t MOST_WORDS = 1ull << 24; // each is a text in memory

struct RADIX_ROW {
    MIO_RADIX radix;
    const char* name; // in a file
    unsigned base;
};
constexpr RADIX_ROW RADIXES[] = {
    {MIO_RADIX_BINARY, "BIN", 2}, {MIO_RADIX_OCTAL, "OCT", 8},     {MIO_RADIX_SIGNED, "DEC", 10},
    {MIO_RADIX_HEX, "HEX", 16},   {MIO_RADIX_UNSIGNED, "UNS", 10},
};

// An unknown radix counts as hexadecimal. The recursion ends because the table has that row.
const RADIX_ROW& row_of(int radix) {
    for (const RADIX_ROW& row : RADIXES)
        if (row.radix == radix) return row;
    return row_of(MIO_RADIX_HEX);
}

std::string upper(std::string text) {
    for (char& c : text)
        if (c >= 'a' && c <= 'z') c -= 'a' - 'A';
    return text;
}

// Digits may be of either case. Only the signed radix takes a minus, and a lone "-" is refused
// because no digits remain.
bool is_number(const std::string& text, int radix) {
    const bool negative = radix == MIO_RADIX_SIGNED && text.starts_with('-');
    const std::string digits = upper(text.substr(negative ? 1 : 0));
    const std::string known = std::string("0123456789ABCDEF").substr(0, row_of(radix).base);
    return !digits.empty() && digits.find_first_not_of(known) == std::string::npos;
}

// Reads addresses and sizes, so a minus is refused even in the signed radix.
std::optional<std::uint64_t> read_number(const std::string& text, int radix) {
    if (!is_number(text, radix) || text.starts_with('-')) return {};
    std::uint64_t number = 0;
    for (char c : upper(text)) {
        const auto digit = static_cast<std::uint64_t>(c <= '9' ? c - '0' : c - 'A' + 10);
        number = number * row_of(radix).base + digit;
        // Checked after each digit: `number` is at most 2^28 before the next multiplication, so 64
        // bits cannot overflow. Hexadecimal "1F" goes 1, then 1 * 16 + 15 = 31.
        if (number > MOST_BITS) return {};
    }
    return number;
}

std::string write_number(std::uint64_t number, int radix) {
    std::string digits;
    // Digits come out lowest first and are reversed below: 26 in hexadecimal gives "A", "1", then
    // "1A". The loop tests at its end so that 0 yields "0".
    do {
        digits += "0123456789ABCDEF"[number % row_of(radix).base];
        number /= row_of(radix).base;
    } while (number);
    std::reverse(digits.begin(), digits.end());
    return digits;
}

std::string without_comment(const std::string& line, const char* start) {
    // Without a comment find() gives npos and substr() keeps the whole line. Trimming also drops
    // the carriage return of a Windows line end.
    return gen_trim(line.substr(0, line.find(start)));
}

// The lines before the first word of a memory initialization file.
struct MIF_HEADER {
    std::uint64_t width = 0;
    std::uint64_t depth = 0;
    int address_radix = MIO_RADIX_HEX;
    int data_radix = MIO_RADIX_HEX;

    bool read(const std::string& line) {
        const std::size_t equals = line.find('=');
        const std::string name = upper(gen_trim(line.substr(0, equals)));
        // Without "=", `equals` is npos and npos + 1 wraps to 0, so name and value are both the
        // whole line. No keyword is a valid value of its own, so such a line is refused.
        const std::string value = upper(gen_trim(line.substr(equals + 1)));
        if (name == "WIDTH") return read_size(value, &width);
        if (name == "DEPTH") return read_size(value, &depth);
        if (name == "ADDRESS_RADIX") return read_radix(value, &address_radix);
        if (name == "DATA_RADIX") return read_radix(value, &data_radix);
        return false;
    }

    bool is_complete() const {
        // read_number() has held both factors to 2^28, so the product cannot overflow.
        return width > 0 && depth > 0 && depth <= MOST_WORDS && width * depth <= MOST_BITS;
    }

private:
    static bool read_size(const std::string& value, std::uint64_t* size) {
        const auto number = read_number(value, MIO_RADIX_UNSIGNED);
        *size = number.value_or(0);
        return *size > 0;
    }

    static bool read_radix(const std::string& value, int* radix) {
        for (const RADIX_ROW& row : RADIXES) {
            if (value != row.name) continue;
            *radix = row.radix;
            return true;
        }
        return false;
    }
};

} // namespace

bool mio_read_hex(std::istream& file, std::vector<std::string>* words, unsigned word_size) {
    // Runs on across lines; "@10" moves it to 16, and the words after it fill 16, 17 and so on.
    std::uint64_t address = 0;
    for (std::string line; std::getline(file, line);) {
        std::istringstream parts(without_comment(line, "//"));
        for (std::string part; parts >> part;) {
            if (part.starts_with('@')) {
                const auto next = read_number(part.substr(1), MIO_RADIX_HEX);
                if (!next) return false;
                address = *next;
                continue;
            }
            // The address is tested first, which keeps the product within 64 bits. With 32-bit
            // words the limit is 2^28 / 32 = 8388608 words.
            if (!is_number(part, MIO_RADIX_HEX) || address >= MOST_WORDS ||
                (address + 1) * word_size > MOST_BITS)
                return false;
            // Grows only, filling skipped addresses with "0"; going back with "@" overwrites
            // earlier words.
            if (address >= words->size()) words->resize(address + 1, "0");
            (*words)[address++] = part;
        }
    }
    return true;
}

// `words` must come in empty: a filled list is the sign that the header is over.
bool mio_read_mif(std::istream& file, std::vector<std::string>* words, unsigned* word_size, int* data_radix) {
    MIF_HEADER header;
    for (std::string text; std::getline(file, text);) {
        const std::string line = without_comment(text, "--");
        if (line.empty()) continue;
        const std::size_t colon = line.find(':');
        if (colon == std::string::npos) {
            // The words rest on the header, so it cannot change among them.
            if (!words->empty() || !header.read(line)) return false;
            continue;
        }
        if (!header.is_complete()) return false;
        // Does its work at the first word and nothing afterwards. As the depth is above 0, the
        // list is filled from here on, which closes the header.
        words->resize(header.depth, "0");
        const auto address = read_number(gen_trim(line.substr(0, colon)), header.address_radix);
        const std::string word = gen_trim(line.substr(colon + 1));
        if (!address || *address >= header.depth || !is_number(word, header.data_radix)) return false;
        (*words)[*address] = word;
    }
    // Reached without a word when the file has only a header; a complete one then gives a memory
    // full of "0".
    if (!header.is_complete()) return false;
    words->resize(header.depth, "0");
    *word_size = static_cast<unsigned>(header.width);
    *data_radix = header.data_radix;
    return true;
}

void mio_write_hex(std::ostream& file, const std::vector<std::string>& words) {
    for (const std::string& word : words) {
        // Pads on the left to whole hexadecimal digits: "10110" has 5 bits, gets 3 zeros and is
        // written as "16". The outer remainder keeps a length that already fits from gaining 4
        // zeros.
        const std::string bits = std::string((4 - word.size() % 4) % 4, '0') + word;
        for (std::size_t i = 0; i < bits.size(); i += 4)
            file << "0123456789ABCDEF"[std::stoi(bits.substr(i, 4), nullptr, 2)];
        file << "\n";
    }
}

void mio_write_mif(std::ostream& file, const std::vector<std::string>& words, unsigned word_size,
                   int address_radix) {
    file << "width = " << word_size << "\ndepth = " << words.size()
         << "\naddress_radix = " << row_of(address_radix).name << "\ndata_radix = BIN\n\n";
    // Header and addresses both go through row_of(), so they agree on the radix even when it is an
    // unknown one.
    for (std::size_t address = 0; address < words.size(); ++address)
        file << write_number(address, address_radix) << " : " << words[address] << "\n";
}

void mio_write_vcd(std::ostream& file, const std::vector<std::string>& words, unsigned word_size) {
    file << "$timescale 1 ns $end\n$scope module memory $end\n$var wire " << word_size
         << " ! data $end\n$upscope $end\n$enddefinitions $end\n";
    // The address serves as the time stamp: the word at address 3 is the value that signal "!"
    // takes at 3 ns.
    for (std::size_t address = 0; address < words.size(); ++address)
        file << "#" << address << "\nb" << words[address] << " !\n";
}
