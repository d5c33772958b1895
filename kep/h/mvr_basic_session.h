#pragma once

#include "mvr_basic_element.h"
#include "mvr_basic_error_code.h"
#include "mvr_xml_fwd.h"

#include <memory>
#include <string>
#include <vector>

class VANDREL_DOM_PARSER;

// An XML document without a schema: the children of its root are the instances, and temporary instances hang
// nowhere and are never saved. Each has its own undo history. Used by one thread at a time.
class MVR_BASIC_SESSION {
public:
    // Opens the file `name` when it exists, unless `create_new`; otherwise a new document.
    MVR_BASIC_SESSION(const char* root_tag, const char* name, bool create_new);
    virtual ~MVR_BASIC_SESSION();
    MVR_BASIC_SESSION(const MVR_BASIC_SESSION&) = delete;
    MVR_BASIC_SESSION& operator=(const MVR_BASIC_SESSION&) = delete;

    const char* get_name() const { return m_name.c_str(); }
    xercesc::DOMDocument* get_dom_doc() const { return m_dom_doc; }

    void increment_open_ref() { ++m_open_ref; }
    void decrement_open_ref() { --m_open_ref; }
    bool is_open_ref_zero() const { return m_open_ref == 0; }

    // Plain or compressed. On failure the reason is posted and the session stays as it was.
    MVR_BASIC_ERROR_CODE open(const char* path);

    // On failure the old file is intact. The name stays.
    MVR_BASIC_ERROR_CODE save();
    MVR_BASIC_ERROR_CODE save_as(const char* path, bool compress);

    // Attributes of the root. An empty attribute counts as not found.
    MVR_BASIC_ERROR_CODE set_attribute(const char* name, const char* value);
    MVR_BASIC_ERROR_CODE get_attribute(const char* name, std::string* value) const;
    MVR_BASIC_ERROR_CODE remove_attribute(const char* name);

    int get_num_instance_elements() const { return static_cast<int>(m_instances.size()); }
    int get_num_temp_instance_elements() const { return static_cast<int>(m_temp_instances.size()); }
    MVR_BASIC_ELEMENT* get_instance_at(int index) const;
    MVR_BASIC_ELEMENT* get_temp_instance_at(int index) const;

    // Occurrences of a tag count from 0. Null when there is none.
    MVR_BASIC_ELEMENT* find_instance(const char* tag, int occurrence) const;
    MVR_BASIC_ELEMENT* find_temp_instance(const char* tag, int occurrence) const;
    MVR_BASIC_ELEMENT* append_instance(const char* tag);
    MVR_BASIC_ELEMENT* append_temp_instance(const char* tag);
    MVR_BASIC_ERROR_CODE delete_instance_at(int index);
    MVR_BASIC_ERROR_CODE delete_temp_instance_at(int index);
    MVR_BASIC_ERROR_CODE delete_instance(const char* tag, int occurrence);
    MVR_BASIC_ERROR_CODE delete_temp_instance(const char* tag, int occurrence);

    // Compares root attributes and instances; temporary instances do not count.
    bool operator==(const MVR_BASIC_SESSION& other) const;

private:
    friend class MVR_BASIC_ELEMENT;
    friend class MVR_BASIC_UNDO_BUFFER;
    friend class MVR_DATA_MANAGER;
    using ELEMENTS = std::vector<std::unique_ptr<MVR_BASIC_ELEMENT>>;

    void clear();
    MVR_BASIC_ELEMENT* add(xercesc::DOMElement* element, ELEMENTS* list);
    static MVR_BASIC_ELEMENT* find_instance_utility(const char* tag, int occurrence, const ELEMENTS& list);
    static MVR_BASIC_ERROR_CODE delete_from(MVR_BASIC_ELEMENT* element, ELEMENTS* list);

    // Takes `replacement` over and puts it into the place of an instance, whose element it returns; null when
    // `old` is no instance. Both live as long as the session, as clients may hold them.
    MVR_BASIC_ELEMENT* replace_instance(MVR_BASIC_ELEMENT* old,
                                        std::unique_ptr<MVR_BASIC_ELEMENT> replacement);

    // For an instance that becomes the child of an element; null when it is none.
    std::unique_ptr<MVR_BASIC_ELEMENT> release_instance(MVR_BASIC_ELEMENT* element);

    std::string m_name;
    unsigned m_open_ref = 0;
    std::unique_ptr<VANDREL_DOM_PARSER> m_parser; // owns a document that was read
    xercesc::DOMDocument* m_dom_doc = nullptr;    // owned when there is no parser
    xercesc::DOMElement* m_dom_session = nullptr;
    std::vector<std::unique_ptr<MVR_BASIC_UNDO_BUFFER>> m_undo_buffers;
    ELEMENTS m_instances;
    ELEMENTS m_temp_instances;
    ELEMENTS m_replaced; // by undo and redo
};
