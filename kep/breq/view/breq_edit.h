#pragma once

#include <QLineEdit>

class BREQ_VIEW;

// Edits the text of a cell in its place: an alias, a name, the value that a bus waits for, or in the header
// the name of a trigger level. Enter, Tab and a click elsewhere take the text over as one undoable step,
// Escape doesn't. It deletes itself when it is done.
class BREQ_EDIT : public QLineEdit {
    Q_OBJECT

public:
    static constexpr int HEADER = -1;

    // Opens an editor, and closes the one that is open; null when the cell is not in sight. The node is
    // HEADER for the name of the column's level.
    static BREQ_EDIT* open(BREQ_VIEW* view, int node, int column);

    // Follows its cell, and is done when that is out of sight. The text is not taken over when the row is
    // another node's now.
    void update_place();

protected:
    bool focusNextPrevChild(bool next) override;
    void keyPressEvent(QKeyEvent* event) override;
    void mouseDoubleClickEvent(QMouseEvent* event) override;
    void mouseMoveEvent(QMouseEvent* event) override;
    void mouseReleaseEvent(QMouseEvent* event) override;
    void focusOutEvent(QFocusEvent* event) override;
    void wheelEvent(QWheelEvent*) override {} // scrolling the view would end the typing

private:
    BREQ_EDIT(BREQ_VIEW* view, int node, int column, const QRect& place);

    bool is_value() const;
    std::string get_node_name() const;
    QString get_cell_text() const;
    void commit();

    BREQ_VIEW* m_view;
    int m_node;
    int m_column;
    std::string m_node_name;
    QString m_initial_text;
    bool m_is_double_clicked = false; // the whole text, and the button is still pressed
    bool m_is_done = false;
};
