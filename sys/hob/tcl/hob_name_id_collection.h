#pragma once

#include <string>
#include <tcl.h>
#include <vector>
#include <yux_lox.h>
#include <ztcl_collection.h>

// Names of the compiled design that a script walks through by their numbers.
class HOB_NAME_ID_COLLECTION_ITER : public ZTCL_TCL_COLLECTION_ITER {
public:
    explicit HOB_NAME_ID_COLLECTION_ITER(const std::vector<LOX_INSTANCE_NAME*>& names);

    std::uintptr_t current() override;
    void first() override { m_cursor = 0; }
    bool next() override;
    bool is_done() override { return m_cursor == m_ids.size(); }
    bool is_valid() override { return !is_done(); }
    std::size_t count() override { return m_ids.size(); }

private:
    std::vector<unsigned> m_ids;
    std::size_t m_cursor = 0;
};

std::string hob_get_name_id(const LOX_INSTANCE_NAME* name);
// Makes a collection of them the command's result.
void hob_output_names(Tcl_Interp* interp, const std::vector<LOX_INSTANCE_NAME*>& names);
