/*
 * Runs a transaction session against a real file in a temporary folder, so that a test can edit,
 * save and start again from what was written. The constructor empties the folder and opens the
 * session, tests then reach the instance, signal set and trigger by row, and the destructor closes
 * the session before its folder goes. A test may change the generation later, but it takes effect
 * only when open runs again.
 */
#pragma once

#include "mvr_data_instance.h"
#include "mvr_data_log.h"
#include "mvr_data_session.h"
#include "mvr_data_signal_set.h"
#include "mvr_data_trigger.h"
#include "mvr_tx_instance.h"
#include "mvr_tx_plugin_mnemonics_info.h"
#include "mvr_tx_session.h"
#include "mvr_tx_signal_set.h"
#include "mvr_tx_trigger.h"
#include "mvr_tx_trigger_in_out.h"
#include "test_tree_object.h"

#include <filesystem>
#include <fstream>
#include <gtest/gtest.h>
#include <sstream>
#include <unistd.h>
#include <zyl_cfg_ini.h>

inline std::string text(const char* value) {
    return value ? value : "-";
}

// A transaction session over a file in a folder of its own, used as the editor uses it.
class TX_SESSION_FIXTURE : public testing::Test {
protected:
    explicit TX_SESSION_FIXTURE(int editors = 2)
        : generation(editors) {
        std::filesystem::remove_all(folder);
        std::filesystem::create_directory(folder);
        open();
    }
    ~TX_SESSION_FIXTURE() override {
        close();
        std::filesystem::remove_all(folder);
    }

    // The setting is "on" only while a generation 1 session is constructed and is emptied right
    // after, so that it doesn't leak into later sessions. A failed assertion leaves only this
    // function.
    void open() {
        cfg_set_value("use_mvr_tx_gen1", generation == 1 ? "on" : "");
        tx = std::make_unique<MVR_TX_SESSION>(new TEST_TREE_OBJECT);
        cfg_set_value("use_mvr_tx_gen1", "");
        ASSERT_TRUE(tx->open_session(path.c_str()));
    }
    void close() {
        if (tx) tx->close_session();
        tx.reset();
    }
    // What another start of the program would see.
    void save_and_reopen() {
        // A failed save returns here, with the session still open and its edits in place.
        ASSERT_TRUE(tx->save_session(path.c_str()));
        close();
        open();
    }

    MVR_TX_INSTANCE& instance(int row = 0) { return *tx->get_instance_at(row, false); }
    MVR_TX_SIGNAL_SET& signal_set(int row = 0) { return *tx->get_signal_set_at(row, false); }
    MVR_TX_TRIGGER& trigger(int row = 0) { return *tx->get_trigger_at(row, false); }

    // Makes the edits one step for undo.
    template <class EDITS> void edit(EDITS edits) { edit(0, edits); }
    // The row picks the instance whose action is opened. An ASSERT that fails inside the edits
    // leaves only the lambda, so end_action still follows begin_action.
    template <class EDITS> void edit(int row, EDITS edits) {
        MVR_TX_INSTANCE& edited = instance(row);
        edited.begin_action();
        edits();
        edited.end_action();
    }
    void add_nodes(std::initializer_list<const char*> names, int row = 0) {
        edit(row, [&] {
            for (const char* name : names)
                trigger(row).append_node(name, MVR_STYPE_REGISTER, MVR_MTYPE_CLASSIC_TAP, false);
        });
    }

    // Rows as text: members in parentheses after their group.
    static std::string rows(MVR_TX_SIGNAL_NODES& nodes) {
        // A group g with members a and b, followed by a node c, gives "g(a b) c".
        std::string result;
        for (int row = 0; row < nodes.get_node_count(); ++row) {
            const MVR_DATA_NODE_DISPLAY_TYPE type = nodes.get_node_display_type(row);
            const bool is_member =
                type == MVR_DTYPE_GROUP_MEMBER_NODE || type == MVR_DTYPE_LAST_GROUP_MEMBER_NODE;
            // A member row has to come after its group row, because back() needs a text that isn't
            // empty.
            const bool is_first = is_member && result.back() == '(';
            if (!result.empty() && !is_first) result += ' ';
            result += text(nodes.get_node_name(row));
            if (type == MVR_DTYPE_COLLAPSE_GROUP_NODE || type == MVR_DTYPE_EXPAND_GROUP_NODE) result += '(';
            if (type == MVR_DTYPE_LAST_GROUP_MEMBER_NODE) result += ')';
        }
        return result;
    }

    int generation; // of the editors, from the next opening on
    // The process id keeps test programs that run at the same time apart. The folder is declared
    // before the path because the path is built from it.
    const std::filesystem::path folder =
        testing::TempDir() + "mvr_tx_session_test_" + std::to_string(getpid());
    const std::string path = folder / "session.wdk";
    std::unique_ptr<MVR_TX_SESSION> tx;
};
