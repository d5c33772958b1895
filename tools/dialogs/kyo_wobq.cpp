/*
 * Opens web addresses and files on request, or tells the user that a tool is missing. Requests by
 * page number and for feedback end in that message, while an address goes to the desktop's own
 * handler unless it stands for a local file that isn't there. The last entry point forwards to the
 * one for addresses, so both treat an address alike.
 */
#include <algorithm>
#include <iterator>
#include <QDesktopServices>
#include <QDir>
#include <QFile>
#include <QUrl>
#include <tool_functions.h>

// Links and feedback.

static constexpr const char* PAGES[] = {
    "The Vandrel home page",
    "The Kettric II home page",
    "The download page",
    "The service request page",
    "The IP store",
    "The news page",
    "The page of the system builder",
    "The page on the web",
    "The page with the release notes",
    "The troubleshooter",
    "The training page",
    "The handbook",
    "The notification center",
    "The page with contacts",
    "The page with PCB footprints",
    "The software support page",
    "The page with online demonstrations",
};

extern "C" {

void wobq_dyn_locate_to_web_page_based_on_enum(int page) {
    // Clamping keeps the number inside the table of 17 entries: -1 gives entry 0 and 99 gives
    // entry 16.
    hob_tell_missing_tool(PAGES[std::clamp<int>(page, 0, std::size(PAGES) - 1)]);
}

void wobq_dyn_feedback(std::string) {
    hob_tell_missing_tool("Feedback");
}

void wobq_dyn_locate_to_web_page_based_on_url(const char* url) {
    // A bare file name counts as input, too: if it exists in the current directory, it becomes a
    // file URL.
    const QUrl page = QUrl::fromUserInput(QString::fromUtf8(url), QDir::currentPath());
    if (page.isLocalFile() && !QFile::exists(page.toLocalFile()))
        hob_tell_missing_tool(page.fileName().toUtf8().constData());
    else
        QDesktopServices::openUrl(page);
}

void wobq_dyn_go_to_optional_or_web_help_or_spr_url(const char* url) {
    wobq_dyn_locate_to_web_page_based_on_url(url);
}

} // extern "C"

static_assert(tool_matches(WOBQ_WEB_PAGE, wobq_dyn_locate_to_web_page_based_on_enum));
static_assert(tool_matches(WOBQ_FEEDBACK, wobq_dyn_feedback));
static_assert(tool_matches(WOBQ_URL, wobq_dyn_locate_to_web_page_based_on_url));
static_assert(tool_matches(WOBQ_FILE_OR_LINK, wobq_dyn_go_to_optional_or_web_help_or_spr_url));
