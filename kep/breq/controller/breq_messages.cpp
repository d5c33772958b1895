/*
 * Tells the message library at load time which numbers the editor posts, and forwards debug text
 * to it. A table of number ranges is spread out into two parallel lists, and a file-wide object
 * fills both before handing them to the library's registrar.
 */
#include "breq_messages.h"

#include "breq_debug.h"

#include <cstdarg>
#include <vector>
#include <zyl_msg.h>

namespace {

// Makes the ids of everything that the editor posts known for as long as the library is loaded.
class REGISTRAR {
public:
    REGISTRAR()
        : m_registrar(m_ids.data(), m_types.data(), static_cast<unsigned>(m_ids.size())) {}

private:
    struct RANGE {
        unsigned first;
        unsigned last;
        MSG_POST_TYPE type;
    };
    // Both ends belong to a range, so 268002 to 268004 stands for three ids.
    static constexpr RANGE RANGES[] = {
        {268002, 268004, MSG_POST_TYPE_WARNING}, {268007, 268007, MSG_POST_TYPE_INFO},
        {268009, 268009, MSG_POST_TYPE_INFO},    {268013, 268014, MSG_POST_TYPE_INFO},
        {268028, 268058, MSG_POST_TYPE_INFO},    {268059, 268066, MSG_POST_TYPE_ERROR},
        {268083, 268102, MSG_POST_TYPE_INFO},    {268109, 268109, MSG_POST_TYPE_WARNING},
        {268115, 268116, MSG_POST_TYPE_INFO},    {268120, 268121, MSG_POST_TYPE_INFO},
        {268140, 268140, MSG_POST_TYPE_INFO},    {268143, 268143, MSG_POST_TYPE_ERROR},
    };

    static std::vector<unsigned> list_ids() {
        std::vector<unsigned> ids;
        for (const RANGE& range : RANGES)
            for (unsigned id = range.first; id <= range.last; ++id)
                ids.push_back(id);
        return ids;
    }
    static std::vector<MSG_POST_TYPE> list_types() {
        std::vector<MSG_POST_TYPE> types;
        // Adds one type for each id, eight for 268059 to 268066, so both lists keep the same
        // length and order.
        for (const RANGE& range : RANGES)
            types.insert(types.end(), range.last - range.first + 1, range.type);
        return types;
    }

    // Has to stand before m_registrar, as members are built in order of declaration.
    std::vector<unsigned> m_ids = list_ids();
    std::vector<MSG_POST_TYPE> m_types = list_types();
    MSG_ID_REGISTRAR m_registrar;
};

const REGISTRAR registrar;

} // namespace

int breq_debug_printf(const char* format, ...) {
    std::va_list arguments;
    va_start(arguments, format);
    const int result = msg_local_vdebug("BREQ", 2, format, arguments);
    va_end(arguments);
    return result;
}
