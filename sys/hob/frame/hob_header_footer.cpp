#include "hob_header_footer.h"

#include "hob_frame_wnd.h"
#include "hob_prj_ui_mgr.h"

#include <algorithm>
#include <ctime>
#include <gix_cfgq.h>
#include <gix_ribq.h>
#include <mivq_resources.h>
#include <QDateTime>
#include <QFileInfo>
#include <QPainter>
#include <zyl_fio.h>
#include <zyl_msg.h>

namespace {

constexpr char GROUP[] = "GENERIC";
constexpr char MARKER[] = "header_footer";

struct FIELD_ROW {
    const char* name; // of the stored value
    const char* text; // unless the user wrote another
};
// In the order of the fields.
constexpr FIELD_ROW FIELDS[] = {
    {"header_left", "Date: %D"},        {"header_middle", "%f"},
    {"header_right", "Project: %j"},    {"footer_left", ""},
    {"footer_middle", "Page %p of %P"}, {"footer_right", "Revision: %a"},
};

std::string format_now(const char* format) {
    char text[128];
    const std::time_t now = std::time(nullptr);
    std::tm local{};
    localtime_r(&now, &local);
    return std::string(text, std::strftime(text, sizeof text, format, &local));
}

// Date or time of the file's last change; empty when there is no file.
std::string format_file_time(const std::string& path, const QString& format) {
    const QFileInfo file(QString::fromStdString(path));
    return path.empty() || !file.exists() ? std::string()
                                          : file.lastModified().toString(format).toStdString();
}

std::string get_project_text(const std::string& given, std::string (HOB_PRJ_UI_MGR::*getter)()) {
    HOB_PRJ_UI_MGR* mgr = given.empty() ? HOB_FRAME_WND::get_prj_ui_mgr() : nullptr;
    return mgr ? (mgr->*getter)() : given;
}

std::string number_text(int number) {
    return number ? std::to_string(number) : std::string();
}

// What a macro stands for; false for a letter that is none.
bool expand_macro(char macro, const HOB_MACRO_VALUES& values, std::string* text) {
    const auto or_else = [](const std::string& given, const std::string& other) {
        return given.empty() ? other : given;
    };
    switch (macro) {
    case 'D':
        *text = format_now("%B %d, %Y");
        return true;
    case 'T':
        *text = format_now("%I:%M %p");
        return true;
    case 'f':
        *text = or_else(values.file_name, FIO_PATH(values.file_path).filename());
        return true;
    case 'd':
        *text = or_else(values.file_date, format_file_time(values.file_path, "MMM dd, yyyy"));
        return true;
    case 't':
        *text = or_else(values.file_time, format_file_time(values.file_path, "hh:mm"));
        return true;
    case 'p':
        *text = number_text(values.page_number);
        return true;
    case 'P':
        *text = number_text(values.page_count);
        return true;
    case 'j':
        *text = get_project_text(values.project_name, &HOB_PRJ_UI_MGR::get_project_name);
        return true;
    case 'a':
        *text = get_project_text(values.revision, &HOB_PRJ_UI_MGR::get_revision_name);
        return true;
    case 'h':
        *text = values.h_text;
        return true;
    case 'v':
        *text = values.v_text;
        return true;
    case 'r':
        *text = values.r_text;
        return true;
    default:
        return false;
    }
}

} // namespace

HOB_HEADER_FOOTER::HOB_HEADER_FOOTER() {
    serialize(false, GROUP);
}

void HOB_HEADER_FOOTER::set(FIELD field, bool use_default, const std::string& text) {
    m_texts[field] = use_default ? FIELDS[field].text : text;
}

std::string HOB_HEADER_FOOTER::expand_macros(const std::string& text, const HOB_MACRO_VALUES& values) const {
    std::string expanded;
    for (std::size_t i = 0; i < text.size(); ++i) {
        std::string value;
        if (text[i] != '%' || i + 1 == text.size()) {
            expanded += text[i];
        } else if (expand_macro(text[++i], values, &value)) {
            expanded += value;
        } else {
            expanded += '%';
            expanded += text[i];
        }
    }
    return expanded;
}

std::string HOB_HEADER_FOOTER::get_expanded(FIELD field, const HOB_MACRO_VALUES& values) const {
    const bool right = field == HEADER_RIGHT || field == FOOTER_RIGHT;
    return expand_macros(m_texts[field], values) + (right ? " " : "");
}

std::string HOB_HEADER_FOOTER::get_expanded_header_left(const HOB_MACRO_VALUES& values) const {
    return get_expanded(HEADER_LEFT, values);
}

std::string HOB_HEADER_FOOTER::get_expanded_header_middle(const HOB_MACRO_VALUES& values) const {
    return get_expanded(HEADER_MIDDLE, values);
}

std::string HOB_HEADER_FOOTER::get_expanded_header_right(const HOB_MACRO_VALUES& values) const {
    return get_expanded(HEADER_RIGHT, values);
}

std::string HOB_HEADER_FOOTER::get_expanded_footer_left(const HOB_MACRO_VALUES& values) const {
    return get_expanded(FOOTER_LEFT, values);
}

std::string HOB_HEADER_FOOTER::get_expanded_footer_middle(const HOB_MACRO_VALUES& values) const {
    return get_expanded(FOOTER_MIDDLE, values);
}

std::string HOB_HEADER_FOOTER::get_expanded_footer_right(const HOB_MACRO_VALUES& values) const {
    return get_expanded(FOOTER_RIGHT, values);
}

void HOB_HEADER_FOOTER::serialize(bool save, const char* group) {
    CFGQ_REGISTRY_KEY key(CFGQ_KEY_WINDOWS, QString::fromUtf8(group));
    const bool stored = key.contains(FIELDS[HEADER_LEFT].name);
    for (int field = 0; field < FIELD_COUNT; ++field) {
        if (save)
            key.set_value(FIELDS[field].name, QString::fromStdString(m_texts[field]));
        else if (stored)
            m_texts[field] = key.value(FIELDS[field].name).toString().toStdString();
        else
            m_texts[field] = FIELDS[field].text;
    }
}

bool HOB_HEADER_FOOTER::serialize(bool save, QTextStream& stream) {
    if (save) {
        stream << MARKER << '\n';
        for (const std::string& text : m_texts)
            stream << QString::fromStdString(text).replace(u'\n', u' ').remove(u'\r') << '\n';
        return true;
    }
    QString line;
    do {
        if (!stream.readLineInto(&line)) return false;
    } while (line != QLatin1String(MARKER));
    for (std::string& text : m_texts)
        text = stream.readLine().toStdString();
    return true;
}

QRect HOB_HEADER_FOOTER::print(QPainter* painter, const QRect& page, const HOB_MACRO_VALUES& values,
                               bool draw) const {
    MSG_CHECK(painter != NULL, "HOB");
    constexpr double GAP_INCHES = 0.125;
    RIBQ_TEXT text(page, *MIVQ_FONT(MIVQ_FONT_HEADER_FOOTER).get_font());
    // Draws three texts beside one another and returns the height of the highest.
    const auto print_line = [&](FIELD left, Qt::Alignment vertical) {
        constexpr Qt::Alignment HORIZONTAL[] = {Qt::AlignLeft, Qt::AlignHCenter, Qt::AlignRight};
        int height = 0;
        text.set_vertical_alignment(vertical);
        for (int i = 0; i < 3; ++i) {
            text.set_horizontal_alignment(HORIZONTAL[i]);
            text.set_text(QString::fromStdString(get_expanded(static_cast<FIELD>(left + i), values)));
            if (draw) text.draw(painter);
            height = std::max(height, text.get_text_extent(painter).height());
        }
        return height;
    };
    const int gap = static_cast<int>(painter->device()->logicalDpiY() * GAP_INCHES);
    const int header = print_line(HEADER_LEFT, Qt::AlignTop);
    const int footer = print_line(FOOTER_LEFT, Qt::AlignBottom);
    return page.adjusted(0, header + gap, 0, -(footer + gap));
}
