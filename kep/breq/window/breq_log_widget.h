#pragma once

#include "controller/breq_held_instance.h"
#include "widget/breq_panel.h"

#include <mivq_icons.h>
#include <QPersistentModelIndex>
#include <QStringList>

class QCheckBox;
class QStandardItem;
class QStandardItemModel;
class QTreeView;

// The tree of an instance's signal sets, their triggers, and the captures that were kept as logs. What the
// instance shows is marked; a double click shows something else.
class BREQ_LOG_WIDGET : public BREQ_PANEL {
    Q_OBJECT

public:
    BREQ_LOG_WIDGET(QWidget* parent, int row, BREQ_TX_MANAGER* manager);

public slots:
    void on_update(QObject* sender, int hint);
    // What did not change stays as it is, with its selection and an open editor.
    void update_log_tree();

    // These belong to actions that the panels of all instances share: the one with the focus does it.
    void on_data_log_delete();
    void on_data_log_rename();
    void on_data_log_select_all();

protected:
    void showEvent(QShowEvent* event) override;

private:
    // Names from the instance down to the row.
    using PATH = QStringList;

    void create_title_row();
    void create_tree();

    PATH get_shown_path(int row) const;
    PATH get_shown_log_path(int row) const; // empty when there is none
    bool is_shown_log_scrolled_away() const;
    QString get_tip(const PATH& path) const;
    void unfold_first_capture(const PATH& path);
    // The row that is to stand at that place below the parent. Rows in its way are gone from the session.
    QStandardItem* place_row(QStandardItem* parent, int place, const PATH& path, MIVQ_ICON_ENUM icon,
                             MIVQ_ICON_ENUM shown_icon);
    // When all rows below it are placed.
    void finish_row(QStandardItem* item, int row_count, bool is_expanded);

    void activate(const PATH& path);
    void rename(const PATH& path, const QString& name);

    void on_selection_changed(); // what the actions can do
    void on_item_changed(QStandardItem* item);
    void on_double_clicked(const QModelIndex& index);
    void on_expanded(const QModelIndex& index, bool is_expanded);

    BREQ_TX_MANAGER* m_manager;
    const BREQ_HELD_INSTANCE m_instance;
    QStandardItemModel* m_model;
    QTreeView* m_tree;
    PATH m_shown_path;     // the setup that the instance shows, and its log
    PATH m_shown_log_path; // which may be one of an older setup
    QPersistentModelIndex m_shown_log;
};
