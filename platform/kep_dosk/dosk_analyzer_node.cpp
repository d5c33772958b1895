#include "dosk_analyzer_node.h"

#include <algorithm>
#include <array>
#include <bit>
#include <filesystem>
#include <fstream>
#include <sstream>
#include <utility>
#include <zyl_gen.h>

namespace {

constexpr unsigned LARGEST_DEPTH = 1U << 30;
constexpr unsigned LARGEST_WIDTH = 1U << 20;
constexpr unsigned LARGEST_COUNT = 1U << 10;
constexpr std::uintmax_t LARGEST_FILE = 1U << 28; // as much as signals may take

// One line for each sample, its wires from the first on.
std::shared_ptr<const DOSK_BITS> read_samples(const std::string& path, unsigned width) {
    std::error_code error;
    if (!std::filesystem::is_regular_file(path, error) ||
        std::filesystem::file_size(path, error) > LARGEST_FILE)
        return nullptr;
    std::ifstream file(path);
    gen_skip_utf8_mark(file);
    auto samples = std::make_shared<DOSK_BITS>();
    std::string line;
    while (width > 0 && std::getline(file, line)) {
        line.resize(width, '0');
        samples->append(DOSK_BITS(line), 0, width);
    }
    return samples->get_size() > 0 && !file.bad() ? samples : nullptr;
}

} // namespace

DOSK_ANALYZER_NODE::DOSK_ANALYZER_NODE(const KEP_IMAGE_SECTION& section,
                                       const std::shared_ptr<DOSK_CLOCK>& clock)
    : DOSK_NODE(section)
    , m_checksum(check(section.get_hexadecimal("checksum")))
    , m_has_length_register(section.is_on("length_register", true))
    , m_damages_samples(section.is_on("damages_samples", false))
    , m_base(section.get_text("base")) {
    m_layout.version = get_info().version;
    m_layout.depth = check(section.get_number("depth", 128, LARGEST_DEPTH));
    m_layout.data_width = check(section.get_number("data_width", 1, LARGEST_WIDTH));
    m_layout.trigger_width = check(section.get_number("trigger_width", m_layout.data_width, LARGEST_WIDTH));
    m_layout.levels = check(section.get_number("levels", 1, LARGEST_COUNT));
    m_layout.word_width = check(section.get_number("word_width", m_layout.data_width, LARGEST_WIDTH));
    if (m_layout.version == 0) m_layout.word_width = m_layout.data_width;
    m_layout.segment_size = check(section.get_number("segment_size", m_layout.depth, LARGEST_DEPTH));
    m_layout.has_advanced_conditions = section.get_text("conditions") == "advanced";
    std::string samples = section.get_path("data");
    if (section.get_text("data", "generated") != "generated") {
        m_layout.recorded_samples = read_samples(samples, m_layout.data_width);
        check(m_layout.recorded_samples ? std::optional(true) : std::nullopt);
    }
    std::string run = section.get_text("run", "trigger");
    if (run == "no_clock")
        m_run_mode = RUN_MODE::NO_CLOCK;
    else if (run == "no_trigger")
        m_run_mode = RUN_MODE::NO_TRIGGER;
    read_trigger_wires(section);
    read_flow_control(section);
    if (!section.get_text("cycles").empty() && !m_layout.recorded_samples) {
        m_recorder = std::make_unique<DOSK_RECORDER>(m_layout, clock);
        const bool is_read = m_recorder->read(section, m_flag_count, m_counter_widths.size());
        check(is_read ? std::optional(true) : std::nullopt);
        if (!is_read) return;
    }
    read_power_up(section);
}

void DOSK_ANALYZER_NODE::read_trigger_wires(const KEP_IMAGE_SECTION& section) {
    std::istringstream list(section.get_text("trigger_wires"));
    for (int wire = 0; list >> wire;)
        m_layout.trigger_wires.push_back(wire);
    check(list.eof() ? std::optional(true) : std::nullopt);
}

void DOSK_ANALYZER_NODE::read_flow_control(const KEP_IMAGE_SECTION& section) {
    m_layout.states = check(section.get_number("states", 0, LARGEST_COUNT));
    m_flag_count = check(section.get_number("flags", 0, LARGEST_COUNT));
    std::string widths = section.get_text("counters");
    std::replace(widths.begin(), widths.end(), ',', ' ');
    std::istringstream list(widths);
    for (unsigned width = 0; list >> width;)
        m_counter_widths.push_back(std::min(width, 64U));
}

// The device started with this capture, before anything was loaded.
void DOSK_ANALYZER_NODE::read_power_up(const KEP_IMAGE_SECTION& section) {
    std::string text = section.get_text("power_up", "none");
    if (text != "running" && text != "complete") return;
    m_is_power_up = m_is_configured = true;
    m_is_running = text == "running";
    m_step = get_last_step() - m_is_running;
    if (m_recorder) {
        m_recorder->load(m_base);
        m_recorder->start();
        return;
    }
    m_capture = DOSK_CAPTURE(m_layout, m_base);
    if (!m_is_running) m_capture.complete();
}

void DOSK_ANALYZER_NODE::power_up() {
    if (!m_is_power_up || !m_recorder) return;
    m_step = m_recorder->play();
    m_is_running = m_step < get_last_step();
}

DOSK_ANALYZER_NODE::ROLE DOSK_ANALYZER_NODE::find_role(unsigned instruction) const {
    constexpr std::array<ROLE, 9> ROLES = {ROLE::RESET,           ROLE::RUN,     ROLE::STOP,
                                           ROLE::CONFIGURATION,   ROLE::SAMPLES, ROLE::CHECKSUM,
                                           ROLE::POWER_UP_STATUS, ROLE::MARKS,   ROLE::READ_LENGTH};
    unsigned version = m_layout.version;
    if (version <= 2) return instruction < 6 ? ROLES[instruction] : ROLE::NONE;
    if (version >= 6 && instruction & 512) return ROLE::INTEGRITY;
    // One bit for each role.
    unsigned count = version == 3 ? 6 : version < 6 ? 7 : 9;
    if (!std::has_single_bit(instruction) || instruction >= 1U << count) return ROLE::NONE;
    return ROLES[std::countr_zero(instruction)];
}

unsigned DOSK_ANALYZER_NODE::handle_instruction(unsigned instruction) {
    m_role = find_role(instruction);
    bool follows_samples = std::exchange(m_is_reading_samples, false);
    STATUS status = get_status();
    DOSK_BITS stream;
    switch (m_role) {
    case ROLE::RESET:
        reset();
        break;
    case ROLE::RUN:
        advance();
        status = get_status();
        stream = make_status_record(status);
        break;
    case ROLE::STOP:
        stop();
        break;
    case ROLE::CHECKSUM:
        stream.append(m_checksum, 32);
        break;
    case ROLE::POWER_UP_STATUS:
        if (!m_is_power_up) status = {0, 0};
        stream = make_status_record(status);
        break;
    case ROLE::MARKS:
        stream = m_recorder ? m_recorder->make_marks() : m_capture.make_marks(m_layout);
        break;
    case ROLE::INTEGRITY:
        stream.append(get_last_scan_checksum() ^ (follows_samples && m_damages_samples), 16);
        break;
    default:
        break;
    }
    set_stream(std::move(stream));
    return get_status_word(status);
}

void DOSK_ANALYZER_NODE::prepare_scan(unsigned bits) {
    if (m_role != ROLE::SAMPLES) return;
    // The length alone tells whether the reader expects a gap bit in each word.
    unsigned word_width = m_layout.word_width;
    std::uint64_t with_gaps =
        (m_layout.depth + 1ULL) * (word_width + 1ULL) + 2 * m_layout.get_address_width() + 1;
    if (m_layout.version >= 6 && bits == with_gaps) ++word_width;
    if (m_is_reading_samples && word_width == m_samples_word_width) return;
    if (!m_samples || word_width != m_samples_word_width)
        m_samples = std::make_shared<const DOSK_BITS>(
            m_recorder ? m_recorder->make_samples(word_width) : m_capture.make_samples(m_layout, word_width));
    m_samples_word_width = word_width;
    m_is_reading_samples = true;
    set_stream(m_samples);
}

void DOSK_ANALYZER_NODE::handle_data(const DOSK_BITS& data) {
    reset();
    m_is_configured = true;
    DOSK_BITS configuration;
    size_t size = std::max(data.get_size(), m_base.get_size());
    for (size_t position = 0; position < size; position += 64) {
        auto count = static_cast<unsigned>(std::min<size_t>(size - position, 64));
        configuration.append(data.get(position, count) ^ m_base.get(position, count), count);
    }
    if (m_recorder)
        m_recorder->load(configuration);
    else
        m_capture = DOSK_CAPTURE(m_layout, configuration);
}

void DOSK_ANALYZER_NODE::reset() {
    if (m_recorder) m_recorder->load(DOSK_BITS());
    m_is_configured = m_is_running = m_was_stopped = m_is_power_up = false;
    m_step = 0;
    m_capture = DOSK_CAPTURE();
    m_samples = nullptr;
}

// The first run instruction after a configuration starts the capture, each further one takes it a step on.
void DOSK_ANALYZER_NODE::advance() {
    if (!m_is_configured) return;
    if (!m_is_running) {
        if (m_step > 0 || m_was_stopped) return;
        m_is_running = true;
        if (m_recorder) m_recorder->start();
        return;
    }
    if (m_run_mode == RUN_MODE::NO_CLOCK) return;
    m_samples = nullptr;
    if (m_recorder)
        m_step = m_recorder->play();
    else if (m_run_mode != RUN_MODE::NO_TRIGGER || m_step != 1)
        ++m_step;
    if (m_step < get_last_step()) return;
    m_is_running = false;
    m_capture.complete();
}

void DOSK_ANALYZER_NODE::stop() {
    if (!m_is_running) return;
    m_is_running = false;
    m_was_stopped = true;
    m_capture.stop(m_run_mode != RUN_MODE::NO_CLOCK);
    if (m_recorder) m_recorder->stop();
    m_samples = nullptr;
}

DOSK_ANALYZER_NODE::STATUS DOSK_ANALYZER_NODE::get_status() const {
    if (m_step == 0) return {0, 0};
    if (m_step == 1) return {2, 0};
    if (m_step == get_last_step()) return {4, 0};
    if (m_step + 1 == get_last_step()) return {7, 0};
    return {6, m_step - 2};
}

unsigned DOSK_ANALYZER_NODE::get_status_word(STATUS status) const {
    if (m_layout.version <= 3) return status.state | status.parameter << 3;
    return status.state | (m_is_power_up ? 8U : 0U) | status.parameter << 4;
}

DOSK_BITS DOSK_ANALYZER_NODE::make_status_record(STATUS status) const {
    DOSK_BITS record;
    if (m_layout.version < 6) return record;
    record.append(status.state, 3);
    record.append(m_is_power_up, 1);
    unsigned segments = std::max(m_layout.depth / std::max(m_layout.segment_size, 1U), 1U);
    auto segment_width = std::max(static_cast<unsigned>(std::bit_width(segments)) - 1, 1U);
    unsigned segment = m_recorder ? m_recorder->get_segment() : status.state == 4 ? segments - 1 : 0;
    record.append(segment, segment_width);

    // One bit for the present state, after one for none.
    unsigned states = m_layout.states > 0 ? m_layout.states : 10;
    unsigned state = std::min(status.parameter, states - 1);
    if (m_layout.states > 0) state = m_recorder ? m_recorder->get_state() : m_step % states;
    record.append_zeros(state + 1);
    record.append(1, 1);
    record.append_zeros(states - state - 1);
    for (unsigned i = 0; i < m_flag_count; ++i)
        record.append(m_recorder && m_recorder->get_resources().flags[i], 1);
    for (size_t i = 0; i < m_counter_widths.size(); ++i) {
        unsigned width = m_counter_widths[i];
        std::uint64_t count = m_recorder ? m_recorder->get_resources().counters[i] : i == 0 ? m_step : 0;
        record.append(width < 64 ? count & ((1ULL << width) - 1) : count, width);
    }
    return record;
}
