#include "flow_archive.h"
#include "flow_revision_settings.h"
#include "flow_run.h"
#include "kyo_flow.h"
#include <fstream>
#include <kyo_proj.h>
#include <set>
#include <yux_dbm.h>
#include <yux_zeb.h>
#include <ztcl_package.h>
#include <zyl_fio.h>

// The Tcl package ::kettric::flow with its one command.

namespace {

int execute_flow(Tcl_Interp* interp, const ZTCL_ARGS& args);

constexpr ZTCL_COMMAND COMMANDS[] = {
    {"execute_flow", execute_flow, "!-flow=text, -internal_args=list, !-internal_file=text"},
};
constexpr ZTCL_COMMAND_NAMES NAMES(COMMANDS);

consteval int operator""_option(const char* name, std::size_t length) {
    return NAMES.options.get({name, length});
}

using WORDS = std::vector<std::string>;

// Not a value that looks like one.
WORDS::const_iterator find_option(const WORDS& words, const char* option) {
    static const std::set<std::string> with_value = {"-input", "-use_file_set", "-use_file_subset"};
    auto word = words.begin();
    while (word != words.end() && *word != option)
        word += with_value.count(*word) != 0 && word + 1 != words.end() ? 2 : 1;
    return word;
}

bool has(const WORDS& words, const char* option) {
    return find_option(words, option) != words.end();
}

// The word after an option; empty without it.
std::string get_value(const WORDS& words, const char* option) {
    const auto place = find_option(words, option);
    return place == words.end() || place + 1 == words.end() ? "" : *(place + 1);
}

// Collects the files of an archive by their paths below one directory.
class FILE_LIST {
public:
    explicit FILE_LIST(const std::string& directory)
        : m_directory(directory) {}

    // False for a file that does not lie below the directory.
    bool add(const std::string& name) {
        FIO_PATH path = name;
        path.become_absolute(m_directory);
        const std::string relative = path.get_relative_to(m_directory);
        if (FIO_PATH(relative).absolute() || relative.starts_with("../")) return false;
        m_names.insert(relative);
        return true;
    }
    // False also when there is none.
    bool add_if_there(const std::string& name) { return FIO_FILE_SYSTEM::exists(name) && add(name); }
    WORDS get() const { return {m_names.begin(), m_names.end()}; }

private:
    std::string m_directory;
    std::set<std::string> m_names;
};

// Adds to `left_out` which of the assigned files cannot come along.
void add_revision(FILE_LIST* files, const std::string& directory, const std::string& revision,
                  bool with_output, std::set<std::string>* left_out) {
    // What is found by the revision's name.
    for (const char* input : {".ksf", ".parts", ".sdc", ".names", ".sim.vcd"})
        files->add_if_there(directory + revision + input);
    if (with_output) {
        const std::string output = gen_get_project_output_directory().fullpath();
        for (const std::string& name : DBM_INFO::get_files(revision, output))
            if (fio_get_extension_type(name) != FIO_EXTENSION_TYPE_KAR) files->add(output + name);
    }
    const FLOW_REVISION_SETTINGS settings(revision);
    std::vector<ZEB_ASSIGNMENT*> assignments;
    if (settings.get()) settings.get()->get_global_assignment_coll(nullptr, &assignments, true);
    for (const ZEB_ASSIGNMENT* assignment : assignments)
        if (zeb_get_value_type(assignment->get_type()) == ZEB_VALUE_FILE &&
            !files->add_if_there(assignment->get_value(false)) && !assignment->is_ignored())
            left_out->insert(assignment->get_value(false));
}

void warn_of(const std::set<std::string>& left_out) {
    for (const std::string& file : left_out) {
        MSG_W message;
        message.fill_args("File \"%1!s!\" is not in the archive -- it is missing or lies outside the "
                          "project/WFLOW_NOT_ARCHIVED",
                          file);
        message.post();
    }
}

std::string archive_project(const std::string& file, const WORDS& words) {
    ZEB_MANAGER& zeb = *ZEB_MANAGER::get_zeb_manager();
    const FIO_PATH archive = flow_to_archive_file(file);
    if (has(words, "-no_overwrite") && FIO_FILE_SYSTEM::exists(archive))
        return "File exists: " + archive.fullpath();

    const std::string list = get_value(words, "-input");
    const std::string directory = gen_get_project_dir_path().fullpath();
    FILE_LIST files(directory);
    if (!list.empty()) {
        std::ifstream names(list);
        if (!names) return "Can't read file " + list;
        for (std::string name; std::getline(names, name);) {
            if (!name.empty() && name.back() == '\r') name.pop_back();
            if (!name.empty() && !files.add(name))
                return "File does not lie below " + directory + ": " + name;
        }
    } else {
        if (!zeb.is_project_open()) return "No project is open";
        if (!zeb.take_over_settings_file()) return zeb.get_failure();
        std::vector<std::string> revisions = {zeb.get_active_revision_name()};
        if (has(words, "-all_revisions")) zeb.get_list_of_revisions_for_project(&revisions);
        files.add(zeb.get_project_full_path());
        std::set<std::string> left_out;
        for (const std::string& revision : revisions)
            if (!revision.empty())
                add_revision(&files, directory, revision, has(words, "-include_output"), &left_out);
        warn_of(left_out);
    }
    std::string error;
    flow_run_in_worker([&] {
        error = flow_write_archive(archive.fullpath(), directory, files.get());
        return error.empty();
    });
    return error;
}

std::string restore_project(const std::string& file, const WORDS& words) {
    FIO_PATH archive = file;
    archive.become_absolute();
    if (!FIO_FILE_SYSTEM::exists(archive)) archive = flow_to_archive_file(file);
    FIO_PATH directory = (words.empty() || words.front().empty() ? "." : words.front()) + "/";
    directory.become_absolute();
    std::string error;
    flow_run_in_worker([&] {
        error = flow_read_archive(archive.fullpath(), directory.fullpath(), !has(words, "-no_overwrite"));
        return error.empty();
    });
    return error;
}

int execute_flow(Tcl_Interp* interp, const ZTCL_ARGS& args) {
    const std::string flow = args.get_one_arg_option("flow"_option);
    const std::string file = args.get_one_arg_option("internal_file"_option);
    std::string error;
    if (flow == "archive_project" || flow == "archive_project_internal")
        error = archive_project(file, args.get_mult_arg_option("internal_args"_option));
    else if (flow == "restore_project" || flow == "restore_project_internal")
        error = restore_project(file, args.get_mult_arg_option("internal_args"_option));
    else
        error = "Flow " + flow + " is not available in this installation";
    if (error.empty()) return TCL_OK;
    MSG_E message;
    message.fill_args("%1!s!/EFLOW_TCL", error);
    message.post();
    ztcl_error_msg(interp, "ERROR: %s.", error.c_str());
    return TCL_ERROR;
}

ZTCL_PACKAGE package(
    "flow", [](Tcl_Interp*) { return package.register_commands(); }, COMMANDS, NAMES);

} // namespace
