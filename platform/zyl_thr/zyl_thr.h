#pragma once

// Threads, locks, libraries loaded by name, external programs. Everything here may be called from any thread.

#include "thr_library.h"
#include "thr_process.h"
#include "thr_thread.h"
