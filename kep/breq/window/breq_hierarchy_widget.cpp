#include "window/breq_hierarchy_widget.h"

BREQ_HIERARCHY_WIDGET::BREQ_HIERARCHY_WIDGET(QWidget* parent, int row, BREQ_TX_MANAGER* manager)
    : BREQ_PANEL(tr("Hierarchy Display:"), manager->get_action(MIVQ_SHOW_HIERARCHY_ACTION), parent)
    , m_manager(manager)
    , m_instance(manager, row) {
    connect(manager, &BREQ_TX_MANAGER::updated, this, &BREQ_HIERARCHY_WIDGET::on_update,
            Qt::QueuedConnection);
}

bool BREQ_HIERARCHY_WIDGET::is_hierarchy_unchecked(const QString&) const {
    return false;
}

void BREQ_HIERARCHY_WIDGET::on_update(QObject*, int) {}
