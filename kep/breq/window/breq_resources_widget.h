#pragma once

#include "controller/breq_held_instance.h"
#include "widget/breq_panel.h"

// The flags and counters of an instance's flow program, and what of it may change while the device runs.
class BREQ_RESOURCES_WIDGET : public BREQ_PANEL {
    Q_OBJECT

public:
    BREQ_RESOURCES_WIDGET(QWidget* parent, int row, BREQ_TX_MANAGER* manager);

public slots:
    void on_update(QObject* sender, int hint);

private:
    BREQ_TX_MANAGER* m_manager;
    const BREQ_HELD_INSTANCE m_instance;
};
