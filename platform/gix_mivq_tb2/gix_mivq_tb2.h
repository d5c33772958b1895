#pragma once

#include <string>

// The framework's end of the usage log. The log is off: nothing is collected.
class MIVQ_TB2_DETAILS {
public:
    static MIVQ_TB2_DETAILS* get_instance() {
        static MIVQ_TB2_DETAILS instance;
        return &instance;
    }

    void log_editor(const std::string& /*app_name*/) {}
};
