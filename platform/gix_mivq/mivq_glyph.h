#pragma once

#include <QIcon>

class QPainter;
class QRect;

// Glyphs are short texts of drawing commands in a square of 16 x 16 units:
//   M x y   L x y   Z          line
//   R x y w h   O x y radius   rectangle, circle
//   S   F                      stroke or fill what was collected so far
//   C rrggbb                   colour of what follows, dark without it
//   B rrggbb   N rrggbb        box with that ground, or frame, over the whole area instead of the square
//   T text                     the rest is written in the middle
// The painter's settings are changed.
void mivq_draw_glyph(QPainter* painter, const QRect& area, const char* glyph);

// An icon that draws the glyph at any size. The text must outlive it.
QIcon mivq_make_glyph_icon(const char* glyph);
