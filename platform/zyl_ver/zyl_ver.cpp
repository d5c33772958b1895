#include "zyl_ver.h"

const char* ver_get_vandrel_product_name() {
    return "Kettric II";
}

bool ver_is_beta() {
    return false;
}
