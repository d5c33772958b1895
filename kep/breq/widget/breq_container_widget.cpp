#include "widget/breq_container_widget.h"

#include <QVBoxLayout>

BREQ_CONTAINER_WIDGET::BREQ_CONTAINER_WIDGET(QWidget* content, QWidget* parent)
    : QFrame(parent)
    , m_content(content) {
    setFrameStyle(QFrame::Panel | QFrame::Sunken);
    auto* layout = new QVBoxLayout(this);
    layout->setContentsMargins(0, 0, 0, 0);
}

BREQ_CONTAINER_WIDGET::~BREQ_CONTAINER_WIDGET() {
    if (m_content && m_content->parentWidget() == this) m_content->setParent(nullptr);
}

void BREQ_CONTAINER_WIDGET::showEvent(QShowEvent* event) {
    // It stays in a container that is hidden, until another one is shown.
    if (m_content && m_content->parentWidget() != this) {
        const bool has_focus = m_content->hasFocus();
        layout()->addWidget(m_content);
        m_content->show();
        if (has_focus) m_content->setFocus();
    }
    QFrame::showEvent(event);
}
