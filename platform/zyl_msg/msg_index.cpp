/*
 * Maps each registered message id to its kind and keeps the suppressed ids beside it, under one
 * mutex that lookups share and changes hold alone.
 */
#include "msg_index.h"
#include <mutex>

MSG_INDEX* MSG_INDEX::get_default_index() {
    // Never destroyed: libraries take their ids out while the process ends.
    static MSG_INDEX* const index = new MSG_INDEX;
    return index;
}

bool MSG_INDEX::is_suppressed(unsigned id) const {
    const std::shared_lock lock(m_mutex);
    const auto type = m_types.find(id);
    const bool is_error = type != m_types.end() && type->second == MSG_POST_TYPE_ERROR;
    // The set may hold an error's id, as set_suppressed() takes every id; the kind is what keeps
    // it visible here. An id without a registered kind can be suppressed.
    return !is_error && m_suppressed.contains(id);
}

void MSG_INDEX::set_suppressed(unsigned id, bool suppressed) {
    const std::unique_lock lock(m_mutex);
    if (suppressed)
        m_suppressed.insert(id);
    else
        m_suppressed.erase(id);
}

MSG_ID_REGISTRAR::MSG_ID_REGISTRAR(const unsigned* ids, const MSG_POST_TYPE* types, unsigned count)
    : m_ids(ids, ids + count) {
    MSG_INDEX* index = MSG_INDEX::get_default_index();
    const std::unique_lock lock(index->m_mutex);
    for (unsigned i = 0; i < count; ++i)
        index->m_types[ids[i]] = types[i];
}

MSG_ID_REGISTRAR::~MSG_ID_REGISTRAR() {
    MSG_INDEX* index = MSG_INDEX::get_default_index();
    const std::unique_lock lock(index->m_mutex);
    for (unsigned id : m_ids)
        index->m_types.erase(id);
}
