#include "hob_auto_names.h"
#include "hob_command_support.h"
#include "hob_ui_commands.h"
#include "hob_windows.h"

#include <mivq_dock_widget.h>
#include <mivq_tree_sheet.h>
#include <QAction>
#include <QComboBox>
#include <QLineEdit>
#include <QMenu>
#include <QTabWidget>
#include <zyl_gen.h>

// Combo boxes, tab widgets, dock panes and sheets of pages.

int hob_cmd_combobox_set_current_index(Tcl_Interp*, const ZTCL_ARGS& args) {
    if (auto* box = hob_find_named<QComboBox>(args))
        box->setCurrentIndex(args.get_int_arg_pos_option("index"_option, nullptr));
    return TCL_OK;
}

int hob_cmd_combo_box_set_text(Tcl_Interp*, const ZTCL_ARGS& args) {
    const QString text = args.get_one_arg_pos_option("text"_option);
    auto* box = hob_find_named<QComboBox>(args);
    if (box && box->isEditable())
        box->lineEdit()->setText(text);
    else if (box)
        box->setCurrentIndex(box->findText(text, Qt::MatchExactly | Qt::MatchCaseSensitive));
    return TCL_OK;
}

int hob_cmd_combo_box_get_text(Tcl_Interp* interp, const ZTCL_ARGS& args) {
    const auto boxes = hob_find_all_named<QComboBox>(args);
    QString text;
    for (const QPointer<QComboBox>& box : boxes)
        if (text.isEmpty()) text = box->currentText();
    hob_set_result(interp, text.toStdString());
    return boxes.isEmpty() ? TCL_ERROR : TCL_OK;
}

int hob_cmd_combo_box_get_list(Tcl_Interp* interp, const ZTCL_ARGS& args) {
    const auto* box = hob_find_named<QComboBox>(args);
    QString text;
    for (int i = 0; box && i < box->count(); ++i)
        text += box->itemText(i) + '\n';
    hob_set_result(interp, text.toStdString());
    return TCL_OK;
}

int hob_cmd_combo_box_key_press_event(Tcl_Interp*, const ZTCL_ARGS& args) {
    bool given = false;
    const int key = static_cast<int>(args.get_uint_arg_option("qt_key"_option, &given));
    if (auto* box = hob_find_named<QComboBox>(args)) hob_send_key_press(box, given ? key : Qt::Key_Space);
    return TCL_OK;
}

// --- tab widgets ---

namespace {

QList<QPointer<QTabWidget>> find_tab_widgets(const ZTCL_ARGS& args) {
    QList<QPointer<QTabWidget>> widgets;
    if (const QWidget* window = hob_find_titled_window(args))
        for (QTabWidget* tabs : window->findChildren<QTabWidget*>())
            widgets.append(tabs);
    return widgets;
}

// The pages whose tab has the text of the words in its label.
QList<QPointer<QWidget>> find_pages(const ZTCL_ARGS& args) {
    const QString label = args.get_one_arg_pos_option("tab"_option);
    QList<QPointer<QWidget>> pages;
    for (const QPointer<QTabWidget>& tabs : find_tab_widgets(args))
        for (int i = 0; i < tabs->count(); ++i)
            if (tabs->tabText(i).contains(label)) pages.append(tabs->widget(i));
    return pages;
}

void trigger_action(const QMenu& menu, const QString& text) {
    for (QAction* action : menu.actions())
        if (action->text() == text) {
            action->trigger();
            return;
        }
}

} // namespace

int hob_cmd_tabwidget_select_tab(Tcl_Interp*, const ZTCL_ARGS& args) {
    const QString label = args.get_one_arg_pos_option("tab"_option);
    int status = TCL_ERROR; // what follows would work on another tab
    for (const QPointer<QTabWidget>& tabs : find_tab_widgets(args))
        for (int i = 0; tabs && i < tabs->count(); ++i)
            if (tabs->tabText(i).contains(label)) {
                tabs->setCurrentIndex(i);
                status = TCL_OK;
                break;
            }
    return status;
}

int hob_cmd_tabwidget_click_button(Tcl_Interp*, const ZTCL_ARGS& args) {
    const QString text = args.get_one_arg_pos_option("button"_option);
    int status = TCL_ERROR;
    for (const QPointer<QWidget>& page : find_pages(args)) {
        QAbstractButton* button = hob_find_button(page, text, &QAbstractButton::text);
        if (!button) continue;
        hob_click(button);
        status = TCL_OK;
    }
    return status;
}

int hob_cmd_tabwidget_trigger_menu(Tcl_Interp*, const ZTCL_ARGS& args) {
    const QString text = args.get_one_arg_pos_option("menu"_option);
    QList<QPointer<QMenu>> menus;
    for (const QPointer<QWidget>& page : find_pages(args))
        for (QMenu* menu : page->findChildren<QMenu*>())
            menus.append(menu);
    for (const QPointer<QMenu>& menu : menus)
        if (menu) trigger_action(*menu, text);
    return TCL_OK;
}

// --- dock panes and sheets ---

static MIVQ_DOCK_WIDGET* find_pane(const ZTCL_ARGS& args) {
    return hob_find_widget_of_title<MIVQ_DOCK_WIDGET>(args.get_one_arg_pos_option("title"_option));
}

int hob_cmd_dockwidget_get_visibility_state(Tcl_Interp* interp, const ZTCL_ARGS& args) {
    const MIVQ_DOCK_WIDGET* pane = find_pane(args);
    if (!pane) return TCL_ERROR;
    static const char* const STATES[] = {"Pinned", "Minimized", "Detached", "Closed"};
    const auto state = static_cast<std::size_t>(pane->get_visibility());
    hob_set_result(interp, state < std::size(STATES) ? STATES[state] : "");
    return TCL_OK;
}

int hob_cmd_dockwidget_open(Tcl_Interp*, const ZTCL_ARGS& args) {
    MIVQ_DOCK_WIDGET* pane = find_pane(args);
    if (!pane) return TCL_ERROR;
    pane->open_widget();
    return TCL_OK;
}

int hob_cmd_dockwidget_click_titlebar_button(Tcl_Interp*, const ZTCL_ARGS& args) {
    MIVQ_DOCK_WIDGET* pane = find_pane(args);
    if (!pane) return TCL_ERROR;
    switch (args.get_enum_arg_pos_option("pin|detach|close"_option)) {
    case "pin"_value:
        pane->click_titlebar_button(MIVQ_TITLEBAR_PIN_BUTTON);
        break;
    case "detach"_value:
        pane->click_titlebar_button(MIVQ_TITLEBAR_DETACH_BUTTON);
        break;
    case "close"_value:
        pane->click_titlebar_button(MIVQ_TITLEBAR_CLOSE_BUTTON);
        break;
    }
    return TCL_OK;
}

int hob_cmd_treesheet_set_current_page(Tcl_Interp*, const ZTCL_ARGS& args) {
    const std::vector<std::string> page = args.get_mult_arg_option("page_id"_option);
    auto* sheet = hob_find_widget_of_title<MIVQ_TREE_SHEET>(args.get_one_arg_pos_option("title"_option));
    if (sheet && !page.empty()) sheet->set_current_page(gen_atoi(page.front().c_str()));
    return TCL_OK;
}
