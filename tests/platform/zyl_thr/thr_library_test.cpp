/*
 * Loads a library by its short name, looks up functions in it and checks that other places are
 * refused. Loads are counted per library, so a test has to unload as often as it loads, or the
 * next one finds the library still there.
 */
#include <filesystem>
#include <gtest/gtest.h>
#include <unistd.h>
#include <zyl_gen.h>
#include <zyl_thr.h>

namespace fs = std::filesystem;

TEST(ThrLibrary, CountsLoads) {
    EXPECT_FALSE(thr_drl_is_loaded("zyl_fio"));
    const THR_DRL_HANDLE library = thr_drl_load("zyl_fio");
    ASSERT_NE(library, nullptr) << thr_drl_get_error();
    // The second load returns the same handle and raises the count to 2, so the library goes only
    // with the second unload.
    EXPECT_EQ(thr_drl_load("zyl_fio"), library);
    thr_drl_unload(library);
    EXPECT_TRUE(thr_drl_is_loaded("zyl_fio"));
    thr_drl_unload(library);
    EXPECT_FALSE(thr_drl_is_loaded("zyl_fio"));
    // One unload too many changes nothing.
    thr_drl_unload(library);
    EXPECT_FALSE(thr_drl_is_loaded("zyl_fio"));
}

TEST(ThrLibrary, FindsFunctions) {
    const THR_DRL_HANDLE library = thr_drl_load("zyl_fio");
    ASSERT_NE(library, nullptr);
    // The lookup also reaches the libraries that this one depends on, such as the C library.
    EXPECT_NE(thr_drl_find_function(library, "strlen"), nullptr);
    EXPECT_EQ(thr_drl_find_function(library, "no_such_function"), nullptr);
    EXPECT_STREQ(thr_drl_get_error_data(), "no_such_function");
    EXPECT_STRNE(thr_drl_get_system_error(), "");
    EXPECT_NE(std::string(thr_drl_get_error()).find("no_such_function"), std::string::npos);
    thr_drl_unload(library);
}

TEST(ThrLibrary, LoadsFromTheModuleDirectoryOnly) {
    const fs::path former = fs::current_path();
    const fs::path directory = testing::TempDir() + "thr_library_test_" + std::to_string(getpid());
    fs::create_directories(directory);
    // The copy is a working library, so a refusal below is due to its place and not to its
    // content.
    fs::copy_file(gen_get_module_path() + "libzyl_fio.so", directory / "libplanted.so",
                  fs::copy_options::overwrite_existing);
    fs::current_path(directory);
    for (const char* name : {"planted", "./planted", "", (const char*)nullptr})
        EXPECT_EQ(thr_drl_load(name), nullptr) << (name ? name : "null");
    const std::string path = gen_get_module_path() + "libzyl_fio.so";
    EXPECT_EQ(thr_drl_load(path.c_str()), nullptr);
    EXPECT_STREQ(thr_drl_get_error_data(), path.c_str());
    // The working directory belongs to the whole process, so it is put back before its directory
    // is removed.
    fs::current_path(former);
    fs::remove_all(directory);
}
