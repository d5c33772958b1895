#include "window/breq_config_widget.h"

BREQ_CONFIG_WIDGET::BREQ_CONFIG_WIDGET(QWidget* parent, int row, BREQ_TX_MANAGER* manager,
                                       const BREQ_VIEW* view)
    : BREQ_PANEL(tr("Signal Configuration:"), manager->get_action(MIVQ_SHOW_CONFIGURATION_ACTION), parent)
    , m_manager(manager)
    , m_view(view)
    , m_instance(manager, row) {
    connect(manager, &BREQ_TX_MANAGER::updated, this, &BREQ_CONFIG_WIDGET::on_update, Qt::QueuedConnection);
}

void BREQ_CONFIG_WIDGET::on_update(QObject*, int) {}
