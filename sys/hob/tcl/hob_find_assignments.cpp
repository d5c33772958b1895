/*
 * Finds the assignments of a revision that fit a request. The candidates are fetched once and
 * passed through a FILTER, which is built from the request and one matching rule. A search for all
 * or for defaults uses patterns only; any other search tries stricter rules first and stops at the
 * first that finds something. A loose match therefore never appears beside a strict one.
 */
#include "hob_assignment_steps.h"

#include <algorithm>
#include <zyl_fio.h>
#include <zyl_gen.h>
#include <zyl_mem.h>
#include <zyl_ztcl.h>

namespace {

// Node names may be written with blanks around them and a bar in front.
std::string normalize_node_name(const std::string& name) {
    const std::string text = gen_trim(name);
    // A lone "|" is kept, since stripping it would leave an empty name, which means something else
    // to the filter. " |top|u1 " becomes "top|u1".
    return text.size() > 1 && text.front() == '|' ? text.substr(1) : text;
}

std::string get_full_path(const std::string& file) {
    FIO_PATH path = file;
    // Relative names count from the project directory, so "src/a.v" and its absolute form compare
    // as equal.
    path.become_absolute(gen_get_project_dir_path().fullpath());
    return path.fullpath();
}

// Decides whether one assignment fits the request under one rule. The request's type, name and
// node names are prepared once in the constructor, not again for each candidate.
class FILTER {
public:
    enum RULE {
        EXACT, // has the request's texts and no others
        NAMED, // has the request's texts
        USUAL, // the same where neither case nor the form of a path counts
        PATTERNS,
    };

    FILTER(const HOB_ASSIGNMENT_REQUEST& request, RULE rule)
        : m_request(request)
        , m_rule(rule)
        , m_type(hob_get_assignment_type(request))
        , m_name(stl_tolower(request.name))
        , m_from(normalize_node_name(request.from))
        , m_to(normalize_node_name(request.to)) {}

    bool passes(const ZEB_ASSIGNMENT& assignment) const {
        // All conditions must hold. An empty value in the request accepts any value even under
        // EXACT, while an empty source, target, section or entity then demands that the assignment
        // has none.
        return has_name(assignment) &&
               (is_any(m_from) || matches(normalize_node_name(assignment.get_source()), m_from)) &&
               (is_any(m_to) || matches(normalize_node_name(assignment.get_target()), m_to)) &&
               (is_any(m_request.section_id) ||
                matches(assignment.get_section_identifier(), m_request.section_id)) &&
               has_entity(assignment.get_entity_name()) &&
               (m_request.value.empty() || is_any(m_request.value) || has_value(assignment)) &&
               has_arguments(assignment);
    }

private:
    bool is_exact() const { return m_rule == EXACT || m_rule == NAMED; }

    // "*" is, unless there is an assignment to "*" itself.
    bool is_any(const std::string& text) const {
        // Empty text means "anything" except under EXACT, where it means "must be empty". "*"
        // means "anything" only under USUAL and PATTERNS; the stricter rules look for a literal
        // "*".
        return text.empty() ? m_rule != EXACT : text == "*" && !is_exact();
    }

    static bool matches_pattern(const std::string& text, const std::string& pattern) {
        // Equality comes first, so a text finds itself whatever the matcher makes of special
        // characters in it.
        return text == pattern || ztcl_tcl_stringmatch_for_bus(text.c_str(), pattern.c_str(), true);
    }

    bool matches(const std::string& text, const std::string& wanted) const {
        // A pattern such as "a*" never fits an assignment that lacks the text. "*" does, because
        // is_any() accepts it before this point.
        if (m_rule == PATTERNS) return !text.empty() && matches_pattern(text, wanted);
        // Past this line only USUAL remains, with a type that is known and not case-sensitive.
        // Without a type there is no trait to ask, so case counts.
        if (is_exact() || m_type == 0 || zeb_test_variable_trait_of(m_type, ZEB_TRAIT_CASE_SENSITIVE))
            return text == wanted;
        return gen_stricmp(text.c_str(), wanted.c_str()) == 0;
    }

    // The names of parameters are patterns in every search, and their case never counts.
    bool has_name(const ZEB_ASSIGNMENT& assignment) const {
        // With a known type the types are compared and the name plays no part.
        if (m_type != 0) return assignment.get_type() == m_type;
        const std::string name = stl_tolower(assignment.get_kind() == ZEB_ASSIGNMENT::PARAMETER
                                                 ? assignment.get_variable_string()
                                                 : zeb_get_variable_user_name(assignment.get_type()));
        // Both sides are in lower case. USUAL already treats the requested name as a pattern here,
        // although it compares other texts for equality.
        return is_exact() ? name == m_name : matches_pattern(name, m_name);
    }

    // What belongs to no entity holds for each.
    bool has_entity(const std::string& entity) const {
        // For a request with entity "cpu", an assignment without an entity fails under EXACT but
        // passes under the other rules, unless entity_only is set.
        const bool is_general = entity.empty() && m_rule != EXACT && !m_request.entity_only;
        return is_general || is_any(m_request.entity) || matches(entity, m_request.entity);
    }

    bool has_value(const ZEB_ASSIGNMENT& assignment) const {
        std::string value = assignment.get_unmodified_value(false);
        // The stored value is turned into the form users write before it is compared, since the
        // request has that form.
        zeb_string_to_user_friendly(&value, assignment.get_type(), true);
        if (is_exact() || !zeb_test_variable_trait_of(assignment.get_type(), ZEB_TRAIT_PATH))
            return matches(value, m_request.value);
        const std::string path = get_full_path(value), wanted = get_full_path(m_request.value);
        if (m_rule == USUAL) return FIO_PATH(path) == FIO_PATH(wanted);
        return matches(value, m_request.value) || matches(path, wanted);
    }

    // An assignment without qualifiers is found only without them; one with some, by those that are asked
    // for.
    bool has_arguments(const ZEB_ASSIGNMENT& assignment) const {
        // Each requested qualifier must be present, while further ones on the assignment do not
        // matter. With none requested, all_of is true for any assignment.
        return std::ranges::all_of(m_request.arguments, [&](const auto& argument) {
            const char* value = assignment.get_argument_value(argument.first);
            if (!value) return false;
            if (!zeb_does_argument_require_value(argument.first)) return true;
            // A qualifier that takes a value needs exactly one in the request; none or several
            // make the match fail.
            return argument.second.size() == 1 && matches(value, argument.second.front());
        });
    }

    // Held by reference, so the request must outlive the filter.
    const HOB_ASSIGNMENT_REQUEST& m_request;
    const RULE m_rule;
    const ZEB_VARIABLE_TYPE_ENUM m_type;
    const std::string m_name, m_from, m_to;
};

std::vector<ZEB_ASSIGNMENT*> get_candidates(ZEB_REVISION_MANAGER* mgr, ZEB_ASSIGNMENT::KIND kind,
                                            HOB_ASSIGNMENT_SEARCH search) {
    // The defaults are taken as a whole, whatever kind the request has.
    if (search == HOB_ASSIGNMENT_SEARCH::DEFAULTS)
        return {mgr->get_assignment_defaults_begin_iter(), mgr->get_assignment_defaults_end_iter()};
    std::vector<ZEB_ASSIGNMENT*> candidates;
    switch (kind) {
    case ZEB_ASSIGNMENT::GLOBAL:
        mgr->get_global_assignment_coll(nullptr, &candidates, true);
        break;
    case ZEB_ASSIGNMENT::INSTANCE:
        mgr->get_instance_assignment_coll(nullptr, &candidates);
        break;
    case ZEB_ASSIGNMENT::PARAMETER:
        mgr->get_freeform_assignment_coll(&candidates, "");
        break;
    }
    return candidates;
}

} // namespace

std::vector<ZEB_ASSIGNMENT*> hob_find_assignments(ZEB_REVISION_MANAGER* mgr,
                                                  const HOB_ASSIGNMENT_REQUEST& request,
                                                  HOB_ASSIGNMENT_SEARCH search) {
    // Fetched once because up to three rules run over the same list.
    const std::vector<ZEB_ASSIGNMENT*> candidates = get_candidates(mgr, request.kind, search);
    const auto find = [&](FILTER::RULE rule) {
        const FILTER filter(request, rule);
        std::vector<ZEB_ASSIGNMENT*> found;
        std::ranges::copy_if(candidates, std::back_inserter(found),
                             [&](const ZEB_ASSIGNMENT* assignment) { return filter.passes(*assignment); });
        return found;
    };
    if (search == HOB_ASSIGNMENT_SEARCH::ALL || search == HOB_ASSIGNMENT_SEARCH::DEFAULTS)
        return find(FILTER::PATTERNS);
    std::vector<ZEB_ASSIGNMENT*> found;
    // The order runs from strict to loose. With targets "clk" and "CLK", a request for "clk" finds
    // just the first; if only "CLK" exists, USUAL finds it, provided the type is not
    // case-sensitive.
    for (const FILTER::RULE rule : {FILTER::EXACT, FILTER::NAMED, FILTER::USUAL})
        if (found.empty()) found = find(rule);
    return found;
}
