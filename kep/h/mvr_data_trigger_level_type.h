#pragma once

// How the condition of a trigger level or a storage-qualifier level is made.
enum MVR_DATA_TRIGGER_LEVEL_TYPE : int {
    MVR_LTYPE_BASIC_AND, // all of its nodes' basic conditions
    MVR_LTYPE_BASIC_OR,  // any of them
    MVR_LTYPE_ADVANCED   // an expression built in the advanced-trigger editor
};
