#pragma once

#include <QPointer>
#include <QWidget>

class MIVQ_MSG_VIEW;
class MIVQ_TREE_FILTER_MODEL;
class QComboBox;
class QLineEdit;

// One tab of the message window: the messages of a model with a filter for their text and one for their type.
class MIVQ_MSG_TAB : public QWidget {
    Q_OBJECT

public:
    explicit MIVQ_MSG_TAB(QWidget* parent = nullptr);

    void set_model(MIVQ_TREE_FILTER_MODEL* model);
    MIVQ_TREE_FILTER_MODEL* get_model() const { return m_model; }

    // 0 shows every type.
    void set_type_filter(int index);

    void focus_messages();

    // Number of top-level rows, and whether there are more than when they were last looked at.
    int get_row_count() const;
    bool has_new_messages() const { return get_row_count() > m_seen; }
    void set_seen() { m_seen = get_row_count(); }

signals:
    void row_count_changed();

public slots:
    // Connected to the model's signals of these arguments.
    void show_filter(QString text, bool, bool);
    void clear_filter();
    void show_sort_indicator(int column, Qt::SortOrder order);

private:
    void connect_model();
    void filter_edited(const QString& text);
    void type_chosen(int index);

    QPointer<MIVQ_TREE_FILTER_MODEL> m_model;
    QLineEdit* m_filter;
    QComboBox* m_types;
    MIVQ_MSG_VIEW* m_view;
    int m_seen = 0;
};
