/*
 * Makes the dock panes, switches them on and off and keeps their state between runs, driven by the
 * PANES table. A menu action calls toggle_pane(), which creates the pane on first use and later
 * opens or closes it; the pane's signal comes back to an update slot that sets the check mark.
 * State is stored in the registry under names from get_dock_widget_reg_text(), so saving and
 * reading must form the same name. At start, create_dockable_windows() runs the actions of the
 * panes to be reopened. Panes without a row in the table are stored by object name.
 */
#include "hob_assignment_menu.h"
#include "hob_frame_wnd.h"
#include "hob_menu.h"
#include "hob_project_menu.h"
#include "hob_tool.h"
#include "hob_view_menu.h"

#include <algorithm>
#include <gix_cfgq.h>
#include <mivq_dock_widget.h>
#include <mivq_safe_connect.h>
#include <mivq_wait_cursor.h>
#include <QLayout>
#include <zyl_cfg_ini.h>
#include <zyl_gen.h>
#include <zyl_msg.h>

// Dock panes: how they are made, shown and remembered.

// What the window knows of each pane.
struct HOB_FRAME_WND::PANE {
    // Must be unique in the table, since get_pane() takes the first match. It is also part of the
    // registry name, so another number would lose the stored state.
    MIVQ_DOCK_ENUM number;
    // Where the window keeps the pane; null until it has been created.
    MIVQ_DOCK_WIDGET* HOB_FRAME_WND::*member;
    // Called at start instead of toggle_pane(), so that conditions in the action hold there too,
    // as in revisions_manager_action().
    void (HOB_FRAME_WND::*action)();
    // Text from SLOT(), which Qt resolves at run time: the compiler doesn't notice when the slot
    // is renamed or its bool parameter changes.
    const char* update_slot;
    // This and the next field count only until the registry has a value for the pane.
    Qt::DockWidgetArea area;
    bool floating;
};

// In the order in which the panes are reopened.
const HOB_FRAME_WND::PANE HOB_FRAME_WND::PANES[] = {
    {MIVQ_DOCK_MESSAGE_WINDOW, &HOB_FRAME_WND::m_message_window, &HOB_FRAME_WND::on_message_window_action,
     SLOT(on_update_message_window_action(bool)), Qt::BottomDockWidgetArea, false},
    {MIVQ_DOCK_PROJECT_NAVIGATOR, &HOB_FRAME_WND::m_project_navigator, &HOB_FRAME_WND::prj_nav_action,
     SLOT(update_prj_nav_action(bool)), Qt::LeftDockWidgetArea, false},
    {MIVQ_DOCK_NODE_FINDER, &HOB_FRAME_WND::m_node_finder, &HOB_FRAME_WND::node_finder_action,
     SLOT(update_node_finder_action(bool)), Qt::LeftDockWidgetArea, true},
    {MIVQ_DOCK_TCL_CONSOLE, &HOB_FRAME_WND::m_tcl_console, &HOB_FRAME_WND::tcl_console_action,
     SLOT(update_tcl_console_action(bool)), Qt::BottomDockWidgetArea, false},
    {MIVQ_DOCK_STATWQ, &HOB_FRAME_WND::m_statwq, &HOB_FRAME_WND::statwq_action,
     SLOT(update_statwq_action(bool)), Qt::LeftDockWidgetArea, false},
    {MIVQ_DOCK_TMWQ, &HOB_FRAME_WND::m_tmwq, &HOB_FRAME_WND::tmwq_action, SLOT(update_tmwq_action(bool)),
     Qt::LeftDockWidgetArea, false},
    {MIVQ_DOCK_ECO, &HOB_FRAME_WND::m_eco, &HOB_FRAME_WND::ecoq_action, SLOT(update_ecoq_action(bool)),
     Qt::BottomDockWidgetArea, false},
    {MIVQ_DOCK_FENDRAL_REGIONS, &HOB_FRAME_WND::m_fendral_regions, &HOB_FRAME_WND::fendral_regions_action,
     SLOT(update_fendral_regions_action(bool)), Qt::BottomDockWidgetArea, false},
    {MIVQ_DOCK_DESIGN_PARTITIONS, &HOB_FRAME_WND::m_design_partitions,
     &HOB_FRAME_WND::design_partitions_action, SLOT(update_design_partitions_action(bool)),
     Qt::BottomDockWidgetArea, false},
    {MIVQ_DOCK_REVISIONS_MANAGER, &HOB_FRAME_WND::m_revisions_manager,
     &HOB_FRAME_WND::revisions_manager_action, SLOT(update_revisions_manager_action(bool)),
     Qt::RightDockWidgetArea, true},
};

const HOB_FRAME_WND::PANE& HOB_FRAME_WND::get_pane(MIVQ_DOCK_ENUM number) {
    const PANE* pane = std::ranges::find(PANES, number, &PANE::number);
    // A number without a row, such as MIVQ_DOCK_OTHER, is an error of the caller; the end of the
    // table must not be dereferenced.
    MSG_CHECK(pane != std::end(PANES), "HOB");
    return *pane;
}

namespace {

// A stored number may be anything; Qt takes only these.
Qt::DockWidgetArea get_valid_area(int stored, Qt::DockWidgetArea fallback) {
    // Left is 1 and right is 2 in Qt, so a stored 3 names two areas at once and gives the
    // fallback, as does 0.
    switch (stored) {
    case Qt::LeftDockWidgetArea:
    case Qt::RightDockWidgetArea:
    case Qt::TopDockWidgetArea:
    case Qt::BottomDockWidgetArea:
        return static_cast<Qt::DockWidgetArea>(stored);
    default:
        return fallback;
    }
}

} // namespace

// Module and application name come first, so that each program keeps a layout of its own. Spaces
// become underscores: "Pin Tool" goes in as "Pin_Tool".
QString HOB_FRAME_WND::get_dock_widget_reg_text(int number, const MIVQ_DOCK_WIDGET* pane) const {
    QString text = QString::fromStdString(gen_get_module_filename() + m_app_name);
    text += QLatin1String(CFGQ_HOB_DOCK_WIDGET);
    // Panes under MIVQ_DOCK_OTHER share one number, so the object name has to tell them apart. Two
    // of them with the same object name would overwrite each other's state.
    text += number == MIVQ_DOCK_OTHER && pane ? pane->objectName() : QString::number(number);
    return text.replace(u' ', u'_');
}

// Returns null when the dock manager can't make the pane; toggle_pane() then tells the user.
// Stored values go before `area` and `floating`.
MIVQ_DOCK_WIDGET* HOB_FRAME_WND::create_dock_widget(int number, const char* slot, Qt::DockWidgetArea area,
                                                    bool floating) {
    if (!slot) MSG_INTERNAL_ERROR("no slot string", "HOB");
    if (!get_dock_mgr()) MSG_INTERNAL_ERROR("no dock mgr", "HOB");
    MIVQ_DOCK_WIDGET* pane = get_dock_mgr()->create_dock_widget(number, this);
    if (!pane) return nullptr;
    // Connected before the state is restored, so that a signal caused by the steps below already
    // reaches the menu entry.
    mivq_safe_connect(pane, SIGNAL(dock_widget_active_state_changed(bool)), this, slot);

    const QString name = get_dock_widget_reg_text(number, nullptr);
    const CFGQ_REGISTRY_KEY key(CFGQ_KEY_WINDOWS);
    area = get_valid_area(key.value(name + "Area", area).toInt(), area);
    floating = key.value(name + "Floating", floating).toBool();
    // Asks whether there is a value at all: a stored false is applied too, while a pane that was
    // never stored keeps its own default and isn't shown here.
    if (key.contains(name + "Pinned")) {
        pane->set_is_pinned(key.value(name + "Pinned").toBool());
        pane->show();
    }
    if (key.value(name + "Closed").toBool()) pane->set_visibility(MIVQ_DOCK_WIDGET::CLOSED);
    addDockWidget(area, pane, Qt::Vertical);
    // The desktop keeps a pane over its window only when it has seen the window first.
    pane->setAttribute(Qt::WA_DontShowOnScreen, floating && m_first_show_pending);
    // Comes after addDockWidget(), which gives the pane the place it returns to when it is docked
    // again.
    pane->setFloating(floating);
    if (floating) place_over_window(pane);
    if (!m_first_show_pending && area == Qt::BottomDockWidgetArea) keep_message_window_last(pane);
    return pane;
}

// Where a floating pane is until the user moves it.
void HOB_FRAME_WND::place_over_window(MIVQ_DOCK_WIDGET* pane) const {
    pane->layout()->activate(); // it may have been minimized until now
    // At least 640 x 320, but never larger than the window: a hint of 300 x 200 in a window of 600
    // x 900 gives 600 x 320.
    pane->resize(pane->sizeHint().expandedTo({640, 320}).boundedTo(size()));
    // Puts one centre on the other. A window of 1000 x 800 at 100, 100 has its centre at 599, 499;
    // a pane of 640 x 320, with its own centre at 319, 159, goes to 280, 340.
    pane->move(mapToGlobal(rect().center()) - pane->rect().center());
}

// A newly added pane comes after those already in the bottom area, so the message window is taken
// out and added once more. Nothing is done when it is hidden, floating, in another area or the new
// pane itself.
void HOB_FRAME_WND::keep_message_window_last(const MIVQ_DOCK_WIDGET* added) {
    MIVQ_DOCK_WIDGET* messages = m_message_window;
    if (!messages || messages == added || !messages->isVisible() || messages->isFloating() ||
        messages->get_area() != Qt::BottomDockWidgetArea)
        return;
    removeDockWidget(messages);
    addDockWidget(Qt::BottomDockWidgetArea, messages, Qt::Vertical);
    // removeDockWidget() has hidden it.
    messages->show();
}

void HOB_FRAME_WND::toggle_pane(MIVQ_DOCK_ENUM number) {
    const PANE& pane = get_pane(number);
    const MIVQ_WAIT_CURSOR wait(number != MIVQ_DOCK_MESSAGE_WINDOW && number != MIVQ_DOCK_FENDRAL_REGIONS);
    // A reference to the window's own member, so the assignment below stores the pane. If creation
    // fails the member stays null, and the next call tries again.
    MIVQ_DOCK_WIDGET*& widget = this->*pane.member;
    const bool existed = widget;
    if (!existed) widget = create_dock_widget(number, pane.update_slot, pane.area, pane.floating);
    if (!widget) {
        // A checkable entry has already checked itself when it was clicked, so that is undone.
        // When no menu entry started this, the user is told nothing.
        if (auto* entry = qobject_cast<QAction*>(sender())) {
            entry->setChecked(false);
            hob_tell_missing_tool(qUtf8Printable(entry->statusTip()));
        }
        return;
    }
    // Only a pane that was there before is closed; creation may have shown a new one just now.
    // isHidden() ignores the window's state, so a pane out of sight only because its window is
    // minimized counts as open.
    if (existed && !widget->isHidden()) {
        widget->set_visibility(MIVQ_DOCK_WIDGET::CLOSED);
        return;
    }
    // A new pane is shown, also when it was closed at the end of the last run.
    if (existed || !widget->is_minimized()) widget->open_widget();
    // Panes reopened before the window is first shown don't take the focus.
    if (!m_first_show_pending && widget->widget()) widget->widget()->setFocus();
}

void HOB_FRAME_WND::on_message_window_action() {
    toggle_pane(MIVQ_DOCK_MESSAGE_WINDOW);
}

void HOB_FRAME_WND::prj_nav_action() {
    toggle_pane(MIVQ_DOCK_PROJECT_NAVIGATOR);
}

void HOB_FRAME_WND::node_finder_action() {
    toggle_pane(MIVQ_DOCK_NODE_FINDER);
}

void HOB_FRAME_WND::tcl_console_action() {
    toggle_pane(MIVQ_DOCK_TCL_CONSOLE);
}

// Never closes the console, unlike the action. The action is run only while there is no console,
// when it can only create one.
void HOB_FRAME_WND::show_tcl_console() {
    if (m_tcl_console) {
        m_tcl_console->open_widget();
        return;
    }
    tcl_console_action();
    // A console made this way goes to the left, whatever the table or the registry says. The
    // pointer is still null if the tool is missing.
    if (m_tcl_console) addDockWidget(Qt::LeftDockWidgetArea, m_tcl_console);
}

void HOB_FRAME_WND::statwq_action() {
    toggle_pane(MIVQ_DOCK_STATWQ);
}

void HOB_FRAME_WND::tmwq_action() {
    toggle_pane(MIVQ_DOCK_TMWQ);
}

void HOB_FRAME_WND::ecoq_action() {
    toggle_pane(MIVQ_DOCK_ECO);
}

void HOB_FRAME_WND::fendral_regions_action() {
    toggle_pane(MIVQ_DOCK_FENDRAL_REGIONS);
}

void HOB_FRAME_WND::design_partitions_action() {
    toggle_pane(MIVQ_DOCK_DESIGN_PARTITIONS);
}

void HOB_FRAME_WND::revisions_manager_action() {
    // Without this setting the pane isn't reopened at start either, as create_dockable_windows()
    // goes through this action.
    if (cfg_is_on("revisions_manager")) toggle_pane(MIVQ_DOCK_REVISIONS_MANAGER);
}

void HOB_FRAME_WND::on_update_message_window_action(bool visible) {
    // setChecked() emits toggled() but not triggered(), so an entry connected by triggered()
    // doesn't switch the pane again. The same holds for the slots below.
    m_menu->get_view_menu()->get_message_window_action()->setChecked(visible);
}

void HOB_FRAME_WND::update_prj_nav_action(bool visible) {
    m_menu->get_view_menu()->get_project_navigator_action()->setChecked(visible);
}

void HOB_FRAME_WND::update_node_finder_action(bool visible) {
    m_menu->get_view_menu()->get_node_finder_action()->setChecked(visible);
}

void HOB_FRAME_WND::update_tcl_console_action(bool visible) {
    m_menu->get_view_menu()->get_tcl_console_action()->setChecked(visible);
}

void HOB_FRAME_WND::update_statwq_action(bool visible) {
    m_menu->get_view_menu()->get_statwq_action()->setChecked(visible);
}

void HOB_FRAME_WND::update_tmwq_action(bool visible) {
    m_menu->get_view_menu()->get_tmwq_action()->setChecked(visible);
}

void HOB_FRAME_WND::update_ecoq_action(bool visible) {
    m_menu->get_view_menu()->get_eco_action()->setChecked(visible);
}

void HOB_FRAME_WND::update_fendral_regions_action(bool visible) {
    m_menu->get_assignment_menu()->get_fendral_regions_action()->setChecked(visible);
}

void HOB_FRAME_WND::update_design_partitions_action(bool visible) {
    m_menu->get_assignment_menu()->get_design_partitions_action()->setChecked(visible);
}

void HOB_FRAME_WND::update_revisions_manager_action(bool visible) {
    m_menu->get_project_menu()->get_revisions_manager_action()->setChecked(visible);
}

// Creates the pane when needed by running its action. The test matters, as the action would close
// a pane that is open. The result may be null when the tool is missing; the next two functions
// work alike.
MIVQ_DOCK_WIDGET* HOB_FRAME_WND::get_eco_widget() {
    if (!m_eco) ecoq_action();
    return m_eco;
}

MIVQ_DOCK_WIDGET* HOB_FRAME_WND::get_dpw_widget() {
    if (!m_design_partitions) design_partitions_action();
    return m_design_partitions;
}

MIVQ_DOCK_WIDGET* HOB_FRAME_WND::get_llw_widget() {
    if (!m_fendral_regions) fendral_regions_action();
    return m_fendral_regions;
}

void HOB_FRAME_WND::create_dockable_windows() {
    if (!is_main_window()) return;
    // The ECO program opens its pane even when nothing was stored for it.
    const bool eco_program = m_state == HOB_FW_MAIN && m_clsid == MIV_CLSID_ECO_DEFAULT_DOC;
    for (const PANE& pane : PANES) {
        if (this->*pane.member) continue; // opened before the window, and its action would close it
        if (is_widget_open_last_exited(pane.number, nullptr) || (pane.number == MIVQ_DOCK_ECO && eco_program))
            (this->*pane.action)();
    }
}

// Goes by the minimized and pinned flags. A missing value reads as false, so the first run reopens
// nothing on this account. `pane` matters only for MIVQ_DOCK_OTHER, where it supplies the name.
bool HOB_FRAME_WND::is_widget_open_last_exited(MIVQ_DOCK_ENUM number, const MIVQ_DOCK_WIDGET* pane) const {
    const QString name = get_dock_widget_reg_text(number, pane);
    const CFGQ_REGISTRY_KEY key(CFGQ_KEY_WINDOWS);
    return key.value(name + "Minimized").toBool() || key.value(name + "Pinned").toBool();
}

void HOB_FRAME_WND::save_dockable_windows_state() {
    for (const PANE& pane : PANES)
        save_dockable_windows_state(pane.number, this->*pane.member);
}

void HOB_FRAME_WND::save_dockable_windows_state(MIVQ_DOCK_ENUM number, const MIVQ_DOCK_WIDGET* pane) {
    // A pane that wasn't created in this run is null here, and what an earlier run stored for it
    // stays.
    if (!pane || !is_layout_stored()) return;
    const QString name = get_dock_widget_reg_text(number, pane);
    CFGQ_REGISTRY_KEY key(CFGQ_KEY_WINDOWS);
    // Also false for a docked pane whose window is hidden at this moment.
    key.set_value(name, pane->isVisible());
    // Stored as a plain number, which get_valid_area() checks when it is read.
    key.set_value(name + "Area", static_cast<int>(pane->get_area()));
    key.set_value(name + "Floating", pane->isFloating());
    key.set_value(name + "Pinned", pane->is_pinned());
    key.set_value(name + "Minimized", pane->is_minimized());
    key.set_value(name + "Closed", pane->is_closed());
}

void HOB_FRAME_WND::save_dockable_windows_state(const MIVQ_DOCK_WIDGET* pane) {
    save_dockable_windows_state(MIVQ_DOCK_OTHER, pane);
}

// Takes the window's direct children only; a dock pane nested in another widget isn't stored.
void HOB_FRAME_WND::save_subsystem_dockable_windows_state() {
    for (const MIVQ_DOCK_WIDGET* pane :
         findChildren<MIVQ_DOCK_WIDGET*>(QString(), Qt::FindDirectChildrenOnly))
        save_dockable_windows_state(pane);
}

// Works on panes that exist already, so they must have been created and named before. Only the
// pinned and closed states are applied here, not the area or whether the pane floats.
void HOB_FRAME_WND::restore_subsystem_dockable_windows_state() {
    const CFGQ_REGISTRY_KEY key(CFGQ_KEY_WINDOWS);
    for (MIVQ_DOCK_WIDGET* pane : findChildren<MIVQ_DOCK_WIDGET*>(QString(), Qt::FindDirectChildrenOnly)) {
        const QString name = get_dock_widget_reg_text(MIVQ_DOCK_OTHER, pane);
        if (key.contains(name + "Pinned")) pane->set_is_pinned(key.value(name + "Pinned").toBool());
        // A stored false does nothing: it doesn't open a pane that is closed now.
        if (key.value(name + "Closed").toBool()) pane->set_visibility(MIVQ_DOCK_WIDGET::CLOSED);
        pane->dock_location_changed();
    }
}
