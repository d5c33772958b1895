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

void HOB_HELP_MENU::show_topic(int topic) {
    hob_call_resident_tool(HLPQ_SHOW_ENUMERATED_TOPIC, topic);
}

void HOB_HELP_MENU::show_web_page(int page) {
    hob_call_tool(WOBQ_WEB_PAGE, page);
}

void HOB_HELP_MENU::show_tutorial(const char* language) {
    const std::string path =
        gen_get_common_data_fullpath() + "/help/tutorial_kettricii_intro_" + language + ".pdf";
    hob_call_tool(WOBQ_URL, path.c_str());
}

void HOB_HELP_MENU::tips_tricks_action() {
    m_frame->get_menu()->get_tools_menu()->open_advisor("oa_productivity_table", "Tips and Tricks");
}

void HOB_HELP_MENU::readme_action() {
    const std::string path = gen_get_kettric_path() + "readme.txt";
    if (!FIO_FILE_SYSTEM::exists(path) || !HOB_FRAME_MGR::show_text_file(QString::fromStdString(path)))
        hob_prompt(hob_msg_ohob_error_opening_readme(path.c_str()));
}

void HOB_HELP_MENU::about_kettric_action() {
    hob_call_tool(TOLM_ABOUT_DLG, m_frame, QString::fromStdString(m_frame->get_app_name()));
}

void HOB_HELP_MENU::self_help_action() {
    open_tool(MIV_CLSID_ZARQ_DEFAULT_DOC);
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
