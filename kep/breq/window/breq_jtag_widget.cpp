#include "window/breq_jtag_widget.h"

#include "controller/breq_tx_manager.h"

BREQ_JTAG_WIDGET::BREQ_JTAG_WIDGET(QWidget* parent, BREQ_TX_MANAGER* manager)
    : KEPQ_JTAG_WIDGET(parent)
    , m_manager(manager) {
    m_client = KEPQ_BREQ;
    m_visible_action = manager->get_action(MIVQ_SHOW_JTAG_ACTION);
    initialize();
    connect(manager, &BREQ_TX_MANAGER::updated, this, &BREQ_JTAG_WIDGET::on_update, Qt::QueuedConnection);
}

bool BREQ_JTAG_WIDGET::is_file_list_shown() const {
    return false;
}

void BREQ_JTAG_WIDGET::on_update(QObject*, int) {}
void BREQ_JTAG_WIDGET::on_sof_manager_toggle() {}
