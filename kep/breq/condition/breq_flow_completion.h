#pragma once

#include <QString>
#include <QStringList>

// Which words may come next in a flow program. Nothing here parses or checks it: a few rules look at the last
// tokens before the cursor. Offered words end with the blank or the semicolon that belongs to them.

enum BREQ_DISPLAY_TYPE : int {
    BREQ_DISPLAY_TYPE_ONE_WINDOW_PER_STATE = 1, // the text is one state's, without header
    BREQ_DISPLAY_TYPE_ALL_STATES_IN_ONE_WINDOW = 16
};

enum BREQ_RESOURCE_TYPE : int {
    BREQ_RESOURCE_TYPE_EXPANDED = 1,  // all names of conditions, counters and flags
    BREQ_RESOURCE_TYPE_COLLAPSED = 16 // a word for each kind: "condition", "counter", "flag"
};

// What the offered words are for, as bits.
enum BREQ_COMPLETER_TYPE : int {
    BREQ_COMPLETER_TYPE_WORD = 1,  // the word at the cursor
    BREQ_COMPLETER_TYPE_NEXT = 16, // the one behind it
    BREQ_COMPLETER_TYPE_CHECK = BREQ_COMPLETER_TYPE_WORD | BREQ_COMPLETER_TYPE_NEXT
};

// What a program can speak of.
struct BREQ_FLOW_NAMES {
    QStringList states;
    QStringList conditions;
    QStringList counters;
    QStringList flags;
};

QStringList breq_tokenize(const QString& text);

// Behind these tokens.
QStringList breq_get_completion_list(const QStringList& tokens, const BREQ_FLOW_NAMES& names,
                                     int display_type, int resource_type);

// The word that the cursor stands in or touches, else the one behind it; may be empty.
QString breq_get_current_word(const QString& text_before_cursor, const QString& whole_text);

// What the editor offers at the cursor.
QStringList breq_get_completions(const QString& text_before_cursor, const QString& whole_text,
                                 const BREQ_FLOW_NAMES& names, int display_type, int completer_type);
