#include "hob_name_search.h"

#include <hob_debug.h>
#include <zyl_gen.h>

namespace {

constexpr unsigned HIERARCHY = LOX_SEARCH_HIERARCHY | LOX_SEARCH_PRE_SYNTHESIS;

unsigned get_step_flags(HOB_AUTO_VALUE_ENUM observable_type) {
    switch (observable_type) {
    case "pre_synthesis"_value:
    case "wdk_pre_synthesis"_value:
        return LOX_SEARCH_PRE_SYNTHESIS;
    case "post_synthesis"_value:
        return LOX_SEARCH_POST_SYNTHESIS;
    case "post_fitter"_value:
    case "post_asm"_value:
        return LOX_SEARCH_POST_FITTING;
    default:
        return LOX_SEARCH_PRE_SYNTHESIS | LOX_SEARCH_POST_SYNTHESIS | LOX_SEARCH_POST_FITTING;
    }
}

unsigned get_node_flags(HOB_AUTO_VALUE_ENUM node_type) {
    constexpr unsigned PINS = LOX_SEARCH_INPUT | LOX_SEARCH_OUTPUT | LOX_SEARCH_BIDIR;
    constexpr unsigned BUSES = PINS | LOX_SEARCH_REGISTER | LOX_SEARCH_COMBINATORIAL | LOX_SEARCH_BUS;
    switch (node_type) {
    case "comb"_value:
        return LOX_SEARCH_COMBINATORIAL;
    case "mem"_value:
        return LOX_SEARCH_MEMORY;
    case "reg"_value:
        return LOX_SEARCH_REGISTER;
    case "pin"_value:
        return PINS;
    case "input"_value:
        return LOX_SEARCH_INPUT;
    case "output"_value:
        return LOX_SEARCH_OUTPUT;
    case "bidir"_value:
        return LOX_SEARCH_BIDIR;
    case "bus"_value:
        return BUSES;
    case "ksf"_value:
        return LOX_SEARCH_FROM_SETTINGS;
    case "hierarchy"_value:
        return 0;
    case "all"_value:
        return BUSES | LOX_SEARCH_MEMORY;
    default:
        return BUSES | LOX_SEARCH_MEMORY | LOX_SEARCH_FROM_SETTINGS;
    }
}

bool is_of_type(const LOX_INSTANCE_NAME& name, HOB_AUTO_VALUE_ENUM node_type) {
    const bool combinatorial = name.check_flag(LOX_NAME_COMBINATORIAL);
    switch (node_type) {
    case "bus"_value:
        return name.check_flag(LOX_NAME_BUS);
    case "comb"_value:
        return combinatorial && !name.is_macrofunction() && !name.check_flag(LOX_NAME_MEMORY);
    case "mem"_value:
        return name.check_flag(LOX_NAME_MEMORY);
    default:
        return name.get_flags().value() != 0 && !(combinatorial && name.is_macrofunction());
    }
}

// Appends the names below the path that `keep` accepts.
template <class KEEP>
void collect(LOX_INSTANCE_NAME* root, const std::string& path, const std::string& expression, unsigned flags,
             std::vector<LOX_INSTANCE_NAME*>& names, KEEP keep) {
    const std::uint32_t start = gen_get_tick_count();
    LOX_SEARCH_ENGINE engine(root, path, expression, flags, true);
    hob_debug_printf("Queried LOX search engine in %1.3f seconds", (gen_get_tick_count() - start) / 1000.0);
    if (!engine.is_ready()) return;
    while (LOX_INSTANCE_NAME* name = engine.find_next())
        if (keep(*name)) names.push_back(name);
}

bool is_hierarchy(const LOX_INSTANCE_NAME& name) {
    return name.is_macrofunction();
}

void collect_names(LOX_INSTANCE_NAME* root, const std::string& path, const std::string& expression,
                   const HOB_NAME_SEARCH& search, std::vector<LOX_INSTANCE_NAME*>& names) {
    const unsigned steps = get_step_flags(search.observable_type);
    collect(root, path, expression, steps | get_node_flags(search.node_type), names,
            [&](const LOX_INSTANCE_NAME& name) { return is_of_type(name, search.node_type); });
    if (search.node_type == 0 || search.node_type == "all"_value || search.node_type == "hierarchy"_value)
        collect(root, path, expression, steps | HIERARCHY, names, is_hierarchy);
}

} // namespace

int hob_get_database_kind(HOB_AUTO_VALUE_ENUM observable_type) {
    switch (observable_type) {
    case "pre_synthesis"_value:
    case "wdk_pre_synthesis"_value:
        return LOX_CMP_ACTION_PT_INSTANCE::PRE_SYNTHESIS;
    case "post_synthesis"_value:
        return LOX_CMP_ACTION_PT_INSTANCE::POST_SYNTHESIS;
    case "post_fitter"_value:
        return LOX_CMP_ACTION_PT_INSTANCE::POST_FITTER;
    case "post_asm"_value:
        return LOX_CMP_ACTION_PT_INSTANCE::POST_ASSEMBLER;
    default:
        return LOX_CMP_ACTION_PT_INSTANCE::DEFAULT;
    }
}

bool hob_regexp_matches_whole(const NEBL_REGEXP& regexp, const std::string& text) {
    return regexp.match(text) == text.size();
}

std::vector<LOX_INSTANCE_NAME*> hob_find_hierarchies(LOX_INSTANCE_NAME* root, const std::string& expression) {
    std::vector<LOX_INSTANCE_NAME*> names;
    if (hob_regexp_matches_whole(NEBL_REGEXP(expression), root->get_unit_name())) names.push_back(root);
    collect(root, "", expression, HIERARCHY, names, is_hierarchy);
    return names;
}

std::vector<LOX_INSTANCE_NAME*> hob_find_names(LOX_INSTANCE_NAME* root, const HOB_NAME_SEARCH& search) {
    std::string expression = search.filter;
    gen_wildcard_to_reg_expr(&expression, false);
    std::vector<LOX_INSTANCE_NAME*> names;
    if (search.entity.empty()) {
        collect_names(root, "", expression, search, names);
    } else {
        const NEBL_REGEXP entity(search.entity);
        for (const LOX_INSTANCE_NAME* instance : hob_find_hierarchies(root, ".*"))
            if (hob_regexp_matches_whole(entity, instance->get_source_component()->get_entity_name()))
                collect_names(root, instance->get_short_hpath(), expression, search, names);
    }
    if (!search.library.empty())
        std::erase_if(names, [library = NEBL_REGEXP(search.library)](const LOX_INSTANCE_NAME* name) {
            const LOX_SOURCE_COMPONENT* component = name->get_source_component();
            return !component || !hob_regexp_matches_whole(library, component->get_library_name());
        });
    return names;
}
