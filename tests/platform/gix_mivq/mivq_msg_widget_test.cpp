#include <gtest/gtest.h>
#include <mivq_msg_widget.h>
#include <mivq_tree_filter_model.h>
#include <mivq_tree_view.h>
#include <QLineEdit>
#include <QTabWidget>

namespace {

class MODEL : public MIVQ_TREE_FILTER_MODEL {
public:
    void set_type_shown(int type, bool shown) override { types[type] = shown; }
    void sort_by_column(int column, bool ascending) override { sorted = {column, ascending}; }
    QMap<int, bool> types;
    QPair<int, bool> sorted{-1, false};
};

} // namespace

TEST(MIVQ_MSG_WIDGET, ShowsTheModelsOfItsTabsAndMarksNewMessages) {
    MIVQ_MSG_WIDGET widget;
    auto* tabs = widget.findChild<QTabWidget*>();
    widget.set_active_tab(1);
    EXPECT_EQ(tabs->currentIndex(), 0) << "a tab without a model cannot be chosen";

    MODEL system, processing;
    MIVQ_MSG_WIDGET::set_tab_model(0, &system);
    MIVQ_MSG_WIDGET::set_tab_model(1, &processing);
    processing.appendRow(new QStandardItem("one"));
    processing.appendRow(new QStandardItem("two"));
    MIVQ_MSG_WIDGET::mark_new_messages();
    EXPECT_EQ(tabs->tabText(1), "Processing (2) *");
    widget.set_active_tab(1);
    EXPECT_EQ(tabs->tabText(1), "Processing (2)");

    auto* view = tabs->currentWidget()->findChild<MIVQ_TREE_VIEW*>();
    auto* filter = tabs->currentWidget()->findChild<QLineEdit*>();
    filter->setText("two");
    emit filter->textEdited("two");
    EXPECT_EQ(view->model()->rowCount(), 1);
    filter->clear();
    EXPECT_EQ(view->model()->rowCount(), 2);

    widget.set_active_sub_tab(1); // errors
    EXPECT_TRUE(processing.types[0]);
    EXPECT_FALSE(processing.types[1]);
    widget.set_active_sub_tab(0);
    EXPECT_FALSE(processing.types.values().contains(false));

    MIVQ_MSG_WIDGET::set_tab_model(0, nullptr);
    MIVQ_MSG_WIDGET::set_tab_model(1, nullptr);
    EXPECT_EQ(view->model(), nullptr);
}
