#include "zyl_tst.h"
#include <atomic>
#include <cstdlib>
#include <cstring>

namespace {

std::atomic<bool>& regtest_mode() {
    static std::atomic<bool> mode = [] {
        const char* value = std::getenv("ZYL_REGTEST");
        return value && *value && std::strcmp(value, "0") != 0;
    }();
    return mode;
}

} // namespace

bool tst_is_regtest_mode() {
    return regtest_mode();
}

void tst_set_regtest_mode(bool on) {
    regtest_mode() = on;
}
