#pragma once

#include "fio_file_type.h"
#include <string>

// A path in local 8-bit text with "/" between its parts ("\" is accepted on input). A path that ends with the
// separator is a directory without a file name.
//
// The extension starts at the last dot of the file name, unless it was set; then it starts where it was set,
// and after base(name) at the end of that name. So "rev1.2" with the extension ".cmp.xml" comes apart again.
class FIO_PATH {
public:
    FIO_PATH() = default;
    FIO_PATH(const std::string& path);
    FIO_PATH(const char* path); // null is an empty path

    // The whole text.
    const std::string& fullpath() const { return m_path; }
    bool empty() const { return m_path.empty(); }

    bool absolute() const;
    bool relative() const { return !absolute(); }

    // Puts `base`, or the current directory when that is empty, in front of a relative path, then simplifies.
    void become_absolute(const std::string& base = "");

    // Removes ".", ".." and doubled separators without looking at the disk.
    void become_simplified();

    // The directory with its trailing separator; empty when there is none.
    std::string full_directory() const;

    // The last component of the directory.
    std::string tail() const;
    void tail(const std::string& name);

    // Appends a directory, or replaces the directory when `directory` is absolute. The file name stays.
    void cd(const std::string& directory);

    // The file name with its extension.
    std::string filename() const;
    void filename(const std::string& name);

    // The file name without its extension.
    std::string base() const;
    void base(const std::string& name);

    // The extension without its dot. The setters take it with or without; an empty one removes the extension.
    std::string extension() const;
    bool has_extension() const;
    void extension(const std::string& extension);
    void extension(FIO_EXTENSION_TYPE type);

    // Appends text.
    FIO_PATH& operator+=(const std::string& text);

    // The path as seen from `directory`; the path itself when there is no such form. What lies below the
    // directory has a form without "..", by whichever links either was reached.
    std::string get_relative_to(const std::string& directory) const;

    // Whether both name the same file, by their simplified absolute forms and the platform's rule for case.
    bool operator==(const FIO_PATH& other) const;

    // 0 when both name the same file, else their order.
    static int os_specific_comparison(const std::string& a, const std::string& b);

    // Whether the path starts with two separators.
    bool is_unc_path() const;
    // Does something on Windows only.
    void change_path_separators_for_windows_api();

    // Whether the file name is "." or "..".
    bool is_dot_directory() const;

    static const char* default_path_separator() { return "/"; }
    static bool is_path_length_within_operating_system_limits(const std::string& path);

private:
    static constexpr std::size_t FROM_LAST_DOT = std::string::npos;

    std::size_t name_start() const;
    std::size_t extension_start() const; // of its dot; the text's length when there is none

    std::string m_path;
    std::size_t m_extension_length = FROM_LAST_DOT; // with the dot, when it was set
};
