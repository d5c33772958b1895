/*
 * Two entry points that let the user pick from a TOLM_LIST_DLG, one to activate an open window and
 * one to create a new document. Each row is added with a number, and choose() hands back the
 * number of the chosen row, with a negative value treated as no choice.
 */
#include "tolm_list_dlg.h"

#include <hob_frame_info.h>
#include <hob_frame_mgr.h>
#include <hob_frame_wnd.h>
#include <QMdiSubWindow>
#include <QPointer>
#include <tool_functions.h>

// Open windows and new documents.

extern "C" void tolm_dyn_select_window_dlg(HOB_FRAME_WND* frame, QList<QMdiSubWindow*>* windows) {
    TOLM_LIST_DLG dialog("Windows", frame);
    // A QPointer turns null if its window is destroyed while the dialog is open, which the check
    // after choose() relies on.
    QList<QPointer<HOB_FRAME_WND>> listed;
    for (const QMdiSubWindow* sub : *windows) {
        auto* window = sub ? qobject_cast<HOB_FRAME_WND*>(sub->widget()) : nullptr;
        if (!window) continue;
        // The size before appending is the window's index in listed, so skipped subwindows leave
        // no gaps.
        dialog.add(window->windowIcon(), QString::fromStdString(window->get_file_name()), listed.size());
        listed.append(window);
    }
    const int chosen = dialog.choose();
    if (chosen >= 0 && listed[chosen]) listed[chosen]->activate_window();
}

extern "C" void tolm_dyn_file_new_dlg(HOB_FRAME_WND* frame) {
    TOLM_LIST_DLG dialog("New", frame);
    const int count = HOB_FRAME_MGR::get_size();
    // Two passes put the installed types ahead of the others.
    for (const bool installed : {true, false})
        for (int i = 0; i < count; ++i) {
            const HOB_FRAME_INFO& info = *HOB_FRAME_MGR::get_frame_info_order(i);
            const bool plain = info.get_file_type() >= FIO_FILE_TYPE_PLAIN_FIRST &&
                               info.get_file_type() <= FIO_FILE_TYPE_PLAIN_LAST;
            if (!info.can_do_file_new() || plain || info.is_installed() != installed) continue;
            QString text = QString::fromStdString(info.get_file_type_name());
            if (!installed) text += " (not part of this installation)";
            // The number is the frame order index i, not the row, so it stays valid despite
            // skipped types and the two passes.
            dialog.add(mivq_get_icon(info.get_icon_enum()), text, i, installed);
            if (installed && info.get_clsid() == MIV_CLSID_BRE_DEFAULT_DOC) dialog.select(i);
        }
    const int chosen = dialog.choose();
    if (chosen >= 0)
        HOB_FRAME_MGR::get_frame_mgr()->create_new(HOB_FRAME_MGR::get_frame_info_order(chosen), false);
}

static_assert(tool_matches(TOLM_SELECT_WINDOW_DLG, tolm_dyn_select_window_dlg));
static_assert(tool_matches(TOLM_FILE_NEW_DLG, tolm_dyn_file_new_dlg));
