#pragma once

#include "condition/breq_property.h"
#include "condition/breq_symbol_table.h"

#include <mvr_tx_tree_object.h>
#include <QPoint>
#include <QRect>
#include <vector>

class BREQ_CONTOUR;
class BREQ_OBJECT_ARRAY;
class BREQ_TRIGGER_OBJECT;
struct BREQ_EXPRESSION_ERROR;

// A box of a drawn trigger condition: an operator, a signal, a value. The boxes linked to its left side are
// its inputs; the condition is the tree below the result box. Boxes belong to their array, links own nothing.
//
// Positions and sizes are canvas units. Of values that differ between the normal and the power-up trigger,
// all operations take the copy that the array's view shows.
class BREQ_OBJECT : public MVR_TX_TREE_OBJECT {
public:
    static constexpr int WIDTH = 100;

    // For BREQ_OBJECT_ARRAY, which makes the boxes.
    BREQ_OBJECT(BREQ_OBJECT_ARRAY* array, QPoint position);
    ~BREQ_OBJECT() override; // its inputs stay, without parent

    BREQ_OBJECT_ARRAY* get_array() const { return m_array; }
    BREQ_TRIGGER_OBJECT* get_trigger() const; // null for copies outside a condition
    bool is_powerup_trigger() const;

    // --- values ---

    BREQ_PROPERTY& get_properties() { return m_properties; }
    const BREQ_PROPERTY& get_properties() const { return m_properties; }
    int get_int_property(int id) const { return m_properties.get_int_property(id); }
    QString get_setting_text(int id) const; // of an int property, as the user sees it

    int get_type() const { return get_int_property(BREQ_IPROP_TYPE); }
    bool is_selected() const { return get_int_property(BREQ_IPROP_SELECTED) == 1; }
    bool is_expanded() const { return get_int_property(BREQ_IPROP_EXPANDED) == 1; }
    bool is_first_port_empty() const { return get_int_property(BREQ_IPROP_FIRST_PORT_EMPTY) == 1; }
    bool is_configurable() const { return get_int_property(BREQ_IPROP_CONFIGURABLE) == 0; }
    const QString& get_name() const { return m_properties.get_string_property(BREQ_SPROP_NAME); }
    const QString& get_alias() const { return m_properties.get_string_property(BREQ_SPROP_ALIAS); }
    const QString& get_bus_name() const { return m_properties.get_string_property(BREQ_SPROP_BUS_NAME); }
    const QString& get_pattern() const { return m_properties.get_string_property(BREQ_SPROP_PATTERN); }

    void set_type(int type) { m_properties.set_int_property(BREQ_IPROP_TYPE, type); }
    void set_expanded(bool on) { m_properties.set_int_property(BREQ_IPROP_EXPANDED, on); }
    void set_first_port_empty(bool on) { m_properties.set_int_property(BREQ_IPROP_FIRST_PORT_EMPTY, on); }
    void set_selected(bool on) { m_properties.set_int_property(BREQ_IPROP_SELECTED, on); }
    // For a rubber band: `add` keeps what is selected, `toggle` turns round what was selected at the press.
    void set_selected(bool select, bool add, bool toggle);
    void set_name(const QString& name) { m_properties.set_string_property(BREQ_SPROP_NAME, name); }
    void set_alias(const QString& alias) { m_properties.set_string_property(BREQ_SPROP_ALIAS, alias); }

    // Makes a new box one of the object library. An unknown name changes nothing.
    void set_symbol(const QString& name);

    // --- the tree (breq_object_tree.cpp) ---

    BREQ_OBJECT* get_parent() const { return m_parent; }
    // The inputs, the first one first.
    const std::vector<BREQ_OBJECT*>& get_children() const { return m_children; }
    BREQ_OBJECT* get_first_child() const { return m_children.empty() ? nullptr : m_children.front(); }
    BREQ_OBJECT* get_root_object();
    bool is_descendant_of(const BREQ_OBJECT* object) const; // also true for the box itself
    std::vector<BREQ_OBJECT*> get_subtree();                // the box first, parents before inputs

    // Makes the box an input of this one, the last one or where it stands on the canvas; one of two takes the
    // port that is free. False when it is one already, when that would close a ring, and when the tree would
    // get too deep for the file.
    bool attach_child(BREQ_OBJECT* child, bool place_by_position);
    void choose_port(int height); // the one nearest to it, for an only input
    void remove_child(BREQ_OBJECT* child);
    // The others, which have no parent, take the input's place and port.
    void replace_child(BREQ_OBJECT* child, const std::vector<BREQ_OBJECT*>& others);
    void detach();                      // from the parent
    void reattach_children_to_parent(); // in place of the box
    void reorder_children();
    void move_selected_children_up();
    void move_selected_children_down();

    bool has_expanded_selected_child() const;
    void select_subtree(); // without the box itself
    void expand_ancestors();
    bool is_hidden() const; // in a collapsed box

    // A box takes part in a move from its anchoring until the canvas says otherwise.
    bool is_moving() const { return m_moving; }
    void set_moving(bool on) { m_moving = on; }
    void remember_selection() { m_pressed_selected = is_selected(); } // when the mouse is pressed
    QPoint get_drag_offset() const { return m_drag_offset; }
    void set_drag_anchor(QPoint point); // of the whole subtree, which then moves with the point
    void move_to_drag_point(QPoint point);

    // --- connections (breq_object_connections.cpp) ---

    const BREQ_SYMBOL& get_symbol() const;
    bool has_free_input() const { return std::ssize(m_children) < get_symbol().input_count; }

    // Whether the box may have that input, which need not be one.
    bool is_connection_valid(const BREQ_OBJECT* input) const;
    bool are_inputs_valid() const;
    // In bits; -1 when it cannot be told, -2 for inputs that disagree. A value by itself has none: it may
    // take the one that its parent expects.
    int get_output_width(bool ask_parent) const;
    int get_input_width() const;

    // --- places (breq_object_geometry.cpp) ---

    QPoint get_position() const;
    void set_position(QPoint position);
    int get_box_height() const;
    int get_bottom() const { return get_position().y() + get_box_height(); }
    int get_vertical_center() const { return get_position().y() + get_box_height() / 2; }
    QRect get_rect() const;
    QPoint get_input_port_position(int port) const; // 1 and 3 of boxes with two inputs, 2 of all others
    QRect get_output_port_rect() const;
    QRect get_expand_box_rect() const; // null without inputs
    QRect get_text_rect() const;
    bool contains(QPoint point) const;
    // Whether the box, dragged by its output, is where the target takes another input.
    bool is_near_input_of(const BREQ_OBJECT* target) const;

    void move_subtree_by(QPoint delta);
    BREQ_CONTOUR get_contour() const;
    void arrange_tree(); // places the inputs to the left of the box, and theirs

    // --- texts on the canvas (breq_object_texts.cpp) ---

    QString get_symbol_label() const; // what stands on a box without a name
    QString get_label() const;
    QString get_description() const; // what the box does
    QString append_timing_suffix(const QString& text) const;
    // The part behind the last hierarchy separator; with an ellipsis, "..." stands for what was cut off.
    QString get_short_name(bool with_ellipsis) const; // of a node
    QString get_bus_short_name(bool with_ellipsis) const;
    QString get_tooltip(Qt::CursorShape cursor) const;
    QString get_bus_value_text() const; // with a mark for its radix
    QString get_pipeline_text() const;
    QString get_data_delay_text(bool inherit) const; // a node may inherit that of its bus
    QString get_shift_distance_text() const;
    // The condition as users read it. Two passes lie over one another: one prints what is selected, the other
    // one the rest, each with blanks for the other's part. `outer_binding` is 0 for a whole condition.
    QString get_equation_text(bool selected_pass, int outer_binding);

    // --- the expression that is compiled (breq_expression_builder.h) ---

    // With a level, counted from 1. `error` gets the problem that was found last.
    QString build_expression_text(MVR_DATA_MNEMONICS* mnemonics, MVR_TX_TRIGGER* trigger, int level,
                                  bool power_up, BREQ_EXPRESSION_ERROR* error);

    // --- for the transaction layer ---

    MVR_TX_TREE_OBJECT* get_child_object(int index) override;
    int get_child_count() override { return static_cast<int>(m_children.size()); }
    MVR_TX_TREE_OBJECT* create_child_object(int kind) override;
    bool delete_child_object(MVR_TX_TREE_OBJECT* child) override;
    bool get_equation(std::string& equation, MVR_DATA_MNEMONICS* mnemonics, MVR_TX_TRIGGER* trigger,
                      int level_number, bool power_up_view) override;
    bool duplicate_trigger(bool to_power_up) override;
    void write_attributes() override;
    void generate_tree(PLV_ADVANCED_TRIGGER_FACTORY* factory) override;
    void read_attribute(const char* name, const char* value) override;

private:
    friend class BREQ_OBJECT_ARRAY;

    void append_child(BREQ_OBJECT* child);
    void separate_children();

    BREQ_OBJECT_ARRAY* m_array;
    BREQ_OBJECT* m_parent = nullptr;
    std::vector<BREQ_OBJECT*> m_children;
    BREQ_PROPERTY m_properties;
    QPoint m_drag_offset;
    bool m_pressed_selected = false;
    bool m_moving = false;
};
