/*
 * Tells what a source file is and which files an instance's entity stands in. A file's type comes
 * from its extension through a table. An instance's file comes from its entity's name, which the
 * design resolves to a unit that knows its file, and the encrypted files are filtered from that
 * same result.
 */
#include <lox_action_pt_instance.h>
#include <lox_source.h>
#include <zyl_fio.h>
#include <zyl_gen.h>
#include <zyl_msg.h>

static constexpr int HDL_VERSION = 1;

bool LOX_SOURCE_FILE::get_argument_value(int argument, const char** text) const {
    // On false, *text stays as it was; otherwise it points into this file's own string and lasts
    // no longer than that.
    if (argument != HDL_VERSION || m_hdl_version.empty()) return false;
    *text = m_hdl_version.c_str();
    return true;
}

LOX_SOURCE_FILE::TYPE LOX_SOURCE_FILE::path_to_file_type(const FIO_PATH& path) {
    static constexpr struct {
        const char* extension;
        TYPE type;
    } types[] = {
        {"vec", TYPE_VECTOR},
        {"txt", TYPE_TEXT},
        {"vhd", TYPE_VHDL},
        {"vhdl", TYPE_VHDL},
        {"gdf", TYPE_GDF},
        {"zhdl", TYPE_ZHDL},
        {"v", TYPE_VERILOG},
        {"verilog", TYPE_VERILOG},
        {"sv", TYPE_SYSTEMVERILOG},
        {"edf", TYPE_EDIF},
        {"edif", TYPE_EDIF},
        {"hex", TYPE_HEX},
        {"mif", TYPE_MIF},
        {"tbl", TYPE_TABLE},
        {"htm", TYPE_HTML},
        {"html", TYPE_HTML},
        {"kpf", TYPE_PROJECT},
        {"ksf", TYPE_PROJECT_ZEB},
        {"wdk", TYPE_EMBEDDED_LOGIC_ANALYZER},
        {"sym", TYPE_SYM},
        {"bdf", TYPE_BDF},
        {"bsf", TYPE_BSF},
        {"xnr", TYPE_XNR},
        {"c", TYPE_C},
        {"inc", TYPE_INCLUDE},
        {"murv", TYPE_MURV},
        {"mdl", TYPE_MDL},
        {"asm", TYPE_ASM},
        {"s", TYPE_ASM},
        {"a", TYPE_SOFTWARE_LIBRARY},
        {"o", TYPE_OBJECT},
        {"sdc", TYPE_SDC},
    };
    // Extensions can share a type, as vhd and vhdl do; one without a row ends in TYPE_NONE.
    for (const auto& row : types)
        if (gen_stricmp(row.extension, path.extension().c_str()) == 0) return row.type;
    return TYPE_NONE;
}

// Defined here because deleting the location needs its complete type, which the header only
// declares.
LOX_DESIGN_UNIT::LOX_DESIGN_UNIT() = default;
LOX_DESIGN_UNIT::~LOX_DESIGN_UNIT() = default;

void LOX_FILE_DEPENDENCIES::get_direct_dependents(const LOX_INSTANCE_NAME* name,
                                                  LOX_SOURCE_FILE_SET* files) const {
    // get_schema climbs to the enclosing instance, so a register yields the file of the entity
    // around it.
    const LOX_DESIGN_UNIT* unit =
        name->get_design()->find_entity(name->get_schema()->get_entity_name().c_str(), false);
    if (unit && unit->get_file()) files->insert(unit->get_file());
}

void LOX_FILE_DEPENDENCIES::get_secure_dependents(const LOX_INSTANCE_NAME* name,
                                                  LOX_SOURCE_FILE_SET* files) const {
    // A separate set keeps files that the caller already collected out of the filter.
    LOX_SOURCE_FILE_SET direct;
    get_direct_dependents(name, &direct);
    for (LOX_SOURCE_FILE* file : direct)
        if (file->is_encrypted()) files->insert(file);
}
