#include <algorithm>
#include <fstream>
#include <zeb_project_file.h>
#include <zyl_fio.h>

static constexpr char REVISION_KEY[] = "REVISION";

static std::string trim(const std::string& text) {
    const auto begin = text.find_first_not_of(" \t\r");
    return begin == text.npos ? "" : text.substr(begin, text.find_last_not_of(" \t\r") - begin + 1);
}

bool ZEB_PROJECT_FILE::is_legal_name(const std::string& revision) {
    return !revision.empty() && revision.find_first_of("/\\\r\n") == revision.npos;
}

bool ZEB_PROJECT_FILE::has(const std::string& revision) const {
    return std::ranges::find(revisions, revision) != revisions.end();
}

bool ZEB_PROJECT_FILE::read(const std::string& path) {
    std::ifstream file(path);
    if (!file) return false;
    for (std::string line; std::getline(file, line);) {
        const auto separator = line.find('=');
        const std::string name = separator == line.npos ? "" : trim(line.substr(separator + 1));
        if (!is_legal_name(name) || trim(line.substr(0, separator)) != REVISION_KEY)
            other_lines.push_back(line);
        else if (!has(name))
            revisions.push_back(name);
    }
    return !file.bad();
}

bool ZEB_PROJECT_FILE::write(const std::string& path) const {
    return FIO_FILE_SYSTEM::replace(path, [this](const std::string& new_path) {
        std::ofstream file(new_path);
        for (const std::string& line : other_lines)
            file << line << "\n";
        for (const std::string& revision : revisions)
            file << REVISION_KEY << " = " << revision << "\n";
        file.close();
        return file.good();
    });
}
