#pragma once

#include <gtest/gtest.h>
#include <mvr_data_instance.h>
#include <mvr_data_log.h>
#include <mvr_data_manager.h>
#include <mvr_data_session.h>
#include <mvr_data_signal_set.h>
#include <mvr_data_trigger.h>
#include <tad_control.h>
#include <tad_control_ela_int.h>

#include <filesystem>
#include <mutex>
#include <string>
#include <vector>

// Collects what an acquisition reports.
class Reports : public TAD_CONTROL_ELA_INT {
public:
    struct Report {
        unsigned code;
        unsigned param;
        bool operator==(const Report&) const = default;
    };

    void report_status(unsigned code, unsigned param, void* data) override;

    std::vector<Report> get() const;
    std::vector<unsigned> codes() const;
    // The last code, or -1 before the end.
    int end() const;
    // Logs that got samples. They may be gone.
    std::vector<MVR_DATA_LOG*> logs() const;
    bool wait_for(unsigned code) const;

private:
    mutable std::mutex mutex;
    std::vector<Report> reports;
    std::vector<MVR_DATA_LOG*> filled_logs;
};

// A session whose instances stand as nodes on a modelled device.
class AcquisitionTest : public testing::Test {
protected:
    static constexpr const char* HARDWARE = "Bench : SIM0";
    static constexpr const char* DEVICE = "@1: ZK40";

    AcquisitionTest();
    ~AcquisitionTest() override;

    // A trigger with two levels on three wires: the first must be high, then the second rises. `keys` are
    // added to the description of the node.
    MVR_DATA_TRIGGER* add_instance(unsigned version, const std::string& keys = "");
    void set_keys(int instance, const std::string& keys) { nodes[instance].keys = keys; }
    // Describes all instances as they are now, and programs the device with them.
    void program();

    std::string path(const std::string& name) const { return directory / name; }
    static TAD_CONTROL::ACQ_PARAMETER request(MVR_DATA_LOG* log, TAD_CONTROL_ELA_INT* callback);
    // Whether the log's trigger sample is what the trigger asks for.
    static void expect_triggered(const MVR_DATA_LOG* log);

    std::filesystem::path directory;
    MVR_DATA_SESSION* session;
    std::string session_name;

private:
    struct Node {
        MVR_DATA_TRIGGER* trigger;
        std::string keys;
    };
    std::vector<Node> nodes;
};
