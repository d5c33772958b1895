#include "panel_test.h"

#include <QStandardItemModel>
#include <QTreeView>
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
        return model->findItems(text, Qt::MatchExactly | Qt::MatchRecursive).value(0);
    }

    BREQ_HIERARCHY_WIDGET* panel = nullptr;
    QTreeView* tree = nullptr;
};

TEST_F(HIERARCHY_PANEL, HidesTheSignalsOfALevel) {
    EXPECT_EQ(get_text(tree), "crossing\n  u1\n    fifo\n  u2\n    fifo\n");
    EXPECT_FALSE(panel->is_hierarchy_unchecked("u1|fifo|full"));
    EXPECT_FALSE(panel->is_hierarchy_unchecked("u3|fifo|full"));
    item("fifo")->setCheckState(Qt::Unchecked);
    settle();
    update();
    EXPECT_TRUE(panel->is_hierarchy_unchecked("u1|fifo|full"));
    EXPECT_FALSE(panel->is_hierarchy_unchecked("u2|fifo|full")); // its namesake
    item("crossing")->setCheckState(Qt::Unchecked);
    tree->collapse(item("u2")->index());
    settle();
    EXPECT_TRUE(panel->is_hierarchy_unchecked("request"));

    // The Data tab has states of its own; both travel with the session.
    layout()->get_data_setup_tab_widget(-1)->setCurrentIndex(0);
    settle();
    EXPECT_FALSE(panel->is_hierarchy_unchecked("request"));
    layout()->get_data_setup_tab_widget(-1)->setCurrentIndex(1);
    ASSERT_TRUE(window->save_file(path("other.wdk")));
    delete window->parentWidget();
    open(false, "other.wdk");
    panel = layout()->findChild<BREQ_HIERARCHY_WIDGET*>();
    tree = panel->findChild<QTreeView*>();
    EXPECT_TRUE(panel->is_hierarchy_unchecked("request"));
    EXPECT_FALSE(tree->isExpanded(item("u2")->index()));
    EXPECT_TRUE(tree->isExpanded(item("u1")->index()));
}

} // namespace
