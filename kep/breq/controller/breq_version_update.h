#pragma once

class MVR_TX_SESSION;

// Whether the session needs a newer version of this software.
bool breq_is_newer_version(const MVR_TX_SESSION& session);

// Asks whether to bring instances of earlier versions up to date, when there are any, and does so.
void breq_update_version(MVR_TX_SESSION* session);
