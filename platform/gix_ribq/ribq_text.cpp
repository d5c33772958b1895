/*
 * Holds a line of text with its font, rectangle and alignment, and draws or measures it on a
 * painter. Line breaks are replaced when the text is set, so drawing and measuring see the same
 * single line.
 */
#include <gix_ribq.h>
#include <QFontMetrics>
#include <QPainter>

RIBQ_TEXT::RIBQ_TEXT(const QRect& rect, const QFont& font, Qt::Alignment horizontal, Qt::Alignment vertical)
    : m_rect(rect)
    , m_font(font)
    , m_horizontal(horizontal)
    , m_vertical(vertical) {}

void RIBQ_TEXT::set_text(const QString& text) {
    m_text = text;
    // Goes first, so that a Windows line end becomes one blank and not two.
    m_text.replace("\r\n", " ");
    m_text.replace('\n', ' ');
    m_text.replace('\r', ' ');
}

void RIBQ_TEXT::set_horizontal_alignment(Qt::Alignment alignment) {
    m_horizontal = alignment;
}

void RIBQ_TEXT::set_vertical_alignment(Qt::Alignment alignment) {
    m_vertical = alignment;
}

void RIBQ_TEXT::draw(QPainter* painter) const {
    const QFont font = painter->font();
    painter->setFont(m_font);
    // The horizontal and vertical flags are separate bits and join into one value.
    painter->drawText(m_rect, static_cast<int>(m_horizontal | m_vertical) | Qt::TextSingleLine, m_text);
    painter->setFont(font);
}

QSize RIBQ_TEXT::get_text_extent(QPainter* painter) const {
    // Without the device the metrics are wrong on a printer.
    const QFontMetrics metrics(m_font, painter->device());
    // The height comes from the font alone, so an empty text still has one.
    return QSize(metrics.horizontalAdvance(m_text), metrics.height());
}
