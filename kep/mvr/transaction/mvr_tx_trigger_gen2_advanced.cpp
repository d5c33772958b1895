// Compiled conditions: those of advanced levels, which the editor's objects describe, and those of basic-OR
// levels, which are built from the nodes' conditions.

#include "mvr_advanced_trigger_le_usage.h"
#include "mvr_data_session.h"
#include "mvr_data_trigger.h"
#include "mvr_tx_change_status.h"
#include "mvr_tx_editor_basic_conditions.h"
#include "mvr_tx_node_values.h"
#include "mvr_tx_node_vectorization.h"
#include "mvr_tx_session.h"
#include "mvr_tx_tree_object.h"
#include "mvr_tx_trigger_gen2.h"
#include "mvr_xml.h"

#include <algorithm>
#include <zyl_msg.h>

// ---- What the editor asks for

MVR_TX_TREE_OBJECT* MVR_TX_TRIGGER_GEN2::get_trigger_adv_condition_root(int level_index) {
    // A null level, the answer of find_level for an index without one, comes back as null, so
    // callers need no range check of their own.
    const LEVEL* level = find_level(TRIGGER_LEVEL, level_index);
    return level ? level->m_advanced_condition : nullptr;
}

// Storage qualifier levels are looked up by their own kind, so index 0 here and index 0 of the
// trigger levels are two different conditions.
MVR_TX_TREE_OBJECT* MVR_TX_TRIGGER_GEN2::get_storage_qualifier_adv_condition_root(int level_index) {
    const LEVEL* level = find_level(STORAGE_QUALIFIER_LEVEL, level_index);
    return level ? level->m_advanced_condition : nullptr;
}

// The factory depends on the view that is shown: m_is_power_up_trigger_view serves as array index,
// 0 for the normal copy and 1 for the power-up copy. The pointer is borrowed; the level keeps
// ownership, and the next change of its text replaces the factory.
PLV_ADVANCED_TRIGGER_FACTORY* MVR_TX_TRIGGER_GEN2::get_advanced_trigger_condition_factory(int level_index) {
    const LEVEL* level = find_level(TRIGGER_LEVEL, level_index);
    return level ? level->m_expression_factory[m_is_power_up_trigger_view].get() : nullptr;
}

PLV_ADVANCED_TRIGGER_FACTORY*
MVR_TX_TRIGGER_GEN2::get_advanced_storage_qualifier_condition_factory(int level_index) {
    const LEVEL* level = find_level(STORAGE_QUALIFIER_LEVEL, level_index);
    return level ? level->m_expression_factory[m_is_power_up_trigger_view].get() : nullptr;
}

// The estimate rests on the normal copy alone, index 0, whichever view is shown. A missing level,
// a text that did not compile and a factory without a root all count as 0 cells.
int MVR_TX_TRIGGER_GEN2::get_lcell_usage(const LEVEL* level, DEV_FAMILY_ENUM family) const {
    const PLV_ADVANCED_TRIGGER_FACTORY* factory = level ? level->m_expression_factory[0].get() : nullptr;
    if (!factory || !factory->get_root()) return 0;
    return MVR_ADVANCED_TRIGGER_LE_USAGE().get_estimated_le_usage(factory->get_root(), family);
}

int MVR_TX_TRIGGER_GEN2::get_adv_trigger_level_lcell_usage(int level, DEV_FAMILY_ENUM family) const {
    return get_lcell_usage(find_level(TRIGGER_LEVEL, level), family);
}

int MVR_TX_TRIGGER_GEN2::get_adv_storage_qualifier_level_lcell_usage(int level,
                                                                     DEV_FAMILY_ENUM family) const {
    return get_lcell_usage(find_level(STORAGE_QUALIFIER_LEVEL, level), family);
}

// Compares the name with each trigger input of the node tree, so a node that is only a data or
// storage input is not accepted. The name must be neither null nor empty.
bool MVR_TX_TRIGGER_GEN2::is_valid_advanced_trigger_condition_input_node(const char* name) const {
    MSG_CHECK(name != NULL && name[0] != '\0', "MVR");
    MVR_TX_GENERIC_NODE_ITERATOR i(m_tree->get_front());
    for (i.first_trigger_input(); !i.is_end(); i.next_trigger_input())
        if (std::string_view(mvr_tx_get_text(i.get(), "name")) == name) return true;
    return false;
}

// ---- Compiling

PLV_ADVANCED_TRIGGER_NAME_INDEX_MAP* MVR_TX_TRIGGER_GEN2::get_name_index_map(LEVEL_KIND kind) const {
    // The pointer can be null or lead to an empty map, which is why callers that compile after an
    // edit test both before they start.
    return kind == TRIGGER_LEVEL ? m_adv_trigger_name_index_map.get()
                                 : m_storage_qualifier_adv_condition_name_index_map.get();
}

// Builds both maps anew from m_data_trigger, which must be set. The old maps are destroyed here,
// so pointers that get_name_index_map gave out earlier, including those set in factories, must not
// be used afterwards; commit calls load_expressions right after this.
void MVR_TX_TRIGGER_GEN2::update_name_index_maps() {
    m_adv_trigger_name_index_map = std::make_unique<PLV_ADVANCED_TRIGGER_NAME_INDEX_MAP>();
    m_data_trigger->create_name_index_map(m_adv_trigger_name_index_map.get());
    m_storage_qualifier_adv_condition_name_index_map =
        std::make_unique<PLV_ADVANCED_TRIGGER_NAME_INDEX_MAP>();
    m_data_trigger->create_storage_qualifier_name_index_map(
        m_storage_qualifier_adv_condition_name_index_map.get());
}

// Null for an empty text and one that does not compile.
std::unique_ptr<PLV_ADVANCED_TRIGGER_FACTORY> MVR_TX_TRIGGER_GEN2::compile(LEVEL_KIND kind, int level_index,
                                                                           const std::string& text) const {
    if (text.empty()) return nullptr;
    // Trigger name, level index and name map have to be set before create_expression_tree runs,
    // because that call fills this same factory. On failure the unique_ptr drops the half-built
    // factory. m_data_trigger must not be null here.
    auto factory = std::make_unique<PLV_ADVANCED_TRIGGER_FACTORY>();
    factory->set_trigger_name(m_data_trigger->get_name());
    factory->set_trigger_level_index(level_index);
    factory->set_name_map(get_name_index_map(kind));
    if (PLV_ADVANCED_TRIGGER_UTILITY::create_expression_tree(text.c_str(), factory.get(), false))
        return factory;
    mvr_debug_printf(
        kind == TRIGGER_LEVEL
            ? "ADV: Invalid advanced trigger expression is generated from get_equation"
            : "ADV: Invalid advanced storage qualifier expression is generated from get_equation");
    return nullptr;
}

// Yields the text of one copy, normal or power-up, of an advanced level. The caller compares it
// with m_expression to find out whether anything changed.
std::string MVR_TX_TRIGGER_GEN2::get_equation(LEVEL& level, int level_index, bool power_up) {
    // Without an editor nobody can have changed the condition.
    if (!level.m_advanced_condition) return level.m_expression[power_up];
    std::string text;
    // The editor's objects count levels from 1, so index 0 is passed as 1, while compile gets the
    // index from 0.
    const bool is_valid = level.m_advanced_condition->get_equation(
        text, m_session->get_data_session()->get_mnemonics(), this, level_index + 1, power_up);
    mvr_debug_printf("ADV: get_equation returns (%d)", is_valid);
    // An invalid condition becomes an empty text, for which compile returns null; the level is
    // then treated as one without a condition.
    return is_valid ? text : "";
}

// Basic-OR and advanced levels keep separate factories, so the one to use follows from the present
// level type. Basic-AND levels have none and yield null; they are committed as conditions of
// single nodes.
const PLV_ADVANCED_TRIGGER_FACTORY* MVR_TX_TRIGGER_GEN2::get_factory(const LEVEL& level, bool power_up) {
    switch (level.m_level_type) {
    case MVR_LTYPE_BASIC_OR:
        return level.m_basic_or_factory[power_up].get();
    case MVR_LTYPE_ADVANCED:
        return level.m_expression_factory[power_up].get();
    default:
        return nullptr;
    }
}

// The levels that run side by side, which the data trigger makes equally slow.
void MVR_TX_TRIGGER_GEN2::coordinate_latencies(LEVEL_KIND kind, bool power_up) {
    // A start/stop qualifier uses levels 1 and 2, the other modes only level 0. With three trigger
    // levels the range is 0 to 2, for start/stop it is 1 to 2, and for a conditional qualifier 0
    // to 0.
    const bool is_start_stop = m_settings.m_storage_qualifier_mode == MVR_SQTYPE_START_STOP;
    const int first = kind == STORAGE_QUALIFIER_LEVEL && is_start_stop ? 1 : 0;
    const int last = kind == TRIGGER_LEVEL ? get_trigger_level() - 1 : is_start_stop ? 2 : 0;
    std::vector<PLV_ADVANCED_TRIGGER_BASE*> roots;
    for (int i = first; i <= last; ++i) {
        const PLV_ADVANCED_TRIGGER_FACTORY* factory = get_factory(get_levels(kind)[i], power_up);
        // A level without a factory still takes its place in the list, as null.
        roots.push_back(factory ? factory->get_root() : nullptr);
    }
    PLV_ADVANCED_TRIGGER_UTILITY::set_coordinated_latency_delay(roots.data(), static_cast<int>(roots.size()));
}

// For the same copy as the data trigger's texts, so that the two can be compared.
void MVR_TX_TRIGGER_GEN2::update_crc_strings(LEVEL_KIND kind) {
    // The latencies must be coordinated before the loop, since the texts are generated from the
    // same trees that set_coordinated_latency_delay is given. The loop then covers all levels of
    // the kind, also those outside the coordinated range.
    const bool power_up = m_settings.m_is_power_up_trigger_mode;
    coordinate_latencies(kind, power_up);
    for (int i = 0; i < get_level_count(kind); ++i) {
        LEVEL& level = get_levels(kind)[i];
        const PLV_ADVANCED_TRIGGER_FACTORY* factory = get_factory(level, power_up);
        PLV_ADVANCED_TRIGGER_CRC_GENERATOR().create_advanced_trigger_crc(
            factory ? factory->get_root() : nullptr, &level.m_crc_string, power_up);
    }
}

// Both changes of advanced levels that the status shows are summed up over all levels.
void MVR_TX_TRIGGER_GEN2::update_adv_condition_flags() {
    bool is_modified = false;
    bool is_compilation_changed = false;
    for (const LEVEL_KIND kind : {TRIGGER_LEVEL, STORAGE_QUALIFIER_LEVEL})
        for (int i = 0; i < get_level_count(kind); ++i) {
            // The flags count only while the level has the matching type. A level switched from
            // advanced to basic-AND may still have m_is_modified set, but is_advanced is false and
            // masks it.
            const LEVEL& level = get_levels(kind)[i];
            const bool is_advanced = level.m_level_type == MVR_LTYPE_ADVANCED;
            const bool is_basic_or_changed =
                level.m_level_type == MVR_LTYPE_BASIC_OR && level.m_is_basic_or_changed;
            is_modified |= is_advanced && level.m_is_modified; // edits of the nodes raise flags of their own
            is_compilation_changed |=
                is_basic_or_changed ||
                (is_advanced && (level.m_is_compilation_changed || level.m_is_outdated));
        }
    get_change_status()->set_derived(MVR_TX_CHANGE_ADV_CONDITION, is_modified);
    get_change_status()->set_derived(MVR_TX_CHANGE_ADV_CONDITION_FULL, is_compilation_changed);
}

// ---- Advanced levels

bool MVR_TX_TRIGGER_GEN2::set_trigger_level_adv_condition_modified(int level_index, bool check_compilation,
                                                                   bool modified) {
    mvr_debug_printf("ADV: level %d is modified (%d); check compilation compatibility (%d)", level_index,
                     modified, check_compilation);
    return set_adv_condition_modified(TRIGGER_LEVEL, level_index, check_compilation, modified);
}

bool MVR_TX_TRIGGER_GEN2::set_storage_qualifier_level_adv_condition_modified(int level_index,
                                                                             bool check_compilation,
                                                                             bool modified) {
    mvr_debug_printf("ADV: storage qualifier level %d is modified (%d); check compilation compatibility (%d)",
                     level_index, modified, check_compilation);
    return set_adv_condition_modified(STORAGE_QUALIFIER_LEVEL, level_index, check_compilation, modified);
}

// Common path after an edit in an advanced level: bring texts and factories up to date, derive the
// CRC texts from them, then set the level's flags and sum them up. The order matters, as each step
// reads what the one before has written. The level must be advanced and have an editor.
bool MVR_TX_TRIGGER_GEN2::set_adv_condition_modified(LEVEL_KIND kind, int level_index, bool check_compilation,
                                                     bool modified) {
    LEVEL* level = find_level(kind, level_index);
    if (!level) return false;
    MSG_CHECK(level->m_level_type == MVR_LTYPE_ADVANCED, "MVR");
    MSG_CHECK(level->m_advanced_condition != NULL, "MVR");

    const PLV_ADVANCED_TRIGGER_NAME_INDEX_MAP* names = get_name_index_map(kind);
    // update_advanced_expressions stands last because it changes the level; it must not run
    // without a data trigger or without names to compile against.
    const bool is_changed = m_data_trigger && check_compilation && names &&
                            names->get_num_trigger_nodes() > 0 &&
                            update_advanced_expressions(kind, level_index);
    update_crc_strings(kind);
    get_change_status()->expect_commit(); // objects may only have moved
    level->m_is_modified = modified;
    // The mark sticks while the level stays modified. If one edit changes the text and the next
    // only moves an object, is_changed is false the second time but the mark remains; a call with
    // modified false clears it.
    level->m_is_compilation_changed = modified && (level->m_is_compilation_changed || is_changed);
    update_adv_condition_flags();
    return false;
}

// Stores the new text and factory of both copies and tells whether either text differed. A text
// that does not compile counts as a change too and leaves a null factory.
bool MVR_TX_TRIGGER_GEN2::update_advanced_expressions(LEVEL_KIND kind, int level_index) {
    LEVEL& level = *find_level(kind, level_index);
    bool is_changed = false;
    for (const int copy : {0, 1}) {
        std::string text = get_equation(level, level_index, copy);
        // An unchanged text keeps its factory.
        if (text == level.m_expression[copy]) continue;
        is_changed = true;
        // Compiling comes first, since the next line moves the text away.
        level.m_expression_factory[copy] = compile(kind, level_index, text);
        level.m_expression[copy] = std::move(text);
    }
    return is_changed;
}

void MVR_TX_TRIGGER_GEN2::refresh_conditions() {
    for (const LEVEL_KIND kind : {TRIGGER_LEVEL, STORAGE_QUALIFIER_LEVEL}) {
        for (int i = 0; i < get_level_count(kind); ++i) {
            // For an advanced level without an editor get_equation returns the stored text, so
            // is_equation_changed says no. That keeps such levels away from
            // set_adv_condition_modified, which insists on an editor.
            if (!is_equation_changed(kind, i)) continue;
            LEVEL& level = *find_level(kind, i);
            if (level.m_level_type == MVR_LTYPE_ADVANCED) {
                // The present m_is_modified is passed on, so a refresh does not make the level
                // look edited.
                set_adv_condition_modified(kind, i, true, level.m_is_modified);
                // For a level that was not edited, the call above leaves m_is_compilation_changed
                // false. This flag alone then carries the change into update_adv_condition_flags,
                // which has to run after it is set.
                level.m_is_outdated = true;
            } else { // an older trigger of signals that were grouped in another way since
                update_basic_or_level(kind, i);
                update_crc_strings(kind);
            }
            update_adv_condition_flags();
        }
    }
}

// Another text for the same condition is no change: the editor may write one that came with a file anew.
bool MVR_TX_TRIGGER_GEN2::is_equation_changed(LEVEL_KIND kind, int level_index) {
    LEVEL& level = *find_level(kind, level_index);
    if (!m_data_trigger || level.m_level_type == MVR_LTYPE_BASIC_AND) return false;
    const bool is_basic_or = level.m_level_type == MVR_LTYPE_BASIC_OR;
    // Reduces a compiled condition to its CRC text. Both sides go through the same call with the
    // same last argument, so a difference comes from the trees.
    const auto get_summary = [](const PLV_ADVANCED_TRIGGER_FACTORY* factory) {
        std::string summary;
        PLV_ADVANCED_TRIGGER_CRC_GENERATOR().create_advanced_trigger_crc(
            factory ? factory->get_root() : nullptr, &summary, true);
        return summary;
    };
    for (const bool power_up : {false, true}) {
        const std::string text = is_basic_or ? build_basic_or_expression(kind, level_index, power_up)
                                             : get_equation(level, level_index, power_up);
        // The texts are compared first, and only differing ones are compiled. If neither the new
        // nor the stored text has a factory, both summaries come from a null root and the level
        // counts as unchanged.
        if (text != (is_basic_or ? level.m_basic_or_expression : level.m_expression)[power_up] &&
            get_summary(compile(kind, level_index, text).get()) != get_summary(get_factory(level, power_up)))
            return true;
    }
    return false;
}

// ---- Basic-OR levels

void MVR_TX_TRIGGER_GEN2::update_basic_or_adv_condition_if_modified() {
    // The mark is taken before the data trigger is tested, so it is used up even when there is no
    // trigger.
    if (!m_tree->take_changed_mark() || !m_data_trigger) return;
    for (const LEVEL_KIND kind : {TRIGGER_LEVEL, STORAGE_QUALIFIER_LEVEL}) {
        for (int i = 0; i < get_level_count(kind); ++i)
            if (get_levels(kind)[i].m_level_type == MVR_LTYPE_BASIC_OR) update_basic_or_level(kind, i);
        // Runs once per kind after all its levels are updated, because latencies are coordinated
        // across levels.
        update_crc_strings(kind);
    }
    update_adv_condition_flags();
}

std::string MVR_TX_TRIGGER_GEN2::build_basic_or_expression(LEVEL_KIND kind, int level_index,
                                                           bool power_up) const {
    std::string text;
    MVR_TX_EDITOR_BASIC_OR(m_tree->get_front_holder(), kind == STORAGE_QUALIFIER_LEVEL)
        .build_expression(&text, get_condition_key(kind, level_index, power_up).c_str());
    return text;
}

// Rebuilds both copies of a basic-OR level from the nodes' conditions and compares them with the
// committed texts. Without names to compile against it leaves the level as it is.
void MVR_TX_TRIGGER_GEN2::update_basic_or_level(LEVEL_KIND kind, int level_index) {
    const PLV_ADVANCED_TRIGGER_NAME_INDEX_MAP* names = get_name_index_map(kind);
    if (!names || names->get_num_trigger_nodes() <= 0) return;
    LEVEL& level = get_levels(kind)[level_index];
    bool is_changed = false;
    for (const int copy : {0, 1}) {
        std::string text = build_basic_or_expression(kind, level_index, copy);
        if (text != level.m_basic_or_expression[copy]) {
            level.m_basic_or_factory[copy] = compile(kind, level_index, text);
            // Copied, not moved: the text is still needed for the comparison below.
            level.m_basic_or_expression[copy] = text;
        }
        // A text that does not compile is committed as an empty one.
        if (!level.m_basic_or_factory[copy]) text.clear();
        // The yardstick is the committed text, not the previous one. Setting a node's condition
        // and then setting it back therefore ends with is_changed false.
        is_changed |= text != get_committed_expression(kind, level_index, copy);
    }
    level.m_is_basic_or_changed = is_changed;
}
