/*
 * Closes the main window's windows before the base fixture goes down, and hands out paths of short
 * files that vanish with the fixture.
 */
#pragma once

#include "frame_test.h"

#include <fstream>
#include <QTemporaryDir>

// An installation with a text editor, and files for it.
class TEXT_EDITOR_TEST : public FRAME_TEST {
protected:
    void SetUp() override {
        FRAME_TEST::SetUp();
        install_tool("pov_tedq");
    }

    void TearDown() override {
        main->close_all_windows(FIO_CLSID_NULL);
        settle();
        FRAME_TEST::TearDown();
    }

    QString write(const QString& name) {
        const QString path = m_directory.filePath(name);
        // The stream is a temporary, so the file is written and closed before its path is
        // returned.
        std::ofstream(path.toStdString()) << "text";
        return path;
    }

    QTemporaryDir m_directory;
};
