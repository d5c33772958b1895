/*
 * Shows the states of one instance's flow program and lets the user choose their number. The
 * constructor builds the panel and fills it once through on_update; later updates of the manager
 * reach the same slot through the event loop. There the names and texts of the states are read
 * anew, turned into nodes and handed to the list, with the current one marked. A choice in the
 * combo box goes straight to the manager.
 */
#include "advanced/breq_diagram_widget.h"

#include "advanced/breq_state_list_widget.h"
#include "widget/breq_int_combo_box.h"
#include "widget/breq_line_widget.h"

#include <QGridLayout>
#include <QLabel>
#include <QLineEdit>

namespace {

constexpr int MAXIMUM_STATE_COUNT = 20; // that can be chosen; a text may have more

} // namespace

BREQ_DIAGRAM_WIDGET::BREQ_DIAGRAM_WIDGET(QWidget* parent, int row, BREQ_TX_MANAGER* manager)
    : BREQ_PANEL("State Diagram:", nullptr, parent)
    , m_manager(manager)
    , m_instance(manager, row)
    , m_state_count_combo(new BREQ_INT_COMBO_BOX(1, MAXIMUM_STATE_COUNT))
    , m_current_state_edit(new QLineEdit)
    , m_state_list(new BREQ_STATE_LIST_WIDGET) {
    m_current_state_edit->setReadOnly(true);
    // An empty brush fills nothing, so the read-only field gets no background of its own.
    QPalette colors;
    colors.setBrush(QPalette::Base, QBrush());
    m_current_state_edit->setPalette(colors);
    auto* settings = new QGridLayout;
    settings->setContentsMargins(7, 7, 7, 7);
    settings->setSpacing(6);
    settings->addWidget(new QLabel("Number of states:"), 0, 0);
    settings->addWidget(m_state_count_combo, 0, 1);
    settings->addWidget(new QLabel("Current state:"), 1, 0);
    settings->addWidget(m_current_state_edit, 1, 1);
    settings->setColumnStretch(2, 1);
    get_contents()->addLayout(settings);
    get_contents()->addWidget(new BREQ_LINE_WIDGET(this));
    get_contents()->addWidget(m_state_list, 1);
    // Comes before the connections, so that the count set here does not go to the manager as if
    // the user had chosen it.
    on_update(nullptr, BREQ_HINT_TRIGGER);
    connect(m_state_count_combo, &BREQ_INT_COMBO_BOX::current_count_changed, manager,
            &BREQ_TX_MANAGER::set_state_count);
    connect(manager, &BREQ_TX_MANAGER::updated, this, &BREQ_DIAGRAM_WIDGET::on_update, Qt::QueuedConnection);
}

void BREQ_DIAGRAM_WIDGET::on_update(QObject*, int hint) {
    const int row = m_instance.get_row();
    // The row is asked for at each update, as a queued call may come late; a negative one leaves
    // the display as it was.
    if (!breq_has_hint(hint, BREQ_HINT_TRIGGER) || row < 0) return;
    const int count = m_manager->get_state_count(row);
    QStringList names;
    QStringList texts;
    for (int state = 0; state < count; ++state) {
        names += m_manager->get_state_name(state, row);
        texts += m_manager->get_state_text(state, row);
    }
    std::vector<BREQ_STATE_NODE> states = breq_read_state_diagram(names, texts);
    // A capture may have been made with another program.
    const int current = m_manager->get_state_current_value(row);
    // With 4 states a value of 3 marks the last box and shows "State 4", while 4 or -1 marks none
    // and empties the field.
    const bool is_known = current >= 0 && current < count;
    if (is_known) states[current].is_current = true;
    m_current_state_edit->setText(is_known ? QString("State %1: %2").arg(current + 1).arg(names[current])
                                           : QString());
    m_state_list->set_states(std::move(states));

    const BREQ_GUI_UPDATE update;
    // With 23 states no entry of the combo box fits, so the old choice is cleared first.
    if (count > MAXIMUM_STATE_COUNT) m_state_count_combo->setCurrentIndex(-1);
    m_state_count_combo->set_current_count(count);
    m_state_count_combo->setEnabled(m_manager->get_lock_mode(true) == BREQ_LOCK_NONE &&
                                    !m_manager->is_instance_acquiring(row));
}
