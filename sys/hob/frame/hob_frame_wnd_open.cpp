/*
 * Decides for each path that is opened which window, tool or outside program gets it. The dialog
 * and the drop both lead to open_chosen_file(), which first settles what happens to a main
 * window's own document and then calls the long open_file(). That one tries the special kinds,
 * this window, the windows already open, an external editor and at last the frame manager. The
 * short open_file() merely makes this window take over a path. Searches start at the main frame
 * window and depend on m_filepath, m_untitled and m_closed being right in each window.
 */
#include "hob_file_menu.h"
#include "hob_frame_info.h"
#include "hob_frame_mgr.h"
#include "hob_frame_wnd.h"
#include "hob_menu.h"
#include "hob_messages.h"
#include "hob_project.h"
#include "hob_project_menu.h"
#include "hob_window_menu.h"
#include "tool_functions.h"

#include <mivq_filter.h>
#include <mivq_native_file_dlg.h>
#include <mivq_wait_cursor.h>
#include <QCheckBox>
#include <QComboBox>
#include <QDropEvent>
#include <QFileInfo>
#include <QMdiArea>
#include <QMdiSubWindow>
#include <QMimeData>
#include <QUrl>
#include <zyl_gen.h>

// New and opened documents.

bool HOB_FRAME_WND::new_file() {
    HOB_FRAME_INFO* info = get_frame_info();
    if (!info) return false;
    // While this is set, the name is a proposal only: find_file_in_list() passes the window by,
    // and on_save_action() goes through save_as() instead of writing to that path.
    m_untitled = true;
    if (info->have_untitled()) m_filepath = info->get_untitled();
    if (!m_filepath.fullpath().empty()) set_window_title(m_filepath);
    return true;
}

// A window that is no main window starts another one of its own class without asking. The dialog
// for choosing a kind comes only from a main window, and not from one of the class
// MIV_CLSID_JIVW_CDF_DOC.
void HOB_FRAME_WND::on_new_action() {
    if (!is_main_window())
        hob_create_new_frame_wnd_by_clsid(m_clsid, true);
    else if (m_clsid == MIV_CLSID_JIVW_CDF_DOC)
        hob_create_new_frame_wnd_by_clsid(m_clsid, false);
    else
        hob_call_tool(TOLM_FILE_NEW_DLG, this);
}

void HOB_FRAME_WND::on_open_action() {
    open_file_do_modal(QString());
}

// From now on the window shows what is in that file.
void HOB_FRAME_WND::take_path(const QString& path) {
    m_filepath = path.toStdString();
    m_filepath.become_absolute(); // the current directory changes with the project
    m_untitled = false;
    setWindowFilePath(QString::fromStdString(m_filepath.fullpath()));
    // Unsaved changes count as gone from here on, and save_modified() won't ask about them any
    // more. So that question has to come before a new path is taken, as in open_chosen_file().
    setWindowModified(false);
    set_window_title(m_filepath);
    m_menu->get_project_menu()->enable_project_actions(true, false, false, path);
}

// Doesn't look whether the file exists; the long overload does that when must_exist is set. The
// signal comes after take_path(), so that its receivers find the new name and a cleared modified
// flag.
bool HOB_FRAME_WND::open_file(const QString& path) {
    if (path.isEmpty()) return false;
    take_path(path);
    emit modified();
    return true;
}

bool HOB_FRAME_WND::open_file(const QString& path, bool add_to_project, bool as_text, bool detached,
                              bool must_exist, bool update_mru) {
    HOB_FRAME_MGR* frame_mgr = get_frame_mgr();
    if (!frame_mgr) MSG_INTERNAL_ERROR("no frame mgr", "HOB");
    const std::string name = path.toStdString();
    if (must_exist && !HOB_FRAME_MGR::check_readable(path)) return false;
    const FIO_FILE_TYPE type = fio_get_file_type(name);
    // An empty result means "go on below", a value is the final answer. Opened as text, an archive
    // or a model skips this step and is treated like other files.
    if (const std::optional<bool> opened = as_text ? std::nullopt : open_archive_or_model(path, type))
        return *opened;

    // Returns true so that it can end a return statement. A project file is left out, as it can't
    // be a member of a project.
    const auto add = [&] {
        if (add_to_project && type != FIO_FILE_TYPE_PROJECT) frame_mgr->add_file_to_project(path);
        return true;
    };
    const int editor = fio_get_editor_type(type);
    // The window takes the file itself only if its class belongs to the same editor type. Type 0
    // is ruled out first; otherwise a file and a class that both have no editor would match as 0
    // == 0.
    if (m_state == HOB_FW_MAIN && editor && editor == fio_get_editor_type(fio_get_file_type(m_clsid))) {
        if (!open_file(path)) return false;
        if (update_mru) update_mru_file(path);
        return add();
    }
    // A file that has a window already is brought to front instead of being opened twice. The
    // recent list stays as it is.
    if (find_open_file(path, true)) return add();
    const bool is_link = !as_text && type == FIO_FILE_TYPE_LINK;
    // For a link no tool is looked up, so the test for a missing installation below doesn't apply
    // to it.
    const HOB_FRAME_INFO* tool = is_link ? nullptr : frame_mgr->get_tool(path, as_text);
    const bool use_external_editor = frame_mgr->use_external_text_editor(tool);
    if (use_external_editor && frame_mgr->launch_external_text_editor(name, false)) return add();
    // A project may have files that no tool of this installation shows.
    if (add_to_project && tool && !tool->is_installed()) {
        add();
        set_status_message(tr("%1 belongs to the project now").arg(QFileInfo(path).fileName()));
        // False although the project has taken the file: no window shows it.
        return false;
    }
    // Gets here with an external editor only when its launch has failed. Yes lets the frame
    // manager open the file, any other answer gives up.
    if (use_external_editor &&
        hob_prompt(hob_msg_ynhob_cant_launch_external_editor()) != MSG_PROMPT::MSG_VALUE_YES)
        return false;
    // The file joins the project only after it has been opened.
    return frame_mgr->open_file(path, as_text, detached, update_mru) && add();
}

// Files that no window of the suite opens; nothing when this is none.
std::optional<bool> HOB_FRAME_WND::open_archive_or_model(const QString& path, FIO_FILE_TYPE type) {
    if (type == FIO_FILE_TYPE_ARCHIVE) {
        // The dialog's outcome isn't looked at; for the caller the archive is dealt with, and it
        // goes neither into the project nor into the recent list.
        hob_call_tool(TOLM_RESTORE_ARCHIVE_DLG, hob_get_main_frame_wnd(), path.toStdString());
        return true;
    }
    const std::string model_tool = gen_get_kettric_path() + "dalvren/bin/dalvren";
    // Without the program on disk a model file takes the usual way through the suite.
    if (type != FIO_FILE_TYPE_DSP_MODEL || !FIO_FILE_SYSTEM::exists(model_tool)) return std::nullopt;
    thr_process_create({model_tool, path.toStdString()}, gen_get_module_path());
    return false;
}

namespace {

// Filter of the last accepted dialog.
QString remembered_filter;

// What the suite shows without a text editor.
QString get_first_filter(const HOB_FRAME_MGR& mgr) {
    // Either an external editor or the installed text tool will do. The empty result makes
    // open_file_do_modal() leave the dialog's filter alone.
    const bool has_text_editor = mgr.use_external_text_editor(FIO_FILE_TYPE_TEXT) ||
                                 mgr.get_frame_info(FIO_FILE_TYPE_TEXT)->is_installed();
    return has_text_editor ? QString() : mivq_create_filter(FIO_FILE_TYPE_FLAG_ANALYZER);
}

QStringList get_open_filters() {
    const auto trait = [](int flag) { return mivq_create_filter(flag); };
    const auto editor = [](const char* name, int type) {
        return mivq_create_filter(FIO_FILE_TYPE_FLAG_ALL, QString::fromLatin1(name), type);
    };
    std::vector<FIO_FILE_TYPE> sources = FIO_FILE_TYPE_INFO::get_file_type_list(
        FIO_EDITOR_TYPE_ANY, FIO_EDITOR_TYPE_ANY, FIO_FILE_TYPE_FLAG_SOURCE);
    // Design and settings files have entries of their own in the list below, so they would appear
    // twice.
    std::erase_if(sources, [](FIO_FILE_TYPE type) {
        return FIO_FILE_TYPE_INFO::is_design_file(type) ||
               fio_get_editor_type(type) == FIO_EDITOR_TYPE_SETTINGS;
    });
    return {
        trait(FIO_FILE_TYPE_FLAG_DESIGN),
        mivq_create_filter("Project Files", {FIO_FILE_TYPE_PROJECT}),
        QString::fromStdString(fio_get_file_type_filter(FIO_FILE_TYPE_ARCHIVE, true)),
        mivq_create_filter("Other Source Files", sources),
        editor("Graphic Files", FIO_EDITOR_TYPE_GRAPHIC),
        trait(FIO_FILE_TYPE_FLAG_ANALYZER),
        trait(FIO_FILE_TYPE_FLAG_MODEL),
        trait(FIO_FILE_TYPE_FLAG_SIMULATION),
        trait(FIO_FILE_TYPE_FLAG_SETTINGS),
        trait(FIO_FILE_TYPE_FLAG_DEVICE_CHAIN),
        trait(FIO_FILE_TYPE_FLAG_CONSTRAINTS),
        editor("Memory Files", FIO_EDITOR_TYPE_MEMORY),
        editor("Programming Files", FIO_EDITOR_TYPE_PROGRAMMING),
        trait(FIO_FILE_TYPE_FLAG_SCRIPT),
        trait(FIO_FILE_TYPE_FLAG_REPORT),
        trait(FIO_FILE_TYPE_FLAG_MESSAGES),
        QString::fromStdString(fio_get_file_type_trait_string(FIO_FILE_TYPE_FLAG_ALL)),
    };
}

} // namespace

void HOB_FRAME_WND::open_file_do_modal(const QString& name_filter) {
    MIVQ_NATIVE_FILE_DLG dialog(this);
    dialog.set_special_mode(MIVQ_NATIVE_FILE_DLG::ADD_TO_PROJECT_AND_OPEN_AS);
    const bool programmer = m_clsid == MIV_CLSID_JIVW_CDF_DOC;
    dialog.setNameFilters(programmer
                              ? QStringList{mivq_create_filter(FIO_FILE_TYPE_FLAG_ALL, "Programming Files",
                                                               FIO_EDITOR_TYPE_PROGRAMMING)}
                              : get_open_filters());
    dialog.setFileMode(QFileDialog::ExistingFiles);
    dialog.setAcceptMode(QFileDialog::AcceptOpen);
    dialog.setWindowTitle(tr("Open File"));
    // The caller's filter goes first, then the one of the last accepted dialog, then the default
    // for this installation.
    QString filter = name_filter.isEmpty() ? remembered_filter : name_filter;
    if (filter.isEmpty()) filter = get_first_filter(*HOB_FRAME_MGR::get_frame_mgr());
    if (!filter.isEmpty()) dialog.selectNameFilter(filter);
    dialog.get_check_box()->setEnabled(hob_project_is_open());
    if (dialog.exec() != QDialog::Accepted) return;

    // Set only after the dialog was accepted; a cancelled one leaves the former filter in place.
    remembered_filter = dialog.selectedNameFilter();
    // A disabled box may still be checked, so both are asked. Without an open project nothing is
    // added.
    const bool add = dialog.get_check_box()->isEnabled() && dialog.get_check_box()->isChecked();
    const bool as_text = dialog.get_open_as_combo()->currentIndex() == 1;
    const QPointer<HOB_FRAME_WND> self(this);
    for (const QString& file : dialog.selectedFiles()) {
        if (!self) return;
        open_chosen_file(file, add, as_text, !is_main_window() && m_detached);
    }
}

// Opens a file that the user chose or dropped. A main window that shows a document of its own asks to save it
// first.
void HOB_FRAME_WND::open_chosen_file(const QString& path, bool add_to_project, bool as_text, bool detached) {
    if (is_main_window()) {
        // Looked up before the question about saving: when the file only has to be brought to
        // front, this window keeps its document and nothing is at stake.
        if (m_clsid != MIV_CLSID_JIVW_CDF_DOC && find_open_file(path, true)) {
            if (add_to_project) add_file_to_project(path);
            return;
        }
        // Needed because open_file() may put the new file into this very window. Cancel, or a save
        // that fails, ends the opening; No goes on without saving.
        if (!save_modified(true)) return;
    }
    // Set after the question, so that the user doesn't answer it under a wait cursor.
    const MIVQ_WAIT_CURSOR wait;
    open_file(path, add_to_project, as_text, detached, true, true);
}

void HOB_FRAME_WND::dragEnterEvent(QDragEnterEvent* event) {
    // Qt sends the drop only to a widget that has accepted the drag.
    if (event->mimeData()->hasUrls()) event->acceptProposedAction();
}

void HOB_FRAME_WND::dropEvent(QDropEvent* event) {
    const QList<QUrl> urls = event->mimeData()->urls();
    event->acceptProposedAction();
    // Opening one file may end this window. The guarded pointer is null then, and the remaining
    // files are skipped.
    const QPointer<HOB_FRAME_WND> self(this);
    for (const QUrl& url : urls)
        if (self) open_chosen_file(url.toLocalFile(), false, false, false);
}

void HOB_FRAME_WND::file_properties_action() {
    const MIVQ_WAIT_CURSOR wait;
    // The properties are those of the active window's file, which need not be this window's.
    file_properties_action_impl(get_active_window());
}

void HOB_FRAME_WND::file_properties_action_impl(HOB_FRAME_WND* target) {
    if (target) hob_call_tool(LIRQ_FILE_PROPERTIES, this, target->get_qstring_filepath());
}

void HOB_FRAME_WND::add_file_to_project(const QString& path) {
    if (HOB_FRAME_MGR* mgr = get_frame_mgr()) mgr->add_file_to_project(path);
}

// Returns whether a window has the file. Without `activate` this is a mere lookup: a file changed
// on disk isn't read again, and *is_read becomes false.
bool HOB_FRAME_WND::find_open_file(const QString& path, bool activate, bool* is_read) {
    HOB_FRAME_WND* window = find_window_of_file(path, activate);
    const bool is_changed = window && activate && window->read_changed_file();
    if (window && activate) window->activate_window(); // a question brought the former one to front
    if (is_read) *is_read = is_changed;
    return window;
}

// Searches the main window's own document first, then the detached windows, then those in the MDI
// area.
HOB_FRAME_WND* HOB_FRAME_WND::find_window_of_file(const QString& path, bool activate) {
    HOB_FRAME_WND* main = hob_get_main_frame_wnd();
    if (!main) return nullptr;
    const QFileInfo own_file(QString::fromStdString(main->m_filepath.fullpath()));
    if (!main->m_filepath.fullpath().empty() && own_file.exists() && own_file == QFileInfo(path)) {
        if (main->m_untitled) return nullptr;
        if (activate) activate_widget(main);
        return main;
    }
    if (QMdiSubWindow* sub = find_file_in_list(path, main->m_detached_list)) {
        // The cast can't fail, as find_file_in_list() returns only sub-windows that hold a
        // HOB_FRAME_WND.
        auto* window = qobject_cast<HOB_FRAME_WND*>(sub->widget());
        if (activate) {
            activate_window_invisible(window);
            activate_widget(sub);
        }
        return window;
    }
    QMdiSubWindow* sub =
        main->get_mdi_area() ? find_file_in_list(path, main->get_mdi_area()->subWindowList()) : nullptr;
    if (sub && activate) activate_mdi_window(main, sub);
    return sub ? qobject_cast<HOB_FRAME_WND*>(sub->widget()) : nullptr;
}

// Compares names first and then the files themselves, which needs the file on disk. With /work as
// the current directory, an existing "src/../top.txt" is found in the window of /work/top.txt.
// Closed windows can still be in the list and are passed over.
QMdiSubWindow* HOB_FRAME_WND::find_file_in_list(const QString& path,
                                                const QList<QMdiSubWindow*>& list) const {
    const std::string name = path.toStdString();
    const QFileInfo file(path);
    for (QMdiSubWindow* sub : list) {
        const auto* window = qobject_cast<HOB_FRAME_WND*>(sub->widget());
        if (window && !window->m_untitled && !window->m_closed &&
            (window->m_filepath == name || // also of a file that isn't there yet
             (file.exists() && file == QFileInfo(window->get_qstring_filepath()))))
            return sub;
    }
    return nullptr;
}

// Recent files and projects, open windows.

// The lists are shared; other windows read them when their menus open.
void HOB_FRAME_WND::update_mru_file(const QString& path) {
    const QString full_path = QFileInfo(path).absoluteFilePath(); // the list outlives the current directory
    if (HOB_FRAME_WND* main = get_main_window())
        main->m_menu->get_file_menu()->update_mru(full_path, true, true);
}

void HOB_FRAME_WND::update_mru_project(const QString& path) {
    // The same function as for files, with false for the project list. The path is stored as the
    // caller gives it, so a relative one isn't completed here.
    if (HOB_FRAME_WND* main = get_main_window()) main->m_menu->get_file_menu()->update_mru(path, false, true);
}

void HOB_FRAME_WND::update_mru_window(HOB_FRAME_WND* window) {
    // Goes to this window's own menu, unlike the lists of files and projects, which the main
    // window holds.
    m_menu->get_window_menu()->update_open_window_list(window);
}

void HOB_FRAME_WND::remove_from_window_mru(QMdiSubWindow* sub) {
    m_menu->get_window_menu()->remove_from_open_window_list(sub);
}
