# The life of a project and of a tool window.

source [file join [file dirname [info script]] check.tcl]

set file [open notes.txt w]
puts $file "A text."
close $file

project_new demo -revision one
create_revision two -based_on one
set_current_revision two
check get_current_revision two
set file [open top.v w]
puts $file "module top(input clk); endmodule"
close $file
set file [open two.names w]
puts $file "file\ttop.v\t10\nname\ttop\t100\ttop\nname\ttop|clk\t80000104"
close $file
execute_assignment_batch {
    {set_global_assignment -name SOURCE_FILE top.v}
    {set_location_assignment -to clk PIN_1}
}

hob_open_editor "Text Editor" -path [file join [pwd] notes.txt]
check {hob_is_frame_open "Text Editor"} True
execute_menu_item "Start &Compilation"
wait_for_process
check {file exists two.flow.rpt} 1
collection_foreach name [get_names -filter c*] {
    check {get_name_info -info node_type $name} input
    check {get_location_assignment -to [get_name_info -info base_name $name]} PIN_1
}
check get_files top.v
hob_dump_workspace -workspace workspace.txt
check {file exists workspace.txt} 1
hob_close_editor "Text Editor"
check {hob_is_frame_open "Text Editor"} False

project_archive demo.1 -all_revisions
copy_project -dest copy/demo -copy_source
check {file exists copy/top.v} 1
project_close
check is_project_open 0
project_restore demo.1 -destination restored
check {get_project_revisions restored/demo} "two one"
project_open demo -revision one
check get_current_revision one
delete_revision two
check {revision_exists two} 0

# The program has to end with a window and a project open.
hob_open_editor "Text Editor"
check {hob_is_frame_open "Text Editor"} True
puts "arguments: $argv"
