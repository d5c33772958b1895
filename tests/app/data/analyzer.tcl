# The whole way with the analyzer, from a new project to captured data that is there again.

source [file join [file dirname [info script]] check.tcl]

proc wait {milliseconds} {
    after $milliseconds {set ::over 1}
    vwait ::over
}
proc compile {} {
    hob_trigger_menu_action MIVQ_START_COMPILE_ACTION
    wait 1 ;# the flow starts when the events run
}
proc choose_next {box} { hob_combo_box_key_press_event -qt_key 16777237 crossing.wdk $box } ;# down

# The list of captured samples, once there are any.
proc get_samples {} {
    for {set i 0} {$i < 200 && [catch {breq_show_list_view -filename list.txt}]} {incr i} { wait 50 }
    set file [open list.txt]
    set text [read $file]
    close $file
    file delete list.txt
    return $text
}

set_ini_var -name dosk_chain_file device.txt
project_new crossing -revision crossing -overwrite
foreach {name value} {FAMILY ZK40 DEVICE ZK40M400B TOP_ENTITY crossing SOURCE_FILE crossing.v} {
    set_global_assignment -name $name $value
}
compile ;# the analyzer finds signals in a compiled design
set_global_assignment -name ANALYZER_FILE crossing.wdk
set_global_assignment -name ENABLE_ANALYZER On

hob_trigger_menu_action MIVQ_BREQ_ACTION
choose_next m_hardware_combo
choose_next m_device_combo
foreach node {crossing|request crossing|walk} {
    breq_add_node -filename [file join [pwd] crossing.wdk] -nodename $node
}
breq_delete_all_node_in_view
breq_undo_view
wait 1 ;# the panels follow when the events run
hob_combo_box_set_text crossing.wdk m_position "Center trigger position"
hob_trigger_menu_action MIVQ_SAVE_ACTION
compile

hob_trigger_menu_action MIVQ_WDK_RUN_ACTION
set samples [get_samples]
check {regexp {0 += request\n1 += walk\n.*\n-64 +[01] [01] \n.*\n63 +[01] [01]} $::samples} 1
hob_trigger_menu_action MIVQ_SAVE_ACTION
hob_close_editor "Wendrak II Logic Analyzer"
wait 1
check {hob_is_frame_open "Wendrak II Logic Analyzer"} False
hob_trigger_menu_action MIVQ_BREQ_ACTION
check {string equal [get_samples] $::samples} 1

create_revision other -based_on crossing
hob_trigger_menu_action MIVQ_WDK_REPEAT_ACTION
foreach command {{set_current_revision other} {create_revision new -set_current}} {
    check {catch $::command reason} 1
    check {string match "*while the logic analyzer is running*" $::reason} 1
}
check {get_project_revisions} "crossing other"
compile
hob_trigger_menu_action MIVQ_WDK_STOP_ACTION
check {catch wait_for_process reason} 1
check {set reason} "ERROR: Full Compilation was not started, as the logic analyzer is running."

# The device runs the current revision, which has to be compiled.
set_current_revision other
hob_trigger_menu_action MIVQ_WDK_RUN_ACTION
check {catch wait_for_process reason} 1
check {set reason} "ERROR: The logic analyzer was not started: Compile the project to continue."
set_current_revision crossing
hob_trigger_menu_action MIVQ_WDK_RUN_ACTION
wait_for_process
