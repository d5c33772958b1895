/*
 * Searches the drawn condition for boxes and shows the selected node in other tools. Finding goes
 * through a source function that collects the boxes anew when called, and m_find_options carries
 * the last dialog's options over to the next search. Locating rests on get_locatable_name(), whose
 * empty result means that there is nothing to locate. The locate methods look that name up in a
 * design that lives only in an inner scope, and call the other tool after it is gone.
 */
#include "advanced/breq_object_widget.h"
#include "condition/breq_object.h"
#include "condition/breq_trigger_object.h"
#include "controller/breq_design.h"
#include "controller/breq_tx_manager.h"
#include "dialog/breq_find_dlg.h"

#include <hob_locate.h>
#include <mivq_locate_menu.h>
#include <zyl_msg_loc.h>

// ---- Find

// The window may close while a question is open.
BREQ_FIND_SOURCE BREQ_OBJECT_WIDGET::get_find_source() {
    return [canvas = QPointer(this)] {
        return canvas && canvas->m_condition ? breq_make_box_find_targets(*canvas->m_condition->get_objects())
                                             : BREQ_FIND_TARGETS();
    };
}

void BREQ_OBJECT_WIDGET::on_edit_find() {
    if (!can_edit()) return;
    const QPointer canvas(this);
    const auto dialog = breq_run_dialog(
        new BREQ_FIND_DLG(window(), BREQ_FIND_DLG::DRAWN_CONDITION, m_find_options, get_find_source()));
    // The widget can be deleted while the dialog runs, so its members are touched only after this
    // test.
    if (!canvas || !dialog) return;
    m_find_options = dialog->get_options();
    update_actions();
}

void BREQ_OBJECT_WIDGET::on_edit_find_next() {
    if (!can_find_next()) return;
    // A copy, so that the match taken from the present selection serves this one search and
    // m_find_options stays as the dialog left it.
    BREQ_FIND_OPTIONS options = m_find_options;
    options.match = breq_get_selected_box_match(*m_condition->get_objects(), options.direction);
    breq_find_next(get_find_source(), &options);
}

// ---- The selected signal in other tools. The menu is shared with the node list.

QString BREQ_OBJECT_WIDGET::get_locatable_name() const {
    if (!m_has_focus || !can_rename() || !m_manager->can_locate()) return {};
    // The object is used without a test for null, so can_rename() above has to rule out an empty
    // selection.
    const BREQ_OBJECT* object = m_condition->get_objects()->get_first_selected_object();
    return object->get_type() == BREQ_OTYPE_NODE ? object->get_name() : QString();
}

void BREQ_OBJECT_WIDGET::on_update_locate() {
    auto* menu = qobject_cast<MIVQ_LOCATE_MENU*>(sender());
    // Without the focus the entries stay as they are, since another widget that shares the menu
    // may have set them.
    if (!menu || !m_has_focus) return;
    const QString name = get_locatable_name();
    const BREQ_DESIGN design(false);
    const bool is_found = !name.isEmpty() && design && design->get_instance_name(name.toUtf8());
    for (QAction* action : menu->actions())
        action->setEnabled(is_found);
}

void BREQ_OBJECT_WIDGET::on_locate_triggered(CLSID target) {
    MSG_GEN_LOCATION_SCHEMA location;
    {
        const QByteArray name = get_locatable_name().toUtf8();
        const BREQ_DESIGN design(false);
        const LOX_INSTANCE_NAME* instance =
            design && !name.isEmpty() ? design->get_instance_name(name) : nullptr;
        if (!instance) return;
        auto node = std::make_unique<MSG_GEN_LOC_NODE>();
        node->set_iname_id(LOX_NAME_MGR::get_iname_id(instance));
        node->set_label(name.toStdString());
        location.add_object(node.release());
    }
    hob_locate(target, &location, false);
}

void BREQ_OBJECT_WIDGET::on_locate_design_file() {
    std::unique_ptr<MSG_LOCATION_SCHEMA> location;
    {
        const QByteArray name = get_locatable_name().toUtf8();
        const BREQ_DESIGN design(!m_manager->is_incremental_compile());
        const LOX_INSTANCE_NAME* instance =
            design && !name.isEmpty() ? design->get_instance_name(name) : nullptr;
        if (!instance || !instance->get_location()) return;
        // A clone, as the instance's own location must not be used once the design ends with this
        // scope.
        location.reset(instance->get_location()->clone_location_schema());
    }
    hob_show_in_design_file(*location);
}
