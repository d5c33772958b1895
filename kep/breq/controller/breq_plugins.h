#pragma once

#include "breq_plugin_struct.h"

#include <bre_plugin.h>
#include <memory>
#include <optional>
#include <QLibrary>
#include <vector>

// A loaded analyzer plug-in; bre_plugin.h describes what its functions do. After a failure get_error() may
// know why.
class BREQ_PLUGIN {
public:
    // Null when the file is no plug-in for this version. `error` gets the text of one that did not start.
    static std::unique_ptr<BREQ_PLUGIN> load(const QString& file, QString* error);
    ~BREQ_PLUGIN();
    BREQ_PLUGIN(const BREQ_PLUGIN&) = delete;
    BREQ_PLUGIN& operator=(const BREQ_PLUGIN&) = delete;

    const QString& get_name() const { return m_name; }
    const QStringList& get_entities() const { return m_entities; }
    QString get_error() const;

    // Adds the tables for these signals.
    bool get_tables(const QStringList& nodes, BREQ_PLUGIN_STRUCT_LIST* tables) const;
    bool open_table(const BREQ_PLUGIN_STRUCT& table, void** handle) const;
    // Fills the options' messages.
    bool set_options(void* handle, std::vector<BREQ_PLUGIN_USER_OPTION>* options) const;
    bool refresh(void* handle) const;
    std::optional<QString> get_symbol(void* handle, const char* value) const;
    std::optional<QString> get_pattern(void* handle, const char* symbol) const;

private:
    explicit BREQ_PLUGIN(const QString& file)
        : m_library(file) {}

    // False when the library has no such function.
    template <class FUNCTION> bool resolve(const char* name, FUNCTION** function);
    bool open(QString* error);
    void append_tables(const PLUGIN_MNEMONIC_TABLE* tables, int count, bool setup,
                       BREQ_PLUGIN_STRUCT_LIST* list) const;

    QLibrary m_library;
    QString m_name;
    QStringList m_entities;
    decltype(plugin_get_mnemonic_tables)* m_get_mnemonic_tables = nullptr;
    decltype(plugin_open_mnemonic_table)* m_open_mnemonic_table = nullptr;
    decltype(plugin_set_user_options)* m_set_user_options = nullptr;
    decltype(plugin_refresh_display_mnemonics)* m_refresh_display_mnemonics = nullptr;
    decltype(plugin_get_display_mnemonic)* m_get_display_mnemonic = nullptr;
    decltype(plugin_get_trigger_data)* m_get_trigger_data = nullptr;
    decltype(plugin_get_error_msg)* m_get_error_msg = nullptr;
};

// The plug-ins that lie with the suite's programs.
class BREQ_PLUGINS {
public:
    // Those of the process: loaded for the first user, unloaded after the last one.
    static std::shared_ptr<const BREQ_PLUGINS> use();
    static std::shared_ptr<const BREQ_PLUGINS> get_loaded(); // null without a user

    const BREQ_PLUGIN* find(const QString& name) const;        // null when there is none
    QStringList get_names() const;                             // sorted
    const QStringList& get_errors() const { return m_errors; } // of those that did not start

private:
    BREQ_PLUGINS();

    std::vector<std::unique_ptr<BREQ_PLUGIN>> m_plugins;
    QStringList m_errors;
};
