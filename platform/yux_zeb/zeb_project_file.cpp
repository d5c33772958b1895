/*
 * Reads and writes the list of revisions in a project file, and finds that file on disk. Reading
 * sorts lines into revisions and others, and writing puts the other lines first, so the order
 * between the two groups is not kept.
 */
#include "zeb_text_lines.h"
#include <algorithm>
#include <zeb_project_file.h>
#include <zyl_fio.h>
#include <zyl_gen.h>

static constexpr char EXTENSION[] = ".kpf";
static constexpr char REVISION_KEY[] = "REVISION";

// A name that begins or ends with a blank stands in quotes; another's own quotes belong to it.
static std::string quote(const std::string& name) {
    // Quotes of its own get a second pair, or unquote would strip them on the next read.
    const bool has_quotes = name.starts_with('"') && name.ends_with('"');
    return has_quotes || gen_trim(name) != name ? '"' + name + '"' : name;
}

// A text of just two quotes stays as it is, since nothing would remain between them.
static std::string unquote(const std::string& text) {
    const bool has_quotes = text.size() > 2 && text.starts_with('"') && text.ends_with('"');
    return has_quotes ? text.substr(1, text.size() - 2) : text;
}

std::string ZEB_PROJECT_FILE::find(const std::string& directory, const std::string& project) {
    FIO_PATH path = (directory.empty() ? "." : directory) + "/" + project + EXTENSION;
    path.become_absolute();
    if (FIO_FILE_SYSTEM::exists(path)) return path.fullpath();
    // Reached only when the exact name is missing; top.KPF is then accepted for top.kpf.
    FIO_FIND others(path.full_directory() + project + ".*");
    for (std::string name = others.first(); !name.empty(); name = others.next())
        if (gen_stricmp(name.c_str(), (project + EXTENSION).c_str()) == 0)
            return path.full_directory() + name;
    return path.fullpath();
}

bool ZEB_PROJECT_FILE::is_legal_name(const std::string& revision) {
    return !revision.empty() && revision.find_first_of("/\\\r\n") == revision.npos;
}

bool ZEB_PROJECT_FILE::has(const std::string& revision) const {
    return std::ranges::find(revisions, revision) != revisions.end();
}

// Adds to what the object already holds, so start with an empty one.
bool ZEB_PROJECT_FILE::read(const std::string& path) {
    std::vector<std::string> lines;
    if (!zeb_read_lines(path, &lines)) return false;
    for (const std::string& line : lines) {
        const auto separator = line.find('=');
        const std::string name = separator == line.npos ? "" : unquote(gen_trim(line.substr(separator + 1)));
        // A line without an equals sign has an empty name here and lands among the others; so does
        // REVISION = a/b. Repeated names count once.
        if (!is_legal_name(name) || gen_trim(line.substr(0, separator)) != REVISION_KEY)
            other_lines.push_back(line);
        else if (!has(name))
            revisions.push_back(name);
    }
    return true;
}

bool ZEB_PROJECT_FILE::write(const std::string& path) const {
    std::string text;
    for (const std::string& line : other_lines)
        text += line + "\n";
    for (const std::string& revision : revisions)
        text += std::string(REVISION_KEY) + " = " + quote(revision) + "\n";
    return zeb_write_lines(path, text);
}
