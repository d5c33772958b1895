/*
 * A read-only log above a small editor forms a console for Tcl. The event filter sees the keys of
 * both: text typed in the log moves to the editor, and the editor's Return, Up and Down go to
 * press_key(), which evaluates the text or walks the history. evaluate() records the command and
 * hands it to run(), which leaves the history alone when called directly. While a command runs,
 * its output goes to the log line by line, and the window may be destroyed meanwhile.
 */
#include "mivq_tcl_console.h"

#include "mivq_resources.h"
#include "mivq_tcl_output.h"

#include <QGuiApplication>
#include <QKeyEvent>
#include <QMimeData>
#include <QPlainTextEdit>
#include <QPointer>
#include <QScrollBar>
#include <QTextBlock>
#include <QVBoxLayout>
#include <zyl_ztcl.h>

namespace {

class INPUT : public QPlainTextEdit {
public:
    using QPlainTextEdit::QPlainTextEdit;

protected:
    // Qt reads the first format of an empty clipboard.
    void insertFromMimeData(const QMimeData* source) override {
        if (!source->formats().isEmpty()) QPlainTextEdit::insertFromMimeData(source);
    }
};

// Of the keys that the output gets; a blank scrolls it.
bool is_for_input(const QKeyEvent& key) {
    // Control combinations count as no text, so that of these only Paste gets through. Return and
    // Backspace aren't printable and stay with the output.
    const QString text = key.modifiers() & Qt::ControlModifier ? QString() : key.text();
    return key.matches(QKeySequence::Paste) || (!text.isEmpty() && text != " " && text.front().isPrint());
}

} // namespace

MIVQ_TCL_CONSOLE::MIVQ_TCL_CONSOLE(QWidget* parent)
    : QWidget(parent)
    , m_output(new QPlainTextEdit(this))
    , m_input(new INPUT(this)) {
    m_output->setObjectName(QStringLiteral("tcl_output"));
    m_output->setReadOnly(true);
    m_output->setMaximumBlockCount(10000);
    m_output->installEventFilter(this);
    m_output->setFont(*MIVQ_FONT(MIVQ_FONT_EQUATION).get_font());
    m_input->setObjectName(QStringLiteral("tcl_input"));
    m_input->setFont(m_output->font());
    m_input->setPlaceholderText(tr("Tcl command"));
    m_input->installEventFilter(this);
    m_input->setTabChangesFocus(true);
    // One block is then one visible line, which fit_input() counts on.
    m_input->setLineWrapMode(QPlainTextEdit::NoWrap);
    m_input->setVerticalScrollBarPolicy(Qt::ScrollBarAlwaysOff);
    m_input->setHorizontalScrollBarPolicy(Qt::ScrollBarAlwaysOff);
    connect(m_input, &QPlainTextEdit::blockCountChanged, this, &MIVQ_TCL_CONSOLE::fit_input);
    // The signal comes only when the count changes, so the first height is set here, after the
    // font that it depends on.
    fit_input();
    auto* layout = new QVBoxLayout(this);
    layout->setContentsMargins(0, 0, 0, 0);
    layout->addWidget(m_output);
    layout->addWidget(m_input);
    setFocusProxy(m_input);
}

// As high as the lines that it holds.
void MIVQ_TCL_CONSOLE::fit_input() {
    constexpr int MOST_LINES = 8;
    // Three lines give three line spacings plus the border; from the ninth line on the height
    // stays and the text scrolls.
    const int lines = std::min(m_input->blockCount(), MOST_LINES);
    const int border = 2 * (m_input->frameWidth() + qRound(m_input->document()->documentMargin()));
    m_input->setFixedHeight(lines * m_input->fontMetrics().lineSpacing() + border);
}

void MIVQ_TCL_CONSOLE::evaluate() {
    const QString command = m_input->toPlainText();
    if (command.trimmed().isEmpty()) return;
    // A repeated command moves to the end instead of standing twice.
    m_history.removeAll(command);
    m_history.append(command);
    // With a history of a and b the lines are a, b and an empty one, and the position is 2, so
    // that Up shows b. Edits made to older lines are dropped here.
    m_lines = m_history + QStringList(QString());
    m_position = m_history.size();
    m_input->clear();
    // Comes last, because the command may delete this object; no member may be used after it.
    run(command);
}

int MIVQ_TCL_CONSOLE::run(const QString& command) {
    m_output->verticalScrollBar()->setValue(m_output->verticalScrollBar()->maximum()); // and it stays there
    m_output->appendPlainText(QStringLiteral("% ") + command);
    Tcl_Interp* interp = ztcl_get_interpreter();
    if (!interp) return TCL_ERROR;
    const QPointer<MIVQ_TCL_CONSOLE> self(this); // the command may close the window
    QByteArray written;
    int status = TCL_OK;
    {
        // Text arrives in pieces of any size, so only whole lines are shown: of "ab\ncd", ab is
        // appended and cd waits for more. This also keeps a UTF-8 character from being cut in two.
        // Without a line end `end` is -1 and nothing is removed.
        const MIVQ_TCL_OUTPUT output(interp, [&](const QByteArray& text) {
            written += text;
            const qsizetype end = written.lastIndexOf('\n');
            if (self && end >= 0) m_output->appendPlainText(QString::fromUtf8(written.left(end)));
            written.remove(0, end + 1);
        });
        // A script without an end would go on when the program has no window any more.
        const QObject running;
        // A time limit of now makes the interpreter stop the script at its next check. The
        // connection ends with `running`, before `interp` goes out of use.
        connect(qApp, &QGuiApplication::lastWindowClosed, &running, [interp] {
            Tcl_Time now;
            Tcl_GetTime(&now);
            Tcl_LimitSetTime(interp, &now);
            Tcl_LimitTypeSet(interp, TCL_LIMIT_TIME);
        });
        status = ztcl_tcl_eval(interp, command.toUtf8().constData());
        // A limit that was left on would stop later commands too.
        Tcl_LimitTypeReset(interp, TCL_LIMIT_TIME);
    }
    // The block has ended, so its last flush is in `written`: an unfinished line cd and the result
    // 5 show as cd5.
    const QString result = QString::fromUtf8(written + Tcl_GetStringResult(interp));
    if (self && !result.isEmpty()) m_output->appendPlainText(result);
    return status;
}

bool MIVQ_TCL_CONSOLE::show_history(int step) {
    const qsizetype position = m_position + step;
    // At either end nothing moves, but the key still counts as used.
    if (position < 0 || position >= m_lines.size()) return true;
    // Keeps what was typed, so that coming back to this line shows it again.
    m_lines[m_position] = m_input->toPlainText();
    m_position = position;
    m_input->setPlainText(m_lines[position]);
    m_input->moveCursor(QTextCursor::End);
    return true;
}

// Whether the key is done with; else the input has it.
bool MIVQ_TCL_CONSOLE::press_key(int key) {
    const QTextBlock line = m_input->textCursor().block();
    switch (key) {
    case Qt::Key_Return:
    case Qt::Key_Enter:
        // For an incomplete command such as "if {1} {" the key goes on to the editor, which breaks
        // the line.
        if (!Tcl_CommandComplete((m_input->toPlainText() + '\n').toUtf8().constData())) return false;
        evaluate();
        return true;
    case Qt::Key_Up:
        // Within several lines the key moves the cursor; only from the first line does it leave
        // for the history.
        return !line.previous().isValid() && show_history(-1);
    case Qt::Key_Down:
        return !line.next().isValid() && show_history(1);
    default:
        return false;
    }
}

bool MIVQ_TCL_CONSOLE::eventFilter(QObject* object, QEvent* event) {
    // The main window's keys for these work on documents.
    if (object == m_output && event->type() == QEvent::ShortcutOverride) {
        const auto* key = static_cast<QKeyEvent*>(event);
        // Accepting the override makes Qt deliver the key as an ordinary key press to the output
        // instead of triggering a shortcut.
        if (key->matches(QKeySequence::Copy) || key->matches(QKeySequence::SelectAll) ||
            key->matches(QKeySequence::Paste))
            event->accept();
    }
    if (object == m_output && event->type() == QEvent::KeyPress &&
        is_for_input(*static_cast<QKeyEvent*>(event))) {
        m_input->setFocus();
        // The key passes this filter again as one of the input's own before the editor gets it.
        return QCoreApplication::sendEvent(m_input, event);
    }
    if (object == m_input && event->type() == QEvent::KeyPress &&
        press_key(static_cast<QKeyEvent*>(event)->key()))
        return true;
    return QWidget::eventFilter(object, event);
}
