# Each call for input or output of these jobs fails in turn, on a full disk and on a broken one. In the
# demonstration, compiled.

source [file join [file dirname [info script]] check.tcl]
load $env(LD_PRELOAD) Failing

proc read_file {name} {
    set file [open $name rb]
    set text [read $file]
    close $file
    return $text
}

# Does the job until none of its calls is left to fail. When it fails, `kept` must hold and the next try succeed.
# What it leaves at the end must be right.
proc endure {name job {kept {}} {undo {}}} {
    foreach disk {full broken} {
        for {set number 1} {1} {incr number} {
            uplevel #0 $undo
            fail_call $number $disk
            set has_failed [catch {uplevel #0 $job} message]
            if {![fail_call 0]} break
            set place "$name, call $number on a $disk disk"
            if {$has_failed && [catch {uplevel #0 $kept} reason]} { error "$place: $reason after \"$message\"" }
            if {$has_failed && [catch {uplevel #0 $job} reason]} { error "$place: the next try fails: $reason" }
            if {[catch {uplevel #0 [list right_$name]} reason]} { error "$place: $reason" }
        }
        if {$has_failed} { error "$name fails on a sound disk: $message" }
        if {$number == 1} { error "$name makes no calls" }
    }
}

# --- saving a session ---

hob_open_editor -path crossing.wdk "Wendrak II Logic Analyzer"
proc save {} {
    foreach position {Pre Center} {
        hob_combo_box_set_text crossing.wdk m_position "$position trigger position"
        execute_menu_item &Save
    }
}
proc right_save {} { check {regexp {position="center.*</session>\s*$} [read_file crossing.wdk]} 1 }
endure save save { check {regexp {</session>\s*$} [read_file crossing.wdk]} 1 }
hob_close_editor "Wendrak II Logic Analyzer"

# --- a new revision ---

proc right_revision {} {
    foreach file {.ksf .names .sim.vcd} { check {read_file small$file} [read_file crossing$file] }
}
endure revision { create_revision small -based_on crossing } {
    check {revision_exists small} 0
    check {glob -nocomplain small.*} {}
} {
    catch { delete_revision small }
    file delete {*}[glob -nocomplain small.*]
}

# --- a compilation ---

proc compile {} {
    execute_menu_item "Start &Compilation"
    wait_for_process
}
compile
set design [read_file crossing.sof]
proc right_compile {} {
    check {read_file crossing.sof} $::design
    check {read_file db/crossing.names} [read_file crossing.names]
}
endure compile compile right_compile

# --- an archive ---

project_archive backup -overwrite
set archive [read_file backup.kar]
proc right_archive {} { check {read_file backup.kar} $::archive }
endure archive { project_archive backup -overwrite } right_archive

# --- a project and the user's settings ---

set settings $env(XDG_CONFIG_HOME)/vandrel/kettric.ini
proc right_project {} {
    check {regexp {set_parameter -name w (\d+)\n$} [read_file crossing.ksf] all width} 1
    check {set width} $::width
    check {file exists db/crossing.names} 1
    right_settings
}
proc right_settings {} { check {regexp {\nkept=1\n.*\n$} [read_file $::settings]} 1 }
set width 0
endure project {
    if {![is_project_open]} { project_open crossing }
    set_parameter -name w [incr width]
    project_close
} right_settings
