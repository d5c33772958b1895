/*
 * Checks how workspaces are streamed and how their manager keeps them by name. write() and read()
 * turn a workspace into bytes and back, and read() returns the stream's status so that damaged
 * input can be told from good.
 */
#include <gtest/gtest.h>
#include <hob_workspace_mgr.h>
#include <QIODevice>

namespace {

QByteArray write(const HOB_WORKSPACE& workspace) {
    QByteArray bytes;
    QDataStream stream(&bytes, QIODevice::WriteOnly);
    stream << workspace;
    return bytes;
}

QDataStream::Status read(const QByteArray& bytes, HOB_WORKSPACE* workspace) {
    QDataStream stream(bytes);
    stream >> *workspace;
    return stream.status();
}

} // namespace

TEST(HOB_WORKSPACE, StreamFormHoldsNameFilesAndWindows) {
    QByteArray expected;
    QDataStream stream(&expected, QIODevice::WriteOnly);
    stream << QString("name") << quint32(0) << quint32(0);
    EXPECT_EQ(write(HOB_WORKSPACE("name")), expected);

    HOB_SAVED_WINDOW first, second;
    const HOB_WORKSPACE workspace("w", {&first, &second}, {"a.v", "b.v"});
    HOB_WORKSPACE copy;
    EXPECT_EQ(read(write(workspace), &copy), QDataStream::Ok);
    EXPECT_EQ(copy.get_workspace_name(), "w");
    EXPECT_EQ(copy.get_saved_files(), QList<QString>({"a.v", "b.v"}));
    ASSERT_EQ(copy.get_saved_windows().size(), 2);
    // Reading creates new windows, which the workspace leaves to its user to delete.
    qDeleteAll(copy.get_saved_windows());
}

TEST(HOB_WORKSPACE, DamagedStreamLeavesTheWorkspaceAsItWas) {
    HOB_SAVED_WINDOW window;
    const QByteArray good = write(HOB_WORKSPACE("w", {&window}, {"a.v"}));
    HOB_WORKSPACE workspace("old");
    // Every prefix from no bytes to one byte short must fail, so the name may change only after
    // the whole workspace was read.
    for (qsizetype length = 0; length < good.size(); ++length) {
        EXPECT_NE(read(good.left(length), &workspace), QDataStream::Ok) << length;
        EXPECT_EQ(workspace.get_workspace_name(), "old");
    }
    // Counts of files and of windows that no stream can hold.
    const QByteArray name = good.left(4 + 2);
    // The name "w" is 4 bytes of length and 2 of UTF-16, so these four bytes are read as the count
    // of files, 4294967295. Four zero bytes before them move that number to the count of windows.
    const QByteArray many(4, '\xff');
    EXPECT_NE(read(name + many, &workspace), QDataStream::Ok);
    EXPECT_NE(read(name + QByteArray(4, '\0') + many, &workspace), QDataStream::Ok);
    EXPECT_EQ(workspace.get_workspace_name(), "old");
}

TEST(HOB_WORKSPACE, ManagerKeepsTheLastOfEachNameAndStreamsNothing) {
    HOB_WORKSPACE nameless, first("a"), second("a");
    HOB_WORKSPACE_MGR mgr;
    // The nameless one is left out and second replaces first. All three live on the stack, so the
    // manager must not delete them.
    for (HOB_WORKSPACE* workspace : {&nameless, &first, &second})
        mgr.add_workspace(workspace);
    mgr.add_workspace(nullptr);
    EXPECT_EQ(mgr.get_workspace_map(), (QMap<QString, HOB_WORKSPACE*>{{"a", &second}}));
    mgr.restore_workspace("b");
    EXPECT_EQ(mgr.get_active_workspace(), nullptr);
    mgr.restore_workspace("a");
    EXPECT_EQ(mgr.get_active_workspace(), &second);
    EXPECT_EQ(QVariant(mgr).value<HOB_WORKSPACE_MGR>().get_active_workspace(), &second);
    QByteArray bytes;
    QDataStream stream(&bytes, QIODevice::WriteOnly);
    stream << mgr;
    EXPECT_TRUE(bytes.isEmpty());
}
