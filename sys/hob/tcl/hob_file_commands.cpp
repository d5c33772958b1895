/*
 * Answers questions about the source files of the compiled design, about single file names and
 * about the project's library directories. The list command picks one of three searches, by
 * instance, by dependents or by filters, and each feeds a RESULT_GROUPS that fixes the order of
 * the output. The command for one file answers from the name or the file where it can and opens
 * the compiler database only for the remaining questions. Option values arrive as enum constants,
 * with 0 standing for an option that was not given.
 */
#include "hob_auto_names.h"
#include "hob_command_support.h"
#include "hob_compiler_db.h"
#include "hob_name_search.h"
#include "hob_zeb_status.h"

#include <algorithm>
#include <kyo_zimb.h>
#include <map>
#include <zyl_fio.h>
#include <zyl_gen.h>
#include <zyl_ztcl.h>

// The source files of the compiled design, and what their names say.

namespace {

// Translates the value of a type option into the type that the database uses. Both the list
// command and the type test of a single file depend on this table, so a new option value needs a
// row here.
LOX_SOURCE_FILE::TYPE get_file_type(HOB_AUTO_VALUE_ENUM name) {
    using enum LOX_SOURCE_FILE::TYPE;
    static constexpr struct {
        HOB_AUTO_VALUE_ENUM name;
        LOX_SOURCE_FILE::TYPE type;
    } types[] = {
        {"zhdl"_value, TYPE_ZHDL},
        {"asm"_value, TYPE_ASM},
        {"bdf"_value, TYPE_BDF},
        {"bsf"_value, TYPE_BSF},
        {"c"_value, TYPE_C},
        {"cap"_value, TYPE_CAP},
        {"murv"_value, TYPE_MURV},
        {"edif"_value, TYPE_EDIF},
        {"embedded_logic_analyzer"_value, TYPE_EMBEDDED_LOGIC_ANALYZER},
        {"entity"_value, TYPE_ENTITY},
        {"fap"_value, TYPE_FAP},
        {"gdf"_value, TYPE_GDF},
        {"hex"_value, TYPE_HEX},
        {"html"_value, TYPE_HTML},
        {"include"_value, TYPE_INCLUDE},
        {"mdl"_value, TYPE_MDL},
        {"message"_value, TYPE_MESSAGE},
        {"mif"_value, TYPE_MIF},
        {"object"_value, TYPE_OBJECT},
        {"project"_value, TYPE_PROJECT},
        {"project_zeb"_value, TYPE_PROJECT_ZEB},
        {"sap"_value, TYPE_SAP},
        {"sdc"_value, TYPE_SDC},
        {"software_library"_value, TYPE_SOFTWARE_LIBRARY},
        {"sym"_value, TYPE_SYM},
        {"systemverilog"_value, TYPE_SYSTEMVERILOG},
        {"table"_value, TYPE_TABLE},
        {"text"_value, TYPE_TEXT},
        {"vector"_value, TYPE_VECTOR},
        {"vector_channel"_value, TYPE_VECTOR_CHANNEL},
        {"verilog"_value, TYPE_VERILOG},
        {"vhdl"_value, TYPE_VHDL},
        {"xnr"_value, TYPE_XNR},
        {"zip_vector_channel"_value, TYPE_ZIP_VECTOR_CHANNEL},
    };
    const auto* row = std::ranges::find(types, name, [](const auto& type) { return type.name; });
    // A value without a row becomes TYPE_NONE, and callers then compare files with that type.
    return row != std::end(types) ? row->type : TYPE_NONE;
}

// The wildcard is taken by value because the conversion rewrites it in place.
NEBL_REGEXP make_regexp(std::string wildcard) {
    gen_wildcard_to_reg_expr(&wildcard, false);
    return NEBL_REGEXP(wildcard, true);
}

bool hob_directory_in_path_list(const std::vector<FIO_PATH>& paths, const std::string& directory) {
    // Directories are compared as plain strings, so both sides must come from full_directory().
    return std::ranges::any_of(paths,
                               [&](const FIO_PATH& path) { return path.full_directory() == directory; });
}

// --- a list of files ---

// The names in the order of the design's files, each as often as it is added.
class RESULT_GROUPS {
public:
    // Duplicates are kept on purpose: a file reached through two instances is listed twice. Adding
    // files with the keys 7, 3 and 7 gives the name for 3 once, then the one for 7 twice.
    void add(const LOX_SOURCE_FILE& file) { m_names[file.m_key].push_back(file.get_unmodified_filename()); }
    std::vector<std::string> get() const {
        std::vector<std::string> all;
        for (const auto& [key, names] : m_names)
            all.insert(all.end(), names.begin(), names.end());
        return all;
    }

private:
    // The map sorts by file key, which makes the output independent of the order in which a search
    // adds files.
    std::map<int, std::vector<std::string>> m_names;
};

// Whether it lies outside the suite's own libraries, or in one that the project names too.
bool belongs_to_project(const LOX_SOURCE_FILE& file) {
    // The name is resolved on disk first; a file that cannot be found does not belong to the
    // project. The project's directories are asked before the default ones, so a directory in both
    // lists counts as the project's.
    const FIO_PATH found = gen_find_file(file.get_unmodified_filename());
    const std::string directory = found.full_directory();
    return !found.empty() && (hob_directory_in_path_list(gen_project_lib_fio_paths(), directory) ||
                              !hob_directory_in_path_list(gen_get_default_lib_fio_paths(), directory));
}

// Collects the files of each instance whose hierarchy matches the wildcard. Here `encrypted`
// selects another query of the dependency data, whereas the other two searches test each file's
// own flag.
void find_files_of_instances(const HOB_COMPILER_DB& design, std::string wildcard, bool encrypted,
                             RESULT_GROUPS& groups) {
    gen_wildcard_to_reg_expr(&wildcard, false);
    const LOX_FILE_DEPENDENCIES* dependencies = design->get_file_dependencies();
    for (const LOX_INSTANCE_NAME* name : hob_find_hierarchies(design->get_m_rooted_at(), wildcard)) {
        // The set is new for each instance, so a file appears once per instance but again for the
        // next one.
        LOX_SOURCE_FILE_SET files;
        if (encrypted)
            dependencies->get_secure_dependents(name, &files);
        else
            dependencies->get_direct_dependents(name, &files);
        for (const LOX_SOURCE_FILE* file : files)
            groups.add(*file);
    }
}

// Walks over the forward dependencies, whose entries pair a file with the files that depend on it.
// The wildcard is matched against the file depended upon, and the dependents are what gets listed,
// once for each matching entry.
void find_dependents(const HOB_COMPILER_DB& design, const std::string& wildcard, bool encrypted,
                     RESULT_GROUPS& groups) {
    const NEBL_REGEXP regexp = make_regexp(wildcard);
    const LOX_FILE_DEPENDENCIES* dependencies = design->get_file_dependencies();
    for (auto entry = dependencies->get_fwd_dependents_begin_iter();
         entry != dependencies->get_fwd_dependents_end_iter(); ++entry) {
        if (!hob_regexp_matches_whole(regexp, entry->first->get_filename())) continue;
        for (const LOX_SOURCE_FILE* file : entry->second)
            if (!encrypted || file->is_encrypted()) groups.add(*file);
    }
}

// Keeps the files that pass every filter given; an option that was left out lets all files
// through.
void find_files(const HOB_COMPILER_DB& design, const ZTCL_ARGS& args, bool encrypted, RESULT_GROUPS& groups) {
    const std::string filter = args.get_one_arg_option("filter"_option);
    const HOB_AUTO_VALUE_ENUM type = args.get_enum_arg_option("type"_option);
    const bool no_std_lib = args.get_no_arg_option("no_std_lib"_option);
    const NEBL_REGEXP regexp = make_regexp(filter);
    for (auto place = design->begin_source_file(); place != design->end_source_file(); ++place) {
        const LOX_SOURCE_FILE& file = **place;
        // belongs_to_project() looks the file up on disk, so it comes after the type and name
        // tests, which are cheaper.
        if ((type == 0 || file.get_type() == get_file_type(type)) &&
            (filter.empty() || hob_regexp_matches_whole(regexp, file.get_unmodified_filename())) &&
            (!no_std_lib || belongs_to_project(file)) && (!encrypted || file.is_encrypted()))
            groups.add(file);
    }
}

} // namespace

int hob_cmd_get_files(Tcl_Interp* interp, const ZTCL_ARGS& args) {
    if (!hob_get_active_revision(interp)) return TCL_ERROR;
    const HOB_COMPILER_DB design;
    // A project that has no compiled design yet gives an empty list, not an error. The command for
    // a single file does report it.
    if (!design) return TCL_OK;
    const bool encrypted = args.get_no_arg_option("encrypted"_option);
    RESULT_GROUPS groups;
    // The first option that is not empty decides: a hierarchy outranks dependents, and the type,
    // filter and library options take effect only when neither is given.
    if (const char* hierarchy = args.get_one_arg_option("hierarchy"_option); *hierarchy)
        find_files_of_instances(design, hierarchy, encrypted, groups);
    else if (const char* dependents = args.get_one_arg_option("dependents"_option); *dependents)
        find_dependents(design, dependents, encrypted, groups);
    else
        find_files(design, args, encrypted, groups);
    // The names are merged into words so that one with blanks stays a single list element for the
    // script.
    hob_set_result(interp, ztcl_merge_words(groups.get()));
    return TCL_OK;
}

int hob_cmd_get_libraries(Tcl_Interp* interp, const ZTCL_ARGS&) {
    if (!hob_get_zeb_manager()->is_project_open()) return hob_report_no_project(interp);
    std::vector<std::string> directories;
    // Lists only the project's own library paths, in their search order; the default ones are not
    // included.
    for (const FIO_PATH& path : gen_project_lib_fio_paths())
        directories.push_back(path.fullpath());
    hob_set_result(interp, ztcl_merge_words(directories));
    return TCL_OK;
}

// --- one file ---

namespace {

// The assignment that adds a file with this extension to a project.
std::string get_assignment_name(const FIO_PATH& file) {
    constexpr ZEB_VARIABLE_TYPE_ENUM UNKNOWN_FILE = 78;
    // A name without an extension gets type 0 without a lookup. Both 0 and UNKNOWN_FILE fall back
    // to the general source file assignment, so the caller gets a usable name in either case.
    const ZEB_VARIABLE_TYPE_ENUM type =
        file.has_extension() ? zeb_fio_file_type_to_var_type(fio_get_file_type(file.fullpath()), false) : 0;
    return zeb_get_variable_user_name(type == 0 || type == UNKNOWN_FILE ? ZEB_VARIABLE_SOURCE_FILE : type);
}

void append_extensions(Tcl_Interp* interp, HOB_AUTO_VALUE_ENUM trait) {
    // Any trait other than the three tested here selects all extensions.
    const unsigned flag = trait == "default"_value          ? FIO_EXTENSION_TYPE_FLAG_DEFAULT
                          : trait == "archived"_value       ? FIO_EXTENSION_TYPE_FLAG_ARCHIVED
                          : trait == "core_variation"_value ? FIO_EXTENSION_TYPE_FLAG_CORE_VARIATION
                                                            : FIO_EXTENSION_TYPE_FLAG_ALL;
    std::vector<FIO_EXTENSION_TYPE> types;
    fio_get_list_of_extensions_valid_for_trait(flag, &types);
    // Elements are appended to the interpreter's result, so nothing may have been put there
    // before.
    for (const FIO_EXTENSION_TYPE type : types)
        Tcl_AppendElement(interp, fio_get_extension_string(type).c_str());
}

// Answers one question about a file as text. A file that the design does not know gives "0" for a
// yes-or-no question and an empty string for the library and the HDL version.
std::string get_design_fact(const HOB_COMPILER_DB& design, const char* name, HOB_AUTO_VALUE_ENUM info) {
    const LOX_SOURCE_FILE* file = design->find_source_file(name, nullptr);
    const auto test = [file](int flag) { return file && file->test_flag(flag) ? "1" : "0"; };
    const char* text = nullptr;
    switch (info) {
    case "compiled_status"_value:
        return test(LOX_SOURCE_FILE::FLAG_COMPILED);
    case "is_include_file"_value:
        return test(LOX_SOURCE_FILE::FLAG_INCLUDE_FILE);
    case "encrypted_submodule_file"_value:
        return test(LOX_SOURCE_FILE::FLAG_ENCRYPTED_SUBMODULE);
    case "cmp_encrypted_file"_value:
        return test(LOX_SOURCE_FILE::FLAG_ENCRYPTED);
    case "exists"_value:
        // True only if the design knows the file and it is still on disk, since it may have been
        // deleted after compilation.
        return file && FIO_FILE_SYSTEM::exists(file->get_filename()) ? "1" : "0";
    case "library"_value:
        return file && file->get_library() ? file->get_library() : "";
    case "hdl_version"_value:
        // `text` is filled in by the call and may stay null even when the call succeeds, hence the
        // second test.
        return file && file->get_argument_value(ZEB_ARGUMENT_HDL_VERSION, &text) && text ? text : "";
    // Any other value, including 0 for no -info at all, asks where the file is. This searches for
    // the name on disk and does not depend on `file`.
    default: {
        const FIO_PATH found = gen_find_file(name);
        return found.empty() ? "file not found" : found.fullpath();
    }
    }
}

} // namespace

int hob_cmd_get_file_info(Tcl_Interp* interp, const ZTCL_ARGS& args) {
    const char* name = args.get_one_arg_option("filename"_option);
    const HOB_AUTO_VALUE_ENUM info = args.get_enum_arg_option("info"_option);
    // The options are tried in a fixed order and the first one present wins, so -info is ignored
    // beside any of the three before it. These branches, and the two encryption tests, need no
    // compiled design.
    if (args.get_no_arg_option("get_ksf_name_from_extension"_option)) {
        hob_set_result(interp, get_assignment_name(name));
    } else if (const auto trait = args.get_enum_arg_option("get_extensions_with_trait"_option)) {
        append_extensions(interp, trait);
    } else if (const auto type = args.get_enum_arg_option("test_type"_option)) {
        hob_set_result(interp,
                       LOX_SOURCE_FILE::path_to_file_type(FIO_PATH(name)) == get_file_type(type) ? "1" : "0");
    } else if (info == "is_encrypted"_value) {
        hob_set_result(interp, zimb_partnova_encrypted_file(name) != 0 ? "1" : "0");
    } else if (info == "is_encrypted_vandrel_ip"_value) {
        hob_set_result(interp, zimb_partnova_is_vandrel_ip(name) ? "1" : "0");
    } else {
        // From here on the answer comes from the database, so an active revision is required
        // before it is opened.
        if (!hob_get_active_revision(interp)) return TCL_ERROR;
        const HOB_COMPILER_DB design;
        if (!design) return hob_report_no_compiler_db(interp, LOX_CMP_ACTION_PT_INSTANCE::DEFAULT);
        hob_set_result(interp, get_design_fact(design, name, info));
    }
    return TCL_OK;
}
