#include "hob_auto_names.h"
#include "hob_command_support.h"
#include "hob_compiler_db.h"
#include "hob_revision_guard.h"
#include "hob_zeb_status.h"

#include <zyl_mem.h>
#include <zyl_ztcl.h>

// The files with signal activity that power is estimated from. Each has a section of the settings for itself,
// and an assignment that applies the section to a node.

namespace {

constexpr int VCD = 363;
constexpr int SAF = 395;

struct REQUEST {
    std::string vcd_file, saf_file, section_id, to, start_time, end_time;
    bool remove;

    explicit REQUEST(const ZTCL_ARGS& args)
        : vcd_file(args.get_one_arg_option("vcd_file"_option))
        , saf_file(args.get_one_arg_option("saf_file"_option))
        , section_id(args.get_one_arg_option("section_id"_option))
        , to(args.get_one_arg_option("to"_option))
        , start_time(args.get_one_arg_option("vcd_start_time"_option))
        , end_time(args.get_one_arg_option("vcd_end_time"_option))
        , remove(args.get_no_arg_option("remove"_option)) {}
};

std::string without_bar(const std::string& path) {
    return path.starts_with('|') ? path.substr(1) : path;
}

int check(Tcl_Interp* interp, const REQUEST& request) {
    const bool has_time = !request.start_time.empty() || !request.end_time.empty();
    if (request.remove) {
        const int given = !request.section_id.empty() + !request.vcd_file.empty() + !request.saf_file.empty();
        if (given == 1 && request.to.empty() && !has_time) return TCL_OK;
        ztcl_error_msg(interp,
                       "ERROR: If -%s is set, exactly one of the following options must be specified: -%s, "
                       "-%s or -%s.  All other options must not be set.",
                       "remove", "saf_file", "vcd_file", "section_id");
        return TCL_ERROR;
    }
    if (request.saf_file.empty() == request.vcd_file.empty()) {
        ztcl_error_msg(interp,
                       "ERROR: Exactly one of the following file name options must be specified: -%s or -%s.",
                       "saf_file", "vcd_file");
        return TCL_ERROR;
    }
    if (request.saf_file.empty() || !has_time) return TCL_OK;
    ztcl_error_msg(interp, "ERROR: -%s and -%s cannot be used with -%s option.", "vcd_start_time",
                   "vcd_end_time", "saf_file");
    return TCL_ERROR;
}

class SETTINGS {
public:
    SETTINGS(Tcl_Interp* interp, ZEB_MANAGER* zeb_mgr, const std::string& root)
        : m_interp(interp)
        , m_zeb_mgr(zeb_mgr)
        , m_root(root) {}

    int get_status() const { return m_status; }

    std::vector<std::string> find_sections(const REQUEST& request) {
        if (!request.section_id.empty()) return {request.section_id};
        std::vector<std::string> sections;
        if (!request.remove) return sections;
        m_zeb_mgr->get_list_of_section_identifiers(ZEB_SECTION_POWER_INPUT, &sections, "");
        std::erase_if(sections, [&](const std::string& section) {
            ZEB_MGR_INPUT_PARAMETERS kind = select(ZEB_VARIABLE_POWER_INPUT_FILE_TYPE, section);
            ZEB_MGR_INPUT_PARAMETERS name = select(ZEB_VARIABLE_POWER_INPUT_FILE_NAME, section);
            const std::string& wanted = request.saf_file.empty() ? request.vcd_file : request.saf_file;
            const char* file = m_zeb_mgr->get_global_assignment(&name);
            return !file || file != wanted ||
                   m_zeb_mgr->get_global_enum_assignment(&kind) != (request.saf_file.empty() ? VCD : SAF);
        });
        return sections;
    }

    void clear(const std::string& section) {
        m_zeb_mgr->remove_all_assignments_in_section(section.c_str(), m_root.c_str());
        ZEB_MGR_INPUT_PARAMETERS uses = select(ZEB_VARIABLE_POWER_INPUT_SECTION, "");
        std::vector<ZEB_ASSIGNMENT*> found;
        m_zeb_mgr->get_instance_assignment_coll(&uses, &found);
        for (ZEB_ASSIGNMENT* assignment : found)
            if (assignment->get_value(false) == section) assignment->remove_assignment();
    }

    void add(const REQUEST& request) {
        const std::string& file = request.saf_file.empty() ? request.vcd_file : request.saf_file;
        const std::string section = request.section_id.empty() ? make_section(file) : request.section_id;
        ZEB_MGR_INPUT_PARAMETERS use_files;
        use_files.set_variable_type(ZEB_VARIABLE_POWER_USE_INPUT_FILES);
        write(use_files, "On");
        write(select(ZEB_VARIABLE_POWER_INPUT_FILE_TYPE, section),
              zeb_enum_type_to_user_string(request.saf_file.empty() ? VCD : SAF));
        write(select(ZEB_VARIABLE_POWER_INPUT_FILE_NAME, section), file);
        if (!request.start_time.empty())
            write(select(ZEB_VARIABLE_POWER_INPUT_START_TIME, section), request.start_time);
        if (!request.end_time.empty())
            write(select(ZEB_VARIABLE_POWER_INPUT_END_TIME, section), request.end_time);
        ZEB_MGR_INPUT_PARAMETERS use = select(ZEB_VARIABLE_POWER_INPUT_SECTION, "");
        use.set_to(without_bar(request.to.empty() ? m_root : request.to).c_str());
        write(use, section);
    }

private:
    ZEB_MGR_INPUT_PARAMETERS select(ZEB_VARIABLE_TYPE_ENUM type, const std::string& section) const {
        ZEB_MGR_INPUT_PARAMETERS parameters;
        parameters.set_variable_type(type);
        parameters.set_section_identifier(section.c_str());
        parameters.set_entity_name(m_root.c_str());
        return parameters;
    }

    // One that no other file has.
    std::string make_section(const std::string& file) const {
        const std::string name = stl_tolower(file);
        std::string section = name;
        for (int n = 0;
             m_zeb_mgr->check_if_assignments_exist_for_section(ZEB_SECTION_POWER_INPUT, section.c_str()); ++n)
            section = name + "_" + std::to_string(n);
        return section;
    }

    // The first failure decides the status, but does not keep the others from being written.
    void write(ZEB_MGR_INPUT_PARAMETERS parameters, const std::string& value) {
        parameters.set_value_string(value.c_str());
        const ZEB_ASSIGNMENT* written = *parameters.get_to() ? m_zeb_mgr->set_instance_assignment(&parameters)
                                                             : m_zeb_mgr->set_global_assignment(&parameters);
        if (written) return;
        m_status = hob_report_refusal(
            m_interp, m_zeb_mgr,
            {.name = zeb_get_variable_user_name(parameters.get_variable_type()), .value = value});
    }

    Tcl_Interp* m_interp;
    ZEB_MANAGER* m_zeb_mgr;
    const std::string m_root;
    int m_status = TCL_OK;
};

} // namespace

int hob_cmd_set_power_file_assignment(Tcl_Interp* interp, const ZTCL_ARGS& args) {
    if (!hob_get_active_revision(interp)) return TCL_ERROR;
    std::string root;
    if (const HOB_COMPILER_DB design; design)
        root = without_bar(design->get_m_rooted_at()->get_hierarchy_path());
    else
        return hob_report_no_compiler_db(interp, LOX_CMP_ACTION_PT_INSTANCE::DEFAULT);
    const REQUEST request(args);
    if (const int status = check(interp, request); status != TCL_OK) return status;

    ZEB_MANAGER* zeb_mgr = hob_get_zeb_manager();
    // By its name: the settings-file mode leads to another revision, whose design this is not.
    return hob_run_with_guard(
        {.interp = interp, .read_only = false, .current_revision = zeb_mgr->get_active_revision_name()},
        [&](ZEB_REVISION_MANAGER*) {
            SETTINGS settings(interp, zeb_mgr, root);
            for (const std::string& section : settings.find_sections(request))
                settings.clear(section);
            if (!request.remove) settings.add(request);
            return settings.get_status();
        });
}
