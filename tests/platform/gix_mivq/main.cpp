#include <gtest/gtest.h>
#include <mivq_app.h>
#include <QSettings>
#include <QTemporaryDir>

int main(int argc, char** argv) {
    testing::InitGoogleTest(&argc, argv);
    const QTemporaryDir settings;
    QSettings::setPath(QSettings::IniFormat, QSettings::UserScope, settings.path());
    qputenv("QT_STYLE_OVERRIDE", "Windows"); // as a desktop asks for a style of its own
    MIVQ_APP app(argc, argv);
    return RUN_ALL_TESTS();
}
