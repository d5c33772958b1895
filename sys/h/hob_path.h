#pragma once

#include <QString>

// Checks and takes apart the command lines that users write for their text editor.
class HOB_PATH {
public:
    static QString append_quotes(const QString& text);
    static QString remove_quotes(const QString& text);
    // The program of a command line: its first word, without quotes.
    static QString get_executable_path(const QString& command_line);
    // Whether the program exists.
    static bool validate_syntax(const QString& command_line);
    static bool validate_quotes_syntax(const QString& command_line);
    static bool validate_unquoted_syntax(const QString& command_line);
};
