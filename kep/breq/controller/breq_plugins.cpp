/*
 * Loads the analyzer plug-ins from the module's folder and wraps their C functions. BREQ_PLUGINS
 * holds the set that its users share, and fills it through BREQ_PLUGIN::load(), which checks the
 * version, resolves the functions and starts the plug-in. The other methods convert texts to and
 * from the local 8-bit encoding and take a return of zero as success. A handle from open_table()
 * is what set_options(), refresh(), get_symbol() and get_pattern() work on.
 */
#include "breq_plugins.h"

#include <algorithm>
#include <array>
#include <QDir>
#include <zyl_gen.h>
#include <zyl_thr.h>

namespace {

using BUFFER = std::array<char, PLUGIN_BUFFER_SIZE>;

// Ends the text by force, so a plug-in that filled the whole buffer cannot make the conversion
// read past it. At most PLUGIN_BUFFER_SIZE - 1 bytes remain.
QString to_text(BUFFER& buffer) {
    buffer.back() = '\0';
    return QString::fromLocal8Bit(buffer.data());
}

// The texts as an array for the plug-in; it points into `storage`.
std::vector<const char*> to_array(const std::vector<QByteArray>& storage) {
    // The pointers hold only while `storage` lives unchanged. No null entry ends the array, so
    // callers pass the count beside it.
    std::vector<const char*> array;
    for (const QByteArray& text : storage)
        array.push_back(text.constData());
    return array;
}

} // namespace

template <class FUNCTION> bool BREQ_PLUGIN::resolve(const char* name, FUNCTION** function) {
    *function = reinterpret_cast<FUNCTION*>(m_library.resolve(name));
    return *function;
}

// When the library does not load or does not open, the plug-in object is destroyed on return, and
// its destructor unloads the library.
std::unique_ptr<BREQ_PLUGIN> BREQ_PLUGIN::load(const QString& file, QString* error) {
    std::unique_ptr<BREQ_PLUGIN> plugin(new BREQ_PLUGIN(file));
    return plugin->m_library.load() && plugin->open(error) ? std::move(plugin) : nullptr;
}

BREQ_PLUGIN::~BREQ_PLUGIN() {
    m_library.unload();
}

bool BREQ_PLUGIN::open(QString* error) {
    // The version comes first, before anything else of the library is resolved or called. A
    // mismatch leaves `error` untouched, so the file is passed over silently.
    decltype(plugin_get_version)* get_version = nullptr;
    int version = 0;
    if (!resolve("plugin_get_version", &get_version) || get_version(&version) != 0 ||
        version != PLUGIN_VERSION)
        return false;
    decltype(plugin_open)* open = nullptr;
    decltype(plugin_close)* close = nullptr;
    decltype(plugin_close_mnemonic_table)* close_table = nullptr;
    // Every function is required; one missing name fails the load, also without an error text.
    if (!resolve("plugin_open", &open) || !resolve("plugin_close", &close) ||
        !resolve("plugin_get_mnemonic_tables", &m_get_mnemonic_tables) ||
        !resolve("plugin_open_mnemonic_table", &m_open_mnemonic_table) ||
        !resolve("plugin_close_mnemonic_table", &close_table) ||
        !resolve("plugin_set_user_options", &m_set_user_options) ||
        !resolve("plugin_refresh_display_mnemonics", &m_refresh_display_mnemonics) ||
        !resolve("plugin_get_display_mnemonic", &m_get_display_mnemonic) ||
        !resolve("plugin_get_trigger_data", &m_get_trigger_data) ||
        !resolve("plugin_get_error_msg", &m_get_error_msg))
        return false;
    BUFFER name{};
    const char* const* entities = nullptr;
    int count = 0;
    // The buffer has two uses: the plug-in's name on success, the error text on failure. After a
    // failure m_name holds that text too, but load() then discards the object.
    const bool is_open = open(name.data(), PLUGIN_BUFFER_SIZE, &entities, &count) == 0;
    if (!is_open) *error = to_text(name);
    m_name = to_text(name);
    for (int i = 0; is_open && entities && i < count; ++i)
        m_entities.append(QString::fromLocal8Bit(entities[i]));
    return is_open;
}

// Needs the function that open() resolves, so it works on plug-ins that load() returned.
QString BREQ_PLUGIN::get_error() const {
    return QString::fromLocal8Bit(m_get_error_msg());
}

bool BREQ_PLUGIN::get_tables(const QStringList& nodes, BREQ_PLUGIN_STRUCT_LIST* tables) const {
    // Owns the bytes of the names during the call. The tables come back as pointers into the
    // plug-in's data, and append_tables() copies them at once. On failure `tables` stays as it
    // was.
    std::vector<QByteArray> names;
    for (const QString& node : nodes)
        names.push_back(node.toLocal8Bit());
    const PLUGIN_MNEMONIC_TABLE* setup = nullptr;
    const PLUGIN_MNEMONIC_TABLE* data = nullptr;
    int setup_count = 0;
    int data_count = 0;
    if (m_get_mnemonic_tables(&setup, &setup_count, &data, &data_count, to_array(names).data(),
                              static_cast<int>(names.size())) != 0)
        return false;
    append_tables(setup, setup_count, true, tables);
    append_tables(data, data_count, false, tables);
    return true;
}

void BREQ_PLUGIN::append_tables(const PLUGIN_MNEMONIC_TABLE* tables, int count, bool setup,
                                BREQ_PLUGIN_STRUCT_LIST* list) const {
    // Internal options are kept as UTF-8; open_table() turns them back into the local encoding.
    const auto to_string = [](const char* text) { return QString::fromLocal8Bit(text).toStdString(); };
    for (int i = 0; tables && i < count; ++i) {
        const PLUGIN_MNEMONIC_TABLE& source = tables[i];
        BREQ_PLUGIN_STRUCT& table = list->emplace_back();
        table.plugin_name = m_name;
        table.table_name = QString::fromLocal8Bit(source.table_name);
        BREQ_PLUGIN_TABLE_INFO& layout = table.layout.emplace();
        layout.setup = setup;
        layout.bus_name = QString::fromLocal8Bit(source.bus_name);
        layout.bus_alias = QString::fromLocal8Bit(source.bus_alias);
        for (int j = 0; j < source.node_count; ++j) {
            layout.node_names.append(QString::fromLocal8Bit(source.nodes[j].name));
            layout.node_aliases.append(QString::fromLocal8Bit(source.nodes[j].alias));
        }
        // The plug-in gives no values for user options, so value and message start empty. Internal
        // options below come with theirs.
        for (int j = 0; j < source.option_count; ++j)
            table.user_options.push_back({QString::fromLocal8Bit(source.options[j].name),
                                          QString::fromLocal8Bit(source.options[j].description),
                                          QString::fromLocal8Bit(source.options[j].type),
                                          {},
                                          {}});
        for (int j = 0; j < source.internal_option_count; ++j)
            table.internal_options.emplace_back(to_string(source.internal_options[j].name),
                                                to_string(source.internal_options[j].value));
    }
}

bool BREQ_PLUGIN::open_table(const BREQ_PLUGIN_STRUCT& table, void** handle) const {
    // Owns the converted bytes that `options` points to, so it has to outlive the call.
    std::vector<std::pair<QByteArray, QByteArray>> texts;
    for (const auto& [name, value] : table.internal_options)
        texts.emplace_back(QString::fromStdString(name).toLocal8Bit(),
                           QString::fromStdString(value).toLocal8Bit());
    std::vector<PLUGIN_INTERNAL_OPTION> options;
    for (const auto& [name, value] : texts)
        options.push_back({name.constData(), value.constData()});
    const bool is_open = m_open_mnemonic_table(handle, table.table_name.toLocal8Bit(), options.data(),
                                               static_cast<int>(options.size())) == 0;
    // Whatever the plug-in wrote on failure is dropped, so the caller sees null.
    if (!is_open) *handle = nullptr;
    return is_open;
}

bool BREQ_PLUGIN::set_options(void* handle, std::vector<BREQ_PLUGIN_USER_OPTION>* options) const {
    std::vector<QByteArray> values;
    // Sized in advance because `messages` points into it; growing would move the buffers and leave
    // those pointers dangling. They start zeroed, so an option the plug-in says nothing about gets
    // an empty message.
    std::vector<BUFFER> buffers(options->size());
    std::vector<char*> messages;
    for (std::size_t i = 0; i < options->size(); ++i) {
        values.push_back((*options)[i].value.toLocal8Bit());
        messages.push_back(buffers[i].data());
    }
    const bool is_set = m_set_user_options(handle, to_array(values).data(), static_cast<int>(values.size()),
                                           messages.data(), PLUGIN_BUFFER_SIZE) == 0;
    // Messages are copied after a failure as well, since they may say which value was refused.
    for (std::size_t i = 0; i < options->size(); ++i)
        (*options)[i].message = to_text(buffers[i]);
    return is_set;
}

bool BREQ_PLUGIN::refresh(void* handle) const {
    return m_refresh_display_mnemonics(handle) == 0;
}

// Turns a value into its display text. No result means the plug-in reported failure, while an
// empty text is a result.
std::optional<QString> BREQ_PLUGIN::get_symbol(void* handle, const char* value) const {
    BUFFER symbol{};
    if (m_get_display_mnemonic(handle, symbol.data(), PLUGIN_BUFFER_SIZE, value) != 0) return {};
    return to_text(symbol);
}

// Goes the other way, from a symbol to the trigger pattern.
std::optional<QString> BREQ_PLUGIN::get_pattern(void* handle, const char* symbol) const {
    BUFFER pattern{};
    if (m_get_trigger_data(handle, pattern.data(), PLUGIN_BUFFER_SIZE, symbol) != 0) return {};
    return to_text(pattern);
}

// --- all of them ---

namespace {

// Weak, so that this variable alone does not keep the libraries loaded. The last user's pointer
// destroys the set, and the next use() loads it anew.
std::weak_ptr<const BREQ_PLUGINS> loaded_plugins;

} // namespace

std::shared_ptr<const BREQ_PLUGINS> BREQ_PLUGINS::use() {
    std::shared_ptr<const BREQ_PLUGINS> plugins = loaded_plugins.lock();
    if (!plugins) loaded_plugins = plugins = std::shared_ptr<const BREQ_PLUGINS>(new BREQ_PLUGINS);
    return plugins;
}

// Does not load anything, unlike use().
std::shared_ptr<const BREQ_PLUGINS> BREQ_PLUGINS::get_loaded() {
    return loaded_plugins.lock();
}

BREQ_PLUGINS::BREQ_PLUGINS() {
    // By their full path, so that no other folder's library takes the place.
    const QDir folder(QString::fromLocal8Bit(gen_get_module_path().c_str()));
    const QString pattern = QString("libkep_bre_*%1").arg(thr_drl_suffix());
    for (const QString& file : folder.entryList({pattern}, QDir::Files, QDir::Name)) {
        QString error;
        std::unique_ptr<BREQ_PLUGIN> plugin = BREQ_PLUGIN::load(folder.absoluteFilePath(file), &error);
        // A text comes only from a plug-in that failed to start. Null without a text is a library
        // that did not load, lacks a function or has another version.
        if (!error.isEmpty()) m_errors.append(error);
        if (!plugin) continue;
        // Of two plug-ins with the same name, the one whose file sorts later stays. Erasing the
        // earlier one unloads its library.
        std::erase_if(m_plugins, [&](const auto& other) { return other->get_name() == plugin->get_name(); });
        m_plugins.push_back(std::move(plugin));
    }
    // Files were read in file name order, which need not be the order of the plug-ins' own names
    // that get_names() promises.
    std::ranges::sort(m_plugins, {}, [](const auto& plugin) { return plugin->get_name(); });
}

// Compares the whole name, case included. The set owns the result, so it is valid only while the
// caller holds the pointer from use() or get_loaded().
const BREQ_PLUGIN* BREQ_PLUGINS::find(const QString& name) const {
    const auto plugin = std::ranges::find(m_plugins, name, [](const auto& p) { return p->get_name(); });
    return plugin == m_plugins.end() ? nullptr : plugin->get();
}

QStringList BREQ_PLUGINS::get_names() const {
    QStringList names;
    for (const auto& plugin : m_plugins)
        names.append(plugin->get_name());
    return names;
}
