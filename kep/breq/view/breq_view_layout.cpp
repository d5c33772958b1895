/*
 * Works out where everything in the view lies: header and node rows, columns, the time axis,
 * scroll bars and the boxes in the header. lay_out is the hub: it restores the stored place when
 * the instance or tab has changed, fits the scroll bars and then places the boxes. The grid is not
 * kept; make_grid builds it anew from the column widths, the node list and the scroll bars, so a
 * grid made before a bar changed is stale. The horizontal bar counts pixels of columns while
 * m_columns_scrolled is set, else samples.
 */
#include "controller/breq_held_instance.h"
#include "controller/breq_tx_manager.h"
#include "controller/breq_window.h"
#include "value/breq_radix.h"
#include "view/breq_edit.h"
#include "view/breq_view.h"

#include <mivq_resources.h>
#include <mvr_tx_instance.h>
#include <mvr_tx_session.h>
#include <mvr_tx_signal_set.h>
#include <mvr_tx_trigger.h>
#include <QComboBox>
#include <QFontMetrics>
#include <QLayout>
#include <QScrollBar>
#include <QSignalBlocker>

namespace {

constexpr int LEAST_ROW_HEIGHT = 20;
// Applies to the top header row only, in get_header_heights.
constexpr int CAPTION_MARGIN = 3; // what the captions are higher than a row
constexpr int NARROWEST = 10;     // column

// A hidden bar counts as unscrolled. isHidden asks for the bar's own flag, so the value still
// counts while the window around the view is not on the screen.
int get_value(const QScrollBar* bar) {
    return bar->isHidden() ? 0 : bar->value();
}

// A hidden bar keeps no range: it still gets wheel and key events.
void set_range(QScrollBar* bar, const BREQ_SCROLL_RANGE& range) {
    // A smaller range can change the bar's value; without the blocker its listeners would hear of
    // that in the middle of a layout.
    const QSignalBlocker blocker(bar);
    bar->setPageStep(range.page);
    bar->setRange(0, range.is_shown ? range.maximum : 0);
    bar->setVisible(range.is_shown);
}

} // namespace

// Stays 0 when the manager leaves the variable untouched.
int BREQ_VIEW::get_sample_depth() const {
    int depth = 0;
    m_manager->get_data_sample_depth(&depth);
    return depth;
}

// Hands over the manager's present log at each call, so no caller has to tell m_samples that a run
// brought another one. The reference is to the one shared member.
const BREQ_SAMPLES& BREQ_VIEW::get_samples() const {
    m_samples.set_log(m_manager->get_data_log());
    return m_samples;
}

// Limited to the columns that exist for levels, because callers add the level to
// BREQ_COLUMN_LEVEL_0. Without a trigger there are none.
int BREQ_VIEW::get_level_count() const {
    constexpr int COLUMNS = BREQ_COLUMN_LEVEL_9 - BREQ_COLUMN_LEVEL_0 + 1;
    const MVR_TX_TRIGGER* trigger = m_manager->get_trigger_object();
    return trigger ? std::min(trigger->get_trigger_level(), COLUMNS) : 0;
}

QString BREQ_VIEW::get_storage_type() const {
    QString type;
    return m_manager->get_storage_qualifier_type(&type, -1) ? type : QString();
}

QString BREQ_VIEW::get_title() const {
    if (m_manager->is_advanced_mode()) return QStringLiteral("Node List:");
    QString title;
    if (m_manager->is_empty()) return title;
    // The first name that is not empty wins, from the most specific to the top entity as the last
    // resort. A null name turns into an empty string and is passed over, which is how the Setup
    // tab leaves out the log.
    const char* log = m_manager->is_setup_mode() ? nullptr : m_manager->get_log();
    for (const char* name :
         {log, m_manager->get_trigger(), m_manager->get_signal_set(), m_manager->get_instance()})
        if (title.isEmpty()) title = QString::fromUtf8(name);
    if (title.isEmpty()) m_manager->get_top_entity_name(&title);
    return title;
}

// The height leaves room for the header rows and the horizontal bar, even while that bar is
// hidden.
QSize BREQ_VIEW::minimumSizeHint() const {
    return {QWidget::minimumSizeHint().width(),
            BREQ_HEADER_ROWS * get_row_height() + m_hscroll->sizeHint().height()};
}

// One height serves all rows, so it follows the tallest font that may appear in them. A font of 15
// pixels gives 18 and is raised to 20; one of 24 gives 27.
int BREQ_VIEW::get_row_height() const {
    int text = fontMetrics().height();
    for (const int id : {MIVQ_FONT_VIEW_TITLE, MIVQ_FONT_COLUMN_HEADER, MIVQ_FONT_PRE_SYNTHESIS,
                         MIVQ_FONT_POST_FITTING, MIVQ_FONT_GROUP, MIVQ_FONT_TRIGGER_MNEMONIC,
                         MIVQ_FONT_DATA_MNEMONIC, MIVQ_FONT_SAMPLE, MIVQ_FONT_SEGMENT, MIVQ_FONT_BUS})
        text = std::max(text, QFontMetrics(*MIVQ_FONT(id).get_font()).height());
    constexpr int BORDERS = 3;
    return std::max(text + BORDERS, LEAST_ROW_HEIGHT);
}

std::array<int, BREQ_COLUMN_WAVE> BREQ_VIEW::get_default_widths() const {
    std::array<int, BREQ_COLUMN_WAVE> widths;
    constexpr int BORDERS = 4; // don't grow with the font
    const int height = get_row_height() - BORDERS;
    // The table's widths hold for a row of 20 pixels, that is 16 without borders. A row of 28 has
    // 24, so a width of 100 becomes 150. Multiplying first keeps the integer division from losing
    // the fraction.
    for (int column = 0; column < BREQ_COLUMN_WAVE; ++column)
        widths[column] = breq_get_column_row(column).width * height / (LEAST_ROW_HEIGHT - BORDERS);
    return widths;
}

// The heights are those of the caption, the middle row and the bottom row. A height of 0 leaves a
// row out without renumbering the rows below it, and make_labels reads a middle row of 0 as a sign
// that there are no parts to label.
std::array<int, BREQ_HEADER_ROWS> BREQ_VIEW::get_header_heights() const {
    const int row = get_row_height();
    const int caption = row + CAPTION_MARGIN;
    if (m_manager->is_setup_mode()) return {caption, m_manager->is_sequential_mode(-1) ? row : 2 * row, row};
    if (!m_manager->is_data_mode()) return {caption, 0, row};

    const int segment_size = m_manager->get_data_segment_size();
    const BREQ_SAMPLES& samples = get_samples();
    // Segments need a known trigger position to be numbered; without segments the middle row is
    // there only if the samples have breaks.
    const bool has_parts = segment_size > 0 ? samples.get_trigger_position() >= 0
                                            : samples.count_breaks(samples.get_depth()) > 0;
    // Segments of one sample have no numbers of their own for samples.
    const bool has_samples = !(has_parts && segment_size == 1);
    // Time bars need a line of their own in the caption when both rows below are taken. With rows
    // of 20 pixels the caption then has 38 instead of 23.
    const bool has_two_lines = has_parts && has_samples && !m_time_bars.is_empty();
    return {has_two_lines ? 2 * row - 2 : caption, has_parts ? row : 0, has_samples ? row : 0};
}

// A column whose table row has no condition is shown in every mode.
bool BREQ_VIEW::is_column_shown(int column) const {
    const BREQ_COLUMN_ROW& row = breq_get_column_row(column);
    return !row.is_shown || row.is_shown(*this, column);
}

// Hidden nodes are added as well, with a height of 0, so that rows of the grid stay in step with
// node numbers. With up_to_first_shown the grid ends at the first visible node, which is enough to
// learn whether and where there is one.
void BREQ_VIEW::add_nodes(BREQ_GRID* grid, bool up_to_first_shown) const {
    if (m_manager->is_empty()) return;
    MVR_TX_SIGNAL_NODES* nodes = m_manager->get_nodes(-1);
    const BREQ_WINDOW* window = m_manager->get_window();
    const int height = get_row_height() + BREQ_TX_MANAGER::cfg_inter_line_spacing();
    const bool is_data_mode = m_manager->is_data_mode();
    int level = 0;
    const bool is_advanced_mode = m_manager->is_advanced_mode(&level);
    // The window is asked once for each name, and the answer stays in m_nodes_hidden_by_hierarchy.
    // Whatever changes the hierarchy's filter has to empty that cache, or old answers live on.
    const auto is_hidden_by_hierarchy = [&](int node) {
        if (!window || !m_is_any_hierarchy_hidden) return false;
        const QString name = nodes->get_node_name(node);
        const auto known = m_nodes_hidden_by_hierarchy.constFind(name);
        if (known != m_nodes_hidden_by_hierarchy.constEnd()) return *known;
        return *m_nodes_hidden_by_hierarchy.insert(name, window->is_hidden_by_hierarchy(name));
    };
    // A negative level stands for the storage qualifier, which has its own rule for hiding nodes.
    const auto is_hidden_by_level = [&](int node) {
        return level < 0 ? m_manager->is_node_hidden_in_storage_qualifier_mode(node)
                         : m_manager->is_node_hidden_in_advanced_mode(node);
    };
    const int count = nodes->get_node_count();
    for (int node = 0; node < count; ++node) {
        const MVR_DATA_NODE_DISPLAY_TYPE type = nodes->get_node_display_type(node);
        // The tests stop at the first that hides the node, so the window is not asked about nodes
        // that the grid cannot show anyway.
        const bool is_hidden = !grid->can_show_next(type) || is_hidden_by_hierarchy(node) ||
                               (is_advanced_mode && is_hidden_by_level(node));
        // Only a group drawn as a chart on the Data tab gets three rows' height; on other tabs the
        // same group has a plain row.
        const bool is_high = is_data_mode && breq_is_group_type(type) &&
                             breq_get_radix(nodes->get_node_group_display_type(node)).chart;
        grid->add_node(type, is_hidden ? 0 : is_high ? 3 * height : height);
        if (up_to_first_shown && !is_hidden) return;
    }
}

BREQ_GRID BREQ_VIEW::make_grid() const {
    // While the bar counts samples, its value must not shift the columns.
    const int scrolled_x = m_columns_scrolled ? get_value(m_hscroll) : 0;
    BREQ_GRID grid(get_header_heights(), get_value(m_vscroll), scrolled_x);
    for (int column = 0; column < BREQ_COLUMN_WAVE; ++column)
        if (is_column_shown(column)) grid.set_column_width(column, m_column_widths[column]);
    // The waves get what the list leaves, so the list's columns must have their widths by now. A
    // view of 1000 pixels with a list of 300 and a bar of 15 leaves 1000 - 300 - 1 - 15 = 684.
    if (m_manager->is_data_mode() && scrolled_x == 0) {
        const int bar = m_vscroll->isHidden() ? 0 : m_vscroll->sizeHint().width();
        grid.set_column_width(BREQ_COLUMN_WAVE, width() - grid.get_list_width() - 1 - bar);
    }
    add_nodes(&grid);
    return grid;
}

// The counterpart of scrolled_x in make_grid: a bar that moves the columns says nothing about
// samples.
int BREQ_VIEW::get_first_sample() const {
    return m_columns_scrolled ? 0 : get_value(m_hscroll);
}

BREQ_TIME_AXIS BREQ_VIEW::make_axis(const BREQ_GRID& grid) const {
    const int depth = get_sample_depth();
    const int visible = m_zoom.get_visible_samples(depth);
    const QRect content = grid.get_cell(0, BREQ_COLUMN_WAVE).get_content();
    // Content of 102 pixels with 50 visible samples gives 2 pixels per sample. Without visible
    // samples the scale is 0, which also avoids a division by zero.
    const double scale = visible > 0 ? (content.width() - 2.0) / visible : 0;
    // The bar may still stand beyond the end when the depth or zoom has just changed. With 1000
    // samples, 200 of them visible, a value of 900 is taken as 800.
    return BREQ_TIME_AXIS(depth, std::min(get_first_sample(), depth - visible), visible, content.left(),
                          scale);
}

BREQ_TIME_LABELS BREQ_VIEW::make_labels(const BREQ_GRID& grid) const {
    const int segment_size = m_manager->get_data_segment_size();
    const BREQ_PART_KIND parts = grid.get_row_height(1) == 0 ? BREQ_PARTS_NONE
                                 : segment_size > 0          ? BREQ_PARTS_SEGMENTS
                                                             : BREQ_PARTS_BREAKS;
    return BREQ_TIME_LABELS(get_samples(), m_time_bars, get_time_units(), parts, segment_size);
}

// Remembers the trigger's place. True when the capture that was shown before had it elsewhere.
static bool note_trigger(MVR_TX_INSTANCE* instance, int trigger) {
    static constexpr char KEY[] = "zoom trigger position";
    if (!instance || trigger < 0) return false;
    // A negative former place means that none was known, so the first capture is noted but does
    // not count as a move. From 128 to 512 does; 128 again neither counts nor writes.
    const int former = instance->get_position_data(KEY);
    if (former != trigger) instance->set_position_data(KEY, trigger);
    return former >= 0 && former != trigger;
}

void BREQ_VIEW::lay_out() {
    // Boxes and tabs move before the view hears that it shows something else.
    if (!m_placed_instance || !m_placed_instance->is_current() || m_placed_tab != get_placed_tab())
        restore_positions();
    // Other tabs have no samples to scroll, so the zoom and the bars are worked out for a depth of
    // 0.
    const int depth = m_manager->is_data_mode() ? get_sample_depth() : 0;
    const bool is_other_depth = m_zoom.adapt(depth);
    // This grid still rests on the old state of the bars and serves only to decide on the new one.
    const BREQ_GRID_LAYOUT bars =
        make_grid().lay_out(size(), QSize(m_vscroll->sizeHint().width(), m_hscroll->sizeHint().height()),
                            depth, m_zoom.get_visible_samples(depth));
    m_columns_scrolled = bars.are_columns_scrolled;
    set_range(m_vscroll, bars.vertical);
    set_range(m_hscroll, bars.horizontal);

    // Made again because a bar that came or went changes the width of the waves, and
    // m_columns_scrolled changes what the horizontal value means.
    const BREQ_GRID grid = make_grid();
    // The left margin belongs to a bar that moves the waves only; one that moves the columns needs
    // the full width.
    const bool is_under_waves = m_manager->is_data_mode() && !m_columns_scrolled && !m_hscroll->isHidden();
    layout()->setContentsMargins(is_under_waves ? grid.get_list_width() + 1 : 0,
                                 m_vscroll->isHidden() ? 0 : grid.get_header_height() + 1, 0, 0);
    if (m_host) {
        if (m_manager->is_setup_mode()) {
            const int label_width = fontMetrics().boundingRect("Lock mode:").width() - 1 + 14;
            const int x = grid.get_node_width() + label_width;
            const int room = width() - (m_vscroll->isHidden() ? 0 : m_vscroll->sizeHint().width()) - x;
            // The box wants at least 222 pixels but never more than the room: with 235 left and a
            // hint of 180 it gets 222, with 100 left it gets 100. At 20 or less it is hidden.
            m_lock_mode_combo->setGeometry(
                x, 0, std::min(room, std::max(222, m_lock_mode_combo->sizeHint().width())),
                grid.get_row_height(0) - 1);
            m_lock_mode_combo->setVisible(room > 20);
        }
        update_advanced_trigger_combo_positions();
        place_transition_buttons(grid);
    }
    const int trigger = get_samples().get_trigger_position();
    const bool is_moved = depth > 0 && note_trigger(m_manager->get_tx_instance(), trigger);
    // Comes after set_range, so that the bars already have the ranges of the new depth. Without a
    // trigger position the view goes to sample 0.
    if (is_other_depth || is_moved) center_on_sample(std::max(trigger, 0), true);
    if (is_moved) save_positions(); // the next look at the tab begins there
    if (m_edit) m_edit->update_place();
    update();
}

// Tests the host and the mode itself, because lay_out calls it on every tab.
void BREQ_VIEW::update_advanced_trigger_combo_positions() {
    if (!m_host || !m_manager->is_setup_mode()) return;
    const BREQ_GRID grid = make_grid();
    const int y = grid.get_row_height(0) + grid.get_row_height(1) + 1;
    const auto place = [&](int combo, int column, int label_width) {
        const int x = grid.get_span(QRect(), column, column).left() + 1;
        m_level_type_combos[combo]->setGeometry(
            x + label_width, y, grid.get_column_width(column) - label_width - 1, grid.get_row_height(2) - 1);
    };
    const auto get_width = [this](const QString& text) {
        return fontMetrics().boundingRect(text).width() - 1;
    };
    place(0, BREQ_COLUMN_CONDITIONAL, 0);
    place(1, BREQ_COLUMN_START, get_width("Start") + 10);
    place(2, BREQ_COLUMN_STOP, get_width("Stop") + 10);
    // The first three boxes are taken, so level 2 has box 5 and the label "3".
    for (int level = 0; level < get_level_count(); ++level)
        place(3 + level, BREQ_COLUMN_LEVEL_0 + level, get_width(QString::number(level + 1)) + 19);
}

void BREQ_VIEW::load_column_widths() {
    const MVR_TX_SESSION* session = m_manager->get_tx_session();
    if (!session) return;
    // The defaults come first because the session may hold fewer widths than there are columns;
    // those it lacks keep their default. What it does hold is clamped before use.
    m_column_widths = get_default_widths();
    const int count = session->get_global_data("column width", m_column_widths.data(),
                                               static_cast<int>(m_column_widths.size()));
    constexpr int WIDEST = 10'000;
    for (int i = 0; i < count; ++i)
        m_column_widths[i] = std::clamp(m_column_widths[i], NARROWEST, WIDEST);
}

void BREQ_VIEW::set_column_width(int column, int x) {
    const int left = make_grid().get_span(QRect(), column, column).left();
    // x is the column's new right edge in the view. With a left edge at 200, an x of 260 gives 60,
    // and one of 205 gives the least width of 10.
    m_column_widths[column] = std::max(x - left, NARROWEST);
    if (MVR_TX_SESSION* session = m_manager->get_tx_session())
        session->set_global_data("column width", m_column_widths.data(),
                                 static_cast<int>(m_column_widths.size()));
    lay_out();
}

BREQ_VIEW::PLACE BREQ_VIEW::get_place() const {
    return {get_value(m_vscroll), get_value(m_hscroll), m_zoom};
}

void BREQ_VIEW::set_place(const PLACE& place) {
    const auto scroll = [](QScrollBar* bar, int value) {
        const QSignalBlocker blocker(bar);
        // The range is stretched to hold the value, since setValue would cut 300 down to an old
        // maximum of 100. The true range comes with the next lay_out, so one has to follow.
        bar->setRange(0, std::max(value, 0));
        bar->setValue(value);
    };
    scroll(m_vscroll, place.vertical);
    scroll(m_hscroll, place.horizontal);
    m_zoom = place.zoom;
}

// --- what the session keeps for each instance ---

std::string BREQ_VIEW::get_placed_tab() const {
    // These words are part of the keys in the session; with other words, stored places would no
    // longer be found.
    return m_manager->is_setup_mode() ? "setup" : m_manager->is_data_mode() ? "data" : "advanced";
}

void BREQ_VIEW::save_positions() {
    MVR_TX_INSTANCE* instance = m_manager->get_tx_instance();
    if (!instance) return;
    const std::string tab = get_placed_tab();
    const PLACE place = get_place();
    instance->set_position_data((tab + " vertical scroll position").c_str(), place.vertical);
    instance->set_position_data((tab + " horizontal scroll position").c_str(), place.horizontal);
    // Zoom matters on the Data tab only. It is stored as fractions of whole numbers, along with
    // the depth it was made for, which restore_positions needs to fit it to another depth.
    if (!m_manager->is_data_mode()) return;
    instance->set_position_data("zoom level numerator", m_zoom.get_level().m_numerator);
    instance->set_position_data("zoom level denominator", m_zoom.get_level().m_denominator);
    instance->set_position_data("zoom offset numerator", m_zoom.get_offset().m_numerator);
    instance->set_position_data("zoom offset denominator", m_zoom.get_offset().m_denominator);
    instance->set_position_data("zoom sample depth", m_zoom.get_depth());
}

void BREQ_VIEW::restore_positions() {
    const MVR_TX_INSTANCE* instance = m_manager->get_tx_instance();
    // Notes what is placed, so that lay_out does not restore again and undo the user's scrolling.
    // Without an instance the pointer stays null, and each lay_out comes back here until there is
    // one.
    m_placed_instance = instance ? std::make_unique<BREQ_HELD_INSTANCE>(m_manager, -1) : nullptr;
    m_placed_tab = get_placed_tab();
    if (!instance) return;
    // Starting from the present place keeps the zoom as it is on tabs that don't restore it.
    PLACE place = get_place();
    if (m_manager->is_data_mode()) {
        const auto read = [instance](const char* numerator, const char* denominator) {
            return BREQ_DOUBLE{instance->get_position_data(numerator),
                               instance->get_position_data(denominator)};
        };
        place.zoom.restore(read("zoom level numerator", "zoom level denominator"),
                           read("zoom offset numerator", "zoom offset denominator"), get_sample_depth(),
                           instance->get_position_data("zoom sample depth"));
    }
    place.vertical = instance->get_position_data((m_placed_tab + " vertical scroll position").c_str());
    place.horizontal = instance->get_position_data((m_placed_tab + " horizontal scroll position").c_str());
    set_place(place);
    adopt_sample_period();
}
