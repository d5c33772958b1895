/*
 * Tests the message widget with small stand-alone models in its tabs. Models are set through
 * static functions and so reach widgets that exist already as well as those made later. The widget
 * shows and filters the rows, but hands sorting, the choice of types and the search for a location
 * to the model, where MODEL records the calls. The models live on the stack, so each test takes
 * them out of the tabs before it ends.
 */
#include <gtest/gtest.h>
#include <mivq_msg_widget.h>
#include <mivq_tree_filter_model.h>
#include <mivq_tree_view.h>
#include <QApplication>
#include <QClipboard>
#include <QHeaderView>
#include <QLineEdit>
#include <QMouseEvent>
#include <QTabWidget>
#include <QTest>

namespace {

// Records what the widget asks for instead of doing it, so the tests can compare the requests.
class MODEL : public MIVQ_TREE_FILTER_MODEL {
public:
    void set_type_shown(int type, bool shown) override { types[type] = shown; }
    void sort_by_column(int column, bool ascending) override { sorted = {column, ascending}; }
    QString get_row_text(const QModelIndex& row) const override { return row.data().toString() + '\n'; }
    void show_location(const QModelIndex& row) override { located = row.data().toString(); }
    QMap<int, bool> types;
    QString located;
    // Column -1 stands for no request yet.
    QPair<int, bool> sorted{-1, false};
};

// Sends press and release straight to the widget. With a double click as the press type it gives
// the second half of a double click, so an ordinary click has to go before it.
void click(QWidget* widget, const QPointF& position, QEvent::Type press = QEvent::MouseButtonPress) {
    for (const QEvent::Type type : {press, QEvent::MouseButtonRelease}) {
        QMouseEvent event(type, position, widget->mapToGlobal(position), Qt::LeftButton,
                          type == press ? Qt::LeftButton : Qt::NoButton, Qt::NoModifier);
        QApplication::sendEvent(widget, &event);
    }
}

} // namespace

TEST(MIVQ_MSG_WIDGET, ShowsTheModelsOfItsTabsAndMarksNewMessages) {
    MIVQ_MSG_WIDGET widget;
    auto* tabs = widget.findChild<QTabWidget*>();
    widget.set_active_tab(1);
    EXPECT_EQ(tabs->currentIndex(), 0) << "a tab without a model cannot be chosen";
    EXPECT_FALSE(tabs->isTabVisible(0));

    MODEL system, processing;
    MIVQ_MSG_WIDGET::set_tab_model(0, &system);
    MIVQ_MSG_WIDGET::set_tab_model(1, &processing);
    processing.appendRow(new QStandardItem("one"));
    processing.appendRow(new QStandardItem("two"));
    // The star marks new messages on a tab that is not in front; choosing the tab removes it but
    // keeps the count.
    MIVQ_MSG_WIDGET::mark_new_messages();
    EXPECT_EQ(tabs->tabText(1), "Processing (2) *");
    widget.set_active_tab(1);
    EXPECT_EQ(tabs->tabText(1), "Processing (2)");

    auto* view = tabs->currentWidget()->findChild<MIVQ_TREE_VIEW*>();
    auto* filter = tabs->currentWidget()->findChild<QLineEdit*>();
    filter->setText("two");
    // setText() does not emit textEdited, which Qt keeps for typing, so the test emits it itself.
    emit filter->textEdited("two");
    EXPECT_EQ(view->model()->rowCount(), 1);
    // clear() emits textChanged but not textEdited, and the rows must come back all the same.
    filter->clear();
    EXPECT_EQ(view->model()->rowCount(), 2);

    widget.set_active_sub_tab(1); // errors
    // Sub-tab 1 leaves type 0 shown and hides type 1; sub-tab 0 must turn each type on again.
    EXPECT_TRUE(processing.types[0]);
    EXPECT_FALSE(processing.types[1]);
    widget.set_active_sub_tab(0);
    EXPECT_FALSE(processing.types.values().contains(false));

    // Makes a fresh widget each time to see which tab it opens with: the first one that has
    // messages.
    const auto get_first_tab = [] { return MIVQ_MSG_WIDGET().findChild<QTabWidget*>()->currentIndex(); };
    EXPECT_EQ(get_first_tab(), 1) << "only that has messages";
    system.appendRow(new QStandardItem("three"));
    EXPECT_EQ(get_first_tab(), 0);
    // Taking away the model of the front tab must move the choice to a tab that still has one.
    MIVQ_MSG_WIDGET::set_tab_model(0, nullptr);
    EXPECT_EQ(tabs->currentIndex(), 1);
    EXPECT_EQ(get_first_tab(), 1);
    MIVQ_MSG_WIDGET::set_tab_model(1, nullptr);
    EXPECT_EQ(view->model(), nullptr);
}

TEST(MIVQ_MSG_WIDGET, ATabThatComesByItselfTakesNoKeysForItsFilter) {
    MODEL system, processing;
    MIVQ_MSG_WIDGET::set_tab_model(0, &system);
    MIVQ_MSG_WIDGET::set_tab_model(1, &processing);
    MIVQ_MSG_WIDGET widget;
    widget.show();
    widget.activateWindow();
    ASSERT_TRUE(QTest::qWaitForWindowActive(&widget));
    const auto* tabs = widget.findChild<QTabWidget*>();
    tabs->currentWidget()->findChild<MIVQ_TREE_VIEW*>()->setFocus();
    widget.set_active_tab(1);
    // The focus was in the list of the old tab, so it must go to the list of the new one and not
    // to its filter field, where keys would change what is shown.
    EXPECT_EQ(QApplication::focusWidget(), tabs->currentWidget()->findChild<MIVQ_TREE_VIEW*>());
    for (const int tab : {0, 1})
        MIVQ_MSG_WIDGET::set_tab_model(tab, nullptr);
}

TEST(MIVQ_MSG_WIDGET, SortsByAClickCopiesAndLocates) {
    MIVQ_MSG_WIDGET widget;
    MODEL system;
    system.setHorizontalHeaderLabels({"Type", "ID", "Message"});
    MIVQ_MSG_WIDGET::set_tab_model(0, &system);
    system.appendRow({new QStandardItem("first"), new QStandardItem("22023"), new QStandardItem("text")});
    system.appendRow({new QStandardItem("second"), new QStandardItem, new QStandardItem});
    widget.resize(600, 300);
    widget.show();
    QApplication::processEvents();

    auto* view = widget.findChild<QTabWidget*>()->currentWidget()->findChild<MIVQ_TREE_VIEW*>();
    QHeaderView* header = view->header();
    // Ten pixels into the second section, clear of the edge where a press would resize the column.
    const QPointF id(header->sectionViewportPosition(1) + 10, 5);
    // The first click on a column sorts upwards, and each further one turns the direction round.
    for (const bool ascending : {true, false, true}) {
        click(header->viewport(), id);
        EXPECT_EQ(system.sorted, qMakePair(1, ascending));
    }

    QKeyEvent copy(QEvent::KeyPress, Qt::Key_C, Qt::ControlModifier);
    view->selectAll();
    QApplication::sendEvent(view, &copy);
    // get_row_text() ends each row with a line break, so the rows are joined without another one,
    // and a row is copied once however many cells are selected.
    EXPECT_EQ(QApplication::clipboard()->text(), "first\nsecond\n");

    const QPointF second = view->visualRect(view->model()->index(1, 0)).center();
    // A double click reaches a widget as press, release, double click, release, so the plain click
    // comes first.
    click(view->viewport(), second);
    click(view->viewport(), second, QEvent::MouseButtonDblClick);
    EXPECT_EQ(system.located, "second");
    // Needed here, as system is destroyed before the widget.
    MIVQ_MSG_WIDGET::set_tab_model(0, nullptr);
}
