#include "zyl_gen.h"
#include <cstdlib>
#include <dlfcn.h>
#include <filesystem>

namespace fs = std::filesystem;

namespace {

// Where this library lies, which is where the whole suite lies.
std::string find_module_path() {
    Dl_info info;
    if (!dladdr(reinterpret_cast<void*>(&gen_get_module_path), &info) || !info.dli_fname) return "./";
    std::error_code error;
    const fs::path directory = fs::canonical(fs::absolute(info.dli_fname, error).parent_path(), error);
    return directory.string() + "/";
}

// Found while the library loads, before anybody can change the working directory.
const std::string module_path = find_module_path();

std::string program_name() {
    std::error_code error;
    return fs::read_symlink("/proc/self/exe", error).stem().string();
}

} // namespace

std::string gen_get_module_path() {
    return module_path;
}

std::string gen_get_module_filename() {
    static const std::string name = program_name();
    return name;
}

std::string gen_get_kettric_path() {
    const char* named = std::getenv("KETTRIC_PATH");
    FIO_PATH path(named && *named ? std::string(named) + "/" : module_path + "../");
    path.become_absolute();
    return path.fullpath();
}

std::string gen_get_common_data_fullpath() {
    return gen_get_kettric_path() + "common";
}

std::string gen_get_device_db_fullpath() {
    return gen_get_common_data_fullpath() + "/devices";
}

std::string gen_get_tcl_internal_fullpath() {
    return gen_get_common_data_fullpath() + "/tcl";
}

FIO_PATH gen_get_oaw_filename(const char* table) {
    FIO_PATH path(gen_get_common_data_fullpath() + "/advisors/");
    path.filename(std::string(table) + ".htm");
    return path;
}

std::vector<FIO_PATH> gen_get_default_lib_fio_paths() {
    return {gen_get_kettric_path() + "libraries/"};
}
