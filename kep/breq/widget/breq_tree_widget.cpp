#include "widget/breq_tree_widget.h"

#include <QMouseEvent>
#include <QStyledItemDelegate>

namespace {

// Leaves out the last column.
class BREQ_ITEM_DELEGATE : public QStyledItemDelegate {
public:
    using QStyledItemDelegate::QStyledItemDelegate;

    QWidget* createEditor(QWidget* parent, const QStyleOptionViewItem& option,
                          const QModelIndex& index) const override {
        if (index.column() == index.model()->columnCount() - 1) return nullptr;
        return QStyledItemDelegate::createEditor(parent, option, index);
    }
};

} // namespace

BREQ_TREE_WIDGET::BREQ_TREE_WIDGET() {
    setItemDelegate(new BREQ_ITEM_DELEGATE(this));
    setSelectionMode(QAbstractItemView::SingleSelection);
    setAllColumnsShowFocus(true);
    setRootIsDecorated(false);
    setMouseTracking(true);
    connect(this, &QTreeWidget::itemChanged, this, [this](QTreeWidgetItem* item, int column) {
        emit entered(indexOfTopLevelItem(item), column, item->text(column));
    });
}

void BREQ_TREE_WIDGET::add_row(const QStringList& texts) {
    auto* item = new QTreeWidgetItem(texts);
    item->setFlags(item->flags() | Qt::ItemIsEditable);
    addTopLevelItem(item);
}

void BREQ_TREE_WIDGET::mouseMoveEvent(QMouseEvent* event) {
    const QModelIndex index = indexAt(event->pos());
    const bool is_number = index.column() > 0 && index.column() < columnCount() - 1;
    setCursor(is_number ? Qt::IBeamCursor : Qt::ArrowCursor);
    QTreeWidget::mouseMoveEvent(event);
}

void BREQ_TREE_WIDGET::mousePressEvent(QMouseEvent* event) {
    QTreeWidget::mousePressEvent(event);
    if (cursor().shape() == Qt::IBeamCursor) edit(indexAt(event->pos()));
}
