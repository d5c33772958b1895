/*
 * Copies a font resource and, for a printer, fixes its size in pixels, so that 9 points become 12
 * pixels.
 */
#include "view/breq_font.h"

#include <mivq_resources.h>
#include <QPainter>

QFont breq_get_font(int id, const QPainter* painter) {
    QFont font = *MIVQ_FONT(id).get_font();
    constexpr double UNITS_PER_POINT = 96.0 / 72;
    const bool is_paper = painter->device() && painter->device()->devType() == QInternal::Printer;
    // A font set in pixels has a point size of -1 and stays as it is.
    if (is_paper && font.pointSizeF() > 0) font.setPixelSize(qRound(font.pointSizeF() * UNITS_PER_POINT));
    return font;
}
