#pragma once

// The kind of a node. Kinds 0, 5, 9 and 13 take a constant of width 1 as a bit.
enum PLV_NODE_TYPE : int {
    PLV_NODE_LOGICAL = 0,
    PLV_NODE_UNARY = 1,
    PLV_NODE_BITWISE = 2,
    PLV_NODE_COMPARE_CONSTANT = 3,
    PLV_NODE_SHIFT = 4,
    PLV_NODE_OUTPUT = 5,
    PLV_NODE_INPUT_WIRE = 6,
    PLV_NODE_INPUT_CONSTANT = 7,
    PLV_NODE_INPUT_VARIABLE = 8,
    PLV_NODE_CONCATENATE = 9,
    PLV_NODE_MBPM = 10,
    PLV_NODE_IMBPM = 11,
    PLV_NODE_COMPARE_VARIABLE = 12,
    PLV_NODE_EVENT_COUNTER = 13,
    PLV_NODE_FLOW_CONTROL = 14,
};

// Operation of logical, unary and bitwise nodes. The inverted forms are never produced.
enum PLV_ADVANCED_TRIGGER_LOGICAL_OPERATION : int {
    PLV_LTYPE_AND = 0,
    PLV_LTYPE_NAND = 1,
    PLV_LTYPE_OR = 2,
    PLV_LTYPE_NOR = 3,
    PLV_LTYPE_XOR = 4,
    PLV_LTYPE_XNOR = 5,
    PLV_LTYPE_NOT = 6,
};

enum PLV_ADVANCED_TRIGGER_COMPARE_OPERATION : int {
    PLV_CTYPE_GREATER_THAN = 0,
    PLV_CTYPE_GREATER_THAN_OR_EQUAL_TO = 1,
    PLV_CTYPE_LESS_THAN = 2,
    PLV_CTYPE_LESS_THAN_OR_EQUAL_TO = 3,
    PLV_CTYPE_EQUAL_TO = 4,
    PLV_CTYPE_NOT_EQUAL_TO = 5,
    PLV_CTYPE_FALSE = 6,
    PLV_CTYPE_TRUE = 7,
};

enum PLV_ADVANCED_TRIGGER_SHIFT_OPERATION : int {
    PLV_STYPE_ROTATE = 0,
    PLV_STYPE_ARITHMETIC = 1,
    PLV_STYPE_LOGICAL = 2,
};

// What an event counter counts: clocks in a row in which its input is true, all such clocks, or rising edges.
enum PLV_ADVANCED_TRIGGER_EVENT_COUNTER_MODE : int {
    PLV_ETYPE_CONTINUOUS = 0,
    PLV_ETYPE_EVENT = 1,
    PLV_ETYPE_STATE = 2,
};

// Parts of a flow-control program that can change on the running device (a mask).
enum PLV_FLOW_CONTROL_RUNTIME_CONFIG_OPTION : int {
    PLV_CONFIG_STATE_TRANSITION = 1,
    PLV_CONFIG_NUMERICAL_VALUE = 2,
    PLV_CONFIG_LOGICAL_OPERATOR = 4,
    PLV_CONFIG_COMPARISON_OPERATOR = 8,
    PLV_CONFIG_COUNTER_ACTION = 16,
    PLV_CONFIG_FLAG_ACTION = 32,
};

enum PLV_FLOW_CONTROL_COUNTER_OPERATION : int {
    PLV_COUNTER_INCREMENT = 0,
    PLV_COUNTER_DECREMENT = 1,
    PLV_COUNTER_CLEAR = 2,
};
