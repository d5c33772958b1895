#include "../../sys/hob/project_test.h"

#include <fstream>
#include <QFileDialog>
#include <QLineEdit>
#include <tool_functions.h>

namespace {

// Dialogs about projects, in a main window with an open one.
class PROJECT_DIALOGS_TEST : public PROJECT_TEST {
protected:
    // Does something with the next dialog, which then has to close.
    void use(const std::function<void(QDialog*)>& action) {
        m_use.disconnect();
        QObject::connect(&m_use, &QTimer::timeout, [this, action] {
            auto* dialog = qobject_cast<QDialog*>(QApplication::activeModalWidget());
            if (!dialog) return;
            m_use.stop();
            action(dialog);
        });
        m_use.start(1);
    }

private:
    QTimer m_use;
};

} // namespace

TEST_F(PROJECT_DIALOGS_TEST, DatabaseExportOffersADirectoryOfItsOwn) {
    const QString target = directory.filePath("export_db");
    const auto export_to = [&](bool accept) {
        use([&](QDialog* dialog) {
            EXPECT_EQ(static_cast<QFileDialog*>(dialog)->directory(), QDir(target));
            accept ? dialog->accept() : dialog->reject();
        });
        std::string chosen;
        hob_call_tool(TOLM_EXPORT_DB_DLG, main, target, &chosen);
        return QString::fromStdString(chosen);
    };
    EXPECT_EQ(export_to(false), "");
    EXPECT_FALSE(QFileInfo::exists(target)) << "nobody wants it";
    EXPECT_EQ(export_to(true), target);
    EXPECT_TRUE(QFileInfo::exists(target));
}

TEST_F(PROJECT_DIALOGS_TEST, NewProjectTakesSettingsOfOthersOnlyWhenTheUserSaysSo) {
    const std::string settings = "set_global_assignment -name TOP_ENTITY kept\n";
    std::ofstream(directory.filePath("second.ksf").toStdString()) << settings;
    const auto read = [&] {
        QFile file(directory.filePath("second.ksf"));
        return file.open(QFile::ReadOnly) ? file.readAll().toStdString() : "(no file)";
    };
    const auto create = [&](bool share) {
        use([&](QDialog* wizard) {
            wizard->findChild<QLineEdit*>("m_name")->setText("second");
            answer(share);
            wizard->accept();
            if (!share) wizard->reject(); // it stays open for another name
        });
        std::string project;
        return hob_call_tool(TAVQ_NEW_PROJECT_WIZARD, main, &project, directory.path().toStdString(),
                             std::string());
    };
    EXPECT_FALSE(create(false));
    EXPECT_EQ(asked, 1);
    EXPECT_EQ(read(), settings);
    EXPECT_NE(PROJ_PROJECT::get_current(), nullptr) << "closed for nothing";
    EXPECT_TRUE(create(true));
    EXPECT_EQ(asked, 2);
    EXPECT_NE(read(), settings);
}
