/*
 * Turns a window's widgets into lines of text and compares those of two windows: the one that took
 * the steps, and another made from the same session or, right after a save, from the file.
 * WINDOW_STEPS draws each step from a seeded generator, then waits for pending events and runs
 * before it compares. A step that finds nothing to act on returns an empty text and another is
 * drawn. The texts of the steps taken are collected and printed with the differing lines when the
 * comparison fails.
 */
#include "../../../random_steps.h"
#include "../view/text_recorder.h"
#include "panel_test.h"

#include <advanced/breq_object_widget.h>
#include <gix_cfgq.h>
#include <hob_edit_menu.h>
#include <hob_menu.h>
#include <hob_window_menu.h>
#include <mivq_action_enum.h>
#include <QAbstractButton>
#include <QComboBox>
#include <QFileDialog>
#include <QGroupBox>
#include <QHeaderView>
#include <QLabel>
#include <QLineEdit>
#include <QScrollBar>
#include <QTabBar>
#include <QTest>
#include <QTextEdit>
#include <QTreeView>
#include <view/breq_view.h>
#include <window/breq_hierarchy_widget.h>
#include <window/breq_instance_widget.h>
#include <window/breq_log_widget.h>

#include <random>

// Random steps in the window. After each one every panel has to look as in a window that is opened anew on
// the same session.

namespace {

using LINES = std::vector<std::string>;

// --- what a user sees, as text ---

std::string get_icon_text(const QIcon& icon) {
    // An icon has no text, so a hash of its pixels stands for it, cut to a number below 9973 to
    // keep the lines short. Icons that look the same give the same number, and a missing one gives
    // no text at all.
    const QImage image = icon.pixmap(16).toImage();
    return image.isNull() ? ""
                          : " #" + std::to_string(qHashBits(image.constBits(), image.sizeInBytes()) % 9973);
}

template <class PANEL> bool is_in(const QWidget* widget) {
    // Starts with the widget itself and climbs until a PANEL is found or the parents run out, in
    // which case the null pointer becomes false.
    while (widget && !qobject_cast<const PANEL*>(widget))
        widget = widget->parentWidget();
    return widget;
}

void describe_rows(const QAbstractItemView* view, const QModelIndex& parent, const std::string& indent,
                   LINES* lines) {
    const QAbstractItemModel* model = view->model();
    const auto* tree = qobject_cast<const QTreeView*>(view);
    const bool has_runs = is_in<BREQ_INSTANCE_WIDGET>(view);
    // Each row gives one line, for example "| clk | 5h [x]", and its children follow two spaces
    // further in.
    for (int row = 0; row < model->rowCount(parent); ++row) {
        std::string line = indent;
        for (int column = 0; column < model->columnCount(parent); ++column) {
            if (has_runs && column == 1) continue; // reports of runs belong to the window
            const QModelIndex index = model->index(row, column, parent);
            line += "| " + index.data().toString().toStdString();
            const QVariant check = index.data(Qt::CheckStateRole);
            // An invalid value means that the cell has no check box, which is not the same as an
            // empty one. A partly checked box counts as checked.
            if (check.isValid()) line += check.toInt() ? " [x]" : " [ ]";
            line += get_icon_text(index.data(Qt::DecorationRole).value<QIcon>());
            const QVariant background = index.data(Qt::BackgroundRole);
            if (background.isValid())
                line += " on " + background.value<QBrush>().color().name().toStdString();
        }
        lines->push_back(line);
        const QModelIndex first = model->index(row, 0, parent);
        // What is folded can't be seen and is left out, so a difference in folding shows up as
        // missing lines. A view that is no tree has nothing to fold.
        if (!tree || tree->isExpanded(first)) describe_rows(view, first, indent + "  ", lines);
    }
}

void describe(QWidget* widget, const std::string& indent, LINES* lines) {
    // Qt puts the scroll bars of a scroll area into widgets whose object names end this way.
    const bool is_scroll_bar =
        qobject_cast<QScrollBar*>(widget) || widget->objectName().endsWith("container");
    // Leaves out everything below the widget too, as the recursion ends here.
    if (!widget->isVisible() || is_scroll_bar) return;
    std::string line = indent + widget->metaObject()->className() + ":";
    const auto add = [&](const QString& text) { line += " " + text.toStdString(); };
    // A box that offers 0 to 2 and shows 2 gives "QComboBox: 2 of 0, 1, 2,".
    if (const auto* combo = qobject_cast<QComboBox*>(widget)) {
        add(combo->currentText() + " of");
        for (int i = 0; i < combo->count(); ++i)
            add(combo->itemText(i) + ",");
    } else if (const auto* edit = qobject_cast<QLineEdit*>(widget)) {
        add(edit->text());
        // The colours belong to the description, so a field marked in one window only makes a
        // difference even if the texts agree.
        add(edit->palette().color(QPalette::Base).name());
        add(edit->palette().color(QPalette::Text).name());
    } else if (const auto* button = qobject_cast<QAbstractButton*>(widget)) {
        add(button->text() + (button->isChecked() ? " [x]" : ""));
        line += get_icon_text(button->icon());
    } else if (const auto* group = qobject_cast<QGroupBox*>(widget)) {
        // A group that can't be checked gets no mark, whatever isChecked() returns for it.
        add(group->title() + (group->isCheckable() && group->isChecked() ? " [x]" : ""));
    } else if (const auto* label = qobject_cast<QLabel*>(widget)) {
        add(label->text());
    } else if (const auto* tabs = qobject_cast<QTabBar*>(widget)) {
        // A star marks the current tab: with tabs A and B and the second one current, the line
        // ends in " A *B".
        for (int i = 0; i < tabs->count(); ++i)
            line += (i == tabs->currentIndex() ? " *" : " ") + tabs->tabText(i).toStdString() +
                    get_icon_text(tabs->tabIcon(i));
    } else if (const auto* text = qobject_cast<QTextEdit*>(widget)) {
        add(text->toPlainText());
    }
    if (!widget->isEnabled()) line += " (disabled)";
    lines->push_back(line);
    if (qobject_cast<QComboBox*>(widget) || qobject_cast<QTabBar*>(widget)) return; // their arrows scroll
    // Tables and trees are read from their model instead of their child widgets, so rows scrolled
    // out of sight count as well, and headers and open editors don't.
    if (auto* view = qobject_cast<QAbstractItemView*>(widget)) {
        std::string titles = indent + " ";
        for (int column = 0; column < view->model()->columnCount(); ++column)
            titles += " " + view->model()->headerData(column, Qt::Horizontal).toString().toStdString() + ",";
        lines->push_back(titles);
        describe_rows(view, {}, indent + "  ", lines);
        return;
    }
    if (qobject_cast<BREQ_VIEW*>(widget) || qobject_cast<BREQ_OBJECT_WIDGET*>(widget)) {
        // These two draw their contents themselves and have no child widget for each text. They
        // are painted into a recorder, and only the texts are compared, not lines or colours. The
        // empty flags keep the children out of the painting, as they are described on their own
        // below.
        TEXT_RECORDER recorder(widget->size());
        widget->render(&recorder, {}, {}, QWidget::RenderFlags());
        for (const TEXT_RECORDER::TEXT& text : recorder.texts)
            lines->push_back(indent + "  " + text.text.toStdString());
    }
    QList<QWidget*> children = widget->findChildren<QWidget*>(Qt::FindDirectChildrenOnly);
    // The order of the children depends on when they were created or raised, which can differ
    // between the windows. Sorting by position, from top to bottom and then from left to right,
    // gives both the same order; children at the same place keep the order they had.
    std::ranges::stable_sort(children, {},
                             [](const QWidget* child) { return std::pair(child->y(), child->x()); });
    for (QWidget* child : std::as_const(children))
        describe(child, indent + "  ", lines);
}

LINES describe(BREQ_FRAME_WND* window, bool has_history) {
    LINES lines;
    window->get_layout_widget()->get_view()->on_fit_in_window(); // each window has its own zoom
    describe(window->get_layout_widget(), "", &lines);
    for (const MIVQ_ACTION_ENUM id : {MIVQ_UNDO_ACTION, MIVQ_REDO_ACTION, MIVQ_EXPORT_ACTION}) {
        // A window that has opened the file doesn't share the history of the shown one, so undo
        // and redo are compared only if both use the same session.
        if (id != MIVQ_EXPORT_ACTION && !has_history) continue;
        const QAction* action = window->get_tx_manager()->get_action(id);
        lines.push_back(action->text().toStdString() + (action->isEnabled() ? "" : " (disabled)"));
    }
    return lines;
}

// The lines that only the first one has.
std::string get_difference(LINES lines, LINES others) {
    // Both lists are copies, because this one is sorted for the search and used up by it. Each
    // line found is erased, so repeated lines are counted: {a, a, b} against {b, a} leaves one
    // "a". Lines that differ only in their order give an empty text.
    std::ranges::stable_sort(others);
    std::string text;
    for (const std::string& line : lines) {
        const auto other = std::ranges::lower_bound(others, line);
        if (other != others.end() && *other == line)
            others.erase(other);
        else
            text += "\n" + line;
    }
    return text;
}

// --- steps ---

class WINDOW_STEPS : public PANEL_TEST {
protected:
    void SetUp() override {
        PANEL_TEST::SetUp();
        // The window that the base class opened goes together with its parent, and open() then
        // makes the one for the steps.
        delete window->parentWidget();
        open(true);
        window->window()->resize(1150, 800);
        random.seed(static_cast<unsigned>(get_test_seed()));
        // Whatever asks something gets an answer.
        connection = QObject::connect(&dialogs, &QTimer::timeout, [this] {
            // The timer also ticks while a modal dialog runs its own event loop, which is what
            // lets a step that opens one come to its end.
            auto* dialog = qobject_cast<QDialog*>(QApplication::activeModalWidget());
            if (!dialog) return;
            // The number is drawn first, for a file dialog too, so the kind of dialog doesn't
            // shift the random sequence.
            const bool is_accepted = choose(2) && !qobject_cast<QFileDialog*>(dialog); // no file is chosen
            is_accepted ? dialog->accept() : dialog->reject();
        });
        dialogs.start(1);
    }
    void TearDown() override {
        // Stopped first, so that no dialog is answered while the base class clears up.
        dialogs.stop();
        CFGQ_REGISTRY::delete_current_settings();
        PANEL_TEST::TearDown();
    }

    // Gives 0 to count - 1. The count must not be 0, so the steps check for an empty list before
    // they draw. The plain remainder gives the same steps for a seed everywhere, which the
    // distributions of the standard library don't promise.
    int choose(std::size_t count) { return static_cast<int>(random() % count); }

    // One of the window's visible and enabled widgets.
    template <class WIDGET> WIDGET* choose_widget() {
        QList<WIDGET*> widgets = layout()->findChildren<WIDGET*>();
        widgets.removeIf([](const WIDGET* widget) { return !widget->isVisible() || !widget->isEnabled(); });
        // Null if there is no such widget at the moment; each step then returns an empty text.
        return widgets.isEmpty() ? nullptr : widgets[choose(static_cast<std::size_t>(widgets.size()))];
    }

    std::string change_tab() {
        auto* tabs = choose_widget<QTabBar>();
        if (!tabs || tabs->count() == 0) return "";
        tabs->setCurrentIndex(choose(static_cast<std::size_t>(tabs->count())));
        // Names the tab that is current now, which need not be the one drawn if the window has
        // switched again.
        return "tab " + tabs->tabText(tabs->currentIndex()).toStdString();
    }

    std::string choose_item() {
        const QPointer<QComboBox> combo = choose_widget<QComboBox>();
        if (!combo || combo->count() == 0) return "";
        const int index = choose(static_cast<std::size_t>(combo->count()));
        const std::string text = "item " + combo->itemText(index).toStdString();
        combo->setFocus();
        combo->setCurrentIndex(index);
        return text;
    }

    std::string click_button() {
        auto* button = choose_widget<QAbstractButton>();
        // Programming tells how it went, and the help is a tool of its own.
        if (!button || button->toolTip().startsWith("Help") || button->toolTip() == "Program Device")
            return "";
        // Put together before the click, as the click may rebuild the panel and the button with
        // it.
        const std::string text = "button " + (button->text() + button->toolTip()).toStdString();
        button->click();
        // That it failed is shown until anything else happens.
        if (text.ends_with("Read Data")) manager()->update_all_views(nullptr, BREQ_HINT_INSTANCES);
        return text;
    }

    std::string switch_group() {
        auto* group = choose_widget<QGroupBox>();
        if (!group || !group->isCheckable()) return "";
        const std::string text = "group " + group->title().toStdString();
        group->setChecked(!group->isChecked());
        // setChecked() emits toggled() but not clicked(), so what is connected to a click by the
        // user has to be told here.
        emit group->clicked(group->isChecked());
        return text;
    }

    std::string type_text() {
        static constexpr const char* TEXTS[] = {"", "clk", "request", "a & b", "x"};
        auto* field = choose_widget<QLineEdit>();
        if (!field || field->isReadOnly()) return "";
        field->setFocus();
        field->setText(TEXTS[choose(std::size(TEXTS))]);
        // setText() doesn't finish an edit as Return would, so the signal is emitted by hand.
        emit field->editingFinished();
        return "text " + field->text().toStdString();
    }

    // With a signal selected and the focus on the node list, as most entries are for signals.
    std::string trigger_action() {
        BREQ_VIEW* view = layout()->get_view();
        window->activateWindow();
        view->setFocus();
        if (!manager()->is_empty() && manager()->get_node_count() > 0)
            view->select_only_node(choose(static_cast<std::size_t>(manager()->get_node_count())));
        HOB_QMENU* menu = window->get_menu()->get_edit_menu();
        // The menu never opens here, so the signal is emitted by hand for whatever prepares the
        // entries before they are seen.
        emit menu->aboutToShow();
        QList<QAction*> actions = menu->actions();
        actions.removeIf([this](const QAction* action) {
            return !action->isVisible() || !action->isEnabled() || action->isSeparator() || action->menu() ||
                   action == manager()->get_action(MIVQ_NODE_INSERT_ACTION); // is a tool of its own
        });
        if (actions.isEmpty()) return "";
        QAction* action = actions[choose(static_cast<std::size_t>(actions.size()))];
        const std::string text = "action " + action->text().toStdString();
        action->trigger();
        return text;
    }

    // Presses the mouse anywhere in the node list, and enters a text where that opens a field.
    std::string press_cell() {
        BREQ_VIEW* view = layout()->get_view();
        if (!view->isVisible()) return "";
        window->activateWindow();
        view->setFocus();
        const QPoint point(choose(static_cast<std::size_t>(view->width())),
                           choose(static_cast<std::size_t>(std::min(view->height(), 220))));
        // One press in four is made with Ctrl held down.
        QTest::mouseClick(view, Qt::LeftButton, choose(4) ? Qt::NoModifier : Qt::ControlModifier, point);
        std::string text = "press " + std::to_string(point.x()) + " " + std::to_string(point.y());
        auto* field = qobject_cast<QLineEdit*>(QApplication::focusWidget());
        // Only a field that is a child of the list was opened in it; if anything else has the
        // focus, the step was just the press.
        if (!field || field->parentWidget() != view) return text;
        field->setText(choose(2) ? "1" : "x");
        text += " " + field->text().toStdString();
        // Finishes the entry, so that no open field is left for the comparison.
        QTest::keyClick(field, Qt::Key_Return);
        return text;
    }

    // A row of the captures, the instances or the hierarchy.
    std::string use_tree() {
        auto* tree = choose_widget<QTreeView>();
        if (!tree || tree->model()->rowCount() == 0) return "";
        QModelIndex row =
            tree->model()->index(choose(static_cast<std::size_t>(tree->model()->rowCount())), 0);
        // Goes one level down with a chance of three in four, so a row two levels down is reached
        // in 9 of 16 cases if the tree is that deep.
        while (tree->model()->hasChildren(row) && choose(4))
            row = row.model()->index(choose(static_cast<std::size_t>(row.model()->rowCount(row))), 0, row);
        const std::string name = row.data().toString().toStdString();
        // Elsewhere what is folded belongs to the window.
        const bool keeps_folds = is_in<BREQ_LOG_WIDGET>(tree) || is_in<BREQ_HIERARCHY_WIDGET>(tree);
        switch (choose(4)) {
        case 0:
            if (!keeps_folds || !tree->model()->hasChildren(row)) return "";
            tree->setExpanded(row, !tree->isExpanded(row));
            return "fold or unfold " + name;
        case 1:
            emit tree->doubleClicked(row);
            return "double click " + name;
        case 2:
            if (!tree->editTriggers() || !(row.flags() & Qt::ItemIsEditable)) return "";
            // Goes through the model instead of an editor, after making sure that both the view
            // and the item allow editing.
            tree->model()->setData(row, choose(2) ? "x" : "y");
            return "rename " + name;
        default:
            break;
        }
        tree->setFocus();
        // The row is selected first, since the actions of the tree apply to the selection.
        tree->selectionModel()->select(row, QItemSelectionModel::ClearAndSelect | QItemSelectionModel::Rows);
        QList<QAction*> actions = tree->actions();
        actions.removeIf([this](const QAction* action) {
            return !action->isEnabled() || action->isSeparator() ||
                   action == manager()->get_action(MIVQ_INSTANCE_RENAME_ACTION) || // opens a field
                   action == manager()->get_action(MIVQ_LOG_RENAME_ACTION) ||
                   action == manager()->get_action(MIVQ_INSTANCE_STATUS_HELP_ACTION); // is a tool of its own
        });
        if (actions.isEmpty()) return "";
        QAction* action = actions[choose(static_cast<std::size_t>(actions.size()))];
        const std::string text = action->text().toStdString() + " of " + name;
        action->trigger();
        return text;
    }

    std::string change_preference() {
        static constexpr const char* SETTINGS[] = {
            CFGQ_BREQ_SHOW_DUPLICATE_BUTTONS_STR, CFGQ_BREQ_SHOW_TIME_BARS_STR, CFGQ_BREQ_ALIGN_LEFT_STR,
            CFGQ_BREQ_SHOW_LEADING_ZEROES_STR, CFGQ_BREQ_INTER_LINE_SPACING_STR};
        const char* setting = SETTINGS[choose(std::size(SETTINGS))];
        const int value = choose(2);
        CFGQ_REGISTRY_KEY(CFGQ_KEY_ANALYZER).set_value(setting, value);
        // The setting is written directly and no dialog announces it, so the window is told here.
        // The value is 0 or 1 for the line spacing as well, where it is a number and not a switch.
        window->ntfq_msg_velq_updated(0, true);
        return "preference " + std::string(setting) + " " + std::to_string(value);
    }

    // Into the main window and out of it again.
    std::string move_window() {
        const QSize size = window->window()->size();
        window->get_menu()->get_window_menu()->get_attach_action()->trigger();
        settle();
        EXPECT_EQ(window->window(), main.get());
        main->get_menu()->get_window_menu()->detach_action();
        settle();
        // Detaching may give the window another size, and what the panels show can depend on it.
        window->window()->resize(size);
        return "attach and detach";
    }

    std::string save() {
        is_saved = window->save_file(path("crossing.wdk"));
        return is_saved ? "save" : "";
    }

    std::string undo() {
        // Undo is twice as likely as redo, which needs an undo before it to have any effect.
        const bool is_undo = choose(3) > 0;
        is_undo ? manager()->on_edit_undo() : manager()->on_edit_redo();
        return is_undo ? "undo" : "redo";
    }

    std::string take_step() {
        static constexpr std::string (WINDOW_STEPS::*STEPS[])() = {
            &WINDOW_STEPS::change_tab,   &WINDOW_STEPS::choose_item, &WINDOW_STEPS::click_button,
            &WINDOW_STEPS::switch_group, &WINDOW_STEPS::type_text,   &WINDOW_STEPS::trigger_action,
            &WINDOW_STEPS::undo,         &WINDOW_STEPS::press_cell,  &WINDOW_STEPS::use_tree,
            &WINDOW_STEPS::move_window,  &WINDOW_STEPS::save,        &WINDOW_STEPS::change_preference,
        };
        // Only a save as the very last step allows a comparison with the file, since any later
        // step may change the session again.
        is_saved = false;
        std::string text;
        // Comes to an end because some steps, such as undo() and change_preference(), return a
        // text in every case.
        while (text.empty())
            text = (this->*STEPS[choose(std::size(STEPS))])();
        return text;
    }

    // What a run shows of itself belongs to the window.
    void end_runs() {
        // Gives the runs 200 ms to end by themselves and then stops those still going, so that
        // both windows are described at rest.
        if (!QTest::qWaitFor([this] { return !manager()->is_any_instance_acquiring(); }, 200))
            for (int row = 0; row < manager()->get_num_instances(); ++row)
                if (manager()->is_instance_acquiring(row)) manager()->stop(row);
        EXPECT_TRUE(wait_for_end());
    }

    LINES describe_new_window() {
        // The tabs and the layout go into the session before the other window is made, because it
        // takes them from there. Without this it would come up with older ones and differ for no
        // fault of a panel.
        manager()->save_active_tabs();
        window->store_layout();
        const QPointer<BREQ_FRAME_WND> shown = window;
        auto* other = add_tool<BREQ_FRAME_WND>(true);
        if (is_saved)
            EXPECT_TRUE(other->open_file(path("crossing.wdk")));
        else
            other->get_tx_manager()->open_document(manager()->get_tx_session());
        // The lock mode and the display mode of the states are handed over one by one from the
        // shown window's manager, since opening the session is not relied on to bring them along.
        other->get_tx_manager()->set_lock_mode(manager()->get_lock_mode(false), false);
        other->get_tx_manager()->set_state_display_mode(manager()->get_state_display_mode());
        other->get_layout_widget()->restore_layout_from_session();
        other->get_tx_manager()->update_all_views(nullptr, BREQ_HINT_REFRESH | BREQ_HINT_LAYOUT |
                                                               BREQ_HINT_JTAG | BREQ_HINT_INSTANCES);
        other->get_tx_manager()->update_all_views(nullptr, BREQ_HINT_REFRESH | BREQ_HINT_TRIGGER);
        other->get_tx_manager()->update_all_views(nullptr, BREQ_HINT_CANVAS);
        other->get_tx_manager()->update_all_views(nullptr, BREQ_HINT_REBUILD | BREQ_HINT_JTAG);
        settle();
        // Both windows need the same size, as the layout decides which widgets are visible and in
        // what order they are sorted.
        other->window()->resize(window->window()->size());
        settle();
        const LINES lines = describe(other, !is_saved);
        // Goes before the update below, so that the canvas of the shown window is the last one to
        // take the condition.
        delete other->parentWidget();
        layout()->get_canvas()->on_update(nullptr, BREQ_HINT_CANVAS); // a condition knows one canvas only
        return lines;
    }

    bool is_saved = false; // by the last step, and so a window on the file shows the same
    std::mt19937 random;
    QTimer dialogs;
    QMetaObject::Connection connection;
};

TEST_F(WINDOW_STEPS, LeaveEveryPanelAsInAWindowOpenedAnew) {
    const int count = 40 * get_test_length();
    std::string steps;
    for (int step = 0; step < count; ++step) {
        steps += "\n" + std::to_string(step) + " " + take_step();
        settle();
        // Comes after settle(), so that a run the step has only asked for has had its chance to
        // start.
        end_runs();
        LINES shown;
        LINES expected;
        // A flow program is checked some time after its last change.
        const bool is_true = QTest::qWaitFor(
            [&] {
                // Both windows are described anew at each try, because the late check can change
                // either of them. The last pair stays in the variables for the message.
                shown = describe(window, !is_saved);
                expected = describe_new_window();
                return shown == expected;
            },
            2000);
        // The differences are given in both directions. If both are empty although the test fails,
        // the same lines came in another order.
        ASSERT_TRUE(is_true) << steps << "\nshown:" << get_difference(shown, expected)
                             << "\nanew:" << get_difference(expected, shown);
    }
}

} // namespace
