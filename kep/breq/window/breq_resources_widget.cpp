#include "window/breq_resources_widget.h"

BREQ_RESOURCES_WIDGET::BREQ_RESOURCES_WIDGET(QWidget* parent, int row, BREQ_TX_MANAGER* manager)
    : BREQ_PANEL(tr("Resources:"), nullptr, parent)
    , m_manager(manager)
    , m_instance(manager, row) {
    connect(manager, &BREQ_TX_MANAGER::updated, this, &BREQ_RESOURCES_WIDGET::on_update,
            Qt::QueuedConnection);
}

void BREQ_RESOURCES_WIDGET::on_update(QObject*, int) {}
