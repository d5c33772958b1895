# Captures the crossing's signals once, lists them in a text file and saves them in the session. What fails ends
# the script with an error.
if {![is_project_open]} { error "Open the project first, as its compiled design is captured." }
hob_open_editor -path crossing.wdk "Wendrak II Logic Analyzer"
execute_menu_item "Run &Once"
set ::limit [after 60000 {
    set ::limit late
    execute_menu_item "&Stop Acquisition"
}]
try { wait_for_process } finally { after cancel $::limit }
if {$::limit eq "late"} { error "The trigger did not come." }
breq_show_list_view -filename crossing.txt
execute_menu_item &Save
