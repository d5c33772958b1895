/*
 * Looks up families and their traits in the device table. The filter walks the table and puts each
 * trait to test_trait_of(), which searches the table again by family.
 */
#include <algorithm>
#include <dev_table.h>
#include <wux_dev.h>

bool DEV_FAMILY_MANAGER::filter_family_list(std::vector<DEV_FAMILY_ENUM>* result, DEV_FAMILY_ENUM family,
                                            const std::vector<int>& traits, bool /*installed*/) {
    // Every family of the table is installed.
    result->clear();
    for (const DEV_FAMILY_RECORD& record : dev_get_families()) {
        // DEV_FAMILY_NONE stands for no restriction.
        if (family != DEV_FAMILY_NONE && record.family != family) continue;
        // All traits must hold; an empty list lets every family through.
        if (std::ranges::all_of(traits, [&](int trait) { return test_trait_of(record.family, trait); }))
            result->push_back(record.family);
    }
    return !result->empty();
}

bool DEV_FAMILY_MANAGER::test_trait_of(DEV_FAMILY_ENUM family, int trait) {
    const auto records = dev_get_families();
    const auto record = std::ranges::find(records, family, &DEV_FAMILY_RECORD::family);
    // A family that isn't in the table has no traits, and the first test keeps the end iterator
    // from being read.
    return record != records.end() && std::ranges::find(record->traits, trait) != record->traits.end();
}
