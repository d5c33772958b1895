/*
 * Splits a path such as "|top|cpu:u1|r" into the root's entity name and the levels below it.
 */
#include <lox_hpath.h>

LOX_HLEVEL::LOX_HLEVEL(const std::string& text) {
    const auto separator = text.find(':');
    // Without a colon, "u1" becomes both entity and instance.
    m_entity = text.substr(0, separator);
    m_instance = separator == text.npos ? text : text.substr(separator + 1);
}

LOX_HPATH::LOX_HPATH(const std::string& text, int, int) {
    for (std::size_t begin = text.starts_with('|') ? 1 : 0; begin <= text.size();) {
        const std::size_t end = std::min(text.find('|', begin), text.size());
        const std::string level = text.substr(begin, end - begin);
        // The first level that isn't empty fills the root; later empty ones are dropped.
        if (m_root.empty())
            m_root = LOX_HLEVEL(level).get_entity_name();
        else if (!level.empty())
            m_levels.emplace_back(level);
        begin = end + 1;
    }
}

const LOX_HLEVEL* LOX_HPATH::get_tail_hlevel() const {
    return m_levels.empty() ? nullptr : &m_levels.back();
}
