#include "flow_archive.h"
#include "kyo_flow.h"
#include <cstdint>
#include <fstream>
#include <sstream>
#include <zyl_fio.h>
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

static bool read_file(const std::string& path, std::string* text) {
    std::ifstream file(path, std::ios::binary);
    std::ostringstream content;
    if (file.peek() != std::ifstream::traits_type::eof()) content << file.rdbuf();
    *text = content.str();
    return file.is_open() && !file.bad() && !content.fail();
}

std::string flow_write_archive(const std::string& archive, const std::string& directory,
                               const std::vector<std::string>& files) {
    std::string content, bytes;
    for (const std::string& name : files) {
        if (!read_file(directory + name, &bytes)) return "Can't read file " + directory + name;
        append_number(&content, name.size());
        content += name;
        append_number(&content, bytes.size());
        content += bytes;
    }
    std::string packed(content.size() + content.size() / 512 + 64, '\0');
    unsigned long size = packed.size();
    if (zlib_compress(reinterpret_cast<unsigned char*>(packed.data()), &size,
                      reinterpret_cast<const unsigned char*>(content.data()), content.size()) != 0)
        return "Can't compress the archive";
    std::string text = MAGIC;
    append_number(&text, content.size());
    text.append(packed, 0, size);
    return FIO_FILE_SYSTEM::replace(archive, text) ? "" : "Can't write file " + archive;
}

namespace {

struct ENTRY {
    std::string name;
    std::string_view bytes;
};

} // namespace

static bool unpack(const std::string& archive, std::string* content) {
    std::string text;
    if (!read_file(archive, &text) || text.size() < HEADER_SIZE || text.compare(0, MAGIC_SIZE, MAGIC) != 0)
        return false;
    const std::uint64_t size = read_number(text.data() + MAGIC_SIZE);
    if (size > (text.size() - HEADER_SIZE) * BEST_COMPRESSION) return false;
    content->resize(size);
    unsigned long unpacked = size;
    return zlib_uncompress(reinterpret_cast<unsigned char*>(content->data()), &unpacked,
                           reinterpret_cast<const unsigned char*>(text.data()) + HEADER_SIZE,
                           text.size() - HEADER_SIZE) == 0 &&
           unpacked == size;
}

static bool split(const std::string& content, std::vector<ENTRY>* entries) {
    std::size_t next = 0;
    const auto take = [&](std::string_view* bytes) {
        if (content.size() - next < 8) return false;
        const std::uint64_t length = read_number(content.data() + next);
        next += 8;
        if (length > content.size() - next) return false;
        *bytes = std::string_view(content).substr(next, length);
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

std::string flow_read_archive(const std::string& archive, const std::string& directory, bool overwrite) {
    std::string content;
    std::vector<ENTRY> entries;
    if (!unpack(archive, &content) || !split(content, &entries)) return archive + " is not a project archive";
    for (const ENTRY& entry : entries) {
        if (!is_safe(entry.name)) return "Illegal file name in the archive: " + entry.name;
        if (!overwrite && FIO_FILE_SYSTEM::exists(directory + entry.name))
            return "File exists: " + directory + entry.name;
    }
    for (const ENTRY& entry : entries) {
        const std::string target = directory + entry.name;
        if (!FIO_FILE_SYSTEM::create_directory(FIO_PATH(target).full_directory()) ||
            !FIO_FILE_SYSTEM::replace(target, entry.bytes))
            return "Can't write file " + target;
    }
    return {};
}

FIO_PATH flow_to_archive_file(const std::string& name) {
    FIO_PATH path = name;
    if (gen_stricmp(path.extension().c_str(), "kar") != 0) path = name + ".kar";
    path.become_absolute();
    return path;
}
