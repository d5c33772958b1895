/*
 * Carries out commands from the menus and toolbars of a frame window. The project commands go to
 * the manager from get_prj_ui_mgr() and do nothing when there is none, while the settings, device
 * and feedback dialogs are reached through hob_load_tool and hob_call_tool. A window has at most
 * one settings dialog, held in m_settings_dlg until settings_dlg_destroyed() clears it. The
 * revision boxes are filled from ZEB_MANAGER, and sq2_revision_change() takes a new choice, checks
 * it against the project's file and reopens the project with it.
 */
#include "hob_frame_mgr.h"
#include "hob_frame_wnd.h"
#include "hob_menu.h"
#include "hob_prj_ui_mgr.h"
#include "hob_project.h"
#include "hob_settings_dlg.h"
#include "hob_view_menu.h"
#include "tool_functions.h"

#include <algorithm>
#include <gix_cfgq.h>
#include <mivq_dock_widget.h>
#include <mivq_message_box.h>
#include <mivq_msg_widget.h>
#include <mivq_safe_connect.h>
#include <mivq_wait_cursor.h>
#include <mivq_zoom_scroll_area.h>
#include <QComboBox>
#include <yux_zeb.h>
#include <zyl_ntfq.h>

// Project actions, settings dialogs, feedback and the combo boxes of the toolbars.

bool HOB_FRAME_WND::on_close_action() {
    // Closes the widget around this window. The result is false when there is no parent, and also
    // when the parent refuses to close.
    return parentWidget() && parentWidget()->close();
}

// window() is the top-level widget, so for a window inside another one the outer window changes
// its size.
void HOB_FRAME_WND::on_fullscreen_action(bool on) {
    if (on)
        window()->showFullScreen();
    else
        window()->showNormal();
}

void HOB_FRAME_WND::on_new_prj_wiz_action() {
    if (HOB_PRJ_UI_MGR* mgr = get_prj_ui_mgr()) mgr->new_prj_wiz_action();
}

void HOB_FRAME_WND::on_open_project_action() {
    if (HOB_PRJ_UI_MGR* mgr = get_prj_ui_mgr()) mgr->open_project_action();
}

// False can also mean that there was no project manager to ask.
bool HOB_FRAME_WND::on_close_project_action() {
    HOB_PRJ_UI_MGR* mgr = get_prj_ui_mgr();
    return mgr && mgr->close_project_action();
}

void HOB_FRAME_WND::on_save_project_action() {
    if (HOB_PRJ_UI_MGR* mgr = get_prj_ui_mgr()) mgr->save_project_action();
}

void HOB_FRAME_WND::new_text_file_action() {
    hob_create_new_frame_wnd_by_file_type(FIO_FILE_TYPE_TEXT, false);
}

void HOB_FRAME_WND::new_smf_file_action() {
    hob_create_new_frame_wnd_by_file_type(FIO_FILE_TYPE_STATE_MACHINE, false);
}

void HOB_FRAME_WND::new_bdf_file_action() {
    hob_create_new_frame_wnd_by_file_type(FIO_FILE_TYPE_BLOCK_DIAGRAM, false);
}

void HOB_FRAME_WND::new_bsf_file_action() {
    hob_create_new_frame_wnd_by_file_type(FIO_FILE_TYPE_BLOCK_SYMBOL, false);
}

void HOB_FRAME_WND::new_med_file_action() {
    hob_create_new_frame_wnd_by_file_type(FIO_FILE_TYPE_MEMORY, false);
}

// Adds the area's actions to the View menu as a group of their own. Nothing is taken out again, so
// a second call would add a second group.
void HOB_FRAME_WND::set_zoom_scroll_area(MIVQ_ZOOM_SCROLL_AREA* area) {
    MSG_CHECK(area != NULL, "HOB");
    HOB_VIEW_MENU* menu = m_menu->get_view_menu();
    menu->addSeparator();
    area->insert_actions(menu);
    menu->addSeparator();
}

// Does nothing when there is no message window yet or when it holds another kind of widget.
void HOB_FRAME_WND::set_active_msg_tab(int index) {
    auto* messages = m_message_window ? qobject_cast<MIVQ_MSG_WIDGET*>(m_message_window->widget()) : nullptr;
    if (messages) messages->set_active_tab(index);
}

// Settings

void HOB_FRAME_WND::open_settings_dlg(int page, bool select_page) {
    // An open dialog changes its page only if select_page is set and page is not negative: (3,
    // false) leaves it where the user was. A new dialog is given the page in any case.
    if (m_settings_dlg) {
        if (select_page && page >= 0) m_settings_dlg->show_page(page);
        activate_widget(m_settings_dlg);
    } else {
        const MIVQ_WAIT_CURSOR wait;
        // Without an open project the dialog gets an empty revision name.
        HOB_PRJ_UI_MGR* mgr = hob_project_is_open() ? get_prj_ui_mgr() : nullptr;
        const QString revision = QString::fromStdString(mgr ? mgr->get_revision_name() : std::string());
        auto* get_dialog = hob_load_tool(SETDQ_GET_SETTINGS_DLG);
        m_settings_dlg = get_dialog ? get_dialog(this, revision, page) : nullptr;
        // The tool may be unavailable or give no dialog; leaving here keeps the refresh() below
        // from using a null pointer.
        if (!m_settings_dlg) return;
        mivq_safe_connect(m_settings_dlg, SIGNAL(destroyed(QObject*)), this,
                          SLOT(settings_dlg_destroyed(QObject*)));
        m_settings_dlg->show();
    }
    m_settings_dlg->refresh();
}

// The pointer goes first, so that the next open_settings_dlg() makes a new dialog. By now only the
// QObject part of the old one is left, which is enough to read its name for unload_dll().
void HOB_FRAME_WND::settings_dlg_destroyed(QObject* object) {
    m_settings_dlg = nullptr;
    if (object) emit unload_dll_signal(object->objectName());
}

void HOB_FRAME_WND::close_settings_dialog() {
    // m_settings_dlg is not cleared here; that happens in settings_dlg_destroyed() once the dialog
    // is really gone.
    if (m_settings_dlg) m_settings_dlg->done(0);
}

void HOB_FRAME_WND::open_device_setting_tab_dlg(int tab) {
    hob_call_tool(DSET_DEVICE_DLG, this, tab);
}

// Feedback

void HOB_FRAME_WND::feedback_action() {
    // The area is the name of the active document's tool, or of this window when no document is
    // active.
    hob_feedback(get_feedback_area(get_active_window()));
}

std::string HOB_FRAME_WND::get_feedback_area(HOB_FRAME_WND* window) const {
    return window ? window->get_app_name() : get_app_name();
}

void HOB_FRAME_WND::hob_feedback(const std::string& area) {
    hob_call_tool(WOBQ_FEEDBACK, area);
}

// Revision and self-help boxes

void HOB_FRAME_WND::populate_sq2_revision() {
    ZEB_MANAGER* zeb_mgr = ZEB_MANAGER::get_zeb_manager();
    if (!zeb_mgr) MSG_INTERNAL_ERROR("no zeb mgr", "HOB");
    std::vector<std::string> revisions;
    zeb_mgr->get_list_of_revisions_for_project(&revisions);
    populate_sq2_revision_impl(std::move(revisions), QString::fromUtf8(zeb_mgr->get_active_revision_name()));
}

// Puts the same sorted names into each revision box. An empty list leaves the boxes as they are.
void HOB_FRAME_WND::populate_sq2_revision_impl(std::vector<std::string> revisions, const QString& active) {
    if (revisions.empty()) return;
    QStringList names;
    for (const std::string& revision : revisions)
        names.append(QString::fromStdString(revision));
    names.sort(Qt::CaseInsensitive);
    for (QComboBox* box : std::as_const(m_revision_boxes)) {
        box->clear();
        box->addItems(names);
        // Sorting ignores case but the search does not, since "top" and "Top" can be two
        // revisions. Without a match the box stays as addItems left it.
        const int index = box->findText(active, Qt::MatchExactly | Qt::MatchCaseSensitive);
        if (index >= 0) box->setCurrentIndex(index);
    }
}

void HOB_FRAME_WND::sq2_revision_change(QString revision) {
    ZEB_MANAGER* zeb_mgr = ZEB_MANAGER::get_zeb_manager();
    if (!zeb_mgr) MSG_INTERNAL_ERROR("no zeb mgr", "HOB");
    const std::string name = revision.toStdString();
    // Copied before the project's file is taken over, so that it still names the revision in use
    // until now.
    const std::string old_name = zeb_mgr->get_active_revision_name();
    const bool is_read = zeb_mgr->take_over_project_file();
    // The revision is looked up only if the file could be read; otherwise the message gives the
    // manager's own reason.
    if (!is_read || !zeb_mgr->is_revision_included_in_project(name.c_str())) {
        const QString reason = is_read ? tr("The project's file has no revision %1 any more.").arg(revision)
                                       : QString::fromStdString(zeb_mgr->get_failure());
        ntfq_broadcast_notify(NTFQ_MSG_ZEB_ASSIGNMENTS_CHANGED); // by others; boxes and lists still show it
        mivq_message_box(reason, MSG_PROMPT_TYPE_OK);
        return;
    }
    if (name == old_name) {
        // The project may have been opened with another revision than the one that its file names first.
        zeb_mgr->set_active_revision_name(name.c_str(), true, true);
        return;
    }
    // A copy, because the path may be needed twice: if the new revision fails to open and leaves
    // no project open, the last branch opens the same project again with old_name.
    const std::string project = zeb_mgr->get_project_full_path();
    HOB_PRJ_UI_MGR* mgr = get_prj_ui_mgr();
    if (!mgr) MSG_INTERNAL_ERROR("no project mgr", "HOB");
    if (mgr->open_project(project, name))
        // Only now: a project whose file names a revision that cannot be opened could not be opened again.
        zeb_mgr->set_active_revision_name(name.c_str(), true, true);
    else if (mgr->project_is_open())
        populate_sq2_revision(); // the box shows the choice
    else
        mgr->open_project(project, old_name);
}

// Null when no toolbar has such a box, so callers have to check.
QComboBox* HOB_FRAME_WND::get_sq2_self_help() const {
    return m_self_help_boxes.isEmpty() ? nullptr : m_self_help_boxes.constFirst();
}

void HOB_FRAME_WND::populate_sq2_self_help() {
    const CFGQ_REGISTRY_KEY key(CFGQ_KEY_SELF_HELP);
    QStringList words;
    // Keeps the order of the keyword ids and skips empty ones: with the second of three empty, the
    // box lists the first and the third.
    for (const char* name : CFGQ_HLZQ_KEYWORD_ID) {
        const QString word = key.value(QLatin1String(name)).toString();
        if (!word.isEmpty()) words.append(word);
    }
    for (QComboBox* box : std::as_const(m_self_help_boxes)) {
        box->clear();
        box->addItems(words);
        // An editable box takes over its first entry when it is filled; this leaves the field
        // blank for typing.
        box->clearEditText();
    }
}
