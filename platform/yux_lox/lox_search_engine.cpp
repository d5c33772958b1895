/*
 * Collects, on construction, the names below a starting point that are of a wanted kind and match
 * an expression. After that, find_next only steps through the finished list. The list holds
 * pointers to names that the design owns, so the design must keep them for as long as the engine
 * is used.
 */
#include <lox_action_pt_instance.h>
#include <lox_search_engine.h>
#include <zyl_nebl.h>

static bool is_wanted(const LOX_INSTANCE_NAME& name, unsigned flags) {
    static constexpr struct {
        unsigned search, name;
    } kinds[] = {{LOX_SEARCH_INPUT, LOX_NAME_INPUT},
                 {LOX_SEARCH_OUTPUT, LOX_NAME_OUTPUT},
                 {LOX_SEARCH_BIDIR, LOX_NAME_BIDIR},
                 {LOX_SEARCH_REGISTER, LOX_NAME_REGISTER},
                 {LOX_SEARCH_COMBINATORIAL, LOX_NAME_COMBINATORIAL},
                 {LOX_SEARCH_MEMORY, LOX_NAME_MEMORY},
                 {LOX_SEARCH_BUS, LOX_NAME_BUS},
                 {LOX_SEARCH_FROM_SETTINGS, LOX_NAME_FROM_SETTINGS}};
    // Names of the synthesis live on after it; those of the fitter are new.
    if (name.check_flag(LOX_NAME_POST_FITTING) && (flags & LOX_SEARCH_POST_FITTING) == 0) return false;
    if ((flags & LOX_SEARCH_HIERARCHY) != 0 && name.is_macrofunction()) return true;
    // One matching kind is enough. LOX_SEARCH_MEMORY has two bits, 0x800 and 0x1000, and either
    // one selects memories.
    for (const auto& kind : kinds)
        if ((flags & kind.search) != 0 && name.check_flag(kind.name)) return true;
    return false;
}

LOX_SEARCH_ENGINE::LOX_SEARCH_ENGINE(LOX_INSTANCE_NAME* root, const std::string& path,
                                     const std::string& pattern, unsigned flags, bool) {
    const LOX_INSTANCE_NAME* start = path.empty() ? root : root->find_in_descendants(path.c_str(), false);
    NEBL_REGEXP regexp;
    // Leaving here keeps the engine not ready and its list empty, so find_next gives null at once.
    if (!start || !regexp.pattern(pattern, true)) return;
    m_ready = true;
    const auto matches = [&](const std::string& text) { return regexp.match(text) == text.size(); };
    // Either form of the path may match: "cpu:u1|r" and "u1|r" both find the same register, which
    // is added once.
    for (auto name = start->begin_descendant(); name != start->end_descendant(); ++name)
        if (is_wanted(**name, flags) && (matches((*name)->get_path_below(*start, LOX_HPATH_WITH_ENTITIES)) ||
                                         matches((*name)->get_path_below(*start, LOX_HPATH_INSTANCES))))
            m_found.push_back(*name);
}

LOX_INSTANCE_NAME* LOX_SEARCH_ENGINE::find_next() {
    return m_next < m_found.size() ? m_found[m_next++] : nullptr;
}
