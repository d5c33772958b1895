#include "zyl_ver.h"

const char* ver_get_vandrel_product_name() {
    return "Kettric II";
}

const char* ver_get_version() {
    return "1.0";
}

bool ver_is_beta() {
    return false;
}
