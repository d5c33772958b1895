#pragma once

#include <string>
#include <vector>

// The lines of a text file as any editor may have left it: without their ends, and without the mark that some
// editors put before UTF-8 text. False when the file cannot be read.
bool zeb_read_lines(const std::string& path, std::vector<std::string>* lines);
