#pragma once

#include "controller/breq_held_instance.h"
#include "widget/breq_panel.h"

class BREQ_INT_COMBO_BOX;
class BREQ_STATE_LIST_WIDGET;
class QLineEdit;

// The states of an instance's flow program as boxes, with the ways between them, and their number.
class BREQ_DIAGRAM_WIDGET : public BREQ_PANEL {
    Q_OBJECT

public:
    BREQ_DIAGRAM_WIDGET(QWidget* parent, int row, BREQ_TX_MANAGER* manager);

public slots:
    void on_update(QObject* sender, int hint);

private:
    BREQ_TX_MANAGER* m_manager;
    const BREQ_HELD_INSTANCE m_instance;
    BREQ_INT_COMBO_BOX* m_state_count_combo;
    QLineEdit* m_current_state_edit;
    BREQ_STATE_LIST_WIDGET* m_state_list;
};
