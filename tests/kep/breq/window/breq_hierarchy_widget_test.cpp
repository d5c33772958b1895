/*
 * Checks that unchecking a level in the hierarchy panel hides the signals below it, and that the
 * view follows. Signal names are paths whose levels are separated by a bar; the tree shows the
 * levels but not the signals themselves. The fixture inserts a few registers and lets the panel
 * rebuild its tree. Tests then change check marks in the item model and ask the panel or count the
 * rows that are visible. The Setup and Data tabs keep separate states.
 */
#include "panel_test.h"

#include <QStandardItemModel>
#include <QTabWidget>
#include <QTreeView>
#include <view/breq_view.h>
#include <window/breq_hierarchy_widget.h>

namespace {

class HIERARCHY_PANEL : public PANEL_TEST {
protected:
    void SetUp() override {
        PANEL_TEST::SetUp();
        panel = layout()->findChild<BREQ_HIERARCHY_WIDGET*>();
        tree = panel->findChild<QTreeView*>();
        const BREQ_ACTION_GUARD guard(manager());
        for (const char* name : {"u1|fifo|full", "u2|fifo|full", "u2|busy"})
            manager()->insert_node(name, MVR_STYPE_REGISTER, MVR_MTYPE_CLASSIC_TAP, true);
        update();
    }
    void update() {
        manager()->update_all_views(nullptr, BREQ_HINT_HIERARCHY);
        settle();
    }
    QStandardItem* item(const char* text) const {
        const auto* model = static_cast<QStandardItemModel*>(tree->model());
        // Searches all levels and gives the first match, or null without one. Of the two levels
        // named "fifo", this is the one below "u1".
        return model->findItems(text, Qt::MatchExactly | Qt::MatchRecursive).value(0);
    }

    BREQ_HIERARCHY_WIDGET* panel = nullptr;
    QTreeView* tree = nullptr;
};

TEST_F(HIERARCHY_PANEL, HidesTheSignalsOfALevel) {
    // A name with 20,000 levels above the signal. It gets no branch in the tree that is expected
    // below, but still has to answer to the check mark of the root.
    const QString damaged = QString("a|").repeated(20'000) + "n";
    {
        const BREQ_ACTION_GUARD guard(manager());
        manager()->insert_node(damaged, MVR_STYPE_REGISTER, MVR_MTYPE_CLASSIC_TAP, true);
    }
    update();
    EXPECT_EQ(get_text(tree), "crossing\n  u1\n    fifo\n  u2\n    fifo\n");
    EXPECT_FALSE(panel->is_hierarchy_unchecked("u1|fifo|full"));
    // A path that is not in the tree counts as not hidden.
    EXPECT_FALSE(panel->is_hierarchy_unchecked("u3|fifo|full"));
    item("fifo")->setCheckState(Qt::Unchecked);
    settle();
    // Rebuilding the tree must not lose the check mark that was just removed.
    update();
    EXPECT_TRUE(panel->is_hierarchy_unchecked("u1|fifo|full"));
    EXPECT_FALSE(panel->is_hierarchy_unchecked("u2|fifo|full")); // its namesake
    // The root stands for the whole session, so even a signal without any level, such as
    // "request", is hidden.
    item("crossing")->setCheckState(Qt::Unchecked);
    tree->collapse(item("u2")->index());
    settle();
    EXPECT_TRUE(panel->is_hierarchy_unchecked("request"));
    EXPECT_TRUE(panel->is_hierarchy_unchecked(damaged));

    // The Data tab has states of its own; both travel with the session.
    layout()->get_data_setup_tab_widget(-1)->setCurrentIndex(0);
    settle();
    EXPECT_FALSE(panel->is_hierarchy_unchecked("request"));
    layout()->get_data_setup_tab_widget(-1)->setCurrentIndex(1);
    ASSERT_TRUE(window->save_file(path("other.wdk")));
    // Destroys the window together with the panel and the tree, so both pointers have to be looked
    // up again after the session is opened.
    delete window->parentWidget();
    open(false, "other.wdk");
    panel = layout()->findChild<BREQ_HIERARCHY_WIDGET*>();
    tree = panel->findChild<QTreeView*>();
    EXPECT_TRUE(panel->is_hierarchy_unchecked("request"));
    EXPECT_FALSE(tree->isExpanded(item("u2")->index()));
    EXPECT_TRUE(tree->isExpanded(item("u1")->index()));
}

TEST_F(HIERARCHY_PANEL, HidesSignalsWhenACaptureShowsTheDataTab) {
    const auto count_rows = [&] {
        const BREQ_GRID grid = layout()->get_view()->make_grid();
        int count = 0;
        // A hidden signal keeps its row in the grid, with a height of 0, so the number of rows
        // alone would not show the difference.
        for (int row = 0; row < grid.get_row_count(); ++row)
            count += grid.get_row_height(row) > 0;
        return count;
    };
    QTabWidget* const tabs = layout()->get_data_setup_tab_widget(-1);
    tabs->setCurrentIndex(0);
    settle();
    const int all = count_rows();
    item("crossing")->setCheckState(Qt::Unchecked);
    settle();
    const int fewer = count_rows();
    EXPECT_LT(fewer, all);
    tabs->setCurrentIndex(1);
    settle();
    // The capture brings the Data tab to the front without a click. The check marks of that tab
    // must apply then too, which gives the same number of visible rows as before.
    manager()->update_all_views(nullptr, BREQ_HINT_CAPTURED | BREQ_HINT_LAYOUT);
    settle();
    EXPECT_EQ(tabs->currentIndex(), 0);
    EXPECT_EQ(count_rows(), fewer);
}

} // namespace
