#include "widget/breq_splitter.h"

#include <algorithm>
#include <QEvent>

QList<int> BREQ_SPLITTER_SIZES::get(int group) const {
    const auto sizes = m_sizes.find(group);
    return sizes == m_sizes.end() ? QList<int>() : sizes->second;
}

void BREQ_SPLITTER_SIZES::set(int group, const QList<int>& sizes) {
    if (get(group) == sizes) return;
    m_sizes[group] = sizes;
    emit changed(group);
}

BREQ_SPLITTER::BREQ_SPLITTER(BREQ_SPLITTER_SIZES* sizes, int group, Qt::Orientation orientation,
                             QWidget* parent)
    : QSplitter(orientation, parent)
    , m_sizes(sizes)
    , m_group(group) {
    setChildrenCollapsible(false); // panels go and come by their menu entries
    connect(this, &QSplitter::splitterMoved, this, &BREQ_SPLITTER::store_sizes);
    connect(sizes, &BREQ_SPLITTER_SIZES::changed, this, [this](int changed) {
        if (changed == m_group) apply_sizes();
    });
}

void BREQ_SPLITTER::set_elastic_pane(int index) {
    m_elastic_pane = index;
    setStretchFactor(index, 1);
    apply_sizes();
}

void BREQ_SPLITTER::store_sizes() {
    QList<int> given = sizes();
    given[m_elastic_pane] = -1;
    m_sizes->set(m_group, given);
}

void BREQ_SPLITTER::apply_sizes() {
    QList<int> given = m_sizes->get(m_group);
    if (given.size() != count()) return;
    const auto get_length = [this](const QSize& size) {
        return orientation() == Qt::Horizontal ? size.width() : size.height();
    };
    // Sizes may come from a larger window: the elastic pane keeps the least that it needs.
    const QWidget* elastic = widget(m_elastic_pane);
    const int least = get_length(elastic->minimumSizeHint().expandedTo(elastic->minimumSize()));
    int room = get_length(contentsRect().size()) - handleWidth() * (count() - 1) - std::max(least, 1);
    for (int i = 0; i < count(); ++i) {
        if (i == m_elastic_pane) continue;
        given[i] = std::clamp(given[i], 1, std::max(room, 1));
        room -= given[i];
    }
    given[m_elastic_pane] = std::max(room, 0) + std::max(least, 1);
    setSizes(given);
}

void BREQ_SPLITTER::resizeEvent(QResizeEvent* event) {
    QSplitter::resizeEvent(event);
    apply_sizes(); // a pane that had no room gets its size back, and a page that was never shown its first
                   // one
}

void BREQ_SPLITTER::follow_panes() {
    for (int i = 0; i < count(); ++i)
        widget(i)->installEventFilter(this);
    show_if_used();
}

bool BREQ_SPLITTER::eventFilter(QObject* object, QEvent* event) {
    if (event->type() == QEvent::ShowToParent || event->type() == QEvent::HideToParent) show_if_used();
    return QSplitter::eventFilter(object, event);
}

void BREQ_SPLITTER::show_if_used() {
    // Panes that were never shown count as hidden, too, unless one asks who hid them.
    const auto is_hidden = [](const QWidget* widget) {
        return widget->isHidden() && widget->testAttribute(Qt::WA_WState_ExplicitShowHide);
    };
    bool is_used = false;
    for (int i = 0; i < count(); ++i)
        is_used = is_used || !is_hidden(widget(i));
    if (is_used == is_hidden(this)) setVisible(is_used);
}
