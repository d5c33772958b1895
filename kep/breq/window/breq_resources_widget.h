#pragma once

#include "controller/breq_held_instance.h"
#include "widget/breq_panel.h"

#include <optional>
#include <vector>

class BREQ_CONFIG_CHECK_BOX;
class BREQ_INT_COMBO_BOX;
class BREQ_TREE_WIDGET;

// The flags and counters of an instance's flow program, and what of it may change while the device runs.
class BREQ_RESOURCES_WIDGET : public BREQ_PANEL {
    Q_OBJECT

public:
    BREQ_RESOURCES_WIDGET(QWidget* parent, int row, BREQ_TX_MANAGER* manager);

public slots:
    void on_update(QObject* sender, int hint);

private:
    QWidget* create_options();
    // What was entered in a cell. When it doesn't fit the cell shows the former number again.
    std::optional<unsigned> read_number(const QString& text, unsigned min, unsigned max);
    void on_flag_entered(int flag, int column, const QString& text);
    void on_counter_entered(int counter, int column, const QString& text);
    void refresh();

    BREQ_TX_MANAGER* m_manager;
    const BREQ_HELD_INSTANCE m_instance;
    BREQ_INT_COMBO_BOX* m_flag_combo;
    BREQ_TREE_WIDGET* m_flag_list;
    BREQ_INT_COMBO_BOX* m_counter_combo;
    BREQ_TREE_WIDGET* m_counter_list;
    std::vector<std::pair<PLV_FLOW_CONTROL_RUNTIME_CONFIG_OPTION, BREQ_CONFIG_CHECK_BOX*>> m_options;
};
