#pragma once

#include <memory>
#include <tcl.h>
#include <yux_lox.h>

class PROJ_REVISION;

// The names of the compiled design. The graphical program borrows it from the manager that serves its
// windows, so a command gives it back; command-line programs load one kind into the revision, where it stays.
// All need an active revision.

// Null when it was not compiled, or is not loaded.
LOX_CMP_ACTION_PT_INSTANCE* hob_find_compiler_db(int kind, bool refresh);
// Loads it too.
LOX_CMP_ACTION_PT_INSTANCE* hob_open_compiler_db(int kind, bool refresh);
// A null one stands for the one of that kind, if there is any. A loaded one is unloaded.
void hob_close_compiler_db(LOX_CMP_ACTION_PT_INSTANCE* instance, int kind, bool refresh);

int hob_report_no_compiler_db(Tcl_Interp* interp, int kind);

// An opened one for the length of a command, with the names' numbers ready.
class HOB_COMPILER_DB {
public:
    explicit HOB_COMPILER_DB(int kind = LOX_CMP_ACTION_PT_INSTANCE::DEFAULT, bool refresh = true);
    ~HOB_COMPILER_DB();
    HOB_COMPILER_DB(const HOB_COMPILER_DB&) = delete;
    HOB_COMPILER_DB& operator=(const HOB_COMPILER_DB&) = delete;

    explicit operator bool() const { return m_instance; }
    LOX_CMP_ACTION_PT_INSTANCE* operator->() const { return m_instance; }

private:
    const int m_kind;
    const bool m_refresh;
    LOX_CMP_ACTION_PT_INSTANCE* const m_instance;
    const bool m_prepared;
};
