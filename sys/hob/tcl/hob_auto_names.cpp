#include "hob_auto_names.h"

#include <string>
#include <vector>
#include <zyl_msg.h>
#include <zyl_nebl.h>

namespace {

class NAME_MAP {
public:
    explicit NAME_MAP(const HOB_NAMES& names) {
        for (int code = 0; code <= names.get_last(); ++code)
            m_names.emplace_back(names[code]);
        for (int code = 1; code <= names.get_last(); ++code)
            m_codes.insert(m_names[code].c_str(), code);
    }

    int get_code(const char* name) const {
        if (!name || !*name) return static_cast<int>(m_names.size());
        const auto* node = m_codes.find(name);
        return node ? node->value : 0;
    }
    // Null for a code without a name.
    const char* get_name(int code) const {
        return code > 0 && code < static_cast<int>(m_names.size()) ? m_names[code].c_str() : nullptr;
    }

private:
    std::vector<std::string> m_names; // by code
    NEBL_HASH<const char*, int, NEBL_C_STRING_OPS> m_codes;
};

const NAME_MAP& get_options() {
    static const NAME_MAP map(hob_auto::NAMES.options);
    return map;
}

const NAME_MAP& get_values() {
    static const NAME_MAP map(hob_auto::NAMES.values);
    return map;
}

} // namespace

HOB_AUTO_ARGUMENT_ENUM hob_auto_get_argument_enum(const char* name) {
    return get_options().get_code(name);
}

HOB_AUTO_VALUE_ENUM hob_auto_get_value_enum(const char* name) {
    return get_values().get_code(name);
}

const char* hob_auto_get_argument_name(HOB_AUTO_ARGUMENT_ENUM code) {
    const char* name = get_options().get_name(code);
    if (!name) MSG_INTERNAL_ERROR("The calling function has passed an illegal HOB_AUTO_ARGUMENT_ENUM", "HOB");
    return name;
}

const char* hob_auto_get_value_name(HOB_AUTO_VALUE_ENUM code) {
    const char* name = get_values().get_name(code);
    if (!name) MSG_INTERNAL_ERROR("The calling function has passed an illegal HOB_AUTO_VALUE_ENUM", "HOB");
    return name;
}
