#pragma once

#include <QWidget>

// A small text that stays on screen while its object lives and something long runs. Not modal: questions may
// appear over it.
class MIVQ_BUSY_DLG : public QWidget {
    Q_OBJECT

public:
    explicit MIVQ_BUSY_DLG(const QString& text, QWidget* parent = nullptr);
};
