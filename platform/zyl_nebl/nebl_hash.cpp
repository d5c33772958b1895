#include "nebl_hash.h"

unsigned nebl_hash_50_percent_increase_size(unsigned requested) {
    const auto is_prime = [](unsigned long long n) {
        for (unsigned long long d = 2; d * d <= n; ++d)
            if (n % d == 0) return false;
        return n > 1;
    };
    unsigned long long size = (3ull * requested + 1) / 2;
    while (!is_prime(size))
        ++size;
    return static_cast<unsigned>(size);
}
