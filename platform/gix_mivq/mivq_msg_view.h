#pragma once

#include "mivq_tree_view.h"

#include <QPointer>

class MIVQ_TREE_FILTER_MODEL;

// The list of messages in a tab of the message window. It follows new messages while its end is in sight.
class MIVQ_MSG_VIEW : public MIVQ_TREE_VIEW {
    Q_OBJECT

public:
    explicit MIVQ_MSG_VIEW(QWidget* parent = nullptr);

    // The messages that pass the model's filter; null for none.
    void show_messages(MIVQ_TREE_FILTER_MODEL* messages);

signals:
    // The model has more or fewer messages than before.
    void messages_changed();

protected:
    bool event(QEvent* event) override;
    bool viewportEvent(QEvent* event) override;
    void keyPressEvent(QKeyEvent* event) override;
    void resizeEvent(QResizeEvent* event) override;

private:
    void copy() const;
    void sort_by(int column);
    void rows_changed();
    void settle();
    void fit_columns();
    bool show_whole_text(const QPoint& position, const QPoint& global_position);

    QPointer<MIVQ_TREE_FILTER_MODEL> m_messages;
    bool m_settle_pending = false;
    bool m_follows = false;
    bool m_fitted = false;
    bool m_fitting = false;
    bool m_widths_are_users = false;
};
