#include "hob_path.h"

#include <QFileInfo>
#include <zyl_thr.h>

QString HOB_PATH::append_quotes(const QString& text) {
    return '"' + text + '"';
}

QString HOB_PATH::remove_quotes(const QString& text) {
    return QString(text).remove('"');
}

QString HOB_PATH::get_executable_path(const QString& command_line) {
    const std::vector<std::string> words = thr_split_command(command_line.toStdString());
    return words.empty() ? QString() : QString::fromStdString(words.front());
}

bool HOB_PATH::validate_syntax(const QString& command_line) {
    return validate_quotes_syntax(command_line) || validate_unquoted_syntax(command_line);
}

bool HOB_PATH::validate_quotes_syntax(const QString& command_line) {
    return command_line.trimmed().startsWith('"') && QFileInfo::exists(get_executable_path(command_line));
}

bool HOB_PATH::validate_unquoted_syntax(const QString& command_line) {
    return QFileInfo::exists(command_line.trimmed().section(' ', 0, 0));
}
