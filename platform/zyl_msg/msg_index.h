#pragma once

#include "msg_post.h"
#include <map>
#include <set>
#include <shared_mutex>
#include <vector>

// Which message ids exist and which the user does not want to see. Errors are always shown.
class MSG_INDEX {
public:
    static MSG_INDEX* get_default_index();

    bool is_suppressed(unsigned id) const;
    void set_suppressed(unsigned id, bool suppressed);

private:
    friend class MSG_ID_REGISTRAR;

    mutable std::shared_mutex m_mutex;
    std::map<unsigned, MSG_POST_TYPE> m_types;
    std::set<unsigned> m_suppressed;
};

// A static object that enters a library's ids in the index for as long as the library is loaded.
class MSG_ID_REGISTRAR {
public:
    MSG_ID_REGISTRAR(const unsigned* ids, const MSG_POST_TYPE* types, unsigned count);
    ~MSG_ID_REGISTRAR();
    MSG_ID_REGISTRAR(const MSG_ID_REGISTRAR&) = delete;
    MSG_ID_REGISTRAR& operator=(const MSG_ID_REGISTRAR&) = delete;

private:
    std::vector<unsigned> m_ids;
};
