/*
 * Describes in plain text what a trigger waits for. breq_get_trigger_summary() asks
 * get_conditions() for the normal trigger and, in power-up mode, once more for the power-up one,
 * and cuts each part to size. get_conditions() prefers the flow program; without one it goes
 * through the enabled levels and lets SIGNAL_CONDITIONS list the signals of a basic level, or
 * get_formula() rebuild the equation of a drawn one. Levels that yield no text leave no line.
 */
#include "breq_trigger_summary.h"

#include "breq_setting_texts.h"
#include "breq_tx_manager.h"
#include "condition/breq_object.h"
#include "condition/breq_trigger_object.h"
#include "value/breq_number.h"
#include "value/breq_trigger_value.h"

#include <algorithm>
#include <kep_plv.h>
#include <mvr_data_instance.h>
#include <mvr_data_mnemonics.h>
#include <mvr_data_session.h>
#include <mvr_data_signal_set.h>
#include <mvr_data_trigger.h>
#include <mvr_data_trigger_adv_tree_obj.h>
#include <mvr_xml_lock.h>

namespace {

// As on the canvas.
QString get_formula(MVR_DATA_TRIGGER* trigger, int level, bool power_up) {
    // A temporary condition, built just to get its equation. The copy below is declared after it
    // and so ends first, while the condition is still there.
    BREQ_TRIGGER_OBJECT condition;
    BREQ_OBJECT_ARRAY* boxes = condition.get_objects();
    const BREQ_SHOWN_COPY copy(boxes, power_up);
    if (const MVR_DATA_TRIGGER_ADV_TREE_OBJ* saved = trigger->get_advanced_trigger_tree_root(level))
        condition.read_tree(*saved);
    PLV_ADVANCED_TRIGGER_FACTORY* compiled = trigger->get_advanced_trigger_factory(level, power_up);
    // When the saved tree gave no boxes, one is generated from the compiled formula, provided that
    // has a root.
    if (boxes->is_empty() && compiled && compiled->get_root()) boxes->create()->generate_tree(compiled);
    for (BREQ_OBJECT* box : boxes->get_objects()) {
        box->set_expanded(box->get_bus_name().isEmpty());
        box->set_selected(false); // the text leaves room for what is
    }
    const BREQ_OBJECT* result = boxes->find_object_of_type(BREQ_OTYPE_RESULT);
    // The equation hangs below the result box. Without that box or a child of it the text is
    // empty, and get_conditions() leaves the level out.
    BREQ_OBJECT* input = result ? result->get_first_child() : nullptr;
    return input ? input->get_equation_text(false, 0) : QString();
}

// A basic condition: "request: Rising Edge, light: green".
class SIGNAL_CONDITIONS {
public:
    SIGNAL_CONDITIONS(const MVR_DATA_TRIGGER* trigger, int level, bool power_up)
        : m_trigger(trigger)
        , m_level(level)
        , m_power_up(power_up) {
        add_nodes(trigger->get_signal_set()->get_setup_view()->get_first_node());
    }
    QString get_text() const { return m_texts.join(", "); }

private:
    void add_nodes(MVR_DATA_SIGNAL_VIEW_NODE node) {
        for (; !node.is_null(); node = node.get_next_sibling()) {
            std::vector<MVR_DATA_TRIGGER_CONDITION> members;
            if (node.is_bus())
                for (auto member = node.get_first_child(); !member.is_null();
                     member = member.get_next_sibling())
                    members.push_back(get_condition(member));
            else
                members.push_back(get_condition(node));
            // Leaves out a node whose members are all "Don't Care". A bus without members compares
            // 0 with 0 and is left out, too, so get_value() gets at least one condition; a single
            // signal has exactly one, which members[0] relies on.
            if (std::ranges::count(members, MVR_CTYPE_DONT_CARE) == std::ssize(members)) continue;
            const char* alias = node.get_alias();
            m_texts += QString::fromUtf8(alias && *alias ? alias : node.get_name()) + ": " +
                       (node.is_bus() ? get_value(node, members) : breq_get_condition_texts()[members[0]]);
        }
    }
    MVR_DATA_TRIGGER_CONDITION get_condition(MVR_DATA_SIGNAL_VIEW_NODE& node) const {
        const MVR_DATA_SIGNAL_WIRE* wire = node.get_data_wire(false);
        // A node without a wire counts as "Don't Care", so on its own it never shows up in the
        // text.
        return wire ? m_trigger->get_condition(m_level, wire->get_trigger_wire_index(), m_power_up)
                    : MVR_CTYPE_DONT_CARE;
    }
    // As the bus's cell in the node list shows it.
    QString get_value(MVR_DATA_SIGNAL_VIEW_NODE& bus,
                      const std::vector<MVR_DATA_TRIGGER_CONDITION>& members) const {
        const int radix = bus.get_bus_display_type();
        const BREQ_TRIGGER_PATTERN pattern = breq_get_trigger_pattern(members, radix, bus.is_lsb_to_msb());
        const BREQ_NUMBER value(pattern.letters, bus.is_lsb_to_msb());
        const char* table_name = bus.get_mnemonics_table();
        const MVR_DATA_MNEMONICS_TABLE* table =
            table_name
                ? m_trigger->get_signal_set()->get_instance()->get_session()->get_mnemonics()->find_table(
                      table_name)
                : nullptr;
        const char* symbol =
            table ? table->get_first_symbol(value.to_binary_string(false, table->get_width()).toStdString())
                  : nullptr;
        // The symbol found for the value stands in the text only when its own pattern is exactly
        // that of the conditions; else the number is written, as the symbol would say something
        // other than what is set.
        if (symbol && breq_is_exact(breq_get_symbol_pattern(*table, symbol, value.get_width()), pattern,
                                    bus.is_lsb_to_msb()))
            return QString::fromUtf8(symbol);
        return value.to_node_string(radix, pattern.is_representable, true,
                                    BREQ_TX_MANAGER::cfg_show_leading_zeroes());
    }

    const MVR_DATA_TRIGGER* m_trigger;
    int m_level;
    bool m_power_up;
    QStringList m_texts;
};

// Leaves what has room in a tip.
QString shorten(const QString& text) {
    constexpr int LINES = 10;
    constexpr int LENGTH = 1000;
    // Cuts twice, first to ten lines, then to 1000 characters, the dots not counted. Twelve short
    // lines become ten and "...".
    const QString beginning = text.section('\n', 0, LINES - 1).left(LENGTH);
    return beginning.size() < text.size() ? beginning + "..." : text;
}

QString get_conditions(MVR_DATA_TRIGGER* trigger, bool power_up) {
    std::string program;
    // The getters are called only in flow mode. When the one called gives false, the levels below
    // are described instead.
    if (trigger->is_in_state_machine_flow_control_mode() &&
        (power_up ? trigger->get_pwr_up_state_machine_flow_control_expr(&program)
                  : trigger->get_state_machine_flow_control_expr(&program)))
        return QString::fromStdString(program).trimmed();
    QStringList lines;
    for (int level = 0; level < trigger->get_event_levels(); ++level) {
        if (!trigger->is_trigger_level_enabled(level, power_up)) continue;
        const QString text = trigger->is_trigger_level_basic_condition(level)
                                 ? SIGNAL_CONDITIONS(trigger, level, power_up).get_text()
                             : trigger->get_trigger_level_editor(level) == "basic_or"
                                 ? "Basic OR" // only its compiled formula is stored
                                 : get_formula(trigger, level, power_up);
        if (!text.isEmpty()) lines += text;
    }
    return lines.join('\n');
}

} // namespace

QString breq_get_trigger_summary(MVR_DATA_TRIGGER* trigger) {
    // Lives until the return and so spans both passes over the trigger.
    const MVR_XML_DOM_GUARD guard;
    QString text = shorten(get_conditions(trigger, false));
    if (trigger->is_power_up_mode()) {
        const QString power_up = shorten(get_conditions(trigger, true));
        text += "\nPower-Up Trigger:\n" +
                (power_up.isEmpty() ? breq_get_condition_texts()[MVR_CTYPE_DONT_CARE] : power_up);
    }
    // Without normal conditions the text begins with the line break that stands before the
    // power-up heading; trimming removes it.
    return text.trimmed();
}
