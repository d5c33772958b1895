/*
 * Keeps the settings in one copyable struct, apart from the two pointers that tie an object to its
 * instance. Copying therefore moves settings only: a copy reports to nobody, and an assignment
 * changes the target without an undo record or a raised flag.
 */
#pragma once

#include "mvr_tx_plugin_mnemonics_info.h"

#include <string>
#include <vector>

class MVR_TX_CHANGE_STATUS;
class MVR_TX_UNDO_MANAGER;

// Plug-in settings as one value: the settings object of the first generation, and the images that undo keeps
// of it. Assignment copies the settings and leaves the target with its own instance.
class MVR_TX_PLUGIN_MNEMONICS_INFO_GEN1 : public MVR_TX_PLUGIN_MNEMONICS_INFO {
public:
    MVR_TX_PLUGIN_MNEMONICS_INFO_GEN1() = default; // an image, tied to no instance
    MVR_TX_PLUGIN_MNEMONICS_INFO_GEN1(MVR_TX_CHANGE_STATUS* change_status, MVR_TX_UNDO_MANAGER* undo_manager)
        : m_change_status(change_status)
        , m_undo_manager(undo_manager) {}
    // Leaves both pointers at null, so the copy of a live object is an image whose setters report
    // nothing.
    MVR_TX_PLUGIN_MNEMONICS_INFO_GEN1(const MVR_TX_PLUGIN_MNEMONICS_INFO_GEN1& other)
        : MVR_TX_PLUGIN_MNEMONICS_INFO()
        , m_settings(other.m_settings) {}
    // Replaces all settings at once and bypasses notify() and raise_flag(); whoever assigns to a
    // live object has to report the change where that is wanted.
    MVR_TX_PLUGIN_MNEMONICS_INFO_GEN1& operator=(const MVR_TX_PLUGIN_MNEMONICS_INFO_GEN1& other) {
        m_settings = other.m_settings;
        return *this;
    }

    void set_plugin_name(const char* name) override;
    void set_table_name(const char* name) override;
    void set_width(int width) override;
    void clear_user_options() override;
    void add_user_option(const char* name, const char* value, MVR_DATA_MNEMONICS_PLUGIN_OPTION_TYPE type,
                         const char* description) override;
    void clear_internal_options() override;
    void add_internal_option(const char* name, const char* value) override;
    // Only the pointer is kept and copied, so an image and its source share the data behind it.
    void set_user_data(void* data) override { m_settings.user_data = data; }
    void set_static_table_id(int id) override { m_settings.static_table_id = id; }
    void set_trigger_condition_symbol(int level, const char* symbol) override;

    // Gives an empty text, not null, when no name was set. The pointer holds until the name
    // changes or the object is assigned to.
    const char* get_plugin_name() override { return m_settings.plugin_name.c_str(); }
    const char* get_table_name() override { return m_settings.table_name.c_str(); }
    int get_width() override { return m_settings.width; }
    int get_user_option_count() override { return static_cast<int>(m_settings.user_options.size()); }
    bool get_user_option(int index, std::string* name, std::string* value,
                         MVR_DATA_MNEMONICS_PLUGIN_OPTION_TYPE* type, std::string* description) override;
    int get_internal_option_count() override { return static_cast<int>(m_settings.internal_options.size()); }
    bool get_internal_option(int index, std::string* name, std::string* value) override;
    void* get_user_data() override { return m_settings.user_data; }
    int get_static_table_id() override { return m_settings.static_table_id; }
    const char* get_trigger_condition_symbol(int level) override;

private:
    // One option of either list. Internal options use only name and value and leave the rest at
    // the defaults.
    struct MVR_TX_OPTION_VALUE {
        std::string name;
        std::string value;
        MVR_DATA_MNEMONICS_PLUGIN_OPTION_TYPE type{};
        std::string description;
    };
    using OPTIONS = std::vector<MVR_TX_OPTION_VALUE>;

    // All that a copy or an assignment carries over. A field added here becomes part of the images
    // without further code, while a member beside m_settings would be left out.
    struct SETTINGS {
        std::string plugin_name;
        std::string table_name;
        int width = 0;
        OPTIONS user_options;
        OPTIONS internal_options;
        void* user_data = nullptr;
        // Reads as -1 until an id is set.
        int static_table_id = -1;
        std::vector<std::string> symbols; // by trigger level
    };

    void set_text(std::string& target, const char* text);
    void clear(OPTIONS& options);
    void add(OPTIONS& options, MVR_TX_OPTION_VALUE option);
    void notify();
    void raise_flag();

    SETTINGS m_settings;
    // Neither pointer is owned; both are null in an image, which notify() and raise_flag() check.
    MVR_TX_CHANGE_STATUS* m_change_status = nullptr;
    MVR_TX_UNDO_MANAGER* m_undo_manager = nullptr;
};
