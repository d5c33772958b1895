#include "hob_frame_info.h"
#include "hob_frame_mgr.h"
#include "hob_frame_wnd.h"
#include "hob_messages.h"
#include "hob_prj_ui_mgr.h"
#include "hob_project.h"
#include "tool_functions.h"

#include <algorithm>
#include <mivq_native_file_dlg.h>
#include <mivq_wait_cursor.h>
#include <msg_failures.h>
#include <QCheckBox>
#include <QFileInfo>
#include <zyl_ntfq.h>
#include <zyl_tst.h>

// Saving the window's document.

bool HOB_FRAME_WND::save_file(const QString& path) {
    if (path.isEmpty()) return true;
    const bool has_new_name = m_untitled || m_filepath != path.toStdString();
    take_path(path);
    if (has_new_name) update_mru_file(path);
    emit modified();
    const std::string saved = m_filepath.fullpath();
    ntfq_broadcast_notify(NTFQ_MSG_HOB_FILE_SAVED, reinterpret_cast<std::uintptr_t>(saved.c_str()));
    return true;
}

bool HOB_FRAME_WND::save_modified(bool ask) {
    // A window may be minimized or behind a tab and still hold changes; only one that is gone has none to
    // lose.
    if (m_closed || m_first_show_pending || !isWindowModified()) return true;
    if (ask) {
        // Without a project, titles leave out the folder. A tool such as the assignment editor has no file.
        const std::string file =
            hob_get_current_project() ? get_shown_path(m_filepath) : m_filepath.fullpath();
        const auto answer = hob_prompt(hob_msg_ynchob_save_file((file.empty() ? m_app_name : file).c_str()));
        if (answer == MSG_PROMPT::MSG_VALUE_NO) return true;
        if (answer != MSG_PROMPT::MSG_VALUE_YES) return false;
    }
    return on_save_action();
}

// For a script, as the tool may say nothing, or not which file it was.
static bool tell_unsaved(bool is_saved, const FIO_PATH& file) {
    if (!is_saved) MSG_FAILURES::add("The file was not saved: " + file.fullpath());
    return is_saved;
}

bool HOB_FRAME_WND::on_save_action() {
    const bool is_saved = m_untitled ? save_as(get_save_as_proposal(true))
                                     : save_file(QString::fromStdString(m_filepath.fullpath()));
    return tell_unsaved(is_saved, m_filepath);
}

void HOB_FRAME_WND::on_save_as_action() {
    tell_unsaved(save_as(get_save_as_proposal(m_untitled)), m_filepath);
}

// The window's path; with the revision's name when that is asked for and free.
FIO_PATH HOB_FRAME_WND::get_save_as_proposal(bool use_revision_name) const {
    const HOB_FRAME_INFO* info = get_frame_info();
    if (!info) MSG_INTERNAL_ERROR("no info parameter", "HOB");
    FIO_PATH proposal = m_filepath;
    PROJ_PROJECT_BASE* project = use_revision_name ? hob_get_current_project() : nullptr;
    const std::string name = project ? project->get_revision() : std::string();
    if (name.empty()) return proposal;

    std::vector<FIO_FILE_TYPE> candidates;
    if (fio_get_editor_type(info->get_file_type()) == FIO_EDITOR_TYPE_MEMORY)
        candidates = FIO_FILE_TYPE_INFO::get_file_type_list(FIO_EDITOR_TYPE_ANY, FIO_EDITOR_TYPE_MEMORY,
                                                            FIO_FILE_TYPE_FLAG_ALL);
    else if (FIO_FILE_TYPE_INFO::is_design_file(info->get_file_type()))
        candidates = FIO_FILE_TYPE_INFO::get_file_type_list(FIO_EDITOR_TYPE_ANY, FIO_EDITOR_TYPE_ANY,
                                                            FIO_FILE_TYPE_FLAG_DESIGN);
    const auto is_taken = [&name](FIO_FILE_TYPE type) {
        return std::ranges::any_of(
            FIO_EXTENSION_TYPE_INFO::get_extension_type_list(type), [&](auto extension) {
                return FIO_FILE_SYSTEM::exists(name + fio_get_extension_string(extension));
            });
    };
    if (!candidates.empty() && std::ranges::none_of(candidates, is_taken)) proposal.base(name);
    return proposal;
}

namespace {

// The document kinds that the dialog offers, each with its filter.
struct SAVE_TYPES {
    explicit SAVE_TYPES(const HOB_FRAME_INFO* info) {
        if (!info) return;
        types = *info->get_save_as_list();
        if (types.empty()) types.push_back(info->get_file_type());
        for (FIO_FILE_TYPE type : types)
            filters += QString::fromStdString(fio_get_file_type_filter(type, true));
        own = std::max<qsizetype>(0, std::ranges::find(types, info->get_file_type()) - types.begin());
        if (own == filters.size()) own = 0;
    }

    // Default extension of the kind that a filter stands for, the window's own for an unknown one.
    std::string get_extension(const QString& filter) const {
        if (types.empty()) return {};
        const qsizetype index = filters.indexOf(filter);
        return fio_get_extension_string(fio_get_default_extension_type(types[index < 0 ? own : index]));
    }

    std::vector<FIO_FILE_TYPE> types;
    QStringList filters;
    qsizetype own = 0;
};

bool can_be_replaced(const FIO_PATH& path) {
    const QFileInfo file(QString::fromStdString(path.fullpath()));
    return !file.exists() || file.permission(QFile::WriteOwner);
}

} // namespace

// Asks for the name; in regression-test mode takes the proposed one. `follow_up` tells whether the file is to
// go into a project, which only the suite's own program asks.
bool HOB_FRAME_WND::choose_save_name(const FIO_PATH& proposed, FIO_PATH* chosen, bool* follow_up) {
    HOB_FRAME_INFO* info = get_frame_info();
    FIO_PATH path = proposed.fullpath().empty() ? m_filepath : proposed;
    if (fio_get_extension_type(path.fullpath()) == FIO_EXTENSION_TYPE_OLD_WAVEFORM)
        path.extension(FIO_EXTENSION_TYPE_WAVEFORM);
    if (path.fullpath().empty() && info) path = info->get_untitled();
    const bool preselect = !path.fullpath().empty() && (m_untitled || can_be_replaced(m_filepath));
    const SAVE_TYPES types(info);
    const QString own_filter = types.filters.value(types.own);
    const bool can_join_project = m_state != HOB_FW_MAIN;
    if (tst_is_regtest_mode()) {
        if (!preselect) return false;
        *chosen = path;
        *follow_up = can_join_project;
        if (!chosen->has_extension()) chosen->extension(types.get_extension(own_filter));
        return true;
    }
    MIVQ_NATIVE_FILE_DLG dialog(this);
    if (can_join_project) {
        dialog.set_special_mode(hob_project_is_open() ? MIVQ_NATIVE_FILE_DLG::ADD_TO_PROJECT
                                                      : MIVQ_NATIVE_FILE_DLG::NEW_PROJECT);
        dialog.get_check_box()->setChecked(true);
    }
    dialog.setFileMode(QFileDialog::AnyFile);
    dialog.setAcceptMode(QFileDialog::AcceptSave);
    // The dialog adds the extension itself, so that its question about replacing a file names the right one.
    const auto set_suffix = [&](const QString& filter) {
        dialog.setDefaultSuffix(QString::fromStdString(types.get_extension(filter)));
    };
    connect(&dialog, &QFileDialog::filterSelected, &dialog, set_suffix);
    if (!types.filters.isEmpty()) {
        dialog.setNameFilters(types.filters);
        dialog.selectNameFilter(own_filter);
    }
    set_suffix(own_filter);
    if (preselect) dialog.selectFile(QString::fromStdString(path.fullpath()));
    if (dialog.exec() != QDialog::Accepted || dialog.selectedFiles().isEmpty()) return false;
    *chosen = dialog.selectedFiles().constFirst().toStdString();
    *follow_up = can_join_project && dialog.get_check_box()->isChecked();
    return true;
}

bool HOB_FRAME_WND::save_as(const FIO_PATH& proposed) {
    FIO_PATH path;
    bool follow_up = false;
    if (!choose_save_name(proposed, &path, &follow_up)) return false;
    const GUID old_clsid = m_clsid;
    take_class_of_file(path);
    {
        const MIVQ_WAIT_CURSOR wait;
        if (!save_file(QString::fromStdString(path.fullpath()))) {
            m_clsid = old_clsid;
            return false;
        }
    }
    if (follow_up) offer_project_for(path);
    return true;
}

// A document saved as another kind of the same tool becomes that kind.
void HOB_FRAME_WND::take_class_of_file(const FIO_PATH& path) {
    const HOB_FRAME_INFO* old_info = get_frame_info();
    const HOB_FRAME_INFO* info = get_frame_info(QString::fromStdString(path.fullpath()));
    if (info && old_info && info->get_server_name() == old_info->get_server_name())
        m_clsid = info->get_clsid();
}

void HOB_FRAME_WND::offer_project_for(const FIO_PATH& path) {
    if (hob_project_is_open()) {
        add_file_to_project(QString::fromStdString(path.fullpath()));
        return;
    }
    if (hob_prompt(hob_msg_ynhob_create_project_from_save_as()) != MSG_PROMPT::MSG_VALUE_YES) return;
    std::string project = path.base();
    QPointer<HOB_FRAME_WND> main = hob_get_main_frame_wnd();
    if (!hob_call_tool(TAVQ_NEW_PROJECT_WIZARD, main.data(), &project, path.full_directory(),
                       path.fullpath()))
        return;
    HOB_PRJ_UI_MGR* mgr = get_prj_ui_mgr();
    if (!mgr) return;
    if (main) main->set_opening_project_from_save_as(true);
    mgr->open_project(project, std::string());
    if (main) main->set_opening_project_from_save_as(false);
}
