#include "tx_session_fixture.h"

#include <functional>
#include <zyl_cfg_ini.h>

namespace {

class TX_SESSION : public TX_SESSION_FIXTURE {
protected:
    void simulate_acquisition(int row = 0) {
        MVR_DATA_LOG* log = tx->create_new_log(row);
        ASSERT_TRUE(log);
        log->simulate_run();
        tx->set_active_log(row, log);
    }
};

TEST_F(TX_SESSION, a_new_path_is_a_new_session) {
    EXPECT_EQ(tx->get_num_instances(), 1);
    EXPECT_TRUE(tx->is_modified());
    EXPECT_TRUE(tx->is_using_gen2_code_base());
    EXPECT_FALSE(std::filesystem::exists(path));
    save_and_reopen();
    EXPECT_FALSE(tx->is_modified());
    EXPECT_EQ(tx->get_num_instances(), 1);
}

TEST_F(TX_SESSION, closing_a_session_leaves_another_of_the_same_file_open) {
    save_and_reopen();
    MVR_TX_SESSION other(new TEST_TREE_OBJECT);
    ASSERT_TRUE(other.create_session("other.wdk"));
    EXPECT_TRUE(other.save_session(path.c_str())); // over the file that is open here
    EXPECT_TRUE(other.close_session());
    instance().rename("still here");
    save_and_reopen();
    EXPECT_STREQ(instance().get_name(false), "still here");
}

TEST_F(TX_SESSION, a_damaged_file_is_no_new_session) {
    close();
    std::ofstream(path) << "<session><instance";
    tx = std::make_unique<MVR_TX_SESSION>(new TEST_TREE_OBJECT);
    EXPECT_FALSE(tx->open_session(path.c_str()));
    EXPECT_EQ(tx->get_data_session(), nullptr);
    EXPECT_FALSE(tx->close_session());
    EXPECT_FALSE(tx->save_session(path.c_str()));
    std::stringstream text;
    text << std::ifstream(path).rdbuf();
    EXPECT_EQ(text.str(), "<session><instance");
}

TEST_F(TX_SESSION, a_power_up_instance_takes_two_rows) {
    ASSERT_EQ(tx->create_wendrak_instance("second"), 1);
    ASSERT_EQ(tx->create_wendrak_instance("third"), 2);
    edit(1, [&] { EXPECT_TRUE(tx->set_power_up_trigger_mode(1, true)); });
    edit(1, [&] { EXPECT_FALSE(tx->set_power_up_trigger_mode(1, true)); });
    EXPECT_EQ(tx->get_num_instances(), 4);
    const int instances[] = {0, 1, 1, 2};
    for (int row = 0; row < 4; ++row) {
        EXPECT_EQ(tx->get_instance_at(row, false), tx->get_instance_at(instances[row], true)) << row;
        EXPECT_EQ(tx->is_power_up_view(row), row == 2);
        EXPECT_EQ(tx->is_power_up_trigger(row), row == 1 || row == 2);
    }
    EXPECT_EQ(tx->find_instance_index("third"), 3);
    EXPECT_EQ(tx->find_instance_index("THIRD"), -1);
    EXPECT_EQ(tx->find_instance_index(nullptr), -1);
    EXPECT_EQ(tx->get_trigger_at(3, true), nullptr);
    EXPECT_EQ(tx->get_trigger_at(4, false), nullptr);
    EXPECT_EQ(tx->get_trigger_at(-1, false), nullptr);
    EXPECT_EQ(tx->get_instance_estimated_lcell_count_at(2, DEV_FAMILY_ENUM(58)), 0u);
    EXPECT_FALSE(tx->duplicate_trigger_to_other(0));

    instance(1).undo();
    EXPECT_EQ(tx->get_num_instances(), 3);
    EXPECT_STREQ(instance(0).get_name(true), "Power-Up");
}

TEST_F(TX_SESSION, only_a_successful_save_clears_the_modified_state) {
    add_nodes({"a", "b"});
    save_and_reopen();
    edit([&] { trigger().set_trigger_position(MVR_PTYPE_CENTER); });
    EXPECT_TRUE(tx->is_modified());
    EXPECT_TRUE(tx->commit_session());
    EXPECT_TRUE(tx->is_modified()) << "committed, but not in the file";
    EXPECT_FALSE(tx->save_session((folder / "missing" / "session.wdk").c_str()));
    EXPECT_TRUE(tx->is_modified());
    EXPECT_TRUE(tx->save_session(path.c_str()));
    EXPECT_FALSE(tx->is_modified());
    instance().undo();
    EXPECT_TRUE(tx->is_modified()) << "the file holds another position";
    save_and_reopen();
    EXPECT_EQ(trigger().get_trigger_position(), MVR_PTYPE_PRE);
}

TEST_F(TX_SESSION, what_is_only_looked_at_is_no_modification) {
    add_nodes({"a"});
    for (const bool is_logging : {true, false}) {
        SCOPED_TRACE(is_logging);
        tx->set_gui_logging(is_logging);
        ASSERT_TRUE(tx->save_session(path.c_str()));
        MVR_DATA_LOG* log = tx->create_new_log(0);
        EXPECT_FALSE(tx->is_modified()) << "nothing has arrived yet";
        EXPECT_TRUE(log->start_acquisition());
        log->simulate_run();
        EXPECT_TRUE(log->end_acquisition());
        EXPECT_TRUE(tx->set_active_log(0, log));
        log->end_post_acq_processing();
        tx->end_run(0);
        EXPECT_TRUE(tx->is_modified());

        const std::string set_name = log->get_signal_set()->get_name();
        const std::string trigger_name = log->get_trigger()->get_name();
        const auto look = [&, log_name = std::string(log->get_name())] {
            return tx->set_active(0, set_name.c_str(), trigger_name.c_str(), log_name.c_str());
        };
        const std::function<void()> edits[] = {
            [&] { trigger().set_trigger_condition(0, 0, is_logging ? MVR_CTYPE_HIGH : MVR_CTYPE_LOW); },
            [&] { signal_set().set_sample_depth(is_logging ? 1024 : 2048); }, // for the next compilation
        };
        for (const auto& change : edits) {
            edit(change);
            ASSERT_TRUE(tx->save_session(path.c_str()));
            EXPECT_STRNE(trigger().get_name(), trigger_name.c_str());
            EXPECT_TRUE(look());
            EXPECT_STREQ(trigger().get_name(), trigger_name.c_str());
            // A temporary capture becomes one that stays.
            EXPECT_EQ(tx->is_modified(), &change != edits || !is_logging);
        }
    }
}

TEST_F(TX_SESSION, signals_of_the_storage_qualifier_alone_come_and_go) {
    add_nodes({"a", "s"});
    edit([&] {
        trigger().delete_node(0, 0);
        trigger().set_node_capture_type(0, MVR_WTYPE_NONE);
        trigger().set_storage_qualifier_level_type(0, MVR_LTYPE_BASIC_OR);
        signal_set().set_sample_depth(1024);
    });
    save_and_reopen();
    EXPECT_EQ(rows(trigger()), "s");
    EXPECT_TRUE(trigger().is_storage_qualifier_type(0));
    EXPECT_EQ(signal_set().get_sample_depth(), 1024);

    add_nodes({"a"});
    ASSERT_TRUE(tx->save_session(path.c_str()));
    edit([&] { trigger().delete_node("s"); });
    edit([&] { trigger().set_node_storage_qualifier_type(0, false); });
    save_and_reopen();
    EXPECT_EQ(rows(trigger()), "a");
    EXPECT_EQ(trigger().get_storage_qualifier_level_type(0), MVR_LTYPE_BASIC_OR);
}

TEST_F(TX_SESSION, settings_mark_the_session_only_when_they_change) {
    save_and_reopen();
    tx->set_global_data("zoom", 3);
    EXPECT_EQ(tx->get_global_data("zoom"), 3);
    const int values[] = {4, 5};
    instance().set_position_data("bars", values, 2);
    int read[2] = {};
    EXPECT_EQ(instance().get_position_data("bars", read, 2), 2);
    EXPECT_EQ(read[1], 5);
    tx->set_jtag_chain_name(nullptr);
    EXPECT_FALSE(tx->is_modified());
    tx->set_jtag_chain_name("cable");
    EXPECT_TRUE(tx->is_modified());
    save_and_reopen();
    EXPECT_STREQ(tx->get_jtag_chain_name(), "cable");
    tx->set_jtag_chain_name("cable");
    EXPECT_FALSE(tx->is_modified());
    tx->set_jtag_chain_name(nullptr);
    save_and_reopen();
    EXPECT_EQ(tx->get_jtag_chain_name(), nullptr);
}

TEST_F(TX_SESSION, without_kept_logs_one_log_is_shown_and_overwritten) {
    tx->set_gui_logging(false);
    add_nodes({"a"});
    MVR_DATA_LOG* log = tx->create_new_log(0);
    ASSERT_TRUE(log);
    EXPECT_TRUE(log->is_global_temp());
    EXPECT_EQ(tx->get_log_at(0, false), log);
    log->simulate_run();

    EXPECT_TRUE(tx->save_to_log(0));
    ASSERT_TRUE(tx->get_log_at(0, false));
    EXPECT_FALSE(tx->get_log_at(0, false)->is_global_temp()) << "kept now";
    EXPECT_FALSE(tx->is_gui_logging_enabled());
    EXPECT_TRUE(tx->set_active_log(0, log)) << "the report of its samples may come late";
    EXPECT_TRUE(tx->get_log_at(0, false)->has_samples());

    tx->remove_current_log(0);
    EXPECT_EQ(tx->get_log_at(0, false), nullptr);
    EXPECT_TRUE(instance().is_setup_tab_selected());
}

// The device may have been stopped since the last run.
TEST_F(TX_SESSION, samples_that_are_read_leave_the_former_ones_their_name) {
    tx->set_gui_logging(false);
    add_nodes({"a"});
    const auto read = [&](const char16_t* samples, int trigger_position) {
        MVR_DATA_LOG* log = tx->read_log(0, [&](MVR_DATA_LOG* target) {
            return target->start_acquisition() &&
                   target->translate_bit_stream(samples, 2, trigger_position, false) &&
                   target->end_acquisition();
        });
        ASSERT_TRUE(log);
        tx->set_active_log(0, log);
        log->end_post_acq_processing(log->get_acquisition());
    };
    const struct {
        const char16_t* samples;
        std::function<void()> then;
    } cases[] = {{u"01", [] {}}, {u"10", [&] { read(u"10", 0); }}, {u"11", [&] { save_and_reopen(); }}};
    for (const auto& [samples, then] : cases) {
        read(samples, 0);
        const std::string name = tx->get_log_at(0, false)->get_name();
        then();
        EXPECT_EQ(tx->get_log_at(0, false)->get_name(), name);
        read(u"00", -1);
        EXPECT_NE(tx->get_log_at(0, false)->get_name(), name);
        ASSERT_TRUE(tx->set_active(0, signal_set().get_name(), trigger().get_name(), name.c_str()));
        const MVR_DATA_LOG& shown = *tx->get_log_at(0, false);
        EXPECT_EQ(shown.get_bit(0, 0), samples[0] == u'1');
        EXPECT_EQ(shown.get_bit(0, 1), samples[1] == u'1');
    }
}

TEST_F(TX_SESSION, an_acquisition_outlives_the_switch_to_kept_logs) {
    add_nodes({"a"});
    for (const bool is_saved_to_log : {false, true}) {
        tx->set_gui_logging(false);
        simulate_acquisition();
        const int depth = tx->get_log_at(0, false)->get_data_sample_depth();
        ASSERT_GT(depth, 0);
        tx->set_gui_logging(true);
        EXPECT_TRUE(is_saved_to_log ? tx->save_to_log(0) : tx->commit_session());
        ASSERT_TRUE(tx->get_log_at(0, false));
        EXPECT_FALSE(tx->get_log_at(0, false)->is_global_temp());
        save_and_reopen();
        ASSERT_TRUE(tx->get_log_at(0, false));
        EXPECT_EQ(tx->get_log_at(0, false)->get_data_sample_depth(), depth);
    }
}

TEST_F(TX_SESSION, the_shown_log_goes_with_what_owns_it) {
    tx->set_gui_logging(false);
    add_nodes({"a"});
    tx->create_new_log(0)->simulate_run();
    edit([&] { trigger().delete_node(0, 0); });
    EXPECT_TRUE(tx->save_session(path.c_str()));
    EXPECT_EQ(tx->get_log_at(0, false), nullptr);

    // The same when another trigger than the shown one is removed with its log.
    tx->set_gui_logging(true);
    add_nodes({"b"});
    simulate_acquisition();
    const std::string set_name = tx->get_log_at(0, false)->get_signal_set()->get_name();
    const std::string trigger_name = tx->get_log_at(0, false)->get_trigger()->get_name();
    MVR_DATA_LOG* log = tx->get_log_at(0, false);
    edit([&] { trigger().set_trigger_level(2); });
    tx->commit_session();
    ASSERT_STRNE(trigger().get_name(), trigger_name.c_str());
    tx->set_active_log(0, log);
    EXPECT_TRUE(tx->remove(0, set_name.c_str(), trigger_name.c_str(), nullptr));
    EXPECT_EQ(tx->get_log_at(0, false), nullptr);
    EXPECT_TRUE(tx->save_session(path.c_str()));
}

// As an acquisition does that fails, on its own thread.
TEST_F(TX_SESSION, the_shown_log_may_be_removed_by_others) {
    add_nodes({"a"});
    for (const bool is_committed : {false, true}) {
        simulate_acquisition();
        tx->get_log_at(0, false)->remove();
        EXPECT_EQ(tx->get_log_at(0, false), nullptr);
        if (is_committed)
            EXPECT_TRUE(tx->commit_session());
        else
            tx->remove_current_log(0);
        EXPECT_TRUE(instance().is_setup_tab_selected());
    }
    EXPECT_TRUE(tx->save_session(path.c_str()));
}

// A worker may still write into a log when an edit makes its trigger go.
TEST_F(TX_SESSION, removed_logs_stay_with_those_who_hold_them) {
    for (const bool is_logging : {false, true}) {
        tx->set_gui_logging(is_logging);
        add_nodes({"a"});
        MVR_DATA_LOG* log = tx->create_new_log(0);
        ASSERT_TRUE(log);
        log->hold();
        if (is_logging) {
            const std::string set_name = log->get_signal_set()->get_name();
            EXPECT_TRUE(tx->remove(0, set_name.c_str(), log->get_trigger()->get_name(), nullptr));
        } else {
            edit([&] { trigger().delete_node(0, 0); });
        }
        EXPECT_TRUE(tx->save_session(path.c_str()));
        EXPECT_EQ(tx->get_log_at(0, false), nullptr);
        log->simulate_run();
        EXPECT_FALSE(tx->set_active_log(0, log));
        log->release();
    }
}

TEST_F(TX_SESSION, samples_stay_with_their_signals) {
    const auto get_samples = [&](int row) {
        MVR_DATA_LOG* log = tx->get_log_at(0, false);
        std::vector<bool> samples;
        for (int i = 0; log && i < log->get_data_sample_depth(); ++i)
            samples.push_back(log->get_bit(signal_set().get_data_wire_index(row), i));
        return samples;
    };
    add_nodes({"a", "b"});
    for (const bool is_kept_by_hand : {false, true}) {
        tx->set_gui_logging(!is_kept_by_hand);
        simulate_acquisition();
        const std::vector<bool> samples[] = {get_samples(0), get_samples(1)};
        ASSERT_FALSE(samples[0].empty());
        tx->set_gui_logging(false);
        edit([&] { trigger().delete_node(0, 0); });
        EXPECT_TRUE(is_kept_by_hand ? tx->save_to_log(0) : tx->commit_session());
        EXPECT_EQ(get_samples(0), samples[1]);
        instance().undo();
        EXPECT_EQ(get_samples(0), samples[0]);
        EXPECT_EQ(get_samples(1), samples[1]);
    }

    // Committing new signals while an acquisition runs.
    tx->set_gui_logging(true);
    MVR_DATA_LOG* log = tx->create_new_log(0);
    edit([&] { trigger().delete_node(0, 0); });
    EXPECT_TRUE(tx->commit_session());
    log->simulate_run();
    EXPECT_TRUE(tx->set_active_log(0, log));
    EXPECT_EQ(signal_set().get_data_wire_index(0), 1);
}

TEST_F(TX_SESSION, shown_objects_are_chosen_and_removed_by_name) {
    add_nodes({"a"});
    simulate_acquisition();
    MVR_DATA_LOG* log = tx->get_log_at(0, false);
    const std::string set_name = log->get_signal_set()->get_name();
    const std::string trigger_name = log->get_trigger()->get_name();
    const std::string log_name = log->get_name();

    EXPECT_TRUE(tx->set_active(0, set_name.c_str(), nullptr, nullptr));
    EXPECT_EQ(rows(trigger()), "a") << "from the signal set";
    EXPECT_EQ(trigger().get_data_trigger(), nullptr);
    EXPECT_TRUE(instance().is_setup_tab_selected());
    EXPECT_TRUE(tx->set_active(0, set_name.c_str(), trigger_name.c_str(), log_name.c_str()));
    EXPECT_EQ(tx->get_log_at(0, false), log);
    EXPECT_FALSE(instance().is_setup_tab_selected());

    EXPECT_FALSE(tx->remove(0, set_name.c_str(), "unknown", nullptr));
    edit([&] { trigger().set_trigger_level(2); });
    EXPECT_TRUE(tx->remove(0, set_name.c_str(), trigger_name.c_str(), nullptr));
    EXPECT_EQ(rows(trigger()), "a");
    EXPECT_EQ(tx->get_log_at(0, false), nullptr);
    EXPECT_TRUE(instance().is_setup_tab_selected());
    EXPECT_FALSE(instance().is_undo_available()) << "its levels are gone";
    EXPECT_TRUE(tx->remove(0, set_name.c_str(), nullptr, nullptr));
    EXPECT_EQ(rows(trigger()), "");
    EXPECT_TRUE(tx->remove(0, nullptr, nullptr, nullptr));
    EXPECT_EQ(tx->get_num_instances(), 0);
}

TEST_F(TX_SESSION, who_opens_another_capture_keeps_the_shown_one_without_its_signals_too) {
    add_nodes({"a"});
    tx->set_gui_logging(true);
    simulate_acquisition();
    MVR_DATA_LOG* log = tx->get_log_at(0, false);
    tx->set_gui_logging(false);
    simulate_acquisition();
    ASSERT_NE(tx->get_log_at(0, false), log);
    add_nodes({"b"});
    edit([&] { trigger().delete_node("a"); });
    MVR_DATA_TRIGGER& data_trigger = *log->get_trigger();
    EXPECT_TRUE(
        tx->set_active(0, log->get_signal_set()->get_name(), data_trigger.get_name(), log->get_name()));
    EXPECT_EQ(tx->get_log_at(0, false), log);
    EXPECT_EQ(data_trigger.get_num_logs(), 2);
}

TEST_F(TX_SESSION, given_names_go_over_to_what_replaces_their_owner) {
    add_nodes({"a"});
    tx->commit_session();
    trigger().get_data_trigger()->get_signal_set()->set_name("my signals");
    trigger().get_data_trigger()->set_name("my trigger");
    const std::function<void()> edits[] = {
        [&] { trigger().set_trigger_condition(0, 0, MVR_CTYPE_HIGH); },
        [&] { signal_set().set_sample_depth(1024); },
    };
    for (const auto& change : edits) {
        edit(change);
        save_and_reopen();
        EXPECT_STREQ(signal_set().get_name(), "my signals");
        EXPECT_STREQ(trigger().get_name(), "my trigger");
    }
}

TEST_F(TX_SESSION, after_the_shown_signals_the_last_others_are_shown) {
    add_nodes({"a"});
    simulate_acquisition();
    add_nodes({"b"});
    simulate_acquisition();
    EXPECT_TRUE(tx->remove(0, text(signal_set().get_name()).c_str(), nullptr, nullptr));
    EXPECT_EQ(rows(trigger()), "a");
    EXPECT_TRUE(tx->get_log_at(0, false));
    save_and_reopen();
    EXPECT_EQ(rows(trigger()), "a");
    EXPECT_TRUE(tx->get_log_at(0, false));
}

// Older programs kept what "Data Log" off lets go in a temporary signal set.
TEST_F(TX_SESSION, an_older_temporary_signal_set_is_adopted) {
    for (const bool is_logging : {false, true}) {
        close();
        std::filesystem::remove(path);
        open();
        add_nodes({"a"});
        tx->set_gui_logging(is_logging);
        tx->commit_session();
        // The same signals again, as its trigger has them.
        MVR_DATA_INSTANCE* data_instance = instance().get_data_instance();
        MVR_DATA_SIGNAL_SET* old_set = data_instance->create_signal_set(signal_set().get_name(), true);
        old_set->append(
            old_set->create_wire("a", MVR_WTYPE_BOTH, MVR_MTYPE_CLASSIC_TAP, true, nullptr, false), true);
        MVR_DATA_TRIGGER* old_trigger = old_set->create_trigger(trigger().get_name(), true);
        old_trigger->append_new_level(true);
        old_trigger->create_log(nullptr, true)->simulate_run();
        ASSERT_TRUE(tx->get_data_session()->save_as(path.c_str(), true, false));
        close();
        open();
        EXPECT_EQ(tx->get_log_at(0, false) != nullptr, !is_logging);

        save_and_reopen();
        EXPECT_EQ(tx->get_log_at(0, false) != nullptr, !is_logging);
        data_instance = instance().get_data_instance();
        EXPECT_EQ(data_instance->get_global_signal_set(), nullptr);
        ASSERT_EQ(data_instance->get_num_signal_sets(), 2);
        const MVR_DATA_TRIGGER* adopted = data_instance->get_signal_set_at(1)->get_trigger_at(0);
        EXPECT_TRUE(adopted->has_logs());
        EXPECT_FALSE(adopted->is_global_temp());
    }
}

class LINKED_INSTANCES : public TX_SESSION_FIXTURE {
protected:
    LINKED_INSTANCES() {
        instance(0).rename("a");
        tx->create_wendrak_instance("b");
        tx->create_wendrak_instance("c");
        add_nodes({"x"}, 0);
        add_nodes({"y"}, 1);
        // b listens to a.
        edit(1, [&] {
            trigger(1).get_trigger_in()->set_source_selected(MVR_TRIG_IO_TYPE_INSTANCE);
            trigger(1).get_trigger_in()->set_instance_name("a");
            trigger(1).get_trigger_in()->set_enabled(true);
        });
    }
};

TEST_F(LINKED_INSTANCES, targets_are_the_other_instances) {
    std::vector<const char*> targets;
    tx->get_all_available_trigger_out_target_at(1, &targets);
    ASSERT_EQ(targets.size(), 2u);
    EXPECT_STREQ(targets[0], "a|trigger_in");
    EXPECT_STREQ(targets[1], "c|trigger_in");
}

TEST_F(LINKED_INSTANCES, undo_takes_back_both_sides) {
    EXPECT_STREQ(trigger(0).get_trigger_out()->get_instance_name(), "b");
    EXPECT_TRUE(instance(0).is_modified());
    ASSERT_TRUE(tx->save_session(path.c_str()));
    instance(1).undo();
    EXPECT_STREQ(trigger(0).get_trigger_out()->get_instance_name(), "");
    EXPECT_TRUE(instance(0).is_modified()) << "its saved side still has the link";
}

TEST_F(LINKED_INSTANCES, links_follow_a_new_name) {
    EXPECT_FALSE(instance(0).rename("c")) << "taken";
    EXPECT_TRUE(instance(0).rename("new"));
    EXPECT_STREQ(trigger(1).get_trigger_in()->get_instance_name(), "new");
    EXPECT_TRUE(instance(1).rename("listener"));
    EXPECT_STREQ(trigger(0).get_trigger_out()->get_instance_name(), "listener");
    save_and_reopen();
    EXPECT_STREQ(trigger(1).get_trigger_in()->get_instance_name(), "new");
}

TEST_F(LINKED_INSTANCES, nothing_leads_back_to_a_removed_instance) {
    EXPECT_TRUE(tx->remove_wendrak_instance(0));
    EXPECT_EQ(tx->get_num_instances(), 2);
    EXPECT_STREQ(instance(0).get_name(false), "b");
    EXPECT_STREQ(trigger(0).get_trigger_in()->get_instance_name(), "");
    while (instance(0).undo()) {
    }
    EXPECT_TRUE(tx->save_session(path.c_str()));
}

TEST_F(TX_SESSION, cost_and_memory) {
    const auto family = DEV_FAMILY_ENUM(58);
    EXPECT_EQ(tx->get_instance_estimated_lcell_count_at(0, family), 0u);
    add_nodes({"0", "1", "2", "3", "4", "5", "6", "7"});
    EXPECT_EQ(tx->get_instance_estimated_lcell_count_at(0, family), 367u + 27 + 101);
    edit([&] { signal_set().set_sample_depth(64); });
    EXPECT_EQ(tx->get_instance_estimated_lcell_count_at(0, family), 344u + 27 + 101);
    edit([&] {
        signal_set().set_sample_depth(1024);
        signal_set().set_reserved_data_node_size(16);
        trigger().set_storage_qualifier_mode(MVR_SQTYPE_CONDITIONAL);
    });
    EXPECT_EQ(tx->get_instance_ram_bits_usage_at(0), 1024u * 17);
    EXPECT_EQ(tx->get_instance_ram_bits_usage_at(1), 0u);
    EXPECT_EQ(tx->get_instance_ram_type_at(1), 4);
}

TEST_F(TX_SESSION, compilation_is_asked_of_the_editors) {
    bool is_full = true;
    bool is_trevalin = true;
    add_nodes({"a"});
    tx->check_instance_compilation_type_at(0, &is_full, &is_trevalin);
    EXPECT_TRUE(is_full);
    ASSERT_TRUE(tx->save_session(path.c_str()));
    edit([&] { trigger().set_node_signal_inverted(0, true); });
    tx->check_instance_compilation_type_at(0, &is_full, &is_trevalin);
    EXPECT_FALSE(is_full || is_trevalin);
    tx->check_instance_compilation_type_at(7, &is_full, &is_trevalin);
    EXPECT_FALSE(is_full || is_trevalin);
}

class RECORDED_SESSION : public TX_SESSION {
protected:
    RECORDED_SESSION() {
        close();
        std::filesystem::create_directory(records);
        cfg_set_value("wdk_tx_record", "on");
        cfg_set_value("wdk_tx_record_root_path", records.c_str());
    }
    ~RECORDED_SESSION() override {
        cfg_set_value("wdk_tx_record", "");
        cfg_set_value("wdk_tx_record_root_path", "");
    }

    // What the session that was closed last has left, with short names for the paths.
    std::string take_log() {
        std::string log;
        std::string name;
        for (const auto& file : std::filesystem::directory_iterator(records))
            if (file.path().extension() == ".log") {
                std::stringstream text;
                text << std::ifstream(file.path()).rdbuf();
                log = text.str();
                name = file.path().stem();
            }
        for (const auto& [long_name, short_name] : {std::pair(name, "LOG"), std::pair(path, "FILE")})
            for (std::size_t at; (at = log.find(long_name)) != std::string::npos;)
                log.replace(at, long_name.size(), short_name);
        EXPECT_TRUE(std::filesystem::exists(records / (name + "_0.wdk")));
        std::filesystem::remove_all(records);
        std::filesystem::create_directory(records);
        return log.substr(log.find("\n\n") + 2);
    }

    const std::filesystem::path records = folder / "records";
};

TEST_F(RECORDED_SESSION, writes_a_line_for_each_call) {
    open();
    EXPECT_EQ(tx->create_wendrak_instance("b"), 1);
    add_nodes({"n"}, 1);
    instance(1).undo();
    instance(1).redo();
    instance(1).rename("it");
    instance(1).set_max_undo_steps(9);
    const int bars[] = {4, -5};
    instance(1).set_position_data("bars", bars, 2);
    tx->set_global_data("zoom", 3);
    tx->set_jtag_chain_name("cable");
    tx->set_sof_file_name(nullptr);
    tx->set_gui_logging(false);
    MVR_DATA_LOG* log = tx->create_new_log(1);
    const std::string log_names = " '" + text(log->get_signal_set()->get_name()) + "' '" +
                                  text(log->get_trigger()->get_name()) + "' '" + text(log->get_name()) + "'";
    tx->set_active_log(1, log);
    tx->remove_current_log(1);
    tx->set_active(0, nullptr, "t", nullptr);
    EXPECT_TRUE(tx->save_session(path.c_str()));
    EXPECT_TRUE(tx->save_session(nullptr));
    EXPECT_TRUE(tx->remove(0, nullptr, nullptr, nullptr));
    instance(0).set_setup_tab_selected(true);
    tx->set_log_change_flag();
    EXPECT_TRUE(tx->commit_session());
    close();
    EXPECT_EQ(take_log(), R"(create_session 'FILE'
create_wendrak_instance 'b'
instance 1 begin_action
instance 1 end_action
instance 1 undo
instance 1 redo
instance 1 rename 'it'
instance 1 set_max_undo_steps 9
instance 1 set_position_data 'bars' '4,-5'
set_global_data 'zoom' 3
set_jtag_chain_name 'cable'
set_sof_file_name NULL
set_gui_logging false
create_new_log 1
set_active_log 1)" + log_names +
                              R"(
remove_current_log 1
set_active 0 NULL 't' NULL
// save_session 'FILE'
save_session 'LOG_0.wdk'

// Check point 1 saved.

// save_session ''
save_session 'LOG_1.wdk'

// Check point 2 saved.

remove 0 NULL NULL NULL
instance 0 set_setup_tab_selected true
set_undoable_modified_flag
commit_session
close_session
)");
}

// Refused calls and all.
TEST_F(RECORDED_SESSION, writes_the_edits_of_the_first_generation) {
    generation = 1;
    open();
    add_nodes({"a", "b"});
    edit([&] {
        trigger().append_node("a", MVR_STYPE_REGISTER, MVR_MTYPE_CLASSIC_TAP, false);
        trigger().group_node(0, 1, nullptr);
        trigger().link_group_node(0, MVR_LINK_ALL);
        signal_set().set_node_alias(1, nullptr);
        signal_set().set_node_group_display_type(0, MVR_GTYPE_BIN);
        trigger().set_trigger_condition(9, 0, MVR_CTYPE_RISING_EDGE);
        trigger().set_trigger_level_type(0, MVR_LTYPE_ADVANCED);
        signal_set().set_clock_source("clk", true);
        trigger().duplicate_trigger_to_other(false);
    });
    EXPECT_TRUE(tx->save_session(path.c_str()));
    tx->disable_script_recording();
    close();
    EXPECT_EQ(take_log(), R"(create_session 'FILE'
instance 0 begin_action
instance 0 setup_tab append_node 'a' 'register' 'classic'
instance 0 setup_tab append_node 'b' 'register' 'classic'
instance 0 end_action
instance 0 begin_action
instance 0 setup_tab append_node 'a' 'register' 'classic'
instance 0 setup_tab group_node 0 1
instance 0 setup_tab link_group_node 0 'all'
instance 0 data_tab set_node_alias 1 NULL
instance 0 data_tab set_node_group_display_type 0 'bin'
instance 0 setup_tab set_trigger_condition 9 0 'rising edge'
instance 0 setup_tab set_trigger_level_basic_condition 0 2
instance 0 data_tab set_clock_source 'clk'
instance 0 setup_tab duplicate_trigger_to_other false
instance 0 end_action
// save_session 'FILE'
save_session 'LOG_0.wdk'

// Check point 1 saved.

)");
}

TEST_F(RECORDED_SESSION, starts_from_a_copy_of_the_file) {
    cfg_set_value("wdk_tx_record", "");
    open();
    add_nodes({"n"});
    ASSERT_TRUE(tx->save_session(path.c_str()));
    close();
    cfg_set_value("wdk_tx_record", "on");
    open();
    edit([&] { trigger().set_trigger_position(MVR_PTYPE_POST); });
    EXPECT_TRUE(tx->save_session(path.c_str()));
    tx->disable_script_recording();
    close();
    EXPECT_EQ(take_log(), R"(// open_session 'FILE'
open_session 'LOG_init.wdk'

// Check point 0 saved.

instance 0 begin_action
instance 0 end_action
// save_session 'FILE'
save_session 'LOG_0.wdk'

// Check point 1 saved.

)");
}

} // namespace
