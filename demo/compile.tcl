# Compiles the open project, which configures the modelled device.
file delete crossing.sof ;# of an earlier compilation, which may succeed where this one fails
execute_menu_item "Start &Compilation"
after 1 {set started 1} ;# the flow starts when the events run
vwait started
exit [expr {![file exists crossing.sof]}]
