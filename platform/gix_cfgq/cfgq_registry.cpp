#include <cfgq_registry.h>
#include <map>
#include <QFileInfo>
#include <QLockFile>
#include <zyl_msg.h>

static constexpr int SETTINGS_VERSION = 1;

namespace {

// The one file, for operations on all keys.
class SETTINGS : public QSettings {
public:
    SETTINGS()
        : QSettings(QSettings::IniFormat, QSettings::UserScope, "vandrel", "kettric") {}
};

} // namespace

// Slashes separate groups in a settings name.
static QString encode(const QString& name) {
    QString text = name;
    return text.replace('%', "%25").replace('/', "%2F").replace('\\', "%5C");
}

// Qt forgets unwritten values with the last object on their file, so one stays. Its first time is the time to
// tell the user.
static void hold_unwritten_values(const QString& file) {
    static std::map<QString, SETTINGS*>& held = *new std::map<QString, SETTINGS*>;
    if (held.contains(file)) return;
    held[file] = new SETTINGS;
    MSG_E message;
    message.fill_args("Can't save settings in file \"%1!s!\" -- they hold until the program "
                      "ends/ECFGQ_CANT_SAVE_SETTINGS",
                      file.toStdString());
    message.post();
}

// A program that was killed while it wrote leaves its lock behind, for which Qt waits half a minute when it
// cannot tell whose it is. Nobody holds it for as long as a second.
static void remove_left_lock(const QString& file) {
    constexpr int STALE_TIME = 1000; // milliseconds
    if (!QFileInfo::exists(file + ".lock")) return;
    QLockFile lock(file + ".lock");
    lock.setStaleLockTime(STALE_TIME);
    lock.tryLock(2 * STALE_TIME);
}

CFGQ_REGISTRY_KEY::CFGQ_REGISTRY_KEY(int key, const QString& child)
    : m_settings(QSettings::IniFormat, QSettings::UserScope, "vandrel", "kettric") {
    m_settings.setFallbacksEnabled(false);
    m_settings.beginGroup(QString("key_%1").arg(key));
    if (!child.isEmpty()) m_settings.beginGroup(encode(child));
}

CFGQ_REGISTRY_KEY::~CFGQ_REGISTRY_KEY() {
    if (!m_changed) return;
    remove_left_lock(m_settings.fileName());
    m_settings.sync();
    if (m_settings.status() != QSettings::NoError) hold_unwritten_values(m_settings.fileName());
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
    SETTINGS settings;
    remove_left_lock(settings.fileName());
    if (!settings.contains("settings_version")) settings.setValue("settings_version", SETTINGS_VERSION);
}

void CFGQ_REGISTRY::delete_current_settings() {
    SETTINGS settings;
    remove_left_lock(settings.fileName());
    settings.clear();
    settings.sync();
}

bool CFGQ_REGISTRY::write_current_settings() {
    SETTINGS settings;
    settings.sync();
    return settings.status() == QSettings::NoError;
}

QString CFGQ_REGISTRY::get_file_name() {
    return SETTINGS().fileName();
}
