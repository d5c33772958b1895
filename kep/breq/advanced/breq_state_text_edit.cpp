/*
 * Edits the text of one state or of all states, and keeps it in step with the program that the
 * manager holds. Typing goes out through on_text_changed() as a signal; refresh() fetches the
 * program's text and puts in only what differs. m_text is the text last exchanged, which may
 * differ from the document after the user has emptied it. Two completers offer words at the
 * cursor, at once or when m_timer runs out. A click on a link sets m_link, and the word chosen
 * next replaces that range instead of being inserted.
 */
#include "advanced/breq_state_text_edit.h"

#include "controller/breq_held_instance.h"
#include "controller/breq_tx_manager.h"
#include "dialog/breq_trigger_value_dlg.h"
#include "widget/breq_controls.h"

#include <mivq_action_enum.h>
#include <mivq_resources.h>
#include <QAbstractItemView>
#include <QApplication>
#include <QCompleter>
#include <QContextMenuEvent>
#include <QMenu>
#include <QMimeData>
#include <QPainter>
#include <QPointer>
#include <QScrollBar>
#include <QStringListModel>
#include <QTextBlock>
#include <QTextLayout>
#include <QWindow>

namespace {

constexpr int COMPLETION_DELAY = 500; // ms

bool is_navigation_key(int key) {
    switch (key) {
    case Qt::Key_Home:
    case Qt::Key_End:
    case Qt::Key_Left:
    case Qt::Key_Up:
    case Qt::Key_Right:
    case Qt::Key_Down:
    case Qt::Key_PageUp:
    case Qt::Key_PageDown:
        return true;
    default:
        return false;
    }
}

// Keys that neither change the text nor move the cursor.
bool has_no_effect(int key) {
    return key == Qt::Key_Escape || key == Qt::Key_Shift || key == Qt::Key_Control || key == Qt::Key_Alt ||
           key == Qt::Key_AltGr || key == Qt::Key_Meta || key == Qt::Key_CapsLock;
}

} // namespace

// The order at the end matters: the first text is put in and m_step begun before textChanged is
// connected, so that filling the editor doesn't count as typing.
BREQ_STATE_TEXT_EDIT::BREQ_STATE_TEXT_EDIT(BREQ_TX_MANAGER* manager, const BREQ_HELD_INSTANCE& instance,
                                           int state)
    : m_manager(manager)
    , m_instance(instance)
    , m_state(state)
    , m_highlighter(new BREQ_SYNTAX_HIGHLIGHTER(document()))
    , m_completer(make_completer(&BREQ_STATE_TEXT_EDIT::on_replace_text))
    , m_name_completer(make_completer(&BREQ_STATE_TEXT_EDIT::insert_word)) {
    setAcceptRichText(false);
    // Undo and redo belong to the manager, see keyPressEvent(), so the document keeps no history
    // of its own.
    setUndoRedoEnabled(false);
    // Else mouseMoveEvent() would come only with a button down, and the cursor would not change
    // over links.
    setMouseTracking(true);
    QFont font("Courier New", 12);
    font.setStyleHint(QFont::Monospace);
    setFont(font);
    setTabStopDistance(QFontMetricsF(font).horizontalAdvance("    "));
    // popup() creates the list together with the completer's own event filter. The filter
    // installed last is asked first, so eventFilter() sees a key or click before the completer
    // does.
    for (const QCompleter* completer : {m_completer, m_name_completer})
        completer->popup()->installEventFilter(this);
    m_timer.setSingleShot(true);
    m_timer.setInterval(COMPLETION_DELAY);
    connect(&m_timer, &QTimer::timeout, this, &BREQ_STATE_TEXT_EDIT::show_next_completions);
    m_text = read_text();
    setPlainText(m_text); // which begins at the top
    m_step.begin(m_text);
    connect(this, &QTextEdit::textChanged, this, &BREQ_STATE_TEXT_EDIT::on_text_changed);
}

QString BREQ_STATE_TEXT_EDIT::read_text() const {
    const int row = m_instance.get_row();
    const QString text = m_state == ALL_STATES ? m_manager->get_unified_state_text(row)
                                               : m_manager->get_state_text(m_state, row);
    return QString(text).remove('\r'); // programs from files have other line ends
}

void BREQ_STATE_TEXT_EDIT::refresh() {
    // Compared with m_text and not with the document: once the user has emptied the text, m_text
    // holds the program read back, and a comparison with the empty document would put it in again
    // at once.
    if (const QString text = read_text(); text != m_text) {
        m_text = text;
        show_text(text);
    }
    const bool is_locked = m_manager->get_lock_mode(false) != BREQ_LOCK_NONE;
    const bool is_power_up = m_manager->is_power_up_row(-1);
    const bool is_editable = !is_locked && !is_power_up;
    setReadOnly(!is_editable);
    // Else only what the device can change while it runs; in the power-up trigger of a locked design nothing.
    const auto is_link = [&](PLV_FLOW_CONTROL_RUNTIME_CONFIG_OPTION option) {
        // Equal flags mean neither or both. With neither, is_editable is true and all links are
        // open; with both it is false and all are closed. With just one of them the manager
        // decides for each option.
        return is_locked == is_power_up ? is_editable
                                        : m_manager->is_configurable(option, m_instance.get_row());
    };
    m_highlighter->set_rules(get_names(), {.names = is_editable,
                                           .states = is_link(PLV_CONFIG_STATE_TRANSITION),
                                           .numbers = is_link(PLV_CONFIG_NUMERICAL_VALUE),
                                           .logical_operators = is_link(PLV_CONFIG_LOGICAL_OPERATOR),
                                           .comparisons = is_link(PLV_CONFIG_COMPARISON_OPERATOR)});
    // paintEvent() picks the background by the lock and by whether the text is read-only, so it is
    // painted anew even if the text stayed.
    viewport()->update();
}

void BREQ_STATE_TEXT_EDIT::on_text_changed() {
    const QString text = toPlainText();
    if (!m_step.change(text, textCursor().blockNumber())) return; // only its colours changed
    // Set before the signal, so that a refresh() called by a receiver compares with the text just
    // sent.
    m_text = text;
    emit text_changed(m_state, text, m_step.get_number());
    // No program is read as the smallest one. That must not get in the way of what the user puts here next.
    if (m_step.is_text_taken_out()) m_text = read_text();
}

// Replaces only the letters between the common beginning and the common end, so that formats and
// scroll position elsewhere survive. The end is compared first, but only back to the cursor. With
// "aaa", the cursor behind the first letter, and "aa" as the new text, both letters behind the
// cursor match and the first one goes, as after Backspace; comparing from the beginning would take
// the last one.
void BREQ_STATE_TEXT_EDIT::show_text(const QString& text) {
    // Comes before the document changes, so that on_text_changed(), which the insertion calls,
    // finds m_step already at the new text.
    m_step.begin(text);
    const QString former = toPlainText();
    QTextCursor cursor = textCursor();
    // Of equal letters those at the cursor came or went.
    const auto behind =
        std::mismatch(text.rbegin(), text.rend(), former.rbegin(), former.rend() - cursor.position());
    const auto begin = std::mismatch(text.begin(), behind.first.base(), former.begin(), behind.second.base());
    // Goes on with the common end where the cursor stopped it. From "abcd" with the cursor at its
    // end to "abXd", the first comparison has no letters to look at, the second finds "ab", and
    // this one finds "d", so only c is replaced.
    const auto end = std::mismatch(behind.first, std::reverse_iterator(begin.first), behind.second,
                                   std::reverse_iterator(begin.second));
    cursor.setPosition(static_cast<int>(begin.second - former.begin()));
    cursor.setPosition(static_cast<int>(end.second.base() - former.begin()), QTextCursor::KeepAnchor);
    cursor.insertText(QStringView(begin.first, end.first.base()).toString());
    setTextCursor(cursor);
}

bool BREQ_STATE_TEXT_EDIT::restore_emptied_text() {
    // Emptying the text counts as undone here only if the program read back is still the former
    // one. If it became another, the program did change, and the undo is left to the manager's
    // action.
    if (!m_step.is_text_taken_out() || m_text != m_step.get_text_before()) return false;
    show_text(m_text);
    return true;
}

BREQ_FLOW_NAMES BREQ_STATE_TEXT_EDIT::get_names() const {
    const int row = m_instance.get_row();
    // Without a row there is no program to ask for names; the highlighter and the completions then
    // get empty lists.
    if (row < 0) return {};
    return {.states = m_manager->get_state_names(row),
            .conditions = m_manager->get_condition_names(row),
            .counters = m_manager->get_counter_names(row),
            .flags = m_manager->get_flag_names(row)};
}

void BREQ_STATE_TEXT_EDIT::focusOutEvent(QFocusEvent* event) {
    // A popup, such as the context menu, has the focus only for a while, and what is pasted from
    // it shall still find the text empty.
    if (event->reason() != Qt::PopupFocusReason && m_step.is_text_taken_out())
        show_text(m_text); // nothing took the place of the former program
    QTextEdit::focusOutEvent(event);
}

// ---- Completion

QCompleter* BREQ_STATE_TEXT_EDIT::make_completer(void (BREQ_STATE_TEXT_EDIT::*take_word)(const QString&)) {
    auto* completer = new QCompleter(new QStringListModel(this), this);
    completer->setWidget(this);
    // Queued, as a click or key first closes the popup.
    connect(completer, qOverload<const QString&>(&QCompleter::activated), this, take_word,
            Qt::QueuedConnection);
    return completer;
}

void BREQ_STATE_TEXT_EDIT::show_completions(QCompleter* completer, const QStringList& texts, int left) {
    // The cast holds because make_completer() gives each completer such a model. No prefix is set,
    // so the list shows the texts as they are.
    static_cast<QStringListModel*>(completer->model())->setStringList(texts);
    QAbstractItemView* popup = completer->popup();
    // The popup takes its width from this rectangle, and that of the text cursor is far too
    // narrow. With left, a second list can stand beside the first.
    QRect rect = cursorRect().translated(left, 0);
    rect.setWidth(popup->sizeHintForColumn(0) + popup->verticalScrollBar()->sizeHint().width() +
                  2 * popup->frameWidth());
    completer->complete(rect);
}

QStringList BREQ_STATE_TEXT_EDIT::get_completions(BREQ_COMPLETER_TYPE kind) const {
    return breq_get_completions(toPlainText().left(textCursor().position()), toPlainText(), get_names(),
                                m_state == ALL_STATES ? BREQ_DISPLAY_TYPE_ALL_STATES_IN_ONE_WINDOW
                                                      : BREQ_DISPLAY_TYPE_ONE_WINDOW_PER_STATE,
                                kind);
}

// NEXT opens the list at once if there are words for this place. Otherwise both lists close and
// the timer starts, after which show_next_completions() makes its offer. Each call starts the
// delay anew, so the offer waits for a pause in the typing.
void BREQ_STATE_TEXT_EDIT::update_completer(BREQ_COMPLETER_TYPE kind) {
    if (isReadOnly()) return;
    m_timer.stop();
    // The text or the cursor has moved on, so a word chosen from now on is inserted and no longer
    // put over the link clicked before.
    m_link = {};
    const QStringList words = get_completions(BREQ_COMPLETER_TYPE_WORD);
    if (kind == BREQ_COMPLETER_TYPE_NEXT && !words.isEmpty()) {
        show_completions(m_completer, words);
    } else {
        m_completer->popup()->hide();
        m_name_completer->popup()->hide();
        m_timer.start();
    }
}

void BREQ_STATE_TEXT_EDIT::show_next_completions() {
    const bool is_dragging = QGuiApplication::mouseButtons() != Qt::NoButton;
    // A list that opened during a drag would take the mouse away from it.
    if (hasFocus() && !is_dragging) show_completions(m_completer, get_completions(BREQ_COMPLETER_TYPE_CHECK));
}

QTextCursor BREQ_STATE_TEXT_EDIT::get_current_word() const {
    QTextCursor cursor = textCursor();
    const QString text = toPlainText();
    const int position = cursor.position();
    const QString word = breq_get_current_word(text.left(position), text);
    // Looks for the place of the word around the cursor by trying how many of its letters stand
    // before it, most first. In "a trigger" with the cursor at 5, lengths 5 and 4 give "a trigg"
    // and " trigge", and length 3 finds "trigger" at 2. If no place fits, the cursor is returned
    // as it was.
    for (qsizetype length = std::min<qsizetype>(word.size(), position); length > 0; --length) {
        const int begin = position - static_cast<int>(length);
        if (text.mid(begin, word.size()) != word) continue;
        cursor.setPosition(begin);
        cursor.setPosition(begin + static_cast<int>(word.size()), QTextCursor::KeepAnchor);
        break;
    }
    return cursor;
}

void BREQ_STATE_TEXT_EDIT::on_replace_text(const QString& text) {
    // A chosen text has three uses: it replaces the clicked link, it opens the names of its
    // category in a second list, or it goes into the text at the cursor.
    if (!m_link.isNull()) {
        m_link.insertText(text);
        m_link = {};
        return;
    }
    const BREQ_FLOW_NAMES names = get_names();
    const std::pair<const char*, const QStringList&> categories[] = {{"state", names.states},
                                                                     {"condition", names.conditions},
                                                                     {"counter", names.counters},
                                                                     {"flag", names.flags}};
    for (const auto& [category, list] : categories) {
        if (text != category) continue;
        // The names stand beside it.
        show_completions(m_completer, static_cast<QStringListModel*>(m_completer->model())->stringList());
        // The first list was closed by the choice and has just been opened again, so its width is
        // the offset for this one.
        show_completions(m_name_completer, list, m_completer->popup()->width());
        return;
    }
    // A text that can come next is inserted behind what is there. Any other is taken as the rest
    // of a word already begun, which is selected so that the insertion replaces it.
    if (!get_completions(BREQ_COMPLETER_TYPE_NEXT).contains(text)) setTextCursor(get_current_word());
    insert_word(text);
}

void BREQ_STATE_TEXT_EDIT::insert_word(const QString& text) {
    const auto is_letter = [](QChar c) { return c.isLetterOrNumber() || c == '_'; };
    // For a selected word this is its beginning, so the letter tested next is the one that will
    // stand before the new word.
    const int position = textCursor().selectionStart();
    // Without the blank, "goto" chosen right behind "end" would give "endgoto". At position 0,
    // characterAt() gets -1 and returns a null character, which is no letter.
    const bool is_glued = is_letter(document()->characterAt(position - 1)) && is_letter(text.front());
    const bool ends_line = text == "begin" || text == "end" || text.endsWith(';');
    insertPlainText((is_glued ? " " : "") + text + (ends_line ? "\n" : ""));
    update_completer(BREQ_COMPLETER_TYPE_CHECK);
}

void BREQ_STATE_TEXT_EDIT::keyPressEvent(QKeyEvent* event) {
    const int key = event->key();
    const QAbstractItemView* names = m_name_completer->popup();
    const QAbstractItemView* popup = names->isVisible() ? names : m_completer->popup();
    const bool is_return = key == Qt::Key_Return || key == Qt::Key_Enter;
    // Return belongs to the list only if a row is chosen there; otherwise it breaks the line in
    // the text even while the list is open.
    const bool is_popup_key =
        popup->isVisible() && (key == Qt::Key_Escape || (is_return && popup->currentIndex().isValid()));
    if (is_popup_key) {
        event->ignore(); // the popup handles what its owner leaves
        return;
    }
    // Qt gives these keys to every text that can be edited, also to one without a history.
    const bool is_undo = event->matches(QKeySequence::Undo);
    if (is_undo || event->matches(QKeySequence::Redo)) {
        const QPointer<QObject> editor = this; // a plug-in's message runs the event loop
        // An emptied text whose program is unchanged is put back here, since the program has no
        // step to undo for it.
        if (!is_undo || !restore_emptied_text())
            m_manager->get_action(is_undo ? MIVQ_UNDO_ACTION : MIVQ_REDO_ACTION)->trigger();
        if (!editor) return;
        refresh(); // before the next key
        update_completer(BREQ_COMPLETER_TYPE_CHECK);
        return;
    }
    // With a list open, a navigation key lets NEXT fill it for the new place of the cursor. With
    // none open, CHECK keeps lists from popping up at each step through the text.
    const bool moves_cursor = is_navigation_key(key) && !popup->isVisible();
    QTextEdit::keyPressEvent(event);
    // Else Shift, pressed for a capital letter, would already close or refill the list.
    if (!has_no_effect(key))
        update_completer(moves_cursor ? BREQ_COMPLETER_TYPE_CHECK : BREQ_COMPLETER_TYPE_NEXT);
}

bool BREQ_STATE_TEXT_EDIT::eventFilter(QObject* object, QEvent* event) {
    // This filter serves two kinds of objects: the windows to which leave_lists() added it, and
    // the popups of the two completers. Only the windows end here.
    if (object->isWindowType()) {
        // A dialog opens. As long as the text holds the mouse, no other window gets a click.
        if (event->type() == QEvent::WindowBlocked) viewport()->releaseMouse();
        return false;
    }
    const bool is_press =
        event->type() == QEvent::MouseButtonPress || event->type() == QEvent::MouseButtonDblClick;
    if (is_press && leave_lists(*static_cast<QMouseEvent*>(event))) return true;
    // While nothing is chosen in the popup, these keys move the text cursor.
    const QAbstractItemView* popup = m_completer->popup();
    if (object == popup && event->type() == QEvent::KeyPress && popup->isVisible() &&
        !popup->currentIndex().isValid()) {
        // Down isn't among these keys: it goes on to the completer, which takes it as the way into
        // the list.
        auto* key = static_cast<QKeyEvent*>(event);
        if (key->key() == Qt::Key_Up || key->key() == Qt::Key_PageUp ||
            key->matches(QKeySequence::MoveToStartOfDocument) ||
            key->matches(QKeySequence::MoveToEndOfDocument)) {
            keyPressEvent(key);
            return true;
        }
    }
    return QTextEdit::eventFilter(object, event);
}

// The lists open by themselves, so a click beside them is for what lies there. Qt drops it on some platforms.
bool BREQ_STATE_TEXT_EDIT::leave_lists(const QMouseEvent& press) {
    const QPointF point = press.globalPosition();
    const auto is_hit = [&](const QCompleter* completer) {
        return completer->popup()->isVisible() && completer->popup()->geometry().contains(point.toPoint());
    };
    // Both lists can be open side by side, and a click in either is left to it.
    if (is_hit(m_completer) || is_hit(m_name_completer)) return false;
    for (const QCompleter* completer : {m_name_completer, m_completer}) {
        completer->popup()->setAttribute(Qt::WA_NoMouseReplay); // on the others it would come twice
        completer->popup()->hide();
    }
    QWidget* const target = QApplication::widgetAt(point.toPoint());
    QWidget* owner = target;
    // The widget under the mouse is often a part, such as a viewport, that takes no focus itself;
    // the nearest parent that accepts it by a click gets it.
    while (owner && !(owner->focusPolicy() & Qt::ClickFocus))
        owner = owner->parentWidget();
    if (target) target->activateWindow(); // the window manager hasn't seen the click
    if (owner) owner->setFocus(Qt::MouseFocusReason);
    auto* text = qobject_cast<BREQ_STATE_TEXT_EDIT*>(owner);
    if (text && target == text->viewport()) {
        // The text needs the rest of a drag, too, also from outside of the window.
        if (press.button() == Qt::LeftButton) target->grabMouse();
        QWindow* window = text->window()->windowHandle();
        // Lets eventFilter() of that text end the grab when a dialog blocks the window. Otherwise
        // the grab ends with the release of the button, or with the first move without one.
        // Installing the filter again doesn't double it.
        window->installEventFilter(text);
        QMouseEvent event(press.type(), window->mapFromGlobal(point), point, press.button(), press.buttons(),
                          press.modifiers());
        event.setTimestamp(press.timestamp()); // which tells a double click
        QCoreApplication::sendEvent(window, &event);
        return true;
    }
    // Other widgets get a whole click, press and release. It is posted, so that it arrives after
    // the popup's event is done. If none of the program's widgets lies under the mouse, only the
    // lists close.
    for (const QEvent::Type type : {QEvent::MouseButtonPress, QEvent::MouseButtonRelease})
        if (target)
            QCoreApplication::postEvent(target,
                                        new QMouseEvent(type, target->mapFromGlobal(point), point,
                                                        press.button(), press.buttons(), press.modifiers()));
    return true;
}

// Qt hands such texts to read-only editors, too.
void BREQ_STATE_TEXT_EDIT::inputMethodEvent(QInputMethodEvent* event) {
    if (isReadOnly())
        event->ignore();
    else
        QTextEdit::inputMethodEvent(event);
}

// Qt reads the first format of an empty clipboard.
void BREQ_STATE_TEXT_EDIT::insertFromMimeData(const QMimeData* source) {
    if (!source->formats().isEmpty()) QTextEdit::insertFromMimeData(source);
}

// ---- Links

std::optional<QTextCursor> BREQ_STATE_TEXT_EDIT::find_link(QPoint point) const {
    // This is the nearest gap between letters, not the letter itself. On the right half of the
    // first letter it gives 1, but the point is left of that gap, so the letter is 1 - 1 = 0.
    QTextCursor cursor = cursorForPosition(point);
    const QTextBlock block = cursor.block();
    // The cursor stands at the nearer edge of the letter.
    const int letter = cursor.positionInBlock() - (point.x() < cursorRect(cursor).left() ? 1 : 0);
    // Links are the ranges whose format carries UserProperty. They count from the beginning of
    // their block, so the block's position is added for a cursor in the document.
    for (const QTextLayout::FormatRange& range : block.layout()->formats()) {
        if (!range.format.hasProperty(QTextFormat::UserProperty) || letter < range.start ||
            letter >= range.start + range.length)
            continue;
        cursor.setPosition(block.position() + range.start);
        cursor.setPosition(block.position() + range.start + range.length, QTextCursor::KeepAnchor);
        return cursor;
    }
    return std::nullopt;
}

void BREQ_STATE_TEXT_EDIT::mouseMoveEvent(QMouseEvent* event) {
    if (event->buttons() == Qt::NoButton) viewport()->releaseMouse(); // drag and drop took the release
    QTextEdit::mouseMoveEvent(event);
    viewport()->setCursor(find_link(event->position().toPoint()) ? Qt::PointingHandCursor : Qt::IBeamCursor);
}

void BREQ_STATE_TEXT_EDIT::mouseReleaseEvent(QMouseEvent* event) {
    // Ends the grab from leave_lists(), without which other windows would get no clicks.
    viewport()->releaseMouse();
    QTextEdit::mouseReleaseEvent(event);
    m_step.end();
    // A selection means that the mouse was dragged over text, and that opens neither a link nor a
    // list.
    if (event->button() != Qt::LeftButton || textCursor().hasSelection()) return;
    const std::optional<QTextCursor> link = find_link(event->position().toPoint());
    if (!link) {
        update_completer(BREQ_COMPLETER_TYPE_CHECK);
        return;
    }
    // A timer still running would soon replace the list opened below with the ordinary
    // completions.
    m_timer.stop();
    const QString word = link->selectedText();
    bool is_number = false;
    word.toULongLong(&is_number);
    if (is_number) {
        edit_number(*link);
        return;
    }
    // Kept for on_replace_text(), which puts the chosen alternative over it.
    m_link = *link;
    const QStringList alternatives = get_alternatives(word);
    show_completions(m_completer, alternatives);
    // The present word is chosen in the list from the start. If it has no alternatives, indexOf()
    // gives -1, and the invalid index chooses no row.
    const QModelIndex row =
        m_completer->completionModel()->index(static_cast<int>(alternatives.indexOf(word)), 0);
    m_completer->popup()->setCurrentIndex(row);
}

QStringList BREQ_STATE_TEXT_EDIT::get_alternatives(const QString& word) const {
    const BREQ_FLOW_NAMES names = get_names();
    // The first list with the word wins, so a name that is both a state and a flag offers the
    // states.
    for (const QStringList& list : {names.states, names.conditions, names.flags, names.counters,
                                    QStringList{"&&", "||"}, QStringList{"<", "<=", "==", "!=", ">=", ">"}})
        if (list.contains(word)) return list;
    return {};
}

void BREQ_STATE_TEXT_EDIT::edit_number(QTextCursor number) {
    constexpr int BINARY = 2;
    const qulonglong value = number.selectedText().toULongLong();
    // The dialog gets binary digits, filled up with zeros: 5 becomes 29 zeros and 101, while
    // 4294967296 is the first value that takes 64 digits.
    const int width = value > UINT32_MAX ? 64 : 32;
    const QPointer editor(this); // the tabs may change meanwhile
    const auto dialog = breq_run_dialog(new BREQ_TRIGGER_VALUE_DLG(
        window(), BREQ_TRIGGER_VALUE_DLG::INSERT_VALUE,
        QString::number(value, BINARY).rightJustified(width, '0'), width, MVR_GTYPE_UNSIGNED_DEC));
    if (!editor || !dialog || dialog->result() != QDialog::Accepted) return;
    bool is_number = false; // and no pattern
    const qulonglong result = dialog->get_pattern().toULongLong(&is_number, BINARY);
    // The cursor keeps to its number if the text around it changes while the dialog is open. A
    // result with digits other than 0 and 1 leaves the number as it was.
    if (is_number) number.insertText(QString::number(result));
}

// ---- What is not editable

void BREQ_STATE_TEXT_EDIT::contextMenuEvent(QContextMenuEvent* event) {
    if (isReadOnly()) return;
    QMenu* menu = createStandardContextMenu(event->pos());
    // The caller owns this menu, and popup() returns while it is still open, so it has to delete
    // itself.
    menu->setAttribute(Qt::WA_DeleteOnClose);
    // Qt's own entries work on the document's history, which is switched off; those of the manager
    // take their place at the top.
    for (const char* own_entry : {"edit-undo", "edit-redo"})
        delete menu->findChild<QAction*>(own_entry);
    menu->insertActions(menu->actions().front(),
                        {m_manager->get_action(MIVQ_UNDO_ACTION), m_manager->get_action(MIVQ_REDO_ACTION)});
    menu->popup(event->globalPos());
}

void BREQ_STATE_TEXT_EDIT::paintEvent(QPaintEvent* event) {
    // The background comes first, so that the text is painted over it. The painter ends with this
    // block, as QTextEdit opens its own on the same viewport. A lock goes before the power-up
    // trigger if both apply.
    if (isReadOnly()) {
        QPainter painter(viewport());
        const bool is_locked = m_manager->get_lock_mode(false) != BREQ_LOCK_NONE;
        painter.fillRect(viewport()->rect(),
                         is_locked ? *MIVQ_BRUSH(MIVQ_BRUSH_SHADED).get_brush() : breq_get_power_up_brush());
    }
    QTextEdit::paintEvent(event);
}
