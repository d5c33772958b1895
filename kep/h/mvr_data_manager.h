#pragma once

#include <cstdint>
#include <memory>
#include <string>
#include <vector>

class MVR_BASIC_SESSION;
class MVR_DATA_SESSION;

// The process's repository of open sessions. Users of the same file share one session; the last close
// destroys it. Paths may be relative. Sessions are used from the GUI thread.
class MVR_DATA_MANAGER {
public:
    // Sets up the XML library: no session exists before the first call.
    static MVR_DATA_MANAGER* get_data_repository_manager();

    MVR_DATA_MANAGER();

    // Saves every session that is still open as a recovery copy.
    virtual ~MVR_DATA_MANAGER();

    MVR_DATA_MANAGER(const MVR_DATA_MANAGER&) = delete;
    MVR_DATA_MANAGER& operator=(const MVR_DATA_MANAGER&) = delete;

    // A blank session named name + "*", the mark of a session never saved: look it up by its get_name().
    MVR_DATA_SESSION* create_session(const char* name);

    // Null when the file cannot be read.
    MVR_DATA_SESSION* open_session(const char* path);

    // Reads the older text format; a session comes back even when the file held nothing usable.
    MVR_DATA_SESSION* open_session_from_wdk(const char* path);

    // Null when it is not open; takes no reference.
    MVR_DATA_SESSION* get_session_opened(const char* path) const;
    bool is_session_opened(const char* path) const;

    // Drops one reference; false when no such session is open. Several may bear one name, after saving over
    // the file of another or before the first save: whoever has the session itself closes that.
    bool close_session(const char* path);
    bool close_session(MVR_DATA_SESSION* session);

    // A session that nobody else sees, closed with its own close.
    MVR_DATA_SESSION* open_independent_session(const char* path);
    bool close_independent_session(MVR_DATA_SESSION* session);

    // The same for sessions without a schema; a null tag gives "session".
    MVR_BASIC_SESSION* create_basic_session(const char* name, const char* root_tag);
    MVR_BASIC_SESSION* open_basic_session(const char* path, const char* root_tag);
    MVR_BASIC_SESSION* get_basic_session_opened(const char* path) const;
    bool is_basic_session_opened(const char* path) const;
    bool close_basic_session(const char* path);
    bool close_basic_session(MVR_BASIC_SESSION* basic_session);

    // An automatic name made of the prefix ("generic" when null), the time and a number. Any thread.
    static std::string name_auto_gen(const char* prefix);

    // The same for a log, named after the moment of its trigger; `start_clock` is the gen_get_tick_count() at
    // which the acquisition started.
    static std::string name_auto_gen_trigger_time(std::uint32_t start_clock, const char* prefix);

    // Whether a name looks like one of these two, and not like one that the user gave.
    static bool is_automatic_name(const char* name);

private:
    MVR_DATA_SESSION* add(MVR_DATA_SESSION* session);
    MVR_BASIC_SESSION* add(std::unique_ptr<MVR_BASIC_SESSION> session);
    std::string take_recovery_name(const std::string& name);
    MVR_DATA_SESSION* find(const char* path) const;
    MVR_BASIC_SESSION* find_basic_session(const char* path) const;
    void save_all_session(bool keep_names);
    void save_all_basic_session(bool keep_names);
    void delete_all_session();
    void delete_all_basic_session();

    std::vector<MVR_DATA_SESSION*> m_sessions; // owned
    std::vector<std::unique_ptr<MVR_BASIC_SESSION>> m_basic_sessions;
    std::vector<std::string> m_names_in_recovery; // of the files saved so far and of their copies
};
