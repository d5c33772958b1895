/*
 * Checks how the Tcl commands read their options, how a package is taken out of the interpreter
 * and put back, and whether the commands explain themselves. The answers are compared as whole
 * texts, so a change to the wording of a message or to the number of commands shows up here.
 */
#include "../tcl_test.h"

#include <tcl/hob_packages.h>

using HOB_PACKAGES_TEST = TCL_TEST;

TEST_F(HOB_PACKAGES_TEST, OptionsMayBeAbbreviated) {
    // The reference for the rows below: the command gives the same help under its short name and
    // for each accepted abbreviation.
    const std::string help = run("hob_project_open -help");
    EXPECT_NE(help.find("project_open"), help.npos);
    // The command is passed separately from the script, because a message may name another one
    // than was typed: "hob_click_button_by_tooltip" is reported under its longer name.
    const auto unknown = [](const std::string& option, const std::string& command) {
        return "! ERROR: Option \"" + option + "\" is unknown or ambiguous. Type \"" + command +
               " -help\" for the options of this command.";
    };
    // Abbreviations are accepted where the answer is about something later, such as the illegal
    // name a:b after "-no_ -p x". Case matters, so "-HELP" is unknown.
    check({
        {"hob_project_open -h", help},
        {"project_open -hel", help},
        {"project_open -l", help},
        {"project_open -HELP", unknown("-HELP", "project_open")},
        // A positional argument has no name that could be typed, and makes no other one ambiguous.
        {"project_new -pr x y", unknown("-pr", "project_new")},
        {"project_new -no_ -p x a:b", "! ERROR: Can't create project: a:b. Specify a legal project name."},
        // "wait" is an option of another command.
        {"hob_trigger_menu_action -wait 10 none", "! ERROR: There is no menu item: none."},
        {"hob_open_editor -w {Text Editor} -path /none/a.v", "! ERROR: Can't find file /none/a.v"},
        {"hob_get_mem_usage -handlesx", unknown("-handlesx", "hob_get_mem_usage")},
        {"hob_main_close -dont_export_assignments", unknown("-dont_export_assignments", "hob_main_close")},
        {"hob_click_button_by_tooltip -wait_time 1 a b",
         unknown("-wait_time", "hob_click_button_in_widget_by_tooltip")},
        {"hob_proc_ui_events -help x y", ""},
        {"get_project_settings",
         "! ERROR: One of these options is required: -cmp, -sim, -swb. Type \"get_project_settings -help\" "
         "for the options of this command."},
        {"get_project_settings -cmp -sim",
         "! ERROR: Options are mutually exclusive: -cmp, -sim, -swb. Specify only one of them. Type "
         "\"get_project_settings -help\" for the options of this command."},
    });
    // Help is no failure, except for the commands that find widgets.
    EXPECT_EQ(run("hob_get_active_modal_dialog_name -help").find("! "), std::string::npos);
    // A position of 0 means that the answer begins with the mark of a failure.
    EXPECT_EQ(run("hob_line_edit_get_text -help").find("! "), 0u);
}

TEST_F(HOB_PACKAGES_TEST, PackagesCanBeTakenBackAndComeAgain) {
    check({
        {"package provide ::kettric::project_ui", "1.0"},
        {"::kettric::project_ui::is_project_open", "0"},
    });
    hob_project_ui_unregister_tcl();
    EXPECT_EQ(run("::kettric::project_ui::is_project_open"),
              "! invalid command name \"::kettric::project_ui::is_project_open\"");
    EXPECT_EQ(hob_project_ui_register_tcl(), TCL_OK);
    // Registering a package that is already there has to succeed and leave its commands usable.
    EXPECT_EQ(hob_project_ui_register_tcl(), TCL_OK);
    EXPECT_EQ(run("::kettric::project_ui::is_project_open"), "0");
}

TEST_F(HOB_PACKAGES_TEST, EveryCommandHasHelp) {
    // A command that is added to or removed from a package changes its number here.
    const std::vector<std::pair<std::string, std::string>> packages = {{"hob", "25"}, {"project_ui", "106"}};
    for (const auto& [package, count] : packages) {
        // The pattern yields full names, which can be called from any namespace. Below, "continue"
        // drops a command whose help begins with "Usage: ", so the list that remains names the
        // exceptions; "catch" lets help count even when it is reported as a failure.
        const std::string commands = "[info commands ::kettric::" + package + "::*]";
        EXPECT_EQ(run("llength " + commands), count);
        // One takes any words.
        EXPECT_EQ(
            run("lmap command " + commands +
                " {catch {$command -help} help; if {[string match {Usage: *} $help]} continue; set command}"),
            package == "hob" ? "::kettric::hob::hob_proc_ui_events" : "");
    }
}
