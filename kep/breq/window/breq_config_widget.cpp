/*
 * Builds the controls that say how one instance acquires, and ties them to the setters of the
 * manager. The constructor creates the boxes, gives them tips, shows the session with refresh()
 * and then listens for updates. A user's change goes from the control's signal through edit_with()
 * to a setter, and refresh() then brings the session's values back into the controls. Filling the
 * controls emits signals as well, so edits are dropped while m_updating_gui is set. The pointers
 * to the controls have no initial values: a control has to be created before code labels it, gives
 * it a tip or refreshes it.
 */
#include "window/breq_config_widget.h"

#include "controller/breq_setting_texts.h"
#include "widget/breq_controls.h"
#include "widget/breq_line_edit.h"
#include "widget/breq_segment_combo_box.h"

#include <mivq_action_enum.h>
#include <mivq_icons.h>
#include <QButtonGroup>
#include <QCheckBox>
#include <QGridLayout>
#include <QGroupBox>
#include <QLabel>
#include <QPointer>
#include <QPushButton>
#include <QRadioButton>
#include <QScrollArea>
#include <QScrollBar>

// Narrow ones: the boxes lie in one another.
static constexpr QMargins MARGINS(5, 5, 5, 5);

// The row goes into m_instance, and later calls ask that for the row instead of keeping the number
// given here.
BREQ_CONFIG_WIDGET::BREQ_CONFIG_WIDGET(QWidget* parent, int row, BREQ_TX_MANAGER* manager,
                                       const BREQ_VIEW* view)
    : BREQ_PANEL(tr("Signal Configuration:"), manager->get_action(MIVQ_SHOW_CONFIGURATION_ACTION), parent)
    , m_manager(manager)
    , m_view(view)
    , m_instance(manager, row) {
    // An empty combo box makes its first added item the current one and emits currentIndexChanged,
    // which would otherwise run a setter while the controls are half built. The guard lives to the
    // end of the constructor, so it covers the refresh() below too.
    const BREQ_GUI_UPDATE filling;
    auto* form = new QWidget;
    auto* layout = new QVBoxLayout(form);
    layout->setContentsMargins(MARGINS);
    layout->addLayout(create_clock_row());
    layout->addWidget(create_data_box());
    layout->addWidget(create_trigger_box());
    layout->addStretch();
    auto* scroll_area = new QScrollArea(this);
    scroll_area->setFrameShape(QFrame::NoFrame);
    // The form follows the width of the area, so the fields grow with the panel, and a form that
    // is too high is scrolled. The boxes are in it already, as the minimum width below is measured
    // from them.
    scroll_area->setWidgetResizable(true);
    scroll_area->setWidget(form);
    // It scrolls up and down only.
    scroll_area->setMinimumWidth(form->minimumSizeHint().width() +
                                 scroll_area->verticalScrollBar()->sizeHint().width());
    get_contents()->addWidget(scroll_area, 1);
    // Comes before refresh(), because show_trigger_out() reads the tip of m_out_to_instance that
    // is set here.
    add_tips();
    refresh();
    // Queued, so on_update() runs from the event loop once the code that emitted the signal has
    // returned, and not in the middle of a setter.
    connect(manager, &BREQ_TX_MANAGER::updated, this, &BREQ_CONFIG_WIDGET::on_update, Qt::QueuedConnection);
}

// --- edits ---

template <class... ARGS> auto BREQ_CONFIG_WIDGET::edit_with(void (BREQ_TX_MANAGER::*set)(ARGS...)) {
    // GCC's checkers lose `this` in a call through a pointer to a member, hence the copy.
    return [this, set, manager = m_manager](ARGS... values) {
        // Values that refresh() puts in are no edits. The setters are given no row, so a panel
        // whose instance is not the current one may not edit.
        if (BREQ_TX_MANAGER::m_updating_gui || !m_instance.is_current()) return;
        const QPointer<BREQ_CONFIG_WIDGET> panel = this; // a question may run the event loop
        (manager->*set)(values...);
        // The panel may be gone by now, so the local pointer is tested before anything of the
        // panel is used. Refreshing here shows at once what the session made of the value, without
        // waiting for the queued update.
        if (panel) panel->refresh();
    };
}

// The setter gets the text of the chosen item, not its index, so the texts of the items are values
// for the manager and not mere labels. COMBO can be a derived class, as it is for the segments.
// currentIndexChanged also comes when code fills the list or chooses an item, which is why
// edit_with() has to tell filling from editing.
template <class COMBO> COMBO* BREQ_CONFIG_WIDGET::create_combo(void (BREQ_TX_MANAGER::*set)(QString)) {
    auto* combo = new COMBO;
    breq_limit_combo_width(combo);
    // The index is -1 when nothing is chosen, for example after a list was emptied, and then there
    // is no value to set.
    connect(combo, &QComboBox::currentIndexChanged, this, [combo, edit = edit_with(set)](int index) {
        if (index >= 0) edit(combo->itemText(index));
    });
    return combo;
}

// --- construction ---

static QGridLayout* add_grid(QWidget* box) {
    auto* grid = new QGridLayout(box);
    grid->setContentsMargins(MARGINS);
    // Column 0, with the labels and buttons, keeps its width, and the fields in column 1 take what
    // is left.
    grid->setColumnStretch(1, 1);
    return grid;
}

// Screen readers call the field by its label.
static QLabel* create_label(const QString& text, QWidget* field) {
    // The buddy has a second use: add_tips() copies the field's tip to the label. So the field
    // must exist before its label.
    auto* label = new QLabel(text);
    label->setBuddy(field);
    return label;
}

// The tip is stored with the item just appended, which is the last one, and shows over it in the
// opened list.
static void add_item(QComboBox* combo, const QString& text, const QString& tip, const QIcon& icon = {}) {
    combo->addItem(icon, text);
    combo->setItemData(combo->count() - 1, tip, Qt::ToolTipRole);
}

// The texts are plain literals because the setters get them back, and enable_controls() compares
// the storage type with two of them. A changed text needs a change there as well.
struct ITEM {
    const char* text;
    MIVQ_ICON_ENUM icon;
    const char* tip;
};

static void add_items(QComboBox* combo, std::initializer_list<ITEM> items) {
    for (const ITEM& item : items)
        add_item(combo, item.text, item.tip, mivq_get_icon(item.icon));
}

// Sets both pointers of the field and returns a layout that has no parent until the caller adds
// it. A label for field->edit can be made only after this call. Typed text goes to set and a click
// goes to browse. Both pass through edit_with(), so a signal found by browsing shows up with the
// refresh that follows.
QLayout* BREQ_CONFIG_WIDGET::create_node_field(NODE_FIELD* field, void (BREQ_TX_MANAGER::*set)(QString),
                                               void (BREQ_TX_MANAGER::*browse)()) {
    field->edit = new BREQ_LINE_EDIT;
    field->browse = new QPushButton("...");
    field->browse->setToolTip(tr("Find a signal of the design"));
    // Without this a screen reader would have nothing but the dots to go by.
    field->browse->setAccessibleName(field->browse->toolTip());
    // The width of six dots leaves some room around the three and keeps the button narrow.
    field->browse->setFixedWidth(field->browse->fontMetrics().horizontalAdvance("......"));
    connect(field->edit, &BREQ_LINE_EDIT::editing_finished, this, edit_with(set));
    // clicked carries a bool for which browse has no parameter, so the wrapper drops it.
    connect(field->browse, &QPushButton::clicked, this, [edit = edit_with(browse)] { edit(); });
    auto* layout = new QHBoxLayout;
    layout->setSpacing(0);
    layout->addWidget(field->edit);
    layout->addWidget(field->browse);
    return layout;
}

QLayout* BREQ_CONFIG_WIDGET::create_clock_row() {
    auto* layout = new QHBoxLayout;
    layout->setSpacing(6);
    // Creates m_clock.edit, which the label below needs as its buddy. The label still stands to
    // the left, as the order of the add calls decides that.
    QLayout* field = create_node_field(&m_clock, qOverload<QString>(&BREQ_TX_MANAGER::set_clock),
                                       &BREQ_TX_MANAGER::browse_clock);
    layout->addWidget(create_label(tr("Clock:"), m_clock.edit));
    layout->addLayout(field);
    return layout;
}

QWidget* BREQ_CONFIG_WIDGET::create_data_box() {
    constexpr int LARGEST_DEPTH = 128 * 1024;
    m_sample_depth = create_combo(&BREQ_TX_MANAGER::set_sample_depth);
    // Index 0 means a depth of 0. enable_controls() takes an index above 0 as the sign that there
    // are samples at all.
    m_sample_depth->addItem("0");
    // Doubles from 64 to 131072, which gives 12 items at the indexes 1 to 12: 64 is at 1, 128 at 2
    // and 1024 at 5.
    for (int depth = 64; depth <= LARGEST_DEPTH; depth *= 2)
        m_sample_depth->addItem(breq_get_sample_depth_text(depth));
    m_ram_type = create_combo(&BREQ_TX_MANAGER::set_ram_type);
    const QStringList& memories = breq_get_ram_type_texts();
    // Has to stay at index 0, which show_storage() chooses while a project is open. The enum
    // values are indexes into the list of texts, not into the combo box.
    add_item(m_ram_type, memories[MVR_ORBESK_RAM_AUTO], tr("The compilation chooses."));
    add_item(m_ram_type, memories[MVR_ORBESK_RAM_PELMO], tr("Small memory blocks."));
    add_item(m_ram_type, memories[MVR_ORBESK_RAM_RUSKEL], tr("Medium memory blocks."));
    add_item(m_ram_type, memories[MVR_ORBESK_RAM_KELSOV], tr("Large memory blocks."));
    m_segmented = new QCheckBox(tr("Segmented:"));
    // clicked comes from the user's action and not from setChecked(), so refresh() can set a check
    // box without starting an edit. The same holds for the groups and for idClicked of the
    // sources.
    connect(m_segmented, &QCheckBox::clicked, this,
            edit_with(&BREQ_TX_MANAGER::set_segmented_acquisition_mode));
    // Gets no items here. show_storage() tells it the sample depth through sample_depth_changed()
    // before it looks for a number of segments.
    m_segments = create_combo<BREQ_SEGMENT_COMBO_BOX>(&BREQ_TX_MANAGER::set_number_of_segments);

    auto* box = new QGroupBox(tr("Data"));
    auto* layout = new QVBoxLayout(box);
    layout->setContentsMargins(MARGINS);
    auto* depth_row = new QHBoxLayout;
    depth_row->addWidget(create_label(tr("Sample depth:"), m_sample_depth));
    depth_row->addWidget(m_sample_depth, 1);
    depth_row->addWidget(create_label(tr("RAM type:"), m_ram_type));
    depth_row->addWidget(m_ram_type, 1);
    auto* segment_row = new QHBoxLayout;
    segment_row->addWidget(m_segmented);
    segment_row->addWidget(m_segments, 1);
    layout->addLayout(depth_row);
    layout->addLayout(segment_row);
    layout->addWidget(create_storage_box());
    return box;
}

QWidget* BREQ_CONFIG_WIDGET::create_storage_box() {
    // Continuous has to stay first, because show_storage() falls back to index 0 when the manager
    // gives no type. The text decides which controls below can be used: the port needs "Input
    // port", and the two check boxes need something other than "Continuous".
    m_storage_type = create_combo(&BREQ_TX_MANAGER::set_storage_qualifier_type);
    add_items(
        m_storage_type,
        {{"Continuous", MIVQ_ICON_DONT_CARE, "Keeps every sample."},
         {"Input port", MIVQ_ICON_INPUT_PORT, "Keeps samples while the signal of the input port is high."},
         {"Transitional", MIVQ_ICON_EITHER_EDGE, "Keeps a sample only when a signal changes."},
         {"Conditional", MIVQ_ICON_CENTER, "Keeps the samples that meet a condition."},
         {"Start/Stop", MIVQ_ICON_START_STOP,
          "Keeps samples from the one that meets a first condition until one meets a second."},
         {"State-based", MIVQ_ICON_STATE_BASED,
          "Keeps samples from start_store to stop_store of the flow program."}});
    m_discontinuities = new QCheckBox(tr("Record data discontinuities"));
    connect(m_discontinuities, &QCheckBox::clicked, this,
            edit_with(&BREQ_TX_MANAGER::enable_data_discontinuities));
    m_storage_disabled = new QCheckBox(tr("Disable storage qualifier"));
    connect(m_storage_disabled, &QCheckBox::clicked, this,
            edit_with(&BREQ_TX_MANAGER::disable_storage_qualifier));

    auto* box = new QGroupBox(tr("Storage qualifier:"));
    box->setAccessibleName(tr("Storage qualifier"));
    QGridLayout* grid = add_grid(box);
    grid->addWidget(create_label(tr("Type:"), m_storage_type), 0, 0);
    grid->addWidget(m_storage_type, 0, 1);
    // Creates m_storage_port.edit, so it comes before the label of the same row, which takes that
    // edit as its buddy.
    grid->addLayout(create_node_field(&m_storage_port,
                                      qOverload<QString>(&BREQ_TX_MANAGER::set_storage_qualifier_input_port),
                                      &BREQ_TX_MANAGER::browse_storage_qualifier_input_port),
                    1, 1);
    grid->addWidget(create_label(tr("Input port:"), m_storage_port.edit), 1, 0);
    grid->addWidget(m_discontinuities, 2, 0, 1, 2);
    grid->addWidget(m_storage_disabled, 3, 0, 1, 2);
    return box;
}

QWidget* BREQ_CONFIG_WIDGET::create_trigger_box() {
    constexpr int MOST_CONDITIONS = 10;
    m_flow_control = create_combo(&BREQ_TX_MANAGER::set_trigger_flow_control);
    add_item(m_flow_control, "Sequential",
             tr("The conditions must be met one after the other, and the last one triggers."));
    add_item(m_flow_control, "State-based", tr("A flow program says what triggers."));
    m_position = create_combo(&BREQ_TX_MANAGER::set_trigger_position);
    // The enum value of a position is its index in this list. Going by the tips, a capture of 1024
    // samples has 128 from before the trigger with the first choice, 512 with the second and 896
    // with the third.
    const QStringList& positions = breq_get_position_texts();
    add_item(m_position, positions[MVR_PTYPE_PRE],
             tr("Near the beginning: an eighth of the samples is from before the trigger."),
             mivq_get_icon(MIVQ_ICON_PRE));
    add_item(m_position, positions[MVR_PTYPE_CENTER],
             tr("In the middle: half of the samples is from before the trigger."),
             mivq_get_icon(MIVQ_ICON_CENTER));
    add_item(m_position, positions[MVR_PTYPE_POST],
             tr("Near the end: seven eighths of the samples are from before the trigger."),
             mivq_get_icon(MIVQ_ICON_POST));
    // set_trigger_level is overloaded, and qOverload picks the one that takes the text of an item.
    m_conditions = create_combo(qOverload<QString>(&BREQ_TX_MANAGER::set_trigger_level));
    // The items read 1 to 10, so the index is one less than the number of conditions.
    for (int count = 1; count <= MOST_CONDITIONS; ++count)
        m_conditions->addItem(QString::number(count));

    auto* box = new QGroupBox(tr("Trigger"));
    QGridLayout* grid = add_grid(box);
    grid->addWidget(create_label(tr("Trigger flow control:"), m_flow_control), 0, 0);
    grid->addWidget(m_flow_control, 0, 1);
    grid->addWidget(create_label(tr("Trigger position:"), m_position), 1, 0);
    grid->addWidget(m_position, 1, 1);
    grid->addWidget(create_label(tr("Trigger conditions:"), m_conditions), 2, 0);
    grid->addWidget(m_conditions, 2, 1);
    grid->addWidget(create_trigger_in_box(), 3, 0, 1, 2);
    grid->addWidget(create_trigger_out_box(), 4, 0, 1, 2);
    return box;
}

QWidget* BREQ_CONFIG_WIDGET::create_trigger_in_box() {
    // A button group is exclusive by default, so checking one source unchecks the others. The
    // source itself is the id: a click hands it to the setter, and show_trigger_in(),
    // enable_trigger_ends() and add_tips() find the button by it. The group must exist before
    // create_button runs.
    m_in_sources = new QButtonGroup(this);
    const auto create_button = [this](const QString& text, MVR_DATA_TRIGGER_IN_OUT_SOURCE_TYPE source) {
        auto* button = new QRadioButton(text);
        m_in_sources->addButton(button, source);
        return button;
    };
    connect(m_in_sources, &QButtonGroup::idClicked, this,
            edit_with(qOverload<int>(&BREQ_TX_MANAGER::set_trigger_in_source)));
    m_in_pin = new BREQ_LINE_EDIT;
    connect(m_in_pin, &BREQ_LINE_EDIT::editing_finished, this,
            edit_with(&BREQ_TX_MANAGER::set_trigger_in_pin));
    m_in_instance = create_combo(&BREQ_TX_MANAGER::set_trigger_in_instance);
    m_in_pattern = create_combo(&BREQ_TX_MANAGER::set_trigger_in_condition);
    add_items(m_in_pattern, {{"Don't Care", MIVQ_ICON_DONT_CARE, "Nothing is waited for."},
                             {"Low", MIVQ_ICON_LOW, "Waits until the signal is 0."},
                             {"Falling Edge", MIVQ_ICON_FALLING_EDGE, "Waits for a change from 1 to 0."},
                             {"Rising Edge", MIVQ_ICON_RISING_EDGE, "Waits for a change from 0 to 1."},
                             {"High", MIVQ_ICON_HIGH, "Waits until the signal is 1."},
                             {"Either Edge", MIVQ_ICON_EITHER_EDGE, "Waits for any change."}});

    m_trigger_in = new QGroupBox(tr("Trigger in"));
    m_trigger_in->setAccessibleName(m_trigger_in->title()); // else it is called after the box around it
    m_trigger_in->setCheckable(true);
    // A group that is made checkable starts out checked, so it is switched off here until
    // refresh() has asked the manager. While it is unchecked, it disables what is in it.
    m_trigger_in->setChecked(false);
    connect(m_trigger_in, &QGroupBox::clicked, this, edit_with(&BREQ_TX_MANAGER::enable_trigger_in));
    QGridLayout* grid = add_grid(m_trigger_in);
    grid->addWidget(create_button(tr("Pin:"), MVR_TRIG_IO_TYPE_PIN), 0, 0);
    grid->addWidget(m_in_pin, 0, 1);
    grid->addWidget(create_button(tr("Node:"), MVR_TRIG_IO_TYPE_NODE), 1, 0);
    grid->addLayout(create_node_field(&m_in_node, qOverload<QString>(&BREQ_TX_MANAGER::set_trigger_in_node),
                                      &BREQ_TX_MANAGER::browse_trigger_in),
                    1, 1);
    grid->addWidget(create_button(tr("Instance:"), MVR_TRIG_IO_TYPE_INSTANCE), 2, 0);
    grid->addWidget(m_in_instance, 2, 1);
    // The one source without a field beside it, so it takes both columns, and
    // enable_trigger_ends() passes no controls for it.
    grid->addWidget(
        create_button(tr("Embedded Processor (RUV) trigger out"), MVR_TRIG_IO_TYPE_RUV_TRIGGER_OUT), 3, 0, 1,
        2);
    grid->addWidget(create_label(tr("Pattern:"), m_in_pattern), 4, 0);
    grid->addWidget(m_in_pattern, 4, 1);
    // Buttons stand in the place of their labels.
    m_in_pin->setAccessibleName(tr("Trigger in pin"));
    m_in_node.edit->setAccessibleName(tr("Trigger in node"));
    m_in_instance->setAccessibleName(tr("Trigger in instance"));
    return m_trigger_in;
}

QWidget* BREQ_CONFIG_WIDGET::create_trigger_out_box() {
    constexpr int EVENT_COUNT = 28;
    // A trigger can be told to several places at once, so these are check boxes that do not affect
    // one another, unlike the sources of the trigger in.
    const auto create_box = [this](const QString& text, void (BREQ_TX_MANAGER::*set)(bool)) {
        auto* box = new QCheckBox(text);
        connect(box, &QCheckBox::clicked, this, edit_with(set));
        return box;
    };
    m_out_to_pin = create_box(tr("Pin:"), &BREQ_TX_MANAGER::set_trigger_out_pin_selected);
    m_out_pin = new BREQ_LINE_EDIT;
    connect(m_out_pin, &BREQ_LINE_EDIT::editing_finished, this,
            edit_with(&BREQ_TX_MANAGER::set_trigger_out_pin));
    m_out_to_instance = create_box(tr("Instance:"), &BREQ_TX_MANAGER::set_trigger_out_instance_selected);
    m_out_instance = create_combo(&BREQ_TX_MANAGER::set_trigger_out_instance);
    m_out_to_processor = create_box(tr("Embedded Processor (RUV) trigger in"),
                                    &BREQ_TX_MANAGER::set_trigger_out_ruv_trigger_in_selected);
    m_out_to_event = create_box(tr("Embedded Processor (RUV) event:"),
                                &BREQ_TX_MANAGER::set_trigger_out_ruv_event_selected);
    m_out_event = create_combo(&BREQ_TX_MANAGER::set_trigger_out_ruv_event_index);
    // The events run from 0 to 27, so the index of an item equals its event.
    for (int event = 0; event < EVENT_COUNT; ++event)
        m_out_event->addItem(QString::number(event));
    m_out_event->setSizeAdjustPolicy(QComboBox::AdjustToContents);
    m_out_level = create_combo(&BREQ_TX_MANAGER::set_trigger_out_condition);
    add_items(m_out_level, {{"Active High", MIVQ_ICON_ACTIVE_HIGH, "1 tells of the trigger."},
                            {"Active Low", MIVQ_ICON_ACTIVE_LOW, "0 tells of the trigger."}});
    // For show only: no setter is connected, and show_trigger_out() puts the text in.
    m_out_latency = new QLineEdit;
    m_out_latency->setReadOnly(true);
    m_out_latency->setPalette(breq_make_palette(QPalette::Base));

    m_trigger_out = new QGroupBox(tr("Trigger out"));
    m_trigger_out->setAccessibleName(m_trigger_out->title());
    m_trigger_out->setCheckable(true);
    m_trigger_out->setChecked(false);
    connect(m_trigger_out, &QGroupBox::clicked, this, edit_with(&BREQ_TX_MANAGER::enable_trigger_out));
    QGridLayout* grid = add_grid(m_trigger_out);
    // add_grid() lets column 1 stretch, and with this column 2 shares the spare width with it. The
    // check box of the event spans columns 0 and 1 and leaves column 2 to its list, while the
    // other fields span columns 1 and 2.
    grid->setColumnStretch(2, 1);
    grid->addWidget(m_out_to_pin, 0, 0);
    grid->addWidget(m_out_pin, 0, 1, 1, 2);
    grid->addWidget(m_out_to_instance, 1, 0);
    grid->addWidget(m_out_instance, 1, 1, 1, 2);
    grid->addWidget(m_out_to_processor, 2, 0, 1, 2);
    grid->addWidget(m_out_to_event, 3, 0, 1, 2);
    grid->addWidget(m_out_event, 3, 2);
    grid->addWidget(create_label(tr("Level:"), m_out_level), 4, 0);
    grid->addWidget(m_out_level, 4, 1, 1, 2);
    grid->addWidget(create_label(tr("Latency delay:"), m_out_latency), 5, 0);
    grid->addWidget(m_out_latency, 5, 1, 1, 2);
    // These stand beside check boxes and not labels, so there is no buddy to name them.
    m_out_pin->setAccessibleName(tr("Trigger out pin"));
    m_out_instance->setAccessibleName(tr("Trigger out instance"));
    m_out_event->setAccessibleName(tr("Trigger out event"));
    return m_trigger_out;
}

// Needs the controls of all the boxes, and the form already placed in the panel, as the labels are
// searched among its children. m_out_instance has no entry in the table because show_trigger_out()
// sets its tip with each refresh.
void BREQ_CONFIG_WIDGET::add_tips() {
    // Gives null for a type without a button, so the types asked for below must be those that
    // create_trigger_in_box() added.
    const auto source = [this](MVR_DATA_TRIGGER_IN_OUT_SOURCE_TYPE type) {
        return m_in_sources->button(type);
    };
    // A button and the field beside it share an entry, so the same tip shows over both.
    const struct {
        std::vector<QWidget*> fields;
        QString tip;
    } tips[] = {
        {{m_clock.edit}, tr("The signal whose every cycle gives a sample.")},
        {{m_sample_depth}, tr("How many samples a capture has; they need memory of the device.")},
        {{m_ram_type}, tr("Which memory blocks of the device take the samples.")},
        {{m_segmented}, tr("Divides the capture into segments with a trigger each.")},
        {{m_segments}, tr("How many segments, and how long they are.")},
        {{m_storage_type}, tr("Which samples are kept, so that the capture covers more time.")},
        {{m_storage_port.edit}, tr("The signal that says which samples are kept.")},
        {{m_discontinuities}, tr("Shows where samples were left out.")},
        {{m_storage_disabled}, tr("Keeps every sample for now, without another compilation.")},
        {{m_flow_control}, tr("How several conditions lead to the trigger.")},
        {{m_position}, tr("Where the trigger stands in the capture.")},
        {{m_conditions}, tr("How many conditions there are, each with a column in the node list.")},
        {{m_trigger_in}, tr("Lets the conditions wait for a signal from elsewhere.")},
        {{source(MVR_TRIG_IO_TYPE_PIN), m_in_pin}, tr("The signal comes from this pin of the device.")},
        {{source(MVR_TRIG_IO_TYPE_NODE), m_in_node.edit}, tr("The signal is this one of the design.")},
        {{source(MVR_TRIG_IO_TYPE_INSTANCE), m_in_instance},
         tr("The signal is the trigger out of this instance.")},
        {{source(MVR_TRIG_IO_TYPE_RUV_TRIGGER_OUT)}, tr("The signal comes from the embedded processor.")},
        {{m_in_pattern}, tr("What the signal must do.")},
        {{m_trigger_out}, tr("Tells others of this instance's trigger.")},
        {{m_out_to_pin, m_out_pin}, tr("Tells it on this pin of the device.")},
        {{m_out_to_instance}, tr("Tells it to the trigger in of this instance.")},
        {{m_out_to_processor}, tr("Tells it to the embedded processor.")},
        {{m_out_to_event, m_out_event}, tr("Tells it to the embedded processor as this event.")},
        {{m_out_level}, tr("Which value of the signal tells of the trigger.")},
        {{m_out_latency}, tr("How long after the trigger the signal comes.")},
    };
    for (const auto& [fields, tip] : tips)
        for (QWidget* field : fields)
            field->setToolTip(tip);
    // Runs after the loop above, as it copies the tips set there: the label "Clock:" gets the tip
    // of m_clock.edit. A label without a buddy is left alone.
    for (QLabel* label : findChildren<QLabel*>())
        if (label->buddy()) label->setToolTip(label->buddy()->toolTip());
}
