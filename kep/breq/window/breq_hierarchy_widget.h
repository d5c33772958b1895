#pragma once

#include "controller/breq_held_instance.h"
#include "widget/breq_panel.h"

// The design hierarchy that an instance's signals come from. The view hides the signals of levels whose box
// is not checked.
class BREQ_HIERARCHY_WIDGET : public BREQ_PANEL {
    Q_OBJECT

public:
    BREQ_HIERARCHY_WIDGET(QWidget* parent, int row, BREQ_TX_MANAGER* manager);

    // Whether the level that holds the node of that path is not checked.
    bool is_hierarchy_unchecked(const QString& path) const;

public slots:
    void on_update(QObject* sender, int hint);

private:
    BREQ_TX_MANAGER* m_manager;
    const BREQ_HELD_INSTANCE m_instance;
};
