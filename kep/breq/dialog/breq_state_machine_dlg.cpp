/*
 * Lists the state machines of a netlist, shows a reason beside those that cannot be chosen, and on
 * OK writes mnemonic tables for the selected ones. get_machines() reads a netlist once and keeps
 * the outcome, fill_list() turns it into rows, and accept() gets from a selected row back to its
 * machine by the row's index, so rows and machines must keep the same order. The row of the
 * netlist box serves as index of the machines and tap modes and as the NETLIST of the database.
 * Buses are recognized by the names and tap mode of their member rows.
 */
#include "dialog/breq_state_machine_dlg.h"

#include "controller/breq_database_manager.h"
#include "controller/breq_tx_manager.h"

#include <algorithm>
#include <mivq_plain_tip.h>
#include <mivq_wait_cursor.h>
#include <mvr_data_mnemonics.h>
#include <mvr_data_session.h>
#include <mvr_tx_session.h>
#include <mvr_tx_signal_set.h>
#include <mvr_tx_trigger.h>
#include <QCheckBox>
#include <QComboBox>
#include <QGridLayout>
#include <QLabel>
#include <QPushButton>
#include <QTreeWidget>

namespace {

enum COLUMN { MACHINE, TABLE };

constexpr MVR_DATA_WIRE_TAP_MODE TAP_MODES[] = {MVR_MTYPE_CLASSIC_TAP, MVR_MTYPE_PROBEONLY_TAP}; // by netlist

// Some names have the entity of their first level in front.
QString strip_entity(const QString& name) {
    // Without a colon indexOf() gives -1, so mid(0) keeps the whole name. Only the first colon
    // counts: "a:b|c:d" becomes "b|c:d".
    return name.mid(name.indexOf(':') + 1);
}

bool is_member(MVR_TX_SIGNAL_NODES* nodes, int row) {
    const MVR_DATA_NODE_DISPLAY_TYPE type = nodes->get_node_display_type(row);
    return type == MVR_DTYPE_GROUP_MEMBER_NODE || type == MVR_DTYPE_LAST_GROUP_MEMBER_NODE;
}

// The row of the bus whose members are these registers; -1 for none.
int find_bus(MVR_TX_SIGNAL_NODES* nodes, const QStringList& registers, MVR_DATA_WIRE_TAP_MODE mode) {
    const int width = static_cast<int>(registers.size());
    const auto has_register = [&](int row, const QString& name) {
        return is_member(nodes, row) && nodes->get_tap_mode(row) == mode &&
               strip_entity(QString::fromUtf8(nodes->get_node_name(row))) == strip_entity(name);
    };
    // A bus sits in the row before its members. For three registers and a bus in row 4, rows 5 to
    // 7 must hold them in the same order. The bound keeps the last of these rows inside the list.
    for (int bus = 0; bus + width < nodes->get_node_count(); ++bus) {
        // The row after the expected members must not be a member, or a wider bus that merely
        // begins with these registers would match.
        if (is_member(nodes, bus) || is_member(nodes, bus + width + 1)) continue;
        int found = 0;
        while (found < width && has_register(bus + 1 + found, registers[found]))
            ++found;
        // Without registers, found equals width at once; found > 0 keeps such a machine from
        // matching a bus.
        if (found > 0 && found == width) return bus;
    }
    return -1;
}

// Pairs the entries by index, so the second list needs at least as many as the first.
QString join(const QStringList& first, const QStringList& second) {
    QString text;
    for (qsizetype i = 0; i < first.size(); ++i)
        text += first[i] + "     " + second[i] + '\n';
    return text.trimmed();
}

} // namespace

BREQ_STATE_MACHINE_DLG::BREQ_STATE_MACHINE_DLG(QWidget* parent, BREQ_TX_MANAGER* manager, bool recreate)
    : BREQ_DIALOG(parent, recreate ? "Recreate State Machine Mnemonics" : "Add State Machine Nodes")
    , m_manager(manager)
    , m_recreate(recreate)
    , m_netlist(make<QComboBox>("netlist"))
    , m_overwrite(make<QCheckBox>("overwrite", "Overwrite existing mnemonic table"))
    , m_list(make<QTreeWidget>("state_machines")) {
    // Sets m_ok, which fill_list() uses, so it has to come first.
    place_fields();
    // The order matters: rows 0 and 1 index m_machines and TAP_MODES and are cast to
    // BREQ_DATABASE_MANAGER::NETLIST.
    m_netlist->addItems({"Pre-synthesis", "Post-fitting"});
    m_overwrite->setChecked(recreate);
    m_overwrite->setVisible(recreate);
    fill_list();
    // Connected after the set-up above, where adding the first item and checking the box would
    // otherwise fill the list as well.
    connect(m_netlist, &QComboBox::currentIndexChanged, this, &BREQ_STATE_MACHINE_DLG::fill_list);
    connect(m_overwrite, &QCheckBox::toggled, this, &BREQ_STATE_MACHINE_DLG::fill_list);
    connect(m_list, &QTreeWidget::itemSelectionChanged, this,
            [this] { m_ok->setEnabled(!m_list->selectedItems().isEmpty()); });
    // click() does nothing while the button is disabled, so a double click cannot accept without a
    // selection.
    connect(m_list, &QTreeWidget::itemDoubleClicked, m_ok, &QPushButton::click);
}

void BREQ_STATE_MACHINE_DLG::place_fields() {
    constexpr int COLUMN_WIDTH = 300;
    m_list->setHeaderLabels({"State Machine Name", "Mnemonic Table Name"});
    m_list->setColumnWidth(MACHINE, COLUMN_WIDTH);
    m_list->setMinimumWidth(2 * COLUMN_WIDTH);
    m_list->setRootIsDecorated(false);
    m_list->setHorizontalScrollMode(QAbstractItemView::ScrollPerPixel);
    m_list->setSelectionMode(QAbstractItemView::ExtendedSelection);
    QDialogButtonBox* const buttons = make_buttons();
    m_ok = buttons->button(QDialogButtonBox::Ok);

    auto* layout = new QGridLayout(this);
    layout->addWidget(new QLabel("Netlist: "), 0, 0);
    layout->addWidget(m_netlist, 0, 1);
    layout->addWidget(m_overwrite, 0, 2, Qt::AlignRight);
    layout->addWidget(new QLabel("State machine nodes found:"), 1, 0, 1, 3);
    layout->addWidget(m_list, 2, 0, 1, 3);
    layout->addWidget(buttons, 3, 0, 1, 3);
    layout->setColumnStretch(1, 1);
}

// --- what the design has ---

const BREQ_STATE_MACHINE_DLG::STATE_MACHINES& BREQ_STATE_MACHINE_DLG::get_machines(int netlist) {
    std::optional<STATE_MACHINES>& machines = m_machines[static_cast<std::size_t>(netlist)];
    if (machines) return *machines;
    const MIVQ_WAIT_CURSOR wait;
    // From here on the netlist counts as read, even if nothing is found. The vector is not changed
    // once it is filled, so references to its machines hold as long as the dialog.
    machines.emplace();
    if (m_manager->is_empty()) return *machines; // no instance to tap them for
    const BREQ_DATABASE_MANAGER database(static_cast<BREQ_DATABASE_MANAGER::NETLIST>(netlist));
    for (const QString& name : database.get_state_machine_list()) {
        STATE_MACHINE machine;
        machine.name = name;
        machine.registers = database.get_node_list(name);
        database.get_mnemonic_list(name, &machine.symbols, &machine.patterns);
        m_recreate ? check_for_recreation(&machine, netlist) : check_for_adding(&machine, netlist);
        machines->push_back(machine);
    }
    return *machines;
}

void BREQ_STATE_MACHINE_DLG::check_for_adding(STATE_MACHINE* machine, int netlist) const {
    // A post-fitting machine needs registers that can all be found. This goes first, as a missing
    // register is reported rather than an existing tap.
    if (netlist == BREQ_DATABASE_MANAGER::POST_FITTING &&
        (machine->registers.isEmpty() || !BREQ_DATABASE_MANAGER::find_all_nodes(machine->registers))) {
        machine->status = "Untappable due to register push-back";
        return;
    }
    const auto is_tapped = [&](MVR_DATA_WIRE_TAP_MODE mode) {
        return find_bus(m_manager->get_trigger_nodes(-1), machine->registers, mode) >= 0;
    };
    // Either mode counts: a machine tapped with the pre-synthesis mode cannot be added from the
    // post-fitting list.
    if (std::ranges::any_of(TAP_MODES, is_tapped)) machine->status = "Already tapped";
}

void BREQ_STATE_MACHINE_DLG::check_for_recreation(STATE_MACHINE* machine, int netlist) const {
    MVR_TX_TRIGGER* const nodes = m_manager->get_trigger_nodes(-1);
    // Unlike when adding, only a bus with the tap mode of this netlist will do.
    const int bus = find_bus(nodes, machine->registers, TAP_MODES[netlist]);
    if (bus < 0) {
        machine->status = "Not tapped";
        return;
    }
    m_manager->get_node_mnemonics_table_name(bus, &machine->table, nodes);
    const MVR_DATA_MNEMONICS_TABLE* const table =
        m_manager->get_session()->get_data_session()->get_mnemonics()->find_table(machine->table.toUtf8());
    // Unchanged means that bit order, number of entries and each pattern agree. A missing table
    // makes this false, and the loop condition then keeps the null pointer from being used.
    bool is_unchanged =
        nodes->is_node_lsb_to_msb(bus) && table && table->get_num_entries() == machine->symbols.size();
    for (qsizetype i = 0; is_unchanged && i < machine->symbols.size(); ++i)
        is_unchanged = machine->patterns[i] == table->get_value(machine->symbols[i].toStdString());
    if (is_unchanged) machine->status = "Mnemonics unchanged";
}

// --- the list ---

void BREQ_STATE_MACHINE_DLG::fill_list() {
    const int netlist = m_netlist->currentIndex();
    // Has to precede the new rows, as make_table_name() takes names that are still in the list for
    // used ones.
    m_list->clear();
    m_ok->setEnabled(false);
    // An empty choice is -1, which must not become an index.
    if (netlist < 0) return;
    const STATE_MACHINES& machines = get_machines(netlist);
    const auto add_row = [&](const QString& name, const QString& text, bool can_be_chosen) {
        auto* item = new QTreeWidgetItem(m_list, {name, text});
        if (!can_be_chosen) item->setDisabled(true);
        return item;
    };
    // One row for each machine, in the order of the vector: accept() depends on it.
    for (const STATE_MACHINE& machine : machines) {
        const bool can_be_chosen = machine.status.isEmpty();
        const bool keeps_table = m_overwrite->isChecked() && !machine.table.isEmpty();
        QTreeWidgetItem* const item = add_row(machine.name,
                                              !can_be_chosen ? machine.status
                                              : keeps_table  ? machine.table
                                                             : make_table_name(machine.name),
                                              can_be_chosen);
        item->setToolTip(MACHINE, mivq_get_plain_tip(machine.registers.join('\n')));
        if (!can_be_chosen) continue;
        item->setToolTip(TABLE, mivq_get_plain_tip(join(machine.patterns, machine.symbols)));
        if (netlist == BREQ_DATABASE_MANAGER::POST_FITTING) item->setForeground(MACHINE, Qt::blue);
    }
    m_overwrite->setEnabled(!machines.empty());
    // The row with this message is disabled, so it cannot be selected and accept() never looks up
    // a machine for it.
    if (machines.empty())
        add_row(QString("No %1 state machines %2")
                    .arg(m_netlist->currentText().toLower(), m_recreate ? "tapped" : "found"),
                {}, false);
}

// Uses what follows the last '|': "a|b|state" gives "state_table", or "state_table (1)" if that is
// taken. Names in the rows added so far count too, so two machines with the same last part get
// different tables.
QString BREQ_STATE_MACHINE_DLG::make_table_name(const QString& machine) const {
    const MVR_DATA_MNEMONICS* const tables = m_manager->get_session()->get_data_session()->get_mnemonics();
    const QString base = machine.mid(machine.lastIndexOf('|') + 1) + "_table";
    QString name = base;
    for (int i = 1;
         tables->find_table(name.toUtf8()) || !m_list->findItems(name, Qt::MatchExactly, TABLE).isEmpty();
         ++i)
        name = base + QString(" (%1)").arg(i);
    return name;
}

void BREQ_STATE_MACHINE_DLG::accept() {
    const int netlist = m_netlist->currentIndex();
    {
        // The block ends the guard before the message and the update of the views below.
        const BREQ_ACTION_GUARD guard(m_manager);
        // Each may have a bus of its own. A machine that is there to trigger only has none on the Data tab.
        MVR_TX_SIGNAL_NODES* const tabs[] = {m_manager->get_trigger_nodes(-1),
                                             m_manager->get_signal_nodes(-1)};
        for (QTreeWidgetItem* item : m_list->selectedItems()) {
            const STATE_MACHINE& machine =
                get_machines(netlist)[static_cast<std::size_t>(m_list->indexOfTopLevelItem(item))];
            // Inserting comes before the search for the bus, which has to find the new rows. Rows
            // are searched anew for each machine, as an insertion can shift those found before.
            if (!m_recreate)
                m_manager->insert_nodes(machine.name, machine.registers, TAP_MODES[netlist], true);
            for (MVR_TX_SIGNAL_NODES* nodes : tabs) {
                const int bus = find_bus(nodes, machine.registers, TAP_MODES[netlist]);
                if (bus < 0) continue;
                m_manager->create_mnemonic_table(bus, item->text(TABLE), machine.symbols, machine.patterns,
                                                 nodes);
                nodes->set_node_lsb_to_msb(bus, true);
                nodes->set_group_signal_type(bus, MVR_STYPE_MACHINE);
            }
        }
    }
    m_manager->show_untappable_msg(nullptr);
    m_manager->update_all_views(nullptr, BREQ_HINT_REFRESH | BREQ_HINT_TRIGGER | BREQ_HINT_HIERARCHY |
                                             BREQ_HINT_CONFIG);
    BREQ_DIALOG::accept();
}
