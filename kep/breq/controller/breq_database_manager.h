#pragma once

#include <QStringList>
#include <vector>

// The state machines of the compiled design, as they were when this was made. Names are paths with their
// levels joined by "|". Without a compiled design there are none.
class BREQ_DATABASE_MANAGER {
public:
    enum NETLIST { PRE_SYNTHESIS = 0, POST_FITTING = 1 };

    explicit BREQ_DATABASE_MANAGER(NETLIST netlist);

    bool is_database_loaded() const { return m_is_loaded; }
    QStringList get_state_machine_list() const;
    // The registers that hold the state; empty for an unknown machine.
    QStringList get_node_list(const QString& state_machine) const;
    // The names of the states and what the registers hold then, the first register last. 'X' stands for a
    // register that does not matter.
    void get_mnemonic_list(const QString& state_machine, QStringList* symbols, QStringList* patterns) const;

    // Shows all of that in a box, for whoever looks for a fault.
    void dump() const;

    // Whether fitting left all these registers in the design.
    static bool find_all_nodes(const QStringList& names);

private:
    struct STATE_MACHINE {
        QString name;
        QStringList registers;
        QStringList symbols;
        QStringList patterns;
    };

    void read_names();
    void read_key_points();
    const STATE_MACHINE& get_machine(const QString& name) const; // an empty one when it is unknown

    bool m_is_loaded = false;
    std::vector<STATE_MACHINE> m_machines;
};
