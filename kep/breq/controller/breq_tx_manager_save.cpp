#include "breq_messages.h"
#include "breq_tx_manager.h"
#include "breq_window.h"

#include <algorithm>
#include <filesystem>
#include <hob_prj_ui_mgr.h>
#include <hob_project.h>
#include <kep_ogh.h>
#include <kyo_proj.h>
#include <mivq_wait_cursor.h>
#include <msg_failures.h>
#include <mvr_data_manager.h>
#include <mvr_data_session.h>
#include <mvr_tx_instance.h>
#include <mvr_tx_session.h>
#include <mvr_tx_trigger.h>
#include <ranges>
#include <wux_dev.h>
#include <yux_zeb.h>
#include <zyl_fio.h>

namespace {

// The open project's analyzer file.
class PROJECT_ANALYZER {
public:
    explicit PROJECT_ANALYZER(const char* file)
        : m_file(file) {
        m_zeb->take_over_settings_file(); // others may have chosen another one
    }

    // Whether the project's device has analyzers. A project may name none.
    bool is_supported() const {
        ZEB_MGR_INPUT_PARAMETERS request;
        request.set_variable_type(ZEB_VARIABLE_FAMILY);
        if (!m_zeb->get_global_assignment(&request)) return true;
        const auto family = static_cast<DEV_FAMILY_ENUM>(m_zeb->get_project_family_enum());
        return DEV_FAMILY_MANAGER::test_trait_of(family, DEV_FAMILY_TRAIT_ANALYZER);
    }
    bool is_enabled() const {
        ZEB_MGR_INPUT_PARAMETERS request;
        request.set_variable_type(ZEB_VARIABLE_ENABLE_ANALYZER);
        if (!m_zeb->get_bool_assignment(&request)) return false;
        request.set_variable_type(ZEB_VARIABLE_ANALYZER_FILE);
        const char* enabled_file = m_zeb->get_global_assignment(&request);
        std::error_code error; // of a file that isn't there yet
        return enabled_file && (FIO_PATH(enabled_file) == m_file ||
                                std::filesystem::equivalent(enabled_file, m_file.fullpath(), error));
    }
    std::string get_relative_path() const {
        FIO_PATH path = m_file;
        path.become_absolute();
        return path.get_relative_to(m_zeb->get_project_path());
    }
    // False when the project's settings cannot be written.
    bool enable() const {
        const MIVQ_WAIT_CURSOR wait;
        ZEB_WRITE_LOCK lock(m_zeb);
        if (!lock) return false;
        const std::string path = get_relative_path();
        ZEB_MGR_INPUT_PARAMETERS request;
        request.set_variable_type(ZEB_VARIABLE_ANALYZER_FILE);
        const char* former = m_zeb->get_global_assignment(&request);
        // Or archives and copies would lack it.
        if (former && FIO_FILE_SYSTEM::exists(former)) hob_get_current_project()->add_file(former);
        set(ZEB_VARIABLE_ENABLE_ANALYZER, "On");
        set(ZEB_VARIABLE_ANALYZER_FILE, path.c_str());
        set(ZEB_VARIABLE_ANALYZER_USE_FILE, path.c_str());
        return lock.release();
    }

private:
    void set(ZEB_VARIABLE_TYPE_ENUM type, const char* value) const {
        ZEB_MGR_INPUT_PARAMETERS request;
        request.set_variable_type(type);
        const ZEB_ASSIGNMENT* present = m_zeb->get_global_assignment_ptr(&request);
        if (const auto* arguments = present ? present->get_arguments() : nullptr)
            for (const auto& [argument, text] : *arguments)
                request.add_argument(argument, text.c_str());
        request.set_value_string(value);
        m_zeb->set_global_assignment(&request);
    }

    ZEB_MANAGER* m_zeb = ZEB_MANAGER::get_zeb_manager();
    const FIO_PATH m_file;
};

} // namespace

bool BREQ_TX_MANAGER::save_document(const char* path) {
    if (!m_tx_session) return false;
    if (m_tx_instance) check_nodes_allocated(-1);
    const MVR_DATA_SESSION* opened =
        MVR_DATA_MANAGER::get_data_repository_manager()->get_session_opened(path);
    if (opened && opened != m_tx_session->get_data_session()) {
        breq_msg_obreq_save_to_open_file()->prompt();
        return false;
    }
    warn_of_conditions();
    warn_of_inputs(true);

    const PROJECT_ANALYZER project(path);
    bool is_to_be_enabled = false;
    if (can_locate() && !is_gallowin_generated() && !project.is_supported()) {
        const MSG_IGNORED_FAILURES ignored; // the file is saved all the same
        breq_msg_obreq_wendrak_not_supported()->prompt();
    } else if (!m_is_to_be_compiled && (!m_window || m_window->is_used_last()) && !is_compiled(path)) {
        const std::string file = project.get_relative_path();
        const auto question = breq_msg_yncbreq_enable_current_wendrak_file_on_save(file.c_str());
        question->set_safe_value(MSG_PROMPT::MSG_VALUE_NO); // a script wants the file saved
        const MSG_PROMPT::MSG_VALUE answer = question->prompt();
        if (answer == MSG_PROMPT::MSG_VALUE_CANCEL) return false;
        is_to_be_enabled = answer == MSG_PROMPT::MSG_VALUE_YES;
    }

    // The last question: while a box is open, the file may change. Boxes run the event loop, too.
    if (!m_tx_session || !may_replace(path)) return false;
    save_active_tabs();
    if (m_window) m_window->store_layout();
    m_choosing_instance = nullptr;
    const bool is_saved = m_tx_session->save_session(path);
    const std::string failure = breq_name_unwritten(path);
    // The next compilation would miss a file that was not written.
    const bool is_project_told = !is_saved || !is_to_be_enabled || project.enable();
    refresh_data_log_cache();
    update_modified_flag();
    if (!is_saved) breq_msg_obreq_cannot_save(failure.c_str())->prompt();
    if (!is_project_told) HOB_PRJ_UI_MGR::tell_unsaved_settings();
    if (m_tx_instance) {
        // What is saved may be what was compiled: the instances' panel tells.
        constexpr unsigned HINT =
            BREQ_HINT_REFRESH | BREQ_HINT_LOGS | BREQ_HINT_TRIGGER | BREQ_HINT_INSTANCES;
        emit updated(nullptr, is_instance_acquiring(-1) ? HINT : HINT | BREQ_HINT_CONFIG);
    }
    return is_saved;
}

bool BREQ_TX_MANAGER::is_compiled(const char* path) const {
    return !can_locate() || is_gallowin_generated() || PROJECT_ANALYZER(path).is_enabled();
}

void BREQ_TX_MANAGER::compile(bool is_other_compiled) {
    const auto get_file = [this] { return m_tx_session->get_data_session()->get_name(); };
    if (is_other_compiled && !PROJECT_ANALYZER(get_file()).is_supported()) {
        breq_msg_obreq_wendrak_not_supported()->prompt();
        return;
    }
    update_modified_flag();
    const auto is_built = [this](int row) { return find_obstacle(row, nullptr) == BREQ_OBSTACLE::NONE; };
    // Where only the simulation is new, the file has all that is compiled, though not the latest captures.
    const bool is_in_file = !is_other_compiled && ogh_is_design_changed() &&
                            std::ranges::all_of(std::views::iota(0, get_num_instances()), is_built);
    m_is_to_be_compiled = is_other_compiled;
    const bool is_saved =
        is_in_file || (m_window->save_modified() && m_tx_session && !m_tx_session->is_modified());
    m_is_to_be_compiled = false;
    if (!is_saved) return; // the file is compiled, which lacks what the user didn't save
    m_window->start_compilation([&] {
        if (!is_other_compiled || PROJECT_ANALYZER(get_file()).enable()) return true;
        HOB_PRJ_UI_MGR::tell_unsaved_settings();
        return false;
    });
}

// Another program, or a window that knows the file by another path, may have written to it. A session that
// came from its stripped copy has never read it, nor one whose file was missing and is back.
bool BREQ_TX_MANAGER::may_replace(const char* path) const {
    const MVR_DATA_SESSION* session = m_tx_session->get_data_session();
    const char* name = session->get_name();
    const bool is_own = name && (FIO_PATH(name) == FIO_PATH(path) || name == path + std::string("*"));
    if (!is_own || !FIO_FILE_SYSTEM::exists(path) || !session->is_file_changed_on_disk()) return true;
    return breq_msg_ynbreq_replace_changed_file(path)->prompt() == MSG_PROMPT::MSG_VALUE_YES && m_tx_session;
}

void BREQ_TX_MANAGER::warn_of_conditions() {
    // Boxes run the event loop, and rows may move then.
    std::vector<std::unique_ptr<MSG_O>> messages;
    for (int row = 0; row < get_num_instances(); ++row) {
        bool is_all_drawn = true;
        for (int level = 0; level < get_trigger_nodes(row)->get_trigger_level(); ++level)
            is_all_drawn = is_all_drawn && is_advanced_trigger(level, row);
        if (is_all_drawn && is_advanced_nodes_used(row) && !is_advanced_trigger_pattern_enabled(-1, row))
            messages.push_back(breq_msg_obreq_unused_post_fitting_triggers(get_instance_name_at(row)));
    }
    const bool are_conditions_used = messages.empty();
    for (int row = 0; are_conditions_used && row < get_num_instances(); ++row)
        for (int level = 0; !is_power_up_row(row) && level < get_condition_count(row); ++level)
            if (!is_condition_complete(level, row))
                messages.push_back(
                    breq_msg_obreq_error_in_advanced_trigger(level + 1, get_instance_name_at(row)));
    for (const auto& message : messages)
        message->prompt();
}

void BREQ_TX_MANAGER::warn_of_inputs(bool in_one_message) {
    if (!m_tx_instance) {
        breq_msg_obreq_zero_instances()->prompt();
        return;
    }
    QStringList empty;
    if (get_data_nodes_used(-1) == 0 && get_data_nodes_allocated(-1) == 0) empty.append("Data");
    if (get_trigger_nodes_used(-1) == 0 && get_trigger_nodes_allocated(-1) == 0) empty.append("Trigger");
    if (in_one_message && empty.size() > 1) empty = {empty.join(" and ")};
    for (const QString& input : empty)
        breq_msg_obreq_zero_input(input.toUtf8())->prompt();
}

bool BREQ_TX_MANAGER::save_modified() {
    if (!is_any_instance_acquiring()) return true;
    breq_msg_obreq_cant_close_wdk_file()->prompt();
    return false;
}

void BREQ_TX_MANAGER::commit_session() {
    if (m_tx_session) m_tx_session->commit_session();
}
