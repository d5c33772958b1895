#include "breq_tx_manager.h"

#include <cstring>
#include <mvr_tx_instance.h>
#include <mvr_tx_session.h>
#include <utility>

void BREQ_TX_MANAGER::show_session(MVR_TX_SESSION* session, std::unique_ptr<MVR_TX_SESSION> owned) {
    m_begun_actions.clear();
    m_tx_session = session;
    m_current_row = -1;
    refresh_tx_cache(); // nothing points into the former session any more
    m_acq_states.clear();
    std::swap(m_own_session, owned);
    if (owned) owned->close_session();
}

void BREQ_TX_MANAGER::close_document() {
    show_session(nullptr, nullptr);
}

bool BREQ_TX_MANAGER::new_document(const char* path) {
    auto session = std::make_unique<MVR_TX_SESSION>();
    if (!session->create_session(path)) return false;
    session->set_gui_logging(false);
    MVR_TX_SESSION* shown = session.get();
    show_session(shown, std::move(session));
    set_instance(0);
    emit updated(nullptr, BREQ_HINT_REFRESH | BREQ_HINT_INSTANCES | BREQ_HINT_LAYOUT);
    emit updated(nullptr, BREQ_HINT_REFRESH | BREQ_HINT_TRIGGER);
    return true;
}

bool BREQ_TX_MANAGER::open_document(const char* path, bool*, std::string*) {
    auto session = std::make_unique<MVR_TX_SESSION>();
    if (!session->open_session(path)) return false;
    MVR_TX_SESSION* shown = session.get();
    show_session(shown, std::move(session));
    load_active_instance_tab();
    return true;
}

bool BREQ_TX_MANAGER::open_document(MVR_TX_SESSION* session) {
    show_session(session, nullptr);
    load_active_instance_tab();
    return true;
}

void BREQ_TX_MANAGER::set_instance(int row) {
    m_current_row = row;
    refresh_tx_cache();
}

void BREQ_TX_MANAGER::set_instance(const QString& name) {
    const int row = m_tx_session ? m_tx_session->find_instance_index(name.toUtf8().constData()) : -1;
    if (row >= 0) set_instance(row);
}

int BREQ_TX_MANAGER::get_num_instances() const {
    return m_tx_instance ? m_tx_session->get_num_instances() : 0;
}
