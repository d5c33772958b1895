#pragma once

#include <QBrush>
#include <QColor>
#include <QFont>
#include <QPen>

// Display resources by number. The ranges 296 to 313 (colours) and 54 to 65 (fonts) are the user's choice.
enum MIVQ_COLOR_RESOURCE : int {
    MIVQ_COLOR_TEXT = 1,
    MIVQ_COLOR_INVALID_NAME = 5,
    MIVQ_COLOR_SELECTION = 296,
    MIVQ_COLOR_BACKGROUND = 297,
    MIVQ_COLOR_TIME_BAR = 298,
    MIVQ_COLOR_TRIGGER_BAR = 299,
    MIVQ_COLOR_END_BAR = 300,
    MIVQ_COLOR_COLUMN_HEADER = 301,
    MIVQ_COLOR_GRID = 302,
    MIVQ_COLOR_VIEW_TITLE = 303,
    MIVQ_COLOR_PRE_SYNTHESIS = 304,
    MIVQ_COLOR_POST_FITTING = 305,
    MIVQ_COLOR_GROUP = 306,
    MIVQ_COLOR_TRIGGER_MNEMONIC = 307,
    MIVQ_COLOR_DATA_MNEMONIC = 308,
    MIVQ_COLOR_SAMPLE_NUMBER = 309,
    MIVQ_COLOR_SEGMENT_NUMBER = 310,
    MIVQ_COLOR_HIGH = 311,
    MIVQ_COLOR_LOW = 312,
    MIVQ_COLOR_BUS = 313,
    MIVQ_COLOR_MSG_TYPE_4 = 418,
    MIVQ_COLOR_MSG_INFO = 419,
    MIVQ_COLOR_MSG_WARNING = 420,
    MIVQ_COLOR_MSG_TYPE_5 = 421,
    MIVQ_COLOR_MSG_ERROR = 422,
};

enum MIVQ_FONT_RESOURCE : int {
    MIVQ_FONT_APPLICATION = 1,
    MIVQ_FONT_EQUATION = 5,
    MIVQ_FONT_HEADER_FOOTER = 6,
    MIVQ_FONT_VIEW_TITLE = 54,
    MIVQ_FONT_COLUMN_HEADER = 55,
    MIVQ_FONT_PRE_SYNTHESIS = 56,
    MIVQ_FONT_POST_FITTING = 57,
    MIVQ_FONT_GROUP = 58,
    MIVQ_FONT_TRIGGER_MNEMONIC = 59,
    MIVQ_FONT_DATA_MNEMONIC = 60,
    MIVQ_FONT_MASTER_BAR_SAMPLE = 61,
    MIVQ_FONT_SAMPLE = 62,
    MIVQ_FONT_MASTER_BAR_SEGMENT = 63,
    MIVQ_FONT_SEGMENT = 64,
    MIVQ_FONT_BUS = 65,
    MIVQ_FONT_MSG_CELL = 85,
    MIVQ_FONT_MSG_HEADER = 86,
};

enum MIVQ_PEN_RESOURCE : int {
    MIVQ_PEN_VALUE = 5,
    MIVQ_PEN_VALUE_FOCUSED = 6,
    MIVQ_PEN_TEXT = 18,
    MIVQ_PEN_HIGHLIGHTED_TEXT = 21,
    MIVQ_PEN_GREYED_TEXT = 27,
    MIVQ_PEN_HIGH = 108,
    MIVQ_PEN_LOW = 109,
};

enum MIVQ_BRUSH_RESOURCE : int {
    MIVQ_BRUSH_IN_PROGRESS = 4,
    MIVQ_BRUSH_ERROR = 5,
    MIVQ_BRUSH_WAITING = 8,
    MIVQ_BRUSH_SHADED = 22,
    MIVQ_BRUSH_GRID = 24,
    MIVQ_BRUSH_OUTLINE = 26,
};

// Each is made on the stack around one use; what it hands out lives as long as the object. An unknown number
// gives the palette's text colour, its window brush or the application's font.
class MIVQ_COLOR {
public:
    explicit MIVQ_COLOR(int id);
    QColor get_color() const { return m_color; }

private:
    QColor m_color;
};

class MIVQ_PEN {
public:
    explicit MIVQ_PEN(int id);
    QPen* get_pen() { return &m_pen; }

private:
    QPen m_pen;
};

class MIVQ_BRUSH {
public:
    explicit MIVQ_BRUSH(int id);
    QBrush* get_brush() { return &m_brush; }

private:
    QBrush m_brush;
};

class MIVQ_FONT {
public:
    explicit MIVQ_FONT(int id);
    QFont* get_font() { return &m_font; }

private:
    QFont m_font;
};

// Store the user's choice; an invalid colour, or a default-made font, brings the default back.
void mivq_set_user_color(int id, const QColor& color);
void mivq_set_user_font(int id, const QFont& font);

// The default, whatever the user chose.
QColor mivq_get_default_color(int id);
QFont mivq_get_default_font(int id);

// Make and free the shared table of resources. Both may be called at any time and any number of times: what
// is asked for without the table is made on demand.
void mivq_create_gdi_manager();
void mivq_delete_gdi_manager();
