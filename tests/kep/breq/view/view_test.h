#pragma once

#include "../dialog/dialog_test.h"
#include "sample_log.h"

#include <mivq_locate_menu.h>
#include <mvr_data_log.h>
#include <mvr_xml_lock.h>
#include <QActionGroup>
#include <QApplication>
#include <QMenu>
#include <QTimer>
#include <thread>
#include <view/breq_view.h>
#include <view/breq_view_host.h>

// In place of the menus of the analyzer's window.
class STAND_IN_HOST : public BREQ_VIEW_HOST {
public:
    explicit STAND_IN_HOST(BREQ_TX_MANAGER* manager) {
        plugins.setProperty("action group", QVariant::fromValue(new QActionGroup(&plugins)));
        // An action group is exclusive by default, so checking one format unchecks the former one.
        auto* group = new QActionGroup(&formats);
        // Pairs of action id and display type in menu order. An id of 0 is no action but a
        // separator, so the 13 rows give 11 formats in three sections.
        const std::pair<int, int> actions[] = {{304, MVR_GTYPE_HEX},
                                               {312, MVR_GTYPE_UNSIGNED_DEC},
                                               {311, MVR_GTYPE_SIGNED_DEC},
                                               {310, MVR_GTYPE_SIGN_MAGNITUDE_DEC},
                                               {307, MVR_GTYPE_OCT},
                                               {303, MVR_GTYPE_BIN},
                                               {301, MVR_GTYPE_ASCII},
                                               {0, 0},
                                               {302, MVR_GTYPE_BAR},
                                               {305, MVR_GTYPE_LINE},
                                               {0, 0},
                                               {308, MVR_GTYPE_BAR_SIGNED},
                                               {309, MVR_GTYPE_LINE_SIGNED}};
        for (const auto& [id, type] : actions) {
            if (id == 0) {
                formats.addSeparator();
                continue;
            }
            QAction* action = manager->get_action(static_cast<MIVQ_ACTION_ENUM>(id), type);
            action->setCheckable(true);
            formats.addAction(group->addAction(action));
        }
    }

    QMenu* get_bus_display_format_menu() override { return &formats; }
    QMenu* get_plugin_menu() override { return &plugins; }
    MIVQ_LOCATE_MENU* get_locate_menu() override { return &locate; }
    void update_menus() override { ++updates; }

    QMenu formats;
    QMenu plugins;
    MIVQ_LOCATE_MENU locate{nullptr, "Locate"};
    int updates = 0;
};

// The demonstration's session in a view of 800 by 300 pixels.
class VIEW_TEST : public CONTROLLER_TEST {
protected:
    VIEW_TEST() {
        open_demo();
        view.resize(800, 300);
        view.show();
        refresh();
    }

    void refresh(int hint = BREQ_HINT_TRIGGER | BREQ_HINT_REFRESH) { view.on_update(nullptr, hint); }
    void show_tab(BREQ_WINDOW::TAB_KIND kind) {
        window.tab = {kind};
        refresh();
    }

    // Fills the dialog that the next command opens, and presses OK or closes it.
    static void answer(const std::function<void(QDialog&)>& fill, bool accepts = true) {
        // The timer fires in the event loop that the modal dialog runs, so answer() must come
        // before the command that opens it. The lambda copies its captures because answer() has
        // returned by then. A failed assertion leaves only the lambda.
        QTimer::singleShot(0, [=] {
            auto* dialog = qobject_cast<QDialog*>(QApplication::activeModalWidget());
            ASSERT_TRUE(dialog);
            fill(*dialog);
            accepts ? (void)press_ok(*dialog) : dialog->reject();
        });
    }

    // Shows a capture with these levels, one text for each data wire: light[0] to light[2], request, walk.
    void capture(const std::vector<std::string>& wires, int trigger = 0, const std::string& marks = "") {
        // Each call makes a new log for instance 0 and fills it before the view gets it, so the
        // view is not handed a half-filled one.
        MVR_DATA_LOG* log = manager.get_tx_session()->create_new_log(0);
        fill_log(log, wires, marks, trigger);
        manager.set_view_log(0, log);
        show_tab(BREQ_WINDOW::TAB_DATA);
    }

    // Fills the shown log with these captures in turn, as runs do, until it is destroyed. Each text has the
    // levels of all wires.
    std::jthread replace_samples(const std::vector<std::string>& captures) {
        // The log is looked up once, on the calling thread, and must outlive the returned thread.
        // Destroying the std::jthread requests the stop and joins. At least one capture is needed,
        // as the run number is taken modulo their count: with two captures, runs 0, 1, 2 show the
        // first, the second and the first again.
        return std::jthread([log = manager.get_data_log(), captures](const std::stop_token& end) {
            for (std::size_t run = 0; !end.stop_requested(); ++run) {
                // Yielding before the guard is taken gives a thread that waits for the lock a
                // chance between two runs.
                std::this_thread::yield();
                const MVR_XML_DOM_GUARD guard;
                fill_log(log, std::vector(5, captures[run % captures.size()]), "", 0);
            }
        });
    }

    STAND_IN_HOST host{&manager};
    // Declared after the host, whose address it gets, so it is also destroyed before the host.
    BREQ_VIEW view{nullptr, &manager, &host};
};
