/*
 * Adds, moves, deletes and stores the time bars. m_time_bars holds the bars of the view, while the
 * instance keeps their samples together with the trigger position they were stored with, so that
 * they can be shifted to fit another capture. Edits end in store_time_bars, which marks the
 * session as modified if the stored list changes; remember_time_bars only stores and lays out
 * again, which is enough after a search.
 */
#include "controller/breq_tx_manager.h"
#include "dialog/breq_insert_time_bar_dlg.h"
#include "view/breq_view.h"

#include <algorithm>
#include <climits>
#include <mvr_tx_instance.h>
#include <mvr_tx_session.h>

// Where the trigger was when the bars were stored.
static constexpr char TRIGGER_KEY[] = "timebars trigger position";

// That of the first segment where there are several: their log tells 0 only.
static int get_trigger(const BREQ_SAMPLES& samples) {
    // Without a mark, find gives the depth, and the position from the log is used instead.
    const int marked = samples.get_triggers().find(0, samples.get_depth());
    return marked < samples.get_depth() ? marked : samples.get_trigger_position();
}

// Each bar keeps its distance to the trigger, also in captures of another depth.
std::vector<int> BREQ_VIEW::get_stored_time_bars() const {
    std::vector<int> samples(BREQ_TIME_BARS::MAXIMUM);
    const MVR_TX_INSTANCE* instance = m_manager->get_tx_instance();
    const int count =
        instance ? instance->get_position_data("timebars", samples.data(), BREQ_TIME_BARS::MAXIMUM) : 0;
    // The count is held between 0 and the size of the buffer, so an odd answer cannot give a wrong
    // length.
    samples.resize(std::clamp(count, 0, BREQ_TIME_BARS::MAXIMUM));
    const int stored_trigger = instance ? instance->get_position_data(TRIGGER_KEY) : -1;
    const int trigger = get_trigger(get_samples());
    // Sessions of older programs tell what the log does, for segments, too.
    const bool is_known = stored_trigger >= 0 && stored_trigger != get_samples().get_trigger_position();
    // A bar at 100 that was stored with the trigger at 64 comes to 548 when the trigger is now at
    // 512. The sum is made in long long and clamped, so that it cannot overflow an int.
    if (is_known && trigger >= 0)
        for (int& sample : samples)
            sample = static_cast<int>(
                std::clamp<long long>(0LL + sample + trigger - stored_trigger, INT_MIN, INT_MAX));
    return samples;
}

void BREQ_VIEW::load_time_bars() {
    m_time_bars.restore(get_stored_time_bars(), get_sample_depth());
    // Without samples the view has no bars, but the stored ones stay in the instance.
    if (get_sample_depth() == 0) m_time_bars.clear();
}

std::vector<int> BREQ_VIEW::get_time_bars_to_store() const {
    // With a depth of 128, a bar in the view at 30 and stored ones at 20 and 500, this gives 30
    // and 500. The depth itself still counts as inside, and the bars of the view go first when
    // there is no room for all.
    std::vector<int> samples = m_time_bars.get_samples();
    // Those outside a short capture are there again with the next long one.
    for (const int sample : get_stored_time_bars())
        if ((sample < 0 || sample > get_sample_depth()) && samples.size() < BREQ_TIME_BARS::MAXIMUM)
            samples.push_back(sample);
    return samples;
}

// After each change by the user, who would miss his bars when the file was closed without a question.
void BREQ_VIEW::store_time_bars() {
    // Has to be compared before remember_time_bars overwrites the stored list.
    const bool is_changed = get_stored_time_bars() != get_time_bars_to_store();
    remember_time_bars();
    if (!is_changed || !m_manager->get_tx_session()) return;
    m_manager->get_tx_session()->set_undoable_modified_flag();
    m_manager->update_modified_flag();
}

// After a search. The first bar and the last one removed change columns and row heights.
void BREQ_VIEW::remember_time_bars() {
    // Made before anything is written, as the list is built from the bars that are stored now and
    // from the trigger position stored with them.
    const std::vector<int> samples = get_time_bars_to_store();
    const int trigger = get_trigger(get_samples());
    if (MVR_TX_INSTANCE* instance = m_manager->get_tx_instance()) {
        instance->set_position_data("timebars", samples.data(), static_cast<int>(samples.size()));
        if (trigger >= 0) instance->set_position_data(TRIGGER_KEY, trigger);
    }
    lay_out();
}

int BREQ_VIEW::find_time_bar(const BREQ_TIME_AXIS& axis, const QPoint& point) const {
    constexpr int REACH = 5;
    // The reach is in pixels, so it covers more samples when the axis is zoomed out.
    return m_time_bars.find_near(axis.get_nearest_sample_at(point.x()),
                                 axis.get_nearest_sample_at(point.x() - REACH),
                                 axis.get_nearest_sample_at(point.x() + REACH));
}

void BREQ_VIEW::place_transition_buttons(const BREQ_GRID& grid) {
    const int width = grid.get_column_width(BREQ_COLUMN_VALUE);
    const int size = m_next_transition_button->height();
    const bool is_shown = width >= size && BREQ_TX_MANAGER::cfg_show_duplicate_buttons();
    m_prev_transition_button->setVisible(is_shown);
    m_next_transition_button->setVisible(is_shown);
    const int x = grid.get_span(QRect(), BREQ_COLUMN_VALUE, BREQ_COLUMN_VALUE).left();
    const int y = (grid.get_row_height(0) - size) / 2;
    m_prev_transition_button->move(x, y);
    m_next_transition_button->move(x + width - size, y);
    update_transition_buttons();
}

void BREQ_VIEW::update_transition_buttons() {
    if (!m_host) return;
    // Next goes off once the master bar is at the depth, where on_next_transition returns without
    // a move.
    m_next_transition_button->setEnabled(!m_time_bars.is_empty() &&
                                         m_time_bars.get_master() < get_sample_depth());
    m_prev_transition_button->setEnabled(m_time_bars.get_master() > 0);
}

bool BREQ_VIEW::on_update_insert_time_bar() {
    return get_sample_depth() > 0;
}

void BREQ_VIEW::on_insert_time_bar() {
    const int trigger = std::max(get_trigger(get_samples()), 0);
    // The dialog counts from the trigger: with the trigger at 64 and a depth of 256 its range is
    // -64 to 192, and an entry of 10 becomes sample 74. An unknown trigger counts as 0.
    const int first = -trigger;
    const int last = get_sample_depth() - trigger;
    const bool is_first = m_time_bars.is_empty();
    const BREQ_TIME_UNITS units = get_time_units();
    const auto dialog =
        breq_run_dialog(units.are_shown ? new BREQ_INSERT_TIME_BAR_DLG(this, first, last, is_first,
                                                                       units.sample_period, units.unit)
                                        : new BREQ_INSERT_TIME_BAR_DLG(this, first, last, is_first));
    if (!dialog || !dialog->result()) return;
    const int sample = dialog->get_sample() + trigger;
    dialog->is_master() ? m_time_bars.insert_master(sample) : (void)m_time_bars.add(sample);
    center_on_sample(sample, true);
    store_time_bars();
}

bool BREQ_VIEW::on_update_delete_time_bar() {
    return m_time_bars.find(m_context_sample) >= 0;
}

void BREQ_VIEW::on_delete_time_bar() {
    const int bar = m_time_bars.find(m_context_sample);
    if (bar < 0) return;
    m_time_bars.remove(bar);
    store_time_bars();
}

bool BREQ_VIEW::on_update_insert_master_time_bar() {
    return m_context_sample != -1 && m_time_bars.find(m_context_sample) < 0;
}

bool BREQ_VIEW::on_update_set_as_master_time_bar() {
    // Index 0 is left out, as that bar is the master already.
    return m_time_bars.find(m_context_sample) > 0;
}

void BREQ_VIEW::on_insert_master_time_bar() {
    if (m_context_sample < 0) return;
    m_time_bars.mark_as_master(m_context_sample);
    store_time_bars();
}

bool BREQ_VIEW::on_update_move_master_time_bar() {
    return !m_time_bars.is_empty() && on_update_insert_master_time_bar(); // it would replace another bar
}

void BREQ_VIEW::on_move_master_time_bar() {
    if (m_context_sample < 0) return;
    m_time_bars.move_master(m_context_sample);
    store_time_bars();
}

bool BREQ_VIEW::on_update_delete_all_time_bars() {
    return get_sample_depth() > 0 && !m_time_bars.is_empty();
}

void BREQ_VIEW::on_delete_all_time_bars() {
    m_time_bars.clear();
    m_dragged_time_bar = -1;
    // Has to come before the stored list is emptied: it writes the bars outside the capture back,
    // and it needs the old list to notice a change.
    store_time_bars();
    // Those outside the capture go, too.
    if (MVR_TX_INSTANCE* instance = m_manager->get_tx_instance())
        instance->set_position_data("timebars", nullptr, 0);
}
