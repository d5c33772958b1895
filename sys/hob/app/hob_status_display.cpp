/*
 * Shows a flow's percentage, a busy animation and the elapsed time in one row. Two paths feed it:
 * the status monitor's signal changes the texts, and flow messages, taken by the handler, start
 * and stop the animation. The monitor's singleton has to exist before a display is constructed, as
 * the constructor connects to it.
 */
#include "hob_status_display.h"

#include "hob_status_monitor.h"
#include "hob_status_ntfq.h"

#include <mivq_icons.h>
#include <QHBoxLayout>
#include <QLabel>
#include <QMovie>
#include <zyl_gen.h>

constexpr int BUSY_MOVIE = 2;

HOB_STATUS_DISPLAY::HOB_STATUS_DISPLAY(QWidget* parent)
    : QFrame(parent)
    , m_ntfq_handler(std::make_unique<HOB_STATUS_DISPLAY_NTFQ_HANDLER>(this))
    , m_percentage(new QLabel(this))
    , m_movie(mivq_get_movie(BUSY_MOVIE))
    , m_animation(new QLabel(this))
    , m_elapsed_time(new QLabel(this)) {
    constexpr int ANIMATION_SIZE = 16;
    setAutoFillBackground(true);
    m_animation->setMinimumSize(ANIMATION_SIZE, ANIMATION_SIZE);
    auto* layout = new QHBoxLayout(this);
    layout->setContentsMargins(0, 0, 0, 0);
    layout->addWidget(m_percentage);
    layout->addWidget(m_animation);
    layout->addWidget(m_elapsed_time);
    clear();
    // Signal and slot are matched by their text at run time, so a renamed slot or another
    // parameter type would still compile but no longer connect.
    HOB_STATUS_MONITOR::connect(this, SLOT(on_status_updated(BAT_STATUS_OBJECT)));
}

HOB_STATUS_DISPLAY::~HOB_STATUS_DISPLAY() = default;

void HOB_STATUS_DISPLAY::clear() {
    m_percentage->setText(tr("0%"));
    m_elapsed_time->setText(QString::fromStdString(gen_format_elapsed_time(0)));
}

// A status without a box shows 0% and leaves the elapsed time as it was.
void HOB_STATUS_DISPLAY::on_status_updated(const BAT_STATUS_OBJECT& status) {
    const BAT_STATUS_BOX* box = status.get_status_box();
    m_percentage->setText(tr("%1%").arg(box ? box->get_percentage() : 0));
    if (box)
        m_elapsed_time->setText(
            QString::fromStdString(gen_format_elapsed_time(box->get_current_elapsed_time())));
}

void HOB_STATUS_DISPLAY::start_animation() {
    m_animation->setMovie(m_movie.get());
    m_movie->start();
}

// Setting a text takes the movie off the label, which is why start_animation sets it anew each
// time.
void HOB_STATUS_DISPLAY::stop_animation() {
    m_movie->stop();
    m_animation->setText(" ");
}

const NTFQ_MESSAGE_MAP* HOB_STATUS_DISPLAY_NTFQ_HANDLER::get_message_map() const {
    // The cast holds because this table is handed out by this handler class alone.
    static const auto get_display = [](NTFQ_NOTIFY_TARGET* target) {
        return static_cast<HOB_STATUS_DISPLAY_NTFQ_HANDLER*>(target)->m_display;
    };
    static const NTFQ_MESSAGE_ENTRY entries[] = {
        {ntfq_get_message(NTFQ_MSG_NOTIFY_FLOW_START),
         [](NTFQ_NOTIFY_TARGET* target, std::uint64_t, bool) {
             get_display(target)->start_animation();
             return true;
         }},
        {ntfq_get_message(NTFQ_MSG_POST_NOTIFY_FLOW_START),
         [](NTFQ_NOTIFY_TARGET* target, std::uint64_t started, bool) {
             // The animation already runs since the start message; a zero here takes it back.
             if (!started) get_display(target)->stop_animation();
             return true;
         }},
        {ntfq_get_message(NTFQ_MSG_NOTIFY_FLOW_FINISH),
         [](NTFQ_NOTIFY_TARGET* target, std::uint64_t, bool) {
             get_display(target)->stop_animation();
             return true;
         }},
        {},
    };
    static const NTFQ_MESSAGE_MAP map{nullptr, entries};
    return &map;
}
