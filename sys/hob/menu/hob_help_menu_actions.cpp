#include "hob_frame_mgr.h"
#include "hob_frame_wnd.h"
#include "hob_help_menu.h"
#include "hob_menu.h"
#include "hob_messages.h"
#include "hob_tools_menu.h"
#include "tool_functions.h"

#include <gix_cfgq.h>
#include <QComboBox>
#include <zyl_gen.h>
#include <zyl_ntfq.h>

// What the entries of the Help menu do.

// Help topics

namespace {

void show_topic(int topic) {
    hob_call_resident_tool(HLPQ_SHOW_ENUMERATED_TOPIC, topic);
}

} // namespace

void HOB_HELP_MENU::kettric_help_action() {
    show_topic(0);
}

void HOB_HELP_MENU::devices_action() {
    show_topic(1);
}

void HOB_HELP_MENU::eda_interfaces_action() {
    show_topic(2);
}

void HOB_HELP_MENU::whats_new_action() {
    show_topic(3);
}

void HOB_HELP_MENU::tutorial_action() {
    show_topic(4);
}

void HOB_HELP_MENU::messages_action() {
    show_topic(5);
}

// Web pages, by the numbers of the library that knows their addresses

void HOB_HELP_MENU::corporate_home_web_page_action() {
    hob_call_tool(WOBQ_WEB_PAGE, 0);
}

void HOB_HELP_MENU::kettric_home_web_page_action() {
    hob_call_tool(WOBQ_WEB_PAGE, 1);
}

void HOB_HELP_MENU::kettric_download_web_page_action() {
    hob_call_tool(WOBQ_WEB_PAGE, 2);
}

void HOB_HELP_MENU::kettric_service_request_web_page_action() {
    hob_call_tool(WOBQ_WEB_PAGE, 3);
}

void HOB_HELP_MENU::kettric_ip_wareden_web_page_action() {
    hob_call_tool(WOBQ_WEB_PAGE, 4);
}

void HOB_HELP_MENU::voxbrief_web_page_action() {
    hob_call_tool(WOBQ_WEB_PAGE, 5);
}

void HOB_HELP_MENU::tesselm_builder_web_page_action() {
    hob_call_tool(WOBQ_WEB_PAGE, 6);
}

void HOB_HELP_MENU::release_notes_action() {
    hob_call_tool(WOBQ_WEB_PAGE, 8);
}

void HOB_HELP_MENU::troubleshooter_home_page_action() {
    hob_call_tool(WOBQ_WEB_PAGE, 9);
}

void HOB_HELP_MENU::training_web_page_action() {
    hob_call_tool(WOBQ_WEB_PAGE, 10);
}

void HOB_HELP_MENU::kettric_handbook_web_page_action() {
    hob_call_tool(WOBQ_WEB_PAGE, 11);
}

void HOB_HELP_MENU::notification_center_web_page_action() {
    hob_call_tool(WOBQ_WEB_PAGE, 12);
}

void HOB_HELP_MENU::contacting_vandrel_action() {
    hob_call_tool(WOBQ_WEB_PAGE, 13);
}

void HOB_HELP_MENU::download_pcb_footprints_web_page_action() {
    hob_call_tool(WOBQ_WEB_PAGE, 14);
}

void HOB_HELP_MENU::kettric_software_support_web_page_action() {
    hob_call_tool(WOBQ_WEB_PAGE, 15);
}

void HOB_HELP_MENU::kettric_online_demo_web_page_action() {
    hob_call_tool(WOBQ_WEB_PAGE, 16);
}

// Documents of the installation

namespace {

void open_tutorial(const char* name) {
    const std::string path = gen_get_common_data_fullpath() + "/help/" + name;
    hob_call_tool(WOBQ_URL, path.c_str());
}

} // namespace

void HOB_HELP_MENU::pdf_vhdl_action() {
    open_tutorial("tutorial_kettricii_intro_vhdl.pdf");
}

void HOB_HELP_MENU::pdf_verilog_action() {
    open_tutorial("tutorial_kettricii_intro_verilog.pdf");
}

void HOB_HELP_MENU::tips_tricks_action() {
    m_frame->get_menu()->get_tools_menu()->open_advisor("oa_productivity_table");
}

void HOB_HELP_MENU::readme_action() {
    const std::string path = gen_get_kettric_path() + "readme.txt";
    // The frame manager itself speaks up about a document that no tool can show.
    if (FIO_FILE_SYSTEM::exists(path))
        HOB_FRAME_MGR::get_frame_mgr()->open_file(QString::fromStdString(path), false, false, true);
    else
        hob_prompt(hob_msg_ohob_error_opening_readme(path.c_str()));
}

// Windows and boxes

void HOB_HELP_MENU::start_screen_action() {
    hob_create_new_frame_wnd_by_clsid(MIV_CLSID_SSCQ_DEFAULT_DOC, false);
}

void HOB_HELP_MENU::about_kettric_action() {
    hob_call_tool(TOLM_ABOUT_DLG, m_frame, QString::fromStdString(m_frame->get_app_name()));
}

void HOB_HELP_MENU::self_help_action() {
    hob_create_new_frame_wnd_by_clsid(MIV_CLSID_ZARQ_DEFAULT_DOC, false);
    QComboBox* box = m_frame->get_sq2_self_help();
    const QString text = box ? box->currentText() : QString();
    if (text.isEmpty()) return;
    const int present = box->findText(text, Qt::MatchExactly | Qt::MatchCaseSensitive);
    if (present >= 0) box->removeItem(present);
    box->insertItem(0, text);
    {
        // The self-help window reads the word that it is to look for from here.
        CFGQ_REGISTRY_KEY key(CFGQ_KEY_SELF_HELP);
        for (int i = 0; i < std::min<int>(box->count(), std::size(CFGQ_HLZQ_KEYWORD_ID)); ++i)
            key.set_value(QLatin1String(CFGQ_HLZQ_KEYWORD_ID[i]), box->itemText(i));
    }
    box->setEditText(text);
    ntfq_broadcast_notify(NTFQ_MSG_HLZQ_START_SEARCH);
}
