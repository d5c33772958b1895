/*
 * Prints a QString for GoogleTest as UTF-8 between quotation marks.
 */
#include <ostream>

void PrintTo(const QString& text, std::ostream* out) {
    *out << '"' << text.toStdString() << '"';
}
