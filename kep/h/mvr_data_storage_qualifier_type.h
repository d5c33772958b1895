#pragma once

// When a sample is stored. The session file names them "off", "conditional", "start_stop", "transitional",
// "state_based" and "port".
enum MVR_DATA_STORAGE_QUALIFIER_TYPE {
    MVR_SQTYPE_OFF,
    MVR_SQTYPE_CONDITIONAL,
    MVR_SQTYPE_START_STOP,
    MVR_SQTYPE_TRANSITIONAL,
    MVR_SQTYPE_STATE_BASED,
    MVR_SQTYPE_PORT,
    MVR_SQTYPE_INVALID_TYPE // one past the last
};
