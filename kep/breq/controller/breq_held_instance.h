#pragma once

#include "controller/breq_tx_manager.h"

#include <mvr_data_instance.h>
#include <mvr_tx_instance.h>

// The instance that a panel belongs to. Its row moves, also between a hint and its delivery, so the panel
// asks for it each time.
class BREQ_HELD_INSTANCE {
public:
    BREQ_HELD_INSTANCE(const BREQ_TX_MANAGER* manager, int row)
        : m_manager(manager)
        , m_instance(manager->get_instance_at(row)->get_data_instance()) {
        m_instance->hold();
    }
    ~BREQ_HELD_INSTANCE() { m_instance->release(); }
    BREQ_HELD_INSTANCE(const BREQ_HELD_INSTANCE&) = delete;
    BREQ_HELD_INSTANCE& operator=(const BREQ_HELD_INSTANCE&) = delete;

    MVR_DATA_INSTANCE* get() const { return m_instance; }
    // Its normal row; -1 when it is gone. Test it: -1 stands for the current instance elsewhere.
    int get_row() const { return m_manager->find_row(m_instance); }
    // Whether edits without a row go to it.
    bool is_current() const {
        const MVR_TX_INSTANCE* current = m_manager->get_tx_instance();
        return current && current->get_data_instance() == m_instance;
    }

private:
    const BREQ_TX_MANAGER* m_manager;
    MVR_DATA_INSTANCE* m_instance;
};
