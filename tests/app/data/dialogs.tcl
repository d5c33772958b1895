# The dialogs of the Project and File menus, used as a user does.

source [file join [file dirname [info script]] check.tcl]

# Chooses a menu entry and answers the dialog that it opens: 1 presses OK, 0 Cancel.
proc answer {action script} { hob_trigger_menu_action -wait_time 50 -script $script $action }

# Presses a key, by its number, in the list of the dialog "Revisions".
proc press {key} { hob_key_press_event -qt_key $key Revisions m_list listview }

answer MIVQ_NEW_PRJ_WZD_ACTION { expr 0 }
check is_project_open 0
answer MIVQ_NEW_PRJ_WZD_ACTION {
    hob_line_edit_set_text "New Project Wizard" m_name design
    expr 1
}
check is_project_open 1
check get_current_revision design

create_revision second
hob_trigger_menu_action MIVQ_REVISIONS_ACTION
press 16777237 ;# down, to the first and on to the second
press 16777237
hob_click_button_in_widget Revisions "&Set Current"
check get_current_revision second
check {catch {hob_click_button_in_widget Revisions "&Delete"} reason} 1
check {set reason} "ERROR: The button can't be pressed now: &Delete" ;# none is chosen
press 16777237
press 16777237
check {catch {hob_click_button_in_widget Revisions "&Delete"} reason} 1
check {set reason} "ERROR: Nobody could answer this question: Delete the revision design and its settings?"
check {revision_exists design} 1

answer MIVQ_COPY_PROJECT_ACTION { expr 1 }
check {file tail [string trimright [get_project_directory] /]} copy
check get_project_revisions second

answer MIVQ_NEW_ACTION {
    hob_key_press_event -qt_key 16777232 New m_list listview ;# home, the text file
    expr 1
}
check {hob_is_frame_open "Text Editor"} True
answer MIVQ_OPTIONS_ACTION {
    hob_click_button_in_widget Options "Show the full path in window titles"
    expr 1
}
