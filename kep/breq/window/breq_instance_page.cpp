/*
 * Builds the page of one instance and keeps its tabs in step with the session. The constructor
 * puts in the Data and Setup tabs, has update_tabs add those behind them, and ends with the lower
 * panels. Each tab behind Setup carries its level as the property LEVEL; update_tabs compares
 * these with what the manager reports, and get_shown_tab turns the one in front back into a TAB.
 * Panes join a splitter by being created with it as their parent, so the order of creation is
 * their order on the screen.
 */
#include "window/breq_instance_page.h"

#include "advanced/breq_diagram_widget.h"
#include "advanced/breq_object_widget.h"
#include "advanced/breq_operator_widget.h"
#include "advanced/breq_state_widget.h"
#include "controller/breq_setting_texts.h"
#include "view/breq_view.h"
#include "widget/breq_container_widget.h"
#include "widget/breq_line_widget.h"
#include "window/breq_config_widget.h"
#include "window/breq_hierarchy_widget.h"
#include "window/breq_layout_widget.h"
#include "window/breq_log_widget.h"
#include "window/breq_resources_widget.h"

#include <climits>
#include <mivq_icons.h>
#include <QSignalBlocker>
#include <QTabWidget>
#include <QVBoxLayout>

namespace {

// Property of the tabs behind Data and Setup, which stand in its order: the level of a drawn condition, or
// FLOW.
constexpr char LEVEL[] = "trigger level";
// Above the levels that update_tabs gathers, so that appending it keeps the list ascending and the
// flow tab last.
constexpr int FLOW = INT_MAX;

QString get_title(int level) {
    return level == FLOW ? BREQ_FLOW_TITLE : breq_get_condition_title(level);
}

} // namespace

BREQ_INSTANCE_PAGE::BREQ_INSTANCE_PAGE(BREQ_LAYOUT_WIDGET* layout, int row)
    : BREQ_SPLITTER(layout->get_splitter_sizes(), SPLITTER_PAGE, Qt::Vertical, nullptr)
    , m_layout(layout)
    , m_manager(layout->get_tx_manager())
    , m_instance(m_manager, row) {
    setContentsMargins(1, 2, 2, 2);
    auto* upper = new QWidget(this);
    auto* upper_layout = new QVBoxLayout(upper);
    upper_layout->setContentsMargins(4, 3, 4, 0);
    upper_layout->setSpacing(0);
    m_tabs = new QTabWidget(upper);
    m_tabs->setTabPosition(QTabWidget::South);
    m_tabs->setDocumentMode(true);
    upper_layout->addWidget(m_tabs);
    upper_layout->addWidget(new BREQ_LINE_WIDGET(upper));
    // These two come first and in this order: get_shown_tab finds them at the places TAB_DATA and
    // TAB_SETUP, and update_tabs inserts behind them.
    add_data_tab();
    add_setup_tab();
    update_tabs();
    create_lower_panels();
    set_elastic_pane(0);
}

BREQ_WINDOW::TAB BREQ_INSTANCE_PAGE::get_shown_tab() const {
    // While a tab goes, widgets of the next one ask already, and the tab bar's numbers don't hold.
    const QWidget* shown = m_tabs->currentWidget();
    if (!shown) return {};
    for (const BREQ_WINDOW::TAB_KIND kind : {BREQ_WINDOW::TAB_DATA, BREQ_WINDOW::TAB_SETUP})
        if (shown == m_tabs->widget(kind)) return {kind};
    // What gets this far was put in by update_tabs and has the property; a page without it would
    // read as level 0.
    const int level = shown->property(LEVEL).toInt();
    if (level == FLOW) return {BREQ_WINDOW::TAB_STATE_FLOW};
    return {BREQ_WINDOW::TAB_ADVANCED, level};
}

// Works in two passes: tabs whose level is no longer wanted go, then the missing ones are put in.
// With tabs for levels 0 and FLOW and a wanted list of 0, 1, FLOW, nothing goes; place 2 fits,
// place 3 holds FLOW instead of 1 and gets a new tab, and FLOW then fits at place 4. A row below 0
// means that the instance is gone, and the tabs stay as they are.
void BREQ_INSTANCE_PAGE::update_tabs() {
    const int row = get_row();
    if (row < 0) return;
    QList<int> levels;
    int level_count = 0;
    m_manager->get_trigger_level(&level_count, row);
    for (int level = -3; level < level_count; ++level)
        if (m_manager->is_advanced_trigger(level, row)) levels.append(level);
    if (!m_manager->is_sequential_mode(row)) levels.append(FLOW);

    // No currentChanged gets out of here, even when the shown tab is removed, so nobody reacts to
    // a half-built row of tabs.
    const QSignalBlocker blocker(m_tabs);
    const auto get_level = [this](int index) { return m_tabs->widget(index)->property(LEVEL).toInt(); };
    // Backwards, as a removal shifts the tabs behind it. removeTab leaves the page alive, hence
    // deleteLater.
    for (int index = m_tabs->count() - 1; index > BREQ_WINDOW::TAB_SETUP; --index) {
        if (levels.contains(get_level(index))) continue;
        QWidget* tab = m_tabs->widget(index);
        m_tabs->removeTab(index);
        tab->deleteLater();
    }
    int place = BREQ_WINDOW::TAB_SETUP + 1;
    for (const int level : std::as_const(levels)) {
        if (place == m_tabs->count() || get_level(place) != level) {
            QWidget* tab = level == FLOW ? create_flow_tab() : create_advanced_tab();
            // Set ahead of the insertion, since get_level and get_shown_tab read it from whatever
            // stands in the tabs.
            tab->setProperty(LEVEL, level);
            m_tabs->insertTab(place, tab,
                              mivq_get_icon(level == FLOW ? MIVQ_ICON_TAB_FLOW : MIVQ_ICON_TAB_ADVANCED),
                              get_title(level));
        }
        ++place;
    }
}

void BREQ_INSTANCE_PAGE::add_data_tab() {
    auto* container = new BREQ_CONTAINER_WIDGET(m_layout->get_view(), m_tabs);
    container->setContentsMargins(2, 2, 3, 3);
    // On a small screen the panels around the tabs give way to a few rows of signals.
    container->setMinimumHeight(2 * m_layout->get_view()->minimumSizeHint().height());
    m_tabs->addTab(container, mivq_get_icon(MIVQ_ICON_TAB_DATA), "Data");
}

void BREQ_INSTANCE_PAGE::add_setup_tab() {
    auto* splitter =
        new BREQ_SPLITTER(m_layout->get_splitter_sizes(), SPLITTER_SETUP, Qt::Horizontal, m_tabs);
    splitter->setContentsMargins(1, 1, 2, 2);
    new BREQ_CONTAINER_WIDGET(m_layout->get_view(), splitter);
    new BREQ_CONFIG_WIDGET(splitter, get_row(), m_manager, m_layout->get_view());
    splitter->set_elastic_pane(0);
    m_tabs->addTab(splitter, mivq_get_icon(MIVQ_ICON_TAB_SETUP), "Setup");
}

QWidget* BREQ_INSTANCE_PAGE::create_advanced_tab() {
    BREQ_SPLITTER_SIZES* sizes = m_layout->get_splitter_sizes();
    auto* splitter = new BREQ_SPLITTER(sizes, SPLITTER_ADVANCED, Qt::Horizontal, m_tabs);
    splitter->setContentsMargins(1, 1, 2, 2);
    auto* nodes = new BREQ_SPLITTER(sizes, SPLITTER_PALETTE, Qt::Vertical, splitter);
    new BREQ_CONTAINER_WIDGET(m_layout->get_view(), nodes);
    new BREQ_OPERATOR_WIDGET(nodes);
    nodes->set_elastic_pane(1);
    nodes->setStretchFactor(0, 1);
    nodes->setSizes({1000, 1000}); // half of the height each, unless the session says more
    new BREQ_CONTAINER_WIDGET(m_layout->get_canvas(), splitter);
    splitter->set_elastic_pane(1);
    return splitter;
}

QWidget* BREQ_INSTANCE_PAGE::create_flow_tab() {
    auto* splitter = new BREQ_SPLITTER(m_layout->get_splitter_sizes(), SPLITTER_FLOW, Qt::Horizontal, m_tabs);
    splitter->setContentsMargins(1, 1, 2, 2);
    new BREQ_DIAGRAM_WIDGET(splitter, get_row(), m_manager);
    new BREQ_STATE_WIDGET(splitter, get_row(), m_manager);
    new BREQ_RESOURCES_WIDGET(splitter, get_row(), m_manager);
    splitter->set_elastic_pane(1);
    return splitter;
}

// The splitter is a child of the page and so becomes its second pane; m_hierarchy is null until
// this has run.
QWidget* BREQ_INSTANCE_PAGE::create_lower_panels() {
    auto* splitter = new BREQ_SPLITTER(m_layout->get_splitter_sizes(), SPLITTER_LOWER, Qt::Horizontal, this);
    m_hierarchy = new BREQ_HIERARCHY_WIDGET(splitter, get_row(), m_manager);
    new BREQ_LOG_WIDGET(splitter, get_row(), m_manager);
    splitter->set_elastic_pane(1);
    splitter->follow_panes();
    return splitter;
}
