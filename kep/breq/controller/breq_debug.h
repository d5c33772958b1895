#pragma once

// A debug trace of the editor, as printf.
int breq_debug_printf(const char* format, ...) __attribute__((format(printf, 1, 2)));
