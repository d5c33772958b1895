/*
 * Collects the design's state machines once, in the constructor, either from the names before
 * synthesis or from the key points of the compilation, and answers queries from that copy. Both
 * ways fill the same vector. In each machine, symbols and patterns run in parallel, and a pattern
 * has one character for each register, in reverse order of the register list.
 */
#include "breq_database_manager.h"

#include "breq_design.h"

#include <algorithm>
#include <mivq_message_box.h>
#include <yux_vuk.h>
#include <zyl_gen.h>

namespace {

// The key points of the current revision that one step of the compilation wrote, for a scope.
class KEY_POINTS {
public:
    // The file's path is the database directory, the revision's name and the extension. Without a
    // revision nothing is loaded and get() stays null.
    explicit KEY_POINTS(const char* extension) {
        const char* const revision = DBMUI_MANAGER::get_dbmui_manager(0)->get_revision_name();
        if (revision)
            m_database = VUK_KEYPOINTS_MANAGER::get_instance()->load_keypoints_db(
                (gen_get_db_dir_path_string() + revision + extension).c_str(), "");
    }
    // The database goes with the scope, so what is read from it has to be copied, as
    // read_key_points() does into QStrings.
    ~KEY_POINTS() {
        if (m_database) VUK_KEYPOINTS_MANAGER::get_instance()->destroy_keypoints_db(m_database->get_name());
    }
    KEY_POINTS(const KEY_POINTS&) = delete;
    KEY_POINTS& operator=(const KEY_POINTS&) = delete;

    VUK_KEYPOINTS_DB* get() const { return m_database; } // null when there are none

private:
    VUK_KEYPOINTS_DB* m_database = nullptr;
};

// Cuts off all up to the first dot: "fsm.idle" becomes "idle". Without a dot indexOf() gives -1,
// and mid(0) returns the whole name.
QString get_state_name(const QString& name) {
    return name.mid(name.indexOf('.') + 1);
}

} // namespace

BREQ_DATABASE_MANAGER::BREQ_DATABASE_MANAGER(NETLIST netlist) {
    netlist == PRE_SYNTHESIS ? read_names() : read_key_points();
}

// Before synthesis each state has a register of its own, named like the machine with the state behind a dot.
void BREQ_DATABASE_MANAGER::read_names() {
    const BREQ_DESIGN design(true);
    // Set as soon as there is a design, even if no state machine is found in it.
    m_is_loaded = static_cast<bool>(design);
    if (!design) return;
    const LOX_INSTANCE_NAME* const root = design.get_root();
    for (auto name = root->begin_descendant(); name != root->end_descendant(); ++name) {
        const std::string& path = (*name)->get_short_hpath();
        if (!(*name)->check_flag(LOX_NAME_STATE_MACHINE) || path.find('~') != path.npos) continue;
        STATE_MACHINE machine{QString::fromStdString(path), {}, {}, {}};
        // The registers are named beside the machine, not below it, so the search starts at its
        // parent.
        const LOX_INSTANCE_NAME* const parent = (*name)->get_parent();
        for (auto state = parent->begin_descendant(); state != parent->end_descendant(); ++state) {
            // The dot belongs to the prefix: without it, "fsm" would also take the registers of
            // "fsm2".
            if (!(*state)->get_short_hpath().starts_with(path + '.')) continue;
            machine.registers.append(QString::fromStdString((*state)->get_short_hpath()));
            machine.symbols.append(get_state_name(QString::fromStdString((*state)->get_unit_name_str())));
        }
        const qsizetype count = machine.registers.size();
        // One register is 1 in each state. With three registers the patterns are "001", "010" and
        // "100": the first state sets the first register, which stands last.
        for (qsizetype i = 0; i < count; ++i)
            machine.patterns.append(QString(count - 1 - i, '0') + '1' + QString(i, '0'));
        // A name flagged as a machine but without registers is left out.
        if (count > 0) m_machines.push_back(machine);
    }
}

void BREQ_DATABASE_MANAGER::read_key_points() {
    const KEY_POINTS mapped(".map.vuk"), fitted(".cmp.vuk");
    // Only the first database decides whether anything is loaded; the second is optional and is
    // merged into it below.
    m_is_loaded = mapped.get();
    if (!m_is_loaded) return;
    if (fitted.get()) mapped.get()->compose_on_transformed(fitted.get(), "");
    const auto get_path = [](const char* name) { return QString::fromUtf8(name).replace('/', '|'); };
    for (VUK_TRANSFORMATION* transformation : mapped.get()->get_register_transformations()) {
        if (transformation->get_kind() != VUK_TRANSFORMATION::STATE_MACHINE) continue;
        const VUK_STATE_TABLE& table = *transformation->get_state_table();
        STATE_MACHINE machine{get_path(table.get_fsm_name()), {}, {}, {}};
        // get_machine() answers an unknown name with an empty entry, so a name that is not empty
        // means that this machine is stored already.
        if (!get_machine(machine.name).name.isEmpty()) continue; // the first one counts
        const int width = table.get_state_transformed_size();
        // The table and the transformation count registers and states from 1, the lists here from
        // 0.
        for (int i = 1; i <= width; ++i)
            machine.registers.append(get_path(transformation->get_transformed(i)->get_name()));
        for (int state = 1; state <= table.get_num_states(); ++state) {
            QString pattern;
            // Runs backwards so that the first register ends up last. With 1 in register 1 and 0
            // in register 2 the pattern is "01". Values above 1 become 'X'.
            for (int i = width; i >= 1; --i)
                pattern += "01X"[std::clamp(table.get_transformed_value(state, i), 0, 2)];
            machine.symbols.append(get_state_name(QString::fromUtf8(table.get_state_name(state))));
            machine.patterns.append(pattern);
        }
        m_machines.push_back(machine);
    }
}

// The reference points into m_machines or to a static empty entry, so it is valid in either case
// and callers need no test for null.
const BREQ_DATABASE_MANAGER::STATE_MACHINE& BREQ_DATABASE_MANAGER::get_machine(const QString& name) const {
    static const STATE_MACHINE none;
    const auto machine = std::ranges::find(m_machines, name, &STATE_MACHINE::name);
    return machine == m_machines.end() ? none : *machine;
}

QStringList BREQ_DATABASE_MANAGER::get_state_machine_list() const {
    QStringList names;
    for (const STATE_MACHINE& machine : m_machines)
        names.append(machine.name);
    return names;
}

QStringList BREQ_DATABASE_MANAGER::get_node_list(const QString& state_machine) const {
    return get_machine(state_machine).registers;
}

// Both lists are overwritten, and become empty for an unknown machine. Neither pointer may be
// null.
void BREQ_DATABASE_MANAGER::get_mnemonic_list(const QString& state_machine, QStringList* symbols,
                                              QStringList* patterns) const {
    *symbols = get_machine(state_machine).symbols;
    *patterns = get_machine(state_machine).patterns;
}

void BREQ_DATABASE_MANAGER::dump() const {
    QString text;
    for (const STATE_MACHINE& machine : m_machines) {
        text += QString("fsm name: %1\nstate transformed size: %2\nnumber of states: %3\n")
                    .arg(machine.name)
                    .arg(machine.registers.size())
                    .arg(machine.symbols.size());
        for (const QString& name : machine.registers)
            text += QString("register: %1\n").arg(name);
        for (qsizetype i = 0; i < machine.symbols.size(); ++i)
            text += QString("state_name: %1\n%2\n").arg(machine.symbols[i], machine.patterns[i]);
    }
    // The text comes from the copied members, so no design is on loan while the box is open.
    mivq_message_box(text.trimmed(), MSG_PROMPT_TYPE_OK);
}

// Without a fitted design the answer is false, even for an empty list; with one, an empty list
// gives true.
bool BREQ_DATABASE_MANAGER::find_all_nodes(const QStringList& names) {
    const BREQ_DESIGN design(false);
    return design && std::ranges::all_of(names, [&](const QString& name) {
               return design.get_root()->find_in_descendants(name.toUtf8(), false);
           });
}
