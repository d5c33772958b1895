#pragma once

#include <ark_nobx.h>
#include <list>
#include <string>

// The shell's command line: the options of its own and the project, revision and script that they name.
class HOB_CMDLINE : public NOBX_CMDLINE {
public:
    ~HOB_CMDLINE() override;
    HOB_CMDLINE(const HOB_CMDLINE&) = delete;
    HOB_CMDLINE& operator=(const HOB_CMDLINE&) = delete;

    // Completes what the options left open; runs once after parsing.
    bool post_check_arguments() override;
    void set_options_definition(const NOBX_OPTION_DEFINITION** definition) override;
    const NOBX_OPTION_DEFINITION** get_options_definition() override;
    bool get_help_option() override;
    bool get_version_option() override;
    void set_help_option(bool on) override;
    void set_version_option(bool on) override;

    // The one command line of the shell, made on the first call.
    static HOB_CMDLINE* instance();

    // Never null, empty when not given.
    const char* get_project() const { return m_project.c_str(); }
    const char* get_revision() const { return m_revision.c_str(); }
    const char* get_tcl_script() const { return m_tcl_script.c_str(); }
    void set_project(const char* project) { m_project = project; }
    void set_revision(const char* revision) { m_revision = m_given_revision = revision; }
    // The revision as it was set, which may be a path; its project then lies there too. Empty when it was
    // taken from the project.
    const char* get_given_revision() const { return m_given_revision.c_str(); }
    void set_tcl_script(const char* script) { m_tcl_script = script; }

    // The words that follow the script.
    const std::list<std::string>& get_tcl_script_args() const;

protected:
    // Becomes the command line that the options write into.
    HOB_CMDLINE();

private:
    std::string m_project;
    std::string m_revision;
    std::string m_given_revision;
    std::string m_tcl_script;
    const NOBX_OPTION_DEFINITION** m_options = nullptr;
    bool m_help = false;
    bool m_version = false;
};

const NOBX_OPTION_DEFINITION* hob_get_common_options();
const NOBX_OPTION_DEFINITION* hob_get_tcl_options();
// The common options and the two tables above, ended by null.
const NOBX_OPTION_DEFINITION** hob_get_options_definition();

// What the options of these names ask start-up to do.
bool hob_is_regserver_requested();
bool hob_is_reset_desktop_requested();
