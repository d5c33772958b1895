#pragma once

class BREQ_NODE;
class BREQ_TX_MANAGER;
class BREQ_VIEW;
class QString;

// Columns of the node list, in the order in which they stand and in which sessions keep their widths. Each
// has its row in breq_column.cpp.
enum BREQ_COLUMN : int {
    BREQ_COLUMN_TYPE,
    BREQ_COLUMN_ALIAS,
    BREQ_COLUMN_NAME,
    BREQ_COLUMN_INCREMENTAL_ROUTE,
    BREQ_COLUMN_DEBUG_PORT,
    BREQ_COLUMN_DATA_ENABLE,
    BREQ_COLUMN_TRIGGER_ENABLE,
    BREQ_COLUMN_STORAGE_ENABLE,
    BREQ_COLUMN_TRANSITIONAL,
    BREQ_COLUMN_CONDITIONAL, // this and the next two are the storage qualifier's levels, -3 to -1
    BREQ_COLUMN_START,
    BREQ_COLUMN_STOP,
    BREQ_COLUMN_LEVEL_0, // ten trigger levels
    BREQ_COLUMN_LEVEL_9 = BREQ_COLUMN_LEVEL_0 + 9,
    BREQ_COLUMN_VALUE, // at the master time bar
    BREQ_COLUMN_WAVE,
    BREQ_COLUMN_COUNT
};

constexpr bool breq_is_level_column(int column) {
    return column >= BREQ_COLUMN_CONDITIONAL && column <= BREQ_COLUMN_LEVEL_9;
}
constexpr bool breq_is_trigger_level_column(int column) {
    return column >= BREQ_COLUMN_LEVEL_0 && column <= BREQ_COLUMN_LEVEL_9;
}
constexpr int breq_get_column_level(int column) {
    return column - BREQ_COLUMN_LEVEL_0;
}

// What a column is.
struct BREQ_COLUMN_ROW {
    int width = 0; // with a small font, until the user changes it

    const char* group = ""; // a title above the column's own, over all neighbours that have the same
    const char* title = "";
    const char* tip = ""; // for the titles

    // Nothing: always.
    bool (*is_shown)(const BREQ_VIEW& view, int column) = nullptr;

    // Of a column of texts: what its cells show, and tell in their tips.
    QString (*get_text)(const BREQ_NODE& node) = nullptr;
    // A click edits such a text.
    bool (BREQ_TX_MANAGER::*set_text)(int node, const QString& text) = nullptr;
    // Nothing: never.
    bool (*is_printed)(const BREQ_TX_MANAGER& manager) = nullptr;

    // Of a column of check boxes, which a click turns.
    const char* enabled_thing = ""; // the tips say whether it is enabled
    bool (BREQ_NODE::*is_on)(bool* is_mixed) const = nullptr;
    void (BREQ_NODE::*toggle)() = nullptr;
    // How many nodes it is on for, in place of a title.
    bool (BREQ_TX_MANAGER::*get_count)(QString* count) const = nullptr;
};

const BREQ_COLUMN_ROW& breq_get_column_row(int column);
