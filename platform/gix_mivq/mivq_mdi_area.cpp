#include "mivq_mdi_area.h"

#include <gix_cfgq.h>
#include <QMdiSubWindow>
#include <QTabBar>

MIVQ_MDI_AREA::MIVQ_MDI_AREA(QWidget* parent)
    : QMdiArea(parent) {
    setHorizontalScrollBarPolicy(Qt::ScrollBarAsNeeded);
    setVerticalScrollBarPolicy(Qt::ScrollBarAsNeeded);
    setTabsClosable(true);
    setDocumentMode(true);
    set_tabs();
}

void MIVQ_MDI_AREA::set_tabs() {
    const bool tabs = CFGQ_REGISTRY_KEY(CFGQ_KEY_GENERAL).value(CFGQ_MIVQ_SHOW_MDI_TABS, true).toBool();
    setViewMode(tabs ? QMdiArea::TabbedView : QMdiArea::SubWindowView);
    if (auto* bar = findChild<QTabBar*>(QString(), Qt::FindDirectChildrenOnly)) bar->setExpanding(false);
    update_tab_tooltips();
}

void MIVQ_MDI_AREA::update_tab_tooltips() {
    auto* tabs = findChild<QTabBar*>(QString(), Qt::FindDirectChildrenOnly);
    if (!tabs) return;
    // The area keeps its tabs in the order in which the sub-windows were made.
    const QList<QMdiSubWindow*> windows = subWindowList(QMdiArea::CreationOrder);
    for (int i = 0; i < tabs->count() && i < windows.size(); ++i)
        tabs->setTabToolTip(i, windows[i]->windowTitle().remove(QStringLiteral("[*]")));
}
