#include <QDesktopServices>
#include <QUrl>
#include <tool_inform.h>

// Links and feedback.

extern "C" {

void wobq_dyn_locate_to_web_page_based_on_enum(int) {
    tool_inform("The page on the web");
}

void wobq_dyn_feedback(std::string) {
    tool_inform("Feedback");
}

void wobq_dyn_locate_to_web_page_based_on_url(const char* url) {
    QDesktopServices::openUrl(QUrl::fromUserInput(QString::fromUtf8(url)));
}

void wobq_dyn_go_to_optional_or_web_help_or_spr_url(const char* url) {
    wobq_dyn_locate_to_web_page_based_on_url(url);
}

} // extern "C"

static_assert(tool_matches(WOBQ_WEB_PAGE, wobq_dyn_locate_to_web_page_based_on_enum));
static_assert(tool_matches(WOBQ_FEEDBACK, wobq_dyn_feedback));
static_assert(tool_matches(WOBQ_URL, wobq_dyn_locate_to_web_page_based_on_url));
static_assert(tool_matches(WOBQ_FILE_OR_LINK, wobq_dyn_go_to_optional_or_web_help_or_spr_url));
