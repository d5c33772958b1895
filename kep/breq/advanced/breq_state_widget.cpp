#include "advanced/breq_state_widget.h"

#include "advanced/breq_state_text_edit.h"
#include "widget/breq_bool_combo_box.h"

#include <QGridLayout>
#include <QLabel>
#include <QScrollArea>

namespace {

constexpr int CHECK_DELAY = 500; // ms, after the last change

} // namespace

BREQ_STATE_WIDGET::BREQ_STATE_WIDGET(QWidget* parent, int row, BREQ_TX_MANAGER* manager)
    : BREQ_PANEL("State Machine:", nullptr, parent)
    , m_manager(manager)
    , m_instance(manager, row)
    , m_error_label(new QLabel)
    , m_scroll_area(new QScrollArea) {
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
    m_check_timer.setSingleShot(true);
    m_check_timer.setInterval(CHECK_DELAY);
    connect(&m_check_timer, &QTimer::timeout, this, &BREQ_STATE_WIDGET::show_error);
    connect(manager, &BREQ_TX_MANAGER::updated, this, &BREQ_STATE_WIDGET::on_update, Qt::QueuedConnection);
    on_update(nullptr, BREQ_HINT_TRIGGER);
}

void BREQ_STATE_WIDGET::on_update(QObject*, int hint) {
    const int row = m_instance.get_row();
    if (!breq_has_hint(hint, BREQ_HINT_TRIGGER) || row < 0) return;
    const bool is_unified = m_manager->get_state_display_mode();
    const int count = is_unified ? 1 : m_manager->get_state_count(row);
    // What still fits stays: the user may be at work in it.
    if (is_unified != m_is_unified || count != std::ssize(m_editors)) create_editors(is_unified, count);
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

void BREQ_STATE_WIDGET::create_editors(bool is_unified, int count) {
    m_is_unified = is_unified;
    m_editors.clear();
    m_labels.clear();
    auto* contents = new QWidget;
    auto* layout = new QGridLayout(contents);
    auto* mode = new BREQ_BOOL_COMBO_BOX("One window per state", "All states in one window");
    mode->set_current_index(is_unified);
    connect(mode, &BREQ_BOOL_COMBO_BOX::current_index_changed, m_manager,
            &BREQ_TX_MANAGER::set_state_display_mode);
    layout->addWidget(new QLabel("Display mode:"), 0, 0);
    layout->addWidget(mode, 0, 1);
    layout->setColumnStretch(2, 1);
    for (int state = 0; state < count; ++state) {
        auto* editor = new BREQ_STATE_TEXT_EDIT(m_manager, m_instance,
                                                is_unified ? BREQ_STATE_TEXT_EDIT::ALL_STATES : state);
        if (is_unified)
            connect(editor, &BREQ_STATE_TEXT_EDIT::text_changed, m_manager,
                    [this](int, const QString& text, int typing) {
                        m_manager->set_unified_state_text(text, typing);
                    });
        else
            connect(editor, &BREQ_STATE_TEXT_EDIT::text_changed, m_manager, &BREQ_TX_MANAGER::set_state_text);
        m_editors.push_back(editor);
        m_labels.push_back(new QLabel);
        m_labels.back()->setTextFormat(Qt::PlainText);
        layout->addWidget(m_labels.back(), 2 * state + 1, 0, 1, 3);
        layout->addWidget(editor, 2 * state + 2, 0, 1, 3);
        layout->setRowStretch(2 * state + 2, 1);
    }
    m_scroll_area->setWidget(contents); // the former ones go
}

void BREQ_STATE_WIDGET::show_error() {
    const int row = m_instance.get_row();
    if (row < 0) return;
    BREQ_STATE_MACHINE_ERROR error;
    m_manager->check_state_machine(&error, row);
    QString text;
    if (error.is_error && m_is_unified)
        text = QString("%1 (line %2)").arg(error.message).arg(error.line);
    else if (error.is_error)
        text =
            QString("%1 (State %2, line %3)").arg(error.message).arg(error.state + 1).arg(error.state_line);
    m_error_label->setText(text);
}
