#pragma once

#include <string>
#include <vector>

// The project file: one "REVISION = name" line per revision, the current one first. Other lines are kept.
struct ZEB_PROJECT_FILE {
    std::vector<std::string> revisions;
    std::vector<std::string> other_lines;

    bool has(const std::string& revision) const;
    bool read(const std::string& path);
    bool write(const std::string& path) const;
};
