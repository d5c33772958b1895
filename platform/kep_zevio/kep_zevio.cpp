/*
 * Builds a ZEVIO_INSTANCE from each "banks" section of an image file and passes over sections of
 * other kinds. The result is all or nothing: every field is read and checked before an instance is
 * made, and one bad section empties the whole list. A caller can't tell that from a file without
 * such sections.
 */
#include "kep_zevio.h"

#include <kep_dosk_image.h>

std::vector<std::unique_ptr<ZEVIO_INSTANCE>> ZEVIO_INSTANCE::read_file(const char* path) {
    std::vector<std::unique_ptr<ZEVIO_INSTANCE>> instances;
    // A null path is read as an empty one.
    std::optional<KEP_IMAGE> image = KEP_IMAGE::read(path ? path : "");
    if (!image) return {};
    for (const KEP_IMAGE_SECTION& section : image->get_nodes()) {
        if (section.get_kind() != "banks") continue;
        auto info = section.get_node_info();
        auto select_bits = section.get_number("select_bits", 1, 32);
        auto power_up_state = section.get_number("power_up_state", 0, 1);
        auto capture_mode = section.get_number("capture_mode", 0, 1);
        // A single bank is refused, as there must be at least two to switch between; 255 is the
        // most.
        auto banks = section.get_number("banks", 2, 0xFF);
        auto bank_width = section.get_number("bank_width", 1, 0xFF);
        auto checksum = section.get_hexadecimal("checksum");
        // This also drops the instances made from earlier sections. The name isn't among the
        // values checked.
        if (!info || !select_bits || !power_up_state || !capture_mode || !banks || !bank_width || !checksum)
            return {};
        auto instance = std::make_unique<ZEVIO_INSTANCE>();
        instance->m_node_info = *info;
        instance->m_name = section.get_text("instance_name");
        instance->m_bank_sel_bits = *select_bits;
        instance->m_power_up_state = static_cast<int>(*power_up_state);
        instance->m_capture_mode = static_cast<int>(*capture_mode);
        instance->m_bank_count = *banks;
        instance->m_pin_count = *bank_width;
        instance->m_crc_value = *checksum;
        instances.push_back(std::move(instance));
    }
    return instances;
}
