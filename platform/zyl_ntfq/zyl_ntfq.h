#pragma once

#include <cstdint>

// Named notifications between the components of the suite. GUI thread only.

class NTFQ_NOTIFY_TARGET;

// One notification id and its handler; a table of them ends with an empty entry.
struct NTFQ_MESSAGE_ENTRY {
    int id = 0;
    bool (*handler)(NTFQ_NOTIFY_TARGET* target, std::uint64_t data, bool ok) = nullptr;
};

// What a class handles itself, and the map of its base class (null when there is none).
struct NTFQ_MESSAGE_MAP {
    const NTFQ_MESSAGE_MAP* (*base)();
    const NTFQ_MESSAGE_ENTRY* entries;
};

// Receives notifications for as long as it lives.
class NTFQ_NOTIFY_TARGET {
public:
    NTFQ_NOTIFY_TARGET();
    virtual ~NTFQ_NOTIFY_TARGET();
    NTFQ_NOTIFY_TARGET(const NTFQ_NOTIFY_TARGET&) = delete;
    NTFQ_NOTIFY_TARGET& operator=(const NTFQ_NOTIFY_TARGET&) = delete;

    // Runs the handler that the class or its nearest base has for the notification; `ok` without one.
    virtual bool on_ntfq_notify(int id, std::uint64_t data, bool ok);
    virtual const NTFQ_MESSAGE_MAP* get_message_map() const = 0;
};

// The id of a notification, from 1; a new name gets a new id. Works during static initialisation.
int ntfq_get_message(const char* name);

// Calls every target in the order of their creation, each with the answer of the one before; the last answer.
// A target made meanwhile is not called, one destroyed meanwhile is passed over.
bool ntfq_broadcast_notify(const char* name, std::uint64_t data = 0, bool ok = true);

inline constexpr char NTFQ_MSG_PRE_NOTIFY_PROJECT_OPEN[] = "NTFQ_MSG_PRE_NOTIFY_PROJECT_OPEN";
inline constexpr char NTFQ_MSG_NOTIFY_PROJECT_OPEN[] = "NTFQ_MSG_NOTIFY_PROJECT_OPEN";
// Data: 1 when the project was opened.
inline constexpr char NTFQ_MSG_POST_NOTIFY_PROJECT_OPEN[] = "NTFQ_MSG_POST_NOTIFY_PROJECT_OPEN";
inline constexpr char NTFQ_MSG_PRE_NOTIFY_PROJECT_CLOSE[] = "NTFQ_MSG_PRE_NOTIFY_PROJECT_CLOSE";
inline constexpr char NTFQ_MSG_NOTIFY_PROJECT_CLOSE[] = "NTFQ_MSG_NOTIFY_PROJECT_CLOSE";
// Data: 0 when the project stays open.
inline constexpr char NTFQ_MSG_POST_NOTIFY_PROJECT_CLOSE[] = "NTFQ_MSG_POST_NOTIFY_PROJECT_CLOSE";
// Data of the first two: the flow's number; false refuses the start.
inline constexpr char NTFQ_MSG_PRE_NOTIFY_FLOW_START[] = "NTFQ_MSG_PRE_NOTIFY_FLOW_START";
inline constexpr char NTFQ_MSG_NOTIFY_FLOW_START[] = "NTFQ_MSG_NOTIFY_FLOW_START";
// Data: 0 when the flow did not start.
inline constexpr char NTFQ_MSG_POST_NOTIFY_FLOW_START[] = "NTFQ_MSG_POST_NOTIFY_FLOW_START";
inline constexpr char NTFQ_MSG_PRE_NOTIFY_FLOW_FINISH[] = "NTFQ_MSG_PRE_NOTIFY_FLOW_FINISH";
inline constexpr char NTFQ_MSG_NOTIFY_FLOW_FINISH[] = "NTFQ_MSG_NOTIFY_FLOW_FINISH";
// Data: address of a FLOW_FINISHED, or 0.
inline constexpr char NTFQ_MSG_POST_NOTIFY_FLOW_FINISH[] = "NTFQ_MSG_POST_NOTIFY_FLOW_FINISH";
// Data: address of a BAT_STATUS_OBJECT, never 0.
inline constexpr char NTFQ_MSG_FLOW_STATUS_UPDATED[] = "NTFQ_MSG_FLOW_STATUS_UPDATED";
inline constexpr char NTFQ_MSG_ZEB_ASSIGNMENTS_CHANGED[] = "NTFQ_MSG_ZEB_ASSIGNMENTS_CHANGED";
// Data: address of a std::vector<int> of changed preference kinds (0 display, 4 font), or 0.
inline constexpr char NTFQ_MSG_VELQ_UPDATED[] = "NTFQ_MSG_VELQ_UPDATED";
inline constexpr char NTFQ_MSG_RDB_CACHE_FREED[] = "NTFQ_MSG_RDB_CACHE_FREED";
// Data: address of the full path as a C string.
inline constexpr char NTFQ_MSG_HOB_FILE_SAVED[] = "NTFQ_MSG_HOB_FILE_SAVED";
inline constexpr char NTFQ_MSG_HLZQ_START_SEARCH[] = "NTFQ_MSG_HLZQ_START_SEARCH";
