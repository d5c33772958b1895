#pragma once

#include <QFont>

class QPainter;

// A font of the user's choice (MIVQ_FONT_RESOURCE). On paper, where a page has units of its own, its size
// doesn't follow the printer's resolution.
QFont breq_get_font(int id, const QPainter* painter);
