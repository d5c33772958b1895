#pragma once

#include <proj_status.h>
#include <string>

// The version that wrote the compiled database of each revision, noted in a file beside it.

// PROJ_OTHER_VERSION with that version's text when it is not this one; a revision without the note is
// compatible.
PROJ_STATUS proj_check_database_version(const std::string& directory, const std::string& revision,
                                        std::string* version);
// Deletes a revision's database that is not this version's. False when that is not possible.
bool proj_clear_other_version(const std::string& directory, const std::string& revision);
// Notes this version unless one is noted.
void proj_note_database_version(const std::string& directory, const std::string& revision);
// Makes the names of compiled designs writable, which a former version left with their original's
// permissions.
void proj_free_names(const std::string& directory);
// Whether a folder can be made in the project's directory, which a full disk refuses, too. It is not that of
// the database, as a job that starts beside this one may use that already.
bool proj_can_make_database(const std::string& project_directory);
// Whether files can be made in the directory and those of the revision be written.
bool proj_is_database_writable(const std::string& directory, const std::string& revision);
