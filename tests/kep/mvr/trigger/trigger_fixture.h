#pragma once

#include "mvr_data_instance.h"
#include "mvr_data_log.h"
#include "mvr_data_manager.h"
#include "mvr_data_session.h"
#include "mvr_data_signal_set.h"
#include "mvr_data_signal_wire.h"
#include "mvr_data_trigger.h"
#include "mvr_xml.h"

#include <gmock/gmock.h>
#include <gtest/gtest.h>
#include <zyl_msg.h>

#include <memory>
#include <string>
#include <vector>

// Keeps the messages that are posted while it exists.
class POSTED_MESSAGES : public MSG_DISPLAY {
public:
    POSTED_MESSAGES()
        : m_report(this) {
        msg_set_default_report(&m_report);
    }
    ~POSTED_MESSAGES() override {
        msg_set_default_report(nullptr);
        retire();
    }
    void post_display(MSG_POST* message, unsigned) override { texts.push_back(message->get_msg_text()); }
    MSG_PROMPT::MSG_VALUE prompt_display(MSG_PROMPT*) override { return MSG_PROMPT::MSG_VALUE{}; }
    void internal_error_display(const char* text) override { texts.push_back(text); }

    std::vector<std::string> texts;

private:
    MSG_REPORT m_report;
};

// A session with one instance and signal set. Trigger inputs are clk_en, wr, it's and data[3] to data[0], the
// last four as bus "data" of the setup view; the storage qualifier has the first two.
class TRIGGER_FIXTURE : public testing::Test {
protected:
    TRIGGER_FIXTURE();
    ~TRIGGER_FIXTURE() override;

    void set_node_version(int version, int inferred_version = 255);
    void add_wire(const char* name, MVR_DATA_WIRE_CAPTURE_TYPE type = MVR_WTYPE_BOTH,
                  MVR_DATA_WIRE_TAP_MODE tap_mode = MVR_MTYPE_CLASSIC_TAP, bool is_storage_qualifier = false);

    // A trigger built from its text in a session file.
    std::unique_ptr<MVR_DATA_TRIGGER> read(const std::string& xml);

    // The text of the element as a session file holds it.
    static std::string to_xml(const xercesc::DOMNode* node);

    MVR_DATA_SESSION* m_session;
    MVR_DATA_INSTANCE* m_instance;
    MVR_DATA_SIGNAL_SET* m_signals;
    POSTED_MESSAGES m_messages;
};

// A session read from a file with the given text.
struct SESSION_FILE {
    explicit SESSION_FILE(const std::string& text);
    ~SESSION_FILE();
    std::string path;
    MVR_DATA_SESSION* session;
};
