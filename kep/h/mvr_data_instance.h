#pragma once

#include "mvr_data_held.h"
#include "mvr_data_instance_info.h"
#include "mvr_data_name_map.h"
#include "mvr_data_settings.h"
#include "mvr_xml_fwd.h"

#include <memory>
#include <optional>
#include <string>
#include <vector>

class MVR_DATA_SESSION;
class MVR_DATA_SIGNAL_SET;

// One analyzer instance of the compiled design: an `instance` element and the objects over it.
// Setters write into the document at once. Texts returned stay valid until they are set again.
class MVR_DATA_INSTANCE : public MVR_DATA_HELD {
public:
    // A new instance whose element is not attached yet.
    MVR_DATA_INSTANCE(xercesc::DOMDocument* document, const char* name);

    // Reads an element. An instance without a name is left empty, and the session refuses it.
    MVR_DATA_INSTANCE(xercesc::DOMDocument* document, xercesc::DOMElement* element,
                      MVR_DATA_SESSION* session);

    ~MVR_DATA_INSTANCE() override;

    // Takes the instance out of its session and destroys it once no worker holds it.
    void remove();

    MVR_DATA_SESSION* get_session() const { return m_session; }
    void set_session(MVR_DATA_SESSION* session);
    xercesc::DOMDocument* get_dom_doc() const { return m_dom_doc; }
    xercesc::DOMElement* get_dom_node() const { return m_dom_instance; }

    // Null when there is none. `identifier` gets the name with "_" for everything but ASCII letters and
    // digits.
    const char* get_name(std::string* identifier = nullptr) const;

    // False when the name is empty or taken; nothing changes then.
    bool set_name(const char* name);

    const char* get_entity_name() const;
    void set_entity_name(const char* entity_name);
    const char* get_source_filename() const;
    void set_source_filename(const char* source_filename);
    bool is_expanded() const { return m_expanded; }
    bool set_expanded_status(bool expanded);

    // Whether the session assigned the node identity.
    bool is_auto_node() const { return m_auto_node; }
    void set_auto_node(bool auto_node);

    // --- identity of the analyzer node ---

    MVR_DATA_INSTANCE_INFO get_node_info() const { return m_node_info; }
    void set_node_info(const MVR_DATA_INSTANCE_INFO& info);
    bool is_wendrak_node() const;
    bool is_wendrak_hdl_node() const;
    bool is_version_not_defined() const;
    bool is_current_version() const;
    bool is_newer_version() const; // than this software
    bool is_inferred_version_defined() const;
    static int get_current_version();

    // Only while the version is not defined; not stored in the file.
    void set_inferred_node_version(std::uint8_t version);

    // What the hardware control remembers of the node, as long as the instance exists.
    const std::shared_ptr<void>& get_node_memory() const { return m_node_memory; }
    void set_node_memory(std::shared_ptr<void> memory) { m_node_memory = std::move(memory); }

    bool is_incremental_route_available() const { return m_incremental_route; }

    // Makes the node a current one and removes the checksums of all its triggers. True when the version
    // changed.
    bool update_to_current_version();
    void forget_crc_values();

    // --- layout values that the editor keeps per instance ---

    bool set_position_data(const char* key, int value, bool memory_only);
    bool set_position_data(const char* key, const int* values, int count, bool memory_only);

    // -1 when there is none.
    int get_position_data(const char* key) const;

    // Copies at most `room` numbers and returns how many were copied; -1 when there is no list.
    // The count comes from the file: use this form, not the next.
    int get_position_data(const char* key, int* buffer, int room) const;

    // The same for a buffer that is known to have room for the whole list.
    int get_position_data(const char* key, int* buffer) const;

    // --- signal sets ---

    // A null name gives an automatic one. A global temporary set replaces the previous one. Null when the
    // name is taken.
    MVR_DATA_SIGNAL_SET* create_signal_set(const char* name, bool global_temp);

    // Takes over an existing set; false (and nothing taken) when its name is empty or taken.
    bool append(MVR_DATA_SIGNAL_SET* set, bool add_element);

    // The named sets, without the global temporary one; null outside the range.
    int get_num_signal_sets() const;
    MVR_DATA_SIGNAL_SET* get_signal_set_at(int index) const;

    // Finds the global temporary set too, by its own name.
    MVR_DATA_SIGNAL_SET* find_signal_set(const char* name) const;

    MVR_DATA_SIGNAL_SET* get_global_signal_set() const { return m_global_signal_set; }
    void set_global_signal_set(MVR_DATA_SIGNAL_SET* set) { m_global_signal_set = set; }

    // Makes the global temporary set and its trigger, which older files have, ones like any other. They get
    // new names where theirs are taken.
    void keep_global_signal_set();

    // The set that the editor shows first.
    MVR_DATA_SIGNAL_SET* get_last_signal_set() const;

    // For the signal set, when it is removed or renamed.
    void delete_from_vector(MVR_DATA_SIGNAL_SET* set);
    bool insert_into_name_map(MVR_DATA_SIGNAL_SET* set);
    void delete_from_name_map(MVR_DATA_SIGNAL_SET* set);

private:
    void read_node_info();
    void read_signal_sets();
    void remove_global_signal_set();

    MVR_DATA_SETTINGS m_position_data;
    std::optional<std::string> m_name;
    std::optional<std::string> m_entity_name;
    std::optional<std::string> m_source_filename;
    bool m_expanded = true;
    bool m_auto_node = false;
    MVR_DATA_SESSION* m_session = nullptr;
    MVR_DATA_INSTANCE_INFO m_node_info;
    std::shared_ptr<void> m_node_memory;
    std::vector<MVR_DATA_SIGNAL_SET*> m_signal_sets; // owned
    MVR_DATA_NAME_MAP<MVR_DATA_SIGNAL_SET> m_signal_set_map;
    MVR_DATA_SIGNAL_SET* m_global_signal_set = nullptr; // owned; in neither the vector nor the map
    bool m_incremental_route = false;
    xercesc::DOMDocument* m_dom_doc = nullptr;
    xercesc::DOMElement* m_dom_instance = nullptr;
    xercesc::DOMElement* m_dom_node_ip_info = nullptr;
};
