// Sharing open sessions, recovery copies, and automatic names.

#include "session_fixture.h"

#include "mvr_basic_session.h"

#include <zyl_gen.h>

using testing::MatchesRegex;

class SESSION_REPOSITORY : public SESSION_FIXTURE {};

TEST_F(SESSION_REPOSITORY, shares_open_files) {
    const std::string file = write_file("a.wdk", "<session/>");
    // The same file under another spelling, to show that sessions are found by their file and not
    // by the text of the name.
    const std::string relative = std::filesystem::relative(file);
    MVR_DATA_SESSION* session = m_manager->open_session(file.c_str());
    ASSERT_NE(session, nullptr);
    EXPECT_EQ(m_manager->open_session(relative.c_str()), session);
    EXPECT_EQ(m_manager->open_session_from_wdk(file.c_str()), session);
    EXPECT_EQ(m_manager->get_session_opened(relative.c_str()), session);
    // One close for each of the three openings above. Looking a session up with get_session_opened
    // doesn't count as opening it, so a fourth close fails.
    for (int i = 0; i < 3; ++i)
        EXPECT_TRUE(m_manager->close_session(file.c_str()));
    EXPECT_FALSE(m_manager->is_session_opened(file.c_str()));
    EXPECT_FALSE(m_manager->close_session(file.c_str()));

    MVR_BASIC_SESSION* basic = m_manager->open_basic_session(file.c_str(), nullptr);
    ASSERT_NE(basic, nullptr);
    EXPECT_EQ(m_manager->open_basic_session(relative.c_str(), nullptr), basic);
    // Opened twice, so the first close leaves it open. Closing by pointer and closing by name take
    // from the same count.
    EXPECT_TRUE(m_manager->close_basic_session(basic));
    EXPECT_TRUE(m_manager->is_basic_session_opened(file.c_str()));
    EXPECT_TRUE(m_manager->close_basic_session(file.c_str()));
    EXPECT_FALSE(m_manager->close_basic_session(basic));
    // The cast picks the overload, as a bare nullptr would also fit the one that takes a name.
    EXPECT_FALSE(m_manager->close_basic_session(static_cast<MVR_BASIC_SESSION*>(nullptr)));
    EXPECT_EQ(m_manager->open_basic_session(path("missing").c_str(), nullptr), nullptr);
}

TEST_F(SESSION_REPOSITORY, closes_the_one_that_is_meant_of_several_with_one_name) {
    MVR_DATA_SESSION* first = m_manager->create_session("new.wdk");
    MVR_DATA_SESSION* second = m_manager->create_session("new.wdk");
    // The name fits both sessions, so the pointer has to decide. Closing by name might take the
    // first one, which must remain.
    EXPECT_TRUE(m_manager->close_session(second));
    EXPECT_FALSE(m_manager->close_session(second));
    EXPECT_EQ(m_manager->get_session_opened("new.wdk*"), first);
    EXPECT_TRUE(m_manager->close_session(first));
}

TEST_F(SESSION_REPOSITORY, recovery_copies) {
    // The folder has a dot in its name, so the extension must be looked for in the last part of
    // the path: "plain" has none and gets the suffix at its end.
    std::filesystem::create_directory(path("d.e"));
    {
        // A manager of its own, because the copies are written when a manager goes away with
        // sessions still open. The block has to end before the files are read.
        MVR_DATA_MANAGER manager;
        manager.create_session(path("d.e/new.wdk").c_str())->set_top_level_entity_name("first");
        manager.create_session(path("d.e/new.wdk").c_str())->set_top_level_entity_name("second");
        manager.create_session(path("d.e/plain").c_str());
        manager.open_session(write_file("d.e/a.wdk", "<session/>").c_str());
        manager.open_session(
            write_file("d.e/a_recovered.wdk", "<session top_level_entity=\"other\"/>").c_str());
        manager.create_basic_session(path("d.e/a.wdk").c_str(), "basic");
    }
    const auto top = [&](const char* name) { return read_file(std::string("d.e/") + name); };
    using testing::HasSubstr;
    // Sessions never saved get "_tmp_recovered", and a number when that name is taken.
    EXPECT_THAT(top("new_tmp_recovered.wdk"), HasSubstr("first"));
    EXPECT_THAT(top("new_tmp_recovered_2.wdk"), HasSubstr("second"));
    EXPECT_THAT(top("plain_tmp_recovered"), HasSubstr("<session"));
    // The name a_recovered.wdk belongs to a file that was there before and must not be
    // overwritten, so the copy of a.wdk gets 2 and the basic session of the same name gets 3. The
    // older file, itself open, is recovered under a doubled suffix.
    EXPECT_THAT(top("a_recovered_2.wdk"), HasSubstr("<session"));
    EXPECT_THAT(top("a_recovered.wdk"), HasSubstr("other"));
    EXPECT_THAT(top("a_recovered_recovered.wdk"), HasSubstr("other"));
    EXPECT_THAT(top("a_recovered_3.wdk"), HasSubstr("<basic"));
}

TEST_F(SESSION_REPOSITORY, automatic_names) {
    const std::string time = "[0-9]{4}/[0-9]{2}/[0-9]{2} [0-9]{2}:[0-9]{2}:[0-9]{2} ";
    const std::string first = MVR_DATA_MANAGER::name_auto_gen("log");
    EXPECT_THAT(first, MatchesRegex("log: " + time + " #[0-9]+"));
    // Both names may fall into the same second; the number at the end keeps them apart.
    EXPECT_NE(MVR_DATA_MANAGER::name_auto_gen("log"), first);
    EXPECT_THAT(MVR_DATA_MANAGER::name_auto_gen(nullptr), MatchesRegex("generic: .*"));
    // 3725500 ms are 1 h, 2 min and 5.5 s. The second digit allowed is for time that passes during
    // the call. 59960 ms round to 60.0 s, which must carry over to 0:1:0.0 and not show as
    // 0:0:60.0.
    const struct {
        std::uint32_t milliseconds;
        const char* text;
    } elapsed[] = {{3725500, "\\(1:2:5.[56] elapsed\\)"},
                   {61000, "\\(0:1:1.[01] elapsed\\)"},
                   {59960, "\\(0:1:0.[01] elapsed\\)"}};
    for (const auto& [milliseconds, text] : elapsed)
        EXPECT_THAT(
            MVR_DATA_MANAGER::name_auto_gen_trigger_time(gen_get_tick_count() - milliseconds, nullptr),
            MatchesRegex("generic: Trig @ " + time + text + "( #[0-9]+)?"));
}
