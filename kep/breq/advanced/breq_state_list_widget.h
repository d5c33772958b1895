#pragma once

#include <QListWidget>
#include <vector>

// A state of a flow program, and where it can go.
struct BREQ_STATE_NODE {
    QString name;
    std::vector<int> targets = {}; // numbers of states
    bool is_reachable = false;
    bool is_current = false; // the last acquisition ended in it
};

// The states by the "goto"s in their texts, in order. What can be reached begins with the first one.
std::vector<BREQ_STATE_NODE> breq_read_state_diagram(const QStringList& names, const QStringList& texts);

// Draws states as boxes below one another, with an arc for each way between them.
class BREQ_STATE_LIST_WIDGET : public QListWidget {
public:
    BREQ_STATE_LIST_WIDGET();

    void set_states(std::vector<BREQ_STATE_NODE> states);

protected:
    void paintEvent(QPaintEvent* event) override;

private:
    QRect get_box(int row) const; // row 0 is the start
    void draw_state(QPainter* painter, int row) const;
    static void draw_transition(QPainter* painter, const QRect& from, const QRect& to);

    std::vector<BREQ_STATE_NODE> m_states;
};
