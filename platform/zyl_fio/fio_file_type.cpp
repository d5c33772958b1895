/*
 * Answers what kind of document a path, an extension or a class belongs to, and which name,
 * editor, dialog filter and extensions that kind has. The answers come from the constant TABLE:
 * find_row() gets the row of a file type, while for_each_extension() walks the extensions for
 * questions that start from one. A path is first turned into an extension type, and that into a
 * file type. Nothing here changes at run time, so the calls need no order and no lock. What the
 * table doesn't know gives NONE, an empty string or the null class.
 */
#include "fio_file_type.h"
#include <array>
#include <cstring>
#include <strings.h>

namespace {

// The defaults describe an unused slot. A table row with fewer than three extensions leaves such
// slots at its end, and loops over them have to skip the type NONE.
struct EXTENSION_ROW {
    FIO_EXTENSION_TYPE type = FIO_EXTENSION_TYPE_NONE;
    const char* text = "";
    unsigned flags = 0;
};

// The texts are literals, so a row owns nothing and the whole table can be constant data.
struct FILE_TYPE_ROW {
    FIO_FILE_TYPE type;
    const char* name;
    // Null in several rows, so the null class doesn't identify a type.
    GUID clsid;
    FIO_EDITOR_TYPE editor;
    // Bits of FIO_FILE_TYPE_FLAG. A type with 0 is in no dialog group, and get_file_type_list()
    // gives it only for FIO_FILE_TYPE_FLAG_ALL.
    int flags;
    // Used slots come first. A row with a fourth extension doesn't compile until the array is made
    // larger.
    std::array<EXTENSION_ROW, 3> extensions;
};

constexpr int SOURCE = FIO_FILE_TYPE_FLAG_SOURCE;
// Holds the source bit too, so a design file is offered under "Source Files" as well as under
// "Design Files".
constexpr int DESIGN = FIO_FILE_TYPE_FLAG_SOURCE | FIO_FILE_TYPE_FLAG_DESIGN;

// Stands at the first extension of each row. fio_get_default_extension_type() goes by that
// position and not by this bit, so the two have to be kept in step.
constexpr unsigned DEFAULT = FIO_EXTENSION_TYPE_FLAG_DEFAULT;
constexpr unsigned ARCHIVED = FIO_EXTENSION_TYPE_FLAG_ARCHIVED;
constexpr unsigned CORE = FIO_EXTENSION_TYPE_FLAG_CORE_VARIATION;

// Class of documents that have no tool of their own. Saved workspaces hold the value.
constexpr GUID plain_clsid(FIO_FILE_TYPE type) {
    // Added to the type's number: SETTINGS (3) gives 1003 and the plain text type 201 gives 1201.
    // Changing this or the number of a type changes its class, and saved workspaces would no
    // longer find it.
    constexpr std::uint32_t FIRST = 1000;
    return fio_document_clsid(FIRST + type);
}

// A kind of text that the suite only edits. Its one extension has the same number.
constexpr FILE_TYPE_ROW plain_text(int number, const char* name, const char* extension) {
    // Most of these numbers have no enumerator. The cast is still valid because the enum has a
    // fixed underlying type.
    const auto type = static_cast<FIO_FILE_TYPE>(number);
    // With no type flags the kind stays out of the group filters, and its extension isn't marked
    // as archived. Numbers from 201 up don't meet the named extension types, which end at 192.
    return {type,
            name,
            plain_clsid(type),
            FIO_EDITOR_TYPE_TEXT,
            0,
            {{{static_cast<FIO_EXTENSION_TYPE>(number), extension, DEFAULT}}}};
}

// The first extension of a type is its default one. Constant data: other libraries read it while they load.
constexpr FILE_TYPE_ROW TABLE[] = {
    {FIO_FILE_TYPE_PROJECT,
     "Kettric II Project File",
     MIV_CLSID_PJM_PROJECT,
     FIO_EDITOR_TYPE_SETTINGS,
     0,
     {{{FIO_EXTENSION_TYPE_KPF, ".kpf", DEFAULT | ARCHIVED}}}},
    {FIO_FILE_TYPE_SETTINGS,
     "Kettric II Settings File",
     plain_clsid(FIO_FILE_TYPE_SETTINGS),
     FIO_EDITOR_TYPE_SETTINGS,
     FIO_FILE_TYPE_FLAG_SETTINGS,
     {{{FIO_EXTENSION_TYPE_KSF, ".ksf", DEFAULT | ARCHIVED}}}},
    {FIO_FILE_TYPE_ARCHIVE,
     "Kettric II Archive File",
     FIO_CLSID_NULL,
     FIO_EDITOR_TYPE_NONE,
     0,
     {{{FIO_EXTENSION_TYPE_KAR, ".kar", DEFAULT}}}},
    {FIO_FILE_TYPE_BLOCK_DIAGRAM,
     "Block Diagram File",
     MIV_CLSID_GED_BDF_DOC,
     FIO_EDITOR_TYPE_GRAPHIC,
     DESIGN,
     {{{FIO_EXTENSION_TYPE_BDF, ".bdf", DEFAULT | ARCHIVED}}}},
    {FIO_FILE_TYPE_GRAPHIC_DESIGN,
     "Graphic Design File",
     MIV_CLSID_GED_GDF_DOC,
     FIO_EDITOR_TYPE_GRAPHIC,
     DESIGN,
     {{{FIO_EXTENSION_TYPE_GDF, ".gdf", DEFAULT | ARCHIVED}}}},
    {FIO_FILE_TYPE_EDIF,
     "EDIF File",
     MIV_CLSID_TED_EDF_DOC,
     FIO_EDITOR_TYPE_TEXT,
     DESIGN,
     {{{FIO_EXTENSION_TYPE_EDF, ".edf", DEFAULT | ARCHIVED}, {FIO_EXTENSION_TYPE_EDIF, ".edif", ARCHIVED}}}},
    {FIO_FILE_TYPE_STATE_MACHINE,
     "State Machine File",
     plain_clsid(FIO_FILE_TYPE_STATE_MACHINE),
     FIO_EDITOR_TYPE_GRAPHIC,
     DESIGN,
     {{{FIO_EXTENSION_TYPE_SMF, ".smf", DEFAULT | ARCHIVED}}}},
    {FIO_FILE_TYPE_TEXT_DESIGN,
     "Text Design File",
     MIV_CLSID_TED_TDF_DOC,
     FIO_EDITOR_TYPE_TEXT,
     DESIGN,
     {{{FIO_EXTENSION_TYPE_TDF, ".tdf", DEFAULT | ARCHIVED | CORE}}}},
    {FIO_FILE_TYPE_VERILOG,
     "Verilog HDL File",
     MIV_CLSID_TED_VERILOG_DOC,
     FIO_EDITOR_TYPE_TEXT,
     DESIGN,
     {{{FIO_EXTENSION_TYPE_V, ".v", DEFAULT | ARCHIVED | CORE},
       {FIO_EXTENSION_TYPE_VERILOG, ".verilog", ARCHIVED}}}},
    {FIO_FILE_TYPE_SYSTEM_VERILOG,
     "SystemVerilog HDL File",
     plain_clsid(FIO_FILE_TYPE_SYSTEM_VERILOG),
     FIO_EDITOR_TYPE_TEXT,
     DESIGN,
     {{{FIO_EXTENSION_TYPE_SV, ".sv", DEFAULT | ARCHIVED}}}},
    {FIO_FILE_TYPE_VHDL,
     "VHDL File",
     MIV_CLSID_TED_VHD_DOC,
     FIO_EDITOR_TYPE_TEXT,
     DESIGN,
     {{{FIO_EXTENSION_TYPE_VHD, ".vhd", DEFAULT | ARCHIVED | CORE},
       {FIO_EXTENSION_TYPE_VHDL, ".vhdl", ARCHIVED}}}},
    {FIO_FILE_TYPE_NETLIST,
     "Netlist File",
     plain_clsid(FIO_FILE_TYPE_NETLIST),
     FIO_EDITOR_TYPE_TEXT,
     DESIGN,
     {{{FIO_EXTENSION_TYPE_NETLIST, ".ntl", DEFAULT | ARCHIVED}}}},
    {FIO_FILE_TYPE_BLOCK_SYMBOL,
     "Block Symbol File",
     MIV_CLSID_GED_BSF_DOC,
     FIO_EDITOR_TYPE_GRAPHIC,
     SOURCE,
     {{{FIO_EXTENSION_TYPE_BSF, ".bsf", DEFAULT | ARCHIVED}}}},
    {FIO_FILE_TYPE_GRAPHIC_SYMBOL,
     "Graphic Symbol File",
     MIV_CLSID_GED_SYM_DOC,
     FIO_EDITOR_TYPE_GRAPHIC,
     SOURCE,
     {{{FIO_EXTENSION_TYPE_SYM, ".sym", DEFAULT | ARCHIVED}}}},
    {FIO_FILE_TYPE_TEXT,
     "Text File",
     MIV_CLSID_TED_DEFAULT_DOC,
     FIO_EDITOR_TYPE_TEXT,
     SOURCE,
     {{{FIO_EXTENSION_TYPE_TXT, ".txt", DEFAULT | ARCHIVED}}}},
    {FIO_FILE_TYPE_TCL,
     "Tcl Script File",
     plain_clsid(FIO_FILE_TYPE_TCL),
     FIO_EDITOR_TYPE_TEXT,
     SOURCE | FIO_FILE_TYPE_FLAG_SCRIPT,
     {{{FIO_EXTENSION_TYPE_TCL, ".tcl", DEFAULT | ARCHIVED}}}},
    {FIO_FILE_TYPE_TIMING_CONSTRAINTS,
     "Timing Constraints File",
     plain_clsid(FIO_FILE_TYPE_TIMING_CONSTRAINTS),
     FIO_EDITOR_TYPE_TEXT,
     SOURCE | FIO_FILE_TYPE_FLAG_CONSTRAINTS,
     {{{FIO_EXTENSION_TYPE_SDC, ".sdc", DEFAULT | ARCHIVED}}}},
    {FIO_FILE_TYPE_MEMORY,
     "Memory Initialization File",
     plain_clsid(FIO_FILE_TYPE_MEMORY),
     FIO_EDITOR_TYPE_MEMORY,
     SOURCE,
     {{{FIO_EXTENSION_TYPE_MIF, ".mif", DEFAULT | ARCHIVED}}}},
    {FIO_FILE_TYPE_HEX_MEMORY,
     "Hexadecimal Memory File",
     plain_clsid(FIO_FILE_TYPE_HEX_MEMORY),
     FIO_EDITOR_TYPE_MEMORY,
     SOURCE,
     {{{FIO_EXTENSION_TYPE_HEX, ".hex", DEFAULT | ARCHIVED}}}},
    {FIO_FILE_TYPE_DSP_MODEL,
     "DSP Model File",
     FIO_CLSID_NULL,
     FIO_EDITOR_TYPE_NONE,
     FIO_FILE_TYPE_FLAG_MODEL,
     {{{FIO_EXTENSION_TYPE_MDL, ".mdl", DEFAULT | ARCHIVED}}}},
    {FIO_FILE_TYPE_ANALYZER,
     "Wendrak II File",
     MIV_CLSID_BRE_DEFAULT_DOC,
     FIO_EDITOR_TYPE_ANALYZER,
     FIO_FILE_TYPE_FLAG_ANALYZER,
     {{{FIO_EXTENSION_TYPE_WDK, ".wdk", DEFAULT | ARCHIVED}}}},
    {FIO_FILE_TYPE_WAVEFORM,
     "Waveform File",
     plain_clsid(FIO_FILE_TYPE_WAVEFORM),
     FIO_EDITOR_TYPE_NONE,
     FIO_FILE_TYPE_FLAG_SIMULATION,
     {{{FIO_EXTENSION_TYPE_WAVEFORM, ".wvf", DEFAULT | ARCHIVED},
       {FIO_EXTENSION_TYPE_OLD_WAVEFORM, ".wvo", ARCHIVED}}}},
    {FIO_FILE_TYPE_SIMULATOR_SCRIPT,
     "Simulator Script File",
     plain_clsid(FIO_FILE_TYPE_SIMULATOR_SCRIPT),
     FIO_EDITOR_TYPE_TEXT,
     FIO_FILE_TYPE_FLAG_SIMULATION,
     {{{FIO_EXTENSION_TYPE_SIMULATOR_SCRIPT, ".do", DEFAULT}}}},
    {FIO_FILE_TYPE_DEVICE_CHAIN,
     "Device Chain File",
     MIV_CLSID_JIVW_CDF_DOC,
     FIO_EDITOR_TYPE_PROGRAMMING,
     FIO_FILE_TYPE_FLAG_DEVICE_CHAIN,
     {{{FIO_EXTENSION_TYPE_DEVICE_CHAIN, ".cdf", DEFAULT | ARCHIVED}}}},
    {FIO_FILE_TYPE_PROGRAMMING,
     "Programming File",
     plain_clsid(FIO_FILE_TYPE_PROGRAMMING),
     FIO_EDITOR_TYPE_PROGRAMMING,
     0,
     {{{FIO_EXTENSION_TYPE_SOF, ".sof", DEFAULT}, {FIO_EXTENSION_TYPE_POF, ".pof", 0}}}},
    {FIO_FILE_TYPE_REPORT,
     "Report File",
     plain_clsid(FIO_FILE_TYPE_REPORT),
     FIO_EDITOR_TYPE_TEXT,
     FIO_FILE_TYPE_FLAG_REPORT,
     {{{FIO_EXTENSION_TYPE_RPT, ".rpt", DEFAULT},
       {FIO_EXTENSION_TYPE_PIN, ".pin", 0},
       {FIO_EXTENSION_TYPE_KARLOG, ".karlog", 0}}}},
    {FIO_FILE_TYPE_MESSAGES,
     "Message File",
     plain_clsid(FIO_FILE_TYPE_MESSAGES),
     FIO_EDITOR_TYPE_TEXT,
     FIO_FILE_TYPE_FLAG_MESSAGES,
     {{{FIO_EXTENSION_TYPE_PREVIOUS_MESSAGES, ".msg", DEFAULT}}}},
    {FIO_FILE_TYPE_LINK,
     "Web Page",
     FIO_CLSID_NULL,
     FIO_EDITOR_TYPE_NONE,
     0,
     {{{FIO_EXTENSION_TYPE_HTM, ".htm", DEFAULT}, {FIO_EXTENSION_TYPE_HTML, ".html", 0}}}},
    plain_text(201, "C Source File", ".c"),
    plain_text(202, "C Header File", ".h"),
    plain_text(203, "C++ Source File", ".cpp"),
    plain_text(204, "C++ Header File", ".hpp"),
    plain_text(205, "Assembly Source File", ".s"),
    plain_text(206, "Linker Script File", ".ld"),
    plain_text(207, "Make File", ".mk"),
    plain_text(208, "Verilog Include File", ".vh"),
    plain_text(209, "SystemVerilog Include File", ".svh"),
    plain_text(210, "Verilog Netlist File", ".vnet"),
    plain_text(211, "VHDL Netlist File", ".vhnet"),
    plain_text(212, "Verilog Test Bench File", ".vtb"),
    plain_text(213, "VHDL Test Bench File", ".vhtb"),
    plain_text(214, "Delay File", ".dly"),
    plain_text(215, "Standard Delay Format File", ".sdf"),
    plain_text(216, "Boundary-Scan Description File", ".bsd"),
    plain_text(217, "Serial Vector File", ".svf"),
    plain_text(218, "Programming Script File", ".jam"),
    plain_text(219, "Buffer Model File", ".ibs"),
    plain_text(220, "Circuit Simulation File", ".sp"),
    plain_text(221, "Logic Equation File", ".eqn"),
    plain_text(222, "Logic Table File", ".pla"),
    plain_text(223, "Interchange Netlist File", ".blif"),
    plain_text(224, "Cell Library File", ".lib"),
    plain_text(225, "Physical Library File", ".lef"),
    plain_text(226, "Memory Contents File", ".mem"),
    plain_text(227, "Data File", ".dat"),
    plain_text(228, "Table File", ".tbl"),
    plain_text(229, "Comma-Separated File", ".csv"),
    plain_text(230, "Tab-Separated File", ".tsv"),
    plain_text(231, "Value Change Dump File", ".vcd"),
    plain_text(232, "Vector File", ".vec"),
    plain_text(233, "Log File", ".log"),
    plain_text(234, "Listing File", ".lst"),
    plain_text(235, "Summary File", ".summary"),
    plain_text(236, "List of Files", ".lis"),
    plain_text(237, "XML File", ".xml"),
    plain_text(238, "JSON File", ".json"),
    plain_text(239, "YAML File", ".yaml"),
    plain_text(240, "Markdown File", ".md"),
    plain_text(241, "Structured Text File", ".rst"),
    plain_text(242, "Configuration File", ".cfg"),
    plain_text(243, "Ini File", ".ini"),
    plain_text(244, "Properties File", ".properties"),
    plain_text(245, "Style Sheet File", ".css"),
    plain_text(246, "JavaScript File", ".js"),
    plain_text(247, "Python Script File", ".py"),
    plain_text(248, "Perl Script File", ".pl"),
    plain_text(249, "Shell Script File", ".sh"),
    plain_text(250, "Batch File", ".bat"),
    plain_text(251, "Difference File", ".diff"),
    plain_text(252, "Patch File", ".patch"),
    plain_text(253, "Help Source File", ".hlp"),
};

struct FLAG_TITLE {
    int flag;
    const char* title;
};
// One entry for each single bit. A combination of bits has no title, and
// fio_get_file_type_trait_string() answers it with an empty string.
constexpr FLAG_TITLE FLAG_TITLES[] = {
    {FIO_FILE_TYPE_FLAG_SOURCE, "Source Files"},
    {FIO_FILE_TYPE_FLAG_DESIGN, "Design Files"},
    {FIO_FILE_TYPE_FLAG_REPORT, "Report Files"},
    {FIO_FILE_TYPE_FLAG_MESSAGES, "Message Files"},
    {FIO_FILE_TYPE_FLAG_SCRIPT, "Script Files"},
    {FIO_FILE_TYPE_FLAG_ANALYZER, "Wendrak II Files"},
    {FIO_FILE_TYPE_FLAG_SIMULATION, "Simulation Files"},
    {FIO_FILE_TYPE_FLAG_CONSTRAINTS, "Constraint Files"},
    {FIO_FILE_TYPE_FLAG_SETTINGS, "Settings Files"},
    {FIO_FILE_TYPE_FLAG_DEVICE_CHAIN, "Device Chain Files"},
    {FIO_FILE_TYPE_FLAG_MODEL, "DSP Model Files"},
};

// The row lives as long as the program. Null for a number without a row, which includes NONE and
// FIO_FILE_TYPE_NOT_RECENT, so callers have to test it.
const FILE_TYPE_ROW* find_row(FIO_FILE_TYPE type) {
    for (const FILE_TYPE_ROW& row : TABLE)
        if (row.type == type) return &row;
    return nullptr;
}

// Calls `visit(row, extension)` for every extension of the table, in its order.
template <class VISIT> void for_each_extension(VISIT visit) {
    // The walk can't be stopped by `visit`, so a caller that stores a match ends up with the last
    // one. That is also the first, as long as an extension type stands in only one row.
    for (const FILE_TYPE_ROW& row : TABLE)
        for (const EXTENSION_ROW& extension : row.extensions)
            if (extension.type != FIO_EXTENSION_TYPE_NONE) visit(row, extension);
}

bool ends_with_ignoring_case(const std::string& text, const char* end) {
    const std::size_t length = std::strlen(end);
    // The size is tested first because the subtraction would wrap around for a text shorter than
    // the extension, such as "a.v" against ".vhdl".
    return text.size() >= length && strcasecmp(text.c_str() + text.size() - length, end) == 0;
}

bool is_web_address(const std::string& name) {
    return name.starts_with("http://") || name.starts_with("https://");
}

// Adds to patterns that may already be there, so one string can collect several rows. It must
// start out empty and not with a title, as its being empty decides about the space: the VHDL row
// gives "*.vhd *.vhdl".
void append_patterns(const FILE_TYPE_ROW& row, std::string* patterns) {
    for (const EXTENSION_ROW& extension : row.extensions) {
        // An unused slot would otherwise add a bare "*", and the filter would show every file.
        if (extension.type == FIO_EXTENSION_TYPE_NONE) continue;
        *patterns += patterns->empty() ? "*" : " *";
        *patterns += extension.text;
    }
}

} // namespace

// Each extension in the table has its only dot in front, so at most one of them fits a path:
// "top.VHDL" fits ".vhdl" but not ".vhd". The rule of the longest decides once an extension with
// two dots is added, which may end in another one.
FIO_EXTENSION_TYPE fio_get_extension_type(const std::string& path) {
    // Starts as an unused slot with an empty text. Any real extension is longer, and if none fits,
    // its type NONE is the answer.
    EXTENSION_ROW longest;
    for_each_extension([&](const FILE_TYPE_ROW&, const EXTENSION_ROW& extension) {
        const bool is_longer = std::strlen(extension.text) > std::strlen(longest.text);
        if (is_longer && ends_with_ignoring_case(path, extension.text)) longest = extension;
    });
    return longest.type;
}

// The web address is tested first, since one that ends in ".v" would otherwise count as a Verilog
// file.
FIO_FILE_TYPE fio_get_file_type(const std::string& path) {
    return is_web_address(path) ? FIO_FILE_TYPE_LINK : fio_get_file_type(fio_get_extension_type(path));
}

// A std::string must not be made from null. The explicit conversion also picks the other overload;
// with the bare pointer this function would call itself without end.
FIO_FILE_TYPE fio_get_file_type(const char* path) {
    return path ? fio_get_file_type(std::string(path)) : FIO_FILE_TYPE_NONE;
}

FIO_FILE_TYPE fio_get_file_type(const GUID& clsid) {
    // Types without a window share the null class, so the search would answer with the first of
    // them.
    if (clsid == FIO_CLSID_NULL) return FIO_FILE_TYPE_NONE;
    for (const FILE_TYPE_ROW& row : TABLE)
        if (row.clsid == clsid) return row.type;
    return FIO_FILE_TYPE_NONE;
}

// Null can mean an unknown type as well as a known one without a window, such as ARCHIVE. A caller
// who has to tell them apart can ask for the type's name.
GUID fio_get_clsid(FIO_FILE_TYPE type) {
    const FILE_TYPE_ROW* row = find_row(type);
    return row ? row->clsid : FIO_CLSID_NULL;
}

// Several extensions may lead to one type: HTM and HTML both give LINK. NONE finds nothing,
// because unused slots are not visited.
FIO_FILE_TYPE fio_get_file_type(FIO_EXTENSION_TYPE type) {
    FIO_FILE_TYPE found = FIO_FILE_TYPE_NONE;
    for_each_extension([&](const FILE_TYPE_ROW& row, const EXTENSION_ROW& extension) {
        if (extension.type == type) found = row.type;
    });
    return found;
}

FIO_EXTENSION_TYPE fio_get_default_extension_type(FIO_FILE_TYPE type) {
    const FILE_TYPE_ROW* row = find_row(type);
    // The first slot is in use in each row, so a known type has a default extension.
    return row ? row->extensions.front().type : FIO_EXTENSION_TYPE_NONE;
}

std::string fio_get_extension_string(FIO_EXTENSION_TYPE type) {
    std::string text;
    for_each_extension([&](const FILE_TYPE_ROW&, const EXTENSION_ROW& extension) {
        if (extension.type == type) text = extension.text;
    });
    return text;
}

void fio_get_list_of_extensions_valid_for_trait(unsigned flag, std::vector<FIO_EXTENSION_TYPE>* types) {
    // The caller's former contents go, also when nothing fits. The pointer must not be null.
    types->clear();
    for_each_extension([&](const FILE_TYPE_ROW&, const EXTENSION_ROW& extension) {
        // ALL needs its own test although it has every bit set: an extension with flags 0, such as
        // ".pof", shares no bit with it and would be left out. A flag of 0 gives an empty list.
        if (flag == FIO_EXTENSION_TYPE_FLAG_ALL || (extension.flags & flag)) types->push_back(extension.type);
    });
}

std::string fio_get_file_type_name(FIO_FILE_TYPE type) {
    const FILE_TYPE_ROW* row = find_row(type);
    return row ? row->name : "";
}

// The unnamed argument has no effect. VHDL gives "VHDL File (*.vhd *.vhdl)".
std::string fio_get_file_type_filter(FIO_FILE_TYPE type, bool) {
    const FILE_TYPE_ROW* row = find_row(type);
    if (!row) return "";
    std::string patterns;
    append_patterns(*row, &patterns);
    return std::string(row->name) + " (" + patterns + ")";
}

std::string fio_get_file_type_trait_string(int flag) {
    // Has to come before the search, since -1 has no entry among the titles.
    if (flag == FIO_FILE_TYPE_FLAG_ALL) return "All Files (*)";
    for (const FLAG_TITLE& entry : FLAG_TITLES) {
        if (entry.flag != flag) continue;
        std::string patterns;
        // Collects the patterns of all rows in the group in table order: the simulation flag gives
        // "Simulation Files (*.wvf *.wvo *.do)".
        for (const FILE_TYPE_ROW& row : TABLE)
            if (row.flags & flag) append_patterns(row, &patterns);
        return std::string(entry.title) + " (" + patterns + ")";
    }
    return "";
}

int fio_get_editor_type(FIO_FILE_TYPE type) {
    const FILE_TYPE_ROW* row = find_row(type);
    // 0 also stands for a known type without an editor, such as ARCHIVE.
    return row ? row->editor : FIO_EDITOR_TYPE_NONE;
}

bool FIO_FILE_TYPE_INFO::is_design_file(FIO_FILE_TYPE type) {
    const FILE_TYPE_ROW* row = find_row(type);
    // Tests the design bit alone: a block symbol is a source file but not a design file.
    return row && (row->flags & FIO_FILE_TYPE_FLAG_DESIGN);
}

// The first argument has no effect. A type must pass both tests: the text editor with the design
// flag gives EDIF, TEXT_DESIGN, VERILOG, SYSTEM_VERILOG, VHDL and NETLIST.
std::vector<FIO_FILE_TYPE> FIO_FILE_TYPE_INFO::get_file_type_list(int, int editor_type, int flag) {
    std::vector<FIO_FILE_TYPE> types;
    for (const FILE_TYPE_ROW& row : TABLE) {
        // Compared and not masked, as rows with flags 0 would fail the bit test even against -1.
        const bool has_flag = flag == FIO_FILE_TYPE_FLAG_ALL || (row.flags & flag);
        if (has_flag && (editor_type == FIO_EDITOR_TYPE_ANY || row.editor == editor_type))
            types.push_back(row.type);
    }
    return types;
}

// The default extension comes first, as in the row: VHDL gives VHD and then VHDL. An unknown type
// gives an empty list.
std::vector<FIO_EXTENSION_TYPE> FIO_EXTENSION_TYPE_INFO::get_extension_type_list(FIO_FILE_TYPE type) {
    std::vector<FIO_EXTENSION_TYPE> types;
    if (const FILE_TYPE_ROW* row = find_row(type))
        for (const EXTENSION_ROW& extension : row->extensions)
            if (extension.type != FIO_EXTENSION_TYPE_NONE) types.push_back(extension.type);
    return types;
}
