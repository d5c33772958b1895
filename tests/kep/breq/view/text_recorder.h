/*
 * Catches text output without a screen: a QPainter opened on the device hands its drawing to the
 * nested engine, which stores each text item with its position and drops pixmaps, paths and
 * polygons. The engine writes straight into the device's own list through a pointer, so results
 * can be read as soon as painting is done. Nothing here empties the list, so a second paint
 * appends to the first.
 */
#pragma once

#include <QPaintDevice>
#include <QPaintEngine>
#include <QString>
#include <vector>

// A paint device that keeps the texts which are drawn on it, and where.
class TEXT_RECORDER : public QPaintDevice {
public:
    struct TEXT {
        QString text;
        QPointF place; // left end of the base line
    };

    explicit TEXT_RECORDER(const QSize& size)
        : m_size(size)
        , m_engine(&texts) {}

    QPaintEngine* paintEngine() const override { return &m_engine; }

    QStringList get_texts() const {
        QStringList list;
        for (const TEXT& text : texts)
            list.append(text.text);
        return list;
    }

    std::vector<TEXT> texts;

protected:
    // With 96 dots per inch on both axes, font sizes do not depend on the screen: 12 points are 16
    // pixels.
    int metric(PaintDeviceMetric metric) const override {
        switch (metric) {
        case PdmWidth:
            return m_size.width();
        case PdmHeight:
            return m_size.height();
        case PdmDpiX:
        case PdmDpiY:
        case PdmPhysicalDpiX:
        case PdmPhysicalDpiY:
            return 96;
        case PdmDepth:
            return 32;
        default:
            return 1;
        }
    }

private:
    class ENGINE : public QPaintEngine {
    public:
        explicit ENGINE(std::vector<TEXT>* texts)
            : QPaintEngine(AllFeatures)
            , m_texts(texts) {}
        bool begin(QPaintDevice*) override { return true; }
        bool end() override { return true; }
        void updateState(const QPaintEngineState&) override {}
        void drawPixmap(const QRectF&, const QPixmap&, const QRectF&) override {}
        void drawPath(const QPainterPath&) override {}
        void drawPolygon(const QPointF*, int, PolygonDrawMode) override {}
        void drawTextItem(const QPointF& place, const QTextItem& item) override {
            m_texts->push_back({item.text(), place});
        }
        Type type() const override { return User; }

    private:
        std::vector<TEXT>* m_texts;
    };

    QSize m_size;
    // Mutable because paintEngine() is const but has to return a pointer that the painter can
    // change.
    mutable ENGINE m_engine;
};
