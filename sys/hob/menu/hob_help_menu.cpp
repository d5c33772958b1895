#include "hob_help_menu.h"

#include "hob_frame_wnd.h"
#include "hob_menu_entry.h"

#include <zyl_msg.h>

HOB_HELP_MENU::HOB_HELP_MENU(HOB_FRAME_WND* frame, HOB_FRAME_INFO*)
    : HOB_QMENU(tr("&Help"), frame)
    , m_frame(frame) {
    using MENU = HOB_HELP_MENU;
    if (!frame) MSG_INTERNAL_ERROR("no frame window associated with menu", "HOB");
    static const HOB_MENU_ENTRY<MENU> topics[] = {
        {&MENU::m_kettric_help_action, MIVQ_KETTRIC_HELP_ACTION, SLOT(kettric_help_action())},
        {},
        {&MENU::m_messages_action, MIVQ_HELP_MESSAGES_ACTION, SLOT(messages_action())},
        {&MENU::m_devices_action, MIVQ_HELP_DEVICES_ACTION, SLOT(devices_action())},
        {&MENU::m_eda_interfaces_action, MIVQ_HELP_EDA_ACTION, SLOT(eda_interfaces_action())},
        {},
        {&MENU::m_tutorial_action, MIVQ_TUTORIAL_ACTION, SLOT(tutorial_action())},
    };
    static const HOB_MENU_ENTRY<MENU> tutorials[] = {
        {&MENU::m_pdf_vhdl_action, MIVQ_PDF_VHDL_ACTION, SLOT(pdf_vhdl_action())},
        {&MENU::m_pdf_verilog_action, MIVQ_PDF_VERILOG_ACTION, SLOT(pdf_verilog_action())},
    };
    static const HOB_MENU_ENTRY<MENU> product[] = {
        {},
        {&MENU::m_start_screen_action, MIVQ_START_SCREEN_ACTION, SLOT(start_screen_action())},
        {&MENU::m_whats_new_action, MIVQ_WHATS_NEW_ACTION, SLOT(whats_new_action())},
        {&MENU::m_tips_tricks_action, MIVQ_TIPS_TRICKS_ACTION, SLOT(tips_tricks_action())},
        {&MENU::m_readme_action, MIVQ_README_ACTION, SLOT(readme_action())},
        {&MENU::m_release_notes_action, MIVQ_RELEASE_NOTES_ACTION, SLOT(release_notes_action())},
        {},
        {&MENU::m_contacting_vandrel_action, MIVQ_CONTACT_ACTION, SLOT(contacting_vandrel_action())},
        {&MENU::m_feedback_action, MIVQ_FEEDBACK_ACTION, SLOT(feedback_action())},
    };
    static const HOB_MENU_ENTRY<MENU> web_pages[] = {
        {&MENU::m_kettric_home_web_page_action, MIVQ_WEB_SUITE_HOME_ACTION,
         SLOT(kettric_home_web_page_action())},
        {&MENU::m_kettric_download_web_page_action, MIVQ_WEB_DOWNLOAD_ACTION,
         SLOT(kettric_download_web_page_action())},
        {nullptr, MIVQ_WEB_NOTIFICATION_CENTER_ACTION, SLOT(notification_center_web_page_action())},
        {&MENU::m_download_pcb_footprints_web_page_action, MIVQ_WEB_PCB_FOOTPRINTS_ACTION,
         SLOT(download_pcb_footprints_web_page_action())},
        {&MENU::m_training_web_page_action, MIVQ_WEB_TRAINING_ACTION, SLOT(training_web_page_action())},
        {&MENU::m_kettric_service_request_web_page_action, MIVQ_WEB_SERVICE_REQUEST_ACTION,
         SLOT(kettric_service_request_web_page_action())},
        {&MENU::m_kettric_software_support_web_page_action, MIVQ_WEB_SOFTWARE_SUPPORT_ACTION,
         SLOT(kettric_software_support_web_page_action())},
        {&MENU::m_troubleshooter_home_page_action, MIVQ_WEB_TROUBLESHOOTER_ACTION,
         SLOT(troubleshooter_home_page_action())},
        {&MENU::m_tesselm_builder_web_page_action, MIVQ_WEB_SYSTEM_BUILDER_ACTION,
         SLOT(tesselm_builder_web_page_action())},
        {&MENU::m_kettric_ip_wareden_web_page_action, MIVQ_WEB_IP_STORE_ACTION,
         SLOT(kettric_ip_wareden_web_page_action())},
        {&MENU::m_corporate_home_web_page_action, MIVQ_WEB_CORPORATE_HOME_ACTION,
         SLOT(corporate_home_web_page_action())},
        {&MENU::m_voxbrief_web_page_action, MIVQ_WEB_NEWS_ACTION, SLOT(voxbrief_web_page_action())},
        {&MENU::m_kettric_handbook_web_page_action, MIVQ_WEB_HANDBOOK_ACTION,
         SLOT(kettric_handbook_web_page_action())},
        {&MENU::m_kettric_online_demo_web_page_action, MIVQ_WEB_ONLINE_DEMO_ACTION,
         SLOT(kettric_online_demo_web_page_action())},
    };
    static const HOB_MENU_ENTRY<MENU> about[] = {
        {&MENU::m_about_kettric_action, MIVQ_ABOUT_ACTION, SLOT(about_kettric_action())},
    };
    hob_add_menu_entries(this, this, topics);
    m_pdf_tutorial_menu = new HOB_QMENU(tr("PD&F Tutorials"), this);
    addMenu(m_pdf_tutorial_menu);
    hob_add_menu_entries(this, m_pdf_tutorial_menu, tutorials);
    hob_add_menu_entries(this, this, product);
    m_vandrel_on_the_web_menu = new HOB_QMENU(tr("Vandrel on the &Web"), this);
    addMenu(m_vandrel_on_the_web_menu);
    hob_add_menu_entries(this, m_vandrel_on_the_web_menu, web_pages);
    hob_add_menu_entries(this, this, about);
    m_about_kettric_action->setText(tr("&About %1").arg(QString::fromStdString(frame->get_app_name())));
}
