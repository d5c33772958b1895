/*
 * Writes the values of a group as text, for captured samples and for trigger conditions. Both ways
 * make a BREQ_NUMBER in the group's bit order, try find_symbol() when the radix is a mnemonic one,
 * and otherwise write the number in the radix. get_value_format() packs this into a function to be
 * called with the digits of a sample, and get_longest_text() measures with that function.
 */
#include "controller/breq_tx_manager.h"
#include "value/breq_number.h"
#include "value/breq_radix.h"
#include "view/breq_node.h"

#include <algorithm>
#include <limits>
#include <mvr_tx_signal_nodes.h>

bool BREQ_NODE::is_lsb_to_msb() const {
    return m_nodes->is_node_lsb_to_msb(m_node);
}

// The wires come in the order of the list; by_weight turns them round only where the first member
// is the least significant.
std::vector<BREQ_WIRE> BREQ_NODE::get_wires(bool by_weight) const {
    std::vector<BREQ_WIRE> wires;
    for (const int row : m_signals)
        wires.push_back({m_nodes->get_data_wire_index(row), m_nodes->is_node_signal_inverted(row)});
    if (by_weight && is_lsb_to_msb()) std::ranges::reverse(wires);
    return wires;
}

// The symbol of the node's table for a value. The table knows no values with a bit above its own.
QString BREQ_NODE::find_symbol(const BREQ_NUMBER& value) const {
    int width = 0;
    QString symbol;
    // The width must be fetched before the last condition uses it. Chopping the table's bits off
    // leaves those above: with a table of 4 bits, 00010110 leaves 0001, so no symbol is sought,
    // while 00000110 leaves 0000 and is looked up. The clamp keeps the cut within the text.
    if (breq_get_radix(m_nodes->get_node_group_display_type(m_node)).is_mnemonic &&
        m_manager->get_node_mnemonics_width(m_node, &width) &&
        !value.to_binary_string(false).chopped(std::clamp(width, 0, value.get_width())).contains('1'))
        m_manager->get_node_mnemonics_symbol(m_node, value.to_binary_string(false, width), &symbol, m_nodes);
    return symbol;
}

// The symbol, or without one the value in the node's radix. Without a table that is hexadecimal, or written
// bit by bit when that can't show it.
BREQ_VALUE_TEXT BREQ_NODE::format_value(const QString& symbol, const BREQ_NUMBER& value,
                                        bool is_representable, bool suffix) const {
    if (!symbol.isEmpty()) return {symbol, true};
    return {value.to_node_string(m_nodes->get_node_group_display_type(m_node), is_representable, suffix,
                                 BREQ_TX_MANAGER::cfg_show_leading_zeroes()),
            false};
}

BREQ_VALUE_FORMAT BREQ_NODE::get_value_format() const {
    const bool lsb_to_msb = is_lsb_to_msb();
    const MVR_DATA_GROUP_DISPLAY_TYPE type = m_nodes->get_node_group_display_type(m_node);
    // The function holds a copy of the node, so it may outlive this object, but not the manager
    // and the list that the copy points to.
    if (breq_get_radix(type).is_mnemonic)
        return {[node = *this, lsb_to_msb](std::string_view digits) {
            const BREQ_NUMBER value = BREQ_NUMBER::from_samples(digits, lsb_to_msb);
            return node.format_value(node.find_symbol(value), value, true, true);
        }};
    BREQ_VALUE_FORMAT format{[type, lsb_to_msb](std::string_view digits) {
        const BREQ_NUMBER value = BREQ_NUMBER::from_samples(digits, lsb_to_msb);
        return BREQ_VALUE_TEXT{
            value.to_node_string(type, true, true, BREQ_TX_MANAGER::cfg_show_leading_zeroes())};
    }};
    format.shortest = static_cast<int>(format.format(std::string(get_member_count(), '0')).text.size());
    return format;
}

int BREQ_NODE::get_longest_text() const {
    if (breq_get_radix(m_nodes->get_node_group_display_type(m_node)).is_mnemonic)
        return std::numeric_limits<int>::max();
    const BREQ_VALUE_FORMAT format = get_value_format();
    // All ones is the highest unsigned value, the top bit alone the lowest signed one: for 8
    // members 255 and -128 in decimal, so that the sign gets room as well. The top bit is the last
    // digit when the first member is the least significant.
    std::string highest(get_member_count(), '1');
    std::string lowest(get_member_count(), '0'); // of two's complement
    (is_lsb_to_msb() ? lowest.back() : lowest.front()) = '1';
    return static_cast<int>(std::max(format.format(highest).text.size(), format.format(lowest).text.size()));
}

BREQ_TRIGGER_PATTERN BREQ_NODE::get_trigger_pattern(int level) const {
    std::vector<MVR_DATA_TRIGGER_CONDITION> conditions;
    for (const int row : m_signals) {
        // Don't care stands unless get_node() writes a condition. The address is taken after the
        // push, as a push can move the elements.
        conditions.push_back(MVR_CTYPE_DONT_CARE);
        m_manager->get_node(row, nullptr, nullptr, nullptr, nullptr, nullptr, nullptr, nullptr, level,
                            &conditions.back());
    }
    return breq_get_trigger_pattern(conditions, m_nodes->get_node_group_display_type(m_node),
                                    is_lsb_to_msb());
}

BREQ_VALUE_TEXT BREQ_NODE::format_trigger_value(int level, bool suffix) const {
    QString symbol;
    if (m_nodes->get_node_group_display_type(m_node) == MVR_GTYPE_MNEMONICS_PLUG_IN &&
        m_manager->get_plugin_trigger_condition_symbol(&symbol, m_node, level, -1) && !symbol.isEmpty() &&
        m_manager->is_plugin_symbol_known(symbol, m_node))
        return {symbol, true};
    const BREQ_TRIGGER_PATTERN pattern = get_trigger_pattern(level);
    const BREQ_NUMBER value(pattern.letters, is_lsb_to_msb());
    // This overwrites a plug-in symbol that was refused above. The lookup sees just the bits of
    // the value, so its symbol is kept only if breq_is_exact() accepts the symbol's own pattern
    // for the one set here; else the value is written out.
    symbol = find_symbol(value);
    if (!symbol.isEmpty() &&
        !breq_is_exact(m_manager->get_symbol_pattern(symbol, m_node, m_nodes), pattern, is_lsb_to_msb()))
        symbol.clear();
    return format_value(symbol, value, pattern.is_representable, suffix);
}
