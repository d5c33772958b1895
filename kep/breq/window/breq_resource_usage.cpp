#include "window/breq_resource_usage.h"

#include "controller/breq_tx_manager.h"

#include <algorithm>
#include <array>
#include <climits>
#include <kep_ogh.h>
#include <optional>
#include <yux_zeb.h>

namespace {

// As OGH_RAM_USAGE_GUI has them.
enum MEMORY { MEMORY_SMALL, MEMORY_MEDIUM, MEMORY_LARGE, MEMORY_COUNT, MEMORY_ANY = 6 };
constexpr int UNKNOWN_TOTAL = INT_MAX;

using BLOCKS = std::array<int, MEMORY_COUNT>;

struct BUFFER {
    int width;
    int depth;
    int memory;
};

int get_memory(const BREQ_TX_MANAGER* manager, int row, DEV_FAMILY_ENUM family) {
    // Other families have one kind of memory for the analyzer's samples, whatever the user chose.
    const bool has_types =
        family == DEV_FAMILY_NONE || family == DEV_FAMILY_ZK10 || family == DEV_FAMILY_ZK20;
    switch (manager->get_orbesk_ram_type(row)) {
    case MVR_ORBESK_RAM_AUTO:
        return has_types ? MEMORY_ANY : MEMORY_MEDIUM;
    case MVR_ORBESK_RAM_PELMO:
        return has_types ? MEMORY_SMALL : MEMORY_MEDIUM;
    case MVR_ORBESK_RAM_KELSOV:
        return has_types ? MEMORY_LARGE : MEMORY_MEDIUM;
    default:
        return MEMORY_MEDIUM;
    }
}

// Nothing when the buffer does not fit into that memory.
std::optional<BLOCKS> place(OGH_RAM_USAGE_GUI* device, const BUFFER& buffer) {
    int memory = buffer.memory;
    const int count = device->num_mem_blocks_used(buffer.width, buffer.depth, &memory);
    if (count < 0) return std::nullopt;
    BLOCKS blocks = {};
    blocks[memory] = count;
    return blocks;
}

void add(BLOCKS* sum, const BLOCKS& blocks) {
    std::transform(sum->begin(), sum->end(), blocks.begin(), sum->begin(), std::plus());
}

// A buffer that is too wide for one memory is divided.
std::optional<BLOCKS> place_in_slices(OGH_RAM_USAGE_GUI* device, const BUFFER& buffer) {
    BLOCKS sum = {};
    int rest = buffer.width;
    do {
        int slice = rest;
        std::optional<BLOCKS> blocks = place(device, {slice, buffer.depth, MEMORY_ANY});
        while (!blocks && slice > 1) {
            slice /= 2;
            blocks = place(device, {slice, buffer.depth, MEMORY_ANY});
        }
        if (!blocks) return std::nullopt;
        add(&sum, *blocks);
        rest -= slice;
    } while (rest > 0);
    return sum;
}

} // namespace

BREQ_RESOURCE_USAGE breq_get_resource_usage(const BREQ_TX_MANAGER* manager, const std::vector<int>& rows) {
    ZEB_MANAGER* const project = ZEB_MANAGER::get_zeb_manager();
    const auto family = static_cast<DEV_FAMILY_ENUM>(project->get_project_family_enum());
    OGH_RAM_USAGE_GUI device;
    const bool is_device_known = device.init_usage();
    BLOCKS used = {};
    BLOCKS totals = {};
    for (int memory = 0; memory < MEMORY_COUNT; ++memory) {
        used[memory] = device.get_used_blocks(memory);
        totals[memory] = device.get_total_blocks(memory);
    }

    BREQ_RESOURCE_USAGE usage;
    std::vector<BUFFER> buffers;
    unsigned long cells = 0;
    unsigned long bits = 0;
    for (const int row : rows) {
        const unsigned long row_cells = manager->get_le_usage(row, family);
        const unsigned long row_bits = manager->get_nubo_usage(row);
        cells += row_cells;
        bits += row_bits;
        usage.instances.push_back(
            {QStringLiteral("%1 cells").arg(row_cells), QStringLiteral("%1 bits").arg(row_bits)});
        int depth = 0;
        manager->get_sample_depth(&depth, row);
        buffers.push_back(
            {depth < 1 ? 1 : static_cast<int>(row_bits / depth), depth, get_memory(manager, row, family)});
    }

    // First come the instances whose memory the user chose; the others take what is left.
    for (std::size_t i = 0; i < rows.size(); ++i) {
        if (buffers[i].memory == MEMORY_ANY) continue;
        const std::optional<BLOCKS> blocks = place(&device, buffers[i]);
        if (blocks) add(&used, *blocks);
        for (int memory = 0; memory < MEMORY_COUNT; ++memory) {
            const int count = blocks ? (*blocks)[memory] : 0;
            const bool fits = count == 0 || used[memory] <= totals[memory];
            usage.instances[i] +=
                blocks ? QString(fits ? "%1 blocks" : "Can't fit %1 blocks").arg(count) : QString("NA");
        }
    }
    for (std::size_t i = 0; i < rows.size(); ++i) {
        if (buffers[i].memory != MEMORY_ANY) continue;
        const std::optional<BLOCKS> blocks = place_in_slices(&device, buffers[i]);
        if (blocks) add(&used, *blocks);
        for (int memory = 0; memory < MEMORY_COUNT; ++memory)
            usage.instances[i] += blocks ? QStringLiteral("%1 blocks").arg((*blocks)[memory])
                                         : QString(is_device_known ? "Can't fit" : "NA");
    }

    usage.totals = {QStringLiteral("LEs: %1").arg(cells), QStringLiteral("Memory: %1").arg(bits)};
    const bool are_totals_known = std::ranges::count(totals, UNKNOWN_TOTAL) == 0;
    static constexpr const char* TITLES[] = {"Small: ", "Medium: ", "Large: "};
    for (int memory = 0; memory < MEMORY_COUNT; ++memory) {
        QString text = is_device_known ? QString::number(used[memory]) : QStringLiteral("NA");
        if (is_device_known && are_totals_known) text += QStringLiteral("/%1").arg(totals[memory]);
        usage.totals += TITLES[memory] + text;
    }
    return usage;
}
