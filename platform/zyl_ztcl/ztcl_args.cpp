#include <ztcl_args.h>

ZTCL_ARGS::~ZTCL_ARGS() {
    for (VALUES* values : {&m_named, &m_positional})
        for (auto& [option, value] : *values)
            if (value.object) Tcl_DecrRefCount(value.object);
}

const ZTCL_ARGS::VALUE* ZTCL_ARGS::find(const VALUES& values, unsigned option) {
    const auto value = values.find(option);
    return value != values.end() ? &value->second : nullptr;
}

const ZTCL_ARGS::VALUE* ZTCL_ARGS::find_positional(int option) const {
    if (option != 0) return find(m_positional, option);
    return m_positional.empty() ? nullptr : &m_positional.begin()->second;
}

bool ZTCL_ARGS::get_no_arg_option(int option) const {
    return find(m_named, option) != nullptr;
}

bool ZTCL_ARGS::is_option_specified_by_user(int option) const {
    return find(m_named, option) || find(m_positional, option);
}

bool ZTCL_ARGS::option_exists(int option) const {
    if (!m_definition || !m_definition->options) return false;
    for (const ZTCL_OPTION_DEFINITION* definition = m_definition->options; definition->option != 0;
         ++definition)
        if (definition->option == static_cast<unsigned>(option)) return true;
    return false;
}

const char* ZTCL_ARGS::get_one_arg_option(int option) const {
    const VALUE* value = find(m_named, option);
    return value ? value->text.c_str() : "";
}

const char* ZTCL_ARGS::get_one_arg_pos_option(int option) const {
    const VALUE* value = find_positional(option);
    return value ? value->text.c_str() : "";
}

int ZTCL_ARGS::get_enum_arg_option(int option) const {
    const VALUE* value = find(m_named, option);
    return value ? value->value_code : 0;
}

int ZTCL_ARGS::get_enum_arg_pos_option(int option) const {
    const VALUE* value = find_positional(option);
    return value ? value->value_code : 0;
}

template <class NUMBER, class VALUE> static NUMBER read_number(const VALUE* value, bool* ok) {
    if (ok) *ok = value != nullptr;
    return value ? static_cast<NUMBER>(value->number) : 0;
}

int ZTCL_ARGS::get_int_arg_option(int option, bool* ok) const {
    return read_number<int>(find(m_named, option), ok);
}

int ZTCL_ARGS::get_int_arg_pos_option(int option, bool* ok) const {
    return read_number<int>(find_positional(option), ok);
}

unsigned ZTCL_ARGS::get_uint_arg_option(int option, bool* ok) const {
    return read_number<unsigned>(find(m_named, option), ok);
}

std::vector<std::string> ZTCL_ARGS::get_mult_arg_option(int option) const {
    const VALUE* value = find(m_named, option);
    if (!value) value = find(m_positional, option);
    return value ? value->list : std::vector<std::string>();
}

Tcl_Obj* ZTCL_ARGS::get_tcl_obj_one_arg_option(int option) const {
    const VALUE* value = find(m_named, option);
    return value ? value->object : nullptr;
}

Tcl_Obj* ZTCL_ARGS::get_tcl_obj_one_arg_pos_option(int option) const {
    const VALUE* value = find_positional(option);
    return value ? value->object : nullptr;
}
