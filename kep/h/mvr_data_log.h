#pragma once

#include "mvr_data_global_enum.h"
#include "mvr_data_held.h"
#include "mvr_xml_fwd.h"
#include "mvr_xml_packed_text.h"

#include <atomic>
#include <cstdint>
#include <list>
#include <map>
#include <memory>
#include <string>
#include <vector>

class MVR_DATA_LOG_SAMPLES;
class MVR_DATA_MNEMONICS_TABLE;
class MVR_DATA_SESSION;
class MVR_DATA_SIGNAL_SET;
class MVR_DATA_TRIGGER;

// The status marks of a range of samples, one bit for each, the first one in the lowest bit of the first
// word.
struct MVR_DATA_LOG_MARKS {
    int count = 0; // samples that the log has in the range; there are no words for others
    std::vector<std::uint64_t> valid;
    std::vector<std::uint64_t> triggers;
    std::vector<std::uint64_t> breaks; // samples that follow a break
};

// One captured acquisition of a trigger: the samples of every data wire, a status mark for each sample, and
// what belongs to the capture. It lives in the session's document. Every operation may be called on any
// thread; an acquisition worker holds the log while it uses it.
class MVR_DATA_LOG : public MVR_DATA_HELD {
public:
    // A new log, named automatically or as given. The trigger attaches its element and sets the links.
    explicit MVR_DATA_LOG(xercesc::DOMDocument* document);
    MVR_DATA_LOG(xercesc::DOMDocument* document, const char* name);
    // Reads a log. What its attributes promise and its texts lack reads as 0 or as not valid.
    MVR_DATA_LOG(xercesc::DOMDocument* document, xercesc::DOMElement* element,
                 MVR_DATA_SIGNAL_SET* signal_set, MVR_DATA_TRIGGER* trigger);
    ~MVR_DATA_LOG() override;

    MVR_DATA_SIGNAL_SET* get_signal_set() const { return m_signal_set; }
    void set_signal_set(MVR_DATA_SIGNAL_SET* signal_set);
    MVR_DATA_TRIGGER* get_trigger() const { return m_trigger; }
    void set_trigger(MVR_DATA_TRIGGER* trigger);
    xercesc::DOMElement* get_dom_node() const { return m_dom_log; }

    const char* get_name() const { return m_name; }
    // False for an empty name and one that another log of the trigger has.
    bool set_name(const char* name);
    // The same for an acquisition that is about to replace the samples; else they get a new name.
    bool set_name_of_next_samples(const char* name);
    bool is_global_temp() const;
    void set_global_temp();

    // Takes the log, with its static tables, out of the trigger and the document. It is gone for the caller,
    // and destroyed when nobody holds it any more.
    void remove();
    // Whether the samples stand in the order of that signal set's data wires; null has none.
    bool has_wires_of(const MVR_DATA_SIGNAL_SET* signal_set) const;
    // Takes over the samples, state-machine data and static tables of another log. Where the signal sets
    // differ the samples go to the data wires of the same name; the others count as not connected.
    void copy_data(MVR_DATA_LOG* source);
    // For a temporary log: gives its name and its samples to a log that is kept, and is empty afterwards. An
    // acquisition goes on writing into this one.
    MVR_DATA_LOG* hand_over();

    // ---- Acquisition. The texts are UTF-16 and end with 0. Samples: '0' or '1' for each wire and sample,
    // all wires of sample 0 first. Status: for each sample '0' no valid data, '1' valid, 'T' trigger, 'B'
    // valid after a break, 'U' trigger after a break.

    // False when an acquisition runs already; its data then counts as not processed.
    bool start_acquisition();
    // Stores a copy of the texts, and keeps nobody waiting for the document meanwhile. False when they don't
    // fit into memory.
    bool translate_bit_stream(const XMLCh* samples, int sample_depth, int trigger_position, bool power_up);
    bool translate_bit_stream(const XMLCh* samples, const XMLCh* status, int sample_depth,
                              int trigger_position, bool power_up);
    // The same for samples that are packed already; `status` may be null.
    bool translate_bit_stream(MVR_XML_PACKED_TEXT samples, const XMLCh* status, int sample_depth,
                              int trigger_position, bool power_up);
    // False when no acquisition runs.
    bool end_acquisition();
    // Fills the log with random samples that satisfy the first trigger level.
    void simulate_run();

    bool is_acquiring_data() const { return m_is_acquiring; }
    bool has_samples() const { return m_has_samples; }
    bool has_samples_of(const MVR_DATA_LOG& other) const;
    // Whether the log holds samples that may be shown: none are being acquired, and they are processed (or
    // that doesn't matter).
    bool is_data_available(bool accept_unprocessed) const;

    // ---- Processing by the editor after an acquisition. Acquisitions are counted, so that one which starts
    // meanwhile isn't taken for processed.

    // The acquisition whose samples the log holds; ask before processing them, and say so afterwards.
    unsigned get_acquisition() const;
    void end_post_acq_processing(unsigned acquisition);
    // For the samples that the log holds now, which must not be processed yet.
    void end_post_acq_processing();
    bool is_post_acq_data_processed() const { return m_processed_acquisition == m_started_acquisition; }

    // ---- Samples. Outside the stored range a bit is 0 and a sample is not valid.

    bool get_bit(int wire, int sample) const;
    // The samples of one wire from `first` on, at most `count` of them; returns how many there were.
    int get_wire_bits(int wire, int first, int count, bool* bits) const;
    // The same with one bit for each sample, the first one in the lowest bit of the first word. Fills all
    // words that `count` bits need, with 0 where there are no samples.
    int get_wire_words(int wire, int first, int count, std::uint64_t* words) const;
    // Without status marks every sample is valid, and none is a trigger or follows a break.
    bool is_bit_valid(int sample) const;
    bool is_bit_trigger(int sample) const;
    bool is_break_previous(int sample) const;
    // All three at once, for at most `count` samples from `first` on.
    MVR_DATA_LOG_MARKS get_marks(int first, int count) const;

    int get_data_sample_depth() const { return m_sample_depth; }
    // -1 when no sample is the trigger.
    int get_data_trigger_position() const { return m_trigger_position; }
    // 0 when the samples are not segmented.
    int get_data_segment_size() const { return m_segment_size; }
    bool is_power_up_trigger() const { return m_is_power_up; }
    // Whether only some cycles were stored: samples have numbers then, but no times.
    bool has_storage_qualifier() const;
    // Whether the wire was connected when the samples were captured.
    bool get_connection_status(int wire) const;

    // ---- Last state, flags and counters of a trigger with state-machine flow control. The setters change
    // memory only, except for the two counts; `write_to_dom` stores the rest.

    int get_number_flags() const { return static_cast<int>(m_flag_values.size()); }
    bool set_number_flags(int count); // up to 1024
    int get_number_counters() const { return static_cast<int>(m_counter_values.size()); }
    bool set_number_counters(int count);
    bool get_flag_value(int i) const;
    bool set_flag_value(int i, bool value);
    int get_counter_value(int i) const;
    bool set_counter_value(int i, int value);
    int get_state_value() const { return m_state_value; }
    bool set_state_value(int value);
    // False when the log has no state-machine data.
    bool write_to_dom();

    // ---- Mnemonic tables that plug-ins made for this log, by id.

    MVR_DATA_MNEMONICS_TABLE* create_static_plugin_mnemonics_table(int width, int table_id);
    // Null when the log has none of that id.
    MVR_DATA_MNEMONICS_TABLE* get_static_plugin_mnemonics_table(int table_id) const;

private:
    // What an acquisition hands over.
    using TEXT = std::shared_ptr<const MVR_XML_PACKED_TEXT>; // never null, and shared by copies of a log
    struct CAPTURE {
        TEXT samples;
        TEXT status;
        bool has_status;
        int sample_depth;
        int trigger_position;
        bool is_power_up;
        int segment_size;
    };

    // What the log keeps for quick reading takes as much memory as the samples do.
    void all_holders_left() override { m_decoded_samples.reset(); }

    // Makes the elements that the log lacks.
    void create_elements();
    static TEXT read_text(const xercesc::DOMElement* element);
    void read_data_attributes();
    void read_state_mode();
    void read_static_tables();
    void use_name(const std::string& name);
    void use_new_name();
    MVR_DATA_SESSION* get_session() const;

    // Null when the samples are to be decoded at the first look.
    void store(const CAPTURE& capture, std::shared_ptr<const MVR_DATA_LOG_SAMPLES> decoded);
    void write_data_attributes();
    void set_unconnected_ports(const std::string& ports);
    void copy_state_mode(const MVR_DATA_LOG& source);
    void copy_static_tables(const MVR_DATA_LOG& source);
    const MVR_DATA_LOG_SAMPLES& get_decoded_samples() const;
    char get_status(int sample) const;
    bool set_use_state_mode_on();
    void write_static_table_info();
    void delete_static_tables();

    // The condition of a data wire in a trigger level; dont_care for a wire that is no trigger input.
    MVR_DATA_TRIGGER_CONDITION get_condition(int level, int data_wire) const;
    int get_simulated_trigger_sample(int depth) const;
    // For regression tests: writes into the file whether the samples fit the trigger's settings.
    bool sanity_check_data_validity(bool write_attributes);
    std::string find_invalid_settings() const;
    std::string find_invalid_trigger_samples() const;
    bool is_condition_met(int wire, int sample, MVR_DATA_TRIGGER_CONDITION condition) const;

    // The name in use comes last. Workers rename a log while others may still look at its name before.
    std::list<std::string> m_names;
    std::atomic<const char*> m_name = "";
    bool m_is_named_ahead = false; // the name is that of samples that are still to come
    std::atomic<int> m_trigger_position = -1;
    std::atomic<int> m_sample_depth = 0;
    std::atomic<int> m_segment_size = 0;
    int m_data_width = 0;
    MVR_DATA_SIGNAL_SET* m_signal_set = nullptr;
    MVR_DATA_TRIGGER* m_trigger = nullptr;
    std::atomic<bool> m_is_acquiring = false;
    std::atomic<unsigned> m_started_acquisition = 0;
    std::atomic<unsigned> m_ended_acquisition = 0;
    std::atomic<unsigned> m_processed_acquisition = 0;
    std::atomic<bool> m_is_power_up = false;
    std::atomic<bool> m_has_samples = false;
    mutable std::shared_ptr<const MVR_DATA_LOG_SAMPLES>
        m_decoded_samples;           // null until somebody looks at them
    std::string m_unconnected_ports; // empty when all wires were connected
    std::vector<bool> m_flag_values;
    std::vector<int> m_counter_values;
    std::atomic<int> m_state_value = 0;
    std::map<int, MVR_DATA_MNEMONICS_TABLE*> m_static_mnemonics_tables; // by id; the session owns them

    xercesc::DOMDocument* m_dom_document;
    xercesc::DOMElement* m_dom_log = nullptr;
    xercesc::DOMElement* m_dom_data = nullptr;
    xercesc::DOMElement* m_dom_extradata = nullptr;
    xercesc::DOMElement* m_dom_state_mode_data = nullptr; // these three are null outside state mode
    xercesc::DOMElement* m_dom_flags = nullptr;
    xercesc::DOMElement* m_dom_counters = nullptr;
    TEXT m_samples = std::make_shared<MVR_XML_PACKED_TEXT>();
    TEXT m_status = m_samples;
    bool m_has_status = false;
};
