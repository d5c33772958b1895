/*
 * Sets up the widget of the node list and hands its painting and layout on to other methods. The
 * scroll bars are made in any case; boxes, buttons, actions, drops and the project listener come
 * only with a host. Scrolling ends an open edit, saves the positions and repaints, and sideways it
 * also moves the trigger boxes and transition buttons. Messages about the project all lead to
 * refresh_project_state().
 */
#include "view/breq_view.h"

#include "controller/breq_held_instance.h"
#include "controller/breq_tx_manager.h"
#include "view/breq_edit.h"
#include "view/breq_view_host.h"

#include <mivq_icons.h>
#include <QComboBox>
#include <QDrag>
#include <QGridLayout>
#include <QPainter>
#include <QRubberBand>
#include <QScrollBar>
#include <zyl_ntfq.h>

namespace {

// Its unit is a pixel or a sample. The wheel moves by a part of what is in view.
class SIDEWAYS_BAR : public QScrollBar {
public:
    using QScrollBar::QScrollBar;

protected:
    // QScrollBar takes the wheel's distance from the single step, so that is raised for this one
    // event: with 800 pixels in view it is 20. Afterwards it is 1 again, so that the arrows still
    // move by one pixel or sample.
    void wheelEvent(QWheelEvent* event) override {
        setSingleStep(std::max(pageStep() / 40, 1));
        QScrollBar::wheelEvent(event);
        setSingleStep(1);
    }
};

} // namespace

// Hears that a project was opened or closed, or that its settings changed.
class BREQ_VIEW::PROJECT_LISTENER : public NTFQ_NOTIFY_TARGET {
public:
    explicit PROJECT_LISTENER(BREQ_VIEW* view)
        : m_view(view) {}

    const NTFQ_MESSAGE_MAP* get_message_map() const override {
        // The table below is static and shared by all listeners, so the function captures nothing
        // and finds its view through the target. It returns the incoming result unchanged.
        constexpr auto refresh = [](NTFQ_NOTIFY_TARGET* target, std::uint64_t, bool ok) {
            static_cast<PROJECT_LISTENER*>(target)->m_view->refresh_project_state();
            return ok;
        };
        // The map gets no length, only the pointer, so the empty entry has to stay last.
        static const NTFQ_MESSAGE_ENTRY entries[] = {
            {ntfq_get_message(NTFQ_MSG_POST_NOTIFY_PROJECT_OPEN), refresh},
            {ntfq_get_message(NTFQ_MSG_POST_NOTIFY_PROJECT_CLOSE), refresh},
            {ntfq_get_message(NTFQ_MSG_ZEB_ASSIGNMENTS_CHANGED), refresh},
            {},
        };
        static const NTFQ_MESSAGE_MAP map{nullptr, entries};
        return &map;
    }

private:
    BREQ_VIEW* m_view;
};

BREQ_VIEW::BREQ_VIEW(QWidget* parent, BREQ_TX_MANAGER* manager, BREQ_VIEW_HOST* host)
    : QWidget(parent)
    , m_manager(manager)
    , m_host(host)
    , m_vscroll(new QScrollBar(Qt::Vertical))
    , m_hscroll(new SIDEWAYS_BAR(Qt::Horizontal))
    , m_column_widths(get_default_widths())
    , m_zoom_band(new QRubberBand(QRubberBand::Rectangle, this)) {
    // Without this, moves of the mouse arrive only while a button is held down.
    setMouseTracking(true);
    for (QScrollBar* bar : {m_vscroll, m_hscroll}) {
        bar->setCursor(Qt::ArrowCursor);
        connect(bar, &QScrollBar::valueChanged, this, [this] {
            if (m_edit) setFocus(); // ends the edit
            save_positions();
            update();
        });
    }
    // Runs after the handler above, as Qt calls slots in the order of their connection. The
    // transition buttons exist only with a host, hence the test.
    connect(m_hscroll, &QScrollBar::valueChanged, this, [this] {
        update_advanced_trigger_combo_positions();
        if (m_host) place_transition_buttons(make_grid());
    });
    // Fills the square between the ends of the two bars with the background, so that nothing
    // painted below shows there.
    auto* corner = new QWidget;
    corner->setAutoFillBackground(true);
    // The layout makes this widget the parent of the bars and the corner, which were created
    // without one, so they are deleted with it.
    auto* layout = new QGridLayout(this);
    layout->setSpacing(0);
    // All spare room goes to the empty cell at the top left, which keeps the bars at the right and
    // bottom edges.
    layout->setRowStretch(0, 1);
    layout->setColumnStretch(0, 1);
    layout->addWidget(m_hscroll, 1, 0);
    layout->addWidget(m_vscroll, 0, 1);
    layout->addWidget(corner, 1, 1);
    m_vscroll->hide();
    m_hscroll->hide();
    if (!m_host) return;

    setAcceptDrops(true);
    setFocusPolicy(Qt::StrongFocus);
    setAccessibleName("Node list");
    make_boxes();
    make_actions();
    // The listener leads to refresh_project_state(), so it is made after the boxes and actions.
    // The call that follows takes in the present state, since messages only tell of later changes.
    m_project_listener = std::make_unique<PROJECT_LISTENER>(this);
    refresh_project_state();
}

BREQ_VIEW::~BREQ_VIEW() {
    if (m_is_dragging_nodes) QDrag::cancel(); // or its event loop runs on
}

void BREQ_VIEW::make_boxes() {
    m_lock_mode_combo = new QComboBox(this);
    m_lock_mode_combo->setSizeAdjustPolicy(QComboBox::AdjustToContents);
    m_lock_mode_combo->setAccessibleName("Lock mode");
    m_lock_mode_combo->hide();
    // The signal also comes when the program changes the current text. Code that fills the box has
    // to block signals if that isn't meant to set the mode.
    connect(m_lock_mode_combo, &QComboBox::currentTextChanged, m_manager,
            qOverload<QString>(&BREQ_TX_MANAGER::set_lock_mode));
    for (std::size_t i = 0; i < m_level_type_combos.size(); ++i) {
        QComboBox* combo = m_level_type_combos[i] = new QComboBox(this);
        combo->hide();
        combo->addItems({"Basic AND", "Basic OR", "Advanced"}); // in the order of MVR_DATA_TRIGGER_LEVEL_TYPE
        // All these boxes share one slot, so each carries its level's number.
        combo->setProperty("trigger level", static_cast<int>(i));
        constexpr const char* STORAGE_LEVELS[] = {"Storage qualifier", "Start", "Stop"};
        // The first three boxes are for storage; the box with index 3 is "Trigger condition 1".
        combo->setAccessibleName(i < 3 ? QString(STORAGE_LEVELS[i])
                                       : QString("Trigger condition %1").arg(i - 2));
        // Connected after the items are in, because adding the first item changes the current text
        // and would already call the slot.
        connect(combo, &QComboBox::currentTextChanged, this,
                &BREQ_VIEW::on_sel_change_advanced_trigger_combo);
    }
    // Both buttons start hidden, like the boxes, and have this widget as parent, which deletes
    // them.
    const auto make_button = [this](MIVQ_ICON_ENUM icon, const char* name, void (BREQ_VIEW::*slot)()) {
        auto* button = new QToolButton(this);
        button->setAccessibleName(name);
        button->hide();
        button->setIcon(mivq_get_icon(icon));
        button->setFixedSize(22, 22);
        connect(button, &QToolButton::clicked, this, slot);
        return button;
    };
    m_prev_transition_button =
        make_button(MIVQ_ICON_TRANSITION_PREVIOUS, "Previous transition", &BREQ_VIEW::on_previous_transition);
    m_next_transition_button =
        make_button(MIVQ_ICON_TRANSITION_NEXT, "Next transition", &BREQ_VIEW::on_next_transition);
}

void BREQ_VIEW::paintEvent(QPaintEvent*) {
    QPainter painter(this);
    // Passes the whole area, whichever part is to be repainted; Qt clips the painter to that part.
    paint_frame(&painter, rect());
}

void BREQ_VIEW::resizeEvent(QResizeEvent*) {
    lay_out();
}
