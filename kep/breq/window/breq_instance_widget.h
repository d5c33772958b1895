#pragma once

#include "widget/breq_panel.h"

class BREQ_TX_MANAGER;
class QStandardItemModel;
class QTreeView;

// The table of the session's analyzer instances, with what they cost and what their acquisitions do.
class BREQ_INSTANCE_WIDGET : public BREQ_PANEL {
    Q_OBJECT

public:
    BREQ_INSTANCE_WIDGET(QWidget* parent, BREQ_TX_MANAGER* manager);

public slots:
    void on_update(QObject* sender, int hint);

private:
    enum COLUMN { COLUMN_NAME, COLUMN_STATUS };
    static constexpr int ROLE_ROW = Qt::UserRole + 1; // of the session

    void update_instance_list();
    void on_double_clicked(const QModelIndex& index);

    BREQ_TX_MANAGER* m_manager;
    QStandardItemModel* m_model;
    QTreeView* m_table;
};
