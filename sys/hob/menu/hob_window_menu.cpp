#include "hob_window_menu.h"

#include "hob_frame_wnd.h"
#include "hob_menu_entry.h"

#include <QMdiArea>
#include <zyl_msg.h>

// The Window menu's list of open windows. The main window is number 1, the others follow.

namespace {

constexpr int SHOWN_COUNT = 8;
constexpr int FIRST_NUMBER = 2;

HOB_FRAME_WND* get_frame_wnd(const QMdiSubWindow* sub) {
    return sub ? qobject_cast<HOB_FRAME_WND*>(sub->widget()) : nullptr;
}

QString get_entry_text(int number, QString name) {
    return QStringLiteral("&%1 ").arg(number) + name.replace('&', "&&");
}

} // namespace

HOB_WINDOW_MENU::HOB_WINDOW_MENU(HOB_FRAME_WND* frame, HOB_FRAME_INFO*)
    : HOB_QMENU(tr("&Window"), frame)
    , m_frame(frame) {
    using MENU = HOB_WINDOW_MENU;
    if (!frame) MSG_INTERNAL_ERROR("no frame window associated with menu", "HOB");
    static const HOB_MENU_ENTRY<MENU> entries[] = {
        {&MENU::m_attach_action, MIVQ_ATTACH_ACTION, SLOT(attach_action())},
        {&MENU::m_detach_action, MIVQ_DETACH_ACTION, SLOT(detach_action())},
        {&MENU::m_close_all_action, MIVQ_CLOSE_ALL_ACTION, SLOT(close_all_action())},
        {},
    };
    static const HOB_MENU_ENTRY<MENU> last[] = {
        {&MENU::m_more_windows_action, MIVQ_MORE_WINDOWS_ACTION, SLOT(more_windows_action())},
    };
    hob_add_menu_entries(this, this, entries);
    m_main_window_action = addAction(QString());
    m_main_window_action->setCheckable(true);
    connect(m_main_window_action, &QAction::triggered, this, &HOB_WINDOW_MENU::main_window_action);
    for (int i = 0; i < SHOWN_COUNT; ++i) {
        QAction* action = addAction(QString());
        action->setCheckable(true);
        action->setData(i);
        action->setStatusTip(tr("Activate this window"));
        action->setVisible(false);
        connect(action, &QAction::triggered, this, &HOB_WINDOW_MENU::open_window_action);
        m_open_window_actions.append(action);
    }
    hob_add_menu_entries(this, this, last);
    m_more_windows_action->setVisible(false);

    m_attach_action->setVisible(false);
    m_detach_action->setVisible(false);
    m_close_all_action->setVisible(frame->is_main_window());
    hob_enable_actions({m_detach_action, m_close_all_action}, false);
    update_main_window_text();
    connect(this, &QMenu::aboutToShow, this, &HOB_WINDOW_MENU::about_to_show);
}

void HOB_WINDOW_MENU::update_main_window_text() {
    const HOB_FRAME_WND* main = m_frame->get_main_window();
    m_main_window_action->setText(main ? get_entry_text(1, QString::fromStdString(main->get_file_name()))
                                       : QString());
}

void HOB_WINDOW_MENU::update_open_window_actions() {
    m_open_windows.removeAll(nullptr);
    m_close_all_action->setEnabled(!m_open_windows.isEmpty());
    for (int i = 0; i < SHOWN_COUNT; ++i) {
        const HOB_FRAME_WND* window = get_frame_wnd(m_open_windows.value(i));
        QAction* action = m_open_window_actions[i];
        action->setText(window ? get_entry_text(i + FIRST_NUMBER, window->windowTitle().remove("[*]"))
                               : QString());
        action->setVisible(window);
    }
    m_more_windows_action->setVisible(m_open_windows.size() > SHOWN_COUNT);
}

void HOB_WINDOW_MENU::update_open_window_list(HOB_FRAME_WND* window) {
    auto* sub = window ? qobject_cast<QMdiSubWindow*>(window->parentWidget()) : nullptr;
    if (!sub || !m_frame->is_main_window()) return;
    m_open_windows.insert(std::min<qsizetype>(m_open_windows.size(), SHOWN_COUNT - 1), sub);
    update_open_window_actions();
}

void HOB_WINDOW_MENU::update_open_window_list(const QList<QMdiSubWindow*>& list, QMdiSubWindow* current) {
    m_open_windows = {list.begin(), list.end()};
    const qsizetype index = list.indexOf(current);
    if (index > 0) m_open_windows.swapItemsAt(0, index);
    update_open_window_actions();
    m_open_window_actions[0]->setChecked(true);
}

void HOB_WINDOW_MENU::remove_from_open_window_list(QMdiSubWindow* sub) {
    if (m_open_windows.isEmpty() || !sub) return;
    m_open_windows.removeOne(sub);
    update_open_window_actions();
}

void HOB_WINDOW_MENU::update_open_window_checkbox(QMdiSubWindow* sub) {
    const bool is_listed = sub && !m_open_windows.isEmpty();
    m_main_window_action->setChecked(!is_listed && m_frame->is_main_window());
    uncheck_all_open_window_actions();
    if (!is_listed) return;
    qsizetype index = m_open_windows.indexOf(sub);
    if (index < 0) return;
    if (index >= SHOWN_COUNT) {
        m_open_windows.move(index, SHOWN_COUNT - 1);
        index = SHOWN_COUNT - 1;
        update_open_window_actions();
    }
    m_open_window_actions[index]->setChecked(true);
}

void HOB_WINDOW_MENU::uncheck_all_open_window_actions() {
    for (QAction* action : m_open_window_actions)
        action->setChecked(false);
}

void HOB_WINDOW_MENU::enable_detach_action() {
    const QMdiArea* area = m_frame->get_mdi_area();
    const HOB_FRAME_WND* window = area ? get_frame_wnd(area->activeSubWindow()) : nullptr;
    m_detach_action->setVisible(window && window->get_detachable());
    m_detach_action->setEnabled(m_detach_action->isVisible());
}

void HOB_WINDOW_MENU::about_to_show() {
    HOB_FRAME_WND* main = hob_get_main_frame_wnd();
    const QMdiArea* area = main ? main->get_mdi_area() : nullptr;
    QMdiSubWindow* active = area ? area->activeSubWindow() : nullptr;
    update_main_window_text();
    if (m_frame->is_main_window()) {
        enable_detach_action();
        update_open_window_actions(); // titles change
        update_open_window_checkbox(active);
        return;
    }
    m_main_window_action->setChecked(false);
    if (main)
        update_open_window_list(*main->get_detached_list(),
                                qobject_cast<QMdiSubWindow*>(m_frame->parentWidget()));
}
