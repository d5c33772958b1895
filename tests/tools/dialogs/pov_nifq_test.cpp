#include "../../sys/hob/frame_test.h"

#include <fstream>
#include <hob_prj_ui_mgr.h>
#include <kyo_proj.h>
#include <QDir>
#include <QLineEdit>
#include <QTemporaryDir>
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
        std::ofstream(m_directory.filePath("db/top.names").toStdString())
            << "name\ttop\t100\ttop\n"
               "name\ttop|clk\t80000104\n"
               "name\ttop|light\t80000308\t\t\t\t\t2\t0\n"
               "name\ttop|fitted\t80002140\n";
    }

    void TearDown() override {
        EXPECT_TRUE(mgr->close_project_action());
        QDir::setCurrent(m_old_directory);
        FRAME_TEST::TearDown();
    }

    // Types a filter and picks all that is left.
    QStringList find(const char* title, const char* filter, bool accept = true) {
        QTimer timer;
        QObject::connect(&timer, &QTimer::timeout, [&] {
            auto* finder = qobject_cast<QDialog*>(QApplication::activeModalWidget());
            if (!finder) return;
            finder->findChild<QLineEdit*>()->setText(filter);
            finder->findChild<QTreeView*>()->selectAll();
            accept ? finder->accept() : finder->reject();
        });
        timer.start(1);
        picked.clear();
        hob_call_tool(NIFQ_NODE_FINDER, main, &picked, QString(title));
        QStringList names;
        for (const MIVQ_INSTANCE_NAME& name : picked)
            names.append(name.get_name());
        return names;
    }

    MIVQ_INSTANCE_NAME_LIST picked;

private:
    HOB_PRJ_UI_MGR* mgr = hob_get_app()->get_prj_ui_mgr();
    QTemporaryDir m_directory;
    QString m_old_directory = QDir::currentPath();
};

} // namespace

TEST_F(NODE_FINDER_TEST, GivesTheNamesThatWerePicked) {
    EXPECT_EQ(find("Node Finder - post-fitting", "*T*"), QStringList({"fitted", "light"}));
    EXPECT_EQ(find("Node Finder - pre-synthesis", ""), QStringList({"clk", "light"}));
    EXPECT_EQ(find("Node Finder - pre-synthesis", "", false), QStringList());
    EXPECT_EQ(find("Node Finder - pre-synthesis", "l?ght"), QStringList("light"));
}
