/*
 * Builds message texts by replacing numbered placeholders with arguments that the header's
 * template has already turned into strings. fill() walks the text once and leaves the recognition
 * of each placeholder to read_placeholder().
 */
#include "msg_base.h"
#include "msg_error.h"
#include <cstring>
#include <vector>

void MSG_BASE::set_id(unsigned id) {
    m_id = id;
    m_has_id = true;
}

std::string MSG_BASE::get_msg_text_with_prefix() const {
    std::string text = get_kind_name();
    if (m_has_id) text += " (" + std::to_string(m_id) + ")";
    return text + ": " + m_text;
}

namespace {

// Reads a placeholder "%N!s!" or "%N!d!" at `text`. Returns its length, 0 when there is none.
std::size_t read_placeholder(const char* text, std::size_t* number) {
    if (*text != '%') return 0;
    const char* end = text + 1;
    std::size_t n = 0;
    // The bound stops long digit runs from overflowing: `n` is at most 9999.
    while (*end >= '0' && *end <= '9' && n < 1000)
        n = n * 10 + static_cast<std::size_t>(*end++ - '0');
    const bool has_form = std::strncmp(end, "!s!", 3) == 0 || std::strncmp(end, "!d!", 3) == 0;
    // Refusing 0 keeps `number - 1` in fill() from wrapping.
    if (n == 0 || !has_form) return 0;
    *number = n;
    return static_cast<std::size_t>(end + 3 - text);
}

} // namespace

void MSG_BASE::fill(const char* text, std::initializer_list<std::string> arguments) {
    m_text.clear();
    if (!text) return;
    const std::vector<std::string> values(arguments);
    const char* slash = std::strrchr(text, '/');
    const char* end = slash ? slash : text + std::strlen(text);
    while (text < end) {
        std::size_t number = 0;
        const std::size_t length = read_placeholder(text, &number);
        if (length == 0) {
            // A "%" that starts no placeholder is copied like any other character.
            m_text += *text++;
            continue;
        }
        MSG_CHECK(number <= values.size(), "MSG");
        // Inserted text is not scanned again, so an argument that contains "%1!s!" appears as it
        // is.
        m_text += values[number - 1];
        text += length;
    }
}
