// A session from its creation to its reopening, through the public headers alone.

#include "mvr_tx_instance.h"
#include "mvr_tx_plugin_mnemonics_info.h"
#include "mvr_tx_session.h"
#include "mvr_tx_signal_set.h"
#include "mvr_tx_trigger.h"
#include "mvr_tx_trigger_in_out.h"
#include "test_tree_object.h"

#include <filesystem>
#include <functional>
#include <gtest/gtest.h>
#include <sstream>
#include <string>
#include <vector>

namespace {

std::string text(const char* value) {
    return value ? value : "-";
}

class EDITING : public testing::Test {
protected:
    EDITING() {
        std::filesystem::remove(path);
        session = open();
    }
    ~EDITING() override {
        if (session) session->close_session();
        std::filesystem::remove(path);
    }

    std::unique_ptr<MVR_TX_SESSION> open() {
        auto opened = std::make_unique<MVR_TX_SESSION>(new TEST_TREE_OBJECT);
        EXPECT_TRUE(opened->open_session(path.c_str()));
        return opened;
    }
    void save() {
        EXPECT_TRUE(session->save_session(path.c_str()));
        EXPECT_FALSE(session->is_modified());
    }
    void reopen() {
        session->close_session();
        session = open();
        EXPECT_FALSE(session->is_modified());
    }

    MVR_TX_INSTANCE& instance(int row = 0) { return *session->get_instance_at(row, false); }
    MVR_TX_SIGNAL_SET& signal_set(int row = 0) { return *session->get_signal_set_at(row, false); }
    MVR_TX_TRIGGER& trigger(int row = 0) { return *session->get_trigger_at(row, false); }

    void edit(const std::function<void()>& change, int row = 0) {
        instance(row).begin_action();
        change();
        instance(row).end_action();
    }
    void add(const std::vector<std::string>& names, MVR_DATA_WIRE_TAP_MODE mode = MVR_MTYPE_CLASSIC_TAP) {
        edit([&] {
            for (const std::string& name : names)
                EXPECT_TRUE(trigger().append_node(name.c_str(), MVR_STYPE_REGISTER, mode, false)) << name;
        });
    }
    int row_of(const std::string& name) { return row_of(trigger(), name); }
    static int row_of(MVR_TX_SIGNAL_NODES& nodes, const std::string& name) {
        for (int row = 0; row < nodes.get_node_count(); ++row)
            if (name == text(nodes.get_node_name(row))) return row;
        return -1;
    }

    // Rows as text: members in parentheses after their group.
    static std::string rows(MVR_TX_SIGNAL_NODES& nodes) {
        std::string result;
        for (int row = 0; row < nodes.get_node_count(); ++row) {
            const MVR_DATA_NODE_DISPLAY_TYPE type = nodes.get_node_display_type(row);
            const bool is_member =
                type == MVR_DTYPE_GROUP_MEMBER_NODE || type == MVR_DTYPE_LAST_GROUP_MEMBER_NODE;
            const bool is_first = is_member && result.back() == '(';
            if (!result.empty() && !is_first) result += ' ';
            result += text(nodes.get_node_name(row));
            if (type == MVR_DTYPE_COLLAPSE_GROUP_NODE || type == MVR_DTYPE_EXPAND_GROUP_NODE) result += '(';
            if (type == MVR_DTYPE_LAST_GROUP_MEMBER_NODE) result += ')';
        }
        return result;
    }
    std::string rows() { return rows(trigger()); }

    // Everything that an instance shows.
    std::string describe(int row = 0) {
        std::ostringstream out;
        for (MVR_TX_SIGNAL_NODES* nodes : {static_cast<MVR_TX_SIGNAL_NODES*>(&trigger(row)),
                                           static_cast<MVR_TX_SIGNAL_NODES*>(&signal_set(row))}) {
            out << rows(*nodes) << '\n';
            for (int i = 0; i < nodes->get_node_count(); ++i)
                out << text(nodes->get_node_alias(i)) << nodes->get_signal_type(i)
                    << nodes->get_capture_type(i) << nodes->is_storage_qualifier_type(i)
                    << nodes->get_tap_mode(i) << nodes->get_node_group_display_type(i)
                    << text(nodes->get_node_mnemonics_table_name(i)) << nodes->is_node_lsb_to_msb(i)
                    << nodes->is_node_signal_inverted(i) << ' ';
            out << '\n';
        }
        MVR_TX_SIGNAL_SET& set = signal_set(row);
        out << text(set.get_clock_source()) << ' ' << set.get_sample_depth() << ' '
            << set.get_orbesk_ram_type() << ' ' << set.is_trigger_in_enabled()
            << text(set.get_trigger_in_source()) << ' ' << set.is_trigger_out_enabled()
            << text(set.get_trigger_out_source()) << '\n';
        MVR_TX_TRIGGER& shown = trigger(row);
        out << shown.get_storage_qualifier_mode() << shown.is_storage_qualifier_gap_record()
            << shown.is_in_state_machine_flow_control_mode() << shown.is_power_up_trigger_mode()
            << shown.is_attribute_mem_mode() << ' ' << shown.get_trigger_level() << '\n';
        for (const bool power_up : {false, true}) {
            shown.set_power_up_trigger_view(power_up);
            out << shown.get_trigger_position() << shown.get_trigger_in_condition()
                << shown.get_trigger_out_condition() << ' ';
            for (int level = 0; level < shown.get_trigger_level(); ++level) {
                out << shown.get_trigger_level_name(level) << shown.get_trigger_level_type(level)
                    << shown.is_trigger_level_enabled(level) << ':';
                for (int i = 0; i < shown.get_node_count(); ++i)
                    out << shown.get_trigger_condition(i, level);
                out << ' ';
            }
            for (int level = 0; level < 3; ++level) {
                out << shown.get_storage_qualifier_level_type(level) << ':';
                for (int i = 0; i < shown.get_node_count(); ++i)
                    out << shown.get_storage_qualifier_condition(i, level);
                out << ' ';
            }
            out << '\n';
        }
        shown.set_power_up_trigger_view(false);
        return out.str();
    }

    const std::string path = testing::TempDir() + "mvr_tx_editing_test.wdk";
    std::unique_ptr<MVR_TX_SESSION> session;
};

TEST_F(EDITING, WorksFromCreationToReopening) {
    std::vector<std::string> states{describe()};
    const auto step = [&](const std::function<void()>& change) {
        edit(change);
        EXPECT_NE(describe(), states.back()) << "step " << states.size();
        states.push_back(describe());
    };
    step([&] {
        for (const char* name : {"clk_enable", "d[0]", "d[1]", "d[2]", "ready", "valid"})
            trigger().append_node(name, MVR_STYPE_REGISTER, MVR_MTYPE_CLASSIC_TAP, false);
    });
    step([&] { trigger().group_node(1, 3, nullptr); });
    step([&] { trigger().set_group_node_name(1, "data"); });
    step([&] { trigger().set_node_alias(row_of("ready"), "go"); });
    step([&] { trigger().set_trigger_level(3); });
    step([&] {
        for (int level = 0; level < 3; ++level)
            for (const char* name : {"d[0]", "d[1]", "valid"})
                trigger().set_trigger_condition(row_of(name), level,
                                                level == 0 ? MVR_CTYPE_HIGH : MVR_CTYPE_RISING_EDGE);
    });
    step([&] { trigger().set_trigger_level_type(1, MVR_LTYPE_BASIC_OR); });
    step([&] {
        trigger().set_trigger_level_type(2, MVR_LTYPE_ADVANCED);
        auto* root = static_cast<TEST_TREE_OBJECT*>(trigger().get_trigger_adv_condition_root(2));
        root->attributes["equation"] = root->attributes["pwr_equation"] = "mbpm('1',{'valid'})";
        root->create_child_object(0)->read_attribute("kind", "wire");
        trigger().set_trigger_level_adv_condition_modified(2, true, true);
    });
    step([&] { trigger().set_trigger_level_name(1, "either"); });
    step([&] { trigger().set_trigger_level_enabled(1, false); });
    step([&] { trigger().set_storage_qualifier_mode(MVR_SQTYPE_CONDITIONAL); });
    step([&] { trigger().set_storage_qualifier_condition(row_of("ready"), 0, MVR_CTYPE_LOW); });
    step([&] { trigger().set_trigger_position(MVR_PTYPE_CENTER); });
    step([&] { trigger().set_power_up_trigger_mode(true); });
    step([&] {
        trigger().set_power_up_trigger_view(true);
        trigger().set_trigger_condition(row_of("valid"), 0, MVR_CTYPE_FALLING_EDGE);
        trigger().set_power_up_trigger_view(false);
    });
    step([&] { signal_set().set_clock_source("clk", false); });
    step([&] { signal_set().set_sample_depth(1024); });
    step([&] { signal_set().set_trigger_in_pin("start"); });
    step([&] { trigger().move_before_node(row_of("valid"), row_of("valid"), 0, false); });
    step([&] { trigger().delete_node(row_of("clk_enable"), row_of("clk_enable")); });

    for (std::size_t i = states.size() - 1; i > 0; --i) {
        EXPECT_TRUE(instance().undo());
        EXPECT_EQ(describe(), states[i - 1]) << "undoing step " << i;
    }
    EXPECT_FALSE(instance().undo());
    for (std::size_t i = 1; i < states.size(); ++i) {
        EXPECT_TRUE(instance().redo());
        EXPECT_EQ(describe(), states[i]) << "redoing step " << i;
    }

    save();
    EXPECT_EQ(describe(), states.back());
    reopen();
    EXPECT_EQ(describe(), states.back());
    auto* root = static_cast<TEST_TREE_OBJECT*>(trigger().get_trigger_adv_condition_root(2));
    ASSERT_EQ(root->get_child_count(), 1);
    EXPECT_EQ(root->attributes["equation"], "mbpm('1',{'valid'})");
}

TEST_F(EDITING, UndoesAcrossSaves) {
    add({"a", "b", "c"});
    save();
    std::vector<std::string> states{describe()};
    const std::vector<std::function<void()>> changes = {
        [&] { trigger().set_trigger_level(2); },
        [&] { trigger().delete_node("b"); },
        [&] { trigger().append_node("d", MVR_STYPE_REGISTER, MVR_MTYPE_CLASSIC_TAP, false); },
        [&] { trigger().set_node_name(0, "e"); },
        [&] { trigger().set_trigger_condition(0, 1, MVR_CTYPE_HIGH); },
    };
    for (const auto& change : changes) {
        edit(change);
        save();
        states.push_back(describe());
    }
    for (std::size_t i = states.size() - 1; i > 0; --i) {
        EXPECT_TRUE(instance().undo());
        EXPECT_TRUE(session->is_modified());
        save();
        EXPECT_EQ(describe(), states[i - 1]) << "undoing change " << i;
    }
    reopen();
    EXPECT_EQ(describe(), states.front());
}

} // namespace
