#pragma once

#include "controller/breq_held_instance.h"
#include "widget/breq_panel.h"

class BREQ_VIEW;

// How an instance acquires: clock, depth, storage, trigger flow, trigger in and out.
class BREQ_CONFIG_WIDGET : public BREQ_PANEL {
    Q_OBJECT

public:
    // The view knows what the project's device has.
    BREQ_CONFIG_WIDGET(QWidget* parent, int row, BREQ_TX_MANAGER* manager, const BREQ_VIEW* view);

public slots:
    void on_update(QObject* sender, int hint);

private:
    BREQ_TX_MANAGER* m_manager;
    const BREQ_VIEW* m_view;
    const BREQ_HELD_INSTANCE m_instance;
};
