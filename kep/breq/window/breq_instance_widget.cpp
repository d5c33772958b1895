/*
 * Shows the session's instances in a table with their status and resource usage, and offers the
 * actions on them. An update from the manager passes on_update, which posts one refresh; that
 * fills the table, marks the current instance and sets which actions are enabled. Entry n of
 * m_instances belongs to top-level row n of m_model, and the two must change together. A power-up
 * trigger is a child row of its instance, and its row in the session is the instance's plus 1.
 * Edits work on the selected rows and then call update_all_views.
 */
#include "window/breq_instance_widget.h"

#include "controller/breq_control_cmd_ela_int.h"
#include "controller/breq_messages.h"
#include "controller/breq_setting_texts.h"
#include "widget/breq_controls.h"
#include "widget/breq_name_tree.h"
#include "widget/breq_own_keys.h"
#include "window/breq_resource_usage.h"

#include <deque>
#include <mivq_action_enum.h>
#include <mivq_actions_menu.h>
#include <mivq_icons.h>
#include <mivq_plain_tip.h>
#include <mivq_resources.h>
#include <QHBoxLayout>
#include <QHeaderView>
#include <QLineEdit>
#include <QScrollBar>
#include <QStandardItemModel>
#include <QStyledItemDelegate>
#include <QToolButton>
#include <tool_functions.h>

namespace {

constexpr int ROLE_IS_CURRENT = Qt::UserRole + 1;

// Keeps the colour of a status when its row is selected.
class STATUS_DELEGATE : public QStyledItemDelegate {
public:
    using QStyledItemDelegate::QStyledItemDelegate;

protected:
    // The base class must run first, as it fills in the background. Without the selected flag that
    // background is painted instead of the highlight; a cell in the normal colour keeps the flag.
    void initStyleOption(QStyleOptionViewItem* option, const QModelIndex& index) const override {
        QStyledItemDelegate::initStyleOption(option, index);
        const QColor normal = MIVQ_COLOR(MIVQ_COLOR_BACKGROUND).get_color();
        if (option->backgroundBrush.color() != normal) option->state &= ~QStyle::State_Selected;
    }
};

// Some row stays selected, as the buttons act on the selected ones.
class INSTANCE_TABLE : public BREQ_NAME_TREE {
public:
    using BREQ_NAME_TREE::BREQ_NAME_TREE;

protected:
    // An invalid index is a click beside the rows, for which QTreeView would clear the selection.
    QItemSelectionModel::SelectionFlags selectionCommand(const QModelIndex& index,
                                                         const QEvent* event) const override {
        return index.isValid() ? QTreeView::selectionCommand(index, event) : QItemSelectionModel::NoUpdate;
    }
};

QString get_memory_tool_tip(const QString& size, MVR_ORBESK_RAM_TYPE type) {
    return QStringLiteral("%1 Memory Block Types:\n%2").arg(size, breq_get_ram_type_texts()[type]);
}

} // namespace

BREQ_INSTANCE_WIDGET::BREQ_INSTANCE_WIDGET(QWidget* parent, BREQ_TX_MANAGER* manager)
    : BREQ_PANEL(tr("Instance Manager:"), manager->get_action(MIVQ_SHOW_INSTANCES_ACTION), parent)
    , m_manager(manager)
    , m_status_line(new QLineEdit(this))
    , m_model(new QStandardItemModel(this))
    , m_table(new INSTANCE_TABLE(this)) {
    create_title_row();
    create_table();
    // Queued, so that on_update runs after the code that sent the signal is done. The sender may
    // be deleted by then, which is why it must not be used there.
    connect(m_manager, &BREQ_TX_MANAGER::updated, this, &BREQ_INSTANCE_WIDGET::on_update,
            Qt::QueuedConnection);
    on_selection_changed();
}

BREQ_INSTANCE_WIDGET::~BREQ_INSTANCE_WIDGET() {
    for (const auto& [ela_int, run] : m_runs)
        ela_int->forget_receiver();
}

void BREQ_INSTANCE_WIDGET::create_title_row() {
    static constexpr int SPACING = 6;
    get_title_row()->setSpacing(SPACING);
    // The action is the manager's; the button takes icon, tool tip and enabled state from it, so
    // that on_selection_changed sets both with one enable_action.
    const auto add_button = [this](MIVQ_ACTION_ENUM id, MIVQ_ICON_ENUM icon, auto slot) {
        QAction* action = m_manager->get_action(id);
        action->setIcon(mivq_get_icon(icon));
        connect(action, &QAction::triggered, this, slot);
        auto* button = new QToolButton(this);
        button->setDefaultAction(action);
        button->setFocusPolicy(Qt::StrongFocus); // what was typed into a field counts for the run
        get_title_row()->addWidget(button);
        m_run_controls.push_back(button);
    };
    add_button(MIVQ_WDK_RUN_ACTION, MIVQ_ICON_RUN, &BREQ_INSTANCE_WIDGET::on_tools_go);
    add_button(MIVQ_WDK_REPEAT_ACTION, MIVQ_ICON_REPEAT, &BREQ_INSTANCE_WIDGET::on_tools_repeat);
    add_button(MIVQ_WDK_STOP_ACTION, MIVQ_ICON_STOP, &BREQ_INSTANCE_WIDGET::on_tools_stop);
    add_button(MIVQ_WDK_READ_DATA_ACTION, MIVQ_ICON_READ_DATA, &BREQ_INSTANCE_WIDGET::on_tools_data);

    m_status_line->setReadOnly(true);
    m_status_line->setFocusPolicy(Qt::NoFocus);
    get_title_row()->addWidget(m_status_line, 1);
    m_run_controls.push_back(m_status_line);
    show_session_status(BREQ_STATUS(breq_msg_ibreq_invalid_jtag_configuration, MIVQ_BRUSH_WAITING));

    auto* help = new QToolButton(this);
    help->setIcon(mivq_get_icon(MIVQ_ICON_HELP));
    help->setToolTip(tr("Help on the status"));
    help->setAccessibleName(help->toolTip());
    connect(help, &QToolButton::clicked, this, &BREQ_INSTANCE_WIDGET::on_ela_status_help);
    get_title_row()->addWidget(help);
    m_run_controls.push_back(help);
}

// The order matters: setModel gives the table a new selection model, so the connection to it comes
// later, and the header has no sections to resize before the labels make the columns.
void BREQ_INSTANCE_WIDGET::create_table() {
    m_table->setFrameShape(QFrame::NoFrame);
    m_table->setAccessibleName(tr("Instances"));
    m_table->setAllColumnsShowFocus(true);
    m_table->setExpandsOnDoubleClick(false);
    m_table->setTextElideMode(Qt::ElideMiddle); // names that the program makes differ at their end
    m_table->setItemDelegateForColumn(COLUMN_STATUS, new STATUS_DELEGATE(m_table));
    m_table->setModel(m_model);
    m_model->setHorizontalHeaderLabels({tr("Instance"), tr("Status"), tr("LE usage"), tr("Memory usage"),
                                        tr("Small memory usage"), tr("Medium memory usage"),
                                        tr("Large memory usage")});
    const struct {
        const char* size;
        MVR_ORBESK_RAM_TYPE type;
    } memories[] = {
        {"Small", MVR_ORBESK_RAM_PELMO}, {"Medium", MVR_ORBESK_RAM_RUSKEL}, {"Large", MVR_ORBESK_RAM_KELSOV}};
    int column = COLUMN_USAGE + 2; // behind cells and bits
    for (const auto& [size, type] : memories)
        m_model->horizontalHeaderItem(column++)->setToolTip(get_memory_tool_tip(size, type));
    column = 0;
    // Widths follow the font: with an average character of 7 pixels the Instance column gets 22 *
    // 7 = 154.
    for (const int characters : {22, 30, 12, 18, 16, 21, 13}) // the last one also has what is left
        m_table->header()->resizeSection(column++, characters * m_table->fontMetrics().averageCharWidth());
    get_contents()->addWidget(m_table);

    // With WidgetShortcut the key works while the table itself has the focus, so that Delete typed
    // in another field doesn't remove an instance. addAction is what ties the shortcut to the
    // table.
    const auto add = [this](MIVQ_ACTION_ENUM id, auto slot, const QKeySequence& key = {}) {
        QAction* action = m_manager->get_action(id);
        if (!key.isEmpty()) {
            action->setShortcut(key);
            action->setShortcutContext(Qt::WidgetShortcut);
        }
        connect(action, &QAction::triggered, this, slot);
        m_table->addAction(action);
    };
    const auto add_separator = [this] {
        QAction* separator = breq_new_separator_action();
        separator->setParent(m_table);
        m_table->addAction(separator);
    };
    add(MIVQ_INSTANCE_ADD_ACTION, &BREQ_INSTANCE_WIDGET::on_instance_add);
    add(MIVQ_INSTANCE_DELETE_ACTION, &BREQ_INSTANCE_WIDGET::on_instance_delete, Qt::Key_Delete);
    add(MIVQ_INSTANCE_RENAME_ACTION, &BREQ_INSTANCE_WIDGET::on_instance_rename, Qt::Key_F2);
    add_separator();
    add(MIVQ_POWER_UP_ENABLE_ACTION, &BREQ_INSTANCE_WIDGET::on_instance_enable_powerup);
    add(MIVQ_POWER_UP_DISABLE_ACTION, &BREQ_INSTANCE_WIDGET::on_instance_disable_powerup);
    add(MIVQ_TRIGGER_DUPLICATE_ACTION, &BREQ_INSTANCE_WIDGET::on_instance_duplicate_trigger);
    add_separator();
    add(MIVQ_INSTANCE_STATUS_HELP_ACTION, &BREQ_INSTANCE_WIDGET::on_instance_status_help);
    mivq_set_actions_menu(m_table);
    new BREQ_OWN_KEYS(m_table);

    connect(m_model, &QStandardItemModel::itemChanged, this, &BREQ_INSTANCE_WIDGET::on_item_changed);
    connect(m_table, &QTreeView::doubleClicked, this, &BREQ_INSTANCE_WIDGET::on_double_clicked);
    connect(m_table->selectionModel(), &QItemSelectionModel::selectionChanged, this,
            &BREQ_INSTANCE_WIDGET::on_selection_changed);
}

// --- the table ---

void BREQ_INSTANCE_WIDGET::on_update(QObject*, int hint) {
    // Several updates in a row lead to one refresh. The first posts it, the others just overwrite
    // m_is_jtag_in_use, so that the refresh goes by the latest: after updates with the JTAG hint
    // set, set, not set, it fills the table. Hints without BREQ_HINT_INSTANCES don't touch the
    // flag.
    if (!breq_has_hint(hint, BREQ_HINT_INSTANCES)) return;
    m_is_jtag_in_use = breq_has_hint(hint, BREQ_HINT_WAIT_FOR_JTAG);
    if (m_is_refresh_due) return;
    m_is_refresh_due = true;
    QMetaObject::invokeMethod(this, &BREQ_INSTANCE_WIDGET::refresh, Qt::QueuedConnection);
}

void BREQ_INSTANCE_WIDGET::refresh() {
    // Cleared at the start, so that an update that comes in during the work posts a refresh of its
    // own.
    m_is_refresh_due = false;
    // While the JTAG is in use the table's rows stay as they are; the next update without that
    // hint makes up for it.
    if (!m_is_jtag_in_use) {
        update_instance_list();
        update_resource_usage();
        for (QWidget* control : m_run_controls)
            control->setVisible(BREQ_TX_MANAGER::cfg_show_duplicate_buttons());
    }
    update_status_line();
    on_selection_changed();
}

// Matches the table to the session and touches just what differs, so that selection and expanded
// rows last. Rows of gone instances leave first; then each instance must be found at its place, or
// gets a new row there; what is left behind the last place goes. If the table has A, B and the
// session now B, A, a new B is put in at place 0, A fits at 1, and the old B at 2 is trimmed.
void BREQ_INSTANCE_WIDGET::update_instance_list() {
    const BREQ_GUI_UPDATE filling;
    bool is_changed = false;
    // The model's row goes first here and comes last in an insertion: slots that the model sets
    // off look up m_instances by row, so it must not have fewer entries than the model has rows.
    const auto remove = [&](int place) {
        m_model->removeRow(place);
        m_instances.erase(m_instances.begin() + place);
        is_changed = true;
    };
    for (int place = m_model->rowCount() - 1; place >= 0; --place)
        if (m_instances[place]->get_row() < 0) remove(place);

    int place = 0;
    for (int row = 0; row < m_manager->get_num_instances(); ++row) {
        if (m_manager->is_power_up_row(row)) continue;
        if (place == m_model->rowCount() || m_instances[place]->get_row() != row) {
            m_instances.insert(m_instances.begin() + place,
                               std::make_unique<BREQ_HELD_INSTANCE>(m_manager, row));
            QList<QStandardItem*> items;
            for (int column = 0; column < m_model->columnCount(); ++column) {
                items += new QStandardItem;
                items.last()->setEditable(column == COLUMN_NAME);
            }
            m_model->insertRow(place, items);
            show_status(place, breq_get_idle_status());
            is_changed = true;
        }
        QStandardItem* name = m_model->item(place);
        name->setText(QString::fromUtf8(m_manager->get_instance_name_at(row)));
        name->setToolTip(mivq_get_plain_tip(name->text()));
        const bool has_power_up_trigger = m_manager->is_powerup_trigger_enabled(row);
        if (has_power_up_trigger != name->hasChildren()) {
            if (has_power_up_trigger) {
                auto* trigger = new QStandardItem(tr("Power-Up Trigger"));
                trigger->setEditable(false);
                name->appendRow(trigger);
                m_table->setFirstColumnSpanned(0, name->index(), true);
                m_table->expand(name->index());
            } else {
                name->removeRow(0);
            }
            is_changed = true;
        }
        ++place;
    }
    while (m_model->rowCount() > place)
        remove(m_model->rowCount() - 1);
    // The call stands first so that the marks are updated even when is_changed is true. The
    // selection moves only if another item became current or rows changed; on other updates the
    // user's selection stays.
    if (show_current_instance() || is_changed) select_current_instance();
}

// Gives back whether an item has newly become the current one; one that merely lost the mark
// doesn't count.
bool BREQ_INSTANCE_WIDGET::show_current_instance() {
    const BREQ_GUI_UPDATE filling;
    const int current = m_manager->get_current_instance_index();
    bool is_switched = false;
    const auto mark = [&](QStandardItem* item, bool is_current, auto show) {
        // A fresh item holds no value, which equals neither true nor false, so it gets its first
        // icon or background here, too.
        if (item->data(ROLE_IS_CURRENT) == QVariant(is_current)) return; // a name may be in the editor
        item->setData(is_current, ROLE_IS_CURRENT);
        is_switched |= is_current;
        show();
    };
    for (int place = 0; place < m_model->rowCount(); ++place) {
        const int row = m_instances[place]->get_row();
        QStandardItem* name = m_model->item(place);
        mark(name, row == current, [&] {
            name->setIcon(mivq_get_icon(row == current ? MIVQ_ICON_INSTANCE_CURRENT : MIVQ_ICON_INSTANCE));
        });
        QStandardItem* trigger = name->child(0);
        if (!trigger) continue;
        // An instance in row 4 has its trigger in row 5: with 5 as current the child is coloured
        // and the name keeps the ordinary icon.
        const bool is_current = row + 1 == current;
        mark(trigger, is_current, [&] {
            trigger->setBackground(is_current ? breq_get_power_up_brush()
                                              : QBrush(MIVQ_COLOR(MIVQ_COLOR_BACKGROUND).get_color()));
        });
    }
    return is_switched;
}

// Replaces the selection by the row that is current, be it an instance or a power-up trigger;
// without a match the selection stays. setCurrentIndex may scroll the table to the cell, so the
// horizontal position is put aside.
void BREQ_INSTANCE_WIDGET::select_current_instance() {
    const int current = m_manager->get_current_instance_index();
    const int scrolled = m_table->horizontalScrollBar()->value();
    for (int place = 0; place < m_model->rowCount(); ++place) {
        const int row = m_instances[place]->get_row();
        const QStandardItem* name = m_model->item(place);
        const bool is_power_up = name->hasChildren() && row + 1 == current;
        if (row != current && !is_power_up) continue;
        m_table->selectionModel()->setCurrentIndex(
            is_power_up ? name->child(0)->index() : m_model->index(place, COLUMN_STATUS),
            QItemSelectionModel::ClearAndSelect | QItemSelectionModel::Rows);
    }
    m_table->horizontalScrollBar()->setValue(scrolled); // the names stay in sight
}

// The place is a row of the table, not of the session. The message's number is stored in the cell
// with the text, for on_instance_status_help to read.
void BREQ_INSTANCE_WIDGET::show_status(int place, const BREQ_STATUS& status) {
    const BREQ_GUI_UPDATE filling;
    QStandardItem* item = m_model->item(place, COLUMN_STATUS);
    item->setText(status.text);
    item->setToolTip(mivq_get_plain_tip(status.text));
    item->setBackground(status.background);
    item->setForeground(MIVQ_COLOR(MIVQ_COLOR_TEXT).get_color());
    item->setData(status.message_id, ROLE_MESSAGE);
}

// The rows go in by place, so that usage.instances has the table's order. refresh calls this after
// update_instance_list, which has dropped instances without a row.
void BREQ_INSTANCE_WIDGET::update_resource_usage() {
    const BREQ_GUI_UPDATE filling;
    std::vector<int> rows;
    for (const auto& instance : m_instances)
        rows.push_back(instance->get_row());
    const BREQ_RESOURCE_USAGE usage = breq_get_resource_usage(m_manager, rows);
    for (int i = 0; i < usage.totals.size(); ++i) {
        m_model->horizontalHeaderItem(COLUMN_USAGE + i)->setText(usage.totals[i]);
        for (int place = 0; place < m_model->rowCount(); ++place)
            m_model->item(place, COLUMN_USAGE + i)->setText(usage.instances[place][i]);
    }
}

int BREQ_INSTANCE_WIDGET::find_place(const MVR_DATA_INSTANCE* instance) const {
    for (int place = 0; place < m_model->rowCount(); ++place)
        if (m_instances[place]->get() == instance) return place;
    return -1;
}

// An instance counts when its own row or its power-up trigger is selected, and once if both are.
// The places come out in ascending order.
std::vector<int> BREQ_INSTANCE_WIDGET::get_selected_places() const {
    const QItemSelectionModel* selection = m_table->selectionModel();
    std::vector<int> places;
    for (int place = 0; place < m_model->rowCount(); ++place)
        if (selection->isRowSelected(place) || selection->isRowSelected(0, m_model->index(place, 0)))
            places.push_back(place);
    return places;
}

// Collects the instances before the first action runs, and looks up each row just before its turn:
// an action may shift the rows or change the selection. One that has gone by then is passed over.
void BREQ_INSTANCE_WIDGET::for_selected_rows(const std::function<void(int row)>& action) {
    std::vector<const MVR_DATA_INSTANCE*> instances;
    for (const int place : get_selected_places())
        instances.push_back(m_instances[place]->get());
    for (const MVR_DATA_INSTANCE* instance : instances)
        if (const int row = m_manager->find_row(instance); row >= 0) action(row);
}

// Sums up the selected instances and derives from that which actions are enabled. Running and idle
// can both be found: with one instance acquiring and another idle with samples, Stop is on, and so
// are Run, Repeat and Read Data if the JTAG is free and has hardware and device.
void BREQ_INSTANCE_WIDGET::on_selection_changed() {
    const QItemSelectionModel* selection = m_table->selectionModel();
    bool is_any_running = false;
    bool is_any_idle = false;
    bool has_any_idle_samples = false;
    bool is_any_trigger_selected = false;
    bool is_any_whole_instance_selected = false; // with its power-up trigger
    bool has_any_power_up = false;
    bool has_any_plain = false;
    for (const int place : get_selected_places()) {
        const int row = m_instances[place]->get_row();
        if (row < 0) continue; // gone, and about to leave the table
        int depth = 0;
        m_manager->get_sample_depth(&depth, row);
        const bool is_running = m_manager->is_instance_acquiring(row);
        (is_running ? is_any_running : is_any_idle) = true;
        has_any_idle_samples |= !is_running && depth > 0;
        const bool is_trigger_selected = selection->isRowSelected(0, m_model->index(place, 0));
        is_any_trigger_selected |= is_trigger_selected;
        // Both rows of one instance selected leaves open which trigger is the source, so
        // duplicating is then disabled.
        is_any_whole_instance_selected |= is_trigger_selected && selection->isRowSelected(place);
        (m_manager->is_powerup_trigger_enabled(row) ? has_any_power_up : has_any_plain) = true;
    }
    // Counts rows, not instances: an instance selected together with its power-up trigger makes 2,
    // which turns off renaming and the status help.
    const auto count = selection->selectedRows().size();
    QString hardware;
    QString device;
    const bool is_ready = is_any_idle && !m_is_jtag_in_use && m_manager->get_jtag_hardware(&hardware) &&
                          m_manager->get_jtag_device(&device);
    const bool is_free = m_manager->get_lock_mode(false) == BREQ_LOCK_NONE;
    const std::pair<MIVQ_ACTION_ENUM, bool> states[] = {
        {MIVQ_WDK_RUN_ACTION, is_ready},
        {MIVQ_WDK_REPEAT_ACTION, is_ready},
        {MIVQ_WDK_READ_DATA_ACTION, is_ready && has_any_idle_samples},
        {MIVQ_WDK_STOP_ACTION, is_any_running},
        {MIVQ_INSTANCE_RENAME_ACTION, count == 1 && !is_any_trigger_selected},
        {MIVQ_INSTANCE_STATUS_HELP_ACTION, count == 1},
        {MIVQ_INSTANCE_ADD_ACTION, is_free},
        {MIVQ_INSTANCE_DELETE_ACTION, is_free && count > 0},
        {MIVQ_POWER_UP_ENABLE_ACTION, is_free && has_any_plain},
        {MIVQ_POWER_UP_DISABLE_ACTION, is_free && has_any_power_up},
        {MIVQ_TRIGGER_DUPLICATE_ACTION,
         is_free && has_any_power_up && !is_any_whole_instance_selected && !is_any_running},
    };
    for (const auto& [id, is_enabled] : states)
        m_manager->enable_action(id, is_enabled);
}

void BREQ_INSTANCE_WIDGET::on_item_changed(QStandardItem* item) {
    if (BREQ_TX_MANAGER::m_updating_gui || item->parent() || item->column() != COLUMN_NAME) return;
    // A refusal is told in a box, which must not stand inside the editor's own work.
    const MVR_DATA_INSTANCE* instance = m_instances[item->row()]->get();
    // Runs later, so it holds the name and the instance instead of the item, which may be gone by
    // then. The list is updated even if nothing was renamed, which puts the session's name back
    // after a refusal.
    const auto rename = [this, instance, name = item->text().toUtf8()] {
        const int row = m_manager->find_row(instance);
        if (row >= 0 && name != m_manager->get_instance_name_at(row))
            m_manager->rename_instance_set(name, m_manager->get_instance_name_at(row));
        update_instance_list(); // with the names that the session has
    };
    QMetaObject::invokeMethod(this, rename, Qt::QueuedConnection);
}

void BREQ_INSTANCE_WIDGET::on_double_clicked(const QModelIndex& index) {
    const bool is_power_up = index.parent().isValid();
    const int row = m_instances[is_power_up ? index.parent().row() : index.row()]->get_row();
    if (row < 0) return;
    m_manager->set_instance(row + is_power_up);
    // Marking the item right away means that the refresh to come finds nothing switched and leaves
    // the selection to the user.
    show_current_instance();
    m_manager->update_all_views(nullptr, BREQ_HINT_REBUILD | BREQ_HINT_LAYOUT | BREQ_HINT_INSTANCES);
    m_manager->update_all_views(nullptr, BREQ_HINT_REFRESH | BREQ_HINT_TRIGGER);
}

// --- edits ---

static constexpr int INSTANCES_CHANGED =
    BREQ_HINT_REBUILD | BREQ_HINT_LAYOUT | BREQ_HINT_JTAG | BREQ_HINT_INSTANCES;

void BREQ_INSTANCE_WIDGET::on_instance_add() {
    m_manager->add_instance();
    m_manager->update_all_views(nullptr, INSTANCES_CHANGED);
}

void BREQ_INSTANCE_WIDGET::on_instance_delete() {
    if (m_manager->is_any_instance_acquiring()) {
        breq_msg_obreq_cant_delete_instance()->prompt();
        return;
    }
    QStringList names;
    std::deque<BREQ_HELD_INSTANCE> instances; // others may be selected when the answer comes
    // A selected power-up trigger stands for its instance, so the question names the whole
    // instance and a Yes removes it.
    for_selected_rows([&](int row) {
        names += QStringLiteral("\"%1\"").arg(m_manager->get_instance_name_at(row));
        instances.emplace_back(m_manager, row);
    });
    if (breq_msg_ynbreq_delete_instances(names.join(", ").toUtf8())->prompt() != MSG_PROMPT::MSG_VALUE_YES)
        return;
    // Each row is asked for anew, as a removal can move the instances behind it, and one may have
    // gone while the question was open.
    for (const BREQ_HELD_INSTANCE& instance : instances)
        if (const int row = instance.get_row(); row >= 0) m_manager->remove_instance(row);
    m_manager->update_all_views(nullptr, INSTANCES_CHANGED);
}

// Opens the editor on the name, as selectedRows gives indexes of column 0; the renaming itself
// happens in on_item_changed.
void BREQ_INSTANCE_WIDGET::on_instance_rename() {
    const QModelIndexList rows = m_table->selectionModel()->selectedRows();
    if (rows.size() == 1) m_table->edit(rows.first());
}

// The action is on as soon as one selected instance has no power-up trigger, so the call also
// reaches selected instances that have one.
void BREQ_INSTANCE_WIDGET::on_instance_enable_powerup() {
    for_selected_rows([this](int row) { m_manager->enable_powerup_trigger(row, true); });
    m_manager->update_all_views(nullptr, INSTANCES_CHANGED);
}

void BREQ_INSTANCE_WIDGET::on_instance_disable_powerup() {
    for_selected_rows([this](int row) { m_manager->enable_powerup_trigger(row, false); });
    m_manager->update_all_views(nullptr, INSTANCES_CHANGED);
}

void BREQ_INSTANCE_WIDGET::on_instance_duplicate_trigger() {
    const QItemSelectionModel* selection = m_table->selectionModel();
    for (const int place : get_selected_places()) {
        const int row = m_instances[place]->get_row();
        // A place is in the list because one of its two rows is selected; if it isn't the
        // instance's, it's the trigger's. From the trigger of the instance in row 4, set_instance
        // gets 4, the target, and duplicate_powerup_trigger gets 5, the source; from the instance
        // itself it's 5 and 4.
        const bool is_from_power_up = !selection->isRowSelected(place);
        if (row < 0 || !m_manager->is_powerup_trigger_enabled(row)) continue;
        // The one that is replaced comes into sight, and first, so that Undo shows it, too.
        m_manager->set_instance(row + !is_from_power_up);
        if (!m_manager->is_advanced_mode()) m_manager->show_tab({BREQ_WINDOW::TAB_SETUP});
        m_manager->duplicate_powerup_trigger(row + is_from_power_up);
    }
    m_manager->update_all_views(nullptr, BREQ_HINT_REFRESH | BREQ_HINT_LAYOUT | BREQ_HINT_TRIGGER |
                                             BREQ_HINT_HIERARCHY | BREQ_HINT_CONFIG | BREQ_HINT_LOGS);
}

// --- help ---

void BREQ_INSTANCE_WIDGET::on_instance_status_help() {
    // Takes the instance's status also when its power-up trigger is the selected row, which has no
    // status cell of its own.
    const std::vector<int> places = get_selected_places();
    if (places.size() != 1) return;
    const QStandardItem* status = m_model->item(places.front(), COLUMN_STATUS);
    hob_call_resident_tool(HLPQ_SHOW_MSG_HELP, status->data(ROLE_MESSAGE).toInt());
}

void BREQ_INSTANCE_WIDGET::on_ela_status_help() {
    hob_call_resident_tool(HLPQ_SHOW_MSG_HELP, static_cast<int>(m_status_id));
}
