#pragma once

#include <QFrame>

class QAction;
class QHBoxLayout;
class QVBoxLayout;

// A panel of the editor: a sunken frame with a title row, a line, and below it what the panel shows.
class BREQ_PANEL : public QFrame {
    Q_OBJECT

public:
    // The panel is visible while the action, a switch, is on, and has a button that turns it off. Without an
    // action it is always there. An empty title leaves the row to the panel.
    BREQ_PANEL(const QString& title, QAction* visible_action, QWidget* parent);

protected:
    QHBoxLayout* get_title_row() const { return m_title_row; } // without the button
    QVBoxLayout* get_contents() const { return m_contents; }

private:
    QHBoxLayout* m_title_row;
    QVBoxLayout* m_contents;
};
