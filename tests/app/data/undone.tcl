# Commands that can't do what they are asked for say why, and the others do it. In the demonstration, compiled.

source [file join [file dirname [info script]] check.tcl]

# Runs the script, which fails with that text in its message.
proc fails {script reason} {
    if {![catch {uplevel 1 $script} message]} { error "succeeds: $script" }
    if {[string first $reason $message] < 0} { error "$script says \"$message\" instead of \"$reason\"" }
}

set analyzer "Wendrak II Logic Analyzer"
fails { execute_menu_item "Pin &Planner" } "not part of this installation"
fails { hob_open_editor "Pin Planner" } "not part of this installation"
fails { execute_menu_item "Start &Compilation"; set_current_revision other } "a process is in progress"
fails { project_close } "process"
wait_for_process
set_current_revision other
set_current_revision crossing

hob_open_editor -path crossing.wdk $analyzer
execute_menu_item "Save A&ll"
fails { execute_menu_item "Delete Instance" } "Nobody could answer this question: Delete \"crossing\"?"
fails { breq_set_active -log_name log } "needs the name of its trigger"
breq_delete_all_node_in_view
foreach entry {&Close "Clos&e Project" E&xit} {
    fails { execute_menu_item $entry } "'crossing.wdk' has been modified"
}
file copy crossing.wdk other.wdk
file attributes crossing.wdk -permissions 0444
foreach entry {&Save "Save A&ll" "Save Projec&t"} { fails { execute_menu_item $entry } "The file was not saved: [pwd]/crossing.wdk" }
hob_open_editor -path other.wdk $analyzer
breq_delete_all_node_in_view
fails { execute_menu_item "Save A&ll" } "The file was not saved: [pwd]/crossing.wdk"
execute_menu_item &Close ;# the other one is saved
file attributes crossing.wdk -permissions 0644
execute_menu_item "Save A&ll"
execute_menu_item &Close
check { hob_is_frame_open $analyzer } False
project_close
project_new new ;# without a device, and so without analyzers
hob_open_editor -path crossing.wdk $analyzer
execute_menu_item &Save
project_open crossing

# What fails meanwhile, and is caught or reported there, is no failure of the command that runs.
proc bgerror message { lappend ::reported $message }
execute_menu_item "Start &Compilation"
after 0 { execute_menu_item "Pin &Planner" }
wait_for_process
check { llength $reported } 1
