#pragma once

#include "mvr_data_instance.h"
#include "mvr_data_log.h"
#include "mvr_data_manager.h"
#include "mvr_data_session.h"
#include "mvr_data_signal_set.h"
#include "mvr_data_trigger.h"
#include "mvr_xml.h"
#include "posted_messages.h"

#include <gmock/gmock.h>
#include <gtest/gtest.h>

#include <string>

// A session read from a file with one instance and one signal set, whose elements are given.
struct SIGNAL_SET_FILE {
    // Incremental routing exists for node versions up to 4.
    explicit SIGNAL_SET_FILE(const std::string& elements, const std::string& version = "6",
                             const std::string& session_elements = "");
    ~SIGNAL_SET_FILE();
    SIGNAL_SET_FILE(const SIGNAL_SET_FILE&) = delete;
    SIGNAL_SET_FILE& operator=(const SIGNAL_SET_FILE&) = delete;

    // The set's element, or a child of it, as it would be saved now.
    std::string to_xml(const char* child = nullptr) const;

    MVR_DATA_SESSION* session;
    MVR_DATA_SIGNAL_SET* set;
};
