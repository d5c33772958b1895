#pragma once

#include <QString>

class MVR_TX_TRIGGER;

// What the box "Condition for Incrementally Routed Nodes" stands for at a trigger level: the conditions of
// the nodes that can be routed without a full compilation.
struct BREQ_INCREMENTAL_CONDITION {
    QString pattern; // a letter for each node
    QString nodes;   // their names, quoted and separated by commas
};

// `level` counts from 0. Both texts are empty without such nodes.
BREQ_INCREMENTAL_CONDITION breq_get_incremental_condition(MVR_TX_TRIGGER* trigger, int level, bool power_up);
