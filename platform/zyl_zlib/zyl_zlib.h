#pragma once

#include <functional>

// The zlib format, as embedded files are stored. Both return 0 on success; the length is the destination's
// capacity on entry and the written size on return. Damaged data and a destination that is too small are
// errors.

int zlib_compress(unsigned char* destination, unsigned long* destination_length, const unsigned char* source,
                  unsigned long source_length);
int zlib_uncompress(unsigned char* destination, unsigned long* destination_length,
                    const unsigned char* source, unsigned long source_length);

// The same for contents that need not fit into the memory. `take` gets each piece of them and answers whether
// to go on.
int zlib_uncompress(const unsigned char* source, unsigned long source_length,
                    const std::function<bool(const unsigned char* piece, unsigned length)>& take);
