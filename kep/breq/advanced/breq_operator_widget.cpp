/*
 * Builds a two-level tree of groups and symbols from the symbol table, and reports which entries a
 * drag carries. The constructor fills the model once, and get_selected_entries() walks the same
 * items from top to bottom, so its result has the order of the tree and not that of the clicks. A
 * drop target gets from the drag's source to this panel by find().
 */
#include "advanced/breq_operator_widget.h"

#include "condition/breq_symbol_table.h"

#include <mivq_icons.h>
#include <QStandardItemModel>
#include <QTreeView>
#include <QVBoxLayout>

BREQ_OPERATOR_WIDGET::BREQ_OPERATOR_WIDGET(QWidget* parent)
    : BREQ_PANEL("Object Library:", nullptr, parent)
    , m_model(new QStandardItemModel(this))
    , m_tree(new QTreeView) {
    const QIcon icon = mivq_get_icon(MIVQ_ICON_HIERARCHY_ENTRY);
    QStandardItem* group = nullptr;
    for (const BREQ_SYMBOL& symbol : BREQ_SYMBOL_TABLE::get_symbols()) {
        const char* name = BREQ_SYMBOL_TABLE::get_type(symbol.type).group;
        if (!name || symbol.fixed_result) continue;
        // Only the last group is compared, so symbols of one group must follow one another in the
        // table: the order A, B, A would give two rows named A.
        if (!group || group->text() != name) m_model->appendRow(group = new QStandardItem(icon, name));
        // One is a group by itself.
        if (group->text() != symbol.name) group->appendRow(new QStandardItem(icon, symbol.name));
    }
    m_tree->setFrameShape(QFrame::NoFrame);
    m_tree->setEditTriggers(QAbstractItemView::NoEditTriggers);
    m_tree->setHeaderHidden(true);
    m_tree->setModel(m_model);
    m_tree->setDragEnabled(true);
    get_contents()->addWidget(m_tree);
}

const BREQ_OPERATOR_WIDGET* BREQ_OPERATOR_WIDGET::find(const QObject* source) {
    for (; source; source = source->parent())
        if (const auto* library = qobject_cast<const BREQ_OPERATOR_WIDGET*>(source)) return library;
    return nullptr;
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
        // A selected group counts as all its entries only if none of them is selected: with a, b
        // and c in it, the group alone gives all three, but the group and b give just b.
        if (is_selected(group) && selected_entries.isEmpty()) selected_entries = entries;
        selected += selected_entries;
    }
    return selected;
}
