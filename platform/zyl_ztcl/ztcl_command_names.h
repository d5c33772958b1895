#pragma once

#include <array>
#include <cstddef>
#include <initializer_list>
#include <string>
#include <string_view>
#include <ztcl_command.h>

// Names and their codes, which count from 1. The first ones keep their place, the others are sorted.
class ZTCL_NAMES {
public:
    constexpr ZTCL_NAMES(std::initializer_list<std::string_view> first) {
        for (const std::string_view name : first)
            m_names[++m_last] = name;
        m_first_sorted = m_last + 1;
    }

    constexpr void add(std::string_view name) {
        if (find(name) != 0) return;
        const int code = find_place(name);
        std::move_backward(m_names.begin() + code, m_names.begin() + m_last + 1,
                           m_names.begin() + m_last + 2);
        m_names[code] = name;
        ++m_last;
    }

    // 0 for an unknown name.
    constexpr int find(std::string_view name) const {
        for (int code = 1; code < m_first_sorted; ++code)
            if (m_names[code] == name) return code;
        const int code = find_place(name);
        return code <= m_last && m_names[code] == name ? code : 0;
    }
    // For names in the source: one that is not there does not compile.
    consteval int get(std::string_view name) const {
        if (find(name) == 0) throw "no command has this name";
        return find(name);
    }
    constexpr int get_last() const { return m_last; }
    constexpr std::string_view operator[](int code) const { return m_names[code]; }

private:
    constexpr int find_place(std::string_view name) const {
        const auto place =
            std::lower_bound(m_names.begin() + m_first_sorted, m_names.begin() + m_last + 1, name);
        return static_cast<int>(place - m_names.begin());
    }

    std::array<std::string_view, 256> m_names{};
    int m_last = 0;
    int m_first_sorted = 1;
};

// The names of all options and values of a library's commands. A library has one such object for all its
// tables, and an operator that turns the names in its source into codes:
//     inline constexpr ZTCL_COMMAND_NAMES XYZ_NAMES(XYZ_COMMANDS);
//     consteval int operator""_option(const char* name, std::size_t length) {
//         return XYZ_NAMES.options.get({name, length});
//     }
struct ZTCL_COMMAND_NAMES {
    template <std::size_t... COUNTS>
    consteval explicit ZTCL_COMMAND_NAMES(const ZTCL_COMMAND (&... tables)[COUNTS]) {
        (add_table(tables), ...);
    }

    ZTCL_NAMES options{"h", "help", "long_help"};
    ZTCL_NAMES values{"enum"};

private:
    template <std::size_t COUNT> consteval void add_table(const ZTCL_COMMAND (&table)[COUNT]) {
        for (const ZTCL_COMMAND& command : table) {
            if (command.is_second_name())
                check_second_name(command, table);
            else
                add_arguments(command.arguments);
        }
    }
    consteval void add_arguments(std::string_view text) {
        while (!text.empty()) {
            ZTCL_ARGUMENT argument = ZTCL_ARGUMENT::take(text);
            options.add(argument.name);
            while (!argument.values.empty())
                values.add(ztcl_take_item(argument.values, "|"));
        }
    }
    template <std::size_t COUNT>
    static consteval void check_second_name(const ZTCL_COMMAND& command, const ZTCL_COMMAND (&table)[COUNT]) {
        for (const ZTCL_COMMAND& other : table)
            if (!other.is_second_name() && other.name == std::string_view(command.arguments + 1)) return;
        throw "second name of an unknown command";
    }
};
