#include "hob_name_id_collection.h"

#include "hob_command_support.h"

#include <algorithm>
#include <zyl_ztcl.h>

std::string hob_get_name_id(const LOX_INSTANCE_NAME* name) {
    return std::to_string(LOX_NAME_MGR::get_iname_id(name));
}

void hob_output_names(Tcl_Interp* interp, const std::vector<LOX_INSTANCE_NAME*>& names) {
    std::vector<unsigned> ids;
    std::ranges::transform(names, std::back_inserter(ids), LOX_NAME_MGR::get_iname_id);
    hob_set_result(interp, ztcl_create_collection(new HOB_NAME_ID_COLLECTION_ITER(std::move(ids)), false));
}
