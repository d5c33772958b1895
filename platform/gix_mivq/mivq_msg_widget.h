#pragma once

#include <QWidget>

class MIVQ_MSG_TAB;
class MIVQ_TREE_FILTER_MODEL;
class QTabWidget;

// Content of the message window: a tab for the system's messages and one for those of processing.
class MIVQ_MSG_WIDGET : public QWidget {
    Q_OBJECT

public:
    enum TAB : int { SYSTEM_TAB = 0, PROCESSING_TAB = 1, TAB_COUNT = 2 };

    explicit MIVQ_MSG_WIDGET(QWidget* parent = nullptr);
    ~MIVQ_MSG_WIDGET() override;

    // Low, so that a new pane leaves room for the documents.
    QSize sizeHint() const override { return {600, 130}; }

    // The model that a tab shows in every message window, present and later ones; null takes it away.
    static void set_tab_model(int tab, MIVQ_TREE_FILTER_MODEL* model);

    // Marks the tabs that got messages since they were last looked at.
    static void mark_new_messages();

    // Ignores a tab without a model.
    void set_active_tab(int tab);

    // Chooses the type filter of the active tab, 0 = all messages.
    void set_active_sub_tab(int sub_tab);

private:
    void update_tab_title(int tab);

    QTabWidget* m_tabs;
    MIVQ_MSG_TAB* m_pages[TAB_COUNT];
};
