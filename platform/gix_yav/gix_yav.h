#pragma once

#include <string>
#include <vector>

// What a text is, as bits of a target's type and of what a search looks in.
enum YAV_FIND_IN : int {
    YAV_FIND_NODE_NAMES = 1,
    YAV_FIND_BUS_NAMES = 2,
    YAV_FIND_OTHER_NAMES = 4,
    YAV_FIND_OBJECT_ALIASES = 8,
    YAV_FIND_OBJECT_TYPES = 16,
};

enum YAV_FIND_OPTION : int {
    YAV_FIND_MATCH_CASE = 1,
    YAV_FIND_WHOLE_WORDS = 2,
    YAV_FIND_REGULAR_EXPRESSION = 4,
};

enum YAV_FIND_DIRECTION : int { YAV_FIND_DOWN = 1, YAV_FIND_UP = 2, YAV_FIND_ALL = 3 };

// A text that can be searched. All texts are UTF-8.
class YAV_FIND_TARGET {
public:
    virtual ~YAV_FIND_TARGET() = default;

    // Valid until the next call.
    virtual const char* get_text() = 0;
    // What the engine reads.
    virtual std::string get_string() { return get_text(); }
    // Shows and selects what the text belongs to.
    virtual void reveal() = 0;
    virtual std::string get_replacement_string() { return ""; }
    virtual void replace() {}

    void set_type(int bits) { m_type = bits; }
    int get_type() const { return m_type; }

private:
    int m_type = 0;
};

class YAV_FIND_ENGINE {
public:
    // Looks at the caller's list, which may change between searches.
    explicit YAV_FIND_ENGINE(std::vector<YAV_FIND_TARGET*>& targets)
        : m_targets(targets) {}

    // Finds the next match and reveals its target; null when there is none up to the end of the list.
    // `index`, `position` and `length` are the match's target, its first character and its number of
    // characters; without a match they stay.
    //
    // Down (and "all") begins at the character `position` of the target `index`. Up looks for matches that
    // start before it; a position of -1 or past the end stands for the end of the text, an index past the
    // last target for the end of the list.
    YAV_FIND_TARGET* find(const char* text, int find_in, int options, int direction, long long& index,
                          long long& position, long long& length);

private:
    std::vector<YAV_FIND_TARGET*>& m_targets;
};
