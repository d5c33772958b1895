#include "fio_path.h"
#include "fio_file_system.h"
#include <algorithm>
#include <filesystem>

namespace fs = std::filesystem;

namespace {

std::string with_slashes(std::string text) {
    std::replace(text.begin(), text.end(), '\\', '/');
    return text;
}

std::string directory_form(std::string text) {
    text = with_slashes(std::move(text));
    if (!text.empty() && text.back() != '/') text += '/';
    return text;
}

std::string comparable(const std::string& path) {
    FIO_PATH full(path);
    if (full.empty()) return "";
    full.become_absolute();
    std::string text = full.fullpath();
    if (text.size() > 1 && text.back() == '/') text.pop_back();
    return text;
}

} // namespace

FIO_PATH::FIO_PATH(const std::string& path)
    : m_path(with_slashes(path)) {}

FIO_PATH::FIO_PATH(const char* path)
    : m_path(path ? with_slashes(path) : "") {}

std::size_t FIO_PATH::name_start() const {
    return m_path.rfind('/') + 1; // 0 when there is no separator
}

std::size_t FIO_PATH::extension_start() const {
    if (m_extension_length != FROM_LAST_DOT) return m_path.size() - m_extension_length;
    const std::size_t dot = m_path.rfind('.');
    return dot == std::string::npos || dot < name_start() || is_dot_directory() ? m_path.size() : dot;
}

bool FIO_PATH::absolute() const {
    return m_path.starts_with('/');
}

void FIO_PATH::become_absolute(const std::string& base) {
    if (relative())
        m_path = directory_form(base.empty() ? FIO_FILE_SYSTEM::get_current_directory() : base) + m_path;
    become_simplified();
}

void FIO_PATH::become_simplified() {
    if (m_path.empty()) return;
    m_path = fs::path(m_path).lexically_normal().string();
    if (m_path.size() < m_extension_length) m_extension_length = FROM_LAST_DOT;
}

std::string FIO_PATH::full_directory() const {
    return m_path.substr(0, name_start());
}

std::string FIO_PATH::tail() const {
    const std::string directory = full_directory();
    if (directory.size() < 2) return "";
    const std::size_t end = directory.size() - 1;
    const std::size_t start = directory.rfind('/', end - 1) + 1;
    return directory.substr(start, end - start);
}

void FIO_PATH::tail(const std::string& name) {
    const std::string directory = full_directory();
    const std::string parent =
        directory.substr(0, directory.size() - tail().size() - (directory.empty() ? 0 : 1));
    m_path = directory_form(parent + with_slashes(name)) + filename();
}

void FIO_PATH::cd(const std::string& directory) {
    const std::string target = directory_form(directory);
    m_path = (target.starts_with('/') ? target : full_directory() + target) + filename();
}

std::string FIO_PATH::filename() const {
    return m_path.substr(name_start());
}

void FIO_PATH::filename(const std::string& name) {
    m_path = full_directory() + with_slashes(name);
    m_extension_length = FROM_LAST_DOT;
}

std::string FIO_PATH::base() const {
    return m_path.substr(name_start(), extension_start() - name_start());
}

void FIO_PATH::base(const std::string& name) {
    const std::string extension = m_path.substr(extension_start());
    m_path = full_directory() + with_slashes(name) + extension;
    m_extension_length = extension.size();
}

std::string FIO_PATH::extension() const {
    const std::size_t dot = extension_start();
    return dot < m_path.size() ? m_path.substr(dot + 1) : "";
}

bool FIO_PATH::has_extension() const {
    return !extension().empty();
}

void FIO_PATH::extension(const std::string& extension) {
    m_path.erase(extension_start());
    const std::string text = extension.empty() || extension.front() == '.' ? extension : '.' + extension;
    m_path += text;
    m_extension_length = text.size();
}

void FIO_PATH::extension(FIO_EXTENSION_TYPE type) {
    extension(fio_get_extension_string(type));
}

FIO_PATH& FIO_PATH::operator+=(const std::string& text) {
    if (text.find_first_of("/\\") != std::string::npos)
        m_extension_length = FROM_LAST_DOT;
    else if (m_extension_length != FROM_LAST_DOT)
        m_extension_length += text.size();
    m_path += with_slashes(text);
    return *this;
}

std::string FIO_PATH::get_relative_to(const std::string& directory) const {
    if (empty()) return "";
    FIO_PATH absolute(*this);
    absolute.become_absolute();
    FIO_PATH from(directory);
    from.become_absolute();
    const fs::path path = absolute.m_path, way = path.lexically_relative(directory_form(from.m_path));
    if (way.empty()) return m_path;
    if (*way.begin() != "..") return way;
    // It may lie there all the same, as a link can lead to each of the folders.
    std::error_code error;
    const fs::path real_from = fs::weakly_canonical(from.m_path, error);
    for (fs::path folder = path.parent_path(); folder.has_relative_path(); folder = folder.parent_path()) {
        const fs::path real = fs::weakly_canonical(folder, error) / path.lexically_relative(folder);
        const fs::path below = real.lexically_relative(real_from);
        if (!below.empty() && *below.begin() != "..") return below;
    }
    return way;
}

bool FIO_PATH::operator==(const FIO_PATH& other) const {
    return os_specific_comparison(m_path, other.m_path) == 0;
}

int FIO_PATH::os_specific_comparison(const std::string& a, const std::string& b) {
    return comparable(a).compare(comparable(b));
}

bool FIO_PATH::is_unc_path() const {
    return m_path.starts_with("//");
}

void FIO_PATH::change_path_separators_for_windows_api() {}

bool FIO_PATH::is_dot_directory() const {
    const std::string name = filename();
    return name == "." || name == "..";
}

bool FIO_PATH::is_path_length_within_operating_system_limits(const std::string& path) {
    return path.size() <= 260;
}
