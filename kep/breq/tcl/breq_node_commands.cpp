/*
 * Adds signals to the open windows that show a given session file, taking the names from a
 * location schema or from a single option. Both commands end in insert_nodes, which finds the
 * windows, tries each name in each of them and then refreshes their views. A name that fails does
 * not stop the others, but the command still returns TCL_ERROR. Windows are held by guarded
 * pointers and tested again after an insertion, because one may close meanwhile.
 */
#include "controller/breq_tx_manager.h"
#include "tcl/breq_command_table.h"
#include "view/breq_view.h"
#include "window/breq_frame_wnd.h"
#include "window/breq_layout_widget.h"

#include <hob_frame_mgr.h>
#include <hob_locate.h>
#include <mvr_tx_trigger.h>
#include <zyl_msg_loc.h>
#include <zyl_ztcl.h>

// How other tools and scripts hand nodes of the design over.

namespace {

using WINDOWS = QList<QPointer<BREQ_FRAME_WND>>; // questions run the event loop, where windows close

// Those that show the file. All sessions without a file go by one name, which means the latest of them.
WINDOWS find_windows(const std::string& file) {
    const bool is_unsaved =
        QString::fromStdString(file).compare("New Wendrak II File", Qt::CaseInsensitive) == 0;
    WINDOWS windows;
    for (HOB_FRAME_WND* window :
         HOB_FRAME_MGR::get_frame_mgr()->get_opened_frame_wnd_list(MIV_CLSID_BRE_DEFAULT_DOC)) {
        auto* const analyzer = qobject_cast<BREQ_FRAME_WND*>(window);
        if (!analyzer || analyzer->is_closed()) continue;
        const std::string path = analyzer->get_qstring_filepath().toStdString();
        // A window without a path is matched by the common name alone, not by comparing paths.
        if (path.empty() ? is_unsaved : FIO_PATH(path) == file) windows.append(analyzer);
    }
    return is_unsaved && !windows.isEmpty() ? WINDOWS{windows.constLast()} : windows;
}

// Why a node was not added; empty when a message has told.
std::string get_reason(const BREQ_TX_MANAGER& manager, bool is_allowed, const QString& name) {
    // An empty session is ruled out first, before its nodes are asked for.
    if (manager.is_empty()) return ": the session has no analyzer instance";
    if (!is_allowed) return ": the signals can't be changed now";
    const MVR_TX_TRIGGER* const nodes = manager.get_trigger_nodes(-1);
    const QByteArray short_name = manager.get_short_name(name).toUtf8();
    for (int node = 0; node < nodes->get_node_count(); ++node)
        if (short_name == nodes->get_node_name(node)) return ": it is there already";
    return "";
}

// Each node is an undoable step of its own.
int insert_nodes(Tcl_Interp* interp, const std::string& file, const QStringList& names) {
    const WINDOWS windows = find_windows(file);
    if (windows.isEmpty()) return breq_fail(interp, "No window shows this file: " + file);
    int status = TCL_OK;
    for (const QPointer<BREQ_FRAME_WND>& window : windows) {
        for (const QString& name : names) {
            if (!window || name.isEmpty()) continue;
            BREQ_TX_MANAGER* const manager = window->get_tx_manager();
            // In an empty session the view is not asked at all, and get_reason then names the
            // missing instance.
            const bool is_allowed =
                !manager->is_empty() && window->get_layout_widget()->get_view()->is_structure_edit_allowed();
            if (is_allowed && manager->insert_named_nodes({name})) continue;
            // The manager is used again only while its window is there. When the window has
            // closed, the message gives no reason.
            const std::string reason = window ? get_reason(*manager, is_allowed, name) : "";
            status = breq_fail(interp, "Can't add node: " + name.toStdString() + reason);
        }
        // Done once for each window after all names, also when some failed, since others may have
        // been added.
        if (window)
            window->get_tx_manager()->update_all_views(nullptr, BREQ_HINT_REFRESH | BREQ_HINT_TRIGGER |
                                                                    BREQ_HINT_HIERARCHY | BREQ_HINT_CONFIG);
    }
    return status;
}

} // namespace

int breq_cmd_do_locate(Tcl_Interp* interp, const ZTCL_ARGS& args) {
    // Owned here, so the schema is freed on every way out.
    const std::unique_ptr<MSG_GEN_LOCATION_SCHEMA> schema(
        hob_get_schema_from_tcl_string(args.get_one_arg_option("schema"_option)));
    if (!schema) return breq_fail(interp, "Illegal location.");
    QStringList names;
    for (auto object = schema->get_objects_begin(); object != schema->get_objects_end(); ++object)
        names.append(QString::fromStdString((*object)->get_label()));
    return insert_nodes(interp, schema->get_source().get_string(), names);
}

int breq_cmd_add_node(Tcl_Interp* interp, const ZTCL_ARGS& args) {
    return insert_nodes(interp, args.get_one_arg_option("filename"_option),
                        {args.get_one_arg_option("nodename"_option)});
}
