// How fast a session with a large log opens, shows its samples and saves, and how much memory that takes;
// each figure in relation to what the machine does for the same bytes anyway.

#include "measuring.h"
#include "mvr_data_instance.h"
#include "mvr_data_log.h"
#include "mvr_data_manager.h"
#include "mvr_data_session.h"
#include "mvr_data_signal_set.h"
#include "mvr_data_trigger.h"

#include <cstdio>
#include <cstdlib>
#include <fcntl.h>
#include <filesystem>
#include <fstream>
#include <iterator>
#include <random>
#include <string>
#include <unistd.h>
#include <vector>
#include <xercesc/parsers/XercesDOMParser.hpp>

namespace {

constexpr int DEPTH = 131072;
constexpr int WIDTH = 1000;

// Takes the first of everything, which is all that make_session() creates. The session must have
// been made with a depth above 0, or there is no log to get.
MVR_DATA_LOG* get_log(MVR_DATA_SESSION* session) {
    return session->get_instance_at(0)->get_signal_set_at(0)->get_trigger_at(0)->get_log_at(0);
}

// Writes a session file with one instance, one signal set and one trigger. Since it runs in a
// process of its own, the measurements find only the file and nothing in memory.
void make_session(const std::string& path, int width, int depth) {
    MVR_DATA_SESSION* session = MVR_DATA_MANAGER::get_data_repository_manager()->create_session(path.c_str());
    MVR_DATA_SIGNAL_SET* set = session->create_wendrak_instance("large")->create_signal_set("signals", false);
    MVR_DATA_SIGNAL_VIEW* const views[] = {set->get_data_view(), set->get_setup_view()};
    for (int i = 0; i < width; ++i) {
        const std::string name = "design|unit|signal[" + std::to_string(i) + "]";
        set->append(
            set->create_wire(name.c_str(), MVR_WTYPE_BOTH, MVR_MTYPE_CLASSIC_TAP, true, nullptr, false),
            true);
        // Each wire also gets a node of the same name in both views, so the file grows by three
        // entries for each signal.
        for (MVR_DATA_SIGNAL_VIEW* view : views) {
            MVR_DATA_SIGNAL_VIEW_NODE node = view->create_net_node(name.c_str());
            view->append_node(node);
        }
    }
    set->set_sample_depth(depth);
    MVR_DATA_TRIGGER* trigger = set->create_trigger("trigger", false);
    trigger->append_new_level(true);
    // With a depth of 0 the file has no log at all, which leaves the cost of the wires alone to be
    // measured.
    if (depth > 0) {
        std::minstd_rand random(1);
        std::u16string samples(static_cast<std::size_t>(depth) * width, u'0');
        // The seed is fixed, so a given width and depth always lead to the same samples.
        for (char16_t& sample : samples)
            sample = random() & 64 ? u'1' : u'0';
        trigger->create_log("log", false)->translate_bit_stream(samples.c_str(), depth, depth / 2, false);
    }
    if (!session->save_as(path.c_str(), false, false)) std::exit(1);
}

// A condition on each of many groups.
std::string make_conditions(int count) {
    // Builds the groups and the expression that names them side by side. For a count of 2 the
    // level reads 'b0' == high && 'b1' == high once it is parsed; in the file the ampersands have
    // to be escaped.
    std::string groups, conditions;
    for (int i = 0; i < count; ++i) {
        groups += "<bus name=\"b" + std::to_string(i) + "\"/>";
        conditions += (i ? " &amp;&amp; 'b" : "'b") + std::to_string(i) + "' == high";
    }
    return "<presentation><data_view/><setup_view>" + groups +
           "</setup_view></presentation><signal_vec><trigger_input_vec/></signal_vec>"
           "<trigger name=\"t\"><events><level>" +
           conditions + "</level></events></trigger>";
}

// As the first versions saved them.
std::string make_old_groups(int count) {
    // Here the groups are in the signal list itself, each around a wire of its own, and there is
    // no presentation part: b0 holds w0, b1 holds w1 and so on.
    std::string groups;
    for (int i = 0; i < count; ++i)
        groups +=
            "<bus name=\"b" + std::to_string(i) + "\"><wire name=\"w" + std::to_string(i) + "\"/></bus>";
    return "<signal_vec>" + groups + "</signal_vec>";
}

// Because of this name, the system's function has to be called as ::open in this file's namespace.
void open(const std::string& path) {
    if (!MVR_DATA_MANAGER::get_data_repository_manager()->open_session(path.c_str())) std::exit(1);
}

MVR_DATA_SESSION* get_session(const std::string& path) {
    return MVR_DATA_MANAGER::get_data_repository_manager()->get_session_opened(path.c_str());
}

// Returns the number of set samples, so that nothing can be left out.
long look_at_all_wires(const MVR_DATA_LOG* log, int width) {
    // One buffer for all wires, with a bool for each sample, so that allocating is paid for once.
    auto bits = std::make_unique<bool[]>(log->get_data_sample_depth());
    long count = 0;
    for (int wire = 0; wire < width; ++wire) {
        const int depth = log->get_wire_bits(wire, 0, log->get_data_sample_depth(), bits.get());
        // Picks another place for each wire and stays within the samples read. The depth must not
        // be 0, as it is the divisor.
        count += bits[wire % depth];
    }
    return count;
}

long read_words_of_all_wires(const MVR_DATA_LOG* log, int width) {
    const int depth = log->get_data_sample_depth();
    // Rounded up to whole words of 64 samples: 131072 samples take 2048 words, and 100 would take
    // 2.
    std::vector<std::uint64_t> words((depth + 63) / 64);
    long count = 0;
    for (int wire = 0; wire < width; ++wire)
        count += log->get_wire_words(wire, 0, depth, words.data()) + (words[wire % words.size()] & 1);
    return count;
}

double parse_with_the_library_alone(const std::string& path) {
    // The library has to be initialized before a parser exists. That is done outside the
    // measurement, as is the release of the parsed document, which lives until the parser goes.
    xercesc::XMLPlatformUtils::Initialize();
    xercesc::XercesDOMParser parser;
    return measure([&] { parser.parse(path.c_str()); });
}

double open_session(const std::string& path) {
    // Asked for once beforehand, so that what its first use costs is not charged to opening the
    // file.
    MVR_DATA_MANAGER::get_data_repository_manager();
    return measure([&] { open(path); });
}

// First look at the samples, a later one as a waveform is drawn, and a copy of the sample text.
FIGURES look(const std::string& path) {
    open(path);
    const MVR_DATA_LOG* log = get_log(get_session(path));
    // Has to be the first access to the samples after opening. The reading as words comes second
    // on purpose: it finds whatever the first look has left prepared.
    const double looking = measure([&] { look_at_all_wires(log, WIDTH); });
    const double drawing = measure([&] { read_words_of_all_wires(log, WIDTH); });
    const std::u16string text(static_cast<std::size_t>(WIDTH) * DEPTH, u'1');
    std::u16string copy;
    // The target is still empty, so the figure includes getting its memory, as a fresh copy would.
    const double copying = measure([&] { copy = text; });
    return {looking, drawing, copying};
}

// Saving, and writing the same bytes to another new file at once; both go as far as the disk.
FIGURES save(const std::string& path) {
    open(path);
    const std::string target = path + ".saved";
    const std::string copy = path + ".copy";
    // The rounds share the folder: without this, a later round would replace the file of an
    // earlier one instead of creating a new one.
    std::filesystem::remove(target);
    const double saving = measure([&] { get_session(path)->save_as(target.c_str(), true, true); });
    // Read back after the saving was timed, so that the comparison writes exactly the bytes that
    // were saved.
    std::ifstream stream(target, std::ios::binary);
    const std::string bytes{std::istreambuf_iterator<char>(stream), {}};
    std::filesystem::remove(copy);
    const double writing = measure([&] {
        // O_EXCL insists on a new file, which is why the copy of an earlier round was removed. If
        // opening fails, the write returns -1, which differs from the size, and the process ends
        // with an error.
        const int output = ::open(copy.c_str(), O_CREAT | O_EXCL | O_WRONLY, 0666);
        const ssize_t written = ::write(output, bytes.data(), bytes.size());
        if (written != static_cast<ssize_t>(bytes.size()) || ::fsync(output) != 0) std::exit(1);
        ::close(output);
    });
    return {saving, writing};
}

// All three steps share one process, as the peak that the system reports covers its life so far:
// the figure is the highest point of any step, not their sum.
FIGURES use_memory(const std::string& path) {
    open(path);
    look_at_all_wires(get_log(get_session(path)), WIDTH);
    get_session(path)->save_as((path + ".saved").c_str(), true, true);
    return {get_peak_memory()};
}

} // namespace

int main() {
    // The process number keeps two benches that run at once apart. It is taken here in the parent,
    // so the children all use the same folder.
    const std::filesystem::path folder =
        std::filesystem::temp_directory_path() / ("session_bench_" + std::to_string(getpid()));
    std::filesystem::create_directory(folder);
    const std::string large = folder / "large.wdk";
    const std::string half = folder / "half.wdk";
    const std::string wide = folder / "wide.wdk";
    const std::string wider = folder / "wider.wdk";
    // The comma yields a list with one figure that means nothing: run_apart() takes a result of
    // any other length for a failure.
    run_apart(1, [&] { return make_session(large, WIDTH, DEPTH), FIGURES{0}; });
    run_apart(1, [&] { return make_session(half, WIDTH, DEPTH / 2), FIGURES{0}; });
    run_apart(1, [&] { return make_session(wide, 1000, 0), FIGURES{0}; });
    run_apart(1, [&] { return make_session(wider, 10000, 0), FIGURES{0}; });
    const double size = static_cast<double>(std::filesystem::file_size(large));
    std::printf("One log of %d samples by %d signals, %.0f MB\n\n", DEPTH, WIDTH, size / 1e6);
    std::printf("| %-46s | %-49s | measured |\n|---|---|---|\n", "what", "no more than");

    const double parsing = get_quickest(1, [&] { return FIGURES{parse_with_the_library_alone(large)}; })[0];
    const double opening = get_quickest(1, [&] { return FIGURES{open_session(large)}; })[0];
    bool is_good =
        print("open the session", 0.4, "times the XML library alone parsing the file", opening / parsing);
    const FIGURES saving = get_quickest(2, [&] { return save(large); });
    is_good &= print("save it", 3, "times writing the same bytes in one go", saving[0] / saving[1]);
    const FIGURES looking = get_quickest(3, [&] { return look(large); });
    is_good &= print("first look at the samples of all wires", 2, "times copying the sample text in memory",
                     looking[0] / looking[2]);
    is_good &= print("read the samples of all wires as words", 0.1, "times copying the sample text in memory",
                     looking[1] / looking[2]);
    const double peak = run_apart(1, [&] { return use_memory(large); })[0];
    is_good &= print("peak memory of open, look, save", 0.6, "times the file's size", peak / size);
    const double opening_half = get_quickest(1, [&] { return FIGURES{open_session(half)}; })[0];
    // The whole file was already timed above. Work in proportion to the samples gives about 2,
    // quadratic work about 4.
    is_good &= print("open twice the samples", 2.4, "times as long", opening / opening_half);
    const double opening_wide = get_quickest(1, [&] { return FIGURES{open_session(wide)}; })[0];
    const double opening_wider = get_quickest(1, [&] { return FIGURES{open_session(wider)}; })[0];
    // Ten times the wires: linear work stays near 10, quadratic work would come near 100.
    is_good &= print("open 10,000 wires without samples", 15, "times opening 1,000 wires",
                     opening_wider / opening_wide);

    // Pairs a line's title with the function that writes the inside of the signal set for a given
    // count.
    const std::pair<const char*, std::string (*)(int)> kinds[] = {
        {"open 20,000 conditions on groups", make_conditions},
        {"open 20,000 groups of the oldest layout", make_old_groups}};
    for (const auto& [what, make] : kinds) {
        const auto measure_opening = [&](int count) {
            // Replaces the session with 1000 wires, which has been measured by now and isn't
            // needed again. The temporary stream closes the file at the end of the statement,
            // before the child opens it.
            std::ofstream(wide) << "<session><instance name=\"i\"><signal_set name=\"s\">" << make(count)
                                << "</signal_set></instance></session>";
            return get_quickest(1, [&] { return FIGURES{open_session(wide)}; })[0];
        };
        // Each call writes its own file before it measures, so it doesn't matter which of the two
        // runs first. Ten times the groups may take up to 30 times as long, well below the 100 of
        // quadratic work.
        is_good &= print(what, 30, "times opening 2,000", measure_opening(20000) / measure_opening(2000));
    }

    std::printf("\nparse %.2f s, open %.2f s, save %.2f s, write %.2f s, look %.2f s, copy %.2f s\n", parsing,
                opening, saving[0], saving[1], looking[0], looking[2]);
    std::filesystem::remove_all(folder);
    return is_good ? 0 : 1;
}
