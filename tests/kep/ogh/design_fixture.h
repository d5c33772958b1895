/*
 * Sets up and clears away what a test needs to write a design and run it without hardware.
 */
#pragma once

#include <filesystem>
#include <fstream>
#include <gtest/gtest.h>
#include <mvr_data_manager.h>
#include <mvr_data_session.h>
#include <string>
#include <unistd.h>
#include <zyl_cfg_ini.h>

// An empty session in a directory of its own, and a modelled device that it is set to.
class DesignFixture : public testing::Test {
protected:
    DesignFixture()
        : directory(std::filesystem::temp_directory_path() / ("ogh_" + std::to_string(::getpid())))
        , session(manager->create_session((directory / "test.wdk").c_str())) {
        std::filesystem::create_directories(directory);
        session->set_jtag_chain_name("cable");
        session->set_jtag_device_name("device");
        // The names in the chain file must equal those set in the session, or the session's device
        // would not be found. The temporary stream closes at the end of the statement, which puts
        // the text on disk before the path is published.
        std::ofstream(directory / "chain") << "[hardware]\nname = cable\n[device]\nname = device\n";
        cfg_set_value("dosk_chain_file", (directory / "chain").c_str());
    }
    ~DesignFixture() override {
        // The session is closed while its directory still exists, and the directory goes last.
        manager->close_session(session->get_name());
        cfg_set_value("dosk_chain_file", "");
        std::filesystem::remove_all(directory);
    }

    MVR_DATA_MANAGER* manager = MVR_DATA_MANAGER::get_data_repository_manager();
    std::filesystem::path directory;
    MVR_DATA_SESSION* session;
};
