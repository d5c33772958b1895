#include "zyl_zlib.h"
#include <algorithm>
#include <climits>
#include <memory>
#include <zlib.h>

int zlib_compress(unsigned char* destination, unsigned long* destination_length, const unsigned char* source,
                  unsigned long source_length) {
    return compress(destination, destination_length, source, source_length);
}

int zlib_uncompress(unsigned char* destination, unsigned long* destination_length,
                    const unsigned char* source, unsigned long source_length) {
    return uncompress(destination, destination_length, source, source_length);
}

int zlib_uncompress(const unsigned char* source, unsigned long source_length,
                    const std::function<bool(const unsigned char* piece, unsigned length)>& take) {
    unsigned char piece[1 << 16];
    z_stream stream = {};
    int result = inflateInit(&stream);
    if (result != Z_OK) return result;
    const std::unique_ptr<z_stream, int (*)(z_stream*)> end(&stream, inflateEnd);
    while (result == Z_OK) {
        if (stream.avail_in == 0) {
            stream.next_in = const_cast<unsigned char*>(source);
            stream.avail_in = static_cast<unsigned>(std::min<unsigned long>(source_length, UINT_MAX));
            source += stream.avail_in;
            source_length -= stream.avail_in;
        }
        stream.next_out = piece;
        stream.avail_out = sizeof piece;
        result = inflate(&stream, Z_NO_FLUSH);
        const unsigned length = sizeof piece - stream.avail_out;
        if (length > 0 && !take(piece, length)) return Z_DATA_ERROR;
    }
    return result == Z_STREAM_END ? Z_OK : result;
}
