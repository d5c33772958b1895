#include "mivq_msg_view.h"

#include "mivq_actions_menu.h"
#include "mivq_tree_filter_model.h"

#include <algorithm>
#include <map>
#include <QAction>
#include <QApplication>
#include <QClipboard>
#include <QHeaderView>
#include <QHelpEvent>
#include <QScrollBar>
#include <QTimer>
#include <QToolTip>

MIVQ_MSG_VIEW::MIVQ_MSG_VIEW(QWidget* parent)
    : MIVQ_TREE_VIEW(parent) {
    setUniformRowHeights(true);
    setEditTriggers(NoEditTriggers);
    setSelectionMode(ExtendedSelection);
    mivq_set_actions_menu(this);
    auto* copy_action = new QAction(tr("&Copy"), this);
    addAction(copy_action);
    header()->setSectionsClickable(true);
    header()->setSortIndicatorShown(true);
    header()->setSortIndicator(-1, Qt::AscendingOrder); // no column yet
    connect(copy_action, &QAction::triggered, this, &MIVQ_MSG_VIEW::copy);
    connect(header(), &QHeaderView::sectionClicked, this, &MIVQ_MSG_VIEW::sort_by);
    connect(header(), &QHeaderView::sectionResized, this, [this](int column) {
        if (!m_fitting && column != header()->count() - 1) m_widths_are_users = true;
    });
    connect(this, &QAbstractItemView::doubleClicked, this, [this](const QModelIndex& index) {
        if (m_messages) m_messages->show_location(index);
    });
}

void MIVQ_MSG_VIEW::show_messages(MIVQ_TREE_FILTER_MODEL* messages) {
    if (m_messages) m_messages->disconnect(this);
    m_messages = messages;
    m_fitted = false;
    setModel(messages ? messages->get_filter_model() : nullptr);
    if (!messages) return;
    connect(messages, &QAbstractItemModel::rowsInserted, this, &MIVQ_MSG_VIEW::rows_changed);
    connect(messages, &QAbstractItemModel::rowsRemoved, this, &MIVQ_MSG_VIEW::rows_changed);
    fit_columns();
}

// The header has turned its arrow already.
void MIVQ_MSG_VIEW::sort_by(int column) {
    if (!m_messages) return;
    m_messages->sort_by_column(column, header()->sortIndicatorOrder() == Qt::AscendingOrder);
    m_follows = false;
    scrollToTop();
}

// Many rows may change at once; the view looks at them when that is over.
void MIVQ_MSG_VIEW::rows_changed() {
    if (m_settle_pending) return;
    m_settle_pending = true;
    m_follows = verticalScrollBar()->value() == verticalScrollBar()->maximum();
    QTimer::singleShot(0, this, &MIVQ_MSG_VIEW::settle);
}

void MIVQ_MSG_VIEW::settle() {
    m_settle_pending = false;
    if (m_follows) scrollToBottom();
    if (!m_widths_are_users) fit_columns();
    emit messages_changed();
}

// Columns grow with their contents. The last one, the text, takes the rest.
void MIVQ_MSG_VIEW::fit_columns() {
    if (!m_messages) return;
    m_fitting = true;
    for (int column = 0; column < header()->count() - 1; ++column) {
        const int contents = std::min(sizeHintForColumn(column), viewport()->width() / 3);
        const int kept = m_fitted ? columnWidth(column) : 0;
        header()->setSortIndicatorShown(column == header()->sortIndicatorSection()); // the arrow needs room
        setColumnWidth(column, std::max({kept, contents, header()->sectionSizeHint(column)}));
    }
    header()->setSortIndicatorShown(true);
    m_fitting = false;
    m_fitted = m_fitted || m_messages->rowCount() > 0;
}

// Messages may have come while the view was hidden, and narrow.
void MIVQ_MSG_VIEW::resizeEvent(QResizeEvent* event) {
    MIVQ_TREE_VIEW::resizeEvent(event);
    if (!m_widths_are_users) fit_columns();
}

// The main window's Copy and Select All work on documents; here the keys are this view's.
bool MIVQ_MSG_VIEW::event(QEvent* event) {
    const auto* key = event->type() == QEvent::ShortcutOverride ? static_cast<QKeyEvent*>(event) : nullptr;
    if (key && (key->matches(QKeySequence::Copy) || key->matches(QKeySequence::SelectAll))) event->accept();
    return MIVQ_TREE_VIEW::event(event);
}

void MIVQ_MSG_VIEW::keyPressEvent(QKeyEvent* event) {
    if (event->matches(QKeySequence::Copy))
        copy();
    else
        MIVQ_TREE_VIEW::keyPressEvent(event);
}

void MIVQ_MSG_VIEW::copy() const {
    if (!m_messages) return;
    std::map<QList<int>, QString> lines; // in the order of the rows that lead to them
    for (const QModelIndex& row : selectionModel()->selectedRows()) {
        QList<int> path;
        for (QModelIndex index = row; index.isValid(); index = index.parent())
            path.prepend(index.row());
        lines[path] = m_messages->get_row_text(row);
    }
    QString text;
    for (const auto& line : lines)
        text += line.second;
    if (!text.isEmpty()) QApplication::clipboard()->setText(text);
}

bool MIVQ_MSG_VIEW::viewportEvent(QEvent* event) {
    if (event->type() == QEvent::ToolTip) {
        const auto* help = static_cast<QHelpEvent*>(event);
        if (show_whole_text(help->pos(), help->globalPos())) return true;
    }
    return MIVQ_TREE_VIEW::viewportEvent(event);
}

// A text that its cell cuts off is shown beside the mouse.
bool MIVQ_MSG_VIEW::show_whole_text(const QPoint& position, const QPoint& global_position) {
    const QModelIndex index = indexAt(position);
    const QRect cell = visualRect(index);
    const QSize needed = sizeHintForIndex(index);
    if (!index.isValid() || (needed.width() <= cell.width() && needed.height() <= cell.height()))
        return false;
    const QString text = index.data().toString().toHtmlEscaped();
    QToolTip::showText(global_position, "<p style='white-space:pre-wrap'>" + text + "</p>", viewport(), cell);
    return true;
}
