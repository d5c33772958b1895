// How long the samples of a large capture take from the device's last bit to the finished log, how much
// memory that needs, and how long the user interface has to wait for the session meanwhile.

#include "measuring.h"
#include "mvr_data_instance.h"
#include "mvr_data_log.h"
#include "mvr_data_manager.h"
#include "mvr_data_session.h"
#include "mvr_data_signal_set.h"
#include "mvr_data_trigger.h"
#include "tad_control.h"
#include "tad_control_ela_int.h"

#include <atomic>
#include <dlfcn.h>
#include <filesystem>
#include <kep_dosk.h>
#include <thread>
#include <zyl_cfg_ini.h>

namespace {

constexpr int DEPTH = 131072;
constexpr int WIDTH = 1000;
// Tells the scan that brings samples from the short ones around it: even the halved captures hold
// 500 * 131072 = 65,536,000 bits.
constexpr unsigned LONG_SCAN = 1000000; // bits

// A reading of the scanning thread's own processor clock. It may only be compared with a reading
// from that same thread, so the status has to be reported where the scan was made.
std::atomic<double> end_of_scan;

} // namespace

// Takes the place of the hub library's function, to learn when the samples have arrived.
int kep_node_access_dr(int node, unsigned bits, const unsigned char* in, unsigned char* out, int flags) {
    // Looked up once, at the first call. RTLD_NEXT skips the definition in this program, which
    // would otherwise call itself without end. The string is the mangled name and has to change
    // together with the parameters.
    static const auto original =
        reinterpret_cast<decltype(&kep_node_access_dr)>(dlsym(RTLD_NEXT, "_Z18kep_node_access_drijPKhPhi"));
    const int error = original(node, bits, in, out, flags);
    // Taken after the real scan has returned. Each further long scan overwrites it, so the last
    // one counts.
    if (bits > LONG_SCAN) end_of_scan = get_thread_seconds();
    return error;
}

namespace {

// Receives the progress of the run while acquire() polls it; the members are atomic because the
// two may be on different threads.
class CALLBACK : public TAD_CONTROL_ELA_INT {
public:
    void report_status(unsigned code, unsigned, void*) override {
        if (code == TAD_STATUS_OFFLOADED) m_seconds = get_thread_seconds() - end_of_scan;
        if (code == TAD_STATUS_SUCCEEDED) m_is_done = true;
        // Ends only the process of this measurement; run_apart() sees the status and stops the
        // whole bench.
        if (code == TAD_STATUS_FAILED) std::exit(1);
    }
    bool is_done() const { return m_is_done; }
    double get_seconds() const { return m_seconds; }

private:
    std::atomic<double> m_seconds = 0;
    std::atomic<bool> m_is_done = false;
};

// Builds the session and the description of a matching chain. The cable and device names in the
// session have to be the ones in the file. Each call has a process of its own, so the session name
// can be the same every time and nothing is released here.
MVR_DATA_TRIGGER* make_trigger(const std::string& folder, int width, int depth) {
    MVR_DATA_SESSION* session = MVR_DATA_MANAGER::get_data_repository_manager()->create_session("bench.wdk");
    session->set_jtag_chain_name("cable");
    session->set_jtag_device_name("device");
    MVR_DATA_SIGNAL_SET* set = session->create_wendrak_instance("large")->create_signal_set("signals", false);
    for (int i = 0; i < width; ++i)
        set->append(set->create_wire(("signal" + std::to_string(i)).c_str(), MVR_WTYPE_BOTH,
                                     MVR_MTYPE_CLASSIC_TAP, true, nullptr, false),
                    true);
    set->set_sample_depth(depth);
    MVR_DATA_TRIGGER* trigger = set->create_trigger("trigger", false);
    trigger->append_new_level(true);
    trigger->create_storage_qualifier_levels(true);

    // Eight hexadecimal digits of a 32-bit value and the closing null.
    char checksum[9];
    // Read after the signals, the depth and the levels are in place, so that the file describes
    // the finished trigger.
    std::snprintf(checksum, sizeof checksum, "%X", trigger->get_crc_value(false));
    const std::string path = folder + "/chain.txt";
    // The stream is a temporary: it is closed at the end of this statement, so the file is
    // complete before the setting names it.
    std::ofstream(path) << "[hardware]\nname = cable\n[device]\nname = device\n[node]\nchecksum = "
                        << checksum << "\ndepth = " << depth << "\ndata_width = " << width << '\n';
    cfg_set_value("dosk_chain_file", path.c_str());
    return trigger;
}

// Seconds of the hand-over, longest wait of somebody who looks at the session meanwhile, peak memory.
FIGURES acquire(const std::string& folder, int width, int depth) {
    MVR_DATA_TRIGGER* trigger = make_trigger(folder, width, depth);
    CALLBACK callback;
    if (!TAD_CONTROL::run(trigger->create_log("log", false), &callback, 0, false, false, 0)) std::exit(1);
    double longest_wait = 0;
    while (!callback.is_done()) {
        // Measured by the wall clock, as a thread that waits for a lock uses no processor time.
        // The pause below keeps the polling itself from becoming the load.
        longest_wait = std::max(longest_wait, measure([&] { trigger->get_log_at(0)->get_dom_node(); }));
        std::this_thread::sleep_for(std::chrono::milliseconds(1));
    }
    return {callback.get_seconds(), longest_wait, get_peak_memory()};
}

double copy_text() {
    const std::u16string text(static_cast<std::size_t>(WIDTH) * DEPTH, u'1');
    // The same kind of clock as for the hand-over, so that the quotient of the two compares
    // processor time with processor time.
    const double start = get_thread_seconds();
    const std::u16string copy = text;
    return get_thread_seconds() - start;
}

} // namespace

int main() {
    const std::filesystem::path folder =
        std::filesystem::temp_directory_path() / ("acquisition_bench_" + std::to_string(getpid()));
    std::filesystem::create_directory(folder);
    std::printf("A capture of %d samples by %d signals\n\n", DEPTH, WIDTH);
    std::printf("| %-46s | %-49s | measured |\n|---|---|---|\n", "what", "no more than");

    // Two bytes for each UTF-16 character: 2 * 1000 * 131072 = 262,144,000 bytes. The limit of 0.5
    // below thus allows about 131 MB.
    const double text_size = 2.0 * WIDTH * DEPTH;
    const double copying = get_quickest(1, [] { return FIGURES{copy_text()}; })[0];
    // The minimum is taken for each figure by itself, so the three may come from different rounds.
    const FIGURES full = get_quickest(3, [&] { return acquire(folder, WIDTH, DEPTH); });
    const FIGURES narrow = get_quickest(3, [&] { return acquire(folder, WIDTH / 2, DEPTH); });
    const FIGURES shallow = get_quickest(3, [&] { return acquire(folder, WIDTH, DEPTH / 2); });
    bool is_good = print("from the last scan to the finished log", 1.2,
                         "times copying the sample text in memory", full[0] / copying);
    is_good &= print("longest wait of the user interface", 0.1, "times copying the sample text in memory",
                     full[1] / copying);
    is_good &= print("peak memory", 0.5, "times the sample text", full[2] / text_size);
    // Linear work gives about 2 here and quadratic work about 4. The limit of 2.4 leaves room for
    // noise but not for the latter.
    is_good &= print("twice the signals", 2.4, "times as long", full[0] / narrow[0]);
    is_good &= print("twice the samples", 2.4, "times as long", full[0] / shallow[0]);
    std::printf("\nhand-over %.2f s, wait %.3f s, copy %.2f s\n", full[0], full[1], copying);
    std::filesystem::remove_all(folder);
    return is_good ? 0 : 1;
}
