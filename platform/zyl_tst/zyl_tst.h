#pragma once

// Whether scripts drive the program without a user. Off, unless the environment variable ZYL_REGTEST is set
// or the program switches it on. Any thread.
bool tst_is_regtest_mode();
void tst_set_regtest_mode(bool on);
