#pragma once

#include "mvr_xml_packed_text.h"
#include "tad_buffer.h"

#include <cstdint>

// What a scan of the samples begins with.
struct TAD_SAMPLE_HEADER {
    bool is_wrapped;            // the memory was filled at least once
    std::uint32_t last_address; // at which the capture stopped
    std::uint32_t trigger_address;
};

// How the samples of a node are read: one scan with the header and the words of the memory.
struct TAD_SAMPLE_LAYOUT {
    std::uint32_t depth = 0;
    std::uint32_t data_width = 0; // bits of a word that are samples
    std::uint32_t word_width = 0;
    bool has_leading_word = true; // one that holds nothing
    // A word's bit behind the samples tells that others were left out before it.
    bool has_gap_bits = false;

    std::uint32_t get_address_width() const;
    std::uint64_t get_first_word() const;  // position of its first bit
    std::uint64_t get_read_length() const; // in bits
    TAD_SAMPLE_HEADER read_header(const unsigned char* capture) const;
};

// The samples of one capture in the order of time, as texts for the log.
struct TAD_SAMPLES {
    MVR_XML_PACKED_TEXT text;
    TAD_BUFFER<char16_t> marks; // null when the node doesn't have them
    std::uint32_t count = 0;
    int trigger_index = -1; // -1: none among the samples
};

enum class TAD_DECODE_RESULT { OK, NO_MEMORY, INVALID };

// Captures have eight spare bytes behind their last bit.

// `latency`: samples that the node takes to write down the trigger's address.
TAD_DECODE_RESULT tad_decode_samples(const TAD_SAMPLE_LAYOUT& layout, const unsigned char* capture,
                                     unsigned latency, TAD_SAMPLES* samples);

// The same for a memory in segments of `segment_size` words, one of them when the capture is not segmented.
// `records` holds for each segment whether it was filled at least once, where its trigger is and where it
// ends. `is_complete`: the capture was not stopped before its end.
TAD_DECODE_RESULT tad_decode_segments(const TAD_SAMPLE_LAYOUT& layout, const unsigned char* capture,
                                      std::uint32_t segment_size, const unsigned char* records,
                                      bool is_complete, TAD_SAMPLES* samples);
// Bits of a record.
std::uint32_t tad_get_segment_record_width(std::uint32_t segment_size);
