/*
 * Checks the recent files and projects of the File menu. open_menu() stores a list in the settings
 * before it builds the menu, since the menu reads it from there, and get_stored() shows what the
 * menu wrote back. The tests compare labels and visibility with the settings, then the stored
 * order after updates, and finally what happens to a project entry when opening it is cancelled,
 * fails or succeeds.
 */
#include "../frame_test.h"

#include <fstream>
#include <gix_cfgq.h>
#include <hob_file_menu.h>
#include <kyo_proj.h>
#include <QDir>
#include <QTemporaryDir>
#include <zyl_gen.h>

namespace {

// A File menu that reads its recent lists from settings made by the test.
class HOB_FILE_MENU_TEST : public FRAME_TEST {
protected:
    // The menu goes before the base class deletes main, the window it was made for.
    void TearDown() override {
        m_menu.reset();
        CFGQ_REGISTRY::delete_current_settings();
        FRAME_TEST::TearDown();
    }

    static QString get_name(const char* list) {
        return QString::fromStdString(gen_get_module_filename()) + list;
    }

    static QStringList get_stored(const char* list) {
        return CFGQ_REGISTRY_KEY(CFGQ_KEY_WINDOWS).value(get_name(list)).toStringList();
    }

    // The reference holds until the next open_menu() or TearDown(), which destroy the menu.
    HOB_FILE_MENU& open_menu(const char* list, const QStringList& stored) {
        CFGQ_REGISTRY_KEY(CFGQ_KEY_WINDOWS).set_value(get_name(list), stored);
        m_menu = std::make_unique<HOB_FILE_MENU>(main, main->get_frame_info());
        m_menu->about_to_show();
        return *m_menu;
    }

    static QStringList get_shown(const QList<QAction*>& actions) {
        QStringList texts;
        for (const QAction* action : actions)
            if (action->isVisible()) texts.append(action->text());
        return texts;
    }

    QTemporaryDir m_directory;

private:
    std::unique_ptr<HOB_FILE_MENU> m_menu;
};

} // namespace

TEST_F(HOB_FILE_MENU_TEST, RecentFilesShowAsTheSettingsSay) {
    const QStringList twelve{"/1", "/2", "/3", "/4", "/5", "/6", "/7", "/8", "/9", "/10", "/11", "/12"};
    // The first case drops A.V, which differs from a.v only in case, and the blank name. It
    // doubles the ampersand, as Qt would take a single one for a shortcut mark. A count of 0 shows
    // five files.
    const struct {
        QStringList stored;
        int count;
        bool cascade;
        QStringList shown;
    } cases[] = {
        {{"a.v", "A.V", " ", "R&D/ b.v"}, 5, true, {"&1 a.v", "&2 R&&D/ b.v"}},
        {{"a%1.v"}, 5, false, {"&1 a%1.v"}},
        {twelve, 0, true, {"&1 /1", "&2 /2", "&3 /3", "&4 /4", "&5 /5"}},
        {twelve, 2, false, {"&1 /1", "&2 /2"}},
        {twelve, 9, true, {"&1 /1", "&2 /2", "&3 /3", "&4 /4", "&5 /5", "&6 /6", "&7 /7", "&8 /8", "&9 /9"}},
        {{}, 5, false, {}},
    };
    for (const auto& test : cases) {
        CFGQ_REGISTRY_KEY key(CFGQ_KEY_GENERAL);
        key.set_value(CFGQ_MIVQ_NUMBER_MRU_LISTS, test.count);
        key.set_value(CFGQ_MIVQ_CASCADE_MRU_MENUS, test.cascade);
        const HOB_FILE_MENU& menu = open_menu(CFGQ_MIVQ_MRU_FILES, test.stored);
        const QAction* entry = menu.get_file_menu()->menuAction();
        EXPECT_EQ(get_shown(menu.get_file_menu()->actions()), test.cascade ? test.shown : QStringList());
        EXPECT_EQ(get_shown(menu.get_file_actions()), test.cascade ? QStringList() : test.shown);
        // The submenu entry stays visible but disabled for an empty list, even when the files
        // would stand in the menu itself.
        EXPECT_EQ(entry->isVisible(), test.cascade || test.stored.isEmpty());
        EXPECT_EQ(entry->isEnabled(), test.cascade && !test.stored.isEmpty());
    }
}

TEST_F(HOB_FILE_MENU_TEST, AllWindowsShareTheRecentFiles) {
    HOB_FILE_MENU& menu = open_menu(CFGQ_MIVQ_MRU_FILES, {"/a.v", "/gone.wdk", "/c.v"});
    HOB_FILE_MENU other(main, main->get_frame_info());
    menu.update_mru("/c.v", true, true);
    EXPECT_EQ(get_stored(CFGQ_MIVQ_MRU_FILES), QStringList({"/c.v", "/a.v", "/gone.wdk"}));

    // A file that cannot be opened is dropped, and no other window brings it back.
    answer(true);
    // After the update above the list is /c.v, /a.v, /gone.wdk, so index 2 is the missing file.
    menu.get_file_actions()[2]->trigger();
    other.update_mru("/A.v", true, true);
    EXPECT_EQ(get_stored(CFGQ_MIVQ_MRU_FILES), QStringList({"/A.v", "/c.v", "/a.v"}));

    // Another program that is open has a list of its own.
    CFGQ_REGISTRY_KEY(CFGQ_KEY_WINDOWS).set_value(get_name(CFGQ_MIVQ_MRU_FILES), QStringList("/theirs.v"));
    // The new name goes before what the settings hold now, not before the list this menu stored
    // earlier.
    menu.update_mru("/ours.v", true, true);
    EXPECT_EQ(get_stored(CFGQ_MIVQ_MRU_FILES), QStringList({"/ours.v", "/theirs.v"}));

    // The names 0 to 100 are 101 entries. The list keeps 100 of them, from "100" at the front to
    // "1", and drops "0" with all older names.
    for (int i = 0; i < 101; ++i)
        menu.update_mru(QString::number(i), true, true);
    EXPECT_EQ(get_stored(CFGQ_MIVQ_MRU_FILES).size(), 100);
    EXPECT_EQ(get_stored(CFGQ_MIVQ_MRU_FILES).last(), "1");
}

TEST_F(HOB_FILE_MENU_TEST, ProjectLeavesTheListOnlyWithItsFile) {
    const QString old_directory = QDir::currentPath();
    const QString path = m_directory.filePath("design.kpf");
    ASSERT_EQ(PROJ_PROJECT::create(path.toStdString(), "one", true), PROJ_SUCCESS);
    TEST_WND* tool = add_tool(true);
    tool->open_file(m_directory.filePath("a.wdk"));
    tool->setWindowModified(true);
    const HOB_FILE_MENU& menu = open_menu(CFGQ_MIVQ_MRU_PROJECTS, {path, "/gone.kpf"});
    answer(false); // cancels saving
    menu.get_project_menu()->actions()[0]->trigger();
    EXPECT_EQ(asked, 1);
    EXPECT_EQ(PROJ_PROJECT::get_current(), nullptr);
    EXPECT_EQ(get_stored(CFGQ_MIVQ_MRU_PROJECTS).size(), 2);
    // Otherwise the modified tool would bring up the question about saving again.
    tool->setWindowModified(false);

    answer(true);
    menu.get_project_menu()->actions()[1]->trigger();
    EXPECT_EQ(get_stored(CFGQ_MIVQ_MRU_PROJECTS), QStringList(path));
    menu.get_project_menu()->actions()[0]->trigger();
    EXPECT_NE(PROJ_PROJECT::get_current(), nullptr);
    EXPECT_TRUE(proj_dyn_impl_close_project());
    QDir::setCurrent(old_directory);
}
