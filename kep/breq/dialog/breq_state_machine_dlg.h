#pragma once

#include "dialog/breq_dialog.h"

#include <array>
#include <optional>

class BREQ_TX_MANAGER;
class QCheckBox;
class QComboBox;
class QTreeWidget;

// Taps state machines of the compiled design: adds their registers as buses that show the names of the
// states. Or makes the tables of these names anew for machines that are tapped already. OK is one undoable
// step.
class BREQ_STATE_MACHINE_DLG : public BREQ_DIALOG {
    Q_OBJECT

public:
    BREQ_STATE_MACHINE_DLG(QWidget* parent, BREQ_TX_MANAGER* manager, bool recreate);

public slots:
    void accept() override;

private:
    struct STATE_MACHINE {
        QString name;
        QStringList registers;
        QStringList symbols; // of the states
        QStringList patterns;
        QString status; // why it cannot be chosen; empty when it can
        QString table;  // that names its states so far
    };
    using STATE_MACHINES = std::vector<STATE_MACHINE>;

    void place_fields();
    const STATE_MACHINES& get_machines(int netlist); // reads them once
    void check_for_adding(STATE_MACHINE* machine, int netlist) const;
    void check_for_recreation(STATE_MACHINE* machine, int netlist) const;
    void fill_list();
    QString make_table_name(const QString& machine) const;

    BREQ_TX_MANAGER* m_manager;
    const bool m_recreate;
    std::array<std::optional<STATE_MACHINES>, 2> m_machines; // by netlist
    QComboBox* m_netlist;
    QCheckBox* m_overwrite;
    QTreeWidget* m_list;
    QPushButton* m_ok;
};
