#pragma once

#include <string>

class MVR_DATA_TRIGGER;

class TAD_UTILITY {
public:
    TAD_UTILITY() = delete;

    // The bits, as '0' and '1' characters, that a node of the current version is configured with: those of
    // the normal or of the power-up trigger, which the trigger must then have. `skip_advanced` leaves
    // advanced conditions out. `storage_qualifier_length` (may be null) gets the number of characters of the
    // storage qualifier. False, with an empty text, when an advanced condition is missing or wrong.
    static bool get_trigger_bitstream(MVR_DATA_TRIGGER* trigger, std::string* bits, bool power_up,
                                      bool skip_advanced, int* storage_qualifier_length);

    // The bits of the power-up trigger that a design starts with, for a node of that version; none without
    // such a trigger and before version 4. False, with an empty text, when a condition of either trigger is
    // missing or wrong.
    static bool get_power_up_bitstream(MVR_DATA_TRIGGER* trigger, unsigned version, std::string* bits);
};
