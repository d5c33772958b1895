#include "mvr_xml_lock.h"

THR_MUTEX_OBJ& mvr_xml_dom_mutex() {
    static THR_MUTEX_OBJ* mutex = new THR_MUTEX_OBJ; // never destroyed: workers may outlive static objects
    return *mutex;
}
