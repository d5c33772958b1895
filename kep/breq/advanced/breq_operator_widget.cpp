#include "advanced/breq_operator_widget.h"

#include <mivq_icons.h>
#include <QStandardItemModel>
#include <QTreeView>
#include <QVBoxLayout>

namespace {

struct GROUP {
    const char* name;
    std::initializer_list<const char*> entries;
};
const GROUP LIBRARY[] = {
    {"Edge & Level Detector", {}}, // an entry itself
    {"Input Objects", {"Bit Value", "Bus Value", "Bus"}},
    {"Comparison Operators",
     {"Less Than", "Less Than or Equal To", "Equality", "Inequality", "Greater Than or Equal To",
      "Greater Than"}},
    {"Bitwise Operators", {"Bitwise Complement", "Bitwise And", "Bitwise Or", "Bitwise Xor"}},
    {"Logical Operators", {"Logical Not", "Logical And", "Logical Or", "Logical Xor"}},
    {"Reduction Operators", {"Reduction And", "Reduction Or", "Reduction Xor"}},
    {"Shift Operators", {"Left Shift", "Right Shift"}},
};

} // namespace

BREQ_OPERATOR_WIDGET::BREQ_OPERATOR_WIDGET(QWidget* parent)
    : BREQ_PANEL("Object Library:", nullptr, parent)
    , m_model(new QStandardItemModel(this))
    , m_tree(new QTreeView) {
    const QIcon icon = mivq_get_icon(MIVQ_ICON_HIERARCHY_ENTRY);
    for (const GROUP& group : LIBRARY) {
        auto* item = new QStandardItem(icon, group.name);
        for (const char* entry : group.entries)
            item->appendRow(new QStandardItem(icon, entry));
        m_model->appendRow(item);
    }
    m_tree->setFrameShape(QFrame::NoFrame);
    m_tree->setEditTriggers(QAbstractItemView::NoEditTriggers);
    m_tree->setHeaderHidden(true);
    m_tree->setModel(m_model);
    m_tree->setDragEnabled(true);
    get_contents()->addWidget(m_tree);
}

QStringList BREQ_OPERATOR_WIDGET::get_selected_entries() const {
    QStringList selected;
    const auto is_selected = [this](const QStandardItem* item) {
        return m_tree->selectionModel()->isSelected(item->index());
    };
    for (int row = 0; row < m_model->rowCount(); ++row) {
        const QStandardItem* group = m_model->item(row);
        QStringList entries;
        QStringList selected_entries;
        for (int i = 0; i < group->rowCount(); ++i) {
            entries += group->child(i)->text();
            if (is_selected(group->child(i))) selected_entries += entries.back();
        }
        if (entries.isEmpty()) entries += group->text();
        if (is_selected(group) && selected_entries.isEmpty()) selected_entries = entries;
        selected += selected_entries;
    }
    return selected;
}
