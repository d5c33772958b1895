/*
 * Interprets the command text of a glyph and draws it in whole device pixels. mivq_draw_glyph()
 * reads letter after letter: M, L, Z, R and O collect a path, S and F paint it and start an empty
 * one, and C sets the colour and pen for what follows. GLYPH_ENGINE puts this behind a QIcon by
 * drawing the text anew for the size and mode asked for.
 */
#include "mivq_glyph.h"

#include <algorithm>
#include <QIconEngine>
#include <QPainter>
#include <QPainterPath>
#include <QPixmap>
#include <sstream>
#include <utility>

namespace {

constexpr double UNITS = 16;

QColor read_color(std::istream& in) {
    std::string text;
    in >> text;
    // The digits stand in the glyph without "#": "C 1f5fbf" is read as "#1f5fbf".
    return QColor(QLatin1Char('#') + QString::fromStdString(text));
}

void draw_text(QPainter* painter, const QRect& area, bool is_in_box, std::istream& in) {
    std::string text;
    // Takes the rest of the line, blanks included, so no command can follow a text on the same
    // line.
    std::getline(in >> std::ws, text);
    QFont font = painter->font();
    // A box also limits the text by its width: 48 x 16 pixels give min(11.2, 12.48), rounded to
    // 11. Without a box, a height of 16 gives 9.6, rounded to 10.
    const double size = is_in_box ? std::min(area.height() * 0.7, area.width() * 0.26) : area.height() * 0.6;
    font.setPixelSize(std::max(1, qRound(size)));
    font.setBold(true);
    painter->setFont(font);
    const int shift = painter->pen().width() % 2; // as the lines around it
    painter->drawText(area.adjusted(shift, shift, 0, 0), Qt::AlignCenter, QString::fromStdString(text));
}

int get_pen_width(double width) {
    // Never 0: Qt draws such a pen one pixel wide, but its width would count as even in
    // get_pen_shift().
    return std::max(1, qRound(width));
}

// A pen is as wide to both sides of its line, so that an odd one needs the line in the middle of pixels.
QPointF get_pen_shift(const QPen& pen) {
    // Half a pixel for widths 1 and 3, nothing for 2.
    return QPointF(0.5, 0.5) * (pen.width() % 2);
}

// A filled shape takes the pixels of the lines that would go around it, and so lies in the middle of others.
QPainterPath fit_between_lines(const QPainterPath& path, const QPen& pen) {
    const QRectF bounds = path.boundingRect();
    const int line = pen.width() % 2;
    QTransform fit = QTransform::fromTranslate(bounds.x(), bounds.y());
    // Grows the shape to the right and down by one pixel for an odd pen: a width of 4 becomes 5.
    // The lower limit of 1 avoids a division by zero for flat or empty paths.
    fit.scale((bounds.width() + line) / std::max(bounds.width(), 1.0),
              (bounds.height() + line) / std::max(bounds.height(), 1.0));
    return fit.map(path.translated(-bounds.topLeft()));
}

// Draws a box or frame over the whole area.
void draw_box(QPainter* painter, const QRect& area, double scale, const QColor& color, bool filled) {
    const QPen old_pen = painter->pen();
    // A filled box gets a thin outline in the glyph's current colour, a frame a line twice as wide
    // in its own.
    const QPen pen(filled ? old_pen.color() : color, get_pen_width((filled ? 1 : 2) * scale));
    // The frame's pen reaches one unit of scale to each side of its line, so this margin keeps it
    // within the area.
    const int margin = qRound(scale);
    painter->setPen(pen);
    painter->setBrush(filled ? QBrush(color) : QBrush());
    painter->drawRoundedRect(
        QRectF(area - QMargins(margin, margin, margin, margin)).translated(get_pen_shift(pen)), 3 * scale,
        3 * scale);
    painter->setPen(old_pen);
    painter->setBrush(Qt::NoBrush);
}

// Keeps just the pointer to the text, which clones share. The icon's on or off state makes no
// difference to the picture.
class GLYPH_ENGINE : public QIconEngine {
public:
    explicit GLYPH_ENGINE(const char* glyph)
        : m_glyph(glyph) {}

    QIconEngine* clone() const override { return new GLYPH_ENGINE(*this); }

    void paint(QPainter* painter, const QRect& rect, QIcon::Mode mode, QIcon::State) override {
        // Drawing replaces the transform, the pen and the render hints, and the painter belongs to
        // the caller.
        painter->save();
        if (mode == QIcon::Disabled) painter->setOpacity(painter->opacity() * 0.35);
        if (mode == QIcon::Selected) { // dark lines need a light ground
            painter->setPen(Qt::NoPen);
            painter->setBrush(Qt::white);
            painter->drawRoundedRect(rect, 2, 2);
            painter->setBrush(Qt::NoBrush);
        }
        mivq_draw_glyph(painter, rect, m_glyph);
        painter->restore();
    }

    QPixmap pixmap(const QSize& size, QIcon::Mode mode, QIcon::State state) override {
        QPixmap pixmap(size);
        // A new pixmap has undefined contents until it is filled.
        pixmap.fill(Qt::transparent);
        QPainter painter(&pixmap);
        paint(&painter, pixmap.rect(), mode, state);
        return pixmap;
    }

private:
    const char* m_glyph;
};

} // namespace

void mivq_draw_glyph(QPainter* painter, const QRect& area, const char* glyph) {
    // Lines are sharp where they fill whole pixels of the device.
    const QTransform to_device = painter->deviceTransform();
    // Cancels the painter's transform, so that from here on one unit of the painter is one device
    // pixel. At a pixel ratio of 2, an area of 16 x 16 becomes 32 x 32 pixels and a glyph unit 2
    // pixels.
    painter->setTransform(to_device.inverted(), true);
    const QRect pixels = to_device.mapRect(QRectF(area)).toRect();
    const double unit = std::min(pixels.width(), pixels.height()) / UNITS;
    // Centres the square in an oblong area: 48 x 16 pixels put its left edge at x = 16.
    const QPointF origin = QRectF(pixels).center() - QPointF(unit, unit) * (UNITS / 2);
    painter->setRenderHint(QPainter::Antialiasing);
    QColor color(0x30, 0x30, 0x30);
    bool is_in_box = false;
    QPainterPath path;
    std::istringstream in(glyph);
    const auto number = [&] {
        // Where no number can be read this yields 0, and the failed stream ends the command loop.
        double value = 0;
        in >> value;
        return value * unit;
    };
    const auto point = [&] {
        // Read in a statement of its own, because C++ does not fix the order in which arguments
        // are evaluated.
        const double x = number();
        // Rounded to whole pixels, which get_pen_shift() and fit_between_lines() count on.
        return (origin + QPointF(x, number())).toPoint().toPointF();
    };
    const auto set_pen = [&] {
        painter->setPen(QPen(color, get_pen_width(unit * 1.2), Qt::SolidLine, Qt::RoundCap));
    };
    set_pen();
    for (char command = 0; in >> command;) {
        switch (command) {
        case 'M':
            path.moveTo(point());
            break;
        case 'L': {
            const QPointF end = point();
            // The path would leave out a dot.
            path.lineTo(end == path.currentPosition() ? end + QPointF(0, 0.01) : end);
            break;
        }
        case 'Z':
            path.closeSubpath();
            break;
        case 'R': {
            const QPointF corner = point();
            const int width = qRound(number());
            path.addRect(QRectF(corner, QSizeF(width, qRound(number()))));
            break;
        }
        case 'O': {
            const QPointF center = point();
            const int radius = qRound(number());
            path.addEllipse(center, radius, radius);
            break;
        }
        case 'S': { // strokePath() would leave thin slanting lines pale
            // The stroker copies width and cap from the pen, so the outline of the line can be
            // filled like a shape. The exchange leaves an empty path for the next command.
            const QPainterPathStroker stroker(painter->pen());
            path.translate(get_pen_shift(painter->pen()));
            painter->fillPath(stroker.createStroke(std::exchange(path, {})), color);
            break;
        }
        case 'F':
            painter->fillPath(fit_between_lines(std::exchange(path, {}), painter->pen()), color);
            break;
        case 'C':
            color = read_color(in);
            set_pen();
            break;
        case 'B':
        case 'N':
            is_in_box = true;
            // Line width and corners of a box follow the scale of the device, not the size of the
            // area as the glyph's units do.
            draw_box(painter, pixels, to_device.m11(), read_color(in), command == 'B');
            break;
        case 'T':
            draw_text(painter, pixels, is_in_box, in);
            break;
        default:
            // An unknown letter ends the drawing, and a path without S or F after it is not
            // painted.
            return;
        }
    }
}

QIcon mivq_make_glyph_icon(const char* glyph) {
    // The QIcon takes ownership of the engine.
    return QIcon(new GLYPH_ENGINE(glyph));
}
