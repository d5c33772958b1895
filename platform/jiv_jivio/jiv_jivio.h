#pragma once

// The analyzers that a programming file holds, as one text: for each its node word and its checksum, 8
// upper-case hexadecimal digits each, joined by a comma; a blank between analyzers. A node word is instance
// id | manufacturer id << 8 | node id << 19 | version << 27.
//
// 0 is success, also for a file of another kind, which holds none; anything else means that the file cannot
// be read. The text stays valid until the next call.
int jivio_export_kep_data(const char* path, int* count, const char** text);
