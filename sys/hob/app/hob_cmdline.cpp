#include "hob_cmdline.h"

#include "hob_app.h"

#include <yux_zeb.h>
#include <zyl_fio.h>
#include <zyl_fstr.h>
#include <zyl_msg.h>

namespace {

// Options have no other way to reach the command line that is being parsed.
HOB_CMDLINE* current = nullptr;
bool regserver_requested = false;
bool reset_desktop_requested = false;

} // namespace

HOB_CMDLINE::HOB_CMDLINE()
    : NOBX_CMDLINE(fstr_get_module_enum()) {
    current = this;
}

HOB_CMDLINE::~HOB_CMDLINE() {
    if (current == this) current = nullptr;
}

HOB_CMDLINE* HOB_CMDLINE::instance() {
    static HOB_CMDLINE cmdline;
    return &cmdline;
}

void HOB_CMDLINE::set_options_definition(const NOBX_OPTION_DEFINITION** definition) {
    m_options = definition;
}

const NOBX_OPTION_DEFINITION** HOB_CMDLINE::get_options_definition() {
    return m_options;
}

bool HOB_CMDLINE::get_help_option() {
    return m_help;
}

bool HOB_CMDLINE::get_version_option() {
    return m_version;
}

void HOB_CMDLINE::set_help_option(bool on) {
    m_help = on;
}

void HOB_CMDLINE::set_version_option(bool on) {
    m_version = on;
}

const std::list<std::string>& HOB_CMDLINE::get_tcl_script_args() const {
    return nobx_tcl_get_args();
}

namespace {

// The name of a revision that may be given as its settings file. Revision names may hold dots of their own.
std::string get_revision_name(const std::string& path) {
    const FIO_PATH file(path);
    const FIO_EXTENSION_TYPE type = fio_get_extension_type(path);
    return type == FIO_EXTENSION_TYPE_KSF || type == FIO_EXTENSION_TYPE_KPF ? file.base() : file.filename();
}

} // namespace

bool HOB_CMDLINE::post_check_arguments() {
    if (m_project.empty()) m_project = get_file_argument();
    ZEB_MANAGER* zeb_mgr = ZEB_MANAGER::get_zeb_manager();
    MSG_CHECK(zeb_mgr != NULL, "HOB");
    const FIO_PATH project(m_project);
    std::string active;
    if (m_revision.empty() && !m_project.empty() &&
        zeb_mgr->get_active_revision_for_project(project.full_directory(), project.base(), "", &active))
        m_revision = active;
    else
        m_revision = get_revision_name(m_revision.empty() ? m_project : m_revision);
    return true;
}

namespace {

constexpr int NO_ARGUMENT = 0;
constexpr int ONE_ARGUMENT = 4;

constexpr NOBX_OPTION_DEFINITION option(char letter, const char* name, const char* argument_name, int flag,
                                        const char* help_id, const char* help_file,
                                        bool (*action)(const char*)) {
    return {letter, name,   nullptr, nullptr,   argument_name, argument_name ? ONE_ARGUMENT : NO_ARGUMENT,
            flag,   action, help_id, help_file, nullptr,       nullptr,
            nullptr};
}

bool ignore(const char*) {
    return true;
}

bool switch_boxes_off(const char*) {
    MSG_DISPLAY::m_no_msg_box = true;
    return true;
}

bool hide_splash_screen(const char*) {
    HOB_APP::set_show_splash_screen(false);
    return true;
}

bool request_regserver(const char*) {
    regserver_requested = true;
    return hide_splash_screen("");
}

bool request_reset_desktop(const char*) {
    reset_desktop_requested = true;
    return hide_splash_screen("");
}

bool set_revision(const char* revision) {
    if (current) current->set_revision(revision);
    return true;
}

bool set_script(const char* script) {
    if (!current) return true;
    current->set_tcl_script(script);
    current->set_tcl_mode();
    return true;
}

} // namespace

const NOBX_OPTION_DEFINITION* hob_get_common_options() {
    constexpr char HELP[] = "hob.options.hlp";
    static const NOBX_OPTION_DEFINITION options[] = {
        option(0, "internal_anti_aliasing", nullptr, 1, "INTERNAL_ANTI_ALIASING", HELP, ignore),
        option(0, "nmb", nullptr, 1, "NMB", HELP, switch_boxes_off),
        option(0, "no_splash", nullptr, 1, "NO_SPLASH", HELP, hide_splash_screen),
        option(0, "regserver", nullptr, 1, "REGSERVER", HELP, request_regserver),
        option(0, "reset_desktop", nullptr, 0, "RESET_DESKTOP", HELP, request_reset_desktop),
        option('c', "rev", "revision name", 0, "CSF_ID", HELP, set_revision),
        {},
    };
    return options;
}

const NOBX_OPTION_DEFINITION* hob_get_tcl_options() {
    static const NOBX_OPTION_DEFINITION options[] = {
        option('t', "script", "script file", 1, "TCL_SCRIPT", "hob_tcl.options.hlp", set_script),
        {},
    };
    return options;
}

const NOBX_OPTION_DEFINITION** hob_get_options_definition() {
    static const NOBX_OPTION_DEFINITION* tables[] = {nobx_get_common_options(), hob_get_common_options(),
                                                     hob_get_tcl_options(), nullptr};
    return tables;
}

bool hob_is_regserver_requested() {
    return regserver_requested;
}

bool hob_is_reset_desktop_requested() {
    return reset_desktop_requested;
}
