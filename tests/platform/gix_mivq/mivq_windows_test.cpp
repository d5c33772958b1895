/*
 * Exercises the main window with its panes and document tabs, the fitting of windows to the
 * screen, the wheel over input boxes and the common look of the program. Panes come from the
 * window's dock manager by number and are driven through their title bar buttons, after which
 * their state, size and focus are compared. Layout and focus changes arrive partly by events, so
 * the tests process events or wait before they look. The last two tests call init_instance(),
 * which sets up behaviour for the whole application.
 */
#include <gtest/gtest.h>
#include <mivq_app.h>
#include <mivq_dock_mgr.h>
#include <mivq_dock_widget.h>
#include <mivq_fit_window.h>
#include <mivq_main_window.h>
#include <mivq_mdi_area.h>
#include <QAbstractItemView>
#include <QApplication>
#include <QComboBox>
#include <QDialogButtonBox>
#include <QLabel>
#include <QLineEdit>
#include <QMdiSubWindow>
#include <QProxyStyle>
#include <QPushButton>
#include <QScreen>
#include <QScrollArea>
#include <QScrollBar>
#include <QSpinBox>
#include <QTabBar>
#include <QTest>
#include <QtTest/qtestspontaneevent.h>
#include <QVBoxLayout>
#include <QWheelEvent>

// As in KDE's plug-in.
class KHintsSettings : public QObject {
    Q_OBJECT
};

namespace {

// Makes create_mdi_area public, since the tests decide themselves when the area comes into being.
class WINDOW : public MIVQ_MAIN_WINDOW {
public:
    using MIVQ_MAIN_WINDOW::create_mdi_area;
};

// Returns null for a number that has no pane, and leaves the window untouched then.
MIVQ_DOCK_WIDGET* add_pane(WINDOW& window, int number) {
    MIVQ_DOCK_WIDGET* pane = window.get_dock_mgr()->create_dock_widget(number, &window);
    if (pane) window.addDockWidget(Qt::BottomDockWidgetArea, pane);
    return pane;
}

} // namespace

TEST(MIVQ_WINDOWS, OnlyMessagesAndConsoleHavePanes) {
    WINDOW window;
    // Walks through the whole range of numbers: just two of them give a pane, the rest must give
    // null.
    for (int number = MIVQ_DOCK_MESSAGE_WINDOW; number <= MIVQ_DOCK_OTHER; ++number) {
        const MIVQ_DOCK_WIDGET* pane = window.get_dock_mgr()->create_dock_widget(number, &window);
        EXPECT_EQ(pane != nullptr, number == MIVQ_DOCK_MESSAGE_WINDOW || number == MIVQ_DOCK_TCL_CONSOLE)
            << number;
        if (pane) {
            // Qt's saveState() and restoreState() find dock widgets by their object name, so a
            // pane needs one.
            EXPECT_FALSE(pane->objectName().isEmpty());
        }
    }
}

TEST(MIVQ_WINDOWS, WindowOfALargerScreenFitsIntoThisOne) {
    QWidget window;
    const QRect screen = window.screen()->availableGeometry();
    // Starts at the centre and is twice as large as the screen, so both place and size have to be
    // corrected.
    window.setGeometry(QRect(screen.center(), screen.size() * 2));
    window.show();
    mivq_fit_window(&window, window.size());
    // The frame is compared, not the content: the title bar and borders must fit on the screen as
    // well.
    EXPECT_EQ(window.frameGeometry(), screen);
    mivq_fit_window(&window, {300, 200});
    EXPECT_EQ(window.size(), QSize(300, 200));
}

TEST(MIVQ_WINDOWS, PaneKnowsItsStateAlsoWhileTheWindowCloses) {
    WINDOW window;
    MIVQ_DOCK_WIDGET* pane = add_pane(window, MIVQ_DOCK_TCL_CONSOLE);
    // Added to a window that has not been shown yet, a pane still counts as closed.
    EXPECT_TRUE(pane->is_closed());
    window.show();
    QApplication::processEvents();
    EXPECT_TRUE(pane->is_pinned());
    EXPECT_EQ(pane->get_area(), Qt::BottomDockWidgetArea);

    QList<bool> states;
    QObject::connect(pane, &MIVQ_DOCK_WIDGET::dock_widget_active_state_changed,
                     [&](bool on) { states.append(on); });
    pane->click_titlebar_button(MIVQ_TITLEBAR_CLOSE_BUTTON);
    EXPECT_TRUE(pane->is_closed());
    pane->open_widget();
    EXPECT_TRUE(pane->is_pinned());
    // Closing and opening report one change each, without repeats in between.
    EXPECT_EQ(states, QList<bool>({false, true}));

    pane->click_titlebar_button(MIVQ_TITLEBAR_PIN_BUTTON);
    // The new height is applied by the layout, which needs the events to run.
    QApplication::processEvents();
    EXPECT_TRUE(pane->is_minimized());
    EXPECT_EQ(pane->widget()->height(), 0);
    EXPECT_EQ(pane->width(), window.width()) << "the title stays as wide as the pane";
    // Detaching a minimized pane must bring its content back, as the height check after the events
    // shows.
    pane->click_titlebar_button(MIVQ_TITLEBAR_DETACH_BUTTON);
    EXPECT_EQ(pane->get_visibility(), MIVQ_DOCK_WIDGET::DETACHED);
    EXPECT_TRUE(pane->isFloating());
    QApplication::processEvents();
    EXPECT_GT(pane->widget()->height(), 0);
    pane->click_titlebar_button(MIVQ_TITLEBAR_DETACH_BUTTON);
    EXPECT_TRUE(pane->is_pinned());

    window.close();
    EXPECT_FALSE(pane->isVisible());
    // Closing the window hides the pane but is no decision of the user about the pane, so its
    // state must remain pinned.
    EXPECT_TRUE(pane->is_pinned());
}

TEST(MIVQ_WINDOWS, PaneKeepsTheKeyboardWhenItIsDetachedOrDocked) {
    WINDOW window;
    auto* document = new QLineEdit;
    window.setCentralWidget(document);
    MIVQ_DOCK_WIDGET* pane = add_pane(window, MIVQ_DOCK_TCL_CONSOLE);
    auto* text = new QLineEdit;
    pane->setWidget(text);
    window.show();
    window.activateWindow();
    ASSERT_TRUE(QTest::qWaitForWindowActive(&window));
    text->setFocus();
    // Two ways to the same change: the title bar button and a double click on the title bar.
    const std::function<void()> ways[] = {
        [&] { pane->click_titlebar_button(MIVQ_TITLEBAR_DETACH_BUTTON); },
        [&] {
            QTest::mouseDClick(pane->titleBarWidget(), Qt::LeftButton, {}, {5, 5});
        },
    };
    // Each way is used twice, first to detach and then to dock again, so the pane is docked when
    // the next way begins.
    for (const auto& change : ways)
        for (const bool floating : {true, false}) {
            change();
            EXPECT_EQ(pane->isFloating(), floating);
            // Floating changes the pane's window, and activation comes later from the window
            // system, hence the wait.
            EXPECT_TRUE(QTest::qWaitFor([&] { return QApplication::focusWidget() == text; })) << floating;
        }
    // When it is opened again it takes the keyboard from nobody.
    ways[0]();
    pane->set_visibility(MIVQ_DOCK_WIDGET::CLOSED);
    window.activateWindow();
    document->setFocus();
    pane->set_visibility(MIVQ_DOCK_WIDGET::PINNED);
    QApplication::processEvents();
    EXPECT_TRUE(document->hasFocus());
}

TEST(MIVQ_WINDOWS, MdiTabsCarryTheTitles) {
    WINDOW window;
    // There is no area until it is created, so callers have to expect null.
    EXPECT_EQ(window.get_mdi_area(), nullptr);
    window.create_mdi_area();
    auto* area = qobject_cast<MIVQ_MDI_AREA*>(window.get_mdi_area());
    ASSERT_NE(area, nullptr);
    window.show();
    // Qt shows the [*] as a star while the window is modified and drops it otherwise.
    for (const char* title : {"a.wdk[*]", "R&D.wdk[*]"}) {
        auto* content = new QLabel;
        content->setWindowTitle(title);
        area->addSubWindow(content)->show();
    }
    area->update_tab_tooltips();
    const auto* tabs = area->findChild<QTabBar*>();
    ASSERT_NE(tabs, nullptr);
    EXPECT_EQ(tabs->tabToolTip(0), "a.wdk");
    EXPECT_EQ(tabs->tabToolTip(1), "R&D.wdk");
    // A single & in a tab text marks a shortcut letter, so the text needs it doubled, while the
    // tooltip shows the title as it is.
    EXPECT_EQ(tabs->tabText(1), "R&&D.wdk");
    area->subWindowList()[1]->widget()->setWindowModified(true);
    // The tab text must follow the modified state without another call.
    EXPECT_EQ(tabs->tabText(1), "R&&D.wdk*");
}

TEST(MIVQ_WINDOWS, TheWheelScrollsOverBoxesAndInTheirLists) {
    ASSERT_TRUE(mivq_get_app()->init_instance(0, nullptr, nullptr));
    const auto turn = [](QWidget* widget, const QPoint& pixels, int angle) {
        const QPointF point = widget->rect().center();
        QWheelEvent event(point, widget->mapToGlobal(point), pixels, {0, angle}, Qt::NoButton, {},
                          Qt::NoScrollPhase, false);
        // Qt marks events from the window system as spontaneous; one made here would otherwise
        // count as sent by the program.
        QSpontaneKeyEvent::setSpontaneous(&event); // as those of the user are
        // Goes through the application's notify(), as real events do, so that handling on the
        // application level takes part.
        qApp->notify(widget, &event);
    };
    QScrollArea area;
    auto* form = new QWidget;
    auto* layout = new QVBoxLayout(form);
    auto* list = new QComboBox;
    auto* typed = new QComboBox;
    auto* number = new QSpinBox;
    for (QComboBox* box : {list, typed})
        box->addItems(QStringList(200, "entry"));
    typed->setEditable(true);
    for (QWidget* box : std::initializer_list<QWidget*>{list, typed, number})
        layout->addWidget(box);
    // Makes the form much taller than the area, so that there is something to scroll.
    layout->addSpacing(2000);
    area.setWidget(form);
    area.show();
    area.activateWindow();
    ASSERT_TRUE(QTest::qWaitForWindowActive(&area));
    const QScrollBar* bar = area.verticalScrollBar();
    // For the editable box the line edit inside is used, as that is the widget under the pointer.
    for (QWidget* widget : std::initializer_list<QWidget*>{list, typed->lineEdit(), number}) {
        area.setFocus();
        // First without focus: the turn must not give the box the focus.
        turn(widget, {}, -120);
        EXPECT_TRUE(area.hasFocus());
        widget->setFocus();
        const int place = bar->value();
        // Then with focus: even small pixel steps must scroll the form instead of changing the
        // value.
        turn(widget, {0, -8}, -16); // as a touchpad does
        EXPECT_GT(bar->value(), place);
    }
    // Both lists began at entry 0 and the wheel was turned down, so a box that took the wheel
    // would have moved on.
    EXPECT_EQ(list->currentIndex() + typed->currentIndex() + number->value(), 0);
    list->showPopup();
    // An open list is the exception: there the wheel scrolls its own 200 entries.
    turn(list->view()->viewport(), {}, -120);
    EXPECT_GT(list->view()->verticalScrollBar()->value(), 0);
    list->hidePopup();
}

TEST(MIVQ_WINDOWS, LookAlikeOnEachDesktop) {
    // A black palette and a dark icon theme play a dark desktop, set before init_instance() so
    // that it has to replace both.
    QApplication::setPalette(QPalette(Qt::black));
    QIcon::setThemeName("breeze-dark");
    ASSERT_TRUE(mivq_get_app()->init_instance(0, nullptr, nullptr));
    EXPECT_GT(QApplication::palette().window().color().lightness(), 128);
    EXPECT_EQ(QIcon::themeName(), "breeze"); // its icons are dark
    const auto* style = qobject_cast<const QProxyStyle*>(QApplication::style());
    ASSERT_TRUE(style);
    EXPECT_EQ(style->baseStyle()->name(), "fusion");
    // A later change of the palette must be undone too, not just the one found at the start.
    QApplication::setPalette(QPalette(Qt::black)); // while the program runs
    EXPECT_GT(QApplication::palette().window().color().lightness(), 128);
    // The style is changed from a call delivered to an object of this class name, as a desktop
    // plug-in would do it. The call is queued, so it runs inside processEvents().
    KHintsSettings desktop;
    QMetaObject::invokeMethod(
        &desktop, [] { QApplication::setStyle("Windows"); }, Qt::QueuedConnection);
    QCoreApplication::processEvents();
    // The same object must still be in place; setStyle() would have put another one there and
    // deleted it.
    EXPECT_EQ(QApplication::style(), style);
    const QDialogButtonBox buttons(QDialogButtonBox::Ok);
    // Desktops differ in whether dialog buttons carry icons; here they must have none.
    EXPECT_TRUE(buttons.button(QDialogButtonBox::Ok)->icon().isNull());
}

#include "mivq_windows_test.moc"
