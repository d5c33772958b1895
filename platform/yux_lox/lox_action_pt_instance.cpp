/*
 * Opens designs from names files through LOX_DESIGN_READER and answers queries on them by path,
 * entity, file or id. One design at a time is the current one, in which LOX_NAME_MGR::get_iname
 * looks up ids. open() makes its result the current design, while read() leaves the current one
 * alone. An id does not tell which design it belongs to, so whoever works with several must call
 * use_design before looking one up.
 */
#include "lox_design_reader.h"
#include <atomic>
#include <lox_action_pt_instance.h>
#include <lox_name_mgr.h>
#include <zyl_gen.h>

static constexpr int TOP_ENTITY = 311;

// Not an owner. Atomic because read() may run on any thread, and the destructor of its design
// looks here too.
static std::atomic<LOX_ACTION_PT_INSTANCE*> current_design = nullptr;

LOX_ACTION_PT_INSTANCE::LOX_ACTION_PT_INSTANCE() = default;

LOX_ACTION_PT_INSTANCE::~LOX_ACTION_PT_INSTANCE() {
    // Another design may have become the current one since, and that one must stay.
    if (current_design == this) current_design = nullptr;
}

std::unique_ptr<LOX_ACTION_PT_INSTANCE> LOX_ACTION_PT_INSTANCE::open(const std::string& revision, int kind) {
    std::unique_ptr<LOX_ACTION_PT_INSTANCE> design(new LOX_ACTION_PT_INSTANCE);
    // The two synthesis kinds leave out names flagged as post-fitting; any other kind keeps them.
    LOX_DESIGN_READER reader(*design, kind != PRE_SYNTHESIS && kind != POST_SYNTHESIS);
    if (revision.empty() || !reader.read(lox_get_names_path(revision))) return nullptr;
    LOX_NAME_MGR::use_design(design.get());
    return design;
}

std::unique_ptr<LOX_ACTION_PT_INSTANCE> LOX_ACTION_PT_INSTANCE::read(const std::string& path,
                                                                     std::string* mistake) {
    std::unique_ptr<LOX_ACTION_PT_INSTANCE> design(new LOX_ACTION_PT_INSTANCE);
    LOX_DESIGN_READER reader(*design, true);
    // A bad line does not make this false as long as there is a root, so a caller can get both a
    // design and a mistake.
    const bool is_read = reader.read(path);
    *mistake = reader.get_mistake();
    return is_read ? std::move(design) : nullptr;
}

std::string lox_get_names_path(const std::string& revision) {
    return gen_get_db_dir_path_string() + revision + ".names";
}

LOX_INSTANCE_NAME* LOX_ACTION_PT_INSTANCE::get_instance_name(const char* name) const {
    std::string path = name ? name : "";
    const std::string& root = get_m_rooted_at()->get_unit_name();
    const bool is_full = path.starts_with('|');
    if (is_full) path.erase(0, 1);
    if (path == root && is_full) return get_m_rooted_at();
    // Without a leading bar the path is first tried below the root. With the root "top", "top|a"
    // means the a in a child called top if there is one, and otherwise the root's own a; "|top|a"
    // can only mean the latter.
    if (!is_full)
        if (const auto found = m_names_by_path.find(path); found != m_names_by_path.end())
            return found->second;
    if (path == root) return get_m_rooted_at();
    if (!path.starts_with(root + "|")) return nullptr;
    const auto found = m_names_by_path.find(path.substr(root.size() + 1));
    return found != m_names_by_path.end() ? found->second : nullptr;
}

LOX_DESIGN_UNIT* LOX_ACTION_PT_INSTANCE::find_entity(const char* name, bool) const {
    const auto unit = m_units.find(name ? name : "");
    return unit != m_units.end() ? unit->second.get() : nullptr;
}

const char* LOX_ACTION_PT_INSTANCE::get_assignment(int variable) const {
    const LOX_SOURCE_COMPONENT* component = get_m_rooted_at()->get_source_component();
    return variable == TOP_ENTITY && component ? component->get_entity_name().c_str() : nullptr;
}

LOX_SOURCE_FILE* LOX_ACTION_PT_INSTANCE::find_source_file(const char* name, void*) const {
    for (LOX_SOURCE_FILE* file : m_file_list)
        if (name && (file->get_unmodified_filename() == name || file->get_filename() == name)) return file;
    return nullptr;
}

unsigned LOX_NAME_MGR::get_iname_id(const LOX_INSTANCE_NAME* name) {
    return name->m_id;
}

LOX_INSTANCE_NAME* LOX_NAME_MGR::get_iname(unsigned id) {
    // Loaded once, so that the null test and the search use the same pointer.
    const LOX_ACTION_PT_INSTANCE* design = current_design;
    if (!design) return nullptr;
    const auto name = design->m_names_by_id.find(id);
    return name != design->m_names_by_id.end() ? name->second : nullptr;
}

void LOX_NAME_MGR::use_design(LOX_ACTION_PT_INSTANCE* design) {
    current_design = design;
}

void* lox_get_cmp_manager() {
    static char manager;
    return &manager;
}

void* lox_get_ui_name_mgr() {
    static char manager;
    return &manager;
}
