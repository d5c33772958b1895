#pragma once

// Writes one line to the debug output, when that is on.
[[gnu::format(printf, 1, 2)]] void plv_trace(const char* format, ...);
