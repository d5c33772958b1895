/*
 * Holds the entries of the Project menu as actions and pairs them with virtual slots that carry
 * out the commands for one frame window. Other code reaches many of the actions through the
 * getters, while enable_project_actions() takes the project state, the flow state and a file to
 * decide what can be chosen. The protected start methods get the chosen files, directory or states
 * as arguments, which keeps asking the user apart from running the flow.
 */
#pragma once

#include "hob_qmenu.h"

#include <kyo_proj.h>
#include <QPointer>
#include <QStringList>
#include <string>
#include <zyl_fio.h>
#include <zyl_fstr.h>

// A forward declaration is enough for the frame, of which only pointers are used here.
// PROJ_PROJECT_BASE has to be fully defined by the includes, because its nested COMPANION_STATUS
// appears in a signature below.
class HOB_FRAME_WND;

// The Project menu.
class HOB_PROJECT_MENU : public HOB_QMENU {
    Q_OBJECT

public:
    explicit HOB_PROJECT_MENU(HOB_FRAME_WND* frame);

    HOB_FRAME_WND* get_frame() const { return m_frame; }
    HOB_QMENU* get_hierarchy_menu() const { return m_hierarchy_menu; }
    QAction* get_hierarchy_up_action() const { return m_hierarchy_up_action; }
    QAction* get_hierarchy_down_action() const { return m_hierarchy_down_action; }
    QAction* get_project_top_action() const { return m_project_top_action; }
    QAction* get_import_db_action() const { return m_import_db_action; }
    QAction* get_export_db_action() const { return m_export_db_action; }
    QAction* get_add_cur_file_action() const { return m_add_cur_file_action; }
    // The slot that goes with this entry is add_files_action(); only the getter lacks that ending.
    QAction* get_add_files() const { return m_add_files_action; }
    QAction* get_import_partition_action() const { return m_import_partition_action; }
    QAction* get_export_partition_action() const { return m_export_partition_action; }
    QAction* get_generate_partition_script_action() const { return m_generate_partition_script_action; }
    QAction* get_generate_power_estimator_file_action() const {
        return m_generate_power_estimator_file_action;
    }
    QAction* get_set_top_level_entity_action() const { return m_set_top_level_entity_action; }
    // Hands out m_revisions_manager_action, not the similarly named m_revision_action, which has
    // no getter.
    QAction* get_revisions_manager_action() const { return m_revisions_manager_action; }

    // With `query` the two states are asked for, whatever the arguments. `file` decides about adding the
    // current file; empty stands for the window's own.
    void enable_project_actions(bool query, bool project_open, bool flow_running, const QString& file);
    // Whether a file is design source; an empty name and a null class id stand for those of the active
    // window.
    bool can_set_top_level_entity(QString file, GUID& clsid);

public slots:
    // The commands are virtual, so a derived menu can replace one and existing connections reach
    // its version.
    virtual void import_db_action();
    virtual void export_db_action();
    virtual void add_cur_file_action();
    virtual void add_files_action();
    virtual void import_partition_action();
    virtual void export_partition_action();
    virtual void generate_partition_script_action();
    virtual void restore_project_action();
    virtual void archive_project_action();
    virtual void generate_power_estimator_file_action();
    virtual void organize_ksf_action();
    virtual void revision_action();
    virtual void copy_project_action();
    virtual void clean_project_action();
    virtual void generate_tcl_file_action();
    virtual void project_top();
    virtual void set_top_level_entity_action();
    virtual void regenerate_ip_cores_action();

protected:
    // QString and std::string do not convert into each other implicitly, so joining or comparing
    // the two directories needs an explicit conversion.
    QString get_bak_export_dir(const QString& directory, const std::string& project_directory);
    void start_import_db_flow(int dialog_result, const QStringList& files);
    void start_export_db_flow(const std::string& directory);
    // `a` and `b` have the same type, so the compiler does not notice when a call swaps them.
    void start_dml_flow(FSTR_FLOW_ENUM flow, PROJ_PROJECT_BASE::COMPANION_STATUS a,
                        PROJ_PROJECT_BASE::COMPANION_STATUS b);
    // What is left to try when the top-level entity could not be located.
    void project_top_impl(bool failed, bool may_open_file, const std::string& file);

private:
    // Has no default, so the constructor must set it. As a plain pointer it does not notice the
    // frame's end; the frame must outlive every use of the menu.
    HOB_FRAME_WND* m_frame;
    HOB_QMENU* m_hierarchy_menu = nullptr;
    QAction* m_hierarchy_up_action = nullptr;
    QAction* m_hierarchy_down_action = nullptr;
    QAction* m_project_top_action = nullptr;
    QAction* m_import_db_action = nullptr;
    QAction* m_export_db_action = nullptr;
    QAction* m_add_cur_file_action = nullptr;
    QAction* m_add_files_action = nullptr;
    QAction* m_import_partition_action = nullptr;
    QAction* m_export_partition_action = nullptr;
    QAction* m_generate_partition_script_action = nullptr;
    QAction* m_generate_power_estimator_file_action = nullptr;
    QAction* m_set_top_level_entity_action = nullptr;
    QAction* m_restore_project_action = nullptr;
    QAction* m_archive_project_action = nullptr;
    QAction* m_organize_ksf_action = nullptr;
    QAction* m_revision_action = nullptr;
    QAction* m_revisions_manager_action = nullptr;
    QAction* m_copy_project_action = nullptr;
    QAction* m_clean_project_action = nullptr;
    QAction* m_generate_tcl_file_action = nullptr;
    QAction* m_regenerate_ip_cores_action = nullptr;
    // A QPointer becomes null by itself when the dialog is destroyed, so test it before each use.
    // It does not own the dialog.
    QPointer<QWidget> m_revisions_dlg; // made on first use
};
