/*
 * Shows a single HTML help page and moves it to the section that a topic number or message id
 * names. The entry points choose the section, show_section() puts it into the page's address as
 * the fragment, and get_browser() finds or makes the window for it. The command line topic is
 * printed to standard output instead and needs no window.
 */
#include <cstdio>
#include <hob_frame_wnd.h>
#include <mivq_dialog.h>
#include <QApplication>
#include <QFileInfo>
#include <QPointer>
#include <QTextBrowser>
#include <QVBoxLayout>
#include <string>
#include <tool_functions.h>
#include <zyl_gen.h>

// Help: one page with a section for each topic.

namespace {

// The position is the topic number, so 3 gives "whats_new" and the order can't change freely.
// MESSAGES_TOPIC must stay the index of "messages", and COMMAND_LINE_TOPIC lies one past the end
// and bounds the lookup.
constexpr const char* SECTIONS[] = {"contents", "devices", "eda", "whats_new", "tutorial", "messages"};
constexpr int MESSAGES_TOPIC = 5;
constexpr int COMMAND_LINE_TOPIC = 6;

// Used as a printf format with one argument, so a literal percent sign added here has to be
// doubled.
constexpr char COMMAND_LINE[] =
    "Usage: %s [OPTION...] [FILE]\n"
    "\n"
    "Opens FILE: a project, or a document in the window of its kind.\n"
    "\n"
    "  -c, --rev NAME      opens the project's revision NAME; beside a document, that of the project NAME\n"
    "  -t, --script FILE   runs a Tcl script and ends with its status; the words that follow are the "
    "script's\n"
    "      --nmb           shows no message boxes\n"
    "      --no_splash     shows no splash screen\n"
    "      --reset_desktop forgets the stored window layout and settings, and ends\n"
    "  -h, --help          shows this text\n"
    "  -v, --version       shows the version\n";

QTextBrowser* get_browser() {
    // A dialog that waits for its answer blocks all windows but its own, so it gets a page of its own.
    QWidget* const dialog = QApplication::activeModalWidget();
    static QPointer<MIVQ_DIALOG> windows[2];
    QPointer<MIVQ_DIALOG>& window = windows[dialog != nullptr];
    // Closing deletes the window, which empties its QPointer. A page that belongs to another
    // dialog than the active one is replaced as well.
    if (!window || window->parentWidget() != dialog) {
        window = new MIVQ_DIALOG(dialog);
        window->setAttribute(Qt::WA_DeleteOnClose);
        window->setWindowTitle("Kettric II Help");
        window->resize(760, 560);
        auto* browser = new QTextBrowser;
        browser->setOpenExternalLinks(true);
        auto* layout = new QVBoxLayout(window);
        layout->setContentsMargins(0, 0, 0, 0);
        layout->addWidget(browser);
        // Alone it would keep the program running.
        if (const HOB_FRAME_WND* main = hob_get_main_frame_wnd())
            QObject::connect(main, &QObject::destroyed, window, &QWidget::close);
    }
    window->show();
    window->raise();
    window->activateWindow();
    return window->findChild<QTextBrowser*>();
}

void show_section(const char* section) {
    if (MSG_DISPLAY::m_no_msg_box) return;
    QUrl page =
        QUrl::fromLocalFile(QString::fromStdString(gen_get_common_data_fullpath() + "/help/help.html"));
    page.setFragment(section);
    get_browser()->setSource(page);
}

} // namespace

extern "C" {

void hlpq_dyn_show_enumerated_topic_impl(int topic) {
    if (topic == COMMAND_LINE_TOPIC)
        std::printf(COMMAND_LINE, qUtf8Printable(QFileInfo(QApplication::applicationFilePath()).fileName()));
    else
        show_section(topic >= 0 && topic < COMMAND_LINE_TOPIC ? SECTIONS[topic] : SECTIONS[0]);
}

void hlpq_dyn_show_msg_help_impl(int message_id) {
    // Goes to the messages in general first, so that is where the reader stays if the id is not
    // found.
    show_section(SECTIONS[MESSAGES_TOPIC]);
    show_section(std::to_string(message_id).c_str()); // nothing moves when the message has no section
}

void hlpq_dyn_display_topic_impl(const char*) {
    show_section(SECTIONS[0]);
}

} // extern "C"

static_assert(tool_matches(HLPQ_SHOW_ENUMERATED_TOPIC, hlpq_dyn_show_enumerated_topic_impl));
static_assert(tool_matches(HLPQ_SHOW_MSG_HELP, hlpq_dyn_show_msg_help_impl));
static_assert(tool_matches(HLPQ_DISPLAY_TOPIC, hlpq_dyn_display_topic_impl));
