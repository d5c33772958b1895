#pragma once

#include <memory>
#include <set>
#include <string>
#include <utility>
#include <vector>

class FIO_PATH;
class LOX_DESIGN_READER;
class LOX_INSTANCE_NAME;
class MSG_LOCATION_SCHEMA;

class LOX_IDENTIFIER {
public:
    LOX_IDENTIFIER() = default;
    explicit LOX_IDENTIFIER(std::string text)
        : m_text(std::move(text)) {}

    bool empty() const { return m_text.empty(); }
    const std::string& get_string() const { return m_text; }

private:
    std::string m_text;
};

// The design entity that an instance is made from.
class LOX_SOURCE_COMPONENT {
public:
    LOX_SOURCE_COMPONENT(const std::string& entity, const std::string& library)
        : m_entity(entity)
        , m_library(library) {}

    const std::string& get_entity_name() const { return m_entity.get_string(); }
    const LOX_IDENTIFIER& get_entity_identifier() const { return m_entity; }
    bool has_library() const { return !m_library.empty(); }
    const std::string& get_library_name() const { return m_library; }

private:
    LOX_IDENTIFIER m_entity;
    std::string m_library;
};

// A source file of the design.
class LOX_SOURCE_FILE {
public:
    // The kinds of file that scripts can name.
    enum TYPE : int {
        TYPE_NONE = 0,
        TYPE_VECTOR = 2,
        TYPE_TEXT = 3,
        TYPE_VHDL = 5,
        TYPE_GDF = 6,
        TYPE_ZHDL = 7,
        TYPE_VERILOG = 8,
        TYPE_SYSTEMVERILOG = 9,
        TYPE_EDIF = 10,
        TYPE_HEX = 11,
        TYPE_MIF = 12,
        TYPE_VECTOR_CHANNEL = 13,
        TYPE_ZIP_VECTOR_CHANNEL = 14,
        TYPE_TABLE = 15,
        TYPE_HTML = 16,
        TYPE_PROJECT = 17,
        TYPE_PROJECT_ZEB = 18,
        TYPE_CAP = 19,
        TYPE_SAP = 20,
        TYPE_FAP = 21,
        TYPE_ENTITY = 22,
        TYPE_EMBEDDED_LOGIC_ANALYZER = 23,
        TYPE_MESSAGE = 24,
        TYPE_SYM = 25,
        TYPE_BDF = 26,
        TYPE_BSF = 27,
        TYPE_XNR = 28,
        TYPE_C = 29,
        TYPE_INCLUDE = 31,
        TYPE_MURV = 32,
        TYPE_MDL = 33,
        TYPE_ASM = 34,
        TYPE_SOFTWARE_LIBRARY = 35,
        TYPE_OBJECT = 36,
        TYPE_SDC = 37,
    };
    enum FLAG_ENUM : int {
        FLAG_INCLUDE_FILE = 2,
        FLAG_ENCRYPTED = 8,
        FLAG_COMPILED = 10,
        FLAG_ENCRYPTED_11 = 11,
        FLAG_ENCRYPTED_13 = 13,
        FLAG_ENCRYPTED_SUBMODULE = 15,
    };

    TYPE get_type() const { return m_type; }
    bool test_flag(int flag) const { return m_flags.count(flag) != 0; }
    bool is_encrypted() const {
        return test_flag(FLAG_ENCRYPTED) || test_flag(FLAG_ENCRYPTED_11) || test_flag(FLAG_ENCRYPTED_13);
    }
    // Full path, and the name as the design refers to it.
    const std::string& get_filename() const { return m_filename; }
    const std::string& get_unmodified_filename() const { return m_unmodified_filename; }
    // Null without a library.
    const char* get_library() const { return m_library.empty() ? nullptr : m_library.c_str(); }
    // Argument 1 is the file's HDL version; false when it has none.
    bool get_argument_value(int argument, const char** text) const;

    // TYPE_NONE for a name that no source file has.
    static TYPE path_to_file_type(const FIO_PATH& path);

    int m_key = 0; // place in the design's list of files, from 1

private:
    friend class LOX_DESIGN_READER;

    TYPE m_type = TYPE_NONE;
    std::set<int> m_flags;
    std::string m_filename, m_unmodified_filename, m_library, m_hdl_version;
};

// In the order of the design's files.
struct LOX_SOURCE_FILE_LESS {
    bool operator()(const LOX_SOURCE_FILE* a, const LOX_SOURCE_FILE* b) const { return a->m_key < b->m_key; }
};
using LOX_SOURCE_FILE_SET = std::set<LOX_SOURCE_FILE*, LOX_SOURCE_FILE_LESS>;

// A design entity and where it stands.
class LOX_DESIGN_UNIT {
public:
    LOX_DESIGN_UNIT();
    ~LOX_DESIGN_UNIT();

    const std::string& get_name() const { return m_name; }
    // Null when unknown.
    LOX_SOURCE_FILE* get_file() const { return m_file; }
    MSG_LOCATION_SCHEMA* get_location() const { return m_location.get(); }

private:
    friend class LOX_DESIGN_READER;

    std::string m_name;
    LOX_SOURCE_FILE* m_file = nullptr;
    std::unique_ptr<MSG_LOCATION_SCHEMA> m_location;
};

// Which files an instance and other files depend on.
class LOX_FILE_DEPENDENCIES {
public:
    // A file and those whose entities use its entities.
    using FORWARD_ENTRY = std::pair<LOX_SOURCE_FILE*, LOX_SOURCE_FILE_SET>;
    using FORWARD_ITERATOR = std::vector<FORWARD_ENTRY>::const_iterator;

    // Adds the files that the instance's entity stands in; of the second, only the encrypted ones.
    void get_direct_dependents(const LOX_INSTANCE_NAME* name, LOX_SOURCE_FILE_SET* files) const;
    void get_secure_dependents(const LOX_INSTANCE_NAME* name, LOX_SOURCE_FILE_SET* files) const;
    FORWARD_ITERATOR get_fwd_dependents_begin_iter() const { return m_forward.begin(); }
    FORWARD_ITERATOR get_fwd_dependents_end_iter() const { return m_forward.end(); }

private:
    friend class LOX_DESIGN_READER;

    std::vector<FORWARD_ENTRY> m_forward;
};
