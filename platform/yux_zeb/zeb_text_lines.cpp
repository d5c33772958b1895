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
