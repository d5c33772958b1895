/*
 * Connects the generator interfaces for checksums and bitstreams to PLV_SUMMARY, which produces
 * the text from a condition's root node. Advanced triggers and flow control take the same path.
 * The checksum methods replace the caller's string, while the bitstream methods append to it.
 */
#include "plv_advanced_trigger_factory.h"
#include "plv_advanced_trigger_generators.h"
#include "plv_flow_control_factory.h"
#include "plv_flow_control_generators.h"
#include "plv_summary.h"

namespace {

bool write_checksum_text(PLV_ADVANCED_TRIGGER_BASE* root, std::string* text, bool power_up) {
    *text = root ? PLV_SUMMARY(root).get_checksum_text(power_up) : std::string();
    return true;
}

} // namespace

bool PLV_ADVANCED_TRIGGER_CRC_GENERATOR::create_advanced_trigger_crc(PLV_ADVANCED_TRIGGER_BASE* root,
                                                                     std::string* text, bool power_up) {
    return write_checksum_text(root, text, power_up);
}

void PLV_ADVANCED_TRIGGER_BITSTREAM_GENERATOR::create_advanced_trigger_bitstream(
    PLV_ADVANCED_TRIGGER_FACTORY* factory, std::string* bits) {
    // Without a factory or a root, the bits stay as they were.
    if (factory && factory->get_root()) *bits += PLV_SUMMARY(factory->get_root()).get_values();
}

bool PLV_FLOW_CONTROL_CRC_GENERATOR::create_flow_control_crc_str(PLV_FLOW_CONTROL_STATE_MACHINE* root,
                                                                 std::string* text, bool power_up) {
    return write_checksum_text(root, text, power_up);
}

void PLV_FLOW_CONTROL_BITSTREAM_GENERATOR::create_flow_control_bitstream(PLV_FLOW_CONTROL_FACTORY* factory,
                                                                         std::string* bits) {
    if (factory && factory->get_root()) *bits += PLV_SUMMARY(factory->get_root()).get_values();
}
