#pragma once

#include "hob_list_collection.h"

#include <string>
#include <tcl.h>
#include <yux_lox.h>

// Names of the compiled design that a script walks through by their numbers.
class HOB_NAME_ID_COLLECTION_ITER : public HOB_LIST_COLLECTION<unsigned> {
public:
    explicit HOB_NAME_ID_COLLECTION_ITER(std::vector<unsigned> ids)
        : HOB_LIST_COLLECTION(std::move(ids)) {}

    std::uintptr_t current() override { return get_current(); }
};

std::string hob_get_name_id(const LOX_INSTANCE_NAME* name);
// Makes a collection of them the command's result.
void hob_output_names(Tcl_Interp* interp, const std::vector<LOX_INSTANCE_NAME*>& names);
