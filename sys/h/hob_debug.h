#pragma once

// One line of the shell's debug trace.
[[gnu::format(printf, 1, 2)]] int hob_debug_printf(const char* format, ...);
