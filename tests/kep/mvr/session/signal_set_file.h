#pragma once

#include "trigger/trigger_fixture.h"

// A session read from a file with one instance and one signal set, whose elements are given.
struct SIGNAL_SET_FILE : SESSION_FILE {
    // Incremental routing exists for node versions up to 4.
    explicit SIGNAL_SET_FILE(const std::string& elements, const char* version = "6",
                             const std::string& session_elements = "")
        : SESSION_FILE("<session>" + session_elements + "<instance name=\"i\"><node_ip_info version=\"" +
                       version + "\"/><signal_set name=\"s\">" + elements +
                       "</signal_set></instance></session>")
        , set(session->get_instance_at(0)->get_signal_set_at(0)) {}

    // The set's element as it would be saved now.
    std::string to_xml(const char* child = nullptr) const;

    MVR_DATA_SIGNAL_SET* set;
};
