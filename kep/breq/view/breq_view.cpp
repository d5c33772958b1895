#include "view/breq_view.h"

#include "controller/breq_tx_manager.h"
#include "view/breq_edit.h"
#include "view/breq_view_host.h"

#include <mivq_action_enum.h>
#include <mivq_icons.h>
#include <mivq_locate_menu.h>
#include <QActionGroup>
#include <QApplication>
#include <QComboBox>
#include <QDrag>
#include <QFocusEvent>
#include <QGridLayout>
#include <QMenu>
#include <QPainter>
#include <QScrollBar>
#include <zyl_ntfq.h>

// Hears that a project was opened or closed, or that its settings changed.
class BREQ_VIEW::PROJECT_LISTENER : public NTFQ_NOTIFY_TARGET {
public:
    explicit PROJECT_LISTENER(BREQ_VIEW* view)
        : m_view(view) {}

    const NTFQ_MESSAGE_MAP* get_message_map() const override {
        constexpr auto refresh = [](NTFQ_NOTIFY_TARGET* target, std::uint64_t, bool ok) {
            static_cast<PROJECT_LISTENER*>(target)->m_view->refresh_project_state();
            return ok;
        };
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

namespace {

// The controller's actions that run slots of the focused view. The window itself runs those for deleting,
// selecting and finding.
struct ACTION_SLOT {
    MIVQ_ACTION_ENUM id;
    void (BREQ_VIEW::*slot)();
};
constexpr ACTION_SLOT ACTION_SLOTS[] = {
    {MIVQ_FIND_BUS_VALUE_ACTION, &BREQ_VIEW::on_find_bus_value},
    {MIVQ_FIND_NEXT_BUS_VALUE_ACTION, &BREQ_VIEW::on_find_next_bus_value},
    {MIVQ_FIND_PREVIOUS_BUS_VALUE_ACTION, &BREQ_VIEW::on_find_previous_bus_value},
    {MIVQ_PLUGIN_OPTIONS_ACTION, &BREQ_VIEW::on_plugin_options},
    {MIVQ_NODE_ADD_STATE_MACHINE_ACTION, &BREQ_VIEW::on_node_add_state_machine},
    {MIVQ_RECREATE_MNEMONICS_ACTION, &BREQ_VIEW::on_node_recreate_state_machine_mnemonics},
    {MIVQ_NODE_GROUP_ACTION, &BREQ_VIEW::on_node_group},
    {MIVQ_NODE_UNGROUP_ACTION, &BREQ_VIEW::on_node_ungroup},
    {MIVQ_NODE_RENAME_ACTION, &BREQ_VIEW::on_node_rename},
    {MIVQ_LIST_VIEW_ACTION, &BREQ_VIEW::show_list_view},
    {MIVQ_INVERT_SIGNAL_ACTION, &BREQ_VIEW::on_invert_signal},
    {MIVQ_ALIGN_LEFT_ACTION, &BREQ_VIEW::on_view_align_left},
    {MIVQ_ALIGN_RIGHT_ACTION, &BREQ_VIEW::on_view_align_right},
    {MIVQ_ALIAS_SET_ACTION, &BREQ_VIEW::on_node_set_alias},
    {MIVQ_ALIAS_REMOVE_ACTION, &BREQ_VIEW::on_node_remove_alias},
    {MIVQ_DATA_ENABLE_ACTION, &BREQ_VIEW::on_data_enable},
    {MIVQ_DATA_DISABLE_ACTION, &BREQ_VIEW::on_data_disable},
    {MIVQ_TRIGGER_ENABLE_ACTION, &BREQ_VIEW::on_trigger_enable},
    {MIVQ_TRIGGER_DISABLE_ACTION, &BREQ_VIEW::on_trigger_disable},
    {MIVQ_STORAGE_ENABLE_ACTION, &BREQ_VIEW::on_storage_enable},
    {MIVQ_STORAGE_DISABLE_ACTION, &BREQ_VIEW::on_storage_disable},
    {MIVQ_TRANSITION_ENABLE_ACTION, &BREQ_VIEW::on_transition_enable},
    {MIVQ_TRANSITION_DISABLE_ACTION, &BREQ_VIEW::on_transition_disable},
    {MIVQ_INSERT_TRIGGER_VALUE_ACTION, &BREQ_VIEW::on_insert_trigger_value},
    {MIVQ_TIME_BAR_INSERT_ACTION, &BREQ_VIEW::on_insert_time_bar},
    {MIVQ_TIME_BAR_DELETE_ACTION, &BREQ_VIEW::on_delete_time_bar},
    {MIVQ_TIME_BAR_DELETE_ALL_ACTION, &BREQ_VIEW::on_delete_all_time_bars},
    {MIVQ_MASTER_TIME_BAR_INSERT_ACTION, &BREQ_VIEW::on_insert_master_time_bar},
    {MIVQ_MASTER_TIME_BAR_MAKE_ACTION, &BREQ_VIEW::on_insert_master_time_bar},
    {MIVQ_MASTER_TIME_BAR_MOVE_ACTION, &BREQ_VIEW::on_move_master_time_bar},
    {MIVQ_SAMPLE_NUMBERS_ACTION, &BREQ_VIEW::on_sample_numbers},
    {MIVQ_TIME_UNITS_ACTION, &BREQ_VIEW::on_time_units},
    {MIVQ_TRANSITION_NEXT_ACTION, &BREQ_VIEW::on_next_transition},
    {MIVQ_TRANSITION_PREVIOUS_ACTION, &BREQ_VIEW::on_previous_transition},
};

// The same for groups of actions, named by one of them.
struct GROUP_SLOT {
    MIVQ_ACTION_ENUM id;
    void (BREQ_VIEW::*slot)(QAction*);
};
constexpr GROUP_SLOT GROUP_SLOTS[] = {
    {MIVQ_MSB_FIRST_ACTION, &BREQ_VIEW::on_bus_order},
    {MIVQ_FORMAT_HEX_ACTION, &BREQ_VIEW::on_bus_display_format},
    {MIVQ_CONDITION_DONT_CARE_ACTION, &BREQ_VIEW::on_trigger_condition},
};

// These serve the Data tab whatever has the focus: after a run it may be anywhere.
constexpr ACTION_SLOT DATA_TAB_SLOTS[] = {
    {MIVQ_FIT_IN_WINDOW_ACTION, &BREQ_VIEW::on_fit_in_window},
    {MIVQ_ZOOM_IN_ACTION, &BREQ_VIEW::on_zoom_in},
    {MIVQ_ZOOM_OUT_ACTION, &BREQ_VIEW::on_zoom_out},
    {MIVQ_CENTER_ON_TRIGGER_ACTION, &BREQ_VIEW::on_center_on_trigger},
};

// The conditions that a signal can wait for, in the order of the menu.
struct CONDITION_ACTION {
    MIVQ_ACTION_ENUM id;
    MVR_DATA_TRIGGER_CONDITION condition;
    MIVQ_ICON_ENUM icon;
};
constexpr CONDITION_ACTION CONDITION_ACTIONS[] = {
    {MIVQ_CONDITION_DONT_CARE_ACTION, MVR_CTYPE_DONT_CARE, MIVQ_ICON_DONT_CARE},
    {MIVQ_CONDITION_LOW_ACTION, MVR_CTYPE_LOW, MIVQ_ICON_LOW},
    {MIVQ_CONDITION_FALLING_ACTION, MVR_CTYPE_FALLING_EDGE, MIVQ_ICON_FALLING_EDGE},
    {MIVQ_CONDITION_RISING_ACTION, MVR_CTYPE_RISING_EDGE, MIVQ_ICON_RISING_EDGE},
    {MIVQ_CONDITION_HIGH_ACTION, MVR_CTYPE_HIGH, MIVQ_ICON_HIGH},
    {MIVQ_CONDITION_EITHER_ACTION, MVR_CTYPE_EITHER_EDGE, MIVQ_ICON_EITHER_EDGE},
};

constexpr auto SEPARATOR = static_cast<MIVQ_ACTION_ENUM>(0);

} // namespace

BREQ_VIEW::BREQ_VIEW(QWidget* parent, BREQ_TX_MANAGER* manager, BREQ_VIEW_HOST* host)
    : QWidget(parent)
    , m_manager(manager)
    , m_host(host)
    , m_vscroll(new QScrollBar(Qt::Vertical))
    , m_hscroll(new QScrollBar(Qt::Horizontal))
    , m_column_widths(get_default_widths()) {
    setMouseTracking(true);
    for (QScrollBar* bar : {m_vscroll, m_hscroll}) {
        bar->setCursor(Qt::ArrowCursor);
        connect(bar, &QScrollBar::valueChanged, this, [this] {
            if (m_edit) setFocus(); // ends the edit
            save_positions();
            update();
        });
    }
    connect(m_hscroll, &QScrollBar::valueChanged, this, [this] {
        update_advanced_trigger_combo_positions();
        if (m_host) place_transition_buttons(make_grid());
    });
    auto* corner = new QWidget;
    corner->setAutoFillBackground(true);
    auto* layout = new QGridLayout(this);
    layout->setSpacing(0);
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
    make_context_menus();
    m_project_listener = std::make_unique<PROJECT_LISTENER>(this);
    // The session's tables are there whatever has the focus.
    connect(m_manager->get_action(MIVQ_MNEMONIC_SETUP_ACTION), &QAction::triggered, this,
            &BREQ_VIEW::on_mnemonic_table_setup);
    for (const ACTION_SLOT& row : DATA_TAB_SLOTS)
        connect(m_manager->get_action(row.id), &QAction::triggered, this, [this, slot = row.slot] {
            if (m_manager->is_data_mode()) (this->*slot)();
        });
    refresh_project_state();
    on_update_edit_menu();
}

BREQ_VIEW::~BREQ_VIEW() {
    if (m_is_dragging_nodes) QDrag::cancel(); // or its event loop runs on
}

void BREQ_VIEW::make_boxes() {
    m_lock_mode_combo = new QComboBox(this);
    m_lock_mode_combo->setSizeAdjustPolicy(QComboBox::AdjustToContents);
    m_lock_mode_combo->setAccessibleName("Lock mode");
    m_lock_mode_combo->hide();
    connect(m_lock_mode_combo, &QComboBox::currentTextChanged, m_manager,
            qOverload<QString>(&BREQ_TX_MANAGER::set_lock_mode));
    for (std::size_t i = 0; i < m_level_type_combos.size(); ++i) {
        QComboBox* combo = m_level_type_combos[i] = new QComboBox(this);
        combo->hide();
        combo->addItems({"Basic AND", "Basic OR", "Advanced"}); // in the order of MVR_DATA_TRIGGER_LEVEL_TYPE
        combo->setProperty("trigger level", static_cast<int>(i));
        constexpr const char* STORAGE_LEVELS[] = {"Storage qualifier", "Start", "Stop"};
        combo->setAccessibleName(i < 3 ? QString(STORAGE_LEVELS[i])
                                       : QString("Trigger condition %1").arg(i - 2));
        connect(combo, &QComboBox::currentTextChanged, this,
                &BREQ_VIEW::on_sel_change_advanced_trigger_combo);
    }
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

void BREQ_VIEW::make_context_menus() {
    const auto add = [this](QMenu* menu, std::initializer_list<MIVQ_ACTION_ENUM> ids) {
        for (const MIVQ_ACTION_ENUM id : ids)
            id == SEPARATOR ? menu->addSeparator() : (menu->addAction(m_manager->get_action(id)), nullptr);
    };
    const auto add_menu = [&](int column, void (BREQ_VIEW::*refresh)(),
                              std::initializer_list<MIVQ_ACTION_ENUM> ids) {
        auto* menu = new QMenu(this);
        connect(menu, &QMenu::aboutToShow, this, refresh);
        add(menu, ids);
        return m_context_menus[column] = menu;
    };
    const auto add_group = [&](QMenu* menu, std::initializer_list<MIVQ_ACTION_ENUM> ids) {
        auto* group = new QActionGroup(this);
        for (const MIVQ_ACTION_ENUM id : ids)
            group->addAction(m_manager->get_action(id))->setCheckable(true);
        menu->addActions(group->actions());
    };

    add_menu(BREQ_COLUMN_ALIAS, &BREQ_VIEW::on_update_alias_menu,
             {MIVQ_ALIAS_SET_ACTION, MIVQ_ALIAS_REMOVE_ACTION});
    add_menu(BREQ_COLUMN_DATA_ENABLE, &BREQ_VIEW::on_update_data_menu,
             {MIVQ_DATA_ENABLE_ACTION, MIVQ_DATA_DISABLE_ACTION});
    add_menu(BREQ_COLUMN_TRIGGER_ENABLE, &BREQ_VIEW::on_update_trigger_menu,
             {MIVQ_TRIGGER_ENABLE_ACTION, MIVQ_TRIGGER_DISABLE_ACTION});
    add_menu(BREQ_COLUMN_STORAGE_ENABLE, &BREQ_VIEW::on_update_storage_menu,
             {MIVQ_STORAGE_ENABLE_ACTION, MIVQ_STORAGE_DISABLE_ACTION});
    add_menu(BREQ_COLUMN_TRANSITIONAL, &BREQ_VIEW::on_update_transition_menu,
             {MIVQ_TRANSITION_ENABLE_ACTION, MIVQ_TRANSITION_DISABLE_ACTION});
    add_menu(BREQ_COLUMN_WAVE, &BREQ_VIEW::on_update_waveform_menu,
             {MIVQ_TIME_BAR_INSERT_ACTION, MIVQ_TIME_BAR_DELETE_ACTION, MIVQ_TIME_BAR_DELETE_ALL_ACTION,
              SEPARATOR, MIVQ_MASTER_TIME_BAR_INSERT_ACTION, MIVQ_MASTER_TIME_BAR_MAKE_ACTION,
              MIVQ_MASTER_TIME_BAR_MOVE_ACTION, SEPARATOR, MIVQ_SAMPLE_NUMBERS_ACTION, MIVQ_TIME_UNITS_ACTION,
              SEPARATOR, MIVQ_FIT_IN_WINDOW_ACTION, MIVQ_ZOOM_IN_ACTION, MIVQ_ZOOM_OUT_ACTION,
              MIVQ_CENTER_ON_TRIGGER_ACTION});

    QMenu* names =
        add_menu(BREQ_COLUMN_NAME, &BREQ_VIEW::on_update_name_menu,
                 {MIVQ_DELETE_ACTION, MIVQ_SELECT_ALL_ACTION, SEPARATOR, MIVQ_FIND_ACTION,
                  MIVQ_FIND_NEXT_ACTION, SEPARATOR, MIVQ_FIND_BUS_VALUE_ACTION,
                  MIVQ_FIND_NEXT_BUS_VALUE_ACTION, MIVQ_FIND_PREVIOUS_BUS_VALUE_ACTION, SEPARATOR});
    QMenu* plugins = m_host->get_plugin_menu();
    names->addMenu(plugins);
    connect(plugins, &QMenu::aboutToShow, this, &BREQ_VIEW::on_update_plugin_menu);
    if (auto* group = plugins->property("action group").value<QActionGroup*>())
        connect(group, &QActionGroup::triggered, this, &BREQ_VIEW::on_plugin);
    add(names, {MIVQ_NODE_INSERT_ACTION, MIVQ_PLUGIN_OPTIONS_ACTION, SEPARATOR,
                MIVQ_NODE_ADD_STATE_MACHINE_ACTION, MIVQ_RECREATE_MNEMONICS_ACTION, SEPARATOR});
    MIVQ_LOCATE_MENU* locate = m_host->get_locate_menu();
    names->addMenu(locate);
    connect(locate, &QMenu::aboutToShow, this, &BREQ_VIEW::on_update_locate);
    connect(locate, &MIVQ_LOCATE_MENU::locate_triggered, this, &BREQ_VIEW::on_locate);
    connect(locate->get_locate_in_design_file_action(), &QAction::triggered, this,
            &BREQ_VIEW::on_locate_design_file);
    add(names, {SEPARATOR, MIVQ_NODE_GROUP_ACTION, MIVQ_NODE_UNGROUP_ACTION, MIVQ_NODE_RENAME_ACTION,
                SEPARATOR, MIVQ_MNEMONIC_SETUP_ACTION, SEPARATOR, MIVQ_LIST_VIEW_ACTION, SEPARATOR,
                MIVQ_INVERT_SIGNAL_ACTION, SEPARATOR});
    add_group(names, {MIVQ_ALIGN_LEFT_ACTION, MIVQ_ALIGN_RIGHT_ACTION});
    names->addSeparator();
    add_group(names, {MIVQ_MSB_FIRST_ACTION, MIVQ_LSB_FIRST_ACTION});
    names->addSeparator();
    QMenu* formats = m_host->get_bus_display_format_menu();
    names->addMenu(formats);
    connect(formats, &QMenu::aboutToShow, this, &BREQ_VIEW::on_update_bus_display_format_menu);

    auto* conditions = new QActionGroup(this);
    for (const CONDITION_ACTION& row : CONDITION_ACTIONS)
        conditions->addAction(m_manager->get_action(row.id, static_cast<int>(row.condition)))
            ->setIcon(mivq_get_icon(row.icon));
    QMenu* levels = add_menu(BREQ_COLUMN_CONDITIONAL, &BREQ_VIEW::on_update_trigger_condition_menu, {});
    levels->addActions(conditions->actions());
    add(levels, {SEPARATOR, MIVQ_INSERT_TRIGGER_VALUE_ACTION});
    for (int column = BREQ_COLUMN_START; column <= BREQ_COLUMN_LEVEL_9; ++column)
        m_context_menus[column] = levels;
}

void BREQ_VIEW::paintEvent(QPaintEvent*) {
    QPainter painter(this);
    paint_frame(&painter, rect());
}

void BREQ_VIEW::resizeEvent(QResizeEvent*) {
    lay_out();
}

// --- the controller's actions, which serve whatever has the focus ---

void BREQ_VIEW::focusInEvent(QFocusEvent*) {
    if (!m_host || !m_action_connections.isEmpty()) return;
    for (const ACTION_SLOT& row : ACTION_SLOTS)
        m_action_connections.append(
            connect(m_manager->get_action(row.id), &QAction::triggered, this, row.slot));
    for (const GROUP_SLOT& row : GROUP_SLOTS)
        if (QActionGroup* group = m_manager->get_action(row.id)->actionGroup())
            m_action_connections.append(connect(group, &QActionGroup::triggered, this, row.slot));
    m_action_connections.append(connect(m_manager->get_action(MIVQ_NODE_INSERT_ACTION), &QAction::triggered,
                                        m_manager, &BREQ_TX_MANAGER::on_node_insert));
    // Their shortcuts work before a menu was opened.
    on_update_edit_menu();
    on_update_waveform_menu();
    update();
}

void BREQ_VIEW::focusOutEvent(QFocusEvent* event) {
    // A menu takes the focus for a moment, and its entries are meant for the view.
    if (QApplication::focusWidget() == this || event->reason() == Qt::MenuBarFocusReason ||
        event->reason() == Qt::PopupFocusReason)
        return;
    for (const QMetaObject::Connection& connection : std::exchange(m_action_connections, {}))
        disconnect(connection);
    for (const ACTION_SLOT& row : ACTION_SLOTS)
        m_manager->enable_action(row.id, false);
    for (const GROUP_SLOT& row : GROUP_SLOTS)
        if (QActionGroup* group = m_manager->get_action(row.id)->actionGroup())
            for (QAction* action : group->actions())
                action->setEnabled(false);
    m_manager->enable_action(MIVQ_NODE_INSERT_ACTION, false);
    update();
}
