#pragma once

#include <string>
#include <vector>

// The lines of a text file as any editor may have left it: without their ends, and without the mark that some
// editors put before UTF-8 text. False when the file cannot be read or has a mistake.
bool zeb_read_lines(const std::string& path, std::vector<std::string>* lines);
// Replaces the file, with the mark and the ends of lines that it has now.
bool zeb_write_lines(const std::string& path, const std::string& text);
// Why the file is no settings: it is in another encoding, or a version control system has left both sides of
// a merge in it. Empty when nothing is wrong.
std::string zeb_find_mistake(const std::string& path);

// A command of a settings file on one line, and as the file has it.
struct ZEB_COMMAND_LINE {
    std::string command, text;
};

// Joins the lines of commands that go on behind a backslash, and takes lines of several commands apart.
std::vector<ZEB_COMMAND_LINE> zeb_join_lines(const std::vector<std::string>& lines);
