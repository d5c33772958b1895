#pragma once

#include <map>
#include <QList>
#include <QSplitter>

// The sizes of the panes in each group of splitters.
class BREQ_SPLITTER_SIZES : public QObject {
    Q_OBJECT

public:
    // One for each pane, -1 for the pane that takes the rest; empty while nobody gave any.
    QList<int> get(int group) const;
    void set(int group, const QList<int>& sizes);

signals:
    void changed(int group);

private:
    std::map<int, QList<int>> m_sizes;
};

// A splitter of the editor. All of one group have their handles in the same place, whatever tabs they are in.
class BREQ_SPLITTER : public QSplitter {
    Q_OBJECT

public:
    BREQ_SPLITTER(BREQ_SPLITTER_SIZES* sizes, int group, Qt::Orientation orientation, QWidget* parent);

    BREQ_SPLITTER_SIZES* get_splitter_sizes() const { return m_sizes; }

    // Both are to be called when all panes are there. One of them takes the rest.
    void set_elastic_pane(int index);
    // From now on the splitter is hidden while all its panes are.
    void follow_panes();

    bool eventFilter(QObject* object, QEvent* event) override;

protected:
    void resizeEvent(QResizeEvent* event) override;

private:
    void store_sizes();
    void apply_sizes();
    void show_if_used();

    BREQ_SPLITTER_SIZES* m_sizes;
    const int m_group;
    int m_elastic_pane = 0;
};
