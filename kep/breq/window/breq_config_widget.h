#pragma once

#include "controller/breq_held_instance.h"
#include "widget/breq_panel.h"

class BREQ_LINE_EDIT;
class BREQ_SEGMENT_COMBO_BOX;
class BREQ_VIEW;
class QButtonGroup;
class QCheckBox;
class QComboBox;
class QGridLayout;
class QGroupBox;
class QLayout;
class QLineEdit;
class QPushButton;

// How an instance acquires: clock, depth, storage, trigger flow, trigger in and out. Each control edits
// through the controller at once, and then all of them show what the session has.
class BREQ_CONFIG_WIDGET : public BREQ_PANEL {
    Q_OBJECT

public:
    // The view knows what the project's device has.
    BREQ_CONFIG_WIDGET(QWidget* parent, int row, BREQ_TX_MANAGER* manager, const BREQ_VIEW* view);

public slots:
    void on_update(QObject* sender, int hint);

private:
    // A signal's name, and the button that looks for it in the design.
    struct NODE_FIELD {
        BREQ_LINE_EDIT* edit;
        QPushButton* browse;
    };
    enum LOCK { NEEDS_ALL_CHANGES, CONDITION_ONLY };

    // --- construction ---

    QLayout* create_clock_row();
    QWidget* create_data_box();
    QWidget* create_storage_box();
    QWidget* create_trigger_box();
    QWidget* create_trigger_in_box();
    QWidget* create_trigger_out_box();
    QLayout* create_node_field(NODE_FIELD* field, void (BREQ_TX_MANAGER::*set)(QString),
                               void (BREQ_TX_MANAGER::*browse)());
    void add_tips();
    template <class COMBO = QComboBox> COMBO* create_combo(void (BREQ_TX_MANAGER::*set)(QString));
    // What a control's signal is to be connected to.
    template <class... ARGS> auto edit_with(void (BREQ_TX_MANAGER::*set)(ARGS...));

    // --- showing the session (breq_config_widget_refresh.cpp) ---

    void refresh();
    void show_clock(int row);
    void show_storage(int row);
    void show_trigger(int row);
    void show_trigger_in(int row);
    void show_trigger_out(int row);
    void enable_controls();
    void enable_trigger_ends();
    void color_conditions();
    // When the lock mode allows that kind of change, too.
    void enable(QWidget* control, bool on, LOCK lock = NEEDS_ALL_CHANGES);
    bool is_change_allowed(LOCK lock) const;

    BREQ_TX_MANAGER* m_manager;
    const BREQ_VIEW* m_view;
    const BREQ_HELD_INSTANCE m_instance;

    NODE_FIELD m_clock;

    QComboBox* m_sample_depth;
    QComboBox* m_ram_type;
    QCheckBox* m_segmented;
    BREQ_SEGMENT_COMBO_BOX* m_segments;
    int m_segment_depth = -1; // for which it offers numbers of segments
    QComboBox* m_storage_type;
    NODE_FIELD m_storage_port;
    QCheckBox* m_discontinuities;
    QCheckBox* m_storage_disabled;

    QComboBox* m_flow_control;
    QComboBox* m_position;
    QComboBox* m_conditions;

    QGroupBox* m_trigger_in;
    QButtonGroup* m_in_sources; // ids are MVR_DATA_TRIGGER_IN_OUT_SOURCE_TYPEs
    BREQ_LINE_EDIT* m_in_pin;
    NODE_FIELD m_in_node;
    QComboBox* m_in_instance;
    QComboBox* m_in_pattern;

    QGroupBox* m_trigger_out;
    QCheckBox* m_out_to_pin;
    BREQ_LINE_EDIT* m_out_pin;
    QCheckBox* m_out_to_instance;
    QComboBox* m_out_instance;
    QCheckBox* m_out_to_processor;
    QCheckBox* m_out_to_event;
    QComboBox* m_out_event;
    QComboBox* m_out_level;
    QLineEdit* m_out_latency;
};
