/*
 * Keeps Tcl collections under generated names and lets scripts loop over them. A map owns the
 * iterator of each collection; scripts hold only the name, which the loop command and the C++
 * lookup turn back into the entry. The reading position lives in the iterator, so loops over the
 * same collection share it. Entries stay until all of them are deleted at once.
 */
#include "ztcl_private.h"
#include "ztcl_text.h"
#include <cstring>
#include <map>
#include <memory>
#include <zyl_ztcl.h>

namespace {

struct COLLECTION {
    std::unique_ptr<ZTCL_TCL_COLLECTION_ITER> iterator;
    bool use_text;

    std::string get_element() const {
        return use_text ? iterator->current_string() : std::to_string(iterator->current());
    }
};

std::map<std::string, COLLECTION> collections;
unsigned last_number = 0; // never used again, so that an old name does not get a new meaning

} // namespace

std::string ZTCL_TCL_COLLECTION_ITER::current_string() {
    return std::to_string(current());
}

const char* ztcl_create_collection(ZTCL_TCL_COLLECTION_ITER* iterator, bool use_text) {
    iterator->m_name = "collection" + std::to_string(++last_number);
    const auto collection = collections.emplace(iterator->m_name, COLLECTION{nullptr, use_text}).first;
    collection->second.iterator.reset(iterator);
    // Points to the key inside the map, which does not move when other collections are added.
    return collection->first.c_str();
}

ZTCL_TCL_COLLECTION_ITER* ztcl_get_collection_iter(const char* name) {
    const auto collection = collections.find(name ? name : "");
    return collection != collections.end() ? collection->second.iterator.get() : nullptr;
}

void ztcl_delete_collections() {
    collections.clear();
}

int ztcl_collection_foreach_cmd(ClientData, Tcl_Interp* interp, int count, Tcl_Obj* const words[]) {
    if (count == 2 && std::strcmp(Tcl_GetString(words[1]), "-help") == 0) {
        ztcl_tcl_output(interp, "Usage: collection_foreach <variable> <collection> <body>", false);
        return TCL_OK;
    }
    if (count != 4) {
        Tcl_WrongNumArgs(interp, 1, words, "VAR COLLECTION BODY");
        return TCL_ERROR;
    }
    const auto place = collections.find(Tcl_GetString(words[2]));
    if (place == collections.end()) {
        ztcl_error_msg(interp, "There is no collection \"%s\".", Tcl_GetString(words[2]));
        return TCL_ERROR;
    }
    const COLLECTION& collection = place->second;
    for (collection.iterator->first(); !collection.iterator->is_done();) {
        const std::string element = collection.get_element();
        if (!Tcl_ObjSetVar2(interp, words[1], nullptr, Tcl_NewStringObj(ztcl_to_tcl(element).c_str(), -1),
                            TCL_LEAVE_ERR_MSG))
            return TCL_ERROR;
        const int status = Tcl_EvalObjEx(interp, words[3], 0);
        // A break ends the loop with TCL_OK and a continue goes on to the next element; an error
        // or a return from the body goes to the caller with its result.
        if (status == TCL_BREAK) break;
        if (status != TCL_OK && status != TCL_CONTINUE) return status;
        // The body may have run through the same collection.
        if (collection.iterator->is_valid()) collection.iterator->next();
    }
    // Like Tcl's own foreach, the command leaves no result of its body behind.
    Tcl_ResetResult(interp);
    return TCL_OK;
}
