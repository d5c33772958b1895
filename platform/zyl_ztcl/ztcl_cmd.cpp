#include <ztcl_args.h>

static std::string get_value_hint(const ZTCL_CMD_DEFINITION& definition,
                                  const ZTCL_OPTION_DEFINITION& option) {
    if (option.allowed) {
        std::string names;
        for (const unsigned* value = option.allowed; *value != 0; ++value)
            names +=
                (names.empty() ? "" : "|") + std::string(definition.value_name(static_cast<int>(*value)));
        return names;
    }
    switch (option.kind) {
    case ZTCL_OPTION_INT:
    case ZTCL_OPTION_UNSIGNED:
        return "<number>";
    case ZTCL_OPTION_LIST:
        return "<list>";
    default:
        return "<value>";
    }
}

std::string ZTCL_CMD::get_help_text() const {
    std::string text = std::string("Usage: ") + m_definition->name + " [-h | -help | -long_help]";
    for (const ZTCL_OPTION_DEFINITION* option = m_definition->options; option && option->option != 0;
         ++option) {
        std::string item = m_definition->option_name(static_cast<int>(option->option));
        if (option->positional)
            item = "<" + item + ">";
        else
            item = "-" + item;
        if (!option->positional && option->kind != ZTCL_OPTION_SWITCH)
            item += " " + get_value_hint(*m_definition, *option);
        text += option->optional ? " [" + item + "]" : " " + item;
    }
    return text;
}
