#pragma once

#include <zyl_thr.h>

// The document lock: one recursive lock for every session document, trigger log list and name map. Everything
// that changes them holds it, and so does a save while it writes. Texts are prepared before it is taken.
THR_MUTEX_OBJ& mvr_xml_dom_mutex();

// Locks and returns the value unchanged, so that it can stand in an initializer.
template <class T = int> T mvr_xml_dom_lock(T value = {}) {
    mvr_xml_dom_mutex().lock();
    return value;
}

template <class T = int> void mvr_xml_dom_unlock(T = {}) {
    mvr_xml_dom_mutex().unlock();
}

// Holds the document lock for a scope.
class MVR_XML_DOM_GUARD {
public:
    MVR_XML_DOM_GUARD() { mvr_xml_dom_mutex().lock(); }
    ~MVR_XML_DOM_GUARD() { mvr_xml_dom_mutex().unlock(); }
    MVR_XML_DOM_GUARD(const MVR_XML_DOM_GUARD&) = delete;
    MVR_XML_DOM_GUARD& operator=(const MVR_XML_DOM_GUARD&) = delete;
};
