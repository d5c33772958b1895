#pragma once

#include <array>
#include <unordered_map>

class BREQ_OBJECT;

// Works out how many bits go over the wires of a condition; see BREQ_OBJECT::get_output_width(). It remembers
// what it found: use one for all boxes, and a new one after a change.
class BREQ_BUS_WIDTHS {
public:
    static constexpr int UNKNOWN = -1;
    static constexpr int DIFFERENT = -2;

    int get_output_width(const BREQ_OBJECT* object, bool ask_parent);
    int get_input_width(const BREQ_OBJECT* object);

private:
    using WIDTHS = std::unordered_map<const BREQ_OBJECT*, int>;

    int find_output_width(const BREQ_OBJECT* object, bool ask_parent);
    int find_input_width(const BREQ_OBJECT* object);
    int get_total_width(const BREQ_OBJECT* object); // of all inputs
    int get_common_width(const BREQ_OBJECT* object, bool ask_parent);

    std::array<WIDTHS, 2> m_output_widths; // the second one with the parent's help
    WIDTHS m_input_widths;
};
