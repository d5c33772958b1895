#pragma once

#include "frame_test.h"

#include <QDir>
#include <QTemporaryDir>
#include <zyl_ztcl.h>

// Runs scripts as a user does, with a main window and an empty current directory. Nobody answers boxes.
class TCL_TEST : public FRAME_TEST {
protected:
    struct CASE {
        std::string script;
        std::string result;
    };

    void SetUp() override {
        FRAME_TEST::SetUp();
        for (const char* package : {"hob", "project_ui"})
            ASSERT_EQ(ztcl_package_require(m_interp, package), TCL_OK);
        QDir::setCurrent(m_directory.path());
        MSG_DISPLAY::m_no_msg_box = true;
    }

    void TearDown() override {
        run("project_close");
        if (main) main->close_all_windows(FIO_CLSID_NULL);
        settle();
        MSG_DISPLAY::m_no_msg_box = false;
        QDir::setCurrent(m_old_directory);
        FRAME_TEST::TearDown();
    }

    // The script's result; after an error its message, with "! " before it.
    std::string run(const std::string& script) const {
        const int status = Tcl_EvalEx(m_interp, script.c_str(), -1, TCL_EVAL_GLOBAL);
        return (status == TCL_OK ? "" : "! ") + std::string(Tcl_GetStringResult(m_interp));
    }

    // "! " stands for the text of a command that does not say why it failed.
    void check(const std::vector<CASE>& cases) const {
        for (const CASE& test : cases) {
            const std::string command = test.script.substr(0, test.script.find(' '));
            EXPECT_EQ(run(test.script),
                      test.result == "! " ? "! ERROR: The command " + command + " failed." : test.result)
                << test.script;
        }
    }

    // The same for what the script prints.
    std::string run_and_read_output(const std::string& script) const {
        testing::internal::CaptureStdout();
        run(script);
        return testing::internal::GetCapturedStdout();
    }

    std::string path(const QString& name) const { return m_directory.filePath(name).toStdString(); }

    static std::string read(const std::string& path) {
        QFile file(QString::fromStdString(path));
        return file.open(QIODevice::ReadOnly) ? file.readAll().toStdString() : "(no file)";
    }

    static void write(const std::string& path, const QByteArray& text) {
        QFile file(QString::fromStdString(path));
        ASSERT_TRUE(file.open(QIODevice::WriteOnly) && file.write(text) == text.size());
    }

private:
    Tcl_Interp* m_interp = ztcl_get_interpreter();
    QTemporaryDir m_directory;
    QString m_old_directory = QDir::currentPath();
};

inline constexpr char NO_PROJECT[] = "! ERROR: You must open a project before you can use this command.";
