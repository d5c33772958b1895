/*
 * Gives one fixed answer for every path, without opening the file.
 */
#include <kyo_zimb.h>

int zimb_partnova_encrypted_file(const char*) {
    return 0;
}

bool zimb_partnova_is_vandrel_ip(const char*) {
    return false;
}
