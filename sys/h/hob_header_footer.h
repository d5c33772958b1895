#pragma once

#include "hob_macro_values.h"

#include <QRect>
#include <QTextStream>
#include <string>

class QPainter;

// The user's texts above and below printed pages.
class HOB_HEADER_FOOTER {
public:
    // Reads the texts of the group "GENERIC".
    HOB_HEADER_FOOTER();
    HOB_HEADER_FOOTER(const HOB_HEADER_FOOTER&) = default;
    HOB_HEADER_FOOTER& operator=(const HOB_HEADER_FOOTER&) = default;
    virtual ~HOB_HEADER_FOOTER() = default;

    // The texts as the user wrote them.
    std::string get_literal_header_left() const { return m_texts[HEADER_LEFT]; }
    std::string get_literal_header_middle() const { return m_texts[HEADER_MIDDLE]; }
    std::string get_literal_header_right() const { return m_texts[HEADER_RIGHT]; }
    std::string get_literal_footer_left() const { return m_texts[FOOTER_LEFT]; }
    std::string get_literal_footer_middle() const { return m_texts[FOOTER_MIDDLE]; }
    std::string get_literal_footer_right() const { return m_texts[FOOTER_RIGHT]; }

    void set_header_left(bool use_default, const std::string& text) { set(HEADER_LEFT, use_default, text); }
    void set_header_middle(bool use_default, const std::string& text) {
        set(HEADER_MIDDLE, use_default, text);
    }
    void set_header_right(bool use_default, const std::string& text) { set(HEADER_RIGHT, use_default, text); }
    void set_footer_left(bool use_default, const std::string& text) { set(FOOTER_LEFT, use_default, text); }
    void set_footer_middle(bool use_default, const std::string& text) {
        set(FOOTER_MIDDLE, use_default, text);
    }
    void set_footer_right(bool use_default, const std::string& text) { set(FOOTER_RIGHT, use_default, text); }

    // The texts with their macros filled in. The two on the right end with a blank.
    std::string get_expanded_header_left(const HOB_MACRO_VALUES& values) const;
    std::string get_expanded_header_middle(const HOB_MACRO_VALUES& values) const;
    std::string get_expanded_header_right(const HOB_MACRO_VALUES& values) const;
    std::string get_expanded_footer_left(const HOB_MACRO_VALUES& values) const;
    std::string get_expanded_footer_middle(const HOB_MACRO_VALUES& values) const;
    std::string get_expanded_footer_right(const HOB_MACRO_VALUES& values) const;

    // Writes or reads the user's settings of that group.
    void serialize(bool save, const char* group);
    // Writes the texts to a stream, or reads them; false when the stream holds none.
    bool serialize(bool save, QTextStream& stream);

    // Returns what remains of the page for its body. Without `draw` it only measures.
    QRect print(QPainter* painter, const QRect& page, const HOB_MACRO_VALUES& values, bool draw) const;

private:
    enum FIELD {
        HEADER_LEFT,
        HEADER_MIDDLE,
        HEADER_RIGHT,
        FOOTER_LEFT,
        FOOTER_MIDDLE,
        FOOTER_RIGHT,
        FIELD_COUNT
    };

    void set(FIELD field, bool use_default, const std::string& text);
    std::string get_expanded(FIELD field, const HOB_MACRO_VALUES& values) const;
    std::string expand_macros(const std::string& text, const HOB_MACRO_VALUES& values) const;

    std::string m_texts[FIELD_COUNT];
};
