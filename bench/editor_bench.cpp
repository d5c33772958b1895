// How long the analyzer's window is busy with an edit, with the start of a run and with a capture that
// arrives, in relation to a repaint of its signals; and how much memory a capture takes that is kept.

#include "measuring.h"
#include "shell.h"

#include "controller/breq_tx_manager.h"
#include "view/breq_view.h"
#include "window/breq_frame_wnd.h"
#include "window/breq_instance_widget.h"
#include "window/breq_layout_widget.h"

#include <hob_frame_mgr.h>
#include <mvr_data_log.h>
#include <mvr_tx_session.h>
#include <random>

namespace {

constexpr int DEPTH = 131072;
constexpr int WIDTH = 1000;

// Time until nothing is left to do.
double measure_until_idle(const std::function<void()>& step) {
    // Only this thread's processor time counts; what other threads do for the window doesn't show
    // up in the figure.
    return measure_thread([&] {
        step();
        for (int turn = 0; turn < 10; ++turn) { // what one turn queues is done in the next one
            // Has to be asked for by name: processEvents() leaves deferred deletions alone when no
            // event loop runs.
            QCoreApplication::sendPostedEvents(nullptr, QEvent::DeferredDelete);
            QCoreApplication::processEvents();
        }
    });
}

// Places in the list of figures. The last name is the length of the list, which run_apart()
// compares with what the child returns.
enum { REPAINT_SETUP, EDIT, START, REPAINT_DATA, CAPTURE, KEPT_MEMORY, FIGURE_COUNT };

// Takes all figures from one window, in an order that matters: first without samples, then with a
// capture, and at the end with captures that are kept, since those would weigh on everything after
// them.
FIGURES measure_window() {
    const SHELL shell;
    BREQ_FRAME_WND window(hob_get_app()->get_frame_wnd_mgr()->get_frame_info(MIV_CLSID_BRE_DEFAULT_DOC),
                          HOB_FW_DETACHED);
    window.new_file();
    window.resize(1600, 900);
    BREQ_TX_MANAGER* manager = window.get_tx_manager();
    {
        const BREQ_ACTION_GUARD guard(manager);
        for (int i = 0; i < WIDTH; ++i)
            manager->insert_node(QString("signal[%1]").arg(i), MVR_MTYPE_CLASSIC_TAP);
    }
    manager->set_sample_depth("128 K");
    window.show();
    manager->update_all_views(nullptr, BREQ_HINT_REFRESH | BREQ_HINT_TRIGGER | BREQ_HINT_LAYOUT);
    // Works off what filling and showing the window has queued, or the first repaint would be
    // charged with it.
    measure_until_idle([] {});

    BREQ_VIEW* view = window.get_layout_widget()->get_view();
    // Hides the function of the same name in measuring.h: this one repeats a step five times in
    // the same process and window. The 1000 seconds only have to be more than any round takes.
    const auto get_quickest = [](auto step) {
        double quickest = 1000;
        for (int round = 0; round < 5; ++round)
            quickest = std::min(quickest, measure_until_idle(step));
        return quickest;
    };
    FIGURES figures(FIGURE_COUNT);
    // update() merely queues a paint event; the turns of measure_until_idle() carry it out within
    // the measured time.
    figures[REPAINT_SETUP] = get_quickest([&] { view->update(); });
    bool is_high = false;
    figures[EDIT] = get_quickest([&] {
        {
            const BREQ_ACTION_GUARD guard(manager);
            // Flips with each round, high first and then low, so that every edit is a real change.
            manager->set_trigger(0, 0, (is_high = !is_high) ? MVR_CTYPE_HIGH : MVR_CTYPE_LOW, -1);
        }
        manager->update_all_views(nullptr, BREQ_HINT_REFRESH | BREQ_HINT_TRIGGER);
    });

    // Without a cable the run ends at once.
    manager->commit_session(); // gives it a clock
    BREQ_INSTANCE_WIDGET* panel = window.get_layout_widget()->findChild<BREQ_INSTANCE_WIDGET*>();
    figures[START] = 1000;
    for (int round = 0; round < 5; ++round) {
        // Only the call itself is measured. The loop below waits, uncounted, until the run is
        // over, so that the next round starts from rest.
        figures[START] = std::min(figures[START], measure_thread([&] { panel->on_tools_go(); }));
        while (manager->is_any_instance_acquiring())
            QCoreApplication::processEvents();
    }

    // The fixed seed gives every process the same samples, which keeps the rounds comparable.
    std::minstd_rand random(1);
    std::u16string samples(static_cast<std::size_t>(DEPTH) * WIDTH, u'0');
    for (char16_t& sample : samples)
        sample = random() & 64 ? u'1' : u'0';
    const auto tell = [&](unsigned hint) { manager->update_all_views(nullptr, static_cast<int>(hint)); };
    // What happens when an acquisition starts, and when it has brought its samples and ends.
    const auto start = [&] {
        // The log becomes the visible one while it is still empty, as in a real run; the samples
        // come only after the window has settled.
        MVR_DATA_LOG* log = manager->get_tx_session()->create_new_log(0);
        log->start_acquisition();
        manager->set_view_log(0, log);
        tell(BREQ_HINT_RUNNING | BREQ_HINT_JTAG | BREQ_HINT_LOGS | BREQ_HINT_CONFIG);
        tell(BREQ_HINT_REFRESH | BREQ_HINT_CANVAS | BREQ_HINT_TRIGGER);
        measure_until_idle([] {});
        log->translate_bit_stream(samples.c_str(), DEPTH, DEPTH / 2, false);
        log->end_acquisition();
        return log;
    };
    const auto show = [&](MVR_DATA_LOG* log) {
        // Repeats the notices that follow a capture, one after the other. Views that redo their
        // work for each of them make the figure grow.
        manager->set_view_log(0, log);
        tell(BREQ_HINT_CAPTURED | BREQ_HINT_LAYOUT);
        tell(BREQ_HINT_REFRESH | BREQ_HINT_TRIGGER | BREQ_HINT_LOGS);
        tell(BREQ_HINT_IDLE | BREQ_HINT_REFRESH | BREQ_HINT_LAYOUT | BREQ_HINT_INSTANCES | BREQ_HINT_CANVAS |
             BREQ_HINT_LOGS | BREQ_HINT_CONFIG | BREQ_HINT_TRIGGER);
        tell(BREQ_HINT_IDLE | BREQ_HINT_JTAG);
    };
    figures[CAPTURE] = 1000;
    for (int round = 0; round < 5; ++round) {
        // Outside the measurement: translating the sample text is not part of what the window is
        // charged with.
        MVR_DATA_LOG* log = start();
        figures[CAPTURE] = std::min(figures[CAPTURE], measure_until_idle([&] { show(log); }));
    }
    // Comes after the captures, so that this repaint has samples to draw. It is the measure for
    // CAPTURE, while EDIT and START are compared with the repaint without samples.
    figures[REPAINT_DATA] = get_quickest([&] { view->update(); });

    manager->set_logging(true);
    // One capture before the first reading, so that what is allocated just once is not counted as
    // the price of a kept one.
    show(start());
    const double memory = get_memory();
    constexpr int KEPT = 4;
    for (int i = 0; i < KEPT; ++i)
        show(start());
    // The average of four captures. The sample text is in both readings and cancels out.
    figures[KEPT_MEMORY] = (get_memory() - memory) / KEPT;
    return figures;
}

} // namespace

int main() {
    // The 0 keeps a platform that the caller has already chosen.
    setenv("QT_QPA_PLATFORM", "offscreen", 0);
    const FIGURES figures = get_quickest(FIGURE_COUNT, measure_window);
    std::printf("A window with 1000 signals, %.1f ms for a repaint\n\n", figures[REPAINT_SETUP] * 1000);
    const char* const unit = "times a repaint";
    bool is_good = print("edit of one condition", 2, unit, figures[EDIT] / figures[REPAINT_SETUP]);
    is_good &= print("start of a run without a change", 3, unit, figures[START] / figures[REPAINT_SETUP]);
    is_good &= print("capture of 131072 samples", 4, unit, figures[CAPTURE] / figures[REPAINT_DATA]);
    // One bit for each sample is 1000 * 131072 / 8 = 16,384,000 bytes, so the limit is about 21.3
    // MB for a capture.
    is_good &= print("memory of a kept capture", 1.3, "times one bit for each sample",
                     figures[KEPT_MEMORY] / (static_cast<double>(WIDTH) * DEPTH / 8));
    return is_good ? 0 : 1;
}
