/*
 * Counts holders along a chain of parents: holding an object also holds its ancestors. A retired
 * object is deleted at once when nobody holds it, otherwise when its count drops to zero. The
 * counts change under the DOM guard.
 */
#include "mvr_data_held.h"

#include "mvr_xml_lock.h"

MVR_DATA_HELD::MVR_DATA_HELD(MVR_DATA_HELD* parent)
    : m_held_parent(parent) {}

MVR_DATA_HELD::~MVR_DATA_HELD() = default;

void MVR_DATA_HELD::hold() {
    MVR_XML_DOM_GUARD guard;
    for (MVR_DATA_HELD* object = this; object; object = object->m_held_parent)
        ++object->m_holds;
}

void MVR_DATA_HELD::release() {
    MVR_XML_DOM_GUARD guard;
    for (MVR_DATA_HELD* object = this; object;) {
        // Read before the delete below, which would take the link with it.
        MVR_DATA_HELD* parent = object->m_held_parent;
        if (--object->m_holds == 0) {
            if (object->m_retired)
                delete object;
            else
                object->all_holders_left();
        }
        object = parent;
    }
}

void MVR_DATA_HELD::set_held_parent(MVR_DATA_HELD* parent) {
    MVR_XML_DOM_GUARD guard;
    if (parent == m_held_parent) return;
    // The new chain gains before the old one loses, so an ancestor in both never touches zero in
    // between: with 2 holds it goes from 2 to 4 and back.
    for (MVR_DATA_HELD* object = parent; object; object = object->m_held_parent)
        object->m_holds += m_holds;
    for (MVR_DATA_HELD* object = m_held_parent; object;) {
        MVR_DATA_HELD* above = object->m_held_parent;
        object->m_holds -= m_holds;
        if (object->m_holds == 0 && object->m_retired) delete object;
        object = above;
    }
    m_held_parent = parent;
}

bool MVR_DATA_HELD::is_retired() const {
    MVR_XML_DOM_GUARD guard;
    return m_retired;
}

// True as soon as the object or any ancestor is retired.
bool MVR_DATA_HELD::is_gone() const {
    MVR_XML_DOM_GUARD guard;
    const MVR_DATA_HELD* object = this;
    while (object && !object->m_retired)
        object = object->m_held_parent;
    return object != nullptr;
}

// The object may be deleted on return, so callers must not use it afterwards unless they hold it.
void MVR_DATA_HELD::retire(MVR_DATA_HELD* object) {
    if (!object) return;
    MVR_XML_DOM_GUARD guard;
    object->m_retired = true;
    if (object->m_holds == 0) delete object;
}
