#include <cfgq_registry.h>
#include <cstdarg>
#include <map>
#include <zyl_msg.h>

static constexpr int SETTINGS_VERSION = 1;

// Slashes separate groups in a settings name.
static QString encode(const QString& name) {
    QString text = name;
    return text.replace('%', "%25").replace('/', "%2F").replace('\\', "%5C");
}

static void debug(const char* format, ...) {
    va_list arguments;
    va_start(arguments, format);
    msg_local_vdebug("CFGQ", 1, format, arguments);
    va_end(arguments);
}

// Qt forgets unwritten values with the last object on their file, so one stays.
static void hold_unwritten_values(const QString& file) {
    static std::map<QString, QSettings*>& held = *new std::map<QString, QSettings*>;
    if (!held.contains(file))
        held[file] = new QSettings(QSettings::IniFormat, QSettings::UserScope, "vandrel", "kettric");
}

CFGQ_REGISTRY_KEY::CFGQ_REGISTRY_KEY(int key, const QString& child)
    : m_settings(QSettings::IniFormat, QSettings::UserScope, "vandrel", "kettric") {
    m_settings.setFallbacksEnabled(false);
    m_settings.beginGroup(QString("key_%1").arg(key));
    if (!child.isEmpty()) m_settings.beginGroup(encode(child));
}

CFGQ_REGISTRY_KEY::~CFGQ_REGISTRY_KEY() {
    if (!m_changed) return;
    m_settings.sync();
    if (m_settings.status() == QSettings::NoError) return;
    debug("cannot write %s", qPrintable(m_settings.fileName()));
    hold_unwritten_values(m_settings.fileName());
}

// An empty name is one like any other, yet QSettings has none.
static QString encode_name(const QString& name) {
    return name.isEmpty() ? QString("%") : encode(name);
}

bool CFGQ_REGISTRY_KEY::contains(const QString& name) const {
    return m_settings.contains(encode_name(name));
}

QVariant CFGQ_REGISTRY_KEY::value(const QString& name, const QVariant& fallback) const {
    return contains(name) ? m_settings.value(encode_name(name)) : fallback;
}

void CFGQ_REGISTRY_KEY::set_value(const QString& name, const QVariant& value) {
    m_settings.setValue(encode_name(name), value);
    m_changed = true;
}

void CFGQ_REGISTRY::migrate_registry_settings() {
    QSettings settings(QSettings::IniFormat, QSettings::UserScope, "vandrel", "kettric");
    if (!settings.contains("settings_version")) settings.setValue("settings_version", SETTINGS_VERSION);
}

void CFGQ_REGISTRY::delete_current_settings() {
    QSettings settings(QSettings::IniFormat, QSettings::UserScope, "vandrel", "kettric");
    settings.clear();
    settings.sync();
}
