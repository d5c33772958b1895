#include "zeb_text_lines.h"
#include <algorithm>
#include <filesystem>
#include <fstream>
#include <tcl.h>

static bool read_lines(const std::string& path, std::vector<std::string>* lines) {
    static constexpr char UTF8_MARK[] = "\xEF\xBB\xBF";
    std::error_code error;
    if (!std::filesystem::is_regular_file(path, error)) return false; // a pipe would be waited for
    std::ifstream file(path);
    for (std::string line; std::getline(file, line);) {
        if (lines->empty() && line.starts_with(UTF8_MARK)) line.erase(0, sizeof(UTF8_MARK) - 1);
        if (!line.empty() && line.back() == '\r') line.pop_back();
        lines->push_back(std::move(line));
    }
    return file.eof() && !file.bad();
}

static int find_unresolved_merge(const std::vector<std::string>& lines) {
    const auto found = std::ranges::find_if(lines, [](const std::string& line) {
        return line.starts_with("<<<<<<< ") || line.starts_with(">>>>>>> ");
    });
    return found == lines.end() ? 0 : static_cast<int>(found - lines.begin()) + 1;
}

bool zeb_read_lines(const std::string& path, std::vector<std::string>* lines) {
    return read_lines(path, lines) && find_unresolved_merge(*lines) == 0;
}

int zeb_find_unresolved_merge(const std::string& path) {
    std::vector<std::string> lines;
    read_lines(path, &lines);
    return find_unresolved_merge(lines);
}

// Whether the command goes on in the next line: behind a backslash that is not itself quoted by one. A remark
// may end with a path.
static bool is_continued(const std::string& line) {
    if (const auto first = line.find_first_not_of(" \t"); first != line.npos && line[first] == '#')
        return false;
    const auto last = line.find_last_not_of('\\');
    return (line.size() - (last == line.npos ? 0 : last + 1)) % 2 == 1;
}

// The commands of a line; a remark belongs to the one before it. None for a malformed line.
static std::vector<std::string> split_commands(const std::string& line) {
    std::vector<std::string> commands;
    const char* const end = line.data() + line.size();
    for (const char* next = line.data(); next != end;) {
        const char* begin = next;
        Tcl_Parse parse;
        if (Tcl_ParseCommand(nullptr, begin, static_cast<int>(end - begin), 0, &parse) != TCL_OK) return {};
        next = parse.commandStart + parse.commandSize;
        if (parse.numWords > 0) {
            if (!commands.empty()) commands.back().pop_back(); // the semicolon between them
            begin = parse.commandStart;
            commands.emplace_back();
        }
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
            const std::string next = i + 1 < lines.size() ? lines[++i] : "";
            line.command.back() = ' ';
            line.command += next;
            line.text += "\n" + next;
        }
        const std::vector<std::string> commands = split_commands(line.command);
        if (commands.size() < 2)
            joined.push_back(std::move(line));
        else
            for (const std::string& command : commands)
                joined.push_back({command, command});
    }
    return joined;
}
