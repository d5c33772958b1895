#pragma once

#include <string>
#include <utility>
#include <vector>

// Files of a directory that go out of the way of new ones. They come back to their places with the end of
// this object, unless they were given up.
class HOB_KEPT_FILES {
public:
    // They wait in a directory of that name, or one like it that is free.
    HOB_KEPT_FILES(const std::string& directory, const std::string& name);
    ~HOB_KEPT_FILES();
    HOB_KEPT_FILES(const HOB_KEPT_FILES&) = delete;
    HOB_KEPT_FILES& operator=(const HOB_KEPT_FILES&) = delete;

    // True also when there is no such file; false for a directory.
    bool keep(const std::string& path);
    // Deletes them.
    void give_up();

private:
    std::string m_directory;                                  // with its final separator
    std::string m_place;                                      // the same
    std::vector<std::pair<std::string, std::string>> m_files; // where each belongs and where it waits
};
