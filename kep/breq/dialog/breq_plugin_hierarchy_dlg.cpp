/*
 * Shows the given hierarchies in a list and hands back the text of the selected one. OK follows
 * the selection, so the dialog can't be confirmed with that button while nothing is selected.
 */
#include "dialog/breq_plugin_hierarchy_dlg.h"

#include <QListWidget>
#include <QPushButton>
#include <QVBoxLayout>

BREQ_PLUGIN_HIERARCHY_DLG::BREQ_PLUGIN_HIERARCHY_DLG(QWidget* parent, const QStringList& hierarchies)
    : BREQ_DIALOG(parent, "Add Nodes with Plug-In")
    , m_hierarchies(make<QListWidget>("hierarchies")) {
    m_hierarchies->addItems(hierarchies);
    QDialogButtonBox* buttons = make_buttons();
    auto* layout = new QVBoxLayout(this);
    layout->addWidget(m_hierarchies);
    layout->addWidget(buttons);

    QPushButton* ok = buttons->button(QDialogButtonBox::Ok);
    ok->setEnabled(false);
    connect(m_hierarchies, &QListWidget::itemSelectionChanged, ok,
            [this, ok] { ok->setEnabled(!get_hierarchy().isEmpty()); });
    // A double click confirms at once, without the OK button.
    connect(m_hierarchies, &QListWidget::itemDoubleClicked, this, &QDialog::accept);
}

QString BREQ_PLUGIN_HIERARCHY_DLG::get_hierarchy() const {
    // The list keeps Qt's default of single selection, so there is one item at most.
    const QList<QListWidgetItem*> selected = m_hierarchies->selectedItems();
    return selected.isEmpty() ? QString() : selected.constFirst()->text();
}
