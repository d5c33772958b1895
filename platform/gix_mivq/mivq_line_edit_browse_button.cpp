/*
 * Joins a text field and a button into one widget that reports a new file name by one signal.
 * Typing reaches browse_editing_finished through the field's editingFinished, choosing through
 * browse(), which fills the field first. The field keeps the text as typed; text() resolves it at
 * each call.
 */
#include "mivq_line_edit_browse_button.h"

#include "mivq_file_dlg.h"

#include <QHBoxLayout>
#include <QLineEdit>
#include <QToolButton>

MIVQ_LINE_EDIT_BROWSE_BUTTON::MIVQ_LINE_EDIT_BROWSE_BUTTON(QWidget* parent)
    : QWidget(parent)
    , m_line_edit(new QLineEdit(this)) {
    auto* button = new QToolButton(this);
    button->setText(QStringLiteral("..."));
    auto* layout = new QHBoxLayout(this);
    layout->setContentsMargins(0, 0, 0, 0);
    layout->addWidget(m_line_edit);
    layout->addWidget(button);
    // Focus given to this widget goes to the field.
    setFocusProxy(m_line_edit);
    connect(m_line_edit, &QLineEdit::editingFinished, this,
            &MIVQ_LINE_EDIT_BROWSE_BUTTON::browse_editing_finished);
    connect(button, &QToolButton::clicked, this, &MIVQ_LINE_EDIT_BROWSE_BUTTON::browse);
}

MIVQ_LINE_EDIT_BROWSE_BUTTON::~MIVQ_LINE_EDIT_BROWSE_BUTTON() {
    // The base takes the focus from the field, which counts as the end of an edit.
    m_line_edit->disconnect(this);
}

QString MIVQ_LINE_EDIT_BROWSE_BUTTON::text() const {
    return mivq_get_typed_path(m_line_edit->text());
}

void MIVQ_LINE_EDIT_BROWSE_BUTTON::set_text(const QString& text) {
    m_line_edit->setText(text);
}

void MIVQ_LINE_EDIT_BROWSE_BUTTON::browse() {
    MIVQ_FILE_DLG dialog(this);
    dialog.setFileMode(m_is_directory ? QFileDialog::Directory : QFileDialog::AnyFile);
    dialog.setOption(QFileDialog::ShowDirsOnly, m_is_directory);
    if (m_is_to_save) dialog.setAcceptMode(QFileDialog::AcceptSave);
    dialog.setOption(QFileDialog::DontConfirmOverwrite); // a name may be typed here, too: who writes it asks
    if (!m_name_filters.isEmpty()) dialog.setNameFilters(m_name_filters);
    // Opens the dialog at the present name; with an empty field it stays where it starts by
    // itself.
    if (!text().isEmpty()) dialog.selectFile(text());
    // After a cancel the field keeps its text and no signal is sent.
    if (dialog.exec() != QDialog::Accepted || dialog.selectedFiles().isEmpty()) return;
    set_text(dialog.selectedFiles().constFirst());
    // QLineEdit::setText() does not emit editingFinished, so the choice has to be announced here.
    emit browse_editing_finished();
}
