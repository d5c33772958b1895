/*
 * Tells whether the programming file of the active revision still fits the current trigger and the
 * current simulation. One check compares the analyzer node in the image with the trigger, the
 * other compares what the image says about its simulation with the dump on disk. Neither objects
 * when there is no image. An image can also be marked as outdated through its file time, which the
 * second check looks at before it reads the content.
 */
#include "kep_ogh.h"

#include "ogh_signal_keys.h"
#include "ogh_value_change_dump.h"

#include <filesystem>
#include <kep_dosk_image.h>
#include <mvr_data_instance.h>
#include <mvr_data_log.h>
#include <mvr_data_signal_set.h>
#include <mvr_data_trigger.h>
#include <utility>
#include <yux_zeb.h>
#include <zyl_fio.h>

std::string ogh_get_design_image_path() {
    return ogh_get_design_image_path(ZEB_MANAGER::get_zeb_manager()->get_active_revision_name());
}

std::string ogh_get_design_image_path(const std::string& revision) {
    if (revision.empty() || !ZEB_MANAGER::get_zeb_manager()->is_project_open()) return {};
    return KEP_IMAGE::get_path(revision);
}

void ogh_outdate_design_image(const std::string& revision) {
    std::error_code error; // mostly nothing lies there
    // The error is dropped on purpose; it also covers the empty path when no project is open.
    // ogh_is_design_changed sees the earliest possible time as one below 0.
    std::filesystem::last_write_time(ogh_get_design_image_path(revision),
                                     std::filesystem::file_time_type::min(), error);
}

bool ogh_wdk_check_compatibility(MVR_DATA_LOG* log, bool run) {
    return ogh_wdk_check_compatibility(log->get_trigger(), run);
}

bool ogh_wdk_check_compatibility(MVR_DATA_TRIGGER* trigger, bool) {
    const std::optional<KEP_IMAGE> image = KEP_IMAGE::read(ogh_get_design_image_path());
    if (!image || image->get_first_bad_line()) return true;
    const MVR_DATA_INSTANCE* instance = trigger->get_signal_set()->get_instance();
    const MVR_DATA_INSTANCE_INFO info = instance->get_node_info();
    for (const KEP_IMAGE_SECTION& node : image->get_nodes()) {
        // The first node with the same identity decides; without one the analyzer isn't in the
        // design and the result is false. An instance without a defined version fits a node of any
        // version, and the expected checksum is then taken for the node's version.
        const std::optional<KEP_NODE_INFO> identity = node.get_node_info();
        // The comparisons of empty() with != demand that both sides agree: the entry is there and
        // the feature in use, or neither. They apply from the node version that has the feature.
        if (identity && identity->instance_id == info.instance_id &&
            identity->manufacturer_id == info.mfg_id && identity->node_id == info.node_id &&
            (identity->version == info.version || instance->is_version_not_defined()))
            return node.get_hexadecimal("checksum") == trigger->get_expected_crc_value(identity->version) &&
                   node.get_text("unchecked_inputs") == ogh_describe_unchecked_inputs(*trigger) &&
                   (identity->version < OGH_FIRST_ADVANCED_VERSION ||
                    node.get_text("conditions").empty() != ogh_has_advanced_condition(*trigger)) &&
                   (identity->version < MVR_DATA_INSTANCE_INFO::CURRENT_VERSION ||
                    node.get_text("segment_size").empty() != trigger->is_segment_enabled(false));
    }
    return false;
}

// Once for each state of the file, as the status line asks often.
static std::string read_checksum(const std::string& simulation, const FIO_FILE_STATUS& state) {
    static std::pair<std::string, FIO_FILE_STATUS> latest;
    static std::string checksum;
    // One result is kept, for the latest path and file status. An empty checksum isn't trusted as
    // a result and is read again. The comparison has to come before latest is replaced.
    if (checksum.empty() || latest != std::pair(simulation, state))
        checksum = OGH_VALUE_CHANGE_DUMP::read_checksum(simulation);
    latest = {simulation, state};
    return checksum;
}

bool ogh_is_design_changed() {
    const ZEB_MANAGER& zeb = *ZEB_MANAGER::get_zeb_manager();
    const std::string simulation =
        std::string(zeb.get_project_path()) + zeb.get_active_revision_name() + ".sim.vcd";
    const std::string image_path = ogh_get_design_image_path();
    FIO_FILE_STATUS design, simulated;
    if (!FIO_FILE_SYSTEM::status(image_path, &design)) return false;
    if (design.modification_time < 0) return true; // outdated
    if (!FIO_FILE_SYSTEM::status(simulation, &simulated)) return false;
    const std::optional<KEP_IMAGE> image = KEP_IMAGE::read(image_path);
    KEP_IMAGE_SECTION node; // any, as all say the same
    if (image && !image->get_sections().empty()) node = image->get_sections().front();
    const std::string size = std::to_string(simulated.size);
    // The cheap tests come first. Another size settles it without reading the dump.
    if (node.get_text("simulation_size", size) != size) return true;
    const std::string time = node.get_text("simulation_time");
    if (time.empty()) // written by a former version or by hand
        return simulated.modification_time > design.modification_time;
    // An equal time means no change, and the checksum isn't read. With another time the checksum
    // decides, so a simulation that ran again with the same outcome doesn't count as changed.
    return time != std::to_string(simulated.modification_time) &&
           node.get_text("simulation_checksum") != read_checksum(simulation, simulated);
}
