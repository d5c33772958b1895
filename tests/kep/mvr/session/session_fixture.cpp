/*
 * Sets up and clears away the folder of a test and turns texts into sessions and back by way of
 * real files. What read opens is remembered and closed by the destructor, so tests need not close
 * it.
 */
#include "session_fixture.h"

#include <fstream>
#include <sstream>
#include <unistd.h>

// The process id keeps test processes that run at the same time apart; a folder left by an earlier
// process with the same id is removed first.
SESSION_FIXTURE::SESSION_FIXTURE()
    : m_folder(std::filesystem::temp_directory_path() / ("session_test_" + std::to_string(getpid()))) {
    std::filesystem::remove_all(m_folder);
    std::filesystem::create_directories(m_folder);
}

SESSION_FIXTURE::~SESSION_FIXTURE() {
    for (MVR_DATA_SESSION* session : m_sessions)
        m_manager->close_independent_session(session);
    std::filesystem::remove_all(m_folder);
}

std::string SESSION_FIXTURE::write_file(const std::string& name, const std::string& text) const {
    std::filesystem::remove(path(name)); // to write over a file waits for the disk
    std::ofstream(path(name), std::ios::binary) << text;
    return path(name);
}

// A missing file gives an empty string, just as an empty one does.
std::string SESSION_FIXTURE::read_file(const std::string& name) const {
    std::ostringstream text;
    text << std::ifstream(path(name), std::ios::binary).rdbuf();
    return text.str();
}

MVR_DATA_SESSION* SESSION_FIXTURE::read(const std::string& text) {
    MVR_DATA_SESSION* session = m_manager->open_independent_session(write_file("read.wdk", text).c_str());
    if (session) m_sessions.push_back(session);
    return session;
}

std::string SESSION_FIXTURE::save(MVR_DATA_SESSION* session) {
    EXPECT_TRUE(session->save_as(path("saved.wdk").c_str(), true, true));
    return read_file("saved.wdk");
}
