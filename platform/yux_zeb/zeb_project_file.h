#pragma once

#include <string>
#include <vector>

// The project file: one "REVISION = name" line per revision, the current one first. Other lines are kept, and
// so are those whose name cannot be a file's.
struct ZEB_PROJECT_FILE {
    std::vector<std::string> revisions;
    std::vector<std::string> other_lines;

    // Full path of a project's file, whether it exists or not. One that was brought from a disk that ignores
    // case may have its extension in capitals.
    static std::string find(const std::string& directory, const std::string& project);
    // A revision's files are called after it, and lie in the project's directories.
    static bool is_legal_name(const std::string& revision);
    bool has(const std::string& revision) const;
    bool read(const std::string& path);
    bool write(const std::string& path) const;
};
