#include "hob_frame_wnd.h"

#include "hob_frame_info.h"
#include "hob_menu.h"
#include "hob_ntfq.h"
#include "hob_status_display.h"
#include "hob_window_use.h"
#include "hob_workspace_mgr.h"

#include <gix_cfgq.h>
#include <gix_mivq_tb2.h>
#include <mivq_dock_widget.h>
#include <mivq_fit_window.h>
#include <mivq_icons.h>
#include <mivq_locate_menu.h>
#include <mivq_safe_connect.h>
#include <QApplication>
#include <QKeyEvent>
#include <QLabel>
#include <QLayout>
#include <QMenuBar>
#include <QPrinter>
#include <QScreen>
#include <QStatusBar>
#include <zyl_msg.h>
#include <zyl_ver.h>

namespace {

MIVQ_ICON_ENUM get_valid_icon(MIVQ_ICON_ENUM icon) {
    return icon < MIVQ_ICON_FIRST || icon > MIVQ_ICON_LAST ? MIVQ_ICON_SUITE : icon;
}

bool can_have_keyboard(const QWidget* control) {
    return control && control->isVisible() && control->isEnabled();
}

// When the control that has the keyboard goes, also while another window is in front, Qt takes the next one,
// which nobody meant.
void focus_active_document(HOB_FRAME_WND* window) {
    HOB_FRAME_WND* document = window->get_active_window();
    (document ? document : window)->focus_document();
}

// While the keyboard is in the menus, Qt takes the keys that their entries show, also for those that serve
// one widget elsewhere: Delete would delete there. Keys without Ctrl and Alt only move in the menus.
class MENU_KEYS : public QObject {
public:
    explicit MENU_KEYS(HOB_FRAME_WND* window)
        : QObject(window->menuBar())
        , m_window(window)
        , m_bar(window->menuBar()) {
        qApp->installEventFilter(this); // open menus get the keys past the window
        // What had the keyboard before may be gone when it comes back.
        connect(qApp, &QApplication::focusChanged, this,
                [this](const QWidget* former, const QWidget* control) {
                    if (former == m_bar && control && !can_have_keyboard(control))
                        focus_active_document(m_window);
                });
    }

    bool eventFilter(QObject*, QEvent* event) override {
        if (!m_bar->hasFocus()) return false;
        if (event->type() == QEvent::KeyRelease || event->type() == QEvent::MouseButtonRelease)
            QMetaObject::invokeMethod(this, &MENU_KEYS::leave_menus, Qt::QueuedConnection);
        if (event->type() != QEvent::ShortcutOverride ||
            static_cast<QKeyEvent*>(event)->modifiers() & (Qt::ControlModifier | Qt::AltModifier))
            return false;
        event->accept();
        return true;
    }

private:
    // The bar keeps the keyboard when what had it before no longer exists, as a text in a cell.
    void leave_menus() {
        if (m_bar->hasFocus() && !m_bar->activeAction()) focus_active_document(m_window);
    }

    HOB_FRAME_WND* m_window;
    QMenuBar* m_bar;
};

} // namespace

HOB_FRAME_WND::HOB_FRAME_WND(HOB_FRAME_INFO* info, HOB_FW_STATE_ENUM state, QWidget* parent,
                             Qt::WindowFlags flags)
    : MIVQ_MAIN_WINDOW(parent, flags)
    , m_state(state) {
    qRegisterMetaType<HOB_SAVED_WINDOW>("HOB_SAVED_WINDOW");
    qRegisterMetaType<HOB_WORKSPACE>("HOB_WORKSPACE");
    qRegisterMetaType<HOB_WORKSPACE_MGR>("HOB_WORKSPACE_MGR");
    setAcceptDrops(true);
    setAttribute(Qt::WA_DeleteOnClose);
    m_ntfq = std::make_unique<HOB_NTFQ>(this);
    if (!info) MSG_INTERNAL_ERROR("no info parameter", "HOB");
    m_clsid = info->get_clsid();
    m_can_save = info->get_can_save();
    m_can_save_as = info->get_can_save_as();
    m_detachable = info->get_detachable();
    m_exe_name = info->get_exe_name();

    if (is_main_window()) {
        m_app_name = ver_get_vandrel_product_name();
        if (!is_kettric_window()) m_app_name += " ";
        // Queued: the prompt must not run inside the notification that a flow has finished.
        mivq_safe_connect(this, SIGNAL(flow_finish(QString, int, int, int, int)), this,
                          SLOT(flow_finish_prompt(QString, int, int, int, int)), Qt::QueuedConnection);
    }
    if (!is_kettric_window()) m_app_name += info->get_app_name();
    setWindowTitle(QString::fromStdString(m_app_name));
    setWindowIcon(mivq_get_icon(get_valid_icon(info->get_icon_enum())));
    // Queued: a library may only go when its dialog's destruction has finished.
    mivq_safe_connect(this, SIGNAL(unload_dll_signal(QString)), this, SLOT(unload_dll(QString)),
                      Qt::QueuedConnection);

    m_menu = std::make_unique<HOB_MENU>(menuBar(), this, info);
    new MENU_KEYS(this);
    create_locate_menu();
    create_status_bar();
    create_toolbars(is_main_window() || info->get_clsid() == MIV_CLSID_PJM_PROJECT);
    MIVQ_TB2_DETAILS::get_instance()->log_editor(m_app_name);
    installEventFilter(this);
    hob_note_window_use(this);
}

HOB_FRAME_WND::~HOB_FRAME_WND() {
    HOB_FRAME_INFO* info = get_frame_info();
    if (info && info->get_singleton()) {
        CFGQ_REGISTRY_KEY(CFGQ_KEY_WINDOWS)
            .set_value(hob_singleton_detach_state_key(QString::fromStdString(info->get_server_name())),
                       m_detached);
        // There may be a new one already.
        if (info->get_singleton_instance() == this) info->set_singleton_instance(nullptr);
    }
    close_settings_dialog();
    // The panes are hidden when what is left of this window goes, and would report to it.
    for (MIVQ_DOCK_WIDGET* pane : findChildren<MIVQ_DOCK_WIDGET*>())
        pane->disconnect(this);
    m_menu.reset();
    m_ntfq.reset();
    m_printer.reset();
    qDeleteAll(m_option_dlg_pages);
    hob_forget_window_use(this);
}

void HOB_FRAME_WND::create_locate_menu() {
    m_locate_menu = new MIVQ_LOCATE_MENU(this, tr("Locate"));
    const struct {
        QAction* action;
        const char* slot;
    } targets[] = {
        {m_locate_menu->get_locate_in_assignment_editor_action(), SLOT(on_locate_in_assignment_editor())},
        {m_locate_menu->get_locate_in_pin_planner_action(), SLOT(on_locate_in_pin_planner())},
        {m_locate_menu->get_locate_in_chip_planner_action(), SLOT(on_locate_in_chip_planner())},
        {m_locate_menu->get_locate_in_resource_property_editor_action(),
         SLOT(on_locate_in_resource_property_editor())},
        {m_locate_menu->get_locate_in_technology_map_viewer_action(),
         SLOT(on_locate_in_technology_map_viewer())},
        {m_locate_menu->get_locate_in_rtl_viewer_action(), SLOT(on_locate_in_rtl_viewer())},
        {m_locate_menu->get_locate_in_design_file_action(), SLOT(on_locate_in_design_file())},
    };
    for (const auto& target : targets)
        mivq_safe_connect(target.action, SIGNAL(triggered()), this, target.slot);
}

void HOB_FRAME_WND::create_status_bar() {
    constexpr int MESSAGE_WIDTH = 50;
    m_status_message = new QLabel(this);
    m_status_message->setTextFormat(Qt::PlainText);
    m_status_message->setMinimumWidth(MESSAGE_WIDTH);
    statusBar()->addPermanentWidget(m_status_message);
    m_status_display = new HOB_STATUS_DISPLAY(this);
    statusBar()->addPermanentWidget(m_status_display);
}

bool HOB_FRAME_WND::event(QEvent* event) {
    if (event->type() == QEvent::WindowActivate && !can_have_keyboard(window()->focusWidget()))
        focus_active_document(this);
    const bool is_handled = MIVQ_MAIN_WINDOW::event(event);
    if (event->type() == QEvent::WindowActivate && m_is_fit_due) {
        m_is_fit_due = false;
        // With the layout of a larger screen the status bar would lie below this one.
        const int frame_height = frameGeometry().height() - height();
        if (m_message_window &&
            minimumSizeHint().height() + frame_height > screen()->availableGeometry().height()) {
            m_message_window->set_visibility(MIVQ_DOCK_WIDGET::CLOSED);
            layout()->activate();
        }
        if (!isMaximized() && !isFullScreen()) mivq_fit_window(this, size());
    }
    return is_handled;
}

// For the Tab key, and when what has the keyboard is hidden or switched off.
bool HOB_FRAME_WND::focusNextPrevChild(bool next) {
    const QWidget* focused = window()->focusWidget();
    if (!focused || can_have_keyboard(focused)) return MIVQ_MAIN_WINDOW::focusNextPrevChild(next);
    focus_active_document(this);
    return true;
}

bool HOB_FRAME_WND::eventFilter(QObject*, QEvent*) {
    return false;
}

void HOB_FRAME_WND::showEvent(QShowEvent* event) {
    MIVQ_MAIN_WINDOW::showEvent(event);
    m_closed = false;
    if (!m_first_show_pending) return;
    create_dockable_windows();
    create_custom_toolbar();
    m_first_show_pending = false;
    restore_state();
    for (auto* pane : findChildren<MIVQ_DOCK_WIDGET*>(Qt::FindDirectChildrenOnly))
        if (pane->testAttribute(Qt::WA_DontShowOnScreen)) pane->show_later();
}

void HOB_FRAME_WND::set_state(HOB_FW_STATE_ENUM state) {
    if (!is_main_state(state) && !is_main_window()) m_state = state;
}

void HOB_FRAME_WND::status_display_set_visible(bool visible) {
    m_status_display->setVisible(visible);
}

void HOB_FRAME_WND::set_status_message(QString text) {
    m_status_message->setText(text);
    HOB_FRAME_WND* main = hob_get_main_frame_wnd();
    if (!is_main_window() && !m_detached && main && main != this) main->set_status_message(text);
}
