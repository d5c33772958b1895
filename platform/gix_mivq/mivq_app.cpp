#include "mivq_app.h"

#include "mivq_resources.h"

MIVQ_APP::MIVQ_APP(int& argc, char** argv)
    : QApplication(argc, argv) {}

MIVQ_APP::~MIVQ_APP() = default;

bool MIVQ_APP::init_instance(int, char**, HOB_CMDLINE*) {
    setFont(*MIVQ_FONT(MIVQ_FONT_APPLICATION).get_font());
    return true;
}

void MIVQ_APP::exit_instance() {
    mivq_delete_gdi_manager();
}

MIVQ_MAIN_WINDOW* MIVQ_APP::get_main_window() {
    return nullptr;
}

MIVQ_APP* mivq_get_app() {
    return qobject_cast<MIVQ_APP*>(QCoreApplication::instance());
}
