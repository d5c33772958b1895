#pragma once

#include <string>
#include <vector>

// Copies and deletes the compiled database of a revision: the files named "<revision>." and anything, but for
// those of a revision whose own name begins so.
class DBM_INFO {
public:
    // Their names. What a compilation has written elsewhere is called so, too. `is_whole` hears whether the
    // folder could be read to its end.
    static std::vector<std::string> get_files(const std::string& revision, const std::string& directory,
                                              bool* is_whole = nullptr);
    // True when every file was deleted.
    static bool delete_revision(const char* revision, const char* directory, bool flag, void* reserved1,
                                void* reserved2);
    // Copies the files under the new revision's name. A missing source directory copies nothing. True when
    // every file was copied; an existing target counts as copied only with `overwrite`.
    static bool copy_revision(const char* from, const char* from_dir, const char* to, const char* to_dir,
                              bool overwrite);
};
