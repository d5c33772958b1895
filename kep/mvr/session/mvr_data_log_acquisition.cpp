/*
 * Takes the samples of a run into a log and answers questions about them. The translate_bit_stream
 * overloads end in the one for packed text, which decodes the samples and hands both forms to
 * store; the readers then go through get_decoded_samples or the status marks. start_acquisition
 * and end_acquisition bracket a run and number it, and the processing after a run is tracked by
 * the same numbers. MVR_XML_DOM_GUARD protects the shared members and is taken again in nested
 * calls, so it has to be re-entrant.
 */
#include "mvr_data_log.h"
#include "mvr_data_log_samples.h"
#include "mvr_data_session.h"
#include "mvr_data_signal_set.h"
#include "mvr_data_trigger.h"
#include "mvr_enum_text.h"
#include "mvr_xml.h"

#include <zyl_mem.h>
#include <zyl_msg.h>
#include <zyl_tst.h>

#include <algorithm>
#include <new>

namespace {

// A null text becomes an empty one: status is null for a run without marks, and a string view
// can't be built from null.
MVR_XML_PACKED_TEXT pack(const XMLCh* text) {
    return MVR_XML_PACKED_TEXT(text ? MVR_XML_LONG_TEXT(std::u16string_view(text)) : MVR_XML_LONG_TEXT());
}

} // namespace

bool MVR_DATA_LOG::start_acquisition() {
    MVR_XML_DOM_GUARD guard;
    if (m_is_acquiring) return false;
    ++m_started_acquisition;
    m_is_acquiring = true;
    return true;
}

// The ended number catches up with the started one only here, so get_acquisition can go on naming
// the last complete run until then.
bool MVR_DATA_LOG::end_acquisition() {
    MVR_XML_DOM_GUARD guard;
    if (!m_is_acquiring) return false;
    m_ended_acquisition = m_started_acquisition.load();
    m_is_acquiring = false;
    return true;
}

bool MVR_DATA_LOG::is_data_available(bool accept_unprocessed) const {
    return m_has_samples && !m_is_acquiring && (accept_unprocessed || is_post_acq_data_processed());
}

// While a run goes on this is the number of the last one that ended: after run 1 it is 1, it stays
// 1 during run 2 and becomes 2 when that ends.
unsigned MVR_DATA_LOG::get_acquisition() const {
    MVR_XML_DOM_GUARD guard;
    return m_is_acquiring ? m_ended_acquisition : m_started_acquisition;
}

void MVR_DATA_LOG::end_post_acq_processing(unsigned acquisition) {
    MVR_XML_DOM_GUARD guard;
    // Processing of an older run may end late: with 3 already stored, a call with 2 leaves 3.
    m_processed_acquisition = std::max(m_processed_acquisition.load(), acquisition);
}

void MVR_DATA_LOG::end_post_acq_processing() {
    if (is_post_acq_data_processed()) MSG_INTERNAL_ERROR("!this->m_is_post_acq_data_processed", "MVR");
    // During a run this marks the last ended one as processed, not the one still going on.
    end_post_acq_processing(get_acquisition());
}

bool MVR_DATA_LOG::translate_bit_stream(const XMLCh* samples, int sample_depth, int trigger_position,
                                        bool power_up) {
    return translate_bit_stream(samples, nullptr, sample_depth, trigger_position, power_up);
}

bool MVR_DATA_LOG::translate_bit_stream(const XMLCh* samples, const XMLCh* status, int sample_depth,
                                        int trigger_position, bool power_up) {
    MVR_XML_PACKED_TEXT packed;
    // Running out of memory is answered with false before any member is changed, so the log keeps
    // its earlier samples.
    try {
        const MEM_FALLIBLE_SCOPE scope;
        packed = pack(samples);
    } catch (const std::bad_alloc&) {
        return false;
    }
    return translate_bit_stream(std::move(packed), status, sample_depth, trigger_position, power_up);
}

bool MVR_DATA_LOG::translate_bit_stream(MVR_XML_PACKED_TEXT samples, const XMLCh* status, int sample_depth,
                                        int trigger_position, bool power_up) {
    int width;
    int segment_size;
    {
        // The settings are copied under a guard of their own, so that the long packing and
        // decoding below run without holding it.
        MVR_XML_DOM_GUARD guard;
        width = m_signal_set->get_data_wire_width();
        // Data with status marks always follows the normal trigger's segments.
        const bool is_power_up_layout = power_up && !status;
        // A size of 0 tells store and write_data_attributes that the samples are not segmented.
        segment_size = m_trigger->is_segment_enabled(is_power_up_layout)
                           ? m_trigger->get_usable_segment_size(is_power_up_layout)
                           : 0;
    }
    CAPTURE capture{nullptr,          nullptr,  status != nullptr, std::max(sample_depth, 0),
                    trigger_position, power_up, segment_size};
    std::shared_ptr<const MVR_DATA_LOG_SAMPLES> decoded;
    try {
        const MEM_FALLIBLE_SCOPE scope;
        capture.samples = std::make_shared<MVR_XML_PACKED_TEXT>(std::move(samples));
        capture.status = std::make_shared<MVR_XML_PACKED_TEXT>(pack(status));
        decoded = std::make_shared<MVR_DATA_LOG_SAMPLES>(*capture.samples, capture.sample_depth, width);
    } catch (const std::bad_alloc&) {
        return false;
    }
    MVR_XML_DOM_GUARD guard;
    // The name tells the time: it goes with the samples that are replaced now.
    if (is_global_temp() && m_has_samples && !m_is_named_ahead) use_new_name();
    // A name given ahead holds for one capture only.
    m_is_named_ahead = false;
    store(capture, std::move(decoded));
    return true;
}

// Replaces text, marks, settings and decoded samples together, so that a reader holding the guard
// never sees a mix of two captures.
void MVR_DATA_LOG::store(const CAPTURE& capture, std::shared_ptr<const MVR_DATA_LOG_SAMPLES> decoded) {
    MVR_XML_DOM_GUARD guard;
    if (is_retired()) return; // nobody will ask for the samples
    m_data_width = m_signal_set->get_data_wire_width();
    m_sample_depth = capture.sample_depth;
    m_trigger_position = capture.trigger_position;
    m_is_power_up = capture.is_power_up;
    m_segment_size = capture.segment_size;
    m_samples = capture.samples;
    m_has_samples = true;
    m_status = capture.status;
    m_has_status = capture.has_status;
    MVR_XML_PACKED_TEXT::set(m_dom_data, m_samples);
    if (m_has_status && !m_dom_extradata) m_dom_extradata = mvr_xml_append_element(m_dom_log, u"extradata");
    // Once the element exists it is overwritten even by a capture without marks; old marks would
    // otherwise stay beside the new samples.
    if (m_dom_extradata) MVR_XML_PACKED_TEXT::set(m_dom_extradata, m_status);
    // If this is null, get_decoded_samples decodes the text at the first read.
    m_decoded_samples = std::move(decoded);
    write_data_attributes();
    set_unconnected_ports(m_signal_set->get_connection_status() ? ""
                                                                : m_signal_set->get_signal_connections());
    if (tst_is_regtest_mode()) sanity_check_data_validity(true);
}

// An attribute that does not apply to these samples must not stay from earlier ones.
void MVR_DATA_LOG::write_data_attributes() {
    mvr_xml_set_int_attribute(m_dom_data, u"sample_depth", m_sample_depth);
    mvr_xml_set_attribute(m_dom_data, u"power_up_mode", mvr_bool_to_text(m_is_power_up));
    // With position 100, unsegmented samples write trigger_position 100 and segmented ones drop
    // the attribute; segmented samples with a negative position write -1.
    const bool is_segmented = m_segment_size > 0;
    if (is_segmented)
        mvr_xml_set_int_attribute(m_dom_data, u"segment_size", m_segment_size);
    else
        mvr_xml_remove_attribute(m_dom_data, u"segment_size");
    // The status marks tell the trigger of each segment.
    if (!is_segmented || m_trigger_position < 0)
        mvr_xml_set_int_attribute(m_dom_data, u"trigger_position",
                                  is_segmented ? -1 : m_trigger_position.load());
    else
        mvr_xml_remove_attribute(m_dom_data, u"trigger_position");
}

// Decodes at the first use and keeps the result. It takes no guard itself, and the reference lasts
// only until store puts in other samples, so callers hold the guard for as long as they use it.
const MVR_DATA_LOG_SAMPLES& MVR_DATA_LOG::get_decoded_samples() const {
    if (!m_decoded_samples)
        m_decoded_samples = std::make_shared<MVR_DATA_LOG_SAMPLES>(*m_samples, m_sample_depth, m_data_width);
    return *m_decoded_samples;
}

bool MVR_DATA_LOG::get_bit(int wire, int sample) const {
    MVR_XML_DOM_GUARD guard;
    // Negative values are sorted out before they would turn into huge unsigned ones; values that
    // are too large read as false in the decoded samples.
    return wire >= 0 && sample >= 0 && get_decoded_samples().get(wire, sample);
}

// Returns how many entries were filled: at depth 100, first 90 and count 20 give 10, and the other
// 10 entries of bits are left untouched.
int MVR_DATA_LOG::get_wire_bits(int wire, int first, int count, bool* bits) const {
    MVR_XML_DOM_GUARD guard;
    if (wire < 0 || first < 0 || first >= m_sample_depth) return 0;
    const int filled = std::clamp(count, 0, m_sample_depth - first);
    get_decoded_samples().get(wire, first, filled, bits);
    return filled;
}

int MVR_DATA_LOG::get_wire_words(int wire, int first, int count, std::uint64_t* words) const {
    if (count <= 0) return 0;
    // The requested words are cleared before the range is checked, so they can be used even when 0
    // is returned. A count of 70 needs two words.
    std::fill_n(words, (static_cast<std::size_t>(count) + 63) / 64, 0);
    MVR_XML_DOM_GUARD guard;
    if (wire < 0 || first < 0 || first >= m_sample_depth) return 0;
    const int filled = std::min(count, m_sample_depth - first);
    get_decoded_samples().get(wire, first, filled, words);
    return filled;
}

// A sample without a mark is not valid, unless there are no marks at all.
char MVR_DATA_LOG::get_status(int sample) const {
    MVR_XML_DOM_GUARD guard;
    if (!m_has_status) return '1';
    return sample < 0 ? '0' : m_status->at(sample);
}

bool MVR_DATA_LOG::is_bit_valid(int sample) const {
    return get_status(sample) != '0';
}

// 'U' stands for a trigger and a break at the same sample, so it counts here as well as in
// is_break_previous.
bool MVR_DATA_LOG::is_bit_trigger(int sample) const {
    const char status = get_status(sample);
    return status == 'T' || status == 'U';
}

bool MVR_DATA_LOG::is_break_previous(int sample) const {
    const char status = get_status(sample);
    return status == 'B' || status == 'U';
}

bool MVR_DATA_LOG::has_storage_qualifier() const {
    if (m_trigger->get_storage_qualifier_type(false) == MVR_SQTYPE_OFF) return false;
    if (!m_trigger->is_storage_qualifier_disabled(m_is_power_up)) return true;
    // It may have been disabled after the device took the samples that were read back.
    return std::ranges::any_of(get_marks(0, m_sample_depth).breaks,
                               [](std::uint64_t breaks) { return breaks != 0; });
}

// Bit i of word n stands for sample first + 64 * n + i, so first need not be a multiple of 64. The
// count is cut at the depth, and a range without samples gives no words.
MVR_DATA_LOG_MARKS MVR_DATA_LOG::get_marks(int first, int count) const {
    MVR_XML_DOM_GUARD guard;
    MVR_DATA_LOG_MARKS marks;
    if (first < 0 || first >= m_sample_depth || count <= 0) return marks;
    marks.count = std::min(count, m_sample_depth - first);
    for (int done = 0; done < marks.count; done += 64) {
        const std::size_t sample = static_cast<std::size_t>(first) + done;
        // Keeps bits behind the end out of the last word: with 70 samples the second pass has 6
        // left, shifts by 58 and keeps the low 6 bits. The shift stays between 0 and 63, as one by
        // 64 is undefined.
        const std::uint64_t all = ~std::uint64_t(0) >> (64 - std::min(64, marks.count - done));
        // Without marks each search gives 0, so all samples are valid and none is a trigger or
        // break, in line with get_status.
        const auto find = [&](char status) {
            return m_has_status ? m_status->find(sample, status) & all : 0;
        };
        const std::uint64_t triggers_after_breaks = find('U');
        marks.valid.push_back(all & ~find('0'));
        marks.triggers.push_back(find('T') | triggers_after_breaks);
        marks.breaks.push_back(find('B') | triggers_after_breaks);
    }
    return marks;
}
