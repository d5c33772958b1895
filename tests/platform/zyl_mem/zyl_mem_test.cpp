/*
 * Checks the comparison and hashing of C strings as keys, text formatting, the process size and
 * what happens when memory runs out.
 */
#include <gtest/gtest.h>
#include <map>
#include <unordered_map>
#include <zyl_mem.h>

TEST(ZylMem, ComparesTextsNotPointers) {
    const std::string a = "key", b = "key";
    // a and b hold equal texts at different addresses, so b finds the entry of a only by its text.
    // "Key" comes first, as 'K' is 75 and 'k' is 107.
    std::map<const char*, int, STL_CASE_SENSITIVE_LESS> ordered{{a.c_str(), 1}, {"Key", 2}};
    EXPECT_EQ(ordered[b.c_str()], 1);
    EXPECT_STREQ(ordered.begin()->first, "Key");
    using HASH = STL_CASE_SENSITIVE_HASH_COMPARE;
    std::unordered_map<const char*, int, HASH, HASH> hashed{{a.c_str(), 1}};
    EXPECT_EQ(hashed.count(b.c_str()), 1u);
    EXPECT_EQ(hashed.count("KEY"), 0u);
}

TEST(ZylMem, FormatsTextsOfAnyLength) {
    const std::string word(5000, 'x');
    EXPECT_EQ(stl_sprintf("%s-%d", word.c_str(), 7), word + "-7");
    EXPECT_EQ(stl_sprintf("%s", ""), "");
    // Only ASCII letters change; the byte 0xC4 stays.
    EXPECT_EQ(stl_tolower("AbC-\xC4"), "abc-\xC4");
}

TEST(ZylMem, KnowsTheProcessSize) {
    EXPECT_GT(mem_info_get_process_current_virtual_used(), 1u << 20);
}

// A checker's own allocator stops by itself.
#if !defined(__SANITIZE_ADDRESS__) && !defined(__SANITIZE_THREAD__)
TEST(ZylMem, RunningOutOfMemoryStopsTheProcess) {
    const MEM_INITIALIZER initializer("TEST");
    // Volatile keeps the compiler from knowing the size and judging the allocation beforehand.
    const volatile std::size_t size = SIZE_MAX / 4;
    EXPECT_DEATH(static_cast<void>(::operator new(size)), "out of memory");
    // While this scope stands, the same request throws instead of ending the process.
    const MEM_FALLIBLE_SCOPE scope;
    EXPECT_THROW(static_cast<void>(::operator new(size)), std::bad_alloc);
}
#endif
