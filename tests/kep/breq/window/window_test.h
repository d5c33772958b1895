/*
 * Gives window tests a main window and a private copy of the demonstration project in a temporary
 * folder. A test calls open() first, which adds the analyzer's window and loads a file from that
 * copy; the other accessors go through the window it stores.
 */
#pragma once

#include "../../../sys/hob/frame_test.h"
#include "../controller/controller_test.h"

#include <controller/breq_tx_manager.h>
#include <QTabWidget>
#include <QTemporaryDir>
#include <window/breq_frame_wnd.h>
#include <window/breq_layout_widget.h>

// The analyzer's window in the suite's main window, over a copy of the demonstration project.
class WINDOW_TEST : public FRAME_TEST {
protected:
    // The copy lets tests write to the project, and it disappears with the folder.
    void SetUp() override {
        FRAME_TEST::SetUp();
        copy_demonstration(folder.path().toStdString());
    }

    QString path(const char* name) const { return folder.filePath(name); }

    BREQ_FRAME_WND* open(bool detached = false, const char* name = "crossing.wdk") {
        window = add_tool<BREQ_FRAME_WND>(detached);
        EXPECT_TRUE(window->open_file(path(name)));
        settle();
        return window;
    }

    BREQ_TX_MANAGER* manager() const { return window->get_tx_manager(); }
    BREQ_LAYOUT_WIDGET* layout() const { return window->get_layout_widget(); }

    // The titles of an instance's tabs, the shown one in brackets.
    std::string tabs(int row = -1) const {
        std::string text;
        const QTabWidget* tabs = layout()->get_data_setup_tab_widget(row);
        // Without a tab widget for the row the result is empty. Otherwise it reads like "[Data],
        // Setup" when the first tab is shown.
        for (int i = 0; tabs && i < tabs->count(); ++i) {
            const std::string title = tabs->tabText(i).toStdString();
            text += (text.empty() ? "" : ", ") + (i == tabs->currentIndex() ? "[" + title + "]" : title);
        }
        return text;
    }

    ANSWERING_DISPLAY messages;
    const QTemporaryDir folder;
    // Becomes null by itself when the window is destroyed elsewhere.
    QPointer<BREQ_FRAME_WND> window;
};
