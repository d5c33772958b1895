// How long the node finder of a large design takes to open, in relation to reading the design's names.

#include "measuring.h"
#include "shell.h"

#include <hob_prj_ui_mgr.h>
#include <kyo_proj.h>
#include <QDialog>
#include <QTimer>
#include <tool_functions.h>
#include <yux_dbmui.h>

namespace {

// Writes one line for the top, and for each of the 100 units its own line and 1000 registers:
// 100,101 lines in all.
void write_names(const std::string& path) {
    constexpr int UNITS = 100;
    constexpr int REGISTERS = 1000;
    std::ofstream file(path);
    file << "name\ttop\t100\ttop\n";
    for (int unit = 0; unit < UNITS; ++unit) {
        const std::string name = "name\ttop|unit_" + std::to_string(unit);
        file << name << "\t0\tprocessing_unit\n";
        for (int i = 0; i < REGISTERS; ++i)
            file << name << "|samples[" << i << "]\t80000140\t\t\tprocessing_unit.v\t20\n";
    }
}

FIGURES measure_finder() {
    const SHELL shell;
    const QTemporaryDir directory;
    const std::string project = directory.filePath("top.kpf").toStdString();
    if (PROJ_PROJECT::create(project, "", true) != PROJ_SUCCESS ||
        !hob_get_app()->get_prj_ui_mgr()->open_project(project, ""))
        std::exit(1);
    // Has to be written before the manager is first asked for the design below.
    write_names(lox_get_names_path("top"));

    // The manager keeps what it has read.
    LOX_ACTION_PT_INSTANCE* design = nullptr;
    // Reading comes first and by itself, so that the finder's time doesn't include it.
    const double reading = measure([&] {
        design = DBMUI_MANAGER::get_dbmui_manager(0)->get_lox_cmp_action_pt_instance(
            "bench", LOX_ACTION_PT_INSTANCE::POST_FITTING, false, nullptr);
    });
    if (!design) std::exit(1);
    MIVQ_INSTANCE_NAME_LIST picked;
    const double finding = measure([&] {
        // Queued before the call that blocks: the timer fires in the dialog's own event loop, lets
        // it paint once and closes it. That makes hob_call_tool() return, so the figure covers
        // opening and the first painting.
        QTimer::singleShot(0, qApp, [] {
            QApplication::processEvents(); // paints
            qobject_cast<QDialog*>(QApplication::activeModalWidget())->reject();
        });
        hob_call_tool(NIFQ_NODE_FINDER, nullptr, &picked, QString("Node Finder - post-fitting"));
    });
    // The finder comes first: main() divides figure 0 by figure 1.
    return {finding, reading};
}

} // namespace

int main() {
    setenv("QT_QPA_PLATFORM", "offscreen", 0);
    const FIGURES figures = get_quickest(2, measure_finder);
    std::printf("A design with 100,000 names, read in %.2f s\n\n", figures[1]);
    return print("node finder", 1, "times reading the names", figures[0] / figures[1]) ? 0 : 1;
}
