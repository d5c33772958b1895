/*
 * Feeds a packed text by turns with counted bits and with characters, and checks that it writes
 * the same as a plain string built beside it.
 */
#include <gtest/gtest.h>
#include <mvr_xml_packed_text.h>

#include <random>
#include <sstream>

TEST(PackedText, TakesBitsAndCharactersInTurn) {
    std::mt19937_64 random(1);
    for (const bool has_marks : {false, true}) {
        MVR_XML_PACKED_TEXT text;
        std::string expected;
        for (int i = 0; i < 200; ++i) {
            const std::size_t count = random() % 65;
            // A count of 0 is kept apart: shifting 64 bits by 64 is undefined.
            const std::uint64_t bits = count ? random() >> (64 - count) : 0;
            std::u16string characters;
            // Lowest bit first: 6 with a count of 3 becomes "011".
            for (std::size_t bit = 0; bit < count; ++bit)
                characters += bits >> bit & 1 ? u'1' : u'0';
            if (has_marks && i == 100) characters += u'T';
            expected.append(characters.begin(), characters.end());
            if (i % 3 == 1)
                EXPECT_TRUE(text.append(characters));
            else
                text.append(bits, count);
        }
        std::ostringstream saved;
        text.write(saved);
        EXPECT_EQ(saved.str(), expected);
    }
}
