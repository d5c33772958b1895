#pragma once

#include "fio_path.h"
#include <string>
#include <vector>

// Finds files by name patterns with * and ?. A final ".*" also stands for a name without a dot.
class FIO_FIND {
public:
    // One path whose file name is a pattern; for get_paths() also several, separated by ";".
    explicit FIO_FIND(const std::string& patterns);

    // The matching names without their directory, in alphabetical order; empty when there are no more.
    std::string first();
    std::string next();

    // Each entry of the list in its order, an entry with wildcards replaced by its matches.
    std::vector<FIO_PATH> get_paths() const;

private:
    std::string m_patterns;
    std::vector<std::string> m_names;
    std::size_t m_next = 0;
};
