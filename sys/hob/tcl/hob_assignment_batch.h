#pragma once

// The program's end: closes the project that a batch of assignments has written to, while there are windows
// that take part.
void hob_close_project_of_batch();
