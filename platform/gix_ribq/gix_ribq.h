#pragma once

#include <QFont>
#include <QRect>
#include <QString>

class QPainter;

// One line of text placed in a rectangle, for page headers and footers.
class RIBQ_TEXT {
public:
    RIBQ_TEXT(const QRect& rect, const QFont& font, Qt::Alignment horizontal = Qt::AlignLeft,
              Qt::Alignment vertical = Qt::AlignTop);

    // Line breaks draw as blanks.
    void set_text(const QString& text);
    void set_horizontal_alignment(Qt::Alignment alignment);
    void set_vertical_alignment(Qt::Alignment alignment);

    // Draws inside the rectangle with the painter's pen and leaves the painter's font as it was.
    void draw(QPainter* painter) const;
    // Size on the painter's device; an empty text is 0 wide and one line high.
    QSize get_text_extent(QPainter* painter) const;

private:
    QRect m_rect;
    QFont m_font;
    Qt::Alignment m_horizontal;
    Qt::Alignment m_vertical;
    QString m_text;
};
