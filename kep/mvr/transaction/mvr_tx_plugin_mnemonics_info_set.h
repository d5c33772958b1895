#pragma once

#include "mvr_tx_editor.h"
#include "mvr_tx_plugin_mnemonics_info.h"

#include <memory>
#include <string>
#include <vector>

class MVR_TX_CHANGE_STATUS;
class MVR_TX_EDITOR_XML_DOM_ADAPTER_INTERFACE;
class MVR_TX_GENERIC_NODE_FACTORY_INTERFACE;
class MVR_TX_GENERIC_NODE_INTERFACE;
class MVR_TX_UNDO_MANAGER;

// The plug-in settings of one group, kept in a generic node so that every change is undoable and saved.
class MVR_TX_PLUGIN_MNEMONICS_INFO_ITEM : public MVR_TX_PLUGIN_MNEMONICS_INFO {
public:
    using NODE = MVR_TX_GENERIC_NODE_INTERFACE;

    // Nothing is taken over.
    MVR_TX_PLUGIN_MNEMONICS_INFO_ITEM(MVR_TX_GENERIC_NODE_FACTORY_INTERFACE* node_factory, NODE* node,
                                      MVR_TX_CHANGE_STATUS* change_status, MVR_TX_UNDO_MANAGER* undo_manager);

    void set_plugin_name(const char* name) override;
    void set_table_name(const char* name) override;
    void set_width(int width) override;
    void clear_user_options() override { clear_options(m_user_options); }
    void add_user_option(const char* name, const char* value, MVR_DATA_MNEMONICS_PLUGIN_OPTION_TYPE type,
                         const char* description) override;
    void clear_internal_options() override { clear_options(m_internal_options); }
    void add_internal_option(const char* name, const char* value) override;
    void set_user_data(void* data) override { m_user_data = data; }
    void set_static_table_id(int id) override;
    void set_trigger_condition_symbol(int level, const char* symbol) override;

    const char* get_plugin_name() override;
    const char* get_table_name() override;
    int get_width() override;
    int get_user_option_count() override;
    bool get_user_option(int index, std::string* name, std::string* value,
                         MVR_DATA_MNEMONICS_PLUGIN_OPTION_TYPE* type, std::string* description) override;
    int get_internal_option_count() override;
    bool get_internal_option(int index, std::string* name, std::string* value) override;
    void* get_user_data() override { return m_user_data; }
    int get_static_table_id() override;
    const char* get_trigger_condition_symbol(int level) override;

    // While a trigger is loaded that the symbol does not stand for.
    void drop_trigger_condition_symbol(int level);

    int get_plugin_id();
    void set_plugin_id(int id);
    // While loading, for settings that have no table of their own yet.
    void assign_static_table_id(int id);
    NODE* get_node() const { return m_node; }

private:
    NODE* find_child(const char* type_name) const;
    void set_text(const char* name, const char* text);
    NODE* create_option(const char* name, const char* value);
    void add_option(NODE*& options, const char* type_name, NODE* option);
    void clear_options(NODE* options);
    std::vector<std::string> split_symbols() const;
    static std::string join_symbols(const std::vector<std::string>& symbols);

    MVR_TX_GENERIC_NODE_FACTORY_INTERFACE* m_node_factory;
    NODE* m_node;
    NODE* m_user_options;     // null until there is one
    NODE* m_internal_options; // the same
    MVR_TX_CHANGE_STATUS* m_change_status;
    MVR_TX_UNDO_MANAGER* m_undo_manager;
    void* m_user_data = nullptr;
    std::string m_symbol; // handed out last
};

// The plug-in settings of an instance's groups. A group names its item by the item's id. Removed items stay,
// detached, for undo.
class MVR_TX_PLUGIN_MNEMONICS_INFO_SET : public MVR_TX_EDITOR_ABSTRACT {
public:
    // Nothing is taken over. The adapter stands for the `presentation` element; null for a new instance.
    MVR_TX_PLUGIN_MNEMONICS_INFO_SET(MVR_TX_GENERIC_NODE_FACTORY_INTERFACE* node_factory,
                                     MVR_TX_EDITOR_XML_DOM_ADAPTER_INTERFACE* xml_presentation,
                                     MVR_TX_CHANGE_STATUS* change_status, MVR_TX_UNDO_MANAGER* undo_manager);

    void load() override;
    void commit() override;
    void set_xml_presentation(MVR_TX_EDITOR_XML_DOM_ADAPTER_INTERFACE* xml_presentation) {
        m_xml_presentation = xml_presentation;
    }

    // Ids are never given out twice.
    MVR_TX_PLUGIN_MNEMONICS_INFO_ITEM* add_item();
    // While loading: settings that stand somewhere else in the file.
    MVR_TX_PLUGIN_MNEMONICS_INFO_ITEM* load_item(MVR_TX_EDITOR_XML_DOM_ADAPTER_INTERFACE* element);
    MVR_TX_PLUGIN_MNEMONICS_INFO_ITEM* find_item(int plugin_id) const; // null when there is none
    void remove_item(int plugin_id);
    bool is_empty() const;
    // The lowest id of a static table that no item uses.
    int get_new_static_plugin_mnemonics_table_id() const;

private:
    MVR_TX_PLUGIN_MNEMONICS_INFO_ITEM* append_item(MVR_TX_GENERIC_NODE_INTERFACE* node);

    std::vector<std::unique_ptr<MVR_TX_PLUGIN_MNEMONICS_INFO_ITEM>> m_items;
    int m_highest_id = 0;
    MVR_TX_GENERIC_NODE_INTERFACE* m_root = nullptr;
    MVR_TX_GENERIC_NODE_FACTORY_INTERFACE* m_node_factory;
    MVR_TX_EDITOR_XML_DOM_ADAPTER_INTERFACE* m_xml_presentation;
    MVR_TX_CHANGE_STATUS* m_change_status;
    MVR_TX_UNDO_MANAGER* m_undo_manager;
};
