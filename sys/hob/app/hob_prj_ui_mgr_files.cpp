#include "hob_prj_ui_mgr.h"

#include "hob_messages.h"
#include "hob_project.h"

#include <algorithm>
#include <gix_cfgq.h>
#include <kyo_proj.h>
#include <mivq_wait_cursor.h>
#include <yux_zeb.h>
#include <zyl_gen.h>
#include <zyl_msg.h>

// The project's files and its top-level entity.

namespace {

ZEB_MANAGER* get_zeb_manager() {
    ZEB_MANAGER* manager = ZEB_MANAGER::get_zeb_manager();
    if (!manager) MSG_INTERNAL_ERROR("no zeb mgr", "HOB");
    return manager;
}

} // namespace

void HOB_PRJ_UI_MGR::tell_unsaved_settings() {
    hob_prompt(hob_msg_ohob_cant_save_settings(get_zeb_manager()->get_failure().c_str()));
}

bool HOB_PRJ_UI_MGR::set_top_level_entity(const FIO_PATH& file, const std::string& entity) {
    PROJ_PROJECT_BASE* project = hob_get_current_project();
    if (!project) return false;
    const std::string name = entity.empty() ? file.base() : entity;
    ZEB_MANAGER* manager = get_zeb_manager();
    ZEB_WRITE_LOCK lock(manager);
    if (!lock) return false;
    ZEB_MGR_INPUT_PARAMETERS request;
    request.set_variable_type(ZEB_VARIABLE_TOP_ENTITY);
    request.set_value_string(name.c_str());
    manager->set_global_assignment(&request);
    if (!file.empty() && !is_file_included_in_project(file.fullpath())) project->add_file(file.fullpath());
    MIVQ_WAIT_CURSOR::begin();
    const bool saved = lock.release();
    MIVQ_WAIT_CURSOR::end();
    if (!saved) tell_unsaved_settings();
    add_to_recently_selected_top_level_entity_list(QString::fromStdString(name), QString(), true);
    return saved;
}

void HOB_PRJ_UI_MGR::add_to_recently_selected_top_level_entity_list(const QString& entity, QString previous,
                                                                    bool read_previous) {
    const auto& names = CFGQ_RECENTLY_SELECTED_TOP_LEVEL;
    CFGQ_REGISTRY_KEY key(CFGQ_KEY_GENERAL);
    if (read_previous) previous = key.value(names[0]).toString();
    if (!previous.isEmpty() && previous != entity)
        for (std::size_t i = std::size(names) - 1; i > 0; --i)
            key.set_value(names[i], key.value(names[i - 1]).toString());
    key.set_value(names[0], entity);
}

bool HOB_PRJ_UI_MGR::is_file_included_in_project(const std::string& file) {
    ZEB_MANAGER* manager = get_zeb_manager();
    const ZEB_READ_LOCK lock(manager);
    if (!lock) return false;
    std::vector<ZEB_ASSIGNMENT*> files;
    manager->set_trait_filter(ZEB_TRAIT_FILE);
    manager->get_global_assignment_coll(nullptr, &files, false);
    manager->reset_filters();
    if (file.empty()) return !files.empty();
    const FIO_PATH path = gen_find_file(file);
    return !path.empty() && std::ranges::any_of(files, [&](const ZEB_ASSIGNMENT* assignment) {
        return FIO_PATH::os_specific_comparison(assignment->get_value(true), path.fullpath()) == 0;
    });
}

bool HOB_PRJ_UI_MGR::can_open_import_db_dlg() {
    PROJ_PROJECT_BASE* project = hob_get_current_project();
    FIO_PATH directory = project ? project->get_variable_value(ZEB_VARIABLE_DATABASE_EXPORT_DIRECTORY) : "";
    if (directory.empty()) return false;
    if (directory.relative() && !directory.is_unc_path()) directory.become_absolute(project->get_directory());
    std::string pattern = directory.fullpath();
    if (!pattern.ends_with('/')) pattern += '/';
    return !FIO_FIND(pattern + project->get_revision() + "*.*").first().empty();
}
