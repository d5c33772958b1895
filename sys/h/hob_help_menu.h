#pragma once

#include "hob_qmenu.h"

class HOB_FRAME_INFO;
class HOB_FRAME_WND;

// The Help menu.
class HOB_HELP_MENU : public HOB_QMENU {
    Q_OBJECT

public:
    HOB_HELP_MENU(HOB_FRAME_WND* frame, HOB_FRAME_INFO* info);

    HOB_FRAME_WND* get_frame() const { return m_frame; }
    QAction* get_kettric_help_action() const { return m_kettric_help_action; }
    QAction* get_messages_action() const { return m_messages_action; }
    QAction* get_devices_action() const { return m_devices_action; }
    QAction* get_eda_interfaces_action() const { return m_eda_interfaces_action; }
    QAction* get_tutorial_action() const { return m_tutorial_action; }
    QAction* get_start_screen_action() const { return m_start_screen_action; }
    QAction* get_whats_new_action() const { return m_whats_new_action; }
    QAction* get_tips_tricks_action() const { return m_tips_tricks_action; }
    QAction* get_readme_action() const { return m_readme_action; }
    QAction* get_release_notes_action() const { return m_release_notes_action; }
    QAction* get_contacting_vandrel_action() const { return m_contacting_vandrel_action; }
    QAction* get_feedback_action() const { return m_feedback_action; }
    HOB_QMENU* get_vandrel_on_the_web_menu() const { return m_vandrel_on_the_web_menu; }
    QAction* get_corporate_home_web_page_action() const { return m_corporate_home_web_page_action; }
    QAction* get_kettric_home_web_page_action() const { return m_kettric_home_web_page_action; }
    QAction* get_kettric_download_web_page_action() const { return m_kettric_download_web_page_action; }
    QAction* get_download_pcb_footprints_web_page_action() const {
        return m_download_pcb_footprints_web_page_action;
    }
    QAction* get_training_web_page_action() const { return m_training_web_page_action; }
    QAction* get_kettric_service_request_web_page_action() const {
        return m_kettric_service_request_web_page_action;
    }
    QAction* get_kettric_software_support_web_page_action() const {
        return m_kettric_software_support_web_page_action;
    }
    QAction* get_troubleshooter_home_page_action() const { return m_troubleshooter_home_page_action; }
    QAction* get_tesselm_builder_web_page_action() const { return m_tesselm_builder_web_page_action; }
    QAction* get_kettric_ip_wareden_web_page_action() const { return m_kettric_ip_wareden_web_page_action; }
    QAction* get_voxbrief_web_page_action() const { return m_voxbrief_web_page_action; }
    QAction* get_kettric_handbook_web_page_action() const { return m_kettric_handbook_web_page_action; }
    QAction* get_kettric_online_demo_web_page_action() const { return m_kettric_online_demo_web_page_action; }
    QAction* get_about_kettric_action() const { return m_about_kettric_action; }
    HOB_QMENU* get_pdf_tutorial_menu() const { return m_pdf_tutorial_menu; }
    QAction* get_pdf_vhdl_action() const { return m_pdf_vhdl_action; }
    QAction* get_pdf_verilog_action() const { return m_pdf_verilog_action; }

    // Always null: the menu has no such entry, only the slot exists.
    QAction* get_self_help_action() const { return nullptr; }

public slots:
    virtual void self_help_action();
    virtual void kettric_help_action() { show_topic(0); }
    virtual void messages_action() { show_topic(5); }
    virtual void devices_action() { show_topic(1); }
    virtual void eda_interfaces_action() { show_topic(2); }
    virtual void tutorial_action() { show_topic(4); }
    virtual void whats_new_action() { show_topic(3); }
    virtual void start_screen_action() { open_tool(MIV_CLSID_SSCQ_DEFAULT_DOC); }
    virtual void tips_tricks_action();
    virtual void readme_action();
    virtual void release_notes_action() { show_web_page(8); }
    virtual void contacting_vandrel_action() { show_web_page(13); }
    virtual void corporate_home_web_page_action() { show_web_page(0); }
    virtual void kettric_home_web_page_action() { show_web_page(1); }
    virtual void kettric_download_web_page_action() { show_web_page(2); }
    virtual void download_pcb_footprints_web_page_action() { show_web_page(14); }
    virtual void notification_center_web_page_action() { show_web_page(12); }
    virtual void training_web_page_action() { show_web_page(10); }
    virtual void kettric_service_request_web_page_action() { show_web_page(3); }
    virtual void kettric_software_support_web_page_action() { show_web_page(15); }
    virtual void troubleshooter_home_page_action() { show_web_page(9); }
    virtual void tesselm_builder_web_page_action() { show_web_page(6); }
    virtual void kettric_ip_wareden_web_page_action() { show_web_page(4); }
    virtual void voxbrief_web_page_action() { show_web_page(5); }
    virtual void kettric_handbook_web_page_action() { show_web_page(11); }
    virtual void kettric_online_demo_web_page_action() { show_web_page(16); }
    virtual void about_kettric_action();
    virtual void pdf_vhdl_action() { show_tutorial("vhdl"); }
    virtual void pdf_verilog_action() { show_tutorial("verilog"); }

private:
    static void show_topic(int topic);
    // By the number that the library of links has for the page.
    static void show_web_page(int page);
    static void show_tutorial(const char* language);

    HOB_FRAME_WND* m_frame;
    QAction* m_kettric_help_action = nullptr;
    QAction* m_messages_action = nullptr;
    QAction* m_devices_action = nullptr;
    QAction* m_eda_interfaces_action = nullptr;
    QAction* m_tutorial_action = nullptr;
    QAction* m_start_screen_action = nullptr;
    QAction* m_whats_new_action = nullptr;
    QAction* m_tips_tricks_action = nullptr;
    QAction* m_readme_action = nullptr;
    QAction* m_release_notes_action = nullptr;
    QAction* m_contacting_vandrel_action = nullptr;
    QAction* m_feedback_action = nullptr;
    HOB_QMENU* m_vandrel_on_the_web_menu = nullptr;
    QAction* m_corporate_home_web_page_action = nullptr;
    QAction* m_kettric_home_web_page_action = nullptr;
    QAction* m_kettric_download_web_page_action = nullptr;
    QAction* m_download_pcb_footprints_web_page_action = nullptr;
    QAction* m_training_web_page_action = nullptr;
    QAction* m_kettric_service_request_web_page_action = nullptr;
    QAction* m_kettric_software_support_web_page_action = nullptr;
    QAction* m_troubleshooter_home_page_action = nullptr;
    QAction* m_tesselm_builder_web_page_action = nullptr;
    QAction* m_kettric_ip_wareden_web_page_action = nullptr;
    QAction* m_voxbrief_web_page_action = nullptr;
    QAction* m_kettric_handbook_web_page_action = nullptr;
    QAction* m_kettric_online_demo_web_page_action = nullptr;
    QAction* m_about_kettric_action = nullptr;
    HOB_QMENU* m_pdf_tutorial_menu = nullptr;
    QAction* m_pdf_vhdl_action = nullptr;
    QAction* m_pdf_verilog_action = nullptr;
};
