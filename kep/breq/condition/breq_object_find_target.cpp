/*
 * Flattens the trees of boxes into a list of texts to search, and brings the box behind a hit into
 * view. breq_make_find_targets walks the trees with its own stack and pairs a box with the kinds
 * of text it has. A target reads the text when get_text is called, through a bare pointer, so the
 * box has to outlive it.
 */
#include "condition/breq_object_find_target.h"

#include "condition/breq_object.h"
#include "condition/breq_object_array.h"
#include "condition/breq_object_view.h"

#include <algorithm>

BREQ_OBJECT_FIND_TARGET::BREQ_OBJECT_FIND_TARGET(BREQ_OBJECT* object, YAV_FIND_IN type)
    : m_object(object) {
    set_type(type);
}

// The result points into m_text, so the next call on the same target replaces it.
const char* BREQ_OBJECT_FIND_TARGET::get_text() {
    const int type = get_type();
    // get_description returns a new string, which this reference keeps alive until the method
    // ends.
    const QString& text = type == YAV_FIND_BUS_NAMES        ? m_object->get_bus_name()
                          : type == YAV_FIND_OBJECT_ALIASES ? m_object->get_alias()
                          : type == YAV_FIND_OBJECT_TYPES   ? m_object->get_description()
                                                            : m_object->get_name();
    m_text = text.toStdString();
    return m_text.c_str();
}

void BREQ_OBJECT_FIND_TARGET::reveal() {
    if (BREQ_OBJECT_VIEW* view = m_object->get_array()->get_view()) view->reveal_object(m_object);
}

std::vector<std::unique_ptr<BREQ_OBJECT_FIND_TARGET>>
breq_make_find_targets(const BREQ_OBJECT_ARRAY& objects) {
    std::vector<std::unique_ptr<BREQ_OBJECT_FIND_TARGET>> targets;
    const auto add = [&](BREQ_OBJECT* object, YAV_FIND_IN type) {
        targets.push_back(std::make_unique<BREQ_OBJECT_FIND_TARGET>(object, type));
    };
    // What is to be visited; the next one stands last.
    std::vector<BREQ_OBJECT*> waiting;
    const auto push = [&](std::vector<BREQ_OBJECT*> group) {
        std::ranges::stable_sort(group, {}, &BREQ_OBJECT::get_vertical_center);
        // Added in reverse, so that the uppermost is taken first: centers 10, 40, 60 go in as 60,
        // 40, 10.
        waiting.insert(waiting.end(), group.rbegin(), group.rend());
    };
    push(objects.get_top_level());
    while (!waiting.empty()) {
        BREQ_OBJECT* object = waiting.back();
        waiting.pop_back();
        // A bus without a bus name falls through to the last branch and is listed by its name, if
        // it has one.
        if (object->get_type() == BREQ_OTYPE_NODE && !object->get_name().isEmpty())
            add(object, YAV_FIND_NODE_NAMES);
        else if (object->get_type() == BREQ_OTYPE_BUS && !object->get_bus_name().isEmpty())
            add(object, YAV_FIND_BUS_NAMES);
        else if (!object->get_name().isEmpty())
            add(object, YAV_FIND_OTHER_NAMES);
        if (!object->get_alias().isEmpty()) add(object, YAV_FIND_OBJECT_ALIASES);
        add(object, YAV_FIND_OBJECT_TYPES);
        push(object->get_children());
    }
    return targets;
}
