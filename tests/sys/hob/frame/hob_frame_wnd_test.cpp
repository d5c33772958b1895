/*
 * Checks the frame around the documents: titles, menus, toolbars, panes, window places and the
 * keyboard focus. Many tests write a setting first, then build a new main window, show it and look
 * at what it made of the setting. Closing a window writes its state back, so a second window can
 * show whether the first one's state returns. These settings are shared by all the tests, which is
 * why they are cleared beforehand or put back afterwards. The tests of the focus need main to be
 * the active window, since Qt reports a focus widget only for an active one.
 */
#include "frame_test.h"

#include <gix_cfgq.h>
#include <hob_edit_menu.h>
#include <hob_file_menu.h>
#include <hob_menu.h>
#include <hob_view_menu.h>
#include <hob_window_menu.h>
#include <mivq_action_enum.h>
#include <mivq_dock_widget.h>
#include <mivq_tool_bar.h>
#include <QComboBox>
#include <QLineEdit>
#include <QMenuBar>
#include <QStatusBar>
#include <QTest>
#include <zyl_ver.h>

using HOB_FRAME_WND_TEST = FRAME_TEST;

TEST_F(HOB_FRAME_WND_TEST, TitlesStatesAndToolbarsFollowTheKindOfWindow) {
    const std::string product = ver_get_vandrel_product_name();
    HOB_FRAME_INFO* info = get_info(MIV_CLSID_BRE_DEFAULT_DOC);
    // all_toolbars also marks the states that count as a main window, so the same column serves
    // for the checks of set_state() below.
    const struct {
        HOB_FW_STATE_ENUM state;
        std::string name;
        bool all_toolbars;
    } cases[] = {
        {HOB_FW_MAIN, product + " " + info->get_app_name(), true},
        {HOB_FW_ATTACHED, info->get_app_name(), false},
        {HOB_FW_KETTRIC_MAIN, product, true},
        {HOB_FW_KETTRIC_DETACHED, info->get_app_name(), false},
    };
    for (const auto& test : cases) {
        TEST_WND window(info, test.state);
        EXPECT_EQ(window.get_app_name(), test.name);
        EXPECT_EQ(window.get_toolbar("Standard") != nullptr, test.all_toolbars) << test.state;
        EXPECT_EQ(window.is_main_window(), test.all_toolbars);
        // A main window keeps its state, while the others become detached.
        window.set_state(HOB_FW_DETACHED);
        EXPECT_EQ(window.get_state(), test.all_toolbars ? test.state : HOB_FW_DETACHED);
        // The way up is closed as well: a window that did not start as a main window does not turn
        // into one. The doubled negation below says that is_main_window() equals all_toolbars.
        window.set_state(HOB_FW_MAIN);
        EXPECT_NE(window.is_main_window(), !test.all_toolbars);
    }
}

TEST_F(HOB_FRAME_WND_TEST, WindowsAreListedDetachedFirstAndMainLast) {
    TEST_WND* attached = add_tool(false);
    TEST_WND* detached = add_tool(true);
    // The attached window was made first, so this order comes from the kind of window and not from
    // the time it was opened. The search by class below returns the first of this list.
    EXPECT_EQ(main->get_opened_frame_wnd_list(MIV_CLSID_BRE_DEFAULT_DOC),
              QList<HOB_FRAME_WND*>({detached, attached}));
    EXPECT_EQ(hob_get_main_frame_wnd_with_clsid(MIV_CLSID_BRE_DEFAULT_DOC), detached);
    EXPECT_EQ(hob_get_main_frame_wnd_with_clsid(MIV_CLSID_PJM_PROJECT), main.data());
    // The detached window was opened later, but the active one is looked for inside main.
    EXPECT_EQ(main->get_active_window(), attached);
    EXPECT_EQ(attached->get_main_window(), main.data());
}

TEST_F(HOB_FRAME_WND_TEST, DetachingGivesTheWindowItsOwnMenusAndKeys) {
    TEST_WND* tool = add_tool(false);
    const QAction* save = tool->get_menu()->get_file_menu()->get_save_action();
    // An attached tool shares its top-level window with main. Qt treats the same keys on two
    // actions there as ambiguous and triggers neither, so the tool gives up its own.
    EXPECT_TRUE(save->shortcut().isEmpty());
    EXPECT_TRUE(tool->menuBar()->isHidden());
    EXPECT_TRUE(tool->get_menu()->get_window_menu()->get_detach_action()->isEnabled()) << "for scripts";

    tool->detach_window();
    EXPECT_EQ(tool->get_state(), HOB_FW_KETTRIC_DETACHED);
    EXPECT_EQ(save->shortcut(), QKeySequence(QKeySequence::Save));
    EXPECT_EQ(tool->get_menu()->get_edit_menu()->get_replace_action()->shortcut(),
              QKeySequence(QKeySequence::Replace));
    EXPECT_FALSE(tool->menuBar()->isHidden());
    EXPECT_TRUE(tool->get_menu()->get_window_menu()->get_attach_action()->isVisible());

    // Attaching has to undo all that detaching did: the keys go, and the window's own bars are
    // hidden again.
    tool->attach_window();
    EXPECT_EQ(tool->get_state(), HOB_FW_KETTRIC_ATTACHED);
    EXPECT_TRUE(save->shortcut().isEmpty());
    EXPECT_TRUE(tool->statusBar()->isHidden());
}

TEST_F(HOB_FRAME_WND_TEST, UntitledDocumentsHaveANameButNoPath) {
    TEST_WND* tool = add_tool(true);
    ASSERT_TRUE(tool->new_file());
    const std::string name = tool->get_file_name();
    // The name begins with the extension of the tool's files.
    EXPECT_TRUE(name.starts_with("wdk")) << name;
    EXPECT_EQ(tool->get_qstring_filepath(), "");
    EXPECT_EQ(tool->windowTitle().toStdString(), tool->get_app_name() + " - [" + name + "][*]");
    EXPECT_TRUE(tool->open_file("/tmp/a.wdk"));
    EXPECT_EQ(tool->get_qstring_filepath(), "/tmp/a.wdk");
    // Inside main the title is short: the bare file name, without the application's name and the
    // brackets.
    tool->attach_window();
    EXPECT_EQ(tool->windowTitle(), "a.wdk[*]");
    // An open that fails must leave the document that is there, with its path.
    EXPECT_FALSE(tool->open_file(""));
    EXPECT_EQ(tool->get_qstring_filepath(), "/tmp/a.wdk");
}

TEST_F(HOB_FRAME_WND_TEST, PaneActionMakesShowsAndHides) {
    const QAction* action = main->get_menu()->get_view_menu()->get_tcl_console_action();
    // The first call creates the pane, the second hides it and the third shows the same object
    // again, so the pointer taken here stays valid throughout.
    main->tcl_console_action();
    auto* pane = main->findChild<MIVQ_DOCK_WIDGET*>("tcl_console");
    ASSERT_NE(pane, nullptr);
    EXPECT_TRUE(pane->isVisible());
    EXPECT_TRUE(action->isChecked());
    main->tcl_console_action();
    EXPECT_FALSE(pane->isVisible());
    EXPECT_FALSE(action->isChecked());
    main->tcl_console_action();
    EXPECT_TRUE(pane->isVisible());
    main->prj_nav_action();
    EXPECT_EQ(main->get_eco_widget(), nullptr);
}

TEST_F(HOB_FRAME_WND_TEST, MessagesStayBelowLaterPanes) {
    // The message window is opened first and the console after it, yet the console has to be
    // placed above. y grows downwards, and the events are processed so that the layout gives both
    // their positions.
    main->on_message_window_action();
    main->tcl_console_action();
    QCoreApplication::processEvents();
    EXPECT_GT(main->get_message_window()->y(), main->findChild<MIVQ_DOCK_WIDGET*>("tcl_console")->y());
}

TEST_F(HOB_FRAME_WND_TEST, DetachedWindowsOpenInTheSizeOfTheLastOne) {
    // Sizes stored by an earlier test would otherwise take the place of the default of 800 by 600.
    CFGQ_REGISTRY::delete_current_settings();
    const TEST_WND* tool = add_tool(true);
    EXPECT_EQ(tool->parentWidget()->size(), QSize(800, 600));
    tool->parentWidget()->resize(500, 400);
    // Closing is what stores the size, so the next detached window opens with 500 by 400.
    EXPECT_TRUE(tool->parentWidget()->close());
    EXPECT_EQ(add_tool(true)->parentWidget()->size(), QSize(500, 400));
}

TEST_F(HOB_FRAME_WND_TEST, WindowsWithoutTabsOpenInsideTheArea) {
    CFGQ_REGISTRY::delete_current_settings();
    CFGQ_REGISTRY_KEY key(CFGQ_KEY_GENERAL);
    key.set_value(CFGQ_MIVQ_SHOW_MDI_TABS, false);
    // Applies the new setting to the area, which is open already.
    qobject_cast<MIVQ_MDI_AREA*>(main->get_mdi_area())->set_tabs();
    main->resize(1000, 800);
    // A sub window is a child of the viewport, so its geometry and the viewport's rect use the
    // same coordinates.
    const auto is_inside = [this](const QWidget* sub) {
        return main->get_mdi_area()->viewport()->rect().contains(sub->geometry());
    };
    EXPECT_TRUE(is_inside(add_tool(false)->parentWidget()));
    EXPECT_TRUE(is_inside(add_tool(false)->parentWidget()));
    QWidget* detached = add_tool(true)->parentWidget();
    // Used unchanged inside main, this place would end at 300 + 500 = 800, below an area that
    // shares main's 800 pixels with the bars. The size may be taken over, but the position has to
    // be moved.
    detached->setGeometry(300, 300, 600, 500);
    EXPECT_TRUE(detached->close());
    const QWidget* sub = add_tool(false)->parentWidget();
    EXPECT_EQ(sub->size(), QSize(600, 500));
    EXPECT_TRUE(is_inside(sub));
    key.set_value(CFGQ_MIVQ_SHOW_MDI_TABS, true);
}

TEST_F(HOB_FRAME_WND_TEST, PanesComeBackWhereTheyWereAndNowhereElse) {
    CFGQ_REGISTRY_KEY key(CFGQ_KEY_WINDOWS);
    const QString name = main->get_dock_widget_reg_text(MIVQ_DOCK_TCL_CONSOLE, nullptr);
    EXPECT_FALSE(name.contains(' '));
    EXPECT_TRUE(name.endsWith("3"));
    // The stored number is a Qt::DockWidgetArea. 2 is the right side; 0 is no area, 3 is left and
    // right together, 15 is all four and 99 is no valid value. Whatever does not name exactly one
    // area falls back to the bottom.
    const struct {
        int stored;
        Qt::DockWidgetArea area;
    } cases[] = {{2, Qt::RightDockWidgetArea},
                 {0, Qt::BottomDockWidgetArea},
                 {3, Qt::BottomDockWidgetArea},
                 {15, Qt::BottomDockWidgetArea},
                 {99, Qt::BottomDockWidgetArea}};
    for (const auto& test : cases) {
        key.set_value(name + "Area", test.stored);
        key.set_value(name + "Closed", true); // opened by the user all the same
        // Each case has its own window, made after the keys are written, because a pane that
        // exists already would not show where a stored place leads.
        TEST_WND window(get_info(MIV_CLSID_PJM_PROJECT), HOB_FW_KETTRIC_MAIN);
        window.show();
        window.tcl_console_action();
        auto* pane = window.findChild<MIVQ_DOCK_WIDGET*>("tcl_console");
        ASSERT_NE(pane, nullptr);
        EXPECT_EQ(window.dockWidgetArea(pane), test.area) << test.stored;
        EXPECT_TRUE(pane->isVisible());
    }
    TEST_WND window(get_info(MIV_CLSID_PJM_PROJECT), HOB_FW_KETTRIC_MAIN);
    // Written after the window was made but before it is shown, so the values have to be read at
    // the first show. Pinned and not closed means that the pane appears without any action.
    key.set_value(name + "Pinned", true);
    key.set_value(name + "Closed", false);
    window.show();
    EXPECT_NE(window.findChild<MIVQ_DOCK_WIDGET*>("tcl_console"), nullptr) << "reopened with the window";
    // Otherwise main windows of later tests would open the console by themselves.
    key.set_value(name + "Pinned", false);
}

TEST_F(HOB_FRAME_WND_TEST, FloatingPaneComesBackFloating) {
    const auto find_console = [](const TEST_WND& window) {
        return window.findChild<MIVQ_DOCK_WIDGET*>("tcl_console");
    };
    TEST_WND last(get_info(MIV_CLSID_PJM_PROJECT), HOB_FW_KETTRIC_MAIN);
    // The window lives on the stack, so Qt must not delete it when it closes.
    last.setAttribute(Qt::WA_DeleteOnClose, false);
    last.show();
    last.tcl_console_action();
    // Left floating when the window closes, which stores that state for the next one.
    find_console(last)->set_visibility(MIVQ_DOCK_WIDGET::DETACHED);
    ASSERT_TRUE(last.close());

    TEST_WND next(get_info(MIV_CLSID_PJM_PROJECT), HOB_FW_KETTRIC_MAIN);
    next.show();
    ASSERT_NE(find_console(next), nullptr);
    EXPECT_EQ(find_console(next)->get_visibility(), MIVQ_DOCK_WIDGET::DETACHED);
    // The pane is closed and this state saved, so that later windows do not start with a floating
    // console.
    find_console(next)->set_visibility(MIVQ_DOCK_WIDGET::CLOSED);
    next.save_dockable_windows_state();
}

TEST_F(HOB_FRAME_WND_TEST, DamagedLayoutIsNotRestored) {
    // Reports whether the toolbar was visible at the first show, then hides it and closes, which
    // stores a layout without it. The result of a call therefore tells whether the layout of the
    // call before was restored.
    const auto show_and_hide_toolbar = [] {
        TEST_WND window(get_info(MIV_CLSID_PJM_PROJECT), HOB_FW_KETTRIC_MAIN);
        window.setAttribute(Qt::WA_DeleteOnClose, false);
        window.show();
        const bool shown = window.get_toolbar("Standard")->isVisible();
        window.get_toolbar("Standard")->hide();
        EXPECT_TRUE(window.close());
        return shown;
    };
    show_and_hide_toolbar();
    EXPECT_FALSE(show_and_hide_toolbar());
    CFGQ_REGISTRY_KEY key(CFGQ_KEY_WINDOWS);
    const QString name = main->get_reg_key_text() + "State";
    QByteArray state = key.value(name).toByteArray();
    // Turns over one byte in the middle. The length stays the same, so the damage can be noticed
    // only by checking the content. The layout is then dropped as a whole, and the toolbar is
    // visible again by default.
    state[state.size() / 2] = static_cast<char>(~state[state.size() / 2]);
    key.set_value(name, state);
    EXPECT_TRUE(show_and_hide_toolbar());
    // The last call has stored a layout with the hidden toolbar again, which later windows must
    // not restore.
    key.set_value(name, QByteArray());
}

TEST_F(HOB_FRAME_WND_TEST, WindowFillsAScreenThatItsStoredPlaceDoesNotFit) {
    CFGQ_REGISTRY_KEY key(CFGQ_KEY_WINDOWS);
    const QString name = main->get_reg_key_text() + "Geometry";
    for (const bool fits : {true, false}) {
        // The text is not in the format that saveGeometry() writes, so restoring it fails and the
        // window has to be maximized instead.
        key.set_value(name, fits ? main->saveGeometry() : QByteArray("refused"));
        TEST_WND window(get_info(MIV_CLSID_PJM_PROJECT), HOB_FW_KETTRIC_MAIN);
        window.show();
        EXPECT_EQ(window.isMaximized(), !fits);
    }
    key.set_value(name, main->saveGeometry());
}

TEST_F(HOB_FRAME_WND_TEST, CustomisedToolbarReplacesItsBoxes) {
    // Six names give four actions: a separator may repeat, the one Save action can be in the bar
    // just once, and the unknown name yields nothing.
    CFGQ_REGISTRY_KEY(CFGQ_KEY_TOOLBARS)
        .set_value(main->get_toolbar_reg_text("Standard"),
                   QStringList{"MIVQ_SELF_HELP_COMBOBOX_ACTION", "MIVQ_SEPARATOR_ACTION", "MIVQ_SAVE_ACTION",
                               "MIVQ_SEPARATOR_ACTION", "MIVQ_SAVE_ACTION", "MIVQ_NO_SUCH_ACTION"});
    TEST_WND window(get_info(MIV_CLSID_PJM_PROJECT), HOB_FW_KETTRIC_MAIN);
    window.show();
    MIVQ_TOOL_BAR* bar = window.get_toolbar("Standard");
    EXPECT_EQ(bar->actions().size(), 4);
    ASSERT_NE(window.get_sq2_self_help(), nullptr);
    EXPECT_TRUE(window.get_sq2_self_help()->isVisible());
    // The self help box is the only one left, as the stored list does not name the box for the
    // revisions.
    EXPECT_EQ(window.findChildren<QComboBox*>().size(), 1);
    window.update_toolbar("Standard", {"MIVQ_SAVE_ACTION"});
    EXPECT_EQ(bar->actions().size(), 4) << "the user's own buttons stay";
    CFGQ_REGISTRY_KEY(CFGQ_KEY_TOOLBARS).set_value(main->get_toolbar_reg_text("Standard"), QStringList());
}

// A tool that is the main window itself opens and drops some of this before it is first shown.
TEST_F(HOB_FRAME_WND_TEST, FirstShowKeepsWhatTheToolMadeOfItsWindow) {
    CFGQ_REGISTRY_KEY key(CFGQ_KEY_WINDOWS);
    for (const bool was_open : {false, true}) {
        TEST_WND window(get_info(MIV_CLSID_BRE_DEFAULT_DOC), HOB_FW_MAIN);
        // The value decides whether the first show would open the message window by itself. It
        // must neither open it anew when true nor close what the tool has opened when false.
        key.set_value(window.get_dock_widget_reg_text(MIVQ_DOCK_MESSAGE_WINDOW, nullptr) + "Pinned",
                      was_open);
        window.on_message_window_action();
        window.delete_toolbar("Standard");
        window.show();
        EXPECT_TRUE(window.get_message_window()->isVisible()) << was_open;
        EXPECT_EQ(window.get_toolbar("Standard"), nullptr);
        // Has no result to check: it just has to cope with a box that no longer exists.
        window.populate_sq2_revision_impl({"one"}, "one"); // its box went with the toolbar
    }
}

TEST_F(HOB_FRAME_WND_TEST, ChangedPreferencesTurnTabsIntoWindows) {
    const QWidget* sub = add_tool(false)->parentWidget();
    // The message carries the address of this list as a number, so the list has to live until the
    // call returns.
    const std::vector<int> kinds{0};
    const auto tell = [&](bool tabs) {
        CFGQ_REGISTRY_KEY(CFGQ_KEY_GENERAL).set_value(CFGQ_MIVQ_SHOW_MDI_TABS, tabs);
        EXPECT_TRUE(main->ntfq_msg_velq_updated(reinterpret_cast<std::uintptr_t>(&kinds), true));
    };
    tell(false);
    EXPECT_EQ(main->get_mdi_area()->viewMode(), QMdiArea::SubWindowView);
    EXPECT_GT(sub->width(), main->width() / 2) << "large enough to work in";
    EXPECT_LT(sub->width(), main->width());
    tell(true);
    EXPECT_EQ(main->get_mdi_area()->viewMode(), QMdiArea::TabbedView);
    // With 0 there is no list to look into, and the message still has to be handled.
    EXPECT_TRUE(main->ntfq_msg_velq_updated(0, true));
}

TEST_F(HOB_FRAME_WND_TEST, WhatGoesLeavesTheKeyboardToTheDocument) {
    main->activateWindow();
    ASSERT_TRUE(QTest::qWaitForWindowActive(main));
    TEST_WND* tool = add_tool(false);
    auto* document = new QLineEdit;
    // The tool takes ownership, so the document is not deleted here.
    tool->setCentralWidget(document);
    settle();
    // The panel is placed once in main and once in the tool; in both cases the keyboard has to end
    // in the tool's document.
    for (HOB_FRAME_WND* window : {main.data(), tool}) {
        QWidget panel(window);
        QLineEdit field(&panel);
        // The next field in the tab order, where Qt would put the focus by itself when the first
        // one is disabled.
        QLineEdit next(&panel);
        panel.show();
        // Gives the field the focus, applies the change and returns the widget that has the focus
        // then.
        const auto lose = [&](auto&& change) {
            field.setFocus();
            change();
            return QApplication::focusWidget();
        };
        EXPECT_EQ(lose([&] { field.setEnabled(false); }), document);
        field.setEnabled(true);
        EXPECT_EQ(lose([&] { panel.hide(); }), document);
        panel.show();
        // The panel disappears while another window is active. When main becomes active again, Qt
        // would turn to the field that had the focus last, which is hidden by now.
        EXPECT_EQ(lose([&] {
                      QWidget dialog;
                      dialog.show();
                      dialog.activateWindow();
                      ASSERT_TRUE(QTest::qWaitForWindowActive(&dialog));
                      panel.hide();
                      main->activateWindow();
                      ASSERT_TRUE(QTest::qWaitForWindowActive(main));
                  }),
                  document)
            << "while a dialog has it";
        panel.show();
        // The bar remembers the field and hands the focus back to it on leaving, even though it
        // has been hidden meanwhile.
        EXPECT_EQ(lose([&] {
                      main->menuBar()->setFocus(Qt::MenuBarFocusReason);
                      panel.hide();
                      field.setFocus(Qt::MenuBarFocusReason); // as the menu bar does
                  }),
                  document)
            << "while a menu has it";
        panel.show();
        // Here the remembered widget is deleted while the bar has the focus, so Escape finds
        // nothing to return to.
        EXPECT_EQ(lose([&] {
                      auto text = std::make_unique<QLineEdit>(&panel);
                      text->show();
                      text->setFocus();
                      main->menuBar()->setFocus(Qt::MenuBarFocusReason);
                      text.reset();
                      QTest::keyClick(main->menuBar(), Qt::Key_Escape);
                      settle();
                  }),
                  document)
            << "a text that ends when a menu takes it";
        // Moving on with Tab is no loss, so the focus has to stay on the next field and not jump
        // to the document.
        EXPECT_EQ(lose([&] { QTest::keyClick(&field, Qt::Key_Tab); }), &next) << "the user's own step";
    }
}

TEST_F(HOB_FRAME_WND_TEST, DocumentsComeBackWithTheKeyboardWhereItWas) {
    main->activateWindow();
    ASSERT_TRUE(QTest::qWaitForWindowActive(main));
    TEST_WND* other = add_tool(false);
    TEST_WND* tool = add_tool(false);
    auto* document = new QWidget;
    auto* field = new QLineEdit(document);
    // A second field, so that a wrong choice among the controls is possible at all.
    new QLineEdit(document);
    tool->setCentralWidget(document);
    settle();
    const auto leave_and_return = [&] {
        // Shows the other tab and then the tool again, with time after each step for the focus to
        // settle.
        for (const HOB_FRAME_WND* shown : {other, tool}) {
            main->get_mdi_area()->setActiveSubWindow(qobject_cast<QMdiSubWindow*>(shown->parentWidget()));
            settle();
        }
    };
    field->setFocus();
    leave_and_return();
    EXPECT_EQ(QApplication::focusWidget(), field);

    // A text that ends itself as soon as it loses the focus, like an editor opened inside a table
    // cell. deleteLater() waits for the event loop, so the object survives the event it is
    // handling.
    struct CELL_TEXT : QLineEdit {
        using QLineEdit::QLineEdit;
        void focusOutEvent(QFocusEvent*) override {
            deleteLater();
            hide();
        }
    };
    const auto type = [&] {
        auto* text = new CELL_TEXT(document);
        text->show();
        text->setFocus();
    };
    type();
    // Imitates a click beside the controls: the sub window takes the focus and the text ends.
    tool->parentWidget()->setFocus(Qt::MouseFocusReason);
    settle();
    EXPECT_EQ(QApplication::focusWidget(), document) << "a click beside all controls ended a text";
    // The text that had the keyboard is gone on the way back. The focus must go to the document
    // and not to the field that was remembered in the earlier round.
    type();
    leave_and_return();
    EXPECT_EQ(QApplication::focusWidget(), document) << "a click on another tab ended a text";
}

// Qt gives the bar the keys of all its entries, also of those that serve one widget.
TEST_F(HOB_FRAME_WND_TEST, KeysInTheMenuBarOnlyMoveThere) {
    main->activateWindow();
    ASSERT_TRUE(QTest::qWaitForWindowActive(main));
    QMenu* menu = main->menuBar()->addMenu("&Own");
    int chosen = 0;
    // Both entries are bound to a widget. A bare Delete must not trigger its entry from the bar,
    // where plain keys move the selection, so chosen stays 0; Ctrl+J still works and makes it 1.
    for (const QKeySequence& key : {QKeySequence(Qt::Key_Delete), QKeySequence(Qt::CTRL | Qt::Key_J)}) {
        QAction* entry = menu->addAction("entry", [&] { ++chosen; });
        entry->setShortcut(key);
        entry->setShortcutContext(Qt::WidgetShortcut);
    }
    main->menuBar()->setFocus(Qt::MenuBarFocusReason);
    QTest::keyClick(main->menuBar(), Qt::Key_Delete);
    EXPECT_EQ(chosen, 0);
    QTest::keyClick(main->menuBar(), Qt::Key_J, Qt::ControlModifier);
    EXPECT_EQ(chosen, 1);
}
