#pragma once

#include <deque>
#include <map>
#include <memory>
#include <string>
#include <vector>

// How a compilation encoded the state machines of a revision anew: text files with lines of words.
//
//   fsm     name                    a state machine; its registers and states follow
//   reg     name
//   state   name  digits            one for each register, the first one's last; "-" where it has none
//   rename  old name  new name      of a register
//
// Names hold the levels of the hierarchy joined by "/".

class VUK_REGISTER_KEYPOINT {
public:
    explicit VUK_REGISTER_KEYPOINT(const std::string& name)
        : m_name(name) {}

    const char* get_name() const { return m_name.c_str(); }

private:
    friend class VUK_KEYPOINTS_DB;

    std::string m_name;
};

// States and registers count from 1.
class VUK_STATE_TABLE {
public:
    static constexpr int NO_DIGIT = 2;

    const char* get_fsm_name() const { return m_name.c_str(); }
    int get_num_states() const { return static_cast<int>(m_states.size()); }
    int get_state_transformed_size() const { return static_cast<int>(m_registers.size()); }
    // Empty for a state that the machine does not have.
    const char* get_state_name(int state) const;
    // What the register holds in the state: 0, 1 or NO_DIGIT.
    int get_transformed_value(int state, int index) const;

private:
    friend class VUK_KEYPOINTS_DB;
    friend class VUK_TRANSFORMATION;

    struct STATE {
        std::string name, digits;
    };

    std::string m_name;
    std::deque<VUK_REGISTER_KEYPOINT> m_registers;
    std::vector<STATE> m_states;
};

class VUK_TRANSFORMATION {
public:
    static constexpr unsigned STATE_MACHINE = 0x200;

    unsigned get_kind() const { return STATE_MACHINE; }
    // The register of that number, from 1; null when there is none.
    VUK_REGISTER_KEYPOINT* get_transformed(int index);
    VUK_STATE_TABLE* get_state_table() { return &m_table; }

private:
    friend class VUK_KEYPOINTS_DB;

    VUK_STATE_TABLE m_table;
};

class VUK_KEYPOINTS_DB {
public:
    const char* get_name() const { return m_name.c_str(); }
    // In the order of the file.
    const std::vector<VUK_TRANSFORMATION*>& get_register_transformations() const { return m_transformations; }
    // Gives the registers the names that a later step of the compilation gave them.
    bool compose_on_transformed(VUK_KEYPOINTS_DB* later, const char* reserved);

private:
    friend class VUK_KEYPOINTS_MANAGER;

    bool read(const std::string& path);

    std::string m_name;
    std::deque<VUK_TRANSFORMATION> m_machines;
    std::vector<VUK_TRANSFORMATION*> m_transformations;
    std::map<std::string, std::string> m_renamed; // new names by the old ones
};

// Owns the databases that were read. GUI thread only.
class VUK_KEYPOINTS_MANAGER {
public:
    // Never null.
    static VUK_KEYPOINTS_MANAGER* get_instance();

    // Null when the file cannot be read. Without a name the database is called after the file, and it gets a
    // number when another one has the name: ask get_name().
    VUK_KEYPOINTS_DB* load_keypoints_db(const char* path, const char* name);
    // False for an unknown name.
    bool destroy_keypoints_db(const char* name);

private:
    std::map<std::string, std::unique_ptr<VUK_KEYPOINTS_DB>> m_databases;
};
