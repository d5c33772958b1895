#include "zeb_text_lines.h"
#include <fstream>

bool zeb_read_lines(const std::string& path, std::vector<std::string>* lines) {
    static constexpr char UTF8_MARK[] = "\xEF\xBB\xBF";
    std::ifstream file(path);
    for (std::string line; std::getline(file, line);) {
        if (lines->empty() && line.starts_with(UTF8_MARK)) line.erase(0, sizeof(UTF8_MARK) - 1);
        if (!line.empty() && line.back() == '\r') line.pop_back();
        lines->push_back(std::move(line));
    }
    return file.eof() && !file.bad();
}

// Whether the command goes on in the next line: behind a backslash that is not itself quoted by one. A remark
// may end with a path.
static bool is_continued(const std::string& line) {
    if (const auto first = line.find_first_not_of(" \t"); first != line.npos && line[first] == '#')
        return false;
    const auto last = line.find_last_not_of('\\');
    return (line.size() - (last == line.npos ? 0 : last + 1)) % 2 == 1;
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
        joined.push_back(std::move(line));
    }
    return joined;
}
