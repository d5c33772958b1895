/*
 * Counts the memory blocks that a memory of a given width and depth takes, and the blocks that the
 * project's device has. A type is an index into BLOCK_TYPES. init_usage has to find the part
 * before get_total_blocks can give a real limit, while num_mem_blocks_used needs no part.
 */
#include "kep_ogh.h"

#include <algorithm>
#include <climits>
#include <iterator>
#include <wux_dev.h>
#include <wux_pirn.h>
#include <yux_zeb.h>

namespace {

constexpr int ANY_TYPE = 6;
constexpr int LARGEST_WIDTH = 1024;

struct BLOCK_TYPE {
    int resource; // of the device database
    int bits;
    int largest_width;
};
constexpr BLOCK_TYPE BLOCK_TYPES[] = {{DEV_RESOURCE_SMALL_MEMORY, 1024, 32},
                                      {DEV_RESOURCE_MEDIUM_MEMORY, 8192, 32},
                                      {DEV_RESOURCE_LARGE_MEMORY, 65536, 64}};
constexpr int TYPE_COUNT = std::size(BLOCK_TYPES);

int divide_up(int value, int divisor) {
    return value / divisor + (value % divisor != 0);
}

// A block is as wide as the depth leaves room for, so that few of them have to be stacked.
int count_blocks(const BLOCK_TYPE& type, int width, int depth) {
    // Depth 512 on blocks of 1024 bits makes them 2 wide, so width 40 takes 20 blocks. A depth
    // above the bits gives 0, which the clamp raises to 1. A depth of 0 would divide by zero, so
    // the caller keeps it out.
    const int block_width = std::clamp(type.bits / depth, 1, type.largest_width);
    return divide_up(width, block_width) * divide_up(depth, type.bits / block_width);
}

bool is_type(int type) {
    return type >= 0 && type < TYPE_COUNT;
}

} // namespace

bool OGH_RAM_USAGE_GUI::init_usage() {
    ZEB_MANAGER* zeb = ZEB_MANAGER::get_zeb_manager();
    m_part = DEV_PART_GENERIC;
    if (!zeb->is_project_open()) return false;
    ZEB_MGR_INPUT_PARAMETERS request;
    request.set_variable_type(ZEB_VARIABLE_DEVICE);
    if (const char* part = zeb->get_global_assignment(&request))
        m_part = pirn_get_dev_part_enum_by_string(part);
    return true;
}

// Nothing in this installation places a design's own memories.
int OGH_RAM_USAGE_GUI::get_used_blocks(int) {
    return 0;
}

int OGH_RAM_USAGE_GUI::get_total_blocks(int type) {
    // An unknown limit is INT_MAX, so that comparing with it finds no shortage.
    if (!is_type(type) || m_part <= DEV_PART_GENERIC) return INT_MAX;
    return DEV_PART_MANAGER::get_device_resource_count_of(static_cast<DEV_PART_ENUM>(m_part),
                                                          BLOCK_TYPES[type].resource);
}

int OGH_RAM_USAGE_GUI::num_mem_blocks_used(int width, int depth, int* type) {
    if (width > LARGEST_WIDTH || (*type != ANY_TYPE && !is_type(*type))) return -1;
    int counts[TYPE_COUNT] = {};
    for (int i = 0; i < TYPE_COUNT && width > 0 && depth > 0; ++i)
        counts[i] = count_blocks(BLOCK_TYPES[i], width, depth);
    // Equal counts go to the lower type. Width 40 and depth 512 count 20, 3 and 1, which picks
    // type 2.
    if (*type == ANY_TYPE)
        *type = static_cast<int>(std::min_element(std::begin(counts), std::end(counts)) - counts);
    return counts[*type];
}
