/*
 * Checks which length NEBL_REGEXP::match reports, how it copes with costly or malformed patterns,
 * and how NEBL_TOKENIZER splits text. A match begins at the start position and yields its length,
 * or npos when there is none.
 */
#include <gtest/gtest.h>
#include <zyl_nebl.h>

TEST(NeblRegexp, MatchesTheWholeTextWhenItCan) {
    constexpr std::size_t NONE = std::string::npos;
    // In the first case the alternative "a" would match one character, but "ab" covers the whole
    // text and wins. "a*" cannot cover "aab" and settles for 2, and "b" fails because the search
    // does not move on from the start.
    const struct {
        const char *pattern, *text;
        std::size_t length;
    } cases[] = {
        {"a|ab", "ab", 2}, {"a*", "aab", 2}, {"b", "ab", NONE},
        {"A", "a", NONE},  {"", "", 0},      {"[", "[", NONE},
    };
    for (const auto& c : cases)
        EXPECT_EQ(NEBL_REGEXP(c.pattern, true).match(c.text), c.length) << c.pattern;
    EXPECT_EQ(NEBL_REGEXP("b+").match("abbc", 1), 2u);
    // The third argument is an end position, not a length: from 1 to 2 there is room for one "b".
    EXPECT_EQ(NEBL_REGEXP("b+").match("abbc", 1, 2), 1u);
    EXPECT_EQ(NEBL_REGEXP("b").match("ab", 3), NONE);
    EXPECT_EQ(NEBL_REGEXP().match(""), NONE);
}

TEST(NeblRegexp, LongTextsNeedNoEndlessStack) {
    const NEBL_REGEXP regexp("(.|x)*");
    EXPECT_EQ(regexp.match(std::string(2048, 'a')), 2048u);
    // A text this long is given up as no match instead of exhausting the stack.
    EXPECT_EQ(regexp.match(std::string(1000000, 'a')), std::string::npos);
}

TEST(NeblRegexp, ManyStarsAreNoEndlessWork) {
    // Plain backtracking would try the ways to share 900 letters among the stars, far too many to
    // finish.
    const std::string text(900, 'a');
    EXPECT_EQ(NEBL_REGEXP(".*a.*a.*a.*a.*a.*a.*b").match(text), std::string::npos);
    EXPECT_EQ(NEBL_REGEXP(".*a.*a.*a.*a.*a.*a.*b").match(text + "b"), 901u);
    EXPECT_EQ(NEBL_REGEXP("(a|b)\\1").match("bb"), 2u);
}

TEST(NeblRegexp, RefusesMalformedPatterns) {
    NEBL_REGEXP regexp("a");
    EXPECT_FALSE(regexp.pattern("(a", true));
    // A refused pattern also drops the former one, so "a" no longer matches.
    EXPECT_EQ(regexp.match("a"), std::string::npos);
    EXPECT_TRUE(regexp.pattern("b", true));
    EXPECT_EQ(regexp.match("b"), 1u);
}

TEST(NeblTokenizer, LeavesEmptyPartsOut) {
    using PARTS = std::vector<std::string>;
    const NEBL_TOKENIZER tokenizer(":;");
    EXPECT_EQ(tokenizer.split(":a::b;c;"), (PARTS{"a", "b", "c"}));
    EXPECT_EQ(tokenizer.split("abc"), PARTS{"abc"});
    EXPECT_EQ(tokenizer.split("::"), PARTS{});
    EXPECT_EQ(tokenizer.split(""), PARTS{});
}
