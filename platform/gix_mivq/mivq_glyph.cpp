#include "mivq_glyph.h"

#include <algorithm>
#include <QIconEngine>
#include <QPainter>
#include <QPainterPath>
#include <QPixmap>
#include <sstream>

namespace {

constexpr double UNITS = 16;

QColor read_color(std::istream& in) {
    std::string text;
    in >> text;
    return QColor(QLatin1Char('#') + QString::fromStdString(text));
}

void draw_text(QPainter* painter, const QRect& area, bool is_in_box, std::istream& in) {
    std::string text;
    std::getline(in >> std::ws, text);
    QFont font = painter->font();
    const double size = is_in_box ? std::min(area.height() * 0.7, area.width() * 0.26) : area.height() * 0.6;
    font.setPixelSize(std::max(1, qRound(size)));
    font.setBold(true);
    painter->setFont(font);
    painter->drawText(area, Qt::AlignCenter, QString::fromStdString(text));
}

// Draws a box or frame over the whole area.
void draw_box(QPainter* painter, const QRect& area, const QColor& color, bool filled) {
    const QPen pen = painter->pen();
    painter->setPen(QPen(filled ? pen.color() : color, filled ? 1 : 2));
    painter->setBrush(filled ? QBrush(color) : QBrush());
    painter->drawRoundedRect(QRectF(area).adjusted(1, 1, -1, -1), 3, 3);
    painter->setPen(pen);
    painter->setBrush(Qt::NoBrush);
}

class GLYPH_ENGINE : public QIconEngine {
public:
    explicit GLYPH_ENGINE(const char* glyph)
        : m_glyph(glyph) {}

    QIconEngine* clone() const override { return new GLYPH_ENGINE(*this); }

    void paint(QPainter* painter, const QRect& rect, QIcon::Mode mode, QIcon::State) override {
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
    const double unit = std::min(area.width(), area.height()) / UNITS;
    const QPointF origin = QRectF(area).center() - QPointF(unit, unit) * (UNITS / 2);
    painter->setRenderHint(QPainter::Antialiasing);
    QColor color(0x30, 0x30, 0x30);
    bool is_in_box = false;
    QPainterPath path;
    std::istringstream in(glyph);
    const auto number = [&] {
        double value = 0;
        in >> value;
        return value * unit;
    };
    const auto point = [&] {
        const double x = number();
        return origin + QPointF(x, number());
    };
    const auto set_pen = [&] {
        painter->setPen(QPen(color, std::max(1.0, unit * 1.2), Qt::SolidLine, Qt::RoundCap));
    };
    set_pen();
    for (char command = 0; in >> command;) {
        switch (command) {
        case 'M':
            path.moveTo(point());
            break;
        case 'L':
            path.lineTo(point());
            break;
        case 'Z':
            path.closeSubpath();
            break;
        case 'R': {
            const QPointF corner = point();
            const double width = number();
            path.addRect(QRectF(corner, QSizeF(width, number())));
            break;
        }
        case 'O': {
            const QPointF center = point();
            const double radius = number();
            path.addEllipse(center, radius, radius);
            break;
        }
        case 'S':
        case 'F':
            if (command == 'S')
                painter->strokePath(path, painter->pen());
            else
                painter->fillPath(path, color);
            path = QPainterPath();
            break;
        case 'C':
            color = read_color(in);
            set_pen();
            break;
        case 'B':
        case 'N':
            is_in_box = true;
            draw_box(painter, area, read_color(in), command == 'B');
            break;
        case 'T':
            draw_text(painter, area, is_in_box, in);
            break;
        default:
            return;
        }
    }
}

QIcon mivq_make_glyph_icon(const char* glyph) {
    return QIcon(new GLYPH_ENGINE(glyph));
}
