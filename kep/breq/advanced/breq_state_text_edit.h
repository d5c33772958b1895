#pragma once

#include "advanced/breq_syntax_highlighter.h"
#include "advanced/breq_typing_step.h"
#include "condition/breq_flow_completion.h"

#include <optional>
#include <QPointer>
#include <QTextCursor>
#include <QTextEdit>
#include <QTimer>

class BREQ_HELD_INSTANCE;
class BREQ_TX_MANAGER;
class QCompleter;

// Editor of a flow program, or of one state of it. It offers what may come next, and what an underlined word
// can be exchanged for.
class BREQ_STATE_TEXT_EDIT : public QTextEdit {
    Q_OBJECT

public:
    static constexpr int ALL_STATES = -1;

    // The instance must live as long as the editor.
    BREQ_STATE_TEXT_EDIT(BREQ_TX_MANAGER* manager, const BREQ_HELD_INSTANCE& instance, int state);

    int get_state() const { return m_state; }
    // Takes over a text that was changed elsewhere, and what may be edited now.
    void refresh();
    // To the session an emptied program is the smallest one. Where that is what stood there, nothing else can
    // take the emptying back. False when there is none.
    bool restore_emptied_text();

signals:
    // By the user. What he types in a line has the same number: it is one step of the session's history, the
    // only one that the text has.
    void text_changed(int state, const QString& text, int typing);

protected:
    bool eventFilter(QObject* object, QEvent* event) override;
    void keyPressEvent(QKeyEvent* event) override;
    void inputMethodEvent(QInputMethodEvent* event) override;
    void insertFromMimeData(const QMimeData* source) override;
    void mouseMoveEvent(QMouseEvent* event) override;
    void mouseReleaseEvent(QMouseEvent* event) override;
    void contextMenuEvent(QContextMenuEvent* event) override;
    void focusOutEvent(QFocusEvent* event) override;
    void paintEvent(QPaintEvent* event) override;

private:
    QCompleter* make_completer(void (BREQ_STATE_TEXT_EDIT::*take_word)(const QString&));
    void show_completions(QCompleter* completer, const QStringList& texts, int left = 0);
    void update_completer(BREQ_COMPLETER_TYPE kind);
    bool leave_lists(const QMouseEvent& press); // false when it is for them
    void show_next_completions();               // some time after the last change
    void on_replace_text(const QString& text);  // a word was chosen
    void insert_word(const QString& text);
    QString read_text() const; // of the session
    void on_text_changed();
    void show_text(const QString& text); // and where it differs from the shown one

    BREQ_FLOW_NAMES get_names() const;
    QStringList get_completions(BREQ_COMPLETER_TYPE kind) const;
    QTextCursor get_current_word() const; // selected; nothing between two words
    std::optional<QTextCursor> find_link(QPoint point) const;
    QStringList get_alternatives(const QString& word) const;
    void edit_number(QTextCursor number);

    BREQ_TX_MANAGER* m_manager;
    const BREQ_HELD_INSTANCE& m_instance;
    const int m_state;
    BREQ_SYNTAX_HIGHLIGHTER* m_highlighter;
    QTimer m_timer;
    QCompleter* m_completer;
    QCompleter* m_name_completer; // the names that a word of the other one stands for
    QTextCursor m_link;           // that was clicked and waits for another word
    QString m_text;               // as last told
    BREQ_TYPING_STEP m_step;
};
