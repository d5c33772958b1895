#include "value/breq_number.h"

#include <algorithm>
#include <zyl_big.h>

namespace {

constexpr QStringView CONDITION_LETTERS = u"XLFRHExlfrhe";

QString write_decimal(const std::string& bits) {
    std::string text = "0";
    big_convert_radix(bits, BIG_RADIX_BINARY, BIG_RADIX_UNSIGNED, static_cast<unsigned>(bits.size()), &text);
    return QString::fromStdString(text);
}

// The two's complement in the same number of bits.
void negate(std::string* bits) {
    const std::size_t last_one = bits->rfind('1');
    for (std::size_t i = 0; last_one != std::string::npos && i < last_one; ++i)
        (*bits)[i] = (*bits)[i] == '1' ? '0' : '1';
}

// Keeps the last digits, or adds zeros in front.
void fit(QString* digits, int width) {
    *digits = digits->right(width).rightJustified(width, '0');
}

// The digits of a number without its sign; null when the text is none.
QString read_magnitude(const QString& text) {
    const std::string digits = text.mid(text.startsWith('-')).toStdString();
    std::string bits;
    const unsigned room = static_cast<unsigned>(std::min<std::size_t>(digits.size() * 4, 1U << 30));
    if (!big_convert_radix(digits, BIG_RADIX_UNSIGNED, BIG_RADIX_BINARY, room, &bits)) return {};
    bits.erase(0, std::min(bits.find('1'), bits.size() - 1));
    return QString::fromStdString(bits);
}

QString read_signed(const QString& text, int width, bool is_two_complement) {
    QString magnitude = read_magnitude(text);
    if (magnitude.isNull() || !text.startsWith('-')) return magnitude;
    fit(&magnitude, is_two_complement ? width : std::max(width - 1, 0));
    if (!is_two_complement) return '1' + magnitude;
    std::string bits = magnitude.toStdString();
    negate(&bits);
    return QString::fromStdString(bits);
}

// Of hexadecimal and octal digits; a digit X stands for so many unknown bits.
QString read_power_of_two(const QString& text, int bits_per_digit) {
    QString digits = "";
    for (const QChar c : text) {
        if (c == 'X' || c == 'x') {
            digits += QString(bits_per_digit, 'X');
            continue;
        }
        bool is_digit = false;
        const int value = QString(c).toInt(&is_digit, 1 << bits_per_digit);
        if (is_digit && c.unicode() < 128)
            digits += QString::number(value, 2).rightJustified(bits_per_digit, '0');
    }
    return digits;
}

QString read_ascii(const QString& text) {
    QString digits = "";
    for (const QChar c : text)
        if (c >= ' ' && c <= '~') digits += QString::number(c.unicode(), 2).rightJustified(8, '0');
    return digits;
}

} // namespace

BREQ_NUMBER::BREQ_NUMBER(const QString& digits, bool lsb_to_msb)
    : m_digits(digits)
    , m_lsb_to_msb(lsb_to_msb) {}

BREQ_NUMBER BREQ_NUMBER::from_samples(std::string_view digits, bool lsb_to_msb) {
    BREQ_NUMBER number(QString::fromLatin1(digits.data(), static_cast<qsizetype>(digits.size())), lsb_to_msb);
    number.m_is_captured = true;
    return number;
}

std::string BREQ_NUMBER::get_bits() const {
    std::string bits(m_digits.size(), '0');
    for (qsizetype i = 0; i < m_digits.size(); ++i)
        if (m_digits[i] == '1') bits[i] = '1';
    if (m_lsb_to_msb) std::reverse(bits.begin(), bits.end());
    return bits;
}

QString BREQ_NUMBER::to_binary_string(bool suffix, int digit_count) const {
    const int count = digit_count < 0 ? get_width() : std::min(digit_count, get_width());
    QString text = m_lsb_to_msb ? m_digits.left(count) : m_digits.right(count);
    if (m_lsb_to_msb) std::reverse(text.begin(), text.end());
    if (m_is_captured) text = text.rightJustified(digit_count, 'X');
    return suffix ? text + 'b' : text;
}

QString BREQ_NUMBER::to_unsigned_decimal_string() const {
    return write_decimal(get_bits());
}

QString BREQ_NUMBER::to_signed_decimal_string() const {
    std::string bits = get_bits();
    if (!bits.starts_with('1')) return write_decimal(bits);
    negate(&bits);
    return '-' + write_decimal(bits);
}

QString BREQ_NUMBER::to_sign_magnitude_decimal_string() const {
    const std::string bits = get_bits();
    return bits.starts_with('1') ? '-' + write_decimal(bits.substr(1)) : write_decimal(bits);
}

QString BREQ_NUMBER::to_power_of_two_string(int bits_per_digit) const {
    const int digit_count = std::max(1, (get_width() + bits_per_digit - 1) / bits_per_digit);
    const QString digits = to_binary_string(false).rightJustified(digit_count * bits_per_digit, '0');
    QString text;
    for (qsizetype i = 0; i < digits.size(); i += bits_per_digit) {
        const QStringView group = QStringView(digits).mid(i, bits_per_digit);
        int value = 0;
        for (const QChar digit : group)
            value = 2 * value + (digit == '1');
        text += QChar(group.back() == 'X' ? 'X' : "0123456789ABCDEF"[value]);
    }
    return text;
}

QString BREQ_NUMBER::to_hex_string(bool suffix) const {
    return to_power_of_two_string(4) + (suffix ? "h" : "");
}

QString BREQ_NUMBER::to_octal_string(bool suffix) const {
    return to_power_of_two_string(3) + (suffix ? "o" : "");
}

QString BREQ_NUMBER::to_ascii_string(bool quotes) const {
    std::string bits = get_bits();
    bits.insert(0, (8 - bits.size() % 8) % 8, '0');
    QString text;
    for (std::size_t i = 0; i < bits.size(); i += 8) {
        const int code = std::stoi(bits.substr(i, 8), nullptr, 2);
        text += QChar(code >= ' ' && code <= '~' ? code : ' ');
    }
    return quotes ? '"' + text + '"' : text;
}

QString BREQ_NUMBER::to_radix_string(int radix) const {
    switch (radix) {
    case MVR_GTYPE_MNEMONICS:
    case MVR_GTYPE_MNEMONICS_PLUG_IN: {
        const auto is_letter = [](QChar digit) { return CONDITION_LETTERS.contains(digit); };
        const bool is_all_letters = std::all_of(m_digits.begin(), m_digits.end(), is_letter);
        return is_all_letters ? to_hex_string(false) : to_binary_string(false);
    }
    case MVR_GTYPE_BIN:
        return to_binary_string(false);
    case MVR_GTYPE_SIGNED_DEC:
        return to_signed_decimal_string();
    case MVR_GTYPE_SIGN_MAGNITUDE_DEC:
        return to_sign_magnitude_decimal_string();
    case MVR_GTYPE_UNSIGNED_DEC:
        return to_unsigned_decimal_string();
    case MVR_GTYPE_OCT:
        return to_octal_string(false);
    case MVR_GTYPE_ASCII:
        return to_ascii_string(false);
    default:
        return to_hex_string(false);
    }
}

QString BREQ_NUMBER::to_node_string(int radix, bool is_representable, bool suffix,
                                    bool leading_zeroes) const {
    QString text;
    switch (is_representable ? radix : MVR_GTYPE_BIN) {
    case MVR_GTYPE_BIN:
        text = to_binary_string(suffix);
        break;
    case MVR_GTYPE_MNEMONICS:
    case MVR_GTYPE_MNEMONICS_PLUG_IN:
    case MVR_GTYPE_HEX:
        text = to_hex_string(suffix);
        break;
    case MVR_GTYPE_OCT:
        text = to_octal_string(suffix);
        break;
    case MVR_GTYPE_SIGNED_DEC:
    case MVR_GTYPE_BAR_SIGNED:
    case MVR_GTYPE_LINE_SIGNED:
        return to_signed_decimal_string();
    case MVR_GTYPE_SIGN_MAGNITUDE_DEC:
        return to_sign_magnitude_decimal_string();
    case MVR_GTYPE_ASCII:
        return to_ascii_string(suffix);
    default:
        return to_unsigned_decimal_string();
    }
    const auto is_letter = [](QChar digit) { return CONDITION_LETTERS.contains(digit); };
    // Where a typed pattern names no signal nothing is asked of it: there a zero counts.
    if (leading_zeroes || std::any_of(m_digits.begin(), m_digits.end(), is_letter)) return text;
    const qsizetype shortest = suffix ? 2 : 1;
    qsizetype start = 0;
    while (text.size() - start > shortest && text[start] == '0')
        ++start;
    return text.mid(start);
}

std::uint32_t BREQ_NUMBER::to_uint() const {
    std::uint32_t value = 0;
    for (const QChar digit : m_digits)
        value = 2 * value + (digit == '1');
    return value;
}

std::int32_t BREQ_NUMBER::to_int() const {
    std::uint32_t value = to_uint();
    if (get_width() < 32 && m_digits.startsWith('1')) value -= 1U << get_width();
    return static_cast<std::int32_t>(value);
}

QString BREQ_NUMBER::read_digits(const QString& text, int radix, int width) {
    switch (radix) {
    case MVR_GTYPE_SIGNED_DEC:
    case MVR_GTYPE_SIGN_MAGNITUDE_DEC:
        return read_signed(text, width, radix == MVR_GTYPE_SIGNED_DEC);
    case MVR_GTYPE_UNSIGNED_DEC:
        return read_magnitude(text);
    case MVR_GTYPE_HEX:
        return read_power_of_two(text, 4);
    case MVR_GTYPE_OCT:
        return read_power_of_two(text, 3);
    case MVR_GTYPE_ASCII:
        return read_ascii(text);
    default:
        return text;
    }
}

QString BREQ_NUMBER::from_radix_string(const QString& text, int radix, int width, bool lsb_to_msb) {
    QString digits = read_digits(text, radix, width);
    if (digits.isNull() && !text.isEmpty()) return {};
    fit(&digits, width);
    if (lsb_to_msb) std::reverse(digits.begin(), digits.end());
    return digits;
}

int BREQ_NUMBER::get_binary_width(const QString& text, int radix) {
    const bool is_signed = radix == MVR_GTYPE_SIGNED_DEC || radix == MVR_GTYPE_SIGN_MAGNITUDE_DEC;
    const QString digits = read_digits(text, is_signed ? MVR_GTYPE_UNSIGNED_DEC : radix, 0);
    if (is_signed && !digits.isEmpty()) {
        const qsizetype magnitude = digits == "0" ? 0 : digits.size();
        // The lowest number of two's complement has no positive twin.
        const bool is_lowest =
            radix == MVR_GTYPE_SIGNED_DEC && text.startsWith('-') && digits.count('1') == 1;
        return static_cast<int>(magnitude + !is_lowest);
    }
    if (radix != MVR_GTYPE_BIN && radix != MVR_GTYPE_HEX && radix != MVR_GTYPE_OCT)
        return static_cast<int>(digits.size());
    const auto first = std::find_if(digits.begin(), digits.end(), [](QChar digit) { return digit != '0'; });
    return static_cast<int>(digits.end() - first);
}
