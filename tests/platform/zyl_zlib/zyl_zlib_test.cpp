/*
 * Packs a text, unpacks it again and checks that a short buffer and damaged data are both
 * reported.
 */
#include <gtest/gtest.h>
#include <string>
#include <vector>
#include <zyl_zlib.h>

TEST(ZylZlib, ReadsBackAndNoticesDamage) {
    const std::string text = "programming file " + std::string(10000, '\xff');
    const auto* source = reinterpret_cast<const unsigned char*>(text.data());
    // The buffer leaves room for data that does not shrink: 10017 + 19 + 12 = 10048 bytes.
    std::vector<unsigned char> packed(text.size() + text.size() / 512 + 12);
    // Holds the buffer's size before the call and the used length after it, so it is set anew each
    // time.
    unsigned long packed_length = packed.size();
    ASSERT_EQ(zlib_compress(packed.data(), &packed_length, source, text.size()), 0);
    EXPECT_LT(packed_length, text.size());
    EXPECT_EQ(packed[0], 0x78) << "the zlib format, as stored files hold it";

    std::vector<unsigned char> plain(text.size());
    unsigned long plain_length = plain.size();
    ASSERT_EQ(zlib_uncompress(plain.data(), &plain_length, packed.data(), packed_length), 0);
    EXPECT_EQ(std::string(plain.begin(), plain.end()), text);

    // One byte too few for the text.
    plain_length = plain.size() - 1;
    EXPECT_NE(zlib_uncompress(plain.data(), &plain_length, packed.data(), packed_length), 0);
    plain_length = plain.size();
    // Flips four bits in the middle, which decoding or the checksum at the end must notice.
    packed[packed_length / 2] ^= 0x55;
    EXPECT_NE(zlib_uncompress(plain.data(), &plain_length, packed.data(), packed_length), 0);
}
