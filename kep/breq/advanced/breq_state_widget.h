#pragma once

#include "controller/breq_held_instance.h"
#include "widget/breq_panel.h"

// The text of an instance's flow program, in one editor or in one for each state, with its first mistake.
class BREQ_STATE_WIDGET : public BREQ_PANEL {
    Q_OBJECT

public:
    BREQ_STATE_WIDGET(QWidget* parent, int row, BREQ_TX_MANAGER* manager);

public slots:
    void on_update(QObject* sender, int hint);

private:
    BREQ_TX_MANAGER* m_manager;
    const BREQ_HELD_INSTANCE m_instance;
};
