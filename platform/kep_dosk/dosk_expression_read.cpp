// From the compiler's text to a tree.

#include "dosk_expression.h"

#include <algorithm>
#include <bit>
#include <charconv>

namespace {

// The root is at depth 0. Without this bound a long chain of opening parentheses would let the
// recursion of read() exhaust the stack.
constexpr unsigned LARGEST_DEPTH = 2000;
constexpr unsigned LARGEST_DELAY = 10000;
// As the bound of a first number it is itself excluded, while get_width() still accepts it as a
// width.
constexpr std::int64_t LARGEST_NUMBER = 1 << 20;
// Both stand for the largest size but belong to different columns of the table: ANY is an
// unlimited count of inputs, NONE says that no number holds the width.
constexpr std::size_t ANY = SIZE_MAX;
constexpr std::size_t NONE = SIZE_MAX;

bool accept(std::string_view& text, char character) {
    if (!text.starts_with(character)) return false;
    text.remove_prefix(1);
    return true;
}

// Takes a minus sign too, so callers check the range themselves. Without digits, or when the
// number doesn't fit 64 bits, the text stays where it was.
bool read_number(std::string_view& text, std::int64_t& number) {
    auto [end, error] = std::from_chars(text.data(), text.data() + text.size(), number);
    if (error != std::errc()) return false;
    text.remove_prefix(static_cast<std::size_t>(end - text.data()));
    return true;
}

} // namespace

// How nodes of a kind are written.
struct DOSK_EXPRESSION::FORM {
    std::string_view name;
    KIND kind;
    std::size_t number_count;
    // Which number tells how wide the operands are; without one they have a bit.
    std::size_t width_number;
    std::size_t least_inputs;
    std::size_t most_inputs;
    // The kinds that may be inputs, from one to the other.
    KIND first_input = WIRE;
    // A range follows the order of KIND, so moving or inserting a kind there changes what these
    // nodes accept. By default it covers the kinds that have a value.
    KIND last_input = SHIFT;
};

// The scope is a copy, so each text begins with the caller's full room. Characters left behind the
// root count as a mistake.
std::optional<DOSK_EXPRESSION> DOSK_EXPRESSION::read(std::string_view text, SCOPE scope) {
    DOSK_EXPRESSION root;
    if (!root.read(text, scope, 0) || !text.empty()) return std::nullopt;
    return root;
}

// Consumes the node from the front of the text, its inputs included, and checks it on the way. On
// failure the node is half filled, and the whole tree is given up by the public read().
bool DOSK_EXPRESSION::read(std::string_view& text, SCOPE& scope, unsigned depth) {
    static const FORM forms[] = {
        {"out", OUT, 0, NONE, 1, 1},
        {"w", WIRE, 1, NONE, 0, 0},
        {"bus", BUS, 0, NONE, 1, ANY},
        {"const", CONSTANT, 2, 0, 0, 0},
        {"var", VARIABLE, 1, 0, 0, 0},
        {"logic", LOGIC, 1, NONE, 1, ANY},
        {"anylogic", ANY_LOGIC, 0, NONE, 1, ANY},
        {"reduce", REDUCE, 2, 1, 1, 1},
        {"bits", BITWISE, 2, 1, 1, ANY},
        {"cmp", COMPARE, 3, 2, 2, 2},
        {"anycmp", ANY_COMPARE, 2, 1, 2, 2},
        {"shift", SHIFT, 2, 1, 1, 1},
        {"count", COUNT, 1, NONE, 1, 1},
        {"detect", DETECT, 1, 0, 0, ANY},
        {"route", ROUTE, 2, 0, 0, 0},
        {"level", LEVEL, 1, NONE, 0, 0},
        {"flag", FLAG, 2, NONE, 0, 0},
        {"counter", COUNTER, 3, 1, 0, 0},
        {"machine", MACHINE, 2, NONE, 2, ANY, STATE, HAVE},
        {"state", STATE, 0, NONE, 0, ANY, BRANCH, BRANCH},
        {"branch", BRANCH, 0, NONE, 1, 2, IF, DO},
        {"if", IF, 0, NONE, 1, 1},
        {"do", DO, 0, NONE, 0, ANY, STORE, ANY_STEP},
        {"have", HAVE, 0, NONE, 0, ANY, FLAG, COUNTER},
        {"store", STORE, 1, NONE, 0, 0},
        {"goto", GO_TO, 1, NONE, 0, 0},
        {"anygoto", ANY_GO_TO, 0, NONE, 0, 0},
        {"trigger", TRIGGER, 2, NONE, 0, 0},
        {"anytrigger", ANY_TRIGGER, 1, NONE, 0, 0},
        {"set", SET, 2, NONE, 0, 0},
        {"anyset", ANY_SET, 1, NONE, 0, 0},
        {"step", STEP, 2, NONE, 0, 0},
        {"anystep", ANY_STEP, 1, NONE, 0, 0},
    };
    // The name ends at the first character that isn't a small letter and has to match completely:
    // "cmp4.0.2(" gives "cmp", while an empty name matches no form.
    std::string_view name = text.substr(0, text.find_first_not_of("abcdefghijklmnopqrstuvwxyz"));
    const FORM* form = std::ranges::find(forms, name, &FORM::name);
    if (form == std::end(forms) || depth > LARGEST_DEPTH) return false;
    text.remove_prefix(name.size());
    m_kind = form->kind;
    if (!read_numbers(text, *form)) return false;
    // Has to come before the inputs are read, since an ANY_TRIGGER below sizes its loaded bits by
    // it. A second number of 40 gives 32.
    if (m_kind == MACHINE)
        scope.post_fill_count_width = static_cast<std::size_t>(std::clamp<std::int64_t>(m_numbers[1], 0, 32));
    // Guards the later use of the number as an index into the wires. Forms without numbers are
    // skipped, as they have no first one.
    if (form->number_count > 0 && (m_numbers[0] < 0 || m_numbers[0] >= get_choice_count(scope))) return false;
    if (!read_inputs(text, scope, *form, depth) || !has_its_parts(scope)) return false;
    if (m_kind == WIRE) m_numbers[0] = scope.wires[static_cast<std::size_t>(m_numbers[0])];
    // Comes before get_width(), which then sees a DETECT with its inputs and adds up their widths.
    if (m_kind == ROUTE) add_routed_wires(scope);
    const std::optional<std::size_t> width = get_width(*form);
    return width && make_room(scope, *width);
}

// The states and then the resources; a condition or none, and then the actions.
bool DOSK_EXPRESSION::has_its_parts(const SCOPE& scope) const {
    // The form lets through every kind from STATE to HAVE, so branches are ruled out here. With
    // two states, the inputs must be state, state, have. read_inputs() has already made sure that
    // there is a last input.
    if (m_kind == MACHINE)
        return m_inputs.size() == scope.state_count + 1 && m_inputs.back().m_kind == HAVE &&
               std::ranges::count(m_inputs, STATE, &DOSK_EXPRESSION::m_kind) + 1 == std::ssize(m_inputs);
    return m_kind != BRANCH ||
           (m_inputs.back().m_kind == DO && (m_inputs.size() == 1 || m_inputs.front().m_kind == IF));
}

// The pipeline delays samples and conditions alike, so it doesn't count.
bool DOSK_EXPRESSION::read_numbers(std::string_view& text, const FORM& form) {
    m_numbers.resize(form.number_count);
    for (std::size_t i = 0; i < form.number_count; ++i)
        if ((i > 0 && !accept(text, '.')) || !read_number(text, m_numbers[i])) return false;
    std::int64_t delay = 0;
    std::int64_t stages = 0;
    // The delay must come before the stages. "w3@2/1" gives the number 3 and a delay of 2; the 1
    // is read and dropped.
    if ((accept(text, '@') && !read_number(text, delay)) || (accept(text, '/') && !read_number(text, stages)))
        return false;
    bool is_constant = m_kind == CONSTANT || m_kind == VARIABLE;
    // The delay of a constant or variable is dropped, so make_room() sets nothing aside for it,
    // but it still has to be in range.
    m_delay = is_constant ? 0 : static_cast<unsigned>(delay);
    return delay >= 0 && delay <= LARGEST_DELAY;
}

bool DOSK_EXPRESSION::read_inputs(std::string_view& text, SCOPE& scope, const FORM& form, unsigned depth) {
    // A node without inputs is written without parentheses: an empty pair fails, as the loop wants
    // at least one input.
    if (accept(text, '(')) {
        do {
            // The reference stays valid during the recursion, because the input adds to its own
            // list and not to this one.
            DOSK_EXPRESSION& input = m_inputs.emplace_back();
            if (!input.read(text, scope, depth + 1)) return false;
            if (input.m_kind < form.first_input || input.m_kind > form.last_input) return false;
        } while (accept(text, ','));
        if (!accept(text, ')')) return false;
    }
    return m_inputs.size() >= form.least_inputs && m_inputs.size() <= form.most_inputs;
}

// Most first numbers choose something.
std::int64_t DOSK_EXPRESSION::get_choice_count(const SCOPE& scope) const {
    switch (m_kind) {
    case WIRE:
        return std::ssize(scope.wires);
    case ROUTE:
        // This number counts wires instead of picking one, so with 8 wires 0 to 8 are allowed.
        return std::ssize(scope.wires) + 1;
    case LEVEL:
        return std::ssize(scope.resources.levels);
    case FLAG:
    case SET:
    case ANY_SET:
        return std::ssize(scope.resources.flags);
    case COUNTER:
    case STEP:
    case ANY_STEP:
        return std::ssize(scope.resources.counters);
    case GO_TO:
        return static_cast<std::int64_t>(scope.state_count);
    case COUNT:
        // Allows 0 to 64, for which get_loaded_count() asks for 3 to 67 bits.
        return 65;
    default:
        return LARGEST_NUMBER;
    }
}

// Bits that are not in the text.
std::size_t DOSK_EXPRESSION::get_loaded_count(const SCOPE& scope, std::size_t width) const {
    switch (m_kind) {
    case VARIABLE:
        return width;
    case ANY_LOGIC:
    case ANY_SET:
        return 1;
    case ANY_COMPARE:
    case ANY_STEP:
        return 3;
    case SHIFT: // the direction, and a distance with as many bits as the width takes as a number
        // A width of 8 takes 4 bits as a number, so 5 bits are loaded and the distance can express
        // 8 itself.
        return 1 + static_cast<std::size_t>(std::bit_width(width));
    case COUNT:
        return static_cast<std::size_t>(m_numbers[0]) + 3;
    // Here the width is that of the inputs, not of the one-bit result. Each input bit gets three,
    // as many as a condition of dosk_meets() has.
    case DETECT:
        return 3 * width;
    case ANY_GO_TO:
        return scope.state_count + 1;
    case ANY_TRIGGER:
        return scope.post_fill_count_width;
    default:
        return 0;
    }
}

// Nothing when the inputs don't fit.
std::optional<std::size_t> DOSK_EXPRESSION::get_width(const FORM& form) const {
    // A detector may have no inputs at all, and then its width is 0.
    const std::int64_t least = m_kind == DETECT ? 0 : 1;
    const std::int64_t most = m_kind == COUNTER ? 64 : LARGEST_NUMBER;
    const std::int64_t number = form.width_number == NONE ? 1 : m_numbers[form.width_number];
    if (number < least || number > most) return std::nullopt;
    const auto width = static_cast<std::size_t>(number);
    std::size_t total = 0;
    bool is_fitting = true;
    for (const DOSK_EXPRESSION& input : m_inputs) {
        total += input.m_value.size();
        is_fitting = is_fitting && input.m_value.size() == width;
    }
    if (m_kind == BUS) return total;
    // The inputs of a detector may differ in width as long as the sum is right:
    // "detect3(bus(w0,w1),w2)" has 2 + 1 bits.
    if (m_kind == DETECT) is_fitting = total == width;
    if (!is_fitting && m_kind != HAVE) return std::nullopt;
    // Also relies on the order of KIND. Nodes without a value get one bit as well, which lets them
    // pass the width check of the node above.
    return m_kind >= COUNTER && m_kind <= SHIFT ? width : 1;
}

bool DOSK_EXPRESSION::make_room(SCOPE& scope, std::size_t width) {
    const std::size_t input_width = m_kind == DETECT ? static_cast<std::size_t>(m_numbers[0]) : 1;
    const std::size_t loaded = get_loaded_count(scope, m_kind == DETECT ? input_width : width);
    // One present value and one for each cycle of delay: "w0@3" takes 4 bits. The check comes
    // before any resizing, so a short text can't make the vectors huge.
    const std::size_t size = width * (m_delay + 1) + loaded;
    if (size > scope.room) return false;
    scope.room -= size;
    m_value.resize(width);
    m_delayed.resize(width * m_delay);
    m_loaded.resize(loaded);
    if (m_kind == DETECT || m_kind == COUNT) m_former.resize(input_width);
    // The shift stops at 63, since a longer one is undefined; higher bits repeat the sign.
    // "const2.3" gives 1, 1 and "const4.-2" gives 0, 1, 1, 1.
    for (std::size_t bit = 0; m_kind == CONSTANT && bit < width; ++bit)
        m_value[bit] = m_numbers[1] >> std::min<std::size_t>(bit, 63) & 1;
    return true;
}

// A detector over all inputs.
void DOSK_EXPRESSION::add_routed_wires(const SCOPE& scope) {
    m_kind = DETECT;
    // Takes the first wires of the scope, as many as the first number says. These inputs don't
    // pass through read(), so their kind, wire and value size are set by hand; get_width() needs
    // the size for its sum.
    m_inputs.resize(static_cast<std::size_t>(m_numbers[0]));
    for (std::size_t port = 0; port < m_inputs.size(); ++port) {
        m_inputs[port].m_kind = WIRE;
        m_inputs[port].m_numbers = {scope.wires[port]};
        m_inputs[port].m_value.resize(1);
    }
}
