#include "mvr_data_instance.h"
#include "mvr_data_log.h"
#include "mvr_data_session.h"
#include "mvr_data_signal_set.h"
#include "mvr_data_trigger.h"
#include "mvr_xml.h"

#include <zyl_msg.h>

namespace {

constexpr char GLOBAL_TEMP[] = "USE_GLOBAL_TEMP";

template <class T> void write_name(xercesc::DOMElement* branch, const XMLCh* attribute, const T* object) {
    mvr_xml_set_attribute(branch, attribute, object->is_global_temp() ? GLOBAL_TEMP : object->get_name());
}

} // namespace

void MVR_DATA_SESSION::reset_active_tree() {
    MVR_XML_DOM_GUARD guard;
    m_active_tree.emplace();
    while (xercesc::DOMElement* branch = mvr_xml_find_child_element_w(m_dom_display_tree, u"display_branch"))
        mvr_xml_release(branch);
}

bool MVR_DATA_SESSION::add_active_branch(MVR_DATA_TRIGGER* trigger) {
    MSG_CHECK(trigger != NULL, "MVR");
    return add_active_branch(trigger, nullptr);
}

bool MVR_DATA_SESSION::add_active_branch(MVR_DATA_LOG* log) {
    MSG_CHECK(log != NULL, "MVR");
    return add_active_branch(log->get_trigger(), log);
}

bool MVR_DATA_SESSION::add_active_branch(MVR_DATA_TRIGGER* trigger, MVR_DATA_LOG* log) {
    if (!m_active_tree) MSG_INTERNAL_ERROR("m_active_tree_map != NULL", "MVR");
    MVR_XML_DOM_GUARD guard;
    MVR_DATA_SIGNAL_SET* set = trigger->get_signal_set();
    const MVR_DATA_INSTANCE* instance = set->get_instance();
    if (!m_active_tree->try_emplace(instance, ACTIVE_TREE_BRANCH{set, trigger, log}).second) return false;
    xercesc::DOMElement* branch = mvr_xml_append_element(m_dom_display_tree, u"display_branch");
    mvr_xml_set_attribute(branch, u"instance", instance->get_name());
    write_name(branch, u"signal_set", set);
    write_name(branch, u"trigger", trigger);
    if (log && log->get_trigger() != trigger) {
        write_name(branch, u"log_signal_set", log->get_signal_set());
        write_name(branch, u"log_trigger", log->get_trigger());
        write_name(branch, u"other_log", log); // older programs would look for `log` below this trigger
    } else if (log) {
        write_name(branch, u"log", log);
    }
    return true;
}

void MVR_DATA_SESSION::read_display_tree() {
    m_dom_display_tree = mvr_xml_find_child_element_w(m_dom_session, u"display_tree");
    if (!m_dom_display_tree) {
        m_dom_display_tree = mvr_xml_append_element(m_dom_session, u"display_tree");
        return;
    }
    m_active_tree.emplace();
    for (const xercesc::DOMElement* branch =
             mvr_xml_find_child_element_w(m_dom_display_tree, u"display_branch");
         branch; branch = mvr_xml_find_next_sibling_element_w(branch, u"display_branch"))
        read_display_branch(branch);
}

MVR_DATA_SESSION::ACTIVE_TREE_BRANCH
MVR_DATA_SESSION::find_named_branch(const MVR_DATA_INSTANCE& instance, const xercesc::DOMElement* element,
                                    const XMLCh* signal_set, const XMLCh* trigger, const XMLCh* log) {
    ACTIVE_TREE_BRANCH branch;
    if (const auto name = mvr_xml_get_attribute(element, signal_set))
        branch.signal_set =
            *name == GLOBAL_TEMP ? instance.get_global_signal_set() : instance.find_signal_set(name->c_str());
    if (const auto name = mvr_xml_get_attribute(element, trigger); name && branch.signal_set)
        branch.trigger = *name == GLOBAL_TEMP ? branch.signal_set->get_global_trigger()
                                              : branch.signal_set->find_trigger(name->c_str());
    if (const auto name = mvr_xml_get_attribute(element, log); name && branch.trigger)
        branch.log =
            *name == GLOBAL_TEMP ? branch.trigger->get_global_log() : branch.trigger->find_log(name->c_str());
    return branch;
}

void MVR_DATA_SESSION::read_display_branch(const xercesc::DOMElement* element) {
    const auto instance_name = mvr_xml_get_attribute(element, u"instance");
    const MVR_DATA_INSTANCE* instance = instance_name ? find_instance(instance_name->c_str()) : nullptr;
    if (!instance) return;
    ACTIVE_TREE_BRANCH branch;
    if (!is_gui_logging_enabled() && instance->get_global_signal_set()) {
        branch.signal_set = instance->get_global_signal_set();
        branch.trigger = branch.signal_set->get_global_trigger();
        if (branch.trigger) branch.log = branch.trigger->get_global_log();
    } else {
        branch = find_named_branch(*instance, element, u"signal_set", u"trigger", u"log");
        if (!branch.signal_set) return;
        if (!branch.log)
            branch.log =
                find_named_branch(*instance, element, u"log_signal_set", u"log_trigger", u"other_log").log;
    }
    m_active_tree->try_emplace(instance, branch);
}

MVR_DATA_SESSION::ACTIVE_TREE_BRANCH
MVR_DATA_SESSION::find_active_branch(const MVR_DATA_INSTANCE* instance) const {
    MVR_XML_DOM_GUARD guard;
    if (!m_active_tree) return {};
    const auto branch = m_active_tree->find(instance);
    return branch == m_active_tree->end() ? ACTIVE_TREE_BRANCH{} : branch->second;
}

MVR_DATA_SIGNAL_SET* MVR_DATA_SESSION::find_active_signal_set(const MVR_DATA_INSTANCE* instance) const {
    return find_active_branch(instance).signal_set;
}

MVR_DATA_TRIGGER* MVR_DATA_SESSION::find_active_trigger(const MVR_DATA_INSTANCE* instance) const {
    return find_active_branch(instance).trigger;
}

MVR_DATA_LOG* MVR_DATA_SESSION::find_active_log(const MVR_DATA_INSTANCE* instance) const {
    return find_active_branch(instance).log;
}

void MVR_DATA_SESSION::clear_active(const MVR_DATA_INSTANCE* instance) {
    MVR_XML_DOM_GUARD guard;
    if (m_active_tree) m_active_tree->erase(instance);
}

void MVR_DATA_SESSION::clear_active(const MVR_DATA_SIGNAL_SET* signal_set) {
    MVR_XML_DOM_GUARD guard;
    if (!m_active_tree) return;
    std::erase_if(*m_active_tree, [&](const auto& branch) { return branch.second.signal_set == signal_set; });
    for (auto& [instance, branch] : *m_active_tree)
        if (branch.log && branch.log->get_signal_set() == signal_set) branch.log = nullptr;
}

void MVR_DATA_SESSION::clear_active(const MVR_DATA_TRIGGER* trigger) {
    MVR_XML_DOM_GUARD guard;
    if (!m_active_tree) return;
    for (auto& [instance, branch] : *m_active_tree) {
        if (branch.log && branch.log->get_trigger() == trigger) branch.log = nullptr;
        if (branch.trigger == trigger) branch.trigger = nullptr;
    }
}

void MVR_DATA_SESSION::clear_active(const MVR_DATA_LOG* log) {
    MVR_XML_DOM_GUARD guard;
    if (!m_active_tree) return;
    for (auto& [instance, branch] : *m_active_tree)
        if (branch.log == log) branch.log = nullptr;
}
