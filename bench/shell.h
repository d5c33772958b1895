/*
 * Brings up the application object and its Tcl interpreter in one constructor, with the settings
 * redirected to a temporary directory, and aborts if the application cannot start.
 */
#pragma once

#include <cstdlib>
#include <hob_app.h>
#include <QSettings>
#include <QTemporaryDir>
#include <zyl_gen.h>
#include <zyl_msg_loc.h>
#include <zyl_ztcl.h>

// The shell without a main window, and without the user's settings.
class SHELL {
public:
    SHELL() {
        QSettings::setPath(QSettings::IniFormat, QSettings::UserScope, m_settings.path());
        msg_register_tcl_commands(ztcl_create_interpreter(m_name));
        gen_set_process_kind(true, true, true);
        m_app.set_process_cmdline_arguments(false);
        m_app.set_skip_tcl_setup();
        if (!m_app.init_instance(m_argc, m_argv, nullptr)) std::abort();
    }

private:
    // Declared before m_app, so it is destroyed after it and the directory outlives the
    // application.
    QTemporaryDir m_settings;
    int m_argc = 1;
    char m_name[6] = "bench";
    char* m_argv[2] = {m_name, nullptr};
    HOB_APP m_app{m_argc, m_argv};
};
