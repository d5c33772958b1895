#include "window/breq_layout_widget.h"

#include "advanced/breq_object_widget.h"
#include "controller/breq_tx_manager.h"
#include "view/breq_view.h"
#include "widget/breq_line_widget.h"
#include "window/breq_frame_wnd.h"
#include "window/breq_instance_page.h"
#include "window/breq_instance_widget.h"
#include "window/breq_jtag_widget.h"

#include <mivq_icons.h>
#include <mvr_tx_instance.h>
#include <mvr_tx_trigger.h>
#include <QSignalBlocker>
#include <QTabWidget>
#include <QVBoxLayout>

namespace {

enum SPLITTER { SPLITTER_LAYOUT = 1, SPLITTER_TOP };

constexpr char ACTIVE_TAB[] = "active tab";
constexpr QColor POWER_UP_COLOR(153, 204, 255);

} // namespace

BREQ_LAYOUT_WIDGET::BREQ_LAYOUT_WIDGET(BREQ_FRAME_WND* frame)
    : BREQ_SPLITTER(new BREQ_SPLITTER_SIZES, SPLITTER_LAYOUT, Qt::Vertical, frame)
    , m_frame(frame)
    , m_manager(frame->get_tx_manager())
    , m_view(std::make_unique<BREQ_VIEW>(nullptr, m_manager, frame))
    , m_canvas(std::make_unique<BREQ_OBJECT_WIDGET>(nullptr, m_manager, frame->get_locate_menu()))
    , m_instance_tabs(new QTabWidget) {
    get_splitter_sizes()->setParent(this);
    connect(get_splitter_sizes(), &BREQ_SPLITTER_SIZES::changed, this, &BREQ_LAYOUT_WIDGET::store_sizes);
    connect(m_manager, &BREQ_TX_MANAGER::updated, m_view.get(), &BREQ_VIEW::on_update, Qt::QueuedConnection);
    connect(m_manager, &BREQ_TX_MANAGER::updated, m_canvas.get(), &BREQ_OBJECT_WIDGET::on_update,
            Qt::QueuedConnection);

    auto* top = new BREQ_SPLITTER(get_splitter_sizes(), SPLITTER_TOP, Qt::Horizontal, this);
    m_instance_widget = new BREQ_INSTANCE_WIDGET(top, m_manager);
    m_jtag_widget = new BREQ_JTAG_WIDGET(top, m_manager);
    top->set_elastic_pane(0);
    top->follow_panes();

    auto* bottom = new QWidget(this);
    auto* bottom_layout = new QVBoxLayout(bottom);
    bottom_layout->setContentsMargins(4, 6, 4, 0);
    bottom_layout->setSpacing(0);
    m_instance_tabs->setTabPosition(QTabWidget::South);
    bottom_layout->addWidget(m_instance_tabs);
    set_elastic_pane(1);

    connect(m_instance_tabs, &QTabWidget::currentChanged, this,
            &BREQ_LAYOUT_WIDGET::on_sel_change_instance_tab);
    connect(m_manager, &BREQ_TX_MANAGER::updated, this, &BREQ_LAYOUT_WIDGET::on_update, Qt::QueuedConnection);
    load_sizes();
    update_instance_tabs();
}

BREQ_LAYOUT_WIDGET::~BREQ_LAYOUT_WIDGET() {
    delete m_instance_tabs; // its panels use the view
}

// --- look-ups ---

BREQ_INSTANCE_PAGE* BREQ_LAYOUT_WIDGET::get_page(int tab) const {
    return static_cast<BREQ_INSTANCE_PAGE*>(m_instance_tabs->widget(tab));
}

BREQ_INSTANCE_PAGE* BREQ_LAYOUT_WIDGET::find_page(int row) const {
    if (row == -1) row = m_manager->get_current_instance_index();
    if (m_manager->is_power_up_row(row)) --row;
    for (int tab = 0; tab < m_instance_tabs->count(); ++tab)
        if (row >= 0 && get_page(tab)->get_row() == row) return get_page(tab);
    return nullptr;
}

QTabWidget* BREQ_LAYOUT_WIDGET::get_data_setup_tab_widget(int row) const {
    const BREQ_INSTANCE_PAGE* page = find_page(row);
    return page ? page->get_tabs() : nullptr;
}

BREQ_WINDOW::TAB BREQ_LAYOUT_WIDGET::get_shown_tab(int row) const {
    const BREQ_INSTANCE_PAGE* page = find_page(row);
    return page ? page->get_shown_tab() : BREQ_WINDOW::TAB();
}

BREQ_HIERARCHY_WIDGET* BREQ_LAYOUT_WIDGET::get_hierarchy_widget() const {
    const BREQ_INSTANCE_PAGE* page = find_page(-1);
    return page ? page->get_hierarchy_widget() : nullptr;
}

// --- tabs ---

void BREQ_LAYOUT_WIDGET::update_instance_tabs() {
    const QSignalBlocker blocker(m_instance_tabs);
    const auto remove = [this](int tab) {
        QWidget* page = get_page(tab);
        m_instance_tabs->removeTab(tab);
        page->deleteLater();
    };
    for (int tab = m_instance_tabs->count() - 1; tab >= 0; --tab)
        if (get_page(tab)->get_row() < 0) remove(tab);
    int tab = 0;
    for (int row = 0; row < m_manager->get_num_instances(); ++row) {
        if (m_manager->is_power_up_row(row)) continue;
        if (tab == m_instance_tabs->count() || get_page(tab)->get_row() != row) {
            auto* page = new BREQ_INSTANCE_PAGE(this, row);
            connect(page->get_tabs(), &QTabWidget::currentChanged, this,
                    &BREQ_LAYOUT_WIDGET::on_sel_change_data_setup_tab);
            m_instance_tabs->insertTab(tab, page, QString());
        } else {
            get_page(tab)->update_tabs();
        }
        m_instance_tabs->setTabText(
            tab, QString::fromUtf8(m_manager->get_instance_name_at(row)).replace('&', "&&"));
        ++tab;
    }
    while (m_instance_tabs->count() > tab)
        remove(tab);
    show_current_instance();
}

void BREQ_LAYOUT_WIDGET::show_current_instance() {
    const QSignalBlocker blocker(m_instance_tabs);
    BREQ_INSTANCE_PAGE* current = find_page(-1);
    if (current) m_instance_tabs->setCurrentWidget(current);
    for (int tab = 0; tab < m_instance_tabs->count(); ++tab) {
        BREQ_INSTANCE_PAGE* page = get_page(tab);
        m_instance_tabs->setTabIcon(
            tab, mivq_get_icon(page == current ? MIVQ_ICON_INSTANCE_CURRENT : MIVQ_ICON_INSTANCE));
        QPalette colors;
        if (page == current && m_manager->is_power_up_row(-1))
            colors.setColor(QPalette::Window, POWER_UP_COLOR);
        page->setPalette(colors);
    }
}

void BREQ_LAYOUT_WIDGET::show_active_tab() {
    QTabWidget* tabs = get_data_setup_tab_widget(-1);
    if (!tabs) return;
    int tab = m_manager->get_int_state(-1, ACTIVE_TAB, BREQ_WINDOW::TAB_SETUP);
    if (tab < 0 || tab >= tabs->count()) {
        tab = BREQ_WINDOW::TAB_SETUP;
        m_manager->set_int_state(-1, ACTIVE_TAB, tab);
    }
    if (tab == tabs->currentIndex()) return;
    {
        const QSignalBlocker blocker(tabs);
        tabs->setCurrentIndex(tab);
    }
    announce_tab();
}

void BREQ_LAYOUT_WIDGET::on_sel_change_instance_tab(int tab) {
    if (tab >= 0 && get_page(tab)->get_row() >= 0) {
        m_manager->set_instance(get_page(tab)->get_row());
        show_current_instance();
    }
    m_manager->update_all_views(nullptr, BREQ_HINT_REFRESH | BREQ_HINT_SWITCHED | BREQ_HINT_TRIGGER |
                                             BREQ_HINT_HIERARCHY | BREQ_HINT_CONFIG | BREQ_HINT_INSTANCES);
}

void BREQ_LAYOUT_WIDGET::on_sel_change_data_setup_tab() {
    QTabWidget* tabs = get_data_setup_tab_widget(-1);
    if (!tabs || tabs != sender()) return;
    if (!m_manager->is_data_mode() && m_manager->is_instance_acquiring(-1))
        m_tab_changed_while_running = true;
    m_manager->set_int_state(-1, ACTIVE_TAB, tabs->currentIndex());
    announce_tab();
}

void BREQ_LAYOUT_WIDGET::announce_tab() {
    const auto announce = [this](unsigned hint) {
        m_manager->update_all_views(nullptr, static_cast<int>(BREQ_HINT_REFRESH | hint));
    };
    if (m_manager->is_advanced_mode()) announce(BREQ_HINT_CANVAS);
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
        update_instance_tabs();
        show_active_tab();
        m_canvas->on_update(nullptr, BREQ_HINT_CANVAS);
    }
}

void BREQ_LAYOUT_WIDGET::show_captured_data(bool) {}

// --- the stored layout ---

void BREQ_LAYOUT_WIDGET::load_sizes() {}
void BREQ_LAYOUT_WIDGET::store_sizes(int) {}
void BREQ_LAYOUT_WIDGET::save_layout_to_session() {}
void BREQ_LAYOUT_WIDGET::restore_layout_from_session() {}
