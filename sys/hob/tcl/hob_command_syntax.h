#pragma once

#include <algorithm>
#include <array>
#include <string_view>
#include <tcl.h>
#include <ztcl_args.h>

// One row of the command table.
struct HOB_COMMAND {
    enum TRAIT {
        PLAIN,
        TAKES_ANY_WORDS,     // reads none of them, so it knows no help either
        FAILS_AFTER_HELP,    // gives help with TCL_ERROR
        REFUSED_DURING_FLOW, // looks for a running flow before it looks at its words
    };

    const char* name;
    // Runs the command when its words fit; null for a second name.
    int (*run)(Tcl_Interp* interp, const ZTCL_ARGS& args);
    // What the command takes, separated by ", ": options with their dash, then arguments by position. "=" and
    // text, int, uint, list or the allowed values ("on|off") follow the name of an option with a value; an
    // argument is a text without it, and one of the names where its name is "one|other". "!" marks a required
    // option, "?" an argument that may be left out. For a second name: "=" and the command that it stands
    // for.
    const char* arguments;
    // Groups such as "cmp|no_cmp", separated by ", ".
    const char* exclusive_groups = "";
    const char* required_groups = "";
    TRAIT trait = PLAIN;

    constexpr bool is_second_name() const { return *arguments == '='; }
};

// The text up to the separator, which is taken away with it.
constexpr std::string_view hob_take_item(std::string_view& text, std::string_view separator) {
    const auto end = std::min(text.find(separator), text.size());
    const std::string_view item = text.substr(0, end);
    text.remove_prefix(std::min(end + separator.size(), text.size()));
    return item;
}

// One option or argument of a row.
struct HOB_ARGUMENT {
    std::string_view name;
    std::string_view values; // the allowed ones, separated by "|"
    ZTCL_OPTION_KIND kind = ZTCL_OPTION_TEXT;
    bool positional = false;
    bool optional = false;

    // Takes the next one from the text, which is not empty.
    static constexpr HOB_ARGUMENT take(std::string_view& text) {
        std::string_view item = hob_take_item(text, ", ");
        const char mark = item.front();
        if (mark == '!' || mark == '?') item.remove_prefix(1);
        HOB_ARGUMENT argument;
        argument.positional = item.front() != '-';
        if (!argument.positional) item.remove_prefix(1);
        argument.optional = argument.positional ? mark == '?' : mark != '!';
        const bool has_value = item.find('=') != item.npos;
        argument.name = hob_take_item(item, "=");
        if (has_value)
            argument.set_value(item);
        else if (!argument.positional)
            argument.kind = ZTCL_OPTION_SWITCH;
        else if (argument.name.find('|') != item.npos)
            argument.values = argument.name;
        return argument;
    }

private:
    constexpr void set_value(std::string_view value) {
        if (value == "int")
            kind = ZTCL_OPTION_INT;
        else if (value == "uint")
            kind = ZTCL_OPTION_UNSIGNED;
        else if (value == "list")
            kind = ZTCL_OPTION_LIST;
        else if (value != "text")
            values = value;
    }
};

// Names and their codes, which count from 1. The first ones keep their place, the others are sorted.
class HOB_NAMES {
public:
    constexpr void add(std::string_view name) {
        if (find(name) == 0) m_names[++m_last] = name;
    }
    constexpr void sort_from(int code) { std::sort(m_names.begin() + code, m_names.begin() + m_last + 1); }
    // 0 for an unknown name.
    constexpr int find(std::string_view name) const {
        for (int code = 1; code <= m_last; ++code)
            if (m_names[code] == name) return code;
        return 0;
    }
    constexpr int get_last() const { return m_last; }
    constexpr std::string_view operator[](int code) const { return m_names[code]; }

private:
    std::array<std::string_view, 256> m_names{};
    int m_last = 0;
};
