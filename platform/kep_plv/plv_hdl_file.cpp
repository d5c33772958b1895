/*
 * Writes a condition's module to "<name>.v" in the given directory. The text goes to a draft
 * beside it first, which is renamed once complete, so a failed write leaves an earlier file
 * untouched.
 */
#include "plv_advanced_trigger_factory.h"
#include "plv_hdl_writer.h"

#include <filesystem>
#include <fstream>

bool PLV_ADVANCED_TRIGGER_UTILITY::create_advanced_trigger_hdl(const char* name,
                                                               PLV_ADVANCED_TRIGGER_BASE* root, bool,
                                                               [[maybe_unused]] bool encrypted, bool,
                                                               const char* directory) {
    if (!name || !root || !directory) return false;
    std::filesystem::path target = std::filesystem::path(directory) / (std::string(name) + ".v");
    std::filesystem::path draft = target;
    draft += ".tmp";
    std::ofstream file(draft, std::ios::binary);
    file << PLV_HDL_WRITER().write(name, root);
    // Closing flushes the rest and records a failure in the stream, so it must precede the test.
    file.close();
    std::error_code error;
    if (file) std::filesystem::rename(draft, target, error);
    if (file && !error) return true;
    std::error_code ignored;
    std::filesystem::remove(draft, ignored);
    return false;
}
