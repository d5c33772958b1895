#pragma once

#include "dosk_bits.h"

// The nodes' checksum of a read: 16 bits, shifted to the right, polynomial 0x1021, from 0.
unsigned short dosk_get_checksum(const DOSK_BITS& bits, size_t position, size_t count);
