#pragma once

#include <string>

class ZEB_REVISION_MANAGER;

// Holds the settings of a revision of the open project as its file has them now, whether it is the active one
// or not.
class FLOW_REVISION_SETTINGS {
public:
    explicit FLOW_REVISION_SETTINGS(const std::string& revision);
    ~FLOW_REVISION_SETTINGS();
    FLOW_REVISION_SETTINGS(const FLOW_REVISION_SETTINGS&) = delete;
    FLOW_REVISION_SETTINGS& operator=(const FLOW_REVISION_SETTINGS&) = delete;

    // Null when they cannot be read.
    ZEB_REVISION_MANAGER* get() const { return m_manager; }
    // The global assignment of that type, "" when absent.
    std::string get_value(int variable) const;

private:
    ZEB_REVISION_MANAGER* m_manager = nullptr;
};
