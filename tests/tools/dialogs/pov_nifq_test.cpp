/*
 * Opens the node finder on a small project and checks which names it lists, how it sorts and shows
 * them, and what it gives back. The names come from a text file in the project's db directory,
 * written by SetUp or replaced by a test. Since the finder is modal, find() starts a timer first,
 * and its callback works the dialog from inside the modal loop.
 */
#include "../../sys/hob/frame_test.h"

#include <fstream>
#include <hob_prj_ui_mgr.h>
#include <kyo_proj.h>
#include <QClipboard>
#include <QDir>
#include <QLabel>
#include <QLineEdit>
#include <QTemporaryDir>
#include <QTest>
#include <QTreeView>
#include <tool_functions.h>

namespace {

// A main window with a compiled project.
class NODE_FINDER_TEST : public FRAME_TEST {
protected:
    void SetUp() override {
        FRAME_TEST::SetUp();
        const std::string project = m_directory.filePath("top.kpf").toStdString();
        ASSERT_EQ(PROJ_PROJECT::create(project, "", true), PROJ_SUCCESS);
        ASSERT_TRUE(mgr->open_project(project, ""));
        // A stream creates no directories, so db has to be there by now, after the project was
        // opened. The records differ in kind: u1 and machine appear in none of the expected lists,
        // and fitted only after fitting.
        std::ofstream(m_directory.filePath("db/top.names").toStdString())
            << "name\ttop\t100\ttop\n"
               "name\ttop|clk\t80000104\n"
               "name\ttop|u1\t100\n"
               "name\ttop|machine\t80000400\n"
               "name\ttop|light\t80000308\t\t\t\t\t2\t0\n"
               "name\ttop|pc[10]\t80000140\n"
               "name\ttop|pc[2]\t80000140\n"
               "name\ttop|epc[10]\t80000140\n"
               "name\ttop|fitted\t80002140\n";
    }

    void TearDown() override {
        EXPECT_TRUE(mgr->close_project_action());
        // Opening the project changes the current directory. It must be left before m_directory is
        // removed.
        QDir::setCurrent(m_old_directory);
        FRAME_TEST::TearDown();
    }

    // Opens the finder, types a filter there and does the rest.
    QStringList find(const char* title, const char* filter, const std::function<void(QDialog*)>& finish) {
        QTimer timer;
        QObject::connect(&timer, &QTimer::timeout, [&] {
            auto* finder = qobject_cast<QDialog*>(QApplication::activeModalWidget());
            // The timer may fire before the dialog is up; the next tick tries again.
            if (!finder) return;
            // Stops first, because finish may process events and would then be entered a second
            // time. It must also close the dialog, or the call below never returns.
            timer.stop();
            finder->findChild<QLineEdit*>()->setText(filter);
            finish(finder);
        });
        timer.start(1);
        MIVQ_INSTANCE_NAME_LIST picked;
        hob_call_tool(NIFQ_NODE_FINDER, main, &picked, QString(title));
        QStringList names;
        for (const MIVQ_INSTANCE_NAME& name : picked)
            names.append(name.get_name());
        return names;
    }

    static void pick_all(QDialog* finder) {
        finder->findChild<QTreeView*>()->selectAll();
        finder->accept();
    }

private:
    HOB_PRJ_UI_MGR* mgr = hob_get_app()->get_prj_ui_mgr();
    QTemporaryDir m_directory;
    QString m_old_directory = QDir::currentPath();
};

} // namespace

TEST_F(NODE_FINDER_TEST, GivesTheNamesThatWerePicked) {
    EXPECT_EQ(find("Node Finder - post-fitting", "*T*", pick_all), QStringList({"fitted", "light"}));
    // Numbers in names are sorted by value, so pc[2] comes before pc[10]. The leading "top|" is
    // dropped.
    EXPECT_EQ(find("Node Finder - pre-synthesis", "", pick_all),
              QStringList({"clk", "epc[10]", "light", "pc[2]", "pc[10]"}));
    EXPECT_EQ(find("Node Finder - pre-synthesis", "", &QDialog::reject), QStringList());
    EXPECT_EQ(find("Node Finder - pre-synthesis", "l?ght", pick_all), QStringList("light"));
}

TEST_F(NODE_FINDER_TEST, EnterTakesTheFirstNameThatMatches) {
    const auto press_enter = [](QDialog* finder) {
        QTest::keyClick(finder->findChild<QLineEdit*>(), Qt::Key_Return);
        // Enter leaves the dialog open when nothing matches, as for pc[3], so it is closed here.
        if (finder->isVisible()) finder->reject();
    };
    // Without wildcards a filter fits any part of a name in either case, so "PC" takes epc[10],
    // the first in the list. A whole name goes before that: "pc[10]" takes pc[10].
    EXPECT_EQ(find("Node Finder - pre-synthesis", "PC", press_enter), QStringList("epc[10]"));
    EXPECT_EQ(find("Node Finder - pre-synthesis", "pc[10]", press_enter), QStringList("pc[10]"))
        << "the whole name";
    EXPECT_EQ(find("Node Finder - pre-synthesis", "pc[3]", press_enter), QStringList());
}

TEST_F(NODE_FINDER_TEST, SortsByKindAndKeepsWhatIsChosen) {
    const auto sort = [](QDialog* finder) {
        auto* const names = finder->findChild<QTreeView*>();
        names->sortByColumn(1, Qt::DescendingOrder);
        EXPECT_EQ(names->model()->index(0, 0).data(), "pc[10]");
        // The finder starts on its first name, clk. Sorting moves the rows, but the choice stays
        // with the name and not with the row.
        EXPECT_EQ(names->currentIndex().data(), "clk");
        finder->accept();
    };
    EXPECT_EQ(find("Node Finder - pre-synthesis", "", sort), QStringList("clk"));
}

TEST_F(NODE_FINDER_TEST, LongNamesShowTheirEnd) {
    // Replaces the names from SetUp. The relative path works because the project's directory is
    // the current one.
    std::ofstream names("db/top.names");
    names << "name\ttop\t100\ttop\n";
    for (const char end : {'a', 'b'})
        names << "name\ttop|" << std::string(200, 'u') << end << "\t80000140\n";
    names.close();
    const auto look = [](QDialog* finder) {
        auto* const view = finder->findChild<QTreeView*>();
        // A highlighted row would differ from a plain one whatever its text. Without it, two names
        // that share 200 letters look different only if their last letter is visible.
        view->clearSelection();
        const auto draw = [view](int row) {
            return view->viewport()->grab(view->visualRect(view->model()->index(row, 0))).toImage();
        };
        EXPECT_TRUE(draw(0) != draw(1));
        finder->reject();
    };
    EXPECT_EQ(find("Node Finder - pre-synthesis", "u", look), QStringList());
}

TEST_F(NODE_FINDER_TEST, CopiesNothingWhereNoNameMatches) {
    QGuiApplication::clipboard()->setText("former");
    const auto copy = [](QDialog* finder) {
        const auto* const hint = finder->findChild<QLabel*>();
        EXPECT_TRUE(hint->isVisible()) << "which says where names come from";
        // Copying with an empty list must leave the clipboard as it was, not clear it.
        QTest::keyClick(finder->findChild<QTreeView*>(), Qt::Key_C, Qt::ControlModifier);
        finder->findChild<QLineEdit*>()->clear();
        EXPECT_FALSE(hint->isVisible());
        finder->reject();
    };
    EXPECT_EQ(find("Node Finder - pre-synthesis", "none", copy), QStringList());
    EXPECT_EQ(QGuiApplication::clipboard()->text(), "former");
}
