#pragma once

#include <QStringList>

class BREQ_NODE_SOURCE;
class BREQ_OBJECT_ARRAY;

// Boxes for what is dropped onto the canvas. They replace those of the clipboard, from which they are pasted:
// selected and below one another.

void breq_make_library_objects(BREQ_OBJECT_ARRAY* clipboard, const QStringList& entries);
// The selected signals. A group becomes a bus of its selected members, or of all when none can be seen or is
// selected. A storage qualifier has inputs of its own.
void breq_make_node_objects(BREQ_OBJECT_ARRAY* clipboard, const BREQ_NODE_SOURCE& source,
                            bool for_storage_qualifier);
