#pragma once

#include "controller/breq_held_instance.h"
#include "widget/breq_panel.h"
#include "window/breq_acq_report.h"

#include <functional>
#include <hob_process.h>
#include <map>
#include <memory>
#include <vector>

class BREQ_CONTROL_CMD_ELA_INT;
class BREQ_UPDATE_STATE_EVENT;
class QItemSelection;
class QLineEdit;
class QStandardItem;
class QStandardItemModel;
class QToolButton;
class QTreeView;

// The table of the session's analyzer instances, with what they cost and what their acquisitions do. It runs
// and stops those of the selected instances. The row of an instance has another one below it for the power-up
// trigger.
class BREQ_INSTANCE_WIDGET : public BREQ_PANEL {
    Q_OBJECT

public:
    BREQ_INSTANCE_WIDGET(QWidget* parent, BREQ_TX_MANAGER* manager);
    ~BREQ_INSTANCE_WIDGET() override; // acquisitions go on

    bool event(QEvent* event) override; // also the reports of acquisitions

public slots:
    // Looks at the device, too; a queue of hints does so once.
    void on_update(QObject* sender, int hint);

    void on_instance_add();
    void on_instance_delete();
    void on_instance_rename();
    void on_instance_enable_powerup();
    void on_instance_disable_powerup();
    void on_instance_duplicate_trigger();
    void on_instance_status_help();
    void on_ela_status_help();

    void on_tools_go() { run(false); }
    void on_tools_repeat() { run(true); }
    void on_tools_stop();
    void on_tools_data();

private:
    enum COLUMN { COLUMN_NAME, COLUMN_STATUS, COLUMN_USAGE };
    static constexpr int ROLE_MESSAGE = Qt::UserRole + 2; // behind a status
    struct RUN {
        RUN(const BREQ_TX_MANAGER* manager, int row)
            : report(manager, row) {}

        BREQ_ACQ_REPORT report;
        HOB_PROCESS process;
        bool has_samples = false;
    };

    void create_title_row();
    void create_table();

    // --- the table ---

    void refresh();
    void update_instance_list();
    void update_resource_usage();
    bool show_current_instance(); // true when another row was the current one before
    void select_current_instance();
    void show_status(int place, const BREQ_STATUS& status);
    int find_place(const MVR_DATA_INSTANCE* instance) const; // -1 when the table does not have it
    // Places of the instances of which a row is selected.
    std::vector<int> get_selected_places() const;
    // For the same instances. Each has its row when its turn comes, as the action may move rows.
    void for_selected_rows(const std::function<void(int row)>& action);
    void on_selection_changed(); // what the actions can do
    void on_item_changed(QStandardItem* item);
    void on_double_clicked(const QModelIndex& index);

    // --- acquisitions (breq_instance_widget_runs.cpp) ---

    void update_status_line();
    BREQ_OBSTACLE find_obstacle() const; // of all instances
    BREQ_STATUS get_session_status(BREQ_OBSTACLE obstacle) const;
    void show_session_status(const BREQ_STATUS& status);
    void run(bool repetitive);
    void on_report(const BREQ_UPDATE_STATE_EVENT& report);
    void tell_views(const BREQ_UPDATE_STATE_EVENT& report, int row);

    BREQ_TX_MANAGER* m_manager;
    std::vector<QWidget*> m_run_controls; // what the menus and toolbars have, too
    QLineEdit* m_status_line;
    unsigned m_status_id = 0; // message behind the status line
    QStandardItemModel* m_model;
    QTreeView* m_table;
    std::vector<std::unique_ptr<BREQ_HELD_INSTANCE>> m_instances; // of the table's rows
    std::map<BREQ_CONTROL_CMD_ELA_INT*, RUN> m_runs;
    bool m_is_refresh_due = false;
    bool m_is_jtag_in_use = false;
    bool m_had_obstacle = false; // since the latest run that failed
};
