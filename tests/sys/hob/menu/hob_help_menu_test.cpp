/*
 * Drives the help menu of a main window, once for the order of the searched words in the settings
 * and once for the read-me file opening in a frame of its own.
 */
#include "../text_editor_test.h"

#include <gix_cfgq.h>
#include <hob_help_menu.h>
#include <hob_menu.h>
#include <mivq_action_enum.h>
#include <QComboBox>

using HOB_HELP_MENU_TEST = TEXT_EDITOR_TEST;

// The self-help window reads from the settings what it is to look for.
TEST_F(HOB_HELP_MENU_TEST, SearchedWordsAreKeptNewestFirst) {
    install_tool("hlz_hlzq");
    main->create_toolbar("Search", {"MIVQ_SELF_HELP_COMBOBOX_ACTION"});
    QComboBox* box = main->get_sq2_self_help();
    ASSERT_NE(box, nullptr);
    HOB_HELP_MENU* menu = main->get_menu()->get_help_menu();
    // The words grow from the front: "clock", then "pin", then "Clock", which counts as another
    // word because case matters. The second "clock" moves to the front instead of standing twice,
    // and the empty text adds nothing.
    for (const char* text : {"clock", "pin", "Clock", "clock", ""}) {
        box->setEditText(text);
        menu->self_help_action();
        settle();
    }
    const CFGQ_REGISTRY_KEY key(CFGQ_KEY_SELF_HELP);
    QStringList words;
    for (const char* id : CFGQ_HLZQ_KEYWORD_ID)
        if (key.contains(id)) words.append(key.value(id).toString());
    EXPECT_EQ(words, QStringList({"clock", "Clock", "pin"}));
    main->close_all_windows(FIO_CLSID_NULL);
    settle();
    CFGQ_REGISTRY::delete_current_settings();
}

TEST_F(HOB_HELP_MENU_TEST, ReadmeFileIsThere) {
    main->get_menu()->get_help_menu()->readme_action();
    settle();
    const auto windows = HOB_FRAME_MGR::get_frame_mgr()->get_opened_frame_wnd_list(std::string("pov_tedq"));
    ASSERT_EQ(windows.size(), 1);
    EXPECT_TRUE(windows.front()->get_qstring_filepath().endsWith("/readme.txt"));
}
