#pragma once

#include "hob_frame_info.h"
#include "hob_fw_state_enum.h"

#include <QByteArray>
#include <QList>
#include <QObject>
#include <QString>
#include <string>
#include <vector>
#include <zyl_msg_loc.h>

// Finds the rows of the frame registry and turns them into windows.
class HOB_FRAME_MGR : public QObject {
    Q_OBJECT

public:
    HOB_FRAME_MGR();
    ~HOB_FRAME_MGR() override;

    // The application's frame manager.
    static HOB_FRAME_MGR* get_frame_mgr();

    // The first row that matches, or null.
    HOB_FRAME_INFO* get_frame_info(const GUID& clsid) const;
    HOB_FRAME_INFO* get_frame_info(FIO_FILE_TYPE type) const;
    HOB_FRAME_INFO* get_frame_info(const QString& file) const;
    // The tool that shows a file: the one of its kind, else the text editor.
    HOB_FRAME_INFO* get_tool(const QString& file, bool as_text) const;
    // The title is compared without case.
    HOB_FRAME_INFO* get_frame_info_from_app_name(const std::string& app_name) const;
    // The row at an index below get_size().
    static HOB_FRAME_INFO* get_frame_info_order(int index);
    static int get_size() { return INFO_COUNT; }

    // Class ids of the tools that can locate every object kind of the mask.
    std::vector<GUID> get_targets_supporting_locate(MSG_GEN_LOC_OBJ::BASE_OBJ_TYPES_ENUM mask) const;

    bool find_open_file(const QString& path, bool activate, bool* is_read = nullptr);
    QList<HOB_FRAME_WND*> get_opened_frame_wnd_list(const GUID& clsid);
    // The open windows of one tool library.
    QList<HOB_FRAME_WND*> get_opened_frame_wnd_list(const std::string& server_name);

    // The main window, or null.
    HOB_FRAME_WND* create_main(const GUID& clsid);
    HOB_FRAME_WND* create_main(FIO_FILE_TYPE type);

    // A window with a new document.
    void create_new(HOB_FRAME_INFO* info, bool detached);
    void create_new(FIO_FILE_TYPE type, bool detached);
    void create_new(const GUID& clsid, bool detached);
    void create_new_geometry(const GUID& clsid, int width, int height, int x, int y);

    // A window of a saved workspace; null when the tool is unknown or the file cannot be opened.
    HOB_FRAME_WND* create_restored(const GUID& clsid, const QString& path, bool detached,
                                   const QByteArray& state, const QByteArray& geometry);

    // Whether there is such a file and it can be read. Else a box says what is wrong.
    static bool check_readable(const QString& file);
    // False for a file that is already open and has not changed; its window is then brought to front.
    bool open_file(const QString& file, bool as_text, bool detached, bool add_to_recent_files);
    // The same; returns the new window.
    HOB_FRAME_WND* open_frame_with_file(const QString& file, bool as_text, bool detached);
    void add_file_to_project(const QString& file);

    // The user's own text editor: its program, its options, and whether documents of that kind go to it.
    QString get_compatible_pte() const;
    QString get_compatible_command_line() const;
    bool use_external_text_editor(const HOB_FRAME_INFO* info) const;
    bool use_external_text_editor(FIO_FILE_TYPE type) const;
    // The options with %f, %l and %p filled in. Every word is quoted, so that splitting the text gives it
    // back.
    QString generate_executable_syntax(const QString& options, const QString& file,
                                       const QString& line) const;
    // Starts the editor on a file, or with finished arguments; true when it started.
    bool launch_external_text_editor(const std::string& text, bool text_is_arguments) const;
    // Shows a file in the suite's text editor, else in the user's own one, else in the desktop's viewer.
    // False where there is none of them.
    static bool show_text_file(const QString& file);

signals:
    void unload_dll_signal(QString name);

protected:
    static constexpr int INFO_COUNT = 111;
    static HOB_FRAME_INFO m_info_list[INFO_COUNT];

    static HOB_FW_STATE_ENUM get_state(bool has_mdi_area, bool is_suite_gui, bool detached);
    // Has the row's library make the window.
    HOB_FRAME_WND* create_frame_wnd(HOB_FW_STATE_ENUM state, HOB_FRAME_INFO* info, bool detached);
    // Makes the window and places it in the main window or beside it.
    HOB_FRAME_WND* create_frame_wnd(HOB_FRAME_INFO* info, bool detached, bool keep_given_state);
    // Makes the window and gives it a new document; null when either fails or the user's editor takes it.
    HOB_FRAME_WND* create_document(HOB_FRAME_INFO* info, bool detached);

private slots:
    virtual void frame_wnd_destroyed(QObject* object);
    virtual void unload_dll(const QString& name);

private:
    // Opens the file in the user's text editor. True when that fails and the user wants it here instead.
    bool needs_own_text_editor(const std::string& file) const;
    // `opened` also becomes true for what opens without a new window: a link or a project.
    HOB_FRAME_WND* open_file(const QString& file, bool as_text, bool detached, bool add_to_recent_files,
                             bool* opened);
    bool open_project(const QString& file);
    void show_opened_file(HOB_FRAME_WND* window, const QString& file, bool recent);
};

// New documents through the application's frame manager; nothing without an application.
void hob_create_new_frame_wnd_by_clsid(const GUID& clsid, bool detached);
void hob_create_new_frame_wnd_by_file_type(FIO_FILE_TYPE type, bool detached);

// Takes back one load of a tool library, if there is one.
void hob_unload_dll(const QString& name);
