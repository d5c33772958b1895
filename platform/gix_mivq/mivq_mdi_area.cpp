/*
 * Shows sub-windows as tabs or as free windows, as the user's setting says, and corrects the tabs
 * that QMdiArea makes. set_tabs() runs at construction and can be called again after the setting
 * has changed. Tooltips and tab texts both rely on tab i belonging to the i-th sub-window in
 * creation order.
 */
#include "mivq_mdi_area.h"

#include <gix_cfgq.h>
#include <QEvent>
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
    // Has to be found out before setViewMode() changes the mode.
    const bool leaves_tabs = !tabs && viewMode() == QMdiArea::TabbedView;
    setViewMode(tabs ? QMdiArea::TabbedView : QMdiArea::SubWindowView);
    if (leaves_tabs) spread_windows();
    // The tab bar exists in the tabbed view only and is made anew with it, so this is set after
    // each change.
    if (auto* bar = findChild<QTabBar*>(QString(), Qt::FindDirectChildrenOnly)) bar->setExpanding(false);
    update_tab_tooltips();
}

// Windows that were opened as tabs have no size of their own yet.
void MIVQ_MDI_AREA::spread_windows() {
    constexpr int STEP = 24;
    // A viewport of 800 x 600 gives windows of 600 x 450. The seventh starts at 144, 144; at 168
    // the next would pass the lower edge, so it starts at the corner again.
    const QSize size = viewport()->size() * 3 / 4;
    QPoint position;
    for (QMdiSubWindow* window : subWindowList(QMdiArea::CreationOrder)) {
        window->setGeometry(QRect(position, size));
        position += QPoint(STEP, STEP);
        if (!viewport()->rect().contains(QRect(position, size))) position = {};
    }
}

void MIVQ_MDI_AREA::update_tab_tooltips() {
    auto* tabs = findChild<QTabBar*>(QString(), Qt::FindDirectChildrenOnly);
    if (!tabs) return;
    // The area keeps its tabs in the order in which the sub-windows were made.
    const QList<QMdiSubWindow*> windows = subWindowList(QMdiArea::CreationOrder);
    // "[*]" is Qt's placeholder for the mark of a modified window.
    for (int i = 0; i < tabs->count() && i < windows.size(); ++i)
        tabs->setTabToolTip(i, windows[i]->windowTitle().remove(QStringLiteral("[*]")));
}

bool MIVQ_MDI_AREA::eventFilter(QObject* object, QEvent* event) {
    // The base class comes first, as it writes the tab text that is replaced below.
    const bool handled = QMdiArea::eventFilter(object, event);
    const QEvent::Type type = event->type();
    if (type != QEvent::Show && type != QEvent::WindowTitleChange && type != QEvent::ModifiedChange)
        return handled;
    // The area puts titles on the tabs as they stand, where an "&" means an accelerator.
    const auto* window = qobject_cast<QMdiSubWindow*>(object);
    auto* tabs = findChild<QTabBar*>(QString(), Qt::FindDirectChildrenOnly);
    if (window && tabs && window->windowTitle().contains('&')) {
        const qsizetype index = subWindowList(QMdiArea::CreationOrder).indexOf(window);
        tabs->setTabText(
            index,
            window->windowTitle().replace("[*]", window->isWindowModified() ? "*" : "").replace('&', "&&"));
    }
    return handled;
}
