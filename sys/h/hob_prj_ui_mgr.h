#pragma once

#include <kyo_proj.h>
#include <QString>
#include <string>
#include <zyl_fio.h>

// The user's project operations: the dialogs, questions and messages around the project library.
class HOB_PRJ_UI_MGR {
public:
    virtual void new_prj_wiz_action();
    virtual void save_project_action();
    virtual bool close_project_action();
    virtual bool open_project_action();
    // An empty revision means the project's current one.
    virtual bool open_project(const std::string& project, const std::string& revision);
    // Always false.
    virtual bool exists(const std::string& name);
    virtual bool revision_exists(const std::string& revision);
    virtual PROJ_STATUS create_revision(const std::string& revision);
    virtual PROJ_REVISION* get_active_revision();
    virtual bool open_companion_revision();
    // Texts of the open project, empty without one. The directory ends with its separator.
    virtual std::string get_project_directory();
    virtual std::string get_project_name();
    virtual std::string get_revision_name();
    virtual std::string get_db_dirpath();
    virtual ~HOB_PRJ_UI_MGR() = default;

    // The application's manager.
    static HOB_PRJ_UI_MGR* get_prj_ui_mgr();

    bool project_is_open() const;

    // Goes on after the project library answered an open; true when the project is open.
    bool process_open_project_status(PROJ_STATUS status, bool offer_import, const FIO_PATH& project,
                                     const std::string& revision);

    // Tells the user that the open project's settings could not be saved.
    static void tell_unsaved_settings();
    // False when the settings cannot be changed or written.
    bool set_top_level_entity(const FIO_PATH& file, const std::string& entity);
    void add_to_recently_selected_top_level_entity_list(const QString& entity, QString previous,
                                                        bool read_previous);
    // An empty name asks whether the project has any file.
    bool is_file_included_in_project(const std::string& file);
    std::string get_ver_from_db_text(const std::string& version) const;
    bool validate_family_and_device_settings();
    bool is_support_xnr_netlist_generation();
    bool close_windows_by_clsid(const GUID& clsid);

protected:
    bool can_open_import_db_dlg();
    void prompt_if_ksf_is_missing();
    void prompt_if_ksf_is_read_only();

private:
    bool finish_opening(const FIO_PATH& project, bool offer_import);
    bool open_chosen_file(const FIO_PATH& file);
};
