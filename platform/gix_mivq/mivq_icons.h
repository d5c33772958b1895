#pragma once

#include <QCursor>
#include <QIcon>
#include <QPixmap>

class QMovie;

// Numbers of the icons that have a role of their own; every other number up to the last is a plain document.
enum MIVQ_ICON_ENUM : int {
    MIVQ_ICON_FIRST = 1,
    MIVQ_ICON_LAST = 592,

    MIVQ_ICON_TRANSITION_PREVIOUS = 5,
    MIVQ_ICON_TRANSITION_NEXT = 6,
    MIVQ_ICON_REPEAT = 9,
    MIVQ_ICON_CLOSE = 34,
    MIVQ_ICON_LOG_TREE_INSTANCE = 54,
    MIVQ_ICON_LOG_TREE_LOG = 55,
    MIVQ_ICON_LOG_TREE_LOG_CURRENT = 56,
    MIVQ_ICON_LOG_TREE_SET = 59,
    MIVQ_ICON_LOG_TREE_SET_CURRENT = 60,
    MIVQ_ICON_LOG_TREE_TRIGGER = 61,
    MIVQ_ICON_LOG_TREE_TRIGGER_CURRENT = 62,
    MIVQ_ICON_ATTACH_FILE = 90,
    MIVQ_ICON_FLAG = 102,
    MIVQ_ICON_HELP = 150,
    MIVQ_ICON_HIERARCHY_ENTRY = 153,
    MIVQ_ICON_INPUT_PORT = 167,
    MIVQ_ICON_INSTANCE = 168,
    MIVQ_ICON_INSTANCE_CURRENT = 169,
    MIVQ_ICON_LOCKED = 197,
    MIVQ_ICON_UNLOCKED = 198,
    MIVQ_ICON_STATE_BASED = 203,
    MIVQ_ICON_MSG_TYPE_5 = 212,
    MIVQ_ICON_MSG_TYPE_3 = 213,
    MIVQ_ICON_MSG_TYPE_0 = 214,
    MIVQ_ICON_MSG_TYPE_4 = 215,
    MIVQ_ICON_MSG_TYPE_1 = 216,
    MIVQ_ICON_MSG_TYPE_2 = 218,
    MIVQ_ICON_SUITE = 380,
    MIVQ_ICON_READ_DATA = 382,
    MIVQ_ICON_RUN = 408,
    MIVQ_ICON_SAVE_TO_LOG = 422,
    MIVQ_ICON_ANALYZER = 425,
    MIVQ_ICON_STOP = 500,
    MIVQ_ICON_TAB_ADVANCED = 504,
    MIVQ_ICON_TAB_DATA = 506,
    MIVQ_ICON_TAB_SETUP = 508,
    MIVQ_ICON_TAB_FLOW = 509,
    MIVQ_ICON_DONT_CARE = 556,
    MIVQ_ICON_EITHER_EDGE = 557,
    MIVQ_ICON_FALLING_EDGE = 558,
    MIVQ_ICON_HIGH = 559,
    MIVQ_ICON_LOW = 560,
    MIVQ_ICON_RISING_EDGE = 561,
    MIVQ_ICON_ACTIVE_HIGH = 562,
    MIVQ_ICON_ACTIVE_LOW = 563,
    MIVQ_ICON_CENTER = 564,
    MIVQ_ICON_START_STOP = 565,
    MIVQ_ICON_POST = 566,
    MIVQ_ICON_PRE = 567,
};

enum MIVQ_CURSOR_ENUM : int { MIVQ_CURSOR_ZOOM_IN = 1, MIVQ_CURSOR_ZOOM_OUT = 2 };

// Drawn at the asked size; never null for the numbers 1 to 592, null for others.
QIcon mivq_get_icon(MIVQ_ICON_ENUM id);

// 1 and 2: first and second splash screen; null for others.
QPixmap mivq_get_pixmap(int id);

// A new movie that the caller deletes; 2 is the busy animation, 16 x 16.
QMovie* mivq_get_movie(int id);

QCursor mivq_get_cursor(MIVQ_CURSOR_ENUM id);
