/*
 * Checks which menu entries are visible, which are enabled and in what order they stand. The first
 * test compares the menu bar of the main window with the shorter one of a tool window. The second
 * puts the file, assignment, processing and tools menus through each combination of project and
 * flow and compares every listed action with a rule. The last works on a bare menu with a nested
 * one, without a window.
 */
#include "../frame_test.h"

#include <hob_assignment_menu.h>
#include <hob_edit_menu.h>
#include <hob_file_menu.h>
#include <hob_help_menu.h>
#include <hob_menu.h>
#include <hob_processing_menu.h>
#include <hob_tools_menu.h>
#include <hob_view_menu.h>
#include <hob_window_menu.h>
#include <mivq_action_enum.h>
#include <QMenuBar>

namespace {

// What a user sees of a menu or menu bar, without the accelerators.
QStringList get_shown(const QWidget* menu) {
    // Invisible entries and separators are left out, so the result can be compared with a plain
    // list in menu order. The text is a copy, and removing the "&" from it leaves the action as it
    // was.
    QStringList texts;
    for (const QAction* action : menu->actions())
        if (action->isVisible() && !action->isSeparator()) texts.append(action->text().remove('&'));
    return texts;
}

using HOB_MENU_TEST = FRAME_TEST;

} // namespace

TEST_F(HOB_MENU_TEST, ToolWindowKeepsOnlyWhatConcernsIt) {
    const QStringList bar{"File",       "Edit",  "View",   "Project", "Assignments",
                          "Processing", "Tools", "Window", "Help",    "Feedback"};
    EXPECT_EQ(get_shown(main->menuBar()), bar);
    EXPECT_NE(main->get_menu()->get_search_toolbar(), nullptr);

    // The tool window has a menu object of its own, and its bar is reached through the frame of
    // its file menu.
    HOB_MENU* menu = add_tool(true)->get_menu();
    EXPECT_EQ(get_shown(menu->get_file_menu()->get_frame()->menuBar()),
              QStringList({"File", "Tools", "Window", "Help", "Feedback"}));
    // These calls update the entries as an opened project and an opened menu would. They come
    // before the comparison to show that updating doesn't bring back entries a tool window is to
    // hide.
    menu->project_open();
    menu->get_file_menu()->about_to_show();
    menu->get_tools_menu()->enable_tools_actions();
    EXPECT_EQ(get_shown(menu->get_file_menu()), QStringList("Close"));
    EXPECT_EQ(get_shown(menu->get_tools_menu()), QStringList({"Customize...", "Options..."}));
    EXPECT_TRUE(menu->get_file_menu()->get_close_action()->isEnabled());
    // The processing menu is missing from the bar of a tool window, but its action still exists
    // and has to stay off.
    EXPECT_FALSE(menu->get_processing_menu()->get_start_compile_action()->isEnabled());
}

// An entry is on exactly when its rule says so, in all four states of project and flow.
TEST_F(HOB_MENU_TEST, ProjectAndFlowDecideWhatCanBeDone) {
    // Each rule is a lambda without captures, which converts to the plain function pointer of the
    // struct. With project && !flow, for instance, an action must be on in one of the four states
    // only, while !project || !flow turns it off in just one.
    const struct {
        bool (*rule)(bool project, bool flow);
        std::vector<MIVQ_ACTION_ENUM> actions;
    } cases[] = {
        {[](bool, bool) { return true; },
         {MIVQ_ASEQ_ACTION, MIVQ_PPLQ_ACTION, MIVQ_FENDRAL_REGIONS_WINDOW_ACTION,
          MIVQ_DESIGN_PARTITIONS_ACTION, MIVQ_DYNAMIC_SYNTHESIS_REPORT_ACTION, MIVQ_PTWQ_ACTION,
          MIVQ_ROPQ_ACTION, MIVQ_COMPILATION_NOTIFICATION_ACTION, MIVQ_BREQ_ACTION, MIVQ_REDQ_ACTION,
          MIVQ_ZEVQ_ACTION, MIVQ_JIVWQ_ACTION, MIVQ_OPTIONS_ACTION, MIVQ_CUSTOMIZE_ACTION,
          MIVQ_SIMULATION_LIBRARY_COMPILER_ACTION}},
        {[](bool, bool flow) { return !flow; },
         {MIVQ_NEW_PRJ_WZD_ACTION, MIVQ_OPEN_PROJECT_ACTION, MIVQ_EXIT_ACTION, MIVQ_TAWQ_ACTION,
          MIVQ_ACVQ_ACTION, MIVQ_RUN_TCL_SCRIPT_ACTION}},
        {[](bool project, bool) { return project; },
         {MIVQ_SAVE_PROJECT_ACTION, MIVQ_DEVICE_ACTION, MIVQ_SETTINGS_ACTION, MIVQ_OAWQ_RESOURCE_ACTION,
          MIVQ_OAWQ_TIMING_ACTION, MIVQ_OAWQ_POWER_ACTION, MIVQ_OAWQ_INCREMENTAL_ACTION,
          MIVQ_COMPILE_TIME_ADVISOR_ACTION, MIVQ_PIN_ADVISOR_ACTION}},
        {[](bool project, bool flow) { return project && !flow; },
         {MIVQ_CLOSE_PROJECT_ACTION,
          MIVQ_BACK_ANNOTATE_ASSIGNMENTS_ACTION,
          MIVQ_REMOVE_ASSIGNMENTS_ACTION,
          MIVQ_EXPORT_ASSIGNMENTS_ACTION,
          MIVQ_IMPORT_ASSIGNMENTS_ACTION,
          MIVQ_ASSIGNMENT_GROUPS_ACTION,
          MIVQ_TIMING_WIZARD_ACTION,
          MIVQ_START_COMPILE_ACTION,
          MIVQ_UPDATE_MIF_ACTION,
          MIVQ_HIERARCHY_ELABORATION_ACTION,
          MIVQ_ANALYSIS_ELABORATION_ACTION,
          MIVQ_START_MAP_ACTION,
          MIVQ_START_PAR_ACTION,
          MIVQ_START_FITTER_ACTION,
          MIVQ_START_ASSEMBLER_ACTION,
          MIVQ_START_STA_ACTION,
          MIVQ_START_NET_ACTION,
          MIVQ_START_DRC_ACTION,
          MIVQ_POWER_ESTIMATOR_ACTION,
          MIVQ_SSN_ANALYZER_ACTION,
          MIVQ_START_RECOMPILE_ACTION,
          MIVQ_TREVALIN_ACTION,
          MIVQ_IO_ASSIGNMENT_ANALYSIS_ACTION,
          MIVQ_EARLY_TIMING_ESTIMATE_ACTION,
          MIVQ_CHECK_NETLIST_ACTION,
          MIVQ_XNR_WRITER_ACTION,
          MIVQ_EQUATION_WRITER_ACTION,
          MIVQ_EQUATION_WRITER_FIT_ACTION,
          MIVQ_TBT_WRITER_ACTION,
          MIVQ_EDA_SYNTHESIS_ACTION,
          MIVQ_EDA_RESYNTHESIS_ACTION,
          MIVQ_EDA_TIMING_ANALYSIS_ACTION,
          MIVQ_TREVALIN_DLG_ACTION,
          MIVQ_NUIQ_NVL_ACTION,
          MIVQ_NUIQ_TECH_MAP_ACTION,
          MIVQ_NUIQ_TECH_FIT_ACTION,
          MIVQ_NSM_VIEWER_ACTION}},
        {[](bool project, bool flow) { return project && flow; }, {MIVQ_STOP_ACTION}},
        {[](bool project, bool flow) { return !project || !flow; }, {MIVQ_LAUNCH_SCX_ACTION}},
    };
    const HOB_MENU& menu = *main->get_menu();
    for (const bool project : {false, true})
        for (const bool flow : {false, true}) {
            // With false as the first argument the menus take the states that are passed in. All
            // four are updated before the comparison, because one rule covers actions from several
            // menus.
            menu.get_file_menu()->enable_file_actions(false, project, flow);
            menu.get_assignment_menu()->enable_assignment_actions(false, project, flow);
            menu.get_processing_menu()->enable_processing_actions(false, project, flow);
            menu.get_tools_menu()->enable_tools_actions(false, project, flow);
            for (const auto& [rule, actions] : cases)
                for (const MIVQ_ACTION_ENUM id : actions)
                    EXPECT_EQ(main->find_action(id)->isEnabled(), rule(project, flow))
                        << main->find_action(id)->text().toStdString() << ' ' << project << flow;
        }
}

// Hiding, showing and enabling get only the actions of the outer menu, yet the nested action is
// checked as well, so the calls have to go down into submenus.
TEST_F(HOB_MENU_TEST, EntriesShownAgainStayOffAndKeepTheirPlace) {
    HOB_QMENU menu("menu", nullptr);
    auto* sub_menu = new HOB_QMENU("sub", &menu);
    QAction* first = menu.addAction("first");
    menu.addMenu(sub_menu);
    QAction* nested = sub_menu->addAction("nested");
    menu.show_all_actions(menu.actions(), false);
    EXPECT_EQ(get_shown(&menu), QStringList());
    menu.show_all_actions(menu.actions(), true);
    // Showing must not enable: both actions have to be off until they are switched on separately.
    EXPECT_FALSE(first->isEnabled() || nested->isEnabled());
    menu.enable_all_actions(menu.actions(), true);
    EXPECT_TRUE(first->isEnabled() && nested->isEnabled());

    // Declared after the menu, these actions are destroyed before it, and a QAction takes itself
    // out of its widgets when it goes.
    QAction second("second"), last("last"), stranger("stranger"), end("end");
    menu.insert_action_after(first, &second);
    // A submenu stands in its parent as its menuAction(), so that is the position to insert
    // behind.
    menu.insert_action_after(sub_menu->menuAction(), &last);
    // An anchor that isn't in the menu puts the new action at the end, here behind "last".
    menu.insert_action_after(&stranger, &end);
    EXPECT_EQ(get_shown(&menu), QStringList({"first", "second", "sub", "last", "end"}));
}
