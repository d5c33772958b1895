/*
 * Connects the node list with dialogs, analyzer plug-ins and other tools. To locate signals,
 * find_selected_in_design opens the compiled design, looks up each selected signal by name and
 * hands it to a callback. The design is held only during that call, so the callbacks take along
 * what is needed later. The find commands share a source that builds its targets from the current
 * nodes whenever it is asked.
 */
#include "controller/breq_design.h"
#include "controller/breq_tx_manager.h"
#include "dialog/breq_find_dlg.h"
#include "dialog/breq_mnemonic_dlg.h"
#include "dialog/breq_state_machine_dlg.h"
#include "view/breq_view.h"
#include "view/breq_view_host.h"

#include <hob_locate.h>
#include <mivq_locate_menu.h>
#include <msg_gen_location_schema.h>
#include <mvr_tx_signal_nodes.h>
#include <QAction>
#include <yux_lox.h>
#include <zeb_manager.h>

// --- names in the node list ---

// Whoever searches with it may outlive the view.
BREQ_FIND_SOURCE BREQ_VIEW::get_find_source() {
    return [view = QPointer(this)] {
        return view ? breq_make_node_find_targets(view->m_manager,
                                                  [=](int node) { view->select_only_node(node); })
                    : BREQ_FIND_TARGETS();
    };
}

void BREQ_VIEW::on_edit_find() {
    const auto dialog =
        breq_run_dialog(new BREQ_FIND_DLG(this, BREQ_FIND_DLG::NODE_LIST, m_find_options, get_find_source()));
    // The options are kept however the dialog was closed, as its result is not looked at.
    if (dialog) m_find_options = dialog->get_options();
}

void BREQ_VIEW::on_edit_find_next() {
    const QPointer view(this);
    // The search works on a copy, because the view may be gone when it returns; the member is
    // written only if the view is still there.
    BREQ_FIND_OPTIONS options = m_find_options;
    breq_find_next(get_find_source(), &options);
    if (view) m_find_options = options;
}

void BREQ_VIEW::on_mnemonic_table_setup() {
    breq_run_dialog(new BREQ_MNEMONIC_DLG(this, m_manager));
}

// --- analyzer plug-ins ---

bool BREQ_VIEW::on_update_plugin_options() {
    return !m_manager->is_empty() && !m_manager->is_advanced_mode() &&
           std::ranges::any_of(get_selected_groups(), [this](int group) {
               // Only the return value counts here; the text is not used.
               QString table;
               return m_manager->get_plugin_mnemonic_table_name_menu_string(&table, group);
           });
}

void BREQ_VIEW::on_plugin_options() {
    BREQ_PLUGIN_STRUCT_LIST tables;
    for (const int group : get_selected_groups())
        if (std::optional<BREQ_PLUGIN_STRUCT> table = m_manager->get_plugin_struct(group))
            tables.push_back(std::move(*table));
    // Groups that gave no plug-in struct were left out above, and if none is left, no options are
    // asked for.
    if (!tables.empty()) m_manager->get_plugin_user_options(&tables);
}

void BREQ_VIEW::on_plugin(QAction* action) {
    if (m_manager->is_empty()) return;
    // What is added stands on the Setup tab.
    m_manager->show_tab({BREQ_WINDOW::TAB_SETUP});
    // The views are brought up to date with the Setup tab before the plug-in opens, and once more
    // after it with the hints for changed nodes.
    m_manager->update_all_views(nullptr, BREQ_HINT_REFRESH | BREQ_HINT_LAYOUT);
    m_manager->open_plugin(action->data().toString(), false);
    m_manager->update_all_views(nullptr, BREQ_HINT_REFRESH | BREQ_HINT_TRIGGER | BREQ_HINT_HIERARCHY |
                                             BREQ_HINT_CONFIG);
}

// --- state machines ---

void BREQ_VIEW::on_node_add_state_machine() {
    breq_run_dialog(new BREQ_STATE_MACHINE_DLG(this, m_manager, false));
}

void BREQ_VIEW::on_node_recreate_state_machine_mnemonics() {
    breq_run_dialog(new BREQ_STATE_MACHINE_DLG(this, m_manager, true));
}

// --- nodes in other tools ---

// Calls a function with the name of each selected signal that the compiled design has.
template <class USE> void BREQ_VIEW::find_selected_in_design(const USE& use) const {
    const BREQ_DESIGN design(false);
    if (!design) return;
    for (const int node : get_selected_nodes()) {
        // Groups are passed over, and so are names that the design does not have: a callback gets
        // no null name.
        if (m_manager->is_group_node(node)) continue;
        const LOX_INSTANCE_NAME* name =
            design->get_instance_name(m_manager->get_nodes(-1)->get_node_name(node));
        if (name) use(*design, name);
    }
}

void BREQ_VIEW::on_update_locate() {
    if (m_host && has_actions()) update_locate_menu();
}

void BREQ_VIEW::update_locate_menu() {
    bool is_found = false;
    // Several selected nodes, no open project, a group or a signal that the design lacks all leave
    // is_found false, which turns the locate actions off.
    if (single_selected_node() >= 0 && ZEB_MANAGER::get_zeb_manager()->is_project_open())
        find_selected_in_design(
            [&](const LOX_ACTION_PT_INSTANCE&, const LOX_INSTANCE_NAME*) { is_found = true; });
    MIVQ_LOCATE_MENU* menu = m_host->get_locate_menu();
    hob_enable_locate_menu_actions(menu, is_found ? unsigned(MSG_GEN_LOC_OBJ::DIAGRAM_BLOCK) : 0);
    menu->get_locate_in_design_file_action()->setEnabled(is_found);
}

void BREQ_VIEW::on_locate(CLSID target) {
    if (!has_actions()) return;
    MSG_GEN_LOCATION_SCHEMA schema;
    find_selected_in_design([&](const LOX_ACTION_PT_INSTANCE&, const LOX_INSTANCE_NAME* name) {
        auto* node = new MSG_GEN_LOC_NODE; // the schema owns it
        // hob_locate runs after the design has been released, so the node gets its id and label
        // now.
        node->set_iname_id(LOX_NAME_MGR::get_iname_id(name));
        node->set_label(name->get_short_hpath());
        schema.add_object(node);
    });
    hob_locate(target, &schema, false);
}

void BREQ_VIEW::on_locate_design_file() {
    if (!has_actions()) return;
    // The design may go while another window opens.
    std::vector<std::unique_ptr<MSG_LOCATION_SCHEMA>> locations;
    find_selected_in_design([&](const LOX_ACTION_PT_INSTANCE& design, const LOX_INSTANCE_NAME* name) {
        const MSG_LOCATION_SCHEMA* location = name->get_location();
        // A signal without a location of its own is shown at the design unit of its entity, if
        // that unit is found and has a file.
        if (!location) {
            const std::string& entity = name->get_schema()->get_entity_identifier().get_string();
            const LOX_DESIGN_UNIT* unit = design.find_entity(entity.c_str(), false);
            if (unit && unit->get_file()) location = unit->get_location();
        }
        // Cloned, because the list is used only after find_selected_in_design has returned.
        if (location) locations.emplace_back(location->clone_location_schema());
    });
    for (const auto& location : locations)
        hob_show_in_design_file(*location);
}
