// Opening and saving session files: what is read from them, damaged ones, and saves that fail.

#include "session_fixture.h"

#include "mvr_basic_session.h"
#include "mvr_data_instance.h"

#include <chrono>
#include <sys/stat.h>

using testing::ElementsAre;
using testing::HasSubstr;

class SESSION_FILE_TEST : public SESSION_FIXTURE {
protected:
    // Offers room for 5000 numbers and keeps as many as the call says it has. The result is -1 for
    // a key that isn't there; max turns that into an empty list, since resize would take -1 as a
    // huge size.
    static std::vector<int> get_list(const MVR_DATA_SESSION* session, const char* key) {
        std::vector<int> values(5000);
        values.resize(std::max(0, session->get_global_data(key, values.data(), 5000)));
        return values;
    }
    // Sorted, because a directory iterator gives its entries in no particular order and the tests
    // compare whole lists.
    std::vector<std::string> get_folder() const {
        std::vector<std::string> names;
        for (const auto& entry : std::filesystem::directory_iterator(path("")))
            names.push_back(entry.path().filename());
        std::sort(names.begin(), names.end());
        return names;
    }
};

// An empty attribute reads as null, not as "". A relative sof_file is given back as a full path,
// resolved against the folder of the session file and not against the current directory.
TEST_F(SESSION_FILE_TEST, settings_and_programming_file) {
    const std::string file = write_file(
        "a.wdk",
        "<session jtag_chain=\"chain\" jtag_device=\"\" top_level_entity=\"top\" sof_file=\"out/x.sof\"/>");
    MVR_DATA_SESSION session(file.c_str());
    EXPECT_STREQ(session.get_name(), file.c_str());
    EXPECT_STREQ(session.get_jtag_chain_name(), "chain");
    EXPECT_EQ(session.get_jtag_device_name(), nullptr);
    EXPECT_STREQ(session.get_top_level_entity_name(), "top");
    EXPECT_STREQ(session.get_sof_file_name(), path("out/x.sof").c_str());

    std::filesystem::create_directory(path("sub"));
    // The last argument tells a copy from a real change of name. With true the session keeps its
    // name and its paths; with false, as in the second call, it goes on under the new name.
    ASSERT_TRUE(session.save_as(path("sub/b.wdk").c_str(), true, true));
    // Paths are written relative to the file being saved: seen from sub, out/x.sof lies one folder
    // up and becomes ../out/x.sof.
    EXPECT_THAT(read_file("sub/b.wdk"), HasSubstr("sof_file=\"../out/x.sof\""));
    EXPECT_STREQ(session.get_name(), file.c_str()); // only a copy
    EXPECT_STREQ(session.get_sof_file_name(), path("out/x.sof").c_str());
    ASSERT_TRUE(session.save_as(path("sub/b.wdk").c_str(), true, false));
    EXPECT_STREQ(session.get_name(), path("sub/b.wdk").c_str());
    EXPECT_TRUE(session.save(true)); // with its own name as the argument
}

TEST_F(SESSION_FILE_TEST, a_pipe_is_no_session) {
    const std::string pipe = path("a.wdk");
    // The pipe has no writer, so a plain blocking open for reading would hang the whole test here.
    ASSERT_EQ(mkfifo(pipe.c_str(), 0600), 0);
    const MVR_DATA_SESSION session(pipe.c_str()); // does not wait for somebody who writes
    EXPECT_EQ(session.get_jtag_chain_name(), nullptr);
}

// A save that fails must leave the session's name, its paths, the old file and the folder as they
// were. The targets fail in different ways: a file without write permission, a full device, a
// folder that doesn't exist, and a name with the "*" that marks a session not yet saved.
TEST_F(SESSION_FILE_TEST, failed_save_changes_nothing) {
    const std::string file = write_file("a.wdk", "<session sof_file=\"x.sof\"/>");
    MVR_DATA_SESSION session(file.c_str());
    session.set_jtag_chain_name("new");
    std::filesystem::permissions(file, std::filesystem::perms::owner_read);
    EXPECT_FALSE(session.save(true)); // read-only
    // This device can be opened, but each write to it fails for lack of space, so the error shows
    // up while the text is written and not before.
    EXPECT_FALSE(session.save_as("/dev/full", true, false));
    EXPECT_FALSE(session.save_as(path("missing/b.wdk").c_str(), true, false));
    EXPECT_FALSE(session.save_as(path("b.wdk*").c_str(), true, false));
    EXPECT_STREQ(session.get_name(), file.c_str());
    EXPECT_STREQ(session.get_sof_file_name(), path("x.sof").c_str());
    EXPECT_EQ(read_file("a.wdk"), "<session sof_file=\"x.sof\"/>");
    // Neither a half-written b.wdk nor a temporary file may stay behind.
    EXPECT_THAT(get_folder(), ElementsAre("a.wdk"));
    EXPECT_FALSE(MVR_DATA_SESSION().save(true)); // no name
}

TEST_F(SESSION_FILE_TEST, changed_on_disk) {
    const std::string file = write_file("a.wdk", "<session/>");
    // Puts the file an hour back, so that its time surely differs from that of the writes below,
    // even where file times are coarse.
    std::filesystem::last_write_time(file,
                                     std::filesystem::file_time_type::clock::now() - std::chrono::hours(1));
    MVR_DATA_SESSION session(file.c_str());
    EXPECT_FALSE(session.is_file_changed_on_disk());
    ASSERT_TRUE(session.save(true));
    EXPECT_FALSE(session.is_file_changed_on_disk());
    const std::string saved = read_file("a.wdk");
    // This is the text the session was first opened from, but the session has saved since, and it
    // is the saved state that counts now.
    write_file("a.wdk", "<session/>");
    EXPECT_TRUE(session.is_file_changed_on_disk());
    // The file is removed and written anew, so its time is another one. It still counts as
    // unchanged because the text is what the session saved: a new time alone is no change.
    write_file("a.wdk", saved);
    EXPECT_FALSE(session.is_file_changed_on_disk()) << "as it was before";
    write_file("a.wdk", "<session/>");
    // Saving over somebody else's change makes the file the known state again.
    ASSERT_TRUE(session.save(true));
    EXPECT_FALSE(session.is_file_changed_on_disk());
    std::filesystem::remove(file);
    // A file that has gone counts as changed too.
    EXPECT_TRUE(session.is_file_changed_on_disk());
}

TEST_F(SESSION_FILE_TEST, global_data) {
    // The declared size decides how many numbers come back: with size 3, "1,2,3,4" loses its 4 and
    // "5" is filled up to 5, 0, 0. A size far beyond the text isn't filled up: 2000000000 with
    // "7,8" gives two numbers. Reading stops at an empty place, so ",1,2" gives 0, 0. A number too
    // large for an int becomes the largest int, 2147483647.
    const struct {
        const char* size;
        const char* value;
        std::vector<int> numbers;
    } lists[] = {
        {"3", "1,2,3", {1, 2, 3}},
        {"3", "1,2,3,4", {1, 2, 3}},
        {"3", "5", {5, 0, 0}},
        {"2", ",1,2", {0, 0}},
        {"0", "", {}},
        {"2000000000", "7,8", {7, 8}},
        {"2", "99999999999,-1", {2147483647, -1}},
    };
    for (const auto& list : lists) {
        MVR_DATA_SESSION* session =
            read(std::string("<session><global_info><multi attribute=\"k\" size=\"") + list.size +
                 "\" value=\"" + list.value + "\"/></global_info></session>");
        ASSERT_NE(session, nullptr);
        EXPECT_EQ(get_list(session, "k"), list.numbers) << list.value;
        // Null with no room is a valid call and still tells a key that exists, even with an empty
        // list, from one that doesn't, which gives -1.
        EXPECT_GE(session->get_global_data("k", nullptr, 0), 0);
    }
    // Holds the keys twice on purpose: for "b" the later value, 3, wins over 1. The list "a" has a
    // negative size and can't be read as a list. The global_info stands before another element, to
    // show where saving puts it.
    MVR_DATA_SESSION* session =
        read("<session><global_info><single attribute=\"b\" value=\"1\"/>"
             "<multi attribute=\"a\" size=\"-1\" value=\"1\"/><single attribute=\"a\" value=\"2\"/>"
             "<single attribute=\"b\" value=\"3\"/></global_info><x/></session>");
    // The 9 is a guard: a later call has room for one number, and this second place must stay
    // untouched.
    int first[2] = {0, 9};
    EXPECT_EQ(session->get_global_data("a", first, 2), -1);
    EXPECT_EQ(session->get_global_data("b"), 3);
    EXPECT_EQ(session->get_global_data("c"), -1);
    const int values[] = {4, 5, 6};
    EXPECT_TRUE(session->set_global_data("l", values, 3, false));
    // Replaces what the file held under "a", the unreadable list as well as the single value 2;
    // the saved text below has one entry for it.
    EXPECT_TRUE(session->set_global_data("a", 7, false));
    // A null key is refused and adds nothing to the saved text.
    EXPECT_FALSE(session->set_global_data(nullptr, 7, false));
    EXPECT_EQ(session->get_global_data("l", first, 1), 1); // no more than there is room for
    EXPECT_THAT(first, ElementsAre(4, 9));
    // Each key is written once, in the order a, b, l, and global_info now follows the element that
    // came after it in the text read.
    EXPECT_THAT(save(session), HasSubstr("  <x/>\n"
                                         "  <global_info>\n"
                                         "    <single attribute=\"a\" value=\"7\"/>\n"
                                         "    <single attribute=\"b\" value=\"3\"/>\n"
                                         "    <multi attribute=\"l\" size=\"3\" value=\"4,5,6\"/>\n"
                                         "  </global_info>\n"));
}

TEST_F(SESSION_FILE_TEST, settings_in_several_elements_become_one) {
    // Starts in the middle of a tag, so that the same settings can be put behind "<global" and
    // behind "<position".
    const std::string infos =
        "_info><single attribute=\"a\" value=\"1\"/><single attribute=\"b\" value=\"1\"/>";
    const std::string more =
        "_info><single attribute=\"b\" value=\"2\"/><single attribute=\"c\" value=\"2\"/>";
    // Both kinds of settings come twice. "a" is in the first element, "c" in the second and "b" in
    // both, where the later value, 2, must win.
    std::string text = "<session><global" + infos + "</global_info><instance name=\"i\"><position" + infos +
                       "</position_info><position" + more + "</position_info></instance><global" + more +
                       "</global_info></session>";
    // The second round reads what the first one saved, so the joined element must give the same
    // values as the two it came from.
    for (int opening = 0; opening < 2; ++opening) {
        MVR_DATA_SESSION* session = read(text);
        const MVR_DATA_INSTANCE* instance = session->get_instance_at(0);
        for (const auto& [key, value] : {std::pair{"a", 1}, {"b", 2}, {"c", 2}}) {
            EXPECT_EQ(session->get_global_data(key), value) << key;
            EXPECT_EQ(instance->get_position_data(key), value) << key;
        }
        text = save(session);
        // The first and the last place found are the same when the element isn't repeated.
        EXPECT_EQ(text.find("<global_info"), text.rfind("<global_info"));
        EXPECT_EQ(text.find("<position_info"), text.rfind("<position_info"));
    }
}

TEST_F(SESSION_FILE_TEST, unusable_files) {
    // Large inputs for the parser's limits: 200000 elements nested in one another and never
    // closed, and 200000 elements with different names.
    std::string deep, names, entities;
    for (int i = 0; i < 200000; ++i) {
        deep += "<a>";
        names += "<n" + std::to_string(i) + "/>";
    }
    // Each entity holds the one before it twice. With the ten characters of e0, e29 would grow to
    // 10 * 2^29, more than five thousand million characters, from a text of a few lines.
    for (int i = 1; i < 30; ++i)
        entities += "<!ENTITY e" + std::to_string(i) + " \"&e" + std::to_string(i - 1) + ";&e" +
                    std::to_string(i - 1) + ";\">";
    // The file does exist, so the texts that refer to it can't fail merely because it is missing.
    const std::string secret = write_file("secret", "secret");
    // The text with a zero byte needs its length, 9 + 1 + 10 = 20, or the string would end at that
    // byte and be the same as the unclosed "<session>" above it.
    const std::string texts[] = {
        "",
        "no session",
        "<session>",
        "<session a=\"1\" a=\"2\"/>",
        std::string("<session>\0</session>", 20),
        deep,
        "<session>" + names + "</session>",
        "<!DOCTYPE s [<!ENTITY e0 \"0123456789\">" + entities + "]><session top_level_entity=\"&e29;\"/>",
        "<!DOCTYPE s [<!ENTITY x SYSTEM \"" + secret + "\">]><session>&x;</session>",
        "<!DOCTYPE s SYSTEM \"" + secret + "\" [<!ENTITY % x SYSTEM \"" + secret + "\">%x;]><session/>",
    };
    for (const std::string& text : texts) {
        // Emptied for each text, so that the check below asks for exactly one message per failed
        // opening.
        m_messages.clear();
        // Shows the start of the text alone, since some of these run to hundreds of thousands of
        // characters.
        EXPECT_EQ(read(text), nullptr) << text.substr(0, 100);
        EXPECT_THAT(m_messages,
                    ElementsAre(HasSubstr("error while reading Wendrak II File " + path("read.wdk"))));
    }
    EXPECT_EQ(m_manager->open_session(path("missing.wdk").c_str()), nullptr);
    EXPECT_EQ(m_manager->open_session(path("").c_str()), nullptr); // a folder
}

TEST_F(SESSION_FILE_TEST, opening_into_a_session) {
    MVR_DATA_SESSION session;
    session.create_instance("new");
    // A failed opening must not empty the session first: the instance made before is still there.
    EXPECT_FALSE(session.open(write_file("bad.wdk", "<session>").c_str()));
    EXPECT_EQ(session.get_num_instances(), 1);
    // A successful opening replaces the content instead of adding to it, so "new" is gone.
    ASSERT_TRUE(session.open(write_file("a.wdk", "<session><instance name=\"read\"/></session>").c_str()));
    EXPECT_EQ(session.find_instance("new"), nullptr);
    EXPECT_THAT(save(&session), HasSubstr("name=\"read\""));
}

TEST_F(SESSION_FILE_TEST, stripped_copies) {
    MVR_DATA_SESSION session;
    EXPECT_FALSE(session.is_stripped_version());
    session.set_name("/p/a.wdk");
    EXPECT_FALSE(session.is_stripped_version());
    EXPECT_FALSE(session.rename_a_stripped_version());
    // The stripped copy belongs in a folder db, with the suffix put before the extension: a.wdk
    // becomes a_auto_stripped.wdk.
    EXPECT_THAT(session.get_name_for_a_stripped_version(), testing::EndsWith("/db/a_auto_stripped.wdk"));
    // The suffix is recognized here although part of it is in capitals. Such a session is its own
    // stripped version, so no second suffix is added.
    session.set_name("/p/a_AUTO_stripped.wdk");
    EXPECT_TRUE(session.is_stripped_version());
    EXPECT_EQ(session.get_name_for_a_stripped_version(), session.get_name());
    // A created session bears a "*" after its name until it is given one; set_name makes it hold
    // the plain "a.wdk" that the renaming wants.
    MVR_DATA_SESSION* other = m_manager->create_session("a.wdk");
    other->set_name("a.wdk");
    EXPECT_FALSE(session.rename_a_stripped_version()); // that name is open
    m_manager->close_session("a.wdk");
    EXPECT_TRUE(session.rename_a_stripped_version());
    // The new name is a.wdk in the current directory, not in /p where the stripped name was.
    EXPECT_EQ(session.get_name(), (std::filesystem::current_path() / "a.wdk").string());
}

// As after a checkout, which gives all files the same time.
TEST_F(SESSION_FILE_TEST, a_stripped_copy_never_read_the_full_session) {
    const std::filesystem::path start = std::filesystem::current_path();
    // Renaming leads to a.wdk in the current directory, so the test has to stand in the folder
    // that holds both files.
    std::filesystem::current_path(path(""));
    const auto time = std::filesystem::file_time_type::clock::now();
    for (const char* name : {"a.wdk", "a_auto_stripped.wdk"})
        std::filesystem::last_write_time(write_file(name, "<session/>"), time);
    MVR_DATA_SESSION session("a_auto_stripped.wdk");
    EXPECT_FALSE(session.is_file_changed_on_disk());
    ASSERT_TRUE(session.rename_a_stripped_version());
    // The full file has the same time and the same text as the copy, so comparing these isn't
    // enough: the session has to know which file it read.
    EXPECT_TRUE(session.is_file_changed_on_disk());
    // Goes back before the fixture removes the folder, which would otherwise be the current
    // directory of the process.
    std::filesystem::current_path(start);
}

TEST_F(SESSION_FILE_TEST, stays_with_its_file_when_the_current_directory_changes) {
    const std::filesystem::path start = std::filesystem::current_path();
    std::filesystem::create_directories(path("other/below"));
    // The link leads to other/below, so "link/.." is the folder other. Shortening "link/../a.wdk"
    // as mere text would give the a.wdk beside the link, the wrong file.
    std::filesystem::create_directory_symlink("other/below", path("link"));
    write_file("a.wdk", "<session/>");
    write_file("other/a.wdk", "<session/>");
    std::filesystem::current_path(path(""));
    MVR_DATA_SESSION* session = m_manager->open_session("a.wdk");
    MVR_DATA_SESSION linked("link/../a.wdk"); // the one in "other"
    MVR_DATA_SESSION* unsaved = m_manager->create_session("new.wdk");
    MVR_BASIC_SESSION* basic = m_manager->create_basic_session("basic", nullptr);
    // From here on the relative names given above would lead elsewhere; "a.wdk" would now be the
    // file in other. Lookups and saves must still reach the files that were meant at the time of
    // opening.
    std::filesystem::current_path(path("other"));
    EXPECT_EQ(m_manager->get_session_opened("../a.wdk"), session);
    EXPECT_EQ(m_manager->get_session_opened("new.wdk*"), unsaved);
    session->set_top_level_entity_name("first");
    EXPECT_TRUE(session->save(true));
    linked.set_top_level_entity_name("linked");
    EXPECT_TRUE(linked.save(true));
    EXPECT_EQ(basic->save(), MVR_BASIC_ERROR_CODE_OK);
    std::filesystem::current_path(start);
    // Each file holds the entity set in its own session, so neither save went to the other a.wdk.
    EXPECT_THAT(read_file("a.wdk"), HasSubstr("first"));
    EXPECT_THAT(read_file("other/a.wdk"), HasSubstr("linked"));
    EXPECT_TRUE(std::filesystem::exists(path("basic")));
    // These two belong to the manager and have to be closed; "linked" is a local object and goes
    // by itself.
    for (MVR_DATA_SESSION* opened : {session, unsaved})
        EXPECT_TRUE(m_manager->close_session(opened));
    m_manager->close_basic_session(basic);
}
