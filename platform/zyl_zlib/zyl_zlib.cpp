#include "zyl_zlib.h"
#include <zlib.h>

int zlib_compress(unsigned char* destination, unsigned long* destination_length, const unsigned char* source,
                  unsigned long source_length) {
    return compress(destination, destination_length, source, source_length);
}

int zlib_uncompress(unsigned char* destination, unsigned long* destination_length,
                    const unsigned char* source, unsigned long source_length) {
    return uncompress(destination, destination_length, source, source_length);
}
