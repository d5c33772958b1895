// A session with many nodes: opening, one edit with its undo, and a commit. No figure may grow with the
// square of the nodes.

#include "../tests/kep/mvr/transaction/test_tree_object.h"
#include "mvr_tx_instance.h"
#include "mvr_tx_session.h"
#include "mvr_tx_trigger.h"

#include <benchmark/benchmark.h>
#include <filesystem>
#include <memory>
#include <string>

namespace {

class TRANSACTION : public benchmark::Fixture {
public:
    void SetUp(benchmark::State& state) override {
        session = std::make_unique<MVR_TX_SESSION>(new TEST_TREE_OBJECT);
        session->create_session(path.c_str());
        add_nodes(static_cast<int>(state.range(0)));
        session->save_session(path.c_str());
    }
    void TearDown(benchmark::State&) override {
        session->close_session();
        session.reset();
        std::filesystem::remove(path);
    }

protected:
    void add_nodes(int count) {
        instance().begin_action();
        for (int i = 0; i < count; ++i)
            trigger().append_node(("node_" + std::to_string(i)).c_str(), MVR_STYPE_REGISTER,
                                  MVR_MTYPE_CLASSIC_TAP, false);
        instance().end_action();
    }
    MVR_TX_INSTANCE& instance() { return *session->get_instance_at(0, false); }
    MVR_TX_TRIGGER& trigger() { return *session->get_trigger_at(0, false); }

    const std::string path = std::filesystem::temp_directory_path() / "transaction_bench.wdk";
    std::unique_ptr<MVR_TX_SESSION> session;
};

BENCHMARK_DEFINE_F(TRANSACTION, open)(benchmark::State& state) {
    for (auto _ : state) {
        session->close_session();
        session = std::make_unique<MVR_TX_SESSION>(new TEST_TREE_OBJECT);
        session->open_session(path.c_str());
    }
    state.SetComplexityN(state.range(0));
}

BENCHMARK_DEFINE_F(TRANSACTION, append_nodes)(benchmark::State& state) {
    for (auto _ : state) {
        add_nodes(static_cast<int>(state.range(0)));
        instance().undo();
    }
    state.SetComplexityN(state.range(0));
}

BENCHMARK_DEFINE_F(TRANSACTION, edit_and_undo)(benchmark::State& state) {
    for (auto _ : state) {
        instance().begin_action();
        trigger().set_trigger_condition(0, 0, MVR_CTYPE_HIGH);
        trigger().move_before_node(0, 0, 2, false);
        instance().end_action();
        instance().undo();
    }
    state.SetComplexityN(state.range(0));
}

BENCHMARK_DEFINE_F(TRANSACTION, commit)(benchmark::State& state) {
    for (auto _ : state) {
        instance().begin_action();
        trigger().set_trigger_condition(0, 0, state.iterations() % 2 ? MVR_CTYPE_HIGH : MVR_CTYPE_LOW);
        instance().end_action();
        session->commit_session();
    }
    state.SetComplexityN(state.range(0));
}

void nodes(benchmark::internal::Benchmark* benchmark) {
    benchmark->RangeMultiplier(10)->Range(100, 10000)->Unit(benchmark::kMillisecond)->Complexity();
}

BENCHMARK_REGISTER_F(TRANSACTION, open)->Apply(nodes);
BENCHMARK_REGISTER_F(TRANSACTION, append_nodes)->Apply(nodes);
BENCHMARK_REGISTER_F(TRANSACTION, edit_and_undo)->Apply(nodes);
BENCHMARK_REGISTER_F(TRANSACTION, commit)->Apply(nodes);

} // namespace

BENCHMARK_MAIN();
