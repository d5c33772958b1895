#pragma once

#include "condition/breq_property.h"
#include "controller/breq_tx_manager.h"

#include <memory>
#include <QWidget>
#include <zyl_msg.h>

class MVR_DATA_MNEMONICS;
class QCheckBox;
class QComboBox;
class QLabel;
class QPushButton;
class QTableWidget;
class QTextEdit;

// The page of the Object Properties dialog with the settings that boxes of that type have. Showing them
// stores nothing: only what the user enters or resets counts.
class BREQ_PARAMETER_WIDGET : public QWidget {
    Q_OBJECT

public:
    // Edits the set. The mnemonic tables may be null.
    BREQ_PARAMETER_WIDGET(BREQ_PROPERTY* properties, MVR_DATA_MNEMONICS* mnemonics, BREQ_LOCK_MODE lock_mode,
                          bool is_power_up);

    // Why what is typed can't be the setting; null when it can.
    std::unique_ptr<MSG_O> check() const;

public slots:
    void refresh_parameters(); // after another type was chosen
    void on_setting_combo_edit_text_changed(const QString& text);
    void on_parameter_configurable_check(int state);
    void on_reset_button();
    void on_reset_all_button();

private:
    // A line of the table: one of the set's properties.
    struct PARAMETER {
        bool is_text;
        int id;
        const BREQ_PROPERTY_ROW& get_row() const;
    };

    PARAMETER get_parameter(int line) const;
    QList<int> get_selected_lines() const;
    QString get_setting(PARAMETER parameter) const;
    bool set_setting(PARAMETER parameter, const QString& text); // false for a text that is none
    void remember_setting(PARAMETER parameter);
    void put_setting_back(PARAMETER parameter);
    void reset(PARAMETER parameter);
    bool is_configurable(PARAMETER parameter) const; // while the device runs
    bool is_editable(PARAMETER parameter) const;
    void update_cells();
    void show_selection();
    void fill_setting_combo(PARAMETER parameter);

    BREQ_PROPERTY* m_properties;
    MVR_DATA_MNEMONICS* m_mnemonics;
    const bool m_is_power_up;
    const bool m_can_compile;   // all settings can be changed
    const bool m_can_configure; // those can that the device takes over while it runs

    // The chosen parameter's setting from before the user typed another one.
    BREQ_PROPERTY::INT_ENTRY m_former_number;
    BREQ_PROPERTY::STRING_ENTRY m_former_text;
    bool m_is_refused = false; // what is typed

    QLabel* m_name_label;
    QComboBox* m_setting_combo;
    QCheckBox* m_configurable_check;
    QTextEdit* m_description;
    QPushButton* m_reset_button;
    QPushButton* m_reset_all_button;
    QTableWidget* m_table;
};
