#pragma once

#include "hob_auto_names.h"

#include <QAbstractButton>
#include <QComboBox>
#include <QList>
#include <QPointer>
#include <QWidget>

// What the commands that test the user interface share. They name a window by its title and what is in it by
// its object name.

// Makes the command fail, as there is no such window, button or row. Returns TCL_ERROR.
int hob_fail_to_find(const char* kind, const QString& name);

// The window of the words. Without one the command fails.
QWidget* hob_find_titled_window(const ZTCL_ARGS& args);

// The widgets of that class and name in the window of the words, guarded as the slots of one may delete
// another. Without any the command fails.
template <class WIDGET>
QList<QPointer<WIDGET>> hob_find_all_named(const ZTCL_ARGS& args, bool only_visible = false) {
    const QWidget* window = hob_find_titled_window(args);
    if (!window) return {};
    const QString name = args.get_one_arg_pos_option("object_name"_option);
    QList<QPointer<WIDGET>> widgets;
    for (WIDGET* widget : window->findChildren<WIDGET*>())
        if (widget->objectName() == name && (widget->isVisible() || !only_visible)) widgets.append(widget);
    if (widgets.isEmpty()) hob_fail_to_find("control", name);
    return widgets;
}

// The first of them; or null.
template <class WIDGET> WIDGET* hob_find_named(const ZTCL_ARGS& args) {
    const QList<QPointer<WIDGET>> widgets = hob_find_all_named<WIDGET>(args);
    return widgets.isEmpty() ? nullptr : widgets.first().data();
}

// The first button below `parent`, which may be null, with that text or tool tip; or null.
QAbstractButton* hob_find_button(const QWidget* parent, const QString& text,
                                 QString (QAbstractButton::*get_text)() const);
// Presses it. The command fails when that is not possible now.
void hob_click(QAbstractButton* button);

// Makes that entry of the box the current one, or none for -1.
int hob_choose_entry(QComboBox* box, int index);

// Milliseconds until a script answers the dialog that the command opens.
int hob_get_wait_time(const ZTCL_ARGS& args);
// Has the dialog that the command is about to open answered by the file of its words, if they name one.
void hob_prepare_file_for_dialog(const ZTCL_ARGS& args);

void hob_send_key_press(QWidget* widget, int key);
