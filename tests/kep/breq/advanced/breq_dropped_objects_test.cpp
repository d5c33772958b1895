/*
 * Checks which boxes arise when signals or library entries are dragged. The fixture itself serves
 * as the source of the signals: drop() stores the chosen rows, breq_make_node_objects() gets the
 * fixture to ask for them, and write() turns the boxes into a text with their names, heights and
 * inputs. Round brackets mean an open box, square ones a closed box.
 */
#include "../controller/controller_test.h"

#include <advanced/breq_dropped_objects.h>
#include <advanced/breq_operator_widget.h>
#include <condition/breq_object.h>
#include <condition/breq_object_array.h>
#include <controller/breq_node_source.h>
#include <QTreeView>

namespace {

// Signals are dragged from the list "request", "light" with three members, "walk".
class DROPPED_OBJECTS : public CONTROLLER_TEST, public BREQ_NODE_SOURCE {
protected:
    DROPPED_OBJECTS() { open_demo(); }

    BREQ_TX_MANAGER* get_tx_manager() const override { return const_cast<BREQ_TX_MANAGER*>(&manager); }
    std::vector<int> get_selected_nodes() const override { return selected; }

    // Names with their places; inputs and what is closed are marked.
    std::string drop(std::vector<int> nodes, bool for_storage_qualifier = false) {
        selected = std::move(nodes);
        breq_make_node_objects(&objects, *this, for_storage_qualifier);
        return write();
    }
    std::string write() {
        std::ostringstream text;
        // There must be at least one box, as front() of an empty list is undefined.
        const BREQ_OBJECT* first = objects.get_top_level().front();
        EXPECT_EQ(first->get_drag_offset(), first->get_rect().center()) << "what the mouse holds";
        for (BREQ_OBJECT* object : objects.get_top_level()) {
            const QString name = object->get_bus_name() + object->get_name();
            text << (name.isEmpty() ? object->get_description() : name).toStdString() << '@'
                 << object->get_position().y();
            if (!object->get_first_child()) {
                text << ' ';
                continue;
            }
            text << (object->is_expanded() ? "(" : "[");
            for (const BREQ_OBJECT* input : object->get_children())
                text << input->get_name().toStdString();
            text << (object->is_expanded() ? ") " : "] ");
        }
        return text.str();
    }

    std::vector<int> selected;
    BREQ_OBJECT_ARRAY objects;
};

// Rows count the members too: 1 is the group, 2 to 4 are light[2] to light[0], and 5 is "walk".
// Boxes follow at a distance of 30, also after a closed bus with three inputs.
TEST_F(DROPPED_OBJECTS, signals_and_groups_become_nodes_and_buses) {
    EXPECT_EQ(drop({0, 1, 5}), "request@0 light@30[light[2]light[1]light[0]] walk@60 ");
    EXPECT_EQ(drop({3}), "light[1]@0 ");
    {
        const BREQ_ACTION_GUARD guard(&manager);
        manager.toggle_node(1); // opens the group
        // Row 3 is light[1]. With its trigger off, it is left out of the bus for a condition but
        // not of the one for a storage qualifier.
        manager.toggle_trigger(3);
    }
    EXPECT_EQ(drop({1, 2, 4}), "light@0(light[2]light[0]) ");
    EXPECT_EQ(drop({1}), "light@0[light[2]light[0]] ");
    EXPECT_EQ(drop({1}, true), "light@0[light[2]light[1]light[0]] ");
}

TEST_F(DROPPED_OBJECTS, a_group_of_the_library_stands_for_all_its_entries) {
    BREQ_OPERATOR_WIDGET library(nullptr);
    auto* tree = library.findChild<QTreeView*>();
    EXPECT_EQ(BREQ_OPERATOR_WIDGET::find(tree), &library);
    const auto select = [&](const QModelIndex& index) {
        tree->setCurrentIndex(index);
        breq_make_library_objects(&objects, library.get_selected_entries());
        return write();
    };
    const QModelIndex detector = tree->model()->index(0, 0);
    const QModelIndex shifts = tree->model()->index(6, 0);
    EXPECT_EQ(select(detector), "Edge and Level Detector@0 ");
    // Row 6 is a group, so both of its entries come, 110 apart; row 1 within it stands for itself.
    EXPECT_EQ(select(shifts), "Logical Left Shift@0 Logical Right Shift@110 ");
    EXPECT_EQ(select(tree->model()->index(1, 0, shifts)), "Logical Right Shift@0 ");
}

} // namespace
