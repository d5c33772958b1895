/*
 * Parses chain descriptions and programming files into sections of keys and values, and converts a
 * value when somebody asks for it. Reading goes line by line, and a value lands in the section
 * that was opened last. A line that fits nowhere doesn't stop the reading; its number is noted,
 * and the caller decides whether to refuse the file. Large images stay in a cache for the whole
 * process, behind a mutex.
 */
#include "kep_dosk_image.h"

#include <charconv>
#include <filesystem>
#include <fstream>
#include <mutex>
#include <sys/stat.h>
#include <tuple>
#include <zyl_gen.h>

namespace {

// The whole text must be the number: "12x", "+5", "-1", "0x1F" and an empty text all give nothing,
// and so does 300 with a maximum of 255.
std::optional<unsigned> read_number(const std::string& text, int base, unsigned maximum) {
    unsigned number = 0;
    const char* end = text.data() + text.size();
    auto [last, error] = std::from_chars(text.data(), end, number, base);
    if (error != std::errc() || last != end || number > maximum) return std::nullopt;
    return number;
}

unsigned get_default_node_id(const std::string& kind) {
    if (kind == "memory") return 3;
    if (kind == "probes") return 9;
    if (kind == "banks") return 12;
    return 0;
}

} // namespace

std::string KEP_IMAGE_SECTION::get_text(const std::string& key, const std::string& default_text) const {
    auto value = m_values->find(key);
    return value == m_values->end() ? default_text : value->second;
}

// The maximum applies to what the file says; the default is passed on unchecked.
std::optional<unsigned> KEP_IMAGE_SECTION::get_number(const std::string& key, unsigned default_number,
                                                      unsigned maximum) const {
    auto value = m_values->find(key);
    return value == m_values->end() ? default_number : read_number(value->second, 10, maximum);
}

std::optional<unsigned> KEP_IMAGE_SECTION::get_hexadecimal(const std::string& key) const {
    auto value = m_values->find(key);
    return value == m_values->end() ? 0 : read_number(value->second, 16, 0xFFFFFFFF);
}

// An empty value counts as a missing key. Any other text than "yes" means off, whatever the
// default.
bool KEP_IMAGE_SECTION::is_on(const std::string& key, bool default_value) const {
    std::string text = get_text(key);
    return text.empty() ? default_value : text == "yes";
}

// The / operator of std::filesystem drops the left side when the right one is absolute: in
// /a/chain.txt, "b/x" becomes /a/b/x while "/c/x" stays.
std::string KEP_IMAGE_SECTION::get_path(const std::string& key) const {
    std::string path = get_text(key);
    return path.empty() ? path : (std::filesystem::path(m_file).parent_path() / path).string();
}

// Each maximum is what the field of KEP_NODE_INFO can hold, so the casts below lose nothing.
std::optional<KEP_NODE_INFO> KEP_IMAGE_SECTION::get_node_info() const {
    bool is_analyzer = get_kind() == "analyzer";
    auto instance = get_number("instance", 0, 0xFF);
    auto manufacturer = get_number("manufacturer", 110, 0xFFFF);
    auto node_id = get_number("node_id", get_default_node_id(get_kind()), 0xFF);
    auto version = get_number("version", is_analyzer ? 6 : 0, 0xFF);
    if (!instance || !manufacturer || !node_id || !version) return std::nullopt;
    return KEP_NODE_INFO{static_cast<unsigned char>(*instance), 0, static_cast<unsigned short>(*manufacturer),
                         static_cast<unsigned char>(*node_id), static_cast<unsigned char>(*version)};
}

std::optional<KEP_IMAGE> KEP_IMAGE::read(const std::string& path) {
    constexpr off_t SMALLEST_KEPT = 1 << 20; // a smaller file may be written twice in one tick of the clock
    struct stat file;
    if (::stat(path.c_str(), &file) != 0 || !S_ISREG(file.st_mode)) return std::nullopt;
    if (file.st_size < SMALLEST_KEPT) return read_anew(path);

    using STATE = std::tuple<dev_t, ino_t, off_t, time_t, long>;
    // Taken before the file is read. If it is written to during the reading, the kept state is the
    // older one and the next call reads again.
    const STATE state(file.st_dev, file.st_ino, file.st_size, file.st_mtim.tv_sec, file.st_mtim.tv_nsec);
    struct KEPT {
        std::string path;
        STATE state;
        KEP_IMAGE image;
    };
    // The project's and the device's. Never destroyed: threads may still read when the process ends.
    static std::mutex& mutex = *new std::mutex;
    static std::vector<KEPT>& all = *new std::vector<KEPT>;
    // Held while a large file is read, so a second thread that wants the same one waits and gets
    // the kept image. Small files return before this.
    const std::lock_guard guard(mutex);
    for (const KEPT& kept : all)
        if (kept.path == path && kept.state == state) return kept.image;
    // The outdated image of this path goes first, so that it doesn't push out the other file's.
    std::erase_if(all, [&](const KEPT& kept) { return kept.path == path; });
    // What was read longest ago makes room, however recently it was used.
    if (all.size() == 2) all.erase(all.begin());
    std::optional<KEP_IMAGE> image = read_anew(path);
    // A failed read isn't kept, so the next call tries again. The copy is cheap but shares its
    // values with the others, so they must not change from here on.
    if (image) all.push_back({path, state, *image});
    return image;
}

std::string KEP_IMAGE::get_path(const std::string& revision) {
    return gen_get_project_output_directory().fullpath() + revision +
           fio_get_extension_string(FIO_EXTENSION_TYPE_SOF);
}

std::optional<KEP_IMAGE> KEP_IMAGE::read_anew(const std::string& path) {
    std::ifstream file(path, std::ios::binary);
    if (!file) return std::nullopt;
    gen_skip_utf8_mark(file);
    KEP_IMAGE image;
    std::string line;
    for (int number = 1; std::getline(file, line); ++number) {
        // Some other kind of file, which may be large.
        if (line.find('\0') != std::string::npos) {
            image.m_sections.clear();
            image.m_first_bad_line = number;
            return image;
        }
        image.add_line(line, number, path);
    }
    // The normal end of a file sets other flags; this one means that reading broke off, and half
    // an image is no image.
    if (file.bad()) return std::nullopt;
    return image;
}

void KEP_IMAGE::add_line(std::string_view line, int number, const std::string& path) {
    // Without a "#" find() gives npos, and substr() takes the whole line. "depth = 64 # small"
    // leaves "depth = 64".
    const std::string text = gen_trim(line.substr(0, line.find('#')));
    if (text.empty()) return;
    for (const char* type : {"hardware", "device", "node"}) {
        if (text != '[' + std::string(type) + ']') continue;
        m_sections.emplace_back();
        m_sections.back().m_type = type;
        m_sections.back().m_line = number;
        m_sections.back().m_file = path;
        return;
    }
    size_t equals = text.find('=');
    // A line that begins with "[" is no value, so an unknown header such as "[nodes]" is a bad
    // line, and the values after it go to the section before. A value ahead of the first section
    // is bad too. Only the first "=" splits, and a repeated key replaces the earlier value.
    if (text[0] != '[' && equals != std::string::npos && !m_sections.empty())
        (*m_sections.back().m_values)[gen_trim(text.substr(0, equals))] = gen_trim(text.substr(equals + 1));
    else if (m_first_bad_line == 0)
        m_first_bad_line = number;
}

std::vector<KEP_IMAGE_SECTION> KEP_IMAGE::get_nodes() const {
    std::vector<KEP_IMAGE_SECTION> nodes;
    for (const KEP_IMAGE_SECTION& section : m_sections)
        if (section.get_type() == "node") nodes.push_back(section);
    return nodes;
}
