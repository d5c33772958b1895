#pragma once

#include <cstdint>

class ZEVIO_INSTANCE;

enum TAD_ZEV_ERROR_CODE {
    TAD_ZEV_SUCCESS = 0,
    TAD_ZEV_NO_HARDWARE = 1,
    TAD_ZEV_NO_DEVICE = 2,
    TAD_ZEV_NOT_FOUND = 3,
    TAD_ZEV_VERSION_UNSUPPORTED = 4,
    TAD_ZEV_MISMATCH = 5, // the node is not built as the instance says
    TAD_ZEV_JTAG_ERROR = 6,
};

// Switches the banks of a trigger controller onto its pins. The file is the one that describes the instance;
// it is only shown, in the equivalent Tcl command.
class TAD_CONTROL_ZEV {
public:
    TAD_CONTROL_ZEV() = delete;

    static TAD_ZEV_ERROR_CODE change_bank(const char* hardware_name, const char* device_name,
                                          const char* zev_filename, const ZEVIO_INSTANCE* zev_instance,
                                          std::uint32_t bank_index);
    static TAD_ZEV_ERROR_CODE tristate_output_pin(const char* hardware_name, const char* device_name,
                                                  const char* zev_filename,
                                                  const ZEVIO_INSTANCE* zev_instance);
    // After a failure the results are 0 and false.
    static TAD_ZEV_ERROR_CODE get_current_output_pin_state(const char* hardware_name, const char* device_name,
                                                           const char* zev_filename,
                                                           const ZEVIO_INSTANCE* zev_instance,
                                                           std::uint32_t* bank_index, bool* is_tristated);
};
