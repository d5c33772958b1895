#include "mivq_tcl_console.h"

#include "mivq_resources.h"
#include "mivq_tcl_output.h"

#include <QKeyEvent>
#include <QLineEdit>
#include <QPlainTextEdit>
#include <QPointer>
#include <QVBoxLayout>
#include <zyl_ztcl.h>

MIVQ_TCL_CONSOLE::MIVQ_TCL_CONSOLE(QWidget* parent)
    : QWidget(parent)
    , m_output(new QPlainTextEdit(this))
    , m_input(new QLineEdit(this)) {
    m_output->setObjectName(QStringLiteral("tcl_output"));
    m_output->setReadOnly(true);
    m_output->setMaximumBlockCount(10000);
    m_output->setFont(*MIVQ_FONT(MIVQ_FONT_EQUATION).get_font());
    m_input->setObjectName(QStringLiteral("tcl_input"));
    m_input->setFont(m_output->font());
    m_input->setPlaceholderText(tr("Tcl command"));
    m_input->installEventFilter(this);
    connect(m_input, &QLineEdit::returnPressed, this, &MIVQ_TCL_CONSOLE::evaluate);
    auto* layout = new QVBoxLayout(this);
    layout->setContentsMargins(0, 0, 0, 0);
    layout->addWidget(m_output);
    layout->addWidget(m_input);
    setFocusProxy(m_input);
}

void MIVQ_TCL_CONSOLE::evaluate() {
    const QString command = m_input->text();
    if (command.trimmed().isEmpty()) return;
    m_history.removeAll(command);
    m_history.append(command);
    m_history_position = m_history.size();
    m_input->clear();
    m_output->appendPlainText(QStringLiteral("% ") + command);
    Tcl_Interp* interp = ztcl_get_interpreter();
    if (!interp) return;
    const QPointer<MIVQ_TCL_CONSOLE> self(this); // the command may close the window
    QByteArray written;
    {
        const MIVQ_TCL_OUTPUT output(interp, [&](const QByteArray& text) {
            written += text;
            const qsizetype end = written.lastIndexOf('\n');
            if (self && end >= 0) m_output->appendPlainText(QString::fromUtf8(written.left(end)));
            written.remove(0, end + 1);
        });
        ztcl_tcl_eval(interp, command.toUtf8().constData());
    }
    const QString result = QString::fromUtf8(written + Tcl_GetStringResult(interp));
    if (self && !result.isEmpty()) m_output->appendPlainText(result);
}

void MIVQ_TCL_CONSOLE::show_history(int step) {
    const qsizetype position = m_history_position + step;
    if (position < 0 || position > m_history.size()) return;
    m_history_position = position;
    m_input->setText(m_history.value(position));
}

bool MIVQ_TCL_CONSOLE::eventFilter(QObject* object, QEvent* event) {
    if (object == m_input && event->type() == QEvent::KeyPress) {
        const int key = static_cast<QKeyEvent*>(event)->key();
        if (key == Qt::Key_Up || key == Qt::Key_Down) {
            show_history(key == Qt::Key_Up ? -1 : 1);
            return true;
        }
    }
    return QWidget::eventFilter(object, event);
}
