#pragma once

#include <QSettings>
#include <QString>
#include <QVariant>

// One key, or a named child key of it, for the length of an operation. Several may be open on one key and see
// each other's values at once. Any text works as a value's name; upper and lower case differ.
class CFGQ_REGISTRY_KEY {
public:
    explicit CFGQ_REGISTRY_KEY(int key, const QString& child = {});
    ~CFGQ_REGISTRY_KEY();
    CFGQ_REGISTRY_KEY(const CFGQ_REGISTRY_KEY&) = delete;
    CFGQ_REGISTRY_KEY& operator=(const CFGQ_REGISTRY_KEY&) = delete;

    // True also for an empty string list.
    bool contains(const QString& name) const;
    // Numbers and bools may come back as text; the variant's conversions give what was stored.
    QVariant value(const QString& name, const QVariant& fallback = {}) const;
    // Takes a bool, int, string, string list or byte array. When the disk cannot be written, the value holds
    // for this process, and the message window says so once.
    void set_value(const QString& name, const QVariant& value);

private:
    QString get_full_name(const QString& name) const;

    QSettings m_settings;
    bool m_changed = false;
};

class CFGQ_REGISTRY {
public:
    // Brings settings of an earlier version up to date; safe at every start.
    static void migrate_registry_settings();
    // Removes every value of every key, on disk too.
    static void delete_current_settings();
    // Writes the values that could not be written so far; false when that fails again.
    static bool write_current_settings();
    static QString get_file_name();
};
