/*
 * Turns the digits of a bus into text and integers, and typed text back into digits. A value keeps
 * its digits in bus order; get_bits and to_binary_string bring them into the order of
 * significance, and the decimal, ASCII, hexadecimal and octal writers start from one of these two.
 * to_radix_string and to_node_string pick a row of the radix table, whose write function calls
 * back into the writers here. from_radix_string and get_binary_width go the other way, through the
 * read function of a row.
 */
#include "value/breq_number.h"

#include "value/breq_radix.h"

#include <algorithm>
#include <zyl_big.h>

namespace {

constexpr QStringView CONDITION_LETTERS = u"XLFRHExlfrhe";

QString write_decimal(const std::string& bits, BIG_RADIX radix = BIG_RADIX_UNSIGNED) {
    std::string text = "0";
    big_convert_radix(bits, BIG_RADIX_BINARY, radix, static_cast<unsigned>(bits.size()), &text);
    return QString::fromStdString(text);
}

bool is_condition_letter(QChar digit) {
    return CONDITION_LETTERS.contains(digit);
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

// Only '1' sets a bit, so an 'H' of a pattern gives 0 just as 'L' and 'X' do.
std::string BREQ_NUMBER::get_bits() const {
    std::string bits(m_digits.size(), '0');
    for (qsizetype i = 0; i < m_digits.size(); ++i)
        if (m_digits[i] == '1') bits[i] = '1';
    if (m_lsb_to_msb) std::reverse(bits.begin(), bits.end());
    return bits;
}

QString BREQ_NUMBER::to_binary_string(bool suffix, int digit_count) const {
    // A count above the width is cut to it here; line-up with the wanted length happens below, for
    // captured values alone.
    const int count = digit_count < 0 ? get_width() : std::min(digit_count, get_width());
    // The lowest bits stand at the left end of a bus that runs from LSB to MSB: of "1011" the
    // lowest two are "10", which the reversal turns into "01". In the other order they are simply
    // the last two, "11".
    QString text = m_lsb_to_msb ? m_digits.left(count) : m_digits.right(count);
    if (m_lsb_to_msb) std::reverse(text.begin(), text.end());
    // A captured "101" with 5 digits asked for becomes "XX101". The default of -1 adds nothing.
    if (m_is_captured) text = text.rightJustified(digit_count, 'X');
    return suffix ? text + 'b' : text;
}

QString BREQ_NUMBER::to_unsigned_decimal_string() const {
    return write_decimal(get_bits());
}

QString BREQ_NUMBER::to_signed_decimal_string() const {
    return write_decimal(get_bits(), BIG_RADIX_SIGNED);
}

QString BREQ_NUMBER::to_sign_magnitude_decimal_string() const {
    const std::string bits = get_bits();
    // The first bit is the sign and the rest the magnitude: 1011 gives -3, where two's complement
    // gives -5.
    return bits.starts_with('1') ? '-' + write_decimal(bits.substr(1)) : write_decimal(bits);
}

QString BREQ_NUMBER::to_power_of_two_string(int bits_per_digit) const {
    // Rounds up to whole digits, and to at least one, so that a value without bits is written as
    // "0". 6 bits in hexadecimal take (6 + 3) / 4 = 2 digits.
    const int digit_count = std::max(1, (get_width() + bits_per_digit - 1) / bits_per_digit);
    // Zeros in front make the groups line up with the lowest bit: 101101 becomes 0010 1101, thus
    // "2D".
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
    // Fills the first character to 8 bits; the outer remainder keeps a width of whole bytes from
    // getting 8 more. 7 bits 1000001 become 01000001, an "A".
    bits.insert(0, (8 - bits.size() % 8) % 8, '0');
    QString text;
    for (std::size_t i = 0; i < bits.size(); i += 8) {
        const int code = std::stoi(bits.substr(i, 8), nullptr, 2);
        text += QChar(code >= ' ' && code <= '~' ? code : ' ');
    }
    return quotes ? '"' + text + '"' : text;
}

QString BREQ_NUMBER::to_radix_string(int radix) const {
    // The mnemonic rows write hexadecimal, in which the letters L, F, R, H and E would be lost as
    // zeros. One digit that is no letter is enough to switch to binary.
    const bool is_binary =
        breq_get_radix(radix).is_mnemonic && !std::ranges::all_of(m_digits, is_condition_letter);
    return breq_get_radix(is_binary ? MVR_GTYPE_BIN : radix).write(*this, false);
}

QString BREQ_NUMBER::to_node_string(int radix, bool is_representable, bool suffix,
                                    bool leading_zeroes) const {
    const BREQ_RADIX& row = breq_get_radix(is_representable ? radix : MVR_GTYPE_BIN);
    QString text = row.write(*this, suffix);
    // Where a typed pattern names no signal nothing is asked of it: there a zero counts.
    if (leading_zeroes || !row.mark || std::ranges::any_of(m_digits, is_condition_letter)) return text;
    // One digit must stay in front of the suffix: "000h" is cut to "0h", and "000" to "0".
    const qsizetype shortest = suffix ? 2 : 1;
    qsizetype start = 0;
    while (text.size() - start > shortest && text[start] == '0')
        ++start;
    return text.mid(start);
}

// Takes the digits in stored order, whatever m_lsb_to_msb says. Beyond 32 digits the unsigned
// value wraps, which drops the first ones.
std::uint32_t BREQ_NUMBER::to_uint() const {
    std::uint32_t value = 0;
    for (const QChar digit : m_digits)
        value = 2 * value + (digit == '1');
    return value;
}

std::int32_t BREQ_NUMBER::to_int() const {
    std::uint32_t value = to_uint();
    // A leading 1 weighs minus its place value: 101 is 5 - 8 = -3. From 32 digits on the cast
    // below does this by itself, and the shift would be undefined.
    if (get_width() < 32 && m_digits.startsWith('1')) value -= 1U << get_width();
    return static_cast<std::int32_t>(value);
}

QString BREQ_NUMBER::from_radix_string(const QString& text, int radix, int width, bool lsb_to_msb) {
    QString digits = breq_get_radix(radix).read(text, width);
    // An empty text isn't refused: it goes on and becomes `width` zeros.
    if (digits.isNull() && !text.isEmpty()) return {};
    digits = digits.right(width).rightJustified(width, '0');
    if (lsb_to_msb) std::reverse(digits.begin(), digits.end());
    return digits;
}

int BREQ_NUMBER::get_binary_width(const QString& text, int radix) {
    const BREQ_RADIX& row = breq_get_radix(radix);
    // Signed texts are read as unsigned, which skips the minus, because the signed readers would
    // need the very width that is sought here.
    const QString digits = breq_get_radix(row.sign ? MVR_GTYPE_UNSIGNED_DEC : radix).read(text, 0);
    if (row.sign && !digits.isEmpty()) {
        // In two's complement 7 and -7 need 3 + 1 digits, 8 needs 5, but -8 just 4, as 1000. Zero
        // counts no magnitude, only the digit for the sign.
        const qsizetype magnitude = digits == "0" ? 0 : digits.size();
        // The lowest number of two's complement has no positive twin.
        const bool is_lowest =
            row.sign == BREQ_TWO_COMPLEMENT && text.startsWith('-') && digits.count('1') == 1;
        return static_cast<int>(magnitude + !is_lowest);
    }
    if (!row.mark) return static_cast<int>(digits.size());
    const auto first = std::find_if(digits.begin(), digits.end(), [](QChar digit) { return digit != '0'; });
    return static_cast<int>(digits.end() - first);
}
