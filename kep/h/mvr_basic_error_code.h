#pragma once

// Results of the operations on basic sessions.
enum MVR_BASIC_ERROR_CODE {
    MVR_BASIC_ERROR_CODE_OK,
    MVR_BASIC_ERROR_CODE_FAILED,        // a file could not be read or written; no such child
    MVR_BASIC_ERROR_CODE_NOT_TOP_LEVEL, // only for elements without a parent
    MVR_BASIC_ERROR_CODE_NOT_FOUND,
    MVR_BASIC_ERROR_CODE_INVALID_ARGUMENT
};
