#pragma once

#include <msg_location_schema.h>
#include <string>
#include <utility>
#include <vector>

// Both forms write themselves as the general location that says the same.

// A position in a text file.
class MSG_TEXT_LOCATION_SCHEMA : public MSG_LOCATION_SCHEMA {
public:
    explicit MSG_TEXT_LOCATION_SCHEMA(const std::string& source, int line = -1, int column = -1,
                                      bool halt = false)
        : MSG_LOCATION_SCHEMA(source)
        , m_line(line)
        , m_column(column)
        , m_halt(halt) {}

    MSG_LOCATION_TYPE get_location_type() const override { return MSG_LOCATION_TYPE_TEXT; }
    MSG_LOCATION_SCHEMA* clone_location_schema() const override;
    void to_tcl_string(std::string& text) const override;

    virtual int get_line() const { return m_line; } // -1 for none
    virtual int get_column() const { return m_column; }
    virtual bool get_halt() const { return m_halt; }

protected:
    const MSG_TEXT_LOCATION_SCHEMA* as_text() const override { return this; }

private:
    int m_line;
    int m_column;
    bool m_halt;
};

// Blocks in a diagram file.
class MSG_DIAGRAM_LOCATION_SCHEMA : public MSG_LOCATION_SCHEMA {
public:
    struct ITEM {
        int left, top, right, bottom;
        std::string instance_name;
    };

    MSG_DIAGRAM_LOCATION_SCHEMA(const std::string& source, std::vector<ITEM> items)
        : MSG_LOCATION_SCHEMA(source)
        , m_items(std::move(items)) {}

    MSG_LOCATION_TYPE get_location_type() const override { return MSG_LOCATION_TYPE_DIAGRAM; }
    MSG_LOCATION_SCHEMA* clone_location_schema() const override;
    void to_tcl_string(std::string& text) const override;

    const std::vector<ITEM>& get_items() const { return m_items; }

protected:
    const MSG_DIAGRAM_LOCATION_SCHEMA* as_diagram() const override { return this; }

private:
    std::vector<ITEM> m_items;
};
