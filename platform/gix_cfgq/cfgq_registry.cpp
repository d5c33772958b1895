#include <algorithm>
#include <cfgq_registry.h>
#include <chrono>
#include <filesystem>
#include <fio_failure.h>
#include <fstream>
#include <map>
#include <QFileInfo>
#include <QLockFile>
#include <utility>
#include <zyl_fio.h>
#include <zyl_msg.h>

static constexpr int SETTINGS_VERSION = 1;

namespace {

// The one file, for operations on all keys.
class SETTINGS : public QSettings {
public:
    SETTINGS()
        : QSettings(QSettings::IniFormat, QSettings::UserScope, "vandrel", "kettric") {
        setFallbacksEnabled(false);
    }
};

} // namespace

// Slashes separate groups in a settings name.
static QString encode(const QString& name) {
    QString text = name;
    return text.replace('%', "%25").replace('/', "%2F").replace('\\', "%5C");
}

// Those that are not in the file yet, by their full names. Qt only reads the file: with values of its own it
// would write them whenever somebody looks.
static std::map<QString, QVariant>& get_unwritten() {
    static std::map<QString, QVariant>& values = *new std::map<QString, QVariant>;
    return values;
}

// Of a file that Qt wrote, where each has a line of its own. None when it is cut off.
static qsizetype count_values(const std::string& path) {
    std::ifstream file(path);
    qsizetype count = 0;
    for (std::string line; std::getline(file, line); count += !line.empty() && line[0] != '[')
        if (file.eof()) return 0;
    return count;
}

static bool write() {
    namespace fs = std::filesystem;
    using namespace std::chrono_literals;
    const SETTINGS old;
    const std::string file = old.fileName().toStdString();
    const auto fill = [&](const std::string& path) {
        // Qt puts its own file into the place of the former one, which on some shares may not be open then.
        const std::string draft = std::string(path).insert(path.rfind('.'), "0"); // goes with other leftovers
        if (FIO_FILE_SYSTEM::exists(file) && !FIO_FILE_SYSTEM::copy(file, draft, true)) return false;
        QSettings settings(QString::fromStdString(draft), QSettings::IniFormat);
        for (const auto& [name, value] : get_unwritten())
            settings.setValue(name, value);
        settings.sync();
        std::ofstream(path, std::ios::binary) << std::ifstream(draft, std::ios::binary).rdbuf();
        FIO_FILE_SYSTEM::remove(draft);
        // Qt reads a file again when its time has changed by a millisecond. Some disks know only every other
        // second.
        std::error_code error;
        const auto old_time = fs::last_write_time(file, error);
        for (const auto step : {1ms, 2000ms})
            if (!error && fs::last_write_time(path, error) < old_time + 1ms)
                fs::last_write_time(path, old_time + step, error);
        // Qt takes a file that it can't read for an empty one, and doesn't notice when it can't write the
        // end.
        const QStringList names = settings.allKeys();
        return settings.status() != QSettings::AccessError && count_values(path) == names.size() &&
               std::ranges::all_of(old.allKeys(), [&](const QString& name) { return names.contains(name); });
    };
    bool is_written = FIO_FILE_SYSTEM::create_directory(FIO_PATH(file).full_directory());
    // Programs that end together write one after the other. In a single long try Qt looks ever more seldom.
    QLockFile lock(old.fileName() + ".lock");
    lock.setStaleLockTime(3000);
    for (int tries = 0; !lock.tryLock(20) && lock.error() == QLockFile::LockFailedError && tries < 250;)
        ++tries;
    // Qt leaves one alone that another user left, as after sudo.
    if (!lock.isLocked() && !QFileInfo(lock.fileName()).isWritable()) QFile::remove(lock.fileName());
    // A try fails when another program writes its own settings all the same.
    for (int tries = 0; is_written && !FIO_FILE_SYSTEM::replace(file, fill); ++tries)
        is_written = tries < 10;
    if (!is_written) return false;
    get_unwritten().clear();
    SETTINGS(); // makes Qt read them, for the keys that are open
    return true;
}

static void write_or_tell() {
    static bool is_told = false;
    if (write() || std::exchange(is_told, true)) return;
    MSG_E message;
    const std::string file = CFGQ_REGISTRY::get_file_name().toStdString();
    message.fill_args("Can't save settings in file \"%1!s!\"%2!s! -- they hold until the program "
                      "ends/ECFGQ_CANT_SAVE_SETTINGS",
                      file, fio_get_failure(file));
    message.post();
}

CFGQ_REGISTRY_KEY::CFGQ_REGISTRY_KEY(int key, const QString& child)
    : m_settings(QSettings::IniFormat, QSettings::UserScope, "vandrel", "kettric") {
    m_settings.setFallbacksEnabled(false);
    m_settings.beginGroup(QString("key_%1").arg(key));
    if (!child.isEmpty()) m_settings.beginGroup(encode(child));
}

CFGQ_REGISTRY_KEY::~CFGQ_REGISTRY_KEY() {
    if (m_changed) write_or_tell();
}

// An empty name is one like any other, yet QSettings has none.
static QString encode_name(const QString& name) {
    return name.isEmpty() ? QString("%") : encode(name);
}

QString CFGQ_REGISTRY_KEY::get_full_name(const QString& name) const {
    return m_settings.group() + '/' + encode_name(name);
}

bool CFGQ_REGISTRY_KEY::contains(const QString& name) const {
    return get_unwritten().contains(get_full_name(name)) || m_settings.contains(encode_name(name));
}

QVariant CFGQ_REGISTRY_KEY::value(const QString& name, const QVariant& fallback) const {
    const auto unwritten = get_unwritten().find(get_full_name(name));
    if (unwritten != get_unwritten().end()) return unwritten->second;
    return m_settings.value(encode_name(name), fallback);
}

void CFGQ_REGISTRY_KEY::set_value(const QString& name, const QVariant& value) {
    get_unwritten()[get_full_name(name)] = value;
    m_changed = true;
}

void CFGQ_REGISTRY::migrate_registry_settings() {
    static constexpr char NAME[] = "settings_version";
    if (SETTINGS().contains(NAME)) return;
    get_unwritten()[NAME] = SETTINGS_VERSION;
    write();
}

void CFGQ_REGISTRY::delete_current_settings() {
    get_unwritten().clear();
    const std::string file = get_file_name().toStdString();
    if (FIO_FILE_SYSTEM::exists(file)) FIO_FILE_SYSTEM::replace(file, "");
}

bool CFGQ_REGISTRY::write_current_settings() {
    return get_unwritten().empty() || write();
}

QString CFGQ_REGISTRY::get_file_name() {
    return SETTINGS().fileName();
}
