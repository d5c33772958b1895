#include "flow_archive.h"
#include "kyo_flow.h"
#include <algorithm>
#include <cstdint>
#include <filesystem>
#include <fio_failure.h>
#include <fstream>
#include <functional>
#include <memory>
#include <new>
#include <sstream>
#include <zyl_fio.h>
#include <zyl_mem.h>
#include <zyl_zlib.h>

// The file: MAGIC, the length of the content as 8 bytes (lowest first), the compressed content. The content:
// for each file the length of its path, the path, the length of its bytes, the bytes.
static constexpr char MAGIC[] = "KARCHIVE";
static constexpr std::size_t MAGIC_SIZE = sizeof(MAGIC) - 1;
static constexpr std::size_t HEADER_SIZE = MAGIC_SIZE + 8;
static constexpr std::uint64_t BEST_COMPRESSION = 1100; // zlib reaches a little more than 1000 to 1

static void append_number(std::string* text, std::uint64_t number) {
    for (int i = 0; i < 8; ++i)
        *text += static_cast<char>(number >> (8 * i));
}

static std::uint64_t read_number(const char* bytes) {
    std::uint64_t number = 0;
    for (int i = 0; i < 8; ++i)
        number |= std::uint64_t{static_cast<unsigned char>(bytes[i])} << (8 * i);
    return number;
}

// Appends the file's bytes. False when it has another number of them.
static bool read_file(const std::string& path, std::int64_t size, std::string* text) {
    std::error_code error;
    if (!std::filesystem::is_regular_file(path, error)) return false; // a pipe would be waited for
    std::ifstream file(path, std::ios::binary);
    const std::size_t begin = text->size();
    text->resize(begin + static_cast<std::size_t>(size));
    return file.is_open() && file.read(text->data() + begin, size) && file.peek() == EOF && !file.bad();
}

// Archives, whether made of large files or made up, may need more memory than there is.
static std::string report_lack_of_memory(const std::string& archive,
                                         const std::function<std::string()>& work) {
    const MEM_FALLIBLE_SCOPE scope;
    try {
        return work();
    } catch (const std::bad_alloc&) {
        return "There is not enough memory for archive " + archive;
    }
}

static std::string write_archive(const std::string& archive, const std::string& directory,
                                 const std::vector<std::string>& files) {
    FIO_FILE_STATUS found;
    std::size_t total = 0;
    for (const std::string& file : files) {
        if (!FIO_FILE_SYSTEM::status(directory + file, &found)) return "Can't read file " + directory + file;
        total += 16 + file.size() + static_cast<std::size_t>(found.size);
    }
    std::string content;
    content.reserve(total);
    for (const std::string& file : files) {
        append_number(&content, file.size());
        content += file;
        // Somebody may have saved it since then.
        const bool is_found = FIO_FILE_SYSTEM::status(directory + file, &found);
        append_number(&content, static_cast<std::uint64_t>(found.size));
        if (!is_found || !read_file(directory + file, found.size, &content))
            return "Can't read file " + directory + file;
    }
    std::string header = MAGIC;
    append_number(&header, content.size());
    unsigned long size = content.size() + content.size() / 512 + 64;
    const auto packed = std::make_unique_for_overwrite<char[]>(HEADER_SIZE + size);
    std::ranges::copy(header, packed.get());
    if (zlib_compress(reinterpret_cast<unsigned char*>(packed.get()) + HEADER_SIZE, &size,
                      reinterpret_cast<const unsigned char*>(content.data()), content.size()) != 0)
        return "Can't compress the archive";
    const std::string_view text(packed.get(), HEADER_SIZE + size);
    return FIO_FILE_SYSTEM::replace(archive, text) ? ""
                                                   : "Can't write file " + archive + fio_get_failure(archive);
}

std::string flow_write_archive(const std::string& archive, const std::string& directory,
                               const std::vector<std::string>& files) {
    return report_lack_of_memory(archive, [&] { return write_archive(archive, directory, files); });
}

namespace {

struct ENTRY {
    std::string name;
    std::string_view bytes;
};

} // namespace

// Null for the text of another kind of file. The memory that the archive asks for is used as far as it has
// contents.
static std::unique_ptr<char[]> unpack(std::string text, std::string_view* content) {
    if (text.size() < HEADER_SIZE || text.compare(0, MAGIC_SIZE, MAGIC) != 0) return nullptr;
    const std::uint64_t size = read_number(text.data() + MAGIC_SIZE);
    if (size > (text.size() - HEADER_SIZE) * BEST_COMPRESSION) return nullptr;
    auto bytes = std::make_unique_for_overwrite<char[]>(size);
    unsigned long unpacked = size;
    if (zlib_uncompress(reinterpret_cast<unsigned char*>(bytes.get()), &unpacked,
                        reinterpret_cast<const unsigned char*>(text.data()) + HEADER_SIZE,
                        text.size() - HEADER_SIZE) != 0 ||
        unpacked != size)
        return nullptr;
    *content = {bytes.get(), size};
    return bytes;
}

static bool split(std::string_view content, std::vector<ENTRY>* entries) {
    std::size_t next = 0;
    const auto take = [&](std::string_view* bytes) {
        if (content.size() - next < 8) return false;
        const std::uint64_t length = read_number(content.data() + next);
        next += 8;
        if (length > content.size() - next) return false;
        *bytes = content.substr(next, length);
        next += length;
        return true;
    };
    while (next < content.size()) {
        std::string_view name, bytes;
        if (!take(&name) || !take(&bytes)) return false;
        entries->push_back({std::string(name), bytes});
    }
    return true;
}

// Whether the name stays below the directory that it is unpacked in.
static bool is_safe(const std::string& name) {
    if (name.empty() || name.back() == '/' || name.find('\0') != name.npos || FIO_PATH(name).absolute())
        return false;
    std::istringstream parts(name);
    for (std::string part; std::getline(parts, part, '/');)
        if (part.empty() || part == "." || part == ".." || part.find('\\') != part.npos) return false;
    return true;
}

static std::string read_archive(const std::string& archive, const std::string& directory, bool overwrite) {
    FIO_FILE_STATUS file;
    std::string text;
    if (!FIO_FILE_SYSTEM::status(archive, &file)) return "Can't find file " + archive;
    if (!read_file(archive, file.size, &text)) return "Can't read file " + archive;
    std::string_view content;
    std::vector<ENTRY> entries;
    const std::unique_ptr<char[]> bytes = unpack(std::move(text), &content);
    if (!bytes || !split(content, &entries)) return archive + " is not a project archive";
    for (const ENTRY& entry : entries) {
        if (!is_safe(entry.name)) return "Illegal file name in the archive: " + entry.name;
        const std::string target = directory + entry.name;
        if (!overwrite && FIO_FILE_SYSTEM::exists(target)) return "File exists: " + target;
        if (!FIO_FILE_SYSTEM::can_replace(target))
            return "Can't write file " + target + fio_get_failure(target);
    }
    // All get the time of the first, or of many files the last would seem to have changed since.
    auto time = std::filesystem::file_time_type::min();
    const auto write = [&](const ENTRY& entry) {
        const std::string target = directory + entry.name;
        if (!FIO_FILE_SYSTEM::create_directory(FIO_PATH(target).full_directory()) ||
            !FIO_FILE_SYSTEM::replace(target, entry.bytes))
            return false;
        std::error_code error;
        if (time == time.min())
            time = std::filesystem::last_write_time(target, error);
        else
            std::filesystem::last_write_time(target, time, error);
        return true;
    };
    const auto unwritten = std::ranges::find_if_not(entries, write);
    if (unwritten == entries.end()) return {};
    const std::string path = directory + unwritten->name;
    const std::string folder = FIO_PATH(path).full_directory();
    const std::string failure =
        "Can't write file " + path + fio_get_failure(FIO_FILE_SYSTEM::exists(folder) ? path : folder);
    // What is there would be in the way of the next try.
    for (auto entry = entries.begin(); entry != unwritten && !overwrite; ++entry)
        FIO_FILE_SYSTEM::remove(directory + entry->name);
    return failure;
}

std::string flow_read_archive(const std::string& archive, const std::string& directory, bool overwrite) {
    return report_lack_of_memory(archive, [&] { return read_archive(archive, directory, overwrite); });
}

FIO_PATH flow_to_archive_file(const std::string& name) {
    FIO_PATH path = name;
    if (gen_stricmp(path.extension().c_str(), "kar") != 0) path = name + ".kar";
    path.become_absolute();
    return path;
}
