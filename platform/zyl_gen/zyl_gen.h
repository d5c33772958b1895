#pragma once

// Directories of the suite and of the open project, facts about the process, clocks, C string helpers.
//
// A function named ..._fullpath returns a directory without a trailing separator; all others return it with
// one.

#include <cstddef>
#include <cstdint>
#include <iosfwd>
#include <string>
#include <string_view>
#include <vector>
#include <zyl_fio.h>

// --- the suite's directories ---

// The installation: the parent of the module directory, unless the environment variable KETTRIC_PATH names
// another.
std::string gen_get_kettric_path();
// The suite's programs, libraries and plug-ins.
std::string gen_get_module_path();
// Name of the running program without directory and extension.
std::string gen_get_module_filename();

std::string gen_get_common_data_fullpath();
std::string gen_get_device_db_fullpath();
std::string gen_get_tcl_internal_fullpath();

// The advisor file of that table.
FIO_PATH gen_get_oaw_filename(const char* table);

// --- the open project ---

// Name of the database directory within the project's.
inline constexpr char GEN_DB_DIR_NAME[] = "db";

// Called by whoever opens or closes a project or changes its current revision or its library paths (";"
// between them, relative ones from the project's directory). An empty directory means no project; an empty
// output directory the project's own.
void gen_set_project(const FIO_PATH& directory, const FIO_PATH& output, const std::string& library_paths,
                     const std::string& revision = "");

// Without a project, these start from the current directory.
FIO_PATH gen_get_project_dir_path();
FIO_PATH gen_get_db_dir_path();
std::string gen_get_db_dir_path_string();
std::string gen_get_incr_db_dir_path_string();
// Where programming files are written; without a project, the directory in which the program was started.
FIO_PATH gen_get_project_output_directory();
// Empty without a project, and in one that has no revision.
std::string gen_get_project_revision();

// The open project's, or else the directory in which the program was started, wherever scripts have gone
// since.
FIO_PATH gen_get_project_or_start_dir_path();

// Library directories in search order, of the project and of the suite.
std::vector<FIO_PATH> gen_project_lib_fio_paths();
std::vector<FIO_PATH> gen_get_default_lib_fio_paths();
// The project's library paths as they were set.
std::string gen_get_project_library_paths();

// An existing absolute path as it is; else the first of the project's directory, its libraries and the
// suite's libraries that holds the name; else an empty path.
FIO_PATH gen_find_file(const std::string& name);

// --- the process ---

// Whether this is the suite's full graphical program; has a user interface; has both a Qt application and a
// Tcl interpreter. The main program sets them, and takes the last back before it deletes the interpreter.
bool gen_get_is_kettric_exe();
bool gen_get_is_ui_process();
bool gen_get_is_qt();
void gen_set_process_kind(bool kettric_exe, bool ui, bool qt);

void gen_set_command_line(const char* command_line);

enum GEN_EXE_RETURN_CODE {
    GEN_EXE_RETURN_CODE_SUCCESSFUL = 0,
    GEN_EXE_RETURN_CODE_CANCELLED = 2,      // by an error
    GEN_EXE_RETURN_CODE_NOT_SUCCESSFUL = 3, // also: nothing was started
    GEN_EXE_RETURN_CODE_STOPPED = 4,
};

// Marks a scope for a profiler; does nothing here.
class GEN_PROFILE_BINS {
public:
    GEN_PROFILE_BINS(const char*, const char*, int = 0, void* = nullptr) {}
    ~GEN_PROFILE_BINS() {}
};

// --- time ---

// Milliseconds of a steady clock; wraps around.
std::uint32_t gen_get_tick_count();
// "hh:mm:ss".
std::string gen_format_elapsed_time(std::int64_t seconds);
// Seconds since the epoch as local time, "YYYY-MM-DD hh:mm:ss".
std::string gen_get_iso_style_date_and_time(std::int64_t seconds);

// --- texts ---

// Below, at or above 0 for less, equal and greater; null sorts first and equals null. All but the first
// ignore the case of ASCII letters.
int gen_strcmp(const char* a, const char* b);
int gen_stricmp(const char* a, const char* b);
int gen_ascii_stricmp(const char* a, const char* b);
int gen_ilexcmp(const char* a, const char* b);

// Null counts as empty.
std::size_t gen_strlen(const char* text);
bool gen_is_empty_string(const char* text);

// Without the white space at both ends.
std::string gen_trim(std::string_view text);

// Passes over the mark that some editors put before UTF-8 text, at the start of a file that was just opened.
// Whether there was one.
bool gen_skip_utf8_mark(std::istream& file);

// Reverses in place and returns the text.
char* gen_strrev(char* text);

// The leading decimal number, 0 when there is none, at most what an int holds.
int gen_atoi(const char* text);

// Turns a pattern with * and ? into a regular expression; every other character stands for itself.
void gen_wildcard_to_reg_expr(std::string* text, bool = false);
