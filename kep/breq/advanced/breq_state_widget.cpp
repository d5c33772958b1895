/*
 * Shows a flow program in one editor, or in one editor per state, and keeps the panes in step with
 * the manager. An update with the trigger hint first fits the number of panes, then refreshes the
 * texts and labels, and last restarts a timer whose end has the program checked and the result
 * shown in the title row. What the user types goes the other way, from an editor's signal to a
 * setter of the manager. The lists of editors and labels run in parallel, and with one editor per
 * state the index is the state.
 */
#include "advanced/breq_state_widget.h"

#include "advanced/breq_state_text_edit.h"
#include "widget/breq_bool_combo_box.h"

#include <QHBoxLayout>
#include <QLabel>
#include <QScrollArea>
#include <QSignalBlocker>

namespace {

// Each update with the trigger hint starts the wait anew, so a run of quick changes ends in a
// single check.
constexpr int CHECK_DELAY = 500; // ms, after the last change

} // namespace

BREQ_STATE_WIDGET::BREQ_STATE_WIDGET(QWidget* parent, int row, BREQ_TX_MANAGER* manager)
    : BREQ_PANEL("State Machine:", nullptr, parent)
    , m_manager(manager)
    , m_instance(manager, row)
    , m_error_label(new QLabel)
    , m_mode_combo(new BREQ_BOOL_COMBO_BOX("One window per state", "All states in one window"))
    , m_scroll_area(new QScrollArea) {
    // Left to itself, the label would take a message that looks like markup for rich text.
    m_error_label->setTextFormat(Qt::PlainText);
    m_error_label->setWordWrap(true);
    QPalette colors;
    colors.setColor(QPalette::WindowText, Qt::red);
    m_error_label->setPalette(colors);
    get_title_row()->addSpacing(6);
    get_title_row()->addWidget(m_error_label, 1);
    m_scroll_area->setFrameShape(QFrame::NoFrame);
    m_scroll_area->setWidgetResizable(true);
    get_contents()->addWidget(m_scroll_area);
    auto* mode_row = new QHBoxLayout;
    mode_row->addWidget(new QLabel("Display mode:"));
    mode_row->addWidget(m_mode_combo);
    mode_row->addStretch();
    auto* contents = new QWidget;
    (new QVBoxLayout(contents))->addLayout(mode_row);
    m_scroll_area->setWidget(contents);
    connect(m_mode_combo, &BREQ_BOOL_COMBO_BOX::current_index_changed, manager,
            &BREQ_TX_MANAGER::set_state_display_mode);
    m_check_timer.setSingleShot(true);
    m_check_timer.setInterval(CHECK_DELAY);
    connect(&m_check_timer, &QTimer::timeout, this, &BREQ_STATE_WIDGET::show_error);
    // Queued, because an update can delete panes: an editor whose own signal led to it has
    // returned by then.
    connect(manager, &BREQ_TX_MANAGER::updated, this, &BREQ_STATE_WIDGET::on_update, Qt::QueuedConnection);
    on_update(nullptr, BREQ_HINT_TRIGGER);
}

void BREQ_STATE_WIDGET::on_update(QObject*, int hint) {
    const int row = m_instance.get_row();
    if (!breq_has_hint(hint, BREQ_HINT_TRIGGER) || row < 0) return;
    const bool is_unified = m_manager->get_state_display_mode();
    const int count = is_unified ? 1 : m_manager->get_state_count(row);
    show_editors(is_unified, count);
    // Without the blocker, setting the index here could go back to the manager as if the user had
    // chosen a mode.
    const QSignalBlocker blocker(m_mode_combo);
    m_mode_combo->set_current_index(is_unified);
    for (BREQ_STATE_TEXT_EDIT* editor : m_editors)
        editor->refresh();
    for (std::size_t state = 0; state < m_labels.size(); ++state)
        m_labels[state]->setText(get_label(static_cast<int>(state)));
    m_check_timer.start();
}

QString BREQ_STATE_WIDGET::get_label(int state) const {
    if (m_is_unified) return "All States:";
    return QString("State %1: %2").arg(state + 1).arg(m_manager->get_state_name(state, m_instance.get_row()));
}

void BREQ_STATE_WIDGET::show_editors(bool is_unified, int count) {
    // What still fits stays: the user may be at work in it.
    const int kept = is_unified == m_is_unified ? count : 0;
    while (std::ssize(m_editors) > kept) {
        QWidget* const pane = m_editors.back()->parentWidget();
        pane->hide(); // hands on the keyboard
        // The layout made the editor and the label children of the pane, so they go with it; the
        // two lists must drop their pointers at once.
        delete pane;
        m_editors.pop_back();
        m_labels.pop_back();
    }
    // Must come before the loop below, as add_editor() reads the mode to choose the state and the
    // setter.
    m_is_unified = is_unified;
    while (std::ssize(m_editors) < count)
        add_editor();
}

void BREQ_STATE_WIDGET::add_editor() {
    const int state = m_is_unified ? BREQ_STATE_TEXT_EDIT::ALL_STATES : static_cast<int>(m_editors.size());
    auto* editor = new BREQ_STATE_TEXT_EDIT(m_manager, m_instance, state);
    if (m_is_unified)
        connect(editor, &BREQ_STATE_TEXT_EDIT::text_changed, m_manager,
                [this](int, const QString& text, int typing) {
                    m_manager->set_unified_state_text(text, typing);
                });
    else
        connect(editor, &BREQ_STATE_TEXT_EDIT::text_changed, m_manager, &BREQ_TX_MANAGER::set_state_text);
    auto* label = new QLabel;
    label->setTextFormat(Qt::PlainText);
    auto* pane = new QWidget;
    auto* layout = new QVBoxLayout(pane);
    layout->setContentsMargins({});
    layout->addWidget(label);
    layout->addWidget(editor);
    m_scroll_area->widget()->layout()->addWidget(pane);
    // Comes before the push_back(), so that back() is still the editor above the new one.
    setTabOrder(m_editors.empty() ? static_cast<QWidget*>(m_mode_combo) : m_editors.back(), editor);
    m_editors.push_back(editor);
    m_labels.push_back(label);
}

void BREQ_STATE_WIDGET::show_error() {
    const int row = m_instance.get_row();
    if (row < 0) return;
    BREQ_STATE_MACHINE_ERROR error;
    m_manager->check_state_machine(&error, row);
    // Stays empty without an error, which clears an older message. The state is counted from 0 and
    // shown from 1, as in the labels: state 1 becomes "State 2".
    QString text;
    if (error.is_error && m_is_unified)
        text = error.message + QString(" (line %1)").arg(error.line);
    else if (error.is_error)
        text = error.message + QString(" (State %1, line %2)").arg(error.state + 1).arg(error.state_line);
    m_error_label->setText(text);
}
