#pragma once

#include "controller/breq_held_instance.h"
#include "widget/breq_panel.h"

#include <QTimer>

class BREQ_BOOL_COMBO_BOX;
class BREQ_STATE_TEXT_EDIT;
class QLabel;
class QScrollArea;

// The text of an instance's flow program, in one editor or in one for each state, with its first mistake.
class BREQ_STATE_WIDGET : public BREQ_PANEL {
    Q_OBJECT

public:
    BREQ_STATE_WIDGET(QWidget* parent, int row, BREQ_TX_MANAGER* manager);

public slots:
    void on_update(QObject* sender, int hint);

private:
    void show_editors(bool is_unified, int count);
    void add_editor();
    QString get_label(int state) const;
    void show_error(); // the program's first mistake

    BREQ_TX_MANAGER* m_manager;
    const BREQ_HELD_INSTANCE m_instance;
    QLabel* m_error_label;
    BREQ_BOOL_COMBO_BOX* m_mode_combo;
    QScrollArea* m_scroll_area;
    QTimer m_check_timer;
    bool m_is_unified = false; // one editor for all states
    std::vector<BREQ_STATE_TEXT_EDIT*> m_editors;
    std::vector<QLabel*> m_labels;
};
