// How fast the waveforms of a large capture are painted and searched, in relation to a small one and to
// reading the samples at all.

#include "measuring.h"

#include "view/breq_ruler_painter.h"
#include "view/breq_wave_painter.h"

#include <mvr_data_instance.h>
#include <mvr_data_log.h>
#include <mvr_data_manager.h>
#include <mvr_data_session.h>
#include <mvr_data_signal_set.h>
#include <mvr_data_trigger.h>
#include <QApplication>
#include <QImage>
#include <QPainter>

#include <random>

namespace {

constexpr int WIDTH = 1000;
constexpr QSize WINDOW(1600, 900);
constexpr int LIST_WIDTH = 286;
constexpr int HEADER_HEIGHT = 43;
constexpr int ROW_HEIGHT = 20;

// Random samples, or such that never change.
MVR_DATA_LOG* make_log(int depth, bool is_random) {
    MVR_DATA_SESSION* session = MVR_DATA_MANAGER::get_data_repository_manager()->create_session("bench");
    MVR_DATA_SIGNAL_SET* set = session->create_wendrak_instance("large")->create_signal_set("signals", false);
    for (int i = 0; i < WIDTH; ++i)
        set->append(set->create_wire(("signal[" + std::to_string(i) + "]").c_str(), MVR_WTYPE_BOTH,
                                     MVR_MTYPE_CLASSIC_TAP, true, nullptr, false),
                    true);
    std::minstd_rand random(1);
    std::u16string samples(static_cast<std::size_t>(depth) * WIDTH, u'0');
    if (is_random)
        for (char16_t& sample : samples)
            sample = random() & 64 ? u'1' : u'0';
    MVR_DATA_LOG* log = set->create_trigger("trigger", false)->create_log("log", false);
    log->start_acquisition();
    log->translate_bit_stream(samples.c_str(), depth, depth / 2, false);
    log->end_acquisition();
    log->end_post_acq_processing();
    return log;
}

std::vector<BREQ_WIRE> get_all_wires() {
    std::vector<BREQ_WIRE> wires(WIDTH);
    for (int i = 0; i < WIDTH; ++i)
        wires[i].index = i;
    return wires;
}

// The waveform column of a window, with the rows that it has room for.
double measure_repaint(const BREQ_SAMPLES& samples, bool is_bus) {
    const std::vector<BREQ_WIRE> wires = get_all_wires();
    const QRect cell(LIST_WIDTH + 2, 2, WINDOW.width() - LIST_WIDTH - 4, ROW_HEIGHT - 2);
    const int depth = samples.get_depth();
    const BREQ_TIME_AXIS axis(depth, 0, depth, cell.left(), (cell.width() - 2.0) / depth);
    const BREQ_TIME_BARS bars;
    const BREQ_TIME_UNITS units;
    const BREQ_TIME_LABELS labels(samples, bars, units, BREQ_PARTS_NONE, 0);
    const BREQ_VALUE_FORMAT format{[](std::string_view) { return BREQ_VALUE_TEXT(); }, WIDTH / 4};
    QImage image(WINDOW, QImage::Format_RGB32);
    double quickest = 1;
    for (int round = 0; round < 20; ++round) {
        const double time = measure([&] {
            QPainter painter(&image);
            painter.fillRect(image.rect(), Qt::white);
            BREQ_RULER_PAINTER ruler(&painter, samples, axis, labels, {{23, 0, 20}, WINDOW.height()});
            ruler.draw_ruler(cell);
            ruler.paint_header_ruler(cell.translated(0, 23), 2);
            BREQ_WAVE_PAINTER waves(&painter, samples, axis);
            for (int y = HEADER_HEIGHT, wire = 0; y < WINDOW.height(); y += ROW_HEIGHT) {
                if (is_bus)
                    waves.draw_bus_wave(wires, format, cell.translated(0, y), false);
                else
                    waves.draw_bit_wave(wires[wire++], cell.translated(0, y), false);
                if (is_bus) break;
            }
        });
        quickest = std::min(quickest, time);
    }
    return quickest;
}

double measure_reading(const MVR_DATA_LOG* log) {
    auto bits = std::make_unique<bool[]>(log->get_data_sample_depth());
    return measure([&] {
        for (int wire = 0; wire < WIDTH; ++wire)
            log->get_wire_bits(wire, 0, log->get_data_sample_depth(), bits.get());
    });
}

FIGURES measure_capture(int depth) {
    int argc = 1;
    char name[] = "view_bench";
    char* argv[] = {name, nullptr};
    const QApplication app(argc, argv);
    BREQ_SAMPLES samples;
    samples.set_log(make_log(depth, true));
    const FIGURES figures{measure_repaint(samples, false), measure_repaint(samples, true)};
    samples.set_log(nullptr);
    return figures;
}

FIGURES measure_searches(int depth) {
    BREQ_SAMPLES samples;
    MVR_DATA_LOG* log = make_log(depth, false);
    samples.set_log(log);
    const std::vector<BREQ_WIRE> wires = get_all_wires();
    const std::string ones(WIDTH - 1, '0');
    const FIGURES figures{measure_reading(log), measure([&] { samples.find_next_change(wires, 0); }),
                          measure([&] { samples.find_value(wires, ones + '1', 0, true); })};
    samples.set_log(nullptr);
    return figures;
}

} // namespace

int main() {
    setenv("QT_QPA_PLATFORM", "offscreen", 0);
    constexpr int DEPTH = 131072;
    const FIGURES small = get_quickest(2, [] { return measure_capture(128); });
    const FIGURES large = get_quickest(2, [] { return measure_capture(DEPTH); });
    const FIGURES searches = get_quickest(3, [] { return measure_searches(DEPTH); });
    std::printf("131072 samples of 1000 signals\n\n");
    bool is_good = print("repaint with 128 samples", 16, "ms", small[0] * 1000);
    is_good &= print("repaint", 3, "times the same with 128 samples", large[0] / small[0]);
    is_good &=
        print("repaint of one bus of all signals", 3, "times the same with 128 samples", large[1] / small[1]);
    is_good &=
        print("next transition without a change", 1, "times reading all signals", searches[1] / searches[0]);
    is_good &= print("search for a value that is not there", 1, "times reading all signals",
                     searches[2] / searches[0]);
    return is_good ? 0 : 1;
}
