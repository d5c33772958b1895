#pragma once

#include "hob_auto_names.h"

#include <QAbstractButton>
#include <QList>
#include <QPointer>
#include <QWidget>

// What the commands that test the user interface share. They name a window by its title and what is in it by
// its object name.

// The window of the words; or null.
QWidget* hob_find_titled_window(const ZTCL_ARGS& args);

// The widgets of that class and name in the window of the words, guarded as the slots of one may delete
// another.
template <class WIDGET> QList<QPointer<WIDGET>> hob_find_all_named(const ZTCL_ARGS& args) {
    QList<QPointer<WIDGET>> widgets;
    if (const QWidget* window = hob_find_titled_window(args))
        for (WIDGET* widget : window->findChildren<WIDGET*>())
            if (widget->objectName() == args.get_one_arg_pos_option("object_name"_option))
                widgets.append(widget);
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

// Milliseconds until a script answers the dialog that the command opens.
int hob_get_wait_time(const ZTCL_ARGS& args);
// Has the dialog that the command is about to open answered by the file of its words, if they name one.
void hob_prepare_file_for_dialog(const ZTCL_ARGS& args);

void hob_send_key_press(QWidget* widget, int key);
