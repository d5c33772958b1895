/*
 * Keeps one condition on the canvas and turns scale and scrolling into places of boxes. An update
 * leads to show_condition(), which lets go of the old condition before it takes the new one,
 * becomes its view and adds boxes that it lacks. There is no scroll offset: the boxes' own
 * positions are the state. update_scroll_bars() derives the bars from them without a signal, and a
 * bar that moves shifts the boxes through on_scroll(). So the bars must be up to date before a
 * value is set relative to the old one.
 */
#include "advanced/breq_object_widget.h"

#include "advanced/breq_object_edits.h"
#include "advanced/breq_rename_edit.h"
#include "condition/breq_incremental_condition.h"
#include "condition/breq_object.h"
#include "condition/breq_trigger_object.h"
#include "controller/breq_tx_manager.h"
#include "dialog/breq_object_properties_dlg.h"

#include <algorithm>
#include <mivq_locate_menu.h>
#include <QApplication>
#include <QContextMenuEvent>
#include <QGridLayout>
#include <QMenu>
#include <QScrollBar>
#include <QSignalBlocker>

namespace {

constexpr char ZOOM_LEVEL[] = "advanced trigger zoom level"; // of the instance, in the session

// How much of the boxes stays in sight, however far they are scrolled.
constexpr QPoint MARGIN(99, 19);

} // namespace

BREQ_OBJECT_WIDGET::BREQ_OBJECT_WIDGET(QWidget* parent, BREQ_TX_MANAGER* manager,
                                       MIVQ_LOCATE_MENU* locate_menu)
    : QWidget(parent)
    , m_manager(manager)
    , m_vscroll(new QScrollBar(Qt::Vertical))
    , m_hscroll(new QScrollBar(Qt::Horizontal))
    , m_context_menu(new QMenu(this)) {
    setFocusPolicy(Qt::StrongFocus);
    setMouseTracking(true);
    setAcceptDrops(true);
    for (QScrollBar* bar : {m_vscroll, m_hscroll}) {
        bar->setCursor(Qt::ArrowCursor); // whatever the canvas shows
        connect(bar, &QScrollBar::valueChanged, this, &BREQ_OBJECT_WIDGET::on_scroll);
    }
    auto* corner = new QWidget;
    corner->setAutoFillBackground(true);
    auto* layout = new QGridLayout(this);
    layout->setContentsMargins(0, 25, 0, 0); // below the title
    layout->setSpacing(0);
    // The stretched cell at 0, 0 stays empty: there the canvas paints itself, and the bars keep to
    // the right and bottom edges.
    layout->setRowStretch(0, 1);
    layout->setColumnStretch(0, 1);
    layout->addWidget(m_hscroll, 1, 0);
    layout->addWidget(m_vscroll, 0, 1);
    layout->addWidget(corner, 1, 1);
    make_actions(locate_menu);
}

BREQ_OBJECT_WIDGET::~BREQ_OBJECT_WIDGET() {
    forget_condition();
}

// ---- The shown condition

void BREQ_OBJECT_WIDGET::on_update(QObject*, int hint) {
    if (breq_has_hint(hint, BREQ_HINT_CANVAS)) {
        const bool shall_forget = breq_has_hint(hint, BREQ_HINT_REBUILD);
        // Null makes show_condition() only forget; a later update with the canvas hint alone shows
        // a condition again.
        show_condition(shall_forget ? nullptr : m_manager->get_shown_condition());
        update_scroll_bars();
    }
    // The controller has set some actions for its own history, and names may have become invalid.
    update_actions();
    update();
}

// The same condition keeps its zoom and a running gesture. For another one the zoom is read back,
// clamped to 1 to 40: a stored 0 would map all points to 0, 0 in to_canvas().
void BREQ_OBJECT_WIDGET::show_condition(BREQ_TRIGGER_OBJECT* condition) {
    if (condition != m_condition) {
        forget_condition();
        if (condition)
            m_zoom = std::clamp(m_manager->get_int_state(-1, ZOOM_LEVEL, NORMAL_ZOOM), 1, MAXIMUM_ZOOM);
    }
    if (!condition) return;
    m_condition = condition;
    condition->get_objects()->set_view(this);
    create_missing_objects();
    if (condition->begin_history()) center_objects();
}

// Also runs without a condition, so only the first block may touch it. That block tests m_gesture,
// which is therefore reset later. Deleting a null editor does nothing, and the QPointer clears
// itself.
void BREQ_OBJECT_WIDGET::forget_condition() {
    if (m_condition) {
        if (m_gesture || m_is_adding) m_condition->get_history()->restore(); // it will not be finished
        m_condition->get_objects()->set_view(nullptr);
    }
    m_condition = nullptr;
    m_gesture.reset();
    m_error = {};
    m_renamed_object = nullptr;
    delete m_rename_edit;
    if (m_properties_dlg) m_properties_dlg->reject();
}

// Makes sure of the result box. The box of the incremental condition is added only at levels from
// 0 up, when that condition has nodes and no such box exists yet. With the result at 500, 300 it
// stands at 300, 160.
void BREQ_OBJECT_WIDGET::create_missing_objects() {
    BREQ_OBJECT_ARRAY* objects = m_condition->get_objects();
    BREQ_OBJECT* result = objects->find_object_of_type(BREQ_OTYPE_RESULT);
    if (!result) {
        result = objects->create();
        result->set_type(BREQ_OTYPE_RESULT);
        center_objects();
    }
    const int level = get_level();
    MVR_TX_TRIGGER* trigger = m_manager->get_trigger_object();
    if (level < 0 || !trigger || objects->find_object_of_type(BREQ_OTYPE_INCREMENTAL_CONDITION) ||
        breq_get_incremental_condition(trigger, level, false).nodes.isEmpty())
        return;
    // The user links it where it is to take part.
    objects->create(result->get_position() - QPoint(200, 140))->set_type(BREQ_OTYPE_INCREMENTAL_CONDITION);
    objects->assign_default_object_names();
}

int BREQ_OBJECT_WIDGET::get_level() const {
    int level = 0;
    m_manager->is_advanced_mode(&level);
    return level;
}

bool BREQ_OBJECT_WIDGET::is_powerup_trigger() const {
    return m_manager->is_power_up_row(-1);
}

void BREQ_OBJECT_WIDGET::reveal_object(BREQ_OBJECT* object) {
    if (object->is_hidden()) {
        object->expand_ancestors();
        m_condition->get_objects()->arrange(); // it has the place of earlier times
    }
    breq_select_only(m_condition->get_objects(), object);
    // The bars must match the boxes before the distance is added. A higher value moves boxes left
    // or up: with the box's centre at 500 and the canvas's at 300, 200 more bring it to the
    // middle, unless the range ends earlier.
    update_scroll_bars();
    const QPoint distance = object->get_rect().center() - to_canvas(rect()).center();
    m_hscroll->setValue(m_hscroll->value() + distance.x());
    m_vscroll->setValue(m_vscroll->value() + distance.y());
    update_actions();
    update();
}

void BREQ_OBJECT_WIDGET::object_gone(BREQ_OBJECT* object) {
    m_gesture.reset(); // the wire may be that of the box
    if (m_error.object == object) m_error = {};
    if (m_renamed_object != object) return;
    m_renamed_object = nullptr;
    delete m_rename_edit;
}

void BREQ_OBJECT_WIDGET::object_array_gone(BREQ_OBJECT_ARRAY*) {
    // Cleared first, so that forget_condition() neither restores the history nor resets the view
    // of an array that is going.
    m_condition = nullptr;
    forget_condition();
    // What took it away may have put another one in its place.
    QMetaObject::invokeMethod(
        this, [this] { on_update(nullptr, BREQ_HINT_CANVAS); }, Qt::QueuedConnection);
}

// ---- Units

QPoint BREQ_OBJECT_WIDGET::to_canvas(QPoint point) const {
    // A widget distance of 100 is 200 units at step 20 and 10 at step 1, so larger steps show
    // more. The division cuts towards zero.
    return {point.x() * m_zoom / 10, point.y() * m_zoom / 10};
}

QRect BREQ_OBJECT_WIDGET::to_canvas(const QRect& rect) const {
    return {to_canvas(rect.topLeft()), to_canvas(rect.bottomRight())};
}

QPoint BREQ_OBJECT_WIDGET::get_mouse_point() const {
    return to_canvas(mapFromGlobal(QCursor::pos()));
}

void BREQ_OBJECT_WIDGET::set_zoom(int step) {
    step = std::clamp(step, 1, MAXIMUM_ZOOM);
    if (step == m_zoom) return;
    // The places are taken as shares of the range before it changes: 450 of 900 is 0.5 and becomes
    // 600 of 1200. Without a range, 0.5 stands for the middle.
    const auto get_place = [](const QScrollBar* bar) {
        return bar->maximum() > 0 ? static_cast<double>(bar->value()) / bar->maximum() : 0.5;
    };
    const double column = get_place(m_hscroll);
    const double row = get_place(m_vscroll);
    m_zoom = step;
    update_scroll_bars();
    m_hscroll->setValue(static_cast<int>(column * m_hscroll->maximum()));
    m_vscroll->setValue(static_cast<int>(row * m_vscroll->maximum()));
    m_manager->set_int_state(-1, ZOOM_LEVEL, step);
    update_actions();
    update();
}

// ---- Scrolling, which moves the boxes

QRect BREQ_OBJECT_WIDGET::get_client_rect() const {
    return to_canvas(rect().adjusted(0, 22, -m_vscroll->sizeHint().width(), -m_hscroll->sizeHint().height()));
}

QRect BREQ_OBJECT_WIDGET::get_objects_rect() const {
    QRect rect;
    if (m_condition)
        for (const BREQ_OBJECT* object : m_condition->get_objects()->get_objects())
            if (!object->is_hidden()) rect |= object->get_rect();
    return rect;
}

void BREQ_OBJECT_WIDGET::update_scroll_bars() {
    const QRect client = get_client_rect();
    const QRect objects = get_objects_rect();
    const auto set = [](QScrollBar* bar, int room, int size, int margin, int value) {
        // The boxes are in place already; a signal would run on_scroll(), which reads both bars
        // while the second still has its old value.
        const QSignalBlocker blocker(bar);
        // With 800 units of room, 300 of boxes and a margin of 99 the range is 0 to 900. At 0 the
        // boxes' left edge is 99 left of the canvas's right edge; at 900 their right edge is 99
        // right of its left edge.
        bar->setRange(0, std::max(0, room + size - 2 * (margin + 1)));
        bar->setPageStep(room);
        bar->setValue(value);
    };
    const QPoint value = client.bottomRight() - objects.topLeft() - MARGIN;
    set(m_hscroll, client.width(), objects.width(), MARGIN.x(), value.x());
    set(m_vscroll, client.height(), objects.height(), MARGIN.y(), value.y());
}

void BREQ_OBJECT_WIDGET::on_scroll() {
    if (!m_condition) return;
    if (m_rename_edit && m_rename_edit->hasFocus()) setFocus(); // it would stay behind
    // The inverse of the value in update_scroll_bars(). Hidden boxes count neither in the
    // rectangle nor in the move, while m_drag_rest has to follow so that a drag still finds its
    // boxes under the pointer.
    const QPoint place =
        get_client_rect().bottomRight() - MARGIN - QPoint(m_hscroll->value(), m_vscroll->value());
    const QPoint distance = place - get_objects_rect().topLeft();
    for (const BREQ_OBJECT_ARRAY* objects : {m_condition->get_objects(), &m_drag_rest})
        for (BREQ_OBJECT* object : objects->get_objects())
            if (!object->is_hidden()) object->set_position(object->get_position() + distance);
    if (m_gesture) m_gesture->scroll(distance);
    update();
}

void BREQ_OBJECT_WIDGET::center_objects() {
    update_scroll_bars();
    m_hscroll->setValue(m_hscroll->maximum() / 2);
    m_vscroll->setValue(m_vscroll->maximum() / 2);
}

void BREQ_OBJECT_WIDGET::resizeEvent(QResizeEvent*) {
    // The canvas of a new condition gets its size after the result.
    if (m_condition && m_condition->get_objects()->get_count() == 1) {
        center_objects();
        m_condition->get_history()->amend();
    } else {
        // This moves no box: only the ranges and values follow the new size.
        update_scroll_bars();
    }
}
