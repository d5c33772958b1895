// The JTAG hardware and the devices on it.

#include "tad_control.h"

#include "tad_node_registry.h"

#include <kep_dosk.h>
#include <zyl_msg.h>

namespace {

// The first of these also answers for any persistent id while simulating.
constexpr const char* SIMULATED_HARDWARE[] = {"Wireling : LPT1", "Cordwell : COM1@115200"};
constexpr const char* SIMULATED_DEVICES[] = {"@1: ZK40M400B (0x0A3B10C7)", "@2: ZK40M400B (0x0A3B10C7)"};

bool is_simulation() {
    return TAD_NODE_REGISTRY::get().is_simulation();
}

} // namespace

// The list is cleared first, so it stays empty after a failure. The kep functions give 0 for
// success, hence a nonzero result leads to false.
bool TAD_CONTROL::get_jtag_chain(std::vector<std::string>* names, bool refresh) {
    names->clear();
    if (is_simulation()) {
        names->assign(std::begin(SIMULATED_HARDWARE), std::end(SIMULATED_HARDWARE));
        return true;
    }
    if (refresh && kep_refresh_hardware()) return false;
    int count = 0;
    const char* const* list = nullptr;
    if (kep_get_hardware(&count, &list)) return false;
    names->assign(list, list + count);
    return true;
}

// While simulating, the chain name is ignored and each chain shows the same two devices.
bool TAD_CONTROL::get_jtag_device(const char* chain_name, std::vector<std::string>* names, bool refresh) {
    names->clear();
    if (is_simulation()) {
        names->assign(std::begin(SIMULATED_DEVICES), std::end(SIMULATED_DEVICES));
        return true;
    }
    if (refresh && kep_refresh_device(chain_name)) return false;
    int count = 0;
    const char* const* list = nullptr;
    if (kep_get_device(chain_name, &count, &list)) return false;
    // Makes strings of its own, so the caller doesn't depend on how long the library's list lasts.
    names->assign(list, list + count);
    return true;
}

bool TAD_CONTROL::get_jtag_chain_by_persisten_id(std::uint32_t id, const char** chain_name) {
    MSG_CHECK(chain_name != NULL, "TAD");
    *chain_name = is_simulation() ? SIMULATED_HARDWARE[0] : nullptr;
    // A simulated name is already set at this point and ends the condition, so the hardware is
    // asked only outside simulation.
    return *chain_name || kep_get_hardware_name(id, chain_name) == 0;
}

bool TAD_CONTROL::get_jtag_chain_persistent_id(const char* chain_name, std::uint32_t* id) {
    MSG_CHECK(chain_name != NULL, "TAD");
    *id = 0;
    // While simulating, the id stays 0 whatever the chain, so it doesn't tell chains apart.
    return is_simulation() || kep_get_hardware_persistent_id(chain_name, id) == 0;
}
