/*
 * Translates between two-bit patterns and symbols for a host that calls the plug-in functions,
 * with failures that a test can provoke. The host gets the table descriptions first and passes
 * their internal options back when it opens a table, which creates a BUS and hands out its address
 * as the handle. The calls for options, refresh and translation look that handle up in the shared
 * list before they use it. Failures leave their text in one shared string, which the host can
 * fetch afterwards.
 */
#include <algorithm>
#include <bre_plugin.h>
#include <cctype>
#include <cstdio>
#include <cstdlib>
#include <cstring>
#include <fstream>
#include <memory>
#include <string>
#include <vector>

// A plug-in for tests: it knows the entity "sample_core" and makes two buses of the first three signals that
// it is given. A bus has two bits, whose four values are "idle", "busy", "done" and "lost", or what the lines
// of the map file say. The function that the environment variable SAMPLE_PLUGIN_FAILS names fails.

namespace {

struct BUS {
    std::string prefix, map_file;
    unsigned first = 0;
    std::vector<std::string> symbols;

    bool read_symbols() {
        // The defaults come first because getline leaves its string alone when the file didn't
        // open, so an unreadable file still yields four usable symbols.
        symbols = {"idle", "busy", "done", "lost"};
        if (map_file.empty()) return true;
        std::ifstream file(map_file);
        for (std::string& symbol : symbols)
            std::getline(file, symbol);
        return file.is_open();
    }
    // With prefix "R_" and first 1, value 3 gives (3 + 1) % 4 = 0, so "R_idle". Unsigned
    // wrap-around does no harm, as 4 divides its modulus.
    std::string get_symbol(unsigned value) const { return prefix + symbols[(value + first) % 4]; }
};

constexpr PLUGIN_USER_OPTION OPTIONS[] = {{"Prefix", "Text before each symbol", "string"},
                                          {"First", "Number of the symbol that stands for 0", "number"},
                                          {"Map file", "File with a symbol in each line", "file"}};
constexpr PLUGIN_INTERNAL_OPTION SETUP_OPTIONS[] = {{"bits", "2"}, {"use", "setup"}};
constexpr PLUGIN_INTERNAL_OPTION DATA_OPTIONS[] = {{"bits", "2"}, {"use", "data"}};

// Handles point at the BUS objects themselves, so these need the unique_ptr: growth of the vector
// moves the pointers, not the objects.
std::vector<std::unique_ptr<BUS>> buses;
std::string error;

// Keeps the reason for plugin_get_error_msg().
int fail(const std::string& reason) {
    error = reason;
    return 1;
}

bool has_to_fail(const char* function) {
    const char* named = std::getenv("SAMPLE_PLUGIN_FAILS");
    // fail() returns 1, so a match both stores the reason and makes the whole expression true.
    return named && std::strcmp(named, function) == 0 && fail(std::string(function) + " has to fail");
}

// Null for a handle that is none.
BUS* get_bus(void* handle) {
    // Compares addresses only and never dereferences the handle, so a null or unknown one just
    // isn't found.
    const auto bus = std::ranges::find(buses, handle, &std::unique_ptr<BUS>::get);
    if (bus != buses.end()) return bus->get();
    fail("The table is not open");
    return nullptr;
}

int write(char* buffer, int size, const std::string& text) {
    // snprintf returns the full length without the terminator: "busy" gives 4 and needs size 5.
    // With size 4 the buffer holds "bus" and the call fails.
    return std::snprintf(buffer, static_cast<std::size_t>(size), "%s", text.c_str()) < size
               ? 0
               : fail("Too long");
}

} // namespace

// A forced failure shows as a version one too high, not in the return value.
int plugin_get_version(int* version) {
    *version = has_to_fail(__func__) ? PLUGIN_VERSION + 1 : PLUGIN_VERSION;
    return 0;
}

int plugin_open(char* name, int size, const char* const** entities, int* count) {
    static const char* const ENTITIES[] = {"sample_core"};
    if (has_to_fail(__func__)) {
        write(name, size, error);
        return 1;
    }
    *entities = ENTITIES;
    *count = 1;
    return write(name, size, "Sample Core");
}

int plugin_close() {
    return 0;
}

int plugin_get_mnemonic_tables(const PLUGIN_MNEMONIC_TABLE** setup, int* setup_count,
                               const PLUGIN_MNEMONIC_TABLE** data, int* data_count, const char* const* nodes,
                               int node_count) {
    // The host keeps pointers into these statics, so they must outlive the call. Another call
    // replaces the names and may invalidate the earlier pointers.
    static std::vector<std::string> names;
    static PLUGIN_NODE bits[3];
    // Both tables look into the same array: the first covers signals 0 and 1, the second 1 and 2,
    // so they share the middle one.
    static const PLUGIN_MNEMONIC_TABLE tables[] = {
        {"Requests", "requests", "Request", bits, 2, OPTIONS, 3, SETUP_OPTIONS, 2},
        {"Answers", "answers", "Answer", bits + 1, 2, OPTIONS, 3, DATA_OPTIONS, 2}};
    if (has_to_fail(__func__)) return 1;
    if (node_count < 3) return fail("The core has too few signals");
    names.assign(nodes, nodes + 3);
    for (int i = 0; i < 3; ++i)
        bits[i] = {names[i].c_str(), i == 0 ? "first" : ""};
    *setup = tables;
    *data = tables + 1;
    *setup_count = *data_count = 1;
    return 0;
}

int plugin_open_mnemonic_table(void** handle, const char* table, const PLUGIN_INTERNAL_OPTION* options,
                               int count) {
    if (has_to_fail(__func__)) return 1;
    const char* use = std::strcmp(table, "Requests") == 0 ? "setup" : "data";
    // The count is tested first so that options[1] exists. The order must match SETUP_OPTIONS and
    // DATA_OPTIONS.
    if (count != 2 || std::strcmp(options[1].name, "use") != 0 || std::strcmp(options[1].value, use) != 0)
        return fail("The table's own options are lost");
    BUS& bus = *buses.emplace_back(std::make_unique<BUS>());
    bus.read_symbols();
    *handle = &bus;
    return 0;
}

int plugin_close_mnemonic_table(void*) {
    return 0;
}

int plugin_set_user_options(void* handle, const char* const* values, int count, char* const* messages,
                            int size) {
    BUS* bus = get_bus(handle);
    if (!bus || has_to_fail(__func__)) return 1;
    if (count != 3) return fail("There are three options");
    // Values and messages use the order of OPTIONS. Bad input is reported in its message while the
    // call still returns 0; "12x" sets first to 12 and adds a message.
    bus->prefix = values[0];
    bus->first = static_cast<unsigned>(std::strtoul(values[1], nullptr, 10));
    bus->map_file = values[2];
    if (!std::ranges::all_of(std::string(values[1]), [](unsigned char c) { return std::isdigit(c); }))
        write(messages[1], size, std::string("Not a number: ") + values[1]);
    if (!bus->read_symbols()) write(messages[2], size, "Can't read file " + bus->map_file);
    return 0;
}

int plugin_refresh_display_mnemonics(void* handle) {
    BUS* bus = get_bus(handle);
    if (!bus || has_to_fail(__func__)) return 1;
    // Reads the map file again, so edits on disk take effect. After a failure the bus has the
    // default symbols.
    return bus->read_symbols() ? 0 : fail("Can't read file " + bus->map_file);
}

int plugin_get_display_mnemonic(void* handle, char* symbol, int size, const char* value) {
    const BUS* bus = get_bus(handle);
    if (!bus || has_to_fail(__func__)) return 1;
    for (unsigned number = 0; number < 4; ++number) {
        // The high bit comes first, so 2 is "10".
        const char digits[] = {number & 2 ? '1' : '0', number & 1 ? '1' : '0', '\0'};
        if (std::strcmp(value, digits) == 0) return write(symbol, size, bus->get_symbol(number));
    }
    return fail(std::string("No value of two bits: ") + value);
}

int plugin_get_trigger_data(void* handle, char* pattern, int size, const char* symbol) {
    const BUS* bus = get_bus(handle);
    if (!bus || has_to_fail(__func__)) return 1;
    // Searches through get_symbol(), so prefix and shift count here too: with first 1 and no
    // prefix, "idle" gives "11". If symbols repeat, the lowest number wins.
    for (unsigned number = 0; number < 4; ++number)
        if (bus->get_symbol(number) == symbol)
            return write(pattern, size, {number & 2 ? '1' : '0', number & 1 ? '1' : '0'});
    return fail(std::string("No such symbol: ") + symbol);
}

// The text stays after later successes, and the pointer holds only until the next failure changes
// the string.
const char* plugin_get_error_msg() {
    return error.empty() ? nullptr : error.c_str();
}
