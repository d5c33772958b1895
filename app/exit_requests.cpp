#include "exit_requests.h"

#include <cerrno>
#include <csignal>
#include <fcntl.h>
#include <hob_frame_wnd.h>
#include <kyo_flow.h>
#include <poll.h>
#include <QApplication>
#include <QSessionManager>
#include <QSocketNotifier>
#include <thread>
#include <unistd.h>
#include <zyl_msg.h>
#include <zyl_ztcl.h>

static int wake_up[2]; // a pipe, as a signal may come in the middle of anything

extern "C" {
static void on_signal(int signal) {
    const int error = errno;
    if (MSG_DISPLAY::m_no_msg_box) {
        std::signal(signal, SIG_DFL);
        std::raise(signal);
    } else {
        static_cast<void>(::write(wake_up[1], "", 1) == 1);
        // The second one ends the program at once. A closed terminal sends its own more than once.
        if (signal != SIGHUP)
            for (const int next : {SIGINT, SIGTERM})
                std::signal(next, SIG_DFL);
    }
    errno = error;
}
}

// Ends scripts that keep the program from reading a request. It runs as long as the process.
static void watch_requests() {
    constexpr std::chrono::milliseconds PATIENCE(200);
    pollfd request{wake_up[0], POLLIN, 0};
    for (;;) {
        ::poll(&request, 1, -1);
        std::this_thread::sleep_for(PATIENCE);
        if (::poll(&request, 1, 0) > 0) ztcl_interrupt();
    }
}

// Exit would ask first whether the other windows may go, too. Whoever ends the program means them all. What
// opened a dialog needs them.
static bool close_windows(HOB_FRAME_WND* main) {
    return !QApplication::activeModalWidget() &&
           (flow_is_active() || main->close_all_windows(FIO_CLSID_NULL)) && main->close();
}

EXIT_REQUESTS::EXIT_REQUESTS() {
    constexpr int INTERVAL = 100; // milliseconds
    m_next_try.setInterval(INTERVAL);
    connect(&m_next_try, &QTimer::timeout, this, &EXIT_REQUESTS::close_window);
    connect(qApp, &QGuiApplication::commitDataRequest, this, &EXIT_REQUESTS::commit_data);
    if (::pipe2(wake_up, O_CLOEXEC | O_NONBLOCK) != 0) return;
    auto* notifier = new QSocketNotifier(wake_up[0], QSocketNotifier::Read, this);
    connect(notifier, &QSocketNotifier::activated, this, [this] {
        char bytes[16];
        static_cast<void>(::read(wake_up[0], bytes, sizeof bytes) > 0);
        ztcl_interrupt();
        if (!m_is_asking) m_next_try.start();
    });
    std::thread(watch_requests).detach();
    take_signals();
}

void EXIT_REQUESTS::take_signals() {
    for (const int signal : {SIGHUP, SIGINT, SIGTERM}) {
        struct sigaction action = {};
        if (::sigaction(signal, nullptr, &action) != 0 || action.sa_handler == SIG_IGN)
            continue; // as with nohup
        action.sa_handler = on_signal;
        action.sa_flags = SA_RESTART;
        ::sigaction(signal, &action, nullptr);
    }
}

// Menus go, and a dialog is waited for.
void EXIT_REQUESTS::close_window() {
    HOB_FRAME_WND* window = hob_get_main_frame_wnd();
    if (QWidget* menu = QApplication::activePopupWidget()) {
        menu->close();
    } else if (window && !QApplication::activeModalWidget()) {
        m_next_try.stop();
        window->setWindowState(window->windowState() & ~Qt::WindowMinimized);
        window->activateWindow();
        m_is_asking = true;
        close_windows(window);
        m_is_asking = false;
        take_signals();
    }
}

void EXIT_REQUESTS::commit_data(QSessionManager& session) {
    HOB_FRAME_WND* window = hob_get_main_frame_wnd();
    if (MSG_DISPLAY::m_no_msg_box || !window || !session.allowsInteraction()) return;
    if (close_windows(window))
        session.release();
    else
        session.cancel();
}
