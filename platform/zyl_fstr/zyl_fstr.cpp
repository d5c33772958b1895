#include "zyl_fstr.h"

namespace {

struct FLOW_ROW {
    FSTR_FLOW_ENUM flow;
    const char* name;
    unsigned traits = 0; // bit n is trait n
};

constexpr unsigned COMPILES = 1u << FSTR_FLOW_TRAIT_NEEDS_ANALYZER_ASSIGNMENTS;

constexpr FLOW_ROW TABLE[] = {
    {FSTR_FLOW_TIMING_ANALYSIS, "Timing Analysis"},
    {FSTR_FLOW_ANALYSIS_AND_ELABORATION, "Analysis & Elaboration", COMPILES},
    {FSTR_FLOW_ANALYSIS_AND_SYNTHESIS, "Analysis & Synthesis", COMPILES},
    {FSTR_FLOW_ASSEMBLER, "Assembler"},
    {FSTR_FLOW_ANALYZE_CURRENT_FILE, "Analysis of Current File"},
    {FSTR_FLOW_IO_ASSIGNMENT_ANALYSIS, "I/O Assignment Analysis"},
    {FSTR_FLOW_FULL_COMPILATION, "Full Compilation", COMPILES},
    {FSTR_FLOW_DESIGN_RULE_CHECK, "Design Rule Check"},
    {FSTR_FLOW_EARLY_TIMING_ESTIMATE, "Early Timing Estimate"},
    {FSTR_FLOW_TREVALIN, "Trevalin"},
    {FSTR_FLOW_EDA_NETLIST_WRITER, "EDA Netlist Writer"},
    {FSTR_FLOW_EDA_PHYSICAL_RESYNTHESIS, "EDA Physical Resynthesis"},
    {FSTR_FLOW_GATE_LEVEL_SIMULATION, "EDA Gate Level Simulation"},
    {FSTR_FLOW_EDA_SYNTHESIS, "EDA Synthesis"},
    {FSTR_FLOW_EDA_TIMING_ANALYSIS, "EDA Timing Analysis"},
    {FSTR_FLOW_HIERARCHY_ELABORATION, "Hierarchy Elaboration", COMPILES},
    {FSTR_FLOW_44, "Task 44"},
    {FSTR_FLOW_DATABASE_EXPORT, "Database Export"},
    {FSTR_FLOW_FITTER, "Fitter", COMPILES},
    {FSTR_FLOW_TEST_BENCH_WRITER, "Test Bench Writer"},
    {FSTR_FLOW_DATABASE_IMPORT, "Database Import"},
    {FSTR_FLOW_PLACEMENT_AND_ROUTING, "Placement & Routing", COMPILES},
    {FSTR_FLOW_POWER_ESTIMATION, "Power Estimation"},
    {FSTR_FLOW_RECOMPILATION, "Recompilation", COMPILES},
    {FSTR_FLOW_85, "Task 85"},
    {FSTR_FLOW_90, "Task 90"},
    {FSTR_FLOW_RTL_SIMULATION, "EDA RTL Simulation"},
    {FSTR_FLOW_TREVALIN_SECOND, "Trevalin"},
    {FSTR_FLOW_100, "Task 100"},
    {FSTR_FLOW_NOISE_ANALYSIS, "Noise Analysis"},
    {FSTR_FLOW_103, "Task 103"},
    {FSTR_FLOW_109, "Task 109"},
    {FSTR_FLOW_MEMORY_UPDATE, "Memory Contents Update"},
    {FSTR_FLOW_EQUATION_WRITER, "Equation Writer"},
    {FSTR_FLOW_NETLIST_WRITER, "Netlist Writer"},
};

const FLOW_ROW* find_row(FSTR_FLOW_ENUM flow) {
    for (const FLOW_ROW& row : TABLE)
        if (row.flow == flow) return &row;
    return nullptr;
}

} // namespace

const char* fstr_get_app_name(FSTR_FLOW_ENUM flow) {
    const FLOW_ROW* row = find_row(flow);
    return row ? row->name : "";
}

bool fstr_test_trait_of(FSTR_FLOW_ENUM flow, FSTR_FLOW_TRAIT_ENUM trait) {
    const FLOW_ROW* row = find_row(flow);
    return row && (row->traits >> trait & 1);
}

int fstr_get_module_enum() {
    return 1;
}
