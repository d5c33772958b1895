#pragma once

#include <string>
#include <utility>

struct Tcl_Interp;
class MSG_TEXT_LOCATION_SCHEMA;
class MSG_DIAGRAM_LOCATION_SCHEMA;
class MSG_GEN_LOCATION_SCHEMA;

enum MSG_LOCATION_TYPE {
    MSG_LOCATION_TYPE_TEXT = 1,
    MSG_LOCATION_TYPE_DIAGRAM = 5,
    MSG_LOCATION_TYPE_GEN = 11,
};

// Names the source file of a location.
class MSG_IDENTIFIER {
public:
    MSG_IDENTIFIER() = default;
    explicit MSG_IDENTIFIER(std::string name)
        : m_name(std::move(name)) {}

    const char* c_str() const { return m_name.c_str(); }
    const std::string& get_string() const { return m_name; }

private:
    std::string m_name;
};

// A place that tools can show, base of its three forms. The library zyl_msg_loc has the forms and the
// definition of from_tcl_string().
class MSG_LOCATION_SCHEMA {
public:
    virtual ~MSG_LOCATION_SCHEMA() = default;

    virtual MSG_LOCATION_TYPE get_location_type() const = 0;
    const MSG_IDENTIFIER& get_source() const { return m_source; }

    // This object in its own form; null when it has another.
    const MSG_TEXT_LOCATION_SCHEMA* cast_to_text() const { return as_text(); }
    const MSG_DIAGRAM_LOCATION_SCHEMA* cast_to_diagram() const { return as_diagram(); }
    const MSG_GEN_LOCATION_SCHEMA* cast_to_gen() const { return as_gen(); }
    MSG_TEXT_LOCATION_SCHEMA* cast_to_text() { return const_cast<MSG_TEXT_LOCATION_SCHEMA*>(as_text()); }
    MSG_DIAGRAM_LOCATION_SCHEMA* cast_to_diagram() {
        return const_cast<MSG_DIAGRAM_LOCATION_SCHEMA*>(as_diagram());
    }
    MSG_GEN_LOCATION_SCHEMA* cast_to_gen() { return const_cast<MSG_GEN_LOCATION_SCHEMA*>(as_gen()); }

    // A copy that the caller owns.
    virtual MSG_LOCATION_SCHEMA* clone_location_schema() const = 0;

    // The location as one Tcl word whose value is a list.
    virtual void to_tcl_string(std::string& text) const = 0;

    // Reads the elements of that list, after a first word that is skipped, and leaves a handle of the new
    // object as the interpreter's result. 0 on success, else 1 with a message.
    static int from_tcl_string(void*, Tcl_Interp* interp, int count, const char* words[]);

protected:
    explicit MSG_LOCATION_SCHEMA(const std::string& source)
        : m_source(source) {}
    MSG_LOCATION_SCHEMA(const MSG_LOCATION_SCHEMA&) = default;
    MSG_LOCATION_SCHEMA& operator=(const MSG_LOCATION_SCHEMA&) = default;

    // Each form overrides its own.
    virtual const MSG_TEXT_LOCATION_SCHEMA* as_text() const { return nullptr; }
    virtual const MSG_DIAGRAM_LOCATION_SCHEMA* as_diagram() const { return nullptr; }
    virtual const MSG_GEN_LOCATION_SCHEMA* as_gen() const { return nullptr; }

private:
    MSG_IDENTIFIER m_source;
};
