# Ends the script with an error unless the command gives what is expected.
proc check {command expected} {
    set result [uplevel 1 $command]
    if {$result ne $expected} { error "$command gives \"$result\" instead of \"$expected\"" }
}
