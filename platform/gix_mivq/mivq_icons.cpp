/*
 * Turns numbers into icons, pixmaps, movies and cursors. Icons and actions are looked up in a
 * glyph table each, and the glyph found is handed to mivq_make_glyph_icon(). The splash screen is
 * painted around one of these icons, and the cursors are rendered from glyphs kept here.
 */
#include "mivq_icons.h"

#include "mivq_action_icons.h"
#include "mivq_glyph.h"
#include "mivq_icon_table.h"

#include <algorithm>
#include <QMovie>
#include <QPainter>
#include <span>
#include <zyl_ver.h>

namespace {

constexpr char DOCUMENT_GLYPH[] = "M 3 1 L 10 1 L 13 4 L 13 15 L 3 15 Z S M 10 1 L 10 4 L 13 4 S";
constexpr char ZOOM_IN_GLYPH[] = "O 6 6 5 S M 10 10 L 15 15 S M 6 4 L 6 8 M 4 6 L 8 6 S";
constexpr char ZOOM_OUT_GLYPH[] = "O 6 6 5 S M 10 10 L 15 15 S M 4 6 L 8 6 S";
constexpr int SPLASH_SCREENS = 2;
constexpr int BUSY_MOVIE = 2;

const char* find_glyph(std::span<const MIVQ_ICON_ROW> table, int id) {
    // The first row with the number wins; without one the result is null and each caller picks its
    // own fallback.
    const auto row = std::ranges::find(table, id, &MIVQ_ICON_ROW::id);
    return row == table.end() ? nullptr : row->glyph;
}

} // namespace

QIcon mivq_get_icon(MIVQ_ICON_ENUM id) {
    if (id < MIVQ_ICON_FIRST || id > MIVQ_ICON_LAST) return {};
    const char* glyph = find_glyph({MIVQ_ICON_TABLE, std::size_t(MIVQ_ICON_COUNT)}, id);
    return mivq_make_glyph_icon(glyph ? glyph : DOCUMENT_GLYPH);
}

QIcon mivq_get_action_icon(MIVQ_ACTION_ENUM id) {
    const char* glyph = find_glyph({MIVQ_ACTION_ICON_TABLE, std::size_t(MIVQ_ACTION_ICON_COUNT)}, id);
    // Unlike a number in mivq_get_icon(), an action without a row gets a null icon, not the
    // document.
    return glyph ? mivq_make_glyph_icon(glyph) : QIcon();
}

QPixmap mivq_get_pixmap(int id) {
    // Both numbers yield the same picture.
    if (id < 1 || id > SPLASH_SCREENS) return {};
    QPixmap pixmap(480, 270);
    pixmap.fill(QColor(0xf4, 0xf6, 0xfa));
    QPainter painter(&pixmap);
    painter.fillRect(0, 0, pixmap.width(), 6, QColor(0x1f, 0x5f, 0xbf));
    mivq_get_icon(MIVQ_ICON_SUITE).paint(&painter, QRect(40, 95, 80, 80));
    QFont font = painter.font();
    font.setPixelSize(40);
    font.setBold(true);
    painter.setFont(font);
    painter.setPen(QColor(0x30, 0x30, 0x30));
    // Starts 20 pixels right of the icon, which ends at x = 120, and is centred on the same
    // height.
    painter.drawText(QRect(140, 95, 320, 80), Qt::AlignVCenter | Qt::AlignLeft,
                     QString::fromUtf8(ver_get_vandrel_product_name()));
    return pixmap;
}

QMovie* mivq_get_movie(int id) {
    // Other numbers give a movie without a file, not a null pointer.
    return new QMovie(id == BUSY_MOVIE ? QStringLiteral(":/gix_mivq/busy.gif") : QString());
}

QCursor mivq_get_cursor(MIVQ_CURSOR_ENUM id) {
    if (id != MIVQ_CURSOR_ZOOM_IN && id != MIVQ_CURSOR_ZOOM_OUT) return {};
    const QIcon icon = mivq_make_glyph_icon(id == MIVQ_CURSOR_ZOOM_IN ? ZOOM_IN_GLYPH : ZOOM_OUT_GLYPH);
    // The hot spot is the middle of the lens: unit 6 of 16 at 24 pixels is 6 * 1.5 = 9.
    return QCursor(icon.pixmap(24, 24), 9, 9);
}
