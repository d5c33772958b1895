#include "window/breq_instance_widget.h"

#include "controller/breq_tx_manager.h"

#include <mivq_icons.h>
#include <QStandardItemModel>
#include <QTreeView>
#include <QVBoxLayout>

BREQ_INSTANCE_WIDGET::BREQ_INSTANCE_WIDGET(QWidget* parent, BREQ_TX_MANAGER* manager)
    : BREQ_PANEL(tr("Instance Manager:"), manager->get_action(MIVQ_SHOW_INSTANCES_ACTION), parent)
    , m_manager(manager)
    , m_model(new QStandardItemModel(this))
    , m_table(new QTreeView(this)) {
    m_table->setFrameShape(QFrame::NoFrame);
    m_table->setAllColumnsShowFocus(true);
    m_table->setEditTriggers(QAbstractItemView::NoEditTriggers);
    m_table->setModel(m_model);
    get_contents()->addWidget(m_table);
    connect(m_table, &QTreeView::doubleClicked, this, &BREQ_INSTANCE_WIDGET::on_double_clicked);
    connect(manager, &BREQ_TX_MANAGER::updated, this, &BREQ_INSTANCE_WIDGET::on_update, Qt::QueuedConnection);
    update_instance_list();
}

void BREQ_INSTANCE_WIDGET::on_update(QObject*, int hint) {
    if (breq_has_hint(hint, BREQ_HINT_INSTANCES)) update_instance_list();
}

void BREQ_INSTANCE_WIDGET::update_instance_list() {
    m_model->clear();
    m_model->setHorizontalHeaderLabels({tr("Instance"), tr("Status")});
    for (int row = 0; row < m_manager->get_num_instances(); ++row) {
        if (m_manager->is_power_up_row(row)) continue;
        const bool is_current = row == m_manager->get_current_instance_index();
        auto* name = new QStandardItem(QString::fromUtf8(m_manager->get_instance_name_at(row)));
        name->setIcon(mivq_get_icon(is_current ? MIVQ_ICON_INSTANCE_CURRENT : MIVQ_ICON_INSTANCE));
        name->setData(row, ROLE_ROW);
        m_model->appendRow({name, new QStandardItem(tr("Not running"))});
    }
}

void BREQ_INSTANCE_WIDGET::on_double_clicked(const QModelIndex& index) {
    m_manager->set_instance(index.siblingAtColumn(COLUMN_NAME).data(ROLE_ROW).toInt());
    m_manager->update_all_views(nullptr, BREQ_HINT_REBUILD | BREQ_HINT_LAYOUT | BREQ_HINT_INSTANCES);
    m_manager->update_all_views(nullptr, BREQ_HINT_REFRESH | BREQ_HINT_TRIGGER);
}
