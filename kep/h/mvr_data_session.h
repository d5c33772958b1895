#pragma once

#include "mvr_data_held.h"
#include "mvr_data_name_map.h"
#include "mvr_data_settings.h"
#include "mvr_xml_fwd.h"

#include <cstdint>
#include <map>
#include <memory>
#include <optional>
#include <string>
#include <vector>

class MVR_DATA_INSTANCE;
class MVR_DATA_LOG;
class MVR_DATA_MNEMONICS;
class MVR_DATA_SIGNAL_SET;
class MVR_DATA_STATIC_PLUGIN_MNEMONICS;
class MVR_DATA_TRIGGER;
class VANDREL_DOM_PARSER;
struct MVR_DATA_INSTANCE_INFO;

// One analyzer session: a live XML document and the typed objects over it. Setters write into the document at
// once; saving writes it out. Texts returned stay valid until they are set again.
// Sessions are created, opened and shared through MVR_DATA_MANAGER.
class MVR_DATA_SESSION : public MVR_DATA_HELD {
public:
    // A blank session without a name.
    MVR_DATA_SESSION();

    // Reads a session file of either format. get_name() is null when that failed; the reason has been posted.
    explicit MVR_DATA_SESSION(const char* path);

    ~MVR_DATA_SESSION() override;

    // --- files ---

    // For a session that has read nothing yet.
    bool open(const char* path);

    // False when the session has no name or the file could not be written; the old file is intact then.
    // `lock` keeps other writers out meanwhile.
    bool save(bool lock);

    // The same for another path. The session takes the path as its name unless `keep_name`.
    bool save_as(const char* path, bool lock, bool keep_name);

    // Whether the file is gone or no longer holds what was read or saved.
    bool is_file_changed_on_disk() const;

    // Copies without captured data, named "..._auto_stripped.wdk". Renaming makes the session one of the full
    // name in the current directory.
    bool is_stripped_version() const;
    std::string get_name_for_a_stripped_version() const;
    bool rename_a_stripped_version();

    // The file's absolute path; null until named. A session that was never saved has a name that ends in "*".
    const char* get_name() const;
    void set_name(const char* name);

    xercesc::DOMDocument* get_dom_doc() const { return m_dom_doc; }

    void increment_open_ref() { ++m_open_ref; }
    void decrement_open_ref() { --m_open_ref; }
    bool is_open_ref_zero() const { return m_open_ref == 0; }

    // --- settings; null until set ---

    const char* get_jtag_chain_name() const;
    void set_jtag_chain_name(const char* name);
    const char* get_jtag_device_name() const;
    void set_jtag_device_name(const char* name);
    const char* get_top_level_entity_name() const;
    void set_top_level_entity_name(const char* name);

    // The design's programming file, as an absolute path; stored relative to the session file.
    const char* get_sof_file_name() const;
    void set_sof_file_name(const char* name);

    // Whether every acquisition is kept as a log of its own.
    bool is_gui_logging_enabled() const;
    void set_gui_logging(bool enabled);

    bool set_global_data(const char* key, int value, bool memory_only);
    bool set_global_data(const char* key, const int* values, int count, bool memory_only);

    // -1 when there is none.
    int get_global_data(const char* key) const;

    // Copies at most `room` numbers and returns how many were copied; -1 when there is no list.
    // The count comes from the file: use this form, not the next.
    int get_global_data(const char* key, int* buffer, int room) const;

    // The same for a buffer that is known to have room for the whole list.
    int get_global_data(const char* key, int* buffer) const;

    // Created on first use, also in the file.
    MVR_DATA_MNEMONICS* get_mnemonics();
    bool has_mnemonics() const { return m_mnemonics != nullptr; }
    MVR_DATA_STATIC_PLUGIN_MNEMONICS* get_static_plugin_mnemonics();

    // --- instances ---

    int get_num_instances() const;
    MVR_DATA_INSTANCE* get_instance_at(int index) const; // null outside the range
    MVR_DATA_INSTANCE* find_instance(const char* name) const;

    // Null when the name is empty or taken.
    MVR_DATA_INSTANCE* create_instance(const char* name);

    // An analyzer instance with a node identity of its own; a null name gives an automatic one.
    MVR_DATA_INSTANCE* create_wendrak_instance(const char* name);

    // Takes over an existing instance; false (and nothing taken) when its name is missing or taken.
    bool append(MVR_DATA_INSTANCE* instance, bool add_element);

    // For the instance, when it is removed or renamed.
    void delete_from_vector(MVR_DATA_INSTANCE* instance);
    bool insert_into_name_map(MVR_DATA_INSTANCE* instance);
    void delete_from_name_map(MVR_DATA_INSTANCE* instance);

    // --- the active signal set, trigger and log of each instance, as saved with the session ---

    void reset_active_tree();
    bool add_active_branch(MVR_DATA_TRIGGER* trigger); // false when the instance has a branch already
    bool add_active_branch(MVR_DATA_LOG* log);
    // The log, which may be null, may be one of another trigger of the instance.
    bool add_active_branch(MVR_DATA_TRIGGER* trigger, MVR_DATA_LOG* log);
    MVR_DATA_SIGNAL_SET* find_active_signal_set(const MVR_DATA_INSTANCE* instance) const;
    MVR_DATA_TRIGGER* find_active_trigger(const MVR_DATA_INSTANCE* instance) const;
    MVR_DATA_LOG* find_active_log(const MVR_DATA_INSTANCE* instance) const;

    // For an object that is being removed: clears it, and what hangs below it, from its instance's branch.
    void clear_active(const MVR_DATA_INSTANCE* instance);
    void clear_active(const MVR_DATA_SIGNAL_SET* signal_set);
    void clear_active(const MVR_DATA_TRIGGER* trigger);
    void clear_active(const MVR_DATA_LOG* log);

    // --- copies of programming files inside the session ---

    int get_embedded_sof_file_count() const;

    // Null when there is no such entry or the text is empty; valid until the next call.
    const char* get_embedded_sof_filename_at(int index) const;
    const char* get_embedded_sof_inst_id_crc_at(int index) const;

    // False when there is no such entry.
    bool rename_embedded_sof_filename_at(int index, const char* new_embedded_name);
    bool set_embedded_sof_inst_id_crc_at(int index, const char* inst_id_crc_str);
    bool remove_embedded_sof_at(int index);

    // False, and nothing changed, when the file cannot be read whole.
    bool embed_sof_file(const char* filename, const char* embedded_name);

    // False, and an existing target intact, when the entry is damaged or the file cannot be written.
    bool extract_sof_file(int index, const char* path) const;

private:
    friend class MVR_DATA_MANAGER;

    struct ACTIVE_TREE_BRANCH {
        MVR_DATA_SIGNAL_SET* signal_set = nullptr;
        MVR_DATA_TRIGGER* trigger = nullptr;
        MVR_DATA_LOG* log = nullptr;
    };

    void create_new_doc();
    void clear();
    bool parse(const char* path);
    struct FILE_STATE {
        std::int64_t size;
        std::int64_t time;    // of the last modification
        std::size_t checksum; // 0 for a large file
    };
    static std::optional<FILE_STATE> get_file_state(const char* path); // nothing without a file

    // Reads the older text format from the file that the session is named after.
    void parse_wdk_file();

    void set_text(std::optional<std::string>* text, const XMLCh* attribute, const char* name);
    void read_settings(const char* path);
    void read_instances();
    void read_display_tree();
    void read_display_branch(const xercesc::DOMElement* element);
    // What these attributes of the element name.
    static ACTIVE_TREE_BRANCH find_named_branch(const MVR_DATA_INSTANCE& instance,
                                                const xercesc::DOMElement* element, const XMLCh* signal_set,
                                                const XMLCh* trigger, const XMLCh* log);
    ACTIVE_TREE_BRANCH find_active_branch(const MVR_DATA_INSTANCE* instance) const;
    void assign_wendrak_inst_id(MVR_DATA_INSTANCE_INFO* info) const;
    xercesc::DOMElement* get_dom_node_embedded_sof_at(int index) const;

    MVR_DATA_SETTINGS m_global_data;
    std::optional<std::string> m_name;
    std::optional<std::string> m_jtag_chain_name;
    std::optional<std::string> m_jtag_device_name;
    std::optional<std::string> m_sof_file_name;
    std::optional<std::string> m_top_level_entity_name;
    std::unique_ptr<VANDREL_DOM_PARSER> m_parser; // owns a document that was read
    xercesc::DOMDocument* m_dom_doc = nullptr;    // owned when there is no parser
    xercesc::DOMElement* m_dom_session = nullptr;
    xercesc::DOMElement* m_dom_display_tree = nullptr;
    xercesc::DOMElement* m_dom_embedded_sof_files = nullptr;
    std::unique_ptr<MVR_DATA_MNEMONICS> m_mnemonics;
    std::unique_ptr<MVR_DATA_STATIC_PLUGIN_MNEMONICS> m_static_plugin_mnemonics;
    unsigned m_open_ref = 0;
    mutable std::optional<FILE_STATE> m_file; // as it was read or saved, perhaps with a later time
    std::optional<std::map<const MVR_DATA_INSTANCE*, ACTIVE_TREE_BRANCH>> m_active_tree;
    std::vector<MVR_DATA_INSTANCE*> m_instances; // owned
    MVR_DATA_NAME_MAP<MVR_DATA_INSTANCE> m_instance_map;
};
