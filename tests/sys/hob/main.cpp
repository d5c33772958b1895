#include <gtest/gtest.h>
#include <mivq_app.h>
#include <QSettings>
#include <QTemporaryDir>
#include <zyl_gen.h>
#include <zyl_msg_loc.h>
#include <zyl_ztcl.h>

// Application, interpreter and empty user settings, as the program has them before the shell starts.
int main(int argc, char** argv) {
    testing::InitGoogleTest(&argc, argv);
    const QTemporaryDir settings;
    QSettings::setPath(QSettings::IniFormat, QSettings::UserScope, settings.path());
    MIVQ_APP app(argc, argv);
    msg_register_tcl_commands(ztcl_create_interpreter(argv[0]));
    gen_set_process_kind(true, true, true);
    const int result = RUN_ALL_TESTS();
    gen_set_process_kind(true, true, false);
    ztcl_delete_interpreter();
    return result;
}
