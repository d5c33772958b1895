#include "tolm_list_dlg.h"

#include <QDialogButtonBox>
#include <QListWidget>
#include <QPushButton>
#include <QVBoxLayout>

TOLM_LIST_DLG::TOLM_LIST_DLG(const QString& title, QWidget* parent)
    : MIVQ_DIALOG(parent)
    , m_list(new QListWidget) {
    setWindowTitle(title);
    m_list->setObjectName("m_list");
    resize(420, 360);
    auto* buttons = new QDialogButtonBox(QDialogButtonBox::Ok | QDialogButtonBox::Cancel);
    auto* layout = new QVBoxLayout(this);
    layout->addWidget(m_list);
    layout->addWidget(buttons);
    QPushButton* ok = buttons->button(QDialogButtonBox::Ok);
    ok->setEnabled(false);
    connect(m_list, &QListWidget::itemSelectionChanged, this,
            [this, ok] { ok->setEnabled(!m_list->selectedItems().isEmpty()); });
    connect(m_list, &QListWidget::itemActivated, this, &QDialog::accept);
    connect(buttons, &QDialogButtonBox::accepted, this, &QDialog::accept);
    connect(buttons, &QDialogButtonBox::rejected, this, &QDialog::reject);
}

void TOLM_LIST_DLG::select(int id) {
    for (int row = 0; row < m_list->count(); ++row)
        if (m_list->item(row)->data(Qt::UserRole) == id) m_list->setCurrentRow(row);
}

void TOLM_LIST_DLG::add(const QIcon& icon, const QString& text, int id, bool available) {
    auto* item = new QListWidgetItem(icon, text, m_list);
    item->setData(Qt::UserRole, id);
    if (!available) item->setFlags(Qt::NoItemFlags);
    if (available && !m_list->currentItem()) m_list->setCurrentItem(item);
}

int TOLM_LIST_DLG::choose() {
    constexpr int CANCELLED = -1;
    const bool accepted = exec() == Accepted;
    const QListWidgetItem* item = accepted ? m_list->currentItem() : nullptr;
    return item ? item->data(Qt::UserRole).toInt() : CANCELLED;
}
