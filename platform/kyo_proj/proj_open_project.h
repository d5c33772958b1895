#pragma once

#include <proj_project.h>

// Whether the file is there and nobody, or not this user, may write to it.
bool proj_is_read_only(const std::string& path);

// The one project object; what it answers comes from the settings database.
class PROJ_OPEN_PROJECT : public PROJ_PROJECT {
public:
    static PROJ_OPEN_PROJECT& get();

    FIO_PATH get_project_file() override;
    std::string get_directory() override;
    std::string get_name() override;
    std::string get_database_directory() override;
    std::string get_revision() override;
    bool has_revision(const std::string& name) override;
    PROJ_STATUS add_revision(const std::string& name) override;
    PROJ_REVISION* get_active_revision_object() override;
    bool has_read_only_settings() override;
    std::string get_variable_value(int variable) override;
    int check_ready_to_switch(bool, bool, bool, bool) override;
    int get_state() override;
    bool add_file(const std::string& path) override;
    bool save() override;
    void set_report(MSG_REPORT* report) override { m_report = report; }
    MSG_REPORT* get_report() override { return m_report; }
    std::vector<std::string> take_pending_flow_arguments() override { return {}; } // no flow here takes any
    bool flow_is_active() override;

    // Forgets what belongs to the project that was open.
    void reset();

private:
    PROJ_REVISION m_revision;
    MSG_REPORT* m_report = nullptr;
};
