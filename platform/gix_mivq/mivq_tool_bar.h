#pragma once

#include <QToolBar>

class MIVQ_TOOL_BAR : public QToolBar {
    Q_OBJECT

public:
    // `title` becomes the window title, by which layouts and scripts know the toolbar.
    explicit MIVQ_TOOL_BAR(const QString& title, QWidget* parent = nullptr);
};
