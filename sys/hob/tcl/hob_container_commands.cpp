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

int hob_choose_entry(QComboBox* box, int index) {
    if (index < -1 || index >= box->count()) return hob_fail_to_find("entry", QString::number(index));
    box->setCurrentIndex(index);
    return TCL_OK;
}

int hob_cmd_combobox_set_current_index(Tcl_Interp*, const ZTCL_ARGS& args) {
    auto* box = hob_find_named<QComboBox>(args);
    return box ? hob_choose_entry(box, args.get_int_arg_pos_option("index"_option, nullptr)) : TCL_ERROR;
}

int hob_cmd_combo_box_set_text(Tcl_Interp*, const ZTCL_ARGS& args) {
    const QString text = args.get_one_arg_pos_option("text"_option);
    auto* box = hob_find_named<QComboBox>(args);
    if (!box) return TCL_ERROR;
    const int index = box->findText(text, Qt::MatchExactly | Qt::MatchCaseSensitive);
    if (box->isEditable())
        box->lineEdit()->setText(text);
    else if (index >= 0)
        box->setCurrentIndex(index);
    else
        return hob_fail_to_find("entry", text);
    return TCL_OK;
}

int hob_cmd_combo_box_get_text(Tcl_Interp* interp, const ZTCL_ARGS& args) {
    const auto boxes = hob_find_all_named<QComboBox>(args);
    QString text;
    for (const QPointer<QComboBox>& box : boxes)
        if (text.isEmpty()) text = box->currentText();
    hob_set_result(interp, text.toStdString());
    return TCL_OK;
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

// The pages whose tab has the text of the words in its label. Without any the command fails.
QList<QPointer<QWidget>> find_pages(const ZTCL_ARGS& args) {
    const QWidget* window = hob_find_titled_window(args);
    if (!window) return {};
    const QString label = args.get_one_arg_pos_option("tab"_option);
    QList<QPointer<QWidget>> pages;
    for (const QTabWidget* tabs : window->findChildren<QTabWidget*>())
        for (int i = 0; i < tabs->count(); ++i)
            if (tabs->tabText(i).contains(label)) pages.append(tabs->widget(i));
    if (pages.isEmpty()) hob_fail_to_find("tab", label);
    return pages;
}

bool trigger_action(const QMenu& menu, const QString& text) {
    for (QAction* action : menu.actions())
        if (action->text() == text) {
            action->trigger();
            return true;
        }
    return false;
}

} // namespace

int hob_cmd_tabwidget_select_tab(Tcl_Interp*, const ZTCL_ARGS& args) {
    const QWidget* window = hob_find_titled_window(args);
    if (!window) return TCL_ERROR;
    const QString label = args.get_one_arg_pos_option("tab"_option);
    QList<QPointer<QTabWidget>> widgets;
    for (QTabWidget* tabs : window->findChildren<QTabWidget*>())
        widgets.append(tabs);
    bool is_found = false;
    for (const QPointer<QTabWidget>& tabs : widgets)
        for (int i = 0; tabs && i < tabs->count(); ++i)
            if (tabs->tabText(i).contains(label)) {
                tabs->setCurrentIndex(i);
                is_found = true;
                break;
            }
    return is_found ? TCL_OK : hob_fail_to_find("tab", label);
}

int hob_cmd_tabwidget_click_button(Tcl_Interp*, const ZTCL_ARGS& args) {
    const QString text = args.get_one_arg_pos_option("button"_option);
    const QList<QPointer<QWidget>> pages = find_pages(args);
    bool is_found = pages.isEmpty(); // which has been told
    for (const QPointer<QWidget>& page : pages) {
        QAbstractButton* button = hob_find_button(page, text, &QAbstractButton::text);
        if (!button) continue;
        hob_click(button);
        is_found = true;
    }
    return is_found ? TCL_OK : hob_fail_to_find("button", text);
}

int hob_cmd_tabwidget_trigger_menu(Tcl_Interp*, const ZTCL_ARGS& args) {
    const QString text = args.get_one_arg_pos_option("menu"_option);
    const QList<QPointer<QWidget>> pages = find_pages(args);
    QList<QPointer<QMenu>> menus;
    for (const QPointer<QWidget>& page : pages)
        for (QMenu* menu : page->findChildren<QMenu*>())
            menus.append(menu);
    bool is_found = pages.isEmpty(); // which has been told
    for (const QPointer<QMenu>& menu : menus)
        if (menu && trigger_action(*menu, text)) is_found = true;
    return is_found ? TCL_OK : hob_fail_to_find("menu item", text);
}

// --- dock panes and sheets ---

// Without it the command fails.
template <class WIDGET> static WIDGET* find_titled(const ZTCL_ARGS& args, const char* kind) {
    const QString title = args.get_one_arg_pos_option("title"_option);
    auto* widget = hob_find_widget_of_title<WIDGET>(title);
    if (!widget) hob_fail_to_find(kind, title);
    return widget;
}

static MIVQ_DOCK_WIDGET* find_pane(const ZTCL_ARGS& args) {
    return find_titled<MIVQ_DOCK_WIDGET>(args, "pane");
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
    auto* sheet = find_titled<MIVQ_TREE_SHEET>(args, "sheet");
    if (sheet && !page.empty()) sheet->set_current_page(gen_atoi(page.front().c_str()));
    return TCL_OK;
}
