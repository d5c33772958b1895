#pragma once

#include <QWidget>

// Base of drawing views whose click points scripts give in drawing coordinates.
class MIVQ_VIEW : public QWidget {
    Q_OBJECT

public:
    explicit MIVQ_VIEW(QWidget* parent = nullptr);
};
