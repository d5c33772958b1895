/*
 * Turns edits of a trigger into undoable changes of m_settings and into flags that say what the
 * change asks for. A typical setter goes through one of the set_*_setting() helpers, which copies
 * m_settings, alters the copy and hands it to change_settings(); restore_properties() puts a whole
 * state back without a new step. Values held for both triggers are indexed by
 * m_is_power_up_trigger_view, so the view has to be right before such a getter or setter runs. The
 * later parts match trigger inputs with outputs across the session's instances and read from the
 * node tree which wires the nodes need.
 */
#include "mvr_tx_trigger_gen2.h"

#include "mvr_data_signal_set.h"
#include "mvr_data_trigger.h"
#include "mvr_tx_change_status.h"
#include "mvr_tx_instance.h"
#include "mvr_tx_node_values.h"
#include "mvr_tx_session.h"
#include "mvr_tx_signal_set_gen2.h"
#include "mvr_tx_tree_object.h"
#include "mvr_tx_undo_actions.h"
#include "mvr_tx_wire_lookup.h"

#include <bit>
#include <utility>
#include <zyl_msg.h>

namespace {

// From this node version on the buffer's layout is part of the compiled design.
constexpr int COMPILED_BUFFER_VERSION = 6;

} // namespace

MVR_TX_TRIGGER_GEN2::MVR_TX_TRIGGER_GEN2(const MVR_TX_INSTANCE_EDITORS_CONTEXT& context,
                                         std::shared_ptr<TREE> tree, MVR_TX_SIGNAL_SET_GEN2* tx_signal_set)
    : MVR_TX_SIGNAL_NODES_GEN2(std::move(tree), TREE::SETUP_TAB)
    , m_session(context.session)
    , m_tx_instance(context.instance)
    , m_tx_signal_set(tx_signal_set)
    , m_tree_object_prototype(context.prototype)
    , m_trigger_in(context.instance_name, context.session, this, context.undo_manager, context.change_status)
    , m_trigger_out(context.instance_name, context.session, this, context.undo_manager,
                    context.change_status) {
    context.undo_manager->add_observer(this);
}

MVR_TX_TRIGGER_GEN2::~MVR_TX_TRIGGER_GEN2() {
    remove_levels(TRIGGER_LEVEL);
    remove_levels(STORAGE_QUALIFIER_LEVEL);
    // The flow control objects are held by plain pointers, so destroying the members alone would
    // not release them.
    remove_flow_control_objects();
}

// ---- Settings

void MVR_TX_TRIGGER_GEN2::change_settings(const SETTINGS& settings, std::initializer_list<int> flags) {
    // std::exchange stores the new values and yields the old ones, so m_settings is already
    // current when the action is added. Both copies are complete settings, so the step need not
    // know which value was edited.
    auto before = std::make_unique<SETTINGS>(std::exchange(m_settings, settings));
    auto after = std::make_unique<SETTINGS>(settings);
    m_tree->get_undo_manager()->add_atomic_action(
        std::make_unique<MVR_TX_UNDO_ACTION_SET_TRIGGER>(this, std::move(before), std::move(after)));
    for (const int flag : flags)
        get_change_status()->raise(flag);
}

bool MVR_TX_TRIGGER_GEN2::restore_properties(const MVR_TX_TRIGGER_PROPERTIES* properties) {
    MSG_CHECK(properties != NULL, "MVR");
    // Replaces the settings as a whole, adding no undo step and raising no flag, as fits a state
    // that is being put back.
    m_settings = *properties;
    // The restored count may not exceed the levels that exist: with three in the vector, a count
    // of 3 passes and 4 fails. A lower count is fine, as the vector may hold more levels than are
    // in use.
    MSG_CHECK(m_settings.m_trigger_level <= static_cast<int>(m_trigger_level_config_vec.size()), "MVR");
    return true;
}

// Every change of the power-up trigger needs a compilation.
template <class VALUE>
bool MVR_TX_TRIGGER_GEN2::set_shown_setting(VALUE (SETTINGS::*setting)[2], const VALUE& value,
                                            std::initializer_list<int> flags) {
    // The bool is the array index: false picks 0, the normal trigger, and true picks 1, the
    // power-up trigger. An equal value ends here, with no undo step and no flag.
    if ((m_settings.*setting)[m_is_power_up_trigger_view] == value) return false;
    SETTINGS settings = m_settings;
    (settings.*setting)[m_is_power_up_trigger_view] = value;
    // The caller's flags apply to the normal trigger alone. A new trigger position, for one,
    // raises MVR_TX_CHANGE_TRIGGER_SETTINGS in the normal view but MVR_TX_CHANGE_TRIGGER_FULL in
    // the power-up view.
    change_settings(settings, m_is_power_up_trigger_view
                                  ? std::initializer_list<int>{MVR_TX_CHANGE_TRIGGER_FULL}
                                  : flags);
    return true;
}

// Gives the index for reading the buffer layout. Version 5 with the power-up view yields 1;
// version 6 with the same view yields 0, as does the normal view of either. Index 0 suffices from
// version 6 on because set_buffer_setting() then writes both copies.
int MVR_TX_TRIGGER_GEN2::get_buffer_copy() const {
    return m_is_power_up_trigger_view && m_tx_instance->get_effective_version() < COMPILED_BUFFER_VERSION;
}

bool MVR_TX_TRIGGER_GEN2::set_attribute_mem_mode(bool on) {
    set_setting(&SETTINGS::m_is_attribute_mem_mode, on, {MVR_TX_CHANGE_TRIGGER_CONDITIONS});
    return true;
}

MVR_DATA_TRIGGER_POSITION MVR_TX_TRIGGER_GEN2::get_trigger_position() {
    return m_settings.m_trigger_position[m_is_power_up_trigger_view];
}

bool MVR_TX_TRIGGER_GEN2::set_trigger_position(MVR_DATA_TRIGGER_POSITION position) {
    set_shown_setting(&SETTINGS::m_trigger_position, position, {MVR_TX_CHANGE_TRIGGER_SETTINGS});
    return true;
}

int MVR_TX_TRIGGER_GEN2::get_segment_size() const {
    return m_settings.m_segment_size[get_buffer_copy()];
}

bool MVR_TX_TRIGGER_GEN2::set_segment_size(int size) {
    set_buffer_setting(&SETTINGS::m_segment_size, size);
    return true;
}

bool MVR_TX_TRIGGER_GEN2::is_segment_enabled() const {
    return m_settings.m_trigger_type[get_buffer_copy()] == MVR_TTYPE_SEGMENTED;
}

MVR_DATA_TRIGGER_TYPE MVR_TX_TRIGGER_GEN2::get_trigger_type() {
    return m_settings.m_trigger_type[m_is_power_up_trigger_view];
}

// Reports whether the type changed, unlike set_segment_size() and set_trigger_position(), which
// return true in either case.
bool MVR_TX_TRIGGER_GEN2::set_trigger_type(MVR_DATA_TRIGGER_TYPE type) {
    return set_buffer_setting(&SETTINGS::m_trigger_type, type);
}

template <class VALUE>
bool MVR_TX_TRIGGER_GEN2::set_buffer_setting(VALUE (SETTINGS::*setting)[2], const VALUE& value) {
    if (m_tx_instance->get_effective_version() < COMPILED_BUFFER_VERSION)
        return set_shown_setting(setting, value, {MVR_TX_CHANGE_TRIGGER_SETTINGS});
    if ((m_settings.*setting)[0] == value) return false;
    SETTINGS settings = m_settings;
    (settings.*setting)[0] = (settings.*setting)[1] = value;
    // One step carries both copies, so undo cannot part them. The view plays no role here: the
    // flags are the same in both.
    change_settings(settings, {MVR_TX_CHANGE_TRIGGER_FULL, MVR_TX_CHANGE_TRIGGER_CONDITIONS});
    return true;
}

void MVR_TX_TRIGGER_GEN2::set_power_up_trigger_mode(bool on) {
    if (m_settings.m_is_power_up_trigger_mode == on) return;
    set_setting(&SETTINGS::m_is_power_up_trigger_mode, on, {MVR_TX_CHANGE_TRIGGER_FULL});
    // Runs after the setting is stored, so the evaluation finds the mode switched on. The null
    // arguments ask for no error text and no line, and the result is dropped as well.
    if (on) evaluate_flow_control_description(nullptr, nullptr);
}

int MVR_TX_TRIGGER_GEN2::get_post_fill_count_width() const {
    const int size = is_segment_enabled() ? get_segment_size() : m_tx_signal_set->get_sample_depth();
    // The bit width minus one is the base-2 logarithm rounded down: 1024 gives 11 - 1 = 10, and
    // 1000 gives 10 - 1 = 9. Sizes below 2 are caught first, since 0 would give -1 and a negative
    // size would turn into a huge unsigned value.
    return size < 2 ? 0 : std::bit_width(static_cast<unsigned>(size)) - 1;
}

bool MVR_TX_TRIGGER_GEN2::is_expanded() {
    // Without a data trigger the answer is "expanded", and set_expanded_status() then changes
    // nothing and returns false.
    return !m_data_trigger || m_data_trigger->is_expanded();
}

bool MVR_TX_TRIGGER_GEN2::set_expanded_status(bool expanded) {
    return m_data_trigger && m_data_trigger->set_expanded_status(expanded);
}

bool MVR_TX_TRIGGER_GEN2::set_trigger_in_condition(MVR_DATA_TRIGGER_CONDITION condition) {
    m_trigger_in.set_condition(condition);
    return true;
}

bool MVR_TX_TRIGGER_GEN2::set_trigger_out_condition(MVR_DATA_TRIGGER_CONDITION condition) {
    m_trigger_out.set_condition(condition);
    return true;
}

// ---- Storage qualifier

bool MVR_TX_TRIGGER_GEN2::set_storage_qualifier_mode(MVR_DATA_STORAGE_QUALIFIER_TYPE mode) {
    if (m_settings.m_storage_qualifier_mode == mode) return false;
    // A port marked invalid gives way to the automatic one before the mode turns to it. That is a
    // separate step ahead of the mode's own, and it comes to nothing if the automatic name is
    // already set without post-fitting.
    if (mode == MVR_SQTYPE_PORT && m_settings.m_is_storage_qualifier_port_invalid)
        set_storage_qualifier_port(AUTOMATIC_STORAGE_QUALIFIER_PORT, false);
    set_setting(&SETTINGS::m_storage_qualifier_mode, mode, {MVR_TX_CHANGE_TRIGGER_FULL});
    m_tree->set_changed_mark(); // the levels in use may not have been built yet
    return true;
}

bool MVR_TX_TRIGGER_GEN2::set_storage_qualifier_gap_record(bool on) {
    return set_setting(&SETTINGS::m_is_storage_qualifier_gap_record, on, {MVR_TX_CHANGE_TRIGGER_FULL});
}

bool MVR_TX_TRIGGER_GEN2::set_storage_qualifier_port(const char* name, bool post_fitting) {
    MSG_CHECK(name != NULL, "MVR");
    // Substituted before the comparison, so an empty name counts as unchanged when the automatic
    // port is already in place.
    if (!*name) name = AUTOMATIC_STORAGE_QUALIFIER_PORT;
    if (m_settings.m_storage_qualifier_port == name &&
        m_settings.m_is_storage_qualifier_port_post_fitting == post_fitting)
        return false;
    // Name and post-fitting flag change in one step. Working on a copy also lets name point into
    // m_settings itself, as the pointer from get_storage_qualifier_port() does.
    SETTINGS settings = m_settings;
    settings.m_storage_qualifier_port = name;
    settings.m_is_storage_qualifier_port_post_fitting = post_fitting;
    change_settings(settings, {MVR_TX_CHANGE_TRIGGER_FULL});
    return true;
}

bool MVR_TX_TRIGGER_GEN2::set_storage_qualifier_port_invalid(bool invalid) {
    return set_setting(&SETTINGS::m_is_storage_qualifier_port_invalid, invalid, {MVR_TX_CHANGE_TRIGGER_FULL});
}

bool MVR_TX_TRIGGER_GEN2::is_storage_qualifier_disabled() const {
    return m_settings.m_is_storage_qualifier_disabled[m_is_power_up_trigger_view];
}

bool MVR_TX_TRIGGER_GEN2::set_storage_qualifier_disabled(bool disabled) {
    return set_shown_setting(&SETTINGS::m_is_storage_qualifier_disabled, disabled,
                             {MVR_TX_CHANGE_TRIGGER_CONDITIONS});
}

// ---- Between the two triggers

class MVR_TX_TRIGGER_GEN2::LEVEL_TREE_COPY_STEP : public MVR_TX_UNDO_ACTION_ATOMIC {
public:
    // Copies the advanced condition tree of one level to the other trigger as one step. The level
    // is kept as kind and index and looked up at each redo or undo, because a level vector can
    // move its elements as it grows and a stored pointer would then dangle.
    LEVEL_TREE_COPY_STEP(MVR_TX_TRIGGER_GEN2* trigger, LEVEL_KIND kind, int level_index, bool from_power_up)
        : m_trigger(trigger)
        , m_kind(kind)
        , m_level_index(level_index)
        , m_is_from_power_up(from_power_up) {}

    bool redo() override {
        // The duplicate call returns the function that reverses it. It is stored anew on each
        // redo, so undo takes back the latest copy; an undo without an earlier redo would call an
        // empty function and throw.
        m_take_back = get_level().m_advanced_condition->duplicate_undoably(!m_is_from_power_up);
        set_modified(true);
        return true;
    }
    bool undo() override {
        // Taking the copy back also yields the modified state to go with the old tree, which need
        // not be false.
        set_modified(m_take_back());
        return true;
    }

private:
    const LEVEL& get_level() const { return *m_trigger->find_level(m_kind, m_level_index); }
    void set_modified(bool modified) {
        // A level of another type can own a tree too; its tree is copied, but the modified mark is
        // left alone.
        if (get_level().m_level_type == MVR_LTYPE_ADVANCED)
            m_trigger->set_adv_condition_modified(m_kind, m_level_index, true, modified);
    }

    MVR_TX_TRIGGER_GEN2* m_trigger;
    const LEVEL_KIND m_kind;
    const int m_level_index;
    const bool m_is_from_power_up;
    std::function<bool()> m_take_back;
};

bool MVR_TX_TRIGGER_GEN2::duplicate_trigger_to_other(bool from_power_up) {
    // The getters and setters used below act on the shown trigger, so each value is read with the
    // view turned to the source and written with it turned to the target. The current view is kept
    // here and put back at the end.
    const bool shown_view = m_is_power_up_trigger_view;
    const auto copy = [&](auto get, auto set) {
        m_is_power_up_trigger_view = from_power_up;
        const auto value = get();
        m_is_power_up_trigger_view = !from_power_up;
        set(value);
    };
    const auto copy_tree = [&](LEVEL_KIND kind, int level) {
        // The step is told the direction itself, so the view has no part in copying a tree. Levels
        // without a tree are passed over.
        if (find_level(kind, level)->m_advanced_condition)
            m_tree->get_undo_manager()->perform<LEVEL_TREE_COPY_STEP>(this, kind, level, from_power_up);
    };
    for (int level = 0; level < get_trigger_level(); ++level) {
        for (int row = 0; row < get_node_count(); ++row)
            copy([&] { return get_trigger_condition(row, level); },
                 [&](auto condition) { set_trigger_condition(row, level, condition); });
        copy_tree(TRIGGER_LEVEL, level);
        copy([&] { return is_trigger_level_enabled(level); },
             [&](bool enabled) { set_trigger_level_enabled(level, enabled); });
    }
    for (int level = 0; level < get_level_count(STORAGE_QUALIFIER_LEVEL); ++level) {
        for (int row = 0; row < get_node_count(); ++row)
            copy([&] { return get_storage_qualifier_condition(row, level); },
                 [&](auto condition) { set_storage_qualifier_condition(row, level, condition); });
        copy_tree(STORAGE_QUALIFIER_LEVEL, level);
    }
    for (int row = 0; row < get_node_count(); ++row)
        copy([&] { return is_storage_qualifier_transitional_enable(row); },
             [&](bool enabled) { set_storage_qualifier_transitional_enable(row, enabled); });
    copy([&] { return get_trigger_in_condition(); }, [&](auto value) { set_trigger_in_condition(value); });
    copy([&] { return get_trigger_out_condition(); }, [&](auto value) { set_trigger_out_condition(value); });
    // From version 6 on, the type and the segment size are shared; while both copies are equal,
    // writing them here changes nothing.
    copy([&] { return get_trigger_type(); }, [&](auto value) { set_trigger_type(value); });
    copy([&] { return get_trigger_position(); }, [&](auto value) { set_trigger_position(value); });
    copy([&] { return get_segment_size(); }, [&](int value) { set_segment_size(value); });
    m_is_power_up_trigger_view = shown_view;
    return true;
}

// ---- The instance and its neighbours

const char* MVR_TX_TRIGGER_GEN2::get_name() const {
    return m_data_trigger ? m_data_trigger->get_name() : nullptr;
}

unsigned long MVR_TX_TRIGGER_GEN2::get_commited_crc_value() const {
    return m_data_trigger ? m_data_trigger->get_crc_value(false) : 0;
}

void MVR_TX_TRIGGER_GEN2::set_crc_value_inheritable(bool on) {
    // Zero stands for nothing to inherit: inheriting is off, there is no data trigger, or it has
    // no stored value.
    m_inherited_crc_value = on && m_data_trigger ? m_data_trigger->get_stored_crc_value().value_or(0) : 0;
}

void MVR_TX_TRIGGER_GEN2::instance_renamed(const char* old_name, const char* new_name) {
    // Both ends take the new name before the matching, which pairs inputs with outputs by instance
    // name.
    m_trigger_in.instance_renamed(old_name, new_name);
    m_trigger_out.instance_renamed(old_name, new_name);
    match_links();
}

void MVR_TX_TRIGGER_GEN2::links_loaded() {
    m_trigger_in.drop_missing_source();
    match_links();
}

void MVR_TX_TRIGGER_GEN2::update_link_flag() {
    // A link that came and went again asks for nothing: a new signal set would cost the acquired data.
    get_change_status()->set_derived(MVR_TX_CHANGE_SIGNAL_SET_SETTINGS, m_trigger_in.is_changed());
    get_change_status()->set_derived(MVR_TX_CHANGE_LISTENERS, m_trigger_out.is_changed());
    get_change_status()->set_derived(MVR_TX_CHANGE_LINK, m_trigger_in.is_link_edited());
}

std::vector<MVR_TX_TRIGGER_GEN2*> MVR_TX_TRIGGER_GEN2::get_all_triggers() const {
    std::vector<MVR_TX_TRIGGER_GEN2*> triggers;
    // The list size doubles as the next index. The walk ends at the first index that yields null
    // or a trigger of another class.
    while (auto* trigger = dynamic_cast<MVR_TX_TRIGGER_GEN2*>(
               m_session->get_trigger_at(static_cast<int>(triggers.size()), true)))
        triggers.push_back(trigger);
    return triggers;
}

void MVR_TX_TRIGGER_GEN2::notify() {
    update_basic_or_adv_condition_if_modified();
    match_links();
    update_link_flag();
}

void MVR_TX_TRIGGER_GEN2::match_links() const {
    const std::vector<MVR_TX_TRIGGER_GEN2*> triggers = get_all_triggers();
    std::map<std::string, std::vector<std::string>> listening;
    std::map<std::string, std::vector<std::string>> waiting;
    // Two passes, because an input may name an instance that comes earlier or later in the list.
    // If B listens to A, this pass files B under listening["A"], or under waiting["A"] while B's
    // input is disabled; the second pass hands both lists to A's output.
    for (MVR_TX_TRIGGER_GEN2* trigger : triggers) {
        MVR_TX_TRIGGER_IN& input = trigger->m_trigger_in;
        input.show_link();
        if (input.get_source_selected() == MVR_TRIG_IO_TYPE_INSTANCE)
            (input.is_enabled() ? listening : waiting)[input.get_instance_name()].push_back(
                input.get_own_instance());
    }
    for (MVR_TX_TRIGGER_GEN2* trigger : triggers) {
        const std::string& name = trigger->m_trigger_out.get_own_instance();
        // operator[] makes an empty list for a name that no input chose, so an output whose last
        // listener has left is told so instead of keeping old targets.
        trigger->m_trigger_out.show_targets(listening[name], waiting[name]);
    }
}

// ---- Nodes

bool MVR_TX_TRIGGER_GEN2::append_node(const char*, MVR_DATA_SIGNAL_TYPE, MVR_DATA_WIRE_TAP_MODE) {
    MSG_INTERNAL_ERROR("Not valid call", "MVR");
}

bool MVR_TX_TRIGGER_GEN2::append_node(const char* name, MVR_DATA_SIGNAL_TYPE type,
                                      MVR_DATA_WIRE_TAP_MODE mode, bool duplicate_name_allowed) {
    MSG_CHECK(name != NULL, "MVR");
    // An empty name is refused in any case, a name already in the tree unless the caller allows
    // duplicates.
    if (!*name || (!duplicate_name_allowed && m_tree->has_signal(name))) return false;
    m_tree->append_signal(name, type, mode, duplicate_name_allowed);
    return true;
}

int MVR_TX_TRIGGER_GEN2::get_trigger_wire_width_non_inc_rted() const {
    int count = 0;
    for (NODE* signal : m_tree->get_signals())
        count += mvr_tx_has_mark(signal, "is_trigger_input") &&
                 mvr_tx_get_tap_mode(signal) == MVR_MTYPE_CLASSIC_TAP;
    return count;
}

int MVR_TX_TRIGGER_GEN2::get_storage_qualifier_wire_width_non_inc_rted() const {
    int count = 0;
    for (NODE* signal : m_tree->get_signals())
        count += mvr_tx_has_mark(signal, "is_storage_input") &&
                 mvr_tx_get_tap_mode(signal) == MVR_MTYPE_CLASSIC_TAP;
    return count;
}

MVR_TX_TRIGGER_GEN2::WIRES MVR_TX_TRIGGER_GEN2::get_wires() const {
    WIRES wires;
    for (NODE* signal : m_tree->get_signals()) {
        WIRE wire;
        wire.capture_type = mvr_tx_get_capture_type(signal);
        wire.tap_mode = mvr_tx_get_tap_mode(signal);
        wire.is_storage_qualifier = mvr_tx_has_mark(signal, "is_storage_input");
        wire.alias = mvr_tx_get_text(signal, "alias");
        if (mvr_tx_has_mark(signal, "debug_port"))
            wire.debug_port = mvr_tx_get_text(signal, "debug_port_name");
        wire.is_connected = !mvr_tx_has_mark(signal, "is_unconnected");
        MVR_DATA_GLOBAL_ENUM::convert_string_to_enum(mvr_tx_get_text(signal, "type"), &wire.signal_type);
        // emplace() leaves an existing entry alone, so among several used nodes of one name the
        // first in the tree's order decides.
        if (wire.is_used()) wires.emplace(mvr_tx_get_text(signal, "name"), std::move(wire));
    }
    return wires;
}

bool MVR_TX_TRIGGER_GEN2::WIRE::has_debug_port_of(const MVR_DATA_SIGNAL_WIRE& wire) const {
    // A debug port wire needs the same port name, and a plain wire needs that no port was asked
    // for. A wanted port on a plain wire is thus a mismatch, and so is the reverse.
    return wire.is_debug_port() ? debug_port == wire.get_debug_port_name() : !debug_port;
}

bool MVR_TX_TRIGGER_GEN2::is_signal_compatible(const MVR_DATA_SIGNAL_SET* signal_set) const {
    // Without a raised node flag the answer is yes, and the wires are not looked at.
    if (!get_change_status()->is_raised(MVR_TX_CHANGE_NODE_FULL) &&
        !get_change_status()->is_raised(MVR_TX_CHANGE_NODE_INCREMENTAL))
        return true;
    int count = 0;
    for (const auto& [name, wanted] : get_wires()) {
        const MVR_DATA_SIGNAL_WIRE* wire = mvr_tx_find_wire(*signal_set, name.c_str());
        // Signal type, alias, debug port and connection are not compared, so a difference in these
        // alone still counts as compatible.
        if (!wire || wire->get_capture_type() != wanted.capture_type ||
            wire->get_tap_mode() != wanted.tap_mode ||
            wire->is_storage_qualifier_type() != wanted.is_storage_qualifier)
            return false;
        ++count;
    }
    // Each wanted name was found, so equal counts mean that the set has no further wires: 3 wanted
    // against 4 present gives false.
    return count == mvr_tx_count_wires(*signal_set);
}
