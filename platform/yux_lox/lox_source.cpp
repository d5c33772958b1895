#include <lox_action_pt_instance.h>
#include <lox_source.h>
#include <zyl_fio.h>
#include <zyl_gen.h>
#include <zyl_msg.h>

static constexpr int HDL_VERSION = 1;

bool LOX_SOURCE_FILE::get_argument_value(int argument, const char** text) const {
    if (argument != HDL_VERSION || m_hdl_version.empty()) return false;
    *text = m_hdl_version.c_str();
    return true;
}

LOX_SOURCE_FILE::TYPE LOX_SOURCE_FILE::path_to_file_type(const FIO_PATH& path) {
    static constexpr struct {
        const char* extension;
        TYPE type;
    } types[] = {
        {"vec", 2},     {"txt", 3},   {"vhd", 5},  {"vhdl", 5},  {"gdf", 6},   {"zhdl", 7}, {"v", 8},
        {"verilog", 8}, {"sv", 9},    {"edf", 10}, {"edif", 10}, {"hex", 11},  {"mif", 12}, {"tbl", 15},
        {"htm", 16},    {"html", 16}, {"kpf", 17}, {"ksf", 18},  {"wdk", 23},  {"sym", 25}, {"bdf", 26},
        {"bsf", 27},    {"xnr", 28},  {"c", 29},   {"inc", 31},  {"murv", 32}, {"mdl", 33}, {"asm", 34},
        {"s", 34},      {"a", 35},    {"o", 36},   {"sdc", 37},
    };
    for (const auto& row : types)
        if (gen_stricmp(row.extension, path.extension().c_str()) == 0) return row.type;
    return 0;
}

LOX_DESIGN_UNIT::LOX_DESIGN_UNIT() = default;
LOX_DESIGN_UNIT::~LOX_DESIGN_UNIT() = default;

void LOX_FILE_DEPENDENCIES::get_direct_dependents(const LOX_INSTANCE_NAME* name,
                                                  LOX_SOURCE_FILE_SET* files) const {
    const LOX_DESIGN_UNIT* unit =
        name->get_design()->find_entity(name->get_schema()->get_entity_name().c_str(), false);
    if (unit && unit->get_file()) files->insert(unit->get_file());
}

void LOX_FILE_DEPENDENCIES::get_secure_dependents(const LOX_INSTANCE_NAME* name,
                                                  LOX_SOURCE_FILE_SET* files) const {
    LOX_SOURCE_FILE_SET direct;
    get_direct_dependents(name, &direct);
    for (LOX_SOURCE_FILE* file : direct)
        if (file->test_flag(LOX_SOURCE_FILE::FLAG_ENCRYPTED) ||
            file->test_flag(LOX_SOURCE_FILE::FLAG_ENCRYPTED_11) ||
            file->test_flag(LOX_SOURCE_FILE::FLAG_ENCRYPTED_13))
            files->insert(file);
}
