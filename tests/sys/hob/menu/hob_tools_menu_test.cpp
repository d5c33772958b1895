#include "../frame_test.h"

#include <fstream>
#include <hob_display.h>
#include <hob_eda_sim_dlg.h>
#include <hob_menu.h>
#include <hob_tools_menu.h>
#include <kyo_proj.h>
#include <QComboBox>
#include <QDir>
#include <QFile>
#include <QLabel>
#include <QTemporaryDir>
#include <yux_zeb.h>
#include <zyl_cfg_ini.h>
#include <zyl_gen.h>
#include <zyl_thr.h>

namespace {

// An open project whose directory and revision have names that no command line may take apart. The suite's
// command-line program writes the words that it gets into the directory that it is started in.
class HOB_TOOLS_MENU_TEST : public FRAME_TEST {
protected:
    void SetUp() override {
        FRAME_TEST::SetUp();
        std::ofstream(m_program.toStdString()) << "#!/bin/sh\nprintf '%s\\n' \"$@\" > new\nmv new words\n";
        QFile::setPermissions(m_program, QFile::ReadOwner | QFile::ExeOwner | QFile::WriteOwner);
        ASSERT_TRUE(QDir().mkpath(m_project));
        const std::string project = (m_project + "design.kpf").toStdString();
        ASSERT_EQ(PROJ_PROJECT::create(project, "one", true), PROJ_SUCCESS);
        ASSERT_EQ(PROJ_PROJECT::open(project, "", false), PROJ_SUCCESS);
    }

    void TearDown() override {
        cfg_set_user_ini_value(CFG_USER_INI_TOOLVANE_PATH, "");
        EXPECT_TRUE(proj_dyn_impl_close_project());
        QFile::remove(m_program);
        QDir::setCurrent(m_old_directory);
        FRAME_TEST::TearDown();
    }

    static void set(ZEB_VARIABLE_TYPE_ENUM type, const char* value, const char* section = "") {
        ZEB_MANAGER* manager = ZEB_MANAGER::get_zeb_manager();
        ASSERT_TRUE(manager->write_lock(false));
        ZEB_MGR_INPUT_PARAMETERS request;
        request.set_variable_type(type);
        request.set_section_identifier(section);
        request.set_value_string(value);
        EXPECT_TRUE(manager->set_global_assignment(&request));
        EXPECT_TRUE(manager->write_unlock(true));
    }

    // Answers the next dialog and keeps its text.
    void answer(bool accept, const QString& language = "") {
        m_text.clear();
        QTimer::singleShot(0, qApp, [this, accept, language] {
            auto* dialog = qobject_cast<QDialog*>(QApplication::activeModalWidget());
            if (!dialog) return;
            if (auto* box = dialog->findChild<QComboBox*>()) box->setCurrentText(language);
            const auto* text = dialog->findChild<QLabel*>("text");
            m_text = text ? text->text() : dialog->windowTitle();
            accept ? dialog->accept() : dialog->reject();
        });
    }

    // What the command-line program was given.
    QStringList take_words() const {
        QFile file(m_project + "words");
        for (int i = 0; i < 5000 && !file.exists(); ++i)
            thr_msleep(1);
        if (!file.open(QIODevice::ReadOnly)) return {};
        const QString text = QString::fromUtf8(file.readAll()).trimmed();
        file.remove();
        return text.split('\n');
    }

    HOB_TOOLS_MENU* get_menu() const { return main->get_menu()->get_tools_menu(); }

    QTemporaryDir m_directory;
    const QString m_project = m_directory.filePath("a [exec touch b]\"/");
    QString m_text;

private:
    const QString m_program = QString::fromStdString(gen_get_module_path() + "kettric_sh");
    const QString m_old_directory = QDir::currentPath();
};

} // namespace

TEST_F(HOB_TOOLS_MENU_TEST, SuitesOwnSimulatorIsOffered) {
    EXPECT_TRUE(get_menu()->can_run_eda_sim_tool(false));
    answer(true);
    EXPECT_FALSE(get_menu()->can_run_eda_sim_tool(true));
    EXPECT_EQ(m_text, "You did not specify an EDA simulation tool.");

    cfg_set_user_ini_value(CFG_USER_INI_TOOLVANE_PATH, "/opt/toolvane");
    answer(false);
    EXPECT_FALSE(get_menu()->can_run_eda_sim_tool(true));
    EXPECT_EQ(m_text, "Select Simulation Language");
    EXPECT_EQ(PROJ_PROJECT::get_current()->get_variable_value(ZEB_VARIABLE_SIMULATION_TOOL), "");

    // A choice that cannot be stored counts as none.
    ZEB_MANAGER* manager = ZEB_MANAGER::get_zeb_manager();
    ASSERT_TRUE(manager->read_lock());
    answer(true);
    EXPECT_FALSE(get_menu()->can_run_eda_sim_tool(true));
    manager->read_unlock();

    answer(true, "Verilog HDL");
    EXPECT_TRUE(get_menu()->can_run_eda_sim_tool(true));
    EXPECT_EQ(PROJ_PROJECT::get_current()->get_variable_value(ZEB_VARIABLE_SIMULATION_TOOL),
              "Toolvane-Vandrel (Verilog HDL)");

    cfg_set_user_ini_value(CFG_USER_INI_TOOLVANE_PATH, "");
    answer(true);
    EXPECT_FALSE(get_menu()->can_run_eda_sim_tool(true));
    EXPECT_TRUE(m_text.startsWith("Cannot launch the Toolvane-Vandrel software because"))
        << qPrintable(m_text);
}

TEST_F(HOB_TOOLS_MENU_TEST, SimulationGetsNamesAsTheyAre) {
    cfg_set_user_ini_value(CFG_USER_INI_TOOLVANE_PATH, "/opt/toolvane");
    set(ZEB_VARIABLE_SIMULATION_TOOL, "Toolvane-Vandrel (VHDL)");
    get_menu()->run_eda_rtl_simulation_action();
    const QString script = QString::fromStdString(gen_get_tcl_internal_fullpath()) + "/toolvane/tvnsim.tcl";
    EXPECT_EQ(take_words(), QStringList({"-t", script, "--rtl_sim", "design", "one"}));

    // The netlist writer's script says for which simulator it was made.
    const QString netlist =
        m_project + "simulation/one" +
        QString::fromStdString(fio_get_extension_string(FIO_EXTENSION_TYPE_SIMULATOR_SCRIPT));
    answer(true);
    get_menu()->run_eda_gate_level_simulation_action();
    EXPECT_EQ(m_text, "Can't find file " + netlist + ". Run the EDA Netlist Writer.");
    ASSERT_TRUE(QDir().mkpath(m_project + "simulation"));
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
        answer(true);
        get_menu()->run_eda_gate_level_simulation_action();
        QCoreApplication::processEvents();
        EXPECT_EQ(m_text, test.runs ? "" : "Rerun the EDA Netlist Writer") << test.script;
        if (test.runs) {
            EXPECT_EQ(take_words(), QStringList({"-t", script, "design", "one"}));
        }
    }
    EXPECT_FALSE(QFile::exists(m_project + "b"));
}

TEST_F(HOB_TOOLS_MENU_TEST, ProgrammerOpensTheFileOfTheRevision) {
    // No programmer is installed; the box names the tool that the file needs.
    answer(true);
    get_menu()->programmer_action();
    EXPECT_TRUE(m_text.contains("jiv_jivwq"));
    EXPECT_EQ(QDir::currentPath() + "/", m_project);
}

// The program does not start, and the project comes back with its revision.
TEST_F(HOB_TOOLS_MENU_TEST, ProjectIsOpenAgainWhenNothingTookItOver) {
    ASSERT_EQ(PROJ_PROJECT::get_current()->add_revision("two"), PROJ_SUCCESS);
    QFile::remove(QString::fromStdString(gen_get_module_path() + "kettric_sh"));
    answer(false);
    get_menu()->launch_scx_action();
    EXPECT_EQ(m_text, "Close Kettric II software and open this project in Scoutrel?");
    QDir::setCurrent("/");
    int boxes = 0;
    QTimer closer;
    closer.callOnTimeout([&] {
        if (auto* dialog = qobject_cast<QDialog*>(QApplication::activeModalWidget())) {
            ++boxes;
            dialog->accept();
        }
    });
    closer.start(0);
    get_menu()->launch_scx_action();
    EXPECT_EQ(boxes, 2);
    ASSERT_NE(PROJ_PROJECT::get_current(), nullptr);
    EXPECT_EQ(PROJ_PROJECT::get_current()->get_revision(), "one");
}
