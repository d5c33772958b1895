/*
 * Turns an error code into the message shown for it, by taking the code as an index into a table.
 */
#include "condition/breq_expression_error.h"

QString breq_get_error_message(int code) {
    // The order is the meaning here: each message must stand at the index equal to its code. A
    // message inserted in the middle would shift all that follow, so a new one belongs at the end,
    // with the next code.
    constexpr const char* MESSAGES[] = {
        "",
        "Output of the trigger expression must be a single bit.",
        "Input width cannot be determined.",
        "Input objects have different output widths.",
        "Object does not have enough inputs.",
        "Object has an incorrect number of inputs.",
        "Node object is missing a node name.",
        "The value is too large, only 64 bit integers are supported.",
        "The value is larger than the output bus width.",
        "The node name specified is invalid.",
        "The pattern specified contains invalid characters.",
        "The pattern specified doesn't contain enough characters.",
        "The pattern specified contains too many characters.",
        "Counter Operators can only be used in Advanced Trigger 1.",
        "The value is negative, only unsigned 64 bit integers are supported.",
        "The mnemonic table specified is invalid.",
        "The mnemonic symbol specified is invalid.",
        "The bus value specified is invalid.",
        "The input to the shift object must have a width greater than 1.",
        "Data delay for busses can only be used if all inputs are nodes or values.",
        "The counter value is invalid.",
        "The max counter value is invalid.",
        "The counter value is larger than the max counter value.",
    };
    // The table holds 0 to 22. Code 0 gives an empty text, and so do -1 and 23, which would
    // otherwise read outside of the table.
    return code >= 0 && code < std::ssize(MESSAGES) ? MESSAGES[code] : "";
}
