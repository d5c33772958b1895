/*
 * Checks that settings last in an INI file despite awkward values, failed writes, damaged lines,
 * abandoned locks and several processes at once. The fixture sends Qt's user settings to a
 * temporary directory of its own for each test. Values go in and out through CFGQ_REGISTRY_KEY
 * objects, while CFGQ_REGISTRY acts on settings shared by the whole process, so the fixture drops
 * them at the end of each test.
 */
#include <csignal>
#include <gix_cfgq.h>
#include <gtest/gtest.h>
#include <QDir>
#include <QElapsedTimer>
#include <QFile>
#include <QTemporaryDir>
#include <sys/resource.h>
#include <sys/wait.h>
#include <unistd.h>

class StoredSettings : public testing::Test {
protected:
    StoredSettings() { QSettings::setPath(QSettings::IniFormat, QSettings::UserScope, m_directory.path()); }
    // Runs before m_directory is destroyed, so the directory still exists while the settings are
    // dropped.
    ~StoredSettings() override { CFGQ_REGISTRY::delete_current_settings(); }

    QTemporaryDir m_directory;
};

TEST_F(StoredSettings, ValuesKeepTheirMeaning) {
    const QString awkward = "a/b\\c%2F [x] = ä";
    {
        CFGQ_REGISTRY_KEY key(54);
        key.set_value(awkward, true);
        key.set_value("number", -7);
        key.set_value("text", "x, \"y\"\n;z");
        key.set_value("list", QStringList{"one", "", "two, three"});
        key.set_value("single", QStringList{"a, b"});
        key.set_value("empty list", QStringList());
        // The length is given because the first byte is 0, where a C string would end.
        key.set_value("bytes", QByteArray("\0\xff@\n", 4));
    }
    // The next run knows only the file.
    QDir(m_directory.path()).mkpath("next/vandrel");
    // The copy gets another path, since values still held in memory for the first file could hide
    // what was really stored.
    ASSERT_TRUE(QFile::copy(m_directory.filePath("vandrel/kettric.ini"),
                            m_directory.filePath("next/vandrel/kettric.ini")));
    QSettings::setPath(QSettings::IniFormat, QSettings::UserScope, m_directory.filePath("next"));
    CFGQ_REGISTRY_KEY key(54);
    EXPECT_TRUE(key.value(awkward).toBool());
    EXPECT_EQ(key.value("number").toInt(), -7);
    EXPECT_EQ(key.value("text").toString(), "x, \"y\"\n;z");
    EXPECT_EQ(key.value("list").toStringList(), (QStringList{"one", "", "two, three"}));
    EXPECT_EQ(key.value("single").toStringList(), QStringList{"a, b"});
    EXPECT_TRUE(key.contains("empty list"));
    EXPECT_TRUE(key.value("empty list").toStringList().isEmpty());
    EXPECT_EQ(key.value("bytes").toByteArray(), QByteArray("\0\xff@\n", 4));
    EXPECT_FALSE(key.contains("Number"));
    EXPECT_EQ(key.value("missing", 3).toInt(), 3);
}

TEST_F(StoredSettings, KeysAndChildrenAreApart) {
    CFGQ_REGISTRY_KEY key(2);
    CFGQ_REGISTRY_KEY child(2, "a/b");
    CFGQ_REGISTRY_KEY other(35);
    child.set_value("x", 1);
    key.set_value("a", 2);
    EXPECT_FALSE(key.contains("x"));
    // A name with slashes doesn't lead into a child key.
    EXPECT_FALSE(key.contains("a/b/x"));
    EXPECT_FALSE(other.contains("a"));
    EXPECT_EQ(CFGQ_REGISTRY_KEY(2, "a/b").value("x").toInt(), 1); // seen at once
    CFGQ_REGISTRY::migrate_registry_settings();
    CFGQ_REGISTRY::delete_current_settings();
    EXPECT_FALSE(CFGQ_REGISTRY_KEY(2, "a/b").contains("x"));
}

TEST_F(StoredSettings, AValueThatCannotBeStoredHoldsForThisProcess) {
    // A plain file with the name of the settings directory keeps that directory from being made
    // until the file is removed below.
    QFile in_the_way(m_directory.filePath("vandrel"));
    ASSERT_TRUE(in_the_way.open(QFile::WriteOnly));
    CFGQ_REGISTRY_KEY(2).set_value("x", 5);
    EXPECT_EQ(CFGQ_REGISTRY_KEY(2).value("x").toInt(), 5);
    EXPECT_FALSE(CFGQ_REGISTRY::write_current_settings());
    in_the_way.remove();
    EXPECT_TRUE(CFGQ_REGISTRY::write_current_settings());
    EXPECT_TRUE(QFile::exists(CFGQ_REGISTRY::get_file_name()));
}

// As on a disk with little room, the beginning of a file can be written.
TEST_F(StoredSettings, AFileThatCannotBeWrittenToItsEndStaysAsItWas) {
    // 20 values of 300 characters make 6000, more than the 4096 bytes allowed below, so the whole
    // content can't be written.
    const QString text(300, 'x');
    for (int i = 0; i < 20; ++i)
        CFGQ_REGISTRY_KEY(2).set_value(QString::number(i), text);
    QFile file(CFGQ_REGISTRY::get_file_name());
    // open() fails on a file that is already open, so a close() is needed between two reads.
    const auto read = [&] { return file.open(QFile::ReadOnly) ? file.readAll() : QByteArray(); };
    const QByteArray old = read();
    file.close();
    // By default this signal ends the process when a write goes past the limit; if it is ignored,
    // the write only returns an error.
    std::signal(SIGXFSZ, SIG_IGN);
    rlimit limit;
    ::getrlimit(RLIMIT_FSIZE, &limit);
    // The hard limit stays as it was, so that the soft one can be raised again afterwards.
    const rlimit little = {4096, limit.rlim_max};
    ::setrlimit(RLIMIT_FSIZE, &little);
    CFGQ_REGISTRY_KEY(2).set_value("new", 5);
    EXPECT_EQ(CFGQ_REGISTRY_KEY(2).value("new").toInt(), 5);
    EXPECT_EQ(read(), old);
    file.close();
    EXPECT_FALSE(CFGQ_REGISTRY::write_current_settings());
    ::setrlimit(RLIMIT_FSIZE, &limit);
    EXPECT_TRUE(CFGQ_REGISTRY::write_current_settings());
    EXPECT_TRUE(read().contains("new=5"));
    // Neither the failed writes nor the last one may leave a temporary or lock file behind.
    EXPECT_EQ(QDir(m_directory.filePath("vandrel")).entryList(QDir::Files), QStringList{"kettric.ini"});
}

TEST_F(StoredSettings, ADamagedLineKeepsNoOtherFromBeingStored) {
    CFGQ_REGISTRY_KEY(2).set_value("old", 5);
    QFile file(CFGQ_REGISTRY::get_file_name());
    ASSERT_TRUE(file.open(QFile::Append));
    file.write("<<<<<<< a\n=======\n>>>>>>> b\n");
    file.close();
    CFGQ_REGISTRY_KEY(2).set_value("new", 6);
    ASSERT_TRUE(file.open(QFile::ReadOnly));
    const QByteArray text = file.readAll();
    EXPECT_TRUE(text.contains("old=5") && text.contains("new=6")) << text.toStdString();
}

TEST_F(StoredSettings, ALockThatAKilledProgramLeftHoldsNobodyUp) {
    QDir(m_directory.path()).mkpath("vandrel");
    QElapsedTimer time;
    time.start();
    for (const int value : {5, 6}) {
        // A lock file that no process holds, made anew for each of the two stores, which together
        // must take less than 20 seconds.
        QFile lock(CFGQ_REGISTRY::get_file_name() + ".lock");
        ASSERT_TRUE(lock.open(QFile::WriteOnly));
        lock.close();
        CFGQ_REGISTRY_KEY(2).set_value("x", value);
    }
    EXPECT_LT(time.elapsed(), 20000);
    EXPECT_TRUE(QFile::exists(CFGQ_REGISTRY::get_file_name()));
    // One that Qt can't open for writing, as another user's, holds up only once.
    const QString lock = CFGQ_REGISTRY::get_file_name() + ".lock";
    // The link leads to a directory that doesn't exist, so the lock can't be opened through it.
    // The store must remove the link itself, or later ones would be held up too.
    ASSERT_TRUE(QFile::link("none/lock", lock));
    CFGQ_REGISTRY_KEY(2).set_value("x", 7);
    EXPECT_FALSE(QFileInfo(lock).isSymLink());
}

TEST_F(StoredSettings, ProgramsThatEndTogetherLoseNothing) {
    constexpr int PROGRAMS = 12, VALUES = 8;
    for (int program = 0; program < PROGRAMS; ++program)
        if (fork() == 0) {
            for (int i = 0; i < VALUES; ++i)
                CFGQ_REGISTRY_KEY(program).set_value(QString::number(i), i);
            // _exit() skips the fixture's destructor, which would delete the directory that the
            // other processes still use.
            _exit(0);
        }
    while (wait(nullptr) > 0) {
    }
    // 12 programs with 8 values each share one file, so all 96 must be there. A program that wrote
    // back only what it knew itself would erase values of the others.
    for (int program = 0; program < PROGRAMS; ++program)
        for (int i = 0; i < VALUES; ++i)
            EXPECT_TRUE(CFGQ_REGISTRY_KEY(program).contains(QString::number(i))) << program << ' ' << i;
    EXPECT_EQ(QDir(m_directory.filePath("vandrel")).entryList(QDir::Files), QStringList{"kettric.ini"});
}
