// The editor runs in a shell.
#include "../../sys/hob/main.cpp"
