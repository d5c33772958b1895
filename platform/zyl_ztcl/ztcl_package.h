#pragma once

#include <memory>
#include <span>
#include <string>
#include <tcl.h>
#include <vector>
#include <ztcl_command_names.h>
#include <zyl_ztcl.h>

class ZTCL_ROW_COMMAND;

// A Tcl package whose commands are the rows of a table. The checks of their words, the abbreviations of their
// options and their help follow from the rows.
//
// A library has one static object for each package. As long as it is loaded, ztcl_package_require() knows the
// package by its short name.
class ZTCL_PACKAGE {
public:
    // "hob" is the short name of ::kettric::hob. `init` runs when the package is required for the first time
    // and calls register_commands(). The table and the names of its options must outlive this object.
    ZTCL_PACKAGE(const char* name, Tcl_PackageInitProc* init, std::span<const ZTCL_COMMAND> commands,
                 const ZTCL_COMMAND_NAMES& names);
    // Takes the commands back when the library goes before the interpreter.
    ~ZTCL_PACKAGE();
    ZTCL_PACKAGE(const ZTCL_PACKAGE&) = delete;
    ZTCL_PACKAGE& operator=(const ZTCL_PACKAGE&) = delete;

    // Both need the interpreter. The first one returns the Tcl status.
    int register_commands();
    void unregister_commands();

private:
    void make_commands();
    void check_interpreter(const char* what) const;

    const char* m_name;
    const std::string m_namespace;
    const std::span<const ZTCL_COMMAND> m_rows;
    const ZTCL_COMMAND_NAMES& m_names;
    std::vector<std::unique_ptr<ZTCL_ROW_COMMAND>> m_commands; // none for second names
    std::vector<ZTCL_CALLBACK> m_callbacks;
};
