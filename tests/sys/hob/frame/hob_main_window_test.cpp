/*
 * Checks that the main window's menus pass commands to the right tool window. add_editor() places
 * editors in the MDI area; the tests then change the actions in an editor's own menus and look at
 * what the main window's actions show and do. One test follows the active editor through undo,
 * save, added menu entries and a switch to another editor. The other runs a Tcl script while the
 * tab in front changes, and the script must stay with the tab it started on.
 */
#include "frame_test.h"

#include <hob_edit_menu.h>
#include <hob_file_menu.h>
#include <hob_menu.h>
#include <hob_project_menu.h>
#include <hob_window_menu.h>
#include <QLineEdit>
#include <QStatusBar>
#include <QTabBar>
#include <QTest>
#include <zyl_ztcl.h>

namespace {

// A tool window that can undo.
class EDITOR_WND : public TEST_WND {
public:
    using TEST_WND::TEST_WND;
    void on_undo_action() override { ++undone; }

    int undone = 0;
};

EDITOR_WND* add_editor(HOB_FRAME_WND* main) {
    auto* tool = new EDITOR_WND(main->get_frame_info(QStringLiteral("a.wdk")), HOB_FW_KETTRIC_ATTACHED);
    auto* sub = new HOB_MDI_SUB_WND;
    // The sub-window becomes the editor's parent and the MDI area takes the sub-window, so the
    // tests never delete an editor themselves.
    sub->setWidget(tool);
    main->get_mdi_area()->addSubWindow(sub);
    tool->attach_window();
    sub->show();
    return tool;
}

} // namespace

TEST(HOB_MAIN_WINDOW, MenusServeTheActiveToolWindow) {
    HOB_FRAME_WND* main = hob_get_app()->get_frame_wnd_mgr()->create_main(MIV_CLSID_PJM_PROJECT);
    ASSERT_NE(main, nullptr);
    hob_get_app()->set_main_window(main);
    main->show();
    QAction* undo = main->get_menu()->get_edit_menu()->get_undo_action();
    QAction* save = main->get_menu()->get_file_menu()->get_save_action();
    EXPECT_FALSE(undo->isEnabled() || save->isEnabled()) << "there is nothing to save";

    EDITOR_WND* first = add_editor(main);
    EDITOR_WND* second = add_editor(main);
    // Only the tool's own actions are enabled; the main window's undo and save must follow. The
    // second editor is active because it was added last.
    for (QAction* action : {second->get_menu()->get_edit_menu()->get_undo_action(),
                            second->get_menu()->get_file_menu()->get_save_action()}) {
        action->setVisible(true);
        action->setEnabled(true);
    }
    EXPECT_TRUE(undo->isEnabled());
    undo->trigger();
    EXPECT_EQ(second->undone, 1);
    second->open_file("/tmp/b.wdk");
    save->trigger();
    EXPECT_EQ(second->saved, QStringList({"/tmp/b.wdk"}));

    HOB_FILE_MENU* tool_menu = second->get_menu()->get_file_menu();
    QAction own("Export", nullptr);
    // The separator goes in before own, so the order is Save As, separator, own, and own ends two
    // places after Save As. With the submenu that makes the three extra entries expected below.
    tool_menu->insert_action_after(tool_menu->get_save_as_action(), &own);
    tool_menu->insertSeparator(&own);
    const QAction* own_menu = tool_menu->addMenu("Formats")->menuAction();
    HOB_FILE_MENU* menu = main->get_menu()->get_file_menu();
    const qsizetype count = menu->actions().size();
    // Opening the menu twice must not add the tool's entries a second time.
    for (int i = 0; i < 2; ++i) {
        emit menu->aboutToShow();
        EXPECT_EQ(menu->actions().size(), count + 3);
        EXPECT_EQ(menu->actions().last(), own_menu);
        EXPECT_EQ(menu->actions().indexOf(&own), menu->actions().indexOf(menu->get_save_as_action()) + 2);
    }

    HOB_PROJECT_MENU* project_menu = main->get_menu()->get_project_menu();
    second->get_menu()->get_project_menu()->get_add_cur_file_action()->setVisible(true);
    emit project_menu->aboutToShow();
    EXPECT_TRUE(project_menu->get_add_cur_file_action()->isVisible());

    // No menu was opened for it, as when a script detaches the window.
    EXPECT_TRUE(main->get_menu()->get_window_menu()->get_detach_action()->isEnabled());

    // Beside a maximized window that is modified, Qt marks the main window, too.
    main->get_mdi_area()->setViewMode(QMdiArea::SubWindowView);
    second->parentWidget()->showMaximized();
    second->setWindowModified(true);
    EXPECT_TRUE(main->save_modified(true));
    EXPECT_EQ(main->windowTitle().count("[*]"), 1) << main->windowTitle().toStdString();
    second->setWindowModified(false);

    first->activate_window();
    emit project_menu->aboutToShow();
    EXPECT_FALSE(project_menu->get_add_cur_file_action()->isVisible());
    EXPECT_FALSE(undo->isEnabled());
    EXPECT_FALSE(save->isEnabled());
    // The file menu was not opened again, so switching editors alone must have taken the tool's
    // entries out.
    EXPECT_EQ(menu->actions().size(), count);
    delete main;
    hob_get_app()->set_main_window(nullptr);
}

// The main window's menus serve the tab in front, which may be the user's.
TEST(HOB_MAIN_WINDOW, ScriptsActOnTheirOwnTab) {
    HOB_FRAME_WND* main = hob_get_app()->get_frame_wnd_mgr()->create_main(MIV_CLSID_PJM_PROJECT);
    ASSERT_NE(main, nullptr);
    hob_get_app()->set_main_window(main);
    main->show();
    ASSERT_EQ(ztcl_package_require(ztcl_get_interpreter(), "hob"), TCL_OK);
    EDITOR_WND* editors[] = {add_editor(main), add_editor(main)};
    const auto enable_undo = [&](int editor, bool is_enabled) {
        QAction* undo = editors[editor]->get_menu()->get_edit_menu()->get_undo_action();
        undo->setVisible(true);
        undo->setEnabled(is_enabled);
    };
    const auto undo = [](const std::string& pause) {
        const std::string script = pause + "execute_menu_item &Undo";
        return ztcl_tcl_eval(ztcl_get_interpreter(), script.c_str());
    };
    auto* console = new QLineEdit(main->statusBar());
    main->statusBar()->addWidget(console);
    auto* tabs = main->get_mdi_area()->findChild<QTabBar*>(QString(), Qt::FindDirectChildrenOnly);
    ASSERT_NE(tabs, nullptr);
    const auto click_tab = [&](int editor) {
        // The focus stays outside both editors, so the click on the tab has to decide which one a
        // script serves.
        console->setFocus();
        QTest::mouseClick(tabs, Qt::LeftButton, {}, tabs->tabRect(editor).center());
        console->setFocus();
    };
    enable_undo(0, true);
    enable_undo(1, true);
    click_tab(1);
    click_tab(0);
    EXPECT_EQ(undo(""), TCL_OK);
    EXPECT_EQ(editors[0]->undone, 1) << "the tab that was clicked";
    // Editor 1 can still undo, so a script that followed the tab in front would succeed; it must
    // fail because its own editor 0 cannot.
    enable_undo(0, false);
    // The click waits until events are processed, which the script's update does, so the tab
    // changes between the script's start and its menu command.
    QTimer::singleShot(0, main, [&] { click_tab(1); });
    EXPECT_EQ(undo("after 5; update; "), TCL_ERROR);
    EXPECT_EQ(editors[1]->undone, 0) << "the user's tab";
    delete main;
    hob_get_app()->set_main_window(nullptr);
}
