// How fast the analyzer's view shows and searches a large capture, in relation to a small one and to reading
// the samples at all.

#include "measuring.h"

#include "controller/breq_tx_manager.h"
#include "controller/breq_window.h"
#include "view/breq_view.h"

#include <fstream>
#include <iterator>
#include <mvr_data_log.h>
#include <mvr_tx_session.h>
#include <QApplication>
#include <QMouseEvent>
#include <QScrollBar>
#include <QTemporaryDir>
#include <random>

namespace {

constexpr int WIDTH = 1000;

// Shows the Data tab.
class WINDOW : public BREQ_WINDOW {
    // Answers like a window with no widgets of its own, in which nothing is hidden, modified or
    // compiled.
    HOB_FRAME_WND* get_frame_wnd() override { return nullptr; }
    bool is_used_last() const override { return true; }
    QWidget* get_widget() override { return nullptr; }
    bool is_main_window() const override { return false; }
    TAB get_shown_tab(int) const override { return {TAB_DATA}; }
    bool is_any_hierarchy_hidden() const override { return false; }
    bool is_hidden_by_hierarchy(const QString&) const override { return false; }
    void store_layout() override {}
    bool is_marked_modified() const override { return false; }
    void mark_modified(bool) override {}
    void add_to_view_menu(QAction*) override {}
    bool can_start_flow() const override { return false; }
    bool save_modified() override { return true; }
    void start_compilation(const std::function<bool()>&) override {}
    bool choose_plugin_hierarchy(const QStringList&, QString*) override { return false; }
    bool edit_plugin_options(BREQ_PLUGIN_STRUCT_LIST*) override { return false; }
};

// A session with one capture: of random samples, or of such that never change.
class CAPTURE {
public:
    CAPTURE(int depth, bool is_random) {
        m_manager.new_document("bench.wdk");
        {
            // The block ends the action before the log is made, so the log finds all 1,000 nodes
            // in place.
            const BREQ_ACTION_GUARD guard(&m_manager);
            for (int i = 0; i < WIDTH; ++i)
                m_manager.insert_node(QString("signal[%1]").arg(i), MVR_MTYPE_CLASSIC_TAP);
        }
        // The fixed seed gives the same samples in each run, so that the figures can be compared.
        std::minstd_rand random(1);
        // One character for each bit: 131,072 samples of 1,000 signals take 131,072,000 characters
        // of two bytes, about 262 MB.
        std::u16string samples(static_cast<std::size_t>(depth) * WIDTH, u'0');
        if (is_random)
            for (char16_t& sample : samples)
                sample = random() & 64 ? u'1' : u'0';
        MVR_DATA_LOG* log = m_manager.get_tx_session()->create_new_log(0);
        log->start_acquisition();
        log->translate_bit_stream(samples.c_str(), depth, depth / 2, false);
        log->end_acquisition();
        log->end_post_acq_processing();
        m_manager.set_view_log(0, log);
    }

    BREQ_TX_MANAGER* get_manager() { return &m_manager; }

private:
    int m_argc = 1;
    char m_name[6] = "bench";
    char* m_argv[2] = {m_name, nullptr};
    // QApplication keeps references to m_argc and m_argv, so these stand before it; the manager
    // stands after it and is destroyed first. Qt allows one application object at a time, so two
    // captures must not exist together.
    QApplication m_application{m_argc, m_argv};
    WINDOW m_window;
    BREQ_TX_MANAGER m_manager{&m_window};
};

// Takes the best of 60 rounds. The result starts at one second, so a slower step is reported as
// one second.
double get_quickest_step(const std::function<void()>& step) {
    double quickest = 1;
    for (int round = 0; round < 60; ++round)
        quickest = std::min(quickest, measure([&] {
                                step();
                                QApplication::processEvents(); // paints
                            }));
    return quickest;
}

// Indices into the figures of measure_view(); VIEW_FIGURES is their count and must stay last.
enum { REPAINT, SCROLL_DOWN, SCROLL_RIGHT, ZOOM, DRAG_TIME_BAR, REPAINT_BUS, VIEW_FIGURES };

FIGURES measure_view(int depth) {
    CAPTURE capture(depth, true);
    BREQ_TX_MANAGER* manager = capture.get_manager();
    QWidget window;
    window.resize(1600, 900);
    BREQ_VIEW view(&window, manager);
    view.resize(window.size());
    window.show();
    const auto refresh = [&] { view.on_update(nullptr, BREQ_HINT_TRIGGER | BREQ_HINT_REFRESH); };
    refresh();
    view.on_fit_in_window();
    QApplication::processEvents();

    FIGURES figures(VIEW_FIGURES);
    // update() only asks for a repaint; the painting happens in processEvents(), within the
    // measured time.
    figures[REPAINT] = get_quickest_step([&] { view.update(); });
    const auto scroll = [&](Qt::Orientation orientation) {
        for (QScrollBar* bar : view.findChildren<QScrollBar*>())
            if (bar->orientation() == orientation) bar->triggerAction(QAbstractSlider::SliderSingleStepAdd);
    };
    figures[SCROLL_DOWN] = get_quickest_step([&] { scroll(Qt::Vertical); });
    bool is_in = false;
    // The flag flips first, so the rounds zoom in and out by turns; after 60, an even number, the
    // last one has zoomed out.
    figures[ZOOM] = get_quickest_step([&] { (is_in = !is_in) ? view.on_zoom_in() : view.on_zoom_out(); });
    // Fitted to the window, the whole capture is visible and leaves nothing to scroll to the
    // right.
    view.on_zoom_in();
    figures[SCROLL_RIGHT] = get_quickest_step([&] { scroll(Qt::Horizontal); });

    view.on_fit_in_window();
    QPoint pointer(1500, 10); // on the ruler
    const auto use_mouse = [&](QEvent::Type type) {
        // A move event is caused by no button, while the left one counts as held.
        const auto button = type == QEvent::MouseMove ? Qt::NoButton : Qt::LeftButton;
        QMouseEvent event(type, pointer, view.mapToGlobal(pointer), button, Qt::LeftButton, Qt::NoModifier);
        QApplication::sendEvent(&view, &event);
    };
    use_mouse(QEvent::MouseButtonPress);
    use_mouse(QEvent::MouseButtonRelease);
    // This press stays held through the 60 moves, which take the pointer from 1,500 to 1,380 in
    // steps of two pixels.
    use_mouse(QEvent::MouseButtonPress);
    figures[DRAG_TIME_BAR] = get_quickest_step([&] {
        pointer.rx() -= 2;
        use_mouse(QEvent::MouseMove);
    });
    use_mouse(QEvent::MouseButtonRelease);

    {
        const BREQ_ACTION_GUARD guard(manager);
        // Makes one bus of all 1,000 signals. It comes last, as the figures above are for
        // ungrouped signals.
        manager->group_node(0, WIDTH - 1);
    }
    refresh();
    view.on_fit_in_window();
    figures[REPAINT_BUS] = get_quickest_step([&] { view.update(); });
    return figures;
}

FIGURES measure_searches(int depth) {
    // Without changes a search finds no reason to stop early and has to go through to the end.
    CAPTURE capture(depth, false);
    MVR_DATA_LOG* log = capture.get_manager()->get_data_log();
    BREQ_SAMPLES samples;
    samples.set_log(log);
    std::vector<BREQ_WIRE> wires(WIDTH);
    for (int i = 0; i < WIDTH; ++i)
        wires[i].index = i;
    // 999 zeros and a single one. All samples are zero, so no match exists, though all signals but
    // one agree.
    const std::string value = std::string(WIDTH - 1, '0') + '1';
    auto bits = std::make_unique<bool[]>(depth);
    // The list is evaluated from left to right; main() divides both searches by this first figure,
    // the reading of every wire.
    return {measure([&] {
                for (const BREQ_WIRE& wire : wires)
                    log->get_wire_bits(wire.index, 0, depth, bits.get());
            }),
            measure([&] { samples.find_next_change(wires, 0); }),
            measure([&] { samples.find_value(wires, value, 0, true); })};
}

// List View, and writing the same bytes to another file.
FIGURES measure_list_view(int depth) {
    constexpr int BUS_WIDTH = 8;
    CAPTURE capture(depth, true);
    BREQ_TX_MANAGER* manager = capture.get_manager();
    {
        const BREQ_ACTION_GUARD guard(manager);
        for (int bus = 0; bus < WIDTH / BUS_WIDTH; ++bus) {
            // Bus 0 groups rows 0 to 7 and then fills 0 to 8 with its own row, so bus 1 begins at
            // 9 and the last, bus 124, at 1,116.
            const int first = bus * (BUS_WIDTH + 1); // each bus before it has a row of its own
            manager->group_node(first, first + BUS_WIDTH - 1);
        }
    }
    BREQ_VIEW view(nullptr, manager);
    const QTemporaryDir directory;
    const QString list = directory.filePath("list.txt");
    const double writing_list = measure([&] {
        if (!view.write_list_view(list)) std::exit(1);
    });
    // Read into memory outside both measurements, so that the copy is timed for writing alone.
    std::ifstream stream(list.toStdString(), std::ios::binary);
    const std::string bytes{std::istreambuf_iterator<char>(stream), {}};
    const double writing = measure([&] {
        std::ofstream copy(directory.filePath("copy.txt").toStdString(), std::ios::binary);
        // The flush brings the handing over of buffered bytes into the measured time and a late
        // write error to light.
        if (!copy.write(bytes.data(), bytes.size()).flush()) std::exit(1);
    });
    return {writing_list, writing};
}

} // namespace

int main() {
    // The 0 keeps a platform that is already set in the environment.
    setenv("QT_QPA_PLATFORM", "offscreen", 0);
    constexpr int DEPTH = 131072;
    const FIGURES small = get_quickest(VIEW_FIGURES, [] { return measure_view(128); });
    const FIGURES large = get_quickest(VIEW_FIGURES, [] { return measure_view(DEPTH); });
    const FIGURES searches = get_quickest(3, [] { return measure_searches(DEPTH); });
    std::printf("131072 samples of 1000 signals\n\n");
    bool is_good = print("repaint with 128 samples", 16, "ms", small[REPAINT] * 1000);
    // print() is called before its result is combined, so a figure over its limit does not keep
    // the later ones from being printed.
    const auto compare = [&](const char* what, double limit, const char* unit, double figure, double base) {
        is_good &= print(what, limit, unit, figure / base);
    };
    const char* const same = "times the same with 128 samples";
    compare("repaint", 3, same, large[REPAINT], small[REPAINT]);
    compare("repaint of one bus of all signals", 3, same, large[REPAINT_BUS], small[REPAINT_BUS]);
    // Measured against the large capture's own repaint: a scroll of 4.2 ms against a repaint of 3
    // ms gives 1.4 and stays within 1.5.
    compare("scroll down", 1.5, "times a repaint", large[SCROLL_DOWN], large[REPAINT]);
    compare("scroll to the right", 1.5, "times a repaint", large[SCROLL_RIGHT], large[REPAINT]);
    compare("zoom in or out", 1.5, "times a repaint", large[ZOOM], large[REPAINT]);
    compare("drag a time bar near the end", 0.8, "times a repaint", large[DRAG_TIME_BAR], large[REPAINT]);
    compare("next transition without a change", 1, "times reading all signals", searches[1], searches[0]);
    compare("search for a value that is not there", 1, "times reading all signals", searches[2], searches[0]);
    const FIGURES list = get_quickest(2, [] { return measure_list_view(DEPTH); });
    is_good &= print("List View of 125 buses", 30, "times writing the same bytes", list[0] / list[1]);
    return is_good ? 0 : 1;
}
