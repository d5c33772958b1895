#pragma once

#include "mvr_data_manager.h"
#include "mvr_data_session.h"
#include "posted_messages.h"

#include <gmock/gmock.h>
#include <gtest/gtest.h>

#include <filesystem>
#include <string>
#include <vector>

// A folder of its own for each test, the repository, and the texts of the messages posted.
class SESSION_FIXTURE : public testing::Test {
protected:
    SESSION_FIXTURE();
    ~SESSION_FIXTURE() override;

    std::string path(const std::string& name) const { return m_folder / name; }
    std::string write_file(const std::string& name, const std::string& text) const; // its path
    std::string read_file(const std::string& name) const;

    // A session read from this text; null when it cannot be read. Closed with the test.
    MVR_DATA_SESSION* read(const std::string& text);

    // What the session looks like in a file.
    std::string save(MVR_DATA_SESSION* session);

    MVR_DATA_MANAGER* m_manager = MVR_DATA_MANAGER::get_data_repository_manager();
    POSTED_MESSAGES m_posted;
    std::vector<std::string>& m_messages = m_posted.texts;

private:
    std::filesystem::path m_folder;
    std::vector<MVR_DATA_SESSION*> m_sessions;
};
