#include "thr_library.h"
#include <dlfcn.h>
#include <map>
#include <mutex>
#include <string>
#include <zyl_gen.h>

namespace {

struct LOADED {
    THR_DRL_HANDLE handle = nullptr;
    unsigned loads = 0;
};

std::mutex loaded_mutex;

std::map<std::string, LOADED>& loaded() {
    // Never destroyed: static objects of other libraries unload what they use.
    static std::map<std::string, LOADED>& libraries = *new std::map<std::string, LOADED>;
    return libraries;
}

struct FAILURE {
    std::string text, data, system;
};
thread_local FAILURE failure;

void set_failure(const char* data, const char* system) {
    failure.data = data ? data : "";
    failure.system = system ? system : "";
    failure.text = failure.data + ": " + failure.system;
}

} // namespace

THR_DRL_HANDLE thr_drl_load(const char* name) {
    if (!name || !*name || std::string(name).find_first_of("/\\") != std::string::npos) {
        set_failure(name, "not the plain name of a library");
        return nullptr;
    }
    const std::string path = gen_get_module_path() + "lib" + name + thr_drl_suffix();
    // Not under the lock: what the library runs while it loads may load others. It stays mapped for good,
    // because queued events, meta-objects and exit handlers may still lead into it.
    const THR_DRL_HANDLE handle = dlopen(path.c_str(), RTLD_NOW | RTLD_LOCAL | RTLD_NODELETE);
    if (!handle) {
        set_failure(name, dlerror());
        return nullptr;
    }
    const std::lock_guard lock(loaded_mutex);
    LOADED& entry = loaded()[name];
    entry.handle = handle;
    ++entry.loads;
    return handle;
}

void thr_drl_unload(THR_DRL_HANDLE library) {
    const std::lock_guard lock(loaded_mutex);
    for (auto& [name, entry] : loaded()) {
        if (entry.handle != library || entry.loads == 0) continue;
        --entry.loads;
        dlclose(library);
        return;
    }
}

bool thr_drl_is_loaded(const char* name) {
    const std::lock_guard lock(loaded_mutex);
    const auto entry = loaded().find(name ? name : "");
    return entry != loaded().end() && entry->second.loads > 0;
}

void* thr_drl_find_function(THR_DRL_HANDLE library, const char* name) {
    if (!library) {
        set_failure(name, "no library is loaded");
        return nullptr;
    }
    void* function = dlsym(library, name);
    if (!function) set_failure(name, dlerror());
    return function;
}

const char* thr_drl_get_error() {
    return failure.text.c_str();
}

const char* thr_drl_get_error_data() {
    return failure.data.c_str();
}

const char* thr_drl_get_system_error() {
    return failure.system.c_str();
}

const char* thr_drl_suffix() {
#ifdef __APPLE__
    return ".dylib";
#else
    return ".so";
#endif
}
