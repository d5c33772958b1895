# Compiles the open project, which configures the modelled device.
execute_menu_item "Start &Compilation"
wait_for_process
