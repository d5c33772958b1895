#pragma once

#include <string>
#include <vector>
#include <zeb_assignment.h>
#include <zeb_mgr_input_parameters.h>

// The one form of an assignment as text: the Tcl command that sets it, on one line.
std::string zeb_write_command(const ZEB_ASSIGNMENT& assignment);
// False for any other line, and for variables and options that are not known.
bool zeb_read_command(const std::string& line, ZEB_MGR_INPUT_PARAMETERS* request, ZEB_ASSIGNMENT::KIND* kind);
// Whether it is meant to set an assignment, understood or not.
bool zeb_begins_with_set_command(const std::string& line);
// Whether Tcl can parse the line: its parser calls itself for each bracket that opens, and crashes.
bool zeb_is_parsable(const std::string& line);
// The words of a line as Tcl splits them, without substitution; none for a malformed line.
std::vector<std::string> zeb_split_words(const std::string& line);
