/*
 * Pins down the hash function, the growth steps and the iteration order of NEBL_HASH. Iteration
 * goes through the buckets by index and through each chain from the newest entry, so the order
 * depends on hash values, bucket count and history; the tests compare the whole key sequence to
 * notice a change in any of these.
 */
#include <gtest/gtest.h>
#include <zyl_nebl.h>

namespace {

using MAP = NEBL_HASH<std::string, int, NEBL_STL_STRING_OPS>;

std::vector<std::string> keys(const MAP& map) {
    std::vector<std::string> keys;
    for (const auto& node : map)
        keys.push_back(node.key);
    return keys;
}

} // namespace

TEST(NeblHash, HashesSignedBytes) {
    EXPECT_EQ(nebl_hash_text(""), 0u);
    EXPECT_EQ(nebl_hash_text("a"), 97u);
    // The second letter gives 97 * 32 + 24 + 98 = 3226, and 97 ^ 3226 is 3323.
    EXPECT_EQ(nebl_hash_text("ab"), 97u ^ (97u * 32 + 24 + 98));
    // As a signed char this byte is -1, which widens to all bits set; an unsigned char would give
    // 255.
    EXPECT_EQ(nebl_hash_text("\xff"), 0xFFFFFFFFu);
}

TEST(NeblHash, FindsInsertsRemoves) {
    MAP map(61);
    auto* node = map.insert("one", 1);
    // Inserting a key again returns the node that is there and leaves its value at 1.
    EXPECT_EQ(map.insert("one", 2), node);
    EXPECT_EQ(map.find("one")->value, 1);
    EXPECT_EQ(map.find("One"), nullptr);
    map.insert("", 3);
    EXPECT_EQ(map.size(), 2u);
    EXPECT_TRUE(map.remove("one"));
    EXPECT_FALSE(map.remove("one"));
    EXPECT_EQ(map.find("")->value, 3);
    map.clear();
    EXPECT_EQ(map.begin(), map.end());
}

TEST(NeblHash, IteratesBucketsInOrderNewestFirst) {
    // One-letter keys hash to their code: 'A' is 65 and 'z' 122, so both 'A' and '\x04' fall in bucket 4
    // of 61.
    MAP map(61);
    // '=' is 61 and falls in bucket 0 together with 'z', and 'B' is 66 and falls in bucket 5.
    for (const char* key : {"A", "\x04", "B", "=", "z"})
        map.insert(key, 0);
    EXPECT_EQ(keys(map), (std::vector<std::string>{"z", "=", "\x04", "A", "B"}));
    map.remove("z");
    map.remove("\x04");
    EXPECT_EQ(keys(map), (std::vector<std::string>{"=", "A", "B"}));
}

TEST(NeblHash, GrowsWithThe52ndEntry) {
    MAP map(61);
    std::vector<std::string> expected;
    // These 51 entries still fit into 61 buckets; the next one makes the table grow.
    for (int i = 0; i < 51; ++i)
        map.insert(std::string(1, static_cast<char>('0' + i)), i);
    EXPECT_EQ(map.bucket_count(), 61u);
    map.insert("~", 51);
    EXPECT_EQ(map.bucket_count(), 101u) << "the smallest prime from 1.5 * 65 on";
    // Every key has a bucket of its own now: '0' to 'b' are 48 to 98, '~' is 126, which is 25 modulo 101.
    expected.push_back("~");
    for (int i = 0; i < 51; ++i)
        expected.push_back(std::string(1, static_cast<char>('0' + i)));
    EXPECT_EQ(keys(map), expected);
}

TEST(NeblHash, GrowthTurnsChainsAround) {
    // 1.5 * 125 is 187.5, and the next prime is 191.
    const unsigned grown = nebl_hash_50_percent_increase_size(125);
    std::string neighbour; // shares a bucket with "x", before and after
    for (int i = 0; neighbour.empty(); ++i)
        if (nebl_hash_text(std::to_string(i)) % grown == nebl_hash_text("x") % grown)
            neighbour = std::to_string(i);
    // With a single bucket any two keys share a chain, so the neighbour only has to collide with
    // "x" in the grown table.
    MAP map(1);
    map.insert("x", 0);
    map.insert(neighbour, 0);
    EXPECT_EQ(keys(map), (std::vector<std::string>{neighbour, "x"}));
    // Moving the entries reverses the order within a chain, so the older "x" comes first
    // afterwards.
    map.reserve(100);
    EXPECT_EQ(map.bucket_count(), grown);
    EXPECT_EQ(keys(map), (std::vector<std::string>{"x", neighbour}));
}

TEST(NeblHash, KeysMayStayWhereTheyAre) {
    // Two strings with equal text at different addresses: the lookup compares text, while the node
    // keeps the pointer it was given. The string must therefore outlive the map.
    const std::string key = "-long_help", same = "-long_help";
    NEBL_HASH<const char*, int, NEBL_C_STRING_OPS> map(61);
    map.insert(key.c_str(), 4);
    ASSERT_NE(map.find(same.c_str()), nullptr);
    EXPECT_EQ(map.find(same.c_str())->key, key.c_str());
}

TEST(NeblHash, GrowthSizes) {
    // 1.5 * 65 is 97.5, so the prime 97 is just too small.
    EXPECT_EQ(nebl_hash_50_percent_increase_size(65), 101u);
    EXPECT_EQ(nebl_hash_50_percent_increase_size(0), 2u);
    EXPECT_EQ(nebl_hash_50_percent_increase_size(2), 3u);
}
