#include "window/breq_resources_widget.h"

#include "controller/breq_messages.h"
#include "value/breq_typed_number.h"
#include "widget/breq_config_check_box.h"
#include "widget/breq_int_combo_box.h"
#include "widget/breq_tree_widget.h"

#include <algorithm>
#include <bit>
#include <QGridLayout>
#include <QGroupBox>
#include <QHeaderView>
#include <QLabel>
#include <QScrollArea>
#include <QSignalBlocker>

namespace {

constexpr int MOST_RESOURCES = 20; // of each kind
constexpr int WIDEST_COUNTER = 32;
constexpr int COLUMN_COUNT = 4; // of the grid

// Of the lists; the initial value comes next.
constexpr int COLUMN_NAME = 0;
constexpr int COLUMN_WIDTH = 1; // of counters

void set_columns(BREQ_TREE_WIDGET* list, const QStringList& titles) {
    list->setHeaderLabels(titles);
    list->header()->setStretchLastSection(false);
    list->header()->setSectionResizeMode(QHeaderView::ResizeToContents);
    list->header()->setSectionResizeMode(0, QHeaderView::Stretch);
}

// Cells that did not change stay: one of them may be in an editor.
void show_rows(BREQ_TREE_WIDGET* list, const QList<QStringList>& rows) {
    const QSignalBlocker blocker(list);
    while (list->topLevelItemCount() > rows.size())
        delete list->topLevelItem(list->topLevelItemCount() - 1);
    while (list->topLevelItemCount() < rows.size())
        list->add_row(rows[list->topLevelItemCount()]);
    for (int row = 0; row < rows.size(); ++row)
        for (int column = 0; column < rows[row].size(); ++column)
            if (QTreeWidgetItem* item = list->topLevelItem(row); item->text(column) != rows[row][column])
                item->setText(column, rows[row][column]);
}

} // namespace

BREQ_RESOURCES_WIDGET::BREQ_RESOURCES_WIDGET(QWidget* parent, int row, BREQ_TX_MANAGER* manager)
    : BREQ_PANEL(tr("Resources:"), nullptr, parent)
    , m_manager(manager)
    , m_instance(manager, row)
    , m_flag_combo(new BREQ_INT_COMBO_BOX(0, MOST_RESOURCES))
    , m_flag_list(new BREQ_TREE_WIDGET)
    , m_counter_combo(new BREQ_INT_COMBO_BOX(0, MOST_RESOURCES))
    , m_counter_list(new BREQ_TREE_WIDGET) {
    auto* contents = new QWidget;
    auto* grid = new QGridLayout(contents);
    const auto add_label = [grid](const QString& text, QWidget* field, int row, int column) {
        auto* label = new QLabel(text);
        label->setBuddy(field);
        grid->addWidget(label, row, column);
    };
    add_label(tr("Flags:"), m_flag_combo, 0, 0);
    grid->addWidget(m_flag_combo, 0, 1);
    grid->addWidget(m_flag_list, 1, 0, 1, COLUMN_COUNT);
    add_label(tr("Counters:"), m_counter_combo, 2, 0);
    grid->addWidget(m_counter_combo, 2, 1);
    grid->addWidget(m_counter_list, 3, 0, 1, COLUMN_COUNT);
    grid->addWidget(create_options(), 4, 0, 1, COLUMN_COUNT - 1);
    grid->setColumnStretch(COLUMN_COUNT - 1, 1);
    set_columns(m_flag_list, {tr("Name"), tr("Initial Value"), tr("Current Value")});
    set_columns(m_counter_list, {tr("Name"), tr("Width"), tr("Initial Value"), tr("Current Value")});
    auto* scroll_area = new QScrollArea(this);
    scroll_area->setFrameShape(QFrame::NoFrame);
    scroll_area->setWidgetResizable(true);
    scroll_area->setWidget(contents);
    get_contents()->addWidget(scroll_area, 1);

    connect(m_flag_combo, &BREQ_INT_COMBO_BOX::current_count_changed, manager,
            &BREQ_TX_MANAGER::set_flag_count);
    connect(m_flag_list, &BREQ_TREE_WIDGET::entered, this, &BREQ_RESOURCES_WIDGET::on_flag_entered);
    connect(m_counter_combo, &BREQ_INT_COMBO_BOX::current_count_changed, manager,
            &BREQ_TX_MANAGER::set_counter_count);
    connect(m_counter_list, &BREQ_TREE_WIDGET::entered, this, &BREQ_RESOURCES_WIDGET::on_counter_entered);
    refresh();
    connect(manager, &BREQ_TX_MANAGER::updated, this, &BREQ_RESOURCES_WIDGET::on_update,
            Qt::QueuedConnection);
}

QWidget* BREQ_RESOURCES_WIDGET::create_options() {
    auto* group = new QGroupBox(tr("Configurable at runtime"));
    auto* layout = new QVBoxLayout(group);
    const std::pair<PLV_FLOW_CONTROL_RUNTIME_CONFIG_OPTION, QString> options[] = {
        {PLV_CONFIG_STATE_TRANSITION, tr("Goto state destinations")},
        {PLV_CONFIG_NUMERICAL_VALUE, tr("Comparison values")},
        {PLV_CONFIG_COMPARISON_OPERATOR, tr("Comparison operators")},
        {PLV_CONFIG_LOGICAL_OPERATOR, tr("Logical operators")},
    };
    for (const auto& [option, text] : options) {
        auto* box = new BREQ_CONFIG_CHECK_BOX(text, option);
        connect(box, qOverload<PLV_FLOW_CONTROL_RUNTIME_CONFIG_OPTION, bool>(&BREQ_CONFIG_CHECK_BOX::toggled),
                m_manager, &BREQ_TX_MANAGER::set_configurable);
        layout->addWidget(box);
        m_options.emplace_back(option, box);
    }
    return group;
}

// --- edits ---

std::optional<unsigned> BREQ_RESOURCES_WIDGET::read_number(const QString& text, unsigned min, unsigned max) {
    if (const std::optional<long long> number = breq_read_integer(text, min, max))
        return static_cast<unsigned>(*number);
    const BREQ_ACTION_GUARD guard(m_manager); // the cell's editor is still at work
    m_manager->tell(breq_msg_obreq_value_out_of_range(QByteArray::number(min), QByteArray::number(max)));
    refresh();
    return {};
}

void BREQ_RESOURCES_WIDGET::on_flag_entered(int flag, int column, const QString& text) {
    if (column == COLUMN_NAME)
        m_manager->set_flag_name(flag, &text);
    else if (const std::optional<unsigned> value = read_number(text, 0, 1))
        m_manager->set_flag_initial_value(flag, static_cast<int>(*value));
}

void BREQ_RESOURCES_WIDGET::on_counter_entered(int counter, int column, const QString& text) {
    int width = 0;
    unsigned initial = 0;
    m_manager->get_counter_name(counter, m_instance.get_row(), &width, &initial);
    if (column == COLUMN_NAME) {
        m_manager->set_counter_name(counter, &text);
    } else if (column == COLUMN_WIDTH) {
        const unsigned narrowest = std::bit_width(initial | 1);
        if (const std::optional<unsigned> number = read_number(text, narrowest, WIDEST_COUNTER))
            m_manager->set_counter_width(counter, static_cast<int>(*number));
    } else {
        const unsigned highest = UINT32_MAX >> (WIDEST_COUNTER - std::clamp(width, 1, WIDEST_COUNTER));
        if (const std::optional<unsigned> value = read_number(text, 0, highest))
            m_manager->set_counter_initial_value(counter, *value);
    }
}

// --- the present state ---

void BREQ_RESOURCES_WIDGET::on_update(QObject*, int hint) {
    if (breq_has_hint(hint, BREQ_HINT_TRIGGER)) refresh();
}

void BREQ_RESOURCES_WIDGET::refresh() {
    const int row = m_instance.get_row();
    if (row < 0 || m_manager->is_empty()) return;
    const BREQ_GUI_UPDATE filling;
    int current = 0;

    const int flag_count = m_manager->get_flag_count(row);
    m_flag_combo->set_current_count(flag_count);
    QList<QStringList> flags;
    for (int flag = 0; flag < flag_count; ++flag) {
        int initial = 0;
        const QString name = QString::fromUtf8(m_manager->get_flag_name(flag, row, &initial));
        const bool has_run = m_manager->get_flag_current_value(flag, row, &current);
        flags += {name, QString::number(initial), has_run ? QString::number(current) : QString()};
    }
    show_rows(m_flag_list, flags);

    const int counter_count = m_manager->get_counter_count(row);
    m_counter_combo->set_current_count(counter_count);
    QList<QStringList> counters;
    for (int counter = 0; counter < counter_count; ++counter) {
        int width = 0;
        unsigned initial = 0;
        const QString name = QString::fromUtf8(m_manager->get_counter_name(counter, row, &width, &initial));
        const bool has_run = m_manager->get_counter_current_value(counter, row, &current);
        counters += {name, QString::number(width), QString::number(initial),
                     has_run ? QString::number(static_cast<unsigned>(current)) : QString()};
    }
    show_rows(m_counter_list, counters);

    const bool can_edit =
        m_manager->get_lock_mode(true) == BREQ_LOCK_NONE && !m_manager->is_instance_acquiring(row);
    for (QWidget* control :
         std::initializer_list<QWidget*>{m_flag_combo, m_flag_list, m_counter_combo, m_counter_list})
        control->setEnabled(can_edit);
    for (const auto& [option, box] : m_options) {
        box->setChecked(m_manager->is_configurable(option, row));
        box->setEnabled(can_edit);
    }
}
