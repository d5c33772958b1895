/*
 * Builds the panes and tabs for the manager's instances and keeps them in step with the session.
 * The manager's updated signal arrives queued at on_update, which either matches pages to rows,
 * selects the current one and shows its stored inner tab, or turns to freshly captured data.
 * Clicks go the other way: the two tab slots write the choice to the manager and announce hints to
 * the views. Where the code moves tabs itself it blocks their signals, so that this is not taken
 * for a click. Pane sizes go to the session as they change, panel visibility and the frame's size
 * when the layout is saved.
 */
#include "window/breq_layout_widget.h"

#include "advanced/breq_object_widget.h"
#include "controller/breq_tx_manager.h"
#include "view/breq_view.h"
#include "widget/breq_controls.h"
#include "window/breq_frame_wnd.h"
#include "window/breq_instance_page.h"
#include "window/breq_instance_widget.h"
#include "window/breq_jtag_widget.h"

#include <mivq_action_enum.h>
#include <mivq_fit_window.h>
#include <mivq_icons.h>
#include <mvr_tx_trigger.h>
#include <QEvent>
#include <QSignalBlocker>
#include <QTabWidget>
#include <QVBoxLayout>

namespace {

// For the second pane of SPLITTER_SETUP and both outer panes of SPLITTER_FLOW, which so start
// equally wide.
constexpr int SIDE_PANEL_WIDTH = 354;

} // namespace

// The view and the canvas get no parent here, as the pages that take them in come and go; the
// unique pointers own them. Both are built from m_manager, which therefore has to stay declared
// ahead of them.
BREQ_LAYOUT_WIDGET::BREQ_LAYOUT_WIDGET(BREQ_FRAME_WND* frame)
    : BREQ_SPLITTER(new BREQ_SPLITTER_SIZES, BREQ_INSTANCE_PAGE::SPLITTER_LAYOUT, Qt::Vertical, frame)
    , m_frame(frame)
    , m_manager(frame->get_tx_manager())
    , m_view(std::make_unique<BREQ_VIEW>(nullptr, m_manager, frame))
    , m_canvas(std::make_unique<BREQ_OBJECT_WIDGET>(nullptr, m_manager, frame->get_locate_menu()))
    , m_instance_tabs(new QTabWidget) {
    // The store of sizes is created among the base class's arguments, before there is an object to
    // own it, so it gets its parent here.
    get_splitter_sizes()->setParent(this);
    connect(get_splitter_sizes(), &BREQ_SPLITTER_SIZES::changed, this, &BREQ_LAYOUT_WIDGET::store_sizes);
    // Queued, so that they refresh after the code that announced the change has finished. Both are
    // connected before this widget's own on_update and hear of a hint ahead of it, which is why
    // show_captured_data announces once more after it has changed tabs.
    connect(m_manager, &BREQ_TX_MANAGER::updated, m_view.get(), &BREQ_VIEW::on_update, Qt::QueuedConnection);
    connect(m_manager, &BREQ_TX_MANAGER::updated, m_canvas.get(), &BREQ_OBJECT_WIDGET::on_update,
            Qt::QueuedConnection);

    auto* top =
        new BREQ_SPLITTER(get_splitter_sizes(), BREQ_INSTANCE_PAGE::SPLITTER_TOP, Qt::Horizontal, this);
    // The order of construction numbers the panes: this panel is 0 and the JTAG panel 1.
    // load_sizes and store_sizes count on it when they take entry 1 of SPLITTER_TOP for the JTAG
    // panel's width.
    new BREQ_INSTANCE_WIDGET(top, m_manager);
    m_jtag_widget = new BREQ_JTAG_WIDGET(top, m_manager);
    top->set_elastic_pane(0);
    top->follow_panes();

    auto* bottom = new QWidget(this);
    auto* bottom_layout = new QVBoxLayout(bottom);
    bottom_layout->setContentsMargins(4, 6, 4, 0);
    bottom_layout->setSpacing(0);
    m_instance_tabs->setTabPosition(QTabWidget::South);
    m_instance_tabs->setDocumentMode(true);
    bottom_layout->addWidget(m_instance_tabs);
    set_elastic_pane(1);

    connect(m_instance_tabs, &QTabWidget::currentChanged, this,
            &BREQ_LAYOUT_WIDGET::on_sel_change_instance_tab);
    focus_signals_on_click(m_instance_tabs);
    connect(m_manager, &BREQ_TX_MANAGER::updated, this, &BREQ_LAYOUT_WIDGET::on_update, Qt::QueuedConnection);
    // Pane 0 is the row at the top. At a height of 120, a change by 200 sets it to 320, and a
    // change by -200 later takes it back; the tabs are given as -1, without a size of their own.
    connect(m_jtag_widget, &BREQ_JTAG_WIDGET::height_changed, this, [this](int by) {
        get_splitter_sizes()->set(BREQ_INSTANCE_PAGE::SPLITTER_LAYOUT, {sizes()[0] + by, -1});
    });
    // Neither of these two groups is in STORED_SIZES, so the session does not keep them and each
    // new layout starts with these widths.
    get_splitter_sizes()->set(BREQ_INSTANCE_PAGE::SPLITTER_SETUP, {-1, SIDE_PANEL_WIDTH});
    get_splitter_sizes()->set(BREQ_INSTANCE_PAGE::SPLITTER_FLOW, {SIDE_PANEL_WIDTH, -1, SIDE_PANEL_WIDTH});
}

BREQ_LAYOUT_WIDGET::~BREQ_LAYOUT_WIDGET() {
    if (QWidget* focused = focusWidget()) focused->clearFocus(); // or it would come back among what goes
    // Must happen in the body: members are destroyed after it and child widgets later still, so
    // pages left to the base class would outlive m_view and m_canvas.
    delete m_instance_tabs; // its panels use the view
}

// --- look-ups ---

BREQ_INSTANCE_PAGE* BREQ_LAYOUT_WIDGET::get_page(int tab) const {
    // The cast is unchecked and holds because update_instance_tabs inserts nothing but pages. A
    // tab number out of range gives null.
    return static_cast<BREQ_INSTANCE_PAGE*>(m_instance_tabs->widget(tab));
}

// Compares the row that each page reports, since tab numbers and rows drift apart: with rows 0, 1
// and 2, where 1 is the power-up row of 0, row 2 has tab 1. Null when no page has the row yet.
BREQ_INSTANCE_PAGE* BREQ_LAYOUT_WIDGET::find_page(int row) const {
    if (row == -1) row = m_manager->get_current_instance_index();
    // A power-up row comes right after its instance's row and has no page of its own.
    if (m_manager->is_power_up_row(row)) --row;
    for (int tab = 0; row >= 0 && tab < m_instance_tabs->count(); ++tab) {
        BREQ_INSTANCE_PAGE* page = get_page(tab); // null for the last tab while another one goes
        if (page && page->get_row() == row) return page;
    }
    return nullptr;
}

QTabWidget* BREQ_LAYOUT_WIDGET::get_data_setup_tab_widget(int row) const {
    const BREQ_INSTANCE_PAGE* page = find_page(row);
    return page ? page->get_tabs() : nullptr;
}

// A default TAB stands for a missing page, so that on_update can compare before and after even
// when the first page is only just being made.
BREQ_WINDOW::TAB BREQ_LAYOUT_WIDGET::get_shown_tab(int row) const {
    const BREQ_INSTANCE_PAGE* page = find_page(row);
    return page ? page->get_shown_tab() : BREQ_WINDOW::TAB();
}

BREQ_HIERARCHY_WIDGET* BREQ_LAYOUT_WIDGET::get_hierarchy_widget() const {
    const BREQ_INSTANCE_PAGE* page = find_page(-1);
    return page ? page->get_hierarchy_widget() : nullptr;
}

QSize BREQ_LAYOUT_WIDGET::get_data_size() const {
    const QTabWidget* tabs = get_data_setup_tab_widget(-1);
    if (!tabs) return m_view->size();
    // A tab that is behind another one is not resized along with the window, so the size is that
    // of the tab in front and just the margins are the Data tab's. With 800 x 500 and margins of 4
    // all around this gives 792 x 492.
    return tabs->currentWidget()->size().shrunkBy(tabs->widget(BREQ_WINDOW::TAB_DATA)->contentsMargins());
}

// --- tabs ---

void BREQ_LAYOUT_WIDGET::update_instance_tabs() {
    // Inserting and removing tabs changes the current one. Unblocked, that would reach
    // on_sel_change_instance_tab and make the manager switch to whichever instance came to the
    // front.
    const QSignalBlocker blocker(m_instance_tabs);
    const auto remove = [this](int tab) {
        QWidget* page = get_page(tab);
        m_instance_tabs->removeTab(tab);
        // removeTab leaves the page alive. It is deleted when events run, as one of its own
        // signals may still be under way.
        page->deleteLater();
    };
    // A negative row means that the page's instance is gone. Going backwards keeps the numbers of
    // the tabs still to be checked valid.
    for (int tab = m_instance_tabs->count() - 1; tab >= 0; --tab)
        if (get_page(tab)->get_row() < 0) remove(tab);
    int tab = 0;
    for (int row = 0; row < m_manager->get_num_instances(); ++row) {
        if (m_manager->is_power_up_row(row)) continue;
        // Tabs before this one match the rows handled so far. When another row's page stands here,
        // a new page goes in front of it; the pushed one is matched by a later row or removed at
        // the end.
        if (tab == m_instance_tabs->count() || get_page(tab)->get_row() != row) {
            auto* page = new BREQ_INSTANCE_PAGE(this, row);
            connect(page->get_tabs(), &QTabWidget::currentChanged, this,
                    &BREQ_LAYOUT_WIDGET::on_sel_change_data_setup_tab);
            focus_signals_on_click(page->get_tabs());
            m_instance_tabs->insertTab(tab, page, QString());
        } else {
            get_page(tab)->update_tabs();
        }
        // A single ampersand in a tab's text would mark a shortcut key, so "R&D" is set as "R&&D".
        // tabText gives back the doubled form, hence the comparison after the replacement.
        const QString name = QString::fromUtf8(m_manager->get_instance_name_at(row)).replace('&', "&&");
        if (m_instance_tabs->tabText(tab) != name) m_instance_tabs->setTabText(tab, name);
        ++tab;
    }
    while (m_instance_tabs->count() > tab)
        remove(tab);
}

bool BREQ_LAYOUT_WIDGET::show_current_instance() {
    const QSignalBlocker blocker(m_instance_tabs);
    BREQ_INSTANCE_PAGE* current = find_page(-1);
    const bool is_power_up = m_manager->is_power_up_row(-1);
    if (current) m_instance_tabs->setCurrentWidget(current);
    for (int tab = 0; tab < m_instance_tabs->count(); ++tab) {
        BREQ_INSTANCE_PAGE* page = get_page(tab);
        // Sets an icon where a new tab has none or where the page becomes or ceases to be the
        // current one: from tab 0 to tab 2, tab 1 is left alone. This needs m_shown_page to hold
        // the former page until the loop is done.
        if (m_instance_tabs->tabIcon(tab).isNull() || (page == current) != (page == m_shown_page))
            m_instance_tabs->setTabIcon(
                tab, mivq_get_icon(page == current ? MIVQ_ICON_INSTANCE_CURRENT : MIVQ_ICON_INSTANCE));
        const bool is_tinted = page == current && is_power_up;
        // The fill flag doubles as the record of whether the page is tinted, so it has to change
        // together with the palette.
        if (is_tinted == page->autoFillBackground()) continue; // colors anew repaint all of the page
        QPalette colors;
        if (is_tinted) {
            colors.setBrush(QPalette::Window, breq_get_power_up_brush());
            colors.setColor(QPalette::Disabled, QPalette::WindowText, Qt::darkGray); // stays legible there
        }
        page->setPalette(colors);
        page->setAutoFillBackground(is_tinted);
    }
    // Both rows of an instance share a page, so the page alone would not tell a change from one
    // trigger to the other.
    const bool is_switched = current != m_shown_page || is_power_up != m_is_power_up_shown;
    m_shown_page = current;
    m_is_power_up_shown = is_power_up;
    return is_switched;
}

void BREQ_LAYOUT_WIDGET::show_active_tab() {
    QTabWidget* tabs = get_data_setup_tab_widget(-1);
    if (!tabs) return;
    int tab = m_manager->get_int_state(-1, BREQ_WINDOW::ACTIVE_TAB, BREQ_WINDOW::TAB_SETUP);
    // A stored number that fits no tab falls back to Setup and is written back, so that whoever
    // reads the state next gets what is shown.
    if (tab < 0 || tab >= tabs->count()) {
        tab = BREQ_WINDOW::TAB_SETUP;
        m_manager->set_int_state(-1, BREQ_WINDOW::ACTIVE_TAB, tab);
    }
    // Otherwise on_sel_change_data_setup_tab would treat the restored tab as the user's choice.
    const QSignalBlocker blocker(tabs);
    tabs->setCurrentIndex(tab);
}

void BREQ_LAYOUT_WIDGET::on_sel_change_instance_tab(int tab) {
    if (tab >= 0 && get_page(tab)->get_row() >= 0) {
        // The manager comes first: the two calls below ask it for the current row. The tab number
        // is -1 when the last tab has gone, and then there is nothing to switch to.
        m_manager->set_instance(get_page(tab)->get_row());
        show_current_instance();
        show_active_tab();
        if (get_page(tab)->isAncestorOf(window()->focusWidget())) focus_signals();
    }
    announce(BREQ_HINT_CONFIG | BREQ_HINT_INSTANCES);
    announce_tab();
}

void BREQ_LAYOUT_WIDGET::on_sel_change_data_setup_tab() {
    QTabWidget* tabs = get_data_setup_tab_widget(-1);
    // Each page's tabs are connected to this slot, but the state is stored for the current
    // instance, so tabs of another page do not count.
    if (!tabs || tabs != sender()) return;
    if (!m_manager->is_data_mode() && m_manager->is_instance_acquiring(-1))
        m_tab_changed_while_running = true;
    m_manager->set_int_state(-1, BREQ_WINDOW::ACTIVE_TAB, tabs->currentIndex());
    announce_tab();
}

void BREQ_LAYOUT_WIDGET::announce(unsigned hint) {
    m_manager->update_all_views(nullptr, static_cast<int>(BREQ_HINT_REFRESH | hint));
}

void BREQ_LAYOUT_WIDGET::announce_tab() {
    // No text, field or canvas of a tab that comes takes the next key: only who clicks there means it.
    const QTabWidget* tabs = get_data_setup_tab_widget(-1);
    if (tabs && tabs->currentWidget()->isAncestorOf(window()->focusWidget())) focus_signals();
    if (m_manager->is_advanced_mode()) announce(BREQ_HINT_CANVAS);
    // Running or idle tells the state that the instance is in already; changing the tab neither
    // starts nor stops a run.
    if (m_manager->is_setup_mode())
        announce(BREQ_HINT_CONFIG |
                 (m_manager->is_instance_acquiring(-1) ? BREQ_HINT_RUNNING : BREQ_HINT_IDLE));
    if (MVR_TX_TRIGGER* trigger = m_manager->get_trigger_object()) trigger->sync_upon_capture_type_change();
    announce(BREQ_HINT_SWITCHED | BREQ_HINT_HIERARCHY);
    announce(BREQ_HINT_SWITCHED | BREQ_HINT_TRIGGER | BREQ_HINT_LOGS);
}

void BREQ_LAYOUT_WIDGET::on_update(QObject*, int hint) {
    if (!breq_has_hint(hint, BREQ_HINT_LAYOUT)) return;
    if (breq_has_hint(hint, BREQ_HINT_IDLE)) m_tab_changed_while_running = false;
    if (breq_has_hint(hint, BREQ_HINT_CAPTURED)) {
        show_captured_data(breq_has_hint(hint, BREQ_HINT_POWER_UP));
    } else if (breq_has_hint(hint, BREQ_HINT_REFRESH) || breq_has_hint(hint, BREQ_HINT_REBUILD)) {
        // Noted before the pages change, as the update may take away both the tab and the widget
        // with the keyboard. The QPointer turns null if that widget is deleted.
        const BREQ_WINDOW::TAB shown_before = get_shown_tab(-1);
        const QPointer<const QWidget> focused = window()->focusWidget();
        const bool is_in_tab = m_shown_page && m_shown_page->get_tabs()->isAncestorOf(focused);
        // The order matters: the current page can be found once the pages match the rows, and the
        // inner tab can be chosen once the current page exists.
        update_instance_tabs();
        if (show_current_instance()) announce(BREQ_HINT_SWITCHED | BREQ_HINT_TRIGGER | BREQ_HINT_LOGS);
        show_active_tab();
        const bool is_switched = get_shown_tab(-1) != shown_before;
        // A panel keeps it, unless it is gone.
        if ((is_switched && is_in_tab) || focused != window()->focusWidget()) focus_signals();
        if (is_switched) announce_tab();
        m_canvas->on_update(nullptr, BREQ_HINT_CANVAS);
        // The panels of the tabs that stayed have to look for changes, too.
        constexpr unsigned PANELS = BREQ_HINT_CONFIG | BREQ_HINT_HIERARCHY | BREQ_HINT_LOGS;
        // Asks for what the hint lacked: one with just BREQ_HINT_CONFIG leads to an announcement
        // of hierarchy and logs. With all three in it nothing is sent again.
        if (const unsigned unasked = PANELS & ~static_cast<unsigned>(hint)) announce(unasked);
    }
}

void BREQ_LAYOUT_WIDGET::show_captured_data(bool is_power_up) {
    // The current row belongs to the instance that captured; its other trigger may have done so.
    const int row = m_manager->get_current_instance_index();
    // The bools count as 0 or 1. Say row 3 is an instance and 4 its power-up row: a normal capture
    // while 4 is current gives 4 - 1 = 3, a power-up capture while 3 is current gives 3 + 1 = 4,
    // and a matching one leaves the row as it is.
    const int captured_row = m_manager->is_power_up_row(row) ? row - !is_power_up : row + is_power_up;
    // The next row may be another instance when this one has no power-up row; then its kind does
    // not match and the current row stays.
    if (captured_row != row && m_manager->is_power_up_row(captured_row) == is_power_up) {
        m_manager->set_instance(captured_row);
        show_current_instance();
        announce(BREQ_HINT_SWITCHED | BREQ_HINT_INSTANCES);
        announce(BREQ_HINT_SWITCHED | BREQ_HINT_TRIGGER | BREQ_HINT_LOGS);
    }
    QTabWidget* tabs = get_data_setup_tab_widget(-1);
    if (!tabs || m_manager->is_data_mode() || m_tab_changed_while_running) return;
    const QSignalBlocker blocker(tabs);
    // Asked before the switch, since hiding a tab takes the focus away from what is in it.
    const bool had_focus = tabs->isAncestorOf(window()->focusWidget());
    tabs->setCurrentIndex(BREQ_WINDOW::TAB_DATA);
    if (had_focus) focus_signals();
    m_manager->show_tab({BREQ_WINDOW::TAB_DATA});
    // The view may have heard of the capture while it still showed the other tab. The hierarchy panel says
    // what it hides in this one.
    announce(BREQ_HINT_SWITCHED | BREQ_HINT_HIERARCHY);
    announce(BREQ_HINT_SWITCHED | BREQ_HINT_TRIGGER);
}

// --- the keyboard ---

void BREQ_LAYOUT_WIDGET::focus_signals() {
    // Without the view in sight the current instance's tabs get the keyboard; without a page
    // nothing changes.
    if (m_view->isVisible())
        m_view->setFocus();
    else if (QTabWidget* tabs = get_data_setup_tab_widget(-1))
        tabs->setFocus();
}

void BREQ_LAYOUT_WIDGET::focus_signals_on_click(const QTabWidget* tabs) {
    // Queued: the click shows the tab.
    connect(tabs, &QTabWidget::tabBarClicked, this, &BREQ_LAYOUT_WIDGET::focus_signals, Qt::QueuedConnection);
}

// A window that opens is there for its signals. A focus proxy would keep the Tab key from ever leaving them.
void BREQ_LAYOUT_WIDGET::focusInEvent(QFocusEvent*) {
    focus_signals();
}

// --- the stored layout ---

// The session keeps the sizes of these panes, and whether the panels are shown.
namespace {

struct STORED_SIZE {
    int group;
    int pane;
    int pane_count;
    // Saved sessions hold the sizes under these texts, so another spelling would no longer find
    // them.
    const char* key;
    int fallback; // -1: as the panes themselves want it
};

constexpr STORED_SIZE STORED_SIZES[] = {
    {BREQ_INSTANCE_PAGE::SPLITTER_PAGE, 1, 2, "hierarchy widget height", 140},
    {BREQ_INSTANCE_PAGE::SPLITTER_LOWER, 0, 2, "hierarchy widget width", -1},
    {BREQ_INSTANCE_PAGE::SPLITTER_ADVANCED, 0, 2, "advanced trigger node widget width", 258},
    {BREQ_INSTANCE_PAGE::SPLITTER_PALETTE, 0, 2, "advanced trigger node widget height", -1},
};

constexpr char JTAG_SIZE[] = "jtag widget size"; // the panel's width and the height of the panes at the top
constexpr QSize DEFAULT_JTAG_SIZE(398, 120);
constexpr char FRAME_SIZE[] = "frame size";
constexpr QSize DEFAULT_FRAME_SIZE(1150, 900);

constexpr struct {
    MIVQ_ACTION_ENUM id;
    const char* key;
} STORED_PANELS[] = {
    {MIVQ_SHOW_INSTANCES_ACTION, "instance widget visible"},
    {MIVQ_SHOW_JTAG_ACTION, "jtag widget visible"},
    {MIVQ_SHOW_CONFIGURATION_ACTION, "config widget visible"},
    {MIVQ_SHOW_HIERARCHY_ACTION, "hierarchy widget visible"},
    {MIVQ_SHOW_DATA_LOGS_ACTION, "data log widget visible"},
};

} // namespace

void BREQ_LAYOUT_WIDGET::load_sizes() {
    const QSize top = m_manager->get_size_state(JTAG_SIZE, DEFAULT_JTAG_SIZE);
    // One stored size serves two splitters: 398 x 120 becomes {-1, 398} for the row at the top and
    // {120, -1} for the whole layout. A part that is not positive leaves its splitter alone.
    if (top.width() > 0) get_splitter_sizes()->set(BREQ_INSTANCE_PAGE::SPLITTER_TOP, {-1, top.width()});
    if (top.height() > 0) get_splitter_sizes()->set(BREQ_INSTANCE_PAGE::SPLITTER_LAYOUT, {top.height(), -1});
    for (const STORED_SIZE& stored : STORED_SIZES) {
        const int size = m_manager->get_int_state(stored.key, stored.fallback);
        // A size of 140 for pane 1 of 2 makes {-1, 140}. A negative one makes an empty list, which
        // store_sizes in turn does not write back.
        QList<int> sizes(size < 0 ? 0 : stored.pane_count, -1);
        if (size >= 0) sizes[stored.pane] = size;
        get_splitter_sizes()->set(stored.group, sizes);
    }
}

void BREQ_LAYOUT_WIDGET::store_sizes(int group) {
    const QList<int> sizes = get_splitter_sizes()->get(group);
    if (sizes.isEmpty() || !m_manager->get_tx_session()) return;
    if (group == BREQ_INSTANCE_PAGE::SPLITTER_TOP || group == BREQ_INSTANCE_PAGE::SPLITTER_LAYOUT) {
        // Width and height come from different splitters, so the stored pair is read first and one
        // half replaced: 398 x 120 with the top row dragged to 200 becomes 398 x 200.
        QSize size = m_manager->get_size_state(JTAG_SIZE, DEFAULT_JTAG_SIZE);
        group == BREQ_INSTANCE_PAGE::SPLITTER_TOP ? size.setWidth(sizes[1]) : size.setHeight(sizes[0]);
        m_manager->set_size_state(JTAG_SIZE, size);
    }
    for (const STORED_SIZE& stored : STORED_SIZES)
        if (stored.group == group) m_manager->set_int_state(stored.key, sizes[stored.pane]);
}

void BREQ_LAYOUT_WIDGET::save_layout_to_session() {
    // Inside the main window the frame's size follows from that window and says nothing about one
    // of its own. Pane sizes are not saved here, as store_sizes has written them already.
    if (!is_in_main_window()) m_manager->set_size_state(FRAME_SIZE, m_frame->size());
    for (const auto& [id, key] : STORED_PANELS)
        m_manager->set_visible_state(key, m_manager->get_action(id)->isChecked());
}

void BREQ_LAYOUT_WIDGET::restore_layout_from_session() {
    if (m_manager->get_visible_state("sof manager visible", false) != m_jtag_widget->is_file_list_shown()) {
        // The switch gives the panel more height, or less, which the session's size has already.
        const QSize size = m_manager->get_size_state(JTAG_SIZE, DEFAULT_JTAG_SIZE);
        m_jtag_widget->on_sof_manager_toggle();
        m_manager->set_size_state(JTAG_SIZE, size);
    }
    load_sizes();
    for (const auto& [id, key] : STORED_PANELS)
        m_manager->get_action(id)->setChecked(m_manager->get_visible_state(key, true));
    // Comes after the loop, which may just have checked this action: a stored width of 0 or less
    // means that the panel is hidden.
    if (m_manager->get_size_state(JTAG_SIZE, DEFAULT_JTAG_SIZE).width() <= 0)
        m_manager->get_action(MIVQ_SHOW_JTAG_ACTION)->setChecked(false);
    // Tried at once, and again from event() when the window becomes active, if it is not active
    // yet.
    m_is_size_due = true;
    enlarge_window();
}

bool BREQ_LAYOUT_WIDGET::event(QEvent* event) {
    const bool is_handled = BREQ_SPLITTER::event(event);
    if (event->type() == QEvent::WindowActivate) enlarge_window();
    return is_handled;
}

void BREQ_LAYOUT_WIDGET::enlarge_window() {
    // A window that the desktop has not placed yet would end up with its title outside of the screen.
    if (!m_is_size_due || !isActiveWindow()) return;
    // Cleared even if no size is applied below, so that a later activation does not undo what the
    // user has resized since.
    m_is_size_due = false;
    const QSize size = m_manager->get_size_state(FRAME_SIZE, DEFAULT_FRAME_SIZE);
    if (!size.isValid() || is_in_main_window()) return;
    QWidget* const window = m_frame->window();
    // The stored size is the frame's, so the window grows by what the frame lacks. A frame of 1000
    // x 950 with 1150 x 900 stored lacks 150 x -50, which is raised to 150 x 0: the window never
    // shrinks here.
    mivq_fit_window(window, window->size() + (size - m_frame->size()).expandedTo(QSize(0, 0)));
}

bool BREQ_LAYOUT_WIDGET::is_in_main_window() const {
    return !m_frame->is_main_window() && !m_frame->get_detached();
}
