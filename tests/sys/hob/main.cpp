#include <gtest/gtest.h>
#include <hob_app.h>
#include <QSettings>
#include <QTemporaryDir>
#include <zyl_gen.h>
#include <zyl_msg_loc.h>
#include <zyl_ztcl.h>

// A shell without a main window, with empty user settings and without its start-up scripts.
int main(int argc, char** argv) {
    testing::InitGoogleTest(&argc, argv);
    const QTemporaryDir settings;
    QSettings::setPath(QSettings::IniFormat, QSettings::UserScope, settings.path());
    HOB_APP app(argc, argv);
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
