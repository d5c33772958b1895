#include "mvr_data_manager.h"

#include "mvr_basic_session.h"
#include "mvr_data_session.h"
#include "mvr_session_name.h"

#include <algorithm>
#include <cstdlib>
#include <ctime>
#include <xercesc/util/PlatformUtils.hpp>
#include <zyl_fio.h>

namespace {

template <class LIST> auto find_by_path(LIST& list, const char* path) {
    const std::string wanted = path ? path : "";
    return std::find_if(list.begin(), list.end(), [&](const auto& session) {
        return mvr_is_unsaved_name(wanted) ? session->get_name() == wanted
                                           : FIO_PATH(session->get_name()) == FIO_PATH(wanted);
    });
}

// "a.wdk" becomes "a_recovered.wdk", the never saved "a.wdk*" becomes "a_tmp_recovered.wdk"; with a number
// when that name is taken.
std::string make_recovery_name(std::string name, const std::vector<std::string>& taken) {
    const bool is_unsaved = mvr_is_unsaved_name(name);
    if (is_unsaved) name.pop_back();
    const std::size_t filename = FIO_PATH(name).full_directory().size();
    const std::size_t dot = std::min(name.find('.', filename), name.size());
    const std::string stem = name.substr(0, dot) + (is_unsaved ? "_tmp_recovered" : "_recovered");
    const auto is_taken = [&](const std::string& path) {
        return std::any_of(taken.begin(), taken.end(),
                           [&](const std::string& other) { return FIO_PATH(other) == FIO_PATH(path); });
    };
    std::string recovery_name = stem + name.substr(dot);
    for (int i = 2; is_taken(recovery_name); ++i)
        recovery_name = stem + "_" + std::to_string(i) + name.substr(dot);
    return recovery_name;
}

} // namespace

MVR_DATA_MANAGER* MVR_DATA_MANAGER::get_data_repository_manager() {
    static MVR_DATA_MANAGER* manager = new MVR_DATA_MANAGER; // never destroyed
    return manager;
}

MVR_DATA_MANAGER::MVR_DATA_MANAGER() {
    xercesc::XMLPlatformUtils::Initialize();
    std::srand(static_cast<unsigned>(std::time(nullptr)));
}

MVR_DATA_MANAGER::~MVR_DATA_MANAGER() {
    save_all_session(false);
    delete_all_session();
    save_all_basic_session(false);
    delete_all_basic_session();
    xercesc::XMLPlatformUtils::Terminate();
}

MVR_DATA_SESSION* MVR_DATA_MANAGER::create_session(const char* name) {
    auto* session = new MVR_DATA_SESSION;
    session->set_name((std::string(name) + "*").c_str());
    return add(session);
}

MVR_DATA_SESSION* MVR_DATA_MANAGER::open_session(const char* path) {
    if (MVR_DATA_SESSION* session = find(path)) {
        session->increment_open_ref();
        return session;
    }
    MVR_DATA_SESSION* session = open_independent_session(path);
    return session ? add(session) : nullptr;
}

MVR_DATA_SESSION* MVR_DATA_MANAGER::open_session_from_wdk(const char* path) {
    if (MVR_DATA_SESSION* session = find(path)) {
        session->increment_open_ref();
        return session;
    }
    auto* session = new MVR_DATA_SESSION;
    session->set_name(path);
    session->parse_wdk_file();
    return add(session);
}

MVR_DATA_SESSION* MVR_DATA_MANAGER::add(MVR_DATA_SESSION* session) {
    m_sessions.push_back(session);
    session->increment_open_ref();
    return session;
}

MVR_DATA_SESSION* MVR_DATA_MANAGER::find(const char* path) const {
    const auto at = find_by_path(m_sessions, path);
    return at == m_sessions.end() ? nullptr : *at;
}

MVR_DATA_SESSION* MVR_DATA_MANAGER::get_session_opened(const char* path) const {
    return find(path);
}

bool MVR_DATA_MANAGER::is_session_opened(const char* path) const {
    return find(path) != nullptr;
}

bool MVR_DATA_MANAGER::close_session(const char* path) {
    return close_session(find(path));
}

bool MVR_DATA_MANAGER::close_session(MVR_DATA_SESSION* session) {
    const auto at = std::find(m_sessions.begin(), m_sessions.end(), session);
    if (at == m_sessions.end()) return false;
    session->decrement_open_ref();
    if (!session->is_open_ref_zero()) return true;
    m_sessions.erase(at);
    MVR_DATA_HELD::retire(session);
    return true;
}

MVR_DATA_SESSION* MVR_DATA_MANAGER::open_independent_session(const char* path) {
    auto session = std::make_unique<MVR_DATA_SESSION>(path);
    return session->get_name() ? session.release() : nullptr;
}

bool MVR_DATA_MANAGER::close_independent_session(MVR_DATA_SESSION* session) {
    MVR_DATA_HELD::retire(session);
    return session != nullptr;
}

MVR_BASIC_SESSION* MVR_DATA_MANAGER::create_basic_session(const char* name, const char* root_tag) {
    return add(std::make_unique<MVR_BASIC_SESSION>(root_tag ? root_tag : "session", name, true));
}

MVR_BASIC_SESSION* MVR_DATA_MANAGER::open_basic_session(const char* path, const char* root_tag) {
    if (MVR_BASIC_SESSION* session = find_basic_session(path)) {
        session->increment_open_ref();
        return session;
    }
    auto session = std::make_unique<MVR_BASIC_SESSION>(root_tag ? root_tag : "session", path, true);
    return session->open(path) == MVR_BASIC_ERROR_CODE_OK ? add(std::move(session)) : nullptr;
}

MVR_BASIC_SESSION* MVR_DATA_MANAGER::add(std::unique_ptr<MVR_BASIC_SESSION> session) {
    m_basic_sessions.push_back(std::move(session));
    m_basic_sessions.back()->increment_open_ref();
    return m_basic_sessions.back().get();
}

MVR_BASIC_SESSION* MVR_DATA_MANAGER::find_basic_session(const char* path) const {
    const auto at = find_by_path(m_basic_sessions, path);
    return at == m_basic_sessions.end() ? nullptr : at->get();
}

MVR_BASIC_SESSION* MVR_DATA_MANAGER::get_basic_session_opened(const char* path) const {
    return find_basic_session(path);
}

bool MVR_DATA_MANAGER::is_basic_session_opened(const char* path) const {
    return find_basic_session(path) != nullptr;
}

bool MVR_DATA_MANAGER::close_basic_session(const char* path) {
    return close_basic_session(find_basic_session(path));
}

bool MVR_DATA_MANAGER::close_basic_session(MVR_BASIC_SESSION* basic_session) {
    const auto at = std::find_if(m_basic_sessions.begin(), m_basic_sessions.end(),
                                 [&](const auto& session) { return session.get() == basic_session; });
    if (at == m_basic_sessions.end()) return false;
    basic_session->decrement_open_ref();
    if (basic_session->is_open_ref_zero()) m_basic_sessions.erase(at);
    return true;
}

std::string MVR_DATA_MANAGER::take_recovery_name(const std::string& name) {
    std::vector<std::string> taken = m_names_in_recovery;
    for (const MVR_DATA_SESSION* session : m_sessions)
        taken.push_back(session->get_name());
    for (const auto& session : m_basic_sessions)
        taken.push_back(session->get_name());
    const std::string recovery_name = make_recovery_name(name, taken);
    m_names_in_recovery.insert(m_names_in_recovery.end(), {name, recovery_name});
    return recovery_name;
}

void MVR_DATA_MANAGER::save_all_session(bool keep_names) {
    for (MVR_DATA_SESSION* session : m_sessions) {
        if (!keep_names) session->set_name(take_recovery_name(session->get_name()).c_str());
        session->save(keep_names);
    }
}

void MVR_DATA_MANAGER::save_all_basic_session(bool keep_names) {
    for (const auto& session : m_basic_sessions) {
        if (keep_names)
            session->save();
        else
            session->save_as(take_recovery_name(session->get_name()).c_str(), false);
    }
}

void MVR_DATA_MANAGER::delete_all_session() {
    for (MVR_DATA_SESSION* session : m_sessions)
        MVR_DATA_HELD::retire(session);
    m_sessions.clear();
}

void MVR_DATA_MANAGER::delete_all_basic_session() {
    m_basic_sessions.clear();
}
