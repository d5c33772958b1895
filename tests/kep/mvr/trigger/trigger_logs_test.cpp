/*
 * Checks how a trigger keeps its logs: which names it takes or refuses, how a temporary log stands
 * beside the counted ones, and whether threads can make and remove logs at once. Each test makes
 * or reads a trigger through the fixture, whose session, signal set and recorded messages they
 * share. Lookups, renames and removals are then compared with the pointers that creation returned.
 */
#include "trigger_fixture.h"

#include <thread>

using testing::ElementsAre;

using TRIGGER_LOGS = TRIGGER_FIXTURE;

TEST_F(TRIGGER_LOGS, named_and_temporary_logs) {
    MVR_DATA_TRIGGER* trigger = m_signals->create_trigger("t", false);
    MVR_DATA_LOG* first = trigger->create_log("first", false);
    // A null name asks for an automatic one, so this call can't collide with "first".
    MVR_DATA_LOG* last = trigger->create_log(nullptr, false);
    EXPECT_EQ(trigger->create_log("first", false), nullptr);
    EXPECT_THAT(m_messages, ElementsAre("Created entity with duplicate name \"first\""));
    MVR_DATA_LOG* temporary = trigger->create_log("temp", true);
    temporary = trigger->create_log("temp", true); // replaces the one before

    // Only "first" and the automatically named log count; the temporary one is found by name but
    // has no index, so index 2 is already out of range.
    EXPECT_EQ(trigger->get_num_logs(), 2);
    EXPECT_EQ(trigger->get_log_at(0), first);
    EXPECT_EQ(trigger->get_log_at(-1), nullptr);
    EXPECT_EQ(trigger->get_log_at(2), nullptr);
    EXPECT_EQ(trigger->find_log("temp"), temporary);
    EXPECT_EQ(trigger->get_global_log(), temporary);

    // The same two kinds of log compete for being the last: without GUI logging it is the
    // temporary log, with it the last counted one.
    m_session->set_gui_logging(false);
    EXPECT_EQ(trigger->get_last_log(), temporary);
    m_session->set_gui_logging(true);
    EXPECT_EQ(trigger->get_last_log(), last);

    EXPECT_FALSE(temporary->set_name("first"));
    EXPECT_TRUE(temporary->set_name("renamed"));
    EXPECT_EQ(trigger->find_log("renamed"), temporary);
    temporary->remove();
    EXPECT_EQ(trigger->find_log("renamed"), nullptr);
    EXPECT_EQ(trigger->find_log("first"), first);
    first->remove();
    EXPECT_EQ(trigger->find_log("first"), nullptr);
    EXPECT_EQ(trigger->get_log_at(0), last);
}

// Automatic names are numbered within a second, by each program for itself.
TEST_F(TRIGGER_LOGS, automatic_names_pass_over_those_of_other_programs) {
    // Raises the number after the last '#' by one, so a generated name that ends in "#4" gives the
    // one ending in "#5", which the generator is due to hand out next.
    const auto get_next_name = [](const char* prefix) {
        const std::string name = MVR_DATA_MANAGER::name_auto_gen(prefix);
        const std::size_t number = name.rfind('#') + 1;
        return name.substr(0, number) + std::to_string(std::stoi(name.substr(number)) + 1);
    };
    MVR_DATA_TRIGGER* trigger = m_signals->create_trigger("t", false);
    // With the next automatic name already taken, the unnamed creation that follows has to go on
    // to a further number instead of failing as a duplicate.
    ASSERT_NE(trigger->create_log(get_next_name("log").c_str(), false), nullptr);
    EXPECT_NE(trigger->create_log(nullptr, false), nullptr);
    ASSERT_NE(m_signals->create_trigger(get_next_name("trigger").c_str(), false), nullptr);
    EXPECT_NE(m_signals->create_trigger(nullptr, false), nullptr);
    ASSERT_NE(m_instance->create_signal_set(get_next_name("signal_set").c_str(), false), nullptr);
    EXPECT_NE(m_instance->create_signal_set(nullptr, false), nullptr);
}

TEST_F(TRIGGER_LOGS, a_second_log_of_the_same_name_in_a_file_is_dropped) {
    auto trigger =
        read_trigger("<trigger name='t'><log><data name='l'/></log><log><data name='l'/></log></trigger>");
    EXPECT_EQ(trigger->get_num_logs(), 1);
    EXPECT_THAT(m_messages, ElementsAre("Created entity with duplicate name \"l\""));
}

TEST_F(TRIGGER_LOGS, workers_make_logs_while_others_look) {
    MVR_DATA_TRIGGER* trigger = m_signals->create_trigger("t", false);
    constexpr int PASSES = 200;
    auto work = [trigger] {
        for (int pass = 0; pass < PASSES; ++pass) {
            MVR_DATA_LOG* log = trigger->create_log(nullptr, false);
            ASSERT_NE(log, nullptr);
            // Odd passes remove their log again, so each worker leaves 100 of its 200, and both
            // together leave the 200 expected at the end.
            if (pass % 2) log->remove();
        }
    };
    std::thread first(work);
    std::thread second(work);
    // The lookups run beside both workers and their results are ignored; they are here to meet a
    // list that is changing.
    for (int i = 0; i < PASSES; ++i) {
        trigger->find_log("none");
        trigger->get_last_log();
    }
    first.join();
    second.join();
    EXPECT_EQ(trigger->get_num_logs(), PASSES);
}
