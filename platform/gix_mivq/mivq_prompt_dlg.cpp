#include "mivq_prompt_dlg.h"

#include "mivq_app.h"

#include <algorithm>
#include <array>
#include <QApplication>
#include <QDialogButtonBox>
#include <QLabel>
#include <QPushButton>
#include <QStyle>
#include <QVBoxLayout>
#include <zyl_ver.h>

namespace {

QWidget* get_dialog_parent() {
    if (QWidget* dialog = QApplication::activeModalWidget()) return dialog;
    QWidget* window = QApplication::activeWindow();
    if (!window && mivq_get_app()) window = mivq_get_app()->get_window_in_use();
    // A splash screen goes by itself, and would take the dialog with it.
    return window && window->windowType() == Qt::SplashScreen ? window->parentWidget() : window;
}

QDialogButtonBox::StandardButton get_button(MSG_PROMPT::MSG_VALUE value) {
    switch (value) {
    case MSG_PROMPT::MSG_VALUE_CANCEL:
        return QDialogButtonBox::Cancel;
    case MSG_PROMPT::MSG_VALUE_YES:
        return QDialogButtonBox::Yes;
    case MSG_PROMPT::MSG_VALUE_NO:
        return QDialogButtonBox::No;
    default:
        return QDialogButtonBox::Ok;
    }
}

} // namespace

MIVQ_PROMPT_DLG::MIVQ_PROMPT_DLG(const QString& text, const std::vector<MSG_PROMPT::MSG_VALUE>& values)
    : MIVQ_DIALOG(get_dialog_parent())
    , m_values(values) {
    setWindowTitle(QString::fromUtf8(ver_get_vandrel_product_name()));
    auto* layout = new QVBoxLayout(this);
    const QIcon icon = style()->standardIcon(m_values.size() > 1 ? QStyle::SP_MessageBoxQuestion
                                                                 : QStyle::SP_MessageBoxInformation);
    const int icon_size = style()->pixelMetric(QStyle::PM_MessageBoxIconSize);
    auto* picture = new QLabel(this);
    picture->setPixmap(icon.pixmap(icon_size));
    auto* label = new QLabel(text, this);
    label->setObjectName(QStringLiteral("text"));
    label->setTextFormat(Qt::PlainText); // names in the text may look like markup
    label->setTextInteractionFlags(Qt::TextSelectableByMouse);
    label->setWordWrap(text.size() > 80);
    label->setMinimumWidth(text.size() > 80 ? 480 : 0);
    auto* row = new QHBoxLayout;
    row->setSpacing(icon_size / 3);
    row->addWidget(picture, 0, Qt::AlignTop);
    row->addWidget(label, 1);
    layout->addLayout(row);
    auto* buttons = new QDialogButtonBox(this);
    for (MSG_PROMPT::MSG_VALUE value : m_values) {
        QPushButton* button = buttons->addButton(get_button(value));
        if (value == m_values.front()) {
            button->setDefault(true); // wherever the desktop's style puts it
            button->setFocus();
        }
        connect(button, &QPushButton::clicked, this, [this, value] {
            m_pressed = value;
            done(value == get_value_of_result(Accepted) ? Accepted : Rejected);
        });
    }
    layout->addWidget(buttons);
}

MSG_PROMPT::MSG_VALUE MIVQ_PROMPT_DLG::get_value_of_result(int result) const {
    using enum MSG_PROMPT::MSG_VALUE;
    const std::array wanted = result == Accepted ? std::array{MSG_VALUE_OK, MSG_VALUE_YES}
                                                 : std::array{MSG_VALUE_CANCEL, MSG_VALUE_NO};
    for (MSG_PROMPT::MSG_VALUE value : wanted)
        if (std::ranges::find(m_values, value) != m_values.end()) return value;
    return m_values.empty() ? MSG_VALUE_OK : m_values.front();
}

void MIVQ_PROMPT_DLG::done(int result) {
    if (!m_pressed) m_pressed = get_value_of_result(result);
    MIVQ_DIALOG::done(result);
}

MSG_PROMPT::MSG_VALUE MIVQ_PROMPT_DLG::ask() {
    m_pressed = 0;
    exec();
    return m_pressed ? static_cast<MSG_PROMPT::MSG_VALUE>(m_pressed) : get_value_of_result(Rejected);
}
