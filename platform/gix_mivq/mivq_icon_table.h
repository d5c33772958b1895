#pragma once

struct MIVQ_ICON_ROW {
    int id;
    const char* glyph; // see mivq_glyph.h
};

// Icons by their number, and those that actions carry from the start by the action's.
extern const MIVQ_ICON_ROW MIVQ_ICON_TABLE[];
extern const int MIVQ_ICON_COUNT;
extern const MIVQ_ICON_ROW MIVQ_ACTION_ICON_TABLE[];
extern const int MIVQ_ACTION_ICON_COUNT;
