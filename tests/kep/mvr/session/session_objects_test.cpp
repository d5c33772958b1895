// Instances, the active objects, and what happens to objects that are removed.

#include "session_fixture.h"

#include "mvr_data_instance.h"
#include "mvr_data_log.h"
#include "mvr_data_signal_set.h"
#include "mvr_data_trigger.h"

using testing::ElementsAre;
using testing::HasSubstr;

class SESSION_OBJECTS : public SESSION_FIXTURE {
protected:
    MVR_DATA_SESSION m_session;
};

TEST_F(SESSION_OBJECTS, instance_names_and_ids) {
    // Without a name, the instance is called after the id it gets, here 0.
    EXPECT_STREQ(m_session.create_wendrak_instance(nullptr)->get_name(), "auto_wendrak_0");
    // Takes the name that the next automatic instance would get. That one has id 1, finds
    // "auto_wendrak_1" in use and has " (0)" added.
    EXPECT_NE(m_session.create_instance("auto_wendrak_1"), nullptr);
    MVR_DATA_INSTANCE* second = m_session.create_wendrak_instance(nullptr);
    EXPECT_STREQ(second->get_name(), "auto_wendrak_1 (0)");
    EXPECT_EQ(second->get_node_info().instance_id, 1);
    EXPECT_TRUE(second->is_wendrak_node() && second->is_current_version() && !second->is_newer_version());

    MVR_DATA_INSTANCE_INFO info = second->get_node_info();
    // Moves the instance from id 1 to 255. Counting on from the highest id would give 256; the gap
    // at 1 is used instead.
    info.instance_id = 255;
    second->set_node_info(info);
    EXPECT_EQ(m_session.create_wendrak_instance("third")->get_node_info().instance_id,
              1); // the lowest free one

    EXPECT_EQ(m_session.create_wendrak_instance("third"), nullptr);
    EXPECT_EQ(m_session.create_wendrak_instance(""), nullptr); // it would be gone after reopening
    EXPECT_THAT(m_messages,
                ElementsAre(HasSubstr("duplicate name \"third\""), HasSubstr("doesn't have name")));
    EXPECT_FALSE(second->set_name("third"));
    EXPECT_FALSE(second->set_name(""));
    // An instance's own name is no duplicate, so setting it again succeeds.
    EXPECT_TRUE(second->set_name(second->get_name()));
    EXPECT_TRUE(second->set_name("my inst-1"));
    std::string identifier;
    // The identifier is the name with the space and the hyphen turned into underscores; the name
    // itself stays as it is.
    EXPECT_STREQ(second->get_name(&identifier), "my inst-1");
    EXPECT_EQ(identifier, "my_inst_1");
    EXPECT_EQ(m_session.find_instance("my inst-1"), second);
    EXPECT_EQ(m_session.find_instance("auto_wendrak_1 (0)"), nullptr);
    EXPECT_EQ(m_session.get_instance_at(-1), nullptr);
    EXPECT_EQ(m_session.get_instance_at(m_session.get_num_instances()), nullptr);
}

TEST_F(SESSION_OBJECTS, instance_from_file) {
    // Of four instances two remain: the one without a name and the second "a" are left out with a
    // message each, and the session still opens. FALSE in capitals is understood, and 2 counts as
    // true.
    const MVR_DATA_SESSION* session = read(
        "<session><instance/><instance name=\"a\" is_expanded=\"FALSE\" is_auto_node=\"2\">"
        "<node_ip_info mfg_id=\"4294967295\" version=\"300\" instance_id=\"257\"/>"
        "<position_info><multi attribute=\"m\" size=\"0\" value=\"\"/><single attribute=\"s\" value=\"1\"/>"
        "</position_info></instance><instance name=\"a\"/><instance name=\"b\"/></session>");
    EXPECT_THAT(m_messages,
                ElementsAre(HasSubstr("\"instance\" doesn't have name"), HasSubstr("duplicate name \"a\"")));
    ASSERT_EQ(session->get_num_instances(), 2);
    const MVR_DATA_INSTANCE* a = session->find_instance("a");
    EXPECT_FALSE(a->is_expanded());
    EXPECT_TRUE(a->is_auto_node());
    EXPECT_EQ(a->get_node_info().mfg_id, 4294967295u);
    // The version and the instance id keep their lowest eight bits: 300 - 256 = 44 and 257 - 256 =
    // 1. The mfg_id has room for the full 32 bits.
    EXPECT_EQ(a->get_node_info().version, 44);
    EXPECT_EQ(a->get_node_info().instance_id, 1);
    EXPECT_FALSE(a->is_incremental_route_available());
    // An empty list counts as missing here, unlike in the global data, where a list of size 0 is
    // found.
    EXPECT_EQ(a->get_position_data("m", nullptr, 0), -1);
    EXPECT_EQ(a->get_position_data("s"), 1);
    // This instance has no node_ip_info at all, so the checks below show the defaults: a current
    // kind of node whose version isn't defined.
    const MVR_DATA_INSTANCE* b = session->find_instance("b");
    EXPECT_STREQ(b->get_entity_name(), "kep_wendrak");
    EXPECT_TRUE(b->is_expanded() && b->is_wendrak_node() && b->is_version_not_defined());
}

TEST_F(SESSION_OBJECTS, version_update_drops_every_checksum) {
    // Used in an ordinary signal set and in the global temporary one, which makes four triggers
    // with a checksum. An update that went through the ordinary objects alone would leave some
    // behind.
    const std::string trigger =
        "<trigger CRC=\"12\" name=\"t\"/><trigger CRC=\"12\" name=\"g\" global_temp=\"1\"/>";
    MVR_DATA_SESSION* session = read(
        "<session><instance name=\"a\"><node_ip_info version=\"3\"/><signal_set name=\"s\"><signal_vec/>" +
        trigger + "</signal_set><signal_set name=\"g\" global_temp=\"1\"><signal_vec/>" + trigger +
        "</signal_set></instance></session>");
    MVR_DATA_INSTANCE* instance = session->find_instance("a");
    EXPECT_TRUE(instance->is_incremental_route_available());
    EXPECT_THAT(save(session), HasSubstr("CRC"));
    // The first call goes from version 3 to 6 and drops the checksums, and with them the
    // incremental route. The second finds nothing to update and returns false.
    EXPECT_TRUE(instance->update_to_current_version());
    EXPECT_FALSE(instance->update_to_current_version());
    EXPECT_FALSE(instance->is_incremental_route_available());
    EXPECT_THAT(save(session), testing::Not(HasSubstr("CRC")));
    EXPECT_THAT(save(session), HasSubstr("version=\"6\""));
}

// Somebody may have changed the file since.
TEST_F(SESSION_OBJECTS, no_checksum_of_a_current_node_is_taken_from_the_file) {
    // Version 6 is the current one. Its checksum is dropped on reading, but another node_id, an
    // older version or no version at all keeps the checksum from the file.
    for (const std::string node : {"version=\"6\"", "version=\"6\" node_id=\"2\"", "version=\"5\"", ""}) {
        const std::string saved = save(read(
            "<session><instance name=\"a\"><node_ip_info " + node + "/><signal_set name=\"s\"><signal_vec/>" +
            "<trigger CRC=\"12\" name=\"t\"/></signal_set></instance></session>"));
        // The left side is true when no checksum was saved, which must hold for the first node and
        // for none of the others.
        EXPECT_EQ(saved.find("CRC") == saved.npos, node == "version=\"6\"") << saved;
    }
}

TEST_F(SESSION_OBJECTS, active_objects) {
    MVR_DATA_INSTANCE* instance = m_session.create_instance("i");
    MVR_DATA_SIGNAL_SET* set = instance->create_signal_set("s", false);
    MVR_DATA_TRIGGER* trigger = set->create_trigger("t", false);
    MVR_DATA_LOG* log = trigger->create_log(nullptr, true);
    // Made after "s", so the checks below can tell the active signal set from the one created
    // last.
    instance->create_signal_set("later", false)->create_trigger("u", false);
    // Creating objects makes none of them active; that takes add_active_branch.
    EXPECT_EQ(m_session.find_active_log(instance), nullptr);
    m_session.reset_active_tree();
    // Adding the log makes its trigger and its signal set active too. The instance then has its
    // branch, and a second one is refused.
    EXPECT_TRUE(m_session.add_active_branch(log));
    EXPECT_FALSE(m_session.add_active_branch(trigger)); // the first one stays
    const std::string text = save(&m_session);
    // The global temporary log was created without a name, so a fixed word stands for it in the
    // file. Reading has to turn that word back into the log.
    EXPECT_THAT(
        text,
        HasSubstr("<display_branch instance=\"i\" log=\"USE_GLOBAL_TEMP\" signal_set=\"s\" trigger=\"t\"/>"));

    MVR_DATA_SESSION* copy = read(text);
    const MVR_DATA_INSTANCE* copied = copy->find_instance("i");
    ASSERT_NE(copy->find_active_log(copied), nullptr);
    EXPECT_TRUE(copy->find_active_log(copied)->is_global_temp());
    EXPECT_STREQ(copied->get_last_signal_set()->get_name(), "s");

    // The active set is preferred to "later", which was created after it.
    EXPECT_EQ(instance->get_last_signal_set(), set);
    // Removing goes from the log upwards, and each step takes just its own level out of the
    // branch: without the log, the trigger is still the active one. Once the set is gone, "later"
    // takes its place.
    log->remove();
    EXPECT_EQ(m_session.find_active_log(instance), nullptr);
    EXPECT_EQ(m_session.find_active_trigger(instance), trigger);
    trigger->remove();
    EXPECT_EQ(m_session.find_active_trigger(instance), nullptr);
    set->remove();
    EXPECT_STREQ(instance->get_last_signal_set()->get_name(), "later");
    instance->remove();
    EXPECT_EQ(m_session.get_num_instances(), 0);
    EXPECT_THAT(save(&m_session), testing::Not(HasSubstr("<instance")));
}

TEST_F(SESSION_OBJECTS, held_objects_outlive_their_removal) {
    MVR_DATA_SESSION* session = m_manager->create_session("held.wdk");
    MVR_DATA_INSTANCE* instance = session->create_instance("i");
    MVR_DATA_TRIGGER* trigger = instance->create_signal_set("s", false)->create_trigger("t", false);
    MVR_DATA_LOG* log = trigger->create_log("l", false);
    // The hold has to come before the removal, as it is what keeps the log alive while its
    // instance is removed and its session closed.
    log->hold();
    log->remove();
    EXPECT_EQ(trigger->get_num_logs(), 0);
    instance->remove();
    EXPECT_TRUE(m_manager->close_session("held.wdk*"));
    EXPECT_FALSE(m_manager->is_session_opened("held.wdk*"));
    log->start_acquisition(); // what a worker still does
    EXPECT_TRUE(log->end_acquisition());
    // A held log keeps its way up as well: the trigger and the signal set can still be reached,
    // though the instance they were in has been removed.
    EXPECT_STREQ(log->get_trigger()->get_signal_set()->get_name(), "s");
    // Ends the hold from above; the pointer must not be used after this.
    log->release();
}
