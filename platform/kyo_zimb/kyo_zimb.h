#pragma once

// Encrypted source files. There are none yet: both answer for a plain file.

// 0 for a file that is not encrypted.
int zimb_partnova_encrypted_file(const char* path);
// Whether it holds a design of the suite's own maker.
bool zimb_partnova_is_vandrel_ip(const char* path);
