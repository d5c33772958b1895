/*
 * Gives Tcl a command that archives or restores a project. execute_flow picks the work by the
 * flow's name; archive_project and restore_project return an empty text or what went wrong, which
 * becomes a message and the Tcl error. Archiving collects paths in a FILE_LIST, from a list file
 * or from the settings of the revisions, and lets a worker write them. A listed file outside the
 * project ends the flow, while one that only the settings name is warned of and left out.
 */
#include "flow_archive.h"
#include "flow_revision_settings.h"
#include "flow_run.h"
#include "kyo_flow.h"
#include <filesystem>
#include <fstream>
#include <kyo_proj.h>
#include <map>
#include <set>
#include <sstream>
#include <yux_dbm.h>
#include <yux_zeb.h>
#include <ztcl_package.h>
#include <zyl_fio.h>

// The Tcl package ::kettric::flow with its one command.

namespace {

// Declared ahead because the table needs the function, whose body needs the option literals made
// from the table.
int execute_flow(Tcl_Interp* interp, const ZTCL_ARGS& args);

constexpr ZTCL_COMMAND COMMANDS[] = {
    {"execute_flow", execute_flow, "!-flow=text, -internal_args=list, !-internal_file=text"},
};
constexpr ZTCL_COMMAND_NAMES NAMES(COMMANDS);

// Turns an option's name into its number while compiling, so nothing is searched for at run time.
consteval int operator""_option(const char* name, std::size_t length) {
    return NAMES.options.get({name, length});
}

using WORDS = std::vector<std::string>;

// A flow's options with their values, which are empty for most of them and may look like options.
std::multimap<std::string, std::string> read_options(const WORDS& words) {
    static const std::set<std::string> with_value = {"-input", "-use_file_set", "-use_file_subset"};
    // Keeps repeated options, so that each -use_file_subset gets checked.
    std::multimap<std::string, std::string> options;
    for (auto word = words.begin(); word != words.end(); ++word) {
        const auto option = options.emplace(*word, "");
        // The next word is the value whatever it looks like: "-input" "-all_revisions" is one
        // option with the value "-all_revisions". As the last word, the option keeps an empty
        // value.
        if (with_value.contains(*word) && word + 1 != words.end()) option->second = *++word;
    }
    return options;
}

// Collects the files of an archive by their paths below one directory.
class FILE_LIST {
public:
    // The directory must be absolute and end in a slash. With "/work/top", add would return true
    // for "/work/top2/a.v".
    explicit FILE_LIST(const std::string& directory)
        : m_directory(directory) {}

    // False for a file that does not lie below the directory by its name: there, a restored project looks for
    // it. What lies there only behind a link comes along all the same.
    bool add(const std::string& name) {
        const std::string relative = get_relative(name);
        if (!relative.empty()) m_names.insert(relative);
        FIO_PATH path = name;
        path.become_absolute(m_directory);
        return path.fullpath().starts_with(m_directory);
    }
    // False also when there is none.
    bool add_if_there(const std::string& name) { return FIO_FILE_SYSTEM::exists(name) && add(name); }
    // False when not all files in that folder can come along. As it may be the project's own, what is hidden,
    // the compiled design and archives stay away.
    bool add_folder(const std::string& name) {
        if (get_relative(name).empty()) return false;
        // Error codes instead of exceptions: `error` ends the walk and makes the answer false,
        // while `ignored` concerns a single entry and lets the walk go on.
        std::error_code error, ignored;
        std::filesystem::recursive_directory_iterator file(name, error);
        bool is_whole = true;
        for (; !error && file != std::filesystem::end(file); file.increment(error)) {
            const std::filesystem::path& path = file->path();
            // A link to a directory is not walked into. It goes to the branch below, where it is
            // no regular file and so makes the folder incomplete.
            if (file->is_directory(ignored) && !file->is_symlink(ignored)) {
                // Appending "" adds the closing slash that the database's path is compared with.
                if (path.filename().c_str()[0] == '.' || path / "" == gen_get_db_dir_path_string())
                    file.disable_recursion_pending();
            } else if (fio_get_extension_type(path) != FIO_EXTENSION_TYPE_KAR) {
                // add comes before is_whole, so that files after a failed one are still collected;
                // the other way round they would be skipped.
                is_whole = file->is_regular_file(ignored) && add(path) && is_whole;
            }
        }
        return is_whole && !error;
    }
    WORDS get() const { return {m_names.begin(), m_names.end()}; }

private:
    // Empty for what does not lie below the directory.
    std::string get_relative(const std::string& name) const {
        FIO_PATH path = name;
        path.become_absolute(m_directory);
        const std::string relative = path.get_relative_to(m_directory);
        // The slash matters: "../a.v" lies outside, but "..old/a.v" is a folder below the
        // directory.
        const bool is_outside =
            FIO_PATH(relative).absolute() || relative == ".." || relative.starts_with("../");
        return is_outside ? "" : relative;
    }

    std::string m_directory;
    // Being a set, it holds a file that several revisions name only once.
    std::set<std::string> m_names;
};

// Adds to `left_out` what the settings name and cannot come along.
void add_revision(FILE_LIST* files, const std::string& directory, const std::string& revision,
                  bool with_output, bool with_libraries, std::set<std::string>* left_out) {
    const std::string settings_file = directory + revision + ".ksf";
    if (!files->add_if_there(settings_file)) left_out->insert(settings_file);
    for (const char* input : PROJ_PROJECT::REVISION_INPUTS) {
        // An input that isn't there goes unmentioned. Only one that has_input reports and that
        // can't be added is told.
        const std::string file = directory + revision + input;
        if (!files->add_if_there(file) && PROJ_PROJECT::has_input(file)) left_out->insert(file);
    }
    if (with_output) {
        const std::string output = gen_get_project_output_directory().fullpath();
        bool is_whole = true;
        for (const std::string& name : DBM_INFO::get_files(revision, output, &is_whole))
            if (fio_get_extension_type(name) != FIO_EXTENSION_TYPE_KAR) files->add(output + name);
        if (!is_whole) left_out->insert(output);
    }
    const FLOW_REVISION_SETTINGS settings(revision);
    // What was added so far stays. A file that could not be read has already ended
    // archive_project.
    if (!settings.get()) return;
    const auto get_full_path = [&](FIO_PATH path) {
        path.become_absolute(directory);
        return path.fullpath();
    };
    std::vector<std::string> included;
    settings.get()->get_list_of_include_files(&included);
    for (const std::string& file : included)
        if (!files->add_if_there(get_full_path(file))) left_out->insert(file);
    std::vector<ZEB_ASSIGNMENT*> assignments;
    settings.get()->get_global_assignment_coll(nullptr, &assignments, true);
    for (const ZEB_ASSIGNMENT* assignment : assignments) {
        const int type = assignment->get_type();
        std::istringstream value(assignment->get_value(false));
        if (with_libraries && (type == ZEB_VARIABLE_LIBRARY_PATH || type == ZEB_VARIABLE_LIBRARY_PATHS)) {
            // The value may hold several folders: "lib;;ip" gives "lib" and "ip", and the empty
            // part is skipped.
            for (std::string library; std::getline(value, library, ';');)
                if (!library.empty() && !files->add_folder(get_full_path(library))) left_out->insert(library);
        } else if (zeb_get_value_type(type) == ZEB_VALUE_FILE && !files->add_if_there(value.str()) &&
                   !assignment->is_ignored()) {
            // The file of an ignored assignment comes along if it is there, but is not reported
            // when it isn't.
            left_out->insert(value.str());
        }
    }
}

void warn_of(const std::set<std::string>& left_out) {
    for (const std::string& file : left_out) {
        MSG_W message;
        message.fill_args("File \"%1!s!\" is not in the archive by that name -- it is missing or lies "
                          "outside the project/WFLOW_NOT_ARCHIVED",
                          file);
        message.post();
    }
}

std::string archive_project(const std::string& file, const WORDS& words) {
    ZEB_MANAGER& zeb = *ZEB_MANAGER::get_zeb_manager();
    const FIO_PATH archive = flow_to_archive_file(file);
    const auto options = read_options(words);
    if (options.contains("-no_overwrite") && FIO_FILE_SYSTEM::exists(archive))
        return "File exists: " + archive.fullpath();
    // No file set is accepted, and "lib" is the one subset; it brings in the library folders.
    for (const auto& [option, value] : options)
        if (option == "-use_file_set" || (option == "-use_file_subset" && value != "lib"))
            return "There is no file set or subset named \"" + value + "\"";

    const auto input = options.find("-input");
    const std::string list = input == options.end() ? "" : input->second;
    const std::string directory = gen_get_project_dir_path().fullpath();
    FILE_LIST files(directory);
    if (!list.empty()) {
        std::ifstream names(list);
        if (!names) return "Can't read file " + list;
        // Otherwise the mark would become part of the first name.
        gen_skip_utf8_mark(names);
        for (std::string name; std::getline(names, name);) {
            // getline leaves the '\r' of a line that ends in "\r\n".
            if (!name.empty() && name.back() == '\r') name.pop_back();
            if (!name.empty() && !files.add(name))
                return "File does not lie below " + directory + ": " + name;
        }
        // The loop ends alike at the end of the file and on a read error, and an archive of half a
        // list must not pass for a whole one.
        if (names.bad()) return "Can't read file " + list;
    } else {
        if (!zeb.is_project_open()) return "No project is open";
        std::vector<std::string> revisions = {zeb.get_active_revision_name()};
        if (options.contains("-all_revisions")) zeb.get_list_of_revisions_for_project(&revisions);
        files.add(zeb.get_project_full_path());
        std::set<std::string> left_out;
        for (const std::string& revision : revisions) {
            // Opens the settings just to see whether they can be read, so that the flow ends
            // before anything is written.
            if (!FLOW_REVISION_SETTINGS(revision).get() &&
                zeb.get_last_error_status() == ZEB_MANAGER::FILE_NOT_READ)
                return zeb.get_failure();
            // An empty name would look for a settings file called ".ksf".
            if (!revision.empty())
                add_revision(&files, directory, revision, options.contains("-include_output"),
                             options.contains("-use_file_subset"), &left_out);
        }
        warn_of(left_out);
    }
    std::string error;
    // The closure holds references to locals, which works because the call returns only when the
    // work is done.
    flow_run_in_worker([&] {
        error = flow_write_archive(archive.fullpath(), directory, files.get());
        return error.empty();
    });
    return error;
}

std::string restore_project(const std::string& file, const WORDS& words) {
    FIO_PATH archive = file;
    archive.become_absolute();
    // The name as given comes first; only if there is no such file is it turned into an archive's
    // name.
    if (!FIO_FILE_SYSTEM::exists(archive)) archive = flow_to_archive_file(file);
    // The first word is the target directory. When absent or empty it becomes "./", the current
    // one.
    FIO_PATH directory = (words.empty() || words.front().empty() ? "." : words.front()) + "/";
    directory.become_absolute();
    std::string error;
    flow_run_in_worker([&] {
        error = flow_read_archive(archive.fullpath(), directory.fullpath(),
                                  !read_options(words).contains("-no_overwrite"));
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
    // Reported a second time as the command's result, so that a script can catch it.
    ztcl_error_msg(interp, "ERROR: %s.", error.c_str());
    return TCL_ERROR;
}

ZTCL_PACKAGE package(
    "flow", [](Tcl_Interp*) { return package.register_commands(); }, COMMANDS, NAMES);

} // namespace
