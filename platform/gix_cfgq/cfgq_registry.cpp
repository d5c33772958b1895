#include <cfgq_registry.h>
#include <cstdarg>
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

CFGQ_REGISTRY_KEY::CFGQ_REGISTRY_KEY(int key, const QString& child)
    : m_settings(QSettings::IniFormat, QSettings::UserScope, "vandrel", "kettric") {
    m_settings.setFallbacksEnabled(false);
    m_settings.beginGroup(QString("key_%1").arg(key));
    if (!child.isEmpty()) m_settings.beginGroup(encode(child));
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
    if (m_settings.status() != QSettings::NoError || !m_settings.isWritable())
        debug("cannot write %s", qPrintable(m_settings.fileName()));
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
