#include <cfgq_registry.h>
#include <filesystem>
#include <gtest/gtest.h>
#include <hob_app.h>
#include <QKeyEvent>
#include <QSettings>
#include <QTemporaryDir>
#include <QTest>
#include <zyl_gen.h>
#include <zyl_msg_loc.h>
#include <zyl_ztcl.h>

namespace {

// Lets each test begin where the first one did.
class FRESH_START : public testing::EmptyTestEventListener {
    void OnTestStart(const testing::TestInfo&) override {
        CFGQ_REGISTRY::delete_current_settings();
        std::filesystem::current_path(m_directory);
        QApplication::setFont(QFont("DejaVu Sans", 9)); // a desktop's own one changes how many labels fit
        // Qt goes on with the keys of the last event, such as a click with Shift.
        QKeyEvent released(QEvent::KeyRelease, Qt::Key_Shift, Qt::NoModifier);
        QSpontaneKeyEvent::setSpontaneous(&released);
        qApp->notify(qApp, &released);
    }

    const std::filesystem::path m_directory = std::filesystem::current_path();
};

} // namespace

// A shell without a main window, with empty user settings and without its start-up scripts.
int main(int argc, char** argv) {
    testing::InitGoogleTest(&argc, argv);
    const QTemporaryDir settings;
    QSettings::setPath(QSettings::IniFormat, QSettings::UserScope, settings.path());
    qputenv("XDG_CONFIG_HOME", settings.path().toUtf8()); // the developer's own settings stay as they are
    HOB_APP app(argc, argv);
    testing::UnitTest::GetInstance()->listeners().Append(new FRESH_START);
    msg_register_tcl_commands(ztcl_create_interpreter(argv[0]));
    gen_set_process_kind(true, true, true);
    app.set_process_cmdline_arguments(false);
    app.set_skip_tcl_setup();
    int result = 1;
    if (app.init_instance(argc, argv, nullptr)) result = RUN_ALL_TESTS();
    app.exit_instance();
    gen_set_process_kind(true, true, false);
    ztcl_delete_interpreter();
    return result;
}
