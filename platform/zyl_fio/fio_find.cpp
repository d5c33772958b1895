/*
 * Lists a folder and keeps the names that fit a pattern. first() fills m_names and rewinds m_next,
 * and next() then hands out one name per call until an empty string marks the end. get_paths()
 * touches neither and lists anew for each entry with wildcards.
 */
#include "fio_find.h"
#include "fio_list.h"
#include <algorithm>
#include <string_view>

namespace {

constexpr char WILDCARDS[] = "*?";

bool matches(std::string_view name, std::string_view pattern) {
    // Goes back to the last star when the rest does not fit, so a pattern with many stars stays quick.
    std::size_t n = 0, p = 0;
    std::size_t star = std::string_view::npos, star_n = 0;
    while (n < name.size()) {
        if (p < pattern.size() && pattern[p] == '*') {
            star = p++;
            star_n = n;
        } else if (p < pattern.size() && (pattern[p] == '?' || pattern[p] == name[n])) {
            ++p;
            ++n;
        } else if (star != std::string_view::npos) {
            // The last star takes one more character and the rest is tried again: in "a.b.v"
            // against "*.v" it grows until it holds "a.b".
            p = star + 1;
            n = ++star_n;
        } else {
            return false;
        }
    }
    return pattern.find_first_not_of('*', p) == std::string_view::npos;
}

std::vector<std::string> find_names(const FIO_PATH& path) {
    const std::string pattern = path.filename();
    std::string without_dot = pattern;
    if (pattern.ends_with(".*")) without_dot.resize(pattern.size() - 2);

    std::vector<std::string> names;
    const std::string directory = path.full_directory();
    fio_list(directory.empty() ? "." : directory, &names);
    std::erase_if(names, [&](const std::string& name) {
        // Without this test "*.v.*", shortened to "*.v", would also accept "a.v".
        const bool has_dot = name.find('.') != std::string::npos;
        return !matches(name, pattern) && (has_dot || !matches(name, without_dot));
    });
    return names;
}

} // namespace

FIO_FIND::FIO_FIND(const std::string& patterns)
    : m_patterns(patterns) {}

std::string FIO_FIND::first() {
    m_names = find_names(m_patterns);
    m_next = 0;
    return next();
}

std::string FIO_FIND::next() {
    return m_next < m_names.size() ? m_names[m_next++] : "";
}

std::vector<FIO_PATH> FIO_FIND::get_paths() const {
    std::vector<FIO_PATH> paths;
    for (std::size_t start = 0; start < m_patterns.size();) {
        // Without a further ";" the end is the size, which also ends the loop.
        const std::size_t end = std::min(m_patterns.find(';', start), m_patterns.size());
        const FIO_PATH entry(m_patterns.substr(start, end - start));
        start = end + 1;
        if (entry.empty()) continue;
        // A plain name is kept without looking whether it exists.
        if (entry.filename().find_first_of(WILDCARDS) == std::string::npos) {
            paths.push_back(entry);
            continue;
        }
        for (const std::string& name : find_names(entry))
            paths.emplace_back(entry.full_directory() + name);
    }
    return paths;
}
