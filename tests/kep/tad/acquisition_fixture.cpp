/*
 * Collects what acquisitions report and sets up the modelled device that they run on.
 * Reports::report_status fills two lists under a mutex, and the getters hand out copies, so a test
 * may look at them while a run is still reporting from another thread. AcquisitionTest opens a
 * session; add_instance puts instances with a ready trigger into it and remembers them as nodes,
 * and program writes these nodes to a text file from which the device is described. A later change
 * to an instance gets into that description only with the next call of program.
 */
#include "acquisition_fixture.h"

#include <kep_dosk.h>
#include <unistd.h>
#include <zyl_cfg_ini.h>
#include <zyl_thr.h>

#include <algorithm>
#include <fstream>
#include <sstream>

void Reports::report_status(unsigned code, unsigned param, void* data) {
    const std::lock_guard guard(mutex);
    reports.push_back({code, param});
    // Most codes come without data, so the length of filled_logs counts delivered captures, not
    // reports. The logs are not owned here.
    if (data) filled_logs.push_back(static_cast<MVR_DATA_LOG*>(data));
}

std::vector<Reports::Report> Reports::get() const {
    const std::lock_guard guard(mutex);
    return reports;
}

// Takes no lock itself, since get() does, and a std::mutex must not be locked twice by one thread.
std::vector<unsigned> Reports::codes() const {
    std::vector<unsigned> codes;
    for (const Report& report : get())
        codes.push_back(report.code);
    return codes;
}

// Looks at the last report alone: {0, 1, 4} gives -1, {0, 16} gives 16.
int Reports::end() const {
    const std::vector<unsigned> all = codes();
    const bool has_ended = !all.empty() && (all.back() == 12 || all.back() == 13 || all.back() == 16);
    return has_ended ? static_cast<int>(all.back()) : -1;
}

std::vector<MVR_DATA_LOG*> Reports::logs() const {
    const std::lock_guard guard(mutex);
    return filled_logs;
}

// Gives up after 10000 looks with a pause of 1 ms each, so after 10 seconds or more. A code that
// came before the call counts too.
bool Reports::wait_for(unsigned code) const {
    for (int i = 0; i < 10000; ++i) {
        const std::vector<unsigned> all = codes();
        if (std::find(all.begin(), all.end(), code) != all.end()) return true;
        thr_msleep(1);
    }
    return false;
}

AcquisitionTest::AcquisitionTest()
    : directory(std::filesystem::temp_directory_path() / ("tad_" + std::to_string(::getpid())))
    , session(MVR_DATA_MANAGER::get_data_repository_manager()->create_session(path("test.wdk").c_str()))
    , session_name(session->get_name()) {
    std::filesystem::create_directories(directory);
    session->set_jtag_chain_name(HARDWARE);
    session->set_jtag_device_name(DEVICE);
}

AcquisitionTest::~AcquisitionTest() {
    TAD_CONTROL::clear_single_thread_context();
    // A test that closed the session itself has set the pointer to null.
    if (session) MVR_DATA_MANAGER::get_data_repository_manager()->close_session(session->get_name());
    cfg_set_value("dosk_chain_file", "");
    std::filesystem::remove_all(directory);
}

MVR_DATA_TRIGGER* AcquisitionTest::add_instance(unsigned version, const std::string& keys) {
    MVR_DATA_INSTANCE* instance = session->create_wendrak_instance(nullptr);
    MVR_DATA_INSTANCE_INFO info = instance->get_node_info();
    info.version = static_cast<std::uint8_t>(version);
    instance->set_node_info(info);
    MVR_DATA_SIGNAL_SET* signals = instance->create_signal_set("signals", false);
    signals->set_clock("clock", MVR_DATA_SIGNAL_SET::POSEDGE, MVR_MTYPE_CLASSIC_TAP);
    // The wires get the indexes 0, 1 and 2 in this order; the conditions below and get_bit in
    // expect_triggered count on it.
    for (const char* name : {"a", "b", "c"})
        signals->append(
            signals->create_wire(name, MVR_WTYPE_BOTH, MVR_MTYPE_CLASSIC_TAP, true, nullptr, false), true);
    signals->set_sample_depth(64);
    MVR_DATA_TRIGGER* trigger = signals->create_trigger("trigger", false);
    trigger->append_new_level(true);
    trigger->append_new_level(true);
    trigger->create_storage_qualifier_levels(true);
    trigger->set_trigger_condition(0, 0, MVR_CTYPE_HIGH, false, true);
    trigger->set_trigger_condition(1, 1, MVR_CTYPE_RISING_EDGE, false, true);
    trigger->set_trigger_position(MVR_PTYPE_CENTER, false);
    nodes.push_back({trigger, keys});
    return trigger;
}

void AcquisitionTest::program() {
    std::ostringstream chain;
    chain << "[hardware]\nname = " << HARDWARE << "\n[device]\nname = " << DEVICE << '\n';
    for (const auto& [trigger, keys] : nodes) {
        const MVR_DATA_SIGNAL_SET* signals = trigger->get_signal_set();
        const MVR_DATA_INSTANCE_INFO info = signals->get_instance()->get_node_info();
        // The version is an 8-bit value, which a stream would print as a character without int().
        // The switch back to std::dec keeps the numbers after the checksum decimal.
        chain << "[node]\ninstance = " << int(info.instance_id) << "\nversion = " << int(info.version)
              << "\nchecksum = " << std::hex << trigger->get_crc_value(false) << std::dec
              << "\ndepth = " << signals->get_sample_depth()
              << "\ndata_width = " << signals->get_data_wire_width()
              << "\ntrigger_width = " << signals->get_trigger_wire_width()
              << "\nlevels = " << trigger->get_event_levels() << '\n';
        if (trigger->is_segment_enabled(false))
            chain << "segment_size = " << trigger->get_segment_size(false) << '\n';
        // The keys come after the computed values so that "checksum = 1" can replace the line of
        // that name above.
        chain << keys << '\n';
    }
    // The unnamed stream is closed at the end of this statement, so the file is complete before
    // the device is refreshed.
    std::ofstream(directory / "chain.txt") << chain.str();
    cfg_set_value("dosk_chain_file", path("chain.txt").c_str());
    kep_refresh_hardware();
}

TAD_CONTROL::ACQ_PARAMETER AcquisitionTest::request(MVR_DATA_LOG* log, TAD_CONTROL_ELA_INT* callback) {
    TAD_CONTROL::ACQ_PARAMETER parameter;
    parameter.log = log;
    parameter.ela_int = callback;
    parameter.name_log_by_trigger_time = true;
    parameter.reuse_log = log->is_global_temp();
    return parameter;
}

void AcquisitionTest::expect_triggered(const MVR_DATA_LOG* log) {
    EXPECT_EQ(log->get_data_sample_depth(), 64);
    const int position = log->get_data_trigger_position();
    // The checks below look back two samples. A log without a trigger, at -1, stops here as well.
    ASSERT_GT(position, 2);
    EXPECT_TRUE(log->get_bit(1, position));
    EXPECT_FALSE(log->get_bit(1, position - 1));
    // The model meets the level before two samples earlier.
    EXPECT_TRUE(log->get_bit(0, position - 2));
}
