#pragma once

#include <functional>
#include <gtest/gtest.h>
#include <hob_app.h>
#include <hob_frame_info.h>
#include <hob_frame_mgr.h>
#include <hob_frame_wnd.h>
#include <hob_mdi_sub_wnd.h>
#include <mivq_mdi_area.h>
#include <QApplication>
#include <QDialog>
#include <QFile>
#include <QFileInfo>
#include <QLabel>
#include <QPointer>
#include <QTimer>
#include <zyl_gen.h>
#include <zyl_ntfq.h>
#include <zyl_thr.h>

extern const char STAND_IN_TOOL[];

// A tool window whose saving a test can watch and make fail.
class TEST_WND : public HOB_FRAME_WND {
public:
    using HOB_FRAME_WND::HOB_FRAME_WND;
    using HOB_FRAME_WND::save_as;
    using HOB_FRAME_WND::save_dockable_windows_state;
    using HOB_FRAME_WND::set_filepath;
    using HOB_FRAME_WND::set_untitled;
    using MIVQ_MAIN_WINDOW::create_mdi_area;

    bool save_file(const QString& path) override {
        saved.append(path);
        return can_save && HOB_FRAME_WND::save_file(path);
    }

    bool can_save = true;
    QStringList saved;
};

// Does something when a flow has started and the windows know it.
class FLOW_WATCHER : public NTFQ_NOTIFY_TARGET {
public:
    explicit FLOW_WATCHER(std::function<void()> action)
        : m_action(std::move(action)) {}

    bool on_ntfq_notify(int id, std::uint64_t, bool ok) override {
        if (id == ntfq_get_message(NTFQ_MSG_NOTIFY_FLOW_START)) m_action();
        return ok;
    }
    const NTFQ_MESSAGE_MAP* get_message_map() const override { return nullptr; }

private:
    std::function<void()> m_action;
};

// The suite's main window with tool windows in its MDI area and beside it.
class FRAME_TEST : public testing::Test {
protected:
    void SetUp() override {
        main = new TEST_WND(get_info(MIV_CLSID_PJM_PROJECT), HOB_FW_KETTRIC_MAIN);
        main->create_mdi_area();
        hob_get_app()->set_main_window(main);
        main->show();
    }

    void TearDown() override {
        for (const QPointer<HOB_FRAME_WND>& tool : m_tools)
            if (tool) delete tool->parentWidget();
        delete main;
        hob_get_app()->set_main_window(nullptr);
        QCoreApplication::sendPostedEvents(nullptr, QEvent::DeferredDelete);
        for (const QString& library : m_libraries)
            QFile::remove(library);
    }

    // Lets the shell find a stand-in for the tool library of that name.
    void install_tool(const std::string& name) {
        m_libraries.append(QString::fromStdString(gen_get_module_path() + "lib" + name + thr_drl_suffix()));
        // A test that did not end may have left one.
        if (QFileInfo(m_libraries.last()).isSymLink()) QFile::remove(m_libraries.last());
        ASSERT_TRUE(QFile::link(STAND_IN_TOOL, m_libraries.last()));
    }

    // Lets closed windows go and queued slots run.
    static void settle() {
        QCoreApplication::sendPostedEvents(nullptr, QEvent::DeferredDelete);
        QCoreApplication::processEvents();
    }

    static HOB_FRAME_INFO* get_info(const GUID& clsid) {
        return hob_get_app()->get_frame_wnd_mgr()->get_frame_info(clsid);
    }

    // Places a window as the frame manager does.
    template <class WND = TEST_WND>
    WND* add_tool(bool detached, const GUID& clsid = MIV_CLSID_BRE_DEFAULT_DOC) {
        auto* tool = new WND(get_info(clsid), detached ? HOB_FW_KETTRIC_DETACHED : HOB_FW_KETTRIC_ATTACHED);
        auto* sub = new HOB_MDI_SUB_WND;
        sub->setAttribute(Qt::WA_DeleteOnClose);
        sub->setWidget(tool);
        if (detached) {
            main->add_to_detached_list(sub);
            tool->detach_window();
        } else {
            main->get_mdi_area()->addSubWindow(sub);
            tool->attach_window();
        }
        sub->show();
        m_tools.append(tool);
        return tool;
    }

    // Answers the next question. `asked` counts them, `question` is the last one's text, or the dialog's
    // title.
    void answer(bool accept) {
        m_answer.disconnect();
        QObject::connect(&m_answer, &QTimer::timeout, [this, accept] {
            auto* dialog = qobject_cast<QDialog*>(QApplication::activeModalWidget());
            if (!dialog) return; // events also run before the question is up
            m_answer.stop();
            ++asked;
            const auto* text = dialog->findChild<QLabel*>("text");
            question = text ? text->text() : dialog->windowTitle();
            accept ? dialog->accept() : dialog->reject();
        });
        m_answer.start(1);
    }

    QPointer<TEST_WND> main;
    int asked = 0;
    QString question;

private:
    QList<QPointer<HOB_FRAME_WND>> m_tools;
    QStringList m_libraries;
    QTimer m_answer;
};
