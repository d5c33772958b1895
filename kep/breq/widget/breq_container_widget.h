#pragma once

#include <QFrame>
#include <QPointer>

// A place for a widget that several tabs share: whichever container is shown takes it in.
class BREQ_CONTAINER_WIDGET : public QFrame {
public:
    // The shared widget stays its owner's.
    BREQ_CONTAINER_WIDGET(QWidget* content, QWidget* parent);
    ~BREQ_CONTAINER_WIDGET() override;

protected:
    void showEvent(QShowEvent* event) override;

private:
    QPointer<QWidget> m_content;
};
