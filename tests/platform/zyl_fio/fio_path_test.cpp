/*
 * Checks how a path is split, changed, made absolute or relative, and compared. Most cases work on
 * text alone; the test with links builds a small folder tree, because there the answer depends on
 * the disk. A recurring rule is that a path remembers where its base name ends, so dots inside a
 * base that was set explicitly are not taken for the start of an extension.
 */
#include <filesystem>
#include <gtest/gtest.h>
#include <unistd.h>
#include <zyl_fio.h>

TEST(FioPath, ComesApart) {
    // The tail is the last folder of the directory, not the file name. The extension follows the
    // last dot of the name, so the dot in "dir.d" does not count, and ".." is a base without an
    // extension. Backslashes become slashes.
    const struct {
        const char *path, *directory, *tail, *base, *extension;
    } cases[] = {
        {"/a/b/top.wdk", "/a/b/", "b", "top", "wdk"},
        {"top.wdk", "", "", "top", "wdk"},
        {"/top", "/", "", "top", ""},
        {"dir.d/top", "dir.d/", "dir.d", "top", ""},
        {"dir/", "dir/", "dir", "", ""},
        {"a\\b\\c.v", "a/b/", "b", "c", "v"},
        {"dir/..", "dir/", "dir", "..", ""},
        {"rev.cmp.xml", "", "", "rev.cmp", "xml"},
        {"", "", "", "", ""},
    };
    for (const auto& c : cases) {
        const FIO_PATH path(c.path);
        EXPECT_EQ(path.full_directory(), c.directory) << c.path;
        EXPECT_EQ(path.tail(), c.tail) << c.path;
        EXPECT_EQ(path.base(), c.base) << c.path;
        EXPECT_EQ(path.extension(), c.extension) << c.path;
        EXPECT_EQ(path.has_extension(), *c.extension != 0) << c.path;
    }
    EXPECT_EQ(FIO_PATH(nullptr).fullpath(), "");
}

TEST(FioPath, NamesWithDotsKeepTheirExtension) {
    FIO_PATH path("/p/old.kpf");
    path.base("rev1.2");
    EXPECT_EQ(path.fullpath(), "/p/rev1.2.kpf");
    EXPECT_EQ(path.base(), "rev1.2");
    // A row of extensions, one after the other.
    for (const std::string extension : {".cmp.xml", "map.rpt", ".sof", ""}) {
        path.extension(extension);
        const std::string text = extension.empty() || extension[0] == '.' ? extension : "." + extension;
        EXPECT_EQ(path.fullpath(), "/p/rev1.2" + text);
        EXPECT_EQ(path.base(), "rev1.2");
    }
    path.extension(FIO_EXTENSION_TYPE_KSF);
    // Changing the directory and simplifying the path must not lose the remembered end of the
    // base.
    path.cd("/other");
    path.become_absolute();
    EXPECT_EQ(path.fullpath(), "/other/rev1.2.ksf");
    EXPECT_EQ(path.base(), "rev1.2");
    path.base("next");
    EXPECT_EQ(path.fullpath(), "/other/next.ksf");

    FIO_PATH bare("dir/");
    bare.base("rev1.2");
    EXPECT_FALSE(bare.has_extension());
    bare.extension("sof");
    EXPECT_EQ(bare.fullpath(), "dir/rev1.2.sof");
    // Unlike base(), this takes a full file name and splits it anew at the dot.
    bare.filename("plain.v");
    EXPECT_EQ(bare.base(), "plain");
}

TEST(FioPath, AppendedTextBelongsToTheExtension) {
    FIO_PATH path("dir/");
    path.base("rev1.2");
    path += ".map.rpt";
    EXPECT_EQ(path.base(), "rev1.2");
    EXPECT_EQ(path.extension(), "map.rpt");
    // A slash starts a new file name, so the remembered base no longer applies and the last dot
    // decides again.
    path += "/sub/file.txt";
    EXPECT_EQ(path.extension(), "txt");
}

TEST(FioPath, ChangesItsDirectory) {
    FIO_PATH path("/a/b/file.v");
    // A relative folder is appended and an absolute one takes the place of the directory, while
    // tail() exchanges just the last folder, if need be for several.
    path.cd("c");
    EXPECT_EQ(path.fullpath(), "/a/b/c/file.v");
    path.tail("d_prototype");
    EXPECT_EQ(path.fullpath(), "/a/b/d_prototype/file.v");
    path.tail("d/e");
    EXPECT_EQ(path.fullpath(), "/a/b/d/e/file.v");
    path.cd("/x/");
    EXPECT_EQ(path.fullpath(), "/x/file.v");
}

TEST(FioPath, BecomesAbsoluteAndSimple) {
    const std::string current = FIO_FILE_SYSTEM::get_current_directory();
    // The base may lack its closing slash, is ignored for absolute paths, and gives way to the
    // current directory when empty.
    const struct {
        std::string path, base, absolute;
    } cases[] = {
        {"x/../y.v", "/b", "/b/y.v"},
        {"../y.v", "/b/c/", "/b/y.v"},
        {"/a//b/./c/", "/z", "/a/b/c/"},
        {"y.v", "", current + "/y.v"},
    };
    for (const auto& c : cases) {
        FIO_PATH path(c.path);
        path.become_absolute(c.base);
        EXPECT_EQ(path.fullpath(), c.absolute) << c.path;
    }
    FIO_PATH empty;
    EXPECT_TRUE(empty.relative());
    // An empty path stays empty instead of becoming the current directory.
    empty.become_simplified();
    EXPECT_EQ(empty.fullpath(), "");
}

TEST(FioPath, RelativeForm) {
    EXPECT_EQ(FIO_PATH("/p/out/top.sof").get_relative_to("/p/"), "out/top.sof");
    // "/p/q" counts as a folder even without a closing slash, so the way leads up once.
    EXPECT_EQ(FIO_PATH("/p/out/top.sof").get_relative_to("/p/q"), "../out/top.sof");
    EXPECT_EQ(FIO_PATH("").get_relative_to("/p/"), "");
    // And back.
    FIO_PATH back(FIO_PATH("/p/out/top.sof").get_relative_to("/p/q"));
    back.become_absolute("/p/q");
    EXPECT_EQ(back.fullpath(), "/p/out/top.sof");
}

// home and short are links: the project pump has two paths, and its folder out a third one.
TEST(FioPath, RelativeFormLooksThroughLinks) {
    const std::string root = std::filesystem::temp_directory_path() / ("links" + std::to_string(getpid()));
    for (const char* folder : {"/disk/pump/out", "/scratch"})
        std::filesystem::create_directories(root + folder);
    for (const auto& [link, folder] :
         {std::pair("/home", "/disk"), {"/short", "/disk/pump/out"}, {"/disk/pump/captures", "/scratch"}})
        std::filesystem::create_directory_symlink(root + folder, root + link);
    std::filesystem::create_symlink(root + "/scratch/a.wdk", root + "/disk/pump/link.wdk");
    // Paths that reach the project folder by different links still come out short, as with
    // "/short/top.sof". Links inside the project stay in the result: "captures/a.wdk" is not
    // traced to "/scratch". "pump2" merely begins like "pump" and lies outside, so the way goes up
    // twice and down again.
    const struct {
        const char *path, *directory, *relative;
    } cases[] = {
        {"/disk/pump/new.wdk", "/home/pump/", "new.wdk"},
        {"/home/pump/new.wdk", "/disk/pump", "new.wdk"},
        {"/disk/pump/link.wdk", "/home/pump/", "link.wdk"},
        {"/disk/pump/captures/a.wdk", "/home/pump/", "captures/a.wdk"},
        {"/home/pump/captures/a.wdk", "/disk/pump/", "captures/a.wdk"},
        {"/short/top.sof", "/home/pump/", "out/top.sof"},
        {"/disk/pump2/a.v", "/home/pump/", "../../disk/pump2/a.v"},
        {"/scratch/a.wdk", "/disk/pump/", "../../scratch/a.wdk"},
        {"/home/a.v", "/home/pump/", "../a.v"},
    };
    for (const auto& c : cases)
        EXPECT_EQ(FIO_PATH(root + c.path).get_relative_to(root + c.directory), c.relative) << c.path;
    std::filesystem::remove_all(root);
}

TEST(FioPath, ComparesFilesNotTexts) {
    const std::string current = FIO_FILE_SYSTEM::get_current_directory();
    // Both sides are made absolute and simplified before the comparison; a closing slash does not
    // matter, but upper and lower case do.
    EXPECT_EQ(FIO_PATH("a/../b.v"), FIO_PATH(current + "/b.v"));
    EXPECT_EQ(FIO_PATH("/a/b/"), FIO_PATH("/a/b"));
    EXPECT_FALSE(FIO_PATH("/a/B.v") == FIO_PATH("/a/b.v"));
    EXPECT_FALSE(FIO_PATH("") == FIO_PATH(current));
    EXPECT_EQ(FIO_PATH::os_specific_comparison("/a//b", "/a/b"), 0);
}
