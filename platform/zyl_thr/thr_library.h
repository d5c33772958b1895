#pragma once

using THR_DRL_HANDLE = void*;

// Loads a library of the suite by its plain name ("kyo_tolm": no directory, prefix or suffix), from the
// suite's module directory only. Null on failure. Each call adds one load; the library stays mapped after the
// last one is taken back.
THR_DRL_HANDLE thr_drl_load(const char* name);
void thr_drl_unload(THR_DRL_HANDLE library);
bool thr_drl_is_loaded(const char* name);

// Null when the library has no such function.
void* thr_drl_find_function(THR_DRL_HANDLE library, const char* name);

// The calling thread's last failure, never null: the whole text, or its halves (the name of the library or
// function; the system's text). Valid until the thread's next call of this header.
const char* thr_drl_get_error();
const char* thr_drl_get_error_data();
const char* thr_drl_get_system_error();

// ".so", ".dylib" or ".dll".
const char* thr_drl_suffix();
