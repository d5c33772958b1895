#include "mvr_tx_session.h"

#include "mvr_data_instance.h"
#include "mvr_data_manager.h"
#include "mvr_data_session.h"
#include "mvr_tx_editor_trigger_in_out.h"
#include "mvr_tx_script_recorder.h"
#include "mvr_tx_session_data_group.h"
#include "mvr_tx_tree_object.h"

#include <cstring>
#include <zyl_cfg_ini.h>
#include <zyl_msg.h>

MVR_TX_SESSION::MVR_TX_SESSION(MVR_TX_TREE_OBJECT* tree_object, bool use_gen2)
    : m_use_gen2(use_gen2 ? !cfg_is_on("use_mvr_tx_gen1") : cfg_is_on("use_mvr_tx_gen2"))
    , m_data_manager(MVR_DATA_MANAGER::get_data_repository_manager())
    , m_tree_object(tree_object)
    , m_script_recorder(std::make_unique<MVR_TX_SCRIPT_RECORDER>()) {
    MSG_CHECK(m_data_manager != NULL, "MVR");
}

MVR_TX_SESSION::~MVR_TX_SESSION() {
    m_data_group.clear(); // before the prototype, which owns objects that the trigger editors use
}

int MVR_TX_SESSION::get_num_instances() const {
    int rows = 0;
    for (const auto& group : m_data_group)
        rows += group->get_row_count();
    return rows;
}

int MVR_TX_SESSION::translate_instance_index(int row) const {
    if (row < 0) return -1;
    for (std::size_t i = 0; i < m_data_group.size(); ++i) {
        row -= m_data_group[i]->get_row_count();
        if (row < 0) return static_cast<int>(i);
    }
    return -1;
}

MVR_TX_SESSION::DATA_GROUP* MVR_TX_SESSION::find_group(int index, bool by_instance_index) const {
    const int instance_index = by_instance_index ? index : translate_instance_index(index);
    if (instance_index < 0 || instance_index >= static_cast<int>(m_data_group.size())) return nullptr;
    return m_data_group[instance_index].get();
}

MVR_TX_INSTANCE* MVR_TX_SESSION::get_instance_at(int index, bool by_instance_index) const {
    const DATA_GROUP* group = find_group(index, by_instance_index);
    return group ? group->m_tx_instance.get() : nullptr;
}

MVR_TX_SIGNAL_SET* MVR_TX_SESSION::get_signal_set_at(int index, bool by_instance_index) const {
    const DATA_GROUP* group = find_group(index, by_instance_index);
    return group ? group->m_tx_signal_set.get() : nullptr;
}

MVR_TX_TRIGGER* MVR_TX_SESSION::get_trigger_at(int index, bool by_instance_index) const {
    const DATA_GROUP* group = find_group(index, by_instance_index);
    return group ? group->m_tx_trigger.get() : nullptr;
}

MVR_DATA_LOG* MVR_TX_SESSION::get_log_at(int index, bool by_instance_index) const {
    const DATA_GROUP* group = find_group(index, by_instance_index);
    return group ? group->get_active_log() : nullptr;
}

bool MVR_TX_SESSION::is_power_up_trigger(int row) const {
    const DATA_GROUP* group = find_group(row, false);
    return group && group->is_power_up_trigger_mode();
}

bool MVR_TX_SESSION::is_power_up_view(int instance_index) const {
    MSG_CHECK(instance_index >= 0, "MVR");
    if (m_data_group.empty()) return false;
    int row = instance_index;
    for (const auto& group : m_data_group) {
        if (row < group->get_row_count()) return row == 1;
        row -= group->get_row_count();
    }
    MSG_INTERNAL_ERROR("internal_count < m_data_group->size()", "MVR");
}

int MVR_TX_SESSION::find_instance_index(const char* name) const {
    if (!name) return -1;
    int row = 0;
    for (const auto& group : m_data_group) {
        const char* instance_name = group->m_tx_instance->get_name(false);
        if (instance_name && std::strcmp(instance_name, name) == 0) return row;
        row += group->get_row_count();
    }
    return -1;
}

bool MVR_TX_SESSION::set_power_up_trigger_mode(int row, bool on) {
    DATA_GROUP* group = find_group(row, false);
    if (!group || group->is_power_up_trigger_mode() == on) return false;
    group->m_tx_trigger->set_power_up_trigger_mode(on);
    return true;
}

bool MVR_TX_SESSION::duplicate_trigger_to_other(int row) {
    DATA_GROUP* group = find_group(row, false);
    return group && group->is_power_up_trigger_mode() &&
           group->m_tx_trigger->duplicate_trigger_to_other(is_power_up_view(row));
}

void MVR_TX_SESSION::update_data_group(int instance_index, MVR_DATA_INSTANCE* instance,
                                       MVR_DATA_SIGNAL_SET* signal_set, MVR_DATA_TRIGGER* trigger) {
    // The old editors go before the new ones load: both would write to the same undo links of other
    // instances.
    m_data_group[instance_index] = std::make_unique<DATA_GROUP>();
    DATA_GROUP& group = *m_data_group[instance_index];
    group.m_tx_instance =
        std::make_unique<MVR_TX_INSTANCE>(instance_index, this, instance, m_script_recorder.get());
    const auto create_editors = m_use_gen2 ? mvr_tx_create_gen2_editors : mvr_tx_create_gen1_editors;
    MVR_TX_INSTANCE_EDITORS editors = create_editors({
        .session = this,
        .instance = group.m_tx_instance.get(),
        .instance_name = group.m_tx_instance->get_name(false),
        .data_signal_set = signal_set,
        .data_trigger = trigger,
        .undo_manager = group.m_tx_instance->get_undo_manager(),
        .change_status = group.m_tx_instance->get_change_status(),
        .prototype = m_tree_object.get(),
        .node_factory = &group.m_node_factory,
        .node_vec_front = &group.m_vectorization_front,
        .data_node_factory = &group.m_data_node_factory,
        .data_node_vec_front = &group.m_data_vectorization_front,
        .script_recorder = m_script_recorder.get(),
        .instance_index = instance_index,
    });
    group.m_tx_signal_set = std::move(editors.signal_set);
    group.m_tx_trigger = std::move(editors.trigger);

    group.show(trigger ? trigger->get_last_log() : nullptr);
    if (group.m_active_log.get()) group.m_tx_instance->set_setup_tab_selected(false);
}

void MVR_TX_SESSION::instance_renamed(const char* old_name, const char* new_name) {
    for (const auto& group : m_data_group) {
        const MVR_DATA_INSTANCE& instance = *group->m_tx_instance->get_data_instance();
        for (int i = 0; i < instance.get_num_signal_sets(); ++i)
            mvr_tx_rename_trigger_in_source(instance.get_signal_set_at(i), old_name, new_name);
        group->m_tx_trigger->instance_renamed(old_name, new_name);
    }
}
