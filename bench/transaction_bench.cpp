// Whether the work on an instance grows with its nodes only, not with their square: each step with 10,000
// nodes, in relation to the same step with 1,000.

#include "mvr_tx_instance.h"
#include "mvr_tx_session.h"
#include "mvr_tx_signal_set.h"
#include "mvr_tx_trigger.h"

#include <algorithm>
#include <cstdio>
#include <cstdlib>
#include <ctime>
#include <filesystem>
#include <functional>
#include <limits>
#include <memory>
#include <string>
#include <unistd.h>
#include <vector>

namespace {

constexpr int FEW = 1000;
constexpr int MANY = 10000;
constexpr int ROUNDS = 3;
constexpr double LIMIT = 25; // 10 for the nodes, the rest for memory that no longer fits a cache
// Seconds. Anything done for each pair of 10,000 nodes takes longer.
constexpr double SHORT = 0.1;

struct STEP {
    const char* name;
    std::function<bool()> run;
};

class EDITED_SESSION {
public:
    EDITED_SESSION(const std::string& path, int count)
        : m_path(path)
        , m_count(count) {}

    // In the order in which they must run.
    std::vector<STEP> get_steps() {
        // The closures hold this object's address, so it must stay in place and alive while they
        // run. Each undo takes back the edit just before it, so a step put between them would
        // change what is measured.
        return {
            {"create the session", [&] { return open(); }},
            {"add the nodes one by one", [&] { return edit([&] { add_nodes(); }); }},
            {"make ten groups of them", [&] { return edit([&] { group_nodes(); }); }},
            {"commit and save", [&] { return m_session->save_session(m_path.c_str()); }},
            {"open", [&] { return m_session->close_session() && open(); }},
            {"set a condition on each node", [&] { return edit([&] { set_conditions(); }); }},
            {"undo it", [&] { return instance().undo(); }},
            {"redo it", [&] { return instance().redo(); }},
            {"commit again", [&] { return m_session->commit_session(); }},
            {"rename one node", [&] { return edit([&] { trigger().set_node_name(1, "other"); }); }},
            {"undo the renaming", [&] { return instance().undo(); }},
            {"stop capturing every other node", [&] { return edit([&] { set_capture_types(); }); }},
            {"move half of them to the end",
             [&] {
                 // The target lies beyond the last row: 1,000 nodes and ten group rows make 1,010
                 // rows, and the target is 2,000.
                 return edit([&] { trigger().move_before_node(0, m_count / 2 - 1, m_count * 2, false); });
             }},
            {"delete every tenth, one by one", [&] { return edit([&] { delete_single_nodes(); }); }},
            {"undo that", [&] { return instance().undo(); }},
            {"delete them",
             [&] { return edit([&] { trigger().delete_node(0, trigger().get_node_count() - 1); }); }},
            {"undo the deletion", [&] { return instance().undo() && trigger().get_node_count() > m_count; }},
            {"commit with other wires", [&] { return m_session->commit_session(); }},
            {"close", [&] { return m_session->close_session(); }},
        };
    }

private:
    MVR_TX_INSTANCE& instance() { return *m_session->get_instance_at(0, true); }
    MVR_TX_TRIGGER& trigger() { return *m_session->get_trigger_at(0, true); }

    // Begins with a fresh session object in both uses. At first measure() has just removed the
    // file; later the session was saved and closed before, so the saved nodes are read back.
    bool open() {
        m_session = std::make_unique<MVR_TX_SESSION>();
        return m_session->open_session(m_path.c_str());
    }
    // Puts all calls of one change between a single begin and end, so that one undo takes back the
    // whole step. Success is judged by the undo afterwards, not by the calls' own results.
    bool edit(const std::function<void()>& change) {
        instance().begin_action();
        change();
        instance().end_action();
        return instance().is_undo_available();
    }
    void add_nodes() {
        for (int i = 0; i < m_count; ++i)
            trigger().append_node(("design|unit|signal[" + std::to_string(i) + "]").c_str(),
                                  MVR_STYPE_REGISTER, MVR_MTYPE_CLASSIC_TAP, false);
    }
    void group_nodes() {
        const int size = m_count / 10;
        // Each new group adds a row of its own, hence the step of size + 1 and the count read anew
        // each time. With 1,000 nodes, size is 100 and first runs 0, 101, 202 up to 909; at 1,010
        // it meets the count and the loop ends.
        for (int first = 0; first < trigger().get_node_count(); first += size + 1)
            trigger().group_node(first, first + size - 1, nullptr);
    }
    void set_conditions() {
        for (int row = 0; row < trigger().get_node_count(); ++row)
            trigger().set_trigger_condition(row, 0, MVR_CTYPE_HIGH);
    }
    void delete_single_nodes() {
        // From the end upwards, so that a deletion does not shift the rows still to come. With
        // 1,010 rows it visits 1,009, 999 and so on down to 9.
        for (int row = trigger().get_node_count() - 1; row > 0; row -= 10)
            if (trigger().get_node_display_type(row) != MVR_DTYPE_COLLAPSE_GROUP_NODE)
                trigger().delete_node(row, row);
    }
    void set_capture_types() {
        for (int row = 0; row < trigger().get_node_count(); row += 2)
            trigger().set_node_capture_type(row, MVR_WTYPE_TRIGGER);
    }

    std::string m_path;
    int m_count;
    std::unique_ptr<MVR_TX_SESSION> m_session;
};

// The machine has other work too: the processor's time counts, and the quickest of several rounds tells most.
std::vector<double> measure(const std::string& path, int count) {
    std::vector<double> quickest;
    for (int round = 0; round < ROUNDS; ++round) {
        std::filesystem::remove(path);
        EDITED_SESSION session(path, count);
        const std::vector<STEP> steps = session.get_steps();
        // Only the first round adds entries, so large that any time replaces them; in later rounds
        // the size is the same and the minimum stays.
        quickest.resize(steps.size(), std::numeric_limits<double>::max());
        for (std::size_t i = 0; i < steps.size(); ++i) {
            const std::clock_t start = std::clock();
            if (!steps[i].run()) {
                std::fprintf(stderr, "failed: %s\n", steps[i].name);
                // A failed step ends with 2, to tell it from the 1 for steps that are too slow.
                std::exit(2);
            }
            const double time = static_cast<double>(std::clock() - start) / CLOCKS_PER_SEC;
            quickest[i] = std::min(quickest[i], time);
        }
    }
    std::filesystem::remove(path);
    return quickest;
}

} // namespace

int main() {
    const std::string path =
        std::filesystem::temp_directory_path() / ("transaction_bench_" + std::to_string(getpid()) + ".wdk");
    const std::vector<double> few = measure(path, FEW);
    const std::vector<double> many = measure(path, MANY);

    std::printf("| %-32s | %8d nodes | %8d nodes | no more than %.0f times |\n|---|---|---|---|\n", "what",
                FEW, MANY, LIMIT);
    bool is_good = true;
    // Only for the names: the session object is gone after this line, so none of these steps may
    // run.
    const std::vector<STEP> steps = EDITED_SESSION(path, 0).get_steps();
    for (std::size_t i = 0; i < steps.size(); ++i) {
        // Times below 0.1 ms count as 0.1 ms, which also rules out a division by zero: 0.02 ms
        // against 0.5 ms gives 5, not 25.
        const double ratio = many[i] / std::max(few[i], 1e-4);
        // A step fails only if it exceeds both limits: a ratio of 40 at 80 ms passes, one of 30 at
        // 300 ms does not.
        const bool is_step_good = ratio <= LIMIT || many[i] < SHORT;
        is_good &= is_step_good;
        std::printf("| %-32s | %11.2f ms | %11.2f ms | %18.1f%s |\n", steps[i].name, few[i] * 1e3,
                    many[i] * 1e3, ratio, is_step_good ? "  " : " !");
    }
    return is_good ? 0 : 1;
}
