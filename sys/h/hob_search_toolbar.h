#pragma once

#include <mivq_tool_bar.h>

class QLineEdit;

// The search box in the corner of the menu bar.
class HOB_SEARCH_TOOLBAR : public MIVQ_TOOL_BAR {
    Q_OBJECT

public:
    // The toolbar has no parent until the menu bar adopts it.
    explicit HOB_SEARCH_TOOLBAR(QWidget* frame);

public slots:
    // Searches for the text of the box; nothing without a text.
    virtual void zarq_action();

private:
    QLineEdit* m_search_textbox;
};
