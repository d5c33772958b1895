/*
 * Holds the action names of toolbars and of the categories that users choose from, and looks them
 * up by title. The tables keep the names short and in one string per toolbar; get_actions() turns
 * such a string into full names on each request. All tables are constant, so the functions share
 * no changing state and need no order of calls.
 */
#include "hob_toolbar_tables.h"

#include <span>

namespace {

// The title is the key of the search and is compared exactly, with case.
struct TOOLBAR {
    const char* title;
    // Exactly one space goes between names, also where a literal continues on the next line:
    // "STOP" followed by "START_MAP" without it would become the single name "STOPSTART_MAP".
    const char* actions; // names without "MIVQ_" and "_ACTION"
};

constexpr TOOLBAR PREDEFINED[] = {
    {"File", "NEW OPEN SAVE SAVE_ALL SEPARATOR CUT COPY PASTE SEPARATOR UNDO REDO"},
    {"Standard",
     "REVISION_COMBOBOX SEPARATOR PROJECT_NAVIGATOR DEVICE SETTINGS ASEQ PPLQ ACVQ SEPARATOR STOP SEPARATOR "
     "START_COMPILE START_MAP SEPARATOR START_STA TAWQ SEPARATOR EDA_RTL_SIMULATION EDA_GATE_SIMULATION "
     "SEPARATOR RPWQ SEPARATOR JIVWQ SEPARATOR ZEPHLON SEPARATOR KETTRIC_HELP SEPARATOR FEEDBACK"},
    {"Feedback", "FEEDBACK"},
    {"Utility Windows", "PROJECT_NAVIGATOR NODE_FINDER TCL_CONSOLE MSWQ STATWQ CHANGE_MANAGER TMWQ"},
    {"Applications",
     "TEDQ GEDQ_BDF GEDQ_BSF NEW_MEDQ SMEQ SEPARATOR PTWQ ROPQ SEPARATOR TAWQ SEPARATOR OAWQ_RESOURCE "
     "OAWQ_TIMING OAWQ_POWER OAWQ_INCREMENTAL SEPARATOR ACVQ NUIQ_NVL NUIQ_TECH_MAP NUIQ_TECH_FIT RSMQ "
     "SEPARATOR BREQ REDQ ZEVQ JIVWQ SEPARATOR GALLOWIN_PLUGIN_MANAGER ZEPHLON"},
    {"Processing", "STOP SEPARATOR START_COMPILE ANALYZE_FILE HIERARCHY_ELABORATION ANALYSIS_ELABORATION "
                   "START_MAP START_PAR START_FITTER START_ASSEMBLER START_STA START_NET START_DRC "
                   "POWER_ESTIMATOR SSN_ANALYZER START_RECOMPILE SEPARATOR TREVALIN IO_ASSIGNMENT_ANALYSIS "
                   "SEPARATOR EDA_SYNTHESIS SEPARATOR EDA_RTL_SIMULATION EDA_GATE_SIMULATION SEPARATOR RPWQ"},
};

// Found one at a time by title. Of these, hob_get_toolbar_categories() takes over Edit and File
// alone, so File_short has to be asked for by name.
constexpr TOOLBAR CATEGORIES[] = {
    {"Attached/Detached", "ATTACH DETACH"},
    {"File", "NEW OPEN OPEN_PROJECT NEW_PRJ_WZD SAVE SAVE_ALL PAGE_SETUP PRINT_PREVIEW PRINT"},
    {"File_short", "SAVE PAGE_SETUP PRINT_PREVIEW PRINT"},
    {"Edit", "UNDO REDO CUT COPY PASTE DELETE FIND FIND_NEXT REPLACE"},
};

// The edit and file actions to choose from are those of the categories above.
constexpr TOOLBAR ALL_CATEGORIES[] = {
    {"Applications", "TEDQ GEDQ_BDF GEDQ_BSF NEW_MEDQ SMEQ PTWQ ROPQ TAWQ OAWQ_RESOURCE OAWQ_TIMING "
                     "OAWQ_POWER OAWQ_INCREMENTAL ACVQ LFPQ NUIQ_NVL NUIQ_TECH_MAP NUIQ_TECH_FIT RSMQ BREQ "
                     "REDQ JIVWQ GALLOWIN_PLUGIN_MANAGER ZEPHLON"},
    {"Assignments", "DEVICE SETTINGS ASEQ PPLQ BACK_ANNOTATE_ASSIGNMENTS FENDRAL_REGIONS_WINDOW"},
    {"Compiler", "STOP START_COMPILE HIERARCHY_ELABORATION ANALYSIS_ELABORATION START_MAP START_PAR "
                 "START_FITTER START_ASSEMBLER START_STA START_NET START_DRC POWER_ESTIMATOR SSN_ANALYZER "
                 "TREVALIN IO_ASSIGNMENT_ANALYSIS EARLY_TIMING_ESTIMATE EDA_SYNTHESIS EDA_RTL_SIMULATION "
                 "EDA_GATE_SIMULATION RPWQ"},
    {"Help", "KETTRIC_HELP"},
    {"Project", "SET_TOP_LEVEL_ENTITY HIERARCHY_UP HIERARCHY_DOWN PROJECT_TOP REVISION_COMBOBOX"},
    {"Utility Windows", "PROJECT_NAVIGATOR NODE_FINDER TCL_CONSOLE MSWQ STATWQ CHANGE_MANAGER TMWQ"},
};

// "CUT SEPARATOR" gives MIVQ_CUT_ACTION and MIVQ_SEPARATOR_ACTION: a separator is named like an
// action and keeps its place. Two spaces in a row would add the name MIVQ__ACTION, as split()
// keeps empty parts.
QStringList get_actions(const TOOLBAR& toolbar) {
    QStringList names = QString::fromLatin1(toolbar.actions).split(u' ');
    for (QString& name : names)
        name = QStringLiteral("MIVQ_%1_ACTION").arg(name);
    return names;
}

// The first match wins, so a second entry with the same title in one table would never be found.
QStringList find_actions(std::span<const TOOLBAR> toolbars, const QString& title) {
    for (const TOOLBAR& toolbar : toolbars)
        if (title == QLatin1String(toolbar.title)) return get_actions(toolbar);
    return {};
}

} // namespace

QStringList hob_get_predefined_toolbar(const QString& title) {
    return find_actions(PREDEFINED, title);
}

QStringList hob_get_toolbar_category(const QString& category) {
    return find_actions(CATEGORIES, category);
}

QMap<QString, QStringList> hob_get_toolbar_categories() {
    QMap<QString, QStringList> categories;
    for (const TOOLBAR& category : ALL_CATEGORIES)
        categories[QString::fromLatin1(category.title)] = get_actions(category);
    // These titles must exist in CATEGORIES; a misspelt one would add a category with an empty
    // list. QMap sorts by key, so Edit and File end up among the others and not last.
    for (const char* shared : {"Edit", "File"})
        categories[QString::fromLatin1(shared)] = hob_get_toolbar_category(QString::fromLatin1(shared));
    return categories;
}
