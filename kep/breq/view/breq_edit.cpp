/*
 * Lays a line edit over a cell and ends it through the loss of focus. Enter, Tab and Escape just
 * give the focus to the view, and the focus event then commits a changed text and deletes the
 * editor. Escape restores the initial text first, so there is nothing to commit. The view's
 * changes reach the editor through update_place, which moves it, ends it, or drops it when its row
 * now holds another node. A flag makes sure that it ends only once.
 */
#include "view/breq_edit.h"

#include "controller/breq_tx_manager.h"
#include "view/breq_node.h"
#include "view/breq_view.h"

#include <mvr_tx_signal_nodes.h>
#include <QFocusEvent>
#include <QKeyEvent>

namespace {

// The room of the text in its cell; empty when the cell is not in sight.
QRect get_place(const BREQ_VIEW* view, int node, int column) {
    const BREQ_GRID grid = view->make_grid();
    if (node >= grid.get_node_count()) return {};
    const BREQ_CELL cell = grid.get_cell(node == BREQ_EDIT::HEADER ? 1 : breq_get_node_row(node), column);
    if (!cell) return {};
    QRect place = cell.frame.adjusted(2, 2, -3, -3);
    if (column == BREQ_COLUMN_NAME) {
        place.adjust(-1, -1, 1, 1);
        // Names of groups and members start further right in their cells, by 19 and 38 pixels.
        place.setLeft(place.left() + (grid.is_group(node) ? 19 : grid.is_member(node) ? 38 : 0));
    } else if (node == BREQ_EDIT::HEADER && !view->get_tx_manager()->is_sequential_mode(-1)) {
        // Keeps the lower half: with top 3 and bottom 22 the top becomes 12.
        place.setTop(place.bottom() - (place.bottom() - place.top() + 1) / 2); // the title is above
    }
    // The part outside the view is cut off; if nothing is left, the result is empty and counts as
    // out of sight.
    return place & view->rect();
}

} // namespace

BREQ_EDIT* BREQ_EDIT::open(BREQ_VIEW* view, int node, int column) {
    const QRect place = get_place(view, node, column);
    if (place.isEmpty()) return nullptr;
    auto* edit = new BREQ_EDIT(view, node, column, place);
    edit->show();
    // An editor that is still open loses the focus here, and so commits and closes itself.
    edit->setFocus();
    edit->selectAll();
    return edit;
}

// The node's name and the initial text are read by methods that use the view, node and column, so
// those members must stay declared before them.
BREQ_EDIT::BREQ_EDIT(BREQ_VIEW* view, int node, int column, const QRect& place)
    : QLineEdit(view)
    , m_view(view)
    , m_node(node)
    , m_column(column)
    , m_node_name(get_node_name())
    , m_initial_text(get_cell_text()) {
    setFrame(false);
    setFocusPolicy(Qt::ClickFocus);
    setAlignment(column == BREQ_COLUMN_NAME ? Qt::AlignLeft : Qt::AlignHCenter);
    setText(m_initial_text);
    setGeometry(place);
}

bool BREQ_EDIT::is_value() const {
    return m_node != HEADER && breq_is_level_column(m_column);
}

// Empty for the header and for a row that no longer exists. The header's name therefore never
// differs in update_place.
std::string BREQ_EDIT::get_node_name() const {
    BREQ_TX_MANAGER* manager = m_view->get_tx_manager();
    const bool is_node = m_node != HEADER && !manager->is_empty() && m_node < manager->get_node_count();
    return is_node ? manager->get_nodes(-1)->get_node_name(m_node) : "";
}

QString BREQ_EDIT::get_cell_text() const {
    BREQ_TX_MANAGER* manager = m_view->get_tx_manager();
    const int level = breq_get_column_level(m_column);
    if (m_node == HEADER) return QString::fromUtf8(manager->get_trigger_level_name(level, -1));
    const BREQ_NODE node(manager, manager->get_nodes(-1), m_node);
    // Level columns have no get_text, so their text is the trigger value.
    const auto get_text = breq_get_column_row(m_column).get_text;
    return get_text ? get_text(node) : node.format_trigger_value(level, false).text;
}

// Called for Tab and Shift+Tab. Returning true keeps Qt from moving the focus on to another
// widget.
bool BREQ_EDIT::focusNextPrevChild(bool) {
    m_view->setFocus();
    return true;
}

void BREQ_EDIT::keyPressEvent(QKeyEvent* event) {
    if (event->key() == Qt::Key_Escape) setText(m_initial_text);
    if (event->key() == Qt::Key_Escape || event->key() == Qt::Key_Return || event->key() == Qt::Key_Enter)
        m_view->setFocus();
    else
        QLineEdit::keyPressEvent(event);
}

// The word under the pointer would leave a value's sign, or a part of the text in a cell that a double click
// opened.
void BREQ_EDIT::mouseDoubleClickEvent(QMouseEvent* event) {
    // Asked before the base class handles the click, which changes the selection.
    const bool is_whole = is_value() || hasSelectedText();
    QLineEdit::mouseDoubleClickEvent(event);
    if (is_whole) selectAll();
    m_is_double_clicked = is_whole;
}

// A hand that trembles would leave a part of it.
void BREQ_EDIT::mouseMoveEvent(QMouseEvent* event) {
    if (!m_is_double_clicked) QLineEdit::mouseMoveEvent(event);
}

void BREQ_EDIT::mouseReleaseEvent(QMouseEvent* event) {
    m_is_double_clicked = false;
    QLineEdit::mouseReleaseEvent(event);
}

void BREQ_EDIT::focusOutEvent(QFocusEvent* event) {
    QLineEdit::focusOutEvent(event);
    // Its own menu takes the focus for a moment.
    if (event->reason() == Qt::PopupFocusReason || m_is_done) return;
    // Set before the commit, since the updates that it causes may lead to update_place or to
    // another loss of focus, and both return at once when this is set.
    m_is_done = true;
    // An unchanged text makes no undo step.
    if (text() != m_initial_text) commit();
    // The editor is still handling its own event, so it can't be deleted right here.
    deleteLater();
    hide();
}

void BREQ_EDIT::update_place() {
    if (m_is_done) return;
    if (get_node_name() != m_node_name) {
        // Set before hiding, which takes the focus away, so that the text is not committed to the
        // wrong node.
        m_is_done = true;
        deleteLater();
        hide();
    } else if (const QRect place = get_place(m_view, m_node, m_column); !place.isEmpty()) {
        setGeometry(place);
    } else {
        // Ends the editing in the usual way: a changed text is still taken over when the cell is
        // out of sight.
        m_view->setFocus();
    }
}

void BREQ_EDIT::commit() {
    BREQ_TX_MANAGER* manager = m_view->get_tx_manager();
    const int level = breq_get_column_level(m_column);
    {
        // The block ends the guard's action before the views are updated below. The order of the
        // cases matters: the header has no node, and values must be handled before the setters and
        // names of nodes.
        const BREQ_ACTION_GUARD guard(manager);
        if (m_node == HEADER)
            manager->set_trigger_level_name(text(), level, -1);
        else if (is_value())
            manager->set_trigger_value(breq_drop_line_end(text()), m_node, level, -1);
        else if (const auto set_text = breq_get_column_row(m_column).set_text)
            (manager->*set_text)(m_node, text());
        else if (manager->is_group_node(m_node))
            manager->rename_group(m_node, text());
        else
            manager->rename_node(m_node, text());
    }
    if (is_value()) manager->update_all_views(nullptr, BREQ_HINT_REFRESH | BREQ_HINT_TRIGGER);
}
