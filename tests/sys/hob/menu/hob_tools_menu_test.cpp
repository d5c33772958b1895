#include "../project_test.h"

#include <fstream>
#include <hob_menu.h>
#include <hob_tools_menu.h>
#include <QTabWidget>
#include <velq_page_info.h>
#include <zyl_cfg_ini.h>

namespace {

// The suite's command-line program writes the words that it gets into the directory that it is started in.
class HOB_TOOLS_MENU_TEST : public PROJECT_TEST {
protected:
    void SetUp() override {
        PROJECT_TEST::SetUp();
        std::ofstream(program.toStdString()) << "#!/bin/sh\nprintf '%s\\n' \"$@\" > new\nmv new words\n";
        QFile::setPermissions(program, QFile::ReadOwner | QFile::ExeOwner | QFile::WriteOwner);
    }

    void TearDown() override {
        for (const int option : {CFG_USER_INI_TOOLVANE_PATH, CFG_USER_INI_SIMULATION_LANGUAGE})
            cfg_set_user_ini_value(option, "");
        QFile::remove(program);
        PROJECT_TEST::TearDown();
    }

    QStringList take_words() const {
        QFile file(directory.filePath("words"));
        for (int i = 0; i < 5000 && !file.exists(); ++i)
            thr_msleep(1);
        if (!file.open(QIODevice::ReadOnly)) return {};
        const QString text = QString::fromUtf8(file.readAll()).trimmed();
        file.remove();
        return text.split('\n');
    }

    HOB_TOOLS_MENU* get_menu() const { return main->get_menu()->get_tools_menu(); }

    const QString program = QString::fromStdString(gen_get_module_path() + "kettric_sh");
};

} // namespace

TEST_F(HOB_TOOLS_MENU_TEST, OptionsHaveThePagesOfTheActiveWindow) {
    const std::vector<VELQ_CATEGORY> colors;
    add_tool(false)->get_option_dlg_page_list()->append(new VELQ_COLOR_INFO(1, &colors));
    QString last_page;
    QTimer::singleShot(0, qApp, [&last_page] {
        QWidget* dialog = QApplication::activeModalWidget();
        const auto* pages = dialog->findChild<QTabWidget*>();
        last_page = pages->tabText(pages->count() - 1);
        dialog->close();
    });
    get_menu()->options_action();
    EXPECT_EQ(last_page, "Colors");
}

TEST_F(HOB_TOOLS_MENU_TEST, SuitesOwnSimulatorIsOffered) {
    EXPECT_TRUE(get_menu()->can_run_eda_sim_tool(false));
    answer(true);
    EXPECT_FALSE(get_menu()->can_run_eda_sim_tool(true));
    EXPECT_EQ(question, "You did not specify an EDA simulation tool.");

    cfg_set_user_ini_value(CFG_USER_INI_TOOLVANE_PATH, "/opt/toolvane");
    answer(false);
    EXPECT_FALSE(get_menu()->can_run_eda_sim_tool(true));
    EXPECT_EQ(question, "Select Simulation Language");
    EXPECT_EQ(PROJ_PROJECT::get_current()->get_variable_value(ZEB_VARIABLE_SIMULATION_TOOL), "");

    // A choice that cannot be stored counts as none.
    ZEB_MANAGER* manager = ZEB_MANAGER::get_zeb_manager();
    ASSERT_TRUE(manager->read_lock());
    question.clear();
    answer(true);
    QTimer next;
    QObject::connect(&next, &QTimer::timeout, [&] {
        if (question.isEmpty()) return;
        next.stop();
        answer(true);
    });
    next.start(1);
    EXPECT_FALSE(get_menu()->can_run_eda_sim_tool(true));
    EXPECT_EQ(question, "Can't save the project's settings. Another operation uses them.");
    manager->read_unlock();

    cfg_set_user_ini_value(CFG_USER_INI_SIMULATION_LANGUAGE, "verilog");
    answer(true);
    EXPECT_TRUE(get_menu()->can_run_eda_sim_tool(true));
    EXPECT_EQ(PROJ_PROJECT::get_current()->get_variable_value(ZEB_VARIABLE_SIMULATION_TOOL),
              "Toolvane-Vandrel (Verilog HDL)");

    cfg_set_user_ini_value(CFG_USER_INI_TOOLVANE_PATH, "");
    answer(true);
    EXPECT_FALSE(get_menu()->can_run_eda_sim_tool(true));
    EXPECT_TRUE(question.startsWith("Cannot launch the Toolvane-Vandrel software because"))
        << qPrintable(question);
}

TEST_F(HOB_TOOLS_MENU_TEST, SimulationGetsNamesAsTheyAre) {
    cfg_set_user_ini_value(CFG_USER_INI_TOOLVANE_PATH, "/opt/toolvane");
    set(ZEB_VARIABLE_SIMULATION_TOOL, "Toolvane-Vandrel (VHDL)");
    get_menu()->run_eda_rtl_simulation_action();
    const QString script = QString::fromStdString(gen_get_tcl_internal_fullpath()) + "/toolvane/tvnsim.tcl";
    EXPECT_EQ(take_words(), QStringList({"-t", script, "--rtl_sim", "design", "one"}));

    // The netlist writer's script says for which simulator it was made.
    const QString netlist =
        directory.filePath("simulation/one") +
        QString::fromStdString(fio_get_extension_string(FIO_EXTENSION_TYPE_SIMULATOR_SCRIPT));
    answer(true);
    get_menu()->run_eda_gate_level_simulation_action();
    EXPECT_EQ(question, "Can't find file " + netlist + ". Run the EDA Netlist Writer.");
    ASSERT_TRUE(directory.mkpath("simulation"));
    const struct {
        const char* script;
        bool runs;
    } cases[] = {
        {"set tool_name {Toolvane-Vandrel (VHDL)}", true},
        {"set tool_name Other", false},
        {"", false},
        {"set tool_name {Toolvane-Vandrel (VHDL)}; set corner_file_list {}", false},
    };
    for (const auto& test : cases) {
        std::ofstream(netlist.toStdString()) << test.script;
        question.clear();
        answer(true);
        get_menu()->run_eda_gate_level_simulation_action();
        EXPECT_EQ(question, test.runs ? "" : "Rerun the EDA Netlist Writer") << test.script;
        if (test.runs) {
            EXPECT_EQ(take_words(), QStringList({"-t", script, "design", "one"}));
        }
    }
    EXPECT_FALSE(directory.exists("b"));
}

TEST_F(HOB_TOOLS_MENU_TEST, ToolsOpenTheFilesOfTheProject) {
    install_tool("jiv_jivwq");
    install_tool("pov_tedq");
    const auto get_opened = [this](void (HOB_TOOLS_MENU::*action)()) {
        (get_menu()->*action)();
        const HOB_FRAME_WND* window = main->get_active_window();
        return window ? directory.relativeFilePath(window->get_qstring_filepath()) : "none";
    };
    QDir::setCurrent("/");
    EXPECT_EQ(get_opened(&HOB_TOOLS_MENU::programmer_action), "");
    for (const char* file : {"one.pof", "one.sof", "one.cdf"}) { // the later, the better
        std::ofstream(directory.filePath(file).toStdString()) << file;
        EXPECT_EQ(get_opened(&HOB_TOOLS_MENU::programmer_action), file);
    }
    EXPECT_EQ(QDir::currentPath(), "/");

    std::ofstream(directory.filePath("trigger.txt").toStdString()) << "text";
    set(ZEB_VARIABLE_TRIGGER_CONTROLLER_FILE, "trigger.txt");
    answer(true);
    EXPECT_EQ(get_opened(&HOB_TOOLS_MENU::zevq_action), "one.cdf") << "it is not enabled";
    EXPECT_TRUE(question.contains("Trigger Controller"));
    set(ZEB_VARIABLE_ENABLE_TRIGGER_CONTROLLER, "on");
    EXPECT_EQ(get_opened(&HOB_TOOLS_MENU::zevq_action), "trigger.txt");

    const QString session = directory.filePath("session.txt");
    std::ofstream(session.toStdString()) << "text";
    set(ZEB_VARIABLE_ANALYZER_FILE, "session.txt");
    set(ZEB_VARIABLE_ENABLE_ANALYZER, "on");
    EXPECT_EQ(get_opened(&HOB_TOOLS_MENU::breq_action), "session.txt");
    ASSERT_TRUE(QFile::remove(session));
    const int before = asked;
    EXPECT_EQ(get_opened(&HOB_TOOLS_MENU::breq_action), "session.txt");
    EXPECT_EQ(asked, before) << "it is open already";
    main->close_all_windows(FIO_CLSID_NULL);
    settle();
    answer(true);
    get_menu()->breq_action();
    EXPECT_TRUE(question.contains(session)) << qPrintable(question);
    main->close_all_windows(FIO_CLSID_NULL);
    settle();
}
