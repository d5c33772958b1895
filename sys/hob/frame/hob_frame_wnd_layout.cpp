/*
 * Stores the arrangement of a frame window in the settings and brings it back. save_state() writes
 * the layout with a checksum, and restore_state() applies it only if the sum still matches. Both
 * name toolbars and panes first, because Qt finds them by object name. The entries differ only by
 * the prefix from get_reg_key_text(), so windows with the same prefix share a layout.
 */
#include "hob_frame_wnd.h"
#include "hob_mdi_sub_wnd.h"

#include <gix_cfgq.h>
#include <QDockWidget>
#include <QGuiApplication>
#include <QToolBar>
#include <zyl_msg.h>

// The stored layout: geometry of main windows, toolbars and panes of all.

namespace {
constexpr int DEFAULT_WIDTH = 800;
constexpr int DEFAULT_HEIGHT = 600;
// Qt rejects a state saved under another version, so a new number here discards the stored
// layouts.
constexpr int STATE_VERSION = 0;
constexpr char STATE_SUM[] = "StateSum";
} // namespace

void HOB_FRAME_WND::set_state_object_name() {
    for (QWidget* child : findChildren<QWidget*>(QString(), Qt::FindDirectChildrenOnly)) {
        if (!qobject_cast<QToolBar*>(child) && !qobject_cast<QDockWidget*>(child)) continue;
        // Names that are set stay; the title is only a substitute. It has to be the same at saving
        // and restoring, or Qt does not find the child.
        if (child->objectName().isEmpty() && !child->windowTitle().isEmpty())
            child->setObjectName(child->windowTitle());
    }
}

// Tests of windows run offscreen, too, but with boxes.
bool HOB_FRAME_WND::is_layout_stored() {
    return QGuiApplication::platformName() != "offscreen" || !MSG_DISPLAY::m_no_msg_box;
}

void HOB_FRAME_WND::save_state() {
    if (!is_layout_stored()) return;
    const QString prefix = get_reg_key_text();
    CFGQ_REGISTRY_KEY key(CFGQ_KEY_WINDOWS);
    if (is_main_window()) key.set_value(prefix + "Geometry", saveGeometry());
    set_state_object_name();
    const QByteArray state = saveState(STATE_VERSION);
    key.set_value(prefix + "State", state);
    key.set_value(prefix + STATE_SUM, qChecksum(state));
}

void HOB_FRAME_WND::restore_state() {
    const QString prefix = get_reg_key_text();
    const CFGQ_REGISTRY_KEY key(CFGQ_KEY_WINDOWS);
    if (is_main_window()) {
        // Holds when no geometry is stored; a stored one replaces it.
        resize(DEFAULT_WIDTH, DEFAULT_HEIGHT);
        // Qt refuses a place on a much wider or narrower screen.
        if (key.contains(prefix + "Geometry") &&
            !restoreGeometry(key.value(prefix + "Geometry").toByteArray()))
            setWindowState(Qt::WindowMaximized);
        m_is_fit_due = true;
    }
    // Qt may crash on a layout that was damaged.
    const QByteArray state = key.value(prefix + "State").toByteArray();
    // A missing sum reads as 0, so a state stored without one is refused unless its checksum
    // happens to be 0.
    if (!state.isEmpty() && key.value(prefix + STATE_SUM).toUInt() == qChecksum(state)) {
        set_state_object_name();
        restoreState(state, STATE_VERSION);
    }
    restore_subsystem_dockable_windows_state();
}

bool HOB_FRAME_WND::has_save_state() {
    return CFGQ_REGISTRY_KEY(CFGQ_KEY_WINDOWS).contains(get_reg_key_text() + "State");
}

void HOB_FRAME_WND::restore_window(bool restore, const QByteArray& state, const QByteArray& geometry) {
    if (restore) {
        set_state_object_name();
        restoreState(state, STATE_VERSION);
        if (!parentWidget() || !parentWidget()->restoreGeometry(geometry)) return;
    }
    // Reached without a restore or after a successful one; if the geometry fails, the sub window's
    // flag stays as it was.
    if (auto* sub = qobject_cast<HOB_MDI_SUB_WND*>(parentWidget())) sub->set_restore_geometry(false);
}
