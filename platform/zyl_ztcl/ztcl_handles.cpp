#include <map>
#include <mutex>
#include <random>
#include <string>
#include <zyl_ztcl.h>

namespace {

struct HANDLES {
    std::mutex mutex;
    std::map<std::string, void*> objects;
    std::random_device random;
    unsigned count = 0;
};

HANDLES& handles() {
    static HANDLES& instance = *new HANDLES; // other threads may still use it at exit
    return instance;
}

} // namespace

std::string ztcl_ptr_to_string(void* object) {
    HANDLES& table = handles();
    const std::lock_guard lock(table.mutex);
    // The random part keeps a script from naming another script's object.
    const std::string text = "handle" + std::to_string(++table.count) + "_" + std::to_string(table.random());
    table.objects[text] = object;
    return text;
}

int ztcl_get_ptr(Tcl_Interp* interp, const char* text, void** out) {
    HANDLES& table = handles();
    {
        const std::lock_guard lock(table.mutex);
        if (const auto handle = table.objects.find(text ? text : ""); handle != table.objects.end()) {
            *out = handle->second;
            table.objects.erase(handle);
            return TCL_OK;
        }
    }
    *out = nullptr;
    if (interp) ztcl_error_msg(interp, "\"%s\" is not a handle or was used already.", text ? text : "");
    return TCL_ERROR;
}
