#pragma once

// Writes a line to the library's debug output; never seen by the user.
[[gnu::format(printf, 1, 2)]] void tad_debug(const char* format, ...);
