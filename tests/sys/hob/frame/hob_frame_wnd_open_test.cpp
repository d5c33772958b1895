/*
 * Opens files by drop, by direct call, through a link and by relative path, and checks which
 * window gets them and under which path. The tests write real files below m_directory and then ask
 * the windows what they hold. answer() comes before a step that may put a question; asked and
 * question are read after it.
 */
#include "text_editor_test.h"

#include <hob_file_menu.h>
#include <hob_menu.h>
#include <QDir>
#include <QDropEvent>
#include <QMimeData>

using HOB_FRAME_WND_OPEN_TEST = TEXT_EDITOR_TEST;

TEST_F(HOB_FRAME_WND_OPEN_TEST, DroppedFilesOpenInTheirOrder) {
    QMimeData data;
    // none.v is not written, so a missing file lies between two good ones: it costs one question,
    // and the file after it still opens.
    data.setUrls({QUrl::fromLocalFile(write("b.v")), QUrl::fromLocalFile(m_directory.filePath("none.v")),
                  QUrl::fromLocalFile(write("a 1.v"))});
    QDropEvent drop(QPointF(10, 10), Qt::CopyAction, &data, Qt::LeftButton, Qt::NoModifier);
    answer(true);
    static_cast<QObject*>(main)->event(&drop); // Qt delivers one only after the drag came in
    EXPECT_EQ(question, "Can't find file " + m_directory.filePath("none.v"));
    QStringList files;
    for (const HOB_FRAME_WND* window : main->get_opened_frame_wnd_list(MIV_CLSID_TED_VERILOG_DOC))
        files.append(window->get_qstring_filepath());
    EXPECT_EQ(files, QStringList({m_directory.filePath("b.v"), m_directory.filePath("a 1.v")}));
}

TEST_F(HOB_FRAME_WND_OPEN_TEST, ToolThatIsTheMainWindowOpensItsOwnKindItself) {
    TEST_WND window(get_info(MIV_CLSID_BRE_DEFAULT_DOC), HOB_FW_MAIN);
    answer(true);
    EXPECT_FALSE(window.open_file(m_directory.filePath("none.wdk"), false, false, false, true, true));
    EXPECT_EQ(asked, 1);
    EXPECT_TRUE(window.open_file(write("a.wdk"), false, false, false, true, true));
    EXPECT_EQ(window.get_qstring_filepath(), m_directory.filePath("a.wdk"));
    // A text file is not of this window's kind, so it goes to main while a.wdk stays here.
    EXPECT_TRUE(window.open_file(write("b.txt"), false, false, false, true, true));
    EXPECT_EQ(window.get_qstring_filepath(), m_directory.filePath("a.wdk"));
    EXPECT_TRUE(main->find_open_file(m_directory.filePath("b.txt"), false));
}

TEST_F(HOB_FRAME_WND_OPEN_TEST, AFileHasOneWindowByAllItsPaths) {
    const auto find = [this](const char* name) {
        return main->find_open_file(m_directory.filePath(name), false);
    };
    ASSERT_TRUE(QFile::link(m_directory.path(), m_directory.filePath("link")));
    EXPECT_TRUE(main->open_file(write("a.v"), false, false, false, true, true));
    EXPECT_TRUE(find("link/a.v"));
    EXPECT_FALSE(find("link/b.v"));
    ASSERT_TRUE(QFile::remove(m_directory.filePath("a.v")));
    // A path that is gone has no canonical form, so two such paths must not count as equal for
    // that.
    EXPECT_TRUE(find("a.v"));
    EXPECT_FALSE(find("b.v")) << "neither of them is there";
}

TEST_F(HOB_FRAME_WND_OPEN_TEST, FilesAreKnownByTheirFullPath) {
    const QString old_directory = QDir::currentPath();
    const QString path = write("a.v");
    QDir::setCurrent(m_directory.path());
    EXPECT_TRUE(main->open_file("a.v", false, false, false, true, true));
    // Restored before the checks, so that a stored relative name would no longer lead to the file.
    QDir::setCurrent(old_directory);
    EXPECT_EQ(main->get_active_window()->get_qstring_filepath(), path);
    EXPECT_EQ(main->get_menu()->get_file_menu()->get_file_actions()[0]->text(), "&1 " + path);
}
