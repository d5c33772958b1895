#pragma once

#include <QFrame>

// A separator line, one pixel high.
class BREQ_LINE_WIDGET : public QFrame {
public:
    explicit BREQ_LINE_WIDGET(QWidget* parent = nullptr)
        : QFrame(parent) {
        setFrameStyle(QFrame::HLine | QFrame::Sunken);
        setLineWidth(0);
        setMidLineWidth(1);
        setMaximumHeight(1);
    }
};
