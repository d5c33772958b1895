/*
 * Writes assignments as Tcl set commands and reads such commands back into requests. Writing picks
 * the command by type and kind, then adds options, arguments and the value, quoted so that each
 * text reads back as one word. Reading cuts the line down to its first command, splits it into
 * words and passes the options to read_option(), which also consumes their values. Both directions
 * must agree on option names, so a new option needs a place in both.
 */
#include "zeb_command.h"
#include <algorithm>
#include <cstring>
#include <sstream>
#include <tcl.h>

static constexpr char SET_GLOBAL[] = "set_global_assignment";
static constexpr char SET_INSTANCE[] = "set_instance_assignment";
static constexpr char SET_LOCATION[] = "set_location_assignment";
static constexpr char SET_PARAMETER[] = "set_parameter";

std::vector<std::string> zeb_split_words(const std::string& line) {
    int count = 0;
    const char** words = nullptr;
    if (Tcl_SplitList(nullptr, line.c_str(), &count, &words) != TCL_OK) return {};
    // Copied before the release below, since Tcl returns the array and its strings in one block.
    std::vector<std::string> result(words, words + count);
    Tcl_Free(reinterpret_cast<char*>(words));
    return result;
}

bool zeb_is_parsable(const std::string& line) {
    constexpr int MOST_BRACKETS = 1000;
    // Quoted brackets count too, so the sum is an upper limit for how deep the parser can go.
    return std::ranges::count(line, '[') + std::ranges::count(line, '(') <= MOST_BRACKETS;
}

// Without what follows the first command: another one, or a remark.
static std::string get_first_command(const std::string& line) {
    Tcl_Parse parse;
    // A line that cannot be parsed is returned whole, which leaves the decision to the splitting
    // that follows.
    if (!zeb_is_parsable(line) ||
        Tcl_ParseCommand(nullptr, line.data(), static_cast<int>(line.size()), 0, &parse) != TCL_OK)
        return line;
    const char* end = line.data();
    // Tokens lie in one flat array, where a word is followed by its components. Skipping those
    // goes from word to word, and `end` stops behind the last one: "set_parameter -name A 1 ; # x"
    // is cut after the 1. Without words the result is empty.
    for (int i = 0; i < parse.numTokens; i += parse.tokenPtr[i].numComponents + 1)
        end = parse.tokenPtr[i].start + parse.tokenPtr[i].size;
    Tcl_FreeParse(&parse);
    return line.substr(0, static_cast<std::size_t>(end - line.data()));
}

// Tcl's own quoting may spread a text with line breaks over several lines.
static std::string quote_lines(const std::string& text) {
    std::string quoted = "\"";
    for (const char c : text) {
        // Written as escapes, line breaks keep the command on one line, as its readers expect.
        if (c == '\n')
            quoted += "\\n";
        else if (c == '\r')
            quoted += "\\r";
        else
            quoted += (std::strchr("\\\"$[]{}", c) ? "\\" : "") + std::string(1, c);
    }
    return quoted + "\"";
}

static std::string quote(const std::string& text) {
    if (text.find_first_of("\r\n") != text.npos) return quote_lines(text);
    const char* word = text.c_str();
    // Merging a list of one word yields that word with the quoting it needs, so an empty text
    // becomes {}. The result is allocated by Tcl and has to be freed after copying.
    char* merged = Tcl_Merge(1, &word);
    const std::string quoted = merged;
    Tcl_Free(merged);
    return quoted;
}

std::string zeb_write_command(const ZEB_ASSIGNMENT& assignment) {
    const bool is_location = assignment.get_type() == ZEB_VARIABLE_LOCATION;
    const bool is_parameter = assignment.get_kind() == ZEB_ASSIGNMENT::PARAMETER;
    const bool is_instance = assignment.get_kind() == ZEB_ASSIGNMENT::INSTANCE;
    // The type is asked before the kind: a location has a command of its own, which implies the
    // variable and so needs no -name.
    std::string text = is_location
                           ? SET_LOCATION
                           : (is_parameter ? SET_PARAMETER : (is_instance ? SET_INSTANCE : SET_GLOBAL));
    const auto add = [&](const char* option, const char* value) {
        // Empty texts are left out, except for the assignment's value, which is written below in
        // any case.
        if (*value) text += std::string(" -") + option + " " + quote(value);
    };
    if (!is_location)
        add("name", is_parameter ? assignment.get_variable_string()
                                 : zeb_get_variable_user_name(assignment.get_type()));
    add("from", assignment.get_source());
    add("to", assignment.get_target());
    add("entity", assignment.get_entity_name());
    add(is_location ? "chip" : "section_id", assignment.get_section_identifier());
    add("comment", assignment.get_comments());
    if (assignment.is_ignored()) text += " -disable";
    if (const auto* arguments = assignment.get_arguments())
        for (const auto& [argument, value] : *arguments) {
            text += std::string(" -") + zeb_get_argument_ksf_name(argument);
            if (zeb_does_argument_require_value(argument)) text += " " + quote(value);
        }
    const std::string value = assignment.get_unmodified_value(false);
    // zeb_read_command() takes a bare word with a leading dash for an option, so "-5" is written
    // as "-value -5".
    return text + (value.starts_with('-') ? " -value " : " ") + quote(value);
}

static ZEB_ARGUMENT_TYPE_ENUM find_argument(const std::string& name) {
    for (ZEB_ARGUMENT_TYPE_ENUM argument = ZEB_ARGUMENT_HDL_VERSION; argument <= ZEB_ARGUMENT_FAMILY;
         ++argument)
        if (name == zeb_get_argument_ksf_name(argument)) return argument;
    return ZEB_ARGUMENT_TYPE_NONE;
}

// Takes the option at `words[*i]` and its value.
static bool read_option(const std::vector<std::string>& words, std::size_t* i,
                        ZEB_MGR_INPUT_PARAMETERS* request, std::string* name) {
    const std::string option = words[*i].substr(1);
    const ZEB_ARGUMENT_TYPE_ENUM argument = find_argument(option);
    if (option == "disable") {
        request->set_is_ignored(true);
        return true;
    }
    if (argument != ZEB_ARGUMENT_TYPE_NONE && !zeb_does_argument_require_value(argument))
        return request->add_argument(argument, "");
    // Moves the caller's index onto the value, so that its loop goes on behind it. An option that
    // ends the line without its value makes the command unreadable.
    if (++*i == words.size()) return false;
    const char* value = words[*i].c_str();
    if (argument != ZEB_ARGUMENT_TYPE_NONE)
        return !*value ||
               request->add_argument(argument, value); // users rely on it that a value says something
    if (option == "name")
        *name = value;
    else if (option == "from")
        request->set_from(value);
    else if (option == "to")
        request->set_to(value);
    else if (option == "entity")
        request->set_entity_name(value);
    else if (option == "section_id" || option == "chip")
        request->set_section_identifier(value);
    else if (option == "comment")
        request->set_comments(value);
    else if (option == "value")
        request->set_value_string(value);
    else
        return false;
    return true;
}

static bool is_set_command(const std::string& name) {
    return name == SET_GLOBAL || name == SET_INSTANCE || name == SET_LOCATION || name == SET_PARAMETER;
}

bool zeb_begins_with_set_command(const std::string& line) {
    std::string name;
    // Takes the first word by blanks alone, so that a line with an unclosed brace, which Tcl
    // cannot split, is still recognized.
    std::istringstream(line) >> name;
    return is_set_command(name);
}

// The request should come without a value, as a bare word is refused once there is one. When the
// result is false, the request may be partly filled.
bool zeb_read_command(const std::string& line, ZEB_MGR_INPUT_PARAMETERS* request,
                      ZEB_ASSIGNMENT::KIND* kind) {
    const std::vector<std::string> words = zeb_split_words(get_first_command(line));
    if (words.size() < 2 || !is_set_command(words[0])) return false;
    const std::string& command = words[0];
    std::string name;
    for (std::size_t i = 1; i < words.size(); ++i) {
        if (!words[i].starts_with('-')) {
            // In "-name X [get v]" the words "[get" and "v]" are both bare, and the second one
            // ends the reading.
            if (*request->get_value_string()) return false; // a script's line, with a command in it
            request->set_value_string(words[i].c_str());
        } else if (!read_option(words, &i, request, &name)) {
            return false;
        }
    }
    if (command == SET_PARAMETER) {
        *kind = ZEB_ASSIGNMENT::PARAMETER;
        request->set_variable_string(name.c_str());
        return !name.empty();
    }
    *kind = command == SET_GLOBAL ? ZEB_ASSIGNMENT::GLOBAL : ZEB_ASSIGNMENT::INSTANCE;
    // A location has its type from the command itself, the others from -name. Type 0 stands for an
    // unknown name and makes the result false.
    request->set_variable_type(command == SET_LOCATION ? ZEB_VARIABLE_LOCATION
                                                       : zeb_user_name_to_variable_type_enum(name.c_str()));
    return request->get_variable_type() != 0;
}
