#pragma once

// The suite's product name; begins a main window's title and names the creator of a database.
const char* ver_get_vandrel_product_name();

// The number of this release, by which users report what they met.
const char* ver_get_version();

// Whether this is a test release, which the splash screen then says.
bool ver_is_beta();
