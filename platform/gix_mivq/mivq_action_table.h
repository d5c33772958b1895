/*
 * Describes the rows of the action table, an array whose length is kept in a separate count.
 */
#pragma once

#include <QKeySequence>

struct MIVQ_ACTION_ROW {
    int id;
    const char* name;
    const char* text;
    int standard_key; // QKeySequence::StandardKey, -1 for none
    const char* custom_shortcut;
    bool checkable;
};

extern const MIVQ_ACTION_ROW MIVQ_ACTION_TABLE[];
extern const int MIVQ_ACTION_COUNT;
