/*
 * Searches small lists of texts with a YAV_FIND_ENGINE and compares the matches, written out as
 * one string. The fixture owns the targets, hands the engine a list of plain pointers to them, and
 * lets each target note its text in a shared string when it is revealed. The find helper passes
 * index, position and length back in for each further search, so a test sees a whole walk through
 * the targets and not just one match.
 */
#include <gix_yav.h>
#include <gtest/gtest.h>
#include <memory>

namespace {

class TARGET : public YAV_FIND_TARGET {
public:
    TARGET(const char* text, int type, std::string* revealed)
        : m_text(text)
        , m_revealed(revealed) {
        set_type(type);
    }
    const char* get_text() override { return m_text.c_str(); }
    void reveal() override { *m_revealed = m_text; }

private:
    std::string m_text;
    std::string* m_revealed;
};

class Finding : public testing::Test {
protected:
    // The engine is built on m_targets before a test adds anything, so it has to see later
    // additions to that list. m_owned keeps the targets alive behind the plain pointers.
    void add(const char* text, int type = YAV_FIND_NODE_NAMES) {
        m_owned.push_back(std::make_unique<TARGET>(text, type, &m_revealed));
        m_targets.push_back(m_owned.back().get());
    }

    // All matches from a place on as "index:position+length", each search going on from the last match.
    std::string find(const char* text, int options = 0, int direction = YAV_FIND_DOWN, long long index = 0,
                     long long position = 0, int find_in = 31) {
        std::string found;
        long long length = 0;
        while (YAV_FIND_TARGET* target =
                   m_engine.find(text, find_in, options, direction, index, position, length)) {
            EXPECT_EQ(target, m_targets[index]);
            EXPECT_EQ(m_revealed, target->get_string());
            found +=
                std::to_string(index) + ":" + std::to_string(position) + "+" + std::to_string(length) + " ";
            // A downward search may find a match that starts at the position itself, so without
            // this step it would give the same match for ever. An upward search takes matches that
            // start before the position and moves on by itself.
            if (direction != YAV_FIND_UP) ++position;
        }
        return found;
    }
    std::string find_up(const char* text, long long index, long long position, int options = 0) {
        return find(text, options, YAV_FIND_UP, index, position);
    }

    std::vector<YAV_FIND_TARGET*> m_targets;
    YAV_FIND_ENGINE m_engine{m_targets};
    std::string m_revealed;

private:
    std::vector<std::unique_ptr<TARGET>> m_owned;
};

} // namespace

TEST_F(Finding, GoesFromMatchToMatchInBothDirections) {
    EXPECT_EQ(find("a"), ""); // no targets yet
    add("cpu|data[0]");
    add("clk");
    add("DATA");
    EXPECT_EQ(find("a"), "0:5+1 0:7+1 2:1+1 2:3+1 ");
    EXPECT_EQ(find("a", 0, YAV_FIND_ALL, 0, 6), "0:7+1 2:1+1 2:3+1 ");
    EXPECT_EQ(find("a", 0, YAV_FIND_DOWN, -1, -1), "0:5+1 0:7+1 2:1+1 2:3+1 ");
    EXPECT_EQ(find("a", 0, YAV_FIND_DOWN, 3, 0), "");
    EXPECT_EQ(find_up("a", 3, 0), "2:3+1 2:1+1 0:7+1 0:5+1 ");
    // Going up, both -1 and a position past the end take in the whole target, while 0 leaves
    // nothing of it and goes on with the target before.
    EXPECT_EQ(find_up("a", 2, -1), "2:3+1 2:1+1 0:7+1 0:5+1 ");
    EXPECT_EQ(find_up("a", 2, 99), "2:3+1 2:1+1 0:7+1 0:5+1 ");
    EXPECT_EQ(find_up("a", 2, 0), "0:7+1 0:5+1 ");
    EXPECT_EQ(find_up("a", -1, -1), "");

    // A search that finds nothing must leave all three as they were: 1 * 100 + 2 * 10 + 3 = 123.
    long long index = 1, position = 2, length = 3;
    EXPECT_EQ(m_engine.find("nothing", 31, 0, YAV_FIND_DOWN, index, position, length), nullptr);
    EXPECT_EQ(index * 100 + position * 10 + length, 123);
}

TEST_F(Finding, TakesOptionsAndKindsOfText) {
    add("state state_2");
    add("State", YAV_FIND_BUS_NAMES);
    add("gr\xC3\xBCn\xF0\x9F\x9A\xA6\xF0\x9F\x9A\xA6", YAV_FIND_OTHER_NAMES); // with two traffic lights
    // Positions and lengths count UTF-16 units: the four letters of the third target take 0 to 3
    // and each traffic light two, at 4 and 6. An underscore belongs to a word, so "state" in
    // "state_2" is no whole word, and neither is the "n" after the umlaut. "a)(t" is unbalanced by
    // itself, though a group put around it would balance it.
    struct {
        const char* text;
        int options;
        const char* found;
    } const cases[] = {
        {"state", 0, "0:0+5 0:6+5 1:0+5 "},
        {"state", YAV_FIND_MATCH_CASE, "0:0+5 0:6+5 "},
        {"STATE", YAV_FIND_WHOLE_WORDS, "0:0+5 1:0+5 "},
        {"s.*2", 0, ""},
        {"^s\\w+", YAV_FIND_REGULAR_EXPRESSION, "0:0+5 1:0+5 "},
        {"x*2?", YAV_FIND_REGULAR_EXPRESSION, "0:12+1 "}, // also matches nothing, everywhere
        {"a)(t", YAV_FIND_REGULAR_EXPRESSION | YAV_FIND_WHOLE_WORDS, ""},
        {"n", YAV_FIND_WHOLE_WORDS, ""},
        {"GR\xC3\x9CN", 0, "2:0+4 "},
        {"\xF0\x9F\x9A\xA6", 0, "2:4+2 2:6+2 "},
        {"", 0, ""},
    };
    for (const auto& [text, options, found] : cases)
        EXPECT_EQ(find(text, options), found) << text;
    EXPECT_EQ(find_up("\xF0\x9F\x9A\xA6", 3, 0), "2:6+2 2:4+2 ");
    EXPECT_EQ(find_up("x*2?", 3, 0, YAV_FIND_REGULAR_EXPRESSION), "0:12+1 ");
    // The last argument is a mask of the kinds to search, so the node name with the same text is
    // passed over.
    EXPECT_EQ(find("state", 0, YAV_FIND_DOWN, 0, 0, YAV_FIND_BUS_NAMES | YAV_FIND_OBJECT_TYPES), "1:0+5 ");
    EXPECT_EQ(find("state", 0, YAV_FIND_DOWN, 0, 0, 0), "");
}
