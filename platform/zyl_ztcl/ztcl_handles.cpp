/*
 * Hands C++ objects to scripts as text, for one use: adding an object makes up a name, taking it
 * checks the type, removes the name and gives the pointer back. One mutex guards the table, the
 * counter and the random source, so threads may add and take at once. The objects themselves are
 * not deleted here.
 */
#include <map>
#include <mutex>
#include <random>
#include <string>
#include <typeindex>
#include <zyl_ztcl.h>

namespace {

struct HANDLE {
    void* object;
    std::type_index type;
};

struct HANDLES {
    std::mutex mutex;
    std::map<std::string, HANDLE> objects;
    std::random_device random;
    unsigned count = 0;
};

HANDLES& handles() {
    static HANDLES& instance = *new HANDLES; // other threads may still use it at exit
    return instance;
}

} // namespace

std::string ztcl_add_handle(void* object, std::type_index type) {
    HANDLES& table = handles();
    const std::lock_guard lock(table.mutex);
    // The random part keeps a script from naming another script's object.
    const std::string text = "handle" + std::to_string(++table.count) + "_" + std::to_string(table.random());
    table.objects.emplace(text, HANDLE{object, type});
    return text;
}

void* ztcl_take_handle(Tcl_Interp* interp, const char* text, std::type_index type) {
    HANDLES& table = handles();
    {
        const std::lock_guard lock(table.mutex);
        const auto handle = table.objects.find(text ? text : "");
        // A wrong type leaves the entry in place, so a later call with the right one still finds
        // it.
        if (handle != table.objects.end() && handle->second.type == type)
            return table.objects.extract(handle).mapped().object;
    }
    if (interp) ztcl_error_msg(interp, "\"%s\" is not a handle or was used already.", text ? text : "");
    return nullptr;
}
