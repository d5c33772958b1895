#pragma once

#include <QAction>
#include <QList>
#include <QMenu>
#include <zyl_fio.h>

// Base of the shell's menus.
class HOB_QMENU : public QMenu {
    Q_OBJECT

public:
    explicit HOB_QMENU(QWidget* parent = nullptr);
    HOB_QMENU(const QString& title, QWidget* parent);

    // Hiding disables too; showing does not enable. Both reach into sub-menus.
    void show_all_actions(const QList<QAction*>& actions, bool show);
    void enable_all_actions(const QList<QAction*>& actions, bool enable);

    // Puts `action` directly behind `after`, or at the end when `after` is the last or not here.
    void insert_action_after(QAction* after, QAction* action);

protected:
    // Opens a new window of the tool with that class id.
    static void open_tool(const GUID& clsid);
};
