#include "mivq_safe_connect.h"

#include <string>
#include <zyl_msg.h>

bool mivq_safe_connect(const QObject* sender, const char* signal, const QObject* receiver, const char* slot,
                       Qt::ConnectionType type) {
    if (sender && signal && receiver && slot && QObject::connect(sender, signal, receiver, slot, type))
        return true;
    // The first character of a signature only says whether it is a signal or a slot.
    const auto describe = [](const QObject* object, const char* signature) {
        return std::string(object ? object->metaObject()->className() : "null") +
               "::" + (signature && *signature ? signature + 1 : "null");
    };
    const std::string text = "Cannot connect " + describe(sender, signal) + " to " + describe(receiver, slot);
    msg_internal_error(text.c_str(), "MIVQ", __FILE__, __LINE__);
}
