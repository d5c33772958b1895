/*
 * Answers questions about one name's place in the design's tree. The design lists each parent
 * directly before its whole subtree, so a position and a count of descendants describe everything
 * below a name. The walks and lookups here rely on both, so they must be set before a name is
 * used.
 */
#include <lox_action_pt_instance.h>
#include <lox_instance_name.h>
#include <zyl_gen.h>
#include <zyl_msg.h>
#include <zyl_nebl.h>

bool LOX_ASSIGNMENT::get_parameter_str(std::string* text, void*) const {
    *text = m_name;
    return true;
}

bool LOX_ASSIGNMENT::get_value_str(std::string* text, void*) const {
    *text = m_value;
    return true;
}

// Defined here because unique_ptr can delete the component and location only where their types are
// complete, and the header merely declares them.
LOX_INSTANCE_NAME::LOX_INSTANCE_NAME() = default;
LOX_INSTANCE_NAME::~LOX_INSTANCE_NAME() = default;

const std::string& LOX_INSTANCE_NAME::get_short_hpath(bool) const {
    return m_short_path;
}

void LOX_INSTANCE_NAME::get_short_hpath(std::string* text, LOX_HPATH_FORMAT_TYPE format) const {
    *text = format == LOX_HPATH_INSTANCES ? m_plain_path : m_short_path;
}

std::string LOX_INSTANCE_NAME::get_path_below(const LOX_INSTANCE_NAME& ancestor,
                                              LOX_HPATH_FORMAT_TYPE format) const {
    std::string path, prefix;
    get_short_hpath(&path, format);
    ancestor.get_short_hpath(&prefix, format);
    // The 1 skips the "|": "cpu:u1|r" below "cpu:u1" gives "r". An empty prefix, as for the root,
    // cuts nothing.
    return prefix.empty() ? path : path.substr(prefix.size() + 1);
}

LOX_NAME_ITERATOR LOX_INSTANCE_NAME::begin_descendant() const {
    return m_design->m_name_list.begin() + static_cast<std::ptrdiff_t>(m_position) + 1;
}

LOX_NAME_ITERATOR LOX_INSTANCE_NAME::end_descendant() const {
    return begin_descendant() + static_cast<std::ptrdiff_t>(m_descendants);
}

LOX_INSTANCE_NAME* LOX_INSTANCE_NAME::find_in_descendants(const char* path, bool) const {
    const std::string below = path ? path : "";
    for (const std::string& prefix : {m_short_path, m_plain_path, std::string()}) {
        LOX_INSTANCE_NAME* name =
            m_design->get_instance_name((prefix.empty() ? below : prefix + "|" + below).c_str());
        // A hit outside the subtree, or this name itself, doesn't count: at position 4 with 3
        // descendants, only 5 to 7 pass.
        if (name && name->m_position > m_position && name->m_position <= m_position + m_descendants)
            return name;
    }
    return nullptr;
}

std::vector<LOX_INSTANCE_NAME*>
LOX_INSTANCE_NAME::find_descendants_matching_wildcard(const char* pattern) const {
    std::string expression = pattern ? pattern : "";
    gen_wildcard_to_reg_expr(&expression);
    const NEBL_REGEXP regexp(expression);
    // The match must cover the whole text, so "r" doesn't find "r2".
    const auto matches = [&](const std::string& text) { return regexp.match(text) == text.size(); };
    std::vector<LOX_INSTANCE_NAME*> found;
    for (auto name = begin_descendant(); name != end_descendant(); ++name)
        if (matches((*name)->m_short_path) || matches((*name)->m_plain_path) ||
            matches((*name)->get_path_below(*this, LOX_HPATH_WITH_ENTITIES)))
            found.push_back(*name);
    return found;
}

LOX_SOURCE_COMPONENT* LOX_INSTANCE_NAME::get_schema() const {
    const LOX_INSTANCE_NAME* name = this;
    // A name without a component, such as a register, takes that of the nearest instance above it.
    while (!name->m_component && name->m_parent)
        name = name->m_parent;
    return name->m_component.get();
}

void LOX_INSTANCE_NAME::get_synonyms(std::vector<LOX_INSTANCE_NAME*>* names) const {
    *names = m_synonyms;
}
