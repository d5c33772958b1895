// State-machine flow control: a program takes the place of the walk through the levels.

#include "mvr_advanced_trigger_le_usage.h"
#include "mvr_data_string_pair_vec.h"
#include "mvr_tx_change_status.h"
#include "mvr_tx_tree_object.h"
#include "mvr_tx_trigger_gen2.h"

#include <algorithm>
#include <utility>
#include <zyl_msg.h>

namespace {

// set_program writes the text under this key as the only pair, while get_program takes the first
// attribute's value without looking at the key. An attribute placed before it would be read as the
// program.
constexpr const char* PROGRAM_ATTRIBUTE = "state_machine_flow_expression";
// Applies only to counters that a larger count adds. Existing counters keep their width, and flags
// pass 0 instead.
constexpr int NEW_COUNTER_WIDTH = 8;

// Actions on counters and flags are fixed in the design unless the user wants otherwise.
constexpr int DEFAULT_CONFIGURABLE_MASK = PLV_CONFIG_STATE_TRANSITION | PLV_CONFIG_NUMERICAL_VALUE |
                                          PLV_CONFIG_LOGICAL_OPERATOR | PLV_CONFIG_COMPARISON_OPERATOR;

} // namespace

// ---- Switching and the editor's objects

bool MVR_TX_TRIGGER_GEN2::set_state_machine_flow_control(bool on) {
    // The setting is applied before `on` is tested, so switching off takes effect too. It then
    // returns without touching the programs, counters or flags.
    if (!set_setting(&SETTINGS::m_is_state_machine_flow_control_mode, on, {MVR_TX_CHANGE_TRIGGER_FULL}) ||
        !on)
        return true;
    // The objects must exist before edit_flow_control takes its first snapshot, because a snapshot
    // saves only the objects it finds. In the other order, undoing this step could not restore
    // their programs.
    create_flow_control_objects();
    // Typing 0 makes the reset of the mask an undo step of its own, never merged with a neighbour.
    edit_flow_control([this] { m_flow_control_configurable_mask = DEFAULT_CONFIGURABLE_MASK; }, 0);
    return true;
}

// Fills only the empty slots, so a repeated call keeps existing objects and their programs.
// Without a prototype the slots stay null, and get_program and set_program fall back on
// m_flow_control_expression.
void MVR_TX_TRIGGER_GEN2::create_flow_control_objects() {
    for (MVR_TX_TREE_OBJECT*& object : m_state_machine_flow_control)
        if (!object && m_tree_object_prototype) object = m_tree_object_prototype->create_child_object(1);
}

// exchange empties the slot as it hands over the pointer, so no slot keeps a deleted object and a
// second call finds nothing to do.
void MVR_TX_TRIGGER_GEN2::remove_flow_control_objects() {
    for (MVR_TX_TREE_OBJECT*& object : m_state_machine_flow_control)
        if (object) m_tree_object_prototype->delete_child_object(std::exchange(object, nullptr));
}

MVR_TX_TREE_OBJECT* MVR_TX_TRIGGER_GEN2::get_state_machine_flow_control() const {
    // The view flag is the index: false picks slot 0 for the normal program, true picks slot 1 for
    // the power-up program.
    return m_state_machine_flow_control[m_is_power_up_trigger_view];
}

bool MVR_TX_TRIGGER_GEN2::has_program(bool power_up) const {
    // An existing object counts as a program even when its text is empty. Without an object, only
    // non-empty text counts.
    return m_state_machine_flow_control[power_up] || !m_flow_control_expression[power_up].empty();
}

// The program is the object's first attribute.
std::string MVR_TX_TRIGGER_GEN2::get_program(bool power_up) const {
    MVR_TX_TREE_OBJECT* object = m_state_machine_flow_control[power_up];
    // The object takes precedence. The plain text is read only when the slot is null, which
    // matches the place where set_program writes.
    if (!object) return m_flow_control_expression[power_up];
    MVR_DATA_STRING_PAIR_VEC attributes;
    object->get_attributes(&attributes);
    return attributes.empty() ? "" : attributes.front().second;
}

// Stores the text in one place only, the one get_program will read. This method records no undo
// step itself and leaves m_is_flow_control_modified alone, so an edit that must be undoable has to
// run inside edit_flow_control.
void MVR_TX_TRIGGER_GEN2::set_program(bool power_up, const std::string& text) {
    MVR_DATA_STRING_PAIR_VEC attributes{{PROGRAM_ATTRIBUTE, text}};
    if (MVR_TX_TREE_OBJECT* object = m_state_machine_flow_control[power_up])
        object->set_attributes(&attributes);
    else
        m_flow_control_expression[power_up] = text;
}

// ---- Undo: the programs with their counters and flags are one value

class MVR_TX_TRIGGER_GEN2::FLOW_CONTROL_SNAPSHOT {
public:
    // Copies the state as it is at construction, so the moment of construction decides what
    // restore() brings back. Both programs are taken, whichever view is shown.
    explicit FLOW_CONTROL_SNAPSHOT(MVR_TX_TRIGGER_GEN2* trigger)
        : m_trigger(trigger)
        , m_expressions{trigger->m_flow_control_expression[0], trigger->m_flow_control_expression[1]}
        , m_counters(trigger->m_flow_control_counter_vec)
        , m_flags(trigger->m_flow_control_flag_vec)
        , m_configurable_mask(trigger->m_flow_control_configurable_mask) {
        for (const bool power_up : {false, true})
            if (MVR_TX_TREE_OBJECT* object = trigger->m_state_machine_flow_control[power_up])
                m_programs[power_up] = object->take_snapshot();
    }

    // Everything is copied back rather than moved, so the same snapshot can be restored again and
    // undo and redo can alternate.
    bool restore() {
        for (const bool power_up : {false, true}) {
            if (m_programs[power_up]) m_programs[power_up]->restore();
            m_trigger->m_flow_control_expression[power_up] = m_expressions[power_up];
        }
        m_trigger->m_flow_control_counter_vec = m_counters;
        m_trigger->m_flow_control_flag_vec = m_flags;
        m_trigger->m_flow_control_configurable_mask = m_configurable_mask;
        // The restored text, counters, flags or mask may differ from what was last compiled, so
        // the next evaluation is needed even if the program itself is the same.
        m_trigger->m_is_flow_control_modified = true;
        return true;
    }
    // As far as a change of the shown program can tell.
    bool is_program_current() const {
        // The view is looked up at the time of the call, not of the snapshot. With no object in
        // that slot the answer is false, so a program kept as plain text never counts as
        // unchanged.
        const auto& program = m_programs[m_trigger->m_is_power_up_trigger_view];
        return program && program->is_current();
    }

private:
    MVR_TX_TRIGGER_GEN2* m_trigger;
    std::unique_ptr<MVR_TX_TREE_SNAPSHOT> m_programs[2]; // null for a session without such objects
    std::string m_expressions[2];
    RESOURCES m_counters;
    RESOURCES m_flags;
    int m_configurable_mask;
};

// One undo step made of two snapshots. The constructor takes the earlier one, so the step must be
// built before the change, and finish() takes the later one once the change is made.
class MVR_TX_TRIGGER_GEN2::FLOW_CONTROL_STEP : public MVR_TX_UNDO_ACTION_ATOMIC {
public:
    FLOW_CONTROL_STEP(MVR_TX_TRIGGER_GEN2* trigger, int typing)
        : m_trigger(trigger)
        , m_typing(typing)
        , m_before(trigger) {}

    int get_typing() const { return m_typing; }
    bool is_undone() const { return m_before.is_program_current(); }
    // emplace replaces an earlier after-state. Continued typing thus extends the step while
    // m_before stays at the start of the run.
    void finish() { m_after.emplace(m_trigger); }
    bool undo() override { return m_before.restore(); }
    // Dereferences m_after unchecked, so finish() must have run before the step can be redone.
    // edit_flow_control sees to that before it adds the step to the history.
    bool redo() override { return m_after->restore(); }

private:
    MVR_TX_TRIGGER_GEN2* m_trigger;
    const int m_typing;
    FLOW_CONTROL_SNAPSHOT m_before;
    std::optional<FLOW_CONTROL_SNAPSHOT> m_after;
};

// Runs a change as an undoable step. Typing 0 stands for a separate edit, and another value joins
// it to the latest step if that has the same value. Two edits with typing 5 give one step, from
// before the first to after the second; a following edit with typing 6 starts a new one.
void MVR_TX_TRIGGER_GEN2::edit_flow_control(const std::function<void()>& change, int typing) {
    MVR_TX_UNDO_MANAGER* history = m_tree->get_undo_manager();
    // The cast gives null when the latest step is of another kind, so any other action in between
    // ends the run of typing.
    auto* latest = dynamic_cast<FLOW_CONTROL_STEP*>(history->get_latest_step());
    const bool is_continued = latest && typing != 0 && latest->get_typing() == typing;
    // Built before change() runs, since the constructor records the state to return to. A
    // continued run needs no new step, because the latest one already holds the older state.
    auto new_step = is_continued ? nullptr : std::make_unique<FLOW_CONTROL_STEP>(this, typing);
    FLOW_CONTROL_STEP* step = is_continued ? latest : new_step.get();
    change();
    m_is_flow_control_modified = true;
    // Typing that brings the shown program back to where the step began leaves nothing to undo.
    // The step is removed, or never added, instead of staying in the history without effect.
    if (typing != 0 && step->is_undone()) {
        step->undo(); // to the last blank
        // Dropping comes after undo(), since `step` points to the step in the history here and
        // must not be used afterwards. A new step was never added and ends with its unique_ptr.
        if (is_continued) history->drop_latest_step();
        return;
    }
    step->finish();
    // The step is already in the history and finish() has just renewed its after-state. Adding it
    // again would give two steps for one run of typing.
    if (is_continued) return;
    history->add_atomic_action(std::move(new_step));
    get_change_status()->raise(MVR_TX_CHANGE_FLOW_CONTROL);
}

// ---- Counters and flags

int MVR_TX_TRIGGER_GEN2::get_flow_control_counter_count() const {
    return static_cast<int>(m_flow_control_counter_vec.size());
}

int MVR_TX_TRIGGER_GEN2::get_flow_control_flag_count() const {
    return static_cast<int>(m_flow_control_flag_vec.size());
}

// An index out of range gives null and leaves the outputs untouched, and either output may be
// null. The returned text belongs to the counter's record, so it lasts only until that counter is
// renamed or the list changes.
const char* MVR_TX_TRIGGER_GEN2::get_flow_control_counter_at(int index, int* width,
                                                             unsigned int* initial_value) const {
    if (index < 0 || index >= get_flow_control_counter_count()) return nullptr;
    const FLOW_CONTROL_RESOURCE& counter = m_flow_control_counter_vec[index];
    if (width) *width = counter.width;
    if (initial_value) *initial_value = counter.initial_value;
    return counter.name.c_str();
}

const char* MVR_TX_TRIGGER_GEN2::get_flow_control_flag_at(int index, int* initial_value) const {
    if (index < 0 || index >= get_flow_control_flag_count()) return nullptr;
    const FLOW_CONTROL_RESOURCE& flag = m_flow_control_flag_vec[index];
    // Flags share the record type of counters, whose initial value is unsigned, hence the
    // conversion here and the opposite one in set_flow_control_flag_at.
    if (initial_value) *initial_value = static_cast<int>(flag.initial_value);
    return flag.name.c_str();
}

// Callers pass only the list they are changing, so a counter's name is compared with counters and
// levels but not with flags.
bool MVR_TX_TRIGGER_GEN2::is_resource_name_used(const RESOURCES& resources, const std::string& name) const {
    // A program that asks for the name of both means the condition.
    return std::ranges::any_of(resources, [&](const auto& resource) { return resource.name == name; }) ||
           std::ranges::any_of(m_trigger_level_config_vec,
                               [&](const LEVEL& level) { return level.m_name == name; });
}

// Shrinking drops entries from the end, and growing appends entries named by position. With c1 and
// c2 present, a count of 4 adds c3 and c4; the whole change is one undo step.
bool MVR_TX_TRIGGER_GEN2::set_resource_count(RESOURCES& resources, int count, char letter, int width) {
    MSG_CHECK(count >= 0, "MVR");
    const std::size_t wanted = static_cast<std::size_t>(count);
    // Leaving early keeps a repeated count from adding an undo step that changes nothing.
    if (resources.size() == wanted) return true;
    const auto change = [&] {
        if (resources.size() > wanted) resources.resize(wanted);
        // Declared outside the loop, so the suffix runs on across new entries. If a level is
        // called c3 and another c4, the new counters become c3_1 and c4_2.
        int suffix = 0;
        while (resources.size() < wanted) {
            // The number comes from the current size, so it is the one-based position of the entry
            // about to be added.
            const std::string base = letter + std::to_string(resources.size() + 1);
            std::string name = base;
            while (is_resource_name_used(resources, name))
                name = base + "_" + std::to_string(++suffix);
            resources.push_back({name, width, 0});
        }
    };
    edit_flow_control(change, 0);
    return true;
}

bool MVR_TX_TRIGGER_GEN2::set_flow_control_counter_count(int count) {
    return set_resource_count(m_flow_control_counter_vec, count, 'c', NEW_COUNTER_WIDTH);
}

bool MVR_TX_TRIGGER_GEN2::set_flow_control_flag_count(int count) {
    return set_resource_count(m_flow_control_flag_vec, count, 'f', 0);
}

// Null pointers mean that a property stays as it is. A name already in use or a width below 1 is
// ignored while the other values still apply, so true says that something changed, not that every
// value was accepted.
bool MVR_TX_TRIGGER_GEN2::set_resource(RESOURCES& resources, int index, const char* name, const int* width,
                                       const unsigned int* initial_value) {
    if (index < 0 || index >= static_cast<int>(resources.size())) return false;
    // The changes are gathered in a copy, so the record is still the old one when
    // edit_flow_control takes its snapshot.
    FLOW_CONTROL_RESOURCE changed = resources[index];
    if (name && !is_resource_name_used(resources, name)) changed.name = name;
    if (width && *width > 0) changed.width = *width;
    if (initial_value) changed.initial_value = *initial_value;
    // Without this comparison, setting the same values again would add an empty undo step.
    if (changed == resources[index]) return false;
    edit_flow_control([&] { resources[index] = changed; }, 0);
    return true;
}

bool MVR_TX_TRIGGER_GEN2::set_flow_control_counter_at(int index, const char* name, int* width,
                                                      unsigned int* initial_value) {
    return set_resource(m_flow_control_counter_vec, index, name, width, initial_value);
}

bool MVR_TX_TRIGGER_GEN2::set_flow_control_flag_at(int index, const char* name, int* initial_value) {
    // A local holds the converted value because set_resource takes a pointer to unsigned. A null
    // or negative initial value is passed on as null and so keeps the present one.
    const unsigned int value = initial_value ? static_cast<unsigned int>(*initial_value) : 0;
    return set_resource(m_flow_control_flag_vec, index, name, nullptr,
                        initial_value && *initial_value >= 0 ? &value : nullptr);
}

bool MVR_TX_TRIGGER_GEN2::is_flow_control_feature_configurable(
    PLV_FLOW_CONTROL_RUNTIME_CONFIG_OPTION option) const {
    return m_flow_control_configurable_mask & option;
}

bool MVR_TX_TRIGGER_GEN2::set_flow_control_feature_configurable(PLV_FLOW_CONTROL_RUNTIME_CONFIG_OPTION option,
                                                                bool on) {
    if (is_flow_control_feature_configurable(option) == on) return false;
    // XOR flips the option's bit, which sets or clears it correctly only because the line above
    // has established that its state differs from `on`.
    edit_flow_control([&] { m_flow_control_configurable_mask ^= option; }, 0);
    return true;
}

// Asks for a new evaluation without recording an undo step, unlike edit_flow_control.
void MVR_TX_TRIGGER_GEN2::set_flow_control_modified() {
    m_is_flow_control_modified = true;
    get_change_status()->raise_lasting(MVR_TX_CHANGE_FLOW_CONTROL);
}

// ---- Compiling the programs

struct MVR_TX_TRIGGER_GEN2::FLOW_PROGRAM {
    // Owned here, so that the tree reached through get_root() can be used after
    // compile_flow_control has returned. The root must not be used once this object is gone.
    std::unique_ptr<PLV_FLOW_CONTROL_FACTORY> factory;
    bool is_valid = false;

    // The flag selects the form of the string, not the program. The power-up program is rendered
    // with false to compare it with the normal one and with true for its own part of the result.
    std::string get_crc_string(bool power_up) const {
        std::string text;
        PLV_FLOW_CONTROL_CRC_GENERATOR().create_flow_control_crc_str(factory->get_root(), &text, power_up);
        return text;
    }

    // Both outputs are needed. If either is null, nothing is written to the other.
    void get_error(std::string* message, int* line) const {
        if (!message || !line) return;
        const char* text = factory->get_first_error_msg(line);
        *message = text ? text : "";
    }
};

// Compiles the current text afresh on each call and caches nothing. The name maps are locals that
// only have to last through create_expression_tree.
MVR_TX_TRIGGER_GEN2::FLOW_PROGRAM MVR_TX_TRIGGER_GEN2::compile_flow_control(bool power_up) const {
    // The compiled program keeps nothing of these.
    PLV_FLOW_CONTROL_RESOURCE_NAME_MAP conditions;
    PLV_FLOW_CONTROL_RESOURCE_NAME_MAP counters;
    PLV_FLOW_CONTROL_RESOURCE_NAME_MAP flags;
    // Starts empty, as populate_flow_contrl_resource_maps fills only the other three.
    PLV_FLOW_CONTROL_RESOURCE_NAME_MAP states;
    populate_flow_contrl_resource_maps(&conditions, &counters, &flags);

    FLOW_PROGRAM program{std::make_unique<PLV_FLOW_CONTROL_FACTORY>()};
    PLV_FLOW_CONTROL_FACTORY& factory = *program.factory;
    factory.set_condition_name_map(&conditions);
    factory.set_counter_name_map(&counters);
    factory.set_state_name_map(&states);
    factory.set_flag_name_map(&flags);
    factory.set_instance_name("internal_eval");
    factory.set_trigger_name("internal_eval");
    factory.set_post_fill_count_width(get_post_fill_count_width());
    factory.set_runtime_configurable_option(m_flow_control_configurable_mask);
    factory.set_storage_qualifier_mode(m_settings.m_storage_qualifier_mode == MVR_SQTYPE_STATE_BASED);
    program.is_valid = PLV_FLOW_CONTROL_UTILITY::create_expression_tree(
        get_program(power_up).c_str(), &factory, is_segment_enabled(), false, 1);
    // The factory leaves this function inside `program` while the maps end here, so its pointers
    // to them are cleared first.
    factory.set_condition_name_map(nullptr);
    factory.set_counter_name_map(nullptr);
    factory.set_state_name_map(nullptr);
    factory.set_flag_name_map(nullptr);
    return program;
}

// As the data trigger does it, or the two programs would never be equal.
void MVR_TX_TRIGGER_GEN2::populate_flow_contrl_resource_maps(
    PLV_FLOW_CONTROL_RESOURCE_NAME_MAP* conditions, PLV_FLOW_CONTROL_RESOURCE_NAME_MAP* counters,
    PLV_FLOW_CONTROL_RESOURCE_NAME_MAP* flags) const {
    // Lowering the trigger level keeps the surplus records in the vector. Stopping at
    // get_trigger_level() keeps their names unknown to the program.
    for (int level = 0; level < get_trigger_level(); ++level)
        conditions->insert_table_entry(m_trigger_level_config_vec[level].m_name.c_str(), 1, 0);
    for (const FLOW_CONTROL_RESOURCE& counter : m_flow_control_counter_vec)
        counters->insert_table_entry(counter.name.c_str(), counter.width, counter.initial_value);
    // A flag is entered with width 1, whatever its record holds; set_flow_control_flag_count
    // stores 0 there.
    for (const FLOW_CONTROL_RESOURCE& flag : m_flow_control_flag_vec)
        flags->insert_table_entry(flag.name.c_str(), 1, flag.initial_value);
}

// Compiles the normal program and then, in power-up trigger mode, the power-up one, and joins
// their CRC strings. A program's error makes the result false only in its own view: with a faulty
// normal program and the power-up view shown, evaluation goes on and the power-up program decides.
bool MVR_TX_TRIGGER_GEN2::evaluate_flow_control_description(std::string* error_message, int* error_line) {
    if (!is_in_state_machine_flow_control_mode()) return true; // and compile it once it is switched on
    m_is_flow_control_modified = false;
    // Cleared before compiling, so a program that fails leaves no string from an earlier success
    // behind.
    m_flow_control_crc_string.clear();
    if (!has_program(false)) return true;

    FLOW_PROGRAM program = compile_flow_control(false);
    const bool is_normal_valid = program.is_valid;
    if (is_normal_valid)
        m_flow_control_crc_string = program.get_crc_string(false);
    else if (!m_is_power_up_trigger_view)
        program.get_error(error_message, error_line);
    if (!is_normal_valid && !m_is_power_up_trigger_view) return false;
    return !is_power_up_trigger_mode() || !has_program(true) ||
           evaluate_power_up_program(is_normal_valid, error_message, error_line);
}

// Runs after the normal program, because it compares with m_flow_control_crc_string and then
// appends to it. is_normal_valid keeps a faulty normal program from being copied over the power-up
// one.
bool MVR_TX_TRIGGER_GEN2::evaluate_power_up_program(bool is_normal_valid, std::string* error_message,
                                                    int* error_line) {
    FLOW_PROGRAM program = compile_flow_control(true);
    // Both programs run on the same hardware: one that needs another is replaced by the normal one.
    if (is_normal_valid && !m_is_power_up_trigger_view &&
        (!program.is_valid || program.get_crc_string(false) != m_flow_control_crc_string)) {
        // Happens only in the normal view, so an edit made in the power-up view stands while that
        // view is shown. The program is compiled again afterwards because the one at hand still
        // reflects the old text.
        set_program(true, get_program(false));
        get_change_status()->expect_commit();
        program = compile_flow_control(true);
    }
    if (program.is_valid) {
        m_flow_control_crc_string += program.get_crc_string(true);
        return true;
    }
    // In the normal view a faulty power-up program is passed over without a message, and the CRC
    // string then holds only the normal part, if any.
    if (!m_is_power_up_trigger_view) return true;
    program.get_error(error_message, error_line);
    return false;
}

// Answers without side effects: it compiles again and leaves the CRC string, the modified mark and
// the programs alone. A missing program counts as valid, and the power-up program matters only in
// its mode.
bool MVR_TX_TRIGGER_GEN2::is_flow_control_valid() const {
    const auto is_valid = [this](bool power_up) {
        return !has_program(power_up) || compile_flow_control(power_up).is_valid;
    };
    return !is_in_state_machine_flow_control_mode() ||
           (is_valid(false) && (!is_power_up_trigger_mode() || is_valid(true)));
}

int MVR_TX_TRIGGER_GEN2::get_flow_control_lcell_usage(DEV_FAMILY_ENUM family) const {
    if (!has_program(false)) return 0;
    // The estimate covers the normal program alone. The compiled program is a temporary that lives
    // until the end of this statement, so its root stays valid throughout the call.
    return MVR_ADVANCED_TRIGGER_LE_USAGE().get_flow_control_estimated_le_usage(
        compile_flow_control(false).factory->get_root(), m_flow_control_configurable_mask, family);
}
