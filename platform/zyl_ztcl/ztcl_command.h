#pragma once

#include <algorithm>
#include <string_view>
#include <tcl.h>
#include <ztcl_args.h>

// One command of a package, as a row of a table.
struct ZTCL_COMMAND {
    enum TRAIT {
        PLAIN,
        TAKES_ANY_WORDS,  // reads none of them, so it knows no help either
        FAILS_AFTER_HELP, // gives help with TCL_ERROR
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
    // Groups such as "cmp|no_cmp", separated by ", ": one option of them at most, and one at least.
    const char* exclusive_groups = "";
    const char* required_groups = "";
    TRAIT trait = PLAIN;
    // Runs once the words fit; TCL_ERROR with a message refuses the call.
    int (*check)(Tcl_Interp* interp) = nullptr;

    constexpr bool is_second_name() const { return *arguments == '='; }
};

// The text up to the separator, which is taken away with it.
constexpr std::string_view ztcl_take_item(std::string_view& text, std::string_view separator) {
    const auto end = std::min(text.find(separator), text.size());
    const std::string_view item = text.substr(0, end);
    text.remove_prefix(std::min(end + separator.size(), text.size()));
    return item;
}

// One option or argument of a row.
struct ZTCL_ARGUMENT {
    std::string_view name;
    std::string_view values; // the allowed ones, separated by "|"
    ZTCL_OPTION_KIND kind = ZTCL_OPTION_TEXT;
    bool positional = false;
    bool optional = false;

    // Takes the next one from the text, which is not empty.
    static constexpr ZTCL_ARGUMENT take(std::string_view& text) {
        std::string_view item = ztcl_take_item(text, ", ");
        const char mark = item.front();
        if (mark == '!' || mark == '?') item.remove_prefix(1);
        ZTCL_ARGUMENT argument;
        argument.positional = item.front() != '-';
        if (!argument.positional) item.remove_prefix(1);
        argument.optional = argument.positional ? mark == '?' : mark != '!';
        const bool has_value = item.find('=') != item.npos;
        argument.name = ztcl_take_item(item, "=");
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
