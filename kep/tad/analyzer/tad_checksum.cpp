/*
 * Puts a 32-bit checksum together from eight 4-bit reads, lowest first: nibbles 1, 2 and six zeros
 * give 0x21.
 */
#include "tad_checksum.h"

#include "hub/tad_control_node.h"

int tad_read_checksum(TAD_CONTROL_NODE& connection, unsigned version, std::uint32_t* checksum) {
    *checksum = 0;
    unsigned char nibbles[8] = {};
    const int error = connection.read_nibbles(version <= 2 ? 5 : 32, 8, nibbles);
    for (unsigned i = 0; i < 8 && !error; ++i)
        *checksum |= std::uint32_t(nibbles[i]) << 4 * i;
    return error;
}
