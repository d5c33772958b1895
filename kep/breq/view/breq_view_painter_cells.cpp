/*
 * Paints the cells of one node row with the shared m_painter. paint_cell picks the painting method
 * from the column, while waveforms have an entry of their own in paint_wave_cell. Level cells
 * split once more: a group shows its trigger value as text, a single node an icon for its
 * condition. Methods that change the painter's pen, font, clip or composition mode put them back
 * before they return, so cells can be painted in any order. What may be edited decides between
 * grey and live cells, and the focus decides how a selected cell looks.
 */
#include "controller/breq_tx_manager.h"
#include "value/breq_radix.h"
#include "view/breq_font.h"
#include "view/breq_node.h"
#include "view/breq_view_painter.h"
#include "view/breq_wave_painter.h"

#include <map>
#include <mivq_resources.h>
#include <mvr_data_log.h>
#include <mvr_tx_signal_set.h>
#include <mvr_tx_trigger.h>
#include <qdrawutil.h>
#include <QFontMetrics>
#include <QPainter>
#include <QStyle>
#include <QStyleOptionButton>
#include <tuple>

namespace {

// Drawing an icon takes many times as long as copying its picture.
const QPixmap& get_icon(MIVQ_ICON_ENUM id, int size, double ratio) {
    // Keyed by icon, size and pixel ratio, so moving to a screen with another ratio adds pictures
    // and doesn't reuse blurred ones. Entries stay until the program ends. Returning a reference
    // is sound because a std::map doesn't move its elements when others are added.
    static std::map<std::tuple<int, int, double>, QPixmap> pixmaps;
    QPixmap& pixmap = pixmaps[{id, size, ratio}];
    if (pixmap.isNull()) pixmap = mivq_get_icon(id).pixmap(QSize(size, size), ratio);
    return pixmap;
}

// Walks the table until the type matches. For a register group it passes four rows, stops at the
// fifth and returns 388; for a single register it returns 390.
MIVQ_ICON_ENUM get_type_icon(MVR_DATA_SIGNAL_TYPE type, bool is_group) {
    struct ROW {
        int type;
        int icon;
        int group_icon;
    };
    // The row with type 0 has to stay last: it ends the search, which has no other bound, and
    // supplies the icons for types that the table doesn't list.
    static constexpr ROW ROWS[] = {{MVR_STYPE_INPUT_PIN, 167, 165}, {MVR_STYPE_OUTPUT_PIN, 341, 339},
                                   {MVR_STYPE_BIDIR_PIN, 17, 15},   {MVR_STYPE_MEMORY, 210, 208},
                                   {MVR_STYPE_REGISTER, 390, 388},  {MVR_STYPE_COMBINATORIAL, 40, 38},
                                   {MVR_STYPE_MACHINE, 203, 201},   {0, 585, 570}};
    const ROW* row = ROWS;
    while (row->type && row->type != type)
        ++row;
    return static_cast<MIVQ_ICON_ENUM>(is_group ? row->group_icon : row->icon);
}

// 0 for a condition that has none.
MIVQ_ICON_ENUM get_condition_icon(MVR_DATA_TRIGGER_CONDITION condition) {
    switch (condition) {
    case MVR_CTYPE_HIGH:
        return MIVQ_ICON_HIGH;
    case MVR_CTYPE_LOW:
        return MIVQ_ICON_LOW;
    case MVR_CTYPE_RISING_EDGE:
        return MIVQ_ICON_RISING_EDGE;
    case MVR_CTYPE_FALLING_EDGE:
        return MIVQ_ICON_FALLING_EDGE;
    case MVR_CTYPE_EITHER_EDGE:
        return MIVQ_ICON_EITHER_EDGE;
    case MVR_CTYPE_DONT_CARE:
        return MIVQ_ICON_DONT_CARE;
    default:
        // paint_condition_cell takes 0 as "draw no icon" and leaves just the background.
        return static_cast<MIVQ_ICON_ENUM>(0);
    }
}

} // namespace

// The tests go from single columns to general properties. Level columns are caught before is_on
// and get_text are looked at, and a column that has neither of those stays blank.
void BREQ_VIEW_PAINTER::paint_cell(int column, const BREQ_NODE& handle, int node, const QRect& content) {
    const BREQ_COLUMN_ROW& row = breq_get_column_row(column);
    const bool is_selected = m_view->m_selection.is_selected(node);
    if (column == BREQ_COLUMN_TYPE)
        paint_type_cell(handle, content);
    else if (column == BREQ_COLUMN_NAME)
        paint_name_cell(node, is_selected, content);
    else if (column == BREQ_COLUMN_VALUE)
        paint_value_cell(handle, content, is_selected);
    else if (breq_is_level_column(column))
        paint_level_cell(breq_get_column_level(column), handle, node, content);
    else if (row.is_on)
        paint_enable_cell(column, handle, node, content);
    else if (row.get_text)
        paint_text(row.get_text(handle), content);
}

void BREQ_VIEW_PAINTER::paint_type_cell(const BREQ_NODE& handle, const QRect& content) {
    paint_icon(get_type_icon(handle.get_signal_type(), handle.is_group()), content, false);
    // A circle right of the icon marks inversion. The offset of 8 is half of the largest icon: in
    // a cell 40 wide that starts at 100, the icon covers 112 to 127 and the circle starts at 128.
    // Going up 3 centres its height of 6.
    if (handle.is_signal_inverted()) {
        m_painter->save();
        m_painter->setRenderHint(QPainter::Antialiasing);
        m_painter->drawEllipse(content.left() + content.width() / 2 + 8,
                               content.top() + content.height() / 2 - 3, 6, 6);
        m_painter->restore();
    }
}

// Draws from back to front: tree box and lines, then the name, then the drop marker. Tree lines
// use fixed offsets from the left edge of the cell, so that the pieces in neighbouring rows meet.
void BREQ_VIEW_PAINTER::paint_name_cell(int node, bool is_selected, const QRect& content) {
    const MVR_DATA_NODE_DISPLAY_TYPE type = m_nodes->get_node_display_type(node);
    const bool is_group = m_grid.is_group(node);
    const bool is_member = m_grid.is_member(node);
    const bool is_highlighted = is_selected && m_has_focus;
    const int middle = content.center().y();
    const QPen& text_pen = is_highlighted ? m_highlighted_pen : m_text_pen;
    m_painter->save();
    // One pixel more at the top, because the marker for a drop before this node starts at
    // content.top() - 1 and would lose half its thickness.
    m_painter->setClipRect(content.adjusted(0, -1, 0, 0));

    // The tree: a box that expands or collapses a group, and lines from there to its members.
    static const QPen tree_pen = [] {
        // One pixel on and one off gives a dotted line. The pen is made once, from the
        // application's palette at the first call.
        QPen pen(QPalette().brush(QPalette::Dark), 1, Qt::CustomDashLine);
        pen.setDashPattern({1, 1});
        return pen;
    }();
    if (is_group) {
        const QRect box(content.left() + 4, middle - 4, 9, 9);
        qDrawPlainRect(m_painter, box, m_outline);
        // A collapsed group gets this upright bar, 1 wide and 5 high. Together with the level bar
        // below, 5 wide and 1 high, it makes a plus; an expanded group has the level bar alone, a
        // minus.
        if (type == MVR_DTYPE_COLLAPSE_GROUP_NODE)
            m_painter->fillRect(box.adjusted(4, 2, -4, -2), text_pen.color());
        m_painter->fillRect(box.adjusted(2, 4, -2, -4), text_pen.color());
        m_painter->setPen(tree_pen);
        // The trunk starts here when members are listed below. Its offset of 27 must equal that in
        // the member rows, or the line breaks between rows.
        if (type == MVR_DTYPE_EXPAND_GROUP_NODE)
            m_painter->drawLine(content.left() + 27, middle, content.left() + 27, content.bottom());
        m_painter->drawLine(content.left() + 14, middle, content.left() + 18, middle);
    } else if (is_member) {
        m_painter->setPen(tree_pen);
        // At the last member the trunk stops at half height and forms a corner with the branch; at
        // the others it runs through to the next row.
        m_painter->drawLine(content.left() + 27, content.top(), content.left() + 27,
                            type == MVR_DTYPE_LAST_GROUP_MEMBER_NODE ? middle : content.bottom());
        m_painter->drawLine(content.left() + 27, middle, content.left() + 36, middle);
    }

    // The name starts clear of the tree: a member's branch ends at 36, a group's short line at 18.
    // A node outside a group has no tree and needs a small margin.
    const QRect text = content.adjusted(is_member ? 40 : is_group ? 21 : 2, 0, 0, 0);
    int font = MIVQ_FONT_PRE_SYNTHESIS;
    int color = MIVQ_COLOR_PRE_SYNTHESIS;
    const BREQ_NODE handle(m_view->m_manager, m_nodes, node);
    // Tested ahead of the group style, so a group with this tap mode gets the post-fitting look
    // too.
    if (m_is_post_fitting_marked && handle.get_tap_mode() == MVR_MTYPE_PROBEONLY_TAP) {
        font = MIVQ_FONT_POST_FITTING;
        color = MIVQ_COLOR_POST_FITTING;
    } else if (is_group) {
        font = MIVQ_FONT_GROUP;
        color = MIVQ_COLOR_GROUP;
    }
    m_painter->setFont(breq_get_font(font, m_painter));
    const BREQ_VIEW::DROP_PLACE& drop = m_view->m_drop;
    // Dropping onto a collapsed group has no visible row to point at, so its whole name is
    // highlighted. Without the focus is_drop_target is false and the line from paint_drop_marker
    // is drawn instead.
    const bool is_drop_target =
        type == MVR_DTYPE_COLLAPSE_GROUP_NODE && node == drop.node && !drop.is_before && m_has_focus;
    if (is_drop_target) m_painter->fillRect(text.adjusted(-2, -1, 2, 1), m_background);
    if (is_drop_target || is_highlighted) {
        m_painter->setPen(m_highlighted_pen);
        m_painter->setBackground(m_selection_color);
    } else if (is_selected) {
        m_painter->setPen(m_text_pen);
        m_painter->setBackground(m_unfocused_selection);
    } else {
        // A group takes the colour for invalid names as soon as one of its members is invalid,
        // which would otherwise go unseen while it is collapsed. Members directly follow their
        // group: for node 5 with 3 members, nodes 5 to 8 are asked. Selected names don't show this
        // colour.
        bool is_invalid = m_nodes->is_node_invalid(node);
        for (int member = node + 1; member <= node + m_grid.get_member_count(node); ++member)
            is_invalid |= m_nodes->is_node_invalid(member);
        m_painter->setPen(MIVQ_COLOR(is_invalid ? MIVQ_COLOR_INVALID_NAME : color).get_color());
        m_painter->setBackground(m_background);
    }
    // Makes drawText fill the area behind the letters with the background set above. In the
    // default transparent mode the selection colour wouldn't appear at all.
    m_painter->setBackgroundMode(Qt::OpaqueMode);
    const QString name = QString::fromUtf8(m_nodes->get_node_name(node));
    // Alignment stays left in both cases; the setting decides which end of a long name is cut.
    // ElideLeft drops the beginning and keeps the last part readable.
    m_painter->drawText(
        text, Qt::AlignLeft | Qt::AlignVCenter,
        m_painter->fontMetrics().elidedText(
            name, m_manager->cfg_align_left() ? Qt::ElideRight : Qt::ElideLeft, text.width()));
    // Comes after the name, whose opaque background could otherwise cover the line. It still falls
    // under the clip set at the top.
    if (node == drop.node && !is_drop_target) paint_drop_marker(node, content);
    m_painter->restore();
}

// Where dragged nodes would go: a line above or below the name.
void BREQ_VIEW_PAINTER::paint_drop_marker(int node, const QRect& content) {
    const bool is_before = m_view->m_drop.is_before;
    // An indented line says that the nodes would land inside the group. That holds beside any
    // member and below the head of an expanded group; above that head the line has full width,
    // since the place is outside.
    const bool is_into_group =
        m_grid.is_member(node) || (m_grid.get_node_type(node) == MVR_DTYPE_EXPAND_GROUP_NODE && !is_before);
    // The line is two pixels thick: from top - 1 to top when before the node, from bottom - 1 to
    // bottom when after it.
    const int top = is_before ? content.top() - 1 : content.bottom() - 1;
    m_painter->fillRect(
        QRect(QPoint(content.left() + (is_into_group ? 35 : 0), top), QPoint(content.right(), top + 1)),
        m_text_color);
}

void BREQ_VIEW_PAINTER::paint_enable_cell(int column, const BREQ_NODE& handle, int node,
                                          const QRect& content) {
    const bool is_transitional = column == BREQ_COLUMN_TRANSITIONAL;
    // Free structure edits settle the data and trigger columns at once. The transitional column
    // depends on the storage qualifier as well, so it goes through can_toggle() in either case.
    const bool is_enabled =
        (m_is_structure_edit_allowed && !is_transitional) || m_view->can_toggle(handle, node, column);
    // The transitional box shows as off while is_storage_qualifier_type() is false, even if the
    // node's own setting is on.
    const bool is_on = (handle.*breq_get_column_row(column).is_on)(nullptr) &&
                       (!is_transitional || handle.is_storage_qualifier_type());
    // Grey and enabled are separate answers in the data and trigger columns: under a lock the cell
    // is grey, yet its box stays live where can_toggle() still permits the change.
    if (is_transitional ? !is_enabled : !m_is_structure_edit_allowed) paint_grey(content);
    paint_check_box(is_on, content, is_enabled, is_transitional && m_is_power_up);
}

void BREQ_VIEW_PAINTER::paint_level_cell(int level, const BREQ_NODE& handle, int node, const QRect& content) {
    // With the trigger off at this level there is no condition to show, so neither icon nor value
    // is painted.
    if (!handle.is_trigger_enabled_at(level)) {
        paint_grey(content);
        return;
    }
    const bool is_enabled = m_is_edit_allowed && m_manager->is_pattern_enabled(level) &&
                            !m_manager->is_advanced_trigger(level, -1);
    const bool is_selected = m_view->m_selection.is_selected(node);
    if (handle.is_group()) {
        paint_group_trigger_value(handle, level, content, is_enabled, is_selected);
        return;
    }
    MVR_TX_TRIGGER* trigger = m_manager->get_trigger_object();
    // Negative levels are the storage qualifiers, which the trigger object counts from 0: -3
    // becomes 0, -2 becomes 1 and -1 becomes 2.
    paint_condition_cell(level >= 0 ? trigger->get_trigger_condition(node, level)
                                    : trigger->get_storage_qualifier_condition(node, level + 3),
                         content, is_enabled, is_selected);
}

void BREQ_VIEW_PAINTER::paint_condition_cell(MVR_DATA_TRIGGER_CONDITION condition, const QRect& content,
                                             bool is_enabled, bool is_selected) {
    // Grey takes precedence over the power-up colour, and a selected cell gets neither here:
    // paint_icon gives it its highlight if the view has the focus.
    if (!is_enabled)
        paint_grey(content);
    else if (!is_selected && m_is_power_up)
        m_painter->fillRect(content.adjusted(-1, -1, 0, 0), breq_get_power_up_brush());
    const MIVQ_ICON_ENUM icon = get_condition_icon(condition);
    if (icon) paint_icon(icon, content, is_enabled && is_selected);
}

void BREQ_VIEW_PAINTER::paint_group_trigger_value(const BREQ_NODE& handle, int level, const QRect& content,
                                                  bool is_enabled, bool is_selected) {
    const BREQ_VALUE_TEXT value = handle.format_trigger_value(level, true);
    m_painter->save();
    if (!is_enabled) {
        paint_grey(content);
        m_painter->setPen(m_greyed_pen);
    } else if (is_selected && m_has_focus) {
        // Symbols and plain values have pens of their own. A selected cell in a view without the
        // focus takes the branch below and looks like an unselected one, power-up colour included.
        m_painter->setPen(value.is_symbol ? m_highlighted_pen : *MIVQ_PEN(MIVQ_PEN_VALUE_FOCUSED).get_pen());
    } else {
        if (value.is_symbol)
            m_painter->setPen(MIVQ_COLOR(MIVQ_COLOR_TRIGGER_MNEMONIC).get_color());
        else
            m_painter->setPen(*MIVQ_PEN(MIVQ_PEN_VALUE).get_pen());
        if (m_is_power_up) m_painter->fillRect(content, breq_get_power_up_brush());
    }
    // Must come before the metrics are taken, or the check for fitting would measure one font and
    // draw with another.
    if (value.is_symbol) m_painter->setFont(*MIVQ_FONT(MIVQ_FONT_TRIGGER_MNEMONIC).get_font());
    const QFontMetrics metrics = m_painter->fontMetrics();
    // Qt would also cut what is wider by a part of a pixel.
    const bool does_fit = metrics.horizontalAdvance(value.text) <= content.width();
    paint_text(does_fit ? value.text : metrics.elidedText(value.text, Qt::ElideRight, content.width()),
               content);
    m_painter->restore();
}

// Shows the value at the master time bar by drawing a waveform of that one sample over the width
// of the cell.
void BREQ_VIEW_PAINTER::paint_value_cell(const BREQ_NODE& handle, const QRect& content, bool is_selected) {
    const int master = m_labels.get_bars().get_master();
    // Samples count from 0, so with a depth of 1024 the last one with a value is 1023. A bar at
    // 1024 stands at the very end and leaves the cell blank.
    if (master < 0 || master >= m_samples.get_depth()) return;
    const std::vector<BREQ_WIRE> wires = handle.get_wires();
    if (!m_samples.are_connected(wires)) return;
    // Has its own axis, not m_axis, so zooming or scrolling the waveforms leaves this column
    // alone. Qt's right() is left() + width - 1, which makes the extent one less than the width.
    const BREQ_TIME_AXIS axis(m_samples.get_depth(), master, 1, content.left(),
                              content.right() - content.left());
    BREQ_WAVE_PAINTER painter(m_painter, m_samples, axis, true);
    if (handle.is_group())
        painter.draw_bus_wave(wires, handle.get_value_format(), content, is_selected && m_has_focus);
    else
        painter.draw_bit_wave(wires.front(), content, is_selected && m_has_focus);
}

void BREQ_VIEW_PAINTER::paint_wave_cell(const BREQ_NODE& handle, int node, const QRect& content,
                                        BREQ_WAVE_PAINTER* waves) {
    // Without samples the column serves for a status line, written once in the row directly below
    // the header; other rows return without painting.
    if (m_samples.get_depth() == 0 || m_axis.get_depth() == 0) {
        if (m_grid.get_row_top(breq_get_node_row(node)) != m_grid.get_header_height()) return;
        m_painter->save();
        m_painter->setPen(m_greyed_pen);
        m_painter->drawText(content.adjusted(10, 0, 0, 0), Qt::AlignLeft | Qt::AlignVCenter,
                            get_capture_status());
        m_painter->restore();
        return;
    }
    const MVR_DATA_GROUP_DISPLAY_TYPE type = m_nodes->get_node_group_display_type(node);
    // Has to be settled before the wires are fetched, since get_wires() takes it. A chart radix
    // counts for groups alone; a single node is drawn as a bit.
    const bool is_chart = handle.is_group() && breq_get_radix(type).chart;
    const std::vector<BREQ_WIRE> wires = handle.get_wires(is_chart);
    if (!m_samples.are_connected(wires)) return;
    const bool is_highlighted = m_view->m_selection.is_selected(node) && m_has_focus;
    if (is_chart)
        waves->draw_chart(wires, type, content, is_highlighted);
    else if (handle.is_group())
        waves->draw_bus_wave(wires, handle.get_value_format(), content, is_highlighted);
    else
        waves->draw_bit_wave(wires.front(), content, is_highlighted);
}

// The first condition that holds wins: a running acquisition hides the state of an older log. With
// data present, a trigger position of 0 still counts as met and a negative one as not met.
QString BREQ_VIEW_PAINTER::get_capture_status() const {
    if (m_manager->is_instance_acquiring(-1)) return QStringLiteral("Acquisition in progress");
    const MVR_DATA_LOG* log = m_samples.get_log();
    if (!log || !log->is_data_available(false)) return QStringLiteral("No samples");
    return log->get_data_trigger_position() >= 0 ? QStringLiteral("Trigger condition met")
                                                 : QStringLiteral("Trigger condition not met");
}

void BREQ_VIEW_PAINTER::paint_icon(MIVQ_ICON_ENUM icon, const QRect& content, bool is_highlighted) {
    constexpr int LARGEST = 16;
    // The icon shrinks with a narrow column or low row: a cell of 30 by 12 gets an icon of 12. At
    // 0 or less there is nothing to draw.
    const int size = std::min({LARGEST, content.width(), content.height()});
    if (size <= 0) return;
    QRect place(0, 0, size, size);
    place.moveCenter(content.center());
    m_painter->save();
    // The raster operations below work on what is already there and need a white ground. Inverting
    // turns white to black and black to white; mixing in the selection colour by OR then gives a
    // ground in that colour, with black strokes shown white.
    if (is_highlighted && m_has_focus) m_painter->fillRect(content, Qt::white);
    m_painter->drawPixmap(place, get_icon(icon, size, m_painter->device()->devicePixelRatio()));
    if (is_highlighted && m_has_focus) {
        // Its colours are turned round and mixed with those of the selection.
        m_painter->setCompositionMode(QPainter::RasterOp_NotSourceXorDestination);
        m_painter->fillRect(content, Qt::black);
        m_painter->setCompositionMode(QPainter::RasterOp_SourceOrDestination);
        m_painter->fillRect(content, m_selection_color);
    }
    m_painter->restore();
}

void BREQ_VIEW_PAINTER::paint_check_box(bool is_checked, const QRect& content, bool is_enabled,
                                        bool is_power_up) {
    QStyleOptionButton option;
    option.initFrom(m_view);
    option.rect = QRect(0, 0, 13, 13);
    option.rect.moveCenter(content.center());
    // Assigned, not added, so the focus, hover and enabled states that initFrom() took from the
    // whole view don't show in each box. Enabled is then set again for this cell, and the palette
    // group has to follow by hand.
    option.state = is_checked ? QStyle::State_On : QStyle::State_Off;
    if (is_enabled)
        option.state |= QStyle::State_Enabled;
    else
        option.palette.setCurrentColorGroup(QPalette::Disabled);
    if (is_power_up) option.palette.setBrush(QPalette::Base, breq_get_power_up_brush());
    // Not through a style painter: that needs a widget, and an image export paints on an image.
    m_view->style()->drawPrimitive(QStyle::PE_IndicatorCheckBox, &option, m_painter, m_view);
}
