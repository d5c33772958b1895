# The life of a project and of a tool window.

source [file join [file dirname [info script]] check.tcl]

set file [open notes.txt w]
puts $file "A text."
close $file

project_new demo -revision one
create_revision two -based_on one
set_current_revision two
check get_current_revision two

hob_open_editor "Text Editor" -path [file join [pwd] notes.txt]
check {hob_is_frame_open "Text Editor"} True
execute_menu_item "Start &Compilation"
after 1 {set started 1} ;# the flow starts when the events run
vwait started
check {file exists two.flow.rpt} 1
hob_dump_workspace -workspace workspace.txt
check {file exists workspace.txt} 1
hob_close_editor "Text Editor"
check {hob_is_frame_open "Text Editor"} False

project_close
check is_project_open 0
project_open demo -revision one
check get_current_revision one
delete_revision two
check {revision_exists two} 0

# The program has to end with a window and a project open.
hob_open_editor "Text Editor"
check {hob_is_frame_open "Text Editor"} True
puts "arguments: $argv"
