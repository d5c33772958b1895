#pragma once

#include <QStandardItem>

class MSG_POST;

// First column of a message's row.
class HOB_ITEM : public QStandardItem {
public:
    explicit HOB_ITEM(MSG_POST* msg)
        : m_msg(msg) {}

    // Not owned.
    MSG_POST* get_msg() const { return m_msg; }

private:
    MSG_POST* m_msg;
};
