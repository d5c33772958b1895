#include "mivq_resources.h"

#include <algorithm>
#include <cmath>
#include <gix_cfgq.h>
#include <map>
#include <memory>
#include <QFontDatabase>
#include <QGuiApplication>
#include <QPalette>
#include <span>

namespace {

struct COLOR_ROW {
    int id;
    QRgb color;
};

constexpr COLOR_ROW COLORS[] = {
    {MIVQ_COLOR_TEXT, 0xff000000},
    {MIVQ_COLOR_INVALID_NAME, 0xffd00000},
    {MIVQ_COLOR_SELECTION, 0xff3070c0},
    {MIVQ_COLOR_BACKGROUND, 0xffffffff},
    {MIVQ_COLOR_TIME_BAR, 0xff0000c0},
    {MIVQ_COLOR_TRIGGER_BAR, 0xffc00000},
    {MIVQ_COLOR_END_BAR, 0xff808080},
    {MIVQ_COLOR_COLUMN_HEADER, 0xff000000},
    {MIVQ_COLOR_GRID, 0xffd0d0d0},
    {MIVQ_COLOR_VIEW_TITLE, 0xff000080},
    {MIVQ_COLOR_PRE_SYNTHESIS, 0xff000000},
    {MIVQ_COLOR_POST_FITTING, 0xff0060c0},
    {MIVQ_COLOR_GROUP, 0xff604000},
    {MIVQ_COLOR_TRIGGER_MNEMONIC, 0xff800080},
    {MIVQ_COLOR_DATA_MNEMONIC, 0xff006060},
    {MIVQ_COLOR_SAMPLE_NUMBER, 0xff404040},
    {MIVQ_COLOR_SEGMENT_NUMBER, 0xff800000},
    {MIVQ_COLOR_HIGH, 0xff008000},
    {MIVQ_COLOR_LOW, 0xff0040a0},
    {MIVQ_COLOR_BUS, 0xff202020},
    {MIVQ_COLOR_MSG_TYPE_4, 0xff606060},
    {MIVQ_COLOR_MSG_INFO, 0xff006000},
    {MIVQ_COLOR_MSG_WARNING, 0xff0000c0},
    {MIVQ_COLOR_MSG_TYPE_5, 0xffa04080},
    {MIVQ_COLOR_MSG_ERROR, 0xffc00000},
};

// Pens and brushes of a colour resource, or of a fixed colour where that is 0.
struct TOOL_ROW {
    int id;
    int color_id;
    QRgb color;
};

constexpr TOOL_ROW PENS[] = {
    {MIVQ_PEN_VALUE, MIVQ_COLOR_TEXT, 0},  {MIVQ_PEN_VALUE_FOCUSED, 0, 0xffffffff},
    {MIVQ_PEN_TEXT, MIVQ_COLOR_TEXT, 0},   {MIVQ_PEN_HIGHLIGHTED_TEXT, 0, 0xffffffff},
    {MIVQ_PEN_GREYED_TEXT, 0, 0xff909090}, {MIVQ_PEN_HIGH, MIVQ_COLOR_HIGH, 0},
    {MIVQ_PEN_LOW, MIVQ_COLOR_LOW, 0},
};

constexpr TOOL_ROW BRUSHES[] = {
    {MIVQ_BRUSH_IN_PROGRESS, 0, 0xffc8e6c9}, {MIVQ_BRUSH_ERROR, 0, 0xfff4c7c3},
    {MIVQ_BRUSH_WAITING, 0, 0xfffff2c0},     {MIVQ_BRUSH_SHADED, 0, 0xffeceff4},
    {MIVQ_BRUSH_GRID, 0, 0xffd0d0d0},        {MIVQ_BRUSH_OUTLINE, 0, 0xffa0a0a0},
};

struct FONT_ROW {
    int id;
    int size; // points, or more where the desktop has large fonts; 0 for the size that the desktop chose
    bool fixed;
    bool bold;
};

constexpr FONT_ROW FONTS[] = {
    {MIVQ_FONT_APPLICATION, 0, false, false},
    {MIVQ_FONT_EQUATION, 9, true, false},
    {MIVQ_FONT_HEADER_FOOTER, 8, false, false},
    {MIVQ_FONT_VIEW_TITLE, 9, false, true},
    {MIVQ_FONT_COLUMN_HEADER, 8, false, false},
    {MIVQ_FONT_PRE_SYNTHESIS, 9, false, false},
    {MIVQ_FONT_POST_FITTING, 9, false, false},
    {MIVQ_FONT_GROUP, 9, false, true},
    {MIVQ_FONT_TRIGGER_MNEMONIC, 9, false, false},
    {MIVQ_FONT_DATA_MNEMONIC, 9, false, false},
    {MIVQ_FONT_MASTER_BAR_SAMPLE, 8, false, true},
    {MIVQ_FONT_SAMPLE, 8, false, false},
    {MIVQ_FONT_MASTER_BAR_SEGMENT, 8, false, true},
    {MIVQ_FONT_SEGMENT, 8, false, false},
    {MIVQ_FONT_BUS, 9, true, false},
    {MIVQ_FONT_MSG_CELL, 9, false, false},
    {MIVQ_FONT_MSG_HEADER, 9, false, true},
};

template <class ROW> const ROW* find_row(std::span<const ROW> rows, int id) {
    const auto row = std::ranges::find(rows, id, &ROW::id);
    return row == rows.end() ? nullptr : &*row;
}

// What was read from the user's settings: painting asks for the same few resources thousands of times.
struct CACHE {
    std::map<int, QColor> colors;
    std::map<int, QFont> fonts;
};
std::unique_ptr<CACHE> cache;

CACHE& get_cache() {
    if (!cache) cache = std::make_unique<CACHE>();
    return *cache;
}

QString get_color_name(int id) {
    return QStringLiteral("color_%1").arg(id);
}

QString get_font_name(int id) {
    return QStringLiteral("font_%1").arg(id);
}

QString read_setting(const QString& name) {
    return CFGQ_REGISTRY_KEY(CFGQ_KEY_GENERAL).value(name).toString();
}

QColor get_tool_color(const TOOL_ROW& row) {
    return row.color_id ? MIVQ_COLOR(row.color_id).get_color() : QColor::fromRgba(row.color);
}

} // namespace

QColor mivq_get_default_color(int id) {
    const COLOR_ROW* row = find_row<COLOR_ROW>(COLORS, id);
    return row ? QColor::fromRgba(row->color) : QGuiApplication::palette().color(QPalette::WindowText);
}

QFont mivq_get_default_font(int id) {
    const FONT_ROW* row = find_row<FONT_ROW>(FONTS, id);
    if (!row) return QGuiApplication::font();
    QFont font =
        QFontDatabase::systemFont(row->fixed ? QFontDatabase::FixedFont : QFontDatabase::GeneralFont);
    constexpr double USUAL_SIZE = 10;
    const double scale = std::max(QGuiApplication::font().pointSizeF() / USUAL_SIZE, 1.0);
    if (row->size) font.setPointSize(static_cast<int>(std::lround(row->size * scale)));
    font.setBold(row->bold);
    return font;
}

MIVQ_COLOR::MIVQ_COLOR(int id) {
    if (!find_row<COLOR_ROW>(COLORS, id)) {
        m_color = mivq_get_default_color(id);
        return;
    }
    const auto [entry, added] = get_cache().colors.try_emplace(id);
    if (added) {
        const QColor chosen(read_setting(get_color_name(id)));
        entry->second = chosen.isValid() ? chosen : mivq_get_default_color(id);
    }
    m_color = entry->second;
}

MIVQ_PEN::MIVQ_PEN(int id) {
    const TOOL_ROW* row = find_row<TOOL_ROW>(PENS, id);
    m_pen = QPen(row ? get_tool_color(*row) : QGuiApplication::palette().color(QPalette::WindowText));
}

MIVQ_BRUSH::MIVQ_BRUSH(int id) {
    const TOOL_ROW* row = find_row<TOOL_ROW>(BRUSHES, id);
    m_brush = row ? QBrush(get_tool_color(*row)) : QGuiApplication::palette().brush(QPalette::Window);
}

MIVQ_FONT::MIVQ_FONT(int id) {
    if (!find_row<FONT_ROW>(FONTS, id)) {
        m_font = mivq_get_default_font(id);
        return;
    }
    const auto [entry, added] = get_cache().fonts.try_emplace(id);
    if (added) {
        QFont chosen;
        const QString text = read_setting(get_font_name(id));
        entry->second = !text.isEmpty() && chosen.fromString(text) ? chosen : mivq_get_default_font(id);
    }
    m_font = entry->second;
}

void mivq_set_user_color(int id, const QColor& color) {
    CFGQ_REGISTRY_KEY(CFGQ_KEY_GENERAL)
        .set_value(get_color_name(id), color.isValid() ? color.name(QColor::HexArgb) : QString());
    get_cache().colors.erase(id);
}

void mivq_set_user_font(int id, const QFont& font) {
    const bool is_default = font == QFont();
    CFGQ_REGISTRY_KEY(CFGQ_KEY_GENERAL)
        .set_value(get_font_name(id), is_default ? QString() : font.toString());
    get_cache().fonts.erase(id);
}

void mivq_create_gdi_manager() {
    get_cache();
}

void mivq_delete_gdi_manager() {
    cache.reset();
}
