/*
 * Fills the static table HOB_FRAME_MGR::m_info_list, where each row describes one kind of window:
 * its class id, server, program and title, its icon, its locate function and a set of flags. Small
 * helpers build the rows: document() for the documents of an editor, tool() for a single window,
 * plain_text() for a numbered run of text kinds. Two rows that fit none of them are written out in
 * full. EDITOR holds what the rows of one editor share, so a change there reaches all of them. The
 * order of the rows matters, because several share a server and a program.
 */
#include "hob_frame_mgr.h"

// Every kind of tool window and document of the suite. Each look-up takes the first row that matches.

namespace {

// A tool that shows documents of several kinds.
struct EDITOR {
    const char* server;
    const char* exe_name;
    const char* app_name;
    // Besides going into the row, this decides in document() whether three of the row's flags are
    // set. It must not be null, since its first character is read.
    const char* untitled;
};

// plain_text() uses this too, so a change here reaches the numbered text rows as well as those
// listed one by one.
constexpr EDITOR TEXT{"pov_tedq", "kted", "Text Editor", "Text"};
constexpr EDITOR BLOCK{"pov_gedq", "kged", "Block Editor", "Block"};
constexpr EDITOR STATE_MACHINE{"pov_smeq", "ksme", "State Machine Editor", "SM"};
constexpr EDITOR MEMORY{"pov_medq", "kmed", "Memory Editor", "Mem"};
constexpr EDITOR PROGRAMMER{"jiv_jivwq", "kjivw", "Programmer", "Chain"};
constexpr EDITOR REPORT{"pov_rpwq", "krpw", "Compilation Report", ""};
constexpr EDITOR WAVEFORM{"pov_wedq", "kwed", "Waveform Editor", "Waveform"};

// The first icon lies inside the range that get_valid_icon() in hob_frame_wnd.cpp accepts, so a
// window keeps it instead of falling back to MIVQ_ICON_SUITE.
constexpr auto PLAIN_ICON = MIVQ_ICON_FIRST;

// Builds the row of one document kind. Without a third argument the list of save-as ids is empty.
// The array behind such a list lasts only while the table is being built, so ids that are needed
// later have to be copied out of it.
HOB_FRAME_INFO document(const EDITOR& editor, const GUID& clsid,
                        std::initializer_list<GUID> save_as_clsids = {}) {
    // True when the string has at least one character: "Text" begins with 'T' and gives true, an
    // empty string begins with its closing zero and gives false.
    const bool writes = *editor.untitled;
    // Values go in by position and nine of them are plain booleans, so two swapped ones still
    // compile. A value added in the middle has to be added at the same place in tool() and in the
    // two rows that are written out.
    return {
        clsid, editor.server, true,   writes, true,  true,  editor.untitled, PLAIN_ICON,      0,
        "",    writes,        writes, true,   false, false, editor.app_name, editor.exe_name, save_as_clsids};
}

HOB_FRAME_INFO document(const EDITOR& editor, FIO_FILE_TYPE type) {
    // Runs while the static table is being initialised, so fio_get_clsid must not depend on
    // statics of other source files, which may get their values later.
    return document(editor, fio_get_clsid(type));
}

// A kind of text that the suite only edits, counted from the first.
HOB_FRAME_INFO plain_text(int number) {
    // plain_text(3) stands for the type FIO_FILE_TYPE_PLAIN_FIRST + 3. The cast checks nothing, so
    // the enumerators must follow each other without gaps, and a number past the last plain type
    // would quietly name some other type.
    return document(TEXT, static_cast<FIO_FILE_TYPE>(FIO_FILE_TYPE_PLAIN_FIRST + number));
}

// A tool with one window and no documents of its own.
HOB_FRAME_INFO tool(const GUID& clsid, const char* server, const char* exe_name, const char* app_name,
                    const char* locate_fn = "") {
    // Both bits or neither: "aseq_do_locate" gives NODE | DESIGN_FILE, while a row without a
    // function, such as the Change Manager's, gets 0. The | binds tighter than the ?:, so the 0
    // replaces the whole set.
    const unsigned locate_types = *locate_fn ? MSG_GEN_LOC_OBJ::NODE | MSG_GEN_LOC_OBJ::DESIGN_FILE : 0;
    // The list of save-as ids, which document() passes last, is left out and takes its default.
    // The last boolean is true here and false in document() and in both written-out rows, so it
    // sets these windows apart from all others.
    return {clsid,     server, false, false, false, false, "",       PLAIN_ICON, locate_types,
            locate_fn, false,  false, true,  false, true,  app_name, exe_name};
}

} // namespace

// Where rows share names, the fuller one stands first. Only the first text row has save-as ids,
// and of the two Chip Planner rows, both with pov_acvq and kacv, the one with acvq_do_locate
// leads; in the other order a look-up by server or program would end at the row without it. The
// kbre row is written out because it names a locate function but has 0 as its locate types, which
// no helper yields. More rows than INFO_COUNT do not compile, so a new row may need a higher
// count.
HOB_FRAME_INFO HOB_FRAME_MGR::m_info_list[INFO_COUNT] = {
    {MIV_CLSID_PJM_PROJECT, "kyo_pjm", true, false, false, false, "", MIVQ_ICON_SUITE, 0, "", false, false,
     false, false, false, "Kettric II", "kettric"},
    document(TEXT, MIV_CLSID_TED_DEFAULT_DOC,
             {MIV_CLSID_TED_DEFAULT_DOC, MIV_CLSID_TED_VERILOG_DOC, MIV_CLSID_TED_VHD_DOC,
              MIV_CLSID_TED_TDF_DOC, MIV_CLSID_TED_EDF_DOC}),
    document(TEXT, MIV_CLSID_TED_VERILOG_DOC),
    document(TEXT, MIV_CLSID_TED_VHD_DOC),
    document(TEXT, MIV_CLSID_TED_TDF_DOC),
    document(TEXT, MIV_CLSID_TED_EDF_DOC),
    document(TEXT, FIO_FILE_TYPE_SYSTEM_VERILOG),
    document(TEXT, FIO_FILE_TYPE_TCL),
    document(TEXT, FIO_FILE_TYPE_TIMING_CONSTRAINTS),
    document(TEXT, FIO_FILE_TYPE_NETLIST),
    document(BLOCK, MIV_CLSID_GED_BDF_DOC),
    document(BLOCK, MIV_CLSID_GED_BSF_DOC),
    document(BLOCK, MIV_CLSID_GED_GDF_DOC),
    document(BLOCK, MIV_CLSID_GED_SYM_DOC),
    document(STATE_MACHINE, FIO_FILE_TYPE_STATE_MACHINE),
    document(MEMORY, FIO_FILE_TYPE_MEMORY),
    {MIV_CLSID_BRE_DEFAULT_DOC, "kep_breq", true, true, true, true, "wdk", MIVQ_ICON_ANALYZER, 0,
     "breq_do_locate", true, true, true, true, false, "Wendrak II Logic Analyzer", "kbre"},
    document(MEMORY, FIO_FILE_TYPE_HEX_MEMORY),
    document(PROGRAMMER, MIV_CLSID_JIVW_CDF_DOC),
    document(PROGRAMMER, FIO_FILE_TYPE_PROGRAMMING),
    document(REPORT, FIO_FILE_TYPE_REPORT),
    document(TEXT, FIO_FILE_TYPE_MESSAGES),
    document(TEXT, FIO_FILE_TYPE_SETTINGS),
    document(TEXT, FIO_FILE_TYPE_SIMULATOR_SCRIPT),
    document(WAVEFORM, FIO_FILE_TYPE_WAVEFORM),

    tool(MIV_CLSID_ASSIGNMENT_EDITOR_DOC, "pov_aseq", "kase", "Assignment Editor", "aseq_do_locate"),
    tool(MIV_CLSID_PIN_PLANNER_DOC, "pov_pplq", "kppl", "Pin Planner", "pplq_do_locate"),
    tool(MIV_CLSID_CHIP_PLANNER_DOC, "pov_acvq", "kacv", "Chip Planner", "acvq_do_locate"),
    tool(MIV_CLSID_ACV_DEFAULT_DOC, "pov_acvq", "kacv", "Chip Planner"),
    tool(MIV_CLSID_RESOURCE_PROPERTY_EDITOR_DOC, "pov_rpeq", "krpe", "Resource Property Editor",
         "rpeq_do_locate"),
    tool(MIV_CLSID_ECO_DEFAULT_DOC, "pov_ecoq", "keco", "Change Manager"),
    tool(MIV_CLSID_RTL_VIEWER_DOC, "pov_ruiq", "krui", "Classic RTL Viewer", "ruiq_do_locate"),
    tool(MIV_CLSID_TECHNOLOGY_MAP_VIEWER_POST_MAP_DOC, "pov_ruiq_map", "kruim",
         "Classic Technology Map Viewer - Post-Mapping", "ruiq_map_do_locate"),
    tool(MIV_CLSID_TECHNOLOGY_MAP_VIEWER_POST_FIT_DOC, "pov_ruiq_fit", "kruif",
         "Classic Technology Map Viewer - Post-Fitting", "ruiq_fit_do_locate"),
    tool(MIV_CLSID_STATE_MACHINE_VIEWER_DOC, "pov_rsmq", "krsm", "Classic State Machine Viewer",
         "rsmq_do_locate"),
    tool(MIV_CLSID_NLV_VIEWER_DOC, "pov_nuiq", "knui", "RTL Viewer", "nuiq_do_locate"),
    tool(MIV_CLSID_NLV_TECHNOLOGY_MAP_VIEWER_POST_MAP_DOC, "pov_nuiq_map", "knuim",
         "Technology Map Viewer - Post-Mapping", "nuiq_map_do_locate"),
    tool(MIV_CLSID_NLV_TECHNOLOGY_MAP_VIEWER_POST_FIT_DOC, "pov_nuiq_fit", "knuif",
         "Technology Map Viewer - Post-Fitting", "nuiq_fit_do_locate"),
    tool(MIV_CLSID_NLV_STATE_MACHINE_VIEWER_DOC, "pov_nsmq", "knsm", "State Machine Viewer",
         "nsmq_do_locate"),
    tool(MIV_CLSID_ANALOG_WAVEFORM_VIEWER_DOC, "pov_awvq", "kawv", "Analog Waveform Viewer",
         "awvq_do_locate"),
    tool(MIV_CLSID_BNL_DEFAULT_DOC, "kep_bnlq", "kbnl", "Sources and Probes Editor"),
    tool(MIV_CLSID_RED_DEFAULT_DOC, "kep_redq", "kred", "In-System Memory Editor"),
    tool(MIV_CLSID_ZEV_DEFAULT_DOC, "kep_zevq", "kzev", "Trigger Controller Editor"),
    tool(MIV_CLSID_FIDQ_DEFAULT_DOC, "jiv_fidq", "kfid", "Fault Injection Debugger"),
    tool(MIV_CLSID_JIVTQ_DEFAULT_DOC, "jiv_jivtq", "kjivt", "JTAG Tool"),
    tool(MIV_CLSID_DMR_DEFAULT_DOC, "pov_dmrq", "kdmr", "Dynamic Synthesis Report"),
    tool(MIV_CLSID_ECUI_DEFAULT_DOC, "pov_ecuiq", "kecui", "Equation Viewer"),
    tool(MIV_CLSID_EMIT_DEFAULT_DOC, "pov_emitq", "kemit", "External Memory Interface Toolkit"),
    tool(MIV_CLSID_ESLC_DEFAULT_DOC, "pov_eslcq", "keslc", "Simulation Library Compiler"),
    tool(MIV_CLSID_FITWQ_DEFAULT_DOC, "pov_fitwq", "kfitw", "Interactive Fitter"),
    tool(MIV_CLSID_FLOWG_DEFAULT_DOC, "pov_flowgq", "kflowg", "Flow Manager"),
    tool(MIV_CLSID_GPIM_DEFAULT_DOC, "galo_gpimq", "kgpim", "Gallowin Plug-In Manager"),
    tool(MIV_CLSID_PTWQ_DEFAULT_DOC, "pov_ptwq", "kptw", "Joulerin"),
    tool(MIV_CLSID_ROPQ_DEFAULT_DOC, "rux_ropwq", "krop", "SSN Analyzer"),
    tool(MIV_CLSID_TAW_DEFAULT_DOC, "pov_tawq", "ktaw", "Timing Analyzer"),
    tool(MIV_CLSID_WEDQ_DEFAULT_DOC, "pov_wedcq", "kwedc", "Waveform Conversion"),
    tool(MIV_CLSID_ZARQ_DEFAULT_DOC, "hlz_hlzq", "khlz", "Self Help"),
    tool(MIV_CLSID_SSCQ_DEFAULT_DOC, "pov_sscq", "kssc", "Start Screen"),
    tool(MIV_CLSID_CPFQ_DEFAULT_DOC, "jiv_cpfq", "kcpf", "Convert Programming Files"),
    tool(MIV_CLSID_HELP_SHELL_DOC, "hlz_hlsq", "khls", "Help"),

    // clang-format off
    plain_text(0), plain_text(1), plain_text(2), plain_text(3), plain_text(4), plain_text(5),
    plain_text(6), plain_text(7), plain_text(8), plain_text(9), plain_text(10), plain_text(11),
    plain_text(12), plain_text(13), plain_text(14), plain_text(15), plain_text(16), plain_text(17),
    plain_text(18), plain_text(19), plain_text(20), plain_text(21), plain_text(22), plain_text(23),
    plain_text(24), plain_text(25), plain_text(26), plain_text(27), plain_text(28), plain_text(29),
    plain_text(30), plain_text(31), plain_text(32), plain_text(33), plain_text(34), plain_text(35),
    plain_text(36), plain_text(37), plain_text(38), plain_text(39), plain_text(40), plain_text(41),
    plain_text(42), plain_text(43), plain_text(44), plain_text(45), plain_text(46), plain_text(47),
    plain_text(48), plain_text(49), plain_text(50),
    // clang-format on
};
