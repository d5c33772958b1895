#include "../frame_test.h"

#include <hob_menu.h>
#include <hob_window_menu.h>
#include <QLineEdit>

namespace {

class HOB_WINDOW_MENU_TEST : public FRAME_TEST {
protected:
    TEST_WND* open(const QString& path, bool detached = false) {
        TEST_WND* tool = add_tool(detached);
        tool->open_file(path);
        main->update_mru_window(tool);
        return tool;
    }

    static HOB_WINDOW_MENU* get_menu(const HOB_FRAME_WND* window) {
        return window->get_menu()->get_window_menu();
    }

    // The windows listed, the checked one marked.
    static QStringList get_list(const HOB_FRAME_WND* window) {
        HOB_WINDOW_MENU* menu = get_menu(window);
        menu->about_to_show();
        QStringList texts;
        const QList<QAction*> entries = menu->get_open_window_action_list() << menu->get_main_window_action();
        for (const QAction* action : entries)
            if (action->isVisible()) texts.append((action->isChecked() ? "*" : "") + action->text());
        return texts;
    }
};

} // namespace

TEST_F(HOB_WINDOW_MENU_TEST, ListsWindowsByTheirTitles) {
    EXPECT_EQ(get_list(main), QStringList("*&1 Kettric II"));
    TEST_WND* first = open("/w/R&D.wdk");
    for (int i = 2; i <= 10; ++i)
        open(QString("/w/%1.wdk").arg(i));
    first->setWindowModified(true);
    // The list has room for eight; a window beyond them takes the last place when it is used.
    EXPECT_EQ(get_list(main), QStringList({"&2 R&&D.wdk", "&3 2.wdk", "&4 3.wdk", "&5 4.wdk", "&6 5.wdk",
                                           "&7 6.wdk", "&8 7.wdk", "*&9 10.wdk", "&1 Kettric II"}));
    EXPECT_TRUE(get_menu(main)->get_more_windows_action()->isVisible());
    first->setWindowModified(false);

    get_menu(main)->get_open_window_action_list()[1]->trigger();
    EXPECT_EQ(main->get_active_window()->get_qstring_filepath(), "/w/2.wdk");
    EXPECT_EQ(get_list(main).filter("*"), QStringList("*&3 2.wdk"));

    // Nobody tells the menu when a window is destroyed.
    delete first->parentWidget();
    get_menu(main)->get_open_window_action_list()[0]->trigger();
    EXPECT_EQ(get_list(main).size(), 9);
    EXPECT_FALSE(get_list(main).contains("&2 R&&D.wdk"));
}

TEST_F(HOB_WINDOW_MENU_TEST, WindowLeavesTheMainWindowAndComesBack) {
    TEST_WND* other = open("/w/a.wdk");
    TEST_WND* tool = open("/w/b.wdk");
    tool->setCentralWidget(new QLineEdit);
    QWidget* sub = tool->parentWidget();
    sub->showMaximized();
    get_menu(main)->about_to_show();
    ASSERT_TRUE(get_menu(main)->get_detach_action()->isEnabled());
    get_menu(main)->get_detach_action()->trigger();
    EXPECT_TRUE(tool->get_detached() && tool->isVisible() && sub->isWindow());
    EXPECT_FALSE(sub->isMaximized());
    EXPECT_TRUE(other->parentWidget()->isMaximized());
    EXPECT_GE(sub->width(), 300);
    EXPECT_GE(sub->height(), 300);
    EXPECT_EQ(main->get_detached_list()->size(), 1);
    EXPECT_EQ(get_list(tool).value(0), "*&2 Wendrak II Logic Analyzer - [b.wdk]");

    ASSERT_TRUE(get_menu(tool)->get_attach_action()->isVisible());
    get_menu(tool)->get_attach_action()->trigger();
    EXPECT_FALSE(tool->get_detached() || sub->isWindow());
    EXPECT_TRUE(tool->isVisible());
    EXPECT_TRUE(main->get_detached_list()->isEmpty());
    EXPECT_EQ(main->get_active_window(), tool);
    settle();
    EXPECT_EQ(main->focusWidget(), tool->centralWidget());

    EXPECT_EQ(get_list(main).filter("*"), QStringList("*&3 b.wdk"));
    get_menu(main)->detach_action();
    get_menu(main)->detach_action();
    EXPECT_EQ(get_list(main).filter("*"), QStringList("*&1 Kettric II"));
}

// The menu belongs to a window that goes. Scripts choose the entry without opening the menu.
TEST_F(HOB_WINDOW_MENU_TEST, CloseAllWorksFromADetachedWindow) {
    const QPointer<TEST_WND> first = open("/w/a.wdk", true);
    const QPointer<TEST_WND> second = open("/w/b.wdk", true);
    EXPECT_TRUE(get_menu(main)->get_close_all_action()->isEnabled());
    get_menu(first)->close_all_action();
    QCoreApplication::sendPostedEvents(nullptr, QEvent::DeferredDelete);
    EXPECT_FALSE(first || second);
    EXPECT_FALSE(get_menu(main)->get_close_all_action()->isEnabled());
}

TEST_F(HOB_WINDOW_MENU_TEST, WindowKeepsItsTitleBesideAMaximizedOne) {
    main->get_mdi_area()->setViewMode(QMdiArea::SubWindowView);
    QWidget* other = add_tool(false)->parentWidget();
    TEST_WND* tool = add_tool(false);
    tool->open_file("/tmp/a.wdk");
    get_menu(main)->detach_action();
    other->showMaximized();
    get_menu(tool)->attach_action();
    EXPECT_EQ(tool->parentWidget()->windowTitle(), "a.wdk[*]");
    tool->open_file("/tmp/b.wdk");
    EXPECT_EQ(tool->parentWidget()->windowTitle(), "b.wdk[*]");
}
