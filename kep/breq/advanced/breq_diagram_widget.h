#pragma once

#include "controller/breq_held_instance.h"
#include "widget/breq_panel.h"

// The states of an instance's flow program as boxes, with the ways between them.
class BREQ_DIAGRAM_WIDGET : public BREQ_PANEL {
    Q_OBJECT

public:
    BREQ_DIAGRAM_WIDGET(QWidget* parent, int row, BREQ_TX_MANAGER* manager);

public slots:
    void on_update(QObject* sender, int hint);

private:
    BREQ_TX_MANAGER* m_manager;
    const BREQ_HELD_INSTANCE m_instance;
};
