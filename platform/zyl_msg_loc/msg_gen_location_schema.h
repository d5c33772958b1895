#pragma once

#include <memory>
#include <msg_location_schema.h>
#include <string>
#include <vector>

// One object of a general location: base of its kinds.
class MSG_GEN_LOC_OBJ {
public:
    // A mask. The first two stand for places in design files.
    enum BASE_OBJ_TYPES_ENUM : unsigned {
        TEXT_LOCATION = 1,
        DIAGRAM_BLOCK = 2,
        DESIGN_FILE = TEXT_LOCATION | DIAGRAM_BLOCK,
        NODE = 4,
    };

    virtual ~MSG_GEN_LOC_OBJ() = default;

    virtual BASE_OBJ_TYPES_ENUM get_object_type() const = 0;
    virtual std::unique_ptr<MSG_GEN_LOC_OBJ> clone() const = 0;
    // The words that describe the object in a location's text: a keyword, the label, then the kind's own
    // values.
    virtual std::vector<std::string> get_words() const = 0;

    const std::string& get_label() const { return m_label; }
    void set_label(const std::string& label) { m_label = label; }

protected:
    MSG_GEN_LOC_OBJ() = default;
    MSG_GEN_LOC_OBJ(const MSG_GEN_LOC_OBJ&) = default;
    MSG_GEN_LOC_OBJ& operator=(const MSG_GEN_LOC_OBJ&) = default;

private:
    std::string m_label;
};

// A node of the compiled design. Receivers read its label, so whoever makes one sets the label too.
class MSG_GEN_LOC_NODE : public MSG_GEN_LOC_OBJ {
public:
    BASE_OBJ_TYPES_ENUM get_object_type() const override { return NODE; }
    std::unique_ptr<MSG_GEN_LOC_OBJ> clone() const override;
    std::vector<std::string> get_words() const override;

    void set_iname_id(unsigned id) { m_iname_id = id; }
    unsigned get_iname_id() const { return m_iname_id; }

private:
    unsigned m_iname_id = 0;
};

class MSG_GEN_LOC_TEXT_LOCATION : public MSG_GEN_LOC_OBJ {
public:
    BASE_OBJ_TYPES_ENUM get_object_type() const override { return TEXT_LOCATION; }
    std::unique_ptr<MSG_GEN_LOC_OBJ> clone() const override;
    std::vector<std::string> get_words() const override;

    void set_line(int line) { m_line = line; }
    void set_column(int column) { m_column = column; }
    void set_halt(bool halt) { m_halt = halt; }
    int get_line() const { return m_line; } // -1 for none
    int get_column() const { return m_column; }
    bool get_halt() const { return m_halt; }

private:
    int m_line = -1;
    int m_column = -1;
    bool m_halt = false;
};

class MSG_GEN_LOC_DIAGRAM_BLOCK : public MSG_GEN_LOC_OBJ {
public:
    BASE_OBJ_TYPES_ENUM get_object_type() const override { return DIAGRAM_BLOCK; }
    std::unique_ptr<MSG_GEN_LOC_OBJ> clone() const override;
    std::vector<std::string> get_words() const override;

    void set_left(int left) { m_left = left; }
    void set_top(int top) { m_top = top; }
    void set_right(int right) { m_right = right; }
    void set_bottom(int bottom) { m_bottom = bottom; }
    void set_instance_name(const std::string& name) { m_instance_name = name; }
    int get_left() const { return m_left; }
    int get_top() const { return m_top; }
    int get_right() const { return m_right; }
    int get_bottom() const { return m_bottom; }
    const std::string& get_instance_name() const { return m_instance_name; }

private:
    int m_left = 0, m_top = 0, m_right = 0, m_bottom = 0;
    std::string m_instance_name;
};

// The general location: objects of any kind, by the file that they stand in. The only form that travels as
// text.
class MSG_GEN_LOCATION_SCHEMA : public MSG_LOCATION_SCHEMA {
public:
    using OBJECTS = std::vector<MSG_GEN_LOC_OBJ*>;

    explicit MSG_GEN_LOCATION_SCHEMA(const std::string& source = "");
    MSG_GEN_LOCATION_SCHEMA(const MSG_GEN_LOCATION_SCHEMA& other);
    MSG_GEN_LOCATION_SCHEMA& operator=(const MSG_GEN_LOCATION_SCHEMA&) = delete;
    ~MSG_GEN_LOCATION_SCHEMA() override;

    MSG_LOCATION_TYPE get_location_type() const override { return MSG_LOCATION_TYPE_GEN; }
    MSG_LOCATION_SCHEMA* clone_location_schema() const override;
    void to_tcl_string(std::string& text) const override;

    // Takes the object over.
    void add_object(MSG_GEN_LOC_OBJ* object);
    OBJECTS::const_iterator get_objects_begin() const { return m_objects.begin(); }
    OBJECTS::const_iterator get_objects_end() const { return m_objects.end(); }

protected:
    const MSG_GEN_LOCATION_SCHEMA* as_gen() const override { return this; }

private:
    std::vector<std::unique_ptr<MSG_GEN_LOC_OBJ>> m_owned;
    OBJECTS m_objects;
};
