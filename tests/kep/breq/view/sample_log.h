/*
 * Builds logs for tests from strings of zeros and ones. SAMPLE_LOG opens a session of its own with
 * one signal per string, fills its log and hands it to the samples that a painter reads; fill_log
 * does the filling alone, for a log that exists already.
 */
#pragma once

#include "view/breq_samples.h"

#include <mvr_data_instance.h>
#include <mvr_data_log.h>
#include <mvr_data_manager.h>
#include <mvr_data_session.h>
#include <mvr_data_signal_set.h>
#include <mvr_data_trigger.h>

#include <string>
#include <vector>

// Gives a log its samples: one text of levels for each wire and one of status marks.
inline void fill_log(MVR_DATA_LOG* log, const std::vector<std::string>& wires, const std::string& marks,
                     int trigger) {
    // The levels are stored sample by sample, not wire by wire: "01" and "10" become "0110". There
    // has to be at least one wire, and none may be shorter than the first, which sets the depth.
    std::u16string text;
    for (std::size_t sample = 0; sample < wires[0].size(); ++sample)
        for (const std::string& wire : wires)
            text += wire[sample];
    // Empty, or one mark for each sample.
    const std::u16string status(marks.begin(), marks.end());
    log->start_acquisition();
    const int depth = static_cast<int>(wires[0].size());
    if (marks.empty())
        log->translate_bit_stream(text.c_str(), depth, trigger, false);
    else
        log->translate_bit_stream(text.c_str(), status.c_str(), depth, trigger, false);
    log->end_acquisition();
    log->end_post_acq_processing();
}

// A session with one log, given as one text of levels for each wire and one of status marks.
class SAMPLE_LOG {
public:
    explicit SAMPLE_LOG(const std::vector<std::string>& wires, const std::string& marks = "",
                        int trigger = -1)
        : m_session(MVR_DATA_MANAGER::get_data_repository_manager()->create_session("samples")) {
        // The signals are made once, so a later acquire() has to bring as many wires.
        MVR_DATA_SIGNAL_SET* set =
            m_session->create_wendrak_instance("instance")->create_signal_set("signals", false);
        for (std::size_t i = 0; i < wires.size(); ++i)
            set->append(set->create_wire(("w" + std::to_string(i)).c_str(), MVR_WTYPE_BOTH,
                                         MVR_MTYPE_CLASSIC_TAP, true, nullptr, false),
                        true);
        log = set->create_trigger("trigger", false)->create_log("log", false);
        acquire(wires, marks, trigger);
    }

    ~SAMPLE_LOG() {
        // The samples have to let go of the log before the session that holds it is closed.
        samples.set_log(nullptr);
        MVR_DATA_MANAGER::get_data_repository_manager()->close_session(m_session);
    }
    // A copy would close the same session a second time.
    SAMPLE_LOG(const SAMPLE_LOG&) = delete;
    SAMPLE_LOG& operator=(const SAMPLE_LOG&) = delete;

    void acquire(const std::vector<std::string>& wires, const std::string& marks = "", int trigger = -1) {
        fill_log(log, wires, marks, trigger);
        // Comes after the filling, so that the samples are given a complete log.
        samples.set_log(log);
    }

    // Belongs to the session and is of no use after this object is gone.
    MVR_DATA_LOG* log;
    BREQ_SAMPLES samples;

private:
    MVR_DATA_SESSION* m_session;
};
