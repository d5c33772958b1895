#include "mivq_msg_widget.h"

#include "mivq_msg_tab.h"
#include "mivq_tree_filter_model.h"

#include <QTabWidget>
#include <QVBoxLayout>

namespace {

MIVQ_TREE_FILTER_MODEL* tab_models[MIVQ_MSG_WIDGET::TAB_COUNT] = {};
QList<MIVQ_MSG_WIDGET*> widgets;

} // namespace

MIVQ_MSG_WIDGET::MIVQ_MSG_WIDGET(QWidget* parent)
    : QWidget(parent)
    , m_tabs(new QTabWidget(this)) {
    auto* layout = new QVBoxLayout(this);
    layout->setContentsMargins(0, 0, 0, 0);
    layout->addWidget(m_tabs);
    m_tabs->setTabPosition(QTabWidget::South);
    for (int tab = 0; tab < TAB_COUNT; ++tab) {
        m_pages[tab] = new MIVQ_MSG_TAB(this);
        m_pages[tab]->set_model(tab_models[tab]);
        m_tabs->addTab(m_pages[tab], QString());
        m_tabs->setTabVisible(tab, tab_models[tab]);
        connect(m_pages[tab], &MIVQ_MSG_TAB::row_count_changed, this, [this, tab] { update_tab_title(tab); });
        update_tab_title(tab);
    }
    connect(m_tabs, &QTabWidget::currentChanged, this, [this](int tab) { update_tab_title(tab); });
    if (!m_pages[SYSTEM_TAB]->get_row_count() && m_pages[PROCESSING_TAB]->get_row_count())
        set_active_tab(PROCESSING_TAB);
    widgets.append(this);
}

MIVQ_MSG_WIDGET::~MIVQ_MSG_WIDGET() {
    widgets.removeAll(this);
}

void MIVQ_MSG_WIDGET::set_tab_model(int tab, MIVQ_TREE_FILTER_MODEL* model) {
    if (tab < 0 || tab >= TAB_COUNT) return;
    tab_models[tab] = model;
    for (MIVQ_MSG_WIDGET* widget : std::as_const(widgets)) {
        widget->m_pages[tab]->set_model(model);
        widget->m_tabs->setTabVisible(tab, model);
        widget->update_tab_title(tab);
    }
}

void MIVQ_MSG_WIDGET::mark_new_messages() {
    for (MIVQ_MSG_WIDGET* widget : std::as_const(widgets))
        for (int tab = 0; tab < TAB_COUNT; ++tab)
            widget->update_tab_title(tab);
}

void MIVQ_MSG_WIDGET::update_tab_title(int tab) {
    if (tab < 0 || tab >= TAB_COUNT) return;
    MIVQ_MSG_TAB* page = m_pages[tab];
    if (tab == m_tabs->currentIndex()) page->set_seen();
    QString title = tab == SYSTEM_TAB ? tr("System") : tr("Processing");
    if (const int rows = page->get_row_count()) title += QStringLiteral(" (%1)").arg(rows);
    if (page->has_new_messages()) title += QStringLiteral(" *");
    m_tabs->setTabText(tab, title);
}

void MIVQ_MSG_WIDGET::set_active_tab(int tab) {
    if (tab < 0 || tab >= TAB_COUNT || tab == m_tabs->currentIndex() || !m_pages[tab]->get_model()) return;
    const bool had_focus = m_tabs->currentWidget()->isAncestorOf(window()->focusWidget());
    m_tabs->setCurrentIndex(tab);
    if (had_focus) m_pages[tab]->focus_messages(); // the next key is not for its filter
}

void MIVQ_MSG_WIDGET::set_active_sub_tab(int sub_tab) {
    m_pages[m_tabs->currentIndex()]->set_type_filter(sub_tab);
}
