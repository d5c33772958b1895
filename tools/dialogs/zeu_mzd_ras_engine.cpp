#include <algorithm>
#include <sstream>
#include <tool_functions.h>
#include <yux_zeb.h>
#include <zeb_command.h>
#include <zeb_revision_settings.h>
#include <zeb_table.h>
#include <zeb_text_lines.h>
#include <zyl_msg.h>

// Takes assignments of a settings file over into the open revision.

namespace {

struct IMPORT {
    bool global;
    bool instance;
    bool all; // whatever their category
    std::vector<std::string> categories;
    std::string hierarchy; // put in front of the targets
    bool overwrite;
    ZEB_MANAGER* manager = ZEB_MANAGER::get_zeb_manager();
    std::vector<ZEB_ASSIGNMENT*> old = {};

    bool wants(ZEB_VARIABLE_TYPE_ENUM type) const {
        const std::string category = std::to_string(zeb_get_file_category(type));
        return all || std::ranges::find(categories, category) != categories.end();
    }

    // Whether storing it would change the value of an assignment that was there before.
    bool conflicts(const ZEB_MGR_INPUT_PARAMETERS& request, ZEB_ASSIGNMENT::KIND kind) const {
        const ZEB_VARIABLE_RECORD* record = zeb_find_variable_record(request.get_variable_type());
        if (record && record->is(ZEB_VARIABLE_RECORD::SEVERAL)) return false;
        return std::ranges::any_of(old, [&](const ZEB_ASSIGNMENT* assignment) {
            return assignment->get_kind() == kind && ZEB_REVISION_SETTINGS::selects(request, *assignment) &&
                   std::string_view(assignment->get_unmodified_value(false)) != request.get_value_string();
        });
    }

    // Why it is not stored; empty when it is.
    std::string store(ZEB_MGR_INPUT_PARAMETERS request, ZEB_ASSIGNMENT::KIND kind) const {
        if (!hierarchy.empty() && *request.get_to())
            request.set_to((hierarchy + "|" + request.get_to()).c_str());
        if (!overwrite && conflicts(request, kind)) return "the project has another value";
        const ZEB_ASSIGNMENT* stored =
            kind == ZEB_ASSIGNMENT::INSTANCE    ? manager->set_instance_assignment(&request)
            : kind == ZEB_ASSIGNMENT::PARAMETER ? manager->set_freeform_assignment(&request)
                                                : manager->set_global_assignment(&request);
        return stored ? "" : "its value or an option is illegal";
    }

    std::string take(const std::string& command) const {
        ZEB_MGR_INPUT_PARAMETERS request;
        ZEB_ASSIGNMENT::KIND kind;
        if (!zeb_read_command(command, &request, &kind))
            return zeb_begins_with_set_command(command) ? "its name or an option is unknown" : "";
        if (!wants(request.get_variable_type())) return "";
        if (kind == ZEB_ASSIGNMENT::INSTANCE && !instance) return "that needs -import_instance";
        if (kind != ZEB_ASSIGNMENT::INSTANCE && !global) return "that needs -import_global";
        return store(request, kind);
    }
};

void warn(const std::string& line, const std::string& reason) {
    MSG_W message;
    message.fill_args("Assignment is not imported, as %1!s!: %2!s!/WMZD_NOT_IMPORTED", reason, line);
    message.post();
}

std::vector<std::string> split(const char* text) {
    std::istringstream words(text ? text : "");
    return {std::istream_iterator<std::string>(words), {}};
}

} // namespace

extern "C" bool mzd_drl_import(const char* file, bool global, bool instance, const char* categories,
                               const char* hierarchy, bool overwrite, bool replace_all, bool all) {
    IMPORT import{global, instance, all, split(categories), hierarchy ? hierarchy : "", overwrite};
    std::vector<std::string> lines;
    if (!zeb_read_lines(file, &lines)) return false;
    ZEB_WRITE_LOCK lock(import.manager);
    if (!lock) return false;
    import.manager->get_assignment_coll(nullptr, &import.old, false);
    if (replace_all)
        for (ZEB_ASSIGNMENT* assignment : import.old)
            if (import.wants(assignment->get_type()) &&
                (assignment->get_kind() == ZEB_ASSIGNMENT::INSTANCE ? instance : global))
                assignment->remove_assignment();
    for (const ZEB_COMMAND_LINE& line : zeb_join_lines(lines))
        if (const std::string reason = import.take(line.command); !reason.empty()) warn(line.text, reason);
    return lock.release();
}

static_assert(tool_matches(MZD_IMPORT, mzd_drl_import));
