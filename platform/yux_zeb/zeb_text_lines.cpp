/*
 * Reads a settings file into lines, turns lines into commands, and writes text back in the file's
 * own style. Reading strips the line ends and the UTF-8 mark; writing looks at the present file
 * again to restore them, so nothing is remembered in between. Joining and splitting work on lines
 * already read, and Tcl's own parser tells where a command ends.
 */
#include "zeb_text_lines.h"
#include "zeb_command.h"
#include <algorithm>
#include <filesystem>
#include <fstream>
#include <tcl.h>
#include <zyl_fio.h>
#include <zyl_gen.h>

// Appends to the list without clearing it; lines read before a failure stay there. An empty file
// succeeds with no lines.
static bool read_lines(const std::string& path, std::vector<std::string>* lines) {
    std::error_code error;
    if (!std::filesystem::is_regular_file(path, error)) return false; // a pipe would be waited for
    std::ifstream file(path);
    gen_skip_utf8_mark(file);
    for (std::string line; std::getline(file, line);) {
        if (!line.empty() && line.back() == '\r') line.pop_back();
        lines->push_back(std::move(line));
    }
    // The loop ends on an error as well, so success means that the end of the file was reached.
    return file.eof() && !file.bad();
}

static std::string find_mistake(const std::vector<std::string>& lines) {
    for (std::size_t i = 0; i < lines.size(); ++i) {
        // Plain letters in UTF-16 have a zero byte beside them, which shows up here.
        if (lines[i].find('\0') != std::string::npos) return "it is no text in UTF-8";
        if (lines[i].starts_with("<<<<<<< ") || lines[i].starts_with(">>>>>>> "))
            return "line " + std::to_string(i + 1) + " belongs to an unresolved merge";
    }
    return "";
}

bool zeb_read_lines(const std::string& path, std::vector<std::string>* lines) {
    return read_lines(path, lines) && find_mistake(*lines).empty();
}

bool zeb_write_lines(const std::string& path, const std::string& text) {
    std::ifstream present(path);
    std::string contents = gen_skip_utf8_mark(present) ? "\xEF\xBB\xBF" : "", line;
    // The first line decides for the whole file: if it ends with a return, every newline of the
    // text gets one before it. A missing file gives plain newlines.
    const bool has_returns = std::getline(present, line) && line.ends_with('\r');
    for (const char c : text) {
        if (c == '\n' && has_returns) contents += '\r';
        contents += c;
    }
    // Windows may refuse to replace a file that is still open.
    present.close();
    return FIO_FILE_SYSTEM::replace(path, contents);
}

// A file that cannot be opened gives no lines and so an empty answer; zeb_read_lines reports that
// case.
std::string zeb_find_mistake(const std::string& path) {
    std::vector<std::string> lines;
    read_lines(path, &lines);
    return find_mistake(lines);
}

// Whether the command goes on in the next line: behind a backslash that is not itself quoted by one. A remark
// may end with a path.
static bool is_continued(const std::string& line) {
    if (const auto first = line.find_first_not_of(" \t"); first != line.npos && line[first] == '#')
        return false;
    // Backslashes at the end quote each other in pairs, so an odd count leaves one that joins:
    // three go on, two do not.
    const auto last = line.find_last_not_of('\\');
    return (line.size() - (last == line.npos ? 0 : last + 1)) % 2 == 1;
}

// The commands of a line; a remark belongs to the one before it. None for a malformed line.
static std::vector<std::string> split_commands(const std::string& line) {
    std::vector<std::string> commands;
    if (!zeb_is_parsable(line)) return commands;
    const char* const end = line.data() + line.size();
    for (const char* next = line.data(); next != end;) {
        const char* begin = next;
        Tcl_Parse parse;
        if (Tcl_ParseCommand(nullptr, begin, static_cast<int>(end - begin), 0, &parse) != TCL_OK) return {};
        // commandSize includes the semicolon that ends the command, which is why pop_back can
        // remove it once another command follows.
        next = parse.commandStart + parse.commandSize;
        if (parse.numWords > 0) {
            if (!commands.empty()) commands.back().pop_back(); // the semicolon between them
            begin = parse.commandStart;
            commands.emplace_back();
        }
        // A parse without words is a blank or a remark; it is appended with its spaces, so "a; #
        // b" stays one command.
        if (!commands.empty()) commands.back().append(begin, next);
        Tcl_FreeParse(&parse);
    }
    return commands;
}

std::vector<ZEB_COMMAND_LINE> zeb_join_lines(const std::vector<std::string>& lines) {
    std::vector<ZEB_COMMAND_LINE> joined;
    for (std::size_t i = 0; i < lines.size(); ++i) {
        ZEB_COMMAND_LINE line{lines[i], lines[i]};
        while (is_continued(line.command)) {
            // Behind the last line an empty one is taken. The blank that replaced the backslash
            // then ends the loop.
            const std::string next = i + 1 < lines.size() ? lines[++i] : "";
            line.command.back() = ' ';
            line.command += next;
            line.text += "\n" + next;
        }
        const std::vector<std::string> commands = split_commands(line.command);
        // Blank, malformed and single commands keep the text of the file, with its line breaks;
        // the parts of a split line get their joined form as text.
        if (commands.size() < 2)
            joined.push_back(std::move(line));
        else
            for (const std::string& command : commands)
                joined.push_back({command, command});
    }
    return joined;
}
