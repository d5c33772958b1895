#pragma once

#include "controller/breq_held_instance.h"
#include "widget/breq_panel.h"

#include <QHash>

class QStandardItem;
class QStandardItemModel;
class QTreeView;

// The design hierarchy that an instance's signals come from. The view hides the signals of levels whose box
// is not checked. Which ones are, and which are expanded, is kept with the instance, for its data and for its
// set-up.
class BREQ_HIERARCHY_WIDGET : public BREQ_PANEL {
    Q_OBJECT

public:
    BREQ_HIERARCHY_WIDGET(QWidget* parent, int row, BREQ_TX_MANAGER* manager);

    bool is_any_hierarchy_unchecked() const;
    // Whether the level that holds the node of that path is not checked.
    bool is_hierarchy_unchecked(const QString& path) const;

public slots:
    void on_update(QObject* sender, int hint);

private:
    void refresh();
    // Makes the levels above, too.
    QStandardItem* add_level(const QString& level);
    QByteArray get_state_key(const QString& text) const;
    void store_hierarchy_state();
    void restore_hierarchy_state();

    BREQ_TX_MANAGER* m_manager;
    const BREQ_HELD_INSTANCE m_instance;
    QStandardItemModel* m_model;
    QTreeView* m_tree;
    QStringList m_levels;                   // of the nodes, in their order
    QHash<QString, QStandardItem*> m_items; // by level; the design's top is the empty one
};
