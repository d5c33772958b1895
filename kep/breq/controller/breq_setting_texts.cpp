/*
 * Turns setting values into the texts of the configuration panel and back. The fixed lists are
 * built on the first call and then kept, so the returned references stay valid. Numbers from 1024
 * up are written in K, rounded down, and the readers multiply them again.
 */
#include "breq_setting_texts.h"

#include <limits>

namespace {

constexpr int KILO = 1024;

int limit(long long value) {
    // Takes a long long, so that a K value is multiplied before it is narrowed: "4000000 K" gives
    // the largest int, "-5" gives 0.
    constexpr long long MAX = std::numeric_limits<int>::max();
    return static_cast<int>(value < 0 ? 0 : value > MAX ? MAX : value);
}

} // namespace

const QStringList& breq_get_condition_texts() {
    static const QStringList texts = {"Disabled",    "Active High",  "Active Low",  "High",      "Low",
                                      "Rising Edge", "Falling Edge", "Either Edge", "Don't Care"};
    return texts;
}

const QStringList& breq_get_position_texts() {
    static const QStringList texts = {"Pre trigger position", "Center trigger position",
                                      "Post trigger position", "Continuous trigger position"};
    return texts;
}

const QStringList& breq_get_ram_type_texts() {
    static const QStringList texts = {"Auto", "Garvo/Fiskel/Dornik/Ruskel", "Lornet/LUTRAM/Pelmo",
                                      "Holmar/Jutel"};
    return texts;
}

const QStringList& breq_get_storage_qualifier_texts() {
    static const QStringList texts = {"Continuous",   "Conditional", "Start/Stop",
                                      "Transitional", "State-based", "Input port"};
    return texts;
}

QString breq_get_condition_title(int level) {
    static const QStringList qualifier = {"Storage Qualifier", "Start", "Stop"};
    // Levels -3 to -1 become entries 0 to 2, so -2 is "Start"; level 0 is "Advanced Trigger 1".
    return level < 0 ? qualifier.value(level + 3) : QStringLiteral("Advanced Trigger %1").arg(level + 1);
}

QString breq_get_sample_depth_text(int depth) {
    // The division drops the remainder: 1536 becomes "1 K", which reads back as 1024.
    return depth < KILO ? QString::number(depth) : QString::number(depth / KILO) + " K";
}

int breq_read_sample_depth(const QString& text) {
    if (!text.endsWith(" K")) return limit(text.toInt());
    return limit(text.chopped(2).toLongLong() * KILO);
}

QString breq_get_segments_text(int count) {
    return count < KILO ? QString::number(count) + "  " : QString::number(count / KILO) + " K ";
}

int breq_read_segments(const QString& text) {
    const QStringList words = text.split(' ');
    const long long count = words.first().toInt();
    // "4  " splits into "4" and two empty words and reads as 4; "2 K " has "K" as its second word
    // and reads as 2048.
    return limit(words.size() > 1 && words[1].startsWith('K') ? count * KILO : count);
}
