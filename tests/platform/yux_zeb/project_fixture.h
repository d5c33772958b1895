/*
 * Gives each test a small project on disk and short ways to use it. The constructor only writes
 * the files; a test calls open() itself, so it can change them first. Settings go through
 * request(), which packs type, value and section for the calls of the manager. The manager is
 * shared by all tests of the program, so the destructor has to leave it closed.
 */
#pragma once

#include <cstdlib>
#include <filesystem>
#include <fstream>
#include <gtest/gtest.h>
#include <sstream>
#include <string>
#include <yux_zeb.h>

// A project "top" with the revisions r1 (current) and r2 in a directory of its own.
class PROJECT_FIXTURE : public testing::Test {
protected:
    PROJECT_FIXTURE()
        : m_directory(make_directory())
        , m_manager(*ZEB_MANAGER::get_zeb_manager()) {
        write("top.kpf", "VERSION = 1\nREVISION = r1\nREVISION = r2\n");
        write("r1.ksf", "# settings\nset_global_assignment -name FAMILY ZK20\n");
        write("r2.ksf", "set_global_assignment -name FAMILY ZK10\n");
    }
    ~PROJECT_FIXTURE() override {
        m_manager.close_project(false);
        // The transient mode outlasts a project, so it must be turned off here, or the next test
        // would start with it.
        m_manager.set_transient_assignments_mode(false);
        std::filesystem::remove_all(m_directory);
    }

    // An empty revision opens the current one, which is the first REVISION line of the project
    // file.
    bool open(const char* revision = "") {
        return m_manager.open_project(m_directory.c_str(), "top", revision);
    }
    void write(const std::string& name, const std::string& text) {
        std::ofstream(m_directory + "/" + name) << text;
    }
    std::string read(const std::string& name) {
        std::ostringstream text;
        text << std::ifstream(m_directory + "/" + name).rdbuf();
        return text.str();
    }

    static ZEB_MGR_INPUT_PARAMETERS request(int type, const char* value = "", const char* section = "") {
        ZEB_MGR_INPUT_PARAMETERS parameters;
        parameters.set_variable_type(type);
        parameters.set_value_string(value);
        parameters.set_section_identifier(section);
        return parameters;
    }
    // Returns null if the assignment is refused, for instance when the write lock isn't held.
    ZEB_ASSIGNMENT* set(int type, const char* value, const char* section = "") {
        ZEB_MGR_INPUT_PARAMETERS parameters = request(type, value, section);
        return m_manager.set_global_assignment(&parameters);
    }
    // Takes the manager as an argument so that side managers can be asked, too. "(none)" stands
    // for null, from which no std::string may be built, and differs from an empty value.
    std::string get(ZEB_REVISION_MANAGER& manager, int type) {
        ZEB_MGR_INPUT_PARAMETERS parameters = request(type);
        const char* value = manager.get_global_unmodified_assignment(&parameters);
        return value ? value : "(none)";
    }

    std::string m_directory;
    ZEB_MANAGER& m_manager;

private:
    static std::string make_directory() {
        // mkdtemp() replaces the six X in place, so it needs a writable string of its own.
        std::string name = std::filesystem::temp_directory_path() / "zebXXXXXX";
        return mkdtemp(name.data());
    }
};
