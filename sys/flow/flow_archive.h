#pragma once

#include <string>
#include <vector>

// Project archives: files with their paths below one directory, compressed. Each operation gives an empty
// text on success, else what went wrong.

std::string flow_write_archive(const std::string& archive, const std::string& directory,
                               const std::vector<std::string>& files);
// Nothing is written when a name would leave the directory, or, without `overwrite`, when a file exists.
std::string flow_read_archive(const std::string& archive, const std::string& directory, bool overwrite);
