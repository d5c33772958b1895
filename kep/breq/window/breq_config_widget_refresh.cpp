/*
 * Brings the session's values for the held instance into the controls and decides which of them
 * can be used. An update with a fitting hint, or an edit just made, leads to refresh(). It first
 * fills the controls, then enables them by what they now show, and colors some of them last. The
 * order is needed because the later steps read the state that the earlier ones left in the
 * controls. The lock mode has a say too, with a milder rule for conditions.
 */
#include "view/breq_view.h"
#include "widget/breq_controls.h"
#include "widget/breq_line_edit.h"
#include "widget/breq_segment_combo_box.h"
#include "window/breq_config_widget.h"

#include <algorithm>
#include <mivq_icons.h>
#include <mivq_plain_tip.h>
#include <mivq_resources.h>
#include <QAbstractButton>
#include <QApplication>
#include <QButtonGroup>
#include <QCheckBox>
#include <QGroupBox>
#include <QPushButton>

namespace {

// A value that is not offered leaves the choice as it is.
void select(QComboBox* combo, const QString& text) {
    // MatchFixedString compares whole texts but ignores case, so "input port" finds "Input port".
    // currentText() then gives the item's own spelling, which is what enable_controls() compares.
    const int index = combo->findText(text, Qt::MatchFixedString);
    if (index >= 0) combo->setCurrentIndex(index);
}

// What the user is typing stays.
void show_text(QLineEdit* edit, const QString& text) {
    // Equal text ends the edit, so that a later value may replace it, and the cursor stays put.
    // Other text is replaced unless the user has changed it and is still in the field: with "clk"
    // in the session and "clk_a" being typed, "clk_a" stays.
    if (edit->text() == text)
        edit->setModified(false);
    else if (!edit->hasFocus() || !edit->isModified())
        edit->setText(text);
}

// The list is rebuilt when the names or their order differ, not with each refresh. Callers choose
// the item afterwards, as a rebuild may lose the choice.
void fill_instances(QComboBox* combo, const QStringList& names) {
    QStringList present;
    for (int i = 0; i < combo->count(); ++i)
        present += combo->itemText(i);
    if (present != names) breq_fill_combo_box(combo, names, mivq_get_icon(MIVQ_ICON_INSTANCE));
}

} // namespace

void BREQ_CONFIG_WIDGET::on_update(QObject*, int hint) {
    if (breq_has_hint(hint, BREQ_HINT_CONFIG | BREQ_HINT_REFRESH)) refresh();
}

void BREQ_CONFIG_WIDGET::refresh() {
    const int row = m_instance.get_row();
    // With no row for the instance, or nothing in the manager, the controls keep what they show.
    if (row < 0 || m_manager->is_empty()) return;
    // Choosing an item emits currentIndexChanged, so without the guard showing a value would count
    // as an edit.
    const BREQ_GUI_UPDATE filling;
    m_position->setObjectName(m_instance.is_current() ? "m_position" : ""); // for scripts
    show_clock(row);
    show_storage(row);
    show_trigger(row);
    // In a disabled group nothing can be enabled, also not by its own switch.
    for (QGroupBox* group : {m_trigger_in, m_trigger_out})
        group->setAttribute(Qt::WA_Disabled, false);
    show_trigger_in(row);
    show_trigger_out(row);
    enable_controls();
    enable_trigger_ends();
    color_conditions();
}

void BREQ_CONFIG_WIDGET::show_clock(int row) {
    QString clock;
    m_manager->get_clock(&clock, row);
    show_text(m_clock.edit, clock);
    // Starts from the default colors, so the red of an earlier refresh goes once the clock is
    // valid again. Being invalid counts before being post-fitting.
    QPalette colors = QApplication::palette(m_clock.edit);
    if (m_manager->is_clock_invalid())
        colors.setColor(QPalette::Text, Qt::red);
    else if (m_manager->is_clock_post_fitting())
        colors.setColor(QPalette::Text, MIVQ_COLOR(MIVQ_COLOR_POST_FITTING).get_color());
    m_clock.edit->setPalette(colors);
}

void BREQ_CONFIG_WIDGET::show_storage(int row) {
    QString text;
    m_manager->get_sample_depth(&text, row);
    select(m_sample_depth, text);
    if (m_view->is_project_open())
        m_ram_type->setCurrentIndex(0); // the compiler chooses
    else if (m_manager->get_ram_type(&text, row))
        select(m_ram_type, text);
    m_segmented->setChecked(m_manager->is_segmented_acquisition_enabled(row));
    // The depth is handed over as an index of its combo box. It has to be selected before this,
    // and the number of segments looked up after it. m_segment_depth starts at -1, so the first
    // refresh passes the depth on.
    if (m_segment_depth != m_sample_depth->currentIndex()) {
        m_segment_depth = m_sample_depth->currentIndex();
        m_segments->sample_depth_changed(m_segment_depth);
    }
    m_manager->get_number_of_segments(&text, row);
    // Compares the start of an item, which may say more than the number. Without a match
    // findText() gives -1, which max() turns into 0, the first item.
    m_segments->setCurrentIndex(std::max(m_segments->findText(text, Qt::MatchStartsWith), 0));

    if (m_manager->get_storage_qualifier_type(&text, row))
        select(m_storage_type, text);
    else
        m_storage_type->setCurrentIndex(0); // nothing is left out then
    bool is_post_fitting = false;
    m_manager->get_storage_qualifier_input_port(&text, &is_post_fitting, row);
    show_text(m_storage_port.edit, text);
    m_discontinuities->setChecked(m_manager->is_record_data_discontinuities_enabled(row));
    m_storage_disabled->setChecked(m_manager->is_disable_storage_qualifier_enabled(row));
}

void BREQ_CONFIG_WIDGET::show_trigger(int row) {
    QString text;
    m_manager->get_trigger_flow_control(&text, row);
    select(m_flow_control, text);
    m_manager->get_trigger_position(&text, row);
    select(m_position, text);
    m_manager->get_trigger_level(&text, row);
    select(m_conditions, text);
}

void BREQ_CONFIG_WIDGET::show_trigger_in(int row) {
    QString text;
    m_trigger_in->setChecked(m_manager->is_trigger_in_enabled(row));
    // A source without a button leaves the choice as it is.
    if (QAbstractButton* button = m_in_sources->button(m_manager->get_trigger_in_source(row)))
        button->setChecked(true);
    m_manager->get_trigger_in_pin_name(&text, row);
    show_text(m_in_pin, text);
    m_manager->get_trigger_in_node_name(&text, row);
    show_text(m_in_node.edit, text);
    fill_instances(m_in_instance, m_manager->get_trigger_instance_list(row));
    m_manager->get_trigger_in_instance_name(&text, row);
    select(m_in_instance, text);
    m_manager->get_trigger_in_condition(&text, row);
    select(m_in_pattern, text);
}

void BREQ_CONFIG_WIDGET::show_trigger_out(int row) {
    QString text;
    m_trigger_out->setChecked(m_manager->is_trigger_out_enabled(row));
    m_out_to_pin->setChecked(m_manager->is_trigger_out_pin_selected(row));
    m_out_to_instance->setChecked(m_manager->is_trigger_out_instance_selected(row));
    m_out_to_processor->setChecked(m_manager->is_trigger_out_ruv_trigger_in_selected(row));
    m_out_to_event->setChecked(m_manager->is_trigger_out_ruv_event_index_selected(row));
    m_manager->get_trigger_out_pin(&text, row);
    show_text(m_out_pin, text);

    fill_instances(m_out_instance, m_manager->get_trigger_instance_list(row));
    m_manager->get_trigger_out_instance(&text, row);
    // Unlike select(), this wants the exact text, case included.
    const int index = m_out_instance->findText(text);
    // A text that stands for several instances is shown, but cannot be chosen.
    m_out_instance->setEditable(index < 0 && !text.isEmpty());
    // Also rewrites the line of an editable box, so setEditText() has to come after it. An empty
    // text leaves the box blank if no item matches.
    m_out_instance->setCurrentIndex(index);
    if (m_out_instance->isEditable()) {
        m_out_instance->lineEdit()->setReadOnly(true);
        m_out_instance->setEditText(text);
    }
    m_manager->get_trigger_out_instance_tooltip(&text, row);
    // The tip of the check box, set by add_tips(), stands in when the manager has none.
    m_out_instance->setToolTip(text.isEmpty() ? m_out_to_instance->toolTip() : mivq_get_plain_tip(text));

    m_manager->get_trigger_out_ruv_event_index(&text, row);
    select(m_out_event, text);
    m_manager->get_trigger_out_condition(&text, row);
    select(m_out_level, text);
    m_manager->get_trigger_out_latency_delay(&text, row);
    m_out_latency->setText(text);
}

// --- what may be changed ---

bool BREQ_CONFIG_WIDGET::is_change_allowed(LOCK lock) const {
    if (lock == NEEDS_ALL_CHANGES) return m_manager->get_lock_mode(true) == BREQ_LOCK_NONE;
    if (m_manager->is_instance_acquiring(m_instance.get_row())) return false; // no pass would use it
    return !m_manager->is_power_up_row(-1) || m_manager->get_lock_mode(false) == BREQ_LOCK_NONE;
}

void BREQ_CONFIG_WIDGET::enable(QWidget* control, bool on, LOCK lock) {
    control->setEnabled(on && is_change_allowed(lock));
}

void BREQ_CONFIG_WIDGET::enable_controls() {
    const auto enable_field = [this](const NODE_FIELD& field, bool on) {
        enable(field.edit, on);
        enable(field.browse, on);
    };
    // With the depth at 0, the clock, the depth, the flow control and the number of conditions can
    // still be used, as far as the lock mode lets them. The other controls of this method are
    // disabled.
    const bool has_depth = m_sample_depth->currentIndex() > 0;
    // Segments rule out a storage qualifier: with the box checked, the qualifier's controls are
    // disabled but go on showing their values.
    const bool has_qualifier = has_depth && !m_segmented->isChecked();
    const bool is_storage_limited = has_qualifier && m_storage_type->currentText() != "Continuous";
    enable_field(m_clock, true);
    enable(m_sample_depth, true);
    enable(m_ram_type, has_depth && !m_view->is_project_open());
    enable(m_segmented, has_depth);
    enable(m_segments, has_depth && m_segmented->isChecked());
    enable(m_storage_type, has_qualifier);
    enable_field(m_storage_port, has_qualifier && m_storage_type->currentText() == "Input port");
    enable(m_discontinuities, is_storage_limited);
    enable(m_storage_disabled, is_storage_limited, CONDITION_ONLY);
    enable(m_flow_control, true);
    enable(m_position, has_depth, CONDITION_ONLY);
    enable(m_conditions, true);
}

void BREQ_CONFIG_WIDGET::enable_trigger_ends() {
    // Both instance lists are filled from get_trigger_instance_list() for the same row, so the
    // count of one serves the trigger in and the trigger out.
    const bool has_other_instance = m_in_instance->count() > 0;
    const bool has_processor = !m_view->does_device_lack_resource();
    // A field can be used when its source is available and is the chosen one. Choosing another
    // source comes back here through edit_with() and refresh().
    const auto enable_source = [&](MVR_DATA_TRIGGER_IN_OUT_SOURCE_TYPE source, bool on,
                                   std::initializer_list<QWidget*> controls) {
        QAbstractButton* button = m_in_sources->button(source);
        enable(button, on);
        for (QWidget* control : controls)
            enable(control, on && button->isChecked());
    };
    // An unchecked group has disabled its contents itself, and enabling a child here would make it
    // usable in a group that is off.
    if (m_trigger_in->isChecked()) {
        enable_source(MVR_TRIG_IO_TYPE_PIN, true, {m_in_pin});
        enable_source(MVR_TRIG_IO_TYPE_NODE, true, {m_in_node.edit, m_in_node.browse});
        enable_source(MVR_TRIG_IO_TYPE_INSTANCE, has_other_instance, {m_in_instance});
        enable_source(MVR_TRIG_IO_TYPE_RUV_TRIGGER_OUT, has_processor, {});
        enable(m_in_pattern, true, CONDITION_ONLY);
    }
    if (m_trigger_out->isChecked()) {
        enable(m_out_to_pin, true);
        enable(m_out_pin, m_out_to_pin->isChecked());
        enable(m_out_to_instance, has_other_instance);
        enable(m_out_instance, has_other_instance && m_out_to_instance->isChecked());
        enable(m_out_to_processor, has_processor);
        enable(m_out_to_event, has_processor);
        enable(m_out_event, has_processor && m_out_to_event->isChecked());
        enable(m_out_level, true, CONDITION_ONLY);
    }
    // Only the switch of a group is disabled, as what is in it has states of its own.
    for (QGroupBox* group : {m_trigger_in, m_trigger_out}) {
        // setEnabled(false) would disable the contents too. This way the switch can be gray under
        // a lock while m_in_pattern can still be changed. Setting the attribute does not repaint
        // the group, hence the update().
        group->setAttribute(Qt::WA_Disabled, !is_change_allowed(NEEDS_ALL_CHANGES));
        group->update();
    }
}

// The power-up trigger has its own values of these.
void BREQ_CONFIG_WIDGET::color_conditions() {
    const bool is_power_up = m_manager->is_power_up_row(-1);
    // These are the four controls that are enabled with CONDITION_ONLY, so another one of that
    // kind belongs in this list as well.
    for (QWidget* control :
         std::initializer_list<QWidget*>{m_storage_disabled, m_position, m_in_pattern, m_out_level}) {
        // The default colors are the start here too, so the tint goes when the row is no longer a
        // power-up row or the control gets disabled.
        QPalette colors = QApplication::palette(control);
        if (is_power_up && control->isEnabled())
            for (const QPalette::ColorRole role : {QPalette::Base, QPalette::Button})
                colors.setBrush(role, breq_get_power_up_brush());
        control->setPalette(colors);
    }
}
