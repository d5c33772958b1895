#pragma once

#include "msg_base.h"
#include "msg_location_schema.h"
#include <cstdint>
#include <memory>
#include <vector>

class MSG_DISPLAY;

enum MSG_POST_TYPE {
    MSG_POST_TYPE_ERROR = 0,
    MSG_POST_TYPE_INFO = 1,
    MSG_POST_TYPE_WARNING = 2,
    MSG_POST_TYPE_DEBUG = 3,
    MSG_POST_TYPE_NOTE = 4,
    MSG_POST_TYPE_ALERT = 5,
};
inline constexpr int MSG_POST_TYPE_COUNT = 6;

// A message for the message window. It owns its sub-messages and locations.
class MSG_POST : public MSG_BASE {
public:
    explicit MSG_POST(MSG_POST_TYPE type, MSG_REPORT* report = nullptr)
        : MSG_BASE(report)
        , m_type(type) {}

    // A copy of any kind of message; with its sub-messages, its locations and the display it was posted to
    // when the flag is true.
    MSG_POST(const MSG_POST& other, bool with_sub_messages);

    // Hands the message to its report's display, or to standard error when there is none. The caller still
    // owns it.
    void post();

    // Hands the message once more to the display that it was posted to, if that display still exists.
    void post_to_display();

    // Takes the sub-message over.
    void add_msg(MSG_POST* sub);

    // The kind; both give the same value.
    MSG_POST_TYPE get_real_type() const { return m_type; }
    MSG_POST_TYPE get_type() const { return m_type; }

    // Whether posting it does nothing: a warning or info whose id is suppressed.
    virtual bool is_null() const { return false; }

    bool is_flagged() const { return m_flagged; }
    void set_flagged(bool flagged) { m_flagged = flagged; }
    bool is_suppressed() const { return m_suppressed; }
    void set_suppressed(bool suppressed) { m_suppressed = suppressed; }
    bool is_hidden() const { return m_hidden; }
    void set_hidden(bool hidden) { m_hidden = hidden; }

    // What the message is about: a name, and a number such as a partition's.
    const std::string& get_source() const { return m_source; }
    void set_source(const std::string& source) { m_source = source; }
    bool has_source_id() const { return m_has_source_id; }
    int get_source_id() const { return m_source_id; }
    void set_source_id(int id);

    // Milliseconds since the epoch; 0 until the message is posted.
    std::int64_t get_timestamp() const { return m_timestamp; }
    void set_timestamp(std::int64_t timestamp) { m_timestamp = timestamp; }

    const std::vector<std::unique_ptr<MSG_LOCATION_SCHEMA>>& get_locations() const { return m_locations; }
    void add_location(std::unique_ptr<MSG_LOCATION_SCHEMA> location);
    const std::vector<std::unique_ptr<MSG_POST>>& get_msgs() const { return m_msgs; }

    // Writes the message to standard error.
    void fast_debug_output(int) const;

protected:
    const char* get_kind_name() const override;

private:
    MSG_POST_TYPE m_type;
    bool m_flagged = false;
    bool m_suppressed = false;
    bool m_hidden = false;
    bool m_has_source_id = false;
    int m_source_id = 0;
    std::string m_source;
    std::int64_t m_timestamp = 0;
    MSG_DISPLAY* m_display = nullptr; // the one it was posted to; may have gone
    std::vector<std::unique_ptr<MSG_LOCATION_SCHEMA>> m_locations;
    std::vector<std::unique_ptr<MSG_POST>> m_msgs;
};

class MSG_E : public MSG_POST {
public:
    explicit MSG_E(MSG_REPORT* report = nullptr)
        : MSG_POST(MSG_POST_TYPE_ERROR, report) {}
};

class MSG_W : public MSG_POST {
public:
    explicit MSG_W(MSG_REPORT* report = nullptr)
        : MSG_POST(MSG_POST_TYPE_WARNING, report) {}
};

class MSG_I : public MSG_POST {
public:
    explicit MSG_I(MSG_REPORT* report = nullptr)
        : MSG_POST(MSG_POST_TYPE_INFO, report) {}
};

// What msg_make returns for a suppressed id.
class MSG_W_NULL : public MSG_W {
public:
    using MSG_W::MSG_W;
    bool is_null() const override { return true; }
};

class MSG_I_NULL : public MSG_I {
public:
    using MSG_I::MSG_I;
    bool is_null() const override { return true; }
};
