#pragma once

#include "mvr_data_instance.h"
#include "mvr_data_log.h"
#include "mvr_data_signal_set.h"
#include "mvr_data_signal_wire.h"
#include "mvr_data_trigger.h"
#include "mvr_xml.h"
#include "session/session_fixture.h"
#include "session/to_xml.h"

#include <memory>
#include <string>

// A session with one instance and signal set. Trigger inputs are clk_en, wr, it's and data[3] to data[0], the
// last four as bus "data" of the setup view; the storage qualifier has the first two.
class TRIGGER_FIXTURE : public SESSION_FIXTURE {
protected:
    TRIGGER_FIXTURE();
    ~TRIGGER_FIXTURE() override;

    void set_node_version(int version, int inferred_version = 255);
    void add_wire(const char* name, MVR_DATA_WIRE_CAPTURE_TYPE type = MVR_WTYPE_BOTH,
                  MVR_DATA_WIRE_TAP_MODE tap_mode = MVR_MTYPE_CLASSIC_TAP, bool is_storage_qualifier = false);

    // A trigger built from its text in a session file.
    std::unique_ptr<MVR_DATA_TRIGGER> read_trigger(const std::string& xml);

    MVR_DATA_SESSION* m_session;
    MVR_DATA_INSTANCE* m_instance;
    MVR_DATA_SIGNAL_SET* m_signals;
};
