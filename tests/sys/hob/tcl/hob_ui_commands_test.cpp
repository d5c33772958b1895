/*
 * Runs the Tcl commands that work the user interface and compares their answers with what the
 * widgets hold afterwards. A test puts widgets into one window, passes scripts to check(), and
 * then reads the counters, selections and notes that slots and event filters filled in while the
 * commands ran. Many commands find their target by window title and object name, so these strings
 * are part of the input, and some names occur twice. In the dialog tests a command blocks in a
 * modal loop while a second script answers the dialog.
 */
#include "../tcl_test.h"

#include <hob_gui_test.h>
#include <mivq_action_enum.h>
#include <mivq_dock_widget.h>
#include <mivq_tree_sheet.h>
#include <mivq_tree_view.h>
#include <QBoxLayout>
#include <QComboBox>
#include <QDialogButtonBox>
#include <QKeyEvent>
#include <QLineEdit>
#include <QListView>
#include <QListWidget>
#include <QMenu>
#include <QPushButton>
#include <QSortFilterProxyModel>
#include <QStandardItemModel>
#include <QTableView>
#include <QTabWidget>
#include <zyl_tst.h>

namespace {

// GoogleTest builds a new fixture for each test, so every test starts with an empty window and may
// use the same names again.
class HOB_UI_COMMANDS_TEST : public TCL_TEST {
protected:
    void SetUp() override {
        TCL_TEST::SetUp();
        // Qt shows the [*] only as a mark for modified content, so a user reads "Test Window".
        // Commands take that title as a whole: "Test" alone finds no window.
        window.setWindowTitle("Test Window[*]");
        window.show();
    }

    template <class WIDGET> WIDGET* add(const char* name) { return add(new WIDGET, name); }
    // The layout makes the window the parent of the widget, so the window deletes it. Children of
    // the window stand in the order of these calls, which decides which of two widgets with the
    // same name is found first.
    template <class WIDGET> WIDGET* add(WIDGET* widget, const char* name) {
        widget->setObjectName(name);
        layout->addWidget(widget);
        widget->show();
        return widget;
    }

    // Two rows and columns; the first row has a child.
    QStandardItemModel* make_model() {
        // Owned by the window and not by a view, so a view that is deleted in the middle of a test
        // leaves its model alone.
        auto* model = new QStandardItemModel(&window);
        for (const char* name : {"a", "b"})
            model->appendRow({new QStandardItem(name), new QStandardItem(QString(name) + "2")});
        model->item(0)->appendRow({new QStandardItem("child"), new QStandardItem("child2")});
        return model;
    }

    QWidget window;
    // Its initializer needs the window, so the two members must stay in this order.
    QVBoxLayout* layout = new QVBoxLayout(&window);
};

// Notes the keys that it gets.
class KEY_NOTES : public QObject {
public:
    using QObject::QObject;
    QList<int> keys;

private:
    // Returning true stops a key press here. The Down and Up keys sent to a table therefore can't
    // move its current row and upset the selection under test. Other events, key releases among
    // them, go on to the widget.
    bool eventFilter(QObject*, QEvent* event) override {
        if (event->type() == QEvent::KeyPress) keys.append(static_cast<QKeyEvent*>(event)->key());
        return event->type() == QEvent::KeyPress;
    }
};

} // namespace

TEST_F(HOB_UI_COMMANDS_TEST, ButtonsAndTexts) {
    auto* button = add(new QPushButton("&Go"), "button");
    button->setToolTip("Goes");
    int clicks = 0;
    QObject::connect(button, &QPushButton::clicked, [&] { ++clicks; });
    add(new QLineEdit("hidden"), "edit");
    add(new QLineEdit("shown"), "edit");
    // findChild gives the first match, so this hides the edit that holds "hidden". The commands
    // must pass over it and work on the second edit of the same name.
    window.findChild<QLineEdit*>("edit")->hide();
    check({
        {"hob_click_button {Test Window} &Go", ""},
        {"hob_click_button_in_widget {Test Window} Go", "! ERROR: There is no button: Go"},
        {"hob_click_button_by_tooltip {Test Window} Goes", ""},
        {"hob_click_button {Test} &Go", "! ERROR: There is no window: Test"},
        {"hob_click_button {} &Go", "! ERROR: There is no window: "},
        {"hob_line_edit_get_text {Test Window} edit", "shown"},
        {"hob_line_edit_set_text {Test Window} edit {new text}", ""},
        {"hob_line_edit_get_text {Test Window} edit", "new text"},
        {"hob_line_edit_set_text {Test Window} none x", "! ERROR: There is no control: none"},
    });
    button->setEnabled(false);
    check({{"hob_click_button {Test Window} &Go", "! ERROR: The button can't be pressed now: &Go"}});
    // One click came by text and one by tooltip. The failed searches and the disabled button add
    // none.
    EXPECT_EQ(clicks, 2);
    EXPECT_EQ(window.findChild<QLineEdit*>("edit")->text(), "hidden");
}

// What a command finds may be gone when a slot has run.
TEST_F(HOB_UI_COMMANDS_TEST, WidgetsMayGoAwayMeanwhile) {
    auto* first = add<QLineEdit>("edit");
    QPointer<QLineEdit> second = add<QLineEdit>("edit");
    // Runs inside the command's own change of the first edit. If the command gathered both edits
    // beforehand, its pointer to the second is dead when it comes back.
    QObject::connect(first, &QLineEdit::textChanged, [&] { delete second; });
    check({{"hob_line_edit_set_text {Test Window} edit x", ""}});
    // A QPointer turns null when its object is deleted, so this shows that the slot did run.
    EXPECT_EQ(second, nullptr);

    QPointer<MIVQ_TREE_VIEW> view = add<MIVQ_TREE_VIEW>("tree");
    view->setModel(make_model());
    // Deletes the view while its own signal is being sent, so the command may not use the view
    // after that.
    QObject::connect(view, &QTreeView::clicked, [&] { delete view; });
    check({{"hob_treeview_select_item {Test Window} tree -rows 0 -column 1", ""}});
    EXPECT_EQ(view, nullptr);

    auto* tabs = add<QTabWidget>("tabs");
    // Both titles begin with "Tab", so both pages are meant by the command. The first click
    // deletes the whole tab widget, and with it the second page and its button.
    for (const char* name : {"Tab 1", "Tab 2"}) {
        auto* page = new QWidget;
        QObject::connect(new QPushButton("Remove", page), &QPushButton::clicked, [tabs] { delete tabs; });
        tabs->addTab(page, name);
    }
    check({{"hob_tabwidget_click_button {Test Window} Tab Remove", ""}});
}

TEST_F(HOB_UI_COMMANDS_TEST, TablesAndLists) {
    auto* table = add<QTableView>("table");
    table->setModel(make_model());
    auto* list = add<QListView>("list");
    list->setModel(make_model());
    // In this mode a newly selected row joins the earlier ones, so rows 0 and 1 are both selected
    // at first. With -clear_prev_selection just the new row is left.
    list->setSelectionMode(QAbstractItemView::MultiSelection);
    KEY_NOTES notes;
    table->installEventFilter(&notes);
    check({
        {"hob_tableview_select_row {Test Window} table 1", ""},
        {"hob_tableview_scroll_to_bottom {Test Window} table", ""},
        {"hob_tableview_select_row {Test Window} table 2", "! ERROR: There is no row: 2"},
        {"hob_tableview_select_row {Test Window} none 1", "! ERROR: There is no control: none"},
        {"hob_tableview_key_press_event {Test Window} table", ""},
        {"hob_tableview_key_press_event {Test Window} table key_up", ""},
        {"hob_tableview_key_press_event {Test Window} table -qt_key 65", ""},
        {"hob_key_press_event {Test Window} table tableview -qt_key 66", ""},
        {"hob_key_press_event {Test Window} table listview -qt_key 67",
         "! ERROR: There is no control: table"},
        {"hob_listview_select_row {Test Window} list -row 0", ""},
        {"hob_listview_select_row {Test Window} list -row 1", ""},
    });
    EXPECT_TRUE(table->selectionModel()->isRowSelected(1));
    // Without a key the command sends Down. Then come key_up and the numbers 65 and 66. The 67
    // never arrives, because the table is not taken for a list view.
    EXPECT_EQ(notes.keys, QList<int>({Qt::Key_Down, Qt::Key_Up, 65, 66}));
    EXPECT_EQ(list->selectionModel()->selectedIndexes().size(), 2);
    check({{"hob_listview_select_row {Test Window} list -row 1 -clear_prev_selection", ""},
           {"hob_listview_select_row {Test Window} list -row 7", "! ERROR: There is no row: 7"}});
    // The request for row 7 fails without touching the selection.
    EXPECT_EQ(list->selectionModel()->selectedIndexes().size(), 1);
}

TEST_F(HOB_UI_COMMANDS_TEST, ItemsOfTrees) {
    auto* view = add<MIVQ_TREE_VIEW>("tree");
    view->setSelectionMode(QAbstractItemView::MultiSelection);
    // With single cells selectable, the texts show exactly which cells a command chose. Selecting
    // row 1 as a whole still takes both of its cells, "b" and "b2".
    view->setSelectionBehavior(QAbstractItemView::SelectItems);
    auto* model = make_model();
    view->setModel(model);
    QStringList clicked;
    QObject::connect(view, &QTreeView::clicked,
                     [&](const QModelIndex& index) { clicked.append(index.data().toString()); });
    const auto get_selected = [view] {
        QStringList texts;
        for (const QModelIndex& index : view->selectionModel()->selectedIndexes())
            texts.append(index.data().toString());
        return texts.join(' ').toStdString();
    };
    // The rows are a path from the top: {0 0} is row 0 and then its child 0, whose column 1 holds
    // "child2". There is no column 9, so row 1 gives its first cell, "b". A path that is empty or
    // leads nowhere is an error and neither selects nor clicks.
    check({{"hob_treeview_select_item {Test Window} tree -rows {0 0} -column 1", ""},
           {"hob_treeview_select_item {Test Window} tree -rows 1 -column 9", ""},
           {"hob_treeview_select_item {Test Window} tree -rows {}", "! ERROR: There is no item: "},
           {"hob_treeview_select_item {Test Window} tree -rows {0 5}", "! ERROR: There is no item: 0 5"}});
    EXPECT_EQ(get_selected(), "child2 b");
    EXPECT_EQ(clicked, QStringList({"child2", "b"}));
    check({{"hob_treeview_select_item {Test Window} tree -rows 0 -clear_prev_selection", ""}});
    EXPECT_EQ(get_selected(), "a");
    check({{"hob_treeview_select_row {Test Window} tree 1 -filename x", ""}});
    EXPECT_EQ(get_selected(), "a b b2");

    // The content as text: its own cells in each row, check marks, and each view of that name.
    model->item(1)->setCheckable(true);
    model->item(0)->setCheckable(true);
    model->item(0)->setCheckState(Qt::Checked);
    // Text in this role is printed in place of the display text, so the line of the child begins
    // with "shown" and not with "child".
    model->item(0)->child(0)->setData("shown", Qt::UserRole + 1);
    // The expected text is cut where ", Expanded" goes in once the row is open. The child is
    // listed, one tab further in, even while its parent is collapsed.
    const std::string first = "a (checkState: Checked";
    const std::string rest = ") \ta2\n\tshown\tchild2\nb (checkState: Unchecked) \tb2\n";
    check({{"hob_treeview_dump_content {Test Window} tree", first + rest},
           {"hob_treeview_expand_all {Test Window} tree", ""},
           {"hob_treeview_dump_content {Test Window} tree", first + ", Expanded" + rest}});
    QPixmap red(1, 1);
    red.fill(Qt::red);
    // The colour in the last dump, #ff0000, comes from this icon.
    model->item(1)->setIcon(red);
    auto* sorted = new QSortFilterProxyModel(&window);
    sorted->setSourceModel(model);
    // From here on the view hands out indexes of the proxy, so texts, check marks and icons have
    // to be read through the view's model and not from the standard items.
    view->setModel(sorted);
    model->removeRow(0);
    // This second view of the same name has no rows and so adds nothing to the dump.
    add<QTreeView>("tree")->setModel(new QStandardItemModel(&window));
    check({{"hob_treeview_dump_content {Test Window} tree -show_color",
            "b (checkState: Unchecked)  color: #ff0000\tb2\n"},
           {"hob_treeview_dump_content {Test Window} none", "! ERROR: There is no control: none"}});
}

TEST_F(HOB_UI_COMMANDS_TEST, ComboBoxes) {
    // Has no entries. The list command answers for this box, with an empty list, while the text
    // command goes on to the next box and gives "a".
    add<QComboBox>("box");
    auto* box = add<QComboBox>("box");
    box->addItems({"a", "b"});
    auto* other = add<QComboBox>("other");
    other->addItems({"a", "b"});
    KEY_NOTES notes;
    other->installEventFilter(&notes);
    check({
        {"hob_combo_box_get_text {Test Window} box", "a"}, // the first one is empty
        {"hob_combo_box_get_text {Test Window} none", "! ERROR: There is no control: none"},
        {"hob_combo_box_get_list {Test Window} box", ""},
        {"hob_combo_box_get_list {Test Window} other", "a\nb\n"},
        {"hob_combobox_set_current_index {Test Window} other 2", "! ERROR: There is no entry: 2"},
        {"hob_combobox_set_current_index {Test Window} other 1", ""},
        {"hob_combo_box_get_text {Test Window} other", "b"},
        {"hob_combo_box_set_text {Test Window} other A", "! ERROR: There is no entry: A"},
        {"hob_combo_box_set_text {Test Window} none a", "! ERROR: There is no control: none"},
        {"hob_combo_box_get_text {Test Window} other", "b"},
        {"hob_combo_box_set_text {Test Window} other a", ""},
        {"hob_combo_box_key_press_event {Test Window} other", ""},
    });
    EXPECT_EQ(other->currentIndex(), 0);
    // Space is sent when no key is named. The filter swallows it, so the list of the box doesn't
    // pop up.
    EXPECT_EQ(notes.keys, QList<int>({Qt::Key_Space}));
    // An editable box takes text that is not among its entries. Before this, "A" was refused
    // because case matters, and the box kept "b".
    other->setEditable(true);
    check({{"hob_combo_box_set_text {Test Window} other A", ""},
           {"hob_combo_box_get_text {Test Window} other", "A"}});
}

TEST_F(HOB_UI_COMMANDS_TEST, Containers) {
    // Notes the page it is asked for. An empty -page_id leaves the value alone, and the 8 is meant
    // for a window that is no sheet, so 7 remains at the end.
    class SHEET : public MIVQ_TREE_SHEET {
    public:
        void set_current_page(int page_id) override { page = page_id; }
        int page = 0;
    };
    auto* sheet = add<SHEET>("sheet");
    sheet->setWindowTitle("Sheet");
    auto* tabs = add<QTabWidget>("tabs");
    int clicks = 0;
    for (const char* name : {"One", "Two a", "Two b"}) {
        auto* page = new QWidget;
        auto* button = new QPushButton("Go", page);
        QObject::connect(button, &QPushButton::clicked, [&] { ++clicks; });
        auto* menu = new QMenu(page);
        QObject::connect(menu->addAction("Do"), &QAction::triggered, [&] { clicks += 10; });
        tabs->addTab(page, name);
    }
    // Commands for panes take just the title. Each step starts from the state that the last one
    // left, so the order counts: pinning turns Pinned into Minimized, and after another opening,
    // detaching and closing lead to Detached and Closed.
    auto* pane = new MIVQ_DOCK_WIDGET("Test Pane", main);
    main->addDockWidget(Qt::LeftDockWidgetArea, pane);
    check({
        {"hob_tabwidget_select_tab {Test Window} Two", ""},
        {"hob_tabwidget_select_tab {Test Window} Three", "! ERROR: There is no tab: Three"},
        {"hob_tabwidget_click_button {Test Window} Two Go", ""},
        {"hob_tabwidget_click_button {Test Window} Two None", "! ERROR: There is no button: None"},
        {"hob_tabwidget_click_button {Test Window} Three Go", "! ERROR: There is no tab: Three"},
        {"hob_tabwidget_trigger_menu {Test Window} One None", "! ERROR: There is no menu item: None"},
        {"hob_tabwidget_trigger_menu {Test Window} One Do", ""},
        {"hob_treesheet_set_current_page Sheet -page_id 7", ""},
        {"hob_treesheet_set_current_page Sheet -page_id {}", ""},
        {"hob_treesheet_set_current_page {Test Window} -page_id 8",
         "! ERROR: There is no sheet: Test Window"},
        {"hob_dockwidget_open {Test Pane}", ""},
        {"hob_dockwidget_get_visibility_state {Test Pane}", "Pinned"},
        {"hob_dockwidget_click_titilebar_button {Test Pane}", ""},
        {"hob_dockwidget_click_titilebar_button {Test Pane} pin", ""},
        {"hob_dockwidget_get_visibility_state {Test Pane}", "Minimized"},
        {"hob_dockwidget_open {Test Pane}", ""},
        {"hob_dockwidget_click_titilebar_button {Test Pane} detach", ""},
        {"hob_dockwidget_get_visibility_state {Test Pane}", "Detached"},
        {"hob_dockwidget_click_titilebar_button {Test Pane} close", ""},
        {"hob_dockwidget_get_visibility_state {Test Pane}", "Closed"},
        {"hob_dockwidget_get_visibility_state {Test Window}", "! ERROR: There is no pane: Test Window"},
        {"hob_dockwidget_open none", "! ERROR: There is no pane: none"},
    });
    // Selecting takes the first tab whose title begins with "Two", at index 1. The menu in "One"
    // runs without leaving that tab in front.
    EXPECT_EQ(tabs->currentIndex(), 1);
    // Tens count the menu and ones the buttons. "Two" fits "Two a" and "Two b", so Go is clicked
    // in both, which makes 2, and Do runs once, which adds 10.
    EXPECT_EQ(clicks, 12);
    EXPECT_EQ(sheet->page, 7);
}

TEST_F(HOB_UI_COMMANDS_TEST, ScriptAnswersTheDialogThatACommandOpens) {
    int result = -1;
    QObject::connect(add(new QPushButton("Open"), ""), &QPushButton::clicked, [&] {
        QDialog dialog;
        dialog.setWindowTitle("Test Dialog");
        auto* list = new QListWidget(&dialog);
        list->setObjectName("list");
        list->addItems({"a", "b"});
        auto* box = new QComboBox(&dialog);
        box->setObjectName("box");
        box->addItems({"a", "b"});
        QObject::connect(new QPushButton("Take", &dialog), &QPushButton::clicked, &dialog, [&] {
            // Puts the state of three controls into one number: current row 1, plus 10 * 1 for the
            // box, plus 100 * 2 because Qt::Checked is 2, gives 211. Checking row 0 must therefore
            // leave the current row at 1.
            dialog.done(list->currentRow() + 10 * box->currentIndex() + 100 * list->item(0)->checkState());
        });
        // Runs a nested event loop inside the click, so hob_click_button can't return before the
        // dialog is closed.
        result = dialog.exec();
    });
    // A space and brackets mean something to Tcl: unquoted, such a name would be split or partly
    // run as a command. The bare name is enough later because SetUp makes this directory the
    // current one.
    write(path("a [b].tcl"), "set name [hob_get_active_modal_dialog_name]\n"
                             "set count [hob_get_listwidget_row_count_in_amd list]\n"
                             "hob_listwidget_select_row_in_amd list -row 1\n"
                             "hob_listwidget_check_row_in_amd list -row 0\n"
                             "hob_combobox_set_current_index_in_amd box -index 1\n"
                             "hob_click_button_in_active_modal_dialog Take -fullcontrol true\n");
    tst_set_regtest_mode(true);
    // The command answers -1 although the dialog ended with 211, so the two values are separate.
    // The second case reads variables that the script set, which shows that it ran at global
    // level.
    check({
        {"hob_click_button {Test Window} Open -wait_time 1 -filename {a [b].tcl}", "-1"},
        {"list $name $count", "{Test Dialog} 2"},
    });
    EXPECT_EQ(result, 211);
    // A later script takes the place of an earlier one. Its result is the answer.
    const struct {
        const char* script;
        int result;
    } cases[] = {
        {"expr 1", QDialog::Accepted}, {"expr 0", QDialog::Rejected}, {"error x", QDialog::Rejected}};
    // A script that gives 1 accepts the dialog. One that gives 0 or fails rejects it.
    for (const auto& test : cases) {
        // Replaced by the next call before a dialog opens, so it never runs and its variable
        // doesn't exist afterwards.
        hob_prepare_for_modal_dlg_if_in_test("set earlier 1", 0);
        hob_prepare_for_modal_dlg_if_in_test(test.script, 1);
        run("hob_click_button {Test Window} Open");
        EXPECT_EQ(result, test.result) << test.script;
    }
    EXPECT_EQ(run("info exists earlier"), "0");
    // TCL_TEST::TearDown doesn't reset this mode, so the test does. No dialog is open in the cases
    // below: asking for the name still succeeds, and -fullcontrol true turns the message about the
    // button into a bare -1.
    tst_set_regtest_mode(false);
    check({
        {"hob_get_active_modal_dialog_name", "<none>"},
        {"hob_listwidget_select_row_in_amd list -row 0", "! ERROR: There is no dialog with a control: list"},
        {"hob_listwidget_check_row_in_amd list -row 0", "! ERROR: There is no dialog with a control: list"},
        {"hob_get_listwidget_row_count_in_amd {}", "! ERROR: There is no dialog with a control: "},
        {"hob_combobox_set_current_index_in_amd box -index 0",
         "! ERROR: There is no dialog with a control: box"},
        {"hob_click_button_in_active_modal_dialog Take -fullcontrol true", "! -1"},
        {"hob_click_button_in_active_modal_dialog Take", "! ERROR: There is no button: Take"},
    });
}

TEST_F(HOB_UI_COMMANDS_TEST, FailsWhenTheDialogGetsNoAnswer) {
    struct CHOOSY_DIALOG : QDialog {
        // Ignores acceptance, like a dialog that finds its input wrong. The slot is virtual, so
        // the connection to QDialog::accept below ends here too.
        void accept() override {}
    };
    QObject::connect(add(new QPushButton("Open"), ""), &QPushButton::clicked, [] {
        CHOOSY_DIALOG dialog;
        dialog.setWindowTitle("Test Dialog");
        auto* buttons = new QDialogButtonBox(QDialogButtonBox::Ok, &dialog);
        QObject::connect(buttons, &QDialogButtonBox::accepted, &dialog, &QDialog::accept);
        dialog.exec();
    });
    write(path("yes.tcl"), "expr 1");
    write(path("ok.tcl"), "hob_click_button_in_active_modal_dialog OK");
    write(path("no.tcl"), "expr 0");
    write(path("error.tcl"), "error x");
    tst_set_regtest_mode(true);
    const std::string open = "hob_click_button {Test Window} Open -wait_time 1 -filename ";
    const std::string refusal = "! ERROR: The dialog \"Test Dialog\" did not take what was entered.";
    // The first script accepts by its result and the second by the button. Both leave the dialog
    // open, so the command has to end it, or exec() would never return. A failing script is
    // reported with its own message. Rejecting still works here, so the last script's 0 comes
    // back.
    check({{open + "yes.tcl", refusal},
           {open + "ok.tcl", refusal},
           {open + "error.tcl", "! ERROR: x"},
           {open + "no.tcl", "0"}});
    tst_set_regtest_mode(false);
}

TEST_F(HOB_UI_COMMANDS_TEST, MenuActionsGoByTheirNames) {
    QAction* action = main->find_action(MIVQ_NEW_ACTION);
    ASSERT_NE(action, nullptr);
    int count = 0;
    // Cuts off what the action normally does, so that triggering it only counts. This has to come
    // before the connection below, which it would otherwise remove as well.
    action->disconnect();
    QObject::connect(action, &QAction::triggered, [&] { ++count; });
    check({{"hob_trigger_menu_action MIVQ_NEW_ACTION", ""},
           {"hob_trigger_menu_action none", "! ERROR: There is no menu item: none."},
           {"hob_trigger_menu_action {}", "! ERROR: There is no menu item: ."}});
    action->setEnabled(false);
    check({{"hob_trigger_menu_action MIVQ_NEW_ACTION",
            "! ERROR: The menu item can't be chosen now: MIVQ_NEW_ACTION."}});
    // Neither the unknown names nor the disabled action got through.
    EXPECT_EQ(count, 1);
}

TEST_F(HOB_UI_COMMANDS_TEST, MouseIsReleasedLater) {
    class VIEW : public QWidget {
    public:
        // Holds presses as they are and releases negated, so a click at (3, 4) gives (3, 4) and
        // then (-3, -4). At (0, 0) the two would look the same.
        QList<QPoint> points;

    private:
        void mousePressEvent(QMouseEvent* event) override { points.append(event->pos()); }
        void mouseReleaseEvent(QMouseEvent* event) override { points.append(-event->pos()); }
    };
    auto* view = add<VIEW>("view");
    auto* closed = add<VIEW>("closed");
    check({{"hob_widget_mouse_click -x 3 -y 4", ""},
           {"hob_widget_mouse_click -x 3 -y 4 -view_name view", ""},
           {"hob_widget_mouse_click -x 3 -y 4 -view_name closed", ""}});
    // Of the three clicks only the one that names this view reached it, and so far only its press.
    EXPECT_EQ(view->points, QList<QPoint>({{3, 4}}));
    // The release for this widget is still due, and must cope with the widget being gone.
    delete closed;
    // The 2100 milliseconds have to be longer than the delay of the release. Events go on during
    // the wait, so the release can arrive.
    run("after 2100 {set released 1}; hob_ui_vwait released");
    EXPECT_EQ(view->points, QList<QPoint>({{3, 4}, {-3, -4}}));
}
