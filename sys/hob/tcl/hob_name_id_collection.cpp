#include "hob_name_id_collection.h"

#include "hob_command_support.h"

#include <zyl_msg.h>
#include <zyl_ztcl.h>

HOB_NAME_ID_COLLECTION_ITER::HOB_NAME_ID_COLLECTION_ITER(const std::vector<LOX_INSTANCE_NAME*>& names) {
    for (const LOX_INSTANCE_NAME* name : names)
        m_ids.push_back(LOX_NAME_MGR::get_iname_id(name));
}

std::uintptr_t HOB_NAME_ID_COLLECTION_ITER::current() {
    MSG_CHECK(!this->is_done(), "HOB");
    return m_ids[m_cursor];
}

bool HOB_NAME_ID_COLLECTION_ITER::next() {
    MSG_CHECK(!this->is_done(), "HOB");
    ++m_cursor;
    return !is_done();
}

std::string hob_get_name_id(const LOX_INSTANCE_NAME* name) {
    return std::to_string(LOX_NAME_MGR::get_iname_id(name));
}

void hob_output_names(Tcl_Interp* interp, const std::vector<LOX_INSTANCE_NAME*>& names) {
    hob_set_result(interp, ztcl_create_collection(new HOB_NAME_ID_COLLECTION_ITER(names), false));
}
