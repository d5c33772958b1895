#pragma once

#include <string>
#include <vector>

// The project file: one "REVISION = name" line per revision, the current one first. Other lines are kept, and
// so are those whose name cannot be a file's.
struct ZEB_PROJECT_FILE {
    std::vector<std::string> revisions;
    std::vector<std::string> other_lines;

    // A revision's files are called after it, and lie in the project's directories.
    static bool is_legal_name(const std::string& revision);
    bool has(const std::string& revision) const;
    bool read(const std::string& path);
    bool write(const std::string& path) const;
};
