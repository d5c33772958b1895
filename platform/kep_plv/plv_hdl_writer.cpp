/*
 * Translates a tree of condition nodes into the text of a Verilog module. Each visit writes the
 * node's inputs first, then adds its own wires and registers to the declarations and clocked
 * updates, and leaves the name of its result in m_value for the caller. Once the root has been
 * visited, write() puts the collected pieces together. The pieces add up over the writer's life,
 * so each module needs a fresh writer.
 */
#include "plv_hdl_writer.h"

#include <algorithm>
#include <array>
#include <zyl_msg.h>

namespace {

std::string join(const std::vector<std::string>& parts, const char* separator) {
    std::string text;
    for (const std::string& part : parts)
        text += (text.empty() ? "" : separator) + part;
    return text;
}

// Width 8 gives "[7:0]". A single bit gets "[0:0]" instead of no range, so that a pattern test can
// index it like any other value.
std::string get_range(long long width) {
    return '[' + std::to_string(width - 1) + ":0]";
}

const char* get_operator(int operation, bool bitwise) {
    switch (operation) {
    case PLV_LTYPE_AND:
        return bitwise ? " & " : " && ";
    case PLV_LTYPE_OR:
        return bitwise ? " | " : " || ";
    case PLV_LTYPE_XOR:
        return " ^ ";
    default:
        MSG_INTERNAL_ERROR("node->get_operation() is an inverted form", "PLV");
    }
}

// A name that isn't a plain identifier is written as an escaped one, which a blank ends.
std::string get_identifier(const std::string& name) {
    auto is_plain = [](char c) {
        return (c >= 'a' && c <= 'z') || (c >= 'A' && c <= 'Z') || (c >= '0' && c <= '9') || c == '_';
    };
    // A leading digit needs the escaped form too: "2nd" becomes "\2nd" and a blank.
    bool plain = !name.empty() && !(name[0] >= '0' && name[0] <= '9') &&
                 std::all_of(name.begin(), name.end(), is_plain);
    return plain ? name : '\\' + name + ' ';
}

} // namespace

std::string PLV_HDL_WRITER::write(const std::string& name, PLV_ADVANCED_TRIGGER_BASE* root) {
    // Must run before the text is built, as the visits determine the port count, the declarations
    // and the name assigned to the output.
    root->accept(this);
    std::string text = "module " + get_identifier(name) + "(\n    input acq_clk,\n    input " +
                       get_range(m_port_count) + " acq_trigger_in,\n    output trigger_out);\n\n" +
                       m_declarations;
    if (!m_updates.empty()) text += "\nalways @(posedge acq_clk) begin\n" + m_updates + "end\n";
    return text + "\nassign trigger_out = " + m_value + ";\n\nendmodule\n";
}

std::string PLV_HDL_WRITER::make_name() {
    return 'n' + std::to_string(++m_name_count);
}

// Inputs whose pipelines are shorter wait for the longest one.
std::vector<std::string> PLV_HDL_WRITER::write_inputs(PLV_ADVANCED_TRIGGER_BASE* node) {
    // With latencies of 3 and 1, the second input gets two more registers and the first none, so
    // both values stem from the same sample.
    int latency = 0;
    for (int i = 0; i < node->get_input_count(); ++i)
        latency = std::max(latency, node->get_input_connection_at(i)->get_pipeline_latency());
    std::vector<std::string> values;
    for (int i = 0; i < node->get_input_count(); ++i) {
        PLV_ADVANCED_TRIGGER_BASE* input = node->get_input_connection_at(i);
        input->accept(this);
        // m_value has to be used before the next input is visited, which overwrites it.
        values.push_back(
            declare_registers(input->get_output_width(), m_value, latency - input->get_pipeline_latency()));
    }
    return values;
}

void* PLV_HDL_WRITER::declare(PLV_ADVANCED_TRIGGER_BASE* node, const std::string& expression) {
    int width = node->get_output_width();
    // The wire takes the expression first, and the node's own delay is added behind it.
    m_value = declare_registers(width, declare_wire(width, expression), node->get_delay());
    return node;
}

std::string PLV_HDL_WRITER::declare_wire(int width, const std::string& expression) {
    std::string name = make_name();
    m_declarations += "wire " + get_range(width) + ' ' + name + " = " + expression + ";\n";
    return name;
}

// One long register, whatever the delay: the newest value enters at the low end.
std::string PLV_HDL_WRITER::declare_registers(int width, const std::string& value, int count) {
    // Width 4 and count 3 make a register of 12 bits. Each clock keeps the lower 8, moves them up
    // by 4 and puts the new value below, so bits 11 to 8 hold the value of three clocks ago.
    if (count == 0) return value;
    // Widened before multiplying, as a long delay of a wide value can exceed an int.
    const long long size = static_cast<long long>(width) * count;
    std::string name = make_name();
    m_declarations += "reg " + get_range(size) + ' ' + name + " = 0;\n";
    // With one stage nothing is left to shift, and the general form would produce the range
    // "[-1:0]".
    if (count == 1) {
        m_updates += "    " + name + " <= " + value + ";\n";
        return name;
    }
    m_updates += "    " + name + " <= {" + name + get_range(size - width) + ", " + value + "};\n";
    // The oldest part gets a wire of its own because callers may append a bit index, which Verilog
    // doesn't allow on a part select.
    return declare_wire(width,
                        name + '[' + std::to_string(size - 1) + ':' + std::to_string(size - width) + ']');
}

void* PLV_HDL_WRITER::visit(PLV_ADVANCED_TRIGGER_OUTPUT* node) {
    std::string value = write_inputs(node).at(0);
    // The output has at least one register, and the modified delay adds to it.
    m_value = declare_registers(1, value, 1 + node->get_modified_delay());
    return node;
}

void* PLV_HDL_WRITER::visit(PLV_ADVANCED_TRIGGER_INPUT_WIRE* node) {
    // The port range must reach the highest port used: port 5 needs "[5:0]".
    m_port_count = std::max(m_port_count, node->get_port() + 1);
    return declare(node, "acq_trigger_in[" + std::to_string(node->get_port()) + ']');
}

void* PLV_HDL_WRITER::visit(PLV_ADVANCED_TRIGGER_INPUT_CONSTANT* node) {
    return write_value(node);
}

void* PLV_HDL_WRITER::visit(PLV_ADVANCED_TRIGGER_INPUT_VARIABLE* node) {
    return write_value(node);
}

void* PLV_HDL_WRITER::write_value(PLV_ADVANCED_TRIGGER_INPUT_VALUE* node) {
    // The highest bit is written first, so the value 5 in four bits becomes "4'b0101".
    int width = node->get_output_width();
    std::string digits;
    for (int bit = width - 1; bit >= 0; --bit)
        digits += node->get_bit(bit) ? '1' : '0';
    return declare(node, std::to_string(width) + "'b" + digits);
}

// Input 0 is the least significant one, which the text puts last.
void* PLV_HDL_WRITER::visit(PLV_ADVANCED_TRIGGER_CONCATENATE* node) {
    std::vector<std::string> values = write_inputs(node);
    std::reverse(values.begin(), values.end());
    return declare(node, '{' + join(values, ", ") + '}');
}

void* PLV_HDL_WRITER::visit(PLV_ADVANCED_TRIGGER_LOGICAL* node) {
    std::vector<std::string> values = write_inputs(node);
    // Handled apart, since get_operator() knows only operators that join two values.
    if (node->get_operation() == PLV_LTYPE_NOT) return declare(node, '!' + values.at(0));
    return declare(node, join(values, get_operator(node->get_operation(), false)));
}

void* PLV_HDL_WRITER::visit(PLV_ADVANCED_TRIGGER_BITWISE* node) {
    std::vector<std::string> values = write_inputs(node);
    if (node->get_operation() == PLV_LTYPE_NOT) return declare(node, '~' + values.at(0));
    return declare(node, join(values, get_operator(node->get_operation(), true)));
}

void* PLV_HDL_WRITER::visit(PLV_ADVANCED_TRIGGER_UNARY* node) {
    // Character 1 of " & " is the bare operator. In front of a single value it reduces all its
    // bits to one.
    return declare(node,
                   std::string(1, get_operator(node->get_operation(), true)[1]) + write_inputs(node).at(0));
}

void* PLV_HDL_WRITER::visit(PLV_ADVANCED_TRIGGER_COMPARE_CONSTANT* node) {
    return write_comparison(node, node->get_operation(), node->get_signed_mode() != 0);
}

void* PLV_HDL_WRITER::visit(PLV_ADVANCED_TRIGGER_COMPARE_VARIABLE* node) {
    return write_comparison(node, node->get_operation(), node->get_signed_mode() != 0);
}

void* PLV_HDL_WRITER::write_comparison(PLV_ADVANCED_TRIGGER_BASE* node, int operation, bool is_signed) {
    // Indexed by the operation's number, so the order must match the PLV_CTYPE values. Those from
    // PLV_CTYPE_FALSE on are constants and are answered before the lookup.
    constexpr std::array<const char*, 6> OPERATORS = {" > ", " >= ", " < ", " <= ", " == ", " != "};
    std::vector<std::string> values = write_inputs(node);
    if (operation >= PLV_CTYPE_FALSE) return declare(node, operation == PLV_CTYPE_TRUE ? "1'b1" : "1'b0");
    // Verilog compares as signed only if both operands are signed, hence the cast on each value.
    if (is_signed)
        for (std::string& value : values)
            value = "$signed(" + value + ')';
    return declare(node, join(values, OPERATORS.at(operation)));
}

void* PLV_HDL_WRITER::visit(PLV_ADVANCED_TRIGGER_SHIFT* node) {
    std::string value = write_inputs(node).at(0);
    bool right = node->get_shift_direction();
    int width = node->get_input_width();
    if (node->get_operation() == PLV_STYPE_ROTATE) {
        // Rotation is a right shift of the doubled value, of which the low bits are kept. Left by
        // 3 at width 8 becomes right by 5. The second remainder turns a left rotation by 0 into 0
        // instead of 8.
        int distance = node->get_shift_amount() % width;
        if (!right) distance = (width - distance) % width;
        return declare(node, '{' + value + ", " + value + "} >> " + std::to_string(distance));
    }
    std::string distance = std::to_string(node->get_shift_amount());
    // ">>>" repeats the sign bit only for a signed operand. To the left, arithmetic and logical
    // shifts are the same.
    if (node->get_operation() == PLV_STYPE_ARITHMETIC && right)
        return declare(node, "$signed(" + value + ") >>> " + distance);
    return declare(node, value + (right ? " >> " : " << ") + distance);
}

std::string PLV_HDL_WRITER::get_bit_test(const std::string& bit, char condition) {
    switch (condition) {
    case '1':
    case 'H':
    case 'h':
        return bit;
    case '0':
    case 'L':
    case 'l':
        return '!' + bit;
    case 'X':
    case 'x':
        return "1'b1";
    default:
        break;
    }
    // Only edges need the bit's previous value, so the level conditions return before a register
    // is made. The register starts at 0, so a bit that is high at the first clock counts as
    // rising. Characters not named here test for a change in either direction.
    std::string before = declare_registers(1, bit, 1);
    if (condition == 'R' || condition == 'r') return '(' + bit + " && !" + before + ')';
    if (condition == 'F' || condition == 'f') return "(!" + bit + " && " + before + ')';
    return '(' + bit + " != " + before + ')';
}

void* PLV_HDL_WRITER::visit(PLV_ADVANCED_TRIGGER_MBPM* node) {
    std::vector<std::string> values = write_inputs(node);
    std::vector<std::string> tests;
    // The pattern runs through the inputs from index 0, each from its highest bit down, and needs
    // one character per bit. For widths 2 and 1, "1XR" tests bit 1 of the first input for high,
    // ignores its bit 0 and wants a rising second input.
    const char* condition = node->get_pattern();
    for (size_t i = 0; i < values.size(); ++i)
        for (int bit = node->get_input_connection_at(static_cast<int>(i))->get_output_width(); bit-- > 0;)
            tests.push_back(get_bit_test(values[i] + '[' + std::to_string(bit) + ']', *condition++));
    return declare(node, tests.empty() ? "1'b1" : join(tests, " && "));
}

void* PLV_HDL_WRITER::visit(PLV_ADVANCED_TRIGGER_IMBPM* node) {
    std::vector<std::string> tests;
    for (size_t i = 0; i < node->get_ports().size(); ++i) {
        int port = node->get_ports()[i];
        // These ports are read without an input node, so the port count has to be raised here as
        // well.
        m_port_count = std::max(m_port_count, port + 1);
        tests.push_back(get_bit_test("acq_trigger_in[" + std::to_string(port) + ']', node->get_pattern()[i]));
    }
    return declare(node, tests.empty() ? "1'b1" : join(tests, " && "));
}

void* PLV_HDL_WRITER::visit(PLV_ADVANCED_TRIGGER_EVENT_COUNTER* node) {
    std::string event = write_inputs(node).at(0);
    // In the PLV_ETYPE_STATE mode only the start of an event counts: one that stays high for three
    // clocks adds 1.
    std::string step = event;
    if (node->get_mode() == PLV_ETYPE_STATE)
        step = '(' + event + " && !" + declare_registers(1, event, 1) + ')';
    std::string range = get_range(node->get_counter_width());
    std::string count = make_name();
    std::string next = make_name();
    std::string goal = std::to_string(node->get_counter_value());
    // A clock without an event resets a continuous count and leaves the others as they are. With
    // goal 3 and the events 1 1 0 1 1 1, the continuous count reaches 3 at the sixth clock, an
    // occurrence count at the fourth.
    std::string otherwise = node->get_mode() == PLV_ETYPE_CONTINUOUS ? "0" : count;
    // The count stops at the goal instead of wrapping. Comparing the next count, not the stored
    // one, makes the result true in the same clock as the last event needed.
    m_declarations += "reg " + range + ' ' + count + " = 0;\nwire " + range + ' ' + next + " = " + step +
                      " ? (" + count + " == " + goal + " ? " + count + " : " + count +
                      " + 1'b1) : " + otherwise + ";\n";
    m_updates += "    " + count + " <= " + next + ";\n";
    std::string reached = '(' + next + " == " + goal + ')';
    // Without hold, the result also needs the event itself, since the count can rest at the goal
    // while no event occurs.
    if (!node->get_hold_status()) return declare(node, reached + " && " + event);
    std::string held = make_name();
    m_declarations += "reg " + held + " = 0;\n";
    // Nothing clears this register, so the result stays true once the goal has been reached. The
    // wire is still part of the result, as the register follows one clock later.
    m_updates += "    " + held + " <= " + held + " || " + reached + ";\n";
    return declare(node, held + " || " + reached);
}
