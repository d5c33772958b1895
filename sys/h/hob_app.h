#pragma once

#include <deque>
#include <memory>
#include <mivq_app.h>
#include <QPointer>
#include <QString>
#include <string>
#include <zyl_fio.h>
#include <zyl_fstr.h>
#include <zyl_gen.h>

class HOB_CMDLINE;
class HOB_DISPLAY;
class HOB_FRAME_MGR;
class HOB_FRAME_WND;
class HOB_PRJ_UI_MGR;
class HOB_PROCESS;
class MSG_REPORT;

// The application object of the suite's graphical process. What the shell owns for the whole process hangs
// off it.
class HOB_APP : public MIVQ_APP {
    Q_OBJECT

public:
    HOB_APP(int& argc, char** argv);
    ~HOB_APP() override;

    // Starts the shell; false tells the program not to run the event loop.
    bool init_instance(int argc, char** argv, HOB_CMDLINE* cmdline) override;
    void exit_instance() override;
    MIVQ_MAIN_WINDOW* get_main_window() override;

    // Made on the first call.
    virtual HOB_PRJ_UI_MGR* get_prj_ui_mgr();

    // Hooks for what the command line asks for. The second and third run only when it was understood; false
    // from the last skips showing the main window.
    virtual void process_cmdline_arguments_pre_main_wnd_create(HOB_CMDLINE* cmdline);
    virtual void process_cmdline_arguments_post_main_wnd_show(HOB_CMDLINE* cmdline);
    virtual bool process_cmdline_arguments_post_main_wnd_create(HOB_CMDLINE* cmdline);

    // Made on the first call.
    HOB_FRAME_MGR* get_frame_wnd_mgr();

    // Class of the main window that start-up creates; without one there is no main window.
    void set_clsid(const GUID& clsid) { m_clsid = clsid; }
    void set_main_window(HOB_FRAME_WND* window);
    void set_process_cmdline_arguments(bool process) { m_process_cmdline_arguments = process; }
    void set_skip_tcl_setup() { m_skip_tcl_setup = true; }

    // Neither Qt nor Tcl finds files whose names are not.
    static bool is_utf8(const std::string& path) {
        return QString::fromStdString(path).toStdString() == path;
    }

    // False once start-up met a command line that it did not understand, and said so.
    bool is_command_line_legal() const { return m_is_command_line_legal; }

    // Null before start-up made them. Both are one object when the tabs of the message window are merged.
    HOB_DISPLAY* get_sys_display() const { return m_sys_display.get(); }
    HOB_DISPLAY* get_pro_display() const { return m_pro_display.get(); }

    MSG_REPORT* get_sys_report() const { return m_sys_report.get(); }
    // Report of the running or last flow; the application takes it over and deletes the one before.
    MSG_REPORT* get_pro_report() const { return m_pro_report.get(); }
    void set_pro_report(MSG_REPORT* report);

    static void set_show_splash_screen(bool show) { m_show_splash_screen = show; }
    static bool get_show_splash_screen();

    // Has the flow start from the event loop. False when there is nothing to start or the user kept it from
    // starting.
    bool start_flow(FSTR_FLOW_ENUM flow, const std::string& args, bool, bool, bool);
    // The running flow has ended. Who waits for it hears that before on_start_flow() returns, which may be
    // what runs the waiting script.
    void end_flow(FSTR_FLOW_ENUM flow, GEN_EXE_RETURN_CODE result);

    // As the user's options say, and only when the command line asks for nothing else.
    void open_last_project();
    void show_voxbrief_splash_screen(bool kettric_window, bool regtest_mode, bool internet_bitmaps);
    void setup_tcl_interp();
    // Before the program ends. False, with the reason as the interpreter's result, when what scripts set and
    // did not write yet can't be written.
    static bool write_settings_of_scripts();
    // The same for what scripts started and did not wait for: it failed, or still runs and would be cut off,
    // so that what the scripts saved lacks its samples.
    static bool end_processes_of_scripts();
    // Destroys what the shell owns, remaining windows first. May be called twice.
    void clean_up();

signals:
    void start_flow_signal(int flow_enum, QString file);

public slots:
    // Runs the script of the command line.
    void execute_tcl();
    // Runs the flow and returns its result; 3 when it cannot start.
    virtual GEN_EXE_RETURN_CODE on_start_flow(int flow_enum, QString file_name);
    // Lets a script answer the modal dialog that is up.
    void execute_modal_tcl_script(const QString& script);

private:
    enum CMDLINE_RESULT {
        CMDLINE_NOT_PROCESSED, // there is none to follow
        CMDLINE_ONLY_INFORMS,  // asks for help or the version, or is illegal; the program does not start
        CMDLINE_PROCESSED,
    };

    static HOB_CMDLINE* get_command_line(HOB_CMDLINE* given);
    CMDLINE_RESULT process_command_line(int argc, char** argv, HOB_CMDLINE* cmdline);
    void create_messages();
    bool create_main_window(HOB_CMDLINE* cmdline);
    void open_argument(const HOB_CMDLINE& cmdline);
    void take_in_windows();
    void check_device_families();

    static bool m_show_splash_screen;

    GUID m_clsid = FIO_CLSID_NULL;
    QPointer<HOB_FRAME_WND> m_main_window;
    std::unique_ptr<HOB_PRJ_UI_MGR> m_prj_ui_mgr;
    std::unique_ptr<HOB_FRAME_MGR> m_frame_mgr;
    bool m_process_cmdline_arguments = true;
    bool m_skip_tcl_setup = false;
    bool m_is_command_line_legal = true;
    std::shared_ptr<HOB_DISPLAY> m_sys_display; // may be the same object as the next
    std::shared_ptr<HOB_DISPLAY> m_pro_display;
    std::unique_ptr<MSG_REPORT> m_sys_report;
    std::unique_ptr<MSG_REPORT> m_pro_report;
    std::deque<std::unique_ptr<HOB_PROCESS>> m_flows_to_start;
    std::unique_ptr<HOB_PROCESS> m_running_flow;
    std::string m_tcl_script;
    bool m_opened_argument = false; // the command line named a document or project
};

// Null when there is no application or it is of another class.
HOB_APP* hob_get_app();

// Keeps Qt's events going until the thread library posts its exit event.
void hob_process_events_until_exit();
