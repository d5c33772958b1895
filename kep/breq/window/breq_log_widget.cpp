/*
 * Shows an instance's captures as a tree of instance, signal sets, triggers and logs, and turns
 * what the user does there into calls to the manager. A row is identified by its path, the names
 * from the instance down, so the number of names, 1 to 4, tells its kind. update_log_tree matches
 * the rows with the manager's lists and reuses those whose path is unchanged. Renaming and double
 * clicks are queued with a copy of the path, since the row may be gone by the time they run; the
 * commands for the keyboard act on the selection of the tree that has the focus.
 */
#include "window/breq_log_widget.h"

#include "controller/breq_messages.h"
#include "controller/breq_trigger_summary.h"
#include "controller/breq_window.h"
#include "widget/breq_controls.h"
#include "widget/breq_name_tree.h"
#include "widget/breq_own_keys.h"

#include <mivq_action_enum.h>
#include <mivq_actions_menu.h>
#include <mivq_plain_tip.h>
#include <mvr_data_instance.h>
#include <mvr_data_log.h>
#include <mvr_data_signal_set.h>
#include <mvr_data_trigger.h>
#include <mvr_tx_signal_set.h>
#include <mvr_tx_trigger.h>
#include <mvr_xml_lock.h>
#include <QCheckBox>
#include <QHBoxLayout>
#include <QLineEdit>
#include <QPointer>
#include <QStandardItemModel>
#include <QToolButton>
#include <utility>

namespace {

constexpr int ROLE_PATH = Qt::UserRole + 1;
// The number of the icon that was set last, kept because two QIcons cannot be compared.
constexpr int ROLE_ICON = Qt::UserRole + 2;
// Instance, signal set and trigger; a path with more names is a log's.
constexpr int TRIGGER_SIZE = 3; // of the path

QStringList get_path(const QModelIndex& index) {
    // An invalid index has no data and gives an empty path.
    return index.data(ROLE_PATH).toStringList();
}

// Takes the path by value, so that the caller's stays as it is and can serve for the next sibling.
QStringList add_name(QStringList path, const char* name) {
    return path << QString::fromUtf8(name);
}

// Finds out what its tip tells when that is shown.
class LOG_ITEM : public QStandardItem {
public:
    explicit LOG_ITEM(const std::function<QString()>& get_tip)
        : m_get_tip(get_tip) {}

    QVariant data(int role) const override {
        return role == Qt::ToolTipRole ? m_get_tip() : QStandardItem::data(role);
    }

private:
    std::function<QString()> m_get_tip;
};

} // namespace

BREQ_LOG_WIDGET::BREQ_LOG_WIDGET(QWidget* parent, int row, BREQ_TX_MANAGER* manager)
    : BREQ_PANEL({}, manager->get_action(MIVQ_SHOW_DATA_LOGS_ACTION), parent)
    , m_manager(manager)
    , m_instance(manager, row)
    , m_model(new QStandardItemModel(this))
    , m_tree(new BREQ_NAME_TREE(this)) {
    create_title_row();
    create_tree();
    update_log_tree();
    // Queued, so that the tree is not refilled in the midst of the code that announced the change,
    // which may be one of this panel's own commands.
    connect(manager, &BREQ_TX_MANAGER::updated, this, &BREQ_LOG_WIDGET::on_update, Qt::QueuedConnection);
}

void BREQ_LOG_WIDGET::create_title_row() {
    static constexpr QSize ICON_SIZE(18, 15);
    auto* logging = new QCheckBox(tr("Data Log:"), this);
    logging->setToolTip(tr("Keeps every capture; otherwise the next run replaces the last one"));
    QAction* action = m_manager->get_action(MIVQ_LOG_ENABLE_ACTION);
    logging->setChecked(action->isChecked());
    // clicked comes from the user alone, while toggled also follows setChecked. With one of each,
    // box and action keep each other up to date without going in circles.
    connect(logging, &QCheckBox::clicked, action, &QAction::setChecked);
    connect(action, &QAction::toggled, logging, &QCheckBox::setChecked);
    get_title_row()->addWidget(logging);

    QAction* save = m_manager->get_action(MIVQ_LOG_SAVE_ACTION);
    save->setEnabled(true);
    save->setIcon(mivq_get_icon(MIVQ_ICON_SAVE_TO_LOG));
    auto* button = new QToolButton(this);
    button->setDefaultAction(save);
    // Grows the icon where it is smaller and never shrinks it: 16 x 16 becomes 18 x 16.
    button->setIconSize(button->iconSize().expandedTo(ICON_SIZE));
    get_title_row()->addWidget(button);
    get_title_row()->addStretch();
}

void BREQ_LOG_WIDGET::create_tree() {
    m_tree->setFrameShape(QFrame::NoFrame);
    m_tree->setAccessibleName(tr("Data Log"));
    m_tree->setSelectionBehavior(QAbstractItemView::SelectItems);
    m_tree->setHeaderHidden(true);
    // A double click activates the row, which must not fold or unfold it as well.
    m_tree->setExpandsOnDoubleClick(false);
    m_tree->setUniformRowHeights(true); // or all rows are measured at each capture
    m_tree->setModel(m_model);
    get_contents()->addWidget(m_tree, 1);
    // With the proxy, hasFocus() of the panel tells whether the tree has the keyboard, and the
    // commands below rely on that. It is false while a name is being typed, as the editor has the
    // focus then.
    setFocusProxy(m_tree);

    // The actions are the manager's, and the panels of other instances connect to the same ones. A
    // triggered action therefore reaches each of these panels, and the slots check the focus to
    // find out whether they are meant.
    const auto add = [this](MIVQ_ACTION_ENUM id, const QKeySequence& key, auto slot) {
        QAction* action = m_manager->get_action(id);
        action->setShortcut(key);
        action->setShortcutContext(Qt::WidgetShortcut);
        connect(action, &QAction::triggered, this, slot);
        m_tree->addAction(action);
    };
    add(MIVQ_LOG_DELETE_ACTION, Qt::Key_Delete, &BREQ_LOG_WIDGET::on_data_log_delete);
    add(MIVQ_LOG_RENAME_ACTION, Qt::Key_F2, &BREQ_LOG_WIDGET::on_data_log_rename);
    add(MIVQ_LOG_SELECT_ALL_ACTION, Qt::CTRL | Qt::Key_A, &BREQ_LOG_WIDGET::on_data_log_select_all);
    m_manager->enable_action(MIVQ_LOG_SELECT_ALL_ACTION, true);
    mivq_set_actions_menu(m_tree);
    new BREQ_OWN_KEYS(m_tree);

    connect(m_tree, &QTreeView::doubleClicked, this, &BREQ_LOG_WIDGET::on_double_clicked);
    connect(m_tree, &QTreeView::collapsed, this,
            [this](const QModelIndex& index) { on_expanded(index, false); });
    connect(m_tree, &QTreeView::expanded, this,
            [this](const QModelIndex& index) { on_expanded(index, true); });
    connect(m_model, &QStandardItemModel::itemChanged, this, &BREQ_LOG_WIDGET::on_item_changed);
    // setModel creates the selection model, so this connection has to come after it.
    connect(m_tree->selectionModel(), &QItemSelectionModel::selectionChanged, this,
            &BREQ_LOG_WIDGET::on_selection_changed);
}

// --- the tree ---

void BREQ_LOG_WIDGET::on_update(QObject*, int hint) {
    if (breq_has_hint(hint, BREQ_HINT_LOGS)) update_log_tree();
    if (breq_has_hint(hint, BREQ_HINT_INSTANCES)) on_selection_changed(); // the lock mode may be another one
}

// Names the set-up in use, and the shown capture with it if that was taken with this very set-up.
// With a, s and t in use and a capture from a, s, t the path has four names; if the capture
// belongs to another trigger it ends at t. A missing or empty name ends it earlier.
BREQ_LOG_WIDGET::PATH BREQ_LOG_WIDGET::get_shown_path(int row) const {
    PATH path;
    for (const char* name :
         {m_manager->get_instance_name_at(row), m_manager->get_signal_nodes(row)->get_name(),
          m_manager->get_trigger_nodes(row)->get_name()}) {
        if (!name || !*name) return path;
        path = add_name(path, name);
    }
    const PATH log_path = get_shown_log_path(row);
    return !log_path.isEmpty() && log_path.first(path.size()) == path ? log_path : path;
}

BREQ_LOG_WIDGET::PATH BREQ_LOG_WIDGET::get_shown_log_path(int row) const {
    MVR_DATA_LOG* log = nullptr;
    // The log that comes back is what counts; it stays null when there is none to show. Its signal
    // set and trigger are asked for their names, as they need not be the ones in use now.
    m_manager->is_data_available(true, row, &log);
    if (!log) return {};
    const PATH instance_path = add_name({}, m_manager->get_instance_name_at(row));
    const PATH set_path = add_name(instance_path, log->get_signal_set()->get_name());
    return add_name(add_name(set_path, log->get_trigger()->get_name()), log->get_name());
}

// What a trigger waits for.
QString BREQ_LOG_WIDGET::get_tip(const PATH& path) const {
    if (path.size() != TRIGGER_SIZE) return {};
    // Looked up by name each time, since the item may still be there when its signal set, trigger
    // or instance has gone. Then there is no tip.
    const MVR_DATA_SIGNAL_SET* set = m_instance.get()->find_signal_set(path[1].toUtf8());
    MVR_DATA_TRIGGER* trigger = set ? set->find_trigger(path[2].toUtf8()) : nullptr;
    const int row = m_instance.get_row();
    if (!trigger || row < 0) return {};
    // Edits come to the session later. Where there are captures they make another trigger.
    const bool is_outdated = m_manager->get_trigger_nodes(row)->get_data_trigger() == trigger &&
                             m_manager->get_instance_at(row)->is_trigger_modified() && !trigger->has_logs();
    return is_outdated ? QString() : mivq_get_plain_tip(breq_get_trigger_summary(trigger));
}

// Makes the row with this path the child at the given place; the rows before it must be done
// already. A path that is not found from there on gets a new item. One found further down drops
// the rows in between: with A, B, C in the tree and A, C wanted, C is found at 2 for place 1, and
// B goes. A row that only moved is dropped and made anew at its turn. Reused items keep their
// selection and their place in the view.
QStandardItem* BREQ_LOG_WIDGET::place_row(QStandardItem* parent, int place, const PATH& path,
                                          MIVQ_ICON_ENUM icon, MIVQ_ICON_ENUM shown_icon) {
    int found = place;
    while (found < parent->rowCount() && get_path(parent->child(found)->index()) != path)
        ++found;
    if (found == parent->rowCount()) {
        // The tip holds its own copy of the path. An item's path is not changed later: after a
        // renaming the new path matches no item, so a new one is made and the old one removed.
        auto* item = new LOG_ITEM([this, path] { return get_tip(path); });
        item->setData(path, ROLE_PATH);
        parent->insertRow(place, item);
    } else if (found > place) {
        parent->removeRows(place, found - place);
    }
    QStandardItem* item = parent->child(place);
    // Also puts the former name back after a renaming that the session did not accept, since the
    // path still matches then.
    item->setText(path.last());
    // A row counts as shown when it is the shown capture or lies on the way down to m_shown_path.
    // The minimum keeps first() within the list: a log's four names against three in use compare
    // as three with four and differ.
    const bool is_shown =
        path == m_shown_log_path || m_shown_path.first(std::min(path.size(), m_shown_path.size())) == path;
    const QVariant wanted_icon = is_shown ? shown_icon : icon;
    // Setting an unchanged icon would still repaint the row, and there may be many at each
    // capture.
    if (item->data(ROLE_ICON) != wanted_icon) {
        item->setData(wanted_icon, ROLE_ICON);
        item->setIcon(mivq_get_icon(is_shown ? shown_icon : icon));
    }
    return item;
}

void BREQ_LOG_WIDGET::finish_row(QStandardItem* item, int row_count, bool is_expanded) {
    // Children from row_count on matched nothing in the session: with 5 rows and a count of 3, the
    // last 2 go. The invisible root has an invalid index, which setExpanded ignores.
    item->removeRows(row_count, item->rowCount() - row_count);
    m_tree->setExpanded(item->index(), is_expanded);
}

void BREQ_LOG_WIDGET::update_log_tree() {
    const int row = m_instance.get_row();
    // The instance is gone, and the page with this panel is about to follow; the tree stays as it
    // is until then.
    if (row < 0) return;
    QAction* logging = m_manager->get_action(MIVQ_LOG_ENABLE_ACTION);
    logging->setEnabled(true);
    logging->setChecked(m_manager->get_logging());

    // on_item_changed and on_expanded do nothing during the update. Otherwise a text set here
    // would be taken for a name that the user typed.
    const BREQ_GUI_UPDATE filling;
    const MVR_XML_DOM_GUARD guard; // an acquisition may add logs, and remove them
    // Measured while the rows still stand where the user saw them.
    const bool is_scrolled_away = is_shown_log_scrolled_away();
    // Persistent, so that it follows the row while others are inserted and removed around it.
    QPersistentModelIndex shown_log;
    const PATH shown_log_path = get_shown_log_path(row);
    // Not at the first filling, when m_shown_path is still empty: the tree then opens as the
    // session has it folded. The call must precede the next line, as it compares with the former
    // capture, and the look-ups of names below, which read the state that it sets.
    if (!m_shown_path.isEmpty()) unfold_first_capture(shown_log_path);
    m_shown_log_path = shown_log_path;
    m_shown_path = get_shown_path(row);
    // One for each level above the logs. The look-up of a name fills its entry, and finish_row
    // uses it before the next sibling overwrites it.
    bool is_expanded[3] = {};
    const PATH instance_path = add_name({}, m_manager->get_instance_name_at(row, &is_expanded[0]));
    QStandardItem* instance_item = place_row(m_model->invisibleRootItem(), 0, instance_path,
                                             MIVQ_ICON_LOG_TREE_INSTANCE, MIVQ_ICON_LOG_TREE_INSTANCE);
    const int set_count = m_manager->get_num_signal_sets(row);
    for (int set = 0; set < set_count; ++set) {
        const PATH set_path =
            add_name(instance_path, m_manager->get_signal_set_name_at(row, set, &is_expanded[1]));
        QStandardItem* set_item =
            place_row(instance_item, set, set_path, MIVQ_ICON_LOG_TREE_SET, MIVQ_ICON_LOG_TREE_SET_CURRENT);
        const int trigger_count = m_manager->get_num_triggers(row, set);
        for (int trigger = 0; trigger < trigger_count; ++trigger) {
            const PATH trigger_path =
                add_name(set_path, m_manager->get_trigger_name_at(row, set, trigger, &is_expanded[2]));
            QStandardItem* trigger_item =
                place_row(set_item, trigger, trigger_path, MIVQ_ICON_LOG_TREE_TRIGGER,
                          MIVQ_ICON_LOG_TREE_TRIGGER_CURRENT);
            const int log_count = m_manager->get_num_logs(row, set, trigger);
            for (int log = 0; log < log_count; ++log) {
                const PATH log_path =
                    add_name(trigger_path, m_manager->get_log_name_at(row, set, trigger, log));
                QStandardItem* log_item = place_row(trigger_item, log, log_path, MIVQ_ICON_LOG_TREE_LOG,
                                                    MIVQ_ICON_LOG_TREE_LOG_CURRENT);
                // Remembered by path, as this row may be a new item or a reused one.
                if (log_path == m_shown_log_path) shown_log = log_item->index();
                if (m_manager->is_powerup_trigger(row, set, trigger, log))
                    log_item->setBackground(breq_get_power_up_brush());
            }
            finish_row(trigger_item, log_count, is_expanded[2]);
        }
        finish_row(set_item, trigger_count, is_expanded[1]);
    }
    finish_row(instance_item, set_count, is_expanded[0]);
    finish_row(m_model->invisibleRootItem(), 1, true);
    // Whoever looks at older captures while new ones arrive, or names one, stays there, and what is folded
    // away stays so.
    const QPersistentModelIndex former = std::exchange(m_shown_log, shown_log);
    // The index of a removed row turns invalid, so a deleted capture counts as another one, too.
    const bool is_another = former != shown_log;
    const bool is_name_typed = m_tree->findChild<QLineEdit*>();
    // The former one was selected as it was opened, and would still look like the shown one.
    if (is_another && !is_name_typed &&
        m_tree->selectionModel()->selectedIndexes() == QModelIndexList{former})
        m_tree->clearSelection();
    if (is_another && !is_scrolled_away && !is_name_typed && !m_tree->visualRect(shown_log).isEmpty())
        m_tree->scrollTo(shown_log);
    // Selected rows may have been removed, and the actions have to follow.
    on_selection_changed();
}

bool BREQ_LOG_WIDGET::is_shown_log_scrolled_away() const {
    const QRect place = m_tree->visualRect(m_shown_log); // empty when it is folded away
    // A row that is partly in sight is not scrolled away, and neither is one that is folded away,
    // so that the two cases stay apart.
    return !place.isEmpty() && !place.intersects(m_tree->viewport()->rect());
}

// Of a trigger: whoever folds it away later wants it so.
void BREQ_LOG_WIDGET::unfold_first_capture(const PATH& path) {
    if (path.isEmpty()) return;
    // The trigger's captures were on show before, so this is not its first one.
    if (!m_shown_log_path.isEmpty() && m_shown_log_path.first(TRIGGER_SIZE) == path.first(TRIGGER_SIZE))
        return;
    for (int size = 1; size <= TRIGGER_SIZE; ++size) {
        const PATH above = path.first(size);
        // For a, s, t and a log this marks first a, then a and s, then a, s and t as expanded;
        // value() gives an empty name where the shorter path ends. The tree itself follows when
        // update_log_tree reads the states back.
        m_manager->set_expanded(true, above.value(0), above.value(1), above.value(2));
    }
}

void BREQ_LOG_WIDGET::on_expanded(const QModelIndex& index, bool is_expanded) {
    if (BREQ_TX_MANAGER::m_updating_gui) return;
    const PATH path = get_path(index);
    m_manager->set_expanded(is_expanded, path.value(0), path.value(1), path.value(2));
    // Rows that were folded away leave the selection, so that deleting does not reach what the
    // user cannot see. selectedIndexes() returns a copy, which makes it possible to deselect
    // inside the loop.
    for (const QModelIndex& selected : m_tree->selectionModel()->selectedIndexes())
        if (m_tree->visualRect(selected).isEmpty())
            m_tree->selectionModel()->select(selected, QItemSelectionModel::Deselect);
}

// --- commands ---

void BREQ_LOG_WIDGET::showEvent(QShowEvent* event) {
    BREQ_PANEL::showEvent(event);
    // While hidden the panel left the shared actions alone, so it sets them for its own selection
    // now.
    on_selection_changed();
}

void BREQ_LOG_WIDGET::on_selection_changed() {
    if (!isVisible()) return; // the actions belong to the panel that is
    const auto count = m_tree->selectionModel()->selectedIndexes().size();
    // An editor opens on a single row, so renaming needs exactly one. Deleting takes several, but
    // no lock may be set.
    m_manager->enable_action(MIVQ_LOG_RENAME_ACTION, count == 1);
    m_manager->enable_action(MIVQ_LOG_DELETE_ACTION,
                             count > 0 && m_manager->get_lock_mode(false) == BREQ_LOCK_NONE);
}

// A box must not stand inside the tree's own work: what asks something, or refuses, comes later.

void BREQ_LOG_WIDGET::on_item_changed(QStandardItem* item) {
    if (BREQ_TX_MANAGER::m_updating_gui) return;
    // Path and text are copied now, because an update may remove the item before the call runs.
    // With this panel as the context, the call is dropped if the panel is deleted first.
    QMetaObject::invokeMethod(
        this, [this, path = get_path(item->index()), name = item->text()] { rename(path, name); },
        Qt::QueuedConnection);
}

void BREQ_LOG_WIDGET::on_double_clicked(const QModelIndex& index) {
    QMetaObject::invokeMethod(
        this, [this, path = get_path(index)] { activate(path); }, Qt::QueuedConnection);
}

void BREQ_LOG_WIDGET::rename(const PATH& path, const QString& name) {
    // The calls below name no instance row, so they are made just while this panel's instance is
    // the current one.
    if (!m_instance.is_current()) return;
    QByteArrayList names;
    for (const QString& part : path)
        names += part.toUtf8();
    const QByteArray new_name = name.toUtf8();
    // A message box runs events, and these may delete the panel.
    const QPointer<BREQ_LOG_WIDGET> panel = this;
    // The number of names tells what is renamed, and the old names are passed from the item
    // upwards: u typed for a, s, t calls rename_trigger_set(u, t, s).
    if (names.size() == 1)
        m_manager->rename_instance_set(new_name, names[0]);
    else if (names.size() == 2)
        m_manager->rename_signal_set(new_name, names[1]);
    else if (names.size() == 3)
        m_manager->rename_trigger_set(new_name, names[2], names[1]);
    else
        m_manager->rename_log_set(new_name, names[3], names[2], names[1]);
    if (!panel) return;
    update_log_tree(); // with the names that the session has
    m_manager->update_all_views(nullptr, BREQ_HINT_REFRESH | BREQ_HINT_TRIGGER);
}

void BREQ_LOG_WIDGET::activate(const PATH& path) {
    if (!m_instance.is_current()) return;
    const QPointer<BREQ_LOG_WIDGET> panel = this;
    // What the shown capture was taken with comes back, too.
    if (path != m_shown_path || m_manager->get_tx_instance()->is_modified())
        m_manager->set_active(path.value(1), path.value(2), path.value(3));
    if (!panel) return;
    constexpr int LOG_SIZE = 4;
    // Only a capture calls for the Data tab; a signal set or a trigger leaves the tab as it is.
    if (path.size() == LOG_SIZE) m_manager->show_tab({BREQ_WINDOW::TAB_DATA});
    update_log_tree();
    // The layout widget matches its tabs on a rebuild only when BREQ_HINT_LAYOUT comes with it.
    m_manager->update_all_views(nullptr, BREQ_HINT_REBUILD | BREQ_HINT_LAYOUT | BREQ_HINT_INSTANCES);
    m_manager->update_all_views(nullptr, BREQ_HINT_REFRESH | BREQ_HINT_TRIGGER | BREQ_HINT_CONFIG);
}

void BREQ_LOG_WIDGET::on_data_log_rename() {
    const QModelIndexList selected = m_tree->selectionModel()->selectedIndexes();
    if (hasFocus() && selected.size() == 1) m_tree->edit(selected.first());
}

void BREQ_LOG_WIDGET::on_data_log_select_all() {
    if (!hasFocus()) return;
    // selectAll takes the rows that are laid out, so folded ones have to be opened before.
    m_tree->expandAll();
    m_tree->selectAll();
    // Who deletes them keeps the analyzer.
    for (const QModelIndex& index : m_tree->selectionModel()->selectedIndexes())
        if (get_path(index).size() <= TRIGGER_SIZE)
            m_tree->selectionModel()->select(index, QItemSelectionModel::Deselect);
}

void BREQ_LOG_WIDGET::on_data_log_delete() {
    if (!hasFocus() || !m_instance.is_current()) return;
    // Paths rather than indexes, which would no longer fit once the first rows are gone.
    QList<PATH> paths;
    for (const QModelIndex& index : m_tree->selectionModel()->selectedIndexes())
        paths += get_path(index);
    // Logs go first, and the instance last.
    std::ranges::stable_sort(paths, std::greater(), &PATH::size);
    // Sorted by falling length, the shortest path is the last: 2, 4, 1, 4 names become 4, 4, 2, 1.
    // A single name there is the instance, which brings its own question and may not go during a
    // run.
    const bool is_instance_deleted = !paths.isEmpty() && paths.last().size() == 1;
    if (is_instance_deleted && m_manager->is_any_instance_acquiring()) {
        breq_msg_obreq_cant_delete_instance()->prompt();
        return;
    }
    // Only a stop ends a run: the log that it is to fill stays when others are deleted.
    const auto is_needed = [this](const PATH& path) {
        return m_manager->is_needed_by_run(path.value(1).toUtf8(), path.value(2).toUtf8(),
                                           path.value(3).toUtf8());
    };
    // Out of several, the logs that a run needs are passed over without a word. A single one stays
    // in the list, so that the check below refuses it with a message.
    if (paths.size() > 1)
        paths.removeIf([&](const PATH& path) { return path.size() > TRIGGER_SIZE && is_needed(path); });
    if (std::ranges::any_of(paths, is_needed)) {
        breq_msg_obreq_cant_close_wdk_file()->prompt();
        return;
    }
    const auto question = is_instance_deleted
                              ? breq_msg_ynbreq_delete_instances(('"' + paths.last()[0] + '"').toUtf8())
                              : breq_msg_ynbreq_no_undo_support();
    const QPointer<BREQ_LOG_WIDGET> panel = this;
    // Events ran while the question was open, so the panel may be gone or another instance
    // current. The checks from the beginning have to hold again before anything is deleted.
    if (question->prompt() != MSG_PROMPT::MSG_VALUE_YES || !panel || !m_instance.is_current()) return;
    for (const PATH& path : paths)
        m_manager->remove_log_tree_item(path.value(1).toUtf8(), path.value(2).toUtf8(),
                                        path.value(3).toUtf8());
    m_manager->update_all_views(nullptr, BREQ_HINT_REBUILD | BREQ_HINT_LAYOUT | BREQ_HINT_INSTANCES |
                                             BREQ_HINT_JTAG | BREQ_HINT_LOGS | BREQ_HINT_TRIGGER);
}
