#include "widget/breq_tree_widget.h"

#include <algorithm>
#include <QMouseEvent>
#include <QSignalBlocker>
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

BREQ_TREE_WIDGET::BREQ_TREE_WIDGET(int min, int max, unsigned max2)
    : m_min(min)
    , m_max(max)
    , m_max2(max2) {
    setItemDelegate(new BREQ_ITEM_DELEGATE(this));
    setSelectionMode(QAbstractItemView::SingleSelection);
    setAllColumnsShowFocus(true);
    setRootIsDecorated(false);
    setMouseTracking(true);
    connect(this, &QTreeWidget::itemChanged, this, &BREQ_TREE_WIDGET::on_item_changed);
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

void BREQ_TREE_WIDGET::on_item_changed(QTreeWidgetItem* item, int column) {
    const int row = indexOfTopLevelItem(item);
    const QString text = item->text(column);
    const auto show = [&](auto value) {
        const QSignalBlocker blocker(this);
        item->setText(column, QString::number(value));
    };
    if (column == 0) {
        emit column_zero_changed(row, &text);
    } else if (column == 1) {
        bool is_number = false;
        const int number = text.toInt(&is_number);
        const int value = is_number ? std::clamp(number, m_min, m_max) : m_min;
        show(value);
        emit column_one_changed(row, value);
    } else if (column == 2) {
        const unsigned value = std::min(text.toUInt(), m_max2); // 0 when it is no number
        show(value);
        emit column_two_changed(row, value);
    }
}
